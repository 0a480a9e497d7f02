namespace Velmora.Bench;

/// <summary>The order in which a device comes apart and goes back together: which parts may come out or go in now.</summary>
public sealed partial class Order(Level level) : Topic(level)
{
    /// <summary>From the second job on, a part that went in or came out by mistake may be moved back.</summary>
    public bool TakeBackOn => level.index >= 1 && !level.Hints.lessonHoldStill;

    /// <summary>Nothing comes out of a device that is whole: not while it is painted, and not while it waits under Done.</summary>
    public bool CanRemove(Part part) => !part.busy && MayComeOut(part);

    /// <summary>The order of work alone, whatever this one is doing.</summary>
    public bool MayComeOut(Part part) => part.inDevice && level is { phase: Phase.Work, Assembling: false } && NoBlocker(part);

    /// <summary>All that still holds the part is moving, and most likely on its way out.</summary>
    public bool ComesFree(Part part) => Blockers(part) is [_, ..] holders && holders.TrueForAll(static holder => holder.busy);

    public bool CanTakeBack(Part part) => TakeBackOn && level.Rebuilding && part is { inDevice: true, busy: false } && NoBlocker(part);

    public bool NoBlocker(Part part) =>
        (!needs.TryGetValue(part, out var first) || !first.Exists(other => other.inDevice)) && !StaysOnStand(part);

    /// <summary>
    /// What the device is built on stays where it is, unless it is the last part and needs work itself: nobody means to take the house off
    /// its door, or the empty house off its stand.
    /// </summary>
    bool StaysOnStand(Part part)
    {
        if (tearSet?.Contains(part) != false || level.Rebuilding)
            return false;
        if (!Level.HasIssue(part))
            return true;
        foreach (var other in level.parts)
        {
            if (other != part && other is { inDevice: true, busy: false })
                return true;
        }
        return false;
    }

    /// <summary>The parts that must come out before this one and are still in.</summary>
    public List<Part> Blockers(Part part) =>
        needs.GetValueOrDefault(part)?.FindAll(other => other.inDevice) is [_, ..] first ? first
            : StaysOnStand(part) ? level.parts.FindAll(other => other != part && other.inDevice) : [];

    /// <summary>The parts that must go in before this one and are still out.</summary>
    public List<Part> MissingBelow(Part part) => below.GetValueOrDefault(part)?.FindAll(other => !other.inDevice) ?? [];

    /// <summary>The part to fit now so that this one can follow; a screw only when there is nothing else.</summary>
    public Part? FirstToFit(Part part) => FitsOnWay(part).OrderBy(other => other.screw).FirstOrDefault();

    public bool CanInstall(Part part) => part is { inDevice: false, busy: false } && part != level.RepairBench.benchPart && MayGoIn(part);

    /// <summary>The order of parts alone, whatever this one is doing.</summary>
    public bool MayGoIn(Part part)
    {
        if (AllOut && level.plan is { chain.Count: > 0 } && ChainAllows(part) is { } byChain)
            return byChain;
        if (AllOut && level.plan is { rebuild.Count: > 0 } && RebuildAllows(part, level.plan.Lines.RebuildSteps) is { } bySteps)
            return bySteps;
        return NoneMissingBelow(part);
    }

    /// <summary>Null for a part that no step names.</summary>
    bool? RebuildAllows(Part part, string[][] steps)
    {
        bool earlierAllIn = true;
        foreach (string[] step in steps)
        {
            if (step.Contains(part.Id))
                return earlierAllIn;
            foreach (string id in step)
                earlierAllIn &= !level.byId.TryGetValue(id, out var earlier) || earlier.inDevice;
        }
        return null;
    }

    /// <summary>A part that was taken out by mistake may go straight back.</summary>
    public bool CanPutBack(Part part) => MayPutBack(part) && CanInstall(part);

    public bool MayPutBack(Part part) =>
        TakeBackOn && level.phase == Phase.Work && level.RepairBench.benchPart == null && !level.Assembling && !part.kept
            && !(tearDone && Level.HasIssue(part));

    /// <summary>A finger pulls a part along its way out, which must lead to the player. A cursor points at the part, and takes it any way.</summary>
    public bool ReadyToPull(Part part) => !part.screw && CanRemove(part) && (Input.ByMouse || level.Sight.FacesCamera(part));

    /// <summary>Every part once, in an order in which the record lets them come out. Parts that wait for each other come last.</summary>
    public List<Part> RemovalOrder()
    {
        var order = new List<Part>();
        var left = level.parts.ToList();
        while (left.Count > 0)
        {
            var layer = left.FindAll(part => !left.Exists(other => part.def.after.Contains(other.Id)));
            order.AddRange(layer.Count > 0 ? layer : left);
            left.RemoveAll(order.Contains);
        }
        return order;
    }
}
