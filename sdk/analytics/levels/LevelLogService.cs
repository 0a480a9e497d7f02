/*
 * Takes level and speed records from the game and puts them on the schedule's queue, dropping a
 * null without a word. A start also registers the level's limits as labels, which has to happen
 * before its record is queued.
 */
namespace Tarvik.Analytics;

public sealed class LevelLogService(LogScheduleService schedule, LevelTurnService turns) : MySingleton<LevelLogService>
{
    public void LogLevelStart(LevelStartParamV2? param, int? movesLimit, int? timeLimitSec)
    {
        if (param is null)
            return;
        // First, so that the start itself carries the labels.
        turns.SetLevelConfig(param.currentLevel, movesLimit, timeLimitSec);
        schedule.Enqueue(new ZLevelLog(param));
    }

    public void LogLevelPass(LevelPassParamV2? param) => LogLevel(param);

    public void LogLevelFail(LevelFailParamV2? param) => LogLevel(param);

    public void LogSpeedAction(ZSpeedActionLog? log)
    {
        if (log is not null)
            schedule.Enqueue(log);
    }

    void LogLevel(ALevelParamV2? param)
    {
        if (param is not null)
            schedule.Enqueue(new ZLevelLog(param));
    }
}
