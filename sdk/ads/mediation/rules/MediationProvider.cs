/*
 * Hands each show request straight to the ads service, with no check before it and no count after
 * it. Questions about limits, views and rewards get -1 or an empty answer. Initialize registers
 * the instance with MediationManager.
 */
namespace Tarvik.Ads;

/// <summary>Without rules: every placement shows whatever it is asked for.</summary>
public sealed class MediationProvider : IMediationProvider
{
    /// <summary>
    /// A stop of the app swaps in a new instance, which isn't registered until its own Initialize
    /// is called.
    /// </summary>
    static MediationProvider() => App.Stopped += () => Instance = new MediationProvider();

    public static MediationProvider Instance { get; private set; } = new();

    public int Priority => 0;
    public string Name => nameof(MediationProvider);

    /// <summary>
    /// Looked up at each call, so a service that the manager changes later is used at once.
    /// </summary>
    static IAdsService Service => MediationManager.Instance.GetAdsService();

    public void Initialize() => MediationManager.Instance.Register(this);

    public bool CanShowAppOpen(string placementId) => Service.InternalCanShowAppOpen(placementId);

    public void InitFromManager()
    {
    }

    public void ShowBanner(string placement) => Service.ShowBanner(placement);

    public void ShowInterstitial(string placementId, Action? onInterstitialClosed, Action? onFail, bool needAdBreak) =>
        Service.ShowInterstitial(placementId, onInterstitialClosed, onFail, needAdBreak);

    public void AdsClosed(AdType adType, string placementId)
    {
    }

    public void ShowRewardedVideo(string placementId, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead) =>
        Service.ShowRewardedVideo(placementId, onRewardedComplete, onFail, showInterstitialInstead);

    public StatusAds GetStatusAdsFromPlacement(string placementId, bool isRewarded) => new();

    public RewardedCallback GetRewardedCallbackFromGroupId(string groupId) => new();

    /// <summary>
    /// The same answer that MediationMOProvider gives for a group it doesn't know.
    /// </summary>
    public int GetMaxViewByGroupId(string groupId) => -1;

    public int GetViewCountByGroupId(string groupId) => -1;
}
