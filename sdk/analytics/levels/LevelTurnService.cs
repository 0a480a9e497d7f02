namespace Tarvik.Analytics;

/// <summary>An open turn, in the form in which a game keeps it.</summary>
public sealed class LevelTurnSnapshot
{
    public string? playTurnId;
    public int currentLevel;
    public string? currentLevelId;
    public string? difficulty;

    /// <summary>A turn that is taken up again goes on as its next segment.</summary>
    public int turnSegmentNo;
}

/// <summary>Knows the one play turn that is open. Any thread may ask.</summary>
public sealed class LevelTurnService(EntityLabelService labels) : MySingleton<LevelTurnService>
{
    readonly LevelTurnState _state = new();
    readonly Lock _lock = new();

    public string? OpenPlayTurnId => Locked(static state => state.OpenPlayTurnId);
    public string? LastEndedPlayTurnId => Locked(static state => state.LastEndedPlayTurnId);
    public LevelStatus? LastEndedStatus => Locked(static state => state.LastEndedStatus);
    public LevelTurnSnapshot? CurrentSnapshot => Locked(static state => state.Snapshot);

    public void Apply(ALevelParamV2 param)
    {
        lock (_lock)
            _state.Apply(param);
    }

    public void UpdateTurn(string? difficulty, int? movesLimit, int? timeLimitSec)
    {
        int level;
        lock (_lock)
        {
            if (!_state.SetDifficulty(difficulty))
                return;
            level = _state.Snapshot!.currentLevel;
        }
        SetLevelConfig(level, movesLimit, timeLimitSec);
    }

    /// <summary>Labels the level with its limits, for all its records from now on.</summary>
    public void SetLevelConfig(int currentLevel, int? movesLimit, int? timeLimitSec)
    {
        if (movesLimit is not null)
            labels.SetRegistered(LabelEntityKind.Level, $"{currentLevel}", ZLevelLabelKey.MOVES_LIMIT, movesLimit);
        if (timeLimitSec is not null)
            labels.SetRegistered(LabelEntityKind.Level, $"{currentLevel}", ZLevelLabelKey.TIME_LIMIT_SEC, timeLimitSec);
    }

    /// <summary>Null when none was open.</summary>
    public LevelTurnSnapshot? SuspendTurn() => Locked(static state => state.Suspend());

    public void RestoreTurn(
        string? playTurnId, int currentLevel, string? currentLevelId, string? difficulty, int? movesLimit, int? timeLimitSec, int segmentNo)
    {
        if (string.IsNullOrEmpty(playTurnId))
            return;
        lock (_lock)
            _state.Restore(playTurnId, currentLevel, currentLevelId, difficulty, segmentNo);
        SetLevelConfig(currentLevel, movesLimit, timeLimitSec);
    }

    T Locked<T>(Func<LevelTurnState, T> read)
    {
        lock (_lock)
            return read(_state);
    }
}

/// <summary>Gives every record the turn in which it was made.</summary>
public sealed class TurnCustomInfoRepository(LevelTurnService turns) : IZCustomInfoRepository
{
    public FieldMap GetInfo() => new FieldMap().PutIfNotNull("playTurnId", turns.OpenPlayTurnId);
}
