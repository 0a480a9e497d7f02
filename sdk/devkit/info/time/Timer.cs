using System.Diagnostics;

namespace Tarvik.Devkit;

/// <summary>Times a piece of work and its steps. It only builds the texts; the caller logs them.</summary>
public sealed class Timer
{
    readonly Stopwatch total = Stopwatch.StartNew();
    readonly Stopwatch task = Stopwatch.StartNew();

    public long TotalMillis => total.ElapsedMilliseconds;
    public TimeSpan TotalTime => total.Elapsed;

    public void Reset() => task.Restart();

    /// <summary>The step's clock stands until <see cref="Reset"/>.</summary>
    public TimeSpan Stop()
    {
        task.Stop();
        return task.Elapsed;
    }

    public long StopMillis() => (long)Stop().TotalMilliseconds;

    /// <summary>Ends one step and begins the next.</summary>
    public TimeSpan StopAndReset()
    {
        var elapsed = task.Elapsed;
        Reset();
        return elapsed;
    }

    public long StopAndResetMillis() => (long)StopAndReset().TotalMilliseconds;

    public string LogAndReset(string taskName) => $"{taskName} took {StopAndResetMillis()}ms";

    public string LogTotal(string taskName) => $"{taskName} took {TotalMillis}ms";
}
