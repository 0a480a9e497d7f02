/*
 * Gives a game one entry point for the life of a level and hands each call to the service that
 * does the work, keeping no state itself. Starts, passes and fails go to log, revives and boosters
 * to logs of their own, and busy time, actions and taps to ledger, while turns holds the open
 * turn. A level that is left goes through OnPauseExit, whose snapshot OnResume takes to restore
 * the turn and begin the next ledger segment. For starts, ends, revives and boosters, the
 * overloads with loose values build a param and call the overload that takes it.
 */
using Boosters = System.Collections.Generic.Dictionary<string, int>;

namespace Tarvik.Analytics;

/// <summary>The life of a played level. One attempt at it is a play turn, with an id that goes with every record made meanwhile.</summary>
public sealed class ZLevelApi(
    LevelLogService log, LevelTurnService turns, LabelLogService labels, LevelReviveLogService revives, LevelBoosterLogService boosters,
    LevelHeartbeatService heartbeat, TurnLedgerService ledger)
{
    /// <summary>
    /// Asks turns at each read, so a caller that keeps the value may hold the id of a turn no
    /// longer open.
    /// </summary>
    public string? CurrentTurnId => turns.OpenPlayTurnId;
    public string? LastEndedTurnId => turns.LastEndedPlayTurnId;

    /// <summary>What a game keeps to go on with the turn after a restart.</summary>
    public LevelTurnSnapshot? CurrentTurn => turns.CurrentSnapshot;

    public void OnStart(LevelStartParamV2? param, int? movesLimit = null, int? timeLimitSec = null) =>
        log.LogLevelStart(param, movesLimit, timeLimitSec);

    /// <summary>
    /// A null difficulty becomes ZParam.UNKNOWN here; a null level id, boosters or extras go on as
    /// null.
    /// </summary>
    public void OnStart(
        int currentLevel, string? difficulty = null, string? currentLevelId = null, int? movesLimit = null, int? timeLimitSec = null,
        Boosters? preBoostersUsed = null, FieldMap? extraMeta = null) => OnStart(new LevelStartParamV2
        {
            currentLevel = currentLevel,
            difficulty = difficulty ?? ZParam.UNKNOWN,
            currentLevelId = currentLevelId,
            preBoostersUsed = preBoostersUsed,
            extraMeta = extraMeta,
        }, movesLimit, timeLimitSec);

    /// <summary>Sends nothing by itself: the figures are told when the turn is interrupted.</summary>
    public void OnHeartbeat(LevelHeartBeatParamV2? param) => heartbeat.UpdateParams(param);

    public void OnPass(LevelPassParamV2? param) => log.LogLevelPass(param);

    /// <summary>
    /// Called with no arguments this still logs a pass, with each of these figures null.
    /// </summary>
    public void OnPass(
        int? score = null, TimeSpan? duration = null, Boosters? boostersUsed = null, int? movesUsed = null, FieldMap? extraMeta = null) =>
        OnPass(new LevelPassParamV2
        {
            score = score,
            duration = duration,
            boostersUsed = boostersUsed,
            movesUsed = movesUsed,
            extraMeta = extraMeta,
        });

    public void OnFail(LevelFailParamV2? param) => log.LogLevelFail(param);

    /// <summary>
    /// The reason has no default, so a caller must name it, even if only as null.
    /// </summary>
    public void OnFail(
        LevelFailReason? failReason, int? levelProgress = null, int? score = null, TimeSpan? duration = null, Boosters? boostersUsed = null,
        int? movesUsed = null, FieldMap? extraMeta = null) => OnFail(new LevelFailParamV2
        {
            failReason = failReason,
            levelProgress = levelProgress,
            score = score,
            duration = duration,
            boostersUsed = boostersUsed,
            movesUsed = movesUsed,
            extraMeta = extraMeta,
        });

    /// <summary>
    /// Goes to turns alone: nothing is logged from here and the ledger runs on in the same segment.
    /// </summary>
    public void UpdateTurn(string? difficulty, int? movesLimit = null, int? timeLimitSec = null) =>
        turns.UpdateTurn(difficulty, movesLimit, timeLimitSec);

    public void SetLevelConfig(int currentLevel, int? movesLimit, int? timeLimitSec) =>
        turns.SetLevelConfig(currentLevel, movesLimit, timeLimitSec);

    /// <summary>
    /// A label of the user, not of the turn, so it needs no open level here.
    /// </summary>
    public void SetUserElo(int? elo) => labels.LabelUser(ZUserLabelKey.ELO, elo);

    /// <summary>The player leaves the level and may come back to it.</summary>
    public LevelTurnSnapshot? OnPauseExit()
    {
        // The order matters: the heartbeat is fired while the turn is not yet suspended, and the
        // ledger ends last. The caller must keep the returned snapshot, which may be null, to
        // resume later.
        heartbeat.FireNow();
        var snapshot = turns.SuspendTurn();
        ledger.End();
        return snapshot;
    }

    public void OnResume(LevelTurnSnapshot? snapshot)
    {
        // With nothing kept there is nothing to resume, and neither the turn nor the ledger is
        // touched.
        if (snapshot is null)
            return;
        // A number below 1 counts as the first segment, so 0 and 1 both give 2, and 3 gives 4.
        int segmentNo = Math.Max(1, snapshot.turnSegmentNo) + 1;
        // The two nulls are the move and time limits, which this overload doesn't pass on from the
        // snapshot. A game that has them at hand can use the other overload.
        turns.RestoreTurn(
            snapshot.playTurnId, snapshot.currentLevel, snapshot.currentLevelId, snapshot.difficulty, null, null, segmentNo);
        BeginLedger(snapshot.playTurnId, segmentNo);
    }

    /// <summary>
    /// No segment number comes with loose values, so the resumed segment is always told as the
    /// second. A turn that is resumed more than once needs the snapshot overload to count on.
    /// </summary>
    public void OnResume(
        string playTurnId, int currentLevel, string? difficulty, string? currentLevelId, int? movesLimit = null, int? timeLimitSec = null)
    {
        // RestoreTurn takes the level id before the difficulty, the reverse of this method's own
        // order. Both are strings, so the compiler would not notice a swap.
        turns.RestoreTurn(playTurnId, currentLevel, currentLevelId, difficulty, movesLimit, timeLimitSec, segmentNo: 2);
        BeginLedger(playTurnId, 2);
    }

    /// <summary>Which measures the game feeds with the calls below.</summary>
    public void Declare(bool busy, bool actions, bool ineffectiveTap, bool speed, bool screen) => ledger.Declare(
        new TurnCaps { busy = busy, actions = actions, ineffectiveTap = ineffectiveTap, speed = speed, screen = screen });

    public void OnPlayerAction() => ledger.OnPlayerAction();

    public void SetBusy(bool busy) => ledger.SetBusy(busy);

    public void OnIneffectiveTap() => ledger.OnIneffectiveTap();

    public void OnSpeedAction(SpeedAction action, AnimType animType, string? animName = null, float? secIntoAnim = null)
    {
        // Only these two actions switch the ledger's speed time; any other, such as SkipAnim, is
        // just logged.
        if (action is SpeedAction.SpeedOn or SpeedAction.SpeedOff)
            ledger.SetSpeed(action == SpeedAction.SpeedOn);
        // secIntoAnim is kept only for SkipAnim and only when finite and not negative: 0 stays,
        // while -1, NaN and infinity become null. An empty animName becomes null too.
        log.LogSpeedAction(new ZSpeedActionLog
        {
            action = action,
            animType = animType,
            animName = string.IsNullOrEmpty(animName) ? null : animName,
            secIntoAnim = action == SpeedAction.SkipAnim && secIntoAnim is >= 0 and < float.PositiveInfinity ? secIntoAnim : null,
        });
    }

    public void OnRevive(LevelReviveParam? param) => revives.LogRevive(param);

    public void OnRevive(
        float progressPct, string? payMethod = null, string? reviveType = null, string? playTurnId = null, FieldMap? extraMeta = null) =>
        OnRevive(new LevelReviveParam
        {
            progressPct = progressPct,
            payMethod = payMethod,
            reviveType = reviveType,
            playTurnId = playTurnId,
            extraMeta = extraMeta,
        });

    public void OnBooster(LevelBoosterParam? param) => boosters.LogBooster(param);

    public void OnBooster(
        string boosterId, float progressPct, string? payMethod = null, string? playTurnId = null, FieldMap? extraMeta = null) =>
        OnBooster(new LevelBoosterParam
        {
            boosterId = boosterId,
            progressPct = progressPct,
            payMethod = payMethod,
            playTurnId = playTurnId,
            extraMeta = extraMeta,
        });

    /// <summary>The older way to tell of a revive; nothing else is sent by it.</summary>
    public void OnAction(LevelActionParam? param) => revives.LogRevive(LevelActionAdapter.ToRevive(param));

    /// <summary>
    /// Whatever the action says, the values pass through LevelActionAdapter.ToRevive to the revive
    /// log; a boosterId given here does not reach the booster log.
    /// </summary>
    public void OnAction(
        string action, float progressPct, bool accepted, bool offered = false, string? boosterId = null, string? payMethod = null,
        string? playTurnId = null, FieldMap? extraMeta = null) => OnAction(new LevelActionParam
        {
            action = action,
            progressPct = progressPct,
            accepted = accepted,
            offered = offered,
            boosterId = boosterId,
            payMethod = payMethod,
            playTurnId = playTurnId,
            extraMeta = extraMeta,
        });

    /// <summary>
    /// Called after RestoreTurn, as it checks that turns now holds this very id open. If the
    /// restore did not take, no segment is begun for a turn that isn't running.
    /// </summary>
    void BeginLedger(string? playTurnId, int segmentNo)
    {
        if (!string.IsNullOrEmpty(playTurnId) && turns.OpenPlayTurnId == playTurnId)
            ledger.Begin(playTurnId, segmentNo);
    }
}
