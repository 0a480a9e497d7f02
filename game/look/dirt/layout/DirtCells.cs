namespace Velmora.Look;

/// <summary>
/// The six cells of a layer, one for each way that a face can look: three by two, or one big cell with the others in a strip at
/// its right. Cells c and c ^ 1 are opposite. Places run from 0 to 1, from the top left.
/// </summary>
readonly record struct DirtCells(int BigCell, int S)
{
    public const int Count = 6;

    /// <summary>Faces stay this far inside their cell, as a share of its size.</summary>
    public const float Margin = 0.04f, Inner = 0.92f;

    const float BigW = 0.8f;

    /// <summary>As ways: with the part's x negated.</summary>
    public static readonly Vector3[] CellWay3 = [Vector3.Up, Vector3.Down, Vector3.Right, Vector3.Left, Vector3.Forward, Vector3.Back];

    public static IEnumerable<int> All => Enumerable.Range(0, Count);

    /// <summary>Where a cell's faces look in the part's own frame.</summary>
    public static Vector3 OutwardOf(int cell) => Dirt.T3(CellWay3[cell]);

    /// <summary>How squarely a normal of the part's own frame looks along any of these cells.</summary>
    public static float Facing(Vector3 normal, int[] cells)
    {
        float best = -1;
        foreach (int cell in cells)
            best = MathF.Max(best, Vector3.Dot(normal, OutwardOf(cell)));
        return best;
    }

    /// <summary>Ties go to y before x before z.</summary>
    public static int CellOfWay(Vector3 way)
    {
        var size = Vector3.Abs(way);
        if (size.Y >= size.X && size.Y >= size.Z)
            return way.Y > 0 ? 0 : 1;
        if (size.X >= size.Z)
            return way.X > 0 ? 2 : 3;
        return way.Z > 0 ? 4 : 5;
    }

    /// <summary>What a cell shows across and down of a box of this size.</summary>
    public static Vector2 SpanOf(int cell, Vector3 size) => new(cell is 2 or 3 ? size.Z : size.X, cell < 2 ? size.Z : size.Y);

    /// <summary>Which of x, y and z a cell looks along.</summary>
    public static int AxisOf(int cell) => cell < 2 ? 1 : cell < 4 ? 0 : 2;

    /// <summary>Where a point falls in a cell's unit square; the point is in shares of the layout's box.</summary>
    public static Vector2 Project(int cell, Vector3 point) => new(cell is 2 or 3 ? point.Z : point.X, cell < 2 ? point.Z : 1 - point.Y);

    public Rect CellRect(int cell)
    {
        if (BigCell < 0)
            return new Rect(cell % 3 / 3f, cell / 3 * 0.5f, 1 / 3f, 0.5f);
        return cell == BigCell ? new Rect(0, 0, BigW, 1) : new Rect(BigW, (cell > BigCell ? cell - 1 : cell) / 5f, 1 - BigW, 0.2f);
    }

    public Rect CellPx(int cell)
    {
        var rect = CellRect(cell);
        return new Rect(rect.Min * S, rect.Size * S);
    }

    public int CellAt(float x, float y)
    {
        if (BigCell < 0)
            return Step(x, 3) + 3 * Step(y, 2);
        if (x < BigW)
            return BigCell;
        int row = Step(y, 5);
        return row < BigCell ? row : row + 1;

        static int Step(float place, int steps) => float.IsFinite(place) ? Math.Clamp(TexelMath.Floor(place * steps), 0, steps - 1) : 0;
    }

    public int CellAt(Vector2 place) => CellAt(place.X, place.Y);
    public int CellOfTexel(int texel) => CellAt((texel % S + 0.5f) / S, (texel / S + 0.5f) / S);

    /// <summary>The place on the layer of a point of a cell's unit square.</summary>
    public Vector2 PlaceIn(int cell, Vector2 unit)
    {
        var rect = CellRect(cell);
        return rect.Min + rect.Size * (new Vector2(Margin) + Inner * unit);
    }

    public Vector2 UnitOf(int cell, Vector2 place)
    {
        var rect = CellRect(cell);
        return ((place - rect.Min) / rect.Size - new Vector2(Margin)) / Inner;
    }
}
