/*
 * Translates the device's reachability into the network kinds used in records, and supplies the
 * converter that writes enumeration members as snake-case words.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Newtonsoft.Json.Serialization;

namespace Tarvik.Analytics;

[JsonConverter(typeof(WireText))]
public enum NetworkType
{
    None,
    Wifi,
    Cellular,
}

public static class NetworkTypeExtensions
{
    public static NetworkType Current => FromReachability(DeviceSignals.Reachability);

    /// <summary>
    /// Whatever is neither Carrier nor Local counts as None.
    /// </summary>
    public static NetworkType FromReachability(NetworkReachability reachability) => reachability switch
    {
        NetworkReachability.Carrier => NetworkType.Cellular,
        NetworkReachability.Local => NetworkType.Wifi,
        _ => NetworkType.None,
    };
}

/// <summary>Writes an enumeration's members as words: DailyCap becomes "daily_cap".</summary>
public sealed class WireText() : StringEnumConverter(new SnakeCaseNamingStrategy())
{
    /// <summary>
    /// JSON puts the word in quotes, which the trim takes off, so that the bare word wifi is left.
    /// </summary>
    public static string Of(Enum value) => value.ToJson().Trim('"');
}
