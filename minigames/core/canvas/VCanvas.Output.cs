namespace Velmora.MiniGames;

public sealed partial class VCanvas
{
    static readonly PropertyId RampId = "_Ramp", GrainId = "_Pat0", CrayonId = "_Pat1";
    static readonly PropertyId[] FontIds = [.. Enumerable.Range(0, FontSlots.Slots).Select(slot => (PropertyId)$"_Font{slot}")];

    readonly FontSlots _pages = new();

    /// <summary>One draw for all kinds of paint, even where the processor draws.</summary>
    internal bool AsOnACard { get; init; }

    /// <summary>Hands the frame's triangles to a mesh.</summary>
    public void Build(Mesh mesh)
    {
        mesh.Clear();
        mesh.SetPositions(Vertices.Positions);
        mesh.SetColours(Vertices.Colours);
        mesh.SetUvs(0, Vertices.U0);
        mesh.SetUvs(1, Vertices.U1);
        mesh.SetUvs(2, Vertices.U2);
        mesh.SetUvs(3, Vertices.U3);
        mesh.SetIndices(Vertices.Indices);
        mesh.Bounds = new Bounds(new Vector3(-Width, -Height, -MaxOps), new Vector3(2 * Width, 2 * Height, 0));
    }

    /// <summary>Draws the mesh that <see cref="Build"/> has just filled, over nothing.</summary>
    internal void Submit(Mesh mesh, Material material, RenderTarget target)
    {
        var assets = MiniAssets.Load();
        material.Set(RampId, Ramps.Texture);
        material.Set(GrainId, assets.pcbGrain);
        material.Set(CrayonId, assets.crayon);
        material.SetKeyword("MANY_PAGES", _pages.SlotTexture(0, 1) != null);
        Gpu.SetTarget(target);
        Gpu.Clear(Colour.Clear);
        Gpu.SetView(Matrix4x4.Identity, Projection);
        for (int batch = 0; batch < _pages.Batches; batch++)
        {
            for (int slot = 0; slot < FontSlots.Slots; slot++)
                material.Set(FontIds[slot], _pages.SlotTexture(batch, slot));
            var stretch = _pages.Stretch(batch, Vertices.Indices.Length);
            if (Gpu.IsSoftware && !AsOnACard)
                DrawByKind(mesh, stretch, material);
            else
                Gpu.Draw(mesh, stretch, material, Matrix4x4.Identity);
        }
    }

    /// <summary>Each run of triangles of one kind goes through the pass that knows only that kind.</summary>
    void DrawByKind(Mesh mesh, Submesh stretch, Material material)
    {
        int end = stretch.First + stretch.Count;
        for (int first = stretch.First, next; first < end; first = next)
        {
            int pass = PassAt(first);
            for (next = first + 3; next < end && PassAt(next) == pass;)
                next += 3;
            Gpu.Draw(mesh, new Submesh(first, next - first), material, Matrix4x4.Identity, pass);
        }
    }

    /// <summary>A mask is a clear solid.</summary>
    int PassAt(int index)
    {
        var kind = (VertexKind)Vertices.U3[Vertices.Indices[index]].X;
        return 1 + (int)(kind == VertexKind.Mask ? VertexKind.Solid : kind);
    }
}
