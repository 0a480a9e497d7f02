/*
 * Reports two breakdowns at once: the error that ends the process, and a freeze that lasts. Both
 * first write to the mark file, then send rows built from the latest snapshot, with a limit on the
 * wait. PrepareForEmergency keeps that snapshot fresh and starts the watching thread, which
 * compares the frame count with the clock. The handlers run on other threads, so what they share
 * with the game is volatile or interlocked.
 */
namespace Tarvik.Analytics;

// What can't wait for the next batch, since the process may not live that long. Nothing here may need the main thread.
public sealed partial class AppIssueLogService
{
    static readonly TimeSpan WATCH_SLEEP = TimeSpan.FromMilliseconds(500);
    static readonly TimeSpan kFatalWait = TimeSpan.FromSeconds(3);
    static readonly TimeSpan kFreezeLongWait = TimeSpan.FromSeconds(5);

    readonly ManualResetEventSlim _stopWatch = new();
    readonly AppIssueRateLimiter _watchLimiter = new();
    volatile bool _emergencyOn;
    volatile bool _freezeLongMarked;
    bool _watchStarted;
    /// <summary>
    /// The last turn whose heartbeat was claimed by an emergency; changed only by compare and swap.
    /// </summary>
    string? _emergencyHeartbeatTurn;
    int _fatalHandled;

    /// <summary>The error that ends the process, on the thread that threw it.</summary>
    internal void HandleFatal(string type, string? stack)
    {
        // The same death may be told by more than one handler; only the first goes on.
        if (Interlocked.Exchange(ref _fatalHandled, 1) == 1)
            return;
        try
        {
            var (name, topFrame, hash) = ExceptionFingerprint.From(type, stack);
            // Read once, so that the mark and the rows name the same turn.
            string? turn = _openTurnId;
            // Before the check below, so the mark is made even if emergency sending is off or has
            // no snapshot.
            _markFile.WriteInBreakdown(mark =>
                (mark.fatalExceptionType, mark.fatalExceptionTopFrame, mark.fatalExceptionHash) = (name, topFrame, hash), turn);
            if (!_emergencyOn || snapshots.Current is not { } snapshot)
                return;
            DispatchEmergency(snapshot, turn, new FieldMap
            {
                ["kind"] = AppIssueKind.Exception,
                ["isFatal"] = true,
                ["exceptionType"] = name.NullIfEmpty(),
                ["exceptionTopFrame"] = topFrame.NullIfEmpty(),
                ["exceptionHash"] = hash,
            }, kFatalWait);
        }
        catch (Exception)
        {
            // The process ends by its own error, not by this one.
        }
    }

    void PrepareForEmergency(string? screen)
    {
        // Read anew on each call. Once started, the thread stays when this turns false, but looks
        // on as suspended.
        _emergencyOn = config.AppIssueEmergencyEnabled;
        if (!_emergencyOn)
            return;
        if (!_watchStarted)
        {
            _watchStarted = true;
            // A background thread, so it can't keep the process alive.
            new Thread(WatchFrames) { IsBackground = true, Name = "TarvikBigData.FreezeWatch" }.Start();
            DeviceSignals.InstallJavaUncaughtHandler(HandleFatal);
        }
        snapshots.Tick(_openTurnId, screen);
    }

    void OnUnhandledException(object sender, UnhandledExceptionEventArgs happened)
    {
        // What was thrown need not be an Exception; then there is a type name but no stack.
        if (happened.IsTerminating)
            HandleFatal(happened.ExceptionObject.GetType().Name, (happened.ExceptionObject as Exception)?.StackTrace);
    }

    void StopWatching()
    {
        // Ends the loop in WatchFrames at once, without waiting out its sleep.
        _stopWatch.Set();
        _aliveMark?.Cancel();
        Log.Written -= OnLogMessage;
        Log.Repeated -= OnLogMessage;
        AppDomain.CurrentDomain.UnhandledException -= OnUnhandledException;
        App.Stopped -= StopWatching;
    }

    void WatchFrames()
    {
        var watch = new FreezeWatchState();
        // The wait is both the sleep and the stop signal: it returns false after 500 ms, and true
        // once set.
        while (!_stopWatch.Wait(WATCH_SLEEP))
        {
            // While the game is in the background, unfocused or behind an ad, missing frames are
            // no freeze. Look is still called, so that it learns of the pause.
            bool suspended = !_emergencyOn || _background || _unfocused || _adShowing;
            if (!watch.Look(MonotonicClock.ElapsedMillis, Interlocked.Read(ref _frameCount), suspended))
                continue;
            try
            {
                OnFreezeLong();
            }
            catch (Exception)
            {
                // A frozen game may still come back; an error on this thread would end it.
            }
        }
    }

    void OnFreezeLong()
    {
        string? turn = _openTurnId;
        // Marked before the limiter is asked, so a freeze whose report is suppressed still leaves
        // its mark.
        _markFile.WriteInBreakdown(static mark => mark.freezeLong = true, turn);
        _freezeLongMarked = true;
        var (passed, suppressed) = _watchLimiter.TryPass("FreezeLong", MonotonicClock.ElapsedMillis);
        if (!passed || snapshots.Current is not { } snapshot)
            return;
        DispatchEmergency(snapshot, turn, new FieldMap
        {
            ["kind"] = AppIssueKind.FreezeLong,
            ["isLoading"] = IsLoading(snapshot.Screen),
            ["suppressedCount"] = suppressed,
        }, kFreezeLongWait);
    }

    /// <summary>Frames come again.</summary>
    void ForgetLongFreeze()
    {
        // Cheap when there was no long freeze: the mark file is written only if the watching
        // thread has set the flag.
        if (!_freezeLongMarked)
            return;
        _freezeLongMarked = false;
        WriteMark(static mark => mark.freezeLong = false);
    }

    void DispatchEmergency(EmergencySnapshot snapshot, string? turn, FieldMap issueFields, TimeSpan wait)
    {
        // The claim is passed as a function, so the turn's heartbeat is used up only if Compose
        // asks for it.
        var rows = EmergencyRows.Compose(
            snapshot, turn, issueFields, () => ClaimEmergencyHeartbeat(turn),
            MonotonicClock.ElapsedMillis, MyTime.DateToString(time.LocalNow()));
        emergency.Dispatch(snapshot, rows, wait);
    }

    /// <summary>True for the first breakdown in a turn.</summary>
    bool ClaimEmergencyHeartbeat(string? turn)
    {
        string? last = Volatile.Read(ref _emergencyHeartbeatTurn);
        // For turn "A" after null the swap succeeds and gives true; a second call sees "A" and
        // gives false. If a crash and a freeze both read null, only one swap succeeds.
        return last != turn && Interlocked.CompareExchange(ref _emergencyHeartbeatTurn, turn, last) == last;
    }
}
