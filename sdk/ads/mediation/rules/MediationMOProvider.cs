using Newtonsoft.Json;
using Tarvik.Services;
using static Tarvik.Ads.SOAdsMOSetting;

namespace Tarvik.Ads;

/// <summary>
/// The limits of each placement, in groups that the game server sends. A placement in no group is never limited. All times are by the
/// trusted clock, so that setting the device's clock neither frees nor blocks an advert.
/// </summary>
public sealed partial class MediationMOProvider : IMediationProvider
{
    public const string RECEIVED_ADS_CONFIG = "received_ads_config";

    const string _ADS_MANAGER_DICTIONARY = "tarvik_ads_manager_dictionary_v3";
    const string _ADS_LOAD_FROM_REMOTE_CONFIG = "tarvik_ads_load_from_remote_config_v3";

    static MediationMOProvider? instance;

    /// <summary>By the group's name. The first that holds a placement counts.</summary>
    Dictionary<string, AdsManager> _dictionaryAdsManager = [];

    bool _initialized;

    static MediationMOProvider() => App.Stopped += () => instance = null;

    public static MediationMOProvider Instance => instance ??= new MediationMOProvider();

    public int Priority => 1;
    public string Name => nameof(MediationMOProvider);

    static IAdsService Service => MediationManager.Instance.GetAdsService();

    /// <summary>Only the first call counts.</summary>
    public void Initialize()
    {
        if (_initialized)
            return;
        _initialized = true;
        MediationManager.Instance.Register(this);
        // The first job asks for its banner's room before the hub has started.
        LoadFromCache();
    }

    public void InitFromManager()
    {
        GameEvent<int>.Register(ZLevelManager.EVENT_BUS_LEVEL_READY, OnStartSceneGame);
        if (_dictionaryAdsManager.Count == 0)
            LoadFromCache();
        GameEvent<Dictionary<string, AdsGroupConfig>>.Register(RECEIVED_ADS_CONFIG, OnReceivedAdsConfig);
    }

    public bool CanShowAppOpen(string placementId) => Allows(placementId, isRewarded: true);

    public void ShowBanner(string placement)
    {
        if (BannerShows(placement))
            Service.ShowBanner(placement);
    }

    /// <summary>By the level's number alone: a banner doesn't wait for the level to start.</summary>
    public bool BannerShows(string placement) =>
        RuleOf(placement) is not { } rule || (rule.isActive && LevelData.Instance.level >= rule.levelUnlock);

    public void ShowInterstitial(string placementId, Action? onInterstitialClosed, Action? onFail, bool needAdBreak)
    {
        if (Allows(placementId, isRewarded: false))
            Service.ShowInterstitial(placementId, onInterstitialClosed, onFail, needAdBreak);
        else
            onInterstitialClosed?.Invoke();
    }

    public void ShowRewardedVideo(string placementId, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead)
    {
        if (Allows(placementId, isRewarded: true))
            Service.ShowRewardedVideo(placementId, onRewardedComplete, onFail, showInterstitialInstead);
        else
            onFail?.Invoke();
    }

    /// <summary>None for a placement in no group.</summary>
    public AdsConfigV3? RuleOf(string placement) => GroupOf(placement)?.adsGroupConfig!.configAds![placement];

    /// <summary>What the group's next view earns: the rewards of its tier, or of the last one.</summary>
    public RewardedCallback GetRewardedCallbackFromGroupId(string groupId)
    {
        var answer = new RewardedCallback();
        if (_dictionaryAdsManager.GetValueOrDefault(groupId)?.adsGroupConfig?.adsRewards is not { Count: > 0 } tiers)
            return answer;
        int next = ViewInfo(groupId).viewCount + 1;
        AdsReward tier = tiers.Find(tier => tier.fromViewCount <= next && next <= tier.toViewCount) ?? tiers[^1];
        answer.listReward.AddRange(tier.rewards ?? []);
        return answer;
    }

    public int GetMaxViewByGroupId(string groupId) => _dictionaryAdsManager.GetValueOrDefault(groupId)?.adsGroupConfig?.maxTotalAds ?? -1;

    /// <summary>As last counted, on whatever day.</summary>
    public int GetViewCountByGroupId(string groupId) =>
        GameData4MOInfo.Instance.viewCountInfo?.GetValueOrDefault(groupId)?.viewCount ?? -1;

    AdsManager? GroupOf(string placement)
    {
        foreach (var manager in _dictionaryAdsManager.Values)
        {
            if (manager.adsGroupConfig?.configAds?.GetValueOrDefault(placement) != null)
                return manager;
        }
        return null;
    }

    /// <summary>The rules that came last, else the build's own.</summary>
    void LoadFromCache()
    {
        string stored = SaveLoadHandler.Load(_ADS_MANAGER_DICTIONARY, "");
        if (stored.Length > 0)
        {
            _dictionaryAdsManager = LoadAdsGroupConfigFromJson(JsonConvert.DeserializeObject<Dictionary<string, AdsGroupConfig>>(stored)!);
            return;
        }
        if (Settings.Read<SOAdsMOSetting>(SOAdsMOSetting.Name)?.list is not { } list)
            return;
        Dictionary<string, AdsGroupConfig> shipped = [];
        foreach (var entry in list)
        {
            if (entry is { group: { } name })
                shipped[name] = entry.ToGroup();
        }
        _dictionaryAdsManager = LoadAdsGroupConfigFromJson(shipped);
        SaveRules(shipped);
    }

    void OnReceivedAdsConfig(Dictionary<string, AdsGroupConfig> configs)
    {
        if (_dictionaryAdsManager.Count == 0)
            _dictionaryAdsManager = LoadAdsGroupConfigFromJson(configs);
        else
            MergeAdsGroupConfig(_dictionaryAdsManager, configs);
        SaveRules(configs);
    }

    static void SaveRules(Dictionary<string, AdsGroupConfig> configs) =>
        Saving.Try("the adverts' rules", () => SaveLoadHandler.Save(_ADS_MANAGER_DICTIONARY, JsonConvert.SerializeObject(configs)));

    /// <summary>These rules, with what was counted under them in earlier runs.</summary>
    Dictionary<string, AdsManager> LoadAdsGroupConfigFromJson(Dictionary<string, AdsGroupConfig> configs)
    {
        var table = SaveLoadHandler.Load(_ADS_LOAD_FROM_REMOTE_CONFIG, new Dictionary<string, AdsManager>());
        LoadCloseTimes();
        foreach (var seen in table.Values.SelectMany(manager => manager.adsGroupValue.dictionaryAdsValue.Values))
            seen.sessionCount = 0;
        MergeAdsGroupConfig(table, configs);
        return table;
    }

    /// <summary>A group that is known keeps its counts, and one that isn't named stays as it is.</summary>
    static void MergeAdsGroupConfig(Dictionary<string, AdsManager> table, Dictionary<string, AdsGroupConfig> configs)
    {
        bool grown = false;
        foreach (var (name, config) in configs)
        {
            if (!table.TryGetValue(name, out var manager))
            {
                grown = true;
                manager = table[name] = new AdsManager { adsGroupValue = { group = name } };
                ViewInfo(name);
            }
            manager.adsGroupConfig = config;
            manager.adsGroupValue.timeServer = Now;
        }
        if (grown)
            SaveViews();
    }
}
