/*
 * Finds where rays cross a mesh's triangles. The constructor copies the mesh's indices and
 * positions, lets a BoxTree group the triangles by their boxes, and packs each leaf into a
 * FourTriangles, whose four slots are tested in one pass of vector arithmetic. Of keeps a tree per
 * mesh and builds a new one when the version differs. Nearest and All walk the boxes with a
 * Search, whose Visit tests one leaf and either lowers the reach to the crossing it found or adds
 * its crossings to a list.
 */
using System.Buffers;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>Where a ray crosses a triangle, in the mesh's own space. U and V are the weights of its second and third corner.</summary>
readonly record struct Crossing(float Distance, int Triangle, float U, float V, Vector3 Normal);

/// <summary>A mesh's triangles, sorted for rays. It never changes: a changed mesh gets a new one, and a worker keeps the old.</summary>
sealed class MeshTree
{
    /// <summary>Triangles overlap by this share of their size, so that no ray slips through between two.</summary>
    const float EdgeSlack = 2e-5f;

    /// <summary>
    /// Holds meshes weakly, and a tree keeps copies of the arrays instead of its mesh, so an entry
    /// doesn't keep the mesh alive.
    /// </summary>
    static readonly ConditionalWeakTable<Mesh, MeshTree> byMesh = [];

    /// <summary>
    /// Must not exceed the four slots of a FourTriangles: a fifth item would have no lane.
    /// </summary>
    readonly BoxTree boxes = new(itemsInALeaf: 4);
    readonly FourTriangles[] leaves;

    MeshTree(Mesh mesh)
    {
        Version = mesh.Version;
        Indices = mesh.Indices.ToArray();
        Positions = mesh.Positions.ToArray();
        Bounds = Bounds.Of(Positions);

        int count = Indices.Length / 3;
        // A rented array may be longer than asked, so only its first count entries are filled and
        // passed on.
        var triangleBoxes = ArrayPool<Bounds>.Shared.Rent(count);
        for (int triangle = 0; triangle < count; triangle++)
        {
            var (a, b, c) = Corners(triangle);
            triangleBoxes[triangle] = new Bounds(a, a).With(b).With(c);
        }
        boxes.Build(triangleBoxes.AsSpan(0, count));
        ArrayPool<Bounds>.Shared.Return(triangleBoxes);

        leaves = new FourTriangles[boxes.LeafCount];
        for (int leaf = 0; leaf < leaves.Length; leaf++)
        {
            var triangles = boxes.ItemsOf(leaf);
            for (int slot = 0; slot < triangles.Length; slot++)
                leaves[leaf].Set(slot, triangles[slot], Corners(triangles[slot]));
        }
        // Must come after the loop, which still reads ItemsOf; from here on the leaves carry the
        // triangle numbers themselves.
        boxes.KeepNodesOnly();
    }

    public int Version { get; }
    public int[] Indices { get; }
    public Vector3[] Positions { get; }
    public Bounds Bounds { get; }

    public static MeshTree Of(Mesh mesh)
    {
        // Threads that ask for the same mesh at once may each build a tree; the last one stored
        // stays, and each caller still gets a complete one.
        if (!byMesh.TryGetValue(mesh, out var tree) || tree.Version != mesh.Version)
            byMesh.AddOrUpdate(mesh, tree = new MeshTree(mesh));
        return tree;
    }

    public (Vector3 A, Vector3 B, Vector3 C) Corners(int triangle) =>
        (Positions[Indices[3 * triangle]], Positions[Indices[3 * triangle + 1]], Positions[Indices[3 * triangle + 2]]);

    /// <summary>Distances count in lengths of the direction.</summary>
    public bool Nearest(Vector3 origin, Vector3 direction, float reach, out Crossing nearest)
    {
        var search = new Search(leaves, origin, direction, all: null);
        boxes.Walk(origin, direction, reach, ref search);
        nearest = search.Nearest;
        return search.Found;
    }

    /// <summary>Adds every crossing, in no order.</summary>
    public void All(Vector3 origin, Vector3 direction, float reach, List<Crossing> all)
    {
        var search = new Search(leaves, origin, direction, all);
        boxes.Walk(origin, direction, reach, ref search);
    }

    struct Search(FourTriangles[] leaves, Vector3 origin, Vector3 direction, List<Crossing>? all) : ILeafVisitor
    {
        readonly FourVectors from = new(origin);
        readonly FourVectors along = new(direction);

        public bool Found;
        public Crossing Nearest;

        // Möller and Trumbore's test. An empty slot or a ray in a triangle's plane divides by zero, and fails every comparison.
        public void Visit(int leaf, ref float reach)
        {
            ref var four = ref leaves[leaf];
            // With A at the origin, ToB (1, 0, 0), ToC (0, 1, 0) and a ray from (0.25, 0.25, -1)
            // along (0, 0, 2), p is (-2, 0, 0), perArea -0.5 and q (0, -1, -0.25). That gives u
            // 0.25, v 0.25 and distance 0.5: half the direction's length of 2.
            var p = FourVectors.Cross(along, four.ToC);
            var perArea = Vector128<float>.One / FourVectors.Dot(four.ToB, p);
            var offset = new FourVectors(from.X - four.A.X, from.Y - four.A.Y, from.Z - four.A.Z);
            var q = FourVectors.Cross(offset, four.ToB);
            var u = FourVectors.Dot(offset, p) * perArea;
            var v = FourVectors.Dot(along, q) * perArea;
            var distance = FourVectors.Dot(four.ToC, q) * perArea;

            var inside = Vector128.GreaterThanOrEqual(u, Vector128.Create(-EdgeSlack))
                & Vector128.GreaterThanOrEqual(v, Vector128.Create(-EdgeSlack))
                & Vector128.LessThanOrEqual(u + v, Vector128.Create(1 + EdgeSlack))
                & Vector128.GreaterThanOrEqual(distance, Vector128<float>.Zero);
            // One bit per slot that passed, lowest first: a mask of 0101 gives slot 0, then met &=
            // met - 1 leaves 0100 for slot 2, then nothing.
            for (uint met = inside.ExtractMostSignificantBits(); met != 0; met &= met - 1)
            {
                int slot = BitOperations.TrailingZeroCount(met);
                // Tested slot by slot, not in the mask, because an earlier slot of this leaf may
                // just have lowered the reach.
                if (distance[slot] > reach)
                    continue;
                // Not of unit length; its direction follows the winding, whichever side the ray
                // comes from.
                var normal = Vector3.Cross(four.ToB[slot], four.ToC[slot]);
                var crossing = new Crossing(distance[slot], four.Triangles[slot], u[slot], v[slot], normal);
                if (all == null)
                    (Found, Nearest, reach) = (true, crossing, crossing.Distance);
                else
                    all.Add(crossing);
            }
        }
    }

    struct FourTriangles
    {
        public FourVectors A, ToB, ToC;
        public InlineArray4<int> Triangles;

        /// <summary>
        /// Changes the struct in place, so call it on the array's element itself; on a copy the
        /// triangle would be lost.
        /// </summary>
        public void Set(int slot, int triangle, (Vector3 A, Vector3 B, Vector3 C) corners)
        {
            A = A.With(slot, corners.A);
            ToB = ToB.With(slot, corners.B - corners.A);
            ToC = ToC.With(slot, corners.C - corners.A);
            Triangles[slot] = triangle;
        }
    }

    readonly record struct FourVectors(Vector128<float> X, Vector128<float> Y, Vector128<float> Z)
    {
        public FourVectors(Vector3 all) : this(Vector128.Create(all.X), Vector128.Create(all.Y), Vector128.Create(all.Z)) { }

        public Vector3 this[int slot] => new(X[slot], Y[slot], Z[slot]);

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public static Vector128<float> Dot(in FourVectors a, in FourVectors b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public static FourVectors Cross(in FourVectors a, in FourVectors b) =>
            new(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);

        public FourVectors With(int slot, Vector3 v) => new(X.WithElement(slot, v.X), Y.WithElement(slot, v.Y), Z.WithElement(slot, v.Z));
    }
}
