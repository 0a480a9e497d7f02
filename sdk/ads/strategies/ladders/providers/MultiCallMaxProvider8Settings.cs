namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider8Settings
{
    const float _MIN_NETWORK_CHECK_SECONDS = 0.5f;

    public float networkCheckIntervalSeconds = 2;
    public MultiCallMaxProvider8FormatSettings? interstitial = new();
    public MultiCallMaxProvider8FormatSettings? rewarded = new();

    public float NetworkCheckInterval => Math.Max(_MIN_NETWORK_CHECK_SECONDS, networkCheckIntervalSeconds);

    /// <summary>What is missing keeps its default; a text that can't be read gives the defaults.</summary>
    public static MultiCallMaxProvider8Settings Parse(string? json)
    {
        if (string.IsNullOrWhiteSpace(json))
            return new();
        try
        {
            return json.JsonToObj<MultiCallMaxProvider8Settings>() ?? new();
        }
        catch (Exception fault)
        {
            Log.Warn($"[ads] the eighth ladder's settings can't be read, so its defaults hold: {fault.Message}");
            return new();
        }
    }

    public MultiCallMaxProvider8FormatSettings For(bool isRewarded) => (isRewarded ? rewarded : interstitial) ?? new();
}

/// <summary>Of one format.</summary>
public sealed class MultiCallMaxProvider8FormatSettings
{
    /// <summary>Between the loads of the units without a floor.</summary>
    public float defaultLoadDelaySeconds = 5;

    /// <summary>Such units that have a delay of their own.</summary>
    public AdUnitLoadDelay?[]? defaultLoadDelayByAdUnit = [];

    /// <summary>How many floors may load or wait at once.</summary>
    public int maxConcurrentFloor = 3;

    /// <summary>So many failures in a row lower a floor; below 1, none do.</summary>
    public int failsToDecreaseMultiplier = 5;

    /// <summary>A floor that has failed so often rests until there is a new base value; below 1 it never does.</summary>
    public int maxFails;

    /// <summary>Units with a limit of their own.</summary>
    public AdUnitFailLimit?[]? maxFailsByAdUnit = [];

    /// <summary>How many adverts may be held at once; below 1, any number.</summary>
    public int maxCached;

    public int MaxConcurrentFloor => Math.Max(1, maxConcurrentFloor);

    /// <param name="order">Of the unit, among those that are loaded one after another.</param>
    public float DefaultLoadDelay(string adUnitId, int order) =>
        defaultLoadDelayByAdUnit?.FirstOrDefault(own => own?.adUnitId == adUnitId) is { } own
            ? Math.Max(0, own.delaySeconds)
            : Math.Max(0, defaultLoadDelaySeconds) * order;

    public int MaxFails(string adUnitId) => maxFailsByAdUnit?.FirstOrDefault(own => own?.adUnitId == adUnitId)?.maxFails ?? maxFails;
}

public sealed class AdUnitLoadDelay
{
    public string? adUnitId;
    public float delaySeconds;
}

public sealed class AdUnitFailLimit
{
    public string? adUnitId;
    public int maxFails;
}
