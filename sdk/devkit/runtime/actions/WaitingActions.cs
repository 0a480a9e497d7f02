namespace Tarvik.Devkit;

/// <summary>Runs once the delay has passed on the device's wall clock, counted from construction.</summary>
public class DelayAction(IContinuableAction action, TimeSpan delay) : ChainAction(action)
{
    readonly long dueMillis = MyTime.CurrentTimeMillis + (long)delay.TotalMilliseconds;

    public DelayAction(Action callback, TimeSpan delay) : this(new UnitAction(callback), delay)
    {
    }

    public DelayAction(Action callback, IThreadPool pool, TimeSpan delay) : this(new UnitAction(callback, pool), delay)
    {
    }

    public override bool CanInvoke() => dueMillis <= MyTime.CurrentTimeMillis && base.CanInvoke();
}

/// <summary>Runs once every service has had its start-up.</summary>
public class WaitInit(IContinuableAction action) : ChainAction(action)
{
    public WaitInit(Action callback) : this(new UnitAction(callback))
    {
    }

    public override bool CanInvoke() => InitService.AllInitState.IsDone() && base.CanInvoke();
}
