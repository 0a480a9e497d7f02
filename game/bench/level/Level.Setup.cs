using System.Globalization;

namespace Velmora.Bench;

// The steps of construction that make live parts of a loaded device, and what is undone when the job is released.
public sealed partial class Level
{
    /// <summary>Stands in for a list that a plan lacks. Never filled.</summary>
    public static readonly List<string> NoWords = [];
    static readonly PropertyId SurfaceId = "_Surface";

    /// <summary>Materials, meshes and textures made for this job alone; they are destroyed with it.</summary>
    public readonly List<Asset> owned = [];

    /// <summary>Hands something to the job, to be destroyed with it.</summary>
    public T Own<T>(T asset) where T : Asset
    {
        owned.Add(asset);
        return asset;
    }

    void MakeParts(Node template)
    {
        var copy = template.Clone(root);
        copy.Name = data.key;
        Quality.FullTextures(copy);
        var keyNode = DevicePose.FindDevice(copy, data);
        BakeColliders(data.parts.Select(record => keyNode?.Find(record.id)));

        foreach (var record in data.parts)
        {
            if (keyNode?.Find(record.id) is not { } node)
            {
                Log.Warn($"[{data.key}] part node {record.id} missing");
                continue;
            }
            var part = MakePart(record, node);
            ReadSwing(part);
            HideNodes(part);
            Tag(part);
            parts.Add(part);
            byId[record.id] = part;
        }
        copy.DestroyNow();
    }

    /// <summary>Builds the ray trees of the nodes' meshes on all cores, each mesh once, and waits for them.</summary>
    public static void BakeColliders(IEnumerable<Node?> nodes)
    {
        var renderers = nodes.SelectMany(node => node?.AllUnder<MeshRenderer>(inactiveToo: true) ?? []);
        Rays.Prepare(renderers.Select(renderer => renderer.Mesh).OfType<Mesh>().Where(mesh => mesh.VertexCount > 0).Distinct());
    }

    Part MakePart(PartData record, Node node)
    {
        node.SetParent(inner);
        var live = data.Live(record.id);
        var part = new Part(record, node)
        {
            live = live,
            screw = record.screw,
            outDir = OutDirOf(record, live),
            dist = live?.dist ?? record.dist,
            box = ToBounds(record.box),
            dirt = string.IsNullOrEmpty(live?.dirt) ? null : live.dirt,
            broken = live?.broken ?? false,
            wasBroken = live?.broken ?? false,
        };

        // What turns as it comes out must turn about its own axis.
        var pivotShift = Vector3.Zero;
        if (record.screw)
            (part.scale, pivotShift) = PoseScrewAsGame(node, inner, record, live, index, plan, record.scale);
        else if (record.twist)
            pivotShift = CentreOnAxis(node, inner.DirectionToWorld(part.outDir));
        if (pivotShift.LengthSquared() >= 1e-10f)
            part.box = Bounds.Around(part.box.Centre - inner.VectorToLocal(pivotShift) / MathF.Max(part.scale, 1e-4f), part.box.Size);
        if (record.screw || record.twist)
            part.mid = MeshMid(node);

        (part.homePos, part.homeQuat) = (node.LocalPosition, node.LocalRotation);
        return part;
    }

    static Vector3 OutDirOf(PartData record, LivePart? live) => DeviceData.ToEngine(live?.outDir ?? record.outDir).Normalised;

    /// <summary>A record's box in the engine's space; a small one when the record has none.</summary>
    public static Bounds ToBounds(Box3Data? box) => box is { min.Length: >= 3, max.Length: >= 3 }
        ? Bounds.Of([DeviceData.ToEngine(box.min), DeviceData.ToEngine(box.max)])
        : Bounds.Around(Vector3.Zero, new Vector3(0.1f));

    /// <summary>
    /// The plan's "id:axis:degrees:pivot". Of the two ways round the hinge, the one that carries the part further out wins.
    /// </summary>
    void ReadSwing(Part part)
    {
        foreach (string line in plan?.swing ?? NoWords)
        {
            if (line?.Split(':') is not [var id, var axisText, var angleText, var pivotText] || id != part.Id)
                continue;
            if (NumbersIn(axisText) is not { } along || NumbersIn(angleText) is not [var angle] || NumbersIn(pivotText) is not { } at)
                continue;
            var (axis, pivot) = (DeviceData.ToEngine(along).Normalised, DeviceData.ToEngine(at));
            if (axis == Vector3.Zero || MathF.Abs(angle) < 1)
                continue;

            var arm = part.homePos + part.box.Centre * part.scale - pivot;
            var (forth, back) = (Maths.AngleAxis(angle, axis), Maths.AngleAxis(-angle, axis));
            part.swings = true;
            part.swingQ = Vector3.Dot(forth * arm, part.outDir) >= Vector3.Dot(back * arm, part.outDir) ? forth : back;
            part.swingPivot = pivot;
        }
    }

    /// <summary>Numbers between commas, as plans write them; null when one doesn't parse.</summary>
    public static float[]? NumbersIn(string text)
    {
        float[] numbers = Array.ConvertAll(text.Split(','),
            piece => float.TryParse(piece, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : float.NaN);
        return numbers.All(float.IsFinite) ? numbers : null;
    }

    void HideNodes(Part part)
    {
        foreach (var node in part.obj.Tree().Where(node => node != part.obj && plan?.hideNodes?.Contains(node.Name) == true))
            node.DestroyNow();
    }

    /// <summary>Makes the part touchable, and gives it materials of its own that looks and effects may change.</summary>
    void Tag(Part part)
    {
        foreach (var renderer in part.obj.AllUnder<MeshRenderer>(inactiveToo: true))
        {
            if (renderer.Mesh is { } mesh)
            {
                var collider = renderer.Node.Add(new MeshCollider { Mesh = mesh });
                part.colliders.Add(collider);
                colliderPart[collider] = part;
            }
            renderer.Materials = [.. renderer.Materials.Select(CopyForPart)];
            bool solid = renderer.Materials.Any(material => material != null && !Blended(material));
            renderer.Shadows = solid ? ShadowCasting.On : ShadowCasting.Off;
            part.renderers.Add(renderer);
        }
    }

    Material? CopyForPart(Material? shared)
    {
        if (shared == null)
            return null;
        var copy = Own(new Material(shared) { Name = shared.Name });
        // An opened device shows its walls from inside.
        if (!Blended(copy))
            copy.Cull = Cull.Off;
        return copy;
    }

    public static bool Blended(Material material) => material.GetFloat(SurfaceId) > 0.5f || material.Queue > RenderQueue.LastOpaque;

    void WarnOfUnknownWaits()
    {
        foreach (var part in parts)
        {
            foreach (string? id in part.def.after.Where(id => !byId.ContainsKey(id)))
                Log.Warn($"[{data.key}] {part.Id}.after: unknown part \"{id}\"");
        }
    }

    void SetLimits()
    {
        int issues = parts.Count(part => part.dirt != null) + parts.Count(part => part.broken)
            + parts.Count(Refinishing.refinishForced.Contains);
        stats.parSeconds = 20 + 4.5f * parts.Count + 12 * issues + 25 * parts.Count(part => part.paintWant || part.stickerWant);
        mistakeLimit = data.game?.mistakeLimit ?? 10;
        radius = data.game is { radius: > 0 } job ? job.radius : data.radius;
    }

    void CentreDevice()
    {
        if (CentreBox(inDeviceOnly: false) is { } box)
            inner.LocalPosition = -box.Centre;
        else
            inner.LocalPosition = data.game?.innerOffset is { } offset ? DeviceData.ToEngine(offset) : -data.CenterEngine;
    }

    void ApplyLook()
    {
        OldLook.Tasks = Cleaning.OldLookTasks();
        try
        {
            DeviceLook.Apply(inner, data, index);
        }
        finally
        {
            OldLook.Tasks = null;
        }
    }

    /// <summary>The plan's "target>source": the target meshes take the source's materials.</summary>
    void ApplySameMat()
    {
        var renderers = inner.AllUnder<MeshRenderer>(inactiveToo: true);
        foreach (string line in plan?.sameMat ?? NoWords)
        {
            if (line?.Split('>') is not [var targetName, var sourceName])
                continue;
            if (renderers.Find(renderer => renderer.Node.Name == sourceName.Trim()) is not { } source)
            {
                Log.Warn($"[{data.key}] sameMat: no mesh {sourceName}");
                continue;
            }
            foreach (var target in renderers.Where(renderer => renderer.Node.Name == targetName.Trim()))
                target.Materials = [.. source.Materials];
        }
    }

    public Dictionary<string, Node> NodesById(Func<Part, bool> which) =>
        byId.Values.Where(which).ToDictionary(part => part.Id, part => part.obj);

    /// <summary>A negative travel in the record means: far enough to clear the seat.</summary>
    void SetDefaultTravel()
    {
        foreach (var part in parts.Where(part => part.dist < 0))
            part.dist = 0.12f * radius + 1.1f * Vector3.Dot(part.box.Size, Vector3.Abs(part.outDir));
    }

    void ReleaseScene()
    {
        // Destroyed at the frame's end, but out of the next job's rays and pictures at once.
        root.Active = false;
        Kill(root);
        owned.ForEach(Kill);
        owned.Clear();
    }

    /// <summary>Destroys it if it exists: at the end of the frame while the game runs, else at once.</summary>
    public static void Kill(Node? node)
    {
        if (!node.Exists())
            return;
        if (App.Running)
            node.Destroy();
        else
            node.DestroyNow();
    }

    public static void Kill(Component? component) => component.IfAlive()?.Destroy();

    public static void Kill(Asset? asset) => asset?.Destroy();

    public static IEnumerable<Material> MaterialsUnder(Node? node) =>
        (node?.AllUnder<MeshRenderer>(inactiveToo: true) ?? []).SelectMany(renderer => renderer.Materials).OfType<Material>();

    /// <summary>A text of the device's record in the player's language.</summary>
    public string D(string? vi, string? en) => Lang.Data(data.AssetKey, vi, en);

    /// <summary>Takes a part out of the job for good. Its node stays, hidden.</summary>
    public void Forget(Part part)
    {
        parts.Remove(part);
        byId.Remove(part.Id);
        Mat.Remove(part);
        tearSet?.Remove(part);
        Cleaning.Forget(part);
        part.spot = null;
        CloseGap(needs, part);
        CloseGap(below, part);

        if (ghosts.Remove(part, out var ghost))
            DropFader(ghost);
        foreach (var collider in part.colliders)
            colliderPart.Remove(collider);
        part.obj.Active = false;
    }

    /// <summary>Those who waited for the part now wait for what it waited for: a cover must not close over an empty case.</summary>
    static void CloseGap(Dictionary<Part, List<Part>> waits, Part gone)
    {
        waits.Remove(gone, out var inherited);
        foreach (var (part, list) in waits)
        {
            if (list.Remove(gone))
                list.AddRange([.. (inherited ?? []).Where(other => other != part && !list.Contains(other))]);
        }
    }
}
