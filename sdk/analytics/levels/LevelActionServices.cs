namespace Tarvik.Analytics;

public sealed class LevelReviveLogService : MySingleton<LevelReviveLogService>
{
    public void LogRevive(LevelReviveParam? param) { }
}

public sealed class LevelBoosterLogService : MySingleton<LevelBoosterLogService>
{
    public void LogBooster(LevelBoosterParam? param) { }
}
