using static Tarvik.Ads.SOAdsMOSetting;

namespace Tarvik.Ads;

/// <summary>A group of placements: its rules, and what was shown so far.</summary>
public sealed class AdsManager
{
    public AdsGroupConfig? adsGroupConfig;
    public AdsGroupValue adsGroupValue = new();
}

public sealed class AdsGroupValue
{
    public string? group;

    /// <summary>By placement.</summary>
    public Dictionary<string, AdsValue> dictionaryAdsValue = [];

    /// <summary>Stored, and always 0: <see cref="GameData4MOInfo"/> has the group's views.</summary>
    public int viewCount;

    /// <inheritdoc cref="viewCount"/>
    public long remainingTime;

    /// <summary>When the group's rules last came.</summary>
    public DateTime timeServer;
}

/// <summary>What one placement has shown.</summary>
public sealed class AdsValue
{
    public int sessionCount, dayCount, levelCount;

    /// <summary>The day that <see cref="dayCount"/> counts, as the player's calendar had it, wherever that was.</summary>
    public DateTime currentDay;

    /// <summary>The level in which it last showed an advert.</summary>
    public int level;

    public DateTime timeClosed;
}
