namespace Tarvik.Devkit;

/// <summary>The default pool: each frame it starts every ready action on a worker. First ask for it on the main thread.</summary>
public sealed class GlobalThreadPool : MonoSingleton<GlobalThreadPool>, IThreadPool
{
    static readonly TimeSpan GraceAtQuit = TimeSpan.FromSeconds(2);

    readonly MyConcurrentQueue<IMyAction> queue = new();
    readonly Stack<Worker> resting = new();
    int working;

    /// <summary>Always 1.</summary>
    public int Size
    {
        get => 1;
        set { }
    }

    public void Add(IMyAction action) => queue.Enqueue(action);

    public bool Remove(IMyAction action) => queue.Remove(action);

    protected override void OnTick()
    {
        for (int left = queue.Count; left > 0 && queue.TryDequeue(out var action); left--)
        {
            if (action.CanInvoke())
                Start(action);
            else
                queue.Enqueue(action);
        }
    }

    // Work under way belongs to this run and its data folder, so it gets a moment to finish.
    protected override void OnDestroyed() => SpinWait.SpinUntil(() => Volatile.Read(ref working) == 0, GraceAtQuit);

    void Start(IMyAction action)
    {
        Interlocked.Increment(ref working);
        Worker? worker;
        lock (resting)
            worker = resting.TryPop(out var rested) ? rested : new Worker(this);
        worker.Action = action;
        ThreadPool.UnsafeQueueUserWorkItem(worker, preferLocal: false);
    }

    /// <summary>It is used again and again, so that work which repeats leaves no garbage in play.</summary>
    sealed class Worker(GlobalThreadPool pool) : IThreadPoolWorkItem
    {
        public IMyAction? Action { get; set; }

        public void Execute()
        {
            var action = Action!;
            lock (pool.resting)
                pool.resting.Push(this);
            try
            {
                action.Invoke();
            }
            catch (Exception fault)
            {
                Log.ErrorOnce("[services] an action on a worker failed", fault);
            }
            finally
            {
                Interlocked.Decrement(ref pool.working);
            }
        }
    }
}
