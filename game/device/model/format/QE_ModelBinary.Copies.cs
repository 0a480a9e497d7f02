/*
 * Stores a mesh as a reference to an earlier one of the same shape, an affine transform and the
 * differences that remain. TryWriteCopy asks BestSource for the candidate whose transformed
 * positions lie nearest, then writes the reference, the materials, the transform and the
 * residuals; ReadCopy takes them in the same order, repeats the predictions and adds the
 * residuals. The reference counts backwards from the end of the MeshLibrary, so writer and reader
 * must have added the same meshes in the same order. Both sides predict from stored integers and
 * the stored float transform, never from the original floats, or the sums would not come out
 * equal.
 */
namespace Velmora.Device;

// Screws, feet and keys repeat. A mesh with the triangles of an earlier one is stored as that mesh, a transform, and what is left over.
public static partial class QE_ModelBinary
{
    public const int MaxCopyCandidates = 4;
    /// <summary>
    /// Three rows of four: the linear part of a row comes first, its translation last.
    /// </summary>
    public const int AffineSize = 12;

    // A real copy brings less than one corner or vertex for each byte that it takes; one of bare, flat-shaded faces brings four.
    const int MaxCopiedPerByte = 4;

    /// <summary>Every mesh so far in a blob, copies included.</summary>
    sealed class MeshLibrary
    {
        readonly List<MeshRecord> records = [];
        /// <summary>
        /// Maps a shape key to the indices of its records, oldest first. Different shapes can share
        /// a hash, so a hit still has to pass SameShape.
        /// </summary>
        readonly Dictionary<(int, int, int, uint), List<int>> byShape = [];

        public int Count => records.Count;

        public MeshRecord this[int index] => records[index];

        public void Add(MeshRecord record)
        {
            var key = ShapeKey(record);
            if (!byShape.TryGetValue(key, out var alike))
                byShape[key] = alike = [];
            alike.Add(Count);
            records.Add(record);
        }

        /// <summary>The newest few meshes of the same shape, each with how far back it lies.</summary>
        public IEnumerable<(MeshRecord source, int back)> Candidates(MeshRecord record) =>
            Enumerable.Reverse(byShape.GetValueOrDefault(ShapeKey(record)) ?? [])
                .Where(index => SameShape(record, records[index]))
                .Select(index => (records[index], Count - index))
                .Take(MaxCopyCandidates);

        static (int, int, int, uint) ShapeKey(MeshRecord record)
        {
            // An FNV-style hash over whole ints that wraps on overflow. It only narrows the search
            // and is not written out.
            uint hash = 2166136261;
            foreach (int word in record.corners)
                hash = (hash ^ (uint)word) * 16777619;
            foreach (int word in record.vertexPosition)
                hash = (hash ^ (uint)word) * 16777619;
            return (record.count, record.positionCount, record.corners.Length, hash);
        }
    }

    /// <summary>
    /// Positions, normals, UVs and colours are left out, since a copy stores their differences.
    /// Equal flags matter because the copy takes its set of channels from the source.
    /// </summary>
    static bool SameShape(MeshRecord a, MeshRecord b) =>
        (a.flags, a.count, a.unused, a.positionCount) == (b.flags, b.count, b.unused, b.positionCount)
        && a.submeshLengths.SequenceEqual(b.submeshLengths)
        && a.corners.SequenceEqual(b.corners)
        && a.vertexPosition.SequenceEqual(b.vertexPosition);

    /// <summary>A copy pays nothing for its triangles. Without this rule a small file could ask for any amount of memory.</summary>
    static bool MayBeCopied(MeshRecord record)
    {
        // Each residual takes at least one byte as a varint, so their number is a lower bound on
        // what the copy costs in the file.
        long residuals = record.positions.LongLength + (record.normals?.Length ?? 0)
            + (record.uv0?.Length ?? 0) + (record.uv1?.Length ?? 0) + (record.colors?.Length ?? 0);
        // With 24 position values and no other channel, the limit is 4 * (24 + 48) = 288 corners
        // and vertices together.
        return (long)record.corners.Length + record.count <= MaxCopiedPerByte * (residuals + AffineSize * sizeof(float));
    }

    /// <summary>
    /// Returns null when the mesh may not be a copy or no candidate fits, and the caller then has
    /// to store it some other way. The part needs as many submeshes as the record has
    /// submeshLengths, because ReadCopy takes that number from the source.
    /// </summary>
    static Writer[]? TryWriteCopy(MeshLibrary library, MeshRecord record, QE_ModelPart part)
    {
        if (!MayBeCopied(record) || BestSource(library, record) is not var (back, affine, predicted))
            return null;
        var source = library[library.Count - back];
        var streams = BeginMesh(record, ModeCopy);
        var structure = streams[StreamStructure];
        structure.Var(back);
        foreach (var submesh in part.submeshes)
            structure.Var(submesh.materialIndex);
        structure.Floats(affine, AffineSize);
        // The prediction is the one BestSource made with this same transform. UVs and colours are
        // predicted as the source's own values, so an exact repeat leaves only zeros, one byte
        // each.
        WriteResidual(streams, PositionStreams, record.positions, predicted);
        WriteResidual(streams, NormalStreams, record.normals, PredictNormals(source, affine, record.normalBits));
        WriteResidual(streams, Uv0Streams, record.uv0, source.uv0);
        WriteResidual(streams, Uv1Streams, record.uv1, source.uv1);
        WriteResidual(streams, ColorStreams, record.colors, source.colors);
        return streams;
    }

    /// <summary>
    /// Picks the candidate with the smallest sum of absolute position differences, a cheap measure
    /// of how many bytes the residuals will take. Normals and UVs have no say. Candidates come
    /// newest first and a tie keeps the earlier find, so the nearer mesh wins. Null means that
    /// there was no candidate, or that each one failed the fit or left the grid.
    /// </summary>
    static (int back, float[] affine, long[] predicted)? BestSource(MeshLibrary library, MeshRecord record)
    {
        (int, float[], long[])? best = null;
        long bestCost = long.MaxValue;
        foreach ((var source, int back) in library.Candidates(record))
        {
            if (FitAffine(source, record) is not { } affine || PredictPositions(source, affine, record.step) is not { } predicted)
                continue;
            long cost = 0;
            // The sum stops as soon as it reaches the best so far, since it can only grow.
            for (int i = 0; i < predicted.Length && cost < bestCost; i++)
                cost += Math.Abs(record.positions[i] - predicted[i]);
            if (cost >= bestCost)
                continue;
            bestCost = cost;
            best = (back, affine, predicted);
        }
        return best;
    }

    /// <returns>The material index of each submesh.</returns>
    static int[] ReadCopy(Reader[] streams, MeshLibrary library, MeshRecord record, int materialCount)
    {
        var structure = streams[StreamStructure];
        int back = structure.Var();
        // 1 is the newest mesh and library.Count the oldest; 0 would index one past the end.
        if (back < 1 || back > library.Count)
            throw Bad("mesh copy points nowhere.");
        var source = library[library.Count - back];
        // ReadResidual decides by the source's arrays whether a channel is present, so other flags
        // here would give a record whose channels contradict them.
        if (source.flags != record.flags)
            throw Bad("copy has other channels than its source.");
        // The record has no arrays yet, but it will get the sizes of the source's, so testing the
        // source gives the same answer. This happens before the large allocations.
        if (!MayBeCopied(source))
            throw Bad("copy of far more corners than positions.");
        int[] materials = ReadMaterialIndices(structure, source.submeshLengths.Length, materialCount);
        float[] affine = structure.Floats(AffineSize);

        (record.count, record.unused, record.positionCount) = (source.count, source.unused, source.positionCount);
        (record.corners, record.submeshLengths, record.vertexPosition) = (source.corners, source.submeshLengths, source.vertexPosition);
        // By now the record shares the source's corners, submeshLengths and vertexPosition arrays,
        // so changing them in place would change both meshes. Its step must already be set. A
        // transform with NaN or huge entries ends here, because PredictPositions returns null for
        // it.
        long[] predicted = PredictPositions(source, affine, record.step) ?? throw Bad("copy leaves the quantisation grid.");
        record.positions = ReadResidual(streams, PositionStreams, predicted)!;
        record.normals = ReadResidual(streams, NormalStreams, PredictNormals(source, affine, record.normalBits));
        record.uv0 = ReadResidual(streams, Uv0Streams, source.uv0);
        record.uv1 = ReadResidual(streams, Uv1Streams, source.uv1);
        record.colors = ReadResidual(streams, ColorStreams, source.colors);
        return materials;
    }

    /// <summary>
    /// Value i goes to stream i modulo the number of streams, which keeps the components apart:
    /// with three streams, value 7 goes to the second.
    /// </summary>
    static void WriteResidual<T>(Writer[] streams, int[] streamOf, T[]? actual, T[]? predicted) where T : IBinaryInteger<T>
    {
        if (actual == null || predicted == null)
            return;
        // In a narrow type the difference wraps, and the reader's addition wraps it back: for
        // bytes 2 - 250 gives 8, and 250 + 8 gives 2. Positions stay within 2^27 either way, so
        // their differences of at most 2^28 fit the range of Zig.
        for (int i = 0; i < actual.Length; i++)
            streams[streamOf[i % streamOf.Length]].Zig(long.CreateTruncating(actual[i] - predicted[i]));
    }

    /// <summary>
    /// A null prediction means that the source lacks the channel; nothing is read and the result is
    /// null too.
    /// </summary>
    static T[]? ReadResidual<T>(Reader[] streams, int[] streamOf, T[]? predicted) where T : IBinaryInteger<T>
    {
        if (predicted == null)
            return null;
        var actual = new T[predicted.Length];
        for (int i = 0; i < actual.Length; i++)
            actual[i] = predicted[i] + T.CreateTruncating(streams[streamOf[i % streamOf.Length]].Zig());
        return actual;
    }

    /// <summary>The 3 x 4 transform, row by row, that takes the source's positions nearest to the target's, by least squares.</summary>
    static float[]? FitAffine(MeshRecord source, MeshRecord target)
    {
        // These are the normal equations: matrix sums the products of each source point with
        // itself, rhs those of source and target point. Points are paired by index, which is why
        // both meshes need the same shape.
        double[,] matrix = new double[4, 4];
        double[,] rhs = new double[4, 3];
        // The fixed 1 in fourth place lets the fit find a translation.
        double[] point = [0, 0, 0, 1];
        for (int at = 0; at < source.positions.Length; at += 3)
        {
            for (int axis = 0; axis < 3; axis++)
                point[axis] = (double)source.step * source.positions[at + axis];
            for (int j = 0; j < 4; j++)
            {
                for (int k = 0; k < 4; k++)
                    matrix[j, k] += point[j] * point[k];
                for (int k = 0; k < 3; k++)
                    rhs[j, k] += point[j] * target.positions[at + k] * target.step;
            }
        }

        // A flat mesh leaves one direction open; a trace of damping closes it.
        double damping = (matrix[0, 0] + matrix[1, 1] + matrix[2, 2] + matrix[3, 3]) * 1e-12 + 1e-30;
        // With no points the trace is zero, and 1e-30 alone keeps the pivots above the limit in
        // Solve; the transform then comes out as all zeros.
        for (int j = 0; j < 4; j++)
            matrix[j, j] += damping;
        if (!Solve(matrix, rhs))
            return null;

        // Solve leaves one column per target axis, so this transposes into rows: entry 7 is rhs[3,
        // 1], the translation in y. The cast comes before the prediction, so the writer predicts
        // with the very floats that the reader will get.
        float[] affine = [.. Enumerable.Range(0, AffineSize).Select(i => (float)rhs[i % 4, i / 4])];
        return affine.All(float.IsFinite) ? affine : null;
    }

    /// <summary>Gauss-Jordan elimination; the solution replaces <paramref name="rhs"/>.</summary>
    static bool Solve(double[,] matrix, double[,] rhs)
    {
        for (int column = 0; column < 4; column++)
        {
            // Taking the largest entry left in the column keeps the factors small and the rounding
            // errors with them.
            int pivot = Enumerable.Range(column, 4 - column).MaxBy(row => Math.Abs(matrix[row, column]));
            if (Math.Abs(matrix[pivot, column]) < 1e-300)
                return false;
            SwapRows(matrix, column, pivot);
            SwapRows(rhs, column, pivot);
            for (int row = 0; row < 4; row++)
            {
                double factor = matrix[row, column] / matrix[column, column];
                if (row == column || factor == 0)
                    continue;
                // Columns to the left are already zero in the pivot row, so they need no work.
                for (int k = column; k < 4; k++)
                    matrix[row, k] -= factor * matrix[column, k];
                for (int k = 0; k < 3; k++)
                    rhs[row, k] -= factor * rhs[column, k];
            }
        }
        // Only the diagonal is left now, so each unknown needs one division.
        for (int row = 0; row < 4; row++)
        {
            for (int k = 0; k < 3; k++)
                rhs[row, k] /= matrix[row, row];
        }
        return true;
    }

    static void SwapRows(double[,] rows, int a, int b)
    {
        for (int k = 0; k < rows.GetLength(1); k++)
            (rows[a, k], rows[b, k]) = (rows[b, k], rows[a, k]);
    }

    /// <summary>
    /// Carries the source's grid positions through the transform and onto the target's grid. With a
    /// source step of 0.5, position 6 is x = 3; moved by 1 and divided by a target step of 0.25 it
    /// becomes 16. Null if a coordinate is NaN or off the grid.
    /// </summary>
    static long[]? PredictPositions(MeshRecord source, float[] affine, float targetStep)
    {
        long[] predicted = new long[source.positions.Length];
        double step = source.step;
        for (int at = 0; at < predicted.Length; at += 3)
        {
            (double x, double y, double z) = (step * source.positions[at], step * source.positions[at + 1], step * source.positions[at + 2]);
            for (int axis = 0; axis < 3; axis++)
            {
                ReadOnlySpan<float> row = affine.AsSpan(4 * axis, 4);
                double steps = Round((x * row[0] + y * row[1] + z * row[2] + row[3]) / targetStep);
                if (!IsOnGrid(steps))
                    return null;
                predicted[at + axis] = (long)steps;
            }
        }
        return predicted;
    }

    /// <summary>The source's normals carried through the transform by its cofactors, and turned round when it mirrors.</summary>
    static int[]? PredictNormals(MeshRecord source, float[] affine, int bits)
    {
        // Without normals in the source there is nothing to predict, and the residual methods then
        // skip the channel.
        if (source.normals == null)
            return null;
        (double m00, double m01, double m02) = (affine[0], affine[1], affine[2]);
        (double m10, double m11, double m12) = (affine[4], affine[5], affine[6]);
        (double m20, double m21, double m22) = (affine[8], affine[9], affine[10]);
        (double c00, double c01, double c02) = (m11 * m22 - m12 * m21, m12 * m20 - m10 * m22, m10 * m21 - m11 * m20);
        (double c10, double c11, double c12) = (m02 * m21 - m01 * m22, m00 * m22 - m02 * m20, m01 * m20 - m00 * m21);
        (double c20, double c21, double c22) = (m01 * m12 - m02 * m11, m02 * m10 - m00 * m12, m00 * m11 - m01 * m10);
        // This is the determinant, negative for a mirroring transform. Cofactors equal the inverse
        // transpose times the determinant, so they keep normals upright under uneven scaling and
        // need no division, even for a flattened mesh; the sign removes the flip that a negative
        // determinant brings.
        double sign = m02 * c02 + (m00 * c00 + m01 * c01) < 0 ? -1 : 1;

        int[] predicted = new int[source.normals.Length];
        for (int at = 0; at < predicted.Length; at += 2)
        {
            // The same bits decode the source and encode the prediction, so they must be the width
            // that the source's normals were stored with. The length of the turned vector doesn't
            // matter, as EncodeOctahedral divides it out.
            var n = DecodeOctahedral(source.normals[at], source.normals[at + 1], bits);
            (predicted[at], predicted[at + 1]) = EncodeOctahedral(
                (float)(sign * (c00 * n.X + c01 * n.Y + c02 * n.Z)),
                (float)(sign * (c10 * n.X + c11 * n.Y + c12 * n.Z)),
                (float)(sign * (c20 * n.X + c21 * n.Y + c22 * n.Z)),
                bits);
        }
        return predicted;
    }
}
