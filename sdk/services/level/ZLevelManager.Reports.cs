/*
 * Reports a level's course to the server, the event bus and analytics. The calls belong in the
 * order OnLevelReady, OnLevelStart, OnLevelResult, with SendLevelPlayingInfo during play.
 * OnLevelReady reads the content and parameters and keeps them with their fingerprints, and the
 * start and result reports reuse these instead of reading the content again. OnLevelStart sets the
 * clock and counts the try; OnLevelResult moves the player on after a win.
 */
using System.Globalization;
using Tarvik.Analytics;

namespace Tarvik.Services;

// What the server and the other modules are told of each level: that it is ready, that play has started, and how it ended.
public sealed partial class ZLevelManager
{
    /// <summary>An int event: the level.</summary>
    public const string EVENT_BUS_LEVEL_READY = "event_bus_level_ready";

    /// <inheritdoc cref="EVENT_BUS_LEVEL_READY"/>
    public const string EVENT_BUS_LEVEL_START = "event_bus_level_start";

    /// <summary>An event with (level, seconds, score), the first two as texts.</summary>
    public const string EVENT_BUS_LEVEL_COMPLETE = "event_bus_level_complete";

    /// <summary>An event with (level, how often it was started), as texts.</summary>
    public const string EVENT_BUS_LEVEL_FAILED = "event_bus_level_failed";

    string currentLevelData = "";
    string currentLevelParam = "";
    string currentMd5LevelData = "";
    /// <summary>
    /// In milliseconds. SendLevelPlayingInfo measures from it, so OnLevelStart has to come first.
    /// </summary>
    long levelStartTime;

    /// <summary>Tells contents apart that differ only in their parameters.</summary>
    public string? CurrentMd5LevelDataParam { get; private set; }

    public bool HasLevelData => !string.IsNullOrWhiteSpace(currentLevelData);
    /// <summary>
    /// Null for blank content, so analytics records name no content, while the server messages
    /// still carry currentMd5LevelData.
    /// </summary>
    public string? CurrentLevelDataId => HasLevelData ? currentMd5LevelData : null;

    public void OnLevelReady()
    {
        // Stays true through losses; only a win clears it, in CountResult.
        LevelData.Instance.startCurrentLevel = true;
        int level = LevelData.Instance.level;
        // Emitted before the content is read, so a listener that runs at once still sees the
        // fingerprints of the level before.
        GameEvent<int>.Emit(EVENT_BUS_LEVEL_READY, level);
        (currentLevelData, currentLevelParam) = (GetLevelData(level), GetLevelParam(level));
        currentMd5LevelData = Md5Utils.GetMd5First5Char(currentLevelData);
        CurrentMd5LevelDataParam = HasLevelData ? Md5Utils.GetMd5First5Char(currentLevelData + currentLevelParam) : null;
        new CSLevelReady { level = level, md5LevelData = currentMd5LevelData, levelParam = currentLevelParam }.Send();
    }

    public void OnLevelStart(
        ZParam? param = null, int? movesLimit = null, int? timeLimitSec = null, Dictionary<string, object?>? extraMeta = null)
    {
        levelStartTime = MyTime.CurrentTimeMillis;
        int level = LevelData.Instance.level;
        GameEvent<int>.Emit(EVENT_BUS_LEVEL_START, level);
        // The first start after a win makes this 1. The number goes out with the failed event, so
        // it has to be raised before play ends.
        LevelData.Instance.playTimes++;
        LevelData.Instance.UpdateToServer();
        new CSLevelStart
        {
            level = level,
            md5LevelData = currentMd5LevelData,
            levelParam = currentLevelParam,
            extraMeta = extraMeta,
        }.Send();
        RecordStart(level, param, movesLimit, timeLimitSec, extraMeta);
    }

    /// <param name="time">In seconds.</param>
    public void OnLevelResult(
        bool win,
        int time,
        Dictionary<string, int>? booster2Number = null,
        int score = 0,
        int totalScore = 0,
        int coinSpend = 0,
        int numberBuyMoreTime = 0,
        int numberMove = 0,
        ZParam? param = null,
        string? info = null,
        LevelFailReason? failReason = null,
        Dictionary<string, object?>? extraMeta = null)
    {
        // Read before CountResult, which moves LevelData on after a win: winning level 7 is
        // reported as 7 although LevelData then says 8.
        int level = LevelData.Instance.level;
        CountResult(win, time, score);
        FillParam(level);
        new CSLevelResult
        {
            level = level,
            md5LevelContent = currentMd5LevelData,
            levelParam = currentLevelParam,
            numBooster = booster2Number?.Values.Sum() ?? 0,
            win = win,
            time = time,
            booster2Number = booster2Number,
            score = score,
            totalScore = totalScore,
            coinSpend = coinSpend,
            numberBuyMoreTime = numberBuyMoreTime,
            numberMove = numberMove,
            info = info,
            extraMeta = extraMeta,
        }.Send();
        // Added after numBooster was summed, so bought time isn't counted there but does reach the
        // analytics record. It is the caller's own dictionary that gains the entry.
        if (booster2Number != null)
            booster2Number["buyMoreTime"] = numberBuyMoreTime;
        // Only a failure carries a reason and a progress; a pass has no use for either.
        LevelProgressParamV2 end = win
            ? new LevelPassParamV2()
            : new LevelFailParamV2 { failReason = failReason, levelProgress = PercentOf(score, totalScore) };
        (end.duration, end.boostersUsed, end.score, end.movesUsed) = (TimeSpan.FromSeconds(time), booster2Number, score, numberMove);
        end.extraMeta = DetailOf(param, coinSpend, totalScore, info, extraMeta);
        RecordEnd(level, end);
    }

    /// <summary>
    /// Time is given in whole seconds since OnLevelStart, so 2900 milliseconds count as 2.
    /// </summary>
    public void SendLevelPlayingInfo(string? info)
    {
        int level = LevelData.Instance.level;
        FillParam(level);
        new CSLevelPlayingInfo
        {
            level = level,
            md5LevelContent = GetLevelDataMd5(level),
            levelParam = currentLevelParam,
            timeFromLevelStart = (int)((MyTime.CurrentTimeMillis - levelStartTime) / 1000),
            info = info,
        }.Send();
    }

    /// <summary>
    /// Both events are emitted before the data changes, so they name the level just played. A loss
    /// keeps level and playTimes: failing on the third start emits "3", and the next start makes it
    /// 4. Either way the data goes to the server.
    /// </summary>
    static void CountResult(bool win, int time, int score)
    {
        var data = LevelData.Instance;
        string level = data.level.ToString(CultureInfo.InvariantCulture);
        if (win)
        {
            GameEvent<(string, string, int)>.Emit(EVENT_BUS_LEVEL_COMPLETE, (level, time.ToString(CultureInfo.InvariantCulture), score));
            (data.level, data.startCurrentLevel, data.playTimes) = (data.level + 1, false, 0);
        }
        else
        {
            GameEvent<(string, string)>.Emit(EVENT_BUS_LEVEL_FAILED, (level, data.playTimes.ToString(CultureInfo.InvariantCulture)));
        }
        data.UpdateToServer();
    }

    void FillParam(int level)
    {
        // Empty when OnLevelReady hasn't run or found no parameters. Whatever is found now is kept
        // for later reports; if it is empty again, the next report asks once more.
        if (currentLevelParam == "")
            currentLevelParam = GetLevelParam(level);
    }
}
