namespace Velmora.Look;

/// <summary>
/// Decides which of a painted layer's dirt a player can see and reach, takes the rest away, and says whether the part is still a
/// cleaning job. The main thread only copies the scene; a worker does the rest.
/// </summary>
sealed class ReachCheck(Dirt dirt)
{
    /// <summary>Fewer texels of the measuring grid than this are not worth a side, a view or a job.</summary>
    const int FewestTexels = 12;

    const float LeastDirt = 1530;
    const int AllViews = -1;

    /// <summary>What is seen by a smaller share than this of what the part's most open quarter is, is overlooked.</summary>
    const float Hidden = 0.3f;

    /// <summary>So is what has a smaller share than this of open places round it.</summary>
    const float Clear = 0.8f;

    readonly List<(DirtSurface Surface, bool IsDirty)> scene = [];
    RayTrim? rays;

    // For each view, the measuring texels that it shows; for each texel of the layer, a bit for each view that shows it.
    int[][] shown = [];
    int[]? visBits;

    // For each texel of the layer: see DirtMeasures.sight.
    float[] sight = [];

    public IEnumerable<Task?> Steps(Action<bool> done)
    {
        if (!Guarded(ReachRead, otherwise: false))
        {
            done(true);
            yield break;
        }
        var work = Task.Run(() => Guarded(Check, otherwise: true));
        yield return work;
        done(work.Result);
    }

    // A check that fails leaves the dirt as it is by then.
    static bool Guarded(Func<bool> step, bool otherwise)
    {
        try
        {
            return step();
        }
        catch (Exception fault)
        {
            Log.Warn($"[dirt] reach check failed {fault}");
            return otherwise;
        }
    }

    // False when none of the dirty meshes is drawn, so that there is nothing to look at.
    bool ReachRead()
    {
        foreach (var renderer in dirt.root.AllUnder<MeshRenderer>().Where(renderer => renderer is { Active: true, Mesh: not null }))
        {
            if (dirt.Layout.Surfaces.Find(surface => surface.Renderer == renderer) is { } own)
                scene.Add((own, true));
            else if (RayTrim.Hides(renderer))
                scene.Add((new DirtSurface(dirt.root, renderer, renderer.Mesh!), false));
        }
        if (!scene.Exists(each => each.IsDirty))
            return false;
        rays = RayTrim.For(dirt);
        return true;
    }

    bool Check()
    {
        var source = DirtRepeats.SourceOf(dirt, scene, rays);
        if (DirtRepeats.Reached(source) is { } known)
        {
            TakeOver(known);
            return true;
        }
        ReachDraw();
        if (!ReachEnd())
            return false;
        dirt.PrepareReach();
        dirt.Positions?.DropNormals();
        DirtRepeats.Keep(source, dirt);
        return true;
    }

    void TakeOver(DirtRepeats.ReachedLayer known)
    {
        var measures = dirt.Measures;
        dirt.Take(known.Coat);
        (measures.mask, measures.sight) = (known.Mask, known.Sight);
        measures.Cells();
        measures.Zones.ZoneLayout();
        dirt.AmountChanged();
        measures.SetBaseline();
        measures.Zones.ZoneMeasure();
        measures.views = known.Views;
        measures.Zones.PreparePatches();
        // With all that the tools need, and without the normals that were needed up to here.
        dirt.Take(known.Positions);
        dirt.PrepareReach();
    }

    void ReachDraw()
    {
        var box = DirtSurface.BoxOf(scene.Select(each => each.Surface));
        var pictures = new ViewPicture[DirtView.Views.Length];
        Parallel.For(0, pictures.Length, view =>
        {
            pictures[view] = new ViewPicture(DirtView.Views[view], box);
            foreach (var (surface, isDirty) in scene)
                pictures[view].Draw(surface, isDirty);
        });
        shown = [.. pictures.Select(picture => picture.MeasureTexels(dirt.atlas))];
        if (Dirt.OldDustArg)
            return;

        var positions = dirt.EnsurePosMap();
        int[] bits = visBits = new int[positions.Count];
        sight = new float[positions.Count];
        Parallel.ForEach(positions.Placed, texel =>
        {
            var normal = positions.FaceNormal(texel);
            float faced = 0, seen = 0;
            for (int view = 0; view < pictures.Length; view++)
            {
                bool shows = pictures[view].Shows(positions, texel);
                bits[texel] |= shows ? 1 << view : 0;
                float facing = normal == default ? 1 : MathF.Max(0, Vector3.Dot(normal, pictures[view].towardsEye));
                (faced, seen) = (faced + facing, seen + (shows ? facing : 0));
            }
            sight[texel] = seen / MathF.Max(faced, 0.001f);
        });
        int seen = positions.Placed.Count(texel => bits[texel] != 0), placed = positions.Placed.Length;
        dirt.Say($"the views show {seen} of {placed} placed texels by their places ({placed - seen} in none)");
    }

    bool ReachEnd()
    {
        var measures = dirt.Measures;
        int views = dirt.sides != null || dirt.noTrim || dirt.EvenWanted ? AllViews : BestViews();
        bool[] grown = Grown(shown.Where((_, view) => (views >> view & 1) != 0).SelectMany(texels => texels));
        if (grown.Count(true) < FewestTexels)
            return false;
        measures.mask = grown;
        measures.Cells();
        if (dirt.sides is { } sides && !KeepSeenSides(sides))
            return false;

        new DustSpill(dirt).Spill();
        var cuts = new DirtCuts(dirt);
        if (dirt is { sides: { } dirty, atlas: true, insideOnly: false, OnBothFaces: false, Positions: not null } && !Dirt.OldDustArg)
            cuts.CutBehind(dirty);
        if (visBits != null)
        {
            cuts.CutUnseen(visBits, views);
            WeighBySight();
        }
        else
            cuts.CutOutside(grown);
        if (rays?.TrimToRays(visBits) is { } reached)
        {
            shown = reached;
            measures.mask = DirtMeasures.Flagged(reached.SelectMany(texels => texels));
            measures.Cells();
        }
        measures.Zones.ZoneLayout();
        cuts.SoftenCuts();
        cuts.PadFollowOwners();
        if (dirt.atlas)
            TexelMath.ClearDeadSpot(dirt.layer);
        dirt.AmountChanged();

        if (measures.MeasureRaw() < LeastDirt)
            return false;
        measures.SetBaseline();
        measures.Zones.ZoneMeasure();
        measures.views = shown;
        return true;
    }

    // What lies deep between other things hardly looks dirty, so there is no dirt, and what lies a little hidden counts the less.
    void WeighBySight()
    {
        var (positions, px) = (dirt.Positions!, dirt.layer.Px);
        int[] dirty = Array.FindAll(positions.Placed, texel => px[4 * texel + 3] > dirt.Film);
        if (dirty.Length == 0)
            return;
        float open = dirty.Select(texel => sight[texel]).OrderDescending().ElementAt(dirty.Length / 4);
        // Between the views' pixels it has steps, which would leave teeth where dirt is cut off beside a rim or a wire.
        float[] clear = Array.ConvertAll(sight, seen => seen < Hidden * open ? 0f : 1), smooth = [.. sight];
        DirtFilters.Blur(clear, positions.PlacedFlags(), dirt.S, dirt.S / 128);
        DirtFilters.Blur(smooth, positions.PlacedFlags(), dirt.S, dirt.S / 128);
        var texels = dirt.Texels;
        float[] sums = new float[DirtMeasures.Count], counts = new float[DirtMeasures.Count];
        int hidden = 0, block = dirt.S / Dirt.M;
        foreach (int texel in positions.Placed)
        {
            if (clear[texel] < Clear && texels[texel].W > 0)
                (texels[texel], hidden) = (default, hidden + 1);
            int coarse = texel % dirt.S / block + texel / dirt.S / block * Dirt.M;
            // A place that shows by itself amid what is hidden is hardly noticed.
            float share = MathF.Min(sight[texel], smooth[texel]) / open;
            (sums[coarse], counts[coarse]) = (sums[coarse] + TexelMath.Smooth(Hidden / 2, 0.8f, share), counts[coarse] + 1);
        }
        dirt.Measures.sight = [.. sums.Zip(counts, (sum, count) => count > 0 ? sum / count : 1)];
        dirt.Say($"{hidden} of {dirty.Length} dirty texels lie too hidden to be cleaned (usual sight {open:0.00}), cut");
    }

    // The view that shows most, and a second if that adds enough.
    int BestViews()
    {
        var seen = new HashSet<int>();
        int chosen = 0;
        foreach (float least in (float[])[float.Epsilon, FewestTexels])
        {
            int best = Enumerable.Range(0, shown.Length).MaxBy(Adds);
            if (Adds(best) < least)
                break;
            seen.UnionWith(shown[best]);
            chosen |= 1 << best;
        }
        return chosen;

        float Adds(int view) => shown[view].Count(texel => !seen.Contains(texel)) * DirtView.Views[view].Weight;
    }

    static bool[] Grown(IEnumerable<int> texels)
    {
        bool[] grown = new bool[DirtMeasures.Count];
        foreach (int texel in texels)
        {
            grown[texel] = true;
            foreach (var step in TexelRings.Eight)
            {
                if (TexelRings.Beside(texel, step, Dirt.M) is >= 0 and var other)
                    grown[other] = true;
            }
        }
        return grown;
    }

    // A side of which little is seen hands its dirt to one that shows more. False when there is none.
    bool KeepSeenSides(int[] sides)
    {
        int[] seen = [.. dirt.Measures.cellTexels.Select(texels => texels.Count)];
        int[] good = [.. DirtCells.All.Where(cell => seen[cell] >= MathF.Max(FewestTexels, 0.3f * seen.Max()))
            .OrderByDescending(cell => seen[cell])];
        int[] kept = [.. sides.Where(good.Contains).Concat(good.Except(sides)).Take(sides.Length)];
        if (kept.Length == 0)
            return false;
        if (kept.SequenceEqual(sides))
            return true;
        dirt.sides = kept;
        dirt.Coat.Repaint();
        return true;
    }
}
