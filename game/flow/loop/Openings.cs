using System.Diagnostics;
using Newtonsoft.Json.Linq;

namespace Velmora.Flow;

/// <summary>
/// What lies between a job's start and the bench: the customer's visit, or the return to a job that was left halfway. The day card covers
/// the slow work of both, and a watch gets them out when they stick.
/// </summary>
public sealed class Openings(GameFlow flow)
{
    /// <summary>Seconds under the card until the dirt is made at once, and until the opening is given up.</summary>
    public const float OpeningDirtS = 25, OpeningGiveUpS = 45;

    const int WarmRenderers = 6;

    /// <summary>A job is being brought back, and stands still meanwhile.</summary>
    internal bool comingBack;

    /// <summary>The bench draws although its day card still stands.</summary>
    internal bool benchUnderCard;

    /// <summary>The jobs that have had their second try.</summary>
    readonly HashSet<int> unstuck = [];

    int openTok = -1, openJob;
    float openFor;
    bool openDirtForced, artLater, warmed, warming;

    DayCard Card => flow.dayCard;

    internal void Open(JobInfo job, Level lv, JObject? kept)
    {
        var (tok, i) = (flow.token, flow.JobIndex);
        if (kept != null && lv.Cleaning.SkipCleanDirt(kept) is > 0 and var cleaned)
            Log.Info($"[memory] job {i + 1}: {cleaned} parts cleaned before, their dirt not made");
        flow.SetCinematic(true);
        WatchOpening(tok, i);
        _ = kept != null ? ComeBack(tok, i, job, lv, kept) : Intro(tok, i, job, lv);
    }

    bool Stale(int tok) => tok != flow.token;

    async TweenTask Intro(int tok, int i, JobInfo job, Level lv)
    {
        try
        {
            bool comicNow = flow.Launch.ComicDue(i + 1);
            flow.game.Driver.Shown = false;
            if (comicNow)
                ShowComic(i, job);
            else
                await CardStands(tok, i, job, lv);
            if (Stale(tok))
                return;

            WarmUp(lv);
            artLater = true;
            await flow.counter.Prepare();
            if (Stale(tok))
                return;
            flow.counter.SetStreet(job.rainy ? "rain" : i % 2 == 0 ? "morning" : "afternoon");
            flow.Raise(i, "card");
            FtueLog.Step($"counter_level_{i + 1}");

            if (comicNow)
            {
                await flow.comic.Finished;
                if (Stale(tok))
                    return;
                Economy.MarkStorySeen("comic");
                if (flow.Account.SwitchAfterComic(i))
                    return;
            }
            EndWarmUp();
            var shown = comicNow ? flow.comic.Lift() : Card.Lift();
            await TweenTask.All(shown, Visit(i, job, lv, shown));
            if (Stale(tok))
                return;
            // A scene that broke off may have left its customer in mid-sentence.
            flow.talk.Drop();
            Economy.MarkStorySeen($"{i + 1}");
            ToBench(tok, lv);
        }
        catch (Exception fault)
        {
            Unstick(tok, i, "the counter scene's opening threw", fault);
        }
    }

    void ShowComic(int i, JobInfo job)
    {
        Card.Drop();
        if (!flow.comic.Up)
            flow.comic.Show(job.day, job.rainy, afternoon: i % 2 == 1);
    }

    TweenTask Visit(int i, JobInfo job, Level lv, TweenTask shown)
    {
        List<TalkLine> lines = [.. job.open];
        if (!job.asks)
            lines.AddRange(CustomerLines.RequestLines(lv, i + 1, job.who, job.open.LastOrDefault()?.pose));
        if (Welcome.TakeWelcomeBack(Economy.StorySeen("1"), out bool wasShut))
            lines.Insert(0, WelcomeLine(job, i + 1, DateTime.Now.Day, wasShut));
        bool heard = Economy.StorySeen($"{i + 1}") || flow.Replaying;
        return flow.counter.Play(job, lv.device, Talk, shown, job.arrive, job.handover, lv.Cleaning.Preparation.DirtDone());

        TweenTask Talk() => flow.talk.Talk(lines, job.who ?? "", flow.NameOf, line => flow.counter.SetPose(line.pose), heard);
    }

    /// <param name="day">Of the month.</param>
    internal static TalkLine WelcomeLine(JobInfo job, int jn, int day, bool wasShut)
    {
        bool returning = JobInfo.All.Exists(other => other.who == job.who && other.story < job.story);
        var (text, pose) = Welcome.Line(job.who, jn + day, firstVisit: !returning, wasShut);
        return new TalkLine { vi = text, en = text, said = text, pose = Counter.PickPose(job.who, pose, "", jn) };
    }

    async TweenTask ComeBack(int tok, int i, JobInfo job, Level lv, JObject kept)
    {
        try
        {
            comingBack = true;
            flow.game.Driver.Shown = false;
            await CardStands(tok, i, job, lv);
            if (Stale(tok))
                return;

            WarmUp(lv);
            artLater = true;
            // The counter is built under the card here too, or the hand-back would begin with a stall.
            await TweenTask.All(flow.counter.Prepare(), lv.Cleaning.Preparation.DirtDone());
            if (Stale(tok))
                return;
            await lv.Memory.Recall(kept);
            if (Stale(tok))
                return;
            if (lv.Memory.RecallFailed)
            {
                Card.Drop();
                flow.introFor = -1;
                flow.StartLevel(i);
                return;
            }

            flow.Day.StartShift(played: lv.time);
            flow.Raise(i, "card");
            EndWarmUp();
            await Card.Lift();
            if (Stale(tok))
                return;
            comingBack = false;
            ToBench(tok, lv);
            lv.Memory.GoOn();
        }
        catch (Exception fault)
        {
            Unstick(tok, i, "the job's return threw", fault);
        }
    }

    /// <summary>Resolves when the job's day card is up and its sign has dropped.</summary>
    async TweenTask CardStands(int tok, int i, JobInfo job, Level lv)
    {
        if (Card.Up && Card.For == i)
        {
            await BenchUnderCard(lv);
            if (Stale(tok))
                return;
            Card.Release();
        }
        else
        {
            Card.Show(job.day, job.rainy, afternoon: i % 2 == 1);
        }
        await flow.Tw.Wait(Card.DropLeft + 0.05f);
    }

    /// <summary>A device's first frames are slow, so they are drawn where nobody sees them.</summary>
    async TweenTask BenchUnderCard(Level lv)
    {
        benchUnderCard = true;
        var watch = Stopwatch.StartNew();
        WarmUp(lv);
        await flow.FramesDrawn(3);
        Log.Info($"[card] the bench's first frames under the card: {watch.ElapsedMilliseconds} ms");
    }

    void ToBench(int tok, Level lv)
    {
        flow.ShowDriver();
        lv.View.Layout();
        flow.Begin(tok);
    }

    /// <summary>Uses each effect once while the screen is covered, so that its first use in play doesn't stutter.</summary>
    void WarmUp(Level lv)
    {
        if (warmed)
            return;
        warmed = warming = true;
        flow.WarmUp();
        List<MeshRenderer> some = [.. lv.device.AllUnder<MeshRenderer>().Take(WarmRenderers)];
        Outlines.SetHint(some);
        Outlines.SetIssue(some);
        WorldFx.Sparkle(lv.device.Position, Colour.White, 2, 0.1f);
        LookPost.GlowWanted = true;
        flow.comicTw.Wait(0.35f).OnCompleted(EndWarmUp);
    }

    /// <summary>Ends it before the cover lifts, which on a slow computer comes first.</summary>
    void EndWarmUp()
    {
        if (!warming)
            return;
        warming = false;
        Outlines.SetHint(null);
        Outlines.SetIssue(null);
        LookPost.GlowWanted = DeviceLook.HasGlow(flow.Level?.device);
    }

    /// <summary>Loads the bill's and the shop's pictures at the first still moment after the card.</summary>
    internal void ArtLater()
    {
        if (!artLater || Card.Up)
            return;
        bool benchAtRest = flow is { StepReady: true, Level.Hands.HoldingSomething: false } && !flow.SceneBusy;
        if (!flow.counter.StandsStill && !benchAtRest)
            return;
        artLater = false;
        var watch = Stopwatch.StartNew();
        flow.bill.Preload();
        flow.shop.Preload();
        Log.Info($"[card] the bill's and the shop's art loaded after the card: {watch.ElapsedMilliseconds} ms");
    }

    void WatchOpening(int tok, int i) => (openTok, openJob, openFor, openDirtForced) = (tok, i, 0, false);

    internal void EndWatch() => openTok = -1;

    internal void CheckOpening()
    {
        if (Stale(openTok) || !Card.Up)
        {
            EndWatch();
            return;
        }
        if (App.Focused)
            openFor += MathF.Min(Clock.UnscaledDelta, 0.5f);
        if (openFor > OpeningDirtS && !openDirtForced)
            ForceDirt();
        if (openFor > OpeningGiveUpS)
            Unstick(openTok, openJob, $"the day card still up after {OpeningGiveUpS} s", null);
    }

    void ForceDirt()
    {
        openDirtForced = true;
        if (flow.Level?.Cleaning.Preparation is not { Pending: true } dirt)
            return;
        Log.Error($"[card] job {openJob + 1}: the dirt not made after {OpeningDirtS} s under the card: made at once");
        dirt.FinishDirt();
    }

    /// <summary>First the job starts again without its opening; the second time the bench begins as it is.</summary>
    void Unstick(int tok, int i, string why, Exception? e)
    {
        if (Stale(tok))
            return;
        EndWatch();
        Log.Error($"[card] job {i + 1} stuck opening: {why}", e);
        try
        {
            // What is stuck must not wake up later and begin the job a second time.
            flow.token++;
            flow.comic.Drop();
            flow.counter.Cancel();
            flow.talk.Drop();
            Card.Drop();
            comingBack = false;
            if (unstuck.Add(i))
            {
                flow.introFor = i;
                flow.StartLevel(i);
            }
            else if (flow.Level is { } level)
            {
                ToBench(flow.token, level);
            }
            else
            {
                flow.ShowNoJobs();
            }
        }
        catch (Exception fault)
        {
            Log.Error($"[card] job {i + 1} could not be unstuck", fault);
            flow.ShowNoJobs();
        }
    }
}
