using Newtonsoft.Json.Linq;
using Tarvik.Ads;

namespace SdkTests;

/// <summary>The advert hub at work on a fake mediation, with one unit of each kind: "inter", "reward", "open" and "banner".</summary>
sealed class Adverts
{
    readonly FakePlatform? platform;

    Adverts(FakeMediation mediation, FakePlatform? platform) => (Mediation, this.platform) = (mediation, platform);

    public static object Units { get; } = new
    {
        useMax = true,
        interstitialIdMaxAndroid = "inter",
        rewardedIdMaxAndroid = "reward",
        AppOpenIdMaxAndroid = "open",
        bannerIdMaxAndroid = "banner",
    };

    public FakeMediation Mediation { get; }
    public FakeRules Rules { get; } = new();

    /// <summary>What the callers were answered, in order.</summary>
    public List<string> Answers { get; } = [];

    public static MediationManager Hub => MediationManager.Instance;

    /// <summary>With these settings of <see cref="SOMediationSetting"/>, before anything has started.</summary>
    /// <param name="values">From the game server.</param>
    /// <param name="ads">The settings file of that name.</param>
    /// <param name="records">With the data platform.</param>
    public static void Prepare(object? settings, Action<Adverts> test, object? values = null, object? ads = null, bool records = false)
    {
        string file = Path.GetTempFileName();
        File.WriteAllText(file, new JObject
        {
            [nameof(SOMediationSetting)] = settings == null ? [] : JObject.FromObject(settings),
            ["ads"] = ads == null ? [] : JObject.FromObject(ads),
        }.ToString());
        Rig.Run(() =>
        {
            using var platform = records ? new FakePlatform() : null;
            (FirebaseInit.Sdk, TarvikAppsflyerService.Sdk) = (new Partner("app analytics"), new Partner("attribution"));
            Layer.Start();
            if (values != null)
                Ladders.Push(0, values);
            var adverts = new Adverts(new FakeMediation(), platform);
            Hub.Register(adverts.Rules);
            _ = TarvikAppsflyerService.Instance;
            Rig.Frames(2);
            Layer.Diary.Clear();
            test(adverts);
        }, Settings.Switch, file);
        File.Delete(file);
    }

    /// <summary>The first mediation has started, with one unit of each kind.</summary>
    public static void Run(Action<Adverts> test, object? settings = null, object? values = null, bool records = false) => Prepare(
        settings ?? Units,
        adverts =>
        {
            adverts.StartNetwork();
            test(adverts);
        }, values, records: records);

    /// <summary>The records of a kind that have reached the data platform, each as these fields.</summary>
    public string[] Records(string kind, params string[] fields) =>
        [.. platform!.Flushed(kind).Select(record => string.Join(' ', fields.Select(field => record[field] ?? "-")))];

    /// <summary>The player's consent is settled, and the server says nothing.</summary>
    public void StartNetwork()
    {
        Rig.Frames();
        GameEvent<bool>.Emit(Const.UMP_COMPLETE_EVENT, false);
        Rig.Seconds(7.1);
    }

    public void Interstitial(string where = "win", bool adBreak = false) =>
        Hub.ShowInterstitial(where, () => Answers.Add("closed"), () => Answers.Add("failed"), adBreak);

    public void Rewarded(string where = "hint", bool interstitialInstead = false) =>
        Hub.ShowRewardedVideo(where, () => Answers.Add("rewarded"), () => Answers.Add("not rewarded"), interstitialInstead);

    /// <summary>The advert that has loaded, and what it would earn.</summary>
    public void Fill(AdType type, double revenue = 0.01) => Mediation.Fill(type, type == AdType.Reward ? "reward" : "inter", revenue);

    public void Play(AdType type, bool rewarded = true, bool rewardFirst = true)
    {
        Mediation.Play(type, type == AdType.Reward ? "reward" : "inter", rewarded, rewardFirst);
        Rig.Seconds(1.5);
    }
}

/// <summary>Writes what a partner hears into the diary.</summary>
sealed class Partner(string name) : IAppAnalyticsSdk, IAttributionSdk
{
    void IAppAnalyticsSdk.CheckDependencies(Action<bool> onAnswer) => onAnswer(true);

    void IAppAnalyticsSdk.SetUserId(string id) { }

    void IAppAnalyticsSdk.CollectCrashes() { }

    void IAppAnalyticsSdk.LogEvent(string name, params (string Name, object Value)[] parameters)
    {
        object? value = parameters.FirstOrDefault(parameter => parameter.Name is "value" or "uplift_revenue").Value;
        Layer.Diary.Add(FormattableString.Invariant($"{name} {value}").Trim());
    }

    void IAttributionSdk.Init(string devKey, string appId, Action<string> onData, Action<string> onFail) { }

    void IAttributionSdk.SetCustomerUserId(string id) { }

    void IAttributionSdk.SetConsent(bool? agreed) { }

    void IAttributionSdk.Start() { }

    string? IAttributionSdk.GetId() => null;

    void IAttributionSdk.SendEvent(string eventName, IReadOnlyDictionary<string, string>? values) => Layer.Diary.Add(eventName);

    void IAttributionSdk.LogAdRevenue(AdRevenue revenue) => Layer.Diary.Add(FormattableString.Invariant($"{name} {revenue.Revenue}"));
}

/// <summary>Lets everything show, unless the test says otherwise.</summary>
sealed class FakeRules : IMediationProvider
{
    public StatusShowAds Verdict { get; set; }
    public List<Reward> Promises { get; } = [];

    /// <summary>They can't count what has closed.</summary>
    public bool Fails { get; set; }

    /// <summary>What the limits have counted.</summary>
    public List<string> Closed { get; } = [];

    public int Priority { get; init; }
    public string Name => "test";

    public bool CanShowAppOpen(string placementId) => Verdict == StatusShowAds.Active;

    public void InitFromManager() { }

    public void ShowBanner(string placement) => Adverts.Hub.GetAdsService().ShowBanner(placement);

    public void ShowInterstitial(string placementId, Action? onInterstitialClosed, Action? onFail, bool needAdBreak) =>
        Adverts.Hub.GetAdsService().ShowInterstitial(placementId, onInterstitialClosed, onFail, needAdBreak);

    public void AdsClosed(AdType adType, string placementId)
    {
        if (Fails)
            throw new InvalidOperationException("no limits");
        Closed.Add($"{adType} {placementId}");
    }

    public void ShowRewardedVideo(string placementId, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead) =>
        Adverts.Hub.GetAdsService().ShowRewardedVideo(placementId, onRewardedComplete, onFail, showInterstitialInstead);

    public StatusAds GetStatusAdsFromPlacement(string placementId, bool isRewarded) => new() { statusShowAds = Verdict };

    public RewardedCallback GetRewardedCallbackFromGroupId(string groupId) => new() { listReward = Promises };

    public int GetMaxViewByGroupId(string groupId) => 0;

    public int GetViewCountByGroupId(string groupId) => 0;
}
