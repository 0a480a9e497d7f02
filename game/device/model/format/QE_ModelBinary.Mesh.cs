/*
 * Stores a mesh as differences spread over several streams and rebuilds it from them. WriteMesh
 * encodes a prepared record plainly and, if allowed, as a copy of a mesh in the library, then
 * appends one of the two; ReadMesh reads flags, step and mode and hands over to ReadPlain or
 * ReadCopy. Writer and reader run the same predictors over the same integers, so a step on one
 * side needs its twin on the other, in the same order. Corners come first, then vertex positions,
 * coordinates, normals and attributes, because later predictions use earlier data.
 */
namespace Velmora.Device;

// One mesh in the streams. Each value is stored as its difference from what the values before it predict.
public static partial class QE_ModelBinary
{
    /// <summary>
    /// Written to the structure stream ahead of each UV or colour channel, so the numbers are part
    /// of the format. DecodeAttribute takes PredictByPosition as the highest valid one.
    /// </summary>
    const int PredictPlainly = 0, PredictByPosition = 1;

    static void WriteMesh(
        Writer[] streams, MeshLibrary library, QE_ModelPart part, QE_ModelData model, QE_ModelQuantize quantize,
        float step, int normalBits, float uvStep)
    {
        var record = Prepare(part, model, quantize, step, normalBits, uvStep);
        var plain = WritePlain(record, part);
        var copy = quantize.reuseCopies ? TryWriteCopy(library, record, part) : null;
        // The copy has to be strictly shorter. A tie, or a null because no copy was tried or
        // found, leaves the plain form.
        AppendAll(streams, copy != null && TotalLength(copy) < TotalLength(plain) ? copy : plain);
        // Added only after encoding, so the mesh cannot be offered as its own source. ReadMesh
        // also adds after decoding, which keeps both libraries in step.
        library.Add(record);
    }

    static QE_ModelPart ReadMesh(Reader[] streams, MeshLibrary library, int normalBits, float uvStep, int materialCount)
    {
        var structure = streams[StreamStructure];
        var record = new MeshRecord { flags = structure.Byte(), normalBits = normalBits };
        if (record.flags > AllChannels)
            throw Bad("unknown channel flags.");
        // The step is stored per mesh, while normalBits and uvStep come from the blob's header and
        // hold for the whole model.
        record.step = structure.Float();
        int[] materials = structure.Byte() switch
        {
            ModePlain => ReadPlain(streams, record, materialCount),
            ModeCopy => ReadCopy(streams, library, record, materialCount),
            _ => throw Bad("wrong mesh mode."),
        };
        library.Add(record);
        return ToPart(record, materials, uvStep);
    }

    /// <summary>
    /// Each encoding starts in streams of its own, so WriteMesh can measure both and drop one.
    /// ReadMesh takes flags, step and mode in this order.
    /// </summary>
    static Writer[] BeginMesh(MeshRecord record, int mode)
    {
        var streams = NewStreams(256);
        streams[StreamStructure].Byte(record.flags);
        streams[StreamStructure].Float(record.step);
        streams[StreamStructure].Byte(mode);
        return streams;
    }

    static Writer[] WritePlain(MeshRecord record, QE_ModelPart part)
    {
        var streams = BeginMesh(record, ModePlain);
        WriteCounts(streams[StreamStructure], record, part);

        // Renumber and MergeIdenticalVertices leave vertices in order of first use, so a vertex
        // not seen before equals HighWater and costs code 0. Corners 0 1 2 2 1 3 become 0 0 0 1 2
        // 0: vertex 2 is the most recent, then 1 is second in the list, then 3 is new.
        var recent = new RecentVertices();
        foreach (int vertex in record.corners)
            streams[StreamIndices].Var(recent.Encode(vertex));
        WriteVertexPositions(streams[StreamVertexPositions], record);

        int[] positionCorners = PositionCorners(record.corners, record.vertexPosition);
        EncodeParallelogram(streams, PositionStreams, new(record.positions, 3), positionCorners);
        // Predicted from the positions, hence coded after them. The remainder at % 2 picks the
        // stream for the first or second code of a vertex.
        if (record.normals is { } normals)
            NormalPrediction(record, positionCorners, (at, predicted) => streams[NormalStreams[at % 2]].Zig(normals[at] - predicted));
        EncodeAttribute(streams, Uv0Streams, record, record.uv0);
        EncodeAttribute(streams, Uv1Streams, record, record.uv1);
        EncodeAttribute(streams, ColorStreams, record, record.colors);
        return streams;
    }

    /// <returns>The material index of each submesh.</returns>
    static int[] ReadPlain(Reader[] streams, MeshRecord record, int materialCount)
    {
        int[] materials = ReadCounts(streams[StreamStructure], record, materialCount);
        ReadCorners(streams[StreamIndices], record);
        ReadVertexPositions(streams[StreamVertexPositions], record);

        int[] positionCorners = PositionCorners(record.corners, record.vertexPosition);
        record.positions = new long[3 * record.positionCount];
        DecodeParallelogram(streams, PositionStreams, new(record.positions, 3), positionCorners);
        if (Has(record.flags, HasNormals))
        {
            // The local and the record share one array: NormalPrediction reads record.normals[at]
            // right after the callback has filled it.
            int[] normals = record.normals = new int[2 * record.count];
            NormalPrediction(record, positionCorners, (at, predicted) => normals[at] = predicted + streams[NormalStreams[at % 2]].Zig());
        }
        // Flags alone decide which channels follow, since an absent one leaves no mode byte
        // behind.
        if (Has(record.flags, HasUv0))
            record.uv0 = DecodeAttribute(streams, Uv0Streams, record);
        if (Has(record.flags, HasUv1))
            record.uv1 = DecodeAttribute(streams, Uv1Streams, record);
        if (Has(record.flags, HasColors))
            record.colors = DecodeAttribute(streams, ColorStreams, record);
        return materials;
    }

    static void WriteCounts(Writer structure, MeshRecord record, QE_ModelPart part)
    {
        structure.Var(record.count);
        structure.Var(record.positionCount);
        structure.Var(record.unused);
        structure.Var(part.submeshes.Count);
        foreach (var submesh in part.submeshes)
        {
            structure.Var(submesh.materialIndex);
            structure.Var(submesh.indices.Length);
        }
    }

    /// <summary>
    /// Takes the numbers in the order WriteCounts put them and fills the record's counts and
    /// submesh lengths, which size the arrays of the later steps.
    /// </summary>
    static int[] ReadCounts(Reader structure, MeshRecord record, int materialCount)
    {
        record.count = structure.Count(MaxVertexCount);
        record.positionCount = structure.Count(MaxVertexCount);
        if (record.positionCount > record.count)
            throw Bad("more positions than vertices.");
        record.unused = structure.Count(record.count);

        int submeshCount = structure.Count(MaxListCount);
        // Two numbers follow for each submesh. They are announced before the arrays are made, and
        // 2L keeps the product in long.
        structure.Expect(2L * submeshCount);
        int[] materials = new int[submeshCount];
        record.submeshLengths = new int[submeshCount];
        int total = 0;
        for (int i = 0; i < submeshCount; i++)
        {
            materials[i] = ReadMaterialIndex(structure, materialCount);
            int length = record.submeshLengths[i] = structure.Count(MaxIndexCount);
            if (length % 3 != 0)
                throw Bad("submesh is not triangles.");
            total += length;
            // Lengths that each pass the limit can exceed it together, so the sum is tested at
            // every submesh.
            if (total > MaxIndexCount)
                throw Bad("too many indices.");
        }
        return materials;
    }

    static void ReadCorners(Reader codes, MeshRecord record)
    {
        int count = record.submeshLengths.Sum();
        codes.Expect(count);
        record.corners = new int[count];
        var recent = new RecentVertices();
        foreach (ref int corner in record.corners.AsSpan())
        {
            corner = recent.Decode(codes.Var());
            // Decode gives -1 for a code that names nothing. The cast turns negatives into huge
            // numbers, so one comparison covers both ends.
            if ((uint)corner >= record.count)
                throw Bad("index outside the vertices.");
        }
        // HighWater counts the vertices introduced by code 0. With 10 vertices of which 2 are
        // unused, the corners must have introduced exactly 8.
        if (recent.HighWater != record.count - record.unused)
            throw Bad("used vertex count mismatch.");
    }

    // A vertex names its position by how far it lies behind the next new one.
    static void WriteVertexPositions(Writer codes, MeshRecord record)
    {
        // Positions are numbered by first use, so none lies beyond next and no code is negative.
        // Positions 0 1 0 2 become codes 0 0 2 0: the third vertex points two behind next, which
        // is 2 by then.
        int next = 0;
        foreach (int position in record.vertexPosition)
        {
            codes.Var(next - position);
            if (position == next)
                next++;
        }
    }

    static void ReadVertexPositions(Reader codes, MeshRecord record)
    {
        codes.Expect(record.count);
        record.vertexPosition = new int[record.count];
        int next = 0;
        foreach (ref int position in record.vertexPosition.AsSpan())
        {
            position = next - codes.Var();
            // A code larger than next gives a negative position, which the cast makes huge, so it
            // fails here as well.
            if ((uint)position >= record.positionCount)
                throw Bad("vertex points at a position outside the table.");
            if (position == next)
                next++;
        }
        // Every position must be introduced by some vertex; otherwise the table would end in
        // entries that nothing refers to.
        if (next != record.positionCount)
            throw Bad("position count mismatch.");
    }

    /// <summary>
    /// Names corners by position instead of vertex, so triangles on both sides of a UV seam share
    /// an edge and coordinates can be predicted across it.
    /// </summary>
    static int[] PositionCorners(int[] corners, int[] vertexPosition) => Array.ConvertAll(corners, vertex => vertexPosition[vertex]);

    /// <summary>
    /// Stores value minus prediction. With 4 and 6 at the ends of the shared edge and 3 across it,
    /// the prediction is 4 + 6 - 3 = 7, and a value of 8 is stored as 1.
    /// </summary>
    static void EncodeParallelogram(Writer[] streams, int[] streamOf, ParallelogramTraversal traversal, int[] corners) =>
        traversal.Walk(corners, (at, component, predicted) => streams[streamOf[component]].Zig(traversal.Values[at] - predicted));

    /// <summary>
    /// Writes each value back into the array being walked, because Walk predicts later elements
    /// from it.
    /// </summary>
    static void DecodeParallelogram(Reader[] streams, int[] streamOf, ParallelogramTraversal traversal, int[] corners) =>
        traversal.Walk(corners, (at, component, predicted) => traversal.Values[at] = predicted + streams[streamOf[component]].Zig());

    // Colours mostly agree where vertices share a position, and UVs mostly don't: both ways are tried.
    static void EncodeAttribute(Writer[] streams, int[] streamOf, MeshRecord record, long[]? values)
    {
        if (values == null)
            return;
        // Each way gets scratch streams, so the lengths can be compared before anything but the
        // mode byte reaches the real ones.
        Writer[] plain = NewStreams(256), byPosition = NewStreams(256);
        EncodeParallelogram(plain, streamOf, new(values, streamOf.Length), record.corners);
        EncodeParallelogram(byPosition, streamOf, new(values, streamOf.Length, record), record.corners);
        bool byPositionWins = TotalLength(byPosition) < TotalLength(plain);
        streams[StreamStructure].Byte(byPositionWins ? PredictByPosition : PredictPlainly);
        AppendAll(streams, byPositionWins ? byPosition : plain);
    }

    static long[] DecodeAttribute(Reader[] streams, int[] streamOf, MeshRecord record)
    {
        int mode = streams[StreamStructure].Byte();
        if (mode > PredictByPosition)
            throw Bad("wrong prediction mode.");
        streams[streamOf[0]].Expect((long)record.count * streamOf.Length);
        long[] values = new long[record.count * streamOf.Length];
        // The same choice as in EncodeAttribute: with null the traversal looks for no earlier
        // element at the same position.
        DecodeParallelogram(streams, streamOf, new(values, streamOf.Length, mode == PredictByPosition ? record : null), record.corners);
        return values;
    }

    /// <summary>Hands each entry of the record's normals, in order, to <paramref name="code"/> with its predicted value.</summary>
    static void NormalPrediction(MeshRecord record, int[] positionCorners, Action<int, int> code)
    {
        // One pair of codes per position, starting from the geometry. Both sides compute it from
        // the same grid integers, so it needs no storage.
        int[] expected = PredictWeldedNormals(record, positionCorners);
        for (int at = 0; at < 2 * record.count; at++)
        {
            // Entry 7 belongs to vertex 3, second code; the slot is that of the vertex's position.
            ref int atPosition = ref expected[2 * record.vertexPosition[at / 2] + at % 2];
            code(at, atPosition);
            // Once coded, the real normal replaces the guess, so the next vertex here is predicted
            // to repeat it. This must follow the call, which on reading supplies the value.
            atPosition = record.normals![at];
        }
    }

    /// <summary>The normal that each position would have on an entirely smooth surface.</summary>
    static int[] PredictWeldedNormals(MeshRecord record, int[] positionCorners)
    {
        long[] p = record.positions;
        long[] sums = new long[p.Length];
        for (int first = 0; first + 2 < positionCorners.Length; first += 3)
        {
            (int a, int b, int c) = (3 * positionCorners[first], 3 * positionCorners[first + 1], 3 * positionCorners[first + 2]);
            (long ux, long uy, long uz) = (p[b] - p[a], p[b + 1] - p[a + 1], p[b + 2] - p[a + 2]);
            (long vx, long vy, long vz) = (p[c] - p[a], p[c + 1] - p[a + 1], p[c + 2] - p[a + 2]);
            // Adds the cross product of two sides to all three corners. It is not normalised, so
            // larger triangles weigh more and those without area add nothing. Sides (1,0,0) and
            // (0,1,0) add (0,0,1).
            foreach (int at in (ReadOnlySpan<int>)[a, b, c])
            {
                sums[at] += uy * vz - uz * vy;
                sums[at + 1] += uz * vx - ux * vz;
                sums[at + 2] += ux * vy - uy * vx;
            }
        }

        // Subtraction binds before the shift: 8 bits give 1 << 7 = 128. Positions without a usable
        // sum keep this value for both codes.
        int[] normals = NewFilled(2 * record.positionCount, 1 << record.normalBits - 1);
        for (int i = 0; i < record.positionCount; i++)
        {
            (double x, double y, double z) = (sums[3 * i], sums[3 * i + 1], sums[3 * i + 2]);
            double length = Math.Sqrt(x * x + y * y + z * z);
            // No triangle with area touches the position, or the sums cancel out; dividing would
            // give NaN.
            if (length == 0)
                continue;
            (normals[2 * i], normals[2 * i + 1]) =
                EncodeOctahedral((float)(x / length), (float)(y / length), (float)(z / length), record.normalBits);
        }
        return normals;
    }
}
