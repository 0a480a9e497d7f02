using Tarvik.Services.RemoteConfig;

namespace Tarvik.Services;

/// <summary>How far the player is, as the game server counts it.</summary>
[ZGameDataType("level_data")]
public sealed class LevelData : ZGameData<LevelData>
{
    public int level = 1;

    /// <summary>How often the current level was started since one was last won.</summary>
    public int playTimes;

    /// <summary>The current level has been made ready, and not won yet.</summary>
    public bool startCurrentLevel;
}

/// <summary>Which levels the server has chosen for this player.</summary>
[ZGameDataType("ab_level_info")]
public sealed class AbLevelInfo : ZGameData<AbLevelInfo>
{
    public string? filterID;
    public string? abVariant;
}

public sealed class ABLevelValue : ITarvikConfig
{
    public string? ab_levels_value = "";
}
