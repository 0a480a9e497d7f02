namespace Tarvik.Analytics;

/// <summary>What this device tells of itself.</summary>
public static class DeviceSignals
{
    static DeviceSignals() => App.Stopped += () => Source = new NullDeviceSignalSource();

    /// <summary>For the run.</summary>
    public static IDeviceSignalSource Source { get; set; } = new NullDeviceSignalSource();

    public static Reachability Reachability => Source.Reachability;
}

/// <summary>From a platform's codes to the words and numbers that are sent.</summary>
public static class DeviceSignalMaps
{
    public static string? ThermalName(int? ordinal) => ordinal switch
    {
        0 => "nominal",
        1 => "fair",
        2 => "serious",
        3 => "critical",
        _ => null,
    };
}
