namespace Velmora.Device;

// What writer and reader both remember while they walk a mesh.
public static partial class QE_ModelBinary
{
    public const int RecentVertexCount = 32;

    /// <summary>Names a corner's vertex: 0 a new one, 1 to 32 one used lately, above that by its distance from the newest.</summary>
    sealed class RecentVertices
    {
        readonly int[] recent = new int[RecentVertexCount];
        int filled;

        /// <summary>How many different vertices have been seen.</summary>
        public int HighWater { get; private set; }

        public int Encode(int vertex)
        {
            int place = PlaceOf(vertex);
            int code = vertex == HighWater ? 0 : place >= 0 ? place + 1 : HighWater - vertex + RecentVertexCount;
            if (code == 0)
                HighWater++;
            Touch(vertex);
            return code;
        }

        /// <returns>Below 0 for a code that names nothing.</returns>
        public int Decode(int code)
        {
            int vertex = code switch
            {
                0 => HighWater++,
                <= RecentVertexCount => code <= filled ? recent[code - 1] : -1,
                _ => HighWater - code + RecentVertexCount,
            };
            if (vertex >= 0)
                Touch(vertex);
            return vertex;
        }

        int PlaceOf(int vertex) => recent.AsSpan(0, filled).IndexOf(vertex);

        void Touch(int vertex)
        {
            int place = PlaceOf(vertex);
            if (place < 0)
            {
                filled = Math.Min(filled + 1, RecentVertexCount);
                place = filled - 1;
            }
            Array.Copy(recent, 0, recent, 1, place);
            recent[0] = vertex;
        }
    }

    /// <summary>
    /// Walks a channel triangle by triangle and predicts each element from those already passed: best as the fourth corner of a
    /// parallelogram over the neighbouring triangle. Given a record, an element at a position met before is predicted to repeat it.
    /// </summary>
    sealed class ParallelogramTraversal(long[] values, int width, MeshRecord? byPosition = null)
    {
        readonly bool[] known = new bool[values.Length / width];
        readonly int[] lastAtPosition = NewFilled(byPosition?.positionCount ?? 0, -1);
        int last = -1;

        /// <summary>Told the index of a value, its component and its prediction. The value must be in place when this returns.</summary>
        public delegate void Coder(int at, int component, long predicted);

        public long[] Values => values;

        public void Walk(int[] corners, Coder code)
        {
            var edges = new EdgeTable(corners);
            for (int first = 0; first + 2 < corners.Length; first += 3)
            {
                (int a, int b, int c) = (corners[first], corners[first + 1], corners[first + 2]);
                if (!known[a])
                    Code(a, b, c, edges, code);
                if (!known[b])
                    Code(b, c, a, edges, code);
                if (!known[c])
                    Code(c, a, b, edges, code);
                if (a == b || b == c || c == a)
                    continue;
                edges.Add(a, b, first + 2);
                edges.Add(b, c, first);
                edges.Add(c, a, first + 1);
            }
            for (int lone = 0; lone < known.Length; lone++)
            {
                if (!known[lone])
                    Code(lone, lone, lone, edges, code);
            }
        }

        void Code(int element, int next, int previous, EdgeTable edges, Coder code)
        {
            int twin = byPosition == null ? -1 : lastAtPosition[byPosition.vertexPosition[element]];
            bool betweenTwo = twin < 0 && known[next] && known[previous] && next != previous;
            int across = betweenTwo ? edges.Opposite(next, previous) : -1;
            int nearest = twin >= 0 ? twin : known[next] ? next : known[previous] ? previous : last;
            for (int component = 0; component < width; component++)
            {
                long predicted;
                if (betweenTwo)
                {
                    long sum = values[next * width + component] + values[previous * width + component];
                    predicted = across >= 0 ? sum - values[across * width + component] : sum >> 1;
                }
                else
                {
                    predicted = nearest >= 0 ? values[nearest * width + component] : 0;
                }
                code(element * width + component, component, predicted);
            }
            known[element] = true;
            last = element;
            if (byPosition != null)
                lastAtPosition[byPosition.vertexPosition[element]] = element;
        }
    }

    /// <summary>The edges of the triangles passed so far, in a hash table whose entries are the corners that lie opposite them.</summary>
    sealed class EdgeTable(int[] corners)
    {
        // Drawn anew in each run, so that no file can be made to pile its edges into one bucket.
        static readonly ulong Mixer = (ulong)Random.Shared.NextInt64() * 2 + 1;

        readonly int[] newest = NewFilled(corners.Length / 2 + 1, -1);
        readonly int[] older = new int[corners.Length];

        public void Add(int a, int b, int oppositeCorner)
        {
            ref int bucket = ref BucketOf(a, b);
            older[oppositeCorner] = bucket;
            bucket = oppositeCorner;
        }

        /// <summary>The third element of the latest triangle with this edge; -1 when there is none.</summary>
        public int Opposite(int a, int b)
        {
            for (int corner = BucketOf(a, b); corner >= 0; corner = older[corner])
            {
                int first = corner - corner % 3;
                (int p, int q) = (corners[first + (corner + 1) % 3], corners[first + (corner + 2) % 3]);
                if ((p == a && q == b) || (p == b && q == a))
                    return corners[corner];
            }
            return -1;
        }

        ref int BucketOf(int a, int b)
        {
            ulong edge = a < b ? (ulong)a << 32 | (uint)b : (ulong)b << 32 | (uint)a;
            return ref newest[(edge * Mixer >> 32) * (ulong)newest.Length >> 32];
        }
    }
}
