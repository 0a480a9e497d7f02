using System.Runtime.CompilerServices;

namespace Velmora.Base;

/// <summary>
/// The game's own awaitable. It has no scheduler: whatever waits on it runs inside the call that resolves it, on the same
/// stack, so whoever resolves a task must expect any game code to run before the call returns. It cannot fail or be cancelled.
/// </summary>
[AsyncMethodBuilder(typeof(TweenTaskBuilder))]
public sealed class TweenTask : INotifyCompletion
{
    bool done;
    List<Action>? conts;

    public bool IsCompleted => done;

    /// <summary>What ended its routine early. It is logged by then, and the task resolves all the same.</summary>
    public Exception? Fault { get; internal set; }

    public static TweenTask Done() => new() { done = true };

    /// <summary>Resolves when every one of the tasks has; at once when there are none.</summary>
    public static TweenTask All(params IReadOnlyList<TweenTask> tasks)
    {
        int left = tasks.Count;
        if (left == 0)
            return Done();

        var all = new TweenTask();
        Action oneDone = () =>
        {
            if (--left == 0)
                all.Resolve();
        };
        foreach (var task in tasks)
            task.OnCompleted(oneDone);
        return all;
    }

    public TweenTask GetAwaiter() => this;

    public void GetResult()
    {
    }

    /// <summary>Runs the action when the task resolves, or right now if it already has.</summary>
    public void OnCompleted(Action action)
    {
        if (done)
            action();
        else
            (conts ??= []).Add(action);
    }

    /// <summary>As <see cref="OnCompleted"/>; gives back this same task, not a new one.</summary>
    public TweenTask Then(Action action)
    {
        OnCompleted(action);
        return this;
    }

    /// <summary>Completes the task and runs what waits on it, in the order of asking. A second call does nothing.</summary>
    public void Resolve()
    {
        if (done)
            return;
        done = true;
        var waiting = conts;
        conts = null;
        if (waiting == null)
            return;

        foreach (var action in waiting)
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Error("[tweens] a continuation threw", e);
            }
        }
    }
}
