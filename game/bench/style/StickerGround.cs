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
    readonly Vector3 middle;
    readonly Quaternion turn;
    readonly float size;
    readonly RaySnapshot under;

    /// <param name="cells">Half of them will do for a judgement.</param>
    public StickerGround(Vector3 middle, Quaternion turn, float size, IEnumerable<MeshCollider> surface, int cells = 40)
    {
        (this.cells, row) = (cells, cells + 1);
        (this.middle, this.turn, this.size) = (middle, turn, size);
        bare = new float[row * row];
        under = Rays.Snapshot(surface.Where(static collider => collider.Active), forWorker: false);
        for (int i = 0; i < bare.Length; i++)
        {
            bool hasGround = Cast(new Vector3(StickerShapes.PlaceOf(i, cells), Above), -Vector3.UnitZ, Above + Below, out var hit);
            bare[i] = hasGround ? Above - hit.Distance / size : -Below;
        }
        heights = SmoothedDown();
        HoldUp();
        Bridge();
    }

    /// <summary>How a sticker's picture would lie here.</summary>
    public Footing Footing()
    {
        const int Ways = 16, Steps = 6;
        const float Beside = 0.15f, Up = 1.5f;
        var (held, hanging, buried, rim) = (new List<RayHit>(), 0, 0, new bool[Ways]);
        for (int way = 0; way < Ways; way++)
        {
            var (sin, cos) = MathF.SinCos((way + 0.5f) * MathF.Tau / Ways);
            var outward = new Vector2(cos, sin);
            // From the rim inward: a slot is no air if something holds the sheet beyond it.
            bool isHeld = false;
            for (int step = Steps; step > 0; step--)
            {
                var place = Laid(Reach * MathF.Sqrt((step - 0.5f) / Steps) * outward, StickerShapes.Lift);
                bool hasGround = Cast(place, -Vector3.UnitZ, Below, out var ground), isFlat = hasGround && ground.Distance < Loose * size;
                rim[way] |= isFlat && step == Steps;
                isHeld |= isFlat || Cast(place, new Vector3(-outward, 0), Beside, out _);
                hanging += isHeld ? 0 : 1;
                buried += Cast(place, Vector3.UnitZ, Up, out var above) && Vector3.Dot(above.Normal, turn * Vector3.UnitZ) > 0 ? 1 : 0;
                if (isHeld && hasGround)
                    held.Add(ground);
            }
        }
        int narrow = Enumerable.Range(0, Ways / 2).Count(way => !rim[way] && !rim[way + Ways / 2]);
        const float All = Ways * Steps;
        return new Footing(held, hanging / All, buried / All, narrow / (Ways / 2f));
    }

    bool Cast(Vector3 from, Vector3 way, float reach, out RayHit hit) =>
        under.Nearest(new Ray(middle + size * (turn * from), turn * way), out hit, reach * size);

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

    /// <summary>
    /// The ground as a hand smooths a sticker down on it, outward from the middle: up a low ledge, such as a screw's head, and over a slot, but
    /// not up a knob, onto a wire that passes over it, or across to what stands out below an edge. Those stand through the sheet.
    /// </summary>
    float[] SmoothedDown()
    {
        // With a larger ledge, a sheet climbs higher things; with a larger cliff, what lies below an edge must fall away more steeply to be cut off.
        const float Ledge = 0.12f, Cliff = 4;
        float cliff = Cliff / cells, step = MathF.Max(Ledge, cliff);
        int middle = cells / 2;
        float[] smooth = new float[bare.Length], highest = new float[bare.Length];
        // Where the ground has fallen away, from which height.
        float?[] edge = new float?[bare.Length];
        for (int ring = 0; ring <= middle; ring++)
        {
            for (int i = 0; i < bare.Length; i++)
            {
                var (x, y) = (i % row - middle, i / row - middle);
                if (Math.Max(Math.Abs(x), Math.Abs(y)) != ring)
                    continue;
                int inward = i - (Math.Abs(x) == ring ? Math.Sign(x) : 0) - (Math.Abs(y) == ring ? row * Math.Sign(y) : 0);
                float before = smooth[inward], ground = bare[i];
                float? fellFrom = edge[inward] ?? (ground < before - cliff ? before : null);
                bool isBack = ground >= fellFrom - Ledge;
                edge[i] = isBack ? null : fellFrom;
                smooth[i] = ground > highest[inward] + Ledge ? highest[inward] : ground > before + step && !isBack ? before : ground;
                highest[i] = MathF.Max(highest[inward], smooth[i]);
            }
        }
        return smooth;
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

/// <summary>What holds a sticker.</summary>
/// <param name="Held">The ground under as many places of the same size.</param>
/// <param name="Hanging">How much of it hangs in the air beyond an outer edge.</param>
/// <param name="Buried">How much of it lies inside what stands round it.</param>
/// <param name="Narrow">In how many directions the ground ends on both sides of its middle.</param>
public readonly record struct Footing(List<RayHit> Held, float Hanging, float Buried, float Narrow);
