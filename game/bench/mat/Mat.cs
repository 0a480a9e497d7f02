namespace Velmora.Bench;

/// <summary>The mat and the screw dish: how the parts that are out rest, how large, where, and how they get there.</summary>
public sealed partial class Mat(Level level) : Topic(level)
{
    /// <summary>How each part lies.</summary>
    public RestPoses RestPoses { get; } = new(level);

    /// <summary>Where each part may lie.</summary>
    public Places Places { get; } = new(level);

    /// <summary>What the mat shows of itself past the device and the tools.</summary>
    public MatView View { get; } = new(level);

    public static bool PhysicalRest = true, TipLanding = true;

    /// <summary>The parts that are out of the device, in the order in which they were laid down.</summary>
    public readonly List<Part> deskOrder = [];

    /// <summary>The parts that lie turned over, because the device did when they came out.</summary>
    public readonly HashSet<Part> rolledOnMat = [];
    public static bool NewMatOrder => Switches.Has("-newmat");
    public static bool LayoutMat => !Switches.Has("-oldlayout");
    public static bool LayFill => !Switches.Has("-oldfill");
    public static bool TidyMat => !Switches.Has("-oldmat");
    public static bool OldFall => Switches.Has("-oldfall");

    /// <summary>The part is out of the device; it keeps its place in the order if it has one.</summary>
    public void Add(Part part) => Level.AddOnce(deskOrder, part);

    public void Remove(Part part)
    {
        deskOrder.Remove(part);
        (part.spot, part.rest.byHand) = (null, false);
    }

    public void Put(Part part, Spot spot, bool byHand = false) => (part.spot, part.rest.byHand) = (spot, byHand);

    /// <summary>The hand has the part: its place is free.</summary>
    public void Lift(Part part) => part.spot = null;

    /// <summary>A part that comes from the repair bench lies down where it did before, or near there.</summary>
    public void Return(Part part)
    {
        Add(part);
        if (part.spot is { } old)
            part.spot = BesideFullSize(() => Places.DropSpot(part, old.At, old.yaw, byHand: false));
    }

    /// <summary>A memory says that the part lies turned over.</summary>
    public void Roll(Part part) => rolledOnMat.Add(part);

    /// <summary>For probes: each part on the mat that lies on another, with a "!" where the lower one must go back first.</summary>
    public string MatStackReport()
    {
        var ranks = new Dictionary<Part, int>();
        var lying = deskOrder.FindAll(part => part is { inDevice: false, spot.baseY: BenchWorld.DeskTop });
        var piles =
            from upper in lying
            where !upper.screw && upper.spot!.y > 0
            from lower in lying
            where lower.spot!.y < upper.spot!.y && OverlapDepth(upper.spot, lower.spot) > 0
            let upperRank = RebuildRank(upper, ranks)
            let lowerRank = RebuildRank(lower, ranks)
            select $"{(lowerRank < upperRank ? "!" : "")}{upper.Id}({upperRank})>{lower.Id}({lowerRank})";
        return string.Join(" ", piles.DefaultIfEmpty("none"));
    }

    /// <summary>A part that leaves a device which is upside down lies the other way up on the mat.</summary>
    public void LandUp(Part part)
    {
        if (part.screw || !level.device.Alive)
            return;
        if (level.device.Up.Y <= -0.2f ? rolledOnMat.Add(part) : rolledOnMat.Remove(part))
            part.rest.lay = null;
    }
}
