using System.Collections;

namespace Velmora.Flow;

/// <summary>Plays a testers' pack, one device after another.</summary>
public static class PackPlay
{
    const double LabSeconds = 900;

    static Level? lastWon;
    static Routine? labRun;

    static PackPlay() => App.Stopped += () => (lastWon, labRun) = (null, null);

    /// <summary>The words on the ticket while a pack runs: the part's device too, if there is room for it.</summary>
    public static string? TicketName(Hud hud)
    {
        if (!TestPack.Active)
            return null;
        var entry = TestPack.Current;
        return entry.WithDevice is { } both && !hud.MeasureName(both).stillOver ? both : entry.Name;
    }

    public static void Play(GameFlow flow, int at) => Play(flow, TestPack.Sel, at);

    /// <summary>Plays the entry at that place, or the next one whose device this build has. The pack goes round.</summary>
    public static void Play(GameFlow? flow, int pack, int at)
    {
        if (flow?.game is not { } game || !TestPack.Choose(pack, at))
            return;
        game.loadOverride = _ => TestPack.Active ? TestPack.Load(TestPack.Current) : null;
        flow.studioWon = level => Won(flow, level);
        flow.StartLevel(TestPack.Slot);
        WatchLab(flow);
        Log.Info($"[pack] {TestPack.Cur.tabEn} {TestPack.At + 1}/{TestPack.Cur.jobs.Length}: {TestPack.Current.key}");
    }

    /// <summary>Back to the level list, from the next job on.</summary>
    public static void Stop(GameFlow? flow)
    {
        if (!TestPack.Active)
            return;
        TestPack.Leave();
        labRun?.Stop();
        if (flow != null)
            (flow.studioWon, flow.game.loadOverride) = (null, null);
        Log.Info("[pack] left the test pack");
    }

    /// <summary>A device of the pack has been finished.</summary>
    public static void Won(GameFlow flow, Level level)
    {
        if (level == lastWon)
            return;
        lastWon = level;
        var (done, pack) = (TestPack.At, TestPack.Cur);
        var hud = flow.game.Hud;
        int found = level.FoundItems.foundItems.Count;
        string extra = found > 0 ? Lang.Word("TestPack/Thing_S_Found", " · {[p0]} thing(s) found", found) : "";
        hud.Headline(Lang.T("TestPack/Done", "Done {[p0]}/{[p1]}: {[p2]}", done + 1, pack.jobs.Length, TestPack.Current.Name) + extra, 2.2f);
        GameAudio.Play("win");
        if (done + 1 >= pack.jobs.Length)
            After(2.4f, () => hud.Headline(Lang.T("TestPack/Pack_Complete", "{[p0]} pack complete!", pack.Tab), 3));
        else
            After(2.6f, () => Play(flow, done + 1));

        void After(float seconds, Action then) => flow.Tw.Wait(seconds).Then(() =>
        {
            if (StillAt(done) && flow.Level == level)
                then();
        });
    }

    static bool StillAt(int at) => TestPack.Active && TestPack.At == at;

    static void WatchLab(GameFlow flow)
    {
        labRun?.Stop();
        labRun = TestPack.Current.labPart == null ? null : flow.StartRoutine(LabWatch(flow, TestPack.At));
    }

    /// <summary>
    /// Brings each lab job to its one piece of work, and ends it when that is done. A job that is started again is brought there again.
    /// </summary>
    static IEnumerator LabWatch(GameFlow flow, int at)
    {
        bool styles = TestPack.Current.Styles;
        Level? brought = null;
        for (double end = Clock.Real + LabSeconds; StillAt(at) && Clock.Real < end;)
        {
            if (flow.Level is { phase: Phase.Work, Busy: false } level && level != brought && (styles || level.Shortcuts.CanSkipTear))
            {
                brought = level;
                yield return Wait.RealSeconds(styles ? 0.6 : 0.5);
                if (styles)
                    level.LabToStyle();
                else
                    _ = level.Shortcuts.CheatSkipTear();
            }
            if (flow.Level is { LabDone: true } done)
            {
                yield return Wait.RealSeconds(1.2);
                if (StillAt(at) && flow.Level == done)
                    Won(flow, done);
                yield break;
            }
            yield return null;
        }
    }
}
