/*
 * Recolours the materials of four props, either in place through Apply or on fresh copies through
 * Dress. Both first call Remember, which stores a material's role, finish and calm in a shared
 * weak table, and then go through Paint to Put. Put lays the remembered look back on before it
 * adds the chosen skin. Remember therefore has to see a material before its first painting, or the
 * painted look would be taken for the first one.
 */
using System.Runtime.CompilerServices;
using static Velmora.Player.Cosmetics;

namespace Velmora.Look;

/// <summary>
/// Paints a prop in the colourway that the player has chosen. The name of a material says what it is on the prop. Each painting starts
/// from the material's first values, so that none leaves a trace.
/// </summary>
public static class PropPaint
{
    const string Driver = "screwdriver", SolidGold = "screwdriver:solidgold";

    /// <summary>The props that have colourways, and the colour of each as it is modelled.</summary>
    static readonly Dictionary<string, string> Main = new()
    {
        [Driver] = "#ee8a2c",
        ["screwdish"] = "#e9dcbf",
        ["mug"] = "#c8683a",
        ["lamp"] = "#24498f",
    };

    /// <summary>
    /// Keyed by the material object itself, and weakly, so that this static table doesn't keep
    /// discarded materials alive. A copy of a material is a new key.
    /// </summary>
    static readonly ConditionalWeakTable<Material, Orig> orig = [];

    public enum Role { None, Main, Grip, Shaft }

    /// <summary>A material's first look.</summary>
    public sealed record Orig(Role role, Finish finish, Vector4 calm);

    public static string OriginalCss(string prop) => Main.GetValueOrDefault(prop, "#888888");

    /// <summary>
    /// The weights add up to 1, so a grey gives back its own value. Nothing is converted here: pass
    /// linear colours where true luminance matters.
    /// </summary>
    public static float Lum(Colour colour) => 0.2126f * colour.R + 0.7152f * colour.G + 0.0722f * colour.B;

    /// <summary>
    /// The first call for a material settles its entry; on later calls the prop's name has no
    /// effect.
    /// </summary>
    public static Orig Remember(Material material, string prop) =>
        orig.GetValue(material, _ => new Orig(RoleOf(material, prop), Finish.Of(material), material.GetVector("_Calm")));

    /// <summary>Paints the prop's own materials.</summary>
    public static void Apply(Node? root, string prop)
    {
        if (!root.Exists() || !Main.ContainsKey(prop))
            return;
        var skin = PropSkinNow(prop);
        // A material that several pieces share turns up more than once. Painting it again does no
        // harm, since Put starts from the remembered values.
        var materials = root.AllUnder<MeshRenderer>(inactiveToo: true).SelectMany(renderer => renderer.Materials).Where(IsLook).ToList();
        materials.ForEach(material => Paint(material!, Remember(material!, prop), prop, skin));
        // Without a main material the skin's own colour has nowhere to go, hence the warning. A
        // prop with no material of this shader at all passes silently.
        if (skin is { Original: false } && materials is [_, ..] && !materials.Exists(material => Remember(material!, prop).role == Role.Main))
            Log.Warn($"[props] {prop}: no main material found for the colourway {skin.key}");
    }

    /// <summary>Gives a prop's copy painted copies of its materials, added to <paramref name="made"/> for the caller to destroy.</summary>
    public static void Dress(Node? root, string prop, PropSkin? skin, List<Material> made)
    {
        if (!root.Exists() || !Main.ContainsKey(prop))
            return;
        foreach (var renderer in root.AllUnder<MeshRenderer>(inactiveToo: true))
        {
            // By reference, so that assigning to slot replaces the array's element and not a local
            // variable.
            foreach (ref var slot in renderer.Materials.AsSpan())
            {
                if (!IsLook(slot))
                    continue;
                // Taken from the source before slot is overwritten. The copy may inherit an
                // earlier painting, and this record lets Paint undo it.
                var first = Remember(slot!, prop);
                made.Add(slot = new Material(slot!) { Name = slot!.Name + " (thumb)" });
                Paint(slot, first, prop, skin);
            }
        }
    }

    public static void Put(Material material, Orig first, PropSkin? skin)
    {
        first.finish.PutOn(material);
        material.Set("_Calm", first.calm);
        // True for a null skin as well as an original one; both end with the first look restored.
        if (skin is not { Original: false })
            return;

        bool gold = skin.key == SolidGold;
        // Worked out from the remembered W, not the current one, so repeated painting doesn't
        // compound: a W of 1 becomes 0.35 each time, not 0.35 and then 0.1225.
        if (gold || first.role == Role.Main)
            material.Set("_Calm", first.calm with { W = first.calm.W * 0.35f });
        // Solid gold overrides the skin's other choices and also reaches parts without a role.
        // Otherwise the main part gets the skin's colour whatever its effect, even where FinishOf
        // returns the default.
        var finish = gold ? GoldOf(first.role) : first.role switch
        {
            Role.Main => FinishOf(skin.fx) with { col = Hex(skin.css) },
            Role.Grip => GripOf(skin),
            Role.Shaft => ShaftOf(skin.shaft),
            _ => default,
        };
        finish.PutOn(material);
    }

    static bool IsLook(Material? material) => material?.Shader == DeviceLook.Shader;

    /// <summary>
    /// The name counts up to its first space or dot, and case matters: "main.001" and "main
    /// (thumb)" are both Main. "grip" on a mug has no role.
    /// </summary>
    static Role RoleOf(Material material, string prop) => material.Name.Split(' ', '.')[0] switch
    {
        "main" => Role.Main,
        "grip" when prop == Driver => Role.Grip,
        "shaft" when prop == Driver => Role.Shaft,
        _ => Role.None,
    };

    /// <summary>All of the screwdriver can be painted; of the others, only what has a role.</summary>
    static void Paint(Material material, Orig first, string prop, PropSkin? skin)
    {
        // On the mug, the lamp and the dish a material without a role is skipped entirely,
        // restoring included.
        if (first.role != Role.None || prop == Driver)
            Put(material, first, skin);
    }

    static Finish FinishOf(PropFx fx) => fx switch
    {
        PropFx.Metallic => new(metal: 1, rough: 0.22f, clear: 0, env: 1.35f),
        PropFx.Pearl => new(metal: 0.1f, rough: 0.3f, clear: 0.6f, clearR: 0.1f, irid: 1, iridT: 380),
        PropFx.Gloss => new(metal: 0, rough: 0.18f, clear: 1, clearR: 0.05f),
        PropFx.Carbon => new(metal: 0.55f, rough: 0.38f, clear: 1, clearR: 0.04f, env: 1.2f),
        _ => default,
    };

    /// <summary>
    /// The tones differ by role so that the parts can still be told apart: the shaft is palest and
    /// smoothest at 0.12, the grip darkest and roughest at 0.34.
    /// </summary>
    static Finish GoldOf(Role role)
    {
        var (css, rough) = role switch
        {
            Role.Grip => ("#c99232", 0.34f),
            Role.Shaft => ("#f3cb72", 0.12f),
            Role.Main => ("#e8b54a", 0.18f),
            _ => ("#dcaa44", 0.22f),
        };
        return new Finish(Hex(css), metal: 1, rough, clear: 0, irid: 0, env: 1.4f);
    }

    /// <summary>
    /// Pale grips come out a little smoother. The test is on linear light, where #808080 is about
    /// 0.22 and gets 0.58, while white is 1 and gets 0.5.
    /// </summary>
    static Finish GripOf(PropSkin skin) =>
        skin.grip == "" ? default : new Finish(Hex(skin.grip), metal: 0, rough: Lum(Hex(skin.grip).Linear) > 0.3f ? 0.5f : 0.58f);

    /// <summary>
    /// The four plain metals set irid to 0 outright; titanium has 0.55 and rainbow the full 1. A
    /// finish not listed yields the default.
    /// </summary>
    static Finish ShaftOf(ShaftFinish finish) => finish switch
    {
        ShaftFinish.Chrome => new(Hex("#eef1f5"), metal: 1, rough: 0.08f, env: 1.4f, irid: 0, iridT: 400),
        ShaftFinish.BlackOxide => new(Hex("#34363a"), metal: 0.9f, rough: 0.36f, env: 1.1f, irid: 0, iridT: 400),
        ShaftFinish.Gold => new(Hex("#f0c46a"), metal: 1, rough: 0.16f, env: 1.35f, irid: 0, iridT: 400),
        ShaftFinish.RoseGold => new(Hex("#eeb09a"), metal: 1, rough: 0.17f, env: 1.35f, irid: 0, iridT: 400),
        ShaftFinish.Titanium => new(Hex("#7f93d8"), metal: 1, rough: 0.2f, env: 1.3f, irid: 0.55f, iridT: 320),
        ShaftFinish.Rainbow => new(Hex("#c4bfd2"), metal: 1, rough: 0.16f, env: 1.35f, irid: 1, iridT: 560),
        _ => default,
    };
}
