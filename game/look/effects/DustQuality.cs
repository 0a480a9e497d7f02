namespace Velmora.Look;

/// <summary>How rich dust and the cleaning effects may be: what a developer has set, else what suits the tier and the machine.</summary>
public static class DustQuality
{
    const int AmpleMemoryMb = 4500;

    static readonly PropertyId NoReliefId = "_DirtNoRelief", OneAxisId = "_DirtOneAxis";

    public static bool SmallMemory => Quality.Phone && Quality.Hardware.MemoryMb < AmpleMemoryMb;
    public static string Tier => Quality.Tier;
    public static int DefaultCap => Tier switch { "low" => 70, "medium" => 110, _ => 150 };

    /// <summary>Effect sprites are drawn as one mesh.</summary>
    public static bool Batch => GfxTune.DustBatch ?? true;

    /// <summary>Bits of dirt fly off while a part is cleaned.</summary>
    public static bool Fly => GfxTune.DustFly ?? true;

    /// <summary>The number of live sprites at which the cleaning tools add no more.</summary>
    public static int Cap => GfxTune.DustCap ?? DefaultCap;

    public static bool Relief => GfxTune.DustRelief ?? Tier != "low";
    public static bool OneAxis => GfxTune.DustOneAxis ?? false;

    /// <summary>A dirt layer may have 512 texels a side, not just 256.</summary>
    public static bool BigLayers => GfxTune.DustBigLayers ?? (!SmallMemory && (!Quality.Phone || Tier == "high"));

    /// <summary>The light dust along a part's edges is drawn.</summary>
    public static bool EdgeLight => GfxTune.DustEdgeLight ?? (!Quality.Phone || Tier != "low");

    public static bool SoftEdge => GfxTune.DustSoftEdge ?? (Quality.Phone && Tier == "medium");

    public static void Apply()
    {
        Shader.Globals.Set(NoReliefId, Relief ? 0 : 1);
        Shader.Globals.Set(OneAxisId, OneAxis ? 1 : 0);
        WorldFx.Batched = Batch;
    }

    public static string Mark(bool on) => GfxTune.Mark(on);

    public static string Describe() => string.Join(" · ",
        $"{Lang.Tr("Bụi", "Dust")}: {Lang.Tr("gộp", "batch")} {Mark(Batch)}",
        $"{Lang.Tr("bay", "fly")} {Mark(Fly)}",
        $"{Lang.Tr("tối đa", "cap")} {Cap}",
        $"{Lang.Tr("nổi khối", "relief")} {Mark(Relief)}",
        $"{Lang.Tr("1 hướng", "1 axis")} {Mark(OneAxis)}",
        $"{Lang.Tr("lớp 512", "512 layers")} {Mark(BigLayers)}",
        $"{Lang.Tr("bụi viền", "edge dust")} {Mark(EdgeLight)}{(EdgeLight && SoftEdge ? " " + Lang.Tr("mềm", "soft") : "")}",
        $"{Lang.Tr("hạt", "bits")} {WorldFx.Count} ({Lang.Tr("đỉnh", "peak")} {WorldFx.Peak})",
        $"RAM {Quality.Hardware.MemoryMb} MB");
}
