using Workshop;

namespace GameTests;

/// <summary>Parts to put dirt on, and a hand that wipes them as the bench does: for the layers' tests, pictures and budget.</summary>
static class DirtRig
{
    /// <summary>A mesh with a collider, under a node of its own that stands for the part.</summary>
    public static Node Part(Mesh mesh, Vector3 size, Colour? colour = null, float metal = 0)
    {
        var part = new Node("part");
        AddPiece(part, mesh, size, Enamel(colour ?? Colour.Hex(0xEE7416), metal));
        return part;
    }

    public static Node AddPiece(Node part, Mesh mesh, Vector3 size, Material material, Vector3 at = default)
    {
        var piece = new Node($"piece {part.Children.Count}", part) { LocalScale = size, LocalPosition = at };
        piece.Add(new MeshRenderer(mesh, material));
        piece.Add(new MeshCollider { Mesh = mesh });
        return piece;
    }

    public static Material Enamel(Colour colour, float metal = 0)
    {
        var material = new Material("Velmora/DeviceLit") { Colour = colour };
        material.Set(LookIds.Roughness, 0.36f);
        material.Set(LookIds.Metallic, metal);
        material.Set("_Clearcoat", 0.5f);
        return material;
    }

    /// <summary>The cube of side 2 whose faces bear their names.</summary>
    public static Node LetteredCube()
    {
        var cube = GlbFile.Load(Resources.FileOf("look/cube.glb")!);
        DeviceLook.NoWear(cube);
        AddColliders(cube);
        return cube;
    }

    /// <summary>The dirty parts of a device, each taken out of it and lying at the origin, not active.</summary>
    public static List<(Node Part, PartData Record)> DirtyParts(string key)
    {
        var loaded = DeviceLoader.Load(key)!;
        var (data, device) = (loaded.data, loaded.template!.Clone());
        DeviceLook.Apply(device.FindDeep(data.parts[0].id)!.Parent!, data, Math.Max(0, GameLevels.IndexOf(key)));
        var parts = data.parts.Where(record => record.dirt).Select(record => (device.FindDeep(record.id)!, record)).ToList();
        foreach (var (part, _) in parts)
        {
            part.SetParent(null);
            AddColliders(part);
            part.Position -= part.AllUnder<MeshRenderer>().Aggregate(Bounds.Empty, (box, renderer) => box.With(renderer.Bounds)).Centre;
            part.Active = false;
        }
        device.Active = false;
        return parts;
    }

    /// <summary>Not yet built, so that a plan's settings can be made.</summary>
    public static Dirt On(
        Node part, string? look = null, float strength = 1.6f, double seed = 7, string inside = "false", bool forceSides = false,
        float fade = 1) =>
        new(part, part.AllUnder<MeshRenderer>(), seed, "dust", false, strength, inside, fade, forceSides, look, null, null, false, false,
            tool: null);

    /// <summary>As the device's record and its job's plan say.</summary>
    public static Dirt On(Node part, PartData record, string key)
    {
        var data = DeviceLoader.Load(key)!.data;
        var task = LevelPlan.Local(key)?.tasks.Find(each => each.part == record.id && each.tool != null);
        int job = Math.Max(0, GameLevels.IndexOf(key));
        var meshes = DirtPlan.DirtMeshesFor(part, Dirt.MeshesOf(part, record), part.AllUnder<MeshRenderer>(), task, job);
        var dirt = new Dirt(
            part, meshes, data.parts.IndexOf(record) + 31 * job, record.dirtKind, oneSide: job == 0,
            DirtPlan.Strength(data.dirtStrength, task, job), DirtPlan.Inside(record, task), record.dirtFade ?? 1, record.dirtSides,
            record.dirtLook, record.dirtBase, record.dirtBase2, record.dirtAll, record.dirtFront, task?.tool);
        DirtPlan.ApplyDirtTask(dirt, task);
        DirtPlan.SizeDirt(dirt, task, task?.tool, data.radius);
        return dirt;
    }

    /// <summary>All that is done on the main thread to make a layer ready, a step at a time.</summary>
    public static IEnumerable<Task?> Steps(Dirt dirt, Action<bool> done)
    {
        bool isJob = false;
        foreach (var step in dirt.Build().Append(null).Concat(dirt.ReachSteps(reached => isJob = reached)))
            yield return step;
        if (isJob)
        {
            dirt.Update();
            dirt.PrepareReach();
            dirt.Show();
        }
        done(isJob);
    }

    /// <summary>Whether it is a cleaning job.</summary>
    public static bool TryBuild(Dirt dirt)
    {
        bool isJob = false;
        foreach (var step in Steps(dirt, reached => isJob = reached))
            step?.Wait();
        return isJob;
    }

    public static Dirt Built(Dirt dirt) => TryBuild(dirt) ? dirt : throw new InvalidOperationException("No tool can reach its dirt.");

    /// <summary>Where a ray first meets the dirty meshes.</summary>
    public static RayHit? Touch(Dirt dirt, Ray ray)
    {
        RayHit? nearest = null;
        foreach (var collider in dirt.Colliders)
        {
            if (collider.Cast(ray, out var hit) && !(hit.Distance > nearest?.Distance))
                nearest = hit;
        }
        return nearest;
    }

    /// <summary>One stamp of a brush whose bristles stand in a line along <paramref name="halfWidth"/>.</summary>
    public static bool Brush(Dirt dirt, Ray ray, Vector3 halfWidth, float strength = 3, float share = 1)
    {
        if (Touch(dirt, ray) is not { } hit)
            return false;
        var longWay = Maths.ProjectOnPlane(halfWidth, hit.Normal).Normalised * halfWidth.Length();
        dirt.SetReach(hit, 1.3f * halfWidth.Length(), -ray.Direction);
        if (dirt.TexelOffset(hit, longWay) is { } u && dirt.TexelOffset(hit, Vector3.Cross(hit.Normal, longWay) * 0.35f) is { } v)
            dirt.ScrubShape(hit.Uv, u, v, round: 1, feather: 0.4f, streaks: 0.15f, strength, share, blade: false);
        dirt.ClearReach();
        return true;
    }

    /// <summary>A straight stroke between two points, as seen from far away in that direction.</summary>
    public static void Stroke(Dirt dirt, Vector3 towardsEye, Vector3 from, Vector3 to, float halfWidth)
    {
        var across = Vector3.Cross(towardsEye, to - from).Normalised * halfWidth;
        int stamps = (int)(Vector3.Distance(from, to) / (0.2f * halfWidth)) + 1;
        for (int stamp = 0; stamp <= stamps; stamp++)
            Brush(dirt, new Ray(Vector3.Lerp(from, to, stamp / (float)stamps) + 100 * towardsEye, -towardsEye), across, share: 0.7f);
        dirt.Update();
    }

    /// <summary>Strokes side by side over all that is seen from there, within the radius round the part's origin.</summary>
    public static void BrushAll(Dirt dirt, Vector3 towardsEye, float radius, float halfWidth)
    {
        Vector3 right = Maths.Perpendicular(towardsEye), up = Vector3.Cross(towardsEye, right).Normalised;
        var centre = dirt.meshes.Aggregate(Bounds.Empty, (box, mesh) => box.With(mesh.Bounds)).Centre;
        for (float height = -radius; height <= radius; height += 0.4f * halfWidth)
            Stroke(dirt, towardsEye, centre + up * height - right * radius, centre + up * height + right * radius, halfWidth);
    }

    static void AddColliders(Node part)
    {
        foreach (var renderer in part.AllUnder<MeshRenderer>(inactiveToo: true))
            renderer.Node.GetOrAdd<MeshCollider>().Mesh = renderer.Mesh;
    }
}
