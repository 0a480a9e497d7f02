/*
 * Follows a single play turn from level record to level record. Apply opens a turn on a start,
 * completes later records from the remembered fields and ends the turn on a pass, fail or skip.
 * Suspend hands out a snapshot and closes the turn for the time being, and Restore opens one from
 * given values. There is no lock here: LevelTurnService makes its calls under its own.
 */
namespace Tarvik.Analytics;

/// <summary>The one play turn that there is: open, suspended or over.</summary>
sealed class LevelTurnState
{
    string? _playTurnId;
    int _currentLevel;
    string? _currentLevelId;
    string? _difficulty;
    /// <summary>
    /// Not cleared by Suspend, unlike LastEndedStatus. Apply compares it with a repeated ending to
    /// see whether that belongs to the turn already over.
    /// </summary>
    LevelStatus? _lastTerminalStatus;
    int _segmentNo;

    public enum Phase
    {
        None,
        Open,
        Ended,
        Suspended,
    }

    public Phase CurrentPhase { get; private set; }
    public string? LastEndedPlayTurnId { get; private set; }

    /// <summary>Forgotten when a turn is suspended.</summary>
    public LevelStatus? LastEndedStatus { get; private set; }

    public string? OpenPlayTurnId => CurrentPhase == Phase.Open ? _playTurnId : null;

    public LevelTurnSnapshot? Snapshot => CurrentPhase != Phase.Open ? null : new LevelTurnSnapshot
    {
        playTurnId = _playTurnId,
        currentLevel = _currentLevel,
        currentLevelId = _currentLevelId,
        difficulty = _difficulty,
        turnSegmentNo = _segmentNo,
    };

    /// <summary>Moves on with one level record, and fills in what the record doesn't say of its turn.</summary>
    public void Apply(ALevelParamV2 param)
    {
        // After a pass of level 5, a second pass or a late heartbeat of level 5 gets the old
        // turn's id. A fail of level 5, or a heartbeat of level 6, opens a turn of its own.
        var status = param.Status;
        bool isTerminal = status is LevelStatus.Pass or LevelStatus.Fail or LevelStatus.Skip;
        if (status == LevelStatus.Start)
        {
            // A start replaces whatever turn there was, even an open one, which then isn't noted
            // as ended.
            SeedFrom(param);
        }
        else if (CurrentPhase is Phase.Open or Phase.Suspended)
        {
            FillMissing(param);
            if (isTerminal)
                EndTurn(status);
        }
        else if (CurrentPhase == Phase.Ended && !ConflictsWithCache(param) && (!isTerminal || status == _lastTerminalStatus))
        {
            // Told twice, or late: it still belongs to the turn that is over.
            FillMissing(param);
        }
        else
        {
            // After a restart, or in a game that tells of no start.
            SeedFrom(param);
            // Has to follow SeedFrom, which opens the turn and sets the id that EndTurn notes
            // down.
            if (isTerminal)
                EndTurn(status);
        }
    }

    /// <summary>
    /// Tells whether a turn is open, not whether the difficulty changed: an empty one is ignored
    /// and still gives true. LevelTurnService relies on this when it reads the snapshot right
    /// after.
    /// </summary>
    public bool SetDifficulty(string? difficulty)
    {
        if (CurrentPhase != Phase.Open)
            return false;
        if (!string.IsNullOrEmpty(difficulty))
            _difficulty = difficulty;
        return true;
    }

    public LevelTurnSnapshot? Suspend()
    {
        // Taken before the phase changes, since Snapshot is null outside an open turn. The fields
        // stay, so a late record can still be completed from them.
        if (Snapshot is not { } snapshot)
            return null;
        (LastEndedStatus, CurrentPhase) = (null, Phase.Suspended);
        return snapshot;
    }

    public void Restore(string playTurnId, int currentLevel, string? currentLevelId, string? difficulty, int segmentNo)
    {
        (_playTurnId, _currentLevel, _currentLevelId, _difficulty, _segmentNo) =
            (playTurnId, currentLevel, currentLevelId, difficulty, segmentNo);
        CurrentPhase = Phase.Open;
    }

    void SeedFrom(ALevelParamV2 param)
    {
        // Writes the new id into the record itself, so that record and state name the same turn.
        if (string.IsNullOrEmpty(param.playTurnId))
            param.playTurnId = Guid.NewGuid().ToString();
        Restore(param.playTurnId, param.currentLevel, param.currentLevelId, param.difficulty, segmentNo: 1);
    }

    /// <summary>
    /// Level 0, a null id and an empty or UNKNOWN difficulty count as not told; anything else the
    /// record says stands. UNKNOWN is replaced only if the turn has a difficulty to offer.
    /// </summary>
    void FillMissing(ALevelParamV2 param)
    {
        if (string.IsNullOrEmpty(param.playTurnId))
            param.playTurnId = _playTurnId;
        if (param.currentLevel == 0)
            param.currentLevel = _currentLevel;
        param.currentLevelId ??= _currentLevelId;
        if (param.difficulty is null or "" or ZParam.UNKNOWN && !string.IsNullOrEmpty(_difficulty))
            param.difficulty = _difficulty;
    }

    /// <summary>
    /// Only what the record does tell can conflict. Level 0 with a null id fits any turn, but an id
    /// given where the turn has none is a conflict.
    /// </summary>
    bool ConflictsWithCache(ALevelParamV2 param) =>
        (param.currentLevel != 0 && param.currentLevel != _currentLevel)
        || (param.currentLevelId is not null && param.currentLevelId != _currentLevelId);

    void EndTurn(LevelStatus status)
    {
        CurrentPhase = Phase.Ended;
        LastEndedStatus = _lastTerminalStatus = status;
        LastEndedPlayTurnId = _playTurnId;
    }
}
