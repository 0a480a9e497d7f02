/*
 * Holds the action names of timed events, the parameter that describes one step and the record
 * that sends it. ZLiveOpsLog starts with its measures null; LiveOpsSlot.Stamp fills them and
 * ToDictionary flattens the parameter in beside them. The record's constructor corrects nothing,
 * so CorrectValues has to run first, as BuildStep does.
 */
namespace Tarvik.Analytics;

public static class ZLiveOpsAction
{
    public const string Eligible = "eligible";
    public const string Open = "open";
    public const string Join = "join";
    /// <summary>
    /// A step with this action and a stage also raises the slot's highest stage.
    /// </summary>
    public const string Milestone = "milestone";
    public const string Complete = "complete";
    public const string Claim = "claim";
}

public class LiveOpsParam : ALiveOpsParam
{
    public string action = UNKNOWN;
    [ZKey(RemoveIfNull = true)] public int? cycleIndex;
    [ZKey(RemoveIfNull = true)] public long? cycleStartTs;
    [ZKey(RemoveIfNull = true)] public long? cycleEndTs;
    [ZKey(RemoveIfNull = true)] public int? currentLevel;
    [ZKey(RemoveIfNull = true)] public int? liveOpsRank;
    [ZKey(RemoveIfNull = true)] public int? liveOpsGroupSize;
    [ZKey(RemoveIfNull = true)] public long? liveOpsScore;
    [ZKey(RemoveIfNull = true)] public string? liveOpsGroupId;
    public FieldMap? extraMeta;

    /// <summary>
    /// A score of 0 counts as a standing, while an empty group id does not.
    /// </summary>
    public bool HasStandings =>
        liveOpsRank is not null || liveOpsGroupSize is not null || liveOpsScore is not null || !string.IsNullOrEmpty(liveOpsGroupId);

    /// <summary>
    /// The map is taken out as a field of its own before its entries are handed to the merge, so it
    /// is not also sent nested.
    /// </summary>
    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);

    public override void CorrectValues()
    {
        base.CorrectValues();
        action = CheckNonBlank(action, nameof(action));
        cycleIndex = CheckNumberNonNegative(cycleIndex, nameof(cycleIndex));
        currentLevel = CheckNumberNonNegative(currentLevel, nameof(currentLevel));
        // Ranks and sizes begin at 1. Comparing null with 0 is false, so null, 0 and negatives all
        // end as null, and the field is left out.
        liveOpsRank = liveOpsRank > 0 ? liveOpsRank : null;
        liveOpsGroupSize = liveOpsGroupSize > 0 ? liveOpsGroupSize : null;
    }
}

/// <summary>A step in a timed event, with how far the player came since entering it and since the last step.</summary>
public sealed class ZLiveOpsLog : ATarvikLog, IPerfPackCarrier
{
    public LiveOpsParam param;
    [ZKey(RemoveIfNull = true)] public long? liveOpsEnterTs;
    [ZKey(RemoveIfNull = true)] public long? playSecSinceEnter;
    /// <summary>
    /// The distances since the previous step are null at a cycle's first step, and also when the
    /// measured value went back.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public long? playSecSincePrevStep;
    [ZKey(RemoveIfNull = true)] public long? levelPassesSinceEnter;
    [ZKey(RemoveIfNull = true)] public long? levelPassesSincePrevStep;
    [ZKey(RemoveIfNull = true)] public long? levelAttemptsSinceEnter;
    [ZKey(RemoveIfNull = true)] public long? levelAttemptsSincePrevStep;
    /// <summary>
    /// These four stay null until a level has been counted for the event in some cycle; from then
    /// on a 0 means that none were played.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public long? liveOpsLevelPassesSinceEnter;
    [ZKey(RemoveIfNull = true)] public long? liveOpsLevelPassesSincePrevStep;
    [ZKey(RemoveIfNull = true)] public long? liveOpsLevelAttemptsSinceEnter;
    [ZKey(RemoveIfNull = true)] public long? liveOpsLevelAttemptsSincePrevStep;

    public ZLiveOpsLog(LiveOpsParam param) => this.param = param;

    public override string Event => "z_sdk_live_ops_data";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);
}
