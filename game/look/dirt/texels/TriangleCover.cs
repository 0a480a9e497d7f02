using System.Runtime.CompilerServices;

namespace Velmora.Look;

/// <summary>Walks the cells of a grid whose centres lie in a triangle, row by row, with the weights of its three corners.</summary>
struct TriangleCover
{
    /// <summary>On the layer, triangles overlap by this share of their size, which closes the seams between them.</summary>
    const float LayerSlack = 0.02f;

    // The three weights are origin + perX * x + perY * y, counted from the first corner.
    readonly Vector2 first;
    readonly Vector3 perX, perY;
    readonly float slack;
    readonly int left, right, bottom;
    int x, y, rowEnd;

    /// <param name="side">Only the cells from 0 to side - 1 are walked.</param>
    /// <param name="widest">A triangle that spans more cells than this covers none.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public TriangleCover(Vector2 a, Vector2 b, Vector2 c, float slack = 0, int? side = null, int widest = int.MaxValue)
    {
        Vector2 toB = b - a, toC = c - a, least = Vector2.Min(a, Vector2.Min(b, c)), most = Vector2.Max(a, Vector2.Max(b, c));
        Det = TexelMath.Cross(toB, toC);
        (left, right) = (TexelMath.Floor(least.X), TexelMath.Ceiling(most.X));
        (y, bottom) = (TexelMath.Floor(least.Y), TexelMath.Ceiling(most.Y));
        bool covers = MathF.Abs(Det) >= 1e-9f && (long)right - left <= widest && (long)bottom - y <= widest;
        if (side is { } limit)
            (left, y, right, bottom) = (Math.Max(left, 0), Math.Max(y, 0), Math.Min(right, limit - 1), Math.Min(bottom, limit - 1));
        if (!covers)
            (y, bottom) = (0, -1);

        (first, this.slack) = (a, slack);
        perX = new Vector3(toB.Y - toC.Y, toC.Y, -toB.Y) / Det;
        perY = new Vector3(toC.X - toB.X, -toC.X, toB.X) / Det;
        y--;
        (x, rowEnd) = (0, -1);
    }

    /// <summary>Twice the area, with the sign of its winding.</summary>
    public float Det { get; }

    public (int X, int Y, Vector3 Weights) Current { get; private set; }

    /// <summary>Over the texels of a layer, which must be wrapped into it.</summary>
    public static TriangleCover OnLayer(Vector2 uvA, Vector2 uvB, Vector2 uvC, int size) => new(
        TexelMath.Flipped(uvA) * size, TexelMath.Flipped(uvB) * size, TexelMath.Flipped(uvC) * size, LayerSlack, widest: 4 * size);

    public static Vector3 Mix(Vector3 weights, Vector3 a, Vector3 b, Vector3 c) => a * weights.X + b * weights.Y + c * weights.Z;

    public readonly TriangleCover GetEnumerator() => this;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool MoveNext()
    {
        while (true)
        {
            while (++x <= rowEnd)
            {
                var weights = RowWeights + perX * (x + 0.5f - first.X);
                if (weights.X < -slack || weights.Y < -slack || weights.Z < -slack)
                    continue;
                Current = (x, y, weights);
                return true;
            }
            if (++y > bottom)
                return false;
            NarrowRow();
        }
    }

    readonly Vector3 RowWeights => Vector3.UnitX + perY * (y + 0.5f - first.Y);

    // With a cell to spare on each side: rounding must not decide here what the weights decide.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void NarrowRow()
    {
        float from = left, to = right;
        var row = RowWeights;
        for (int corner = 0; corner < 3; corner++)
        {
            float slope = perX[corner], edge = first.X - 0.5f + (-slack - row[corner]) / slope;
            if (slope > 1e-12f)
                from = MathF.Max(from, edge);
            else if (slope < -1e-12f)
                to = MathF.Min(to, edge);
        }
        (x, rowEnd) = from > to + 1 ? (0, -1) : (TexelMath.Floor(from) - 1, Math.Min(right, TexelMath.Ceiling(to)));
    }
}
