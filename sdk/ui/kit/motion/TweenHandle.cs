using System.Runtime.CompilerServices;

namespace Tarvik.UI;

/// <summary>
/// One running motion, or several that run as one. It may be asked and cancelled long after its motion has ended, and awaited: the wait is
/// over when the motion is, however it ended.
/// </summary>
public readonly struct TweenHandle : INotifyCompletion
{
    readonly Motion? motion;
    readonly int life;

    internal TweenHandle(Motion motion) => (this.motion, life) = (motion, motion.Life);

    public bool IsActive => motion != null && motion.Life == life && motion.Runs;

    /// <summary>The wait of an "await" is over.</summary>
    public bool IsCompleted => !IsActive;

    /// <summary>Stops it where it is. Its completion is not called.</summary>
    public void Cancel()
    {
        if (IsActive)
            motion!.End(completed: false);
    }

    public TweenHandle GetAwaiter() => this;

    public void GetResult()
    {
    }

    public void OnCompleted(Action continuation)
    {
        if (IsActive)
            motion!.Ended += continuation;
        else
            continuation();
    }

    /// <summary>Makes the others part of this one: they are cancelled with it.</summary>
    internal TweenHandle With(params TweenHandle[] partners)
    {
        if (IsActive)
            motion!.Partners = partners;
        return this;
    }
}

public static class TweenHandleExtensions
{
    /// <summary>Waits for the motion's end. A cancellation stops the motion, and the wait ends as cancelled.</summary>
    public static async Task Until(this TweenHandle handle, CancellationToken cancellation)
    {
        using (cancellation.Register(() => handle.Cancel()))
            await handle;
        cancellation.ThrowIfCancellationRequested();
    }

    public static void CancelAllAndClear(this List<TweenHandle> handles)
    {
        // A cancelled motion's waiters may start and keep new ones.
        TweenHandle[] running = [.. handles];
        handles.Clear();
        foreach (var handle in running)
            handle.Cancel();
    }
}
