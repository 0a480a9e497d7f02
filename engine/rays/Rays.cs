namespace Engine;

/// <summary>Asks the active colliders of the scene, as they stand right now. Nothing is simulated. Main thread only.</summary>
public static class Rays
{
    public const float Far = 1000;

    static readonly List<MeshCollider> colliders = [];
    static readonly RaySnapshot current = new();
    static bool isStale = true;

    /// <summary>The first face that the ray meets, from its front or its back.</summary>
    public static bool Nearest(Ray ray, out RayHit hit, float length = Far, RayOptions options = default) =>
        Current().Nearest(ray, out hit, length, options);

    /// <summary>Fills the list with the hits, nearest first, and returns their number.</summary>
    public static int All(Ray ray, List<RayHit> hits, float length = Far, RayOptions options = default) =>
        Current().All(ray, hits, length, options);

    /// <summary>The active colliders, for a worker thread.</summary>
    public static RaySnapshot Snapshot() => Snapshot(colliders);

    /// <summary>These colliders, active or not.</summary>
    /// <param name="forWorker">Others may ask it while this thread goes on. That takes a copy of every texture coordinate.</param>
    public static RaySnapshot Snapshot(IEnumerable<MeshCollider> chosen, bool forWorker = true)
    {
        var snapshot = new RaySnapshot();
        foreach (var collider in chosen)
        {
            if (!collider.TryPlace(out var placed))
                continue;
            placed.CopiedUvs = forWorker ? placed.Mesh.CopyUvs(0) : null;
            snapshot.Add(placed);
        }
        snapshot.Rebuild();
        return snapshot;
    }

    /// <summary>Builds these meshes' trees now, on all cores, instead of one by one at the first ray.</summary>
    public static void Prepare(IEnumerable<Mesh> meshes) => Parallel.ForEach(meshes.Distinct().ToArray(), mesh => MeshTree.Of(mesh));

    internal static void MarkStale() => isStale = true;

    internal static void Add(MeshCollider collider)
    {
        colliders.Add(collider);
        isStale = true;
    }

    internal static void Remove(MeshCollider collider)
    {
        colliders.Remove(collider);
        // At once, or a finished job's meshes would be held until the next ray.
        current.Clear();
        isStale = true;
    }

    static RaySnapshot Current()
    {
        foreach (var collider in colliders)
            isStale |= collider.NoticeMeshChange();
        if (!isStale)
            return current;

        current.Clear();
        foreach (var collider in colliders)
        {
            if (collider.TryPlace(out var placed))
                current.Add(placed);
        }
        current.Rebuild();
        isStale = false;
        return current;
    }
}
