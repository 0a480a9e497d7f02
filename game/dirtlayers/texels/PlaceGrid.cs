/*
 * Sorts points into a grid of cubes once, in the constructor, and then finds those within a reach
 * of any point. All entries lie in one array, ordered by cube, and starts tells where each cube's
 * run begins; the next cube's start is its end. Near returns a struct that is its own enumerator:
 * it visits the cubes round the point column by column and tests each entry's distance. Nothing
 * can be added later.
 */
using System.Runtime.CompilerServices;

namespace Velmora.DirtLayers;

/// <summary>Numbered things filed by their places in cubes, to find those near a point. Asking allocates nothing.</summary>
sealed class PlaceGrid
{
    /// <summary>
    /// The cap on cubes, 1,048,576, bounds the size of starts however far apart the points lie.
    /// </summary>
    const int MostBoxes = 1 << 20;

    readonly Vector3 origin;
    readonly int nx, ny, nz;
    readonly int[] starts;
    readonly (int Item, Vector3 Place)[] entries;

    public PlaceGrid(List<(int Item, Vector3 Place)> things, float edge)
    {
        var box = Bounds.Empty;
        foreach (var thing in things)
            box = box.With(thing.Place);
        origin = box.IsEmpty ? default : box.Min;
        // Counts reads Edge, so each round of growth gives fewer cubes or as many. The product is
        // taken in floats, where a huge count can't overflow as an int would.
        for (Edge = edge; Counts(box.Size).X * Counts(box.Size).Y * Counts(box.Size).Z > MostBoxes;)
            Edge *= 1.5f;
        (nx, ny, nz) = ((int)Counts(box.Size).X, (int)Counts(box.Size).Y, (int)Counts(box.Size).Z);

        // The one extra slot lets the last cube read its end from the slot after it, like the
        // others.
        starts = new int[nx * ny * nz + 1];
        foreach (var thing in things)
            Boxes += starts[BoxOf(thing.Place)]++ == 0 ? 1 : 0;
        // Turns the counts into the end of each cube's run: counts of 2, 0, 1 and the spare 0
        // become 2, 2, 3, 3.
        for (int i = 1; i < starts.Length; i++)
            starts[i] += starts[i - 1];
        entries = new (int, Vector3)[things.Count];
        // Each entry steps its cube's end down by one, which leaves the starts: 2, 2, 3, 3 becomes
        // 0, 2, 2, 3. Going backwards keeps the given order within a cube.
        for (int i = things.Count - 1; i >= 0; i--)
            entries[--starts[BoxOf(things[i].Place)]] = things[i];
    }

    public float Edge { get; }

    /// <summary>How many cubes hold something.</summary>
    public int Boxes { get; }

    public long Bytes => starts.Length * 4L + entries.Length * 16L;

    /// <summary>All that lie within the reach of the point, in the order in which they were given for each cube.</summary>
    public Search Near(Vector3 point, float reach) => new(this, point, reach);

    /// <summary>
    /// The added one makes room for a point on the far side of the box, and gives a flat or empty
    /// box one cube along each axis.
    /// </summary>
    Vector3 Counts(Vector3 size) => Vector3.Truncate(size / Edge) + Vector3.One;

    (int X, int Y, int Z) CubeOf(Vector3 place)
    {
        Vector3 cube = (place - origin) / Edge;
        // Clamping keeps the far points of a search inside the grid. A search wholly outside still
        // visits the cubes at the border, and the distance test sorts their entries out.
        return (Math.Clamp((int)cube.X, 0, nx - 1), Math.Clamp((int)cube.Y, 0, ny - 1), Math.Clamp((int)cube.Z, 0, nz - 1));
    }

    int BoxOf(Vector3 place)
    {
        var (x, y, z) = CubeOf(place);
        return (x * ny + y) * nz + z;
    }

    public struct Search
    {
        readonly PlaceGrid grid;
        readonly Vector3 point;
        readonly float reachSquared;
        readonly (int X, int Y, int Z) from, to;
        int x, y, at, end;

        /// <summary>
        /// Y starts one short and the run starts empty, so the first MoveNext steps onto the first
        /// column by the same path as all later ones.
        /// </summary>
        public Search(PlaceGrid grid, Vector3 point, float reach)
        {
            (this.grid, this.point, reachSquared) = (grid, point, reach * reach);
            (from, to) = (grid.CubeOf(point - new Vector3(reach)), grid.CubeOf(point + new Vector3(reach)));
            (x, y) = (from.X, from.Y - 1);
        }

        public readonly (int Item, Vector3 Place) Current => grid.entries[at];

        public readonly Search GetEnumerator() => this;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public bool MoveNext()
        {
            while (true)
            {
                while (++at < end)
                {
                    if (Vector3.DistanceSquared(grid.entries[at].Place, point) <= reachSquared)
                        return true;
                }
                if (++y > to.Y)
                    (x, y) = (x + 1, from.Y);
                if (x > to.X)
                    return false;
                // Cubes that differ only in Z are neighbours in entries, so the whole stretch from
                // from.Z to to.Z is read as one run. It starts one early because the inner loop
                // steps before it reads.
                int column = (x * grid.ny + y) * grid.nz;
                (at, end) = (grid.starts[column + from.Z] - 1, grid.starts[column + to.Z + 1]);
            }
        }
    }
}
