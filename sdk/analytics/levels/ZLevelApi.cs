namespace Tarvik.Analytics;

/// <summary>The life of a played level. One attempt at it is a play turn, with an id that goes with every record made meanwhile.</summary>
public sealed class ZLevelApi(
    LevelLogService log, LevelTurnService turns, LabelLogService labels, LevelReviveLogService revives, LevelBoosterLogService boosters,
    LevelHeartbeatService heartbeat, TurnLedgerService ledger)
{
    public string? CurrentTurnId => turns.OpenPlayTurnId;
    public string? LastEndedTurnId => turns.LastEndedPlayTurnId;

    /// <summary>What a game keeps to go on with the turn after a restart.</summary>
    public LevelTurnSnapshot? CurrentTurn => turns.CurrentSnapshot;

    public void OnStart(LevelStartParamV2? param, int? movesLimit = null, int? timeLimitSec = null) =>
        log.LogLevelStart(param, movesLimit, timeLimitSec);

    public void OnHeartbeat(LevelHeartBeatParamV2? param) => heartbeat.UpdateParams(param);

    public void OnPass(LevelPassParamV2? param) => log.LogLevelPass(param);

    public void OnFail(LevelFailParamV2? param) => log.LogLevelFail(param);

    public void SetUserElo(int? elo) => labels.LabelUser(ZUserLabelKey.ELO, elo);

    /// <summary>The player leaves the level and may come back to it.</summary>
    public LevelTurnSnapshot? OnPauseExit()
    {
        heartbeat.FireNow();
        var snapshot = turns.SuspendTurn();
        ledger.End();
        return snapshot;
    }

    public void OnResume(LevelTurnSnapshot? snapshot) { }

    public void OnRevive(LevelReviveParam? param) => revives.LogRevive(param);

    public void OnBooster(LevelBoosterParam? param) => boosters.LogBooster(param);
}
