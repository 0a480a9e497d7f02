/*
 * Turns a level's start, heartbeat and end into analytics records. OnLevelStart and OnLevelResult
 * call RecordStart and RecordEnd after sending their server message. Named stamps each record with
 * the level, its difficulty and the two fingerprints that OnLevelReady sets; until that has run,
 * the fingerprints are null. What has no field of its own travels in extraMeta.
 */
using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Tarvik.Analytics;

namespace Tarvik.Services;

// The same moments as analytics records.
public sealed partial class ZLevelManager
{
    /// <summary>The open play turn.</summary>
    public string? PlayTurnId => TarvikBigDataController.Level.CurrentTurnId;

    /// <summary>The caller's older parameter object as free keys, and over them those that it gives by themselves.</summary>
    public static Dictionary<string, object?>? MergeLegacyMeta(ZParam? param, Dictionary<string, object?>? extraMeta)
    {
        // Without an older object the caller's own dictionary, or null, is returned uncopied.
        if (param is null)
            return extraMeta;
        var free = param.ToDictionary().Where(pair => !ZExtraMeta.StealsARealField(typeof(LevelStartParamV2), pair.Key));
        return new Dictionary<string, object?>(free).AddAll(extraMeta ?? []);
    }

    /// <summary>Notes how far the player is; it is told when the turn is interrupted.</summary>
    public void LevelHeartBeat(LevelHeartBeatParamV2 param) =>
        TarvikBigDataController.Level.OnHeartbeat(Named(param, LevelData.Instance.level));

    /// <summary>
    /// Whole percent, cut off rather than rounded: 2 of 3 gives 66. A total of 0 or less has no
    /// percentage and gives null.
    /// </summary>
    static int? PercentOf(int score, int totalScore) => totalScore > 0 ? score * 100 / totalScore : null;

    /// <summary>A text that holds an object gives its entries, any other goes whole.</summary>
    static Dictionary<string, object?> DetailOf(
        ZParam? param, int coinSpend, int totalScore, string? info, Dictionary<string, object?>? extraMeta)
    {
        var detail = (param?.ToDictionary() ?? []).Put("coinSpend", coinSpend).Put("totalScore", totalScore);
        if (EntriesOf(info) is { } entries)
        {
            // These entries only fill gaps: with a coinSpend of 2, an info of
            // {"coinSpend":5,"stars":3} leaves 2 and adds stars. Simple values are unwrapped,
            // nested ones stay JSON tokens.
            foreach (var (key, value) in entries)
                detail.PutIfAbsentAndNotNull(key, value is JValue plain ? plain.Value : value);
        }
        else
        {
            detail["info"] = info;
        }
        return detail.AddAll(extraMeta ?? []);
    }

    static JObject? EntriesOf(string? info)
    {
        try
        {
            return info?.JsonToObj<JObject>();
        }
        catch (JsonException)
        {
            // Plain text is an ordinary case here; null makes DetailOf store it whole under
            // "info".
            return null;
        }
    }

    /// <summary>
    /// Boosters chosen before play are read only from a LevelStartParamV2; with another kind of
    /// param the field stays null.
    /// </summary>
    void RecordStart(int level, ZParam? param, int? movesLimit, int? timeLimitSec, Dictionary<string, object?>? extraMeta) =>
        TarvikBigDataController.Level.OnStart(
            Named(new LevelStartParamV2
            {
                preBoostersUsed = (param as LevelStartParamV2)?.preBoostersUsed,
                extraMeta = MergeLegacyMeta(param, extraMeta),
            }, level),
            movesLimit, timeLimitSec);

    void RecordEnd(int level, LevelProgressParamV2 end)
    {
        // Named fills end itself and returns the same object, so the other branch can cast end and
        // pass it on already stamped. It must be a pass or a fail record.
        if (Named(end, level) is LevelPassParamV2 pass)
            TarvikBigDataController.Level.OnPass(pass);
        else
            TarvikBigDataController.Level.OnFail((LevelFailParamV2)end);
    }

    /// <summary>
    /// The level is handed in rather than read here, because after a win LevelData already stands
    /// at the next one.
    /// </summary>
    T Named<T>(T param, int level) where T : ALevelParamV2
    {
        (param.currentLevel, param.currentLevelId, param.levelDataId) = (level, CurrentMd5LevelDataParam, CurrentLevelDataId);
        param.difficulty = GetLevelDifficulty(level).ToString(CultureInfo.InvariantCulture);
        return param;
    }
}
