namespace Velmora.Bench;

// What rays tell a coat: the points at which its coverage is measured.
public sealed partial class PaintCoat
{
    /// <summary>The rows of rays that look for samples from a side. With more of them, smaller gaps count, and each stamp takes longer.</summary>
    const int SAMPLE_N = 20, WholeCoatRays = 22;

    /// <summary>A coat without a part counts what looks to its side by more than this. With a larger one, more of the slopes don't count.</summary>
    const float SIDE_COS = 0.5f;

    /// <summary>A sample that is found anew has the paint of one that was so near. With a larger one, it might take another place's.</summary>
    const float KEEP_CELL = 0.001f;
    const float RayLength = 10000;

    /// <summary>
    /// Samples are neighbours up to so many of their spacings apart: at least the eight round each. With a larger one, bare spots that lie apart
    /// count as one patch, and paint creeps across wider gaps.
    /// </summary>
    const float NearSteps = 1.6f;

    /// <summary>
    /// From how many directions aslant a place shows that counts; what only one or two see lies deep in a hole. With a larger number, more
    /// recesses don't count.
    /// </summary>
    const int SeenFromMany = 3;

    /// <summary>Between the sides' own directions: a cube's edges and corners.</summary>
    static readonly Vector3[] Aslant =
    [
        .. from x in Enumerable.Range(-1, 3)
           from y in Enumerable.Range(-1, 3)
           from z in Enumerable.Range(-1, 3)
           let way = new Vector3(x, y, z)
           where way.LengthSquared() > 1
           select way.Normalised,
    ];

    /// <summary>For each side: the spacing of its samples in coat units and in texels, and the area that one stands for.</summary>
    readonly float[] step3 = new float[6], stepPx = new float[6], cellArea = [1, 1, 1, 1, 1, 1];
    Sample[] samples = [];

    /// <summary>Each sample's neighbours; a coat without a part has none.</summary>
    List<int>[]? near;
    Bounds partBox;

    /// <summary>How all that can hide the part lay to it when the samples were found.</summary>
    List<(MeshCollider solid, Matrix4x4 place)> sampledAt = [];

    /// <summary>What has moved since the coat was made may show, or hide, other places. Mostly nothing has, and the search takes a whole frame.</summary>
    public void Refresh()
    {
        if (!StandsAsSampled())
            Resample();
    }

    /// <summary>Finds the samples anew. One that lands on a painted one is painted too.</summary>
    public void Resample()
    {
        sampledAt = Places();
        rememberedBare = null;
        if (!anyPaint)
            SetBox();
        var kept = samples.Where(sample => sample.c >= 0).ToLookup(sample => Cell(sample.at, KEEP_CELL));
        var solid = Rays.Snapshot(Solids(), forWorker: false);
        if (part == null)
        {
            samples = [.. SampleSide(solid, RootBox(), SideOf(FaceDir(face)), WholeCoatRays, kept)];
            return;
        }

        partBox = BoxOf(meshes) ?? RootBox();
        for (int side = 0; side < SIDES.Length; side++)
        {
            var (u, v) = TileAxes(side);
            step3[side] = MathF.Max(partBox.Size[u], partBox.Size[v]) / SAMPLE_N;
            stepPx[side] = step3[side] * invS[AxisOf(side)] * T;
            cellArea[side] = partBox.Size[u] * partBox.Size[v] / (SAMPLE_N * SAMPLE_N);
        }
        var onSides = new Sample[SIDES.Length][];
        Parallel.For(0, SIDES.Length, side =>
            onSides[side] = sideOnly < 0 || side == sideOnly ? [.. SampleSide(solid, partBox, side, SAMPLE_N, kept)] : []);
        List<Sample> found = [.. onSides.SelectMany(on => on)];
        if (sideOnly < 0 && Paint3D)
            found.AddRange([.. SampleAslant(solid, found, kept)]);
        samples = [.. found];
        BuildNear();
    }

    /// <summary>What hides the paint from the eye. Glass doesn't, nor does what is only light, such as the ring round an empty hole.</summary>
    IEnumerable<MeshCollider> Solids() => CollidersOf(Shown(root).Where(renderer => !Clear(renderer.Material)));

    List<(MeshCollider solid, Matrix4x4 place)> Places()
    {
        var toRoot = ToRoot;
        return [.. Solids().Select(solid => (solid, solid.Node.LocalToWorld * toRoot))];
    }

    bool StandsAsSampled()
    {
        // What has moved by less, as a share of the device, stands as it did. With a larger one, places that it has uncovered would be missed.
        const float Still = 0.001f;
        var (now, least) = (Places(), Still * extent.Largest);
        return now.Count == sampledAt.Count && now.Zip(sampledAt).All(pair => pair.First.solid == pair.Second.solid
            && Vector3.Distance(pair.First.place.Translation, pair.Second.place.Translation) < least
            && Vector3.Distance(Vector3.TransformNormal(Vector3.One, pair.First.place), Vector3.TransformNormal(Vector3.One, pair.Second.place)) < Still);
    }

    /// <summary>A side that shows nearly as much as the broadest one. With a larger share, fewer sides do.</summary>
    public bool BroadEnough(string f) => AreaOn(f) is > 0 and var area && area >= 0.7f * SIDES.Max(AreaOn);

    public string BiggestSide() => SIDES.MaxBy(AreaOn)!;

    static IEnumerable<MeshCollider> CollidersOf(IEnumerable<MeshRenderer> renderers) =>
        renderers.Select(renderer => renderer.Node.Get<MeshCollider>()).OfType<MeshCollider>().Where(collider => collider.Active);

    static (int x, int y, int z) Cell(Vector3 p, float edge) =>
        ((int)MathF.Floor(p.X / edge), (int)MathF.Floor(p.Y / edge), (int)MathF.Floor(p.Z / edge));

    /// <summary>All that lies in the point's cell and the 26 round it.</summary>
    static IEnumerable<TItem> Around<TItem>(ILookup<(int, int, int), TItem> cells, Vector3 at, float edge)
    {
        var (x, y, z) = Cell(at, edge);
        for (int i = 0; i < 27 && cells.Count > 0; i++)
        {
            foreach (var item in cells[(x + i % 3 - 1, y + i / 3 % 3 - 1, z + i / 9 - 1)])
                yield return item;
        }
    }

    /// <summary>A grid of n by n rays at a side, on all cores. A hit without a collider is none.</summary>
    /// <param name="origin">Where a ray starts, from its place in the grid, 0 to 1.</param>
    RayHit[] SideHits(RaySnapshot targets, int side, int n, Func<Vector2, Vector3> origin)
    {
        var fromRoot = FromRoot;
        return Hits(targets, n, -Vector3.TransformNormal(SideDirs[side], fromRoot), share => Vector3.Transform(origin(share), fromRoot));
    }

    static RayHit[] Hits(RaySnapshot targets, int n, Vector3 inward, Func<Vector2, Vector3> origin)
    {
        var hits = new RayHit[n * n];
        Parallel.For(0, n, i =>
        {
            for (int j = 0; j < n; j++)
            {
                if (targets.Nearest(new Ray(origin(new Vector2(i + 0.5f, j + 0.5f) / n), inward), out var hit, RayLength))
                    hits[i * n + j] = hit;
            }
        });
        return hits;
    }

    static Vector3 OnSide(int side, Vector2 across, float height)
    {
        var (point, (u, v)) = (Vector3.Zero, TileAxes(side));
        (point[u], point[v], point[AxisOf(side)]) = (across.X, across.Y, height);
        return point;
    }

    IEnumerable<Sample> SampleSide(RaySnapshot solid, Bounds box, int side, int n, ILookup<(int, int, int), Sample> kept)
    {
        var (axis, (u, v), toRoot) = (AxisOf(side), TileAxes(side), ToRoot);
        var (corner, size) = (new Vector2(box.Min[u], box.Min[v]), new Vector2(box.Size[u], box.Size[v]));
        float height = box.Centre[axis] + SideDirs[side][axis] * (box.Size[axis] + 1);
        foreach (var hit in SideHits(solid, side, n, share => OnSide(side, corner + size * share, height)))
        {
            if (hit.Collider?.Node.Get<MeshRenderer>() is not { } renderer || !meshes.Contains(renderer))
                continue;
            // A slope counts on the side whose tile it shows, however steep it is: what nobody counts would stay bare.
            var normal = Vector3.TransformNormal(hit.Normal, toRoot).Normalised;
            if (part == null ? MathF.Abs(normal[axis]) <= SIDE_COS : AxisOf(SideOf(normal)) != axis)
                continue;
            var at = Vector3.Transform(hit.Point, toRoot);
            if (!InReach(solid, side, at) || (part != null && IsSteepInside(normal * MathF.Sign(Vector3.Dot(normal, SideDirs[side])), axis, at)))
                continue;
            yield return Keep(kept, new Sample { at = at, g = gid[renderer], uv = TileUV(side, at), c = -1, side = side, tile = TileOf(side, at) });
        }
    }

    /// <summary>What no side shows straight, such as the roof under a handset, but anybody sees who turns the device a little.</summary>
    IEnumerable<Sample> SampleAslant(RaySnapshot solid, List<Sample> straight, ILookup<(int, int, int), Sample> kept)
    {
        // A place that shows straight counts for all within so many spacings. With a larger one, fewer places are added beside it.
        const float CountsFor = 1.1f;
        var looks = new (Dictionary<(int, (int, int, int)), Sample> seen, HashSet<(int, (int, int, int))> regions)[Aslant.Length];
        Parallel.For(0, looks.Length, i => looks[i] = LookFrom(solid, Aslant[i]));
        var (seen, ways) = (new Dictionary<(int, (int, int, int)), Sample>(), new Dictionary<(int, (int, int, int)), int>());
        foreach (var (i, look) in looks.Index())
        {
            foreach (var (place, sample) in look.seen)
                seen.TryAdd(place, sample);
            foreach (var region in look.regions)
                ways[region] = ways.GetValueOrDefault(region) | (1 << i);
        }

        // Larger than that, as only the cells next to a place's own are searched.
        float edge = 1.4f * MathF.Max(step3.Max(), KEEP_CELL);
        var near = straight.ToLookup(sample => Cell(sample.at, edge));
        foreach (var sample in seen.Values)
        {
            if (BitOperations.PopCount((uint)ways[Region(sample.side, sample.at)]) < SeenFromMany || Around(near, sample.at, edge).Any(other =>
                other.tile == sample.tile && Vector3.Distance(other.at, sample.at) < CountsFor * step3[sample.side]))
                continue;
            yield return Keep(kept, sample);
        }
    }

    /// <summary>What of the paint one direction shows: a sample for each cell, and the regions round them.</summary>
    (Dictionary<(int, (int, int, int)), Sample> seen, HashSet<(int, (int, int, int))> regions) LookFrom(RaySnapshot solid, Vector3 way)
    {
        // With more rows of rays, smaller places are found, and making a coat takes longer.
        const int N = 32;
        // What looks this way by less than this isn't seen from here. With a larger one, fewer directions show a slope.
        const float Faces = 0.35f;
        var (toRoot, fromRoot, radius) = (ToRoot, FromRoot, partBox.Size.Length() / 2);
        var right = Vector3.Cross(way, MathF.Abs(way.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY).Normalised;
        var (up, inward) = (Vector3.Cross(right, way), -Vector3.TransformNormal(way, fromRoot));
        var (seen, regions) = (new Dictionary<(int, (int, int, int)), Sample>(), new HashSet<(int, (int, int, int))>());
        foreach (var hit in Hits(solid, N, inward, share => Vector3.Transform(
            partBox.Centre + extent.Length() * way + radius * ((2 * share.X - 1) * right + (2 * share.Y - 1) * up), fromRoot)))
        {
            if (hit.Collider?.Node.Get<MeshRenderer>() is not { } renderer || !meshes.Contains(renderer))
                continue;
            var normal = Vector3.TransformNormal(hit.Normal, toRoot).Normalised;
            normal = Vector3.Dot(normal, way) < 0 ? -normal : normal;
            if (Vector3.Dot(normal, way) < Faces)
                continue;
            var (at, side) = (Vector3.Transform(hit.Point, toRoot), SideOf(normal));
            if (IsSteepInside(normal, AxisOf(side), at))
                continue;
            seen.TryAdd((side, Cell(at, MathF.Max(step3[side], KEEP_CELL))),
                new Sample { at = at, g = gid[renderer], uv = TileUV(side, at), c = -1, side = side, tile = TileOf(side, at) });
            regions.Add(Region(side, at));
        }
        return (seen, regions);
    }

    /// <summary>A ray doesn't meet each place from each direction, so places are told apart more coarsely than samples.</summary>
    (int side, (int, int, int) cell) Region(int side, Vector3 at) => (side, Cell(at, 2 * MathF.Max(step3[side], KEEP_CELL)));

    /// <summary>Nobody paints the inside of a skirt, though it shows a little under the hem.</summary>
    /// <param name="normal">To the eye.</param>
    bool IsSteepInside(Vector3 normal, int axis, Vector3 at)
    {
        // What looks to its side by more than this isn't steep. With a larger one, more of what faces inward doesn't count.
        const float Steep = 0.72f;
        return MathF.Abs(normal[axis]) <= Steep && Vector3.Dot(normal, at - partBox.Centre) < 0;
    }

    /// <summary>The sample with the paint that its place has had.</summary>
    static Sample Keep(ILookup<(int, int, int), Sample> kept, in Sample sample)
    {
        foreach (var old in Around(kept, sample.at, KEEP_CELL))
        {
            if (old.side == sample.side && Vector3.Distance(old.at, sample.at) < KEEP_CELL)
                return sample with { c = old.c, round = old.round, from = old.from };
        }
        return sample;
    }

    /// <summary>What shows only straight through a hole, such as the inside of a back wall, no brush ever gets to.</summary>
    bool InReach(RaySnapshot solid, int side, Vector3 at)
    {
        // A place counts that shows from two of four directions which lean so far aside. With a larger one, fewer places in pits do.
        const float Lean = 0.35f;
        // Looking starts so far off the surface, as a share of the device, or that would hide itself. With a larger one, what lies close to it doesn't.
        const float OffSurface = 0.002f;
        if (Vector3.Dot(SideDirs[side], at - centre) > 0)
            return true;
        var ((u, v), fromRoot, free) = (TileAxes(side), FromRoot, 0);
        for (int i = 0; i < 4 && free < 2; i++)
        {
            var way = SideDirs[side];
            way[i < 2 ? u : v] = i % 2 == 0 ? Lean : -Lean;
            var ray = new Ray(Vector3.Transform(at + OffSurface * extent.Largest * way, fromRoot), Vector3.TransformNormal(way, fromRoot));
            free += solid.Nearest(ray, out _, RayLength) ? 0 : 1;
        }
        return free == 2;
    }

    void BuildNear()
    {
        near = [.. samples.Select(_ => new List<int>())];
        float edge = step3.Max(NearWithin);
        var cells = Enumerable.Range(0, samples.Length).ToLookup(i => Cell(samples[i].at, edge));
        foreach (var (i, sample) in samples.Index())
        {
            foreach (int j in Around(cells, sample.at, edge))
            {
                // Two sides of a thin wall are near, too.
                bool opposite = AxisOf(sample.side) == AxisOf(samples[j].side) && sample.side != samples[j].side;
                if (j <= i || opposite || Vector3.Distance(sample.at, samples[j].at) > NearWithin(step3[sample.side]))
                    continue;
                near[i].Add(j);
                near[j].Add(i);
            }
        }

        static float NearWithin(float step) => MathF.Max(step, 0.00001f) * NearSteps;
    }

    static bool IsBare(in Sample sample) => sample.c < 0;

    /// <summary>A point of the painted surface at which coverage is measured.</summary>
    struct Sample
    {
        public Vector3 at;

        /// <summary>Its place in its side's tile.</summary>
        public Vector2 uv;
        public int side;

        /// <summary>Its side's, or that of what lies behind the side's front.</summary>
        public int tile;

        /// <summary>The group of its part.</summary>
        public int g;

        /// <summary>Its paint's place in the palette; -1 while it is bare.</summary>
        public int c;

        /// <summary>It came round an edge.</summary>
        public bool round;

        /// <summary>The brushed place that its paint comes from; none where that creeps no farther.</summary>
        public Vector3? from;
    }
}
