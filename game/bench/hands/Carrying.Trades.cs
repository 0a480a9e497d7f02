namespace Velmora.Bench;

// Nobody should have to tell one screw from another, so each goes into whichever free hole it is brought to. A hole keeps its own screw,
// with its place in the order of parts: the hand trades the one that it holds for that.
public sealed partial class Carrying
{
    /// <summary>Stage units from a hole within which a screw in the hand is meant for it, and one that is let go on the device.</summary>
    const float HoleAim = 46, DroppedAim = 130;

    /// <summary>The owner of the nearest empty hole that the player sees near the held screw.</summary>
    Part? HoleUnder(Part held, float reach, Func<Part, bool> which)
    {
        var at = CarriedCentre(held);
        return level.Picking.Nearest(at.X, at.Y,
            level.parts.Where(part => part.screw && !part.inDevice && level.Screwdriver.HoleSeen(part) && which(part))
            .Select(part => (part, level.Marks.Ghosts.HoleAt(part))), reach);
    }

    /// <summary>The screw that belongs where the held one has been brought.</summary>
    Part ScrewFor(Part held, float reach)
    {
        if (level.phase != Phase.Work || level.RepairBench.benchPart != null)
            return held;
        var owner = HoleUnder(held, HoleAim, static _ => true) ?? HoleUnder(held, reach, level.Order.MayGoIn);
        return owner is { busy: false, spot: not null } && level.Order.MayGoIn(owner) && (level.Assembling || level.Order.MayPutBack(owner))
            ? Trade(held, owner) : held;
    }

    /// <summary>The screw in the hand and one that lies in the dish change places.</summary>
    Part Trade(Part held, Part lying)
    {
        var pose = Xf.Of(held.obj);
        // Seen from outside, each lies in the hand as it would sit in the other's hole.
        dragQuat = (pose.quat * held.homeQuat.Inverted * Level.ThreeFromTo(lying.outDir, held.outDir) * lying.homeQuat).Normalised;
        level.Mat.Put(held, lying.spot!);
        level.Mat.Lift(lying);
        inHand?.Return();
        inHand = lying.Take();
        Level.Snap(held, level.Mat.DeskXf(held));
        Level.Snap(lying, pose with { quat = dragQuat });
        dragging = lying;
        MeasureCarry(lying);
        level.Marks.Ghosts.RefreshGhosts();
        return lying;
    }

    /// <summary>A carried part takes the seat of a like part when that is clearly nearer than its own.</summary>
    void TwinSeat(Part part)
    {
        if (!(Order.IsBattery(part) || level.Order.AnyTwins) || part.inDevice || !level.Assembling)
            return;
        var carried = CarriedCentre(part);
        Part? nearest = null;
        float least = 0.8f * DistanceToSeatOf(part);
        foreach (var twin in level.parts)
        {
            if (twin is { inDevice: false, busy: false } && level.Order.Twins(part, twin) && DistanceToSeatOf(twin) is var distance
                && distance < least)
                (nearest, least) = (twin, distance);
        }
        if (nearest != null)
            level.Order.SwapSeats(part, nearest);

        float DistanceToSeatOf(Part owner)
        {
            var seated = level.DeviceXf(owner, approach: false) with { scale = level.device.LocalScale.X * part.scale };
            return Vector2.Distance(carried, world.Project(Level.ShapeCentre(part, seated)));
        }
    }
}
