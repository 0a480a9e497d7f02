namespace Tarvik.Analytics;

/// <summary>What this device tells of itself, by way of its platform's source. A source that fails tells nothing.</summary>
public static class DeviceSignals
{
    static DeviceSignals() => App.Stopped += () => Source = new DesktopSignalSource();

    /// <summary>A source raises it when the system asks for memory back. Listeners last for the run's source.</summary>
    public static event Action? LowMemory
    {
        add => Source.LowMemory += value;
        remove => Source.LowMemory -= value;
    }

    /// <summary>For the run.</summary>
    public static IDeviceSignalSource Source { get; set; } = new DesktopSignalSource();

    public static int? ThermalOrdinal => Source.ThermalOrdinal;
    public static bool? LowPowerMode => Source.LowPowerMode;
    public static (string? Plug, float? TempC) Battery => Source.Battery;
    public static AudioReading? Audio => Source.Audio;
    public static DisplayReading? Display => Source.Display;
    public static long? MsSinceProcessStart => Source.MsSinceProcessStart;
    public static int? ProcessId => Source.ProcessId;
    public static bool? SystemLowMemory => Source.SystemLowMemory;
    public static PushPermissionReading? PushPermission => Source.PushPermission;
    public static int? IosAttStatus => Source.IosAttStatus;
    public static IosDiagnostic? LatestIosDiagnostic => Source.LatestIosDiagnostic;
    public static bool DiagnosticsAsync => Source.DiagnosticsAsync;
    public static float BatteryLevel => Source.BatteryLevel;
    public static string BatteryStatus => Source.BatteryStatus;
    public static NetworkReachability Reachability => Source.Reachability;

    public static IReadOnlyList<ExitRecord>? HistoricalExits(int max) => Source.HistoricalExits(max);

    public static bool InstallJavaUncaughtHandler(Action<string, string> onFatal) => Source.InstallJavaUncaughtHandler(onFatal);

    public static void RequestPushPermission(Action<SystemResult?> answer) => Source.RequestPushPermission(answer);
}
