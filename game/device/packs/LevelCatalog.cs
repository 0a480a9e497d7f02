namespace Velmora.Device;

/// <summary>The levels that can be downloaded, from a signed file.</summary>
public sealed class LevelCatalog
{
    public const string Format = "velmora.levels/1";

    public string? format;

    /// <summary>The greater, the newer.</summary>
    public long serial;

    public List<LevelPackEntry>? levels;
}

public sealed class LevelPackEntry
{
    /// <summary>The level's number, from 1.</summary>
    public int n;

    /// <summary>What its level text must be, and the name of its folder.</summary>
    public string key = "";

    /// <summary>The device model whose files it carries.</summary>
    public string model = "";

    public string zip = "";

    /// <summary>Its full address; without one it lies beside the catalogue.</summary>
    public string? url;

    public string sha256 = "";
    public long size;
}
