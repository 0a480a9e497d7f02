namespace Velmora.ModelTxt;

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
            if (code == 0) HighWater++;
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
            if (vertex >= 0) Touch(vertex);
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
        readonly Dictionary<Edge, int> opposite = [];
        int last = -1;

        /// <summary>Told the index of a value, its component and its prediction. The value must be in place when this returns.</summary>
        public delegate void Coder(int at, int component, long predicted);

        public long[] Values => values;

        public void Walk(int[] corners, Coder code)
        {
            opposite.EnsureCapacity(Math.Min(corners.Length, 3 * known.Length));
            for (int first = 0; first + 2 < corners.Length; first += 3)
            {
                (int a, int b, int c) = (corners[first], corners[first + 1], corners[first + 2]);
                if (!known[a]) Code(a, b, c, code);
                if (!known[b]) Code(b, c, a, code);
                if (!known[c]) Code(c, a, b, code);
                if (a == b || b == c || c == a) continue;
                opposite[new Edge(a, b)] = c;
                opposite[new Edge(b, c)] = a;
                opposite[new Edge(c, a)] = b;
            }
            for (int lone = 0; lone < known.Length; lone++)
            {
                if (!known[lone]) Code(lone, lone, lone, code);
            }
        }

        void Code(int element, int next, int previous, Coder code)
        {
            int twin = byPosition == null ? -1 : lastAtPosition[byPosition.vertexPosition[element]];
            bool betweenTwo = twin < 0 && known[next] && known[previous] && next != previous;
            int across = betweenTwo && opposite.TryGetValue(new Edge(next, previous), out int found) ? found : -1;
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
            if (byPosition != null) lastAtPosition[byPosition.vertexPosition[element]] = element;
        }
    }

    readonly record struct Edge
    {
        readonly int low, high;

        public Edge(int a, int b) => (low, high) = a < b ? (a, b) : (b, a);

        // Seeded anew in each run, so that no file can be made to pile its edges into one bucket.
        public override int GetHashCode() => HashCode.Combine(low, high);
    }
}
