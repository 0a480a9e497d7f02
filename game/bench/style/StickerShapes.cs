namespace Velmora.Bench;

/// <summary>The meshes and materials of stickers. Each mesh is one unit wide and faces along z.</summary>
public static class StickerShapes
{
    /// <summary>How far above the surface a sticker lies, against its size.</summary>
    public const float Lift = 0.02f;

    /// <summary>The cells along the edge of a draped sticker.</summary>
    const int Cells = 16;

    /// <summary>How far above or below its middle a sticker follows the surface, against its size.</summary>
    public const float Give = 0.3f;

    [field: Lasts(As.Cache)] public static Mesh Quad => field = field.IfAlive() ?? Sheet("sticker quad", 1, new float[4]);
    [field: Lasts(As.Cache)] public static Mesh Ring => field = field.IfAlive() ?? MakeRing();

    /// <summary>For what is carried: it shows whole, also where the device would cut through it.</summary>
    public static Material Unlit(Texture? picture, Colour colour) =>
        new("Sprites/Default") { Texture = picture, Colour = colour, Queue = 3200, DepthTest = Comparison.Always };

    public static Material Vinyl(Texture? picture)
    {
        var vinyl = new Material(DeviceLook.Shader) { Name = "sticker", Cull = Cull.Off };
        vinyl.Set(LookIds.BaseMap, picture);
        vinyl.Set(LookIds.Roughness, 0.68f);
        vinyl.Set(LookIds.SpecularIntensity, 0.3f);
        vinyl.Set(Sticking.StickerId, 1);
        vinyl.Set(LookIds.Surface, 1);
        DeviceLook.MakeSeeThrough(vinyl, Blend.Alpha);
        return vinyl;
    }

    /// <summary>
    /// A sheet that follows the surface under a sticker. A spot may be somewhat hollow or domed and still count as flat, and a flat sheet
    /// would sink into the one and stand off the other.
    /// </summary>
    public static Mesh Draped(Node sticker, IEnumerable<MeshCollider> surface)
    {
        const int Row = Cells + 1, Middle = Cells / 2;
        var (under, size) = (Rays.Snapshot(surface.Where(collider => collider.Active)), sticker.WorldScale.X);
        float[] heights = new float[Row * Row];
        // From the middle outward, so that a corner over an edge or a hole can keep the height of its inner neighbour.
        foreach (int i in Enumerable.Range(0, heights.Length).OrderBy(i => PlaceOf(i, Cells).LengthSquared()))
        {
            float inner = heights[i + Math.Sign(Middle - i % Row) + Row * Math.Sign(Middle - i / Row)];
            var down = new Ray(sticker.PointToWorld(new Vector3(PlaceOf(i, Cells), Give)), -sticker.Forward);
            float height = under.Nearest(down, out var hit, 2 * Give * size) ? Give - hit.Distance / size + Lift : inner;
            heights[i] = height < inner - 1.2f / Cells ? inner : height;
        }
        return Sheet("sticker", Cells, Bridged(heights));
    }

    /// <summary>Raised so that it spans grooves, and clears what stands up between two of its points.</summary>
    static float[] Bridged(float[] heights)
    {
        const int Row = Cells + 1;
        for (int pass = 0; pass < 4; pass++)
        {
            float[] before = (float[])heights.Clone();
            for (int i = 0; i < heights.Length; i++)
            {
                if (i % Row is > 0 and < Cells)
                    heights[i] = MathF.Max(heights[i], (before[i - 1] + before[i + 1]) / 2);
                if (i / Row is > 0 and < Cells)
                    heights[i] = MathF.Max(heights[i], (before[i - Row] + before[i + Row]) / 2);
            }
        }
        return heights;
    }

    static Vector2 PlaceOf(int vertex, int cells) => new Vector2(vertex % (cells + 1), vertex / (cells + 1)) / cells - new Vector2(0.5f);

    static Mesh Sheet(string name, int cells, float[] heights)
    {
        int row = cells + 1;
        var places = Enumerable.Range(0, row * row).Select(i => PlaceOf(i, cells)).ToList();
        var mesh = new Mesh(name);
        mesh.SetPositions([.. places.Select((place, i) => new Vector3(place, heights[i]))]);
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
