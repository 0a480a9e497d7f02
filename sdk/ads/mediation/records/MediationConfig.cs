using Tarvik.Services.RemoteConfigCms;

namespace Tarvik.Ads;

/// <summary>The short break that announces an interstitial.</summary>
public sealed class SOAdsSetting
{
    /// <summary>Seconds.</summary>
    public float timeBreak = 1;

    public static SOAdsSetting? Load() => Settings.Read<SOAdsSetting>(nameof(SOAdsSetting));
}

/// <summary>What the game server may say of the adverts.</summary>
public sealed class MediationConfig : ITarvikConfigCms
{
    /// <summary>Seconds.</summary>
    public float timeBreak = SOAdsSetting.Load()?.timeBreak ?? 0;

    /// <summary>Campaigns, separated by ';', whose players get the second mediation.</summary>
    public string appsflyerCampaignIdsForIronSource = "";

    /// <summary>Takes no part in the choice.</summary>
    public string appsflyerCampaignIdsForGoogle = "";

    /// <summary>A <see cref="MediationType"/>.</summary>
    public int mediationDefault;

    // JSON, see LogZorbelKelpin.
    public string zorBelAdsThreshold = "";
    public string zorBel3AdsThreshold = "";
    public string kelPin2AdsThreshold = "";
    public string kelPin4AdsThreshold = "";

    public static MediationConfig Current => ZConfig.Config<MediationConfig>();
}
