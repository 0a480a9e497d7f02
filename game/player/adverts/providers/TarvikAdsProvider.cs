/*
 * Passes the game's advert calls on to MediationManager and turns its answers into the game's own
 * types. It keeps no state: the singletons are looked up on every call, and the callbacks go
 * through unwrapped. Questions about a placement split in two: Status asks MediationManager, while
 * LevelUnlock and BannerShows ask MediationMOProvider.
 */
using Tarvik.Ads;
using Tarvik.Services;

namespace Velmora.Player;

/// <summary>Serves the game from the mediation.</summary>
public sealed class TarvikAdsProvider : IAdsProvider
{
    public float BannerHeightInPixels => Mediation.GetBannerHeightInPixels();
    public bool IsRewardedReady => Mediation.IsRewardedVideoReady;
    public bool IsInterstitialReady => Mediation.IsInterstitialReady;

    static MediationManager Mediation => MediationManager.Instance;

    public void SetLevel(int level)
    {
        LevelData.Instance.level = level;
        LevelData.Instance.startCurrentLevel = true;
    }

    public void ShowBanner(string placement) => Mediation.ShowBanner(placement);

    public void HideBanner() => Mediation.HideBanner();

    public void ShowInterstitial(string placement, Action closed, Action failed) => Mediation.ShowInterstitial(placement, closed, failed);

    public void ShowRewarded(string placement, Action rewarded, Action failed, bool interstitialInstead) =>
        Mediation.ShowRewardedVideo(placement, rewarded, failed, interstitialInstead);

    /// <summary>
    /// A placement for which the mediation gives no answer makes Verdict null, and null falls to
    /// the last arm together with the unlisted statuses, so it reads as NotYet and not as Off.
    /// </summary>
    public AdStatus Status(string placement, bool rewarded) => Verdict(placement, rewarded) switch
    {
        StatusShowAds.Active => AdStatus.Available,
        StatusShowAds.LevelLimit => AdStatus.LevelLimit,
        StatusShowAds.DayLimit or StatusShowAds.DayLimitGroup => AdStatus.DayLimit,
        StatusShowAds.DeActive => AdStatus.Off,
        _ => AdStatus.NotYet,
    };

    public int? LevelUnlock(string placement) => MediationMOProvider.Instance.RuleOf(placement)?.levelUnlock;

    public bool BannerShows(string placement) => MediationMOProvider.Instance.BannerShows(placement);

    static StatusShowAds? Verdict(string placement, bool rewarded) =>
        Mediation.GetStatusAdsFromPlacement(placement, rewarded)?.statusShowAds;
}
