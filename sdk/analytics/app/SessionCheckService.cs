/*
 * Reports playing time and the player's return on another day. A Tick each minute compares the
 * retention day with the stored one and logs the playing time once enough of it is unreported; a
 * pause logs the rest and silences the ticks until OnPreContinue. Both paths share the count of
 * seconds already told, under one lock, so no second is told twice. SessionLogService then fills
 * in the total of the mode.
 */
namespace Tarvik.Analytics;

/// <summary>Tells how long the player plays, in growing steps and at each stop, and on which day they came back.</summary>
public sealed class SessionCheckService(IZPlayerSessionService session, ITimeRepository time, IDataPool pool, LogScheduleService schedule)
    : MySingleton<SessionCheckService>, IInit, IPioneer, IAppPauseLogGenerator
{
    internal const string TotalTimeMode = "USER_TOTAL_TIME";

    const string LAST_RETENTION_CHECKED_KEY = "Analytic_Last_Retention_Check";
    const double TICK_LOG_START_THRESHOLD_SEC = 60;
    const double TICK_LOG_MAX_THRESHOLD_SEC = 960;
    const double ShortestRestSec = 5;

    readonly BasicPoolData<int> _lastRetentionChecked = new(pool, LAST_RETENTION_CHECKED_KEY, -1);
    readonly Lock _totalTimeLogLock = new();
    /// <summary>
    /// Seconds of the present stretch that ticks have told. Subtracted from the time since the last
    /// pause, it leaves what is still untold; each pause sets it back to 0.
    /// </summary>
    double _tickLoggedOfStretchSec;
    /// <summary>
    /// Doubles with each tick log: 60, 120, 240, 480, then 960 for good. A pause doesn't set it
    /// back.
    /// </summary>
    double _tickLogThresholdSec = TICK_LOG_START_THRESHOLD_SEC;

    // Frames go on while the game is minimised, and with them the minutes.
    volatile bool _stopped;

    public Task Init(CancellationToken cancellationToken)
    {
        // Without a data platform no ticks run, but a pause still gives its log.
        if (DataPlatform.IsSet)
            new RepeatAction(Tick, TimeSpan.FromMinutes(1)).Schedule();
        return Task.CompletedTask;
    }

    /// <summary>The rest of the stretch that this stop ends.</summary>
    public IEnumerable<IDataLog> GetLogsOnAppPause()
    {
        double rest;
        // Stopping, reading the rest and resetting the count belong in one lock. A tick at the
        // same moment has either told its part already or finds _stopped set and tells nothing.
        lock (_totalTimeLogLock)
        {
            _stopped = true;
            (rest, _tickLoggedOfStretchSec) = (session.TimeSinceLastPause.TotalSeconds - _tickLoggedOfStretchSec, 0);
        }
        // A stretch of 130 seconds with 60 told by a tick leaves a log of 70. A rest under 5
        // seconds is dropped and not carried over, as the count is already reset.
        return rest < ShortestRestSec ? [] : [TimeLog(rest)];
    }

    public void OnPreContinue() => _stopped = false;

    internal void Tick()
    {
        if (_stopped)
            return;
        // The returned day is stored for the next comparison. The default of -1 makes a first run
        // with day 0 count as a change.
        _lastRetentionChecked.Compute(last =>
        {
            int today = session.Retention;
            if (last != today)
                schedule.Enqueue(new ZRetentionLog(time.LocalNow()));
            return today;
        });
        TickTotalTime();
    }

    void TickTotalTime()
    {
        double unreported;
        lock (_totalTimeLogLock)
        {
            unreported = session.TimeSinceLastPause.TotalSeconds - _tickLoggedOfStretchSec;
            // _stopped is checked again because a pause can come between the check in Tick and
            // this lock. At 60 seconds the tick logs 60 and the threshold becomes 120, so the next
            // log is due at 180.
            if (_stopped || unreported < _tickLogThresholdSec)
                return;
            _tickLoggedOfStretchSec += unreported;
            _tickLogThresholdSec = Math.Min(_tickLogThresholdSec * 2, TICK_LOG_MAX_THRESHOLD_SEC);
        }
        schedule.Enqueue(TimeLog(unreported));
    }

    /// <summary>
    /// Both callers have released the lock by now, so it isn't held during the calls to other
    /// services.
    /// </summary>
    static ZSessionLog TimeLog(double seconds)
    {
        var log = new ZSessionLog(new SessionParam { gameMode = TotalTimeMode, sessionTime = TimeSpan.FromSeconds(seconds) });
        var frames = PerfSampleService.Instance.TakeSummary();
        (log.avgFps, log.frameDropCount, log.memoryWarningCount) = (frames.AvgFps, frames.FrameDropCount, frames.MemoryWarningCount);
        var heartbeat = LevelHeartbeatService.Instance;
        (log.apsRefreshDisabled, log.apsRefreshMaxMs) = (heartbeat.ApsRefreshDisabled, heartbeat.ApsRefreshMaxMs);
        return log;
    }
}

/// <summary>Adds up the time of each mode of play.</summary>
public sealed class SessionLogService(IZPlayerSessionRepository sessions) : MySingleton<SessionLogService>, ILogDecorator<ZSessionLog>
{
    public void Decor(ZSessionLog record)
    {
        // The whole playing time is added to its total at each stop already.
        bool isCounted = record.param.gameMode == SessionCheckService.TotalTimeMode;
        // Adding 0 still gives back the stored total, so the record gets its modeTotalTime either
        // way. Fractions are cut: 59.9 seconds add 59.
        record.modeTotalTime = sessions.IncreaseModeTotalSec(
            record.param.gameMode, isCounted ? 0 : (long)record.param.sessionTime.TotalSeconds);
    }
}
