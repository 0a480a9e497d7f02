/*
 * Adds up interface events in memory and sends one log for each combination of surface, live-ops
 * context, trigger and button. Record passes the tally to the level offers, then counts it here;
 * the sums leave through TakeAll when 32 combinations are reached or the app pauses. While counts
 * are unsent, a marker stands in the pool, and a later run that finds it logs the loss once. The
 * sums and the marker are guarded by the same lock.
 */
namespace Tarvik.Analytics;

/// <summary>Counts what happens on each surface, and tells the sums when the app stops or there are many.</summary>
public sealed class UiExposureClusterService(LogScheduleService schedule, IDataPool pool, LevelOfferService levelOffers)
    : MySingleton<UiExposureClusterService>, IAppPauseLogGenerator
{
    /// <summary>
    /// Counts combinations, not events: a thousand clicks with one key remain one cluster, while
    /// the 32nd key sends all of them, itself included.
    /// </summary>
    internal const int MAX_CLUSTERS = 32;

    readonly Dictionary<Key, (UiTally sum, FieldMap? extraMeta)> _state = [];
    readonly UiFlushLossMarker _marker = new(pool);
    readonly Lock _lock = new();

    public void Record(
        string? surfaceId, UiTally tally, FieldMap? extraMeta, LiveOpsRef? liveOps, string? trigger, string? button = null)
    {
        // Called before this lock is taken, as LevelOfferService has its own, and with every
        // surface, as it picks out its two itself.
        levelOffers.Record(surfaceId, tally, trigger, button);
        List<IDataLog> due = [];
        lock (_lock)
        {
            // Must come before MarkOpen, or the marker of this run would pass for one left by an
            // earlier run. It is asked even when there is no surface to count.
            if (_marker.WasLost())
                due.Add(new ZUiFlushLostLog());
            if (!string.IsNullOrEmpty(surfaceId))
            {
                Count(new Key(surfaceId, ContextOf(liveOps), trigger, button), tally, extraMeta);
                _marker.MarkOpen();
                if (_state.Count >= MAX_CLUSTERS)
                    due.AddRange(TakeAll());
            }
        }
        schedule.EnqueueAll(due);
    }

    public IEnumerable<IDataLog> GetLogsOnAppPause()
    {
        // A pause may come before the first Record, so the old marker is looked for here too; the
        // loss can then be told without any counts.
        lock (_lock)
            return _marker.WasLost() ? [new ZUiFlushLostLog(), .. TakeAll()] : TakeAll();
    }

    static Context ContextOf(LiveOpsRef? live) => live is null ? default : new Context(
        live.liveOpsEvent, live.liveOpsCycleId, live.liveOpsRoundId, live.liveOpsStage, live.feature, live.featureInstanceId,
        live.featureStage);

    void Count(Key key, UiTally tally, FieldMap? extraMeta)
    {
        // The extras of the first tally stay with the key until the next flush. A second tally
        // with other extras adds to the sum, and its extras are dropped.
        var (sum, first) = _state.GetValueOrDefault(key, (default, extraMeta));
        _state[key] = (sum + tally, first);
    }

    /// <summary>
    /// Call it under the lock. The logs are built into a list before the clearing; a lazy query
    /// would find the dictionary empty.
    /// </summary>
    List<ZUiExposureLog> TakeAll()
    {
        List<ZUiExposureLog> all = [.. _state.Select(cluster => cluster.Key.ToLog(cluster.Value.sum, cluster.Value.extraMeta))];
        _state.Clear();
        _marker.Clear();
        return all;
    }

    readonly record struct Context(string? Event, string? Cycle, string? Round, int? Stage, string? Feature, string? Instance,
        int? FeatureStage);

    /// <summary>
    /// Compared by value, including the context. An impression without a button and a click with
    /// one therefore end up in two logs.
    /// </summary>
    readonly record struct Key(string SurfaceId, Context Live, string? Trigger, string? Button)
    {
        public ZUiExposureLog ToLog(UiTally sum, FieldMap? extraMeta) => new()
        {
            surfaceId = SurfaceId,
            impressionCount = sum.impressions,
            clickCount = sum.clicks,
            dismissCount = sum.dismisses,
            adNotReadyCount = sum.adNotReady,
            timeoutCount = sum.timeouts,
            button = Button,
            trigger = Trigger,
            liveOpsEvent = Live.Event,
            liveOpsCycleId = Live.Cycle,
            liveOpsRoundId = Live.Round,
            liveOpsStage = Live.Stage,
            feature = Live.Feature,
            featureInstanceId = Live.Instance,
            featureStage = Live.FeatureStage,
            extraMeta = extraMeta,
        };
    }
}

/// <summary>Stands in the pool while there are counts that weren't told, so that the next run knows that they were lost.</summary>
sealed class UiFlushLossMarker(IDataPool pool)
{
    const string KEY = "ui_clusterOpenUnflushed";

    /// <summary>
    /// Whether this run has set the marker, so that only the first count after a flush writes to
    /// the pool.
    /// </summary>
    bool _markedOpen;
    bool _staleChecked;

    /// <summary>True once, when an earlier run lost some.</summary>
    public bool WasLost()
    {
        // Only the first call looks into the pool; a key found later would be this run's own.
        bool lost = !_staleChecked && pool.HasKey(KEY);
        _staleChecked = true;
        if (lost)
            Set(open: false);
        return lost;
    }

    public void MarkOpen()
    {
        if (!_markedOpen)
            Set(open: true);
    }

    public void Clear()
    {
        if (_markedOpen)
            Set(open: false);
    }

    void Set(bool open)
    {
        if (open)
            pool.Save(KEY, 1);
        else
            pool.Delete(KEY);
        _markedOpen = open;
        // Asks for a sync at once, since the marker is of use only if it outlives a sudden end of
        // the run.
        pool.TrySync();
    }
}
