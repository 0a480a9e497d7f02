namespace Tarvik.Analytics;

/// <summary>Whether loads are told summed up instead of one by one.</summary>
public interface IAdLoadLogConfig : IMySingleton
{
    bool GroupAdLoadLog { get; }
}

public sealed class ReserveAdLoadLogConfig(AnalyticConfigService config) : IAdLoadLogConfig
{
    public bool GroupAdLoadLog => !config.AdLoadLogSplit;
}

/// <summary>Sums up loads by advert unit, until the app stops or there are many. Any thread may call.</summary>
public sealed class AdLoadStatsService(LogScheduleService schedule) : MySingleton<AdLoadStatsService>, IAppPauseLogGenerator
{
    const int MAX_UNITS_IN_MEMORY = 256;
    const int MAX_UNITS_PER_LOG = 64;

    readonly AdLoadStatsState _state = new();
    readonly Lock _lock = new();

    public void Record(AdLoadResultParam? result)
    {
        if (result is null)
            return;
        List<ZAdLoadStatsLog> full;
        lock (_lock)
            full = _state.Add(result) >= MAX_UNITS_IN_MEMORY ? _state.TakeAll(MAX_UNITS_PER_LOG) : [];
        schedule.EnqueueAll(full);
    }

    public IEnumerable<IDataLog> GetLogsOnAppPause()
    {
        lock (_lock)
            return _state.TakeAll(MAX_UNITS_PER_LOG);
    }
}
