using System.Globalization;

namespace Tarvik.Devkit;

/// <summary>The device's wall clock, which its owner can set to anything.</summary>
public static class MyTime
{
    /// <summary>Behind every clock of the service layer, so that a test can move time.</summary>
    internal static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;
    public static long CurrentTimeMillis => Source.GetUtcNow().ToUnixTimeMilliseconds();
    public static long CurrentTimeSec => Source.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>A monotonic stamp, unlike the others.</summary>
    public static long CurrentTimeNano => Source.GetElapsedTime(0).Ticks * TimeSpan.NanosecondsPerTick;

    public static string DateToString(DateTime date) => date.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    public static DateTime StringToDate(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture);

    public static long DateSinceEpoch(long millis) => millis / TimeSpan.MillisecondsPerDay;
}

/// <summary>Time within this run. It never jumps.</summary>
public static class MonotonicClock
{
    static readonly long start = MyTime.Source.GetTimestamp();

    // Without this the start could be taken after the first reading.
    static MonotonicClock()
    {
    }

    public static TimeSpan Elapsed => MyTime.Source.GetElapsedTime(start);
    public static long ElapsedMillis => (long)Elapsed.TotalMilliseconds;
}
