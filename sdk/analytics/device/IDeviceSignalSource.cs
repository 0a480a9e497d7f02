namespace Tarvik.Analytics;

/// <summary>What a platform tells of the device. Any reading may be empty; none may throw.</summary>
public interface IDeviceSignalSource
{
    /// <summary>From 0 (cool) to 3.</summary>
    int? ThermalOrdinal => null;

    bool? LowPowerMode => null;
    (string? Plug, float? TempC) Battery => default;
    AudioReading? Audio => null;
    DisplayReading? Display => null;
    long? MsSinceProcessStart => null;
    int? ProcessId => null;
    bool? SystemLowMemory => null;
    PushPermissionReading? PushPermission => null;
    int? IosAttStatus => null;
    IosDiagnostic? LatestIosDiagnostic => null;

    /// <summary>Whether word of how the last run ended comes only some time after the start.</summary>
    bool DiagnosticsAsync => false;

    /// <summary>A fraction; below 0 where there is no battery.</summary>
    float BatteryLevel => -1;

    string BatteryStatus => "Unknown";
    NetworkReachability Reachability => NetworkReachability.None;

    /// <summary>The system asks for memory back.</summary>
    event Action? LowMemory
    {
        add { }
        remove { }
    }

    IReadOnlyList<ExitRecord>? HistoricalExits(int max) => null;

    /// <summary>For a platform with a runtime of its own beside ours. The callback takes the error's type and its frames.</summary>
    bool InstallJavaUncaughtHandler(Action<string, string> onFatal) => false;

    /// <summary>Asks the player for the push permission. Null: the platform has no such question.</summary>
    void RequestPushPermission(Action<SystemResult?> answer) => answer(null);
}

/// <summary>Tells nothing.</summary>
public sealed class NullDeviceSignalSource : IDeviceSignalSource;
