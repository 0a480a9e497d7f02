namespace Velmora.Look;

/// <summary>The desk's top: a wide plane, and the picture of planks that is repeated over it.</summary>
public static class DeskBoards
{
    public const string WoodPath = "Look/DeskWood";

    /// <summary>Makes up, in the desk's colour, for what the grain takes away.</summary>
    public const float Lift = 1.3f;

    const float HalfWidth = 120, FarZ = -17, NearZ = 120;
    const int Rows = 48, RowsBeyond = 12, Columns = 16;
    const int Planks = 4, Width = 768, PlankPixels = 128, Height = Planks * PlankPixels;

    static readonly Vector3 Dark = Colour.Hex(0x8E6642).Rgb, Pale = Colour.Hex(0xFFE9C8).Rgb;
    static readonly Lazy<uint[]> pixels = new(PaintPlanks);

    static DeskBoards() => Resources.AddPainter(WoodPath, () =>
    {
        var wood = new Texture(Width, Height, mips: true) { Name = WoodPath, Anisotropy = 4, DropsPixels = true };
        wood.Write<uint>(pixels.Value);
        return wood;
    });

    /// <summary>How often the picture fits on the top: a plank is about three units wide.</summary>
    public static Vector2 Tiles => new(12, 11);

    /// <summary>Pale, to be tinted by the desk's colour.</summary>
    public static Texture? Wood => Resources.Load<Texture>(WoodPath);

    /// <summary>Lets a worker paint the wood.</summary>
    public static void Prepare() => Task.Run(() => pixels.Value);

    /// <summary>At height 0; it darkens towards its far edge.</summary>
    /// <param name="endless">The planks go on beyond that edge, further than the widest lens sees.</param>
    public static Mesh Top(bool endless)
    {
        int beyond = endless ? RowsBeyond : 0;
        var grid = Enumerable.Range(0, (beyond + Rows + 1) * (Columns + 1)).Select(i => Math.DivRem(i, Columns + 1))
            .Select(at => new Vector2((float)at.Remainder / Columns, (float)(at.Quotient - beyond) / Rows)).ToList();
        Vector3[] points = [.. grid.Select(at => new Vector3(HalfWidth * (1 - 2 * at.X), 0, float.Lerp(FarZ, NearZ, at.Y)))];
        var corners = Enumerable.Range(0, (beyond + Rows) * Columns).Select(cell => cell + cell / Columns);

        var mesh = new Mesh("Desk (look)");
        mesh.SetPositions(points);
        mesh.SetNormals([.. points.Select(_ => Vector3.Up)]);
        mesh.SetUvs(0, (Vector2[])[.. grid.Select(at => at with { Y = 1 - at.Y })]);
        mesh.SetColours([.. points.Select(point => Colour.White.Scaled(0.8f + 0.2f * LookScene.Smoothstep(-16, -2, point.Z)))]);
        mesh.SetIndices([.. corners.SelectMany(a => (int[])[a, a + 1, a + Columns + 1, a + 1, a + Columns + 2, a + Columns + 1])]);
        return mesh;
    }

    static uint[] PaintPlanks()
    {
        uint[] painted = new uint[Width * Height];
        Parallel.For(0, Height, y =>
        {
            for (int x = 0; x < Width; x++)
                painted[y * Width + x] = MatArt.Packed(PlankAt((float)x / Width, y));
        });
        return painted;
    }

    static Vector3 PlankAt(float along, int y)
    {
        var (plank, row) = Math.DivRem(y, PlankPixels);
        float across = y + 517 * plank;
        float drift = 3.2f * Grain(along, 3, across / 70) + 0.7f * Grain(along, 9, across / 22);
        float ring = Maths.Repeat(across / 17 + drift, 1);
        // A year's growth starts pale and ends in a thin dark line.
        float year = ring < 0.8f ? ring / 0.8f : (1 - ring) / 0.2f;
        float darkness = 0.36f * year * year * (0.4f + Grain(along, 5, across / 30)) + 0.3f * Grain(along, 2, across / 50)
            + 0.3f * Grain(along, 40, across / 1.4f) + 0.24f * MatPatterns.Hash(plank, 3) - 0.18f;

        int fromSeam = Math.Min(row, PlankPixels - 1 - row);
        float seam = fromSeam switch { 0 => 0.42f, 1 => 0.74f, 2 when row > 2 => 1.04f, _ => 1 };
        return Maths.Lerp(Pale, Dark, darkness) * seam;
    }

    /// <summary>Noise of so many cells along a plank, whose two ends meet.</summary>
    static float Grain(float along, int cells, float across) => MatPatterns.Noise(along * cells, across + 31 * cells, repeatX: cells);
}
