using Tarvik.Analytics;

namespace Tarvik.Ads;

/// <summary>The game has called for a full-screen advert.</summary>
public sealed class ZAdCalledLog(AdType type, string adWhere, string adMediation, int? currentLevel) : ATarvikLog
{
    [ZKey(AsNumber = true)] public AdType type = type;
    public string adWhere = adWhere;
    public string adMediation = adMediation;
    public int? currentLevel = currentLevel;

    public override string Event => "z_sdk_ads_called_data";
}

/// <summary>It couldn't be shown.</summary>
public sealed class ZAdDisplayFailedLog(AdType type, string adWhere, string adMediation, int? currentLevel) : ATarvikLog
{
    [ZKey(AsNumber = true)] public AdType type = type;
    public string adWhere = adWhere;
    public string adMediation = adMediation;
    public int? currentLevel = currentLevel;

    public override string Event => "z_sdk_ads_display_failed_data";
}

/// <summary>The device has too little memory for many loads at once.</summary>
public sealed class MThrottledLog(float ram, int maxAds, int optionAb) : ATarvikLog
{
    /// <summary>Gigabytes.</summary>
    public float ram = ram;

    public int maxAds = maxAds;
    public int optionAb = optionAb;

    public override string Event => "z_sdk_mo_throttled";
}

public sealed class TimeParam : ZParam
{
    public int adTime;
}
