/*
 * Defines the one log record that all app issues share, with the enums that tell them apart. The
 * kind says which of the nullable fields are filled; those left null are taken out of the log.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

[JsonConverter(typeof(WireText))]
public enum AppIssueKind
{
    Exception,
    Freeze,
    /// <summary>
    /// The kind of the emergency template, built before anything has broken down; Tick reports
    /// Freeze after the long frame has ended.
    /// </summary>
    FreezeLong,
    MemoryCritical,
    PrevExit,
}

[JsonConverter(typeof(WireText))]
public enum MemorySignalSource
{
    EngineLowMemory,
    ActivityManager,
}

[JsonConverter(typeof(WireText))]
public enum PrevEndType
{
    /// <summary>
    /// Follows from the mark alone, and goes before any reason the system gives.
    /// </summary>
    Abnormal,
    /// <summary>
    /// Needs a reason from the system, as the mark of a backgrounded run shows nothing bad.
    /// </summary>
    BackgroundThenKilled,
}

/// <summary>Something went wrong: an error, a frozen picture, too little memory, or the last run's bad end.</summary>
public sealed class ZAppIssueLog : ATarvikLog, IPerfScreenCarrier
{
    public AppIssueKind kind;
    [ZKey(RemoveIfNull = true)] public string? exceptionType;
    [ZKey(RemoveIfNull = true)] public string? exceptionTopFrame;
    [ZKey(RemoveIfNull = true)] public string? exceptionHash;
    [ZKey(RemoveIfNull = true)] public bool? isFatal;
    [ZKey(RemoveIfNull = true)] public int? freezeMs;
    [ZKey(RemoveIfNull = true)] public bool? isLoading;
    /// <summary>
    /// EmergencyRows writes this key as text when the open turn has no matching heartbeat, so a
    /// rename must cover both.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public bool? heartbeatSkipped;

    /// <summary>How many equal ones were held back since the last that was sent.</summary>
    [ZKey(RemoveIfNull = true)] public int? suppressedCount;

    [ZKey(RemoveIfNull = true)] public MemorySignalSource? source;
    [ZKey(RemoveIfNull = true)] public PrevEndType? prevEndType;
    [ZKey(RemoveIfNull = true)] public string? prevExitReason;
    [ZKey(RemoveIfNull = true)] public string? prevSessionUid;
    [ZKey(RemoveIfNull = true)] public string? prevPlayTurnId;
    [ZKey(RemoveIfNull = true)] public long? prevLastAliveAt;
    [ZKey(RemoveIfNull = true)] public bool? prevFreezeLong;
    [ZKey(RemoveIfNull = true)] public string? prevFatalExceptionType;
    [ZKey(RemoveIfNull = true)] public string? prevFatalExceptionTopFrame;
    [ZKey(RemoveIfNull = true)] public string? prevFatalExceptionHash;

    public override string Event => "z_sdk_app_issue";
}
