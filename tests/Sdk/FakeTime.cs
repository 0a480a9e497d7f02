namespace SdkTests;

/// <summary>The service layer's clocks and timers, standing still until the test moves them.</summary>
sealed class FakeTime : TimeProvider, IDisposable
{
    readonly List<(long Due, Action Fire)> timers = [];
    long ticks = System.GetElapsedTime(0).Ticks;

    public FakeTime() => MyTime.Source = this;

    /// <summary>Setting it is what a player does in the system's settings: the monotonic clock doesn't notice.</summary>
    public DateTimeOffset Wall { get; set; } = new DateTime(2024, 3, 9, 12, 0, 0, DateTimeKind.Local);

    public override long TimestampFrequency => System.TimestampFrequency;

    public override DateTimeOffset GetUtcNow() => Wall.ToUniversalTime();

    public override long GetTimestamp() => ticks * (TimestampFrequency / TimeSpan.TicksPerSecond);

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        timers.Add((ticks + dueTime.Ticks, () => callback(state)));
        return System.CreateTimer(_ => { }, null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public void Pass(double seconds)
    {
        Wall += TimeSpan.FromSeconds(seconds);
        ticks += TimeSpan.FromSeconds(seconds).Ticks;
        var due = timers.FindAll(timer => timer.Due <= ticks);
        timers.RemoveAll(due.Contains);
        due.ForEach(timer => timer.Fire());
    }

    public void Dispose() => MyTime.Source = System;
}
