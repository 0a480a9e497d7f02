using System.Diagnostics;

namespace Velmora.Bench;

// Giving a part that comes out its place. The search starts while the part is still on its way and runs a slice a frame; its answer is
// the same however far it has come by the landing, and is dropped when the mat has changed.
public sealed partial class Mat
{
    /// <summary>
    /// How many steps of the search a frame takes by a stepped clock: about as many as fit into its share of the time. A long step counts for
    /// several.
    /// </summary>
    const int SteppedSlice = 300, LongStep = 150;

    public LaySearch? laySearch { get; private set; }

    /// <summary>Which stage of the search placed each part.</summary>
    public readonly Dictionary<Part, string> layWhere = [];

    readonly Stopwatch laySw = new();

    /// <summary>There is always one, if only on top of other parts.</summary>
    public Spot FindSpot(Part part)
    {
        if (part.screw)
            return ScrewSpot(part);
        var nearEdge = world.anchorOnMat with { Z = MatRoom.maxZ - 0.1f * world.radius };
        return BesideFullSize(() => (LayoutMat ? SpotAtLanding(part) : null)
            ?? (TidyMat ? Places.TidyRowSpot(part, 0) : null)
            ?? Places.PackedSpot(part)
            ?? Places.DropSpot(part, nearEdge, 0, byHand: false));
    }

    /// <summary>
    /// Has places sought as if the device stood there at its full size, on a wide stage at home if it is on its way there. It will when the mat is next
    /// needed, however closely the player looks at it now, and even while a part on the repair bench has taken its place.
    /// </summary>
    public T BesideFullSize<T>(Func<T> search)
    {
        if (((world.Wide && level.View.comesHome) || level.View.StandsAside) && !level.View.Supposing)
            return AtHome(() => BesideFullSize(search));
        var (device, full) = (level.device, new Vector3(level.View.FullScale));
        var now = (device.LocalScale, device.Active);
        if (now == (full, true))
            return search();
        (device.LocalScale, device.Active) = (full, true);
        try
        {
            return search();
        }
        finally
        {
            (device.LocalScale, device.Active) = now;
        }
    }

    /// <summary>Has places sought as if the device stood where it is going.</summary>
    public T AtHome<T>(Func<T> search) => level.View.Standing(level.device.LocalRotation, level.View.Place, search);

    /// <inheritdoc cref="Places.LayoutSteps"/>
    public Spot? SpotAtLanding(Part part, int side = 0)
    {
        long start = Stopwatch.GetTimestamp();
        if (!LayTake(part, out var spot, out string? how, side))
            spot = LayoutSpot(part, side);
        double spent = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        Log.Info($"[mat] spot {part.Id}: {spent:0.0} ms at the landing{(how == null ? "" : $" ({how})")}");
        return spot;
    }

    /// <summary>The whole search at once.</summary>
    public Spot? LayoutSpot(Part part, int side = 0) => BesideFullSize(() =>
    {
        var answer = Places.LayoutSteps(part, side).Finish();
        // There is none when the search has failed.
        Places.agreed = answer?.plan ?? Places.agreed;
        return answer?.s;
    });

    public void LayAhead(Part part, int side = 0)
    {
        LayDrop();
        if (!LayoutMat || part.screw)
            return;
        laySearch = new LaySearch(part, Places.LayoutSteps(part, side), LayKey(part, side));
    }

    /// <summary>Seeks places for a part that stays where it is: else the first pull would wait until all of the search is compiled.</summary>
    public void RehearseSearch()
    {
        if (level.parts.Find(part => part is { screw: false, inDevice: true }) is not { } any)
            return;
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            LayAhead(any, side);
            if (laySearch is { } search)
                Advance(search, float.MaxValue);
        }
        LayDrop();
        layWhere.Remove(any);
    }

    public void LayDrop() => laySearch = null;

    /// <summary>
    /// Advances the search by a frame's share. While the device still moves, or the hand still makes for another side, it waits, since its
    /// answer would not hold.
    /// </summary>
    public void LayStep(int side = 0)
    {
        if (laySearch is not { } search || search.lastFrame == Engine.Clock.Frame)
            return;
        if (LayKey(search.p, side) != search.key)
            LayAhead(search.p, side);
        laySearch.lastFrame = Engine.Clock.Frame;
        if (laySearch != search || search.done)
            return;
        search.ms += Slice(search);
        search.frames++;
    }

    public static float LaySliceMs() => App.FrameRateTarget < 1 ? 5 : Maths.Clamp(0.3f * 1000 / App.FrameRateTarget, 4, 10);

    /// <summary>Advances a search by a frame's share. If the machine's load decided, no two runs by a stepped clock would be alike.</summary>
    double Slice(LaySearch search) =>
        Engine.Clock.FixedStep == null ? Advance(search, LaySliceMs()) : Advance(search, float.MaxValue, SteppedSlice);

    /// <summary>Gives the milliseconds that it spent.</summary>
    double Advance(LaySearch search, float budgetMs, int mostSteps = int.MaxValue) => BesideFullSize(() =>
    {
        laySw.Restart();
        for (int steps = 0; !search.done && steps < mostSteps && laySw.Elapsed.TotalMilliseconds < budgetMs;)
            steps += search.it.GoOn() == SearchStep.Long ? LongStep : 1;
        return laySw.Elapsed.TotalMilliseconds;
    });

    /// <summary>Finishes the search that was started for this part; false when there is none, or its answer no longer holds.</summary>
    public bool LayTake(Part part, out Spot? spot, out string? how, int side = 0)
    {
        (spot, how) = (null, null);
        if (laySearch is not { } search || search.p != part)
            return false;

        bool holds = LayKey(part, side) == search.key;
        string ending = holds ? $"{Advance(search, float.MaxValue):0.0} ms at the landing" : "dropped (the mat changed)";
        (spot, how) = (holds ? search.res?.s : null, $"ahead {search.ms:0.0} ms over {search.frames} frames, {ending}");
        Places.agreed = holds ? search.res?.plan : Places.agreed;
        LayDrop();
        return holds;
    }

    /// <summary>A hash of all that a part's place depends on.</summary>
    public int LayKey(Part part, int side = 0)
    {
        var key = new HashCode();
        key.Add(side);
        foreach (var other in deskOrder.Where(other => other != part))
            key.Add((other, other.spot is { } spot ? (spot.x, spot.z, spot.y, spot.yaw, spot.baseY) : default));
        foreach (var other in level.parts.Where(other => other != part && (other.inDevice || other.kept)))
            key.Add(other);
        key.Add((level.View.Place, level.device.Rotation, level.View.FullScale));
        key.Add(View.ViewKey);
        key.Add((level.Carrying.dragging == part ? null : level.Carrying.dragging, level.RepairBench.benchPart));

        // A part that is turned over on its way may come to rest in another shape.
        var size = RestPoses.Lay(part).box.Size * 1000;
        key.Add((Maths.RoundEven(size.X), Maths.RoundEven(size.Y), Maths.RoundEven(size.Z)));
        return key.ToHashCode();
    }

    /// <summary>For tests and probes: where each part shows, and how many pairs overlap on screen.</summary>
    public string MatLayoutReport()
    {
        var boxes = deskOrder.Where(LiesOnMat).Select(part => View.ScreenBox(part.spot!) with { part = part }).ToList();
        int overlaps = boxes.Select((box, i) => boxes.Take(i).Count(box.Hits)).Sum();
        var entries = boxes.Select(box =>
            $"{box.part!.Id}:{layWhere.GetValueOrDefault(box.part, "-")}@{(box.x0 + box.x1) / 2:0},{(box.y0 + box.y1) / 2:0}");
        return $"overlaps {overlaps}; {string.Join(" ", entries)}";
    }

    public static bool LiesOnMat(Part part) => part is { screw: false, inDevice: false, spot.baseY: BenchWorld.DeskTop };
}
