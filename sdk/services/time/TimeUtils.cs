namespace Tarvik.Services;

/// <summary>
/// The trusted clock: a base instant and a stopwatch, so that setting the device's clock doesn't move it.
/// The base is the device's time at the start, and the server's once it has answered. Main thread only.
/// </summary>
public static class TimeUtils
{
    public const int SecondsInHour = 3600;
    public const int SecondsInDay = 86400;

    const long LargestTimestamp = 9_999_999_999;

    public static readonly DateTime EpochTime = DateTime.UnixEpoch;

    static DateTime? _utcNow;
    static TimeSpan stopwatchStart;

    static TimeUtils() => App.Stopped += () => (_utcNow, stopwatchStart, AntiTimeCheatUtils.onTimeServerUpdated) = (null, default, null);

    public static DateTime UTCNow => (_utcNow ?? StartFromDevice()) + (MonotonicClock.Elapsed - stopwatchStart);
    public static DateTime Now => UTCNow.ToLocalTime();

    /// <summary>The start-up hook.</summary>
    public static void Init()
    {
        Log.Info($"ATC: {StartFromDevice()}");
        AntiTimeCheatUtils.onTimeServerUpdated = OnTimeServerUpdated;
        AntiTimeCheatUtils.ListenToUpdateTimeFromServer();
    }

    public static void RestartStopWatch() => stopwatchStart = MonotonicClock.Elapsed;

    /// <summary>The clock steps to this instant, forwards or backwards.</summary>
    public static void OnTimeServerUpdated(DateTime utc)
    {
        _utcNow = DateTime.SpecifyKind(utc, DateTimeKind.Utc);
        RestartStopWatch();
    }

    /// <summary>A date of no stated kind counts as UTC.</summary>
    public static long GetTimestampInSecondsOf(DateTime date) =>
        ((date.Kind == DateTimeKind.Local ? date.ToUniversalTime() : date) - EpochTime).Ticks / TimeSpan.TicksPerSecond;

    public static long GetCurrentTimestampInSecondsUTC() => GetTimestampInSecondsOf(UTCNow);

    /// <summary>The same number as the UTC one: a timestamp has no time zone.</summary>
    public static long GetCurrentTimestampInSecondsLocal() => GetTimestampInSecondsOf(Now);

    /// <summary>A number too large to be seconds is taken for ticks.</summary>
    public static DateTime GetDateTimeFromTimestampUTC(long seconds)
    {
        if (seconds > LargestTimestamp)
        {
            Log.Error("Timestamp is quite larger than 9_999_999_999.");
            seconds /= TimeSpan.TicksPerSecond;
        }
        return EpochTime.AddSeconds(seconds);
    }

    /// <summary>By UTC days.</summary>
    public static bool IsSameDay(long secondsA, long secondsB) =>
        GetDateTimeFromTimestampUTC(secondsA).Date == GetDateTimeFromTimestampUTC(secondsB).Date;

    /// <summary>By UTC days, either way.</summary>
    public static bool IsSameDayAsNow(long seconds, bool isLocalTime = false) =>
        IsSameDay(seconds, isLocalTime ? GetCurrentTimestampInSecondsLocal() : GetCurrentTimestampInSecondsUTC());

    static DateTime StartFromDevice()
    {
        var now = AntiTimeCheatUtils.GetDateTimeUTC();
        OnTimeServerUpdated(now);
        return now;
    }
}
