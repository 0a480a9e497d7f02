namespace Velmora.Bench;

// How a part that has come out is set down, and how one that the growing device hides hops clear.
public sealed partial class Mat
{
    const float CarrySeconds = 0.7f;

    /// <summary>A part that is smaller than another by less than this looks as large.</summary>
    const float Noticed = 0.92f;

    /// <summary>Of five points of a part, so many behind the device leave too little of it in sight.</summary>
    const int Lost = 4;

    /// <summary>The share of the part that goes in next which the device may hide.</summary>
    const float MostOfNextHidden = 0.08f;

    /// <summary>
    /// The same for any part while the device is taken apart: with more, the two would seem to run through each other. In the rebuild a part
    /// had better stay where a hand may reach for it.
    /// </summary>
    const float MostOfEdgeHidden = 0.02f;

    /// <summary>The same for one that has hopped aside already: it isn't to wander about.</summary>
    const float MostOfHoppedHidden = 0.12f;

    /// <summary>So many seconds after a part has hopped aside, a hand may still reach for its old place.</summary>
    const float HandOnItsWay = 2.5f;

    /// <summary>The same in the rebuild, where whoever clicks one part after the other has long made out where each of them lies.</summary>
    const float Memorised = 8;

    /// <summary>Likewise if what lies beside may be meant just as well.</summary>
    const float JustFlew = 0.5f;

    /// <summary>What is in the air on its way to a place that the device leaves free.</summary>
    readonly List<Part> hopping = [];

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
            float across = OldFall ? Ease.OutCubic(flight) : Ease.OutCubic(flight * flight);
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
    /// Moves parts that the growing or turned device has come to hide to a free place on the mat. What it hides only while the player looks
    /// closely shows again by itself, and would find no room beside it.
    /// </summary>
    public void Unhide()
    {
        // When all is out, one search sees to the whole mat.
        if (level.View.LooksClosely || level.Order.Clearing || Uncovering)
            return;
        bool moved = false;
        var next = level.Rebuilding ? level.Hints.HintPart() : null;
        foreach (var part in deskOrder.ToList())
        {
            if (part is not { inDevice: false, busy: false, spot: { baseY: BenchWorld.DeskTop } spot })
                continue;
            if (part == level.Carrying.dragging || part == level.RepairBench.benchPart)
                continue;
            bool wanted = part == next && Places.ShareHidden(part, spot) > MostOfNextHidden;
            int hidden = wanted ? Lost : BehindDevice(part, spot);
            if (hidden == 0 || ClearSpot(part, hidden) is not { } clear)
                continue;
            _ = HopTo(part, clear);
            moved = true;
        }
        if (moved)
            Settle();
    }

    /// <summary>
    /// Where a part had better lie than at its spot; null if it had better stay. What still shows in part is better off there than on top of
    /// others, or smaller.
    /// </summary>
    /// <param name="hidden">How much the device hides of it, as <see cref="BehindDevice"/> counts.</param>
    Spot? ClearSpot(Part part, int hidden)
    {
        var (spot, agreed) = (part.spot!, Places.agreed);
        var clear = Places.DropSpot(part, new Vector3(spot.x, 0, spot.z), spot.yaw, byHand: false);
        if (hidden >= Lost || Crowded(part, spot)
            || !(clear.y > 0 || clear.Squeeze < Noticed * spot.Squeeze || BehindDevice(part, clear) > 0))
            return clear;
        Places.agreed = agreed;
        return null;
    }

    /// <summary>The device hides more of a part that lies on the mat than it may.</summary>
    public bool Hides(Part part) => part.spot is { baseY: BenchWorld.DeskTop } spot && BehindDevice(part, spot) > 0;

    /// <summary>Beside an enlarged device the hand may have let parts go on one another; once it is small again, there is room.</summary>
    public void Spread()
    {
        if (level.phase == Phase.Work && deskOrder.Exists(part => LiesOnMat(part) && part is { busy: false, spot.y: > 0 }))
            Uncover();
    }

    /// <summary>
    /// How many of a part's middle and its four corners the device hides: <see cref="Lost"/> when no finger finds the rest, and 0 when it
    /// only reaches over a corner.
    /// </summary>
    int BehindDevice(Part part, Spot spot)
    {
        int hidden = PointsHidden(spot, spot.x, spot.z);
        if (hidden > 0 && spot == part.spot && !level.Picking.CanGrab(part))
            return Lost;
        return hidden > 1 ? hidden
            : !level.Order.AllOut && Places.ShareHidden(part, spot) > (part.rest.hopped ? MostOfHoppedHidden : MostOfEdgeHidden) ? 1 : 0;
    }

    /// <summary>Of the middle and the four corners of what lies like that, but there.</summary>
    int PointsHidden(Spot spot, float x, float z)
    {
        var (ex, ez) = Extents(spot.hx, spot.hz, spot.yaw);
        int hidden = View.HiddenByDevice(x, z, spot.h) ? 1 : 0;
        for (int i = 0; i < 4; i++)
            hidden += View.HiddenByDevice(x + 0.7f * ex * CornerSx[i], z + 0.7f * ez * CornerSz[i], spot.h) ? 1 : 0;
        return hidden;
    }

    /// <summary>On the straight way over the mat, the device would hide more of the part than at either end.</summary>
    bool SlipsUnderDevice(Spot from, Spot to)
    {
        const int Steps = 10;
        int most = Math.Max(PointsHidden(from, from.x, from.z), PointsHidden(to, to.x, to.z));
        for (int i = 1; i < Steps; i++)
        {
            float way = (float)i / Steps;
            if (PointsHidden(to, float.Lerp(from.x, to.x, way), float.Lerp(from.z, to.z, way)) > most)
                return true;
        }
        return false;
    }

    /// <summary>The part that lay here until a moment ago: a hand may be on its way to it.</summary>
    /// <param name="clicks">It only clicks there, and doesn't reach for what is under it.</param>
    public Part? JustLay(float x, float y, bool clicks = false) =>
        LastSeen(x, y, inAir: false, clicks && level.Rebuilding ? Memorised : HandOnItsWay);

    /// <summary>The part that flew past here as it hopped aside. Beside another one, that is soon forgotten.</summary>
    public Part? FlewPast(float x, float y, bool besideAnother) =>
        level.Rebuilding ? LastSeen(x, y, inAir: true, besideAnother ? JustFlew : Memorised) : null;

    Part? LastSeen(float x, float y, bool inAir, float within) => deskOrder.Where(part => part != level.RepairBench.benchPart)
        .SelectMany(part => part.rest.hops.Where(seen => seen.InAir == inAir && level.time - seen.At < within && seen.Box.Hits(x, y, x, y))
            .Select(seen => (part, seen.At)))
        .OrderByDescending(static seen => seen.At).FirstOrDefault().part;

    /// <summary>The part that is about to lie here. A hand that takes it has it as soon as it does.</summary>
    public Part? Landing(float x, float y) =>
        level.Rebuilding ? deskOrder.Find(part => part is { busy: true, inDevice: false, spot: { } spot } && View.ScreenBox(spot).Hits(x, y, x, y)) : null;

    /// <summary>Notes where what hops aside shows on its way.</summary>
    public void TickHops()
    {
        hopping.RemoveAll(static part => part is not { busy: true, inDevice: false, spot: not null });
        foreach (var part in hopping)
            part.rest.hops.Add(new PartRest.Seen(View.Projected(ScrBox.Empty, Level.WorldBounds(part), Matrix4x4.Identity), level.time, InAir: true));
    }

    /// <summary>Where the device is in the way, the part flies past before it.</summary>
    async TweenTask HopTo(Part part, Spot spot)
    {
        bool flies = part.spot is { } from && SlipsUnderDevice(from, spot);
        part.rest.hops.RemoveAll(seen => level.time - seen.At > Memorised);
        if (part.spot is { } left)
            part.rest.hops.Add(new PartRest.Seen(View.ScreenBox(left), level.time, InAir: false));
        (part.spot, part.rest.hopped) = (spot, true);
        using var lease = part.Take();
        hopping.Add(part);
        if (flies)
            await level.Moves.Fly(part, JustAbove, 0.6f, 0.6f);
        if (!level.alive)
            return;
        await Fall(part, DeskXf(part), 0.1f * world.radius, 0, null);
        lease.Return();
        if (!level.alive || part.inDevice || part == level.Carrying.dragging)
            return;
        Level.Snap(part, DeskXf(part));
        Settle();

        Xf JustAbove()
        {
            var to = DeskXf(part);
            return to with { pos = to.pos + Vector3.Up * (0.1f * world.radius) };
        }
    }
}
