namespace Tarvik.Analytics;

/// <summary>The game's timed events. An event runs in cycles, which may have rounds and stages.</summary>
public sealed class ZLiveOpsApi(LiveOpsLogService log)
{
    /// <summary>False when the step was told before.</summary>
    public bool OnStep(LiveOpsParam? param) => log.LogStep(param);
}

public sealed class LiveOpsLogService : MySingleton<LiveOpsLogService>
{
    public bool LogStep(LiveOpsParam? param) => false;

    /// <summary>Counts the level's starts and passes for the event that it belongs to.</summary>
    public void ReportLevel(string? playTurnId, LevelStatus status, ALiveOpsParam? liveOps) { }
}
