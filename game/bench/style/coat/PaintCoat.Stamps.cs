namespace Velmora.Bench;

// Where a stamp may leave paint: only on the surface that the brush touches. Others lie right beside that in a tile, as a whale's tail does
// beside its forehead, seen from its nose.
public sealed partial class PaintCoat
{
    /// <summary>
    /// What lies so much farther in or out than the brush touches takes its paint, too. With a larger one, so would what stands closely behind.
    /// </summary>
    float TouchSlack => DepthSlack / 2;

    /// <summary>Row by row under the latest stamp: what each texel had before, and whether it takes paint. Every stamp uses them anew.</summary>
    Vector4[] before = [];
    Taking[] takes = [];
    readonly Stack<int> reached = [];

    /// <summary>How many stamps have been confined so far.</summary>
    int confined;

    /// <summary>Whether a texel takes a stamp's paint, and hands it on to the next.</summary>
    enum Taking : byte { Not, AsRim, Fully }

    /// <summary>
    /// Finds where a stamp may leave paint that touches the surface at these heights: on what lies as far out, and on what goes on from there
    /// without a drop. To be asked before the stamp is drawn.
    /// </summary>
    Footprint Confine(int tile, Vector2 from, Vector2 to, float reach, float fromHeight, float toHeight)
    {
        var (whole, margin) = (Whole(tile), new Vector2(reach + 1));
        Vector2 min = Vector2.Min(from, to) - margin, max = Vector2.Max(from, to) + margin;
        var area = RectInt.FromEdges((int)min.X, (int)min.Y, (int)max.X + 1, (int)max.Y + 1).Within(whole);
        if (depthTex == null || NoDepth || area.IsEmpty)
            return Footprint.Anywhere;

        var (left, top, drop) = (area.X - whole.X, area.Y - whole.Y, DropOn(tile % SIDES.Length));
        float lowest = MathF.Min(fromHeight, toHeight) - TouchSlack, highest = MathF.Max(fromHeight, toHeight) + TouchSlack;
        if (!ShowsBetween(tile, to - TileCorner(tile), lowest, highest))
            return new Footprint { Misses = true };

        int width = area.Width, size = area.Width * area.Height;
        if (takes.Length < size)
            (takes, before) = (new Taking[size], new Vector4[size]);
        for (int y = 0; y < area.Height; y++)
        {
            ctx.img.Row(area.Y + y).Slice(area.X, width).CopyTo(before.AsSpan(y * width));
            for (int x = 0; x < width; x++)
            {
                float height = HeightAt(tile, left + x, top + y);
                bool touched = height >= lowest && height <= highest;
                takes[y * width + x] = touched ? Taking.Fully : Taking.Not;
                if (touched)
                    reached.Push(y * width + x);
            }
        }
        while (reached.TryPop(out int texel))
        {
            var (x, y) = (texel % width, texel / width);
            float height = HeightAt(tile, left + x, top + y);
            GoOn(x - 1, y, height);
            GoOn(x + 1, y, height);
            GoOn(x, y - 1, height);
            GoOn(x, y + 1, height);
        }
        return new Footprint { Area = area, Number = ++confined };

        // At an edge, a place shows some of the texel beside it. So the paint's rim stands out over the edge, unless that has paint of its own.
        void GoOn(int x, int y, float from)
        {
            int texel = y * width + x;
            if (x < 0 || y < 0 || x >= width || y >= area.Height || takes[texel] == Taking.Fully)
                return;
            float height = HeightAt(tile, left + x, top + y);
            if (MathF.Abs(height - from) <= drop)
            {
                takes[texel] = Taking.Fully;
                reached.Push(texel);
            }
            else if (height == Nothing || before[texel].W <= Painted)
            {
                takes[texel] = Taking.AsRim;
            }
        }
    }

    /// <summary>At or beside a texel, the tile shows a surface that lies between these heights.</summary>
    bool ShowsBetween(int tile, Vector2 texel, float lowest, float highest)
    {
        var (column, row) = ((int)texel.X, (int)texel.Y);
        for (int i = 0; i < 9; i++)
        {
            float height = HeightAt(tile, Math.Clamp(column + i % 3 - 1, 0, T - 1), Math.Clamp(row + i / 3 - 1, 0, T - 1));
            if (height >= lowest && height <= highest)
                return true;
        }
        return false;
    }

    /// <summary>Takes a stamp back from where it may not leave paint.</summary>
    void Settle(Footprint under)
    {
        var taking = TakingUnder(under);
        for (int y = 0; y < under.Area.Height; y++)
        {
            var row = ctx.img.Row(under.Area.Y + y).Slice(under.Area.X, under.Area.Width);
            for (int x = 0; x < row.Length; x++)
            {
                if (taking[y * row.Length + x] == Taking.Not)
                    row[x] = before[y * row.Length + x];
            }
        }
    }

    /// <summary>The stamp may leave paint there.</summary>
    bool Takes(Footprint under, int tile, Vector2 uv)
    {
        var at = InPicture(tile, uv);
        var (x, y) = ((int)at.X - under.Area.X, (int)at.Y - under.Area.Y);
        return x < 0 || y < 0 || x >= under.Area.Width || y >= under.Area.Height || TakingUnder(under)[y * under.Area.Width + x] != Taking.Not;
    }

    ReadOnlySpan<Taking> TakingUnder(Footprint under) => under.Area.IsEmpty ? default : under.Number == confined ? takes
        : throw new InvalidOperationException("Another stamp has been made since this one.");

    /// <summary>
    /// What lies under one stamp. It can't be kept, and asking it once the next stamp has been confined is an error, as that uses the same
    /// buffers.
    /// </summary>
    readonly ref struct Footprint
    {
        /// <summary>That of a stamp which nothing confines.</summary>
        public static Footprint Anywhere => default;

        /// <summary>The part of the picture that the stamp may reach.</summary>
        public RectInt Area { get; init; }

        /// <summary>Which of the stamps it belongs to.</summary>
        public int Number { get; init; }

        /// <summary>The tile shows another surface there than the brush touches. Nothing confines the stamp then, unless its maker leaves it out.</summary>
        public bool Misses { get; init; }
    }
}
