/*
 * Builds the record of a level's state from a param object, whose fields are flattened into the
 * record beside the log's own. Newer callers hand over a finished param; the constructors with
 * loose values write them into one that OldForm supplies. ToDictionary adds the turn ledger's
 * figures last.
 */
namespace Tarvik.Analytics;

/// <summary>A level was started, passed, failed, or is still being played.</summary>
public class ZLevelLog : ATarvikLog, IPerfPackCarrier
{
    public ALevelParamV2? param;
    public int failCount;
    public int playCount;
    [ZKey(RemoveIfNull = true)] public FieldMap? levelLabels;

    /// <summary>Its entries go into the record one by one.</summary>
    [ZKey(Ignore = true)] public FieldMap? turnLedger;

    public ZLevelLog()
    {
    }

    /// <summary>
    /// Keeps the caller's object and corrects it in place, so the caller sees the changes.
    /// </summary>
    public ZLevelLog(ALevelParamV2 param)
    {
        this.param = param;
        param.CorrectValues();
    }

    public ZLevelLog(int currentLevel, string difficulty, LevelStatus status, TimeSpan? duration, int? wave, ZParam? param)
    {
        // If the caller passed a LevelParam, OldForm returns that same object, and the values
        // below overwrite its own.
        var filled = OldForm(param);
        (filled.currentLevel, filled.difficulty, filled.status) = (currentLevel, difficulty, status);
        (filled.duration, filled.wave) = (duration, wave);
        filled.CorrectValues();
        this.param = filled;
    }

    public override string Event => "z_sdk_level_data";

    public override FieldMap ToDictionary()
    {
        var pairs = Flatten(base.ToDictionary(), param);
        // A ledger figure never replaces a field that the record already has under that key.
        foreach (var (key, value) in turnLedger ?? [])
            pairs.PutIfAbsentAndNotNull(key, value);
        return pairs;
    }

    protected static LevelParam OldForm(ZParam? param) =>
        param as LevelParam ?? new OldCodeSupportLevelParam { extraMeta = param?.ToDictionary() };
}

/// <summary>The same for games whose levels are puzzles with boosters and moves.</summary>
public class PuzzleLevelLog : ZLevelLog
{
    public PuzzleLevelLog(LevelParam param) : base(param)
    {
    }

    public PuzzleLevelLog(
        int currentLevel, string currentLevelId, string difficulty, LevelStatus status, TimeSpan? duration,
        Dictionary<string, int>? boostersUsed, int? score, int? movesUsed, ZParam? param)
    {
        var filled = OldForm(param);
        (filled.currentLevel, filled.currentLevelId, filled.difficulty, filled.status) = (currentLevel, currentLevelId, difficulty, status);
        (filled.duration, filled.boostersUsed, filled.score, filled.movesUsed) = (duration, boostersUsed, score, movesUsed);
        // The param may be the caller's own and carry a wave, which this form does not report.
        filled.wave = null;
        this.param = filled;
    }
}
