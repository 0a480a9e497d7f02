namespace Velmora.Bench;

// How a part that has come out is set down, and how one that the growing device hides hops clear.
public sealed partial class Mat
{
    const float CarrySeconds = 0.7f;

    /// <summary>A part is lost to sight when the device hides so many of its five points.</summary>
    const int Lost = 4;

    public static readonly float[] CornerSx = [-1, 1, -1, 1], CornerSz = [-1, -1, 1, 1];

    /// <summary>Lays a part that was just taken out on the mat, or a screw in the dish.</summary>
    public async TweenTask Drop(Part part)
    {
        LandUp(part);
        Add(part);
        part.spot = FindSpot(part);
        if (part.screw)
        {
            await Fall(part, DeskXf(part), 0.3f * world.radius, (Chance.Value < 0.5f ? -1.2f : 1.2f) * MathF.PI, 0.18f);
            return;
        }

        KeepProportions();
        var rest = DeskXf(part);
        float tipAngle = TipLanding && level.index <= 9 && part is { rest.layPre: { } landing, rest.lay: var (resting, _) }
            ? Maths.Angle(landing, resting) : 0;
        bool tips = tipAngle > 6;
        if (tips)
            Log.Info($"[tip] job {level.index + 1} {part.Id}: lands, then tips {tipAngle:0} deg to rest");

        await CarryDown(part, tips ? TipPose(part, 0) : rest, loudness: !OldFall ? 0.8f : tips ? 0.6f : 1);
        if (tips && level.alive)
            await TipOver(part, tipAngle);
        // The stage may have changed its size on the way.
        Level.Snap(part, level.alive && part.spot != null ? DeskXf(part) : rest);
        if (NewMatOrder)
            Settle();
    }

    /// <summary>The part slides out over the mat first and only then settles down, with a small wobble as it touches.</summary>
    TweenTask CarryDown(Part part, Xf to, float loudness)
    {
        var from = Xf.Of(part.obj);
        var (seconds, descentAt) = OldFall ? (CarrySeconds, 0.4f) : (0.9f, 0.32f);
        var travel = to.pos - from.pos;
        var wobbleAxis = travel.XZ.LengthSquared() > 1e-6f ? new Vector3(travel.Z, 0, -travel.X) : Vector3.Right;
        bool wobbles = !OldFall && !GlassPart(part);
        float floor = MathF.Min(LowestPoint(part, from), LowestPoint(part, to));
        var room = level.Moves.FlightRoom(part, from, to);
        bool landed = false;

        return tw.Run(seconds, k =>
        {
            float elapsed = seconds * k;
            float flight = MathF.Min(elapsed / CarrySeconds, 1);
            float across = Ease.OutCubic(flight);
            float descent = Maths.InverseLerp(descentAt, 1, flight);
            float down = OldFall ? Ease.InOutCubic(descent) : 0.5f - 0.5f * MathF.Cos(MathF.PI * descent);

            var turn = Maths.Slerp(from.quat, to.quat, Ease.InOutCubic(flight));
            if (wobbles && elapsed - 0.92f * CarrySeconds is > 0 and var since)
                turn = Maths.AngleAxis(-0.05f * MathF.Sin(20 * since) * MathF.Exp(-9 * since) * Maths.RadToDeg, wobbleAxis) * turn;
            var pose = new Xf(from.pos + travel * new Vector3(across, down, across), turn, float.Lerp(from.scale, to.scale, across));
            pose = level.Moves.KeptInSight(part, KeptAbove(part, pose, floor), room);
            Level.Snap(part, level.Moves.KeptBefore(part, pose, MathF.Min(across, 1 - down)));

            if (landed || elapsed < 0.97f * CarrySeconds)
                return;
            landed = true;
            Moves.Knock(part.spot?.y > part.spot?.baseY + 0.01f * world.radius ? "clack" : "thud", loudness);
        }, Ease.Linear);
    }

    TweenTask TipOver(Part part, float angle)
    {
        float falling = MathF.Sqrt(angle / 90) * 0.3f + 0.16f;
        float seconds = falling + 0.32f;
        float rock = MathF.Min(4 / MathF.Max(angle, 1), 0.06f);
        bool down = false;

        return tw.Run(seconds, k =>
        {
            float elapsed = seconds * k;
            float since = elapsed - falling;
            if (since > 0 && !down)
                Moves.Knock("thud", 1);
            down = since > 0;
            Level.Snap(part,
                TipPose(part, down ? 1 + rock * MathF.Sin(-26 * since) * MathF.Exp(-11 * since) : MathF.Pow(elapsed / falling, 2)));
        }, Ease.Linear);
    }

    /// <summary>The pose on the mat between landing (0) and rest (1), always touching the mat; above 1 it rocks past its rest.</summary>
    public Xf TipPose(Part part, float tipped)
    {
        var spot = part.spot ??= FindSpot(part);
        var resting = RestPoses.Lay(part).q;
        var turn = Maths.SlerpUnclamped(part.rest.layPre ?? resting, resting, tipped);
        return StandingOn(spot, part, turn, RestPoses.LayBox(part, turn));
    }

    /// <summary>All its surfaces are see-through. Glass is set down with care: no wobble, no bounce.</summary>
    public static bool GlassPart(Part? part)
    {
        if (part == null || part.screw)
            return false;
        var surfaces = part.obj.AllUnder<MeshRenderer>().Where(renderer => !DirtPlan.IsOverlay(renderer))
            .Select(renderer => renderer.Material).OfType<Material>().ToList();
        return surfaces.Count > 0 && surfaces.TrueForAll(material => Level.Blended(material) || material.Colour.A < 0.5f);
    }

    /// <summary>
    /// What the device has come to hide hops to a free place on the mat. What it hides only while the player looks closely shows again by
    /// itself, and would find no room beside it.
    /// </summary>
    public void Unhide()
    {
        if (level.View.LooksClosely)
            return;
        var lying = deskOrder.FindAll(part => LiesOnMat(part) && !part.busy && LyingAt(part) != null);
        var hidden = lying.FindAll(Hides);
        foreach (var part in hidden)
            _ = HopTo(part, NearestTo(part, part.spot!));
        bool cleared = world.Wide && ClearEdges(lying.Except(hidden));
        if (hidden.Count > 0 || cleared)
            Settle();
    }

    /// <summary>Where the mat has room beside the device, no part needs to lie partly under it.</summary>
    bool ClearEdges(IEnumerable<Part> parts)
    {
        bool any = false;
        foreach (var part in Places.UnderEdge(parts.Where(part => part.spot is { y: 0 })))
        {
            if (Places.NearHand(part, part.spot!.At, part.spot.yaw, part.spot.Squeeze, whole: true) is not { } free)
                continue;
            _ = HopTo(part, free);
            any = true;
        }
        return any;
    }

    /// <summary>The free place that shows nearest to where it lay, if that is nearer than the one that the mat would choose.</summary>
    Spot NearestTo(Part part, Spot lay)
    {
        var planned = Places.DropSpot(part, lay.At, lay.yaw, byHand: false);
        return Places.NearHand(part, lay.At, lay.yaw, orElse: planned) ?? planned;
    }

    /// <summary>
    /// The device hides a part that lies on the mat. A round one that a hand has laid close by may vanish, though corners of its box stay free:
    /// there is nothing of it there.
    /// </summary>
    public bool Hides(Part part)
    {
        const int Most = 3;
        if (part.spot is not { baseY: BenchWorld.DeskTop } spot)
            return false;
        var points = ProbesOf(spot);
        int hidden = points.Count(at => View.HiddenByDevice(at.x, at.z, spot.h));
        return hidden >= Lost || (part.rest.byHand && hidden >= Most && View.IsAt(part, spot.x, spot.z, spot.h)
            && points.TrueForAll(at => View.HiddenByDevice(at.x, at.z, spot.h) || !View.IsAt(part, at.x, at.z, spot.h)));
    }

    /// <summary>Of the middle and the four corners of what lies like that, the device hides at least four.</summary>
    public bool Hides(Spot spot) => ProbesOf(spot).Count(at => View.HiddenByDevice(at.x, at.z, spot.h)) >= Lost;

    static List<(float x, float z)> ProbesOf(Spot spot)
    {
        var (ex, ez) = Extents(spot);
        return [(spot.x, spot.z), .. CornerSx.Zip(CornerSz, (sx, sz) => (spot.x + 0.7f * ex * sx, spot.z + 0.7f * ez * sz))];
    }

    async TweenTask HopTo(Part part, Spot spot)
    {
        part.spot = spot;
        using var lease = part.Take();
        await Fall(part, DeskXf(part), 0.1f * world.radius, 0, null);
        lease.Return();
        if (!level.alive || part.inDevice || part == level.Carrying.dragging)
            return;
        Level.Snap(part, DeskXf(part));
        Settle();
    }
}
