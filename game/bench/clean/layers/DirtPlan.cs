using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>What the device's record and the job's plan ask of a part's dirt layer.</summary>
public static partial class DirtPlan
{
    /// <summary>From this job index on, dirt is heavier and lies on all of a part's meshes.</summary>
    const int FirstHeavy = 5;

    /// <summary>A layer's sides as plans name them. They are the part's own, and "-x" is the file's +x.</summary>
    public static readonly string[] FaceNames = ["+y", "-y", "-x", "+x", "+z", "-z"];

    /// <summary>Names of parts with gaps.</summary>
    [GeneratedRegex(@"fan|vent|grille|grill|heat ?sink|radiator|\bfins?\b|slot|turret|rack|filter|keyboard|\bkeys?\b|mesh|guard|coil|gear"
        + "|blade|louver|louvre|duct|intake|cooler|rotor|impeller|comb|cage", RegexOptions.IgnoreCase)]
    private static partial Regex GapName { get; }

    /// <summary>Names of parts that hold things.</summary>
    [GeneratedRegex(@"hopper|chute|tray|bowl|base|skid|seat|\bbin\b|basket|drum|cup|\bpan\b|box|auger|\bbed\b|floor|deck|tub|well|pocket"
        + "|nest|crate|bucket|trough|funnel|feed|screw|cradle|dish|drawer|compartment", RegexOptions.IgnoreCase)]
    private static partial Regex HoldName { get; }

    public static LevelPlan.Task? DirtPlanTask(LevelPlan.Entry? plan, Part part)
    {
        var own = plan?.tasks?.FindAll(task => task?.part == part.Id) ?? [];
        // A part may be mended as well as cleaned, and a repair's task says nothing of dirt.
        return own.OrderBy(task => task.tool == "refinish").ThenBy(task => !string.IsNullOrEmpty(task.game)).FirstOrDefault();
    }

    public static float Strength(float fileStrength, LevelPlan.Task? task, int index)
    {
        float aged = Ageing.Dirt(fileStrength);
        return MathF.Max(aged, task is { strength: > 0 } ? task.strength : index >= FirstHeavy ? MathF.Min(1.5f * aged, 2.4f) : 0);
    }

    public static string Inside(PartData record, LevelPlan.Task? task) =>
        task is { bothSides: true } ? "both"
        : task is { insideOnly: true } ? "true"
        : record.dirtInside is { Type: not JTokenType.Null } given ? given.ToString() : "false";

    /// <summary>The task's nodes: "*" is the whole model, "marked" what the file names, "-name" leaves one out.</summary>
    public static List<MeshRenderer> DirtMeshesFor(
        Node obj, IEnumerable<MeshRenderer> fileMeshes, IReadOnlyCollection<MeshRenderer> model, LevelPlan.Task? pt, int index,
        IEnumerable<MeshRenderer>? carried = null)
    {
        var nodes = (pt?.nodes ?? []).ToLookup(name => name.StartsWith('-'));
        var (names, skipped) = (nodes[false].ToList(), nodes[true].Select(name => name[1..]).ToList());
        var meshes = fileMeshes;
        if (names.Contains("*"))
            meshes = obj.AllUnder<MeshRenderer>(inactiveToo: true).Where(IsShape).Intersect(model).Union(carried?.Where(IsThere) ?? []);
        else if (names.Count > 0 && !names.Contains("marked"))
            meshes = fileMeshes.Where(shown => IsNamed(shown, names));
        else if (names.Count == 0 && index >= FirstHeavy)
            meshes = fileMeshes.Union(model.Where(IsSolid));
        return [.. meshes.Where(shown => !IsNamed(shown, skipped))];
    }

    /// <summary>A mark or a layer of dirt, which only lies on the part.</summary>
    public static bool IsOverlay(MeshRenderer shown) =>
        shown.Node.Name.Contains("damage") || shown.Node.Name.Contains("(dirt") || Marks.IsMark(shown.Node);

    /// <summary>An opaque mesh of the part's own, switched on.</summary>
    public static bool IsSolid(MeshRenderer shown) =>
        IsShape(shown) && shown.Enabled && !(Array.Find(shown.Materials, material => material != null)?.GetFloat(LookIds.Surface) > 0.5f);

    static bool IsThere(MeshRenderer shown) => shown.Exists();

    static bool IsShape(MeshRenderer shown) => IsThere(shown) && shown.Mesh != null && !IsOverlay(shown);

    static bool IsNamed(MeshRenderer shown, List<string> names) => names.Contains(shown.Node.Name);

    public static void ApplyDirtTask(Dirt d, LevelPlan.Task? pt)
    {
        if (pt == null)
            return;
        ApplyPlaces(d, pt);
        ApplyEdges(d, pt);
        if (!string.IsNullOrEmpty(pt.look))
            d.SetLook(pt.look);
        if (pt.tough > 0)
            d.tough = pt.tough;
        if (pt.strength > 0)
            d.metalKeep = 0.75f;
        if (!string.IsNullOrEmpty(pt.dust))
            d.handDust = DirtHand.Resolve(pt.dust);
        if (string.IsNullOrEmpty(pt.tex))
            return;
        d.Texture.texName = pt.tex;
        if (pt.texScale > 0)
            d.Texture.texScale = pt.texScale;
        if (pt.texRand > 0)
            d.Texture.texRand = pt.texRand;
        if (Colour.TryParse(pt.texTint, out var tint))
            d.Texture.texTint = tint.WithAlpha(1);
    }

    static void ApplyPlaces(Dirt d, LevelPlan.Task pt)
    {
        if (!string.IsNullOrEmpty(pt.face))
            d.faceCell = Array.IndexOf(FaceNames, pt.face);
        if (pt.faces is { Count: > 0 })
            d.faceCells = [.. pt.faces.Select(face => Array.IndexOf(FaceNames, face)).Where(cell => cell >= 0)];
        if (WayOf(pt.view) is var view && view != Vector3.Zero)
            d.viewDir = view.Normalised;
        d.ownUv |= pt.ownUv;
        d.splitInOut |= pt.split;
        d.insideOnly |= pt.insideOnly;
        d.noTrim |= pt.noTrim;
        d.depthSplit |= pt.depthSplit;
        d.sheetFlip |= pt.flip;
        d.skipBare |= pt.skipBare;
    }

    /// <summary>"+z" is a face, "+x+z" the edge between two.</summary>
    static Vector3 WayOf(string? faces)
    {
        var way = Vector3.Zero;
        for (int side = 0; side < FaceNames.Length; side++)
            way += faces?.Contains(FaceNames[side]) == true ? DirtySides.SideAxes[side] : Vector3.Zero;
        return way;
    }

    static void ApplyEdges(Dirt d, LevelPlan.Task pt)
    {
        d.lightRest |= pt.light && DustQuality.EdgeLight;
        d.lightSoft |= d.lightRest && DustQuality.SoftEdge;
        d.lightAmount = ShareOr(pt.lightAmt, d.lightAmount);
        d.lightWidth = ShareOr(pt.lightW, d.lightWidth);
        if (!string.IsNullOrEmpty(pt.lightTex))
            (d.lightTexName, d.lightTexScale) = (pt.lightTex, pt.lightTexScale > 0 ? pt.lightTexScale : d.lightTexScale);
        d.nookFade = ShareOr(pt.nook, d.nookFade);
        if (pt.spread > 0)
            (d.spread, d.spreadWidth) = (Maths.Clamp01(pt.spread), ShareOr(pt.spreadW, d.spreadWidth));

        static float ShareOr(float given, float otherwise) => given > 0 ? Maths.Clamp01(given) : otherwise;
    }

    /// <param name="radius">The device's, in the world.</param>
    public static void SizeDirt(Dirt d, LevelPlan.Task? pt, string? tool, float radius)
    {
        if (pt is { res: > 0 })
            d.resWanted = pt.res;
        d.wipeReach = radius * ToolKind.Unit * ToolReachK(tool);
    }

    /// <summary>How far a tool wipes when its layer is sized and trimmed, in the tool's units.</summary>
    public static float ToolReachK(string? tool) => tool switch
    {
        "sponge" => Cleaning.OldCleanFeel ? 1.3f : 1.04f,
        "vacuum" or "air" => 1.2f,
        "wire" => 1.3f,
        _ => 1.43f,
    };

    /// <summary>The same reach in the device's own units, for whoever has no level.</summary>
    public static float ReachInDevice(DeviceData data, LevelPlan.Entry? plan, string? tool)
    {
        float radius = data.game is { radius: > 0 } job ? job.radius : data.radius;
        float shown = 1.2f * 0.92f * (data.viewScale > 0 ? data.viewScale : 1) * (plan is { deviceScale: > 0 } ? plan.deviceScale : 1);
        return radius * ToolKind.Unit * ToolReachK(tool) / MathF.Max(shown, 0.0001f);
    }

    /// <summary>Why the dirt that a tool brings is unlikely on this part; null when it fits.</summary>
    public static string? Misfit(Part part, string tool)
    {
        var materials = part.renderers.SelectMany(shown => shown.Materials).OfType<Material>();
        string label = $"{part.Id} {part.def.name}";
        return tool switch
        {
            "wire" when !materials.Any(IsIron) => "rust (wire brush) on a part with no iron or steel",
            "spray" when !materials.Any(IsMetal) => "baked-on soot (spray gun) on a part with no metal",
            "air" when !GapName.IsMatch(label) =>
                "dust packed in gaps (air duster) on a part with no gaps by its name (vent, fan, grille, fins...)",
            "vacuum" when !HoldName.IsMatch(label) =>
                "loose debris (vacuum) on a part that does not look like it holds any (tray, bowl, hopper, base...)",
            _ => null,
        };
    }

    static bool IsIron(Material material) => OldLook.ClassOf(material) is OldClass.PaintedMetal or OldClass.Steel;

    static bool IsMetal(Material material) =>
        IsIron(material) || OldLook.ClassOf(material) == OldClass.Brass || material.GetFloat(LookIds.Metallic) >= 0.3f;
}
