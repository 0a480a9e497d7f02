namespace Velmora.Bench;

// Levering a clipped part off with the screwdriver's blade.
public sealed partial class Screwdriver
{
    /// <summary>Seconds of levering; stage units that the tip may wander meanwhile; the speed below which it counts as still.</summary>
    const float PRY = 0.55f, PRY_SLIP = 16, PRY_STILL = 90;

    void WorkSeam(float dt)
    {
        var tip = Tip;
        if (drv.pried is { } last && Vector2.Distance(tip, last) > 30)
            drv.pried = null;

        // The part that is being levered has moved under the blade.
        bool goesOn = drv.pry is { p: { inDevice: true, busy: false } } && Vector2.Distance(tip, drv.pryFrom) <= PRY_SLIP;
        var pry = drv.pried != null ? null : goesOn ? drv.pry : tipSpeed < PRY_STILL ? SeamAt(tip.X, tip.Y) : null;
        if (pry == null || (drv.pry != null && (!ReferenceEquals(pry, drv.pry) || tipSpeed > 2 * PRY_STILL)))
        {
            CancelPry();
            (drv.cand, drv.candT) = (null, 0);
        }
        else if (drv.pry != null || BladeGoesIn(pry, dt))
        {
            Lever(pry, tipSpeed < PRY_STILL ? dt : 0);
        }
    }

    bool BladeGoesIn(Pry pry, float dt)
    {
        drv.candT = (pry.p == drv.cand ? drv.candT : 0) + dt;
        drv.cand = pry.p;
        if (drv.candT < DRIVER_DWELL)
            return false;
        (drv.pry, drv.pryFrom) = (pry, Tip);
        GameAudio.Play("lift");
        return true;
    }

    void Lever(Pry pry, float dt)
    {
        float before = pry.t / PRY;
        pry.t += dt;
        float k = MathF.Min(pry.t / PRY, 1);
        var shaft = PryPose(pry, k);
        if (k < 1 && (int)(4 * k) > (int)(4 * before))
            Creak(k);
        var seam = world.Project(pry.at);
        hud.PryBar(seam.X, seam.Y, k < 1 ? k : null, k is > 0.2f and < 1 ? MathF.Sin(26 * pry.t) : 0);
        if (k < 1)
            return;

        NoteWork();
        (drv.pry, drv.rest) = (null, DRIVER_REST);
        drv.follow = new Follow(pry.p, level.driver!.aimPos, shaft);
        _ = level.Moves.Remove(pry.p);
    }

    /// <summary>The clips give one after the other.</summary>
    static void Creak(float k)
    {
        GameAudio.Play("tick", 0.5f, 0.6f + 0.3f * k);
        HapticFeel.Buzz(5);
    }

    /// <summary>The part drops back into its seat.</summary>
    void CancelPry()
    {
        if (drv.pry is not { p: var part })
            return;
        drv.pry = null;
        hud.PryBar(0, 0, null, 0);
        if (part is { inDevice: true, busy: false })
            level.Seat(part);
    }

    /// <summary>
    /// The free part whose edge shows nearest to the tip, as the player sees it: on a device that stands aslant, the part's box would have its
    /// edges elsewhere. The part that the tip has found already is held on to longer.
    /// </summary>
    public Pry? SeamAt(float x, float y)
    {
        const int Reach = 34, HeldReach = 48, Step = 6, Ways = 12;
        if (level.Assembling)
            return null;
        var tip = new Vector2(x, y);
        var under = level.Picking.PickPart(tip);
        for (int away = Step; away <= HeldReach; away += Step)
        {
            for (int way = 0; way < Ways; way++)
            {
                var beyond = tip + away * Maths.Direction(way * MathF.Tau / Ways);
                var beside = level.Picking.PickPart(beyond);
                if (beside == under || (IsFree(under) ? under : IsFree(beside) ? beside : null) is not { } part
                    || (away > Reach && part != drv.cand))
                    continue;
                var edge = part == under ? Vector2.Lerp(tip, beyond, 1 - Step / (float)away) : beyond;
                return level.Picking.FirstHit(edge.X, edge.Y, hit => hit == part) is { } seam ? BladeAt(part, seam.Point) : null;
            }
        }
        return null;

        bool IsFree(Part? part) => part != null && level.Order.ReadyToPull(part);
    }

    /// <summary>Whoever lets the tool go there means the seam; with the blade beside it, they may only be done with the tool.</summary>
    Pry? SeamLetGoOn()
    {
        const float Meant = 20;
        return SeamAt(Tip.X, Tip.Y) is { } seam && Vector2.Distance(world.Project(seam.at), Tip) <= Meant ? seam : null;
    }

    static Pry BladeAt(Part part, Vector3 seam)
    {
        var box = Level.WorldBounds(part);
        var outward = ((seam - box.Centre) with { Y = 0 }).Normalised;
        return new Pry(part, seam, outward == Vector3.Zero ? Vector3.Forward : outward, box);
    }

    /// <summary>The blade goes in; the part tips up over its far lower edge, gives a little, and comes free. Gives the way of the tool's shaft.</summary>
    Vector3 PryPose(Pry pry, float k)
    {
        var (part, extents) = (pry.p, pry.box.Extents);
        float inserted = View.Smooth(k, 0, 0.12f);
        float levered = Maths.InverseLerp(0.12f, 1, k);
        float lift = k >= 1 ? 1 : View.Smooth(levered, 0, 0.55f) - 0.35f * View.Smooth(levered, 0.55f, 1);

        var pivot = pry.box.Centre - pry.outward * Vector3.Dot(extents, Vector3.Abs(pry.outward)) - Vector3.Up * extents.Y;
        var tilt = View.Radians(lift * 0.14f, Vector3.Cross(pry.outward, Vector3.Up));
        level.Seat(part);
        (part.obj.Position, part.obj.Rotation) = (pivot + tilt * (part.obj.Position - pivot), tilt * part.obj.Rotation);

        var blade = pry.at + pry.outward * (1 - inserted) * 0.03f * world.radius - Vector3.Up * 0.3f * extents.Y * inserted;
        var tip = pivot + tilt * (blade - pivot);
        var towards = (level.ToCamera(tip) with { Y = 0 }).Normalised;
        var right = (world.cam.Node.Right with { Y = 0 }).Normalised;
        var shaft = (0.55f * towards + 0.45f * right + 0.5f * pry.outward + (0.45f - 0.3f * lift) * Vector3.Up).Normalised;
        level.driver!.Lever(tip, shaft);
        return shaft;
    }
}
