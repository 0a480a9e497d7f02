/*
 * Sorts places by counting into flat arrays, so that the entries of one cube lie side by side and
 * starts tells where each cube begins. The constructor does all the filing, and the arrays do not
 * change afterwards. Near walks a Search, which draws candidates from Stretches and tests their
 * distance. CubesNear gives out the untested stretches, whose entries are read through the
 * indexer, PlaceOf or FourPlaces.
 */
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>Numbered things filed by their places in cubes, to find those near a point. Asking allocates nothing.</summary>
sealed class PlaceGrid
{
    const int MostBoxes = 1 << 20;

    readonly Vector3 origin;
    readonly int nx, ny, nz;
    readonly int[] starts, items;

    // Apart, so that four places can be read at once; the last are followed by room for that.
    readonly float[] xs, ys, zs;

    public PlaceGrid(List<(int Item, Vector3 Place)> things, float edge)
    {
        var box = Bounds.Empty;
        foreach (var thing in things)
            box = box.With(thing.Place);
        origin = box.IsEmpty ? default : box.Min;
        // Counted in floats, as the product could overflow an int. Each round widens the cubes by
        // half until MostBoxes suffices, so Edge may end larger than was asked.
        for (Edge = edge; Counts(box.Size).X * Counts(box.Size).Y * Counts(box.Size).Z > MostBoxes;)
            Edge *= 1.5f;
        (nx, ny, nz) = ((int)Counts(box.Size).X, (int)Counts(box.Size).Y, (int)Counts(box.Size).Z);

        // One more than there are cubes, so that starts[box + 1] is the end of the last cube too.
        starts = new int[nx * ny * nz + 1];
        foreach (var thing in things)
            Boxes += starts[BoxOf(thing.Place)]++ == 0 ? 1 : 0;
        // Running sums turn counts into ends: 2, 0, 1 and the spare 0 become 2, 2, 3, 3.
        for (int i = 1; i < starts.Length; i++)
            starts[i] += starts[i - 1];
        items = new int[things.Count];
        (xs, ys, zs) = (new float[items.Length + 3], new float[items.Length + 3], new float[items.Length + 3]);
        // Each thing goes just below its cube's mark, which thus sinks from end to start: 2, 2, 3,
        // 3 becomes 0, 2, 2, 3. Going backwards keeps the given order within a cube.
        for (int i = things.Count - 1; i >= 0; i--)
        {
            var (item, place) = things[i];
            int at = --starts[BoxOf(place)];
            (items[at], xs[at], ys[at], zs[at]) = (item, place.X, place.Y, place.Z);
        }
    }

    public float Edge { get; }

    /// <summary>How many cubes hold something.</summary>
    public int Boxes { get; }

    public long Bytes => starts.Length * 4L + items.Length * 16L;

    public int this[int entry] => items[entry];

    public Vector3 PlaceOf(int entry) => new(xs[entry], ys[entry], zs[entry]);

    /// <summary>All that lie within the reach of the point, in the order in which they were given for each cube.</summary>
    public Search Near(Vector3 point, float reach) => new(this, point, reach);

    /// <summary>The stretches of entries that fill the cubes within the reach.</summary>
    public Stretches CubesNear(Vector3 point, float reach) => new(this, point, reach);

    /// <summary>The places of four entries, of which the last may lie beyond the end.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public (Vector128<float> X, Vector128<float> Y, Vector128<float> Z) FourPlaces(int first) =>
        (Vector128.LoadUnsafe(ref xs[first]), Vector128.LoadUnsafe(ref ys[first]), Vector128.LoadUnsafe(ref zs[first]));

    /// <summary>
    /// A size of 2.5 with an edge of 1 gives 3 cubes; a size of 0 still gives one.
    /// </summary>
    Vector3 Counts(Vector3 size) => Vector3.Truncate(size / Edge) + Vector3.One;

    (int X, int Y, int Z) CubeOf(Vector3 place)
    {
        var cube = (place - origin) / Edge;
        // A point outside the box gets a border cube, so the index stays valid.
        return (Math.Clamp((int)cube.X, 0, nx - 1), Math.Clamp((int)cube.Y, 0, ny - 1), Math.Clamp((int)cube.Z, 0, nz - 1));
    }

    int BoxOf(Vector3 place)
    {
        var (x, y, z) = CubeOf(place);
        // z runs fastest, so cubes that follow each other along z do so in starts too; Stretches
        // relies on it.
        return (x * ny + y) * nz + z;
    }

    public struct Search(PlaceGrid grid, Vector3 point, float reach)
    {
        Stretches stretches = new(grid, point, reach);
        int at, end;

        public readonly (int Item, Vector3 Place) Current => (grid.items[at], grid.PlaceOf(at));

        public readonly Search GetEnumerator() => this;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public bool MoveNext()
        {
            while (true)
            {
                // Raised before the test, hence the Start - 1 below. On the first call both are 0,
                // which leads straight to the first stretch.
                while (++at < end)
                {
                    if (Vector3.DistanceSquared(grid.PlaceOf(at), point) <= reach * reach)
                        return true;
                }
                if (!stretches.MoveNext())
                    return false;
                (at, end) = (stretches.Current.Start - 1, stretches.Current.End);
            }
        }
    }

    public struct Stretches
    {
        readonly PlaceGrid grid;
        readonly (int X, int Y, int Z) from, to;
        int x, y;

        public Stretches(PlaceGrid grid, Vector3 point, float reach)
        {
            // y begins one short, since MoveNext steps before it reads.
            this.grid = grid;
            (from, to) = (grid.CubeOf(point - new Vector3(reach)), grid.CubeOf(point + new Vector3(reach)));
            (x, y) = (from.X, from.Y - 1);
        }

        public (int Start, int End) Current { get; private set; }

        public readonly Stretches GetEnumerator() => this;

        public bool MoveNext()
        {
            if (++y > to.Y)
                (x, y) = (x + 1, from.Y);
            int column = (x * grid.ny + y) * grid.nz;
            // One stretch covers the whole run of cubes along z; past the last x, starts must not
            // be read.
            if (x <= to.X)
                Current = (grid.starts[column + from.Z], grid.starts[column + to.Z + 1]);
            return x <= to.X;
        }
    }
}
