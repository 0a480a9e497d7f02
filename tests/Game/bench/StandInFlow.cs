namespace GameTests;

/// <summary>A flow that says only what a test wants it to.</summary>
sealed class StandInFlow : IFlow
{
    public Func<bool> Locked = No, Holds = No, Covers = No, Lists = No, Plays = No, Waits = No;
    public float Hour { get; init; }

    bool IFlow.BenchLocked => Locked();
    bool IFlow.LevelHeld => Holds();
    bool IFlow.BenchCovered => Covers();
    bool IFlow.ListOpen => Lists();
    bool IFlow.SceneBusy => Plays();
    bool IFlow.SceneWaits => Waits();

    static bool No() => false;
}
