namespace Velmora.Shop;

/// <summary>A signal that fires once, and ends the waits that were raced against it.</summary>
public sealed class Gate
{
    List<TweenTask> waiting = [];

    public bool fired { get; private set; }

    public void Fire()
    {
        var woken = waiting;
        (fired, waiting) = (true, []);
        woken.ForEach(task => task.Resolve());
    }

    /// <summary>Ends with the task or with the gate, whichever is first.</summary>
    public TweenTask Race(TweenTask? t)
    {
        if (t == null || t.IsCompleted)
            return TweenTask.Done();
        var first = Wait();
        t.OnCompleted(first.Resolve);
        return first;
    }

    public TweenTask Wait()
    {
        if (fired)
            return TweenTask.Done();
        waiting.Add(new TweenTask());
        return waiting[^1];
    }
}
