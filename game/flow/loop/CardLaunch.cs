using System.Collections;
using System.Diagnostics;
using System.Text;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Flow;

/// <summary>
/// The launch in a window: the first thing drawn is the day card of the job to come, or on the very first day the comic. Everything else
/// is switched off until that is on the screen, and is built under it.
/// </summary>
public sealed class CardLaunch(GameFlow flow)
{
    /// <summary>Seconds for which a first launch waits for the server's save, while the comic is read.</summary>
    public const float ComicCloudWait = 15;

    const int ReportedFrames = 40, WarmFrames = 3;

    List<Canvas>? heldCanvases;
    bool comicLifting;

    /// <summary>Its first pictures are still being drawn; it writes the launch report when they are.</summary>
    public bool Holding => heldCanvases != null;

    /// <summary>The bench draws under the comic for a moment: its slow first frames pass while the first picture is read.</summary>
    public bool Warming { get; private set; }

    static int SavedJob => Math.Max(0, Save.Data.job);

    DayCard Card => flow.dayCard;
    IntroComic Comic => flow.comic;

    /// <param name="jn">The job's number, from 1.</param>
    public bool ComicDue(int jn) =>
        jn == 1 && !Economy.StorySeen("comic") && flow is { Replaying: false, manual: false, noIntro: false }
        && !WhoPlays.AutoRun && !WhoPlays.PersonaSweep;

    /// <summary>A routine. A job that is started from elsewhere meanwhile ends it.</summary>
    public IEnumerator FirstStart()
    {
        var (startTok, index, langWas) = (flow.token, SavedJob, Lang.Vi);
        bool Stale() => flow.token != startTok;

        bool comicFirst = Cover(index);
        if (!Card.Held && !Comic.Up)
        {
            flow.CardOnScreen = true;
            flow.StartLevel(index);
            yield break;
        }
        yield return Wait.EndOfFrame;
        yield return null;

        BootMarks.Mark("card's first frame");
        BootMarks.FramesOver();
        flow.CardOnScreen = true;
        flow.StartRoutine(FirstFrames());
        Card.Release();
        while ((Card.Dropping || Comic.Arriving) && !Stale())
            yield return null;
        BootMarks.Mark("the sign's drop");

        FreeCanvases();
        GameFlow.Attempt("building under the card", BuildTheRest);
        if (comicFirst && CloudSave.MayCome)
            yield return WaitForServer(index, Stale);
        if (Stale())
            yield break;
        if (CloudSave.Due && !Puzzles.IsOpen)
            GameFlow.Attempt("taking the server's save", TakeServerSave);

        yield return null;
        yield return null;
        index = SavedJob;
        if (Comic.Up && !ComicDue(index + 1))
            yield return EndComic(index, Stale);
        if (Stale())
            yield break;
        if (!Comic.Up && (Card.For != index || Lang.Vi != langWas))
            PreCard(index);
        flow.StartLevel(index);

        Warming = Comic.Up;
        for (int frame = 0; Warming && frame < WarmFrames; frame++)
            yield return null;
        Warming = false;
    }

    /// <summary>True when it is the comic that covers the screen.</summary>
    bool Cover(int index)
    {
        BootMarks.Mark("rest of Start");
        PreCard(index);
        BootMarks.Mark("card made");
        bool comicFirst = !Card.Held && ComicDue(index + 1);
        if (comicFirst)
        {
            var (day, rainy) = JobInfo.CardFacts(index);
            Comic.Show(day, rainy, afternoon: index % 2 == 1);
            BootMarks.Mark("comic made");
        }
        HoldCanvases();
        BootMarks.Mark("other canvases held off");
        return comicFirst;
    }

    /// <summary>Puts the job's day card up before anything of the job is there.</summary>
    internal void PreCard(int index)
    {
        if (index >= GameFlow.JobCount || flow.noIntro || !flow.OwnJob || flow.replayStart || ComicDue(index + 1))
            return;
        var (day, rainy) = JobInfo.CardFacts(index);
        Card.Show(day, rainy, afternoon: index % 2 == 1, hold: true, forJob: index);
    }

    void BuildTheRest()
    {
        LookScene.ReleaseBind();
        _ = JobInfo.All;
        BootMarks.Mark("every job's story (JobInfo.All)");
        flow.extras.Warm();
        BootMarks.Mark("hud extras (Warm)");
        BootMarks.Dump("(end)");
        Dock.WarmTools(flow.World);
    }

    IEnumerator WaitForServer(int index, Func<bool> stale)
    {
        var watch = Stopwatch.StartNew();
        for (double until = Clock.Real + ComicCloudWait; CloudSave.MayCome && Clock.Real < until;)
        {
            if (stale())
                yield break;
            if (Comic.Finished.IsCompleted)
                ComicOntoCard(index);
            yield return null;
        }
        string reason = CloudSave.Due ? "its account came"
            : CloudSave.MayCome ? "no answer yet, the phone's save is played" : "no account to take";
        Log.Info($"[save] the comic's launch waited {watch.ElapsedMilliseconds} ms for the server ({reason})");
    }

    void TakeServerSave()
    {
        flow.Account.Adopt(CloudSave.Take() != null);
        if (comicLifting)
            Economy.MarkStorySeen("comic");
    }

    IEnumerator EndComic(int index, Func<bool> stale)
    {
        yield return Wait.Until(() => Comic.Finished.IsCompleted || stale());
        if (stale())
            yield break;
        ComicOntoCard(index);
        yield return Wait.Until(() => !Comic.Up || stale());
    }

    void ComicOntoCard(int index)
    {
        if (comicLifting)
            return;
        comicLifting = true;
        Economy.MarkStorySeen("comic");
        if (Card.For != index)
            PreCard(index);
        _ = Comic.Lift();
    }

    void HoldCanvases()
    {
        if ((Card.Held ? Card.Root : Comic.Root) is not { } kept)
            return;
        var all = UiLayer.all.Select(layer => layer.canvas).Union(flow.game.Node.AllUnder<Canvas>(inactiveToo: true));
        heldCanvases = [.. all.Where(canvas => canvas.Enabled && canvas.Node != kept && !canvas.Node.IsUnder(kept))];
        heldCanvases.ForEach(canvas => canvas.Enabled = false);
    }

    void FreeCanvases()
    {
        if (heldCanvases == null)
            return;
        var staysOff = flow is { Cinematic: true, BoxWait: false } ? flow.game.Hud.layer.canvas : null;
        foreach (var canvas in heldCanvases.Where(canvas => canvas.Alive && canvas != staysOff))
            canvas.Enabled = true;
        BootMarks.Mark($"{heldCanvases.Count} canvases back on");
        heldCanvases = null;
    }

    static IEnumerator FirstFrames()
    {
        var text = new StringBuilder("[boot] the next frames (ms):");
        for (int frame = 0; frame < ReportedFrames; frame++)
        {
            double began = Clock.Real;
            yield return null;
            text.Append($" {(Clock.Real - began) * 1000:0}");
        }
        Log.Info(text.ToString());
    }
}
