namespace Velmora.Bench;

/// <summary>
/// How vinyl lies on what is under a sticker: it bends round an edge and keeps its length on the way, but spans a groove. All lengths are
/// against the sticker's size, and heights are above its middle.
/// </summary>
public sealed class StickerGround
{
    /// <summary>From how far above the middle the ground is sought, and how far down.</summary>
    const float Above = 0.4f, Below = 0.8f;

    /// <summary>How steeply a sheet can fall.</summary>
    const float Steepest = 2.5f;

    /// <summary>What lies higher than this above the ground hangs in the air.</summary>
    const float Loose = 0.08f;

    /// <summary>How far a sticker's picture reaches from its middle, whichever way it is turned.</summary>
    const float Reach = 0.46f;

    static readonly (int X, int Y)[] Neighbours = [(1, 0), (0, 1), (1, 1), (-1, 1)];

    /// <summary>The cells along the edge of the square that is probed, and the places along it.</summary>
    readonly int cells, row;
    readonly float[] bare, heights;

    /// <param name="cells">Half of them will do for a judgement.</param>
    public StickerGround(Vector3 middle, Quaternion turn, float size, IEnumerable<MeshCollider> surface, int cells = 40)
    {
        (this.cells, row) = (cells, cells + 1);
        bare = new float[row * row];
        var under = Rays.Snapshot(surface.Where(static collider => collider.Active), forWorker: false);
        var down = turn * -Vector3.Forward;
        for (int i = 0; i < bare.Length; i++)
        {
            var from = middle + size * (turn * new Vector3(StickerShapes.PlaceOf(i, cells), Above));
            bare[i] = under.Nearest(new Ray(from, down), out var hit, (Above + Below) * size) ? Above - hit.Distance / size : -Below;
        }
        heights = (float[])bare.Clone();
        HoldUp();
        Bridge();
    }

    /// <summary>True when more than a speck of a sticker would hang in the air.</summary>
    public bool Overhangs()
    {
        const float Speck = 0.008f;
        var ends = Enumerable.Range(0, bare.Length).Select(i => StickerShapes.PlaceOf(i, cells))
            .Where(static place => place.Length() < Reach).Select(Along).ToList();
        return ends.Count(at => Height(heights, at) - Height(bare, at) > Loose) > Speck * ends.Count;
    }

    /// <summary>
    /// How far the highest ridge under the sticker's picture stands out on both sides. Vinyl lies flat on a bar between two slots.
    /// </summary>
    public float Ridge()
    {
        const float Side = 0.1f, Slant = 0.7f * Side, Slot = 0.25f;
        ReadOnlySpan<Vector2> ways = [new(Side, 0), new(0, Side), new(Slant, Slant), new(Slant, -Slant)];
        float highest = 0;
        for (int i = 0; i < bare.Length; i++)
        {
            var at = StickerShapes.PlaceOf(i, cells);
            if (at.Length() > Reach - Side)
                continue;
            foreach (var way in ways)
            {
                float ridge = bare[i] - MathF.Max(Height(bare, at + way), Height(bare, at - way));
                highest = ridge < Slot ? MathF.Max(highest, ridge) : highest;
            }
        }
        return highest;
    }

    /// <summary>Where a place on the flat sheet comes to lie.</summary>
    /// <param name="lift">How far above the ground.</param>
    public Vector3 Laid(Vector2 place, float lift)
    {
        float near = 1f / cells;
        var at = Along(place);
        return new Vector3(at, Height(heights, at))
            + lift * new Vector3(-Rise(at, near * Vector2.UnitX), -Rise(at, near * Vector2.UnitY), 1).Normalised;
    }

    /// <summary>The end of a way over the ground that begins in the middle, and is as long as this one is on the flat.</summary>
    Vector2 Along(Vector2 way)
    {
        const int Steps = 12;
        const float Near = 0.1f;
        var (at, ahead) = (Vector2.Zero, Near * way.Normalised);
        for (int step = 0; step < Steps && way != Vector2.Zero; step++)
        {
            float rise = Rise(at, ahead);
            at += way / Steps / MathF.Sqrt(1 + rise * rise);
        }
        return at;
    }

    float Rise(Vector2 at, Vector2 ahead) => (Height(heights, at + ahead) - Height(heights, at - ahead)) / (2 * ahead.Length());

    float Height(float[] field, Vector2 at)
    {
        var cell = Vector2.Clamp((at + new Vector2(0.5f)) * cells, Vector2.Zero, new Vector2(cells - 0.001f));
        var (x, y) = ((int)cell.X, (int)cell.Y);
        int i = x + row * y;
        return float.Lerp(
            float.Lerp(field[i], field[i + 1], cell.X - x), float.Lerp(field[i + row], field[i + row + 1], cell.X - x), cell.Y - y);
    }

    /// <summary>A sheet falls no more steeply than it can bend: to and fro over the field, each place is held up by those before it.</summary>
    void HoldUp()
    {
        for (int i = 0; i < 2 * heights.Length; i++)
        {
            var (at, back) = i < heights.Length ? (i, -1) : (2 * heights.Length - 1 - i, 1);
            foreach (var (x, y) in Neighbours)
            {
                var (column, line) = (at % row + back * x, at / row + back * y);
                if (column >= 0 && column < row && line >= 0 && line < row)
                    heights[at] = MathF.Max(heights[at], heights[column + row * line] - Steepest / cells * MathF.Sqrt(x * x + y * y));
            }
        }
    }

    /// <summary>Raised so that it spans grooves, and clears what stands up between two places.</summary>
    void Bridge()
    {
        for (int pass = 0; pass < cells / 2; pass++)
        {
            float[] before = (float[])heights.Clone();
            for (int i = 0; i < heights.Length; i++)
            {
                if (i % row > 0 && i % row < cells)
                    heights[i] = MathF.Max(heights[i], (before[i - 1] + before[i + 1]) / 2);
                if (i / row > 0 && i / row < cells)
                    heights[i] = MathF.Max(heights[i], (before[i - row] + before[i + row]) / 2);
            }
        }
    }
}
