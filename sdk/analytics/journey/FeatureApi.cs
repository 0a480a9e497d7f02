namespace Tarvik.Analytics;

/// <summary>The player's steps in the game's features.</summary>
public sealed class ZFeatureApi(FeatureLogService log)
{
    /// <summary>False when nothing was told, for want of a feature's name.</summary>
    public bool Step(FeatureParam? param) => log.LogStep(param);
}

public sealed class FeatureLogService : MySingleton<FeatureLogService>
{
    public bool LogStep(FeatureParam? param) => false;
}
