/*
 * Plays one job as a simulated player whose odds for skill, aim and patience come from its
 * persona, and fills a report with what went wrong. Play loops for as long as the bot calls the
 * job playable: puzzles, an occupied level and the style step come first, otherwise ThinkAndMove
 * pauses and NextMove picks one routine. Pickers such as NextMove and Rebuild are plain methods:
 * they choose at once and return a routine that runs only when it is stepped. Failed moves go
 * through Wrong, whose memory of tried parts steers Choose until ThinkAndMove sees headway.
 */
using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;
/// <summary>One persona at one job: it thinks, picks a move by its skill, and notes what the game made hard.</summary>
sealed class PersonaPlay(Autoplay bot, Level lv, Persona ps, PersonaReport rep)
{
    const float TinyPart = 26;

    /// <summary>The parts tried in vain since the last headway, and how often each was over the whole job.</summary>
    readonly HashSet<Part> tried = [];
    readonly Dictionary<Part, int> wrongOn = [];
    readonly CleaningWatch watch = new(bot, lv, rep);

    float lastProgress, stuck;
    int doneCount, streak;

    public IEnumerator Play()
    {
        float t0 = lastProgress = lv.time;
        float giveUp = bot.Seconds + ps.maxSeconds;
        // Counts parts that are out, as ThinkAndMove does during teardown, so its first look
        // doesn't mistake the starting state for headway.
        doneCount = lv.parts.Count(p => !p.inDevice);
        bot.LookAtAllAnew();
        bot.ProbeTargets(lv, ps, rep);
        while (bot.Playing(lv, giveUp))
        {
            if (MiniGames.IsOpen)
                yield return Headway(Autoplay.MiniFull ? Puzzle() : WinAtOnce());
            else if (Autoplay.Occupied(lv))
                yield return null;
            else if (lv.phase == Phase.Style)
                yield return Headway(bot.StyleAuto(lv, lv.index + 1));
            else
                yield return ThinkAndMove();
        }
        (rep.finished, rep.seconds, rep.gameTurns) = (lv.phase == Phase.Done, lv.time - t0, lv.stats.mistakes);
    }

    /// <summary>
    /// The patience clock restarts when the work ends, whether or not it achieved anything, so a
    /// long cleaning never counts as being stuck.
    /// </summary>
    IEnumerator Headway(IEnumerator work)
    {
        yield return work;
        lastProgress = lv.time;
    }

    IEnumerator WinAtOnce()
    {
        MiniGameView.Current?.Session.Game.Won = true;
        // The job's clock stands under a puzzle, so it can't limit this wait.
        yield return RealTime.Until(() => !MiniGames.IsOpen, 10);
        yield return bot.SolveRepair(lv);
    }

    IEnumerator Puzzle()
    {
        // The wait is divided by the clock's scale and the time spent is multiplied by it again.
        // With figureOut 4, a roll of 0.5 and scale 4 it waits 1 real second and reports about 4.
        var (m0, scale) = (Clock.Real, MathF.Max(Clock.Scale, 1));
        rep.miniGames++;
        yield return RealTime.Until(() => !MiniGames.IsOpen, ps.figureOut * (0.7f + 0.6f * Autoplay.R01()) / scale);
        yield return bot.SolveRepair(lv);
        rep.miniSeconds += (float)(Clock.Real - m0) * scale;
    }

    IEnumerator ThinkAndMove()
    {
        int done = lv.parts.Count(p => p.inDevice == lv.Queries.IsAssembling);
        // Any difference counts, not just a rise. When teardown turns into rebuild the count
        // switches from parts out to parts in, say from 10 to 0, and that clears the tried parts
        // too.
        if (done != doneCount)
        {
            (doneCount, lastProgress, streak) = (done, lv.time, 0);
            tried.Clear();
        }
        // Taken before the pause, so the thinking time ahead enters only at the next look.
        stuck = lv.time - lastProgress;
        rep.longestStuck = MathF.Max(rep.longestStuck, stuck);

        yield return bot.Wait(float.Lerp(ps.thinkMin, ps.thinkMax, Autoplay.R01()));
        // While a part falls back from the bench the others are put away, and nobody reaches for what isn't there. A lesson may have begun.
        if (bot.game.Level == lv && lv.phase != Phase.Done && !MiniGames.IsOpen && lv.RepairBench.benchReturning == null
            && !Autoplay.Occupied(lv))
            yield return NextMove();
    }

    IEnumerator NextMove()
    {
        // The order is the priority: a part on the bench, then badged work, a hint, a whim to turn
        // the device, and only then an ordinary move.
        if (lv.RepairBench.benchPart is { } onBench)
            return Mend(onBench);
        if (lv.Order.tearDone && lv.parts.Find(p => lv.Queries.PartHasIssue(p) && lv.Badges.BadgeOf(p) != null) is { } work)
        {
            rep.actions++;
            return bot.TapWork(lv, work);
        }
        if (ps.patience > 0 && stuck > ps.patience)
            return TakeHint();
        if (Autoplay.R01() < ps.turnHabit)
            return Swipe();
        return lv.Queries.IsAssembling ? Rebuild() : lv.Order.tearDone ? Autoplay.Nothing() : TearDown();
    }

    IEnumerator Mend(Part p)
    {
        if (lv.Cleaning.On)
            return Headway(watch.Clean(p));
        if (lv.Refinishing.On)
            return Headway(bot.RefinishBench(lv, p));
        // Opening is enough here: Play finds the puzzle open on its next round and solves it
        // there.
        if (Autoplay.AwaitsRepair(lv, p))
            lv.RepairBench.OpenRepair();
        return Autoplay.Nothing();
    }

    IEnumerator Swipe()
    {
        rep.turns++;
        return bot.SwipeTurn(lv);
    }

    IEnumerator TakeHint()
    {
        bool rebuilding = lv.Queries.IsAssembling;
        rep.hints++;
        rep.notes.Add($"hint after {stuck:0}s stuck ({(rebuilding ? "rebuild" : "teardown")})");
        // Reset before the hint is tried, so one that leads nowhere still buys a full new spell of
        // patience instead of a hint at every move.
        lastProgress = lv.time;
        if ((rebuilding ? Autoplay.NextIn(lv) : Autoplay.NextOut(lv)) is not { } p)
            yield break;
        if (!rebuilding)
            yield return bot.BringIntoView(lv, p);
        yield return rebuilding ? bot.PutIn(lv, p) : p.screw ? bot.DriveScrew(lv, p) : bot.TapPart(lv, p);
        rep.actions++;
    }

    /// <param name="pokes">It may try again what has failed although other parts are untried.</param>
    Part Choose(List<Part> candidates, Predicate<Part> good, bool pokes)
    {
        // Skill is only a lower bound for a good pick: at 0.8 the other 0.2 draws from the untried
        // parts, which may include good ones. The candidates must not be empty, which both callers
        // check.
        var choice = candidates.FindAll(good);
        if (choice.Count == 0 || Autoplay.R01() >= ps.skill)
        {
            var untried = candidates.FindAll(p => !tried.Contains(p));
            choice = (pokes && Autoplay.R01() < ps.pokeRandom) || untried.Count == 0 ? candidates : untried;
        }
        rep.actions++;
        return choice[Autoplay.prng.Next(choice.Count)];
    }

    IEnumerator TearDown()
    {
        var candidates = lv.parts.FindAll(p => lv.Order.TearSet.Contains(p) && !p.busy && Autoplay.InReach(lv, p));
        return candidates.Count == 0 ? Swipe() : TakeOut(Choose(candidates, lv.Queries.PartCanRemove, pokes: true));
    }

    IEnumerator TakeOut(Part p)
    {
        // The game may just be turning the device to show something else.
        yield return bot.Until(() => lv.time >= lv.Lock.inputLockedUntil, 2);
        if (!Autoplay.InReach(lv, p))
            yield break;
        // Asked before the move, because the verdict below needs to know what was allowed at that
        // moment.
        bool ok = lv.Queries.PartCanRemove(p);
        if (ok && !p.screw && bot.tinyNoted.Add(p) && Autoplay.ScreenSize(lv, p) is var size and < TinyPart)
            rep.notes.Add($"tinypart: {p.Id} ({DirtAudit.NameOf(p)}) {size:0}px");
        yield return ok && p.screw ? bot.DriveScrew(lv, p) : bot.TapPersona(lv, p, ps, rep);
        yield return bot.Until(() => !lv.Busy, 3);
        if (!p.inDevice)
            yield break;

        rep.wrongTear++;
        Wrong(p, "tried");
        if (!ok)
            yield break;
        // The move was allowed, so either the game failed to carry it out or the finger hit
        // something else. Screws are always put down to the game.
        if (p.screw || bot.lastTapUnder == p)
        {
            rep.engineMiss++;
            rep.notes.Add(p.screw ? $"screw {p.Id} (removable) did not come out" : $"tap on {p.Id} (removable) did not take it out");
        }
        else
        {
            rep.notes.Add($"finger aimed at {p.Id} landed on {bot.lastTapUnder?.Id ?? "nothing"}");
        }
    }

    IEnumerator Rebuild()
    {
        var candidates = lv.parts.FindAll(p => !p.inDevice && !p.busy && p != lv.RepairBench.benchPart);
        if (candidates.Count == 0)
            return Autoplay.Nothing();
        var part = Choose(candidates, lv.Queries.PartCanInstall, pokes: false);
        if (!part.screw)
            return Carry(part);
        if (lv.Queries.PartCanInstall(part))
            return bot.DriveHole(lv, part);
        // A screw that can't go in yet is never touched: it counts as a wrong move, but not
        // towards the rage note.
        rep.wrongBuild++;
        Wrong(part, null);
        return bot.Wait(0.6f);
    }

    IEnumerator Carry(Part p)
    {
        bool ok = lv.Queries.PartCanInstall(p);
        // Preset to the intended part, so a different value after the carry means that the finger
        // lifted another one. If that one went in, the move counts as a success.
        bot.lastCarried = p;
        yield return bot.CarryPersona(lv, p, ps);
        yield return bot.Until(() => !lv.Busy, 3);
        if (bot.lastCarried != p && bot.lastCarried.inDevice)
        {
            streak = 0;
            yield break;
        }
        if (p.inDevice)
            yield break;

        rep.wrongBuild++;
        Wrong(p, "carried");
        if (!ok)
            yield break;
        rep.dropMiss++;
        rep.notes.Add(bot.lastCarryGrabbed == p
            ? $"{p.Id} dropped near its place did not go in"
            : $"{p.Id} lay under another part: the finger lifted {bot.lastCarryGrabbed?.Id ?? "nothing"}");
    }

    /// <param name="how">What it did with the part; null when it only thought of it.</param>
    void Wrong(Part p, string? how)
    {
        rep.wrongStreakMax = Math.Max(rep.wrongStreakMax, ++streak);
        tried.Add(p);
        // Equality makes the note appear once, at the third failure. The tally is never cleared,
        // so two failed taps in teardown and one failed carry in rebuild also add up to 3.
        if (how != null && (wrongOn[p] = wrongOn.GetValueOrDefault(p) + 1) == 3)
            rep.notes.Add($"rage: {p.Id} {how} 3 times, no");
    }
}
