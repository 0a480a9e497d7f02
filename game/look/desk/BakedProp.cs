/*
 * Merges the meshes of many renderers into one, with a submesh and a material for each distinct
 * finish. The constructor first runs every renderer through Add, which appends its vertices and
 * sorts its triangles into groups, and only then builds the mesh from those lists. Vertices runs
 * parallel to the mesh's vertices and Finishes to its submeshes, so an index into one holds for
 * the other.
 */
namespace Velmora.Look;

/// <summary>The pieces of a prop as one mesh in the prop's own space. Its vertex colours are <see cref="PropBake"/>'s to fill.</summary>
sealed class BakedProp
{
    /// <summary>A picture wider than this stays a picture on the merged mesh.</summary>
    public const int Atlas = 128;

    readonly List<Vector3> positions = [], normals = [];
    readonly List<Vector2> uvs = [];
    readonly OrderedDictionary<Finish, Group> groups = [];

    public BakedProp(Node root, List<MeshRenderer> renderers)
    {
        renderers.ForEach(renderer => Add(renderer, renderer.Node.LocalToWorld * root.WorldToLocal));
        Mesh = new Mesh(root.Name + " (baked)");
        Mesh.SetPositions([.. positions]);
        Mesh.SetNormals([.. normals]);
        Mesh.SetUvs(0, (Vector2[])[.. uvs]);
        Mesh.SetColours(new Colour[positions.Count]);
        // A group whose triangles were all dropped gets neither submesh nor entry, which keeps
        // Finishes in step with the submeshes.
        foreach (var (finish, group) in groups.Where(pair => pair.Value.Corners.Count > 0))
        {
            Mesh.AddSubmesh([.. group.Corners]);
            var material = new Material(group.Template) { Name = $"{root.Name} {Finishes.Count} (baked)" };
            material.Set(LookIds.BaseColor, Colour.White);
            material.Set(LookIds.BaseMap, finish.Picture);
            material.Set(LookIds.VertexColors, 1);
            material.Set("_OpenInAlpha", 1);
            Finishes.Add((group.Template, material));
        }
    }

    public Mesh Mesh { get; }

    /// <summary>One for each submesh of each merged renderer.</summary>
    public List<(MeshRenderer Renderer, int Slot)> Pieces { get; } = [];

    /// <summary>For each vertex: its piece, and the colour that it had there.</summary>
    public List<(int Piece, Vector3 Own)> Vertices { get; } = [];

    /// <summary>For each submesh: the material of its largest piece, and its own.</summary>
    public List<(Material Template, Material Material)> Finishes { get; } = [];

    /// <summary>
    /// A picture exactly 128 wide gives null, as does none at all; 129 is kept.
    /// </summary>
    static Texture? PictureOf(Material material) => material.GetTexture(LookIds.BaseMap) is { Width: > Atlas } picture ? picture : null;

    void Add(MeshRenderer renderer, Matrix4x4 toProp)
    {
        var (mesh, first) = (renderer.Mesh!, positions.Count);
        // The inverse transpose keeps normals perpendicular to their surface under uneven scale.
        var forNormals = Matrix4x4.Transpose(toProp.Inverted);
        // Decided by the renderer's first material for the whole mesh, since its vertices are
        // added once for all submeshes.
        int uvSet = PictureOf(renderer.Material!) is not null && mesh.HasUvs(1) ? 1 : 0;
        bool coloured = mesh.Colours.Length == mesh.VertexCount && renderer.Material!.GetFloat(LookIds.VertexColors) > 0.5f;
        for (int i = 0; i < mesh.VertexCount; i++)
        {
            positions.Add(Vector3.Transform(mesh.Positions[i], toProp));
            normals.Add(i < mesh.Normals.Length ? Vector3.TransformNormal(mesh.Normals[i], forNormals).Normalised : Vector3.Up);
            uvs.Add(mesh.UvAt(uvSet, i));
            // Piece 0 is provisional until a triangle claims the vertex.
            Vertices.Add((0, coloured ? mesh.Colours[i].Rgb : Vector3.One));
        }
        for (int submesh = 0; submesh < mesh.SubmeshCount; submesh++)
        {
            // Submeshes beyond the last material share it: three submeshes with two materials get
            // slots 0, 1, 1.
            int slot = Math.Min(submesh, renderer.Materials.Length - 1);
            // Must precede AddTriangles, which takes the last piece as the current one.
            Pieces.Add((renderer, slot));
            AddTriangles(mesh.IndicesOf(submesh), first, renderer.Materials[slot]!);
        }
    }

    void AddTriangles(ReadOnlySpan<int> corners, int first, Material material)
    {
        var finish = new Finish(
            material.GetFloat(LookIds.Metallic) > 0.5f, material.GetFloat(LookIds.Clearcoat) > 0.5f,
            material.GetColour(LookIds.EmissionColor), PictureOf(material));
        if (!groups.TryGetValue(finish, out var group))
            groups[finish] = group = new Group { Template = material };
        // On a tie the earlier material stays.
        if (corners.Length > group.MostCorners)
            (group.Template, group.MostCorners) = (material, corners.Length);

        for (int i = 0; i + 2 < corners.Length; i += 3)
        {
            // A triangle that repeats a corner has no area.
            if (corners[i] == corners[i + 1] || corners[i] == corners[i + 2] || corners[i + 1] == corners[i + 2])
                continue;
            foreach (int corner in corners.Slice(i, 3))
            {
                group.Corners.Add(first + corner);
                // Where submeshes share a vertex, the last to use it owns it; its own colour is
                // kept.
                Vertices[first + corner] = (Pieces.Count - 1, Vertices[first + corner].Own);
            }
        }
    }

    /// <summary>Pieces that agree in these share a submesh.</summary>
    readonly record struct Finish(bool Metal, bool Coated, Colour Glow, Texture? Picture);

    sealed class Group
    {
        public required Material Template { get; set; }
        public int MostCorners { get; set; }
        public List<int> Corners { get; } = [];
    }
}
