/*
 * Picks the held advert with the highest eCpm, puts it on the screen through its network's loader
 * and follows it until it closes or fails. Show fills _showing, which bars further shows; the
 * loaders then report through the OnAd… methods, which look the show up by format and key and
 * ignore a notice that doesn't match. EndShow clears _showing, while _closed keeps a rewarded show
 * for a reward that is told late. WatchShow, run on the runner's tick, ends shows whose notices
 * stay out. Nothing here takes a lock: the state belongs to the main thread.
 */
using Tarvik.Services;

namespace Tarvik.Ads;

// Shows of the script's adverts, one at a time.
public static partial class LuaAdMonetize
{
    /// <summary>
    /// Serves both as the error that is reported for the show and as the reason given to FailLoad.
    /// </summary>
    const string NotReady = "not_ready_at_show";

    // Networks tell at once that an advert is on the screen.
    const int LongestSilence = (int)(10 / _TICK_SECONDS);

    /// <summary>
    /// Counted from the display, as OnAdDisplayed sets the ticks back to 0; the wait before it
    /// takes nothing from this limit.
    /// </summary>
    const int LongestShow = (int)(KvnAdManager.LongestAdvertSeconds / _TICK_SECONDS);

    static Showing? _showing;

    // The last one that was closed without its reward, which some networks tell only then.
    static Showing? _closed;

    /// <summary>What a show would take now; none while one is on.</summary>
    /// <param name="showType">Interstitial or Reward.</param>
    public static LuaAdRecord? PeekBest(AdType showType, bool allowInterForReward)
    {
        if (!IsRunning || _showing != null)
            return null;
        // Rewarded records come first, so they win a tie: at 5.0 against 5.0 the rewarded advert
        // is taken, at 5.0 against 5.1 the interstitial. With no candidate left, MaxBy gives null.
        var candidates = showType switch
        {
            AdType.Interstitial => _inter.Values,
            AdType.Reward => allowInterForReward ? _reward.Values.Concat(_inter.Values) : _reward.Values,
            _ => [],
        };
        // The first of equal ones.
        return candidates.Where(record => IsHeld(record) && CanShow(record)).MaxBy(record => record.eCpm);
    }

    public static bool HasReady(AdType showType, bool allowInterForReward) => PeekBest(showType, allowInterForReward) != null;

    /// <summary>US dollars for one impression; 0 when none is ready.</summary>
    public static double BestReadyRevenue(AdType format, string mediation, LuaAdRecord? except = null) => Records(format).Values
        .Where(record => record.mediation == mediation && record != except && IsHeld(record) && CanShow(record))
        .Select(record => record.Revenue).DefaultIfEmpty().Max();

    /// <summary>False when there is no advert to show: then none of the callbacks runs.</summary>
    public static bool Show(
        AdType showType, string? where, bool allowInterForReward, Action? onDisplayed, Action? onReward, Action? onHidden, Action? onFail,
        Action<AdType, string?, double, LuaPaidDetail>? onPaid)
    {
        if (PeekBest(showType, allowInterForReward) is not { } record || !_loaders.TryGetValue(record.mediation, out var loader))
            return false;
        // From here on, a late reward for the advert before this one finds no show and is dropped.
        _closed = null;
        // Set before the loader is called, so that a notice that comes during that call finds its
        // show. Network, eCpm and floor are copied because ResetAfterShow wipes them from the
        // record at the display, while the paid notice still needs them afterwards.
        _showing = new Showing(record, showType, where, record.networkName, record.eCpm, record.floor)
        {
            OnDisplayed = onDisplayed,
            OnReward = onReward,
            OnHidden = onHidden,
            OnFail = onFail,
            OnPaid = onPaid,
        };
        (record.isShowing, record.status) = (true, LuaAdStatus.Idle);
        AdShowReporter.Shown(record.format, where, record.mediation, record.adUnitId);

        // Stays false when the loader throws, since Guarded only logs; a throw thus ends like a
        // refusal.
        bool begun = false;
        Guarded(() => begun = loader.Show(record, where));
        if (begun)
            return true;
        // The caller learns of this from the result alone, so OnFail doesn't run. The failure is
        // reported while the show still exists, and EndShow frees the screen before the record is
        // handed to FailLoad.
        ReportFailure(_showing, NotReady);
        EndShow();
        FailLoad(record, NotReady, measureLoading: false);
        return false;
    }

    /// <summary>Asks the script whether an interstitial may be shown here.</summary>
    public static bool IsShowInterstitial(string? where, FieldMap? param, bool defaultValue) =>
        AskShow("IsShowInterstitial", where, param, defaultValue);

    public static bool IsShowRewarded(string? where, FieldMap? param, bool defaultValue) =>
        AskShow("IsShowRewarded", where, param, defaultValue);

    /// <summary>
    /// Switches WatchShow from the short limit to the long one and starts its count anew. The
    /// caller's callback runs before the record's figures are wiped, the script's ShowSuccess hook
    /// after it.
    /// </summary>
    internal static void OnAdDisplayed(AdType format, string key)
    {
        if (Current(format, key) is not { } show)
            return;
        (show.Displayed, show.Ticks) = (true, 0);
        KvnAdManager.NotifyFullScreenAdDisplayed();
        Guarded(show.OnDisplayed);
        show.Record.ResetAfterShow();
        CallLoadHook(show.Record, "ShowSuccess");
    }

    internal static void OnAdShowFailed(AdType format, string key, string? errorCode)
    {
        if (Current(format, key) is not { } show)
            return;
        if (format == AdType.Reward)
            TarvikFirebaseLog.Log(TarvikFirebaseLog.ADS_REWARD_SHOW_FAIL, errorCode ?? "", 0);
        ReportFailure(show, errorCode);
        // Ended first, so that the record no longer counts as showing when its next status is
        // chosen, and so that OnFail may already start another show.
        EndShow();
        // An advert that can still be shown goes back to Ready and needs no new load; otherwise
        // the failure is treated like that of a load.
        if (CanShow(show.Record))
            show.Record.status = LuaAdStatus.Ready;
        else
            FailLoad(show.Record, $"show_failed {errorCode}", measureLoading: false);
        Guarded(show.OnFail);
    }

    internal static void OnAdHidden(AdType format, string key)
    {
        if (Current(format, key) is not { } show)
            return;
        var record = show.Record;
        bool rewardedRecord = record.format == AdType.Reward;
        // An interstitial in a rewarded advert's place has no reward of its own.
        if (show.As == AdType.Reward && !rewardedRecord)
            Grant(show);
        // Null stands for "no reward to speak of" with an interstitial, even one that served a
        // rewarded request; a rewarded advert tells whether its reward had come by now.
        AdShowReporter.Closed(record.format, rewardedRecord ? show.RewardGranted : null, show.Where);
        EndShow();
        // Kept even if the reward was already granted; RewardGranted then turns a second notice
        // away.
        _closed = rewardedRecord ? show : null;
        // A load that was asked for during the show counts its delay from the close: with
        // delaySeconds at 30, it is due 30 seconds after now, however long the advert ran.
        if (record.status == LuaAdStatus.Waiting)
            record.waitFromUtc = AdClock.UtcNow;
        // Last, when _showing is already empty, so the callback can open the next advert itself.
        Guarded(show.OnHidden);
    }

    internal static void OnAdRewarded(AdType format, string key)
    {
        // Looks at the advert on the screen first, then at the one closed last. The pattern fails
        // for no show and for a reward already granted, so a repeated notice is neither logged nor
        // paid out.
        if ((Current(format, key) ?? Of(_closed, format, key)) is not { RewardGranted: false } show)
            return;
        TarvikFirebaseLog.Log(TarvikFirebaseLog.ADS_REWARD_COMPLETE, show.Where ?? "", 0);
        Grant(show);
    }

    internal static void OnAdClicked(AdType format, string key)
    {
        if (Current(format, key) is not { } show)
            return;
        if (format == AdType.Reward)
            TarvikFirebaseLog.Log(TarvikFirebaseLog.ADS_REWARD_CLICK, show.Where ?? "", 0);
        else
            TarvikFirebaseLog.Log(TarvikFirebaseLog.AD_INTER_CLICKED);
        AdShowReporter.Clicked(format);
    }

    internal static void OnAdPaid(AdType format, string key, double revenue, string? precision, string? network, LuaPaidDetail detail)
    {
        // Revenue counts once for a show, and while it is on: a second notice, or one after
        // EndShow, is passed over.
        if (Current(format, key) is not { Paid: false } show)
            return;
        show.Paid = true;
        // The second network's loader passes null here; the name noted when the show began takes
        // its place.
        network ??= show.Network;
        AdShowReporter.Revenue(new AdShowReporter.Impression
        {
            type = format,
            mediation = show.Record.mediation,
            adUnitId = show.Record.adUnitId,
            network = network,
            revenue = revenue,
            precision = precision,
            where = show.Where,
            floorEcpmUsd = Positive(show.Floor),
            estimatedEcpmUsd = Positive(show.ECpm),
            waterfallPosition = detail.waterfallPosition,
            instanceName = detail.instanceName,
            formatRaw = detail.formatRaw,
            extraMeta = detail.extraMeta,
            bigDataOnly = detail.maxInfo != null && show.OnPaid != null,
        });
        Guarded(() => show.OnPaid?.Invoke(format, network, revenue, detail));
    }

    /// <summary>
    /// A show of which nothing is told has failed, and one that never closes is over: it would keep all others away for the rest of the run.
    /// </summary>
    static void WatchShow()
    {
        // The order matters: the tick is counted only with a show on and the player not away, so
        // time away doesn't use up the limit. With 10 / 0.25 = 40 ticks of silence allowed, the
        // 41st gives up.
        if (_showing is not { } show || KvnAdManager.IsAway || ++show.Ticks <= (show.Displayed ? LongestShow : LongestSilence))
            return;
        // Goes through the same methods as a real notice, so the callbacks run and the record is
        // released. A real notice that comes later finds no current show.
        if (show.Displayed)
            OnAdHidden(show.Record.format, show.Record.Key);
        else
            OnAdShowFailed(show.Record.format, show.Record.Key, "silent");
    }

    /// <summary>
    /// Gives defaultValue when the script lacks the function, its time is spent or the call fails.
    /// Otherwise Lua's own truth holds: nil and false mean no, anything else means yes, even 0.
    /// </summary>
    static bool AskShow(string function, string? where, FieldMap? param, bool defaultValue)
    {
        if (_host?.Has(function) != true || _context is not { } context)
            return defaultValue;
        var values = new FieldMap { ["where"] = where };
        // If the level can't be read, the question is still asked, without that field.
        Guarded(() => values["level"] = LevelData.Instance.level);
        values["sinceLastInterSec"] = Math.Floor(MediationManager.Instance.SecondsSinceLastInterstitial);
        values["interShownCount"] = MediationManager.Instance.NumberShowInterstitial;
        // Written last, so the caller's values replace those above under the same name.
        foreach (var (key, value) in param ?? [])
            values[key] = value;
        try
        {
            context.SetParams(values);
            return CallLua(function, context.PushParams, out object? answer) ? answer is not (null or false) : defaultValue;
        }
        finally
        {
            // Cleared even after a throw, so that no later call of the script sees this question's
            // values.
            context.SetParams(null);
        }
    }

    static void Grant(Showing show)
    {
        if (show.RewardGranted)
            return;
        // Set before the callback, so that a notice arriving from within it can't grant the reward
        // twice.
        show.RewardGranted = true;
        Guarded(show.OnReward);
    }

    static void ReportFailure(Showing show, string? errorCode) => AdShowReporter.ShowFailed(
        show.Record.format, errorCode, show.Record.adUnitId, show.Network, Positive(show.Floor), Positive(show.ECpm));

    /// <summary>
    /// Harmless when no show is on. It runs no callbacks; the callers do that afterwards.
    /// </summary>
    static void EndShow()
    {
        if (_showing != null)
            _showing.Record.isShowing = false;
        _showing = null;
    }

    /// <summary>None for a notice of another advert than the one on the screen.</summary>
    static Showing? Current(AdType format, string key) => Of(_showing, format, key);

    /// <summary>
    /// Both must match, as the key holds just the unit ids and not the format.
    /// </summary>
    static Showing? Of(Showing? show, AdType format, string key) =>
        show != null && show.Record.format == format && show.Record.Key == key ? show : null;

    /// <summary>
    /// Runs no callbacks: a show that is still on is dropped silently when the app stops.
    /// </summary>
    static void ForgetShow() => (_showing, _closed) = (null, null);

    /// <param name="As">What was asked for: a rewarded advert may be served by an interstitial.</param>
    sealed record Showing(LuaAdRecord Record, AdType As, string? Where, string? Network, double ECpm, double Floor)
    {
        public Action? OnDisplayed, OnReward, OnHidden, OnFail;
        public Action<AdType, string?, double, LuaPaidDetail>? OnPaid;
        public bool Displayed, Paid, RewardGranted;
        /// <summary>
        /// Runner ticks since the show began or, once Displayed is set, since the display.
        /// </summary>
        public int Ticks;
    }
}
