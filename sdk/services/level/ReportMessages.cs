/*
 * Holds what ZLevelManager reports to the server about a level: ready, started, ended, and
 * information during play. The first three derive from CSMessageWaitLoginSuccess, the last from
 * plain CSMessage.
 */
using Tarvik.Services.Network;

namespace Tarvik.Services;

[ZAMessage("cs_level_ready")]
public sealed class CSLevelReady : CSMessageWaitLoginSuccess
{
    public int level;
    public string? md5LevelData;
    public string? levelParam;
}

[ZAMessage("cs_level_start")]
public sealed class CSLevelStart : CSMessageWaitLoginSuccess
{
    public int level;
    public string? md5LevelData;
    public string? levelParam;
    public Dictionary<string, object?>? extraMeta;
}

[ZAMessage("cs_level_result")]
public sealed class CSLevelResult : CSMessageWaitLoginSuccess
{
    public int level;
    public string? md5LevelContent;
    public string? levelParam;
    /// <summary>
    /// The sum of the counts in booster2Number, so 2 of one and 1 of another give 3; without a
    /// table it is 0.
    /// </summary>
    public int numBooster;
    public bool win;

    /// <summary>In seconds.</summary>
    public int time;

    public string currencyCode = "";
    public double inApp;
    public Dictionary<string, int>? booster2Number;
    public int score;
    public int totalScore;
    public int coinSpend;
    public int numberBuyMoreTime;
    public int numberMove;
    public string? info;
    public Dictionary<string, object?>? extraMeta;
}

[ZAMessage("cs_level_playing_info")]
public sealed class CSLevelPlayingInfo : CSMessage
{
    public int level;
    /// <summary>
    /// Computed anew for each of these messages, while CSLevelResult carries the fingerprint that
    /// OnLevelReady kept.
    /// </summary>
    public string? md5LevelContent;
    public string? levelParam;

    /// <summary>In seconds.</summary>
    public int timeFromLevelStart;

    public string? info;
}
