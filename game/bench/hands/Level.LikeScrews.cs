namespace Velmora.Bench;

// Screws of one device look alike, so each goes into whichever free hole it is brought to. A hole keeps its own screw, with its place in
// the order of parts: the hand trades the one that it holds for that.
public sealed partial class Level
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

    public static bool LikeScrews(Part a, Part b)
    {
        var ((lengthA, headA), (lengthB, headB)) = (ScrewSize(a), ScrewSize(b));
        return Near(lengthA, lengthB) && Near(headA, headB) && Vector3.Distance(MetalOf(a), MetalOf(b)) < 0.25f;

        static bool Near(float a, float b) => MathF.Max(a, b) <= LikeSize * MathF.Min(a, b);
    }

    /// <summary>The owner of the empty hole over which a screw is held, whether or not that may be filled yet.</summary>
    Part? HoleUnder(Part held)
    {
        var at = CarriedCentre(held);
        return Nearest(at.X, at.Y, parts.Where(part => part.screw && !part.inDevice && HoleSeen(part)).Select(part => (part, HoleAt(part))), HoleAim);
    }

    Part LikeScrewFor(Part held)
    {
        if (phase != Phase.Work || benchPart != null || HoleUnder(held) is not { busy: false, spot: not null } owner)
            return held;
        bool open = MayGoIn(owner) && (Assembling || MayPutBack(owner));
        return open && LikeScrews(held, owner) ? Trade(held, owner) : held;
    }

    /// <summary>The screw in the hand and one that lies in the dish change places.</summary>
    Part Trade(Part held, Part lying)
    {
        var pose = Xf.Of(held.obj);
        // Seen from outside, each lies in the hand as it would sit in the other's hole.
        dragQuat = (pose.quat * held.homeQuat.Inverted * ThreeFromTo(lying.outDir, held.outDir) * lying.homeQuat).Normalised;
        (held.spot, lying.spot) = (lying.spot, null);
        (held.busy, lying.busy) = (false, true);
        Snap(held, Mat.DeskXf(held));
        Snap(lying, pose with { quat = dragQuat });
        dragging = lying;
        MeasureCarry(lying);
        RefreshGhosts();
        return lying;
    }

    /// <summary>Its size or its metal gives away that it belongs elsewhere; its own hole flashes.</summary>
    void RefuseScrew(Part held)
    {
        GameAudio.Play("error");
        HapticUtility.Play(HapticCode.H1);
        Slip();
        hud.Headline(Lang.T("Bench/Screw_For_Another_Hole", "This screw is for another hole"), 1.8f);
        FlashGold(held);
    }
}
