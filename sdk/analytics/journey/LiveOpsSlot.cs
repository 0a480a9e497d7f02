/*
 * Keeps the measurements of one cycle in the pool, under the event's prefix and a slot name, and
 * turns them into distances for step records. Open saves the values at entry and clears what an
 * earlier cycle left; CountLevel raises the event's own counters; Stamp measures from the stored
 * marks and moves the step marks on. Nothing here locks, so LiveOpsLogService calls these under
 * its own lock.
 */
namespace Tarvik.Analytics;

/// <summary>The player's way through one cycle of an event: where it began, and where the last step was.</summary>
sealed class LiveOpsSlot(IDataPool pool, string eventPrefix, string name)
{
    // Marks at the cycle's first step, and at the last one.
    const string PlayEnter = "_playEnter", PassEnter = "_passEnter", AttemptEnter = "_attemptEnter";
    const string PlayStep = "_playStep", PassStep = "_passStep", AttemptStep = "_attemptStep";
    const string EventPassStep = "_loPassStep", EventAttemptStep = "_loAttemptStep";

    // Levels that were played for the event.
    const string EventPassCount = "_loPassCount", EventAttemptCount = "_loAttemptCount", LastCounted = "_loLastCounted";

    /// <summary>
    /// Lives only as long as this instance, so it is true just in the call that opened the cycle.
    /// It makes the distance since entry exactly 0 there, though BuildStep takes its measures twice
    /// and play time may have moved between.
    /// </summary>
    bool justOpened;

    /// <summary>
    /// The entry time doubles as the sign that the slot is taken.
    /// </summary>
    public bool IsFree => !pool.HasKey(Key("_enterTs"));
    public string Cycle => pool.GetOrDefault(Key("_cycle"), "");
    public long EnterTs => pool.GetOrDefault(Key("_enterTs"), 0L);
    public string Round => pool.GetOrDefault(Key("_round"), "");
    public int? MaxStage => pool.HasKey(Key("_maxStage")) ? pool.GetOrDefault(Key("_maxStage"), 0) : null;

    /// <summary>
    /// Hangs on the event and not on the slot, so it outlives the reuse of a slot.
    /// </summary>
    string EverCounted => eventPrefix + "_loDeclaredEver";

    public string Key(string suffix) => eventPrefix + name + suffix;

    public void Open(string cycle, LiveOpsMeasures now)
    {
        // Were the step marks left, the new cycle's first step would measure from the last step of
        // the old one.
        foreach (string old in (string[])
            ["_round", "_maxStage", LastCounted, PlayStep, PassStep, AttemptStep, EventPassStep, EventAttemptStep])
            pool.Delete(Key(old));
        pool.Save(Key("_cycle"), cycle);
        pool.Save(Key("_enterTs"), now.NowMs);
        pool.Save(Key(PlayEnter), now.PlaySec);
        pool.Save(Key(PassEnter), now.Passes);
        pool.Save(Key(AttemptEnter), now.Attempts);
        pool.Save(Key(EventPassCount), 0);
        pool.Save(Key(EventAttemptCount), 0);
        justOpened = true;
    }

    /// <summary>Each record of a turn counts once.</summary>
    public void CountLevel(string mark, LevelStatus status)
    {
        // Only the latest mark is kept: X, X, Y counts twice, and an X after that would count
        // again.
        if (pool.GetOrDefault(Key(LastCounted), "") == mark)
            return;
        pool.Save(Key(LastCounted), mark);
        pool.Save(EverCounted, 1);
        // A status that is neither a pass nor a start still moves the mark but raises no counter.
        if (status.IsPass() || status.IsStart())
            pool.Compute<int>(Key(status.IsPass() ? EventPassCount : EventAttemptCount), count => (count ?? 0) + 1);
    }

    /// <summary>Writes the distances into the step's record, and makes it the last step.</summary>
    public void Stamp(ZLiveOpsLog log, LiveOpsMeasures now)
    {
        NoteProgress(log.param);
        log.liveOpsEnterTs = EnterTs;
        (log.playSecSinceEnter, log.playSecSincePrevStep) = Distances(now.PlaySec, PlayEnter, PlayStep);
        (log.levelPassesSinceEnter, log.levelPassesSincePrevStep) = Distances(now.Passes, PassEnter, PassStep);
        (log.levelAttemptsSinceEnter, log.levelAttemptsSincePrevStep) = Distances(now.Attempts, AttemptEnter, AttemptStep);

        int passes = pool.GetOrDefault(Key(EventPassCount), 0), attempts = pool.GetOrDefault(Key(EventAttemptCount), 0);
        // The marks move even when the result isn't written below, so the first step after
        // counting begins has something to measure from.
        var (sincePass, sinceAttempt) = (SinceMark(passes, EventPassStep), SinceMark(attempts, EventAttemptStep));
        if (pool.HasKey(EverCounted))
        {
            (log.liveOpsLevelPassesSinceEnter, log.liveOpsLevelAttemptsSinceEnter) = (passes, attempts);
            (log.liveOpsLevelPassesSincePrevStep, log.liveOpsLevelAttemptsSincePrevStep) = (sincePass, sinceAttempt);
        }
    }

    void NoteProgress(LiveOpsParam param)
    {
        if (param.liveOpsRoundId is not null)
            pool.Save(Key("_round"), param.liveOpsRoundId);
        // The negated test also holds when no stage is stored, since comparing with null is false.
        // Stages 2, 1, 3 leave 2, 2, 3.
        if (param.action == ZLiveOpsAction.Milestone && param.liveOpsStage is { } stage && !(stage <= MaxStage))
            pool.Save(Key("_maxStage"), stage);
    }

    (long? sinceEnter, long? sinceStep) Distances(double value, string enter, string step) =>
        (justOpened ? 0 : PlayDistance.Delta(value, pool.GetOrDefault(Key(enter), value)), SinceMark(value, step));

    /// <summary>Null at the first step. The mark moves here.</summary>
    long? SinceMark(double value, string mark)
    {
        // With play seconds of 100, 160.4 and 150 at three steps, the results are null, 60 and
        // null; the mark then stands at 150.
        long? distance = pool.HasKey(Key(mark)) ? PlayDistance.Delta(value, pool.GetOrDefault(Key(mark), value)) : null;
        pool.Save(Key(mark), value);
        return distance;
    }
}

/// <summary>
/// Math.Round takes halves to the even number, so a distance of 2.5 gives 2 and 3.5 gives 4.
/// </summary>
static class PlayDistance
{
    /// <summary>Null when the value has gone back.</summary>
    public static long? Delta(double now, double mark) => now < mark ? null : (long)Math.Round(now - mark);
}
