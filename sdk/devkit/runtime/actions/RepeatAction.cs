namespace Tarvik.Devkit;

/// <summary>Runs again and again, also after a failure, until cancelled. Two runs never overlap.</summary>
public class RepeatAction(IContinuableAction action, TimeSpan period, TimeSpan delay = default) : EndAction(action), IDisposable
{
    readonly AtomicRef<ExecState> state = new(ExecState.NotStarted);
    long dueMillis = After(delay);

    public RepeatAction(Action callback, TimeSpan period, TimeSpan delay = default) : this(new UnitAction(callback), period, delay)
    {
    }

    public RepeatAction(Action callback, IThreadPool pool, TimeSpan period, TimeSpan delay = default)
        : this(new UnitAction(callback, pool), period, delay)
    {
    }

    /// <summary>From the end of one run to the earliest start of the next.</summary>
    public TimeSpan TimeSpan { get; set; } = period;

    public override ExecState State => state.Value;

    public override bool CanInvoke() => MyTime.CurrentTimeMillis >= Volatile.Read(ref dueMillis) && base.CanInvoke();

    public override void Invoke()
    {
        if (!state.CompareAndSet(ExecState.NotStarted, ExecState.Processing))
            return;
        base.Invoke();
        // A pool that can run it at once mustn't yet: this run isn't over.
        Volatile.Write(ref dueMillis, long.MaxValue);
        state.ComputeIfEqual(ExecState.Processing, ScheduleAgain, out _);
        Volatile.Write(ref dueMillis, After(TimeSpan));
    }

    /// <summary>A run under way finishes, but no other follows.</summary>
    public override bool Cancel()
    {
        state.Value = ExecState.Cancelled;
        return base.Cancel();
    }

    public void Dispose() => Cancel();

    static long After(TimeSpan span) => MyTime.CurrentTimeMillis + (long)span.TotalMilliseconds;

    ExecState ScheduleAgain(ExecState running)
    {
        Schedule();
        return ExecState.NotStarted;
    }
}
