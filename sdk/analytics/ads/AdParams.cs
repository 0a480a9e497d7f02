/*
 * Holds the values that callers hand in about adverts: one parameter class for each step from
 * request to close, and plain carriers for load results, ready adverts and failed shows.
 * AdViewParam has the context that the steps share, and its subclasses add what one step knows.
 * The record constructors call CorrectValues on these parameters, whereas AdLoadResultParam has no
 * such method and is cleaned up by the code that reads it.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>Why an advert is shown. Another text is recorded as it stands.</summary>
public static class ZAdWhen
{
    public const string LevelWin = "level_win";
    public const string LevelFail = "level_fail";
    public const string LevelStart = "level_start";
    public const string Retry = "retry";
    public const string Revive = "revive";
    public const string Booster = "booster";
    public const string Home = "home";
    public const string AppOpen = "app_open";
    public const string Other = "other";
    public const string Unknown = "Unknown";

    /// <summary>
    /// The match is exact and minds upper and lower case: "level_win" is known, "Level_Win" and
    /// null are not.
    /// </summary>
    public static bool IsKnown(string? adWhen) =>
        adWhen is LevelWin or LevelFail or LevelStart or Retry or Revive or Booster or Home or AppOpen or Other or Unknown;
}

/// <summary>Why a planned advert was not shown.</summary>
[JsonConverter(typeof(WireText))]
public enum AdSkipReason
{
    /// <summary>
    /// The numbers are written out and leave out 4 and 11, so a new reason needs its own number and
    /// must not shift the others.
    /// </summary>
    Cooldown = 0,
    LevelInterval = 1,
    LevelGate = 2,
    NewUserGrace = 3,
    PostAdGrace = 5,
    DailyCap = 6,
    SessionCap = 7,
    SegmentRule = 8,
    Disabled = 9,
    Other = 10,
    LevelCap = 12,
}

public class AdViewParam : ALiveOpsParam
{
    [ZKey(AsNumber = true)] public AdType type;
    [ZKey(RemoveIfNull = true)] public string? adWhere;
    [ZKey(RemoveIfNull = true)] public string? adWhen;
    [ZKey(RemoveIfNull = true)] public string? triggerPlayTurnId;
    [ZKey(RemoveIfNull = true)] public string? adMediation;
    [ZKey(RemoveIfNull = true)] public string? adAlgorithm;
    [ZKey(RemoveIfNull = true)] public NetworkType? networkType;
    public FieldMap? extraMeta;

    /// <summary>
    /// The extraMeta entry is removed before its content is merged in, so that the extras don't
    /// also appear nested under that name.
    /// </summary>
    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);
}

public class AdShowParam : AdViewParam
{
    [ZKey(RemoveIfNull = true)] public string? adUnitId;
}

public class AdCloseParam : AdViewParam
{
    [ZKey(RemoveIfNull = true)] public bool? hasClick;
    [ZKey(RemoveIfNull = true)] public bool? adCompleted;
    /// <summary>
    /// When null, AdRequestService.CloseAd fills it with the unit of the view's last stamped
    /// impression.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public string? adUnitId;
}

/// <summary>An impression. Revenue is in US dollars, a floor in dollars for a thousand impressions.</summary>
public class AdParam : AdViewParam
{
    public double adRev;
    [ZKey(RemoveIfNull = true)] public string? adPrecision;
    [ZKey(RemoveIfNull = true)] public string? adCountry;
    [ZKey(RemoveIfNull = true)] public string? adNetwork;
    [ZKey(RemoveIfNull = true)] public int? currentLevel;
    [ZKey(RemoveIfNull = true)] public bool? hasClick;
    [ZKey(RemoveIfNull = true)] public double? timeShow;
    [ZKey(RemoveIfNull = true)] public int? waterfallPosition;
    [ZKey(RemoveIfNull = true)] public string? adUnitId;
    /// <summary>
    /// AdLogService fills this and the seconds below only for formats that stay on screen, from the
    /// last full-screen advert.
    /// </summary>
    [ZKey(RemoveIfNull = true, AsNumber = true)] public AdType? prevFullScreenAdFormat;
    [ZKey(RemoveIfNull = true)] public int? prevFullScreenAdSec;
    [ZKey(RemoveIfNull = true)] public string? adInstanceName;
    [ZKey(RemoveIfNull = true)] public string? adFormatRaw;
    [ZKey(RemoveIfNull = true)] public double? ecpmFloor;
    [ZKey(Ignore = true)] public double? estimatedEcpm;
    [ZKey(RemoveIfNull = true)] public double? tier;
    [ZKey(RemoveIfNull = true)] public double? floor;
    [ZKey(RemoveIfNull = true)] public string? adCandidateId;
    [ZKey(RemoveIfNull = true)] public string? ecpmFloorType;
    [ZKey(RemoveIfNull = true)] public string? ecpmFloorPercentile;

    /// <summary>
    /// Both start as UNKNOWN, so a caller who sets neither still sends a text for them.
    /// </summary>
    public AdParam() => adWhere = adWhen = UNKNOWN;

    public override void CorrectValues()
    {
        base.CorrectValues();
        adWhere = CheckNonBlank(adWhere, nameof(adWhere));
        adWhen = CheckNonBlank(adWhen, nameof(adWhen));
        currentLevel = CheckNumberNonNegative(currentLevel, nameof(currentLevel));
        timeShow = CheckNumberNonNegative(timeShow, nameof(timeShow));
        adRev = CheckNumberNonNegative(adRev, nameof(adRev));
        // Null, 0, negative and NaN values all end as null. That matters later: AdUnitFactsCache
        // fills only nulls, so a tier of 0 gives way to the unit's remembered tier, where a kept 0
        // would block it.
        ecpmFloor = ecpmFloor > 0 ? ecpmFloor : null;
        tier = tier > 0 ? tier : null;
        floor = floor > 0 ? floor : null;
    }
}

/// <summary>
/// Adds nothing to AdParam. The long constructors of ZAdLog and ExtendAdLog create it when they are
/// given no AdParam.
/// </summary>
public class OldCodeSupportAdParam : AdParam;

public class AdLoadResultParam
{
    public AdType adType;
    public bool success;
    public string? adUnitId;
    public double? tier;
    public double? floor;
    public double? ecpmFloor;
    public double? estimatedEcpm;
    public string? networkName;
    public string? adMediation;
    public string? adAlgorithm;
    public string? errorMess;
    public long loadingMs;
    /// <summary>
    /// AdRequestService.LogLoadResult puts a new GUID here when it is null, so that the load and
    /// its first impression can be matched.
    /// </summary>
    public string? adCandidateId;
    public string? ecpmFloorType;
    public string? ecpmFloorPercentile;
    public int? adLoadAttempt;
}

/// <summary>
/// Adds no fields, so it is handled just as its base wherever a load result is taken.
/// </summary>
public class AdMultiFloorParam : AdLoadResultParam;

/// <summary>The advert that was ready when none was shown.</summary>
public sealed class AdReadyInfo
{
    public string? adMediation;
    public string? adNetwork;
    public string? adUnitId;
    public double? estimatedEcpm;
}

public sealed class AdShowFailedInfo
{
    public AdType type;
    public string? errorCode;
    public string? adUnitId;
    public string? networkName;
    public double? ecpmFloor;
    public double? estimatedEcpm;
}
