namespace Tarvik.Ads;

/// <summary>
/// One advert network, as <see cref="MediationManager"/> uses it. Each show is answered by exactly one of its two callbacks. Main thread
/// only.
/// </summary>
public interface IAdsService
{
    /// <summary>A banner is loaded.</summary>
    bool IsBannerReady { get; }

    bool IsInterstitialReady { get; }
    bool IsRewardedVideoReady { get; }

    /// <param name="actionFromUser">Once the network is ready.</param>
    void Init(Action? actionFromUser);

    /// <summary>The network's own rule.</summary>
    bool InternalCanShowAppOpen(string placementId);

    void LoadBanner();
    void LoadCollapsibleBanner();

    /// <summary>Or as soon as it has loaded.</summary>
    void ShowBanner(string placementId);

    void ShowCollapsibleBanner();

    /// <param name="fromInit">Keeps a banner that was asked for before it could load.</param>
    void HideBanner(bool fromInit);

    void HideCollapsibleBanner();

    /// <summary>The next return to the game shows no advert.</summary>
    void IgnoreNextAoa();

    void LoadInterstitial();
    void ShowInterstitial(string where, Action? onInterstitialClosed, Action? onFail, bool needAdBreak);
    float GetBannerHeightInPixels();
    void ShowRewardedVideo(string where, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead);
}
