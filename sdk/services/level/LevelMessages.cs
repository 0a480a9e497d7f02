/*
 * Defines the messages by which the game server and ZLevelManager exchange levels and facts about
 * them. Incoming ones act through their own methods: SCLevels stores files and test information,
 * SCLevelForcePlay replaces the current level's content, and SCLevelMd5DataReq is answered with a
 * CSLevelMd5DataRsp that gathers its values while it is constructed.
 */
using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>Levels for this player. An empty text takes the server's back.</summary>
[ZAMessage("sc_levels")]
public sealed class SCLevels : SCMessage, ISCPrepare
{
    public string? filterId;
    public string? abVariant;
    public Dictionary<int, string?>? level2Data;
    public Dictionary<int, string?>? level2Param;
    public Dictionary<int, int>? level2Difficulty;

    /// <summary>
    /// Only writes files, through static code that any thread may call. The test information, which
    /// also raises an event, is left to OnData.
    /// </summary>
    public void Prepare() => ZLevelManager.SaveLevels(level2Data, level2Param, level2Difficulty);

    public override void OnData() => ZLevelManager.Instance.SaveAbInformation(filterId, abVariant);
}

[ZAMessage("sc_force_play_level")]
public sealed class SCLevelForcePlay : SCMessage
{
    public string? levelData;

    /// <summary>
    /// Changes the stored file only: content that OnLevelReady has already taken stays in use for
    /// the reports until it is called again.
    /// </summary>
    public override void OnData() => ZLevelManager.Instance.ForcePlayLevel(levelData);
}

/// <summary>The server asks what this player plays.</summary>
[ZAMessage("sc_level_md5_data_req")]
public sealed class SCLevelMd5DataReq : SCMessage
{
    public List<int>? levels;

    public override void OnData()
    {
        // A missing list gets no answer, while an empty one is answered with empty tables.
        if (levels != null)
            new CSLevelMd5DataRsp(levels).Send();
    }
}

[ZAMessage("cs_level_md5_data_rsp")]
public sealed class CSLevelMd5DataRsp : CSMessage
{
    public Dictionary<int, string> level2Md5Data = [];
    public Dictionary<int, string> level2Param = [];
    public Dictionary<int, int> level2Difficulty = [];
    public string? ab_levels_value;

    public CSLevelMd5DataRsp(List<int> levels)
    {
        var manager = ZLevelManager.Instance;
        foreach (int level in levels)
        {
            // The fingerprint is of what would be played: the server's file if the game accepts
            // it, otherwise the game's own level. A level listed twice just overwrites its entry.
            level2Md5Data[level] = manager.GetLevelDataMd5(level);
            level2Param[level] = manager.GetLevelParam(level);
            level2Difficulty[level] = ZLevelManager.GetLevelDifficulty(level);
        }
        ab_levels_value = ABTestingManager.Instance.IsInABTestingLevel
            ? ABTestingManager.Instance.Ab_testing_value
            : RemoteConfig.ZConfig.Config<ABLevelValue>().ab_levels_value;
    }
}

/// <summary>Nothing answers it.</summary>
[ZAMessage("sc_level_data_req")]
public sealed class SCLevelDataReq : SCMessage
{
    public string? md5LevelData;

    public override void OnData() { }
}

[ZAMessage("cs_level_data_rsp")]
public sealed class CSLevelDataRsp : CSMessage
{
    public int level;
    public string? levelData;
    public string? levelParam;
    public int levelDifficulty;
}

/// <summary>Does the server know this content?</summary>
[ZAMessage("cs_level_verify_req")]
public sealed class CSLevelVerifyReq : CSMessage
{
    public string? md5LevelData;
}

/// <summary>
/// VerifyLevel passes on only whether the request succeeded, so the reply needs no fields.
/// </summary>
[ZAMessage("sc_level_verify_rsp")]
public sealed class SCLevelVerifyRsp : SCMessage
{
    public override void OnData() { }
}
