namespace Tarvik.Ads;

/// <summary>One advert unit as the advert script sees it, or one unit of the second network for each unit of the first that it is paired with.</summary>
public sealed class LuaAdRecord
{
    public const string MEDIATION_MAX = "Max";
    public const string MEDIATION_ADMOB = "Admob";
    public const string TYPE_INTERSTITIAL = "Interstitial";
    public const string TYPE_REWARD = "Reward";

    const string KEY_SEPARATOR = "@";

    public AdType format;
    public string mediation = "";
    public string adUnitId = "";
    public string? linkedAdUnitId;

    // What the bid-floor row says.
    public string? adUnitIdType;
    public double multiplier;
    public string? timeConfig;
    public bool fromBidFloor;

    // Of the load in flight or of the held advert, in US dollars for 1000 impressions.
    public double floor;
    public double eCpm;

    public DateTime? startLoadUtc;
    public string adAlgorithm = "";
    public double loadingTime;
    public int numRetry;
    public string? networkName;
    public string? lastError;
    public LuaAdStatus status;
    public bool isShowing;

    // The request that waits.
    public DateTime waitFromUtc;
    public double delaySeconds;
    public double pendingFloor;
    public long requestSeq;

    public string Key => MakeKey(adUnitId, linkedAdUnitId);
    public DateTime DueUtc => waitFromUtc.AddSeconds(delaySeconds);
    public string adUnitType => format == AdType.Reward ? TYPE_REWARD : TYPE_INTERSTITIAL;
    public bool IsMax => mediation == MEDIATION_MAX;

    /// <summary>US dollars for one impression.</summary>
    public double Revenue => eCpm / 1000;

    public static string MakeKey(string adUnitId, string? linkedAdUnitId) =>
        string.IsNullOrEmpty(linkedAdUnitId) ? adUnitId : adUnitId + KEY_SEPARATOR + linkedAdUnitId;

    public void CopyBidFloorInfo(LuaAdRecord source) =>
        (adUnitIdType, timeConfig, multiplier) = (source.adUnitIdType, source.timeConfig, source.multiplier);

    public void ResetAfterShow()
    {
        (loadingTime, numRetry, floor, eCpm) = (0, 0, 0, 0);
        (networkName, startLoadUtc, lastError) = (null, null, null);
    }
}
