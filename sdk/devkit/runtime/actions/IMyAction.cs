namespace Tarvik.Devkit;

/// <summary>A piece of work that waits in a pool until it may run.</summary>
public interface IMyAction
{
    IThreadPool ThreadPool { get; }

    /// <summary>The error of the last run, if it had one.</summary>
    Exception? Exception { get; }

    ExecState State { get; }

    /// <summary>Hands the action to its pool.</summary>
    void Schedule();

    /// <summary>True when the action was waiting and is now withdrawn.</summary>
    bool Cancel();

    /// <summary>Runs it now, on this thread.</summary>
    void Invoke();

    bool CanInvoke();
}

public interface IThreadPool
{
    int Size { get; set; }

    void Add(IMyAction action);

    bool Remove(IMyAction action);
}

/// <summary>An action that another may wrap.</summary>
public interface IContinuableAction : IMyAction;

/// <summary>An action that wraps another.</summary>
public interface IFollowAction : IMyAction;

public interface IStartAction : IContinuableAction;

public interface IChainAction : IContinuableAction, IFollowAction;

/// <summary>Can only be the outermost wrapper.</summary>
public interface IEndAction : IFollowAction;
