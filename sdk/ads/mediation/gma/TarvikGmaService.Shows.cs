/*
 * Leads the wishes for interstitials and rewarded adverts through SingleShow, which refuses a
 * second wish while one is running and gives the first its one answer. The private
 * ShowInterstitial adds a break where needed, and Show hands over to MultiCall or starts a
 * MobileShow with the slot's advert. Each path has to end in done or fail, or later wishes stay
 * refused.
 */
using Tarvik.Services;

namespace Tarvik.Ads;

public sealed partial class TarvikGmaService
{
    public void ShowInterstitial(string where, Action? onInterstitialClosed, Action? onFail, bool needAdBreak) =>
        shows.Begin(onInterstitialClosed, onFail, (done, fail) => ShowInterstitial(where, needAdBreak, done, fail));

    public void ShowRewardedVideo(string where, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead) =>
        shows.Begin(onRewardedComplete, onFail, (done, fail) =>
        {
            if (IsRewardedVideoReady)
                Show(_rewarded!, where, done, fail, showInterstitialInstead);
            else if (showInterstitialInstead)
                ShowInterstitial(where, needAdBreak: true, done, fail);
            else
                fail();
        });

    void ShowInterstitial(string where, bool needAdBreak, Action done, Action fail)
    {
        if (!IsInterstitialReady)
        {
            fail();
            return;
        }
        _isShowingAds.Begin();
        // A break comes first if the caller wants one and its time is above 0, or if the place has
        // rewards to give, whatever the caller wants.
        if ((needAdBreak && _timeBreak > 0) || MediationManager.Instance.GetRewardedCallbackFromGroupId(where).listReward.Count > 0)
            AdBreak.Before(_timeBreak, () => Show(_interstitial!, where, done, fail, interstitialInstead: false), fail);
        else
            Show(_interstitial!, where, done, fail, interstitialInstead: false);
    }

    void Show(MobileSlot slot, string where, Action done, Action fail, bool interstitialInstead)
    {
        _isShowingAds.Begin();
        // The slot tells the kind of show, even when MultiCall supplies the advert and the slot
        // holds none.
        bool rewarded = slot == _rewarded;
        new ZAdCalledLog(slot.Type, where, ADMOB, AdShowReporter.CurrentLevel).Send();
        if (_useMultiCall && rewarded)
            MultiCall.Instance.ShowRewardedVideo(where, done, fail, interstitialInstead);
        else if (_useMultiCall)
            MultiCall.Instance.ShowInterstitial(where, done, fail);
        else if (slot.Take() is { } ad)
            new MobileShow(slot, ad, FullScreenShow.Placement(where), host, OnPaid).Run(done, fail);
        else
            fail();
        AdShowReporter.TellAttribution(rewarded ? TarvikMmpLog.MMP_REWARDED_SHOW : TarvikMmpLog.MMP_INTERS_SHOW);
    }
}
