/*
 * Runs one full-screen show of a stored advert, from taking the best one to telling the caller how
 * it ended. Show keeps the running show in _show, and Listen ties the advert's events to it;
 * nearly every handler acts only while its own show is still the current one. A close goes through
 * SettleShow, a failure or a missing answer through OnShowFailed. Both lead to EndShow, which
 * destroys the advert and calls back.
 */
using System.Collections;
using System.Globalization;
using static Tarvik.Ads.AdmobMultiPlatformUtils;

namespace Tarvik.Ads;

public abstract partial class AdmobBidAd
{
    BidShow? _show;

    public bool IsShowing => _show != null;

    /// <summary>What the attribution service hears when the advert is on the screen.</summary>
    protected abstract string DisplayedEvent { get; }

    /// <summary>Whether the player has seen what they had to see.</summary>
    protected abstract bool IsCompleted(bool rewardEarned);

    /// <summary>Shows the best advert; exactly one of <paramref name="onHidden"/> and <paramref name="onFail"/> follows.</summary>
    public void Show(string? where, Action? onReward, Action? onHidden, Action? onFail)
    {
        if (_ads.TakeBest() is not { } best)
        {
            onFail?.Invoke();
            return;
        }
        var show = _show = new BidShow(best, where, Clock.Real, onReward, onHidden, onFail);
        // Before Ad.Show, so that an event raised during that call is heard.
        Listen(show);
        AdmobMediationHooks.AdShown(Format, where, adUnitId);
        best.Ad.Show((_, _) => OnRewardEarned(show));
        // The slot would stay without an advert for the rest of the run. One that is up ends by itself.
        KvnAdManager.Instance.StartFullScreenAnswerWatchdog(
            $"{Format}", () => show.IsUp || _show != show, () => OnShowFailed(show, error: null));
    }

    void Listen(BidShow show)
    {
        var ad = show.Stored.Ad;
        ad.Paid += value => WhileOn(show, () => OnPaid(show, value));
        ad.Clicked += () => WhileOn(show, () => AdmobMediationHooks.AdClicked(Format));
        // Not wrapped in WhileOn: SettleShow makes the same check itself, after its wait.
        ad.Closed += () => runner.StartRoutine(SettleShow(show));
        ad.Failed += error => WhileOn(show, () => OnShowFailed(show, error));
        ad.Opened += () => WhileOn(show, () =>
        {
            show.IsUp = true;
            AdmobMediationHooks.AdDisplayed(Format);
            AdmobMediationHooks.Track(DisplayedEvent);
        });
    }

    void WhileOn(BidShow show, Action notice)
    {
        if (_show == show)
            notice();
    }

    void OnRewardEarned(BidShow show)
    {
        if (_show != show || show.RewardEarned)
            return;
        // Set before the callback, so that a second notice, even from within it, gives no second
        // reward.
        show.RewardEarned = true;
        show.OnReward?.Invoke();
    }

    void OnPaid(BidShow show, MobileAdValue value)
    {
        var stored = show.Stored;
        AdmobRevenueReporter.Report(
            Format, adUnitId, value, stored.Response, show.Where, stored.FloorUsd * _ImpressionsPerEcpm, EcpmOf(stored.Revenue));
        // The revenue is reported above in any case; only the impression event needs an id.
        if (stored.Response.ResponseId is not { Length: > 0 } id)
            return;
        // Whatever was there when the show began has lost against it.
        List<string> settled = [id];
        settings.CollectLostResponseIds(settled, show.StartedAt);
        // Decimal division keeps the fraction and writes no exponent: 2500 micros become "0.0025".
        string price = (value.Micros / (decimal)_MicrosPerUnit).ToString(CultureInfo.InvariantCulture);
        RecordImpressionEvent(settings.PublisherId, settled, price, $"{value.Precision}");
    }

    /// <summary>After the close, which the news of the reward may follow.</summary>
    IEnumerator SettleShow(BidShow show)
    {
        double deadline = Clock.Real + KvnRewardedNativeFlow.RewardGraceSeconds;
        while (!IsCompleted(show.RewardEarned) && Clock.Real < deadline)
            yield return null;
        // During the wait a failure or Dispose may have ended the show; then nothing is called
        // back from here.
        if (_show != show)
            yield break;
        bool completed = IsCompleted(show.RewardEarned);
        AdmobMediationHooks.AdClosed(Format, completed);
        EndShow(show, completed);
    }

    /// <summary>
    /// From the watchdog the error is null, and the report then has no code.
    /// </summary>
    void OnShowFailed(BidShow show, MobileAdError? error)
    {
        var stored = show.Stored;
        AdmobMediationHooks.AdShowFailed(new(Format, error?.Code.ToString(CultureInfo.InvariantCulture), adUnitId)
        {
            network = AdmobRevenueReporter.ResolveAdSourceName(stored.Response),
            floorEcpmUsd = stored.FloorUsd * _ImpressionsPerEcpm,
            estimatedEcpmUsd = EcpmOf(stored.Revenue),
        });
        EndShow(show, success: false);
    }

    void EndShow(BidShow show, bool success)
    {
        // Cleared first: late events of the destroyed advert no longer match, and the callback at
        // the end finds IsShowing false.
        _show = null;
        show.Stored.Ad.Destroy();
        // The refill asks for the floor that the shown advert was loaded with; during a load it
        // waits.
        if (isDefaultSlot)
            Request(show.Stored.FloorUsd, tier: null, requestId: 0);
        (success ? show.OnHidden : show.OnFail)?.Invoke();
    }

    sealed record BidShow(AdmobStoredAd Stored, string? Where, double StartedAt, Action? OnReward, Action? OnHidden, Action? OnFail)
    {
        public bool IsUp { get; set; }
        public bool RewardEarned { get; set; }
    }
}
