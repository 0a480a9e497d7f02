using Tarvik.Analytics;

namespace Tarvik.Ads;

// The road of a wish for a full-screen advert.
public sealed partial class MediationManager
{
    /// <summary>Why a rewarded advert is shown, while the wish is being handed on: an interstitial in its place is shown for the same.</summary>
    static (string? AdWhen, string? TriggerPlayTurnId)? rewardedContext;

    static MediationManager() => App.Stopped += () => rewardedContext = null;

    /// <summary>An interstitial is about to be shown in place of a rewarded advert.</summary>
    public static void ApplyRewardedContextToInterstitial()
    {
        if (rewardedContext is { } context)
            UpdateShowContext(AdType.Interstitial, context.AdWhen, context.TriggerPlayTurnId);
    }

    public static void UpdateShowContext(AdType type, string? adWhen, string? triggerPlayTurnId)
    {
    }

    public bool CanShowInterstitial(string placementId) => false;

    public bool IsInterstitialAllowedByLua(string placementId) => true;

    public bool CanShowAppOpen(string placementId) => false;

    /// <summary>None when it may show.</summary>
    public AdSkipReason? GetAppOpenSkipReason(string placementId) => null;

    public AdReadyInfo? GetReadyInterstitialInfo() => null;

    public AdReadyInfo? GetReadyAppOpenInfo() => null;

    /// <summary>Ends in exactly one of the callbacks; the first also when the rules of the place forbid an advert.</summary>
    public void ShowInterstitial(
        string placementId, Action? onInterstitialClosed, Action? onFail = null, bool needAdBreak = false, string? adWhen = null,
        string? triggerPlayTurnId = null) => onInterstitialClosed?.Invoke();

    /// <summary>Ends in exactly one of the callbacks, the first only when the reward was earned.</summary>
    public void ShowRewardedVideo(
        string placementId, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead = false, string? adWhen = null,
        string? triggerPlayTurnId = null) => onFail?.Invoke();
}
