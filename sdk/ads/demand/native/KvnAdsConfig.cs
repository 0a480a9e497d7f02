using Tarvik.Services.RemoteConfig;
using Tarvik.Services.RemoteConfigCms;

namespace Tarvik.Ads;

/// <summary>The native adverts' values from the gateway.</summary>
public sealed class KvnAdsConfig : ITarvikConfig
{
    /// <summary>JSON of <see cref="KvnAdsConfigsData"/>.</summary>
    public string? moMulKvnAdsConfigsVer2;

    /// <summary>Nobody reads this older key any more.</summary>
    public string? moMulKvnAdsConfigs;

    /// <summary>The campaigns whose players see native adverts, separated by ";".</summary>
    public string? moMulListCampaignIdsConfigs;

    public bool moMulEnableCampaignFilter;
}

/// <summary>The same from the game server, which wins.</summary>
public sealed class KvnAdsConfigCms : ITarvikConfigCms
{
    public string? moMulKvnAdsConfigsVer2;
    public string? moMulListCampaignIdsConfigs;
    public bool moMulEnableCampaignFilter;
}
