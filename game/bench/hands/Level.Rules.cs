namespace Velmora.Bench;

// Which parts may come out or go in now.
public sealed partial class Level
{
    /// <summary>The least cosine between a way out and the line to the camera at which a hand can get at it.</summary>
    const float Facing = 0.12f;

    /// <summary>Nothing is left to clean or mend: the device is going back together.</summary>
    public bool Assembling => benchPart == null && !AnyIssue;

    /// <summary>From the second job on, a part that went in or came out by mistake may be moved back.</summary>
    public bool TakeBackOn => index >= 1 && !Hints.lessonHoldStill;

    public bool AnyBusy => parts.Exists(part => part.busy);
    public bool AnyInDevice => parts.Exists(part => part.inDevice);

    bool Rebuilding => phase == Phase.Work && Assembling;

    public bool CanRemove(Part part) => part is { inDevice: true, busy: false } && !Rebuilding && NoBlocker(part);

    public bool CanTakeBack(Part part) => TakeBackOn && Rebuilding && part is { inDevice: true, busy: false } && NoBlocker(part);

    public bool NoBlocker(Part part) =>
        (!needs.TryGetValue(part, out var first) || !first.Exists(other => other.inDevice)) && !StaysOnStand(part);

    /// <summary>What the device is built on stays where it is while anything is left in it: nobody means to take the house off its door.</summary>
    bool StaysOnStand(Part part)
    {
        if (tearSet?.Contains(part) != false || Rebuilding)
            return false;
        foreach (var other in parts)
        {
            if (other != part && other is { inDevice: true, busy: false })
                return true;
        }
        return false;
    }

    /// <summary>The parts that must come out before this one and are still in.</summary>
    public List<Part> Blockers(Part part) =>
        needs.GetValueOrDefault(part)?.FindAll(other => other.inDevice) is [_, ..] first ? first
            : StaysOnStand(part) ? parts.FindAll(other => other != part && other.inDevice) : [];

    /// <summary>The parts that must go in before this one and are still out.</summary>
    public List<Part> MissingBelow(Part part) => below.GetValueOrDefault(part)?.FindAll(other => !other.inDevice) ?? [];

    /// <summary>The part to fit now so that this one can follow; a screw only when there is nothing else.</summary>
    public Part? FirstToFit(Part part) => FitsOnWay(part).OrderBy(other => other.screw).FirstOrDefault();

    public bool CanInstall(Part part) => part is { inDevice: false, busy: false } && part != benchPart && MayGoIn(part);

    /// <summary>The order of parts alone, whatever this one is doing.</summary>
    public bool MayGoIn(Part part)
    {
        if (tearDone && plan is { chain.Count: > 0 } && ChainAllows(part) is { } byChain)
            return byChain;
        if (tearDone && plan is { rebuild.Count: > 0 } && RebuildAllows(part, plan.Lines.RebuildSteps) is { } bySteps)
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
                earlierAllIn &= !byId.TryGetValue(id, out var earlier) || earlier.inDevice;
        }
        return null;
    }

    /// <summary>A part that was taken out by mistake may go straight back.</summary>
    public bool CanPutBack(Part part) => MayPutBack(part) && CanInstall(part);

    bool MayPutBack(Part part) =>
        TakeBackOn && phase == Phase.Work && benchPart == null && !Assembling && !part.kept && !(tearDone && HasIssue(part));

    public bool FacesCamera(Part part) => FacingOf(part) > Facing;

    /// <summary>A head that stands out is in plain view, and can be turned, also from a little behind.</summary>
    public bool HeadFaces(Part screw) => FacingOf(screw) > -Facing;

    float FacingOf(Part part) => Vector3.Dot(device.Rotation * part.outDir, ToCamera(part.obj.Position));

    bool ReadyToPull(Part part) => !part.screw && CanRemove(part) && FacesCamera(part);

    /// <summary>Every part once, in an order in which the record lets them come out. Parts that wait for each other come last.</summary>
    public List<Part> RemovalOrder()
    {
        var order = new List<Part>();
        var left = parts.ToList();
        while (left.Count > 0)
        {
            var layer = left.FindAll(part => !left.Exists(other => part.def.after.Contains(other.Id)));
            order.AddRange(layer.Count > 0 ? layer : left);
            left.RemoveAll(order.Contains);
        }
        return order;
    }
}
