namespace Velmora.Device;

// A part's material slots, and what its recipe changes of them.
public static partial class RecipeBuilder
{
    const float SameAlpha = 0.001f, SameFinish = 0.0005f;

    static readonly PropertyId ColourId = "baseColorFactor", GlowId = "emissiveFactor";
    static readonly PropertyId RoughId = "roughnessFactor", MetalId = "metallicFactor";

    /// <summary>By the name of a material that a recipe changed: the one it was made from.</summary>
    public static Dictionary<string, Material> EditedFrom { get; } = [];

    /// <summary>
    /// The distinct materials under a node, in order: slot i is the i-th. Kit pieces have none, since they take their colours from the
    /// recipe directly.
    /// </summary>
    public static List<Material> Slots(Node node) =>
        [.. ModelRenderers(node).SelectMany(renderer => renderer.Materials).OfType<Material>().Distinct()];

    /// <summary>How many material slots a piece offers to its part; -1 when its source isn't there.</summary>
    public static int PieceSlots(RecipePiece pc, LoadedDevice? baseDev)
    {
        if (!pc.IsBase && !RecipeMeshes.IsMesh(pc))
            return 0;
        var source = pc.IsBase
            ? baseDev?.template is { } model ? DevicePose.FindDevice(model, baseDev.data)?.Find(pc.baseId) : null
            : RecipeMeshes.Source(pc);
        return source == null ? -1 : Slots(source).Count;
    }

    public static void ApplyMats(RecipePart rp, Recipe r, Node node, BuiltDevice b)
    {
        if (rp.mats.Count == 0)
            return;
        (var slots, var renderers) = (Slots(node), ModelRenderers(node));
        foreach (var mat in rp.mats)
        {
            if (slots.ElementAtOrDefault(mat.slot) is not { } src || Edited(src, mat, r) is not { } edited)
                continue;
            edited.Name = $"{rp.id}.m{mat.slot}@{r.key}#edit";
            EditedFrom[edited.Name] = src;
            b.made.Add(edited);
            b.overridden.Add($"{rp.id}.m{mat.slot}");
            foreach (var renderer in renderers)
                renderer.Materials = [.. renderer.Materials.Select(worn => worn == src ? edited : worn)];
        }
    }

    public static Colour GetLinear(Material? m, PropertyId name, Colour otherwise)
    {
        if (m == null || !m.Has(name))
            return otherwise;
        var stored = m.GetColour(name);
        return IsHdr(m, name) ? stored : stored.Linear;
    }

    public static void SetLinear(Material m, PropertyId name, Colour linear)
    {
        if (m.Has(name))
            m.Set(name, IsHdr(m, name) ? linear : linear.Srgb);
    }

    public static bool IsHdr(Material m, PropertyId name) => m.Shader.IsHdr(name);

    public static float GetF(Material? m, PropertyId name, float otherwise) => m?.Has(name) == true ? m.GetFloat(name) : otherwise;

    public static Colour SrgbOf(Material m) => GetLinear(m, ColourId, Colour.White).Srgb;

    /// <summary>What a slot's record asks for, where it leaves that open the finish that there is.</summary>
    public static (float rough, float metal) FinishOf(RecipeMat? mat, float rough, float metal)
    {
        if (mat?.preset is { } name && Presets.TryGetValue(name, out var preset))
            (rough, metal) = preset;
        return (mat?.rough ?? rough, mat?.metal ?? metal);
    }

    static List<MeshRenderer> ModelRenderers(Node node) =>
        node.AllUnder<MeshRenderer>(inactiveToo: true).FindAll(renderer => renderer.Node.Get<KitStub.Marker>() == null);

    /// <summary>A changed copy; null when the material is as wanted already.</summary>
    static Material? Edited(Material src, RecipeMat mat, Recipe r)
    {
        (var current, float rough, float metal) = (SrgbOf(src), GetF(src, RoughId, 1), GetF(src, MetalId, 1));
        (float wantedRough, float wantedMetal) = FinishOf(mat, rough, metal);
        bool sameColour = !ParseHex(r.Resolve(mat.color), out var colour) || SameColour(current, colour);
        bool sameAlpha = mat.alpha is not { } alpha || Math.Abs(current.A - alpha) < SameAlpha;
        bool glows = ParseHex(mat.glow, out var glow);
        bool sameGlow = mat.glow == null || (glows && SameColour(GetLinear(src, GlowId, Colour.Black).Srgb, glow));
        bool sameRough = !src.Has(RoughId) || Math.Abs(rough - wantedRough) < SameFinish;
        bool sameMetal = !src.Has(MetalId) || Math.Abs(metal - wantedMetal) < SameFinish;
        if (sameColour && sameAlpha && sameGlow && sameRough && sameMetal)
            return null;

        var edited = new Material(src);
        if (sameColour)
            colour = current;
        if (!sameColour || !sameAlpha)
            SetLinear(edited, ColourId, colour.Linear.WithAlpha(mat.alpha ?? current.A));
        if (!sameGlow && glows)
        {
            SetLinear(edited, GlowId, glow.Linear);
            edited.SetKeyword("_EMISSIVE", true);
        }
        if (edited.Has(RoughId))
            edited.Set(RoughId, wantedRough);
        if (edited.Has(MetalId))
            edited.Set(MetalId, wantedMetal);
        return edited;
    }
}
