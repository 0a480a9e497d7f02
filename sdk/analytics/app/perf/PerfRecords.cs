/*
 * Defines the shapes in which frame figures travel. PerfSampleState fills a PerfSummary and
 * PerfWindowState a PerfPack; SurfaceState joins a summary with the screen's name and device state
 * into a SurfaceSegment, which From turns into the record that is sent. A null figure means that
 * there was nothing to measure or to tell, which is not the same as zero.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>
/// WireText writes the members as words, so Offer becomes "offer", and renaming a member changes
/// what is sent.
/// </summary>
[JsonConverter(typeof(WireText))]
public enum PopupKind
{
    Offer,
    Tutorial,
    Other,
}

/// <summary>How smoothly a stretch of frames ran.</summary>
public readonly record struct PerfSummary(float? AvgFps, int? FrameDropCount, int? MemoryWarningCount, int? WorstFrameMs);

/// <summary>The same for the last five seconds.</summary>
public readonly record struct PerfPack(float? FpsAvg5s, int? FrameWorstMs5s, int FrameDropsSinceLast, int MemWarningsSinceLast);

/// <summary>The time between two changes of the screen.</summary>
public readonly record struct SurfaceSegment(string Screen, PerfSummary Perf, int? ThermalMax, bool? LowPower);

/// <summary>How smoothly one screen ran while it was shown.</summary>
public sealed class ZPerfScreenLog : ATarvikLog
{
    public string perfScreen = "";
    [ZKey(RemoveIfNull = true)] public float? fpsAvg;
    [ZKey(RemoveIfNull = true)] public int? frameWorstMs;
    [ZKey(RemoveIfNull = true)] public int? frameDrops;
    [ZKey(RemoveIfNull = true)] public int? memWarnings;
    /// <summary>
    /// Filled only in the first record after the target has changed.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public int? perfTargetFps;
    [ZKey(RemoveIfNull = true)] public int? batteryPct;
    [ZKey(RemoveIfNull = true)] public bool? batteryCharging;
    [ZKey(RemoveIfNull = true)] public string? batteryPlug;
    [ZKey(RemoveIfNull = true)] public float? batteryTempC;
    [ZKey(RemoveIfNull = true)] public string? thermalStateMax;
    [ZKey(RemoveIfNull = true)] public bool? lowPower;

    public override string Event => "z_sdk_perf_screen";

    /// <summary>
    /// The average is rounded to a tenth, so 58.34 becomes 58.3. Without a battery reading its four
    /// fields stay null, and a segment without frames can still carry memory warnings.
    /// </summary>
    public static ZPerfScreenLog From(SurfaceSegment segment, int? changedTargetFps, BatteryReading? battery) => new()
    {
        perfScreen = segment.Screen,
        fpsAvg = segment.Perf.AvgFps is { } fps ? MathF.Round(fps, 1) : null,
        frameWorstMs = segment.Perf.WorstFrameMs,
        frameDrops = segment.Perf.FrameDropCount,
        memWarnings = segment.Perf.MemoryWarningCount,
        perfTargetFps = changedTargetFps,
        batteryPct = battery?.Pct,
        batteryCharging = battery?.Charging,
        batteryPlug = battery?.Plug,
        batteryTempC = battery?.TempC,
        thermalStateMax = DeviceSignalMaps.ThermalName(segment.ThermalMax),
        lowPower = segment.LowPower,
    };
}
