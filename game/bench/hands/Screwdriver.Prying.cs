namespace Velmora.Bench;

// Levering a clipped part off with the screwdriver's blade.
public sealed partial class Screwdriver
{
    /// <summary>Seconds of levering; stage units that the tip may wander meanwhile; the speed below which it counts as still.</summary>
    const float PRY = 0.55f, PRY_SLIP = 16, PRY_STILL = 90;
    static readonly int[] ShowSteps = [8, 18, 32];

    void WorkSeam(float dt)
    {
        var tip = Tip;
        if (drv.pried is { } last && Vector2.Distance(tip, last) > 30)
            drv.pried = null;

        bool slipped = Vector2.Distance(tip, drv.pryFrom) > PRY_SLIP;
        var pry = drv.pried != null ? null : drv.pry is { p: { inDevice: true, busy: false } } && !slipped ? drv.pry : SeamAt(tip.X, tip.Y);
        if (drv.pry != null && (!ReferenceEquals(pry, drv.pry) || tipSpeed > 2 * PRY_STILL))
        {
            CancelPry();
            (drv.cand, drv.candT) = (null, 0);
        }
        else if (pry != null && (drv.pry != null || BladeGoesIn(pry, dt)))
        {
            Lever(pry, tipSpeed < PRY_STILL ? dt : 0);
        }
    }

    bool BladeGoesIn(Pry pry, float dt)
    {
        drv.candT = tipSpeed < PRY_STILL ? (pry.p == drv.cand ? drv.candT : 0) + dt : 0;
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
        PryPose(pry, k);
        if (k < 1 && (int)(4 * k) > (int)(4 * before))
            Creak(k);
        var seam = world.Project(pry.at);
        hud.PryBar(seam.X, seam.Y, k < 1 ? k : null, k is > 0.2f and < 1 ? MathF.Sin(26 * pry.t) : 0);
        if (k < 1)
            return;

        (drv.pry, drv.pried, drv.rest) = (null, Tip, DRIVER_REST);
        drv.follow = new Follow(pry.p, pry.at, (pry.outward + 0.6f * Vector3.Up).Normalised);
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

    /// <summary>The edge of a free part that lies at the tip. The part that the tip has found already is held on to longer.</summary>
    public Pry? SeamAt(float x, float y)
    {
        if (level.Assembling)
            return null;
        var tip = new Vector2(x, y);
        Pry? nearest = null;
        float least = float.PositiveInfinity;
        foreach (var part in level.parts.Where(level.Order.ReadyToPull))
        {
            var box = Level.WorldBounds(part);
            var outline = level.StageRectOf(box);
            var seam = NearestOnEdge(outline, tip);
            float distance = Vector2.Distance(tip, seam);
            if (distance >= (part == drv.cand || part == drv.pry?.p ? 48 : 34))
                continue;
            distance -= part == drv.cand ? 12 : 0;
            if (distance >= least || !ShowsAt(part, seam.X, seam.Y, outline.Centre.X, outline.Centre.Y))
                continue;

            var at = world.GroundAt(seam.X, seam.Y, box.Max.Y);
            var outward = ((at - box.Centre) with { Y = 0 }).Normalised;
            (nearest, least) = (new Pry(part, at, outward == Vector3.Zero ? Vector3.Forward : outward, box), distance);
        }
        return nearest;
    }

    static Vector2 NearestOnEdge(Rect outline, Vector2 point)
    {
        if (!outline.Contains(point))
            return Vector2.Clamp(point, outline.Min, outline.Max);
        Vector2[] edges = [new(outline.X, point.Y), new(outline.XMax, point.Y), new(point.X, outline.Y), new(point.X, outline.YMax)];
        return edges.MinBy(edge => Vector2.Distance(edge, point));
    }

    /// <summary>The part is seen a little way in from the seam, towards the middle of its outline.</summary>
    bool ShowsAt(Part part, float sx, float sy, float cx, float cy)
    {
        var (seam, middle) = (new Vector2(sx, sy), new Vector2(cx, cy));
        float across = MathF.Max(Vector2.Distance(seam, middle), 1);
        return ShowSteps.Any(step => level.Picking.PickPart(Maths.Lerp(seam, middle, step / across)) == part);
    }

    /// <summary>The blade goes in; the part tips up over its far lower edge, gives a little, and comes free.</summary>
    void PryPose(Pry pry, float k)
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
        level.driver?.Lever(tip, (0.55f * towards + 0.45f * right + 0.5f * pry.outward + (0.45f - 0.3f * lift) * Vector3.Up).Normalised);
    }
}
