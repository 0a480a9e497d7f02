/*
 * Carries what a player does inside a level, such as reviving, using a booster or speeding the
 * game up, as analytics records. The revive and booster logs call CorrectValues on their param
 * when they are built, and that passes the values through LevelActionRules, where an unfit one
 * becomes null. When the record is written out, ToDictionary flattens the param into the log's own
 * fields. An older LevelActionParam is turned into the newer revive param by LevelActionAdapter.
 * ZSpeedActionLog holds its fields itself and has no such checks.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

public static class ZPayMethod
{
    public const string Ad = "ad";
    public const string Currency = "currency";
    public const string Inventory = "inventory";
    public const string Free = "free";

    /// <summary>
    /// Matches the exact text, case included, so "Ad" is unknown; null is unknown too.
    /// </summary>
    public static bool IsKnown(string? text) => text is Ad or Currency or Inventory or Free;
}

public static class ZLevelAction
{
    public const string Booster = "booster";
    public const string Revive = "revive";

    public static bool IsKnown(string? text) => text is Booster or Revive;
}

[JsonConverter(typeof(WireText))]
public enum SpeedAction
{
    SpeedOn,
    SpeedOff,
    SkipAnim,
    SpeedTapNoStock,
}

[JsonConverter(typeof(WireText))]
public enum AnimType
{
    LevelIntro,
    Gameplay,
    LevelResult,
    Reward,
    Chest,
    Other,
}

/// <summary>What a value must be like to be sent; another is left out without a word.</summary>
public static class LevelActionRules
{
    /// <summary>
    /// Both ends count: 0 and 100 stand, while 100.5, -1 and NaN become null instead of being moved
    /// to the nearest end.
    /// </summary>
    public static float? Progress(float? value) => value is >= 0 and <= 100 ? value : null;

    /// <summary>An empty text stands.</summary>
    public static string? PayMethod(string? value) => value is "" || ZPayMethod.IsKnown(value) ? value : null;

    /// <summary>
    /// Takes any text that isn't blank, since there is no fixed list to hold it against.
    /// </summary>
    public static string? OpenVocab(string? value) => value.NullIfBlank();
}

public class LevelReviveParam : ZParam
{
    [ZKey(RemoveIfNull = true)] public string? playTurnId;
    [ZKey(RemoveIfNull = true)] public float? progressPct;
    [ZKey(RemoveIfNull = true)] public string? payMethod;
    [ZKey(RemoveIfNull = true)] public string? reviveType;
    [ZKey(RemoveIfNull = true)] public FieldMap? extraMeta;

    /// <summary>
    /// Takes extraMeta out under its own name before its entries are merged, or the map would hold
    /// it as a nested field as well.
    /// </summary>
    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);

    public override void CorrectValues()
    {
        progressPct = LevelActionRules.Progress(progressPct);
        payMethod = LevelActionRules.PayMethod(payMethod);
        reviveType = LevelActionRules.OpenVocab(reviveType);
    }
}

public class LevelBoosterParam : ZParam
{
    [ZKey(RemoveIfNull = true)] public string? playTurnId;
    [ZKey(RemoveIfNull = true)] public string? boosterId;
    [ZKey(RemoveIfNull = true)] public float? progressPct;
    [ZKey(RemoveIfNull = true)] public string? payMethod;
    [ZKey(RemoveIfNull = true)] public FieldMap? extraMeta;

    /// <summary>
    /// False for null, empty or blank. CorrectValues leaves boosterId alone, so the answer is the
    /// same before and after it.
    /// </summary>
    public bool HasBooster => !string.IsNullOrWhiteSpace(boosterId);

    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);

    public override void CorrectValues()
    {
        progressPct = LevelActionRules.Progress(progressPct);
        payMethod = LevelActionRules.PayMethod(payMethod);
    }
}

/// <summary>The older way to tell of a revive. Nothing else that it can say is sent.</summary>
public class LevelActionParam : ZParam
{
    public string? playTurnId;
    public string? action;
    public string? boosterId;
    public bool offered;
    public bool accepted;
    public float? progressPct;
    public string? payMethod;
    public FieldMap? extraMeta;
}

public static class LevelActionAdapter
{
    /// <summary>
    /// The pattern also fails on null, so null comes back for no param, for another action and for
    /// a revive that was offered but not accepted. What is carried over is not checked here; that
    /// happens when ZLevelReviveLog is built. The extraMeta map is shared with the old param.
    /// </summary>
    public static LevelReviveParam? ToRevive(LevelActionParam? param) => param is not { action: ZLevelAction.Revive, accepted: true }
        ? null
        : new LevelReviveParam
        {
            playTurnId = param.playTurnId,
            progressPct = param.progressPct,
            payMethod = param.payMethod,
            extraMeta = param.extraMeta,
        };
}

public sealed class ZLevelReviveLog : ATarvikLog, IPerfPackCarrier
{
    public LevelReviveParam param;

    /// <summary>
    /// Corrects the caller's own object and keeps that reference, so a value set on it afterwards
    /// reaches ToDictionary unchecked. The param must not be null.
    /// </summary>
    public ZLevelReviveLog(LevelReviveParam param)
    {
        param.CorrectValues();
        this.param = param;
    }

    public override string Event => "z_sdk_level_action_revive";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);
}

public sealed class ZLevelBoosterLog : ATarvikLog, IPerfPackCarrier
{
    public LevelBoosterParam param;

    public ZLevelBoosterLog(LevelBoosterParam param)
    {
        param.CorrectValues();
        this.param = param;
    }

    public override string Event => "z_sdk_level_action_booster";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);
}

/// <summary>The player sped the game up or skipped an animation.</summary>
public sealed class ZSpeedActionLog : ATarvikLog, IPerfScreenCarrier
{
    public SpeedAction action;
    public AnimType animType;
    [ZKey(RemoveIfNull = true)] public string? animName;
    [ZKey(RemoveIfNull = true)] public float? secIntoAnim;

    public override string Event => "z_sdk_speed_action";
}
