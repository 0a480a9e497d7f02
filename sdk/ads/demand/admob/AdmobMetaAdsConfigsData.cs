using Newtonsoft.Json;

namespace Tarvik.Ads;

/// <summary>The second network's ad units of both full-screen formats.</summary>
[JsonObject(ItemNullValueHandling = NullValueHandling.Ignore)]
public sealed class AdmobMetaAdsConfigsData
{
    public AdmobMetaAdsUnitConfig interstitial = new();
    public AdmobMetaAdsUnitConfig rewarded = new();

    [JsonIgnore]
    public bool HasAnyAdUnit =>
        interstitial.HasDefaultAdUnit || interstitial.HasFloorAdUnits || rewarded.HasDefaultAdUnit || rewarded.HasFloorAdUnits;
}

[JsonObject(ItemNullValueHandling = NullValueHandling.Ignore)]
public sealed class AdmobMetaAdsUnitConfig
{
    /// <summary>Asked without a floor.</summary>
    public string defaultAdId = "";

    /// <summary>Asked with a floor, whatever the competing advert's tier.</summary>
    public List<string?> adIds = [];

    /// <summary>Of the unit at the same place; 1 where there is none.</summary>
    public List<float> multipliers = [];

    /// <summary>Where there are any, they hold the units of each tier in place of the shared ones.</summary>
    public List<AdmobMetaAdsLevelConfig> levels = [];

    [JsonIgnore]
    public bool HasDefaultAdUnit => defaultAdId != "";

    [JsonIgnore]
    public bool HasFloorAdUnits => levels.SelectMany(level => level.adIds).Concat(adIds).Any(id => !string.IsNullOrEmpty(id));

    public AdmobFloorVariant[] BuildFloorVariants(int tier)
    {
        var level = levels.ElementAtOrDefault(tier);
        var ids = levels.Count == 0 ? adIds : level?.adIds ?? [];
        return [.. ids.Select(Variant).Where(variant => variant.adUnitId != "")];

        AdmobFloorVariant Variant(string? id, int index)
        {
            float multiplier = level?.multiplier ?? multipliers.ElementAtOrDefault(index);
            return new(id ?? "", multiplier > 0 ? multiplier : 1);
        }
    }
}

[JsonObject(ItemNullValueHandling = NullValueHandling.Ignore)]
public sealed class AdmobMetaAdsLevelConfig
{
    public List<string?> adIds = [];
    public float multiplier = 1;
}
