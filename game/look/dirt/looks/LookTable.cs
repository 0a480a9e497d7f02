namespace Velmora.Look;

/// <summary>Which look a name or a tool stands for, and which tool a look calls for.</summary>
public static class LookTable
{
    /// <summary>A look's name in any case, or its number. In plans "grime" is the rusty kind, "spongegrime" the sponge's own.</summary>
    public static DirtLook? ParseLook(string? s)
    {
        if ("grime".Equals(s, StringComparison.OrdinalIgnoreCase))
            return DirtLook.WebGrime;
        if ("spongegrime".Equals(s, StringComparison.OrdinalIgnoreCase))
            return DirtLook.Grime;
        return Enum.TryParse(s, ignoreCase: true, out DirtLook look) ? look : null;
    }

    /// <summary>The look that a tool brings with it, else the authored one.</summary>
    public static DirtLook? LookFor(string? tool, DirtLook? authored) => tool switch
    {
        "brush" => DirtLook.Dust,
        "sponge" => authored is DirtLook.Oil or DirtLook.Coffee ? authored : DirtLook.Grime,
        "air" => DirtLook.Packed,
        "wire" => DirtLook.Rust,
        "vacuum" => DirtLook.Debris,
        "scraper" => DirtLook.Glue,
        "spray" => DirtLook.Burnt,
        _ => authored,
    };

    public static string ToolOfLook(DirtLook l) => l switch
    {
        DirtLook.Sand or DirtLook.Lint or DirtLook.Debris => "vacuum",
        DirtLook.Oil or DirtLook.Coffee or DirtLook.Mold or DirtLook.Grime or DirtLook.WebGrime => "sponge",
        DirtLook.Rust or DirtLook.BlackRust or DirtLook.RustPatch => "wire",
        DirtLook.Glue or DirtLook.Sticky => "scraper",
        DirtLook.Burnt or DirtLook.Soot => "spray",
        DirtLook.Packed => "air",
        _ => "brush",
    };

    /// <summary>The plan's word goes first, then the tool's, then the device's.</summary>
    public static DirtLook LookOfTask(string? tool, string? planLook, string? kind, string? deviceLook) =>
        ParseLook(planLook) ?? LookFor(tool, ParseLook(deviceLook)) ?? (kind == "grime" ? DirtLook.Grime : DirtLook.Dust);
}
