/*
 * Fills the provider slot of AdsWrapper until Use is given another, so the wrapper always has
 * something to ask. Both shows call failed before they return, which keeps the rule that a show
 * ends with a callback.
 */
namespace Velmora.Player;

/// <summary>Serves nothing.</summary>
public sealed class NoAdsProvider : IAdsProvider
{
    public float BannerHeightInPixels => 0;
    public bool IsRewardedReady => false;
    public bool IsInterstitialReady => false;

    public void SetLevel(int level)
    {
    }

    public void ShowBanner(string placement)
    {
    }

    public void HideBanner()
    {
    }

    public void ShowInterstitial(string placement, Action closed, Action failed) => failed();

    public void ShowRewarded(string placement, Action rewarded, Action failed, bool interstitialInstead) => failed();

    /// <summary>
    /// Not being Available, it makes AdsWrapper refuse a request early.
    /// </summary>
    public AdStatus Status(string placement, bool rewarded) => AdStatus.Off;

    public int? LevelUnlock(string placement) => null;

    public bool BannerShows(string placement) => false;
}
