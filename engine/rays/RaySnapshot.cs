/*
 * Answers rays against a fixed list of placed colliders. Add collects them with their boxes,
 * Rebuild sorts the boxes into a tree, and Nearest and All walk that tree with a Search that hands
 * the ray to each collider it visits. After Clear or Add, Rebuild must run before the next ray,
 * because the tree's leaves hold positions in the list.
 */
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Colliders as they stood when <see cref="Rays.Snapshot()"/> was called. Any number of threads may ask it at once.</summary>
public sealed class RaySnapshot
{
    /// <summary>
    /// Each thread has its own, created at its first use and left empty after each call.
    /// </summary>
    [ThreadStatic]
    static List<RayHit>? unsorted;

    /// <summary>
    /// Entry i here belongs to entry i of the boxes, so both lists are only changed together.
    /// </summary>
    readonly List<PlacedMesh> placed = [];
    readonly List<Bounds> boxes = [];
    [Lasts(As.Scratch)] readonly BoxTree tree = new(itemsInALeaf: 1);

    internal RaySnapshot() => Rebuild();

    /// <inheritdoc cref="Rays.Nearest"/>
    public bool Nearest(Ray ray, out RayHit hit, float length = Rays.Far, RayOptions options = default)
    {
        var search = new Search(this, ray, options, all: null);
        if (CanBeCast(ray))
            tree.Walk(ray.Origin, ray.Direction, length, ref search);
        hit = search.Nearest;
        return search.Found;
    }

    /// <inheritdoc cref="Rays.All"/>
    public int All(Ray ray, List<RayHit> hits, float length = Rays.Far, RayOptions options = default)
    {
        var found = unsorted ??= [];
        var search = new Search(this, ray, options, found);
        if (CanBeCast(ray))
            tree.Walk(ray.Origin, ray.Direction, length, ref search);

        // Hits are large, so keys are sorted in their place: the distance's bits, which for a positive float have its order.
        var keys = found.Count <= 256 ? stackalloc long[found.Count] : new long[found.Count];
        // The low half holds the hit's index, which orders equal distances and is what the cast to
        // int below gets back.
        for (int i = 0; i < keys.Length; i++)
            keys[i] = (long)BitConverter.SingleToInt32Bits(found[i].Distance) << 32 | (uint)i;
        keys.Sort();
        hits.Clear();
        foreach (long key in keys)
            hits.Add(found[(int)key]);
        found.Clear();
        return hits.Count;
    }

    /// <summary>
    /// One NaN or infinite component makes the whole sum NaN or infinite, so a single test covers
    /// all six numbers.
    /// </summary>
    internal static bool CanBeCast(in Ray ray) => ray.Direction != Vector3.Zero && float.IsFinite(Vector3.Sum(ray.Origin + ray.Direction));

    internal void Clear()
    {
        placed.Clear();
        boxes.Clear();
    }

    internal void Add(in PlacedMesh mesh)
    {
        placed.Add(mesh);
        boxes.Add(mesh.Bounds);
    }

    internal void Rebuild() => tree.Build(CollectionsMarshal.AsSpan(boxes));

    struct Search(RaySnapshot snapshot, Ray ray, RayOptions options, List<RayHit>? all) : ILeafVisitor
    {
        public bool Found;
        public RayHit Nearest;

        public void Visit(int leaf, ref float reach)
        {
            // By reference, to spare a copy of the large struct; a leaf holds one item, hence the
            // [0].
            ref var mesh = ref CollectionsMarshal.AsSpan(snapshot.placed)[snapshot.tree.ItemsOf(leaf)[0]];
            if (mesh.IsTrigger && (options & RayOptions.NoTriggers) != 0)
                return;
            if (all != null && (options & RayOptions.EveryFace) != 0)
            {
                mesh.AddEveryFace(ray, reach, all);
                return;
            }
            if (!mesh.Nearest(ray, reach, out var hit))
                return;
            // Only a search for the nearest lowers the reach; a search for all must still meet the
            // colliders behind this one.
            if (all == null)
                (Found, Nearest, reach) = (true, hit, hit.Distance);
            else
                all.Add(hit);
        }
    }
}
