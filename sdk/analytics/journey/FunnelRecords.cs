/*
 * Defines the shapes, names and parameter of funnel steps and the records that carry them.
 * Building a record has an effect: the AFunnelLog constructor corrects the parameter and has
 * FunnelLogService check and note the step. Build just one record for a step, as a second is
 * refused where steps count once. The subclass settles which rule applies and whether a refused
 * step is still sent.
 */
namespace Tarvik.Analytics;

public enum FunnelShape
{
    /// <summary>Each step once in an installation, in order.</summary>
    OnceOrdered,

    /// <summary>Every step, always. Only for the names that have it already.</summary>
    Repeatable,

    /// <summary>Each step once in a cycle.</summary>
    OncePerCycle,
}

public static class FunnelShapeWire
{
    /// <summary>
    /// Spelled out here, so a member can be renamed without changing the text in the records.
    /// </summary>
    public static string ToWireName(this FunnelShape shape) => shape switch
    {
        FunnelShape.OnceOrdered => "once_ordered",
        FunnelShape.Repeatable => "repeatable",
        FunnelShape.OncePerCycle => "once_per_cycle",
        _ => "unknown",
    };
}

public static class ZFunnelName
{
    public const string Ftue = "ftue";
    public const string BattlePass = "battle_pass";
    public const string DailyQuest = "daily_quest";
    public const string PiggyBank = "piggy_bank";
    public const string LuckyWheel = "lucky_wheel";
    /// <summary>
    /// FunnelRegistry gives unregistered names with this prefix the once-per-cycle shape, so
    /// Event("race") yields "event_race" and needs no registration.
    /// </summary>
    public const string EventPrefix = "event_";

    public static string Event(string eventType) => EventPrefix + eventType;
}

public static class ZFunnelAction
{
    public const string SceneEnter = "scene_enter";
    public const string TutorialStart = "tutorial_start";
    public const string TutorialComplete = "tutorial_complete";
    /// <summary>
    /// FunnelLogService looks for this very text to set a funnel's join day.
    /// </summary>
    public const string Join = "join";
    public const string Milestone = "milestone";
    public const string Claim = "claim";
    public const string Complete = "complete";
}

public class FunnelParam : ZParam
{
    public string action = UNKNOWN;
    public string funnelName = UNKNOWN;

    /// <summary>The step's place in the funnel.</summary>
    public int priority;

    [ZKey(RemoveIfNull = true)] public int? currentLevel;
    /// <summary>
    /// Part of the key under which a per-cycle step is noted: keep it the same through a cycle and
    /// different in the next.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public string? cycleId;
    [ZKey(RemoveIfNull = true)] public int? cycleIndex;
    [ZKey(RemoveIfNull = true)] public long? cycleStartTs;
    [ZKey(RemoveIfNull = true)] public long? cycleEndTs;
    public FieldMap? extraMeta;

    /// <summary>
    /// MergeExtras gets the extra values separately, so their nested entry is removed first.
    /// </summary>
    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);

    public override void CorrectValues()
    {
        action = CheckNonBlank(action, nameof(action));
        funnelName = CheckNonBlank(funnelName, nameof(funnelName));
        currentLevel = CheckNumberNonNegative(currentLevel, nameof(currentLevel));
        priority = CheckNumberNonNegative(priority, nameof(priority));
        cycleIndex = CheckNumberNonNegative(cycleIndex, nameof(cycleIndex));
    }
}

public class OldCodeSupportFunnelParam : FunnelParam;

/// <summary>The player took a step in a funnel. Making the record is what takes the step: it is checked and noted then.</summary>
public abstract class AFunnelLog : ATarvikLog, IPerfPackCarrier
{
    public FunnelParam param;
    /// <summary>
    /// Filled by Check, but left empty when a once-ordered step is refused for want of the one
    /// before it.
    /// </summary>
    public string funnelDay = "";
    public string funnelShape = "";
    /// <summary>
    /// This and the next three stay null when the step was refused.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public long? playSecSinceEnter;
    [ZKey(RemoveIfNull = true)] public long? playSecSincePrevStep;
    [ZKey(RemoveIfNull = true)] public long? levelsSinceEnter;
    [ZKey(RemoveIfNull = true)] public long? levelsSincePrevStep;

    protected AFunnelLog(FunnelParam param)
    {
        // Set before the check, which reads the parameter through this record.
        this.param = param;
        // Must come before the check, as name, action and priority make up the keys under which
        // the step is noted.
        param.CorrectValues();
        Check = FunnelLogService.Instance.Check(this);
        // A refused step is logged as an error but doesn't throw, so the record still exists and
        // IsSendable decides what becomes of it.
        if (!Check.valid)
            Log.Error(Check.error);
    }

    public override string Event => "z_sdk_funnel_data";

    protected DecorInfo Check { get; }

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);

    protected static FunnelParam OldForm(string funnelName, string action, int priority, int? currentLevel, ZParam? param)
    {
        // A FunnelParam is used as it is, and the four values below overwrite those in the
        // caller's object. Any other parameter becomes a map and travels as extraMeta, which is
        // null when there was none.
        var filled = param as FunnelParam ?? new OldCodeSupportFunnelParam { extraMeta = param?.ToDictionary() };
        (filled.funnelName, filled.action, filled.priority, filled.currentLevel) = (funnelName, action, priority, currentLevel);
        return filled;
    }
}

/// <summary>Not sent when its step broke the funnel's rule.</summary>
public class ZFilteredFunnelLog(FunnelParam param) : AFunnelLog(param)
{
    public ZFilteredFunnelLog(string funnelName, string action, int priority, int? currentLevel, ZParam? param)
        : this(OldForm(funnelName, action, priority, currentLevel, param))
    {
    }

    /// <summary>
    /// Uses the result kept from construction; a new check would find the step already noted and
    /// refuse it.
    /// </summary>
    public override bool IsSendable => Check.valid;
}

/// <summary>
/// Check goes by this class, so the step is held to the ordered rule whatever the registry says.
/// </summary>
public sealed class OnceOrderedFunnelLog(FunnelParam param) : ZFilteredFunnelLog(param);

public sealed class OncePerCycleFunnelLog(FunnelParam param) : ZFilteredFunnelLog(param);

/// <summary>
/// Needs no filter, as Check finds each step of this shape valid.
/// </summary>
public sealed class RepeatableFunnelLog(FunnelParam param) : AFunnelLog(param);

/// <summary>Sent in any case.</summary>
public sealed class ZFunnelLog(FunnelParam param) : AFunnelLog(param)
{
    /// <summary>
    /// Sending doesn't depend on the check, but the step is noted all the same and can use up one
    /// that a filtered record would tell later.
    /// </summary>
    public ZFunnelLog(string funnelName, string action, int priority, int? currentLevel, ZParam? param)
        : this(OldForm(funnelName, action, priority, currentLevel, param))
    {
    }
}
