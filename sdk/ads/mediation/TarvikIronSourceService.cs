/*
 * Implements the advert service without any network behind it. Readiness stays false, the banner
 * and loading calls do nothing, and a wish for a full-screen advert is answered at once, inside
 * the call, through its fail callback, so a caller is not left waiting.
 */
namespace Tarvik.Ads;

/// <summary>The place of the second mediation. This game has none: it never starts and shows nothing.</summary>
public sealed class TarvikIronSourceService : IAdsService
{
    public bool IsBannerReady => false;
    public bool IsInterstitialReady => false;
    public bool IsRewardedVideoReady => false;

    /// <summary>
    /// The callback is not invoked, so whatever a caller puts there does not run with this service.
    /// </summary>
    public void Init(Action? actionFromUser) { }

    public bool InternalCanShowAppOpen(string placementId) => false;

    public void LoadBanner() { }

    public void LoadCollapsibleBanner() { }

    public void ShowBanner(string placementId) { }

    public void ShowCollapsibleBanner() { }

    public void HideBanner(bool fromInit) { }

    public void HideCollapsibleBanner() { }

    public void IgnoreNextAoa() { }

    public void LoadInterstitial() { }

    public void ShowInterstitial(string where, Action? onInterstitialClosed, Action? onFail, bool needAdBreak) => onFail?.Invoke();

    public float GetBannerHeightInPixels() => 0;

    public void ShowRewardedVideo(string where, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead) =>
        onFail?.Invoke();
}
