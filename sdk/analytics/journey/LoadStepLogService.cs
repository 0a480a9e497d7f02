namespace Tarvik.Analytics;

public sealed class LoadStepLogService : MySingleton<LoadStepLogService>
{
    public void Report(
        LoadKind kind, LoadStep step, long? assetBytes = null, string? errorCode = null, long? atMillis = null, long? msSinceProcessStart = null)
    {
    }

    public void FirstFrame() { }
}
