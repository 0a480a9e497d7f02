/*
 * Defines the known label keys, the results of label checks and the records that carry one label
 * each. The four log types differ only in their event name; ALabelLog corrects the parameter on
 * construction and flattens it into the record's fields in ToDictionary.
 */
namespace Tarvik.Analytics;

public static class ZUserLabelKey
{
    public const string ELO = "elo";
}

public static class ZAdViewLabelKey
{
    public const string LOAD_ERROR = "load_error";
    public const string SHOW_ERROR = "show_error";
}

public static class ZLevelLabelKey
{
    public const string MOVES_LIMIT = "moves_limit";
    public const string TIME_LIMIT_SEC = "time_limit_sec";
}

public enum LabelCheck
{
    Ok,
    BlankKey,
    ReservedKey,
    ValueTooLong,
    TooManyUserKeys,
}

public enum LabelEntityKind
{
    Level,
}

public enum EntityLabelSet
{
    Ok,
    BlankKey,
    BundleTooBig,
}

public class LabelParam : ZParam
{
    public string labelKey = UNKNOWN;

    /// <summary>Null takes the label away.</summary>
    public object? labelValue;

    [ZKey(RemoveIfNull = true)] public int? currentLevel;

    public override void CorrectValues()
    {
        labelKey = CheckNonBlank(labelKey, nameof(labelKey));
        currentLevel = CheckNumberNonNegative(currentLevel, nameof(currentLevel));
    }
}

/// <summary>A key and a value hung on something that the platform knows already.</summary>
public abstract class ALabelLog : ATarvikLog
{
    public LabelParam param;
    /// <summary>
    /// LabelAdView fills this in; the other label records leave it null, and so without the field.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public string? adViewId;

    protected ALabelLog(LabelParam param)
    {
        // This corrects the caller's own object, not a copy, so a LabelParam should not be shared
        // between records.
        param.CorrectValues();
        this.param = param;
    }

    /// <summary>
    /// The value is put in by name after the flattening, and is passed on even when null, because a
    /// null is what takes a label away.
    /// </summary>
    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param).Put(nameof(param.labelValue), param.labelValue);
}

public sealed class ZUserLabelLog(LabelParam param) : ALabelLog(param)
{
    public override string Event => "z_sdk_user_label";
}

public sealed class ZSessionLabelLog(LabelParam param) : ALabelLog(param)
{
    public override string Event => "z_sdk_session_label";
}

public sealed class ZTurnLabelLog(LabelParam param) : ALabelLog(param)
{
    public override string Event => "z_sdk_turn_label";
}

public sealed class ZAdViewLabelLog(LabelParam param) : ALabelLog(param)
{
    public override string Event => "z_sdk_ad_view_label";
}
