using System.Diagnostics;
using static System.FormattableString;

namespace Velmora.Bench;

/// <summary>
/// Finds the prints that parts leave on the dirty parts under them. It takes the device as it stands at the start, in the inner node's
/// frame: the steps are spread over many frames, in which the device may turn, shrink into its parcel or be out of sight.
/// </summary>
sealed class MountSweep
{
    /// <summary>The side of the coarse grid, and the fine cells along a coarse one.</summary>
    const int MARK_N = 28, MARK_SUB = 4, Side = MARK_N * MARK_SUB;

    const int LeastCells = 10;

    /// <summary>Over the dirt, which lies as thick where the part sat as beside it.</summary>
    const int Queue = RenderQueue.Transparent + 2;

    /// <summary>A host is at least this much larger than the part.</summary>
    const float Larger = 1.15f;

    readonly Level level;
    readonly RaySnapshot shapes;
    readonly Matrix4x4 toWorld, toInner;
    readonly Dictionary<Part, Standing> standing = [];
    int markRays;

    public MountSweep(Level level)
    {
        this.level = level;
        (toWorld, toInner) = (level.inner.LocalToWorld, level.inner.WorldToLocal);
        foreach (var part in level.parts.Where(part => part is { inDevice: true, busy: false, kept: false }))
        {
            List<Bounds> boxes = [.. part.colliders.Where(IsShown).Select(collider => BoxOf(collider.Node, collider.Mesh!))];
            if (boxes.Count > 0)
                standing[part] = new Standing(boxes.Aggregate((all, box) => all.With(box)), boxes, toWorld * part.obj.WorldToLocal);
        }
        DevSize = standing.Values.Aggregate(Bounds.Empty, (all, part) => all.With(part.Box)).Size.Length();
        shapes = Rays.Snapshot(standing.Keys.SelectMany(part => part.colliders).Where(IsShown));

        static bool IsShown(MeshCollider collider) => collider is { Alive: true, Mesh: not null, Node.Active: true };
        Bounds BoxOf(Node node, Mesh mesh) => mesh.Bounds.Transformed(node.LocalToWorld * toInner);
    }

    /// <summary>The diagonal of the device's box.</summary>
    public float DevSize { get; }

    public Part? PartOf(RayHit hit) => level.colliderPart.GetValueOrDefault(hit.Collider);

    /// <summary>Every face along a ray, nearest first, all in the inner node's frame.</summary>
    public void MarkRay(Ray ray, float length, List<RayHit> hits)
    {
        markRays++;
        var way = Vector3.TransformNormal(ray.Direction, toWorld);
        float scale = way.Length();
        shapes.All(new Ray(Vector3.Transform(ray.Origin, toWorld), way / scale), hits, length * scale,
            RayOptions.EveryFace | RayOptions.NoTriggers);
        for (int i = 0; i < hits.Count; i++)
        {
            var (distance, normal) = (hits[i].Distance / scale, Vector3.TransformNormal(hits[i].Normal, toInner) * scale);
            hits[i] = hits[i] with { Distance = distance, Point = ray.Origin + ray.Direction * distance, Normal = normal };
        }
    }

    /// <summary>A step probes one row, or makes one mark, which it then gives.</summary>
    public IEnumerable<MountMark?> Steps()
    {
        var (watch, frame0, made) = (Stopwatch.StartNew(), Clock.Frame, 0);
        foreach (var mark in standing.Keys.Where(part => !part.screw && part.outDir.LengthSquared() >= 0.5f).SelectMany(PartSteps))
        {
            made += mark != null ? 1 : 0;
            yield return mark;
        }
        if (made > 0)
        {
            Log.Info($"[marks] {level.data.key}: {made} mount marks ({markRays} rays, {watch.ElapsedMilliseconds} ms from the first step "
                + $"to the last, over {Clock.Frame - frame0 + 1} frames)");
        }
    }

    float SpanOf(Part part) => 0.7f * standing[part].Box.Size.Length();

    IEnumerable<MountMark?> PartSteps(Part part)
    {
        var probe = new MountProbe(this, part, part.outDir, standing[part].Box, standing[part].Colliders);
        bool worthRays = probe.Debugged || standing.Keys.Where(CanHost).SelectMany(host => standing[host].Colliders).Any(probe.HostUnder);
        if (probe.Span < 0.02f * DevSize || !worthRays)
            yield break;

        var found = new OrderedDictionary<Part, Dictionary<int, RayHit>>();
        for (int row = 0; row < MARK_N; row++)
        {
            for (int column = 0; column < MARK_N; column++)
            {
                if (probe.Seat((column + 0.5f) / MARK_N, (row + 0.5f) / MARK_N) is not var (host, hit))
                    continue;
                if (!found.TryGetValue(host, out var cells))
                    found[host] = cells = [];
                cells[column + row * MARK_N] = hit;
            }
            yield return null;
        }
        if (probe.Debugged)
            Log.Info(probe.DebugLine + string.Join(",", found.Select(entry => Describe(entry.Key, entry.Value.Values))));
        foreach (var step in found.Where(entry => CanHost(entry.Key)).SelectMany(entry => HostSteps(part, probe, entry.Key, entry.Value)))
            yield return step;

        bool CanHost(Part host) => host != part && !host.screw && host.HasDirt && SpanOf(host) >= Larger * probe.Span;
    }

    string Describe(Part host, IReadOnlyCollection<RayHit> hits) =>
        Invariant($"{host.Id}:{hits.Count} n={hits.Average(hit => Vector3.Dot(hit.Normal, hits.First().Normal)):0.00} ")
        + Invariant($"span={SpanOf(host):0.0}");

    /// <summary>Only a flat face that looks the part's way takes a print. The outline is probed again, finely.</summary>
    IEnumerable<MountMark?> HostSteps(Part part, MountProbe probe, Part host, Dictionary<int, RayHit> cells)
    {
        var normal = cells.Values.Aggregate(Vector3.Zero, (sum, hit) => sum + hit.Normal).Normalised;
        var middle = cells.Values.Aggregate(Vector3.Zero, (sum, hit) => sum + hit.Point) / cells.Count;
        float tolerance = MathF.Max(0.006f * DevSize, 0.02f * probe.Span);
        HashSet<int> flat = [.. cells.Keys.Where(cell => OnFace(cells[cell]))];
        if (flat.Count < LeastCells || cells.Values.Average(hit => Vector3.Dot(hit.Normal, normal)) < 0.93f
            || Vector3.Dot(normal, probe.D) < 0.6f)
            yield break;

        bool[] fine = new bool[Side * Side];
        for (int row = 0; row < MARK_N; row++)
        {
            for (int column = 0; column < MARK_N; column++)
                Refine(column, row);
            yield return null;
        }

        // A step or a rib beside the part draws the mean off the face, and the print would float or sink.
        var heights = flat.Select(cell => Vector3.Dot(cells[cell].Point - middle, normal)).Order().ToList();
        if (host.obj.Alive)
            yield return MakeMark(part, host, fine, probe, middle + normal * heights[heights.Count / 2], normal);

        bool OnFace(RayHit hit) => MathF.Abs(Vector3.Dot(hit.Point - middle, normal)) <= tolerance;
        bool Cell(int x, int y) => x is >= 0 and < MARK_N && y is >= 0 and < MARK_N && flat.Contains(x + y * MARK_N);

        void Refine(int column, int row)
        {
            var (inside, onOutline) = (Cell(column, row), false);
            for (int i = 0; i < 9; i++)
                onOutline |= Cell(column + i % 3 - 1, row + i / 3 - 1) != inside;
            for (int i = 0; i < MARK_SUB * MARK_SUB; i++)
            {
                var (x, y) = (column * MARK_SUB + i % MARK_SUB, row * MARK_SUB + i / MARK_SUB);
                fine[x + y * Side] = !onOutline
                    ? inside
                    : probe.Seat((x + 0.5f) / Side, (y + 0.5f) / Side) is var (under, hit) && under == host && OnFace(hit);
            }
        }
    }

    MountMark MakeMark(Part part, Part host, bool[] fine, MountProbe probe, Vector3 onFace, Vector3 normal)
    {
        const string Name = "mount mark";
        Vector3[] corners = [OnPlane(0, 0), OnPlane(1, 0), OnPlane(1, 1), OnPlane(0, 1)];
        var picture = level.Own(MountPicture.Of(fine, Side));
        var material = level.Own(new Material(Shader.SpriteName) { Name = Name, Texture = picture, Queue = Queue });
        var node = Marks.Lay("mark " + host.Id, host.obj, level.Own(Marks.QuadMesh(Name, corners)), material);
        node.Active = false;
        var origin = corners[0];
        return new MountMark(part, host) { go = node, tex = picture, o = origin, a = corners[1] - origin, b = corners[3] - origin };

        Vector3 OnPlane(float x, float y)
        {
            float above = Vector3.Dot(probe.At(x, y) - onFace, normal) / MathF.Max(Vector3.Dot(normal, probe.D), 0.2f);
            return Vector3.Transform(probe.At(x, y) - probe.D * above + normal * 0.0012f * DevSize, standing[host].ToOwn);
        }
    }

    sealed record Standing(Bounds Box, List<Bounds> Colliders, Matrix4x4 ToOwn);
}
