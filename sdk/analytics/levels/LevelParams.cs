/*
 * Defines the params of level records, one class for each status, along with the older LevelParam
 * that holds its status in a field. CorrectValues repairs a param in place, from the shared level
 * fields down to the figures of the subclass. ToDictionary then builds the map to be sent, adding
 * the status, merging the extras and turning the duration into seconds. LevelId names a level at
 * one difficulty and so depends on both being filled in.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Tarvik.Analytics;

/// <summary>What a level record tells. The names go on the wire.</summary>
[JsonConverter(typeof(StringEnumConverter))]
public enum LevelStatus
{
    /// <summary>
    /// As the first member this is the default value, so a LevelParam whose status was never set
    /// reads as a fail.
    /// </summary>
    Fail,
    Pass,
    Skip,
    Start,
    HeartBeat,
}

public static class LevelStatusExtensions
{
    public static bool IsPass(this LevelStatus status) => status == LevelStatus.Pass;

    public static bool IsFail(this LevelStatus status) => status == LevelStatus.Fail;

    public static bool IsStart(this LevelStatus status) => status == LevelStatus.Start;
}

[JsonConverter(typeof(WireText))]
public enum LevelFailReason
{
    OutOfMoves,
    OutOfTime,
    Died,
    Quit,
}

public abstract class ALevelParamV2 : ALiveOpsParam
{
    public string? playTurnId;
    public int currentLevel;
    [ZKey(RemoveIfNull = true)] public string? currentLevelId;
    [ZKey(RemoveIfNull = true)] public string? levelDataId;
    public string difficulty = UNKNOWN;
    public FieldMap? extraMeta;
    public bool comeBackAfterFirstPass;
    /// <summary>
    /// When false, the decorator leaves comeBackAfterFirstPass as the caller set it.
    /// </summary>
    [ZKey(Ignore = true)] public bool autoCheckComeBackAfterFirstPass = true;

    public abstract LevelStatus Status { get; }

    /// <summary>A level at one difficulty, by which its plays are counted.</summary>
    public string LevelId => $"{currentLevel}_Difficulty_{difficulty}";

    public override FieldMap ToDictionary()
    {
        // Status is a property, so it is added by hand. PutIfAbsent lets a "status" stand that the
        // map already has, as it may from the field of LevelParam.
        var pairs = base.ToDictionary().RemoveKey(nameof(extraMeta)).PutIfAbsent("status", Status);
        return ZExtraMeta.MergeExtras(pairs, extraMeta);
    }

    public override void CorrectValues()
    {
        base.CorrectValues();
        CorrectLevel();
    }

    /// <summary>
    /// Puts a number in place of the TimeSpan and cuts off the fraction, so 61.9 seconds is sent as
    /// 61. An unknown duration loses its key.
    /// </summary>
    protected static FieldMap InWholeSeconds(FieldMap pairs, TimeSpan? duration) =>
        duration is { } known ? pairs.Put("duration", (long)known.TotalSeconds) : pairs.RemoveKey("duration");

    /// <summary>
    /// Kept apart from CorrectValues so that LevelParam, whose override doesn't call the base one,
    /// can still run these checks.
    /// </summary>
    protected void CorrectLevel()
    {
        currentLevel = CheckNumberNonNegative(currentLevel, nameof(currentLevel));
        difficulty = CheckNonBlank(difficulty, nameof(difficulty));
    }

    /// <summary>
    /// Removes negative counts from the caller's own dictionary and logs each; zero stays. From 2
    /// of one booster and -1 of another, only the first is left.
    /// </summary>
    protected void CorrectBoosters(Dictionary<string, int>? counts, string kind)
    {
        // Walks over an array copy, because entries are removed from the dictionary on the way. A
        // null dictionary gives no rounds, so counts can't be null at the removal.
        foreach (var (booster, count) in counts?.ToArray() ?? [])
        {
            if (count >= 0)
                continue;
            Log.Error(
                $"Dwh Log invalid field: the value of {kind} {booster} of {GetType().Name} must be non-negative, input value '{count}'");
            counts!.Remove(booster);
        }
    }
}

public class LevelStartParamV2 : ALevelParamV2
{
    [ZKey(RemoveIfNull = true)] public Dictionary<string, int>? preBoostersUsed;

    public override LevelStatus Status => LevelStatus.Start;

    public override void CorrectValues()
    {
        base.CorrectValues();
        CorrectBoosters(preBoostersUsed, "pre-booster");
    }
}

public abstract class LevelProgressParamV2 : ALevelParamV2
{
    [ZKey(RemoveIfNull = true)] public int? score;
    [ZKey(RemoveIfNull = true)] public int? movesUsed;
    [ZKey(RemoveIfNull = true)] public TimeSpan? duration;
    [ZKey(RemoveIfNull = true)] public Dictionary<string, int>? boostersUsed;

    /// <summary>In percent.</summary>
    [ZKey(RemoveIfNull = true)] public int? levelProgress;

    public override FieldMap ToDictionary() => InWholeSeconds(base.ToDictionary(), duration);

    public override void CorrectValues()
    {
        base.CorrectValues();
        duration = CheckTimeSpanNonNegative(duration, nameof(duration));
        score = CheckNumberNonNegative(score, nameof(score));
        movesUsed = CheckNumberNonNegative(movesUsed, nameof(movesUsed));
        levelProgress = CheckNumberNonNegative(levelProgress, nameof(levelProgress));
        // Too high a value is logged and cut down, so 130 becomes 100. The comparison is false for
        // null, which therefore stays unset.
        if (levelProgress > 100)
        {
            Log.Error($"Dwh Log invalid field: the value of levelProgress must be <=100, input value '{levelProgress}'");
            levelProgress = 100;
        }
        CorrectBoosters(boostersUsed, "booster");
    }
}

public class LevelPassParamV2 : LevelProgressParamV2
{
    /// <summary>
    /// Only a default: a caller may set another value, and CorrectValues keeps it.
    /// </summary>
    public LevelPassParamV2() => levelProgress = 100;

    public override LevelStatus Status => LevelStatus.Pass;

    public override void CorrectValues()
    {
        // Fills in again what a caller has set to null, before the base checks run. A value such
        // as 80 stays.
        levelProgress ??= 100;
        base.CorrectValues();
    }
}

public class LevelFailParamV2 : LevelProgressParamV2
{
    [ZKey(RemoveIfNull = true)] public LevelFailReason? failReason;

    public override LevelStatus Status => LevelStatus.Fail;
}

public class LevelHeartBeatParamV2 : LevelProgressParamV2
{
    /// <summary>Unix milliseconds.</summary>
    [ZKey(RemoveIfNull = true)] public long? paramsUpdatedAt;

    public override LevelStatus Status => LevelStatus.HeartBeat;
}

/// <summary>The older form, which carries its status as a value.</summary>
public class LevelParam : ALevelParamV2
{
    public LevelStatus status;
    [ZKey(RemoveIfNull = true)] public TimeSpan? duration;
    [ZKey(RemoveIfNull = true)] public int? movesUsed;
    [ZKey(RemoveIfNull = true)] public int? score;
    [ZKey(RemoveIfNull = true)] public int? wave;
    [ZKey(RemoveIfNull = true)] public Dictionary<string, int>? boostersUsed;
    [ZKey(RemoveIfNull = true)] public int? levelProgress;

    public override LevelStatus Status => status;

    public override FieldMap ToDictionary() => InWholeSeconds(base.ToDictionary(), duration);

    public override void CorrectValues()
    {
        CorrectLevel();
        duration = CheckTimeSpanNonNegative(duration, nameof(duration));
        wave = CheckNumberNonNegative(wave, nameof(wave));
        score = CheckNumberNonNegative(score, nameof(score));
        movesUsed = CheckNumberNonNegative(movesUsed, nameof(movesUsed));
        // The status decides here: a start has 0 and a pass 100 whatever the caller gave, and only
        // the other statuses keep the caller's value, checked for being negative.
        levelProgress = status switch
        {
            LevelStatus.Start => 0,
            LevelStatus.Pass => 100,
            _ => CheckNumberNonNegative(levelProgress, "levelPercentage"),
        };
        CorrectBoosters(boostersUsed, "booster");
    }
}

public class OldCodeSupportLevelParam : LevelParam;
