/*
 * Picks the pool's JSON from one of two remote configs and turns it into a DFPoolConfigData with
 * its numbers forced into usable ranges. ReadJson chooses the source by KEY, and Parse yields null
 * for text that is blank, unreadable or without a valid format.
 */
using Newtonsoft.Json;
using Tarvik.Services.RemoteConfig;
using Tarvik.Services.RemoteConfigCms;
using CmsConfig = Tarvik.Services.RemoteConfigCms.ZConfig;
using GameConfig = Tarvik.Services.RemoteConfig.ZConfig;

namespace Tarvik.Ads;

/// <summary>The gateway's text.</summary>
public sealed class DFPoolRemoteConfig : ITarvikConfig
{
    public string moMulDfPoolConfig = "";
}

/// <summary>The game server's, which comes first.</summary>
public sealed class DFPoolRemoteConfigCms : ITarvikConfigCms
{
    public string moMulDfPoolConfig = "";
}

static class DFPoolConfigReader
{
    public const string KEY = "moMulDfPoolConfig";

    const float DefaultMinutes = 55;

    public static bool IsSettled => AdsConfigGate.IsCmsFirstReady(AdsConfigGate.CmsHasKey(KEY));

    /// <summary>None when no usable value has come.</summary>
    public static DFPoolConfigData? Read() => Parse(ReadJson());

    public static DFPoolConfigData? Parse(string? json)
    {
        if (string.IsNullOrWhiteSpace(json))
            return null;
        try
        {
            if (JsonConvert.DeserializeObject<DFPoolConfigData>(json) is not { HasAnyFormat: true } data)
                return null;
            // A life of 0 or less would expire adverts at once, so it becomes 55 minutes; likewise
            // a cap of 0 becomes 1.
            data.ttlMinutes = data.ttlMinutes > 0 ? data.ttlMinutes : DefaultMinutes;
            data.minBindSeconds = Math.Max(0, data.minBindSeconds);
            data.poolCap = Math.Max(1, data.poolCap);
            data.upgradeMinGain = Math.Max(0, data.upgradeMinGain);
            return data;
        }
        catch (JsonException fault)
        {
            Log.Warn($"[DFPool] the settings can't be read: {fault.Message}");
            return null;
        }
    }

    /// <summary>
    /// The key's presence decides, not its content: a key with blank text gives no settings, and
    /// the gateway's text isn't tried.
    /// </summary>
    static string? ReadJson() => AdsConfigGate.CmsHasKey(KEY)
        ? CmsConfig.Config<DFPoolRemoteConfigCms>().moMulDfPoolConfig
        : GameConfig.Config<DFPoolRemoteConfig>().moMulDfPoolConfig;
}
