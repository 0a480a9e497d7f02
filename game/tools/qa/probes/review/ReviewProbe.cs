/*
 * Picks one review by the order's mode and gives the reviews their common tools: names, shots,
 * taps and taking parts out. Walk returns the chosen routine and Conclude adds the frame report
 * for "hitch". The routines share reportName, which starts from the mode and which some of them
 * replace once the job is known.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>Looks closely at one behaviour of the game. Each is a mode, and the modes share what stands here.</summary>
public sealed partial class ReviewProbe : Probe
{
    const int TapId = 9, ToolId = 7;

    string reportName;

    public ReviewProbe(GameFlow flow, ProbeOrder order) : base(flow, order) => reportName = $"{mode}check.txt";

    public string mode => order.mode ?? "";

    protected override string Tag => "review";
    protected override string ReportName => reportName;
    /// <summary>
    /// Toasts and Hitches loop without end, so their modes are among those that don't quit by
    /// themselves.
    /// </summary>
    protected override bool Quits => mode is not ("cleanfeel" or "toast" or "hitch");
    protected override bool MeasuresTime => mode == "hitch";

    /// <summary>Begins names and reports of the job on the bench.</summary>
    string JobTag => $"job{Level.index + 1:00}_{Level.data.key}";

    protected override IEnumerator Walk()
    {
        // The switch can only turn the old place on; one set elsewhere stays.
        if (mode is "toast" or "hitch")
            BenchToast.OldPlace |= Switches.Has("-oldtoast");
        switch (mode)
        {
            case "cleanfeel": return CleanFeel();
            case "toast": return Toasts();
            case "hitch": return Hitches();
            case "idle": return Idle();
            case "pick": return Pick();
            case "talk": return Talk();
            case "lang": return LangCheck();
            case "flip": return Flip();
            case "rebuildtip": return RebuildTip();
            default:
                // Walk has to return a routine even here, so a single frame follows the failure.
                GiveUp($"FAIL: there is no review called \"{mode}\"");
                return Frames(1);
        }
    }

    protected override void Conclude()
    {
        if (mode == "hitch")
            HitchReport();
    }

    static string NameOf(Part? part) => part?.Id ?? "none";

    static string Ids(IEnumerable<Part> parts) => string.Join(',', parts);

    IEnumerator Shot(string name, bool fine)
    {
        yield return ShotWhenDrawn(name, fine);
        Log("shot " + name);
    }

    /// <summary>
    /// Down and Up come in the same call, with the Up stamped 60 later, so the press has a length
    /// without any waiting.
    /// </summary>
    static void TapAt(Level level, Vector2 at)
    {
        level.Hands.Down(TapId, at.X, at.Y, Level.Now);
        level.Hands.Up(TapId, at.X, at.Y, Level.Now + 60);
    }

    /// <summary>Takes out what the job wants out, one by one, until a part goes to the bench.</summary>
    IEnumerator TakeOut(Level level, int most = 60)
    {
        // The limit and the bench are checked before NextOut is asked, so most 0 takes nothing.
        for (int taken = 0; taken < most && level.RepairBench.benchPart == null && Autoplay.NextOut(level) is { } part; taken++)
            yield return TakeOut(level, part);
    }

    IEnumerator TakeOut(Level level, Part part)
    {
        var removal = level.Queries.AutoRemove(part);
        // Waits for the level to settle as well as for the removal. Only an unfinished removal is
        // reported, and the caller's loop goes on after it.
        yield return Until(() => removal.IsCompleted && !level.Busy, 10);
        if (!removal.IsCompleted)
            Fail($"miss: taking out {part} takes longer than 10 s");
    }
}
