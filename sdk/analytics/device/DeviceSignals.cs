/*
 * Gives the rest of the code one static place to read the device, whichever source is set. Nearly
 * all reads go through Ask, which calls the current source and returns a silent value if it
 * throws. The source can be replaced for a run, and falls back to a new desktop one when the app
 * stops.
 */
namespace Tarvik.Analytics;

/// <summary>What this device tells of itself, by way of its platform's source. A source that fails tells nothing.</summary>
public static class DeviceSignals
{
    /// <summary>
    /// Source's own initializer runs before this body, so there is a source from the first use on.
    /// </summary>
    static DeviceSignals() => App.Stopped += () => Source = new DesktopSignalSource();

    /// <summary>A source raises it when the system asks for memory back. Listeners last for the run's source.</summary>
    public static event Action? LowMemory
    {
        // Listeners attach to the source of this moment and don't move to a later one, so Source
        // must be set before anybody listens.
        add => Source.LowMemory += value;
        remove => Source.LowMemory -= value;
    }

    /// <summary>For the run.</summary>
    public static IDeviceSignalSource Source { get; set; } = new DesktopSignalSource();

    /// <summary>
    /// Static lambdas capture nothing, so the delegate is cached and repeated polling allocates
    /// none.
    /// </summary>
    public static int? ThermalOrdinal => Ask(static source => source.ThermalOrdinal);
    public static bool? LowPowerMode => Ask(static source => source.LowPowerMode);
    public static (string? Plug, float? TempC) Battery => Ask(static source => source.Battery);
    public static AudioReading? Audio => Ask(static source => source.Audio);
    public static DisplayReading? Display => Ask(static source => source.Display);
    public static long? MsSinceProcessStart => Ask(static source => source.MsSinceProcessStart);
    public static int? ProcessId => Ask(static source => source.ProcessId);
    public static bool? SystemLowMemory => Ask(static source => source.SystemLowMemory);
    public static PushPermissionReading? PushPermission => Ask(static source => source.PushPermission);
    public static int? IosAttStatus => Ask(static source => source.IosAttStatus);
    public static IosDiagnostic? LatestIosDiagnostic => Ask(static source => source.LatestIosDiagnostic);
    public static bool DiagnosticsAsync => Ask(static source => source.DiagnosticsAsync);
    /// <summary>
    /// The default of 0 would read as an empty battery, so failure gives -1, which means no
    /// battery.
    /// </summary>
    public static float BatteryLevel => Ask(static source => source.BatteryLevel, -1);
    /// <summary>
    /// "Unknown" is neither charging nor discharging to BatteryLogService, so a failed read there
    /// logs no change.
    /// </summary>
    public static string BatteryStatus => Ask(static source => source.BatteryStatus, "Unknown")!;
    public static NetworkReachability Reachability => Ask(static source => source.Reachability);

    public static IReadOnlyList<ExitRecord>? HistoricalExits(int max) => Ask(source => source.HistoricalExits(max));

    public static bool InstallJavaUncaughtHandler(Action<string, string> onFatal) =>
        Ask(source => source.InstallJavaUncaughtHandler(onFatal));

    public static void RequestPushPermission(Action<SystemResult?> answer) => Source.RequestPushPermission(answer);

    /// <summary>
    /// Without a given silence a failure yields the type's default: null for the nullable readings,
    /// false for a bool, None for the reachability.
    /// </summary>
    static T? Ask<T>(Func<IDeviceSignalSource, T> read, T? silence = default)
    {
        try
        {
            return read(Source);
        }
        catch (Exception)
        {
            return silence;
        }
    }
}
