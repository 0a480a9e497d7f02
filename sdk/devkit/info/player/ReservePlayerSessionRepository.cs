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
        firstLogIn = new(pool, "CREATE_DATE", time.CurrentTimeMillis);
        activeDays = new(pool, "Analytic_SDK_Data_Active_Days", 0);
        lastLogin = new(pool, "LATEST_DATE", null);
        timeSynced = new(pool, "TIME_SYNCED", false);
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
        if (!timeSynced.Value)
        {
            time.Measured.ContinueWith(
                _ => CorrectFirstLogIn(), CancellationToken.None,
                TaskContinuationOptions.OnlyOnRanToCompletion | TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        }

        var now = time.LocalNow();
        RetentionChanged = LastLoginInDateTimeLocal is not { } last || now.Date > last.Date;
        LastLoginInDateTimeLocal = now;
        if (RetentionChanged)
            activeDays.Compute(days => days + 1);
        return Task.CompletedTask;
    }

    /// <summary>The first login was stamped by the device's clock, before the server's was known.</summary>
    void CorrectFirstLogIn()
    {
        timeSynced.Value = true;
        firstLogIn.Compute(millis => millis + (long)time.LocalDiffDelta.TotalMilliseconds);
    }

    BasicPoolData<long> TimeOf(string mode) => modeTimes.GetOrAdd(mode, name => new(pool, "Session_Total_" + name, 0));
}
