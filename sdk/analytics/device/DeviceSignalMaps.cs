/*
 * Pure lookups that turn raw platform codes into the few words, ordinals and buckets used in
 * records. Android and iOS have methods of their own but share the results, so that a "wired" or a
 * thermal 2 means the same from both. Codes outside a table mostly give null, so that an unknown
 * value isn't taken for a real one.
 */
namespace Tarvik.Analytics;

/// <summary>From a platform's codes to the words and numbers that are sent. What it doesn't know gives nothing.</summary>
public static class DeviceSignalMaps
{
    static readonly int[] androidBluetooth = [7, 8, 23, 26, 27];
    static readonly int[] androidWired = [3, 4, 5, 11, 19, 22];

    /// <summary>
    /// Seven codes fold into the four ordinals that ThermalName names.
    /// </summary>
    public static int? ThermalOrdinalFromAndroid(int status) => status switch
    {
        0 => 0,
        1 or 2 => 1,
        3 => 2,
        4 or 5 or 6 => 3,
        _ => null,
    };

    public static int? ThermalOrdinalFromIos(int state) => state is >= 0 and <= 3 ? state : null;

    public static string? ThermalName(int? ordinal) => ordinal switch
    {
        0 => "nominal",
        1 => "fair",
        2 => "serious",
        3 => "critical",
        _ => null,
    };

    public static string? PlugFromAndroid(int plugged) => plugged switch
    {
        0 => "none",
        1 or 8 => "ac",
        2 => "usb",
        4 => "wireless",
        _ => null,
    };

    /// <summary>
    /// 253 gives 25.3. Results outside -40 to 100 degrees, such as 1001 tenths, are taken as no
    /// reading.
    /// </summary>
    public static float? BatteryTempFromAndroid(int tenths) =>
        tenths / 10f is >= -40 and <= 100 and var degrees ? MathF.Round(degrees, 1) : null;

    /// <summary>
    /// A max below 1 is refused before the division. The cast keeps the fraction: 4 of 15 is 0.267,
    /// which goes up to 30.
    /// </summary>
    public static int? VolumeBucket(int current, int max) => current < 0 || max < 1 ? null : VolumeBucket((double)current / max);

    /// <summary>Up to the next ten percent, so that only silence is 0.</summary>
    public static int? VolumeBucket(double fraction) => fraction switch
    {
        double.NaN or < 0 => null,
        0 => 0,
        _ => Math.Min(100, (int)Math.Ceiling(Math.Round(fraction * 10, 6)) * 10),
    };

    /// <summary>
    /// The caller passes the platform's own three constants, so no code is fixed here.
    /// </summary>
    public static string? RingerFromAndroid(int mode, int silent, int vibrate, int normal) =>
        mode == silent ? "silent" : mode == vibrate ? "vibrate" : mode == normal ? "normal" : null;

    public static string? OutputFromAndroid(IReadOnlyCollection<int>? deviceTypes)
    {
        if (deviceTypes is null or { Count: 0 })
            return null;
        // Several devices may be connected at once: Bluetooth wins over wired, and a list with
        // neither counts as the speaker. Only an empty or missing list is unknown.
        return deviceTypes.Any(androidBluetooth.Contains) ? "bluetooth" : deviceTypes.Any(androidWired.Contains) ? "wired" : "speaker";
    }

    public static string? OutputFromIos(string? port) => port switch
    {
        "BluetoothA2DPOutput" or "BluetoothHFP" or "BluetoothLE" => "bluetooth",
        "Headphones" or "LineOut" or "USBAudio" => "wired",
        "Speaker" or "Receiver" => "speaker",
        _ => null,
    };

    /// <summary>The largest number means that the player has set nothing.</summary>
    public static bool? BoldFromAndroid(int weightAdjustment) => weightAdjustment == int.MaxValue ? null : weightAdjustment > 0;

    /// <summary>
    /// Size L is the base of 1. A category that isn't listed gives null, not 1.
    /// </summary>
    public static float? FontScaleFromIos(string? category) => category switch
    {
        "UICTContentSizeCategoryXS" => 0.82f,
        "UICTContentSizeCategoryS" => 0.88f,
        "UICTContentSizeCategoryM" => 0.94f,
        "UICTContentSizeCategoryL" => 1,
        "UICTContentSizeCategoryXL" => 1.12f,
        "UICTContentSizeCategoryXXL" => 1.24f,
        "UICTContentSizeCategoryXXXL" => 1.35f,
        "UICTContentSizeCategoryAccessibilityM" => 1.65f,
        "UICTContentSizeCategoryAccessibilityL" => 1.94f,
        "UICTContentSizeCategoryAccessibilityXL" => 2.35f,
        "UICTContentSizeCategoryAccessibilityXXL" => 2.76f,
        "UICTContentSizeCategoryAccessibilityXXXL" => 3.12f,
        _ => null,
    };

    /// <summary>
    /// Each lower bound belongs to its bucket: exactly 5 * 2^30 bytes is "5_20gb". Negative input,
    /// the mark of a failed read, gives null.
    /// </summary>
    public static string? StorageBucket(long freeBytes) => (freeBytes / (double)(1L << 30)) switch
    {
        < 0 => null,
        < 1 => "lt_1gb",
        < 5 => "1_5gb",
        < 20 => "5_20gb",
        _ => "gt_20gb",
    };
}
