/*
 * Shapes the records of playing time and of a return on another day. ZSessionLog holds a
 * SessionParam, corrected in the constructor and flattened into the log's map. The longer
 * constructor also accepts other parameter types and wraps their fields as extras.
 * SessionLogService completes the record with the mode's total.
 */
namespace Tarvik.Analytics;

public class SessionParam : ZParam
{
    public string gameMode = UNKNOWN;
    public TimeSpan sessionTime;
    [ZKey(RemoveIfNull = true)] public int? currentLevel;

    /// <summary>
    /// Replaces the TimeSpan under the same key with whole seconds, cut and not rounded: 90.9
    /// becomes 90.
    /// </summary>
    public override FieldMap ToDictionary() => base.ToDictionary().Put(nameof(sessionTime), (long)sessionTime.TotalSeconds);

    public override void CorrectValues()
    {
        gameMode = CheckNonBlank(gameMode, nameof(gameMode));
        currentLevel = CheckNumberNonNegative(currentLevel, nameof(currentLevel));
        sessionTime = CheckTimeSpanNonNegative(sessionTime, nameof(sessionTime));
    }
}

/// <summary>
/// Carries the fields of a parameter that isn't a SessionParam, merged into the map beside the
/// session's own.
/// </summary>
public class OldCodeSupportSessionParam : SessionParam
{
    [ZKey(RemoveIfNull = true)] public FieldMap? extraMeta;

    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);
}

/// <summary>Time that was played since the last such record.</summary>
public sealed class ZSessionLog : ATarvikLog
{
    public SessionParam param;
    /// <summary>
    /// Stays 0 until SessionLogService.Decor sets it; the constructors don't.
    /// </summary>
    public long modeTotalTime;
    [ZKey(RemoveIfNull = true)] public float? avgFps;
    [ZKey(RemoveIfNull = true)] public int? frameDropCount;
    [ZKey(RemoveIfNull = true)] public int? memoryWarningCount;
    [ZKey(RemoveIfNull = true)] public bool? apsRefreshDisabled;
    [ZKey(RemoveIfNull = true)] public int? apsRefreshMaxMs;

    public ZSessionLog(SessionParam param)
    {
        param.CorrectValues();
        this.param = param;
    }

    /// <summary>
    /// A SessionParam is used as it is, so Filled overwrites the mode, time and level in the
    /// caller's object. Another parameter becomes extras by its map, and null gives no extras.
    /// </summary>
    public ZSessionLog(string gameMode, TimeSpan sessionTime, int? currentLevel, ZParam? logParams) : this(Filled(
        logParams as SessionParam ?? new OldCodeSupportSessionParam { extraMeta = logParams?.ToDictionary() },
        gameMode, sessionTime, currentLevel))
    {
    }

    public override string Event => "z_sdk_session_data";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);

    static SessionParam Filled(SessionParam param, string gameMode, TimeSpan sessionTime, int? currentLevel)
    {
        (param.gameMode, param.sessionTime, param.currentLevel) = (gameMode, sessionTime, currentLevel);
        return param;
    }
}

/// <summary>The player is here on another day than the last time.</summary>
public sealed class ZRetentionLog(DateTime localDate) : ATarvikLog
{
    public string localDate = MyTime.DateToString(localDate);

    public override string Event => "z_sdk_retention_data";
}
