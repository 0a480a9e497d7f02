/*
 * Turns trouble in the running app into issue logs and keeps a mark on disk from which the next
 * run judges this one. Init judges the last run, then starts the mark's timer and hooks the log
 * and fault events. Other threads only queue their faults; Tick, once a frame on the main thread,
 * drains the queue, looks for long frames, polls memory and settles a pending last run. Report
 * passes these through the rate limiter before they are enqueued. The pause, resume and stop
 * callbacks rewrite the mark.
 */
using System.Collections.Concurrent;

namespace Tarvik.Analytics;

/// <summary>
/// Watches for errors, frozen frames and lack of memory, and finds out how the last run ended. Without a data platform it does nothing.
/// </summary>
public sealed partial class AppIssueLogService(
    LogScheduleService schedule, IZPlayerSessionService session, IDataPool pool, ITimeRepository time, LevelTurnService turns,
    PerfPackRepository packs, EmergencySnapshotService snapshots, EmergencySendService emergency, AnalyticConfigService config)
    : MySingleton<AppIssueLogService>, IInit, ITerminal, IPioneer
{
    const float FREEZE_SEC = 2;
    const int MARK_EVERY_SEC = 15;
    const float SYSTEM_MEMORY_POLL_SEC = 5;
    const int MAX_PENDING = 32;

    [ThreadStatic] static bool _isNoting;

    readonly AppIssueRateLimiter _limiter = new();
    /// <summary>
    /// Filled by any thread and emptied by Tick, because the limiter behind Report is for one
    /// thread.
    /// </summary>
    readonly ConcurrentQueue<(string condition, string? stack)> _pending = new();
    bool _enabled;
    /// <summary>
    /// The first frame isn't judged as a freeze; Tick clears this after each frame.
    /// </summary>
    bool _skipNextFrame = true;
    float _sinceMemoryPollSec;
    bool _systemLowMemory;
    RepeatAction? _aliveMark;

    // These are read by the watch thread and by whichever thread breaks down.
    long _frameCount;
    volatile bool _background;
    volatile bool _unfocused;
    volatile bool _adShowing;
    volatile string? _openTurnId;

    public Task Init(CancellationToken cancellationToken)
    {
        // Leaves _enabled false, which turns the other callbacks into no-ops apart from the focus
        // flags.
        if (!DataPlatform.IsSet)
            return Task.CompletedTask;
        _enabled = true;
        // Comes before the timer starts, so that the old mark is taken over before this one's
        // regular writes.
        JudgeLastRun();
        // The empty change still rewrites the mark, with the turn that is open by then.
        _aliveMark = new RepeatAction(() => WriteMark(static _ => { }), TimeSpan.FromSeconds(MARK_EVERY_SEC),
            TimeSpan.FromSeconds(MARK_EVERY_SEC));
        _aliveMark.Schedule();
        Log.Written += OnLogMessage;
        Log.Repeated += OnLogMessage;
        AppDomain.CurrentDomain.UnhandledException += OnUnhandledException;
        App.Stopped += StopWatching;
        return Task.CompletedTask;
    }

    public void OnPostStop()
    {
        if (!_enabled)
            return;
        _background = true;
        // The app may be killed in the background, so the last run is judged now with what is
        // known.
        FlushPendingPrevious();
        // A backgrounded mark without a fatal error is not Abnormal by itself; backgroundAt lets
        // the next run measure how soon a kill followed.
        WriteMark(static mark => (mark.backgrounded, mark.backgroundAt) = (true, MyTime.CurrentTimeMillis));
    }

    public void OnPreContinue()
    {
        if (!_enabled)
            return;
        (_skipNextFrame, _background) = (true, false);
        WriteMark(static mark => (mark.backgrounded, mark.backgroundAt) = (false, 0));
    }

    public void OnFocusChanged(bool hasFocus)
    {
        _unfocused = !hasFocus;
        // Only ever sets the flag: a plain assignment would let a loss of focus undo what
        // OnPreContinue asked for.
        _skipNextFrame |= hasFocus;
    }

    /// <summary>Each frame, on the main thread.</summary>
    public void Tick(float unscaledDeltaSec)
    {
        if (!_enabled)
            return;
        // Atomic because another thread reads this 64-bit count, and C# allows no volatile long.
        Interlocked.Increment(ref _frameCount);
        string? screen = packs.CurrentScreen;
        _adShowing = screen == "ad";
        _openTurnId = turns.OpenPlayTurnId;
        PrepareForEmergency(screen);

        // A frame of 2.5 s gives freezeMs 2500. The frame after a resume or regained focus is left
        // out, since its delta may hold the time away.
        if (!_skipNextFrame && unscaledDeltaSec >= FREEZE_SEC)
            Report("Freeze", new ZAppIssueLog
            {
                kind = AppIssueKind.Freeze,
                freezeMs = (int)MathF.Round(unscaledDeltaSec * 1000),
                isLoading = IsLoading(screen),
            });
        _skipNextFrame = false;
        ForgetLongFreeze();
        while (_pending.TryDequeue(out var fault))
            ReportException(fault.condition, fault.stack);
        SettlePendingPrevious();

        _sinceMemoryPollSec += unscaledDeltaSec;
        if (_sinceMemoryPollSec >= SYSTEM_MEMORY_POLL_SEC)
            PollSystemMemory();
    }

    public void OnLowMemory()
    {
        if (_enabled)
            ReportMemory(MemorySignalSource.EngineLowMemory);
    }

    /// <summary>The app stops in order. It does so after a fatal error on the main thread, too, which is no clean end.</summary>
    public void MarkClean()
    {
        // A clean mark makes the next run report nothing, so setting it after a fatal error would
        // hide that error.
        if (_enabled && _fatalHandled == 0)
            WriteMark(static mark => mark.clean = true);
    }

    /// <summary>Any thread writes to the log; the main thread reports.</summary>
    internal void OnLogMessage(LogLine line)
    {
        // Reporting may itself log.
        if (line.Fault is not { } fault || line.Level != LogLevel.Error || _isNoting)
            return;
        _isNoting = true;
        // With 32 waiting, further faults are dropped until Tick drains the queue. The type goes
        // before the colon, where ExceptionFingerprint looks for it.
        if (_pending.Count < MAX_PENDING)
            _pending.Enqueue(($"{fault.GetType().Name}: {fault.Message}", fault.StackTrace));
        _isNoting = false;
    }

    static bool? IsLoading(string? screen) => screen is null ? null : screen == "loading";

    void PollSystemMemory()
    {
        _sinceMemoryPollSec = 0;
        // An unknown state leaves _systemLowMemory as it was.
        if (!config.DeviceSignalsEnabled || DeviceSignals.SystemLowMemory is not { } isLow)
            return;
        // Only the change to low is reported. Low, normal, low at 0, 5 and 10 s makes two reports,
        // and the limiter holds back the second.
        if (isLow && !_systemLowMemory)
            ReportMemory(MemorySignalSource.ActivityManager);
        _systemLowMemory = isLow;
    }

    void ReportException(string condition, string? stack)
    {
        var (type, topFrame, hash) = ExceptionFingerprint.From(condition, stack);
        // The hash in the key gives each fault its own limit; messages don't count, so equal
        // faults with different texts share one.
        Report("Exception:" + hash, new ZAppIssueLog
        {
            kind = AppIssueKind.Exception,
            exceptionType = type.NullIfEmpty(),
            exceptionTopFrame = topFrame.NullIfEmpty(),
            exceptionHash = hash,
        });
    }

    void ReportMemory(MemorySignalSource source) =>
        Report($"MemoryCritical:{source}", new ZAppIssueLog { kind = AppIssueKind.MemoryCritical, source = source });

    void Report(string key, ZAppIssueLog log)
    {
        // A freeze 30 s after one that was sent is only counted; the next to pass carries
        // suppressedCount 1.
        var (passed, suppressed) = _limiter.TryPass(key, MonotonicClock.ElapsedMillis);
        if (!passed)
            return;
        log.suppressedCount = suppressed;
        schedule.Enqueue(log);
    }
}
