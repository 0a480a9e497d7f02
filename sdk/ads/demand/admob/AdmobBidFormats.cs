/*
 * Gives the slots of AdmobBidPool their two full-screen kinds, which differ in the event name, the
 * load call and the rule for a completed show.
 */
using Tarvik.Services;

namespace Tarvik.Ads;

public sealed class AdmobBidInterstitialAd(Component runner, string adUnitId, string key, bool isDefaultSlot, AdmobBidSettings settings)
    : AdmobBidAd(runner, adUnitId, key, isDefaultSlot, settings)
{
    protected override string DisplayedEvent => TarvikMmpLog.MMP_INTERS_DISPLAYED;

    /// <summary>
    /// An interstitial has nothing to earn, so whatever rewardEarned says, the show counts as
    /// completed.
    /// </summary>
    protected override bool IsCompleted(bool rewardEarned) => true;

    /// <summary>
    /// MobileAds may be null in general, but AdmobMediation.Start creates the formats only after it
    /// has found a network.
    /// </summary>
    protected override void LoadAd(IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done) =>
        AdNetworks.MobileAds!.LoadInterstitial(AdUnitId, extras, done);
}

public sealed class AdmobBidRewardedAd(Component runner, string adUnitId, string key, bool isDefaultSlot, AdmobBidSettings settings)
    : AdmobBidAd(runner, adUnitId, key, isDefaultSlot, settings)
{
    protected override string DisplayedEvent => TarvikMmpLog.MMP_REWARDED_DISPLAYED;

    protected override bool IsCompleted(bool rewardEarned) => rewardEarned;

    protected override void LoadAd(IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done) =>
        AdNetworks.MobileAds!.LoadRewarded(AdUnitId, extras, done);
}
