namespace Velmora.Bench;

// How a part travels between its seat and the mat, and how the bench tidies up round it.
public sealed partial class Level
{
    /// <summary>After this many missed taps in a row the device turns to the next part by itself.</summary>
    const int MISS_TURN = 5;

    const float CarrySeconds = 0.7f;

    public int missStreak;

    /// <summary>Flies a part in an arc to a pose that may move meanwhile.</summary>
    public TweenTask Fly(Part part, Func<Xf> target, float seconds, float arc)
    {
        var from = Xf.Of(part.obj);
        var lift = world.radius * arc * 0.35f;
        return tw.Run(seconds, k =>
        {
            var to = target();
            var position = Vector3.Lerp(from.pos, to.pos, k) + Vector3.Up * lift * MathF.Sin(MathF.PI * k);
            Snap(part, new Xf(position, Maths.SlerpUnclamped(from.quat, to.quat, k), float.Lerp(from.scale, to.scale, k)));
        }, Ease.InOutCubic);
    }

    /// <summary>Lays a part that was just taken out on the mat, or a screw in the dish.</summary>
    public async TweenTask Drop(Part part)
    {
        LandUp(part);
        AddOnce(deskOrder, part);
        part.spot = FindSpot(part);
        if (part.screw)
        {
            await Fall(part, DeskXf(part), 0.3f * world.radius, (Chance.Value < 0.5f ? -1.2f : 1.2f) * MathF.PI, 0.18f);
            return;
        }

        var rest = DeskXf(part);
        var tipAngle = TipLanding && index <= 9 && part is { layPre: { } landing, lay: var (resting, _) } ? Maths.Angle(landing, resting) : 0;
        var tips = tipAngle > 6;
        if (tips)
            Log.Info($"[tip] job {index + 1} {part.Id}: lands, then tips {tipAngle:0} deg to rest");

        await CarryDown(part, tips ? TipPose(part, 0) : rest, loudness: !OldFall ? 0.8f : tips ? 0.6f : 1);
        if (tips && alive)
            await TipOver(part, tipAngle);
        // The stage may have changed its size on the way.
        Snap(part, alive && part.spot != null ? DeskXf(part) : rest);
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
        var wobbles = !OldFall && !GlassPart(part);
        var floor = MathF.Min(LowestPoint(part, from), LowestPoint(part, to));
        var landed = false;

        return tw.Run(seconds, k =>
        {
            var elapsed = seconds * k;
            var flight = MathF.Min(elapsed / CarrySeconds, 1);
            var across = Ease.OutCubic(flight);
            var descent = Maths.InverseLerp(descentAt, 1, flight);
            var down = OldFall ? Ease.InOutCubic(descent) : 0.5f - 0.5f * MathF.Cos(MathF.PI * descent);

            var turn = Maths.Slerp(from.quat, to.quat, Ease.InOutCubic(flight));
            if (wobbles && elapsed - 0.92f * CarrySeconds is > 0 and var since)
                turn = Maths.AngleAxis(-0.05f * MathF.Sin(20 * since) * MathF.Exp(-9 * since) * Maths.RadToDeg, wobbleAxis) * turn;
            var pose = new Xf(from.pos + travel * new Vector3(across, down, across), turn, float.Lerp(from.scale, to.scale, across));
            Snap(part, KeptAbove(part, pose, floor));

            if (landed || elapsed < 0.97f * CarrySeconds)
                return;
            landed = true;
            Knock(part.spot?.y > part.spot?.baseY + 0.01f * world.radius ? "clack" : "thud", loudness);
        }, Ease.Linear);
    }

    TweenTask TipOver(Part part, float angle)
    {
        var falling = MathF.Sqrt(angle / 90) * 0.3f + 0.16f;
        var seconds = falling + 0.32f;
        var rock = MathF.Min(4 / MathF.Max(angle, 1), 0.06f);
        var down = false;

        return tw.Run(seconds, k =>
        {
            var elapsed = seconds * k;
            var since = elapsed - falling;
            if (since > 0 && !down)
                Knock("thud", 1);
            down = since > 0;
            Snap(part, TipPose(part, down ? 1 + rock * MathF.Sin(-26 * since) * MathF.Exp(-11 * since) : MathF.Pow(elapsed / falling, 2)));
        }, Ease.Linear);
    }

    static void Knock(string sound, float loudness)
    {
        GameAudio.Play(sound, loudness);
        HapticUtility.Play(HapticCode.H1);
    }

    /// <summary>The pose on the mat between landing (0) and rest (1), always touching the mat; above 1 it rocks past its rest.</summary>
    public Xf TipPose(Part part, float tipped)
    {
        var spot = part.spot ??= FindSpot(part);
        var resting = Lay(part).q;
        var turn = Maths.SlerpUnclamped(part.layPre ?? resting, resting, tipped);
        var box = LayBox(part, turn);
        var scale = DeskScale(part);
        var yaw = Maths.AngleAxis(spot.yaw * Maths.RadToDeg, Vector3.Up);
        var underside = yaw * (box.Centre with { Y = box.Min.Y }) * scale;
        return new Xf(new Vector3(spot.x, spot.baseY + spot.y, spot.z) - underside, yaw * turn * part.homeQuat, scale);
    }

    /// <summary>All its surfaces are see-through. Glass is set down with care: no wobble, no bounce.</summary>
    public static bool GlassPart(Part? part)
    {
        if (part == null || part.screw)
            return false;
        var surfaces = part.obj.AllUnder<MeshRenderer>().Where(renderer => !renderer.Node.Name.Contains("(dirt)"))
            .Select(renderer => renderer.Material).OfType<Material>().ToList();
        return surfaces.Count > 0 && surfaces.TrueForAll(material => Blended(material) || material.Colour.A < 0.5f);
    }

    public void OnFit(Part part)
    {
        part.fitted = true;
        foreach (var film in GrimeFilms(part).Where(film => film.Active))
            _ = FadeOut(film);
    }

    async TweenTask FadeOut(Node film)
    {
        var surfaces = film.AllUnder<MeshRenderer>(inactiveToo: true).SelectMany(renderer => renderer.Materials).OfType<Material>()
            .Select(material => (material, material.Colour)).ToList();
        await tw.Run(0.7f, k =>
        {
            foreach (var (material, colour) in surfaces)
                material.Colour = colour.WithAlpha(colour.A * (1 - k));
        }, Ease.Linear);
        film.Active = false;
    }

    static IEnumerable<Node> GrimeFilms(Part part) => part.obj.Tree().Where(node => node.Name == "grubby");

    /// <summary>Turns the device to a hole that waits for its screw, when none of them faces the player.</summary>
    public async TweenTask ShowScrewHoles()
    {
        if (!alive || index == 0 || !GuidesOn || phase != Phase.Work || lost || !Assembling)
            return;
        var waiting = parts.FindAll(part => !part.inDevice && !part.busy && ghosts.TryGetValue(part, out var ghost) && ghost.node.Active);
        if (waiting.Count > 0 && !waiting.Exists(HoleFaces))
            await TurnToHole(waiting[0], 0.45f);
    }

    /// <summary>Moves parts that the growing device has come to hide to a free place on the mat.</summary>
    public void Unhide()
    {
        var moved = false;
        foreach (var part in deskOrder.ToList())
        {
            if (part is not { inDevice: false, busy: false, spot: { baseY: BenchWorld.DeskTop } spot })
                continue;
            if (part == dragging || part == benchPart || !MostlyHidden(spot))
                continue;
            _ = HopClear(part, spot);
            moved = true;
        }
        if (moved)
            Settle();
    }

    bool MostlyHidden(Spot spot)
    {
        var (ex, ez) = Extents(spot.hx, spot.hz, spot.yaw);
        var hidden = HiddenByDevice(spot.x, spot.z, spot.h) ? 1 : 0;
        for (var i = 0; i < 4; i++)
            hidden += HiddenByDevice(spot.x + 0.7f * ex * CornerSx[i], spot.z + 0.7f * ez * CornerSz[i], spot.h) ? 1 : 0;
        return hidden >= 4;
    }

    async TweenTask HopClear(Part part, Spot from)
    {
        part.spot = DropSpot(part, new Vector3(from.x, 0, from.z), from.yaw, byHand: false);
        part.busy = true;
        await Fall(part, DeskXf(part), 0.1f * world.radius, 0, null);
        part.busy = false;
        if (!alive || part.inDevice || part == dragging)
            return;
        Snap(part, DeskXf(part));
        Settle();
    }

    /// <summary>Makes the device turn about what is left of it: nothing jumps, then it glides back to the middle of the stage.</summary>
    public void Recenter()
    {
        if (phase != Phase.Work || benchPart != null || AnyBusy || SeatsBox(part => part.inDevice) is not { } seats)
            return;
        var centre = (CentreBox(inDeviceOnly: true) ?? seats).Centre;
        var shift = centre + inner.LocalPosition;
        if (shift.LengthSquared() < 1e-6f)
            return;

        inner.LocalPosition = -centre;
        device.Position += device.Rotation * shift * device.LocalScale.X;
        var from = device.Position - reachOff;
        tw.Run(0.45f, k => device.Position = reachOff + Vector3.Lerp(from, world.anchor, k), Ease.InOutCubic);
    }

    /// <summary>Fits a part, or shows which one must go in first.</summary>
    public void TryInstall(Part part)
    {
        if (part.busy || part.inDevice)
            return;
        if (MissingBelow(part) is not [var missing, ..])
        {
            _ = Install(part);
            return;
        }
        GameAudio.Play("SFX_Plastic_Shake");
        HapticUtility.Play(HapticCode.E1);
        Shake(part);
        Slip();
        var first = FirstToFit(part) ?? missing;
        Guide([first], null);
        WhyNot(first, outWay: false);
    }

    /// <summary>Counts a missed tap. The first three jobs have their lessons instead.</summary>
    public void MissStreak()
    {
        if (++missStreak < MISS_TURN || index <= 2)
            return;
        missStreak = 0;
        tw.Wait(0.5f).Then(() =>
        {
            if (alive && !lost && benchPart == null && !AnyBusy && HintPart() is { } part && !InView(part))
                _ = AutoTurnToFace(part, 1.1f);
        });
    }

    /// <summary>The player can see the part, or for one that is out its seat, without turning the device.</summary>
    public bool InView(Part part) =>
        part.inDevice ? FacesCamera(part) && (part.screw ? ScrewVisible(part) : VisibleNow(part, 10) >= 0.45f) : FitFacing(part);
}
