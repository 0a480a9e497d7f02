namespace Engine;

/// <summary>Lets rays meet a mesh where its node stands. All colliders of one mesh share its tree.</summary>
public sealed class MeshCollider : Component
{
    const int NoMesh = -1;

    Mesh? mesh;
    int seenVersion = NoMesh;

    public Mesh? Mesh
    {
        get => mesh.IfAlive();
        set
        {
            mesh = value;
            Rays.MarkStale();
        }
    }

    /// <summary>Queries can ask to pass through triggers.</summary>
    public bool IsTrigger
    {
        get;
        set
        {
            field = value;
            Rays.MarkStale();
        }
    }

    /// <summary>In the world; a point when there is nothing to meet.</summary>
    public Bounds Bounds => TryPlace(out var placed) ? placed.Bounds : new Bounds(Node.Position, Node.Position);

    /// <summary>One ray against this collider alone; nothing while it isn't active.</summary>
    public bool Cast(Ray ray, out RayHit hit, float length = Rays.Far)
    {
        hit = default;
        return Active && RaySnapshot.CanBeCast(ray) && TryPlace(out var placed) && placed.Nearest(ray, length, out hit);
    }

    /// <summary>The nearest point of its surface, in the world. It looks at every triangle: not for every frame.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        if (!TryPlace(out var placed))
            return point;
        var toWorld = Node.LocalToWorld;
        var (best, least) = (point, float.MaxValue);
        for (int triangle = 0; triangle < placed.Tree.Indices.Length / 3; triangle++)
        {
            var (a, b, c) = placed.Tree.Corners(triangle);
            var near = ClosestOnTriangle(point, Vector3.Transform(a, toWorld), Vector3.Transform(b, toWorld), Vector3.Transform(c, toWorld));
            if (Vector3.DistanceSquared(point, near) is var square && square < least)
                (best, least) = (near, square);
        }
        return best;
    }

    protected override void OnEnabled() => Rays.Add(this);
    protected override void OnDisabled() => Rays.Remove(this);
    internal override void OnMoved() => Rays.MarkStale();

    /// <summary>True once after its mesh was rewritten or destroyed.</summary>
    internal bool NoticeMeshChange()
    {
        int before = seenVersion;
        seenVersion = mesh is { Alive: true } ? mesh.Version : NoMesh;
        return seenVersion != before;
    }

    /// <summary>False when there is nothing to meet: no triangles, or a node that is scaled to nothing.</summary>
    internal bool TryPlace(out PlacedMesh placed)
    {
        placed = default;
        if (!Alive || mesh is not { Alive: true, TriangleCount: > 0 } || Node.WorldToLocal.M44 == 0)
            return false;
        var tree = MeshTree.Of(mesh);
        var bounds = tree.Bounds.Transformed(Node.LocalToWorld);
        placed = new PlacedMesh { Collider = this, Mesh = mesh, Tree = tree, WorldToLocal = Node.WorldToLocal, Bounds = bounds, IsTrigger = IsTrigger };
        return float.IsFinite(Vector3.Sum(bounds.Min + bounds.Max));
    }

    static Vector3 ClosestOnTriangle(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Cross(b - a, c - a);
        if (LiesInside(a, b) && LiesInside(b, c) && LiesInside(c, a))
            return point - Maths.Project(point - a, normal);
        return Nearer(Nearer(OnEdge(a, b), OnEdge(b, c)), OnEdge(c, a));

        bool LiesInside(Vector3 from, Vector3 to) => Vector3.Dot(Vector3.Cross(to - from, point - from), normal) > 0;

        Vector3 OnEdge(Vector3 from, Vector3 to) =>
            from == to ? from : Maths.Lerp(from, to, Vector3.Dot(point - from, to - from) / Vector3.DistanceSquared(from, to));

        Vector3 Nearer(Vector3 p, Vector3 q) => Vector3.DistanceSquared(point, p) <= Vector3.DistanceSquared(point, q) ? p : q;
    }
}
