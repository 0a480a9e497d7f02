namespace Tarvik.Devkit;

/// <summary>How far a service's start-up or an action has come.</summary>
public enum ExecState
{
    NotStarted,
    Processing,
    Succeed,
    Failed,
    Cancelled,
}

public static class ExecStateExtensions
{
    public static bool CanStart(this ExecState state) => state is ExecState.NotStarted or ExecState.Failed or ExecState.Cancelled;

    public static bool IsSuccess(this ExecState state) => state is ExecState.Succeed;

    public static bool IsDone(this ExecState state) => state is ExecState.Succeed or ExecState.Failed or ExecState.Cancelled;
}
