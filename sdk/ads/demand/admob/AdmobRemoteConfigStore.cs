using Newtonsoft.Json;

namespace Tarvik.Ads;

/// <summary>The second network's ad units, as they were last read.</summary>
public static class AdmobRemoteConfigStore
{
    static AdmobMetaAdsConfigsData _data = new();

    static AdmobRemoteConfigStore() => App.Stopped += () => (_data, HasConfig) = (new(), false);

    /// <summary>There were any settings.</summary>
    public static bool HasConfig { get; private set; }

    public static bool HasAnyFullscreenAdUnit => _data.HasAnyAdUnit;

    /// <summary>The account that the units belong to; empty without any default unit.</summary>
    public static string PublisherId =>
        PublisherOf(_data.interstitial.defaultAdId) is { Length: > 0 } publisher ? publisher : PublisherOf(_data.rewarded.defaultAdId);

    public static void Reload()
    {
        string? json = AdmobMediationHooks.ReadRemoteSettings()?.moMulAdmobMetaConfig;
        (_data, HasConfig) = (Parse(json), !string.IsNullOrEmpty(json));
    }

    public static AdmobMetaAdsUnitConfig GetConfig(AdmobAdFormat format) =>
        format == AdmobAdFormat.Interstitial ? _data.interstitial : _data.rewarded;

    /// <summary>Without units for a text that can't be read.</summary>
    public static AdmobMetaAdsConfigsData Parse(string? json)
    {
        try
        {
            return json?.JsonToObj<AdmobMetaAdsConfigsData>() ?? new();
        }
        catch (JsonException fault)
        {
            Log.ErrorOnce("[ads] the second network's ad units can't be read", fault);
            return new();
        }
    }

    /// <summary>An ad unit's id is its account, a slash and a number.</summary>
    public static string PublisherOf(string adUnitId) => adUnitId[..Math.Max(0, adUnitId.IndexOf('/'))];
}
