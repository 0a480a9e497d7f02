namespace Velmora.Bench;

/// <summary>
/// What the bench and the shop's panels may ask of the flow above them: who has the screen, and what the player may do now. A bench
/// without a flow is always in the player's hands, so each answer here is the one that fits that.
/// </summary>
public interface IFlow
{
    static readonly IFlow None = new NoFlow();

    static IFlow Now => BenchGame.Instance?.Flow ?? None;

    /// <summary>The interface stands.</summary>
    bool Booted => false;

    /// <summary>From 0; -1 until the first job.</summary>
    int JobIndex => -1;

    /// <summary>On the shop's wall. In shop windows, clocks stand at ten past ten.</summary>
    float Hour => 10 + 10 / 60f;

    /// <summary>The job is in the player's hands.</summary>
    bool StepReady => true;

    /// <summary>A scene owns the screen, and the bench takes no input.</summary>
    bool Cinematic => false;

    /// <summary>The counter waits for the player to tap the parcel.</summary>
    bool BoxWait => false;

    /// <summary>For probes that play at being put away.</summary>
    bool Paused => false;

    /// <summary>A panel lies over the bench; among them, but not counted here, the job sheet and the settings.</summary>
    bool OverlayOpen => false;
    bool SheetOpen => false;
    bool SettingsOpen => false;

    /// <summary>The style card is up; somebody talks; a day card or the bill covers the screen.</summary>
    bool StyleUp => false;
    bool Talking => false;
    bool DayCardUp => false;
    bool BillUp => false;

    /// <summary>The job is over and its pay lies ready; the button for it can be seen.</summary>
    bool PayDue => false;
    bool DoneShown => false;

    /// <summary>A job from the album, played once more.</summary>
    bool Replaying => false;

    /// <summary>There is no job: the card says that all are done.</summary>
    bool NoJobsUp => false;

    /// <summary>New presses don't reach the job; the job stands still.</summary>
    bool BenchLocked => false;
    bool LevelHeld => false;

    /// <summary>An overlay covers the whole bench, so a still picture will do; the bench must not be drawn at all.</summary>
    bool BenchCovered => false;
    bool BenchHidden => false;

    /// <summary>For pacing: a list may scroll; a scene plays; that scene waits for the player.</summary>
    bool ListOpen => false;
    bool SceneBusy => false;
    bool SceneWaits => false;

    sealed class NoFlow : IFlow;
}
