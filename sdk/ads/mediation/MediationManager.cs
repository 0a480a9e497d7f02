using Tarvik.Analytics;

namespace Tarvik.Ads;

/// <summary>Which network serves a run.</summary>
public enum MediationType
{
    /// <summary>The first mediation.</summary>
    Max,

    /// <summary>The second mediation.</summary>
    LevelPlay,

    /// <summary>The second network by itself.</summary>
    Admob,
}

/// <summary>
/// The hub of the adverts: asks the rules of a place, has the run's network show the advert, and records what became of the wish.
/// </summary>
public sealed partial class MediationManager : AutoSingleton<MediationManager>
{
    public const string EVENT_SHOWING_ADS = "tarvik.modules.mediation.showing_ads";

    /// <summary>The game sets them.</summary>
    public Action? onInitialized, onBannerShow, onBannerHide, onBannerLoaded;

    readonly List<IMediationProvider> _providers = [];

    // The engine's clock, in seconds.
    readonly double _sessionStart = Clock.Real;
    double _lastInterstitialShown;
    int _numberShowInterstitial;

    public bool IsInterstitialReady => GetAdsService().IsInterstitialReady;
    public bool IsRewardedVideoReady => GetAdsService().IsRewardedVideoReady;
    public bool IsBannerReady => GetAdsService().IsBannerReady;

    /// <summary>In this run.</summary>
    public int NumberShowInterstitial
    {
        get => _numberShowInterstitial;
        set
        {
            if (value > _numberShowInterstitial)
                _lastInterstitialShown = Clock.Real;
            _numberShowInterstitial = value;
        }
    }

    /// <summary>Since the start of the run while there was none.</summary>
    public double SecondsSinceLastInterstitial => Clock.Real - (_numberShowInterstitial > 0 ? _lastInterstitialShown : _sessionStart);

    public void Register(IMediationProvider? provider)
    {
        if (provider == null || _providers.Contains(provider))
            return;
        _providers.Add(provider);
        _providers.Sort((a, b) => b.Priority.CompareTo(a.Priority));
    }

    public IMediationProvider? GetProvider() => _providers.FirstOrDefault();

    public float GetBannerHeightInPixels() => GetAdsService().GetBannerHeightInPixels();

    public void ShowBanner(string placement) => GetProvider()?.ShowBanner(placement);

    public void HideBanner() => GetAdsService().HideBanner(fromInit: false);

    /// <summary>The next return to the game shows no advert.</summary>
    public void IgnoreNextAoa() => MediationMax.IgnoreNextAoa();

    /// <summary>A network tells that a full-screen advert is over, which the limits count.</summary>
    public void AdsClosed(AdType adType, string placementId) => GetProvider()?.AdsClosed(adType, placementId);

    public StatusAds? GetStatusAdsFromPlacement(string placementId, bool isRewarded) => GetProvider() is { } provider
        ? provider.GetStatusAdsFromPlacement(placementId, isRewarded)
        : new StatusAds { statusShowAds = StatusShowAds.DayLimit };

    public RewardedCallback GetRewardedCallbackFromGroupId(string groupId) =>
        GetProvider()?.GetRewardedCallbackFromGroupId(groupId) ?? new RewardedCallback();

    public int GetMaxViewByGroupId(string groupId) => GetProvider()?.GetMaxViewByGroupId(groupId) ?? -1;

    public int GetViewCountByGroupId(string groupId) => GetProvider()?.GetViewCountByGroupId(groupId) ?? 0;
}
