namespace Tarvik.Analytics;

/// <summary>Tells how far the player is in the open turn.</summary>
public interface ITurnParamsFiller
{
    /// <summary>True when it wrote anything.</summary>
    bool FillTurnParams(LevelHeartBeatParamV2 param);
}

public interface ILevelTurnParamsProvider : ITurnParamsFiller, IMySingleton;

/// <summary>Keeps the open turn's latest figures, to be told when it is interrupted.</summary>
public sealed class LevelHeartbeatService : MySingleton<LevelHeartbeatService>
{
    /// <summary>Whether polling the game was given up because it answered slowly.</summary>
    public bool? ApsRefreshDisabled => null;

    public int? ApsRefreshMaxMs => null;

    public void UpdateParams(LevelHeartBeatParamV2? param) { }

    public void FireNow() { }
}
