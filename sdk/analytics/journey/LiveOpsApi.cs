namespace Tarvik.Analytics;

/// <summary>The game's timed events. An event runs in cycles, which may have rounds and stages.</summary>
public sealed class ZLiveOpsApi(LiveOpsLogService log)
{
    /// <summary>The cycle that runs now, for all steps that name none.</summary>
    public void DeclareCycle(string liveOpsEvent, string? cycleId, int? cycleIndex = null, long? cycleStartTs = null,
        long? cycleEndTs = null) =>
        log.DeclareCycle(liveOpsEvent, cycleId, cycleIndex, cycleStartTs, cycleEndTs);

    /// <summary>False when the step was told before.</summary>
    public bool OnStep(LiveOpsParam? param) => log.LogStep(param);

    public bool OnStep(
        string liveOpsEvent, string action, int? stage = null, string? cycleId = null, string? roundId = null, int? currentLevel = null,
        FieldMap? extraMeta = null) => OnStep(new LiveOpsParam
        {
            liveOpsEvent = liveOpsEvent,
            action = action,
            liveOpsStage = stage,
            liveOpsCycleId = cycleId,
            liveOpsRoundId = roundId,
            currentLevel = currentLevel,
            extraMeta = extraMeta,
        });

    /// <summary>Puts the event on the parameter of another record.</summary>
    public void Stamp(ALiveOpsParam? param, string liveOpsEvent, int? stage = null, string? roundId = null) =>
        param?.StampLiveOps(liveOpsEvent, CurrentCycleId(liveOpsEvent), stage, roundId);

    public string? CurrentCycleId(string liveOpsEvent) => log.CurrentCycleId(liveOpsEvent);

    public string? CurrentRoundId(string liveOpsEvent) => log.CurrentRoundId(liveOpsEvent);

    public int? CurrentStage(string liveOpsEvent) => log.CurrentStage(liveOpsEvent);

    public bool HasPassed(string liveOpsEvent, string? cycleId, string action, int? stage = null, string? roundId = null) =>
        log.HasPassed(liveOpsEvent, cycleId, roundId, action, stage);
}
