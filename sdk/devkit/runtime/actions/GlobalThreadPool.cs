namespace Tarvik.Devkit;

/// <summary>The default pool: each frame it starts every ready action on a worker. First ask for it on the main thread.</summary>
public sealed class GlobalThreadPool : MonoSingleton<GlobalThreadPool>, IThreadPool
{
    static readonly TimeSpan GraceAtQuit = TimeSpan.FromSeconds(2);

    readonly MyConcurrentQueue<IMyAction> queue = new();
    readonly List<Task> started = [];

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
    protected override void OnDestroyed() => Task.WaitAny([Task.WhenAll(started)], GraceAtQuit);

    void Start(IMyAction action)
    {
        started.RemoveAll(task => task.IsCompleted);
        started.Add(Task.Run(action.Invoke));
    }
}
