/*
 * Measures play time on a monotonic clock and gives it out along with the login facts of the
 * session repository. A stretch of play runs from lastPause until OnPostStop sets pausedAt and
 * adds its whole seconds to the stored total; OnPreContinue opens the next one. Init opens the
 * first stretch and restarts the session's own clocks.
 */
namespace Tarvik.Devkit;

/// <summary>This run, and how long and how often the player has played.</summary>
public interface IZPlayerSessionService : IMySingleton
{
    /// <summary>UTC, by the server's clock.</summary>
    DateTime SessionStartTime { get; }

    /// <summary>In the foreground, over all runs.</summary>
    TimeSpan TotalPlayTime { get; }

    long FirstLogInMillis { get; }
    int ActiveDays { get; }
    int SessionId { get; }
    string SessionUid { get; }
    DateTime FirstLogInDateTimeLocal { get; }
    DateTime FirstLoginDateLocal { get; }

    /// <summary>Local days since the first login.</summary>
    int Retention { get; }

    bool RetentionChanged { get; }

    /// <summary>The stretch of play that is running, or that the last stop ended.</summary>
    TimeSpan TimeSinceLastPause { get; }

    /// <summary>Stopped time included.</summary>
    TimeSpan SessionTime { get; }
}

public sealed class PlayerSessionService(IZPlayerSessionRepository sessions, ITimeRepository time)
    : IZPlayerSessionService, ITerminal, IPioneer, IInit
{
    const string TotalTimeMode = "USER_TOTAL_TIME";

    // Analytics reads the play time from a worker while the main thread ends a stretch.
    readonly Lock gate = new();
    TimeSpan sessionStart = MonotonicClock.Elapsed;
    TimeSpan lastPause = MonotonicClock.Elapsed;
    /// <summary>
    /// Null while a stretch is running, otherwise the moment it ended, which freezes
    /// TimeSinceLastPause.
    /// </summary>
    TimeSpan? pausedAt;
    DateTime deviceStart = MyTime.UtcNow;

    /// <summary>
    /// The server's offset is added at each read, so the value shifts when a new offset becomes
    /// known.
    /// </summary>
    public DateTime SessionStartTime => deviceStart + time.LocalDiffDelta;
    public string SessionUid { get; } = Guid.NewGuid().ToString();
    public TimeSpan SessionTime => MonotonicClock.Elapsed - sessionStart;
    public long FirstLogInMillis => sessions.FirstLogInMillis;
    public int ActiveDays => sessions.ActiveDays;
    public int SessionId => sessions.SessionId;
    public bool RetentionChanged => sessions.RetentionChanged;
    public DateTime FirstLogInDateTimeLocal => DateTime.UnixEpoch.AddMilliseconds(FirstLogInMillis).ToLocalTime();
    public DateTime FirstLoginDateLocal => FirstLogInDateTimeLocal.Date;
    /// <summary>
    /// Counts calendar days, not spans of 24 hours: a first login at 23:50 gives 1 at 00:10. A
    /// clock set back before the first login gives 0.
    /// </summary>
    public int Retention => Math.Max(0, (time.LocalNow().Date - FirstLoginDateLocal).Days);

    public TimeSpan TimeSinceLastPause
    {
        get
        {
            lock (gate)
                return (pausedAt ?? MonotonicClock.Elapsed) - lastPause;
        }
    }

    public TimeSpan TotalPlayTime
    {
        get
        {
            // A stopped stretch is already in the stored total, so only a running one is added.
            // TimeSinceLastPause takes the gate again, which Lock allows the thread that holds it.
            lock (gate)
                return TimeSpan.FromSeconds(sessions.GetModeTotalSec(TotalTimeMode)) + (pausedAt is null ? TimeSinceLastPause : default);
        }
    }

    public Task Init(CancellationToken cancellationToken)
    {
        OnPreContinue();
        sessionStart = MonotonicClock.Elapsed;
        deviceStart = MyTime.UtcNow;
        return Task.CompletedTask;
    }

    public void OnPostStop()
    {
        lock (gate)
        {
            // A second stop without a continue between them would add the same stretch again.
            if (pausedAt is not null)
                return;
            // Set before TimeSinceLastPause is read, so that the stored seconds and later reads
            // share one end. The cast drops the fraction: 90.8 seconds add 90.
            pausedAt = MonotonicClock.Elapsed;
            sessions.IncreaseModeTotalSec(TotalTimeMode, (long)TimeSinceLastPause.TotalSeconds);
        }
    }

    public void OnPreContinue()
    {
        lock (gate)
            (pausedAt, lastPause) = (null, MonotonicClock.Elapsed);
    }
}

public static class ZPlayerSessionServiceExtensions
{
    public static DateTime FirstLogInDateTimeUtc(this IZPlayerSessionService session) => session.FirstLogInDateTimeLocal.ToUniversalTime();

    /// <summary>
    /// The date is cut after the conversion, so it can differ from the local one: 01:00 on the 5th
    /// at UTC+7 is still the 4th.
    /// </summary>
    public static DateTime FirstLoginDateUtc(this IZPlayerSessionService session) => session.FirstLogInDateTimeUtc().Date;
}
