namespace Tarvik.Devkit;

/// <summary>Conditions are layered as wrappers round one callback. Nothing runs until the outermost is scheduled.</summary>
public abstract class MyAction : IMyAction
{
    public abstract IThreadPool ThreadPool { get; }
    public abstract Exception? Exception { get; }
    public abstract ExecState State { get; }

    public virtual void Schedule() => ThreadPool.Add(this);

    public virtual bool Cancel() => ThreadPool.Remove(this);

    public abstract void Invoke();

    public abstract bool CanInvoke();
}

public abstract class StartAction : MyAction, IStartAction
{
    public override bool CanInvoke() => true;
}

public abstract class FollowAction(IContinuableAction action) : MyAction, IFollowAction
{
    public override IThreadPool ThreadPool => action.ThreadPool;
    public override Exception? Exception => action.Exception;
    public override ExecState State => action.State;

    public override void Invoke() => action.Invoke();

    public override bool CanInvoke() => action.CanInvoke();
}

public abstract class ChainAction(IContinuableAction action) : FollowAction(action), IChainAction;

public abstract class EndAction(IContinuableAction action) : FollowAction(action), IEndAction;
