using Newtonsoft.Json;

namespace Velmora.Base;

/// <summary>One line that a customer or the shop says about a device.</summary>
public sealed class TalkLine
{
    public string? vi;
    public string? en;
    public string? pose;
    public string? who;

    /// <summary>The device whose language table translates the line.</summary>
    [JsonIgnore]
    public string? dev;

    /// <summary>A text that the caller has chosen already; it is shown as it is.</summary>
    [JsonIgnore]
    public string? said;

    [JsonIgnore]
    public string Text => said ?? Lang.Data(dev, vi, en);
}

/// <summary>A few words of a device's record, in Vietnamese and English.</summary>
public sealed class Words
{
    public string? vi;
    public string? en;

    [JsonIgnore]
    public string? dev;

    [JsonIgnore]
    public string Text => Lang.Data(dev, vi, en);
}
