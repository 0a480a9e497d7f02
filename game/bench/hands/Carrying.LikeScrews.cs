namespace Velmora.Bench;

// Screws of one device look alike, so each goes into whichever free hole it is brought to. A hole keeps its own screw, with its place in
// the order of parts: the hand trades the one that it holds for that.
public sealed partial class Carrying
{
    /// <summary>Stage units from a hole within which a screw in the hand is meant for it.</summary>
    const float HoleAim = 46;

    /// <summary>How many times larger one screw may be than another of its kind.</summary>
    const float LikeSize = 1.4f;

    /// <summary>Length and head.</summary>
    static (float length, float head) ScrewSize(Part screw)
    {
        var (size, along) = (screw.box.Size * screw.scale, Vector3.Abs(screw.outDir.Normalised));
        return (Vector3.Dot(size, along), (size * (Vector3.One - along)).Largest);
    }

    /// <summary>The colour of its metal; the slot is darker.</summary>
    static Vector3 MetalOf(Part screw) =>
        screw.renderers.SelectMany(renderer => renderer.Materials).OfType<Material>().Select(material => material.Colour.Rgb)
            .DefaultIfEmpty().MaxBy(colour => colour.LengthSquared());

    static bool LikeScrews(Part a, Part b)
    {
        var ((lengthA, headA), (lengthB, headB)) = (ScrewSize(a), ScrewSize(b));
        return Near(lengthA, lengthB) && Near(headA, headB) && Vector3.Distance(MetalOf(a), MetalOf(b)) < 0.25f;

        static bool Near(float a, float b) => MathF.Max(a, b) <= LikeSize * MathF.Min(a, b);
    }

    /// <summary>The owner of the empty hole over which a screw is held, whether or not that may be filled yet.</summary>
    Part? HoleUnder(Part held)
    {
        var at = CarriedCentre(held);
        return level.Picking.Nearest(at.X, at.Y,
            level.parts.Where(part => part.screw && !part.inDevice && level.Screwdriver.HoleSeen(part))
            .Select(part => (part, level.Marks.Ghosts.HoleAt(part))), HoleAim);
    }

    Part LikeScrewFor(Part held)
    {
        if (level.phase != Phase.Work || level.RepairBench.benchPart != null
            || HoleUnder(held) is not { busy: false, spot: not null } owner)
            return held;
        bool open = level.Order.MayGoIn(owner) && (level.Assembling || level.Order.MayPutBack(owner));
        return open && LikeScrews(held, owner) ? Trade(held, owner) : held;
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

    /// <summary>Its size or its metal gives away that it belongs elsewhere; its own hole flashes.</summary>
    void RefuseScrew(Part held)
    {
        GameAudio.Play("error");
        HapticUtility.Play(HapticCode.H1);
        level.Refusals.Slip();
        hud.Headline(Lang.T("Bench/Screw_For_Another_Hole", "This screw is for another hole"), 1.8f);
        level.Cues.FlashGold(held);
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
