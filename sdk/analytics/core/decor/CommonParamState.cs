/*
 * Holds two maps: one provider for every key, and the plain values of those keys that shall
 * outlive the run. A fixed value is wrapped in a provider, so Values can ask all keys in the same
 * way. Both Set methods end in the provider overload, which alone decides whether a key is
 * allowed. The maps are safe for concurrent use one by one, but a change to both is not one atomic
 * step.
 */
using System.Collections.Concurrent;

namespace Tarvik.Analytics;

public enum CommonParamSet
{
    /// <summary>
    /// Nothing was set: the key or provider was missing, or a null value removed the key.
    /// </summary>
    Ignored,

    /// <summary>The key is one of the user parameters'.</summary>
    CentralKeyRejected,

    /// <summary>Some record has a field of that name.</summary>
    WireKeyRejected,

    Added,
}

/// <summary>The game's own keys, with where each value comes from.</summary>
sealed class CommonParamState
{
    /// <summary>
    /// Compared with case, so "level" is rejected here while "Level" passes on to the next check.
    /// </summary>
    static readonly HashSet<string> centralKeys =
    [
        "accountId", "level", "maxPassedLevel", "installVersion", "advertisingId",
        "activeDays", "sessionId", "sessionUid", "firstLogin", "totalPlayTime", "retentionDay", "installDay", "installDayLocal",
        "adLtv", "interAdCount", "rewardAdCount",
        "platform", "appVersion", "sdkVersion", "isTest", "testSource",
        "deviceOs", "deviceModel", "screenWidth", "screenHeight", "screenDpi", "deviceGpu", "deviceCpu", "language", "idFv", "deviceId",
        "deviceName", "deviceRam", "deviceGpuRam", "deviceCpuCount", "deviceCpuFrequency",
    ];

    readonly ConcurrentDictionary<string, Func<object?>> _providers = new();
    readonly ConcurrentDictionary<string, object> _persisted = new();

    public string[] Keys => [.. _providers.Keys];
    public Dictionary<string, object> Persisted => new(_persisted);

    public CommonParamSet Set(string? key, object? value, bool persist)
    {
        if (value is null)
        {
            // A null value removes the key, whereas a null provider leaves it as it was.
            Remove(key);
            return CommonParamSet.Ignored;
        }
        var result = Set(key, () => value);
        // Must follow the call above, which clears the persisted entry.
        if (result == CommonParamSet.Added && persist)
            _persisted[key!] = value;
        return result;
    }

    public CommonParamSet Set(string? key, Func<object?>? provider)
    {
        if (provider is null || string.IsNullOrEmpty(key))
            return CommonParamSet.Ignored;
        if (centralKeys.Contains(key))
            return CommonParamSet.CentralKeyRejected;
        if (ZWireReservedKeys.IsReserved(key))
            return CommonParamSet.WireKeyRejected;
        _providers[key] = provider;
        // The newest call decides: after Set("guild", "red", true), a Set("guild", "blue", false)
        // gives blue for this run and nothing for the next.
        _persisted.TryRemove(key, out _);
        return CommonParamSet.Added;
    }

    public void Remove(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return;
        _providers.TryRemove(key, out _);
        _persisted.TryRemove(key, out _);
    }

    public bool Has(string? key) => !string.IsNullOrEmpty(key) && _providers.ContainsKey(key);

    /// <summary>A provider that fails or has nothing costs only its own key.</summary>
    public FieldMap Values()
    {
        var values = new FieldMap();
        foreach (var (key, provider) in _providers)
        {
            try
            {
                // Runs on the caller's thread at each call. A null answer leaves the key out this
                // time, but the provider stays.
                values.PutIfNotNull(key, provider());
            }
            catch (Exception)
            {
                // It may know an answer next time.
            }
        }
        return values;
    }
}
