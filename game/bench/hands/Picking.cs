namespace Velmora.Bench;

/// <summary>Which part a finger means. A finger is fat, so each question also looks round it.</summary>
public sealed partial class Picking(Level level) : Topic(level)
{
    /// <summary>Stage units from a hole within which a finger means that, and not a screw that is farther away.</summary>
    const float HoleReach = 30;

    /// <summary>The same where the screwdriver is flying home, for screws too.</summary>
    const float PassedReach = 16;

    /// <summary>Rings of samples round a finger: radius, count, and by what share of a step each is turned.</summary>
    static readonly (float radius, int count, float turned)[]
        FatRings = [(9, 8, 0), (18, 8, 0.5f)],
        FreeRings = [(6, 8, 0), (12, 8, 0.5f), (18, 16, 0), (24, 16, 0.5f)],
        ThinRings = [(5, 8, 0), (10, 16, 0.5f), (15, 24, 0), (20, 32, 0.5f)];

    /// <summary>
    /// A cursor is where the player wants it: beside the device it misses a part by no more than this, and by less when it is on another one.
    /// </summary>
    const float CursorReach = 20, CursorSlip = 6;

    /// <summary>A hole in a part that may come is that part, and not what lies under it, up to this width.</summary>
    const float SmallHole = 42;

    /// <summary>A part that glows as the answer is taken anywhere in its glow.</summary>
    const float GlowReach = 24;

    /// <summary>For comparison: a finger on a blocked part doesn't first look for a free one beside it.</summary>
    public static bool OldPick;

    static Picking() => App.Stopped += () => OldPick = false;

    /// <summary>
    /// What a press here means: the first of this list that is there takes it, as the hands work on the device, on the mat, or on the part
    /// that is up close. What only flies past takes nothing.
    /// </summary>
    /// <param name="old">By the rule of <see cref="OldPick"/>, or not; null as that is set.</param>
    public Aim AimAt(float x, float y, bool? old = null)
    {
        var (at, touched) = (new Vector2(x, y), PointedAt(x, y));
        if (level.phase != Phase.Work || level.lost)
            return touched == null ? OnDesk() : default;
        if (level.Badges.BadgeHit(x, y) is { } needy)
            return On(needy);
        if (level.RepairBench.benchPart is { } onBench)
            return touched == onBench ? new Aim(Touched.OnBench, onBench) : OnDesk();
        if (TakesDriver(x, y))
            return new Aim(Touched.Driver);
        if (OnScrewDish(at, touched))
            return new Aim(Touched.Dish);
        // Whoever reaches for the tool that they have just let go is near a screw, too.
        bool driverPasses = level.Screwdriver.DriverReady && level.driver!.JustLeft && level.driver.Hit(x, y);
        if (ScrewAt(at, touched, driverPasses ? PassedReach : BenchHands.SCREW_REACH) is { } screw)
            return new Aim(Touched.Screw, screw, touched);
        if (HoleAt(at, driverPasses ? PassedReach : HoleReach) is { } missing)
            return new Aim(Touched.Hole, missing);
        var shown = HangsOn([at, .. Ring(at, (CursorSlip, 8, 0))], touched) ?? touched;
        // It may lie still again by the time that the hand has closed on it.
        var taken = touched is { inDevice: false, busy: true } ? touched
            : ResolveTake(at, shown, old ?? OldPick) is { inDevice: true } seated ? seated : MatGrabAt(x, y) ?? shown;
        if (driverPasses && (taken == null || (taken.inDevice && !level.Order.MayComeOut(taken))))
            return new Aim(Touched.Driver);
        return taken == null ? OnDesk() : On(taken);

        static Aim On(Part part) => new(part.inDevice ? Touched.Seated : Touched.Loose, part);
        Aim OnDesk() => LookScene.Instance?.OnDesk(x, y) == true ? new Aim(Touched.Desk) : default;
    }

    /// <summary>The nearest hit under a stage point on a part that passes.</summary>
    public RayHit? FirstHit(float x, float y, Func<Part, bool> which)
    {
        foreach (var hit in world.Pick(x, y))
        {
            if (level.colliderPart.TryGetValue(hit.Collider, out var part) && hit.Node.ActiveInScene && which(part))
                return hit;
        }
        return null;
    }

    Part? FirstPart(Vector2 at, Func<Part, bool> which) => FirstHit(at.X, at.Y, which) is { } hit ? level.colliderPart[hit.Collider] : null;

    /// <summary>A cursor points at what shows: behind glass that can't come yet, that is the part which can, or the screw.</summary>
    public Part? PointedAt(float x, float y)
    {
        var touched = PickPart(x, y);
        if (!Input.ByMouse || touched is not { inDevice: true, screw: false } || level.Rebuilding || level.Order.MayComeOut(touched))
            return touched;
        foreach (var hit in world.Pick(x, y))
        {
            if (!level.colliderPart.TryGetValue(hit.Collider, out var part) || !part.inDevice || !hit.Node.ActiveInScene || FliesPast(part)
                || IsGlass(hit.Node))
                continue;
            return part.screw || level.Order.MayComeOut(part) ? part : touched;
        }
        return touched;

        static bool IsGlass(Node piece) =>
            piece.Get<MeshRenderer>() is { Materials: [_, ..] surfaces } && surfaces.All(static surface => surface != null && Level.Blended(surface));
    }

    /// <summary>The part whose knot or loose wire shows at one of these points, unless the finger touches a screw or what can be taken.</summary>
    Part? HangsOn(Vector2[] finger, Part? touched)
    {
        if (touched != null && (touched.screw || !touched.inDevice || level.Order.ReadyToPull(touched)))
            return null;
        return level.parts.Find(part => part is { broken: true, busy: false, obj.ActiveInScene: true }
            && Damage.Hanging(part.obj) is var strands && finger.Any(at => Shows(strands, at)));

        bool Shows(RaySnapshot strands, Vector2 at) => strands.Nearest(world.RayAt(at.X, at.Y), out var strand)
            && !(FirstHit(at.X, at.Y, part => !FliesPast(part)) is { } other && other.Distance < strand.Distance);
    }

    /// <summary>The screwdriver's slot is here, and neither a loose part nor a badge lies over it.</summary>
    public bool TakesDriver(float x, float y) =>
        level.Screwdriver.DriverReady && level.driver!.HitInSlot(x, y)
            && PickPart(x, y) is not { inDevice: false } && level.Badges.BadgeHit(x, y) == null;

    /// <summary>What a press touches, whatever flies past it. Allocates nothing, since the ticks ask too.</summary>
    public Part? PickPart(float x, float y)
    {
        world.PickShared(x, y, out var hits);
        foreach (var hit in hits)
        {
            if (level.colliderPart.TryGetValue(hit.Collider, out var part) && hit.Node.ActiveInScene
                && (!part.inDevice || level.device.Active) && !FliesPast(part))
                return part;
        }
        return null;
    }

    /// <summary>It is on its way between the device and the mat, and not just stirring where it lies.</summary>
    bool FliesPast(Part part)
    {
        const float Stirs = 0.15f;
        if (!part.busy || level.phase != Phase.Work || part == level.RepairBench.benchPart)
            return false;
        if (part.inDevice)
            return part.obj.Parent != level.inner;
        return part.spot == null || part == level.Carrying.dragging
            || Vector3.Distance(part.obj.Position, level.Mat.DeskXf(part).pos) > Stirs * world.radius;
    }

    public Part? PickPart(Vector2 at) => PickPart(at.X, at.Y);

    public (Part part, Vector3 point)? DeviceHit(float x, float y) =>
        FirstHit(x, y, part => part.inDevice) is { } hit ? (level.colliderPart[hit.Collider], hit.Point) : null;

    static IEnumerable<Vector2> Ring(Vector2 centre, (float radius, int count, float turned) ring) =>
        Enumerable.Range(0, ring.count).Select(k => MathF.Tau / ring.count * (k + ring.turned))
            .Select(angle => centre + ring.radius * Maths.Direction(angle));

    /// <summary>The first part that passes, under the finger or just beside it.</summary>
    Part? FatPick(Vector2 at, (float radius, int count, float turned)[] rings, Func<Part, bool> ok) =>
        rings.SelectMany(ring => Ring(at, ring)).Prepend(at).Select(PickPart).OfType<Part>().FirstOrDefault(ok);

    /// <summary>The loose part that a cursor touches or just misses, be it a thin cord.</summary>
    Part? LoosePick(Vector2 at, Func<Part, bool> ok) => PickPart(at) is { } touched && ok(touched) ? touched
        : level.parts.Exists(part => ok(part) && level.StageRectOf(Level.WorldBounds(part)).Grown(CursorReach).Contains(at))
            ? FatPick(at, ThinRings, ok) ?? level.parts.Find(part => ok(part) && Rounds(part, at)) : null;

    /// <summary>The cursor is in the middle of a hoop or in a hole: whichever way it left what is there, it would come to that part.</summary>
    bool Rounds(Part part, Vector2 at, float width = float.PositiveInfinity)
    {
        const int Lines = 4;
        // Between two small holes there is little to meet; round a hoop, finer steps would only cost time.
        float step = width < float.PositiveInfinity ? 3 : 10;
        var (shown, inside) = (level.StageRectOf(Level.WorldBounds(part)), PickPart(at));
        return shown.Contains(at)
            && Enumerable.Range(0, Lines).Select(static k => Maths.Direction(MathF.PI / Lines * k)).All(way => ToRim(way) + ToRim(-way) <= width);

        // Null, and so never within any width, where something else comes first.
        float? ToRim(Vector2 way)
        {
            for (float gone = step; gone <= width && at + gone * way is var on && shown.Contains(on); gone += step)
            {
                if (PickPart(on) is { } touched && touched != inside)
                    return touched == part ? gone : null;
            }
            return null;
        }
    }

    /// <summary>Whoever just misses a strap or a thin rim with the mouse doesn't mean to turn the whole device.</summary>
    public Part? JustMissed(Vector2 at) => FreeNear(at, static part => part.inDevice, CursorReach);

    /// <summary>A stroke may begin a little beside what it is for.</summary>
    public bool OnOrNear(Func<Part, bool> meant, Vector2 at) => PickPart(at) is { } touched ? meant(touched)
        : FreeNear(at, meant, CursorReach) != null || level.parts.Exists(part => meant(part) && Rounds(part, at));

    /// <summary>Such a part shows within so many stage units.</summary>
    public bool IsNear(Func<Part, bool> meant, Vector2 at, float reach)
    {
        const float Step = 6;
        const int Ways = 20;
        return Enumerable.Range(1, (int)(reach / Step)).SelectMany(ring => Ring(at, (ring * Step, Ways, 0)))
            .Any(near => PickPart(near) is { } part && meant(part));
    }

    /// <summary>Such a part shows on two opposite sides, within so many stage units of each: here is a gap in it.</summary>
    public bool IsAmid(Func<Part, bool> meant, Vector2 at, float reach)
    {
        const float Step = 6;
        const int Lines = 4;
        return Enumerable.Range(0, Lines).Select(line => Maths.Direction(line * MathF.PI / Lines)).Any(way => Meets(way) && Meets(-way));

        bool Meets(Vector2 way) => Enumerable.Range(1, (int)(reach / Step)).Any(step => PickPart(at + step * Step * way) is { } part && meant(part));
    }

    /// <summary>A part that is ready, as near the finger as can be.</summary>
    Part? FreeNear(Vector2 at, Func<Part, bool> ready, float reach = float.PositiveInfinity)
    {
        foreach (var ring in FreeRings.Where(ring => ring.radius <= reach))
        {
            var touched = Ring(at, ring).Select(PickPart).OfType<Part>().Where(ready);
            if (touched.MinBy(part => Vector2.Distance(world.Project(Level.WorldBounds(part).Centre), at)) is { } nearest)
                return nearest;
        }
        return null;
    }

    /// <summary>Of parts with a point of the world each, the one that shows nearest to a stage point, and nearer than the limit.</summary>
    public Part? Nearest(Vector2 to, IEnumerable<(Part part, Vector3 at)> candidates, float maxPx)
    {
        Part? nearest = null;
        foreach (var (part, at) in candidates)
        {
            float distance = Vector2.Distance(world.Project(at), to);
            if (distance < maxPx)
                (nearest, maxPx) = (part, distance);
        }
        return nearest;
    }

    /// <summary>The screw that a finger here means, among those that are free to turn.</summary>
    Part? ScrewAt(Vector2 at, Part? touched, float reach)
    {
        var screw = Nearest(at, level.Screwdriver.ScrewsToTurn(back: level.Rebuilding), reach);
        return screw == null || HoleNearer(at, screw) || PartUnderFinger(HangsOn([at], touched) ?? touched, screw) ? null : screw;
    }

    /// <summary>The screw that belongs in the open hole here. One on the far side may show as near.</summary>
    Part? HoleAt(Vector2 at, float reach)
    {
        var holes = HolesFrom(at);
        while (Nearest(at, holes, reach) is { } missing)
        {
            if (level.Screwdriver.HoleSeen(missing))
                return missing;
            holes.RemoveAll(hole => hole.part == missing);
        }
        return null;
    }

    /// <summary>The holes to fill, each at the point of its depth that shows nearest.</summary>
    List<(Part part, Vector3 at)> HolesFrom(Vector2 at)
    {
        var holes = level.Screwdriver.HolesToFill();
        for (int i = 0; i < holes.Count; i++)
            holes[i] = (holes[i].part, level.Marks.Ghosts.HoleNearest(holes[i].part, at));
        return holes;
    }

    bool HoleNearer(Vector2 at, Part screw) =>
        Nearest(at, HolesFrom(at), MathF.Min(Vector2.Distance(at, world.Project(screw.obj.Position)), HoleReach)) != null;

    /// <summary>The finger is on something that it could take, so it doesn't mean the screw beside that.</summary>
    bool PartUnderFinger(Part? touched, Part screw) =>
        touched is { screw: false } part && part != screw && (part.inDevice ? level.Order.CanRemove(part) : !part.busy);

    /// <summary>In the rebuild, a press on the dish asks for its screws.</summary>
    bool OnScrewDish(Vector2 at, Part? touched) =>
        level.Rebuilding && LookScene.Instance?.OnDish(at.X, at.Y) == true
            && (touched is { screw: true, inDevice: false } || (touched == null && !(Input.ByMouse && HoleAt(at, HoleReach) != null)))
            && level.parts.Exists(static part => part is { screw: true, inDevice: false });

    /// <summary>
    /// The part that a finger here most likely wants to pull out; else whatever it touches, which may be blocked or loose.
    /// </summary>
    /// <param name="old">The finger doesn't first look for a free part beside a blocked one.</param>
    Part? ResolveTake(Vector2 at, Part? touched, bool old)
    {
        if (touched != null && (!touched.inDevice || level.Order.ReadyToPull(touched)))
            return touched;
        if (Input.ByMouse)
        {
            return FreeNear(at, level.Order.ReadyToPull, touched == null ? CursorReach : CursorSlip)
                ?? FreeNear(at, part => level.Hints.PointsOut(part) && level.Order.ReadyToPull(part), GlowReach)
                ?? (touched == null ? null : level.Order.FreeOnWay(touched).Find(part => level.Order.ReadyToPull(part) && Rounds(part, at, SmallHole)))
                ?? touched;
        }
        // A part that is ready may also lie behind what the finger touches.
        return (touched != null && !old ? FreeNear(at, level.Order.ReadyToPull) ?? FirstPart(at, level.Order.ReadyToPull) : null)
            ?? WithinReach(at, touched != null ? 0.75f : 1)
            ?? FatPick(at, FatRings, level.Order.ReadyToPull)
            ?? touched;
    }

    /// <summary>
    /// The free part with a visible point nearest to the finger. Small parts are caught from farther away than large ones.
    /// </summary>
    Part? WithinReach(Vector2 finger, float reachShare)
    {
        Span<Vector2> takePts = stackalloc Vector2[27];
        Part? best = null;
        float bestDistance = float.PositiveInfinity;
        foreach (var part in level.parts.Where(level.Order.ReadyToPull))
        {
            var box = Level.WorldBounds(part);
            if (box.Size.LengthSquared() < 1e-10f)
                continue;
            for (int i = 0; i < takePts.Length; i++)
                takePts[i] = world.Project(box.Min + box.Extents * new Vector3(i % 3, i / 3 % 3, i / 9));

            var shown = level.StageRectOf(box);
            float catchWithin = Maths.Clamp(56 - 0.4f * MathF.Max(shown.Width, shown.Height), 24, 46) * reachShare;
            foreach (var point in takePts)
            {
                float distance = Vector2.Distance(point, finger);
                if (distance < catchWithin && distance < bestDistance && PickPart(point) == part)
                    (best, bestDistance) = (part, distance);
            }
        }
        return best;
    }

    /// <summary>A part on the mat that may go in now, under the finger (however deep in a pile) or beside it.</summary>
    Part? InstallableUnder(Vector2 at)
    {
        return FirstPart(at, Fits) ?? FreeNear(at, Fits);

        bool Fits(Part part) =>
            part is { screw: false, spot.baseY: BenchWorld.DeskTop } && part != level.Carrying.dragging && level.Order.CanInstall(part);
    }

    /// <summary>The loose part that a grab here takes.</summary>
    public Part? MatGrabAt(float x, float y)
    {
        var at = new Vector2(x, y);
        var grabbed = Input.ByMouse ? LoosePick(at, IsLoose) : FatPick(at, FatRings, IsLoose);
        return grabbed != null && Mat.NewMatOrder && level.Rebuilding && !level.Order.CanInstall(grabbed)
            ? InstallableUnder(at) ?? grabbed : grabbed;

        bool IsLoose(Part part) => part is { inDevice: false, busy: false } && part != level.RepairBench.benchPart;
    }

    /// <summary>For probes: what a tap here would do.</summary>
    public string TapOutcome(float x, float y, bool old)
    {
        if (level.phase != Phase.Work || level.RepairBench.benchPart != null)
            return "none";
        if (level.Badges.BadgeHit(x, y) != null)
            return "badge";
        return AimAt(x, y, old) switch
        {
            (Touched.Screw, { } screw, _) => "screw:" + screw.Id,
            (Touched.Hole, { } missing, _) => "hole:" + missing.Id,
            (Touched.Loose, { } lying, _) => "loose:" + lying.Id,
            (Touched.Seated, { } seated, _) => (level.Order.NoBlocker(seated) ? "take:" : "slip:") + seated.Id,
            _ => "none",
        };
    }
}
