namespace Velmora.Bench;

/// <summary>
/// The marks of screw holes: where each lies, and when it shows. A mark is an empty child of the part that carries it, whose up is the
/// surface's normal; <see cref="HoleMeshes"/> draws those that are active.
/// </summary>
public sealed class Holes : Topic
{
    /// <summary>In head widths.</summary>
    const float Lift = 0.03f;

    /// <summary>Each screw's own mark.</summary>
    public readonly Dictionary<Part, Node> holes = [];

    /// <summary>A screw's marks on the further parts that it passes, and the fake holes of a part that is no screw.</summary>
    public readonly Dictionary<Part, List<Node>> holesMore = [];

    /// <summary>Placed by hand, and always shown.</summary>
    public readonly List<Node> holesAdded = [];

    RaySnapshot? shapes;

    public Holes(Level level) : base(level)
    {
        Meshes = new HoleMeshes(level);
        Audit = new HoleDiagnostics(level);
    }

    public HoleMeshes Meshes { get; }
    public HoleDiagnostics Audit { get; }
    public bool holesBuilt { get; private set; }
    public bool HolesPreview { get; private set; }

    public IEnumerable<Node> All => [.. holes.Values, .. holesMore.Values.SelectMany(more => more), .. holesAdded];

    public void TickHoles()
    {
        if (holesBuilt)
            RefreshHoles();
    }

    public void RefreshHoles()
    {
        if (!holesBuilt)
            BuildHoles();
        if (Meshes.holeBatches == null)
            Meshes.BuildHoleMeshes();
        foreach (var (screw, mark) in holes)
            mark.Active = Shows(screw);
        foreach (var (part, more) in holesMore)
        {
            foreach (var mark in more)
                mark.Active = Shows(part);
        }
        Meshes.SyncHoleMeshes(all: false);
    }

    bool Shows(Part part) => HolesPreview || !part.inDevice || part.busy || HoldTurning(part);

    public bool HoldTurning(Part part) => level.Unscrewing.hold is { live: true } hold && hold.p == part;

    public bool NoHoleOn(Part part) => level.plan?.noHoleOn?.Contains(part.Id) == true;

    /// <summary>For whoever tunes a plan: every mark shows, and no screw.</summary>
    public void SetHolesPreview(bool on)
    {
        HolesPreview = on;
        foreach (var renderer in level.parts.Where(part => part.screw).SelectMany(screw => LookUtil.RenderersUnder(screw.obj)))
            renderer.ForcedOff = on;
        RefreshHoles();
    }

    public void BuildHoles()
    {
        holesBuilt = true;
        // A job that is brought back from its memory may be out of sight, and then the scene's rays would miss it.
        shapes = Rays.Snapshot(level.colliderPart.Keys.Where(collider => collider.Node.Active));
        FakeHoles();
        AddedHoles();
        foreach (var screw in level.parts)
        {
            if (ScrewSeat.Of(level, screw) is { Head: > 0 } seat)
                BuildHole(screw, seat);
        }
        shapes = null;
    }

    void BuildHole(Part screw, ScrewSeat seat)
    {
        if (ScrewHoleSpot(screw, seat) is not var (at, normal, hit))
        {
            Log.Info($"[holes] {screw.Id}: no surface of a part it holds near it, no hole");
            return;
        }
        var host = level.colliderPart[hit.Collider];
        holes[screw] = AddHoleMark("screw hole " + screw.Id, host, at, normal, seat.Head, Surfaces.SurfaceColour(hit, host), screw.Id);
        if (level.plan is { } plan && (plan.throughHoles || plan.throughHolesFor?.Contains(screw.Id) == true))
            ThroughMarks(screw, seat, host, firstOnly: !plan.throughHoles);
    }

    /// <summary>
    /// On a part that the screw holds: down its axis, else round about. Failing that, on whatever lies just under the head.
    /// </summary>
    (Vector3 at, Vector3 normal, RayHit hit)? ScrewHoleSpot(Part screw, ScrewSeat seat)
    {
        var near = Cast(seat.From(1.5f), 4 * seat.Head);
        foreach (var hit in near.Concat(Cast(seat.From(8), 10 * seat.Head)).Where(IsHolder))
            return (hit.Point, ScrewSeat.NormalOf(hit, seat.Axis), hit);

        var origin = seat.From(0.5f).Origin;
        var ways = Enumerable.Range(0, 8).Select(seat.Radial).SelectMany(aside => new[] { aside, (aside - seat.Axis).Normalised });
        var around = ways.Prepend(-seat.Axis).SelectMany(way => Cast(new Ray(origin, way), 4 * seat.Head)).Where(IsHolder);
        foreach (var hit in around.OrderBy(hit => hit.Distance))
            return hit.Distance <= 1.6f * seat.Head ? (seat.Seat, seat.Axis, hit) : (hit.Point, hit.Normal, hit);

        foreach (var hit in near.Where(hit => hit.Distance <= 2.6f * seat.Head && HostOf(hit) is { } host && !ComesOffFirst(host)))
            return (hit.Point, ScrewSeat.NormalOf(hit, seat.Axis), hit);
        return null;

        bool IsHolder(RayHit hit) => HostOf(hit)?.def.after.Contains(screw.Id) == true;
        bool ComesOffFirst(Part part) =>
            screw.def.after.Contains(part.Id) || level.Order.needs.GetValueOrDefault(screw)?.Contains(part) == true;
    }

    /// <summary>The plan's "part:x,y,z": a hole on the surface under that point, for as long as the part is off.</summary>
    void FakeHoles()
    {
        float head = level.parts.Select(part => ScrewSeat.Of(level, part)?.Head).Average() ?? 0.3f;
        foreach (var (id, at) in level.plan?.Lines.FakeHoles ?? [])
        {
            if (level.byId.GetValueOrDefault(id) is not { screw: false } part)
                continue;
            var down = new ScrewSeat(level.inner.PointToWorld(at), level.inner.Up, head);
            foreach (var hit in Cast(down.From(0.5f), 40 * head).Where(hit => HostOf(hit) is { } host && host != part).Take(1))
            {
                var (host, normal) = (HostOf(hit)!, ScrewSeat.NormalOf(hit, down.Axis));
                holesMore.TryAdd(part, []);
                holesMore[part].Add(
                    AddHoleMark($"fake hole {id} on {host.Id}", host, hit.Point, normal, head, Surfaces.SurfaceColour(hit, host), id));
            }
        }
    }

    void AddedHoles()
    {
        foreach (var (id, partId, at, way, head) in level.plan?.Lines.HoleAdd ?? [])
        {
            if (!level.byId.TryGetValue(partId, out var part))
                continue;
            var (place, normal) = (level.inner.PointToWorld(at), level.inner.DirectionToWorld(way));
            var mark = AddHoleMark($"added hole {id} on {partId}", part, place, normal, head * level.inner.WorldScale.X, null, id);
            mark.Active = true;
            holesAdded.Add(mark);
        }
    }

    /// <summary>
    /// Where the screw goes into further parts, and where it comes out of all; or only the way in that is nearest its seat.
    /// </summary>
    void ThroughMarks(Part screw, ScrewSeat seat, Part first, bool firstOnly)
    {
        float reach = MathF.Max(3 * seat.Head, 1.6f * screw.box.Size.Length() * screw.scale);
        var entries = Crossings(seat.From(1.5f), reach + 1.5f * seat.Head).Where(crossing => HostOf(crossing.hit) != first);
        var wanted = firstOnly
            ? entries.OrderBy(crossing => Vector3.Distance(crossing.hit.Point, seat.Seat)).Take(1)
            : entries.Concat(Crossings(new Ray(seat.Seat - seat.Axis * reach, seat.Axis), reach));
        holesMore[screw] =
        [
            .. from crossing in wanted
               let host = HostOf(crossing.hit)!
               let colour = Surfaces.SurfaceColour(crossing.hit, host, withPicture: false)
               let name = $"screw hole {screw.Id} on {host.Id}"
               select AddHoleMark(name, host, crossing.hit.Point, crossing.normal, seat.Head, colour, screw.Id),
        ];

        IEnumerable<(RayHit hit, Vector3 normal)> Crossings(Ray ray, float length) =>
            Cast(ray, length).Where(hit => HostOf(hit) != null).DistinctBy(HostOf)
                .Select(hit => (hit, ScrewSeat.NormalOf(hit, -ray.Direction)));
    }

    /// <summary>The part that was hit, if it can carry a hole there.</summary>
    Part? HostOf(RayHit hit) =>
        level.colliderPart.GetValueOrDefault(hit.Collider) is { screw: false } part && !NoHoleOn(part) && !Surfaces.SeeThrough(hit)
            ? part
            : null;

    List<RayHit> Cast(Ray ray, float length)
    {
        var hits = new List<RayHit>();
        shapes!.All(ray, hits, length);
        return hits;
    }

    static Node AddHoleMark(string name, Part host, Vector3 at, Vector3 normal, float head, Colour? surface, string id)
    {
        var mark = new Node(name, host.obj) { Position = at + normal * head * Lift, Rotation = Maths.FromTo(Vector3.Up, normal) };
        mark.Active = false;
        mark.Add(new HoleMark
        {
            screw = id,
            head = head,
            ownHead = head / MathF.Max(MathF.Abs(host.obj.WorldScale.X), 1e-5f),
            hasCol = surface != null,
            col = surface ?? HoleMark.UnknownSurface,
        });
        return mark;
    }
}
