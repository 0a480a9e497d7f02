using System.Runtime.CompilerServices;

namespace Velmora.Base;

/// <summary>Lets an <c>async</c> method return a <see cref="TweenTask"/>. Only the compiler calls it.</summary>
public struct TweenTaskBuilder
{
    TweenTask task;
    IAsyncStateMachine? boxed;

    public readonly TweenTask Task => task;

    public static TweenTaskBuilder Create() => new() { task = new TweenTask() };

    public readonly void Start<TMachine>(ref TMachine stateMachine) where TMachine : IAsyncStateMachine => stateMachine.MoveNext();

    public void SetStateMachine(IAsyncStateMachine stateMachine) => boxed = stateMachine;

    public void AwaitOnCompleted<TAwaiter, TMachine>(ref TAwaiter awaiter, ref TMachine stateMachine)
        where TAwaiter : INotifyCompletion
        where TMachine : IAsyncStateMachine
    {
        if (boxed == null)
        {
            // The heap copy holds a copy of this builder, which must learn of the box too, or every await would box again.
            IAsyncStateMachine onHeap = stateMachine;
            onHeap.SetStateMachine(onHeap);
            boxed = onHeap;
        }
        awaiter.OnCompleted(boxed.MoveNext);
    }

    public void AwaitUnsafeOnCompleted<TAwaiter, TMachine>(ref TAwaiter awaiter, ref TMachine stateMachine)
        where TAwaiter : ICriticalNotifyCompletion
        where TMachine : IAsyncStateMachine =>
        AwaitOnCompleted(ref awaiter, ref stateMachine);

    public readonly void SetResult() => task.Resolve();

    /// <summary>A routine that fails still ends, so that the sequence around it is not left hanging.</summary>
    public readonly void SetException(Exception exception)
    {
        Log.Error("[tweens] a routine threw", exception);
        task.Fault = exception;
        task.Resolve();
    }
}
