/*
 * Drives the scripted player through the jobs. Play starts each job and hands it to PlayJob, which
 * runs PlayBench until the job is done or its time is up. PlayBench asks NextMove for one move at
 * a time, chosen from the level's state at that moment, so nothing has to be planned ahead and a
 * move that failed is simply chosen again. The moves keep the name of the part in acting, and a
 * flag for each picture that is taken once in a job; LookAtAllAnew clears those flags when the
 * bench play begins.
 */
using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;
// From job to job, and within a job from one decision to the next.
public sealed partial class Autoplay
{
    const float JobSeconds = 300, PuzzleSeconds = 40, PageStartSeconds = 12;

    /// <summary>Screws taken out so far; every third goes by a resting finger.</summary>
    public int screwCount;

    // Pictures that are taken once in a job.
    public bool tookClean, tookStyle, paintShot, paintDoneShot, rubShot;
    bool tookTeardown, tookBadges, tookRebuild;

    public IEnumerator Play()
    {
        for (int job = fromJob; job <= toJob; job++)
        {
            // Jobs count from 1 here and from 0 in the game, so job 3 is StartJob(2). It is
            // skipped when the game has already moved on to that job by itself, which PlayJob
            // gives it up to 6 seconds to do.
            if (job != game.JobIndex + 1)
                game.StartJob(job - 1);
            if (game.Level is { } lv)
                yield return PlayJob(lv, job);
            else
                Fail($"job {job}: no level");
        }
    }

    IEnumerator PlayJob(Level lv, int job)
    {
        Log($"job {job} {lv.data.key}: {lv.parts.Count} parts, tear {lv.Order.TearCount}");
        lv.autoMode = true;
        Log($"  memory: {EngineWord} {GC.GetTotalMemory(false) >> 20} MB allocated, {Environment.WorkingSet >> 20} MB reserved");
        yield return Wait(quickStart ? 0.15f : 4);
        Shot(job, lv, "2_bench");

        yield return PlayBench(lv, job);
        if (lv.phase != Phase.Done)
            Fail($"job {job}: NOT finished (phase {lv.phase})");
        for (int i = 0; i < 30 && Switches.Has("-finaleshots"); i++)
        {
            Shot(job, lv, $"5z_finale_{i:00}");
            yield return Wait(0.12f);
        }
        // With the story off, the bill would hide the device by then.
        yield return Until(() => GameFlow.Instance?.bill.Up == true, 3);
        Shot(job, lv, "6_done");
        Log($"job {job} done in {lv.stats.seconds:0.0} s, {lv.stats.mistakes} slips");
        yield return Until(() => game.Level != lv, 6);
    }

    /// <summary>Until the job is done, given up or replaced.</summary>
    public IEnumerator PlayBench(Level lv, int job)
    {
        LookAtAllAnew();
        float giveUp = Seconds + Speed.K * JobSeconds;
        while (Playing(lv, giveUp))
            yield return NextMove(lv, job);
    }

    /// <summary>In each job the player stops once to look at a new step.</summary>
    internal void LookAtAllAnew() =>
        tookTeardown = tookBadges = tookRebuild = tookClean = tookStyle = paintShot = paintDoneShot = rubShot = false;

    internal bool Playing(Level lv, float giveUp) => game.Level == lv && lv.phase != Phase.Done && Seconds < giveUp;

    /// <summary>While a lesson shows the screwdriver's move, the bench takes no touch: a player watches.</summary>
    internal static bool Occupied(Level lv) => lv.Busy || lv.Queries.lessonDemoOn;

    internal static IEnumerator Nothing()
    {
        // Gives the game a frame. Without it, PlayBench would ask for the next move again and
        // again while nothing in the level could change.
        yield return null;
    }

    /// <summary>
    /// The first case that fits wins, so the order is the rule of play: an open puzzle, then
    /// waiting while the level is busy, styling, taking apart, the part on the bench, the next part
    /// with an issue, and last the rebuilding. The bench comes before other parts with issues, so
    /// that one part is finished before the next is sent.
    /// </summary>
    IEnumerator NextMove(Level lv, int job)
    {
        // Outside live mode none should open; but under one that has, the job's clock would never reach the time to give up.
        if (MiniGames.IsOpen)
            return SolveRepair(lv);
        if (Occupied(lv))
            return Nothing();
        if (lv.phase == Phase.Style)
        {
            acting = lv.Styling.stylePart?.Id ?? "style";
            return StyleAuto(lv, job);
        }
        if (!lv.Order.tearDone)
            return NextOut(lv) is { } next ? TakeOut(lv, next, job) : Nothing();
        if (lv.RepairBench.benchPart is { } onBench)
            return Mend(lv, onBench, job);
        if (lv.parts.Find(lv.Queries.PartHasIssue) is { } work)
            return SendToBench(lv, work, job);
        return lv.Queries.IsAssembling ? Rebuild(lv, job) : Nothing();
    }

    internal static Part? NextOut(Level lv) =>
        lv.parts.Find(p => lv.Order.TearSet.Contains(p) && p.inDevice && lv.Queries.PartCanRemove(p));

    /// <summary>
    /// Searches from the end of the list, where NextOut searches from the front: of several parts
    /// that could go in, the last one listed goes first.
    /// </summary>
    internal static Part? NextIn(Level lv) => lv.parts.FindLast(lv.Queries.PartCanInstall);

    internal static bool AwaitsRepair(Level lv, Part p) => p is { broken: true, busy: false } && !lv.RepairBench.benchBusy;

    internal IEnumerator PutIn(Level lv, Part p) => p.screw ? DriveHole(lv, p) : DragHome(lv, p);

    IEnumerator TakeOut(Level lv, Part p, int job)
    {
        acting = p.Id;
        yield return BringIntoView(lv, p);
        // The counter goes up for screws only, and runs on from job to job: the third, sixth and
        // ninth are held with a finger, the others driven out.
        yield return !p.screw ? TapPart(lv, p) : ++screwCount % 3 == 0 ? HoldScrew(lv, p) : DriveScrew(lv, p);
        // Half of the parts have to be out: of 9 parts, 4 are too few (8 is less than 9) and 5 are
        // enough.
        if (!tookTeardown && !lv.Order.tearDone && 2 * lv.parts.Count(part => !part.inDevice) >= lv.parts.Count)
        {
            yield return Wait(0.5f);
            Shot(job, lv, "3_teardown");
            tookTeardown = true;
        }
        yield return Wait(0.25f);
    }

    IEnumerator Mend(Level lv, Part p, int job)
    {
        acting = p.Id;
        if (lv.Refinishing.On)
            return RefinishBench(lv, p);
        if (lv.Cleaning.On)
            return CleanBench(lv, p, job);
        // In live mode the puzzle is only opened here, and the next call of NextMove finds it open
        // and solves it. Otherwise the part is swapped at once.
        if (AwaitsRepair(lv, p) && live)
            lv.RepairBench.OpenRepair();
        else if (AwaitsRepair(lv, p))
            _ = lv.RepairBench.Replace(false);
        return Nothing();
    }

    IEnumerator SendToBench(Level lv, Part p, int job)
    {
        if (!tookBadges)
        {
            tookBadges = true;
            yield return Wait(0.6f);
            Shot(job, lv, "4_badges");
        }
        acting = p.Id;
        yield return TapWork(lv, p);
        yield return Wait(0.25f);
    }

    IEnumerator Rebuild(Level lv, int job)
    {
        if (!tookRebuild)
        {
            tookRebuild = true;
            yield return Until(() => !lv.Busy, 2);
            yield return Wait(0.6f);
            Shot(job, lv, "4z_rebuild");
            Log($"  rebuild starts; on the mat, lying on another (rank: how soon it goes back in): {lv.Mat.MatStackReport()}"
                + $"; the order rule: [{string.Join(", ", lv.Mat.Places.matRuleLog)}]");
        }
        if (NextIn(lv) is not { } p)
        {
            yield return null;
            yield break;
        }
        acting = p.Id;
        yield return PutIn(lv, p);
        yield return Wait(0.25f);
    }

    /// <summary>Has the open puzzle show its solution; one that doesn't end is closed, and its part swapped.</summary>
    public IEnumerator SolveRepair(Level lv)
    {
        acting = lv.RepairBench.benchPart?.Id ?? acting;
        if (WebGameView.Current is { } page)
            yield return SolvePage(lv, page);
        if (MiniGameView.Current is not { } view)
        {
            yield return null;
            yield break;
        }

        const float Opening = 1.2f;
        yield return RealTime.Until(() => !MiniGames.IsOpen, Opening);
        // The puzzle may have closed or made way for another during the opening, and then this
        // view must not be solved.
        if (MiniGameView.Current != view)
            yield break;
        string key = view.Session.Game.Key;
        if (!view.Session.Won)
        {
            view.Session.AutoSolve();
            Log($"  repair {acting}: {key} played its right way");
        }
        // The opening counts towards the puzzle's 40 seconds, which leaves 38.8 here, in real
        // time.
        yield return RealTime.Until(() => MiniGameView.Current != view, PuzzleSeconds - Opening);
        if (MiniGameView.Current == view)
            yield return GiveUpRepair(lv, key);
    }

    IEnumerator SolvePage(Level lv, WebGameView page)
    {
        // The end is set before the page has started, so loading takes from the same 40 seconds: a
        // page that starts after 5 has 35 left to finish. One that hasn't started after 12 isn't
        // solved, but still gets the remaining 28 to close.
        double end = Clock.Real + PuzzleSeconds;
        yield return RealTime.Until(() => page.Started, PageStartSeconds);
        if (page.Started)
        {
            page.AutoSolve();
            Log($"  repair {acting}: {page.Game} (HTML) played its right way");
        }
        yield return RealTime.Until(() => WebGameView.Current != page, (float)(end - Clock.Real));
        if (WebGameView.Current == page)
            yield return GiveUpRepair(lv, "HTML");
    }

    IEnumerator GiveUpRepair(Level lv, string kind)
    {
        Miss($"the {kind} repair of {acting} did not finish; closed, replace()");
        MiniGames.Close();
        yield return null;
        // The puzzle may have opened while the part was still on its way to the bench.
        yield return Until(() => lv.RepairBench.benchPart is not { busy: true }, 2);
        _ = lv.RepairBench.Replace(false);
    }
}
