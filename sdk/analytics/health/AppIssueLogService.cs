namespace Tarvik.Analytics;

/// <summary>Watches for errors, frozen frames and lack of memory, and finds out how the last run ended.</summary>
public sealed class AppIssueLogService : MySingleton<AppIssueLogService>;

/// <summary>Keeps ready what is told when the game breaks down.</summary>
public sealed class EmergencySnapshotService : MySingleton<EmergencySnapshotService>;

public sealed class EmergencySendService : MySingleton<EmergencySendService>;
