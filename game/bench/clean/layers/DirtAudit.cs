namespace Velmora.Bench;

/// <summary>
/// Where dirt is on the stage, for the hands and the hints; and what probes and whoever makes a device ask about it. None of it changes the job.
/// </summary>
public sealed class DirtAudit(Level level) : CleaningTopic(level)
{
    readonly List<Node> patchyMarks = [];
    Material? patchyMat;

    /// <summary>A large mesh of a dirty part that has no dirt, and looks as if it had been forgotten.</summary>
    /// <param name="share">Of all that is seen of the part, from every side.</param>
    public sealed record PatchyFind(string part, string? partName, string mesh, string colour, float share, string where, MeshRenderer mf);

    public sealed record SharedTexelFind(string part, string? partName, SharedTexels m);

    public string CleanDebug => Cleaning.BenchDirt?.Debug3(Cleaning.Turning.ToCamPart(level.RepairBench.benchPart!)) ?? "";

    /// <summary>Where the bench part shows on the stage.</summary>
    public (Vector2 centre, float radius)? BenchPartScreen()
    {
        if (level.RepairBench.benchPart == null)
            return null;
        var box = WorldFx.BoundsOf(level.RepairBench.benchPart.obj);
        var outline = level.StageRectOf(box);
        return (world.Project(box.Centre), MathF.Max(outline.Width, outline.Height) / 2);
    }

    /// <summary>The stage points of a grid of n × n over the bench part at which a tool would meet dirt.</summary>
    public List<Vector2> DirtyScreenPoints(int n)
    {
        if (Cleaning.BenchDirt is not { } layer)
            return [];
        return [.. Grid(n).Where(at => IsDirty(layer, at))];
    }

    /// <summary>A tool would meet dirt at this stage point, or so far beside it.</summary>
    public bool DirtNear(Vector2 at, float reach) => Cleaning.BenchDirt is { } layer && (IsDirty(layer, at)
        || Enumerable.Range(0, 8).Any(way => IsDirty(layer, at + reach * Maths.Direction(way * MathF.Tau / 8))));

    /// <summary>A stroke that goes on like this from beside the part would meet dirt.</summary>
    public bool DirtOnWay(Vector2 from, Vector2 way)
    {
        const float Step = 10, Close = 30;
        // On a side that is finished, only a last speck right before the cursor is meant.
        return BenchPartScreen() is var (centre, radius)
            && (Meets(2 * Step, Close) || (!Cleaning.InView.NothingHere && Meets(Close, Vector2.Distance(from, centre) + 1.5f * radius)));

        bool Meets(float near, float far)
        {
            for (float gone = near; gone <= far; gone += Step)
            {
                if (DirtNear(from + gone * way, Step))
                    return true;
            }
            return false;
        }
    }

    bool IsDirty(Dirt layer, Vector2 at) => Cleaning.FirstOnLayer(Pick(at), layer) is { } hit && layer.DirtAt(hit.Uv) > 0.025f;

    /// <summary>One line on why the bench part doesn't get clean.</summary>
    public string CleanWhy()
    {
        if (Cleaning.BenchDirt is not { } layer)
            return "no dirt";
        const int Side = 7;
        var (part, (centre, radius)) = (level.RepairBench.benchPart!, BenchPartScreen()!.Value);
        var onPart = Grid(Side).SelectMany(at => Pick(at).Where(hit => part.colliders.Contains(hit.Collider)).Take(1).ToList()).ToList();
        var onDirt = onPart.FindAll(hit => layer.Colliders.Contains(hit.Collider));
        return $"dirt meshes {layer.meshes.Count} colliders {layer.Colliders.Count}; amount {layer.Amount():0.00}"
            + $"; grid {Side}x{Side}: part first {onPart.Count}, dirt mesh first {onDirt.Count}, "
            + $"uv (0,0) {onDirt.Count(hit => hit.Uv.LengthSquared() < 1e-10f)}, "
            + $"most dirt at a hit {onDirt.Select(hit => layer.DirtAt(hit.Uv)).DefaultIfEmpty().Max():0.00}"
            + $"; box c {centre:0.00} r {radius:0.0}; colliders {string.Join(" ", part.colliders.Take(6).Select(Describe))}"
            + $"; centre hits {string.Join(" ", Pick(centre).Take(5).Select(hit => $"{hit.Node.Name}@{hit.Distance:0.0}"))}";
    }

    string Describe(MeshCollider collider) => !collider.Exists() ? "null"
        : $"{collider.Node.Name}[{(collider.Active ? "on" : "off")} {(collider.Mesh is { } mesh ? $"{mesh.VertexCount}v" : "-")} "
            + $"@{world.Project(collider.Bounds.Centre):0.00} size {collider.Bounds.Size:0.00}]";

    IEnumerable<Vector2> Grid(int n)
    {
        if (n < 2 || BenchPartScreen() is not var (centre, radius))
            return [];
        return Enumerable.Range(0, n * n).Select(i => centre + 1.3f * radius * (new Vector2(i % n, i / n) / (n - 1) * 2 - Vector2.One));
    }

    List<RayHit> Pick(Vector2 at)
    {
        world.PickShared(at.X, at.Y, out var hits);
        return hits;
    }

    /// <summary>The meshes without dirt that make up at least this share of a dirty part, the largest first.</summary>
    public List<PatchyFind> PatchyDirt(float min)
    {
        List<PatchyFind> finds = [];
        foreach (var (part, layer) in Cleaning.dirts)
        {
            var solid = part.renderers.FindAll(shown => DirtPlan.IsSolid(shown) && shown.Node.ActiveInScene);
            var bare = solid.Except(layer.meshes).ToList();
            if (part.screw || solid.Count < 2 || bare.Count == 0)
                continue;
            var shares = SeenShares(solid, out var all);
            finds.AddRange(bare.Where(shown => shares.GetValueOrDefault(shown) >= min).Select(shown => new PatchyFind(
                part.Id, NameOf(part), shown.Node.Name, ColourOf(shown), shares.GetValueOrDefault(shown), Where(shown, all), shown)));
        }
        return [.. finds.OrderByDescending(find => find.share)];
    }

    /// <summary>How much of what is seen of these meshes from every side each of them is. One that is never seen is absent.</summary>
    public static Dictionary<MeshRenderer, float> SeenShares(List<MeshRenderer> meshes, out Bounds all)
    {
        const int Side = 20;
        all = meshes.Aggregate(Bounds.Empty, (box, shown) => box.With(shown.Bounds));
        var owners = meshes.ToDictionary(shown => shown.Node.Add(new MeshCollider { Mesh = shown.Mesh }));
        try
        {
            var (snapshot, reach, seen) = (Rays.Snapshot(owners.Keys), all.Extents.Length(), new List<MeshRenderer>());
            float distance = 3 * reach + 1;
            foreach (var way in LevelAudit.AuditDirs)
            {
                var across = Vector3.Cross(way, MathF.Abs(way.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX).Normalised;
                var up = Vector3.Cross(way, across);
                for (int i = 0; i < Side * Side; i++)
                {
                    var place = (new Vector2(i / Side, i % Side) * 2 / (Side - 1) - Vector2.One) * reach;
                    var from = all.Centre + distance * way + place.X * across + place.Y * up;
                    if (snapshot.Nearest(new Ray(from, -way), out var hit, 2 * distance))
                        seen.Add(owners[hit.Collider]);
                }
            }
            return seen.CountBy(shown => shown).ToDictionary(count => count.Key, count => count.Value / (float)seen.Count);
        }
        finally
        {
            foreach (var collider in owners.Keys)
                collider.DestroyNow();
        }
    }

    /// <summary>Middle, top, bottom, back, front, right or left, as the device stands.</summary>
    public string Where(MeshRenderer mf, Bounds all)
    {
        var off = level.device.VectorToLocal(mf.Bounds.Centre - all.Centre);
        var share = Vector3.Abs(off) / Vector3.Max(Vector3.Abs(level.device.VectorToLocal(all.Extents)), new Vector3(0.0001f));
        return share.Largest < 0.25f ? "giữa"
            : share.Largest == share.Y ? (off.Y > 0 ? "trên" : "dưới")
            : share.Largest == share.Z ? (off.Z > 0 ? "sau" : "trước")
            : off.X > 0 ? "phải" : "trái";
    }

    /// <summary>Shows the finds in magenta, for a picture.</summary>
    public void PatchyMark(IEnumerable<PatchyFind> finds)
    {
        PatchyUnmark();
        if (Shader.Find("Velmora/HintXray") is not { } shader)
            return;
        patchyMat ??= level.Own(new Material(shader) { Colour = new Colour(1, 0.1f, 0.85f) });
        foreach (var find in finds.Where(find => find.mf.Exists() && find.mf.Mesh != null))
            patchyMarks.Add(Shine.Twin(find.mf, "patchy mark", patchyMat));
    }

    public void PatchyUnmark()
    {
        patchyMarks.ForEach(mark => mark.DestroyNow());
        patchyMarks.Clear();
    }

    /// <summary>How much of each layer is drawn at two places of its part, the worst first.</summary>
    public List<SharedTexelFind> SharedTexelReport()
    {
        Cleaning.Preparation.FinishDirt();
        var finds = Cleaning.dirts.Select(entry => new SharedTexelFind(entry.Key.Id, NameOf(entry.Key), entry.Value.MeasureShared()));
        return [.. finds.OrderByDescending(find => find.m.dustShare).ThenByDescending(find => find.m.PlacedShare)];
    }

    public static string? NameOf(Part part) => string.IsNullOrEmpty(part.def.nameVi) ? part.def.name : part.def.nameVi;

    static string ColourOf(MeshRenderer shown) =>
        (Array.Find(shown.Materials, material => material != null)?.Colour ?? new Colour(0.5f, 0.5f, 0.5f)).WithAlpha(1).ToString()
            .ToLowerInvariant();
}
