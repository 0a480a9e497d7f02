using Tarvik.Analytics;

namespace Tarvik.Ads;

/// <summary>Adverts of the first mediation.</summary>
public sealed partial class TarvikMaxService : IAdsService
{
    static TarvikMaxService() => App.Stopped += () => Current = null;

    /// <summary>The one that was started.</summary>
    public static TarvikMaxService? Current { get; private set; }

    public bool IsBannerReady => false;
    public bool IsInterstitialReady => false;
    public bool IsRewardedVideoReady => false;

    /// <summary>What an interstitial would show now.</summary>
    public AdReadyInfo? ReadyInterstitialInfo => null;

    public AdSkipReason? AppOpenSkipReason => null;

    public void Init(Action? actionFromUser)
    {
    }

    public bool InternalCanShowAppOpen(string placementId) => AppOpenSkipReason == null;

    public void LoadBanner()
    {
    }

    public void ShowBanner(string placementId)
    {
    }

    public void HideBanner(bool fromInit)
    {
    }

    // Of the second network only.
    public void LoadCollapsibleBanner() { }
    public void ShowCollapsibleBanner() { }
    public void HideCollapsibleBanner() { }

    /// <summary>A banner that has loaded once stays on the screen when its next advert doesn't come: the mediation tries again by itself.</summary>
    public void IgnoreFailedBannerLoads()
    {
    }

    public void IgnoreNextAoa()
    {
    }

    public void LoadInterstitial()
    {
    }

    public void ShowInterstitial(string where, Action? onInterstitialClosed, Action? onFail, bool needAdBreak) => onFail?.Invoke();

    public float GetBannerHeightInPixels() => 0;

    public void ShowRewardedVideo(string where, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead) => onFail?.Invoke();

    /// <summary>US dollars for one impression of the ready advert; 0 for none, and while a ladder or a script loads them.</summary>
    public double SingleUnitReadyRevenue(AdType type) => 0;

    /// <summary>Somebody else has shown an advert of this mediation, and recorded it.</summary>
    public void LogExternalMaxRevenue(AdInfo adInfo, AdType type)
    {
    }
}
