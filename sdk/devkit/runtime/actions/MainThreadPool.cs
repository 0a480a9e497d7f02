namespace Tarvik.Devkit;

/// <summary>Runs actions on the main thread: at once where it can, otherwise the first ready one each frame.</summary>
[NoLazy]
public sealed class MainThreadPool : MonoSingleton<MainThreadPool>, IThreadPool, IPostConstruct, IPioneer
{
    readonly MyConcurrentQueue<IMyAction> queue = new();

    public int? MainThreadId { get; private set; }

    /// <summary>Always 1.</summary>
    public int Size
    {
        get => 1;
        set { }
    }

    public bool IsMainThread() => Environment.CurrentManagedThreadId == MainThreadId;

    public void Add(IMyAction action)
    {
        if (IsMainThread() && action.CanInvoke())
            action.Invoke();
        else
            queue.Enqueue(action);
    }

    public bool Remove(IMyAction action) => queue.Remove(action);

    public void OnPostConstruct() => MainThreadId = Environment.CurrentManagedThreadId;

    public void OnPreContinue() => OnPostConstruct();

    protected override void OnTick()
    {
        for (int seen = 0; seen < queue.Count && queue.TryDequeue(out var action); seen++)
        {
            if (action.CanInvoke())
            {
                action.Invoke();
                return;
            }
            queue.Enqueue(action);
        }
    }
}
