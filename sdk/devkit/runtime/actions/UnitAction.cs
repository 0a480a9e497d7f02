namespace Tarvik.Devkit;

/// <summary>One callback. Without a pool it runs on a worker and must leave the scene alone. Its error is kept, not raised.</summary>
public class UnitAction(Action callback, IThreadPool pool) : StartAction
{
    volatile ExecState state;
    volatile Exception? lastError;

    public UnitAction(Action callback) : this(callback, GlobalThreadPool.Instance)
    {
    }

    public override IThreadPool ThreadPool => pool;
    public override Exception? Exception => lastError;
    public override ExecState State => state;

    public override void Invoke()
    {
        state = ExecState.Processing;
        try
        {
            callback();
            lastError = null;
            state = ExecState.Succeed;
        }
        catch (Exception error)
        {
            lastError = error;
            state = ExecState.Failed;
        }
    }
}
