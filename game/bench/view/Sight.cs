namespace Velmora.Bench;

/// <summary>What the player sees of a part, of its seat, and from where more of it would show.</summary>
public sealed class Sight(Level level) : Topic(level)
{
    /// <summary>Each entry holds for one arrangement: a "1" for each part in the device, a "0" for each that is out.</summary>
    readonly Dictionary<Part, (string arrangement, (List<Vector3>, List<float>) faces)> faceCache = [];

    /// <summary>The last answers of <see cref="ScrewSeen"/>, and the unscaled time until which each holds.</summary>
    readonly Dictionary<Part, (bool shows, double until)> seen = [];

    /// <summary>The least cosine between a way out and the line to the camera at which a hand can get at it.</summary>
    const float Facing = 0.12f;

    /// <summary>The same for a way in that leads away from the camera: one at the side can still be got at.</summary>
    const float MostAway = 0.35f;

    /// <summary>What lies no farther than this before a seat, in radii of the stage, doesn't hide it.</summary>
    const float HoleClearance = 0.25f;

    /// <summary>
    /// The directions, in the device's frame, from which to look at a part, best first; and for each the share of the part that no
    /// other part hides.
    /// </summary>
    public (List<Vector3> directions, List<float> shares) FaceOrder(Part part)
    {
        string arrangement = string.Concat(level.parts.Select(other => other.inDevice ? '1' : '0'));
        if (!faceCache.TryGetValue(part, out var known) || known.arrangement != arrangement)
            faceCache[part] = known = (arrangement, WorkOutFaces(part));
        return known.faces;
    }

    (List<Vector3> directions, List<float> shares) WorkOutFaces(Part part)
    {
        var points = FaceSamples(part);
        var faces = FaceCandidates(part).ConvertAll(direction => (direction, share: OpenShare(part, points, direction)));
        float enough = MathF.Max(faces.Max(face => face.share) - 0.15f, 0.5f);
        var ordered = faces.OrderByDescending(face => MathF.Min(face.share, enough)).ToList();
        return (ordered.ConvertAll(face => face.direction), ordered.ConvertAll(face => face.share));
    }

    /// <summary>The broad side that looks out of the device, the way out, then the other sides.</summary>
    List<Vector3> FaceCandidates(Part part)
    {
        var size = part.box.Size;
        int thin = size.X <= size.Y && size.X <= size.Z ? 0 : size.Y <= size.Z ? 1 : 2;
        float outward = MathF.Abs(part.outDir[thin]) > 0.1f
            ? part.outDir[thin] : (Order.HomeBox(part).Centre - level.InnerBoundsLocal().Centre)[thin];

        List<Vector3> all = [Axis(thin) * (outward < 0 ? -1 : 1), part.outDir.Normalised];
        for (int i = 0; i < 3; i++)
            all.AddRange(Axis((thin + i) % 3), -Axis((thin + i) % 3));
        return [.. all.Where((way, i) => way != Vector3.Zero && all.Take(i).All(earlier => Vector3.Dot(earlier, way) <= 0.9f))];

        // Not Vector3.Zero.WithElement(axis, 1): once that runs hot, the optimiser of .NET 10.0 makes it (1, 0, 0) for every axis.
        static Vector3 Axis(int axis) => axis switch { 0 => Vector3.UnitX, 1 => Vector3.UnitY, _ => Vector3.UnitZ };
    }

    public static List<Vector3> FaceSamples(Part part)
    {
        var points = Level.WorldVertices(part.obj, withHidden: false, count => count / 8);
        int stride = Math.Max(1, (points.Count + 11) / 12);
        return [.. points.Where((_, i) => i % stride == 0), Level.WorldBounds(part).Centre];
    }

    float OpenShare(Part part, List<Vector3> points, Vector3 direction)
    {
        var way = level.device.DirectionToWorld(direction);
        var hits = new List<RayHit>();
        return points.Count(IsOpen) / (float)points.Count;

        bool IsOpen(Vector3 point)
        {
            Rays.All(new Ray(point + 0.01f * way, way), hits);
            return !hits.Exists(hit => level.colliderPart.TryGetValue(hit.Collider, out var other) && other != part && other.inDevice);
        }
    }

    /// <summary>Of the first few candidates, the one that shows most of itself; in the first job simply the first.</summary>
    public Part? EasiestToSee(IReadOnlyList<Part> candidates) =>
        candidates.Count < 2 || level.index == 0 ? candidates.FirstOrDefault() : candidates.Take(6).MaxBy(SightScore);

    float SightScore(Part part)
    {
        var (directions, shares) = FaceOrder(part);
        float area = OutlineArea(part, directions[0]);
        float facing = MathF.Max(0, Vector3.Dot(level.ToCamera(level.device.Position), level.device.Rotation * directions[0]));
        return (1 + 0.3f * facing) * MathF.Sqrt(area) * shares[0] * (VisibleNow(part, 6) >= 0.45f ? 3 : 1);
    }

    /// <summary>What the part's box covers when it is seen along a direction of the device's frame.</summary>
    public static float OutlineArea(Part part, Vector3 direction)
    {
        var size = part.box.Size * part.scale;
        return Vector3.Dot(new Vector3(size.Y * size.Z, size.X * size.Z, size.X * size.Y), Vector3.Abs(direction));
    }

    /// <summary>The part's box, or that of what shows of it where others lie over its middle; none when they hide it all.</summary>
    public Bounds? ShownBox(Part part)
    {
        const int Steps = 8;
        var box = Level.WorldBounds(part);
        var middle = world.Project(box.Centre);
        if (level.Picking.PickPart(middle) == part || level.Picking.FirstHit(middle.X, middle.Y, other => other == part) == null)
            return box;
        var (outline, shown) = (level.StageRectOf(box), Bounds.Empty);
        for (int i = 0; i < Steps * Steps; i++)
        {
            var at = outline.Min + outline.Size * new Vector2(i % Steps + 0.5f, i / Steps + 0.5f) / Steps;
            if (level.Picking.FirstHit(at.X, at.Y, static _ => true) is { } hit && level.colliderPart[hit.Collider] == part)
                shown = shown.With(hit.Point);
        }
        return shown.IsEmpty ? null : shown;
    }

    public bool InPlainView(Part part)
    {
        var at = world.Project(Level.ShapeCentre(part, new Xf(part.obj.Position, part.obj.Rotation, part.obj.WorldScale.X)));
        return level.Picking.PickPart(at.X, at.Y) == part;
    }

    /// <summary>The share of sample points, its box's middle and then its corners, at which the part is seen.</summary>
    public float VisibleNow(Part part, int samples)
    {
        var box = Level.WorldBounds(part);
        var onScreen = new Rect(0, 0, world.w, world.h).Grown(-8);
        int seen = Shows(box.Centre);
        for (int i = 0; i < samples; i++)
            seen += Shows(Vector3.Lerp(box.Centre, box.Corner(i), i < 8 ? 0.88f : 0.44f));
        return seen / (samples + 1f);

        int Shows(Vector3 point) => world.Project(point) is var at && onScreen.Contains(at) && level.Picking.PickPart(at) == part ? 1 : 0;
    }

    /// <summary>The player can see the part, or for one that is out its seat, without turning the device.</summary>
    public bool InView(Part part) =>
        part.inDevice ? FacesCamera(part) && (part.screw ? ScrewVisible(part) : VisibleNow(part, 10) >= 0.45f) : FitFacing(part);

    /// <summary>Nothing of the part can be seen from here. One that is to go back is looked for at its seat.</summary>
    public bool IsHidden(Part part) => part.inDevice && !part.screw
        ? !FaceSamples(part).Exists(point => level.Picking.PickPart(world.Project(point)) == part)
        : (part.inDevice || level.Assembling) && !InView(part);

    /// <summary>
    /// Something that can be done next is in view: a part that may come out, one that is to be mended, or the place of one that may go in.
    /// </summary>
    public bool WorkShows => level.parts.Exists(part => part.inDevice
        ? level.Order.TearSet.Contains(part) && level.Order.CanRemove(part) && !IsHidden(part)
        : level.Assembling ? level.Order.CanInstall(part) && PlaceShows(part) : level.Order.AllOut && Level.HasIssue(part));

    bool PlaceShows(Part part) => FitFacing(part) && (!part.screw || level.Marks.Ghosts.HoleShows(part));

    public bool FacesCamera(Part part) => FacingOf(part) > Facing;

    /// <summary>A head that stands out is in plain view, and can be turned, also from a little behind.</summary>
    public bool HeadFaces(Part screw) => FacingOf(screw) > -Facing;

    float FacingOf(Part part) => Vector3.Dot(level.device.Rotation * part.outDir, level.ToCamera(part.obj.Position));

    public bool ScrewVisible(Part screw) => (level.Picking.PickPart(world.Project(screw.obj.Position)) ?? screw) == screw;

    /// <summary>For those who ask in every frame: the answer is kept for a tenth of a second.</summary>
    public bool ScrewSeen(Part screw)
    {
        if (level.View.Supposing)
            return ScrewVisible(screw) || HeadShows(screw);
        double now = Engine.Clock.UnscaledTime;
        if (!seen.TryGetValue(screw, out var last) || now >= last.until)
            seen[screw] = last = (ScrewVisible(screw) || HeadShows(screw), now + 0.1);
        return last.shows;
    }

    /// <summary>
    /// At a flat angle, or through an opening, a head is in plain view though what lies before it hides the pivot at its foot.
    /// </summary>
    bool HeadShows(Part screw)
    {
        var (way, half) = (screw.outDir.Normalised, screw.box.Extents);
        var across = Vector3.Cross(way, MathF.Abs(way.Y) < 0.7f ? Vector3.Up : Vector3.Right).Normalised;
        float height = screw.scale * (Vector3.Dot(screw.box.Centre, way) + Vector3.Dot(half, Vector3.Abs(way)));
        if (Shows(height * way) || Shows(0.35f * height * way))
            return true;
        for (int quarter = 0; quarter < 4; quarter++, across = Vector3.Cross(way, across))
        {
            var rim = 0.6f * screw.scale * Vector3.Dot(half, Vector3.Abs(across)) * across;
            if (Shows(rim + height * way) || Shows(rim + 0.35f * height * way))
                return true;
        }
        return false;

        bool Shows(Vector3 offset) =>
            level.Picking.PickPart(world.Project(level.inner.PointToWorld(screw.obj.LocalPosition + offset))) == screw;
    }

    /// <summary>The player can see the part's way in. In the first job, that is taken for granted.</summary>
    public bool FitFacing(Part part) =>
        SeatFaces(part) || (!part.def.faceToFit && (level.index == 0 || SeatOpen(part, level.SeatCentre(part))));

    /// <summary>Like <see cref="FacesCamera"/>, from the seat and not from wherever the part lies.</summary>
    public bool SeatFaces(Part part) => FacingAt(part, level.SeatCentre(part)) > Facing;

    /// <summary>A seat at this point is in view, and its way in doesn't begin behind the device.</summary>
    public bool SeatOpen(Part part, Vector3 seat) => FacingAt(part, seat) > -MostAway && SeatInView(seat);

    float FacingAt(Part part, Vector3 seat) => Vector3.Dot(level.device.Rotation * part.outDir, level.ToCamera(seat));

    /// <summary>Nothing of the device lies much in front of this point.</summary>
    public bool SeatInView(Vector3 seat) => SeatInView(seat, HoleClearance * world.radius);

    /// <summary>Nothing of the device lies farther than that before this point.</summary>
    public bool SeatInView(Vector3 seat, float clearance)
    {
        var at = world.Project(seat);
        var camera = world.cam.Node.Position;
        return level.Picking.FirstHit(at.X, at.Y, part => part.inDevice) is not { } hit
            || Vector3.Distance(camera, hit.Point) > Vector3.Distance(camera, seat) - clearance;
    }

    /// <summary>The part's way out as a direction on the stage; null when it points too nearly at the camera or away from it.</summary>
    public Vector2? OutOnScreen(Part part)
    {
        var centre = Level.WorldBounds(part).Centre;
        float step = 0.2f * world.radius;
        var shown = world.Project(centre + (level.device.Rotation * part.outDir).Normalised * step) - world.Project(centre);
        float halfView = MathF.Tan(world.cam.FieldOfView / 2 * Maths.DegToRad) * Vector3.Distance(world.cam.Node.Position, centre);
        float seenSquarely = step * world.h / 2 / halfView;
        return shown.Length() < 0.4f * seenSquarely ? null : shown.Normalised;
    }
}
