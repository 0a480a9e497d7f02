/*
 * Starts the second network and keeps its adverts loaded. Init reads the settings once and chooses
 * between own slots and MultiCall; Start repeats until the network answers, then LoadAll sets up
 * the kinds that the settings turn on. The other parts of the class show them and share the slots,
 * the settings and the _isShowingAds mark, which is begun before a show and ended after it.
 * Payments from all kinds meet in OnPaid.
 */
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>Adverts straight from the second network, without a mediation.</summary>
public sealed partial class TarvikGmaService : IAdsService
{
    const string ADMOB = AdShowReporter.MEDIATION_ADMOB;
    const string APP_OPEN_WHERE = "AppOpen";
    const double RestartDelay = 0.5;

    readonly AdServiceHost host = AdServiceHost.Create("TarvikGMAEvent");
    readonly AwayMark _isShowingAds = new();
    readonly SingleShow shows;

    IMobileAds _mobileAds = null!;
    SOMediationSetting? _settings;
    MobileSlot? _interstitial, _rewarded, _appOpen;
    bool _isInitialized, _useMultiCall;
    float _timeBreak;

    /// <summary>
    /// Made here because a field initializer can't refer to another instance field. SingleShow ends
    /// the mark before it answers the caller.
    /// </summary>
    public TarvikGmaService() => shows = new(_isShowingAds.End);

    public bool IsInterstitialReady => IsReady(_interstitial);
    public bool IsRewardedVideoReady => IsReady(_rewarded);

    /// <summary>What an interstitial would show now.</summary>
    public AdReadyInfo? ReadyInterstitialInfo
    {
        get
        {
            if (_useMultiCall)
                return MultiCall.Instance.PeekInterstitial();
            // None without a loaded advert, and none when its source has no name.
            return _interstitial?.Response is { AdSourceName: { Length: > 0 } source }
                ? new AdReadyInfo { adMediation = ADMOB, adNetwork = source }
                : null;
        }
    }

    public void Init(Action? actionFromUser)
    {
        // Settings already present mean an earlier call got through, so a repeated one returns
        // without invoking its callback. If the network or the settings are missing, nothing is
        // stored and a later call can still succeed.
        if (_settings != null || AdNetworks.MobileAds is not { } mobileAds || SOMediationSetting.Load() is not { } settings)
            return;
        (_settings, _mobileAds, _timeBreak) = (settings, mobileAds, MediationConfig.Current.timeBreak);
        GameEvent.Register(MediationManager.EVENT_SHOWING_ADS, IgnoreNextAoa, host);
        var ladders = MultiCall.Instance;
        // MultiCall is used when it has bid floors and a ladder, and the device is neither on
        // mobile data nor low-end. This is decided once, so a later change of connection doesn't
        // switch the source.
        _useMultiCall = ladders.ListAdBidFloors.Count > 0 && !ladders.IsUseMobileData && !ladders.IsLowEndDevice && ladders.HasLadder;
        mobileAds.EventsOnMainThread = true;
        Start(actionFromUser);
    }

    public void LoadInterstitial() => _interstitial?.Load();

    /// <summary>
    /// A null status means that the start failed; it is tried again after half a second, with no
    /// limit on the attempts. The flag keeps a second answer from loading everything twice.
    /// </summary>
    void Start(Action? actionFromUser) => _mobileAds.Initialize(status =>
    {
        if (_isInitialized)
            return;
        if (status == null)
        {
            host.CallAfter(RestartDelay, () => Start(actionFromUser));
            return;
        }
        // Must be set before LoadAll, because the banner loads return at once without it.
        _isInitialized = true;
        LoadAll(_settings!);
        actionFromUser?.Invoke();
    });

    void LoadAll(SOMediationSetting settings)
    {
        if (settings.UseBannerGa)
        {
            LoadBanner();
            // Keeps the banner hidden after its load was requested, yet leaves a wish made before
            // the start in force.
            HideBanner(fromInit: true);
        }
        if (settings.UseInterstitialGa)
        {
            _interstitial = MakeSlot(AdType.Interstitial, settings.interstitialIdGAAndroid, _mobileAds.LoadInterstitial);
            _interstitial.LoadEnded += LogInterstitialLoad;
        }
        if (settings.UseRewardedGa)
        {
            _rewarded = MakeSlot(AdType.Reward, settings.rewardedIdGAAndroid, _mobileAds.LoadRewarded);
            _rewarded.LoadEnded += error =>
            {
                if (error == null)
                    TarvikFirebaseLog.Log(TarvikFirebaseLog.ADS_REWARD_LOAD);
            };
        }
        // With MultiCall the slots are made but not loaded here; they still mark which kinds are
        // turned on and supply their type.
        if (!_useMultiCall)
        {
            _interstitial?.Load();
            _rewarded?.Load();
        }
        if (settings is { UseAppOpenIrs: true, UseAppOpenGa: true })
            StartAppOpen(settings.appOpenIdGAAndroid);
        if (settings.UseCollapsibleBannerGa)
            LoadCollapsibleBanner();
    }

    MobileSlot MakeSlot(AdType type, string unit, MobileSlot.Request request)
    {
        var slot = new MobileSlot(type, unit, host, request);
        // A slot counts as lost when it holds an advert that can no longer be shown. An empty slot
        // isn't lost, so this doesn't fill slots that were left unloaded.
        host.ReplaceLost(() => slot.IsLost, slot.Load);
        return slot;
    }

    static void LogInterstitialLoad(string? error)
    {
        if (error == null)
            TarvikFirebaseLog.Log(TarvikFirebaseLog.AD_INTER_LOAD_SUCCESS);
        else
            TarvikFirebaseLog.Log(TarvikFirebaseLog.AD_INTER_LOAD_FAILED, error, 0);
    }

    /// <summary>
    /// A kind that the settings turn off has no slot and is never ready, whichever source is in
    /// use.
    /// </summary>
    bool IsReady(MobileSlot? slot)
    {
        if (slot == null || !_useMultiCall)
            return slot is { IsReady: true };
        return slot == _rewarded ? MultiCall.Instance.IsRewardedVideoReady : MultiCall.Instance.IsInterstitialReady;
    }

    /// <summary>
    /// The amount comes in millionths: 2500 becomes about 0.0025. Plain banners go to the banner
    /// log, while the other kinds, the collapsible banner included, send their own record with
    /// seconds and click. The impression and revenue logs after that get both.
    /// </summary>
    void OnPaid(AdType type, string where, MobileAdValue value, MobileAdResponse? response, double seconds, bool hasClick)
    {
        // In single precision, as every build has counted.
        double revenue = value.Micros * 0.000001f;
        string source = response?.AdSourceName ?? "", instance = response?.AdSourceInstanceName ?? "";
        AdShowReporter.AddClientAdInfo(type, revenue);
        if (type == AdType.Banner)
            BannerLogService.Instance.Log(where, "", "", revenue, source, ADMOB, AdShowReporter.CurrentLevel);
        else
            new ExtendAdLog(type, where, "", "", revenue, source, ADMOB, seconds, hasClick, AdShowReporter.CurrentLevel, null).Send();
        TarvikFirebaseLog.LogImpression("admob", source, instance, type.ToString(), revenue);
        TarvikMmpLog.LogRevenue("admob", type.ToString(), revenue, instance, null);
    }
}
