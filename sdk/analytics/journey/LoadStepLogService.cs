/*
 * Reports the loading steps of a new installation, at most once for each kind and step, by a
 * ledger kept in the pool. Init settles whether the installation is new, then reports the load
 * start, a first frame that came early, and the config once it is ready. Report is the common
 * path: the ledger accepts and marks the step under the lock, and the record is built and enqueued
 * outside it.
 */
using Tarvik.Services.RemoteConfig;

namespace Tarvik.Analytics;

/// <summary>Which loading steps were told, and whether this installation is new enough to tell any.</summary>
sealed class LoadStepLedger(IDataPool pool)
{
    /// <summary>
    /// Shares its beginning with the step keys, but those go on as kind, dot, step, such as
    /// "App.LoadStart", so they can't collide.
    /// </summary>
    internal const string NEW_INSTALL = "tarvik.bigdata.ftue.load.new_install";

    const string STEP_PREFIX = "tarvik.bigdata.ftue.load.";

    /// <summary>
    /// True only in the run that made the decision; later runs return early from OnLaunch and leave
    /// it false.
    /// </summary>
    bool _firstRun;

    /// <summary>Decided once, in the first run that comes here.</summary>
    public void OnLaunch(int sessionId)
    {
        if (pool.HasKey(NEW_INSTALL))
            return;
        // Session 0 or 1 counts as new. From 2 up, false is stored, and the installation reports
        // no steps in later runs either.
        _firstRun = sessionId < 2;
        pool.Save(NEW_INSTALL, _firstRun);
        pool.TrySync();
    }

    /// <summary>The app's steps are those of the first launch; a level's go on until one was ready.</summary>
    public bool Accepts(LoadKind kind, LoadStep step) =>
        pool.GetOrDefault(NEW_INSTALL, false) && !pool.HasKey(Key(kind, step))
        && (kind == LoadKind.App ? _firstRun : !pool.HasKey(Key(LoadKind.Level, LoadStep.LevelReady)));

    public void Mark(LoadKind kind, LoadStep step) => pool.Save(Key(kind, step), true);

    static string Key(LoadKind kind, LoadStep step) => $"{STEP_PREFIX}{kind}.{step}";
}

/// <summary>Tells how far a new installation gets in its first loading.</summary>
public sealed class LoadStepLogService(
    LogScheduleService schedule, IDataPool pool, IZPlayerSessionRepository sessions, ZConfigInitService remoteValues)
    : MySingleton<LoadStepLogService>, IInit, ITerminal
{
    readonly LoadStepLedger _ledger = new(pool);
    readonly Lock _lock = new();
    bool _wentBackground;
    bool _initialized;
    long? _pendingFirstFrameAt;

    public Task Init(CancellationToken cancellationToken)
    {
        if (!DataPlatform.IsSet)
            return Task.CompletedTask;
        lock (_lock)
            _ledger.OnLaunch(sessions.SessionId);
        int? elapsed = StartupClock.ElapsedMillis;
        long? age = DeviceSignals.MsSinceProcessStart;
        // Both times are moved back by the elapsed time: 300 ms elapsed and a process age of 900
        // give 600. If the elapsed time is unknown, atMillis is null and the record keeps its own
        // date.
        Report(
            LoadKind.App, LoadStep.LoadStart,
            atMillis: MyTime.CurrentTimeMillis - elapsed,
            msSinceProcessStart: age is null ? null : Math.Max(0, age.Value - (elapsed ?? 0)));

        long? firstFrameAt;
        // The waiting frame is taken and the flag set in one step, so a frame arriving at this
        // moment is either reported here or reports itself.
        lock (_lock)
            (firstFrameAt, _pendingFirstFrameAt, _initialized) = (_pendingFirstFrameAt, null, true);
        if (firstFrameAt is not null)
            Report(LoadKind.App, LoadStep.FirstFrame, atMillis: firstFrameAt);
        // Subscribing before the check means that an update in between isn't missed. Should both
        // fire, the ledger lets only one through.
        ZConfig.OnUpdateFromNet += OnConfigReady;
        if (remoteValues.HasNewValues)
            OnConfigReady();
        return Task.CompletedTask;
    }

    public void OnPostStop()
    {
        // Stays set for the rest of the run, so every app step reported later carries it.
        lock (_lock)
            _wentBackground = true;
    }

    /// <summary>It may come before the start-up, and is told after it.</summary>
    public void FirstFrame()
    {
        long now = MyTime.CurrentTimeMillis;
        lock (_lock)
        {
            if (!_initialized)
            {
                // A further early call overwrites the time, so the latest one is told.
                _pendingFirstFrameAt = now;
                return;
            }
        }
        Report(LoadKind.App, LoadStep.FirstFrame, atMillis: now);
    }

    public void Report(
        LoadKind kind, LoadStep step, long? assetBytes = null, string? errorCode = null, long? atMillis = null,
        long? msSinceProcessStart = null)
    {
        bool? wentBackground;
        lock (_lock)
        {
            // Testing and marking under one lock keeps two threads from telling the same step. The
            // mark is stored before the record is enqueued.
            if (!_ledger.Accepts(kind, step))
                return;
            _ledger.Mark(kind, step);
            wentBackground = kind == LoadKind.App ? _wentBackground : null;
        }
        var log = new ZFtueLoadStepLog
        {
            loadKind = kind,
            step = step,
            wentBackground = wentBackground,
            networkType = NetworkTypeExtensions.Current,
            assetBytes = step == LoadStep.AssetDownloadDone && assetBytes >= 0 ? assetBytes : null,
            errorCode = step == LoadStep.LoadError && !string.IsNullOrEmpty(errorCode) ? errorCode : null,
            msSinceProcessStart = step == LoadStep.LoadStart ? msSinceProcessStart : null,
        };
        log.clientCreateDate = atMillis ?? log.clientCreateDate;
        schedule.Enqueue(log);
    }

    void OnConfigReady()
    {
        // One update is enough, so the handler removes itself.
        ZConfig.OnUpdateFromNet -= OnConfigReady;
        Report(LoadKind.App, LoadStep.ConfigReady);
    }
}
