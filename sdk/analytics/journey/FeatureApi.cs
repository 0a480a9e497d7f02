/*
 * Turns a player's step in a feature into a record and hands it to the scheduler. The forms with
 * loose arguments build a FeatureParam and go through the same Step, which ends in
 * FeatureLogService.LogStep. Stamp queues nothing and only marks the parameter of another record.
 */
namespace Tarvik.Analytics;

/// <summary>The player's steps in the game's features.</summary>
public sealed class ZFeatureApi(FeatureLogService log)
{
    /// <summary>False when nothing was told, for want of a feature's name.</summary>
    public bool Step(FeatureParam? param) => log.LogStep(param);

    public bool Step(
        string feature, string step, string? instanceId = null, string? variant = null, int? stage = null, string? where = null,
        string? effect = null, FieldMap? extraMeta = null) => Step(new FeatureParam
        {
            feature = feature,
            featureStep = step,
            featureInstanceId = instanceId,
            featureVariant = variant,
            featureStage = stage,
            featureWhere = where,
            featureEffect = effect,
            extraMeta = extraMeta,
        });

    /// <summary>How the player stands with a feature.</summary>
    public bool State(
        string feature, string? instanceId, long? joinedTs = null, long? unlockedTs = null, string? variant = null, int? stage = null,
        FieldMap? extraMeta = null) => Step(new FeatureParam
        {
            feature = feature,
            featureStep = ZFeatureStep.State,
            featureInstanceId = instanceId,
            featureJoinedTs = joinedTs,
            featureUnlockedTs = unlockedTs,
            featureVariant = variant,
            featureStage = stage,
            extraMeta = extraMeta,
        });

    /// <summary>Puts the feature on the parameter of another record.</summary>
    public void Stamp(ALiveOpsParam? param, string feature, string? instanceId = null, int? stage = null) =>
        param?.StampFeature(feature, instanceId, stage);
}

public sealed class FeatureLogService(LogScheduleService schedule) : MySingleton<FeatureLogService>
{
    public bool LogStep(FeatureParam? param)
    {
        // Comes first, so that the default effect is looked up by the corrected step name.
        param?.CorrectValues();
        // One test covers a null parameter and a null or empty name.
        if (param is not { feature.Length: > 0 })
            return false;
        // An effect set by the caller stays. Without one, "state" becomes "sync", while "claim"
        // has no default and stays null.
        param.featureEffect ??= ZFeatureEffect.DefaultFor(param.featureStep);
        // The record holds the caller's own parameter, not a copy, so use a new one for each step.
        schedule.Enqueue(new ZFeatureLog(param));
        return true;
    }
}
