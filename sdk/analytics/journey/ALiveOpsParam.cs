/*
 * Gives records one shared set of optional context fields, in two halves: the live-ops event and
 * the game feature. The two stamp methods fill a half from loose values, and CopyContextFrom fills
 * both from another record. None of them overwrites a field that is set, so the first caller wins.
 * CorrectValues checks the two stage numbers.
 */
namespace Tarvik.Analytics;

/// <summary>Carries the timed event and the game feature that a record belongs to.</summary>
public abstract class ALiveOpsParam : ZParam
{
    [ZKey(RemoveIfNull = true)] public string? liveOpsEvent;
    [ZKey(RemoveIfNull = true)] public string? liveOpsCycleId;
    [ZKey(RemoveIfNull = true)] public string? liveOpsRoundId;
    [ZKey(RemoveIfNull = true)] public int? liveOpsStage;
    [ZKey(RemoveIfNull = true)] public string? feature;
    [ZKey(RemoveIfNull = true)] public string? featureInstanceId;
    [ZKey(RemoveIfNull = true)] public int? featureStage;

    /// <summary>
    /// An empty string passes, as there is no letter to fail; "star_chest2" passes, "StarChest"
    /// fails at its first letter.
    /// </summary>
    public static bool IsSnakeCase(string value) => value.All(letter => letter is '_' or >= '0' and <= '9' or >= 'a' and <= 'z');

    public override void CorrectValues()
    {
        liveOpsStage = CheckNumberNonNegative(liveOpsStage, nameof(liveOpsStage));
        featureStage = CheckNumberNonNegative(featureStage, nameof(featureStage));
    }

    /// <summary>Fills only what is unset, as do the two below.</summary>
    public void StampFeature(string? feature, string? instanceId = null, int? stage = null)
    {
        // Without a name the instance and the stage are dropped as well, as they mean nothing
        // without their feature.
        if (string.IsNullOrEmpty(feature))
            return;
        this.feature ??= feature;
        featureInstanceId ??= instanceId;
        featureStage ??= stage;
    }

    public void StampLiveOps(string? liveOpsEvent, string? cycleId = null, int? stage = null, string? roundId = null)
    {
        if (string.IsNullOrEmpty(liveOpsEvent))
            return;
        this.liveOpsEvent ??= liveOpsEvent;
        liveOpsCycleId ??= cycleId;
        liveOpsStage ??= stage;
        liveOpsRoundId ??= roundId;
    }

    public void CopyContextFrom(ALiveOpsParam? source)
    {
        if (source is null)
            return;
        // Only null counts as unset, field by field, so an empty string already here is kept.
        liveOpsEvent ??= source.liveOpsEvent;
        liveOpsCycleId ??= source.liveOpsCycleId;
        liveOpsRoundId ??= source.liveOpsRoundId;
        liveOpsStage ??= source.liveOpsStage;
        feature ??= source.feature;
        featureInstanceId ??= source.featureInstanceId;
        featureStage ??= source.featureStage;
    }
}

/// <summary>The bare context, for another record to carry.</summary>
public sealed class LiveOpsRef : ALiveOpsParam;
