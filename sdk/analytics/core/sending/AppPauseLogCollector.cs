namespace Tarvik.Analytics;

/// <summary>When the app stops, gathers what the services have pending and sends it.</summary>
public sealed class AppPauseLogCollector(IAppPauseLogGenerator[] generators, LogScheduleService schedule) : IMySingleton, ITerminal
{
    public void OnPostStop()
    {
        foreach (var generator in generators)
        {
            try
            {
                schedule.EnqueueAll(generator.GetLogsOnAppPause());
            }
            catch (Exception fault)
            {
                Log.Warn($"[analytics] {generator.GetType().Name} kept its records at the stop: {fault.Message}");
            }
        }
        schedule.FlushAtStop();
    }
}
