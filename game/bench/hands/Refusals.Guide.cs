namespace Velmora.Bench;

// Pointing at the part that comes first: the device turns to it, it flashes, and its name is shown.
public sealed partial class Refusals
{
    public const float DriverTipSeconds = 3.5f;

    /// <summary>A part that was named glows until the player's next click or drag: nobody should have to find it in a hurry.</summary>
    const float UntilTouched = float.PositiveInfinity;

    public static bool FreeGuides;

    static Refusals() => App.Stopped += () => FreeGuides = false;

    /// <summary>After a moment, points at the easiest to see of these parts, or without any at the next part of the job.</summary>
    /// <param name="sayWhy">Also says that they must come out first: at once, so that nobody waits for the device to turn.</param>
    public void Guide(List<Part>? targets, bool sayWhy = false) =>
        _ = GuideTo(targets is [_, ..] ? level.Sight.EasiestToSee(targets) : level.Hints.HintPart(), sayWhy, targets ?? []);

    async TweenTask GuideTo(Part? chosen, bool sayWhy, List<Part> targets)
    {
        if (sayWhy && chosen != null)
        {
            Name(OneOfEachKind(targets.Prepend(chosen)), outWay: true);
            level.Hints.onDriverTip?.Invoke(chosen, UntilTouched);
        }
        await tw.Wait(0.2f);
        if (!level.alive || level.lost || level.RepairBench.benchPart != null
            || (chosen ?? level.Hints.HintPart()) is not { obj.Alive: true } part)
            return;
        if (!ShowsEnough(part))
            await level.View.HandRests(most: 2);
        if (!level.alive || level.RepairBench.benchPart != null)
            return;
        // The player may have gone on meanwhile, and what the hand aims at must not turn away.
        if (!ShowsEnough(part) && level.index > 0 && !level.View.Aiming && level.time - level.View.flipAt > 0.8f)
            await (part is { inDevice: true, screw: false }
                ? level.View.TurnOutToCam(level.Sight.FaceToTakeFrom(part), 0.6f, enough: 0.98f)
                : level.View.AutoTurnToFace(part, 0.6f));
        if (!level.alive || level.RepairBench.benchPart != null)
            return;
        if (sayWhy)
        {
            Show(part);
            foreach (var other in OneOfEachKind(targets.Prepend(part)).Where(other => other != part))
                level.Cues.FlashGold(other);
        }
        if (!GuidesOn)
        {
            level.Hints.onDriverTip?.Invoke(part, UntilTouched);
            return;
        }
        level.Cleaning.Shine.Sweep(part);
        level.Cues.FlashGold(part);
        level.Hints.onDriverTip?.Invoke(part, UntilTouched);
    }

    /// <summary>
    /// All that is free now is named in one answer, as far as a player can keep it in mind: whoever takes out what was named shouldn't be
    /// refused again for the next thing.
    /// </summary>
    static List<Part> OneOfEachKind(IEnumerable<Part> parts)
    {
        const int MostNamed = 3;
        return [.. parts.DistinctBy(Kind).Take(MostNamed)];
    }

    /// <summary>All screws are of one kind.</summary>
    static string? Kind(Part part) => part.screw ? "" : part.def.name;

    /// <summary>
    /// Asked of the part's own shape: the corners round a thin cord see nothing of it. A lid that shows only its edge doesn't count as
    /// seen, nor does a nut that peeps out from behind what it holds. For a part that is to go back, its seat counts.
    /// </summary>
    public bool ShowsEnough(Part part)
    {
        const float Enough = 0.5f;
        if (!part.inDevice)
            return !level.Assembling || level.Sight.FitFacing(part);
        if (part.screw)
            return level.Sight.InView(part);
        if (EdgeOn(part) || !level.Sight.FacesCamera(part))
            return false;
        var points = Sight.FaceSamples(part);
        return points.Count(point => level.Picking.PickPart(world.Project(point)) == part) >= Enough * points.Count;
    }

    /// <summary>From here the part looks far smaller than from its best side.</summary>
    bool EdgeOn(Part part)
    {
        const float FarSmaller = 0.35f;
        var toCamera = level.inner.DirectionToLocal(level.ToCamera(part.obj.Position)).Normalised;
        return Sight.OutlineArea(part, toCamera) < FarSmaller * Sight.OutlineArea(part, level.Sight.FaceOrder(part).directions[0]);
    }

    public bool GuidesOn => level.index == 0 || FreeGuides;
}
