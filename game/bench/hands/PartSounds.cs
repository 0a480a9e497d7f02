using System.Text.RegularExpressions;

namespace Velmora.Bench;

/// <summary>The sound with which a part goes back into its seat tells what it is made of.</summary>
public static partial class PartSounds
{
    /// <summary>For whatever is of no other material; a key of the collection.</summary>
    public const string Plastic = "SFX_Plastic_Install";

    const RegexOptions AnyCase = RegexOptions.IgnoreCase | RegexOptions.CultureInvariant;

    [GeneratedRegex(@"\b(board|motherboard|mainboard|pcb|circuit|chip|module|lcd|amp|controller|sensor|gpu|cpu|ram[0-9]*|memory|card)\b",
        AnyCase)]
    private static partial Regex BoardW { get; }

    [GeneratedRegex(@"\b(battery|batteries|cells?[0-9]*|aa|aaa)\b", AnyCase)]
    private static partial Regex CellW { get; }

    [GeneratedRegex(@"\b(door|cover|hatch|holder|lid|case)\b", AnyCase)]
    private static partial Regex NotCellW { get; }

    [GeneratedRegex(@"\b(rubber|foot|feet|tyres?|tires?|cords?|cables?|strap|gasket|pads?|grip|membrane|belt|hose|foam)\b", AnyCase)]
    private static partial Regex RubberW { get; }

    [GeneratedRegex(@"\b(wood|wooden|cabinet|plinth|crate)\b", AnyCase)]
    private static partial Regex WoodW { get; }

    [GeneratedRegex(@"\b(psu|heatsink|bracket|chassis frame|spring)\b", AnyCase)]
    private static partial Regex MetalW { get; }

    [GeneratedRegex(@"\b(glass|lens|window|screen|dome|bulb)\b", AnyCase)]
    private static partial Regex GlassW { get; }

    /// <summary>By the words of the part's name and id, and else by its materials.</summary>
    public static string Of(Part p)
    {
        GameAudio.Ensure(FitSounds.Bank);
        string text = $" {p.def.name} {p.def.id}";
        bool casing = NotCellW.IsMatch(text), glassy = GlassW.IsMatch(text);
        if (CellW.IsMatch(text) && !casing)
            return "fit_cell";
        if (MetalW.IsMatch(text))
            return "fit_metal";
        if (BoardW.IsMatch(text))
            return "fit_board";
        if (RubberW.IsMatch(text))
            return "fit_rubber";
        if (WoodW.IsMatch(text))
            return "fit_wood";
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
