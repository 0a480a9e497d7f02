/*
 * Carries a single advert through its events and turns them into one call of done or fail. Run
 * attaches the handlers and starts the show; opening, clicks and payment are just recorded.
 * Closing, failing and the watchdog compete in End, where the first wins and the rest are ignored.
 * The winner has the slot load a successor, then Answer destroys the advert and calls back. An
 * instance serves one show, since isOver is not reset.
 */
using System.Collections;
using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>One full-screen show of an advert of the second network, from its start to its one answer.</summary>
sealed class MobileShow(MobileSlot slot, IMobileAd ad, string where, AdServiceHost host, MobileShow.PaidHandler onPaid)
{
    /// <summary>Seconds after the close in which a reward may still be told.</summary>
    const double RewardGrace = 1;

    readonly string id = Guid.NewGuid().ToString();
    readonly MobileAdResponse response = ad.Response;
    readonly double began = Clock.Real;
    readonly bool forReward = slot.Type == AdType.Reward;
    bool isOver, isRewarded, hasClick;
    Action done = () => { }, fail = () => { };

    public delegate void PaidHandler(
        AdType type, string where, MobileAdValue value, MobileAdResponse? response, double seconds, bool hasClick);

    /// <summary>
    /// The handlers are attached before Show, so an event raised during that call is not missed.
    /// Earning the reward sets a flag and nothing more; the answer waits for the close.
    /// </summary>
    public void Run(Action done, Action fail)
    {
        (this.done, this.fail) = (done, fail);
        new CSAdStart(id, $"{slot.Type}", where, response.AdSourceName, AdShowReporter.MEDIATION_ADMOB, slot.Unit).Send();
        ad.Opened += OnOpened;
        ad.Clicked += OnClicked;
        ad.Paid += OnPaid;
        ad.Failed += OnFailed;
        ad.Closed += OnClosed;
        ad.Show((_, _) => isRewarded = true);
        // If neither a close nor a failure comes, the watchdog can end the show as a failure
        // without an error.
        KvnAdManager.Instance.StartFullScreenAnswerWatchdog(nameof(MobileShow), () => isOver, () => OnFailed(null));
    }

    void OnOpened()
    {
        KvnAdManager.NotifyFullScreenAdDisplayed();
        TarvikFirebaseLog.Log(forReward ? TarvikFirebaseLog.ADS_REWARD_SHOW_SUCCESS : TarvikFirebaseLog.AD_INTER_SHOW);
        AdShowReporter.TellAttribution(forReward ? TarvikMmpLog.MMP_REWARDED_DISPLAYED : TarvikMmpLog.MMP_INTERS_DISPLAYED);
        LogAction("start");
        // The setter also notes the time when the number grows, so the seconds since the last
        // interstitial count from the opening, not from the close.
        if (!forReward)
            MediationManager.Instance.NumberShowInterstitial++;
    }

    void OnClicked()
    {
        hasClick = true;
        TarvikFirebaseLog.Log(forReward ? TarvikFirebaseLog.ADS_REWARD_CLICK : TarvikFirebaseLog.AD_INTER_CLICKED);
    }

    /// <summary>
    /// hasClick is passed as it stands at the payment; a later click is not in that record.
    /// </summary>
    void OnPaid(MobileAdValue value) => onPaid(slot.Type, where, value, response, Clock.Real - began, hasClick);

    void OnFailed(MobileAdError? error)
    {
        if (!End())
            return;
        if (forReward)
            TarvikFirebaseLog.Log(TarvikFirebaseLog.ADS_REWARD_SHOW_FAIL, error?.Message ?? "", 0);
        Answer(fail);
    }

    void OnClosed()
    {
        if (!End())
            return;
        // Whatever can't be recorded, the caller is answered.
        SingleShow.Guard(Record, () => { });
        if (forReward)
            host.StartRoutine(AnswerWithReward());
        else
            Answer(done);
    }

    void Record()
    {
        MediationManager.Instance.AdsClosed(slot.Type, where);
        int seconds = (int)(Clock.Real - began);
        new CSAdFinish(id, $"{slot.Type}", where, response.AdSourceName, AdShowReporter.MEDIATION_ADMOB, slot.Unit, 0, seconds).Send();
        LogAction("finish");
    }

    /// <summary>
    /// True for the first caller alone. The reload is scheduled here, before the answer, so failed
    /// and closed shows both refill the slot.
    /// </summary>
    bool End()
    {
        if (isOver)
            return false;
        isOver = true;
        slot.LoadSoon();
        return true;
    }

    /// <summary>
    /// Destroys the advert first, so that a callback that throws can't leave it behind.
    /// </summary>
    void Answer(Action answer)
    {
        ad.Destroy();
        answer();
    }

    /// <summary>
    /// The reward may be told after the close. Closed at 100.0 and rewarded at 100.4 gives done;
    /// still without a reward at 101.0, it gives fail.
    /// </summary>
    IEnumerator AnswerWithReward()
    {
        double closed = Clock.Real;
        yield return Wait.Until(() => isRewarded || Clock.Real >= closed + RewardGrace);
        if (isRewarded)
            TarvikFirebaseLog.Log(TarvikFirebaseLog.ADS_REWARD_COMPLETE);
        Answer(isRewarded ? done : fail);
    }

    void LogAction(string step) =>
        ZActionLogManager.Log($"{step}_{slot.Type}", new() { ["ad_where"] = where, ["ad_network"] = response.AdSourceName });
}
