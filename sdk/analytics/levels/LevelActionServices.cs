/*
 * Turns revives and booster uses into log records, dropping a null parameter and a booster
 * parameter that has no booster. A null play turn id is filled from the open turn before the
 * record is enqueued.
 */
namespace Tarvik.Analytics;

public sealed class LevelReviveLogService(LogScheduleService schedule, LevelTurnService turns) : MySingleton<LevelReviveLogService>
{
    public void LogRevive(LevelReviveParam? param)
    {
        if (param is null)
            return;
        param.playTurnId ??= turns.OpenPlayTurnId;
        schedule.Enqueue(new ZLevelReviveLog(param));
    }
}

public sealed class LevelBoosterLogService(LogScheduleService schedule, LevelTurnService turns) : MySingleton<LevelBoosterLogService>
{
    public void LogBooster(LevelBoosterParam? param)
    {
        if (param is not { HasBooster: true })
            return;
        // Only null is replaced; an id that the caller set, even an empty one, stays.
        param.playTurnId ??= turns.OpenPlayTurnId;
        schedule.Enqueue(new ZLevelBoosterLog(param));
    }
}
