namespace Engine;

/// <summary>A collider as it stood at one moment: all that a ray needs of it.</summary>
struct PlacedMesh
{
    [ThreadStatic]
    static List<Crossing>? crossings;

    public MeshCollider Collider;
    public Mesh Mesh;
    public MeshTree Tree;
    public Matrix4x4 WorldToLocal;
    public Bounds Bounds;
    public bool IsTrigger;

    /// <summary>A snapshot's own UVs, since the mesh's may be rewritten meanwhile.</summary>
    public Vector2[]? CopiedUvs;

    public readonly bool Nearest(in Ray ray, float reach, out RayHit hit)
    {
        var (origin, direction) = ToLocal(ray);
        bool found = Tree.Nearest(origin, direction, reach, out var crossing);
        hit = found ? ToHit(ray, crossing) : default;
        return found;
    }

    public readonly void AddEveryFace(in Ray ray, float reach, List<RayHit> hits)
    {
        var (origin, direction) = ToLocal(ray);
        var all = crossings ??= [];
        all.Clear();
        Tree.All(origin, direction, reach, all);
        all.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));

        // Through an edge or a corner a ray meets several triangles of one surface; that is one crossing.
        var (lastEntry, lastExit) = (-1f, -1f);
        foreach (var crossing in all)
        {
            ref float last = ref Vector3.Dot(crossing.Normal, direction) < 0 ? ref lastEntry : ref lastExit;
            if (crossing.Distance - last > 2e-6f * MathF.Max(1, crossing.Distance))
                hits.Add(ToHit(ray, crossing));
            last = crossing.Distance;
        }
    }

    // The direction is left scaled, so that distances along it stay those of the world.
    readonly (Vector3 Origin, Vector3 Direction) ToLocal(in Ray ray) =>
        (Vector3.Transform(ray.Origin, WorldToLocal), Vector3.TransformNormal(ray.Direction, WorldToLocal));

    readonly RayHit ToHit(in Ray ray, in Crossing crossing)
    {
        var normal = Vector3.Normalize(Vector3.TransformNormal(crossing.Normal, Matrix4x4.Transpose(WorldToLocal)));
        var weights = new Vector3(1 - crossing.U - crossing.V, crossing.U, crossing.V);
        var corners = Tree.Indices.AsSpan(3 * crossing.Triangle, 3);
        var uv = UvAt(corners[0]) * weights.X + UvAt(corners[1]) * weights.Y + UvAt(corners[2]) * weights.Z;
        return new RayHit(Collider, crossing.Distance, ray.At(crossing.Distance), normal, crossing.Triangle, weights, uv);
    }

    readonly Vector2 UvAt(int vertex) => CopiedUvs?[vertex] ?? Mesh.UvAt(0, vertex);
}
