using System.Globalization;

namespace Velmora.Bench;

// The steps of construction that make live parts of a loaded device, and what is undone when the job is released.
public sealed partial class Level
{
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
        var part = new Part(record, node, live)
        {
            screw = record.screw,
            outDir = OutDirOf(record, live),
            dist = live?.dist ?? record.dist,
            box = ToBounds(record.box),
        };

        // What turns as it comes out must turn about its own axis.
        var pivotShift = Vector3.Zero;
        if (record.screw)
            (part.scale, pivotShift) = ScrewLooks.PoseScrewAsGame(node, inner, record, live, index, plan, record.scale);
        else if (record.twist)
            pivotShift = ScrewLooks.CentreOnAxis(node, inner.DirectionToWorld(part.outDir));
        if (pivotShift.LengthSquared() >= 1e-10f)
            part.box = Bounds.Around(part.box.Centre - inner.VectorToLocal(pivotShift) / MathF.Max(part.scale, 1e-4f), part.box.Size);
        if (record.screw || record.twist)
            part.mid = MeshMid(node);
        if (record.screw)
            node.Add<LitAsOne>().GoesAlong = true;

        (part.homePos, part.homeQuat) = (node.LocalPosition, node.LocalRotation);
        return part;
    }

    public static Vector3 OutDirOf(PartData record, LivePart? live) => DeviceData.ToEngine(live?.outDir ?? record.outDir).Normalised;

    /// <summary>A record's box in the engine's space; a small one when the record has none.</summary>
    public static Bounds ToBounds(Box3Data? box) => box is { min.Length: >= 3, max.Length: >= 3 }
        ? Bounds.Of([DeviceData.ToEngine(box.min), DeviceData.ToEngine(box.max)])
        : Bounds.Around(Vector3.Zero, new Vector3(0.1f));

    /// <summary>Of the two ways round the hinge, the one that carries the part further out wins.</summary>
    void ReadSwing(Part part)
    {
        foreach (var (id, axis, angle, pivot) in plan?.Lines.Swing ?? [])
        {
            if (id != part.Id)
                continue;
            var arm = part.homePos + part.box.Centre * part.scale - pivot;
            var (forth, back) = (Maths.AngleAxis(angle, axis), Maths.AngleAxis(-angle, axis));
            part.swings = true;
            part.swingQ = Vector3.Dot(forth * arm, part.outDir) >= Vector3.Dot(back * arm, part.outDir) ? forth : back;
            part.swingPivot = pivot;
        }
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

    public static bool Blended(Material material) => material.GetFloat(LookIds.Surface) > 0.5f || material.Queue > RenderQueue.LastOpaque;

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
        // A calm player keeps to it: measured with the relaxed persona, whose hands are a little quicker than a person's.
        const float PerPart = 16, PerDirt = 35, PerRepair = 20, PerFinish = 120, PerWish = 40;
        stats.parSeconds = 20 + PerPart * parts.Count + PerDirt * parts.Count(part => part.dirt != null)
            + PerRepair * parts.Count(part => part.broken) + PerFinish * parts.Count(Refinishing.refinishForced.Contains)
            + PerWish * parts.Count(part => part.style.paintWant || part.style.stickerWant);
        stats.mistakeLimit = data.game?.mistakeLimit ?? 10;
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

    /// <summary>The target meshes take the source's materials.</summary>
    void ApplySameMat()
    {
        var renderers = inner.AllUnder<MeshRenderer>(inactiveToo: true);
        foreach (var (targetName, sourceName) in plan?.Lines.SameMat ?? [])
        {
            if (renderers.Find(renderer => renderer.Node.Name == sourceName) is not { } source)
            {
                Log.Warn($"[{data.key}] sameMat: no mesh {sourceName}");
                continue;
            }
            foreach (var target in renderers.Where(renderer => renderer.Node.Name == targetName))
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
        Order.tearSet?.Remove(part);
        Cleaning.Forget(part);
        Order.CloseGap(Order.needs, part);
        Order.CloseGap(Order.below, part);

        if (Marks.Ghosts.ghosts.Remove(part, out var ghost))
            HoleGhosts.DropFader(ghost);
        foreach (var collider in part.colliders)
            colliderPart.Remove(collider);
        part.obj.Active = false;
    }

    /// <summary>Clears the bench for handing the job back. Gives the node that holds the device, and the loose parts beside it.</summary>
    public (Node parent, List<Node> loose) PutAway()
    {
        Unscrewing.CancelHold();
        Dock.HideDock();
        foreach (var rig in Cleaning.Tools.AllRigs().Where(rig => rig is { visible: true }))
            rig!.Show(false);
        hud.BeginBadges();
        hud.EndBadges();
        View.HideContact();

        var parent = RepairBench.benchPart != null && RepairBench.bench != null ? RepairBench.bench : device;
        var beside = parts.Where(part => !part.inDevice && part != RepairBench.benchPart).Select(part => part.obj);
        return (parent, [.. beside.Where(node => node is { Alive: true, Active: true } && !node.IsUnder(parent))]);
    }
}
