namespace Tarvik.Analytics;

/// <summary>Lets other modules watch what goes to analytics. One that throws is skipped; all are dropped when the run ends.</summary>
public static class ZBigDataHooks
{
    static ZBigDataHooks() => App.Stopped += () => (LogEnqueued, AdLoadResult, AdShowFailed) = (null, null, null);

    /// <summary>A record was queued, or is about to be sent at once.</summary>
    public static event Action<IDataLog>? LogEnqueued;

    public static event Action<AdLoadResultParam>? AdLoadResult;
    public static event Action<AdShowFailedInfo>? AdShowFailed;

    public static void RaiseLogEnqueued(IDataLog? record) => Raise(LogEnqueued, record);

    public static void RaiseAdLoadResult(AdLoadResultParam? param) => Raise(AdLoadResult, param);

    public static void RaiseAdShowFailed(AdShowFailedInfo? info) => Raise(AdShowFailed, info);

    static void Raise<T>(Action<T>? listeners, T? argument) where T : class
    {
        if (argument is null)
            return;
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(argument);
            }
            catch (Exception)
            {
                // The record matters more than whoever watches it.
            }
        }
    }
}
