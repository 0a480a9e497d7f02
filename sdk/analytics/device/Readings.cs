namespace Tarvik.Analytics;

// What a device says about itself. An empty member is one that it doesn't tell.

/// <summary>The volume is in steps of 10.</summary>
public readonly record struct AudioReading(int? VolumePct, string? Ringer, string? Output);

public readonly record struct DisplayReading(float? FontScale, bool? BoldText, bool? ReduceMotion, string? StorageFreeBucket);

public readonly record struct BatteryReading(int? Pct, bool? Charging, string? Plug, float? TempC);

public readonly record struct PushPermissionReading(
    int? AndroidSdk, bool? Granted, bool? Rationale, bool? NotificationsEnabled, int? IosAuthorizationStatus);

/// <summary>How the system says that an earlier process ended.</summary>
public readonly record struct ExitRecord(int Pid, long TimestampMs, int Reason, int Importance);

public readonly record struct IosDiagnostic(string Kind, long TimestampMs);

public enum NetworkReachability
{
    None,
    Carrier,
    Local,
}
