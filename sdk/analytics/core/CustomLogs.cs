/*
 * Builds the records for named events and for player properties. ZEventLog takes a ready
 * EventParam, or fills one from loose arguments, has it correct its values and keeps it;
 * ToDictionary then flattens that parameter object into the record's own pairs. ZPropertyLog
 * stands apart and holds its values directly.
 */
namespace Tarvik.Analytics;

public class EventParam : ALiveOpsParam
{
    /// <summary>
    /// Name, place and time start as UNKNOWN, so a caller may leave out what it can't tell.
    /// </summary>
    public string eventName = UNKNOWN;
    public string eventWhere = UNKNOWN;
    public string eventWhen = UNKNOWN;
    [ZKey(RemoveIfNull = true)] public int? currentLevel;
    [ZKey(RemoveIfNull = true)] public FieldMap? param;

    public override void CorrectValues()
    {
        base.CorrectValues();
        eventName = CheckNonBlank(eventName, nameof(eventName));
        eventWhere = CheckNonBlank(eventWhere, nameof(eventWhere));
        eventWhen = CheckNonBlank(eventWhen, nameof(eventWhen));
        currentLevel = CheckNumberNonNegative(currentLevel, nameof(currentLevel));
    }

    public override FieldMap ToDictionary()
    {
        // The free parameters don't go as a nested map but as one JSON text: a param with coins 5
        // is written as {"coins":5} under paramsStr.
        var pairs = base.ToDictionary().RemoveKey(nameof(param));
        return param is null ? pairs : pairs.PutIfAbsent("paramsStr", param.ToJson());
    }
}

/// <summary>For callers whose parameter object is of another type: its keys go along as extras.</summary>
public class OldCodeSupportEventParam : EventParam
{
    [ZKey(RemoveIfNull = true)] public FieldMap? extraMeta;

    /// <summary>
    /// The nested map is removed and its keys are merged in last. MergeExtras adds only keys that
    /// are absent and values that aren't null, so an extra called eventName can't replace the
    /// field.
    /// </summary>
    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);
}

/// <summary>A named event with free parameters, for what no other record tells.</summary>
public sealed class ZEventLog : ATarvikLog
{
    public EventParam? param;

    public ZEventLog()
    {
    }

    public ZEventLog(EventParam param)
    {
        // Corrects the caller's own object, not a copy, before the record keeps it.
        param.CorrectValues();
        this.param = param;
    }

    /// <summary>
    /// An EventParam is used itself, and its name, parameters and level are overwritten, even with
    /// null. An object of another type becomes extras of a new one, and a null gives no extras. The
    /// other constructor then corrects the result.
    /// </summary>
    public ZEventLog(string eventName, FieldMap? parameters, int? currentLevel, ZParam? logParam) : this(
        Filled(
            logParam as EventParam ?? new OldCodeSupportEventParam { extraMeta = logParam?.ToDictionary() },
            eventName, parameters, currentLevel))
    {
    }

    public override string Event => "z_sdk_event_data";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);

    static EventParam Filled(EventParam param, string eventName, FieldMap? parameters, int? currentLevel)
    {
        (param.eventName, param.param, param.currentLevel) = (eventName, parameters, currentLevel);
        return param;
    }
}

/// <summary>One property of the player.</summary>
public sealed class ZPropertyLog : ATarvikLog
{
    public string? pName;
    public string? pValue;
    public int priority;
    [ZKey(RemoveIfNull = true)] public int? currentLevel;

    public ZPropertyLog()
    {
    }

    public ZPropertyLog(string name, string value, int priority, int? currentLevel)
    {
        (pName, pValue, this.priority, this.currentLevel) = (name, value, Math.Max(0, priority), currentLevel);
        if (priority < 0)
            ZParam.LogNegative(nameof(ZPropertyLog), nameof(priority), priority);
    }

    public override string Event => "z_sdk_property_data";
}
