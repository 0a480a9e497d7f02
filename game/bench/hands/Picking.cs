namespace Velmora.Bench;

/// <summary>Which part a finger means. A finger is fat, so each question also looks round it.</summary>
public sealed partial class Picking(Level level) : Topic(level)
{
    /// <summary>An empty hole wins over a screw only within this many stage units of the finger.</summary>
    const float HoleReach = 30;

    /// <summary>Rings of samples round a finger: radius, count, and by what share of a step each is turned.</summary>
    static readonly (float radius, int count, float turned)[]
        FatRings = [(9, 8, 0), (18, 8, 0.5f)],
        FreeRings = [(6, 8, 0), (12, 8, 0.5f), (18, 16, 0), (24, 16, 0.5f)],
        GlowRings = [.. FreeRings, (33, 16, 0), (42, 24, 0.5f), (51, 24, 0)];

    /// <summary>In how many directions a part must be met for a finger to be in its hole.</summary>
    const int HoleSides = 6;

    /// <summary>A cursor is where the player wants it, so it misses a part by no more than this.</summary>
    const float CursorReach = 12;

    /// <summary>Nearer still if it is on a part that comes off later: whoever asks about that one wants to know what is in its way.</summary>
    const float CursorSlip = 6;

    /// <summary>A drag also shows where it goes, so it may begin a little farther away.</summary>
    const float DragReach = 24;

    /// <summary>For comparison: a finger on a blocked part doesn't first look for a free one beside it.</summary>
    public static bool OldPick;

    static Picking() => App.Stopped += () => OldPick = false;

    /// <summary>The nearest hit under a stage point on a part that passes.</summary>
    public RayHit? FirstHit(float x, float y, Func<Part, bool> which)
    {
        foreach (var hit in world.Pick(x, y))
        {
            if (level.colliderPart.TryGetValue(hit.Collider, out var part) && hit.Node.ActiveInScene && !IsGhostCollider(hit.Collider)
                && which(part))
                return hit;
        }
        return null;
    }

    public Part? FirstPart(float x, float y, Func<Part, bool> which) => FirstHit(x, y, which) is { } hit ? level.colliderPart[hit.Collider] : null;

    /// <summary>Allocates nothing, since the ticks ask too.</summary>
    public Part? PickPart(float x, float y)
    {
        world.PickShared(x, y, out var hits);
        foreach (var hit in hits)
        {
            if (level.colliderPart.TryGetValue(hit.Collider, out var part) && hit.Node.ActiveInScene
                && (!part.inDevice || level.device.Active))
                return part;
        }
        return null;
    }

    public Part? PickPart(Vector2 at) => PickPart(at.X, at.Y);

    public (Part part, Vector3 point)? DeviceHit(float x, float y) =>
        FirstHit(x, y, part => part.inDevice) is { } hit ? (level.colliderPart[hit.Collider], hit.Point) : null;

    bool IsGhostCollider(MeshCollider? collider) =>
        collider != null && level.Marks.Ghosts.ghosts.Values.Any(ghost => collider.Node == ghost.node || collider.Node.IsUnder(ghost.node));

    static IEnumerable<Vector2> Ring(Vector2 centre, (float radius, int count, float turned) ring) =>
        Enumerable.Range(0, ring.count).Select(k => MathF.Tau / ring.count * (k + ring.turned))
            .Select(angle => centre + ring.radius * Maths.Direction(angle));

    /// <summary>The first part that passes, under the finger or just beside it.</summary>
    public Part? FatPick(float x, float y, Func<Part, bool> ok)
    {
        var at = new Vector2(x, y);
        return FatRings.SelectMany(ring => Ring(at, ring)).Prepend(at).Select(PickPart).OfType<Part>().FirstOrDefault(ok);
    }

    /// <summary>
    /// A part that is ready, as near the finger as can be; failing that, one in the device that lies behind what it touches.
    /// </summary>
    Part? FreeNear(float x, float y, Func<Part, bool> ready) =>
        FreeBeside(new Vector2(x, y), ready, float.PositiveInfinity)
        ?? (level.device.Active ? FirstPart(x, y, part => part.inDevice && ready(part)) : null);

    Part? FreeBeside(Vector2 at, Func<Part, bool> ready, float reach)
    {
        foreach (var ring in FreeRings.Where(ring => ring.radius <= reach))
        {
            var touched = Ring(at, ring).Select(PickPart).OfType<Part>().Where(ready);
            if (touched.MinBy(part => Vector2.Distance(world.Project(Level.WorldBounds(part).Centre), at)) is { } nearest)
                return nearest;
        }
        return null;
    }

    /// <summary>A strap or a cord of the device is easily missed by a little.</summary>
    public Part? SeatedBeside(float x, float y) =>
        level.device.Active ? FreeBeside(new Vector2(x, y), static part => part.inDevice, CursorReach) : null;

    /// <summary>Of parts with a point of the world each, the one that shows nearest to a stage point, and nearer than the limit.</summary>
    public Part? Nearest(float x, float y, IEnumerable<(Part part, Vector3 at)> candidates, float maxPx)
    {
        Part? nearest = null;
        foreach (var (part, at) in candidates)
        {
            float distance = Vector2.Distance(world.Project(at), new Vector2(x, y));
            if (distance < maxPx)
                (nearest, maxPx) = (part, distance);
        }
        return nearest;
    }

    IEnumerable<(Part part, Vector3 at)> ShownHoles() =>
        level.Marks.Ghosts.ghosts.Where(ghost => ghost.Value.node.Active).Select(ghost => (ghost.Key, ghost.Value.node.Position));

    /// <summary>The screw that a finger here means, among those that are free to turn.</summary>
    public Part? ScrewAt(float x, float y, Func<Part, bool> free)
    {
        var screws = level.parts.Where(part => part.screw && free(part) && level.Sight.HeadFaces(part) && level.Sight.ScrewSeen(part));
        var screw = Input.ByMouse && GlowingAt(new Vector2(x, y)) is { screw: true } glowing && free(glowing) ? glowing
            : Nearest(x, y, screws.Select(part => (part, part.obj.Position)), BenchHands.SCREW_REACH);
        return screw == null || HoleNearer(x, y, screw) || PartUnderFinger(x, y, screw) ? null : screw;
    }

    bool HoleNearer(float x, float y, Part screw) =>
        Nearest(x, y, ShownHoles(), MathF.Min(Vector2.Distance(new Vector2(x, y), world.Project(screw.obj.Position)), HoleReach)) != null;

    /// <summary>The finger is on something that it could take, or in its hole, so it doesn't mean the screw beside that.</summary>
    bool PartUnderFinger(float x, float y, Part screw) =>
        PickPart(x, y) is { screw: false } part && part != screw
            && (part.inDevice ? level.Order.CanRemove(part) || (Input.ByMouse && RingAround(part, new Vector2(x, y)) != null) : !part.busy);

    public Part? ResolveTake(float x, float y) => ResolveTakeAt(x, y, OldPick);

    /// <summary>
    /// The part that a finger here most likely wants to pull out; else whatever it touches, which may be blocked or loose.
    /// </summary>
    Part? ResolveTakeAt(float x, float y, bool old)
    {
        var touched = PickPart(x, y);
        if (touched != null && (!touched.inDevice || level.Order.ComesOff(touched)))
            return touched;
        if (touched == null && Input.ByMouse)
            return FreeBeside(new Vector2(x, y), level.Order.ComesOff, CursorReach);
        if (touched != null && Input.ByMouse)
            return StrandsRound(touched, new Vector2(x, y)) ?? (MeansWhatStays(touched, new Vector2(x, y))
                ? touched
                : FreeBeside(new Vector2(x, y), level.Order.ComesOff, level.Order.TearSet.Contains(touched) ? CursorSlip : CursorReach) ?? touched);
        return (touched != null && !old ? FreeNear(x, y, level.Order.ReadyToPull) : null)
            ?? WithinReach(new Vector2(x, y), touched != null ? 0.75f : 1)
            ?? FatPick(x, y, level.Order.ComesOff)
            ?? touched;
    }

    /// <summary>The free part of which a cursor has hit a gap: between two cables of a bundle, it is met on both sides.</summary>
    Part? StrandsRound(Part touched, Vector2 at)
    {
        for (int eighth = 0; eighth < 4; eighth++)
        {
            var aside = Maths.Direction(MathF.PI / 4 * eighth);
            if (Beside(aside) is { } strand && strand == Beside(-aside) && level.Order.ComesOff(strand))
                return strand;
        }
        return null;

        Part? Beside(Vector2 way)
        {
            const int Step = 3;
            for (int away = Step; away <= CursorReach; away += Step)
            {
                if (PickPart(at + away * way) is { } met && met != touched)
                    return met;
            }
            return null;
        }
    }

    /// <summary>
    /// A cursor on a strap or a foot of what the device is built on means that; on a broad side of it, it may have missed the part beside.
    /// </summary>
    public bool MeansWhatStays(Part touched, Vector2 at)
    {
        if (level.Order.TearSet.Contains(touched))
            return false;
        for (int eighth = 0; eighth < 4; eighth++)
        {
            var aside = CursorReach * Maths.Direction(MathF.PI / 4 * eighth);
            if (PickPart(at + aside) != touched && PickPart(at - aside) != touched)
                return true;
        }
        return false;
    }

    /// <summary>
    /// The part that a press here takes; while the device turns by itself, what glows as the answer, or what the player aimed at. A cursor
    /// then takes nothing that only comes past.
    /// </summary>
    public Part? TakeAimed(float x, float y) =>
        GlowingOnTheWay(x, y)
            ?? level.View.AsAimed(() => FreeAt(x, y))
            ?? (Input.ByMouse && level.View.AsAimed(() => PickPart(x, y)) is { inDevice: true } stood ? stood : null)
            ?? (Input.ByMouse && level.Lock.InputLocked ? PickPart(x, y) : Taken(x, y));

    /// <summary>What a press here would take out of the device as it stands now.</summary>
    public Part? FreeAt(float x, float y) => Taken(x, y) is { } part && level.Order.ComesOff(part) ? part : null;

    /// <summary>What glows was here while the device turned to show it.</summary>
    public Part? GlowingOnTheWay(float x, float y) =>
        level.View.WhileShown(() => GlowingAt(new Vector2(x, y)), () => PickPart(x, y) is { } seen && (!seen.inDevice || level.Order.ComesOff(seen)));

    Part? Taken(float x, float y) => GlowingAt(new Vector2(x, y)) ?? ResolveTake(x, y);

    /// <summary>
    /// Whoever presses on what glows as the answer means it, also through a gap of what lies before it. So does a press near what is seen of
    /// it, on something that can't come yet or never does: the device may have moved on since the player looked. What else can come and
    /// is nearer is meant before it.
    /// </summary>
    Part? GlowingAt(Vector2 at)
    {
        const float Farthest = 51;
        if (!level.parts.Exists(part => Answers(part) && level.StageRectOf(Level.WorldBounds(part)).Grown(Farthest).Contains(at)))
            return null;
        var seen = PickPart(at);
        // Beside the device, nobody aims at what lies under its edge.
        if (seen == null)
            return FreeBeside(at, Answers, CursorReach);
        if (Answers(seen))
            return seen;
        if (!seen.inDevice || seen.busy || Comes(seen))
            return null;
        return (Input.ByMouse ? GlowRings : FreeRings).SelectMany(ring => Ring(at, ring)).Select(PickPart)
            .FirstOrDefault(part => part != null && Comes(part)) is { } nearest && Answers(nearest) ? nearest : null;

        bool Comes(Part part) => part.screw ? level.Order.CanRemove(part) : level.Order.ComesOff(part);

        bool Answers(Part part) => level.Hints.GlowedAtPress(part) && Comes(part) && (!part.screw || level.Sight.HeadFaces(part));
    }

    /// <summary>
    /// What a drag from here pulls at. A click near what glows means that, but whoever takes hold of another part that comes off expects that
    /// one to come. What shows as a mere strip may be missed by more.
    /// </summary>
    public Part PulledAt(Part meant, Vector2 from)
    {
        if (!Input.ByMouse || !level.Hints.GlowedAtPress(meant) || IsThere() || level.View.WhileShown(IsThere, static () => false))
            return meant;
        return (level.View.AsAimed(() => PickPart(from)) ?? PickPart(from)) is { inDevice: true, screw: false } held
            && level.Order.TearSet.Contains(held) && RingAround(held, from) != meant ? held : meant;

        bool IsThere() =>
            FirstHit(from.X, from.Y, part => part == meant) != null
                || FreeBeside(from, part => part == meant, level.Sight.IsStrip(meant) ? DragReach : CursorReach) != null;
    }

    /// <summary>
    /// The free part that a drag from here means: it began on the device, a little beside the part, and goes the way that this comes out, or
    /// across it where it comes towards the player or leaves on the far side. Whoever drags at a part that comes off later means that one,
    /// and is told what is in the way. Beside the device one turns it, unless a strip glows there.
    /// </summary>
    public Part? MissedByDrag(Vector2 from, Vector2 drag)
    {
        if (Input.ByMouse && PickPart(from) == null)
            return FreeBeside(from, part => level.Hints.GlowedAtPress(part) && level.Order.ComesOff(part) && level.Sight.IsStrip(part), DragReach);
        if (!Input.ByMouse || PickPart(from) is not { inDevice: true } touched
            || level.Order.TearSet.Contains(touched) || MeansWhatStays(touched, from) || PieceAt(touched, from) != null
            || FreeBeside(from, level.Order.ComesOff, DragReach) is not { } part)
            return null;
        var way = (level.Sight.FacesCamera(part) ? level.Sight.OutOnScreen(part) : null)
            ?? (world.Project(Level.WorldBounds(part).Centre) - from).Normalised;
        return Vector2.Dot(drag.Normalised, way) > 0.4f ? part : null;
    }

    /// <summary>
    /// The free part with a visible point nearest to the finger. Small parts are caught from farther away than large ones.
    /// </summary>
    Part? WithinReach(Vector2 finger, float reachShare)
    {
        Span<Vector2> takePts = stackalloc Vector2[27];
        Part? best = null;
        float bestDistance = float.PositiveInfinity;
        foreach (var part in level.parts.Where(level.Order.ComesOff))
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
    Part? InstallableUnder(float x, float y)
    {
        return FirstPart(x, y, Fits) ?? FreeNear(x, y, Fits);

        bool Fits(Part part) =>
            part is { screw: false, spot.baseY: BenchWorld.DeskTop } && part != level.Carrying.dragging && level.Order.CanInstall(part);
    }

    /// <summary>The loose part that a grab here takes.</summary>
    public Part? MatGrabAt(float x, float y)
    {
        var grabbed = FatPick(x, y, part => part is { inDevice: false, busy: false } && part != level.RepairBench.benchPart);
        return grabbed != null && Mat.NewMatOrder && level.Rebuilding && !level.Order.CanInstall(grabbed)
            ? InstallableUnder(x, y) ?? grabbed : grabbed;
    }

    /// <summary>
    /// In the rebuild, whoever reaches into the dish wants a screw: of those near the finger, one that may go in now. Which of them is held
    /// doesn't matter, since each hole gets its own.
    /// </summary>
    public Part? ScrewOfDish(float x, float y) => level.Rebuilding ? ScrewInDish(x, y) : null;

    /// <summary>
    /// Of the screws in the dish that is pressed, the nearest that may go in. While the device comes apart, that undoes a mistake.
    /// </summary>
    public Part? ScrewInDish(float x, float y)
    {
        if (level.phase != Phase.Work || !(level.Rebuilding || level.Order.TakeBackOn) || level.RepairBench.benchPart != null
            || PickPart(x, y) is { screw: false } || LookScene.Instance?.OnDish(x, y) != true)
            return null;
        Part? best = null;
        foreach (var part in level.parts)
        {
            if (part is { screw: true, inDevice: false, busy: false } && (best == null || Before(part, best)))
                best = part;
        }
        return best;

        bool Before(Part a, Part b) =>
            level.Order.CanInstall(a) != level.Order.CanInstall(b) ? level.Order.CanInstall(a) : Away(a) < Away(b);

        float Away(Part screw) => Vector2.Distance(world.Project(screw.obj.Position), new Vector2(x, y));
    }

    /// <summary>The loose part that a grab here takes, or that lies round it.</summary>
    public Part? LooseAt(float x, float y) => MatGrabAt(x, y) ?? LooseRound(x, y);

    /// <summary>The loose part in whose hole a finger is.</summary>
    public Part? LooseRound(float x, float y)
    {
        var at = new Vector2(x, y);
        Part? round = null;
        for (int side = 0; side < HoleSides; side++)
        {
            var way = Maths.Direction(MathF.Tau * side / HoleSides);
            var met = Enumerable.Range(2, 6).Select(step => PickPart(at + 10 * step * way)).FirstOrDefault(met => met != null);
            if (met is not { inDevice: false, busy: false } || met == level.RepairBench.benchPart || (round ?? met) != met)
                return null;
            round = met;
        }
        return round;
    }

    /// <summary>What a pane under a stage point lets through.</summary>
    Part? BehindPane(Vector2 at)
    {
        if (FirstHit(at.X, at.Y, static _ => true) is not { } front || front.Node.Get<MeshRenderer>()?.Materials.Any(DirtyMaterials.IsSeeThrough) != true)
            return null;
        var pane = level.colliderPart[front.Collider];
        return FirstPart(at.X, at.Y, part => part != pane);
    }

    /// <summary>
    /// Whoever presses into the hole of a ring that comes off means the ring, and not what shows through it. What has just been shown is
    /// meant by a press anywhere between its bars, and by a tap on something thin that stands before it.
    /// </summary>
    public Part? RingAround(Part seen, Vector2 at, bool tapped = false)
    {
        const int Step = 9, Ring = 8, Cage = 16, Beside = 2;
        if (level.Assembling)
            return null;
        var ways = Enumerable.Range(0, HoleSides).Select(static side => Maths.Direction(MathF.Tau * side / HoleSides)).ToArray();
        List<Part> inWay = [.. level.Refusals.StaysForGood(seen) ? level.parts : level.Order.Blockers(seen)];
        if (level.Refusals.shown is { inDevice: true } answer && !level.Order.NoBlocker(seen))
            inWay.Add(answer);
        if (BehindPane(at) is { screw: false } shown && inWay.Contains(shown) && level.Order.CanRemove(shown))
            return shown;
        return inWay.Find(part => !part.screw && level.Order.CanRemove(part)
            && (part == level.Refusals.shown
                ? ways.All(way => Meets(part, way, Cage)) || (tapped && ways.Any(way => Meets(part, way, Beside)))
                : ways.All(way => Meets(part, way, Ring))));

        bool Meets(Part part, Vector2 way, int steps) =>
            Enumerable.Range(1, steps).Any(step => PickPart(at + Step * step * way) == part);
    }

    /// <summary>For probes: what a tap here would do.</summary>
    public string TapOutcome(float x, float y, bool old)
    {
        if (level.phase != Phase.Work || level.RepairBench.benchPart != null)
            return "none";
        if (level.Badges.BadgeHit(x, y) != null)
            return "badge";
        if (ScrewAt(x, y, level.Order.CanRemove) is { } screw)
            return "screw:" + screw.Id;
        return ResolveTakeAt(x, y, old) switch
        {
            null => "none",
            { inDevice: false } lying => "loose:" + lying.Id,
            var seated => (level.Order.NoBlocker(seated) ? "take:" : "slip:") + seated.Id,
        };
    }

    /// <summary>The level wants this tap, whatever of the desk lies under it.</summary>
    public bool ClaimsTap(float x, float y) =>
        level.Badges.BadgeHit(x, y) != null || PickPart(x, y) != null || level.Hands.TakesDriver(x, y) || ScrewInDish(x, y) != null;
}
