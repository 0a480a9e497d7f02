using Tarvik.Services;
using Tarvik.Services.Network;

namespace Tarvik.Ads;

// The three messages of one show share its id.

/// <summary>Which full-screen advert it is, and where in the game.</summary>
public abstract class FullScreenAdMessage(
    string adId, string adType, string adWhere, string adNetwork, string adMediation, string adUnitId) : CSMessageWaitLoginSuccess
{
    public string adId = adId;
    public string adType = adType;
    public string adWhere = adWhere;
    public string adNetwork = adNetwork;
    public string adMediation = adMediation;
    public string adUnitId = adUnitId;
}

/// <summary>A full-screen advert starts.</summary>
[ZAMessage("cs_ad_start")]
public sealed class CSAdStart(string adId, string adType, string adWhere, string adNetwork, string adMediation, string adUnitId)
    : FullScreenAdMessage(adId, adType, adWhere, adNetwork, adMediation, adUnitId);

/// <summary>An impression was paid.</summary>
[ZAMessage("cs_ad_info")]
public sealed class CSAdInfo(
    string adId, string adPlacement, string adType, string adNetwork, string adMediation, int adTime, double adLtv)
    : CSMessageWaitLoginSuccess
{
    public string adId = adId;
    public string adPlacement = adPlacement;
    public string adType = adType;
    public string adNetwork = adNetwork;
    public string adMediation = adMediation;

    /// <summary>Seconds since the show began.</summary>
    public int adTime = adTime;

    /// <summary>US dollars.</summary>
    public double adLtv = adLtv;
}

/// <summary>A full-screen advert is over.</summary>
[ZAMessage("cs_ad_finish")]
public sealed class CSAdFinish(
    string adId, string adType, string adWhere, string adNetwork, string adMediation, string adUnitId, double adRev, int adTime)
    : FullScreenAdMessage(adId, adType, adWhere, adNetwork, adMediation, adUnitId)
{
    /// <summary>US dollars.</summary>
    public double adRev = adRev;

    /// <inheritdoc cref="CSAdInfo.adTime"/>
    public int adTime = adTime;
}

/// <summary>What became of the loads of each unit in a while.</summary>
[ZAMessage("cs_ad_request_log")]
public sealed class CSAdRequestLog(List<AdRequestLogItem> logs, long timeStartLog, long timeEndLog) : CSMessageWaitLoginSuccess
{
    public List<AdRequestLogItem> logs = logs;

    // Unix milliseconds.
    public long timeStartLog = timeStartLog;
    public long timeEndLog = timeEndLog;
}
