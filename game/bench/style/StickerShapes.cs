namespace Velmora.Bench;

/// <summary>The meshes and materials of stickers. Each mesh is one unit wide and faces along z.</summary>
public static class StickerShapes
{
    /// <summary>How far above the surface a sticker lies, against its size.</summary>
    public const float Lift = 0.02f;

    /// <summary>The cells along the edge of a draped sticker.</summary>
    const int Cells = 24;

    [field: Lasts(As.Cache)] public static Mesh Quad => field = field.IfAlive() ?? Sheet("sticker quad", 1);
    [field: Lasts(As.Cache)] public static Mesh Ring => field = field.IfAlive() ?? MakeRing();

    /// <summary>For what is carried: it shows whole, also where the device would cut through it.</summary>
    public static Material Unlit(Texture? picture, Colour colour) =>
        new("Sprites/Default") { Texture = picture, Colour = colour, Queue = 3200, DepthTest = Comparison.Always };

    /// <summary>Without a back: round an edge, that would show through the front.</summary>
    public static Material Vinyl(Texture? picture)
    {
        var vinyl = new Material(DeviceLook.Shader) { Name = "sticker", Cull = Cull.Back };
        vinyl.Set(LookIds.BaseMap, picture);
        vinyl.Set(LookIds.Roughness, 0.68f);
        vinyl.Set(LookIds.SpecularIntensity, 0.3f);
        vinyl.Set(Sticking.StickerId, 1);
        vinyl.Set(LookIds.Surface, 1);
        DeviceLook.MakeSeeThrough(vinyl, Blend.Alpha);
        return vinyl;
    }

    /// <summary>A sheet that lies on the surface under a sticker, and bends round its edges.</summary>
    public static Mesh Draped(Node sticker, IEnumerable<MeshCollider> surface)
    {
        var ground = new StickerGround(sticker.Position, sticker.Rotation, sticker.WorldScale.X, surface);
        var mesh = Sheet("sticker", Cells);
        mesh.SetPositions([.. Enumerable.Range(0, mesh.VertexCount).Select(i => ground.Laid(PlaceOf(i, Cells), Lift))]);
        mesh.ComputeNormals();
        return mesh;
    }

    /// <summary>A corner of the cells into which a sheet of one unit is divided.</summary>
    public static Vector2 PlaceOf(int vertex, int cells) => new Vector2(vertex % (cells + 1), vertex / (cells + 1)) / cells - new Vector2(0.5f);

    static Mesh Sheet(string name, int cells)
    {
        int row = cells + 1;
        var places = Enumerable.Range(0, row * row).Select(i => PlaceOf(i, cells)).ToList();
        var mesh = new Mesh(name);
        mesh.SetPositions([.. places.Select(place => new Vector3(place, 0))]);
        // Seen from the front, x runs to the left.
        mesh.SetUvs(0, places.Select(place => new Vector2(0.5f - place.X, 0.5f + place.Y)).ToArray());
        mesh.SetIndices([.. Enumerable.Range(0, cells * cells).Select(cell => cell + cell / cells)
            .SelectMany(i => new[] { i, i + 1, i + row, i + row, i + 1, i + row + 1 })]);
        mesh.ComputeNormals();
        return mesh;
    }

    static Mesh MakeRing()
    {
        const int Steps = 40;
        var mesh = new Mesh("sticker ring");
        mesh.SetPositions([.. Enumerable.Range(0, 2 * Steps + 2).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i / 2 * MathF.Tau / Steps);
            return (i % 2 == 0 ? 0.54f : 0.62f) * new Vector3(cos, sin, 0);
        })]);
        mesh.SetIndices([.. Enumerable.Range(0, Steps).Select(step => 2 * step)
            .SelectMany(i => new[] { i, i + 1, i + 2, i + 1, i + 3, i + 2 })]);
        return mesh;
    }
}
