/*
 * Works out at startup how the run before this one ended, and enqueues a PrevExit log if it ended
 * badly. JudgeLastRun takes over the old mark and decides at once, unless the system's diagnostics
 * arrive later; then the old mark waits in memory and in a pending file. Tick settles it through
 * SettlePendingPrevious, and OnPostStop flushes it without waiting longer. DecidePrevExit weighs
 * the mark against the system's record.
 */
namespace Tarvik.Analytics;

// How the last run ended: by the mark that it left, and by what the system says.
public sealed partial class AppIssueLogService
{
    const string MARK_FILE = "tarvik_bigdata_lifecycle.json";
    const string LAST_EXIT_REPORTED_KEY = "tarvik.bigdata.app_issue.last_exit_reported_ms";
    const long IOS_DIAGNOSTIC_WAIT_MS = 10_000;
    const int MostExits = 16;

    readonly LifecycleMarkFile _markFile = new(Files.InData(MARK_FILE));
    LifecycleMark? _pendingPrevious;
    long _pendingDeadline;

    void JudgeLastRun()
    {
        // A run that died while it waited for the system's word on the one before it.
        if (LifecycleMarkFile.Read(_markFile.PendingPath) is { } older)
        {
            // Decide first, delete second: if the run dies in between, the next one still finds
            // the file.
            DecidePrevExit(older);
            _markFile.DeletePending();
        }
        var mark = new LifecycleMark { sessionUid = session.SessionUid, pid = DeviceSignals.ProcessId ?? 0 };
        var previous = _markFile.Begin(mark, turns.OpenPlayTurnId);
        if (previous is null || !DeviceSignals.DiagnosticsAsync)
        {
            DecidePrevExit(previous);
            return;
        }
        (_pendingPrevious, _pendingDeadline) = (previous, MonotonicClock.ElapsedMillis + IOS_DIAGNOSTIC_WAIT_MS);
        // The copy on disk outlives this run, so a death within the ten seconds doesn't lose the
        // older run's end.
        _markFile.KeepPending(previous);
    }

    void SettlePendingPrevious()
    {
        if (_pendingPrevious is not null
            && (DeviceSignals.LatestIosDiagnostic is not null || MonotonicClock.ElapsedMillis >= _pendingDeadline))
            FlushPendingPrevious();
    }

    void FlushPendingPrevious()
    {
        if (_pendingPrevious is null)
            return;
        DecidePrevExit(_pendingPrevious);
        _pendingPrevious = null;
        _markFile.DeletePending();
    }

    void WriteMark(Action<LifecycleMark> change) => _markFile.Write(change, turns.OpenPlayTurnId);

    void DecidePrevExit(LifecycleMark? previous)
    {
        if (previous is null)
            return;
        long lastReported = pool.GetOrDefault(LAST_EXIT_REPORTED_KEY, 0L);
        string? reason;
        long? exitAt;
        // With no matching process record the diagnostic is tried. With neither, reason and exitAt
        // stay null and the mark alone decides: a run neither clean nor in the background is still
        // Abnormal.
        if (PrevExitDecision.Match(DeviceSignals.HistoricalExits(MostExits), previous, lastReported) is { } exit)
        {
            (reason, exitAt) = (PrevExitDecision.Reason(exit), exit.TimestampMs);
        }
        else
        {
            var diagnostic = DeviceSignals.LatestIosDiagnostic;
            reason = PrevExitDecision.IosReason(diagnostic, previous, lastReported);
            exitAt = reason is null ? null : diagnostic?.TimestampMs;
        }
        // Each of the system's records is used once.
        if (exitAt is not null)
            pool.Save(LAST_EXIT_REPORTED_KEY, exitAt.Value);
        // Left at 1,000,000 ms and killed for memory in the background at 1,200,000, a run gives
        // BackgroundThenKilled, being within 300,000. At 1,400,000 nothing is sent, yet the record
        // counts as used.
        if (PrevExitDecision.EndType(previous, reason, exitAt) is { } endType)
            SendPrevExit(previous, endType, reason);
    }

    void SendPrevExit(LifecycleMark previous, PrevEndType endType, string? reason)
    {
        // Zero, false and empty turn into null, which drops the key from the log.
        schedule.Enqueue(new ZAppIssueLog
        {
            kind = AppIssueKind.PrevExit,
            prevEndType = endType,
            prevExitReason = reason,
            prevSessionUid = previous.sessionUid,
            prevPlayTurnId = previous.playTurnId.NullIfEmpty(),
            prevLastAliveAt = previous.lastAliveAt >= 1 ? previous.lastAliveAt : null,
            prevFreezeLong = previous.freezeLong ? true : null,
            prevFatalExceptionType = previous.HasFatal ? previous.fatalExceptionType : null,
            prevFatalExceptionTopFrame = previous.HasFatal ? previous.fatalExceptionTopFrame : null,
            prevFatalExceptionHash = previous.HasFatal ? previous.fatalExceptionHash : null,
        });
        // This run may end as the last one did, and as soon.
        schedule.PersistSoon();
    }
}
