/*
 * Defines the names, the parameter and the record for a player's steps in features. FeatureParam
 * adds the step to the context fields of ALiveOpsParam, and ZFeatureLog carries it and joins its
 * fields with the record's own in ToDictionary. ZFeatureEffect.DefaultFor links the two sets of
 * names, from step to effect.
 */
namespace Tarvik.Analytics;

/// <summary>
/// LogStep takes any name that isn't empty, so a feature needn't be listed here to be told.
/// </summary>
public static class ZFeatureName
{
    public const string Guild = "guild";
    public const string Friend = "friend";
    public const string DailyGift = "daily_gift";
    public const string LuckyWheel = "lucky_wheel";
    public const string StarChest = "star_chest";
    public const string LevelChest = "level_chest";
    public const string WinStreak = "win_streak";
    public const string HomeDecor = "home_decor";
    public const string Collection = "collection";
    public const string Upgrade = "upgrade";
    public const string Cosmetic = "cosmetic";
    public const string IdleMission = "idle_mission";
}

/// <summary>
/// The step is a free string too: DefaultFor also knows "join", "leave" and "variant_changed",
/// which have no constant here.
/// </summary>
public static class ZFeatureStep
{
    public const string Unlock = "unlock";
    public const string State = "state";
    public const string Open = "open";
    public const string Interact = "interact";
    public const string Claim = "claim";
}

/// <summary>
/// What a step changes in the player's standing. "join" gives "enter" and "leave" gives "exit";
/// steps such as "open" change nothing and give null.
/// </summary>
public static class ZFeatureEffect
{
    public const string Unlock = "unlock";
    public const string Enter = "enter";
    public const string Exit = "exit";
    public const string SetVariant = "set_variant";
    public const string Sync = "sync";

    /// <summary>What a step does where the caller doesn't say.</summary>
    public static string? DefaultFor(string step) => step switch
    {
        ZFeatureStep.Unlock => Unlock,
        ZFeatureStep.State => Sync,
        "join" => Enter,
        "leave" => Exit,
        "variant_changed" => SetVariant,
        _ => null,
    };
}

public class FeatureParam : ALiveOpsParam
{
    public string featureStep = UNKNOWN;
    [ZKey(RemoveIfNull = true)] public string? featureVariant;
    [ZKey(RemoveIfNull = true)] public string? featureEffect;
    [ZKey(RemoveIfNull = true)] public string? featureWhere;
    [ZKey(RemoveIfNull = true)] public long? featureJoinedTs;
    [ZKey(RemoveIfNull = true)] public long? featureUnlockedTs;
    public FieldMap? extraMeta;

    /// <summary>
    /// The nested map is taken out before its content goes to MergeExtras, or it would also remain
    /// under its own key.
    /// </summary>
    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);

    public override void CorrectValues()
    {
        // Keeps the check of the two stage numbers, which an override without this call would
        // lose.
        base.CorrectValues();
        featureStep = CheckNonBlank(featureStep, nameof(featureStep));
    }
}

/// <summary>The player unlocked, opened, used, joined or left a feature of the game.</summary>
public sealed class ZFeatureLog : ATarvikLog, IPerfPackCarrier
{
    public FeatureParam param;

    /// <summary>
    /// Only stores the parameter; LogStep has corrected it before, and a record made elsewhere
    /// needs the same done first.
    /// </summary>
    public ZFeatureLog(FeatureParam param) => this.param = param;

    public override string Event => "z_sdk_feature";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);
}
