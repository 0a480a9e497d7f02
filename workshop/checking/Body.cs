namespace Workshop.Checking;

/// <summary>Meshes as one solid in world space, to shoot rays at.</summary>
sealed class Body
{
    static readonly Vector3[] Axes = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];

    readonly Mesh mesh = new();
    readonly RaySnapshot rays;

    public Body(IEnumerable<MeshRenderer> renderers)
    {
        List<Vector3> positions = [];
        List<int> indices = [];
        foreach (var renderer in renderers)
        {
            if (renderer.Mesh is not { } own)
                continue;
            foreach (int index in own.Indices)
                indices.Add(positions.Count + index);
            foreach (var position in own.Positions)
                positions.Add(renderer.Node.PointToWorld(position));
        }
        mesh.SetPositions([.. positions]);
        mesh.SetIndices([.. indices]);
        Bounds = mesh.Bounds;

        var node = new Node("Body");
        rays = Rays.Snapshot([node.Add(new MeshCollider { Mesh = mesh })]);
        node.DestroyNow();
    }

    public Bounds Bounds { get; }

    public ReadOnlySpan<Vector3> Positions => mesh.Positions;

    public IEnumerable<(Vector3 a, Vector3 b, Vector3 c)> Triangles => TrianglesOf(mesh);

    /// <summary>Points along all edges, about that far apart.</summary>
    public Vector3[] Sample(float spacing)
    {
        var inCell = new Dictionary<Vector3, Vector3>();
        foreach ((var a, var b, var c) in Triangles)
        {
            foreach ((var from, var to) in (ReadOnlySpan<(Vector3, Vector3)>)[(a, b), (b, c), (c, a)])
            {
                int steps = (int)(Vector3.Distance(from, to) / spacing) + 1;
                for (int step = 0; step < steps; step++)
                {
                    var point = Vector3.Lerp(from, to, (float)step / steps);
                    inCell.TryAdd(Vector3.Round(point / spacing), point);
                }
            }
        }
        return [.. inCell.Values];
    }

    /// <summary>How far a ray runs before it first meets the surface, and whether it meets it from outside.</summary>
    public (float distance, bool entering)? Meet(Vector3 from, Vector3 direction, float length = Rays.Far) =>
        rays.Nearest(new Ray(from, direction), out var hit, length) ? (hit.Distance, Vector3.Dot(hit.Normal, direction) < 0) : null;

    /// <summary>The point lies inside, and deeper than that in every direction.</summary>
    public bool Buries(Vector3 point, float depth) =>
        Bounds.Contains(point) && Axes.All(axis => Meet(point, axis) is (var distance, entering: false) && distance > depth);

    /// <summary>The point runs into it on that way, and would do so too if it stepped aside by the slack in any direction.</summary>
    public bool Stops(Vector3 point, Vector3 way, float length, float slack)
    {
        // A hair back, so that what touches already is met too.
        var start = point - way * (slack / 10);
        return RunsIn(start) && Ring(way, slack, 8).All(aside => RunsIn(start + aside));

        bool RunsIn(Vector3 from) => Meet(from, way, length - slack) is (_, entering: true);
    }

    /// <summary>Evenly spread offsets across an axis.</summary>
    public static IEnumerable<Vector3> Ring(Vector3 axis, float radius, int count)
    {
        var first = Maths.Perpendicular(axis).Normalised * radius;
        return Enumerable.Range(0, count).Select(i => Maths.AngleAxis(360f * i / count, axis) * first);
    }

    public static IEnumerable<(Vector3 a, Vector3 b, Vector3 c)> TrianglesOf(Mesh mesh)
    {
        return Enumerable.Range(0, mesh.TriangleCount).Select(i => (Corner(3 * i), Corner(3 * i + 1), Corner(3 * i + 2)));

        Vector3 Corner(int corner) => mesh.Positions[mesh.Indices[corner]];
    }
}
