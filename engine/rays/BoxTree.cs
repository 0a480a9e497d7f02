using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>What a walk through a <see cref="BoxTree"/> does at the leaves that it reaches.</summary>
interface ILeafVisitor
{
    /// <summary>May shorten the reach; boxes beyond it are then passed over.</summary>
    void Visit(int leaf, ref float reach);
}

/// <summary>A bounding-volume tree with four branches a node, which a ray tests at once. Building it again reuses its memory.</summary>
sealed class BoxTree(int itemsInALeaf)
{
    const int Bins = 12;

    /// <summary>Below this depth ranges are simply halved, which bounds the depth for any input.</summary>
    const int DeepestCleverSplit = 20;

    /// <summary>Ranges of up to so many are cut into full leaves.</summary>
    const int FewItems = 64;

    const int StackSize = 3 * (DeepestCleverSplit + 16) + 1;

    readonly List<Branching> nodes = [];
    readonly List<Stretch> leaves = [];
    int[] order = [];

    public int LeafCount => leaves.Count;

    /// <summary>The places, in the list that it was built from, of the boxes in a leaf.</summary>
    public ReadOnlySpan<int> ItemsOf(int leaf) => order.AsSpan(leaves[leaf].First, leaves[leaf].Count);

    public void Build(ReadOnlySpan<Bounds> boxes)
    {
        nodes.Clear();
        leaves.Clear();
        nodes.EnsureCapacity(boxes.Length / (2 * itemsInALeaf));
        leaves.EnsureCapacity(boxes.Length / 2);
        if (order.Length < boxes.Length)
            order = new int[boxes.Length];
        for (int i = 0; i < boxes.Length; i++)
            order[i] = i;
        AddNode(boxes, new Stretch(0, boxes.Length), depth: 0);
    }

    /// <summary>For a tree that is not built again, and whose user has noted the items of its leaves.</summary>
    public void KeepNodesOnly()
    {
        nodes.TrimExcess();
        leaves.Clear();
        leaves.TrimExcess();
        order = [];
    }

    /// <summary>Visits the leaves whose boxes the ray meets, near ones first. The direction may have any length.</summary>
    [SkipLocalsInit]
    public void Walk<TVisitor>(Vector3 origin, Vector3 direction, float reach, ref TVisitor visitor)
        where TVisitor : struct, ILeafVisitor, allows ref struct
    {
        var (x, y, z) = (Vector128.Create(origin.X), Vector128.Create(origin.Y), Vector128.Create(origin.Z));
        var (perX, perY, perZ) = (Reciprocal(direction.X), Reciprocal(direction.Y), Reciprocal(direction.Z));
        var all = CollectionsMarshal.AsSpan(nodes);
        Span<(int Branch, float Entry)> stack = stackalloc (int, float)[StackSize];
        stack[0] = (0, 0);

        for (int height = 1; height > 0;)
        {
            var (branch, entry) = stack[--height];
            if (entry > reach)
                continue;
            if (branch < 0)
            {
                visitor.Visit(~branch, ref reach);
                continue;
            }

            ref var node = ref all[branch];
            var (x0, x1) = ((node.MinX - x) * perX, (node.MaxX - x) * perX);
            var (y0, y1) = ((node.MinY - y) * perY, (node.MaxY - y) * perY);
            var (z0, z1) = ((node.MinZ - z) * perZ, (node.MaxZ - z) * perZ);
            var enters = Max(Max(Min(x0, x1), Min(y0, y1)), Max(Min(z0, z1), Vector128<float>.Zero));
            var exits = Min(Min(Max(x0, x1), Max(y0, y1)), Min(Max(z0, z1), Vector128.Create(reach)));

            int floor = height;
            for (uint met = Vector128.LessThanOrEqual(enters, exits).ExtractMostSignificantBits() & node.Used; met != 0; met &= met - 1)
            {
                int slot = BitOperations.TrailingZeroCount(met);
                float distance = enters[slot];
                int at = height++;
                for (; at > floor && stack[at - 1].Entry < distance; at--)
                    stack[at] = stack[at - 1];
                stack[at] = (node.Branches[slot], distance);
            }
        }
    }

    // Finite, so that a ray along a box's side gives no NaN.
    static Vector128<float> Reciprocal(float step) => Vector128.Create(MathF.Abs(step) < 1e-20f ? 1e20f : 1 / step);

    static Vector128<float> Min(Vector128<float> a, Vector128<float> b) => Vector128.MinNative(a, b);
    static Vector128<float> Max(Vector128<float> a, Vector128<float> b) => Vector128.MaxNative(a, b);

    int AddNode(ReadOnlySpan<Bounds> boxes, Stretch stretch, int depth)
    {
        Span<Stretch> parts = [stretch, default, default, default];
        int count = stretch.Count == 0 ? 0 : 1;
        for (; count < parts.Length; count++)
        {
            int largest = 0;
            for (int i = 1; i < count; i++)
                largest = parts[i].Count > parts[largest].Count ? i : largest;
            if (parts[largest].Count <= itemsInALeaf)
                break;
            var (first, size) = parts[largest];
            int left = depth < DeepestCleverSplit ? Split(boxes, order.AsSpan(first, size)) : size / 2;
            (parts[largest], parts[count]) = (new Stretch(first, left), new Stretch(first + left, size - left));
        }

        int index = nodes.Count;
        nodes.Add(default);
        var node = new Branching();
        for (int slot = 0; slot < count; slot++)
        {
            var part = parts[slot];
            var box = Bounds.Empty;
            foreach (int item in order.AsSpan(part.First, part.Count))
                box = box.With(boxes[item]);
            node.Set(slot, box, part.Count <= itemsInALeaf ? AddLeaf(part) : AddNode(boxes, part, depth + 1));
        }
        nodes[index] = node;
        return index;
    }

    int AddLeaf(Stretch stretch)
    {
        leaves.Add(stretch);
        return ~(leaves.Count - 1);
    }

    /// <summary>Sorts the items into two groups whose surface times count is least, and returns the size of the first.</summary>
    int Split(ReadOnlySpan<Bounds> boxes, Span<int> items)
    {
        var centres = Bounds.Empty;
        foreach (int item in items)
            centres = centres.With(boxes[item].Min + boxes[item].Max);
        var spread = centres.Size;
        int axis = spread.X == spread.Largest ? 0 : spread.Y == spread.Largest ? 1 : 2;
        if (!(spread[axis] > 1e-12f))
            return items.Length / 2;

        float start = centres.Min[axis];
        float scale = Bins / spread[axis];
        Span<(Bounds Box, int Count)> bins = stackalloc (Bounds, int)[Bins];
        bins.Fill((Bounds.Empty, 0));
        foreach (int item in items)
        {
            ref var bin = ref bins[BinOf(boxes[item])];
            bin = (bin.Box.With(boxes[item]), bin.Count + 1);
        }

        int firstRightBin = CheapestCut(bins);
        if (itemsInALeaf > 1 && items.Length <= FewItems)
            return SplitFew(boxes, items, axis, bins[..firstRightBin]);
        int left = 0;
        for (int i = 0; i < items.Length; i++)
        {
            if (BinOf(boxes[items[i]]) >= firstRightBin)
                continue;
            (items[left], items[i]) = (items[i], items[left]);
            left++;
        }
        return left == 0 || left == items.Length ? items.Length / 2 : left;

        int BinOf(in Bounds box) => Math.Clamp((int)(((box.Min + box.Max)[axis] - start) * scale), 0, Bins - 1);
    }

    /// <summary>Near the leaves a cut moves a little, so that most of them are full: half-empty ones take as much memory.</summary>
    int SplitFew(ReadOnlySpan<Bounds> boxes, Span<int> items, int axis, ReadOnlySpan<(Bounds Box, int Count)> leftBins)
    {
        Span<float> centres = stackalloc float[items.Length];
        for (int i = 0; i < items.Length; i++)
            centres[i] = (boxes[items[i]].Min + boxes[items[i]].Max)[axis];
        centres.Sort(items);
        int left = 0;
        foreach (var (_, count) in leftBins)
            left += count;
        int full = (left + itemsInALeaf / 2) / itemsInALeaf * itemsInALeaf;
        return Math.Clamp(full, Math.Min(itemsInALeaf, items.Length - 1), items.Length - 1);
    }

    static int CheapestCut(ReadOnlySpan<(Bounds Box, int Count)> bins)
    {
        Span<float> rightCosts = stackalloc float[Bins];
        var (box, count) = (Bounds.Empty, 0);
        for (int i = Bins - 1; i > 0; i--)
        {
            (box, count) = (box.With(bins[i].Box), count + bins[i].Count);
            rightCosts[i] = Surface(box) * count;
        }

        var (best, least) = (1, float.MaxValue);
        (box, count) = (Bounds.Empty, 0);
        for (int cut = 1; cut < Bins; cut++)
        {
            (box, count) = (box.With(bins[cut - 1].Box), count + bins[cut - 1].Count);
            float cost = Surface(box) * count + rightCosts[cut];
            if (cost < least)
                (best, least) = (cut, cost);
        }
        return best;
    }

    static float Surface(Bounds box)
    {
        var size = box.Size;
        return size.X * size.Y + size.Y * size.Z + size.Z * size.X;
    }

    readonly record struct Stretch(int First, int Count);

    struct Branching
    {
        public Vector128<float> MinX, MinY, MinZ, MaxX, MaxY, MaxZ;

        /// <summary>A node's number, or the complement of a leaf's.</summary>
        public InlineArray4<int> Branches;

        public uint Used;

        public void Set(int slot, Bounds box, int branch)
        {
            // A hair wider, so that rounding never loses a face that lies in the box's side.
            box = box.Grown(1e-5f * Vector3.Max(Vector3.Abs(box.Min), Vector3.Abs(box.Max)).Largest);
            (MinX, MaxX) = (MinX.WithElement(slot, box.Min.X), MaxX.WithElement(slot, box.Max.X));
            (MinY, MaxY) = (MinY.WithElement(slot, box.Min.Y), MaxY.WithElement(slot, box.Max.Y));
            (MinZ, MaxZ) = (MinZ.WithElement(slot, box.Min.Z), MaxZ.WithElement(slot, box.Max.Z));
            Branches[slot] = branch;
            Used |= 1u << slot;
        }
    }
}
