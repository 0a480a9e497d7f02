using System.Text.RegularExpressions;
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>The sound with which a part goes back into its seat tells what it is made of.</summary>
public static partial class FitSounds
{
    /// <summary>For whatever is of no other material; a key of the collection.</summary>
    public const string Plastic = "SFX_Plastic_Install";

    const RegexOptions AnyCase = RegexOptions.IgnoreCase | RegexOptions.CultureInvariant;

    public static readonly SoundBank Bank = new("the sounds of fitting", seed: 11, fullScale: true,
        ("fit_metal", rng => Make(rng, 0.42f, Metal)),
        ("fit_wood", rng => Make(rng, 0.2f, Wood)),
        ("fit_glass", rng => Make(rng, 0.5f, Glass)),
        ("fit_rubber", rng => Make(rng, 0.18f, Rubber)),
        ("fit_board", rng => Make(rng, 0.14f, Board)),
        ("fit_cell", rng => Make(rng, 0.32f, Cell)));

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

    public static void Ensure() => GameAudio.Ensure(Bank);

    /// <summary>By the words of the part's name and id, and else by its materials.</summary>
    public static string Of(Part p)
    {
        Ensure();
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

    internal static float[] Make(Hiss rng, float dur, Maker f, float peak = 0.7f) =>
        Synth.Make(rng, dur, f, peak).Shape((t, x) => x * Env(t, dur, 0.0002f, 0.01f));

    /// <summary>A battery pressed against its spring.</summary>
    internal static float[] Cell(Hiss rng, int n, float dur) => Click(rng, n, 2400, 1.3f, 300).Shape((t, click) =>
        (1 + 0.3f * Tone(34, t)) * 0.35f * Fall(16, t) * Tone(520 + 160 * Fall(18, t), t) + 0.8f * click);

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

    static float[] Click(Hiss rng, int n, float f, float q, float decay, float delay = 0)
    {
        var band = new Band(f, q);
        return Render(n, t => band.Run(t < delay ? 0 : rng.N() * Fall(decay, t - delay)));
    }

    static float Ring(float t, float f, float decay) => Tone(f, t) * Fall(decay, t);

    static float[] Metal(Hiss rng, int n, float dur) => Click(rng, n, 3200, 1.4f, 260).Shape((t, click) =>
        Clamp01(t / 0.002f)
        * (0.35f * Ring(t, 2380, 11) + 0.22f * Ring(t, 3910, 15) + 0.12f * Ring(t, 5630, 22) + 0.18f * Ring(t, 1210, 18))
        + 1.1f * click);

    static float[] Wood(Hiss rng, int n, float dur) => Click(rng, n, 900, 1.6f, 120).Shape((t, click) =>
        Clamp01(t / 0.003f) * (0.8f * Ring(t, 210, 38) + 0.4f * Ring(t, 470, 55)) + 0.9f * click);

    static float[] Glass(Hiss rng, int n, float dur) => Click(rng, n, 5200, 2.5f, 500).Shape((t, click) =>
        Clamp01(t / 0.001f) * (0.35f * Ring(t, 4180, 9) + 0.18f * Ring(t, 6770, 13) + 0.12f * Ring(t, 2950, 16)) + 0.5f * click);

    static float[] Rubber(Hiss rng, int n, float dur) => Click(rng, n, 400, 0.9f, 90).Shape((t, click) =>
        0.9f * Ring(t, 115, 30) * Clamp01(t / 0.004f) + 0.6f * click);

    static float[] Board(Hiss rng, int n, float dur)
    {
        float[] first = Click(rng, n, 3600, 1.5f, 520), second = Click(rng, n, 5200, 2, 700, delay: 0.045f);
        return first.Zip(second, (a, b) => a + 0.45f * b).ToArray().Shape((t, clicks) => clicks + 0.15f * Ring(t, 1800, 60));
    }
}
