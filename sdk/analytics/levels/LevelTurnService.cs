namespace Tarvik.Analytics;

/// <summary>An open turn, in the form in which it is kept.</summary>
public sealed class LevelTurnSnapshot
{
    public string? playTurnId;
    public int currentLevel;
    public string? currentLevelId;
    public string? difficulty;
    public int turnSegmentNo;
}

/// <summary>Knows the one play turn that is open.</summary>
public sealed class LevelTurnService : MySingleton<LevelTurnService>
{
    public string? OpenPlayTurnId => null;
    public string? LastEndedPlayTurnId => null;
    public LevelStatus? LastEndedStatus => null;
    public LevelTurnSnapshot? CurrentSnapshot => null;

    public LevelTurnSnapshot? SuspendTurn() => null;
}
