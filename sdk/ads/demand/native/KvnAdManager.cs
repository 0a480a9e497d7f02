using System.Collections;
using Newtonsoft.Json;
using Tarvik.Services;
using CmsConfig = Tarvik.Services.RemoteConfigCms.ZConfig;
using GameConfig = Tarvik.Services.RemoteConfig.ZConfig;

namespace Tarvik.Ads;

/// <summary>
/// Native adverts in the publisher's own frames, shown after an interstitial or a rewarded advert. The server says which units there are,
/// and may keep them to players of some campaigns.
/// </summary>
public sealed partial class KvnAdManager : Component
{
    const string _CampaignID = "tarvik.module.core.thirdparty.mediation.appsflyer_campaign_id";
    const string _KEY_ADS_CONFIG = nameof(KvnAdsConfig.moMulKvnAdsConfigsVer2);
    const string _KEY_CAMPAIGN_FILTER = nameof(KvnAdsConfig.moMulEnableCampaignFilter);
    const string _KEY_CAMPAIGN_LIST = nameof(KvnAdsConfig.moMulListCampaignIdsConfigs);
    const string _Tag = "KNV";

    static KvnAdManager? _instance;

    readonly Dictionary<KvnAdType, PreparedAdInfo> _preparedAds =
        Enum.GetValues<KvnAdType>().ToDictionary(type => type, _ => new PreparedAdInfo());

    KvnAdsConfigsData _kvnAdsConfigsData = new();
    bool _getConfigFromServer, _enableKvn;

    static KvnAdManager() => App.Stopped += () => (_instance, _fullScreenSignalCount, _maxDisplayedHooked) = (null, 0, false);

    public event Action<KvnAdType>? OnNativeAdReady, OnNativeAdLoadFailed, OnNativeAdHidden;
    public event Action<KvnAdType, KvnAdPaid>? OnNativeAdPaid;

    public static KvnAdManager Instance => _instance.IfAlive() ?? (_instance = new Node("KvnAdManager").Add<KvnAdManager>());

    /// <summary>The server has said all that matters here.</summary>
    public static bool IsConfigReady => AdsConfigGate.IsCmsFirstReady(CmsHasAllKeys());

    /// <summary>The start-up hook.</summary>
    public static void AutoCreate() => _ = Instance;

    /// <summary>Waits for the server's settings, then loads. Whenever a mediation has started.</summary>
    public void InitKvnAd() => StartRoutine(WaitFromServer());

    /// <summary>By which campaign the player came. It is kept for later runs.</summary>
    public void SetCampaignId(string? campaignId)
    {
        Preferences.Set(_CampaignID, campaignId ?? "");
        CheckAfterGetFromServer();
    }

    protected override void OnCreated()
    {
        TakeConfig();
        GameConfig.OnUpdateFromNet += () => MainThread.Post(OnRemoteConfigUpdated);
        CmsConfig.OnUpdateFromNet += () => MainThread.Post(OnRemoteConfigUpdated);
        GameEvent<string?>.Register(TarvikAppsflyerService.CAMPAIGN_ID_EVENT, SetCampaignId, this);
    }

    static bool CmsHasAllKeys() =>
        AdsConfigGate.CmsHasKey(_KEY_ADS_CONFIG) && AdsConfigGate.CmsHasKey(_KEY_CAMPAIGN_FILTER)
        && (!ResolveConfig().moMulEnableCampaignFilter || AdsConfigGate.CmsHasKey(_KEY_CAMPAIGN_LIST));

    /// <summary>Each value from the game server where it sent one, otherwise from the gateway.</summary>
    static KvnAdsConfig ResolveConfig()
    {
        var (game, cms) = (GameConfig.Config<KvnAdsConfig>(), CmsConfig.Config<KvnAdsConfigCms>());
        return new()
        {
            moMulKvnAdsConfigsVer2 = Pick(_KEY_ADS_CONFIG, cms.moMulKvnAdsConfigsVer2, game.moMulKvnAdsConfigsVer2),
            moMulEnableCampaignFilter = Pick(_KEY_CAMPAIGN_FILTER, cms.moMulEnableCampaignFilter, game.moMulEnableCampaignFilter),
            moMulListCampaignIdsConfigs = Pick(_KEY_CAMPAIGN_LIST, cms.moMulListCampaignIdsConfigs, game.moMulListCampaignIdsConfigs),
        };

        static T Pick<T>(string key, T fromCms, T fromGame) => AdsConfigGate.CmsHasKey(key) ? fromCms : fromGame;
    }

    void OnRemoteConfigUpdated()
    {
        TakeConfig();
        _getConfigFromServer |= IsConfigReady;
    }

    IEnumerator WaitFromServer()
    {
        double deadline = Clock.Real + AdsConfigGate.CMS_FIRST_TIMEOUT_SECONDS;
        while (!IsConfigReady && Clock.Real < deadline)
            yield return null;
        TakeConfig();
        _getConfigFromServer = true;
        CheckAfterGetFromServer();
    }

    /// <summary>A text that can't be read leaves all as it is.</summary>
    void TakeConfig()
    {
        if (ResolveConfig().moMulKvnAdsConfigsVer2 is not { Length: > 0 } json)
            return;
        try
        {
            _kvnAdsConfigsData = json.JsonToObj<KvnAdsConfigsData>() ?? _kvnAdsConfigsData;
        }
        catch (JsonException fault)
        {
            Log.ErrorOnce("[KVN] the native adverts' settings can't be read", fault);
        }
    }

    /// <summary>Loads the first adverts, once, when the server's settings are there and the player may see some.</summary>
    void CheckAfterGetFromServer()
    {
        if (!_getConfigFromServer || _enableKvn || !IsCampaignAllowed())
            return;
        _enableKvn = true;
        foreach (var type in _preparedAds.Keys)
            PrepareNextAd(type);
    }

    static bool IsCampaignAllowed()
    {
        var config = ResolveConfig();
        if (!config.moMulEnableCampaignFilter)
            return true;
        string campaign = Preferences.GetText(_CampaignID);
        return campaign != "" && (config.moMulListCampaignIdsConfigs ?? "").Split(';').Contains(campaign);
    }

    /// <summary>A listener's fault is its own.</summary>
    internal static void SafeInvoke(Action? listener)
    {
        try
        {
            listener?.Invoke();
        }
        catch (Exception fault)
        {
            Log.Error("[ads] whoever waited for an advert failed", fault);
        }
    }
}
