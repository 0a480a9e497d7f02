/*
 * Casts a square grid of parallel rays at the part from each view and marks the layer's texels
 * near each hit. For builds an instance from the part's active colliders, and the constructor
 * copies the meshes, transforms and lengths that later steps use. TrimToRays then runs Cast, IsPit
 * and Splat view by view, gathering one bit per view for each texel, folds those bits onto the
 * measuring grid and may let DropHidden clear some. The counters add up over a run and are not
 * reset, so an instance serves one call of TrimToRays.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Velmora.Look;

/// <summary>
/// Finds the texels that a finger could rub, by a grid of rays from each view. What none reaches stays on the part but is not
/// counted. It is made on the main thread, and then needs nothing of the scene.
/// </summary>
sealed class RayTrim
{
    const int Side = 32;

    /// <summary>In quarters of a texel of the measuring grid.</summary>
    static readonly (int X, int Y)[] Samples = [(2, 2), (1, 1), (3, 1), (1, 3), (3, 3)];

    readonly Dirt dirt;
    readonly RaySnapshot own, riders;
    readonly int riderCount;
    readonly Dictionary<MeshCollider, DirtSurface> surfaces;
    /// <summary>
    /// The hits and the views' eyes are in world space but the position map is in the part's frame,
    /// so places cross by these two matrices.
    /// </summary>
    readonly Matrix4x4 toPart, toWorld;
    readonly Quaternion turn;
    readonly Vector3 centre;
    /// <summary>
    /// The first two are world lengths; the last is in the part's own frame, to be compared with
    /// the position map.
    /// </summary>
    readonly float radius, spacing, fingerOnPart;
    int hits, blocked, pits, atTheHit, placedFar, unplaced;

    RayTrim(Dirt dirt, List<MeshCollider> colliders)
    {
        this.dirt = dirt;
        // Only what is drawn and opaque may block a ray, so a collider without an enabled renderer
        // is left out.
        var riding = dirt.root.AllUnder<MeshCollider>().FindAll(collider => collider is { Active: true, Mesh: not null }
            && !dirt.Colliders.Contains(collider) && Hides(collider.Node));
        (own, riders, riderCount) = (Rays.Snapshot(colliders), Rays.Snapshot(riding), riding.Count);
        // Every collider that a ray can hit needs its entry here, since Splat looks up the hit
        // collider for its footprint.
        surfaces = colliders.ToDictionary(collider => collider, SurfaceOf);
        (toPart, toWorld, turn) = (dirt.root.WorldToLocal, dirt.root.LocalToWorld, dirt.root.Rotation);
        var box = colliders.Aggregate(Bounds.Empty, (all, collider) => all.With(collider.Bounds));
        (centre, radius) = (box.Centre, MathF.Max(0.0001f, box.Extents.Length()));
        // The grid spans the sphere round the box, so it covers the part from any side. The floor
        // on the radius keeps this above zero for a point-like box.
        spacing = 2 * radius / Side;
        // The clamp below holds this between 1.5 and 3 ray spacings. With a radius of 0.16 the
        // spacing is 0.01, so a wipe reach of 0.02 gives 0.018, while 0.01 gives 0.015. Below one
        // spacing, neighbouring hits would leave unmarked gaps between them.
        float finger = Dirt.OldDustArg ? 0 : dirt.wipeReach > 0 ? dirt.wipeReach * 0.9f : 3 * spacing;
        fingerOnPart = ToolReach.LocalLength(dirt.root, Maths.Clamp(finger, 1.5f * spacing, 3 * spacing));

        DirtSurface SurfaceOf(MeshCollider collider) =>
            dirt.Layout.Surfaces.Find(surface => surface.Mesh == collider.Mesh && surface.Renderer.Node == collider.Node)
            ?? new DirtSurface(dirt.root, collider.Node.Get<MeshRenderer>()!, collider.Mesh!);
    }

    /// <summary>What its rays can meet of the part's own.</summary>
    public IEnumerable<DirtSurface> Surfaces => surfaces.Values;

    /// <summary>None where the trim does not run.</summary>
    public static RayTrim? For(Dirt dirt)
    {
        if (Dirt.NoRays || dirt.insideOnly && Dirt.OldDustArg)
            return null;
        List<MeshCollider> colliders = [.. dirt.Colliders.Where(collider => collider is { Alive: true, Active: true, Mesh: not null })];
        // An empty list ends here, so the constructor has at least one box to measure.
        return colliders.Count == 0 ? null : new RayTrim(dirt, colliders);
    }

    public static bool Hides(Node piece) => piece.Get<MeshRenderer>() is { Enabled: true } renderer && Hides(renderer);

    /// <summary>Whether a mesh that rides on the part keeps eyes and fingers from the dirt under it.</summary>
    public static bool Hides(MeshRenderer renderer) =>
        Array.TrueForAll(renderer.Materials, static material => material != null && !DirtyMaterials.IsSeeThrough(material));

    /// <summary>For each view, the texels of the measuring grid that it reaches or shows; none when no ray met the part.</summary>
    public int[][]? TrimToRays(int[]? visBits)
    {
        var watch = Stopwatch.StartNew();
        var positions = dirt.EnsurePosMap();
        // Starting from a copy keeps the caller's array as it was. Bits that the views set stay,
        // so rays can only add texels.
        int[] bits = visBits == null ? new int[positions.Count] : [.. visBits];
        var met = new RayHit?[Side * Side];
        // A view's index is also its bit, so an int has room for 32 views.
        for (int view = 0; view < DirtView.Views.Length; view++)
        {
            Cast(DirtView.Views[view], met);
            for (int ray = 0; ray < met.Length; ray++)
            {
                if (met[ray] is not { } hit)
                    continue;
                // Needs the whole grid of this view, which is why Cast finishes before any ray is
                // splatted.
                if (!Dirt.OldDustArg && IsPit(met, ray))
                    pits++;
                else
                    Splat(hit, positions, bits, 1 << view);
            }
        }
        // Rays dropped as pits are not hits, so this also holds when nothing else was met. The
        // caller then keeps its own lists and mask.
        if (hits == 0)
        {
            dirt.Warn("no ray met its dirt meshes; its dirt kept as the views left it");
            return null;
        }

        int[] coarse = new int[DirtMeasures.Count];
        float all = 0, unreached = 0;
        var texels = dirt.Texels;
        for (int texel = 0, size = dirt.S; texel < bits.Length; texel++)
        {
            // A measuring texel gathers the bits of all layer texels under it. If the layer is 8
            // times as wide as the measuring grid, column 20 of row 9 goes to column 2 of row 1.
            coarse[texel % size * Dirt.M / size + Dirt.M * (texel / size * Dirt.M / size)] |= bits[texel];
            all += texels[texel].W;
            // For the message only. Where the views gave bits, texels without a place are left
            // out.
            unreached += bits[texel] == 0 && (visBits == null || positions.IsPlaced(texel)) ? texels[texel].W : 0;
        }
        if (dirt is { atlas: true, insideOnly: false, OnBothFaces: false, OneSheet: false } && !Dirt.OldDustArg)
            DropHidden(coarse, positions);
        dirt.Say($"rays {DirtView.Views.Length} x {Side} x {Side}, {hits} hits ({blocked} behind {riderCount} riding meshes, "
            + $"{pits} in pits), {watch.ElapsedMilliseconds} ms: {(all > 0 ? 100 * unreached / all : 0):0.0}% of the dirt "
            + "no finger reaches kept on the part, not counted (noTrim) "
            + $"(hit texels: {atTheHit} at the hit, {placedFar} placed far from it, {unplaced} unplaced)");
        // The lists stand in the order of the views, one for each. A measuring texel holding 5,
        // binary 101, is listed for views 0 and 2.
        return [.. DirtView.Views.Select((_, view) =>
            DirtMeasures.Listed(Array.ConvertAll(coarse, reached => (reached >> view & 1) != 0)))];
    }

    // Close under another skin of the part, as in a shade's double wall, dirt is near a finger and yet out of sight.
    void DropHidden(int[] coarse, PositionMap positions)
    {
        int[] reached = [.. Enumerable.Range(0, coarse.Length).Where(texel => coarse[texel] != 0)];
        bool[] isHidden = new bool[coarse.Length];
        // Each worker writes only its own element, and the grid itself is changed after all have
        // finished.
        Parallel.ForEach(reached, texel => isHidden[texel] = IsHidden(texel, positions));
        // A model whose faces lie on one another would lose all its dirt.
        if (isHidden.Count(true) > reached.Length / 2)
            return;
        foreach (int texel in reached.Where(texel => isHidden[texel]))
            coarse[texel] = 0;
    }

    // By a few of the layer's texels under one of the measuring grid.
    bool IsHidden(int measureTexel, PositionMap positions)
    {
        int size = dirt.S, block = size / Dirt.M, corner = measureTexel % Dirt.M * block + measureTexel / Dirt.M * block * size;
        bool isHidden = false;
        foreach (var (x, y) in Samples)
        {
            // The samples are quarters of a block: in a block of 8, sample (1, 3) is column 2 of
            // row 6.
            int texel = corner + x * block / 4 + y * block / 4 * size;
            if (!positions.IsPlaced(texel))
                continue;
            // One texel that is seen, or that has several places, keeps the whole measuring texel.
            // With no placed sample at all it is kept too.
            if (!positions.IsSingle(texel) || IsSeen(positions.posMap[texel], positions.FaceNormal(texel)))
                return false;
            isHidden = true;
        }
        return isHidden;
    }

    bool IsSeen(Vector3 place, Vector3 normal)
    {
        var inWorld = Vector3.Transform(place, toWorld);
        foreach (var view in DirtView.Views)
        {
            Vector3 way = Dirt.T3(view.Way), towardsEye = turn * way;
            // Normal and way are both in the part's frame here; only the ray needs the turned one.
            // A zero normal skips this test, so every view is tried.
            if (normal != default && Vector3.Dot(normal, way) < ViewPicture.LeastFacing)
                continue;
            // Starts 4 radii out and aims at the place, so a search cut short of 4 radii ignores
            // what lies just before it: 0.004 radii for the part's own faces, 0.0005 for riders.
            var ray = new Ray(inWorld + 4 * radius * towardsEye, -towardsEye);
            // A label or a lining lies right on the part; the part's own faces mustn't hide themselves.
            if (!own.Nearest(ray, out _, (4 - 0.004f) * radius) && !riders.Nearest(ray, out _, (4 - 0.0005f) * radius))
                return true;
        }
        return false;
    }

    void Cast(DirtView view, RayHit?[] met)
    {
        var towardsEye = turn * Dirt.T3(view.Way);
        var (right, up) = DirtView.Basis(towardsEye);
        for (int i = 0; i < met.Length; i++)
        {
            // The array is reused from view to view, so a ray that misses must not keep the last
            // view's hit.
            met[i] = null;
            // Rays go through the middles of the grid's squares: the first column lies at -31/32
            // of the radius, the last at +31/32.
            var across = right * (spacing * (i % Side + 0.5f) - radius) + up * (spacing * (i / Side + 0.5f) - radius);
            var ray = new Ray(centre + 2 * radius * towardsEye + across, -towardsEye);
            if (!own.Nearest(ray, out var hit, 4 * radius))
                continue;
            // Stops just short of the part's hit, so that a rider lying right on the surface does
            // not block it.
            if (riders.Nearest(ray, out _, hit.Distance - radius * 0.0001f))
                blocked++;
            else
                met[i] = hit;
        }
    }

    bool IsPit(RayHit?[] met, int ray)
    {
        int nearer = 0;
        // A pit has at least six of its eight neighbours nearer to the eye by more than one
        // spacing. A neighbour that met nothing compares as false and does not count.
        foreach (var step in TexelRings.Eight)
        {
            if (TexelRings.Beside(ray, step, Side) is >= 0 and var other && met[other]?.Distance < met[ray]!.Value.Distance - spacing)
                nearer++;
        }
        return nearer > 5;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Splat(in RayHit hit, PositionMap positions, int[] bits, int bit)
    {
        // The footprint only bounds the search on the layer; the distance on the part decides.
        // Texels that are neighbours on the layer but far apart on the part thus stay unmarked.
        int size = dirt.S, around = Footprint(surfaces[hit.Collider], hit.Triangle), middle = Dirt.TexelOf(hit.Uv, size);
        var place = Vector3.Transform(hit.Point, toPart);
        float reach = fingerOnPart * fingerOnPart;
        hits++;
        if (!positions.IsPlaced(middle))
            unplaced++;
        else if (positions.IsSingle(middle) && positions.NearestSq(middle, place) > reach)
            placedFar++;
        else
            atTheHit++;

        // The hit texel counts as reached even if it has no place or a distant one.
        bits[middle] |= bit;
        var (row, column) = Math.DivRem(middle, size);
        for (int y = row - around; y <= row + around; y++)
        {
            int start = TexelMath.Wrapped(0, y, size);
            for (int x = column - around; x <= column + around; x++)
            {
                // The unsigned comparison catches negative columns as well, so only those beyond
                // the edge pay for wrapping.
                int texel = (uint)x < (uint)size ? start + x : TexelMath.Wrapped(x, y, size);
                if ((bits[texel] & bit) != 0 || !positions.IsPlaced(texel))
                    continue;
                // Nearly all texels have one place.
                float square = positions.IsSingle(texel)
                    ? Vector3.DistanceSquared(positions.posMap[texel], place) : positions.NearestSq(texel, place);
                if (square <= reach)
                    bits[texel] |= bit;
            }
        }
    }

    // In texels.
    int Footprint(DirtSurface surface, int face)
    {
        float area = surface.Area(face), texels = surface.UvArea(face) * dirt.S * dirt.S;
        // A degenerate triangle has no usable scale and would divide by almost nothing, so it gets
        // a small fixed footprint.
        if (area <= 1e-10f || texels <= 0.000001f)
            return 3;
        // The root is texels per unit of length. A finger of 0.5 on a face of area 1 with 81
        // texels spans 4.5, which becomes 5 and, with one to spare, 6. The upper limit bounds the
        // square that Splat walks for each hit.
        return (int)Maths.Clamp(MathF.Ceiling(fingerOnPart * MathF.Sqrt(texels / area)) + 1, 1, Dirt.OldDustArg ? 24 : 32);
    }
}
