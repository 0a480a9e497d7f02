namespace Tarvik.Analytics;

public sealed class LevelLogService : MySingleton<LevelLogService>
{
    public void LogLevelStart(LevelStartParamV2? param, int? movesLimit, int? timeLimitSec) { }

    public void LogLevelPass(LevelPassParamV2? param) { }

    public void LogLevelFail(LevelFailParamV2? param) { }

    public void LogSpeedAction(ZSpeedActionLog? log) { }
}
