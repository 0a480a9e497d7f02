namespace Velmora.Base;

public static class Await
{
    /// <summary>Resolves with the first of the tasks. Empty slots are skipped; with no task at all it never resolves.</summary>
    public static TweenTask Race(params IReadOnlyList<TweenTask?> tasks)
    {
        var first = new TweenTask();
        foreach (var task in tasks)
            task?.OnCompleted(first.Resolve);
        return first;
    }

    public static TweenTask Done() => TweenTask.Done();
}
