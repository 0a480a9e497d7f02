using Newtonsoft.Json;

namespace Tarvik.Ads;

/// <summary>The pool's settings, as the server writes them.</summary>
public sealed class DFPoolConfigData
{
    public DFPoolFormatConfig? interstitial;
    public DFPoolFormatConfig? rewarded;

    /// <summary>How long a pooled advert lives.</summary>
    public float ttlMinutes = 55;

    /// <summary>One with less life than that isn't lent to a slot any more.</summary>
    public float minBindSeconds = 120;

    public int poolCap = 8;

    /// <summary>A free advert replaces another only when it is worth more by this share.</summary>
    public float upgradeMinGain = 0.05f;

    /// <summary>What the mediation calls the pool. Blank: whatever isn't its own demand.</summary>
    public string? customNetworkName = "DFPoolNetwork";

    public bool adValueInMicros;

    [JsonIgnore] public bool HasAnyFormat => interstitial is { IsValid: true } || rewarded is { IsValid: true };
}

public sealed class DFPoolFormatConfig
{
    /// <summary>Units of the primary mediation that are the pool's alone.</summary>
    public List<string?>? maxSlotIds;

    /// <summary>The second network's unit that is always kept loaded, without a floor.</summary>
    public string? defaultAdId;

    public List<DFPoolTarget?>? targets;

    [JsonIgnore] public string? DefaultAdUnitId => string.IsNullOrWhiteSpace(defaultAdId) ? null : defaultAdId.Trim();
    [JsonIgnore] public string[] ValidSlotIds => [.. (maxSlotIds ?? []).Where(MaxPreInitAdUnits.Valid).Select(id => id!.Trim()).Distinct()];
    [JsonIgnore] public DFPoolTarget[] ValidTargets => [.. (targets ?? []).Where(target => !string.IsNullOrWhiteSpace(target?.adUnitId))!];
    [JsonIgnore] public bool IsValid => ValidSlotIds.Length > 0 && (DefaultAdUnitId != null || ValidTargets.Length > 0);
}

/// <summary>A unit of the second network, loaded at a floor that is a multiple of what the primary mediation's latest advert would earn.</summary>
public sealed class DFPoolTarget
{
    /// <summary>0 or less counts as 1.</summary>
    public double multiplier = 1;

    public string adUnitId = "";
}
