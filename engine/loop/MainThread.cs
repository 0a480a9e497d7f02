using System.Collections.Concurrent;

namespace Engine;

/// <summary>The thread that runs the game. A .NET task awaited on it comes back to it, at the beginning of a later frame.</summary>
public static class MainThread
{
    static Context? context;
    static SynchronizationContext? before;
    [Lasts(As.SetAtStart)] static int threadId;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == threadId;

    /// <summary>From any thread: runs the action at the beginning of the next frame.</summary>
    public static void Post(Action action) => context?.Post(static state => ((Action)state!)(), action);

    internal static void Claim()
    {
        threadId = Environment.CurrentManagedThreadId;
        before = SynchronizationContext.Current;
        // A context for each run, so that what a worker posts late can't reach the next one.
        context = new Context();
        SynchronizationContext.SetSynchronizationContext(context);
    }

    internal static void Release()
    {
        SynchronizationContext.SetSynchronizationContext(before);
        context = null;
    }

    /// <summary>What is posted meanwhile waits for the next frame.</summary>
    internal static void Drain()
    {
        if (context?.Queue is not { IsEmpty: false } queue)
            return;
        for (int left = queue.Count; left > 0 && queue.TryDequeue(out var work); left--)
        {
            try
            {
                work.Callback(work.State);
            }
            catch (Exception fault)
            {
                Log.Error("[frame] work posted to the main thread threw", fault);
            }
        }
    }

    sealed class Context : SynchronizationContext
    {
        public readonly ConcurrentQueue<(SendOrPostCallback Callback, object? State)> Queue = new();

        public override void Post(SendOrPostCallback callback, object? state) => Queue.Enqueue((callback, state));

        public override void Send(SendOrPostCallback callback, object? state)
        {
            if (!IsCurrent)
                throw new NotSupportedException("A worker never waits for the main thread: the main thread may be waiting for it.");
            callback(state);
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}
