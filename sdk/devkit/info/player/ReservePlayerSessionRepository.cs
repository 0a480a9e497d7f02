/*
 * Keeps the number of runs, the active days, the first login and the play time of each mode in the
 * data pool. The constructor counts the run. Init counts the day by the clock at hand and, once
 * the server's time has been measured, corrects the first login and judges the day again.
 * RetentionChanged holds the latest verdict, which the second count needs in order to undo or keep
 * the first.
 */
using System.Collections.Concurrent;

namespace Tarvik.Devkit;

public interface IZPlayerSessionRepository : IMySingleton
{
    long FirstLogInMillis { get; }
    int ActiveDays { get; }

    /// <summary>Counts the runs of the app, from 1.</summary>
    int SessionId { get; }

    /// <summary>Whether this is the first run of a local day.</summary>
    bool RetentionChanged { get; }

    long GetModeTotalSec(string mode);

    long IncreaseModeTotalSec(string mode, long seconds);
}

public sealed class ReservePlayerSessionRepository : IZPlayerSessionRepository, IInit
{
    readonly IDataPool pool;
    readonly ITimeRepository time;
    readonly BasicPoolData<int> sessionId;
    readonly BasicPoolData<long> firstLogIn;
    readonly BasicPoolData<int> activeDays;
    readonly BasicPoolData<DateTime?> lastLogin;
    readonly BasicPoolData<bool> timeSynced;
    readonly ConcurrentDictionary<string, BasicPoolData<long>> modeTimes = new();

    public ReservePlayerSessionRepository(IDataPool pool, ITimeRepository time)
    {
        this.pool = pool;
        this.time = time;
        sessionId = new(pool, "Session_Count", 0);
        // The time of this run is only the default, for an installation that has no first login
        // stored yet.
        firstLogIn = new(pool, "CREATE_DATE", time.CurrentTimeMillis);
        activeDays = new(pool, "Analytic_SDK_Data_Active_Days", 0);
        lastLogin = new(pool, "LATEST_DATE", null);
        timeSynced = new(pool, "TIME_SYNCED", false);
        // Done in the constructor, so a first run has the number 1 before Init is called.
        sessionId.Compute(runs => runs + 1);
    }

    public int SessionId { get => sessionId.Value; set => sessionId.Value = value; }
    public long FirstLogInMillis { get => firstLogIn.Value; set => firstLogIn.Value = value; }
    public int ActiveDays { get => activeDays.Value; set => activeDays.Value = value; }
    public DateTime? LastLoginInDateTimeLocal { get => lastLogin.Value; set => lastLogin.Value = value; }
    public bool RetentionChanged { get; private set; }

    public long GetModeTotalSec(string mode) => TimeOf(mode).Value;

    public void SetModeTotalSec(string mode, long value) => TimeOf(mode).Value = value;

    public long IncreaseModeTotalSec(string mode, long seconds) => ComputeModeTotalSec(mode, total => total + seconds);

    public long ComputeModeTotalSec(string mode, Func<long, long> computation) => TimeOf(mode).Compute(computation);

    public Task Init(CancellationToken cancellationToken)
    {
        // Kept for both counts, because CountDay overwrites the stored login. Compared with the
        // new value, today would no longer look new in the second count.
        var before = LastLoginInDateTimeLocal;
        CountDay(before);
        // Both went by the device's clock, as the server's wasn't known.
        time.Measured.ContinueWith(
            _ =>
            {
                CorrectFirstLogIn();
                CountDay(before);
            },
            CancellationToken.None, TaskContinuationOptions.OnlyOnRanToCompletion | TaskContinuationOptions.ExecuteSynchronously,
            TaskScheduler.Default);
        return Task.CompletedTask;
    }

    /// <summary>Whether today is a new day of play. Counted again, it takes the first count's place.</summary>
    void CountDay(DateTime? before)
    {
        var now = time.LocalNow();
        // No earlier login means a new day. An equal or earlier date doesn't, so a clock set back
        // adds nothing.
        bool isNew = before is not { } last || now.Date > last.Date;
        // RetentionChanged starts as false, so the first count can only add. Later only a changed
        // verdict moves the number: 4 days become 5 by the device's clock, and 4 again if the
        // server's clock says it is still the same day.
        if (isNew != RetentionChanged)
            activeDays.Compute(days => isNew ? days + 1 : days - 1);
        (RetentionChanged, LastLoginInDateTimeLocal) = (isNew, now);
    }

    void CorrectFirstLogIn()
    {
        // The flag is stored, so later runs don't add the offset again to a first login that
        // already includes it.
        if (timeSynced.Value)
            return;
        timeSynced.Value = true;
        firstLogIn.Compute(millis => millis + (long)time.LocalDiffDelta.TotalMilliseconds);
    }

    /// <summary>
    /// The mode is part of the stored key, so a renamed mode starts again from 0.
    /// </summary>
    BasicPoolData<long> TimeOf(string mode) => modeTimes.GetOrAdd(mode, name => new(pool, "Session_Total_" + name, 0));
}
