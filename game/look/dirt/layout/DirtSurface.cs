namespace Velmora.Look;

/// <summary>One mesh of a part as it lies in the part's own frame: a copy that workers may read while the scene moves.</summary>
sealed class DirtSurface
{
    public DirtSurface(Node root, MeshRenderer renderer, Mesh mesh)
    {
        (Renderer, Mesh, Name) = (renderer, mesh, renderer.Node.Name);
        Matrix4x4 toRoot = Rel(root, renderer.Node), forNormals = toRoot.ForNormals;
        Indices = mesh.Indices.ToArray();
        Places = mesh.Positions.ToArray();
        foreach (ref var place in Places.AsSpan())
            place = Vector3.Transform(place, toRoot);
        Normals = mesh.Normals.Length == mesh.VertexCount ? mesh.Normals.ToArray() : [];
        foreach (ref var normal in Normals.AsSpan())
            normal = Vector3.TransformNormal(normal, forNormals).Normalised;
        Uvs = UvsOf(mesh);
    }

    public MeshRenderer Renderer { get; }
    public Mesh Mesh { get; }
    public string Name { get; }
    public int[] Indices { get; }
    public Vector3[] Places { get; }

    /// <summary>Empty when the mesh has none.</summary>
    public Vector3[] Normals { get; }

    /// <summary>Empty when the mesh has none.</summary>
    public Vector2[] Uvs { get; set; }

    public int FaceCount => Indices.Length / 3;
    public bool HasUvs => Uvs.Length > 0;

    /// <summary>From a node's frame to the part's. Not through the world: it must hold while the part is scaled to nothing.</summary>
    public static Matrix4x4 Rel(Node root, Node node)
    {
        if (!node.IsUnder(root))
            return node.LocalToWorld * root.WorldToLocal;
        var toRoot = Matrix4x4.Identity;
        for (; node != root; node = node.Parent!)
            toRoot *= node.LocalToParent;
        return toRoot;
    }

    public static List<DirtSurface> AllOf(Node root, IEnumerable<MeshRenderer> renderers) =>
        [.. renderers.Where(each => each is { Alive: true, Mesh: not null }).Select(each => new DirtSurface(root, each, each.Mesh!))];

    public static Bounds BoxOf(IEnumerable<DirtSurface> surfaces) =>
        surfaces.Aggregate(Bounds.Empty, (box, surface) => box.With(Bounds.Of(surface.Places)));

    public static Vector2[] UvsOf(Mesh mesh)
    {
        int count = mesh.UvComponents(0) switch
        {
            2 => mesh.Uvs<Vector2>(0).Length,
            3 => mesh.Uvs<Vector3>(0).Length,
            _ => mesh.Uvs<Vector4>(0).Length,
        };
        var uvs = new Vector2[count == mesh.VertexCount ? count : 0];
        for (int vertex = 0; vertex < uvs.Length; vertex++)
            uvs[vertex] = mesh.UvAt(0, vertex);
        return uvs;
    }

    public (Vector3 A, Vector3 B, Vector3 C) Corners(int face) => Three(Places, face);
    public (Vector3 A, Vector3 B, Vector3 C) NormalsOf(int face) => Normals.Length > 0 ? Three(Normals, face) : default;
    public (Vector2 A, Vector2 B, Vector2 C) UvsOf(int face) => HasUvs ? Three(Uvs, face) : default;

    public Vector3 Centre(int face)
    {
        var (a, b, c) = Corners(face);
        return (a + b + c) / 3;
    }

    /// <summary>Points outwards, and is as long as twice the face's area.</summary>
    public Vector3 Winding(int face)
    {
        var (a, b, c) = Corners(face);
        return Vector3.Cross(b - a, c - a);
    }

    /// <summary>Of length 1, however small the face; zero for one without area.</summary>
    public Vector3 Normal(int face) =>
        Winding(face) is var winding && winding.LengthSquared() > 1e-24f ? Vector3.Normalize(winding) : default;

    /// <summary>The sum of the corners' normals, or the winding of a mesh without any.</summary>
    public Vector3 Outward(int face)
    {
        var (a, b, c) = NormalsOf(face);
        return Normals.Length > 0 ? a + b + c : Winding(face);
    }

    public float Area(int face) => Winding(face).Length() / 2;

    public float UvArea(int face)
    {
        var (a, b, c) = UvsOf(face);
        return MathF.Abs(TexelMath.Cross(b - a, c - a)) / 2;
    }

    public TriangleCover TexelsOf(int face, int size)
    {
        var (a, b, c) = UvsOf(face);
        return TriangleCover.OnLayer(a, b, c, size);
    }

    (T, T, T) Three<T>(T[] values, int face) => (values[Indices[3 * face]], values[Indices[3 * face + 1]], values[Indices[3 * face + 2]]);
}
