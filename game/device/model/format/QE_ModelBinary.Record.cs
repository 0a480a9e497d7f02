/*
 * Converts a part with float channels into a record of integers, and a record back into a part.
 * Prepare picks the channels, flattens and checks the indices, renumbers the vertices, welds equal
 * grid points, brings the channels into the new order and, unless the vertex count must be kept,
 * merges vertices that became identical. ToPart expands positions per vertex, scales back to
 * floats and cuts the corners into submeshes. It does not restore the old numbering, so a model
 * that was written and read can have its vertices in another order and number.
 */
namespace Velmora.Device;

// A mesh as integers on a grid: made from a part for writing, turned into a part after reading.
public static partial class QE_ModelBinary
{
    /// <summary>
    /// Vertices are numbered in the order of their first use by a corner, positions in that of their first use by a vertex.
    /// </summary>
    sealed class MeshRecord
    {
        /// <summary>
        /// Tells which optional channels are present; those without a flag stay null.
        /// </summary>
        public int flags;
        public float step;
        public int normalBits;
        public int count;

        /// <summary>Vertices at the end that no triangle uses.</summary>
        public int unused;

        /// <summary>
        /// Distinct grid points, at most count, since several vertices may share one.
        /// </summary>
        public int positionCount;
        /// <summary>
        /// A vertex number for each corner, with all submeshes joined; submeshLengths tells where
        /// to cut.
        /// </summary>
        public int[] corners = [];
        public int[] submeshLengths = [];
        public int[] vertexPosition = [];
        /// <summary>
        /// Three coordinates per position, not per vertex, in units of step.
        /// </summary>
        public long[] positions = [];
        /// <summary>
        /// Two octahedral codes per vertex.
        /// </summary>
        public int[]? normals;
        /// <summary>
        /// Two values per vertex in each UV channel and four in colors, as long because
        /// ParallelogramTraversal works on long arrays.
        /// </summary>
        public long[]? uv0, uv1, colors;
    }

    /// <summary>Compares vertices of one record, given by index, in every channel.</summary>
    sealed class SameVertex(MeshRecord record) : IEqualityComparer<int>
    {
        public bool Equals(int a, int b) =>
            record.vertexPosition[a] == record.vertexPosition[b]
            && Same(record.normals, 2, a, b) && Same(record.uv0, 2, a, b) && Same(record.uv1, 2, a, b) && Same(record.colors, 4, a, b);

        /// <summary>
        /// Equal vertices have equal positions, so hashing the position alone is enough. Vertices
        /// that differ only in another channel collide and are told apart by Equals.
        /// </summary>
        public int GetHashCode(int vertex) => record.vertexPosition[vertex];

        /// <summary>
        /// A missing channel cannot tell vertices apart, so it counts as equal.
        /// </summary>
        static bool Same<T>(T[]? channel, int width, int a, int b) where T : IEquatable<T> =>
            channel == null || channel.AsSpan(a * width, width).SequenceEqual(channel.AsSpan(b * width, width));
    }

    static MeshRecord Prepare(QE_ModelPart part, QE_ModelData model, QE_ModelQuantize quantize, float step, int normalBits, float uvStep)
    {
        var record = new MeshRecord { step = step, normalBits = normalBits, flags = ChannelsOf(part, model, quantize) };
        GatherCorners(record, part, model);
        // Every channel below is gathered through this order, so entry i belongs to new vertex i
        // in all of them.
        var order = Renumber(record, part.VertexCount, quantize.preserveVertexCount);
        Weld(record, Quantize(order, part.vertices ?? [], 3, step));
        if (Has(record.flags, HasNormals))
            record.normals = EncodeNormals(order, part.normals!, normalBits);
        if (Has(record.flags, HasUv0))
            record.uv0 = Quantize(order, part.uv0!, 2, uvStep);
        if (Has(record.flags, HasUv1))
            record.uv1 = Quantize(order, part.uv1!, 2, uvStep);
        if (Has(record.flags, HasColors))
            record.colors = [.. Compact(part.colors, 4, order)!.Select(value => (long)value)];
        // Comes last because vertices are compared by their integer values in all channels: two
        // that differed as floats may be the same by now.
        if (!quantize.preserveVertexCount)
            MergeIdenticalVertices(record);
        return record;
    }

    /// <summary>
    /// A channel is kept only if the settings want it and its length fits; otherwise it is dropped
    /// without an error. For 100 vertices that means 300 normal values, 200 per UV channel and 400
    /// colour values.
    /// </summary>
    static int ChannelsOf(QE_ModelPart part, QE_ModelData model, QE_ModelQuantize quantize)
    {
        int count = part.VertexCount;
        // Material indices are not validated until GatherCorners, so one outside the table yields
        // null here and counts as untextured.
        bool textured = part.submeshes.Any(submesh => model.materials.ElementAtOrDefault(submesh.materialIndex) is { hasTexture: true });
        bool wantsUvs = count > 0 && (textured || !quantize.dropUvWithoutTexture);
        return FlagIf(quantize.keepNormals && count > 0 && part.normals?.Length == 3 * count, HasNormals)
            | FlagIf(quantize.keepUv0 && wantsUvs && part.uv0?.Length == 2 * count, HasUv0)
            | FlagIf(quantize.keepUv1 && wantsUvs && part.uv1?.Length == 2 * count, HasUv1)
            | FlagIf(quantize.keepColors && part.colors?.Length == 4 * count, HasColors);
    }

    /// <summary>
    /// Checks everything before copying, since Renumber uses the corners as array indices.
    /// </summary>
    static void GatherCorners(MeshRecord record, QE_ModelPart part, QE_ModelData model)
    {
        foreach (var submesh in part.submeshes)
        {
            ValidateMaterialIndex(submesh, model);
            if (submesh.indices.Length % 3 != 0)
                throw Unwritable("submesh is not triangles.");
            foreach (int index in submesh.indices)
            {
                // The cast makes a negative index huge, so one comparison rejects both ends.
                if ((uint)index >= part.VertexCount)
                    throw Unwritable($"index {index} outside {part.VertexCount} vertices.");
            }
        }
        record.submeshLengths = [.. part.submeshes.Select(submesh => submesh.indices.Length)];
        // A new array, so that Renumber can rewrite it in place without touching the part's own
        // indices.
        record.corners = [.. part.submeshes.SelectMany(submesh => submesh.indices)];
    }

    /// <returns>The old index of each vertex.</returns>
    static List<int> Renumber(MeshRecord record, int vertexCount, bool keepUnused)
    {
        // Corners 7 3 7 5 become 0 1 0 2, and order becomes 7 3 5. In newNumber, -1 marks a vertex
        // no corner has used yet.
        var order = new List<int>(vertexCount);
        int[] newNumber = NewFilled(vertexCount, -1);
        foreach (ref int corner in record.corners.AsSpan())
        {
            if (newNumber[corner] < 0)
            {
                newNumber[corner] = order.Count;
                order.Add(corner);
            }
            corner = newNumber[corner];
        }
        int used = order.Count;
        // Unused vertices go to the end in their old order, so a single count describes them. If
        // they are not kept, they are missing from order and thus from every channel.
        if (keepUnused)
            order.AddRange(Enumerable.Range(0, vertexCount).Where(old => newNumber[old] < 0));
        record.count = order.Count;
        record.unused = order.Count - used;
        return order;
    }

    /// <summary>
    /// Expects three coordinates per vertex in the new order and gives equal grid points one
    /// number. Points A B A C give vertexPosition 0 1 0 2 and a table of A B C.
    /// </summary>
    static void Weld(MeshRecord record, long[] coordinates)
    {
        var indexOf = new Dictionary<(long, long, long), int>();
        var positions = new List<long>();
        record.vertexPosition = new int[record.count];
        for (int vertex = 0; vertex < record.count; vertex++)
        {
            ReadOnlySpan<long> point = coordinates.AsSpan(3 * vertex, 3);
            var key = (point[0], point[1], point[2]);
            // The count is taken before the insertion, so a new point gets the next free number. A
            // known point keeps its first number and adds nothing to the table.
            if (indexOf.TryAdd(key, indexOf.Count))
                positions.AddRange(point);
            record.vertexPosition[vertex] = indexOf[key];
        }
        record.positions = [.. positions];
        record.positionCount = indexOf.Count;
    }

    static int[] EncodeNormals(List<int> order, float[] normals, int bits)
    {
        int[] coded = new int[2 * order.Count];
        for (int vertex = 0; vertex < order.Count; vertex++)
        {
            // Reads at the old index and writes at the new one.
            int at = 3 * order[vertex];
            (coded[2 * vertex], coded[2 * vertex + 1]) = EncodeOctahedral(normals[at], normals[at + 1], normals[at + 2], bits);
        }
        return coded;
    }

    static void MergeIdenticalVertices(MeshRecord record)
    {
        // The keys are vertex numbers, but the comparer looks into the record's arrays, so those
        // must stay unchanged as long as this dictionary is in use.
        var numberOf = new Dictionary<int, int>(new SameVertex(record));
        var kept = new List<int>();
        for (int vertex = 0; vertex < record.count; vertex++)
        {
            if (numberOf.TryAdd(vertex, kept.Count))
                kept.Add(vertex);
        }
        if (kept.Count == record.count)
            return;

        // Must precede the replacement of vertexPosition, from which the lookups take their hash.
        // A merged vertex finds the number of the equal one that was kept.
        record.corners = Array.ConvertAll(record.corners, vertex => numberOf[vertex]);
        record.vertexPosition = Compact(record.vertexPosition, 1, kept)!;
        record.normals = Compact(record.normals, 2, kept);
        record.uv0 = Compact(record.uv0, 2, kept);
        record.uv1 = Compact(record.uv1, 2, kept);
        record.colors = Compact(record.colors, 4, kept);
        // Only count changes. The first vertex at each position is always kept, so positionCount
        // still holds, and unused is 0 because this runs only when unused vertices were dropped.
        record.count = kept.Count;
    }

    /// <summary>The elements of a channel that <paramref name="picks"/> names, in that order.</summary>
    static T[]? Compact<T>(T[]? channel, int width, IReadOnlyList<int> picks)
    {
        if (channel == null)
            return null;
        // With a width of 3, pick 2 copies elements 6 to 8. A pick may occur repeatedly, which is
        // how ToPart gives several vertices the same position.
        var picked = new T[picks.Count * width];
        for (int i = 0; i < picks.Count; i++)
            channel.AsSpan(picks[i] * width, width).CopyTo(picked.AsSpan(i * width));
        return picked;
    }

    static QE_ModelPart ToPart(MeshRecord record, int[] materials, float uvStep)
    {
        var part = new QE_ModelPart
        {
            vertices = Compact(Scale(record.positions, record.step), 3, record.vertexPosition),
            normals = record.normals == null ? null : DecodeNormals(record.normals, record.normalBits),
            uv0 = record.uv0 == null ? null : Scale(record.uv0, uvStep),
            uv1 = record.uv1 == null ? null : Scale(record.uv1, uvStep),
            colors = record.colors == null ? null : Array.ConvertAll(record.colors, ColourByte),
        };
        // Submeshes lie one after another in corners: lengths 6 and 3 give the ranges 0..6 and
        // 6..9, each copied into an array of its own.
        int start = 0;
        for (int i = 0; i < materials.Length; i++)
        {
            int end = start + record.submeshLengths[i];
            part.submeshes.Add(new QE_ModelSubmesh { materialIndex = materials[i], indices = record.corners[start..end] });
            start = end;
        }
        return part;
    }

    static float[] DecodeNormals(int[] coded, int bits)
    {
        // Two codes per vertex turn into three floats.
        float[] normals = new float[coded.Length / 2 * 3];
        for (int vertex = 0; 2 * vertex < coded.Length; vertex++)
            DecodeOctahedral(coded[2 * vertex], coded[2 * vertex + 1], bits).CopyTo(normals, 3 * vertex);
        return normals;
    }

    /// <summary>
    /// A colour is a prediction plus a stored difference, so a bad blob can lead outside a byte; it
    /// is refused instead of wrapping around.
    /// </summary>
    static byte ColourByte(long value) => value is >= 0 and <= 255 ? (byte)value : throw Bad("vertex colour outside 0..255.");
}
