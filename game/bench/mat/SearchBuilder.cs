using System.Runtime.CompilerServices;

namespace Velmora.Bench;

/// <summary>Lets an <c>async</c> method return a <see cref="Search{T}"/>. Only the compiler calls it.</summary>
public readonly struct SearchBuilder<T>()
{
    public Search<T> Task { get; } = new();

    public static SearchBuilder<T> Create() => new();

    /// <summary>The method waits for <see cref="Search.GoOn"/>.</summary>
    public void Start<TMachine>(ref TMachine stateMachine) where TMachine : IAsyncStateMachine => Task.Begin(stateMachine);

    public void SetStateMachine(IAsyncStateMachine stateMachine)
    {
    }

    public void AwaitOnCompleted<TAwaiter, TMachine>(ref TAwaiter awaiter, ref TMachine stateMachine)
        where TAwaiter : INotifyCompletion
        where TMachine : IAsyncStateMachine =>
        Task.Await(awaiter);

    public void AwaitUnsafeOnCompleted<TAwaiter, TMachine>(ref TAwaiter awaiter, ref TMachine stateMachine)
        where TAwaiter : ICriticalNotifyCompletion
        where TMachine : IAsyncStateMachine =>
        Task.Await(awaiter);

    public void SetResult(T found) => Task.End(found);

    /// <summary>A search that fails has found nothing, and the one that awaits it goes on.</summary>
    public void SetException(Exception exception)
    {
        Log.Error("[mat] a search failed", exception);
        Task.End(default);
    }
}
