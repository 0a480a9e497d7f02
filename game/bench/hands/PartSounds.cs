using System.Text.RegularExpressions;

namespace Velmora.Bench;

/// <summary>The sound with which a part goes back into its seat tells what it is made of.</summary>
public static class PartSounds
{
    /// <summary>For whatever is of no other material; a key of the collection.</summary>
    public const string Plastic = "SFX_Plastic_Install";

    /// <summary>The first that fits tells the sound.</summary>
    static readonly (string sound, Regex words)[] Materials =
    [
        ("fit_cell", Words("battery|batteries|cells?[0-9]*|aa|aaa")),
        ("fit_metal", Words("psu|heatsink|bracket|chassis frame|spring")),
        ("fit_board", Words("board|motherboard|mainboard|pcb|circuit|chip|module|lcd|amp|controller|sensor|gpu|cpu|ram[0-9]*|memory|card")),
        ("fit_rubber", Words("rubber|foot|feet|tyres?|tires?|cords?|cables?|strap|gasket|pads?|grip|membrane|belt|hose|foam")),
        ("fit_wood", Words("wood|wooden|cabinet|plinth|crate")),
    ];

    static readonly Regex Casing = Words("door|cover|hatch|holder|lid|case"), Glassy = Words("glass|lens|window|screen|dome|bulb");

    static Regex Words(string any) => new($@"\b({any})\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    /// <summary>By the words of the part's name and id, and else by its materials.</summary>
    public static string Of(Part p)
    {
        GameAudio.Ensure(FitSounds.Bank);
        string text = $" {p.def.name} {p.def.id}";
        bool casing = Casing.IsMatch(text), glassy = Glassy.IsMatch(text);
        foreach (var (sound, words) in Materials)
        {
            // The lid of a battery's case is no battery.
            if (words.IsMatch(text) && !(casing && sound == "fit_cell"))
                return sound;
        }
        if ((casing && !glassy) || !p.obj.Exists())
            return Plastic;

        var (glass, metal) = Shares(p.obj);
        return glass > (glassy ? 0.15f : 0.4f) ? "fit_glass" : metal > 0.45f ? "fit_metal" : Plastic;
    }

    /// <summary>Dirt and marks of damage lie over the part as see-through renderers of their own, and are not what it is made of.</summary>
    static (float Glass, float Metal) Shares(Node part)
    {
        float total = 0, glass = 0, metal = 0;
        foreach (var renderer in part.AllUnder<MeshRenderer>().Where(renderer => renderer.Enabled && !DirtPlan.IsOverlay(renderer)))
        {
            var size = renderer.Bounds.Size;
            float share = (size.X * size.Y + size.Y * size.Z + size.X * size.Z) / renderer.Materials.Length;
            foreach (var material in renderer.Materials.OfType<Material>())
            {
                total += share;
                if (material.GetFloat(LookIds.Surface) > 0.5f)
                    glass += share;
                else if (material.GetFloat(material.Has("_Metallic") ? "_Metallic" : "metallicFactor") > 0.5f)
                    metal += share;
            }
        }
        return total > 0 ? (glass / total, metal / total) : (0, 0);
    }
}
