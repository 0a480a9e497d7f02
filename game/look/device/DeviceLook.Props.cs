/*
 * Dresses the desk's props and tools by way of Convert, then adjusts a few of them by name.
 * ApplyProp swaps the materials under a root and gives them to its LookOwner. Lamp materials are
 * also kept in counterProps, so that PropsAtCounter can brighten them and set them back.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Look;

// The desk's props and the tools: the same materials as devices, without wear.
public static partial class DeviceLook
{
    public const float PropDeep = 0.94f, LampTone = 0.85f;

    static readonly Vector4 Lively = new(1, 1, 1, 0);
    static readonly Dictionary<string, Vector4> Calm = new() { ["mug"] = new(1, 1, 1, 0.25f), ["lamp"] = new(1, 1, 1, 0.25f) };
    /// <summary>
    /// Holds the lamp's colour after toning, as the fixed base that each lift starts from.
    /// </summary>
    static readonly List<(Material Material, Colour Colour, float Roughness)> counterProps = [];

    /// <summary>How much brighter the lamp's paint is while the shop's counter shows.</summary>
    public static float CounterLampLift { get; set; } = 1;

    /// <param name="rich">Its opaque non-metals are toned like the parts of a device.</param>
    public static void ApplyProp(Node? root, string name, bool rich)
    {
        if (!root.Exists())
            return;
        LookScene.EnsureGlobals();
        var entries = Entries("props", name);
        var owner = root.GetOrAdd<LookOwner>();
        foreach (var renderer in LookUtil.RenderersUnder(root).Where(renderer => renderer.Materials.Any(IsGltf)))
        {
            foreach (ref var slot in renderer.Materials.AsSpan())
            {
                if (IsGltf(slot))
                    owner.materials.Add(slot = PropMaterial(slot!, entries, name, rich));
            }
            SetVertexColors(renderer);
        }
    }

    public static void PropsAtCounter(bool on)
    {
        // Dead materials go first, so that the loop writes only to living ones.
        counterProps.RemoveAll(lamp => !lamp.Material.Alive);
        foreach (var (material, colour, roughness) in counterProps)
        {
            // Scaled from the stored colour, not the current one, so repeated calls don't add up.
            // A changed CounterLampLift shows at the next call.
            material.Set(LookIds.BaseColor, colour.Scaled(on ? CounterLampLift : 1));
            material.Set(LookIds.Roughness, roughness);
            material.Set(LookIds.Calm, Lively);
        }
        PropBake.RefreshAll();
    }

    static Material PropMaterial(Material source, JArray entries, string name, bool rich)
    {
        bool opaque = true;
        // Without a hint there is no class, and Classify, which alone would use the slot, isn't
        // called.
        var made = Convert(source, entries, false, ref opaque, null, null, null, -1);
        var colour = made.GetColour(LookIds.BaseColor);
        float roughness = made.GetFloat(LookIds.Roughness), metal = made.GetFloat(LookIds.Metallic);
        float comic = opaque && rich && metal <= 0.5f ? 1 : 0;
        made.Set(LookIds.Wear, 0);
        made.Set(LookIds.Comic, comic);
        made.Set(LookIds.ObjSpaceWear, comic);
        // The "or" belongs to the pattern, so all three names also need to be see-through. They
        // write depth, unlike other see-through props.
        if (!opaque && name is "sponge" or "brush" or "paintbrush")
            made.DepthWrite = true;
        if (Calm.TryGetValue(name, out var calm))
            made.Set(LookIds.Calm, calm);

        switch (name)
        {
            case "mug":
                made.Set(LookIds.BaseColor, colour.Scaled(PropDeep));
                made.Set(LookIds.Roughness, MathF.Max(roughness, 0.65f));
                break;
            case "lamp":
                made.Set(LookIds.BaseColor, colour.Scaled(LampTone));
                made.Set(LookIds.Calm, Lively);
                // A channel of 0.8 is stored as 0.68; a lift of 1.1 then shows 0.748.
                counterProps.Add((made, colour.Scaled(LampTone), roughness));
                break;
            // Only the metal is turned to polished steel; the rest of the tool keeps its converted
            // finish.
            case "screwdriver" when metal > 0.5f:
                made.Set(LookIds.Metallic, 1);
                made.Set(LookIds.Roughness, 0.2f);
                made.Set(LookIds.BaseColor, colour * new Colour(0.6f, 0.61f, 0.64f));
                made.Set(LookIds.EnvScale, 1.15f);
                break;
        }
        return made;
    }

    static void ForgetProps()
    {
        counterProps.Clear();
        CounterLampLift = 1;
    }
}
