/*
 * Defines the records that are sent about adverts, each with its own event name. The request,
 * show, close and impression records keep a reference to their parameter object, correct its
 * values on construction and flatten its fields into their own map in ToDictionary. The load
 * record copies its values instead, and the attempt, skipped and load summary records are filled
 * by the code that creates them. Ids and indexes are not worked out here: AdRequestService and
 * AdLogService set them from the caches.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

public abstract class AAdLog : ATarvikLog, IPerfPackCarrier
{
    /// <summary>The same from an advert's request to its close.</summary>
    [ZKey(RemoveIfNull = true)] public string? adViewId;
}

public sealed class ZAdRequestLog : AAdLog
{
    public AdViewParam param;
    [ZKey(RemoveIfNull = true)] public int? sessionAdRequestIndex;

    /// <summary>
    /// Corrects the caller's own object and keeps it, not a copy, so a later change to param shows
    /// up in ToDictionary. A null param throws here, which is why RequestAd returns before this
    /// point.
    /// </summary>
    public ZAdRequestLog(AdViewParam param)
    {
        param.CorrectValues();
        this.param = param;
    }

    public override string Event => "z_sdk_ad_request_data";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);
}

public sealed class ZAdShowLog : AAdLog
{
    public AdShowParam param;
    [ZKey(RemoveIfNull = true)] public int? requestToShowMs;

    public ZAdShowLog(AdShowParam param)
    {
        param.CorrectValues();
        this.param = param;
    }

    public override string Event => "z_sdk_ad_show_data";

    /// <summary>
    /// The map is built when this is called, not in the constructor, so fields set after
    /// construction are included.
    /// </summary>
    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);
}

public sealed class ZAdCloseLog : AAdLog
{
    public AdCloseParam param;
    /// <summary>
    /// Comes from AdViewCache.MarkClosed; null is left out of the record.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public int? shownDurationSec;

    public ZAdCloseLog(AdCloseParam param)
    {
        param.CorrectValues();
        this.param = param;
    }

    public override string Event => "z_sdk_ad_close_data";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);
}

/// <summary>An advert was seen.</summary>
public class ZAdLog : AAdLog
{
    public int typeCount;
    /// <summary>
    /// AdLogService goes on filling this object after construction, and ToDictionary then reads the
    /// completed values.
    /// </summary>
    public AdParam param;
    public double? adLtv;
    [ZKey(RemoveIfNull = true)] public int? fillLatencyMs;
    /// <summary>
    /// A plain impression stands for one.
    /// </summary>
    public int impressionCount = 1;
    [ZKey(RemoveIfNull = true)] public int? sessionAdImpressionIndex;

    /// <summary>
    /// CorrectValues runs before AdLogService sees the record, so what the decorator adds later
    /// doesn't pass through this correction.
    /// </summary>
    public ZAdLog(AdParam param)
    {
        param.CorrectValues();
        this.param = param;
    }

    /// <summary>
    /// Takes the values one by one and builds the AdParam from them. An AdParam given as param is
    /// written to and used itself; another ZParam is turned into a map and carried as extraMeta,
    /// and null leaves the extras null. Filled runs as an argument of this(...), so the values are
    /// in place before the other constructor corrects them.
    /// </summary>
    public ZAdLog(
        AdType type, string adWhere, string adPrecision, string adCountry, double adRev, string adNetwork, string adMediation,
        int? currentLevel, ZParam? param) : this(Filled(
            param as AdParam ?? new OldCodeSupportAdParam { extraMeta = param?.ToDictionary() },
            type, adWhere, adPrecision, adCountry, adRev, adNetwork, adMediation, currentLevel))
    {
    }

    public override string Event => "z_sdk_ads_data";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);

    /// <summary>
    /// Overwrites these eight fields, even with null, and returns the same object. Other fields,
    /// such as adWhen, keep what the caller or the AdParam constructor put there.
    /// </summary>
    protected static AdParam Filled(
        AdParam param, AdType type, string adWhere, string adPrecision, string adCountry, double adRev, string adNetwork,
        string adMediation,
        int? currentLevel)
    {
        (param.type, param.adWhere, param.adPrecision, param.adCountry) = (type, adWhere, adPrecision, adCountry);
        (param.adRev, param.adNetwork, param.adMediation, param.currentLevel) = (adRev, adNetwork, adMediation, currentLevel);
        return param;
    }
}

public class ExtendAdLog : ZAdLog
{
    public ExtendAdLog(AdParam param) : base(param)
    {
    }

    public ExtendAdLog(
        AdType type, string adWhere, string adPrecision, string adCountry, double adRev, string adNetwork, string adMediation,
        double timeShow, bool hasClick, int? currentLevel, ZParam? param) : base(Shown(
            Filled(
                param as AdParam ?? new OldCodeSupportAdParam(),
                type, adWhere, adPrecision, adCountry, adRev, adNetwork, adMediation, currentLevel),
            timeShow, hasClick))
    {
    }

    /// <summary>
    /// Static, because it runs as an argument of base(...), before the instance exists. A negative
    /// timeShow set here still goes through CorrectValues afterwards.
    /// </summary>
    static AdParam Shown(AdParam param, double timeShow, bool hasClick)
    {
        (param.timeShow, param.hasClick) = (timeShow, hasClick);
        return param;
    }
}

/// <summary>Many impressions of a banner in one.</summary>
public class ZAggregatedAdLog(AdParam param) : ZAdLog(param)
{
    /// <summary>
    /// Makes AdLogService stop after the player's count and revenue, so that this record gets no
    /// session index, view id or unit facts and uses up no impression number.
    /// </summary>
    public override bool IsSpanRecord => true;
}

public sealed class ZAdLoadLog : AAdLog
{
    [ZKey(AsNumber = true)] public AdType adType;
    [ZKey(RemoveIfNull = true)] public string? adMediation;
    [ZKey(RemoveIfNull = true)] public string? adUnitId;
    public bool success;
    public long timeLoadingMs;
    [ZKey(RemoveIfNull = true)] public double? tier;
    [ZKey(RemoveIfNull = true)] public double? floor;
    [ZKey(RemoveIfNull = true)] public double? ecpmFloor;
    [ZKey(RemoveIfNull = true)] public double? estimatedEcpm;
    [ZKey(RemoveIfNull = true)] public string? adNetwork;
    [ZKey(RemoveIfNull = true)] public string? adAlgorithm;
    [ZKey(RemoveIfNull = true)] public int? sessionAdLoadIndex;
    /// <summary>
    /// Null for a failed load. After success, failure, success the pairs of load and success index
    /// are 1/1, 2/null and 3/2.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public int? sessionAdLoadSuccessIndex;
    [ZKey(RemoveIfNull = true)] public string? errorMess;
    [ZKey(RemoveIfNull = true)] public string? adCandidateId;
    [ZKey(RemoveIfNull = true)] public string? ecpmFloorType;
    [ZKey(RemoveIfNull = true)] public string? ecpmFloorPercentile;
    [ZKey(RemoveIfNull = true)] public int? adLoadAttempt;
    /// <summary>
    /// Counts impressions of this record's own format, whereas the two eCPM values below are kept
    /// for the session across formats.
    /// </summary>
    public int sessionAdShownBefore;
    [ZKey(RemoveIfNull = true)] public double? firstAdEcpm;
    [ZKey(RemoveIfNull = true)] public double? previousAdEcpm;

    /// <summary>
    /// Copies the values, so later changes to result don't reach the record. A null result leaves
    /// every field at its default, which reads as a failed load of 0 ms.
    /// </summary>
    public ZAdLoadLog(AdLoadResultParam? result)
    {
        if (result is null)
            return;
        (adType, adMediation, adUnitId, adAlgorithm) = (result.adType, result.adMediation, result.adUnitId, result.adAlgorithm);
        (success, timeLoadingMs, adNetwork, errorMess) = (result.success, result.loadingMs, result.networkName, result.errorMess);
        (tier, floor) = (Positive(result.tier), Positive(result.floor));
        (ecpmFloor, estimatedEcpm) = (Positive(result.ecpmFloor), Positive(result.estimatedEcpm));
        adCandidateId = result.adCandidateId.NullIfBlank();
        ecpmFloorType = result.ecpmFloorType.NullIfBlank();
        ecpmFloorPercentile = result.ecpmFloorPercentile.NullIfBlank();
        // Attempts count from 1, so 0 and negative numbers are dropped; null fails the comparison
        // and stays null.
        adLoadAttempt = result.adLoadAttempt >= 1 ? result.adLoadAttempt : null;
    }

    public override string Event => "z_sdk_ad_load";

    /// <summary>
    /// Also turns NaN into null, as it fails each comparison.
    /// </summary>
    static double? Positive(double? value) => value > 0 ? value : null;
}

public sealed class ZAdShowAttemptLog : ATarvikLog, IPerfPackCarrier
{
    [ZKey(AsNumber = true)] public AdType type;
    [ZKey(RemoveIfNull = true)] public string? adWhere;
    [ZKey(RemoveIfNull = true)] public string? adWhen;
    [ZKey(RemoveIfNull = true)] public string? triggerPlayTurnId;
    [ZKey(RemoveIfNull = true)] public string? adMediation;
    public bool adAvailable;
    /// <summary>
    /// Set only when an advert was available, so an attempt without one is tied to no view.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public string? adViewId;

    public override string Event => "z_sdk_ad_show_attempt";
}

public sealed class ZAdShowSkippedLog : ATarvikLog, IPerfPackCarrier
{
    [ZKey(AsNumber = true)] public AdType type;
    public string? adWhere;
    [ZKey(RemoveIfNull = true)] public string? adWhen;
    [ZKey(RemoveIfNull = true)] public string? triggerPlayTurnId;
    public AdSkipReason skipReason;
    /// <summary>
    /// Has three states: AdRequestService.ShowSkipped fills in the view id, network, unit and eCPM
    /// only for true, and treats null like false.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public bool? adAvailable;
    [ZKey(RemoveIfNull = true)] public string? adViewId;
    [ZKey(RemoveIfNull = true)] public string? adMediation;
    [ZKey(RemoveIfNull = true)] public string? adNetwork;
    [ZKey(RemoveIfNull = true)] public string? adUnitId;
    [ZKey(RemoveIfNull = true)] public double? estimatedEcpm;

    public override string Event => "z_sdk_ad_show_skipped";
}

/// <summary>Many loads in one, by advert unit.</summary>
public sealed class ZAdLoadStatsLog : ATarvikLog
{
    [ZKey(AsNumber = true)] public AdType adType;
    [ZKey(RemoveIfNull = true)] public string? adMediation;
    [ZKey(RemoveIfNull = true)] public string? adAlgorithm;
    /// <summary>
    /// AdLoadStatsState.TakeAll keeps this at or below its maximum by starting another log with the
    /// same format, mediation and algorithm.
    /// </summary>
    public List<UnitEntry> units = [];

    public override string Event => "z_sdk_ad_load_stats";
    public override bool IsSpanRecord => true;

    /// <summary>
    /// Sits inside a list, so its nulls are dropped through JsonProperty, where the record's own
    /// fields use ZKey.
    /// </summary>
    public sealed class UnitEntry
    {
        public string? u;
        [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public double? tier;
        [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public double? floor;
        public int ok;
        public int fail;
        /// <summary>
        /// A sum, not a mean: ok = 2 and okMs = 3000 mean 1500 ms a load. Check ok for 0 before
        /// dividing.
        /// </summary>
        public long okMs;
        public long failMs;
        [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string? net;
        [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string? err;
        [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public double? ecpm;
        [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string? floorType;
        [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string? floorPct;
    }
}
