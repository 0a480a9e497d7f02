/*
 * Measures a device by casting square grids of parallel rays at its colliders from outside. Cast
 * turns each ray into a list of parts with distances, using the map from AuditOwners, and the
 * methods above it count who is hit first, in front or close behind. ShapeRays feeds the links
 * that ShapeNeeds proposes, while AuditSeen and AuditMoveScrew serve TakeApart. Disabled colliders
 * are left out of boxes and maps, so switching a part's colliders off takes it out of the
 * measurement.
 */
namespace Velmora.Bench;

using Counts = Dictionary<Part, Dictionary<Part, int>>;
using Owners = Dictionary<MeshCollider, Part>;

// What the audit learns from grids of rays.
public sealed partial class LevelAudit
{
    /// <summary>
    /// Hits closer together than this count as equally deep, so touching faces don't block each
    /// other through rounding.
    /// </summary>
    const float SameDepth = 0.0001f;

    /// <summary>How level the surface round a moved screw must be, and how far round, in the screw's radii: the best fit first.</summary>
    static readonly (float depth, float ring)[] ScrewFits = [(0.25f, 1.3f), (0.7f, 1.3f), (1.1f, 0.85f)];

    readonly List<RayHit> hits = [];

    float WorldRadius => level.device.WorldScale.X * level.radius;

    /// <summary>For each part, along its way out: how many of its rays have each other part in front of it, and close behind it.</summary>
    public void ShapeRays(out Counts block, out Counts rest, out Dictionary<Part, int> rays)
    {
        var owners = AuditOwners();
        (block, rest, rays) = ([], [], []);
        foreach (var part in level.parts)
        {
            (block[part], rest[part], rays[part]) = ([], [], 0);
            // The entries made above stay, empty and zero, so callers can look up a part without
            // colliders too.
            if (BoxOf(part) is not { IsEmpty: false } box)
                continue;
            var way = WayOut(part);
            var (u, v) = SideAxes(way);
            float reach = 2 * box.Extents.Length() + 6 * WorldRadius + 1;
            // The part's thickness along the way plus 6% of the device's radius. With a thickness
            // of 0.4 and a radius of 1 this is 0.46: if the part is hit at 3.0, another at 3.4
            // lies against it and one at 3.5 doesn't.
            float restGap = 2 * Extent(box, way) + 0.06f * WorldRadius;
            // 11 by 11 rays; the 0.92 keeps the outer ones off the box's rim, where they would
            // graze neighbours.
            foreach (var point in Grid(box.Centre, u * Extent(box, u) * 0.92f, v * Extent(box, v) * 0.92f, 11))
            {
                var met = Cast(point, way, reach, owners);
                // Find yields a tuple with a null part when the ray misses; such a ray isn't
                // counted.
                if (met.Find(hit => hit.part == part) is not { part: not null } own)
                    continue;
                rays[part]++;
                // Distinct, because a blocker may be hit through several colliders but should
                // count once a ray.
                foreach (var inFront in met.Where(hit => hit.distance < own.distance - SameDepth).Select(hit => hit.part).Distinct())
                    Count(block[part], inFront);
                var behind = met.Find(hit => hit.part != part && hit.distance >= own.distance - SameDepth);
                if (behind.part != null && behind.distance - own.distance <= restGap)
                    Count(rest[part], behind.part);
            }
        }
    }

    /// <summary>For each part that is no screw: its share of what is seen of the device from all round, and of its box's area.</summary>
    public string ExteriorShares()
    {
        var owners = AuditOwners();
        var seated = level.parts.FindAll(part => part.inDevice);
        var whole = seated.Aggregate(Bounds.Empty, (all, part) => all.With(BoxOf(part)));
        if (whole.IsEmpty)
            return "";

        float radius = whole.Extents.Length();
        var counts = new Dictionary<Part, int>();
        foreach (var way in AuditDirs)
        {
            var (u, v) = SideAxes(way);
            // 24 by 24 rays from each direction. Rays that meet no seated part add nothing, so the
            // shares are of hits, not of rays; hits on screws stay in the total though screws
            // aren't listed.
            foreach (var point in Grid(whole.Centre, u * radius, v * radius, 24))
            {
                if (Cast(point, way, 3 * radius + 1, owners).Find(hit => hit.part.inDevice).part is { } first)
                    Count(counts, first);
            }
        }
        // The lower limits keep a device that no ray meets, or one without area, from dividing by
        // zero.
        float total = Math.Max(1, counts.Values.Sum()), area = MathF.Max(0.0001f, Area(whole.Size));
        return string.Join(' ', seated.Where(part => !part.screw)
            .Select(part => Plain($"{part.Id}:{counts.GetValueOrDefault(part) / total:0.000}:{Area(BoxOf(part).Size) / area:0.000}")));

        static float Area(Vector3 size) => 2 * (size.X * size.Y + size.X * size.Z + size.Y * size.Z);
    }

    /// <summary>A screw must show along its axis, another part from any side. What can't be told counts as seen.</summary>
    bool AuditSeen(Part part, Owners owners, out float seen, out Part? by)
    {
        if (part.screw)
        {
            seen = AuditSight(part, WayOut(part), owners, out by);
            // A negative share means that no ray met the screw, which can't prove it hidden.
            return seen is >= 0.3f or < 0;
        }
        (seen, by) = (-1, null);
        // The way out comes first, so a part that covers it is the one named in by; later sides
        // fill in only while by is still null. One side that shows 20% is enough.
        foreach (var way in AuditDirs.Select(level.device.DirectionToWorld).Prepend(WayOut(part)))
        {
            float share = AuditSight(part, way, owners, out var hider);
            seen = MathF.Max(seen, share);
            if (share is >= 0 and < 0.2f)
                by ??= hider;
        }
        return seen is >= 0.2f or < 0;
    }

    /// <summary>The share of the part that shows from this side; -1 when no ray meets it.</summary>
    float AuditSight(Part part, Vector3 way, Owners owners, out Part? by)
    {
        by = null;
        if (BoxOf(part) is not { IsEmpty: false } box)
            return -1;

        float size = box.Extents.Length();
        var (u, v) = SideAxes(way);
        // A neighbour that stands out by no more than 4% of the part's size still leaves it seen.
        float touch = MathF.Max(0.002f, 0.04f * size);
        var hiders = new Dictionary<Part, int>();
        int total = 0, seen = 0;
        foreach (var point in Grid(box.Centre, u * size, v * size, 9))
        {
            var met = Cast(point, way, 2 * size + 4 * WorldRadius + 1, owners);
            if (met.Find(hit => hit.part == part) is not { part: not null } own)
                continue;
            total++;
            // Relies on the hits being nearest first.
            if (own.distance - met[0].distance <= touch)
                seen++;
            else
                Count(hiders, met[0].part);
        }
        by = hiders.Count > 0 ? hiders.MaxBy(each => each.Value).Key : null;
        // With 20 rays on the part and 5 of them clear the share is 0.25: enough for an ordinary
        // part, too little for a screw.
        return total > 0 ? (float)seen / total : -1;
    }

    /// <summary>Moves the screw, for good, to the nearest open and level spot on a part that it holds.</summary>
    bool AuditMoveScrew(Part screw, Owners owners, out Vector3 seat)
    {
        seat = screw.homePos;
        // The parts that the record lets come off after this screw. The first sets how far the
        // search goes; a spot on any of them will do.
        var holders = level.parts.FindAll(part => !part.screw && part.def.after.Contains(screw.Id));
        if (holders.Count == 0 || BoxOf(screw) is not { IsEmpty: false } box || BoxOf(holders[0]) is not { IsEmpty: false } held)
            return false;

        var way = WayOut(screw);
        var (u, v) = SideAxes(way);
        float radius = MathF.Max(Extent(box, u), Extent(box, v)), span = held.Extents.Length(), reach = 3 * span + 1;
        Vector3[] around = [u, -u, v, -v];
        var nearestFirst = Grid(box.Centre, u * span, v * span, 41).OrderBy(point => Vector3.DistanceSquared(point, box.Centre)).ToList();
        // The fit is the outer loop, so a level spot far away wins over a rougher one nearby.
        foreach (var (depth, ring) in ScrewFits)
        {
            foreach (var point in nearestFirst)
            {
                // The four points round the spot must lie about as deep as its centre. Where one
                // misses the holders, the null becomes NaN, the comparison fails and the spot is
                // refused, so the screw can't hang over an edge. For a radius of 0.1 the first fit
                // looks 0.13 out and allows 0.025 of difference.
                if (Depth(point) is not { } centre
                    || !around.All(side => Math.Abs(Depth(point + side * ring * radius) - centre ?? float.NaN) <= depth * radius))
                    continue;
                // Rays start reach out from the point, so reach less the hit distance is the
                // surface's height above it.
                var place = point + way * (reach - centre);
                screw.obj.Position += place - box.Centre + way * (0.1f * Extent(box, way));
                // The new place becomes home as well, so whatever seats the screw later puts it
                // here.
                seat = screw.homePos = screw.obj.LocalPosition;
                return true;
            }
        }
        return false;

        // The screw's own hits are skipped; if the next part isn't a holder, something covers the
        // spot and the depth is null.
        float? Depth(Vector3 point) =>
            Cast(point, way, reach, owners).Find(hit => hit.part != screw) is var first && holders.Contains(first.part)
                ? first.distance
                : null;
    }

    Owners AuditOwners()
    {
        var owners = new Owners();
        foreach (var part in level.parts)
        {
            foreach (var collider in Colliders(part))
                owners[collider] = part;
        }
        return owners;
    }

    /// <summary>The parts on a line through the point, nearest first as seen from <paramref name="reach"/> out along the way.</summary>
    List<(Part part, float distance)> Cast(Vector3 point, Vector3 way, float reach, Owners owners)
    {
        // A part without a direction out would give a ray without a direction.
        if (way == Vector3.Zero)
            return [];
        // The ray starts outside and runs through the point to as far beyond it, so smaller
        // distances lie further out. The hits buffer is reused, and the result is a list of its
        // own.
        Rays.All(new Ray(point + way * reach, -way), hits, 2 * reach);
        return [.. hits.Where(hit => owners.ContainsKey(hit.Collider)).Select(hit => (owners[hit.Collider], hit.Distance))];
    }

    /// <summary>
    /// Runs from -1 to 1 along both axes, ends included: with a side of 11, index 0 gives -1, 5
    /// gives 0 and 10 gives 1. The side must be at least 2.
    /// </summary>
    static IEnumerable<Vector3> Grid(Vector3 centre, Vector3 u, Vector3 v, int side) =>
        from i in Enumerable.Range(0, side)
        from j in Enumerable.Range(0, side)
        select centre + u * (2f * i / (side - 1) - 1) + v * (2f * j / (side - 1) - 1);

    static void Count(Dictionary<Part, int> counts, Part part) => counts[part] = counts.GetValueOrDefault(part) + 1;

    static IEnumerable<MeshCollider> Colliders(Part part) => part.colliders.Where(collider => collider is { Alive: true, Enabled: true });

    static Bounds BoxOf(Part part) => Colliders(part).Aggregate(Bounds.Empty, (all, collider) => all.With(collider.Bounds));

    /// <summary>
    /// Half the box's width along a unit axis: extents (1, 2, 3) along (0.6, 0.8, 0) give 2.2.
    /// </summary>
    static float Extent(Bounds box, Vector3 axis) => Vector3.Dot(Vector3.Abs(axis), box.Extents);

    Vector3 WayOut(Part part) => level.device.DirectionToWorld(part.outDir).Normalised;

    static (Vector3 u, Vector3 v) SideAxes(Vector3 way)
    {
        // Near the vertical a cross product with Y would shrink towards zero, so X takes its
        // place.
        var u = Vector3.Cross(way, MathF.Abs(way.Y) >= 0.9f ? Vector3.UnitX : Vector3.UnitY).Normalised;
        return (u, Vector3.Cross(way, u).Normalised);
    }
}
