namespace Velmora.Tools;

using Velmora.MiniGames;

/// <summary>Points on a job's way at which a probe breaks in.</summary>
static class JobMoments
{
    public static readonly IReadOnlyList<string> All =
        ["teardown", "tearapart", "cleaning", "cleaned", "repair", "stand", "rebuild", "style", "painted", "stuck", "finale"];

    /// <param name="partsIn">How many parts were in the device as the rebuild began; below 0 before that.</param>
    /// <param name="atRest">Only when nothing is on its way, so that the job could be remembered.</param>
    public static bool Reached(Level lv, string moment, int partsIn, bool atRest)
    {
        bool steady = !atRest || lv.Memory.Steady, onMat = lv.Order.tearDone && lv.RepairBench.benchPart == null;
        return moment switch
        {
            "teardown" =>
                !lv.Order.tearDone && steady && !lv.Busy
                && lv.parts.Count(part => !part.inDevice) >= MathF.Max(2, 0.4f * lv.Order.TearCount),
            "tearapart" =>
                onMat && steady && lv.parts.Exists(lv.Queries.PartHasIssue) && !lv.parts.Exists(part => part.dirtClean || Mended(part)),
            "cleaning" => lv.Cleaning.On && lv.Cleaning.CleanLeft < 0.65f,
            "cleaned" =>
                onMat && steady && lv.parts.Exists(part => part is { dirt: not null, dirtClean: true })
                && lv.parts.Exists(lv.Queries.PartHasIssue),
            "repair" => MiniGameView.Current != null,
            "stand" => lv.RepairBench.benchPart is { kept: true } && steady,
            "rebuild" => partsIn >= 0 && lv is { Queries.IsAssembling: true, phase: Phase.Work } && steady
                && lv.parts.Count(part => part.inDevice) >= partsIn + 2,
            "style" => lv is { phase: Phase.Style, Styling.StyleBusy: false } && Dock.ui is { StyleStepShown: true } && steady
                && !(atRest && lv.parts.Exists(part => part.style.painted || part.style.stuck)),
            "painted" => lv.phase == Phase.Style && steady && lv.parts.Exists(part => part.style.painted),
            "stuck" => lv.phase == Phase.Style && steady && lv.Styling.Sticking.StickerCount > 0,
            "finale" => lv.phase == Phase.Done && lv.Finale.ShowingOff,
            _ => false,
        };
    }

    /// <summary>The job has gone beyond the moment, or never had it.</summary>
    public static bool Past(Level lv, string moment) => moment switch
    {
        "teardown" => lv.Order.tearDone,
        "cleaning" or "repair" => lv.Queries.IsAssembling || lv.phase is Phase.Style or Phase.Done,
        "rebuild" => lv.phase is Phase.Style or Phase.Done,
        "style" => lv.phase == Phase.Done,
        _ => false,
    };

    static bool Mended(Part part) => part is { wasBroken: true, broken: false };
}
