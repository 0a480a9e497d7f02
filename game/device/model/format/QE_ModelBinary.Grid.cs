/*
 * Chooses grid steps, rounds floats to whole numbers of steps and scales them back. RootStep turns
 * a tolerance relative to the model's size into a step in root space, and MeshStep converts that
 * into a step for one mesh. Quantize and Scale then do the work for coordinates, while normals
 * become two integers through the octahedral pair. Steps for meshes and UVs are powers of two, so
 * multiplying by one in double adds no rounding.
 */
namespace Velmora.Device;

// From floats to the integers that are stored, and back. Writer and reader must agree bit for bit on every prediction,
// so the roundings and the order of the operations here are part of the format.
public static partial class QE_ModelBinary
{
    /// <summary>
    /// A floor for the tolerance, so that zero or a negative one can't produce a step of zero.
    /// </summary>
    public const double MinTolerance = 1e-7;
    public const double MaxQuantized = 1 << 27;

    /// <summary>The farthest that rounding can move a point, in grid steps.</summary>
    public const double HalfCellDiagonal = 0.8660254037844386;

    /// <summary>
    /// 0.3 gives 0.25. Zero, negative and non-finite values give 1, so the result can serve as a
    /// divisor.
    /// </summary>
    public static float PowerOfTwoAtMost(double value)
    {
        if (!double.IsFinite(value) || value <= 0)
            return 1;
        double power = Math.Pow(2, Math.Floor(Math.Log(value) / Math.Log(2)));
        // The logarithm can round up to the next whole number just below a power of two; the
        // comparison takes that back.
        return (float)(value < power ? power / 2 : power);
    }

    /// <summary>
    /// Rounding moves a value by half a step at most, so a step of twice the tolerance is allowed:
    /// 0.001 gives 0.002, then 1/512.
    /// </summary>
    public static float UvStep(double tolerance) => PowerOfTwoAtMost(2 * Math.Max(tolerance, MinTolerance));

    public static double RootStep(QE_ModelData model, double tolerance)
    {
        double extent = Extent(model);
        // A point moves by at most HalfCellDiagonal steps, so this step keeps the shift within
        // extent times tolerance. A model without extent counts as size 1.
        return (extent > 0 ? extent : 1) * Math.Max(tolerance, MinTolerance) / HalfCellDiagonal;
    }

    public static float MeshStep(double rootStep, QE_ModelAffine toRoot)
    {
        double stretch = toRoot.MaxStretch;
        // An error in the mesh grows by the stretch on its way to the root, so the step shrinks by
        // it: 0.01 with a stretch of 4 gives 0.0025, then 1/512. A mesh squashed to almost nothing
        // is treated as unstretched, which avoids a huge step.
        return PowerOfTwoAtMost(rootStep / (stretch > 1e-12 ? stretch : 1));
    }

    /// <summary>The longest side of the model's box, in the root's space.</summary>
    public static double Extent(QE_ModelData model)
    {
        var toRoot = QE_ModelAffine.NodeToRoot(model);
        double[] min = [double.MaxValue, double.MaxValue, double.MaxValue];
        double[] max = [double.MinValue, double.MinValue, double.MinValue];
        double[] point = new double[3];
        for (int i = 0; i < toRoot.Length; i++)
        {
            float[] vertices = model.nodes[i].mesh?.vertices ?? [];
            for (int at = 0; at + 2 < vertices.Length; at += 3)
            {
                toRoot[i].TransformPoint(vertices, at, point);
                for (int axis = 0; axis < 3; axis++)
                {
                    min[axis] = Math.Min(min[axis], point[axis]);
                    max[axis] = Math.Max(max[axis], point[axis]);
                }
            }
        }
        // With no vertices the differences are minus infinity, and the final 0 turns that into an
        // extent of 0.
        return Math.Max(Math.Max(max[0] - min[0], max[1] - min[1]), Math.Max(max[2] - min[2], 0));
    }

    public static (int u, int v) EncodeOctahedral(double x, double y, double z, int bits)
    {
        double length = Math.Abs(x) + Math.Abs(y) + Math.Abs(z);
        // A vector too short to have a direction is stored as +Z.
        if (length <= 1e-12)
            (x, y, z, length) = (0, 0, 1, 1);
        x /= length;
        y /= length;
        // The lower half is folded outwards over the corners of the square. With 8 bits, +Z lands
        // in the middle at (128, 128) and -Z at (255, 255).
        if (z / length < 0)
            (x, y) = ((1 - Math.Abs(y)) * (x >= 0 ? 1 : -1), (1 - Math.Abs(x)) * (y >= 0 ? 1 : -1));
        int top = (1 << bits) - 1;
        return ((int)Round((x * 0.5 + 0.5) * top), (int)Round((y * 0.5 + 0.5) * top));
    }

    public static Vector3 DecodeOctahedral(int u, int v, int bits)
    {
        double top = (1 << bits) - 1;
        double x = u / top * 2 - 1;
        double y = v / top * 2 - 1;
        double z = 1 - Math.Abs(x) - Math.Abs(y);
        // Nonzero only for the lower half, where it undoes the fold: (255, 255) starts as x = y =
        // 1, z = -1 and ends as (0, 0, -1).
        double fold = Math.Max(-z, 0);
        x = x >= 0 ? x - fold : x + fold;
        y = y >= 0 ? y - fold : y + fold;
        double length = Math.Sqrt(z * z + (x * x + y * y));
        if (length <= 1e-12)
            length = 1;
        return new((float)(x / length), (float)(y / length), (float)(z / length));
    }

    /// <summary>Halves go to the even neighbour.</summary>
    static double Round(double value)
    {
        // 2.5 gives 2, 3.5 gives 4 and -2.6 gives -3. NaN passes through and is caught by
        // IsOnGrid.
        double whole = Math.Truncate(value);
        if (Math.Abs(value - whole) == 0.5)
            return Math.Round(value, MidpointRounding.ToEven);
        return value >= 0 ? Math.Floor(value + 0.5) : Math.Ceiling(value - 0.5);
    }

    /// <summary>False for NaN too.</summary>
    static bool IsOnGrid(double steps) => Math.Abs(steps) <= MaxQuantized;

    /// <summary>
    /// The order list picks elements of values and their sequence, width is the number of
    /// components in each: with width 3, result 7 is component 1 of element order[2].
    /// </summary>
    static long[] Quantize(List<int> order, float[] values, int width, float step)
    {
        long[] quantised = new long[order.Count * width];
        for (int i = 0; i < quantised.Length; i++)
        {
            double steps = Round((double)values[order[i / width] * width + i % width] / step);
            if (!IsOnGrid(steps))
                throw Unwritable("a value leaves the quantisation grid (NaN, too far from the origin, or a tolerance too small).");
            quantised[i] = (long)steps;
        }
        return quantised;
    }

    static float[] Scale(long[] quantised, float step)
    {
        float[] values = new float[quantised.Length];
        for (int i = 0; i < values.Length; i++)
        {
            // The product is formed in double because a count of up to 2^27 steps needs more
            // digits than a float has. A large step can still overflow the float, hence the test.
            values[i] = (float)(quantised[i] * (double)step);
            if (!float.IsFinite(values[i]))
                throw Bad("a coordinate is not a finite number.");
        }
        return values;
    }

    static int[] NewFilled(int length, int value)
    {
        int[] array = new int[length];
        Array.Fill(array, value);
        return array;
    }
}
