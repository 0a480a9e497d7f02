namespace Velmora.Bench;

// Pointing at the part that comes first: it glows, its name is shown, and the device turns to it if it can't be seen.
public sealed partial class Refusals
{
    public const float DriverTipSeconds = 3.5f;

    /// <summary>A part that was named glows until the player's next click or drag: nobody should have to find it in a hurry.</summary>
    const float UntilTouched = float.PositiveInfinity;

    /// <summary>An answer is about no more kinds of parts: nobody reads a list.</summary>
    const int MostNamed = 2;

    public static bool FreeGuides;

    /// <summary>How often something has been pointed at: only the latest counts.</summary>
    int guides;

    static Refusals() => App.Stopped += () => FreeGuides = false;

    /// <summary>After a moment, points at what shows best of these parts, or without any at the next part of the job.</summary>
    /// <param name="named">It is said to come out first: at once, so that nobody waits for the device to turn.</param>
    public void Guide(List<Part>? targets, bool named = false)
    {
        var chosen = targets is [_, ..] ? ShowingBest(targets) : level.Hints.HintPart() is { } next ? [next] : [];
        _ = GuideTo(chosen, named && chosen.Count > 0);
    }

    /// <summary>
    /// What can be seen from here comes first, so that the device needn't turn yet. Where nothing can, it turns to one thing only.
    /// </summary>
    List<Part> ShowingBest(List<Part> free)
    {
        var seen = free.FindAll(EasyToFind);
        var (left, most, best) = (seen.Count > 0 ? seen : free, seen.Count > 0 ? MostNamed : 1, new List<Part>());
        for (; most > 0 && level.Sight.EasiestToSee(left) is { } next; most--)
        {
            best.AddRange(left.Where(part => Kind(part) == Kind(next)).OrderBy(part => part != next));
            left = left.FindAll(part => Kind(part) != Kind(next));
        }
        return best;
    }

    async TweenTask GuideTo(List<Part> chosen, bool named)
    {
        if (named)
        {
            Name(chosen, outWay: true);
            PointAt(chosen);
        }
        var (askedAt, guide) = (level.View.touchedAt, ++guides);
        await tw.Wait(0.2f);
        if (!level.alive || level.lost || guide != guides || level.RepairBench.benchPart != null
            || (chosen.FirstOrDefault() ?? level.Hints.HintPart()) is not { obj.Alive: true } part)
            return;
        bool wasIn = part.inDevice;
        // Whoever has pressed again has gone on, and gets another answer if one is needed.
        if (!level.alive || level.RepairBench.benchPart != null || part.inDevice != wasIn || level.View.touchedAt != askedAt
            || guide != guides)
            return;
        if (!EasyToFind(part) && level.index > 0 && level.time - level.View.flipAt > 0.8f)
        {
            if (part.inDevice && !hud.HeadlineShown)
                Say(unasked = Wording.Capital(Names([part], outWay: true)));
            // Whoever sees it come takes it on the way.
            if (part.inDevice)
                PointAt([part]);
            await level.View.AutoTurnToFace(part, 0.6f);
            KeepWords(2);
        }
        if (!level.alive || level.RepairBench.benchPart != null || part.inDevice != wasIn || guide != guides)
            return;
        if (named)
            Show(part);
        if (GuidesOn)
        {
            level.Cleaning.Shine.Sweep(part);
            level.Cues.FlashGold(part);
        }
        PointAt(chosen.Count > 0 ? chosen : [part]);
    }

    void PointAt(List<Part> parts) => level.Hints.onDriverTip?.Invoke(parts, UntilTouched);

    /// <summary>A turn that would hide as much of the part as it shows isn't worth losing one's bearings.</summary>
    bool ShowsMoreTurned(Part part)
    {
        const float ClearlyMore = 2;
        return level.View.AsTurned(level.Sight.FaceToTakeFrom(part), () => level.Sight.ShownArea(part))
            >= ClearlyMore * level.Sight.ShownArea(part);
    }

    /// <summary>It can't be found from here, but from elsewhere.</summary>
    public bool NeedsTurn(Part part) =>
        !EasyToFind(part) && (part.screw || level.View.AsAtStart(() => EasyToFind(part)) || ShowsMoreTurned(part));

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
            return !level.Assembling || (part.screw ? level.Marks.Ghosts.HoleEasyToFind(part) : level.Sight.FitFacing(part));
        if (part.screw)
            return level.Sight.HeadInView(part);
        if (EdgeOn(part) || !level.Sight.FacesCamera(part))
            return false;
        var points = Sight.FaceSamples(part);
        return points.Count(point => level.Picking.PickPart(world.Project(point)) == part) >= Enough * points.Count;
    }

    /// <summary>
    /// Once it glows, a part is also found at a flat angle or behind cables, as long as there is enough of it to be clicked, and more than
    /// an edge that peeps out of a shell. A broad handle is seen, however little that is of its drawer. What stands free is found from
    /// behind, too: a device that turned to its front would only turn it away from the hand.
    /// </summary>
    public bool EasyToFind(Part part)
    {
        const float Enough = 600, Plenty = 2500, MoreThanAnEdge = 0.2f, StandsFree = 0.6f;
        if (ShowsEnough(part))
            return true;
        if (part is not { inDevice: true, screw: false })
            return false;
        var (area, share) = level.Sight.Showing(part);
        return level.Sight.FacesCamera(part)
            ? area >= Plenty || (area >= Enough && share >= MoreThanAnEdge)
            : area >= Enough && share >= StandsFree && !EdgeOn(part);
    }

    /// <summary>A part that leaves the device on the far side can be in plain sight nevertheless, and a drag takes it from here, too.</summary>
    public bool ShowsItsBack(Part part)
    {
        const float Plenty = 2500, MostOfIt = 0.5f;
        return part is { inDevice: true, screw: false } && !EdgeOn(part)
            && level.Sight.Showing(part) is { area: >= Plenty, share: >= MostOfIt };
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
