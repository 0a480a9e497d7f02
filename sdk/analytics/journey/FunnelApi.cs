namespace Tarvik.Analytics;

/// <summary>Steps of which the platform counts how many players get how far.</summary>
public sealed class ZFunnelApi(FunnelLogService log, FunnelRegistry registry)
{
    public void Register(string? funnelName, FunnelShape shape) => registry.Register(funnelName, shape);

    public void OnStep(FunnelParam? param) => log.LogStep(param);
}

public sealed class FunnelRegistry : MySingleton<FunnelRegistry>
{
    public void Register(string? funnelName, FunnelShape shape) { }
}

public sealed class FunnelLogService : MySingleton<FunnelLogService>
{
    public void LogStep(FunnelParam? param) { }
}
