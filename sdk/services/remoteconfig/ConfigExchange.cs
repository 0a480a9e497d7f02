using Newtonsoft.Json;

namespace Tarvik.Services.RemoteConfig;

/// <summary>What the gateway is told. It relies on the order of the fields.</summary>
public sealed class ConfigRequest
{
    public string? runningAbTesting;
    public string? packageName;
    public Dictionary<string, object?>? abTestingConfigs;
    public Dictionary<string, bool>? campaignMeta;
    public Dictionary<string, object?>? properties;
}

/// <summary>What the gateway answers.</summary>
public sealed class ConfigResponse
{
    /// <summary>The test that the player takes part in, if any.</summary>
    public string? runningAbTesting;

    /// <summary>The keys that are under test.</summary>
    public string[]? abTestingFields;

    /// <summary>The gateway's own notes, which it wants back.</summary>
    public Dictionary<string, bool>? campaignMeta;

    public Dictionary<string, object?>? configs;

    [JsonIgnore]
    public string[] AbTestingField => abTestingFields ??= [];

    [JsonIgnore]
    public Dictionary<string, bool> CampaignMeta => campaignMeta ??= [];

    [JsonIgnore]
    public Dictionary<string, object?> Configs => configs ??= [];

    [JsonIgnore]
    public Dictionary<string, object?> TestingConfigs => AbTestingField.Distinct().ToDictionary(key => key, key => Configs.GetValueOrDefault(key));

    [JsonIgnore]
    public Dictionary<string, object?> NonTestConfigs => Configs.Where(pair => !AbTestingField.Contains(pair.Key)).ToDictionary();
}
