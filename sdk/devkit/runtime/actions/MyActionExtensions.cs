using System.Runtime.ExceptionServices;

namespace Tarvik.Devkit;

public static class MyActionExtensions
{
    public static async Task WaitTillDone(this IMyAction action, CancellationToken token = default)
    {
        while (!action.State.IsDone())
        {
            token.ThrowIfCancellationRequested();
            await Task.Yield();
        }
    }

    /// <summary>Fails with the action's error, or as cancelled when it ended without success and without one.</summary>
    public static async Task WaitTillSuccess(this IMyAction action, CancellationToken token = default)
    {
        await action.WaitTillDone(token);
        if (!action.State.IsSuccess())
            ExceptionDispatchInfo.Throw(action.Exception ?? new OperationCanceledException("The action was cancelled."));
    }
}
