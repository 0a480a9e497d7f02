using Tarvik.Analytics;

namespace Tarvik.Ads;

// The road of a wish for a full-screen advert: the rules of the place, the advert script's word, the network.
public sealed partial class MediationManager
{
    /// <summary>
    /// Why a rewarded advert is wished for, while the wish is handed on: an interstitial in its place is shown for the same reason.
    /// </summary>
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
        if (string.IsNullOrEmpty(adWhen) && string.IsNullOrEmpty(triggerPlayTurnId))
            return;
        try
        {
            TarvikBigDataController.Ad.UpdateContext(type, adWhen: adWhen, triggerPlayTurnId: triggerPlayTurnId);
        }
        catch (Exception fault)
        {
            Log.Error("[ads] the reason of a show can't be recorded", fault);
        }
    }

    public bool CanShowInterstitial(string placementId) =>
        GetStatusAdsFromPlacement(placementId, isRewarded: false) is { statusShowAds: StatusShowAds.Active }
        && IsInterstitialReady && IsInterstitialAllowedByLua(placementId);

    /// <summary>A script is asked only where it has an advert to show.</summary>
    public bool IsInterstitialAllowedByLua(string placementId) =>
        !LuaAdMonetize.IsLuaMode || !LuaAdMonetize.HasReady(AdType.Interstitial, allowInterForReward: true)
        || IsShowInterstitial(placementId, null, defaultValue: true);

    public bool IsShowInterstitial(string placementId, FieldMap? param, bool defaultValue) =>
        AskScript(() => LuaAdMonetize.IsShowInterstitial(placementId, param, defaultValue), defaultValue);

    public bool IsShowRewarded(string placementId, FieldMap? param, bool defaultValue) =>
        AskScript(() => LuaAdMonetize.IsShowRewarded(placementId, param, defaultValue), defaultValue);

    /// <summary>Only the first mediation's app-open adverts have rules: the place's, and its own pause and first level.</summary>
    public bool CanShowAppOpen(string placementId) =>
        !HasAppOpenRules
        || ((GetProvider()?.CanShowAppOpen(placementId) ?? true) && GetAdsService().InternalCanShowAppOpen(placementId));

    /// <summary>None when it may show.</summary>
    public AdSkipReason? GetAppOpenSkipReason(string placementId)
    {
        if (CanShowAppOpen(placementId))
            return null;
        return GetStatusAdsFromPlacement(placementId, isRewarded: true) is { statusShowAds: not StatusShowAds.Active } verdict
            ? AdSkipReasonMap.From(verdict.statusShowAds)
            : (GetAdsService() as TarvikMaxService)?.AppOpenSkipReason ?? AdSkipReason.Other;
    }

    /// <summary>What an interstitial would show now.</summary>
    public AdReadyInfo? GetReadyInterstitialInfo() => !IsInterstitialReady ? null : GetAdsService() switch
    {
        TarvikMaxService max => max.ReadyInterstitialInfo,
        TarvikGmaService gma => gma.ReadyInterstitialInfo,
        _ => null,
    };

    public AdReadyInfo? GetReadyAppOpenInfo() => (GetAdsService() as TarvikMaxService)?.ReadyAppOpenInfo;

    /// <summary>Ends in exactly one of the callbacks; the first also when the rules of the place forbid an advert.</summary>
    public void ShowInterstitial(
        string placementId, Action? onInterstitialClosed, Action? onFail = null, bool needAdBreak = false, string? adWhen = null,
        string? triggerPlayTurnId = null)
    {
        UpdateShowContext(AdType.Interstitial, adWhen, triggerPlayTurnId);
        if (GetProvider() is not { } provider)
        {
            onInterstitialClosed?.Invoke();
            return;
        }
        bool available = IsInterstitialReady;
        var ready = GetReadyInterstitialInfo();
        if (provider.GetStatusAdsFromPlacement(placementId, isRewarded: false) is { statusShowAds: not StatusShowAds.Active } verdict)
        {
            Skipped(AdSkipReasonMap.From(verdict.statusShowAds));
            onInterstitialClosed?.Invoke();
        }
        else if (IsInterstitialAllowedByLua(placementId))
        {
            TarvikBigDataController.Ad.OnShowAttempt(AdType.Interstitial, placementId.NullIfBlank(), available);
            provider.ShowInterstitial(placementId, onInterstitialClosed, onFail, needAdBreak);
        }
        else
        {
            Skipped(AdSkipReason.Other);
            (onFail ?? onInterstitialClosed)?.Invoke();
        }

        void Skipped(AdSkipReason reason) => TarvikBigDataController.Ad.OnShowSkipped(
            AdType.Interstitial, placementId, reason, adAvailable: available, readyAd: ready);
    }

    /// <summary>Ends in exactly one of the callbacks, the first only when the reward was earned.</summary>
    public void ShowRewardedVideo(
        string placementId, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead = false, string? adWhen = null,
        string? triggerPlayTurnId = null)
    {
        UpdateShowContext(AdType.Reward, adWhen, triggerPlayTurnId);
        TarvikBigDataController.Ad.OnShowAttempt(AdType.Reward, placementId.NullIfBlank(), IsRewardedVideoReady);
        if (GetProvider() is not { } provider)
        {
            onFail?.Invoke();
            return;
        }
        rewardedContext = (adWhen, triggerPlayTurnId);
        try
        {
            provider.ShowRewardedVideo(placementId, onRewardedComplete, onFail, showInterstitialInstead);
        }
        finally
        {
            rewardedContext = null;
        }
    }

    bool HasAppOpenRules => _setting is { UseAppOpenMax: true } && CurrentMediationType == MediationType.Max;

    static bool AskScript(Func<bool> question, bool defaultValue)
    {
        try
        {
            return question();
        }
        catch (Exception fault)
        {
            Log.Error("[ads] the advert script can't say whether an advert may show", fault);
            return defaultValue;
        }
    }
}
