/*
 * Records the steps of timed events and counts level starts and passes towards them. LogStep
 * corrects the parameter, fills in the cycle and its schedule, and drops a step whose key is
 * already in the pool; otherwise the cycle's slot stamps the distances and the record is enqueued.
 * ReportLevel feeds the counters behind those distances, so a level reported after a step shows
 * only in the next one. The state lives in the pool, and the lock keeps each multi-step change
 * whole.
 */
namespace Tarvik.Analytics;

/// <summary>Tells each step of an event's cycle once, and how far the player came since the cycle's first step and the last.</summary>
public sealed class LiveOpsLogService(
    LogScheduleService schedule, IDataPool pool, ITimeRepository time, IZPlayerSessionService session, IZPlayerGeneralRepository general)
    : MySingleton<LiveOpsLogService>
{
    const string PREFIX = "liveOps_";
    const string GlobalAttempts = PREFIX + "globalAttempts";
    const string GlobalAttemptsLastTurn = PREFIX + "globalAttemptsLastTurn";

    readonly Lock _lock = new();

    public void DeclareCycle(string? liveOpsEvent, string? cycleId, int? cycleIndex, long? cycleStartTs, long? cycleEndTs)
    {
        if (string.IsNullOrEmpty(liveOpsEvent))
            return;
        lock (_lock)
            new LiveOpsCycles(pool, PREFIX + liveOpsEvent).Declare(cycleId ?? "", cycleIndex, cycleStartTs, cycleEndTs);
    }

    public string? CurrentCycleId(string? liveOpsEvent) =>
        string.IsNullOrEmpty(liveOpsEvent) || CyclesOf(liveOpsEvent).Declared is not { Length: > 0 } declared ? null : declared;

    public string? CurrentRoundId(string liveOpsEvent) => CyclesOf(liveOpsEvent).CurrentSlot?.Round is { Length: > 0 } round ? round : null;

    public int? CurrentStage(string liveOpsEvent) => CyclesOf(liveOpsEvent).CurrentSlot?.MaxStage;

    /// <summary>
    /// The cycle id is used as given: null looks for a step stored without a cycle, not for one of
    /// the running cycle.
    /// </summary>
    public bool HasPassed(string liveOpsEvent, string? cycleId, string? roundId, string action, int? stage) =>
        pool.HasKey(StepKey(liveOpsEvent, cycleId, roundId, action, stage));

    public bool LogStep(LiveOpsParam? param)
    {
        if (BuildStep(param) is not { } log)
            return false;
        schedule.Enqueue(log);
        return true;
    }

    /// <summary>Counts the level's starts and passes, for all play and for the event that it belongs to.</summary>
    public void ReportLevel(string? playTurnId, LevelStatus status, ALiveOpsParam? liveOps)
    {
        lock (_lock)
        {
            // Only the last turn id is remembered, so starts of turns A, A, B count as two
            // attempts.
            if (status.IsStart() && !string.IsNullOrEmpty(playTurnId) && pool.GetOrDefault(GlobalAttemptsLastTurn, "") != playTurnId)
            {
                pool.Save(GlobalAttemptsLastTurn, playTurnId);
                pool.Compute<int>(GlobalAttempts, count => (count ?? 0) + 1);
            }
            // Resolve gives null for an old cycle that is no longer held, and the level is then
            // not counted for the event. The mark joins turn and status, so a start and a pass of
            // one turn both count.
            if (liveOps is { liveOpsEvent.Length: > 0, liveOpsCycleId.Length: > 0 })
                CyclesOf(liveOps.liveOpsEvent).Resolve(liveOps.liveOpsCycleId, Now())?.CountLevel($"{playTurnId}_{status}", status);
        }
    }

    /// <summary>
    /// A missing stage becomes "-", which keeps it apart from stage 0. Event "race", cycle "c1",
    /// action "join" without round or stage gives "liveOps_step_race_c1__join_-".
    /// </summary>
    static string StepKey(string? liveOpsEvent, string? cycleId, string? roundId, string action, int? stage) =>
        $"{PREFIX}step_{liveOpsEvent}_{cycleId}_{roundId}_{action}_{(stage is { } known ? $"{known}" : "-")}";

    LiveOpsCycles CyclesOf(string liveOpsEvent) => new(pool, PREFIX + liveOpsEvent);

    LiveOpsMeasures Now() => new(
        time.CurrentTimeMillis, session.TotalPlayTime.TotalSeconds, general.MaxPassedLevel, pool.GetOrDefault(GlobalAttempts, 0));

    ZLiveOpsLog? BuildStep(LiveOpsParam? param)
    {
        param?.CorrectValues();
        if (param is not { liveOpsEvent.Length: > 0 })
            return null;
        lock (_lock)
        {
            var cycles = CyclesOf(param.liveOpsEvent);
            // This must come before the key is built, so that a step naming the running cycle and
            // one naming none are the same step.
            param.liveOpsCycleId ??= CurrentCycleId(param.liveOpsEvent);
            cycles.FillSchedule(param);

            string key = StepKey(param.liveOpsEvent, param.liveOpsCycleId, param.liveOpsRoundId, param.action, param.liveOpsStage);
            if (pool.HasKey(key))
                return null;
            pool.Save(key, time.UtcNow());

            var log = new ZLiveOpsLog(param);
            // For a forgotten old cycle there is no slot, and the record goes out without
            // distances.
            cycles.Resolve(param.liveOpsCycleId ?? "", Now())?.Stamp(log, Now());
            return log;
        }
    }
}
