/*
 * Sorts materials into classes and says which wear each class can carry. Classify first asks a
 * table of overrides, which is read from the Look/oldlook text on first use and shared by later
 * calls, and only then goes by colour, finish and name. Claim, OnFits and Suits are plain lookups
 * without state: WearOf settles a material's class with Claim and Suits, and Entry.ShowsOn joins
 * Suits and OnFits to drop wear that a class can't show.
 */
using System.Text.RegularExpressions;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using static Velmora.Look.OldClass;

namespace Velmora.Look;

// What a material is made of, guessed from its finish and its part's name.
public static partial class OldLook
{
    /// <summary>
    /// Null until first asked for, and again after App.Stopped, so that the next run reads the text
    /// anew.
    /// </summary>
    static JObject? overrides;

    /// <summary>
    /// Whole words only: "logic board" matches, "keyboard" doesn't.
    /// </summary>
    [GeneratedRegex(@"\b(pcb|board|circuit|mainboard|motherboard|logic|controller)\b", RegexOptions.IgnoreCase)]
    private static partial Regex PcbName { get; }

    [GeneratedRegex("screen|display|lcd|lens|glass|viewfinder|visor|window|picture tube|crt|monitor|dial cover|mirror",
        RegexOptions.IgnoreCase)]
    private static partial Regex OpticName { get; }

    /// <summary>
    /// The bounds around log keep "logic" out.
    /// </summary>
    [GeneratedRegex(@"wood|timber|plank|crate|\blog\b|bark|walnut|oak|teak|mahogany|bamboo", RegexOptions.IgnoreCase)]
    private static partial Regex WoodName { get; }

    [GeneratedRegex(@"rubber|tyre|tire|\bfoot\b|\bfeet\b|grip|belt|gasket|\bseal\b|bumper|o-ring", RegexOptions.IgnoreCase)]
    private static partial Regex RubberName { get; }

    [GeneratedRegex(@"fabric|cloth|foam|cushion|strap|felt|leather|pad\b|cover cloth|grille cloth|mesh|knit|seat", RegexOptions.IgnoreCase)]
    private static partial Regex FabricName { get; }

    /// <summary>
    /// The first test that holds decides, so their order is part of the result: metal of 0.5 or
    /// more is settled before any name is looked at, and plastic is what remains.
    /// </summary>
    public static OldClass Classify(
        Colour gamma, float rough, float metal, bool blend, bool map, bool sheen, string name, string? key, string? partId, int slot)
    {
        // A table entry of "None" counts as given too, and so keeps the material from ageing.
        if (Override(key, partId, slot) is { } given)
            return given;
        var (h, s, v) = gamma.ToHsv();
        if (blend)
            return map ? None : Glass;
        // Hue 0.12 with s 0.5 and v 0.8 gives Brass; hue 0.6 with the same s gives PaintedMetal; s
        // 0.1 gives Steel.
        if (metal >= 0.5f)
            return h is > 0.025f and < 0.17f && s > 0.3f && v > 0.35f ? Brass : s > 0.35f ? PaintedMetal : Steel;
        if (PcbName.IsMatch(name) && (map || (h is > 0.22f and < 0.5f && s > 0.25f)))
            return Pcb;
        if (OpticName.IsMatch(name) && (map || rough <= 0.3f))
            return Glass;
        if (metal >= 0.15f)
            return v < 0.5f || s > 0.2f ? PaintedMetal : Steel;
        if (sheen)
            return Fabric;
        // Hue is a circle, so reddish browns lie at both of its ends.
        bool woodColour = h is < 0.125f or > 0.98f && s is > 0.3f and < 0.88f && v is > 0.15f and < 0.8f;
        // A wooden name lets pale, greyish colours pass too. Without one the finish must be rough
        // and the colour darker, so a brown of v 0.7 is wood only by name.
        if (WoodName.IsMatch(name) ? woodColour || s < 0.35f : woodColour && rough >= 0.25f && v < 0.62f)
            return Wood;
        if (v < 0.35f && s < 0.3f && (rough >= 0.8f || RubberName.IsMatch(name)))
            return Rubber;
        if (FabricName.IsMatch(name) && rough >= 0.65f)
            return Fabric;
        return map ? ColourPlastic : v > 0.62f && s < 0.25f ? LightPlastic : v < 0.3f ? DarkPlastic : ColourPlastic;
    }

    /// <summary>The class that the table gives to "part/slot", or else to the whole part.</summary>
    public static OldClass? Override(string? key, string? partId, int slot)
    {
        if (Overrides(key) is not { } device || string.IsNullOrEmpty(partId))
            return null;
        // The whole part's entry is used only where the slot has none: a slot with an unknown word
        // gives null, not the part's class. TryParse takes numbers as well, so IsDefined turns
        // away "99".
        return (device[$"{partId}/{slot}"] ?? device[partId]) is JValue { Value: string name }
            && Enum.TryParse(name, ignoreCase: true, out OldClass given) && Enum.IsDefined(given) ? given : null;
    }

    public static JObject? Overrides(string? key)
    {
        overrides ??= ReadOverrides();
        return string.IsNullOrEmpty(key) ? null : overrides[key] as JObject;
    }

    /// <summary>The table's factor on all ageing of a device.</summary>
    public static float DeviceAmount(string? key) => (Overrides(key)?["amount"] as JValue)?.Value switch
    {
        bool on => on ? 1 : 0,
        long whole => Math.Max(whole, 0),
        double amount when !double.IsNaN(amount) => (float)Math.Clamp(amount, 0, float.MaxValue),
        _ => 1,
    };

    /// <summary>An entry's word may overrule the guess: chrome or enamel that a model gives as plastic.</summary>
    public static OldClass Claim(string? on, OldClass c) => (on?.ToLowerInvariant(), c) switch
    {
        ("metal", LightPlastic or DarkPlastic) => Steel,
        ("paint", ColourPlastic) => PaintedMetal,
        _ => c,
    };

    /// <summary>
    /// No word, or one that isn't listed, fits every class.
    /// </summary>
    public static bool OnFits(string? on, OldClass c) => on?.ToLowerInvariant() switch
    {
        "rubber" => c == Rubber,
        "paint" => c == PaintedMetal,
        "fabric" => c == Fabric,
        "wood" => c == Wood,
        "brass" => c == Brass,
        "plastic" => IsPlastic(c),
        "metal" => c == Steel,
        "board" => c == Pcb,
        "glass" => c == Glass,
        _ => true,
    };

    public static bool Suits(WearKind k, OldClass c) => c != None && k switch
    {
        WearKind.Rust => c is PaintedMetal or Steel,
        WearKind.Chipped => IsPlastic(c) || c is PaintedMetal or Wood,
        WearKind.Faded => IsPlastic(c) || c is PaintedMetal or Rubber or Wood or Fabric,
        WearKind.Yellowed => c is LightPlastic or ColourPlastic or Glass or Fabric,
        WearKind.Scratched => c is not (Rubber or Pcb or Fabric),
        WearKind.Cracked => IsPlastic(c) || c is Rubber or Wood or Glass,
        WearKind.Verdigris => c == Brass,
        WearKind.Burnt or WearKind.Water or WearKind.Grime or WearKind.Dust => true,
        _ => false,
    };

    static bool IsPlastic(OldClass c) => c is LightPlastic or DarkPlastic or ColourPlastic;

    static JObject ReadOverrides()
    {
        try
        {
            return Resources.Text("Look/oldlook") is { } text ? JObject.Parse(text) : [];
        }
        catch (JsonException fault)
        {
            // The empty table is kept like a good one, so a broken text is reported once and not
            // at each lookup.
            Log.Warn($"[oldlook] oldlook.json: {fault.Message}");
            return [];
        }
    }
}
