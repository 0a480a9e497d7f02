/*
 * Does the arithmetic for placing nodes and points without building a scene. FromTrs makes one
 * node's transform, NodeToRoot chains these from parent to child with the * operator, and
 * TransformPoint applies the result to packed floats. MaxStretch bounds how far such a transform
 * can enlarge a distance. Values are immutable, so they can be shared between threads.
 */
namespace Velmora.Device;

/// <summary>A 3 x 4 transform in doubles: a row gives one output coordinate, and column 3 is the translation.</summary>
public readonly record struct QE_ModelAffine(
    double m00, double m01, double m02, double m03,
    double m10, double m11, double m12, double m13,
    double m20, double m21, double m22, double m23)
{
    public static readonly QE_ModelAffine Identity = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0);

    /// <summary>An upper estimate of how much longer this transform can make a distance.</summary>
    public double MaxStretch
    {
        get
        {
            // These are the six different entries of the linear part's transpose times itself,
            // which is symmetric. The translation is left out, since it changes no distance.
            double g00 = m00 * m00 + m10 * m10 + m20 * m20;
            double g01 = m00 * m01 + m10 * m11 + m20 * m21;
            double g02 = m00 * m02 + m10 * m12 + m20 * m22;
            double g11 = m01 * m01 + m11 * m11 + m21 * m21;
            double g12 = m01 * m02 + m11 * m12 + m21 * m22;
            double g22 = m02 * m02 + m12 * m12 + m22 * m22;

            // Power iteration finds the largest eigenvalue of the linear part's square.
            (double x, double y, double z) = (1, 0.7, 0.3);
            double growth = 0;
            for (int round = 0; round < 64; round++)
            {
                double before = Math.Sqrt(x * x + y * y + z * z);
                (x, y, z) = (g00 * x + g01 * y + g02 * z, g01 * x + g11 * y + g12 * z, g02 * x + g12 * y + g22 * z);
                double after = Math.Sqrt(x * x + y * y + z * z);
                // A linear part of zeros ends here, before the division by after.
                if (after <= 1e-300)
                    return 0;
                // This nears the eigenvalue from below, and is the square of a stretch.
                growth = after / before;
                (x, y, z) = (x / after, y / after, z / after);
            }
            // The small factor makes up for an estimate that is slightly low. The root of the
            // diagonal's sum can never be too low, so it caps the result. A scale of (2, 1, 1)
            // gives 2.000002 against 2.449; a scale of (2, 0, 0) gives exactly 2 by the cap.
            return Math.Min(Math.Sqrt(growth) * 1.000001, Math.Sqrt(g00 + g11 + g22));
        }
    }

    public static QE_ModelAffine FromNode(QE_ModelNode node) => FromTrs(node.position, node.rotation, node.scale);

    /// <summary>
    /// Rotation is a quaternion in the order x, y, z, w; position and scale have three values each.
    /// </summary>
    public static QE_ModelAffine FromTrs(float[] position, float[] rotation, float[] scale)
    {
        (double x, double y, double z, double w) = (rotation[0], rotation[1], rotation[2], rotation[3]);
        double length = Math.Sqrt(x * x + y * y + z * z + w * w);
        // The matrix below is a pure rotation only for a unit quaternion. One of all zeros is left
        // alone and comes out as no rotation.
        if (length > 1e-12)
            (x, y, z, w) = (x / length, y / length, z / length, w / length);
        // Scale acts first, then rotation, then translation, so each column carries its own axis's
        // scale. A quarter turn about z sends x to y: m00 is 0 and m10 is scale[0].
        return new(
            (1 - 2 * (y * y + z * z)) * scale[0], 2 * (x * y - z * w) * scale[1], 2 * (x * z + y * w) * scale[2], position[0],
            2 * (x * y + z * w) * scale[0], (1 - 2 * (x * x + z * z)) * scale[1], 2 * (y * z - x * w) * scale[2], position[1],
            2 * (x * z - y * w) * scale[0], 2 * (y * z + x * w) * scale[1], (1 - 2 * (x * x + y * y)) * scale[2], position[2]);
    }

    /// <summary>For each node, the way into the root's space. The root's own transform is left out.</summary>
    public static QE_ModelAffine[] NodeToRoot(QE_ModelData model)
    {
        var toRoot = new QE_ModelAffine[model.nodes.Count];
        for (int i = 0; i < toRoot.Length; i++)
        {
            var node = model.nodes[i];
            // Parents must come before their children in the list. The entry of a later parent
            // would still be all zeros.
            toRoot[i] = node.parent < 0 ? Identity : toRoot[node.parent] * FromNode(node);
        }
        return toRoot;
    }

    /// <summary>First <paramref name="b"/>, then <paramref name="a"/>.</summary>
    public static QE_ModelAffine operator *(in QE_ModelAffine a, in QE_ModelAffine b) => new(
        a.m00 * b.m00 + a.m01 * b.m10 + a.m02 * b.m20,
        a.m00 * b.m01 + a.m01 * b.m11 + a.m02 * b.m21,
        a.m00 * b.m02 + a.m01 * b.m12 + a.m02 * b.m22,
        a.m00 * b.m03 + a.m01 * b.m13 + a.m02 * b.m23 + a.m03,
        a.m10 * b.m00 + a.m11 * b.m10 + a.m12 * b.m20,
        a.m10 * b.m01 + a.m11 * b.m11 + a.m12 * b.m21,
        a.m10 * b.m02 + a.m11 * b.m12 + a.m12 * b.m22,
        a.m10 * b.m03 + a.m11 * b.m13 + a.m12 * b.m23 + a.m13,
        a.m20 * b.m00 + a.m21 * b.m10 + a.m22 * b.m20,
        a.m20 * b.m01 + a.m21 * b.m11 + a.m22 * b.m21,
        a.m20 * b.m02 + a.m21 * b.m12 + a.m22 * b.m22,
        a.m20 * b.m03 + a.m21 * b.m13 + a.m22 * b.m23 + a.m23);

    /// <summary>
    /// The offset counts floats, not points: point 5 starts at 15. The caller owns the result
    /// array, which needs room for three values and can be reused.
    /// </summary>
    public void TransformPoint(float[] source, int at, double[] result)
    {
        (double x, double y, double z) = (source[at], source[at + 1], source[at + 2]);
        result[0] = m00 * x + m01 * y + m02 * z + m03;
        result[1] = m10 * x + m11 * y + m12 * z + m13;
        result[2] = m20 * x + m21 * y + m22 * z + m23;
    }
}
