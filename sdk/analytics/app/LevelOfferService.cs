/*
 * Turns what happens on the revive and booster surfaces into offer logs. Record opens an offer in
 * the book on an impression and decides it on a click, dismissal or timeout, while
 * GetLogsOnAppPause takes from the same book the rows that a pause yields. The book is touched
 * only under the lock. Turn ids and times for a new offer are read before the lock is taken, and
 * Queue hands its rows to the schedule after releasing it.
 */
namespace Tarvik.Analytics;

/// <summary>Follows each offer to revive or to take a booster to its end.</summary>
public sealed class LevelOfferService(
    LogScheduleService schedule, IDataPool pool, ITimeRepository time, LevelTurnService turns, TurnLedgerService turnLedger)
    : MySingleton<LevelOfferService>, IAppPauseLogGenerator
{
    readonly LevelOfferBook _book = new(pool);
    readonly Lock _lock = new();

    public void Record(string? surfaceId, UiTally tally, string? trigger, string? button)
    {
        if (surfaceId is not (ZUiSurface.ReviveOffer or ZUiSurface.BoosterOffer))
            return;
        // An impression outranks the other counts: a tally with one impression and one click opens
        // an offer, and the click isn't taken as its outcome.
        if (tally.impressions > 0)
        {
            turnLedger.OnOfferShown();
            var offer = Shown(surfaceId, tally, trigger);
            Queue(book => book.Show(offer));
        }
        else if (OutcomeOf(tally) is { } outcome)
        {
            var (open, ended) = (turns.OpenPlayTurnId, turns.LastEndedPlayTurnId);
            Queue(book => book.Decide(surfaceId, outcome, button, time.CurrentTimeMillis, open, ended));
        }
    }

    public IEnumerable<IDataLog> GetLogsOnAppPause()
    {
        var (open, ended) = (turns.OpenPlayTurnId, turns.LastEndedPlayTurnId);
        lock (_lock)
            return _book.OnAppPause(open, ended).ConvertAll(row => new ZLevelOfferLog(row));
    }

    /// <summary>
    /// The first count above zero wins, in this order, so one click with one timeout is an accept.
    /// With none of the three the result is null and Record does nothing.
    /// </summary>
    static string? OutcomeOf(UiTally tally) =>
        tally.clicks > 0 ? ZLevelOfferOutcome.Accept
        : tally.dismisses > 0 ? ZLevelOfferOutcome.Dismiss
        : tally.timeouts > 0 ? ZLevelOfferOutcome.Timeout
        : null;

    /// <summary>
    /// Fixes the state of play at the moment of showing. adReady is false or null but not true,
    /// since the tally counts only ads that weren't ready.
    /// </summary>
    LevelOfferRecord Shown(string surfaceId, UiTally tally, string? trigger) => new()
    {
        surfaceId = surfaceId,
        trigger = trigger,
        playTurnId = turns.OpenPlayTurnId,
        currentLevel = turns.CurrentSnapshot?.currentLevel,
        prevTurnStatus = turns.LastEndedStatus?.ToString(),
        adReady = tally.adNotReady > 0 ? false : null,
        shownAtMs = time.CurrentTimeMillis,
        lastEndedTurnIdAtShow = turns.LastEndedPlayTurnId,
    };

    void Queue(Func<LevelOfferBook, List<LevelOfferRow>> operation)
    {
        List<LevelOfferRow> rows;
        lock (_lock)
            rows = operation(_book);
        schedule.EnqueueAll(rows.Select(row => new ZLevelOfferLog(row)));
    }
}
