/*
 * Shows the end of a job from the customer's side, and a customer's arrival. HandBack plays the
 * story to the hand-back beat; the two thanks scenes and CarryScene start from there, and each
 * then waits and films in its own way. WalkInScene starts the story itself, because it has to stop
 * at the earlier arrival beat.
 */
using Testing;

namespace Look;

/// <summary>A customer's thanks, with the mended device on the counter.</summary>
sealed class ThanksScene(int job) : Exhibit
{
    public ThanksScene() : this(0) { }

    public override string Name => $"thanks-{job + 1}";
    public override IEnumerable<Exhibit> Variants => Enumerable.Range(0, 36).Select(static job => new ThanksScene(job));

    /// <summary>Until the job's device, with all that can be found in it, is on its way back to its owner.</summary>
    public static void HandBack(int job)
    {
        // Counted from zero, unlike the names: job 0 gives "thanks-1". The startup steps come
        // after it, so that the story begins at this job.
        Velmora.Player.Save.Data.job = job;
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        TapUntil(() => flow.StepReady);
        var level = flow.Level!;
        // Found items are recalled before the win is forced, while the level is still being
        // played, so that the device goes back with them.
        level.parts.FindAll(FoundItems.IsFound).ForEach(level.FoundItems.RecallFound);
        level.Shortcuts.CheatWin();
        TapUntil(() => flow.counter.Beat == "handback");

        // Each check first pushes the story on, then tests, so taps and talk can't hold up the
        // wait.
        void TapUntil(Func<bool> reached) => Rig.Until(() =>
        {
            flow.AutoAdvance();
            return reached();
        }, seconds: 90);
    }

    protected override void Show()
    {
        HandBack(job);
        Rig.Until(() => GameFlow.Instance!.talk.LineOut);
        Rig.Seconds(1);
    }
}

/// <summary>
/// The same moment as ThanksScene, in a broad landscape window.
/// </summary>
sealed class ThanksWideScene(int job) : Exhibit
{
    public ThanksWideScene() : this(0) { }

    public override string Name => $"thanks-wide-{job + 1}";
    public override IEnumerable<Exhibit> Variants => Enumerable.Range(0, 36).Select(static job => new ThanksWideScene(job));
    public override (int Width, int Height) Size => (1280, 800);

    protected override void Show()
    {
        ThanksScene.HandBack(job);
        Rig.Until(() => GameFlow.Instance!.talk.LineOut);
        Rig.Seconds(1);
    }
}

/// <summary>The mended device in its parcel; then how its owner takes it into their arms and carries it out.</summary>
sealed class CarryScene(int job) : Exhibit
{
    public CarryScene() : this(0) { }

    public override string Name => $"carry-{job + 1}";
    // The last customer leaves the device to the shop.
    public override IEnumerable<Exhibit> Variants => Enumerable.Range(0, 35).Select(static job => new CarryScene(job));
    public override (int Width, int Height) Size => (1280, 800);

    protected override int StripColumns => 4;

    protected override void Show()
    {
        ThanksScene.HandBack(job);
        var flow = GameFlow.Instance!;
        Rig.Seconds(1.5);
        AddToStrip();
        Rig.Until(() =>
        {
            flow.AutoAdvance();
            // Matches only once there is a pose cut whose stand has a positive X; a null poseCut
            // simply keeps the story advancing.
            return flow.counter.Customers.poseCut is { stand.X: > 0 };
        }, seconds: 90);
        // Eleven waits, two seconds in all, follow the one picture above: twelve pictures, three
        // rows of four. The uneven steps set how closely each part of the movement is filmed.
        foreach (double wait in (double[])[0.1, 0.2, 0.2, 0.1, 0.2, 0.6, 0.2, 0.1, 0.1, 0.1, 0.1])
        {
            Rig.Seconds(wait);
            AddToStrip();
        }
    }
}

/// <summary>How a customer comes in through the door of a wide window.</summary>
sealed class WalkInScene(int job, int width, int height) : Exhibit
{
    public WalkInScene() : this(2, 1280, 800) { }

    public override string Name => $"walk-in-{job + 1}-{width}";
    /// <summary>
    /// Three jobs in two window sizes make six exhibits. The width in the name keeps the two sizes
    /// of a job apart, as in "walk-in-2-1280" and "walk-in-2-1920".
    /// </summary>
    public override IEnumerable<Exhibit> Variants => new[] { 1, 2, 16 }.SelectMany(static each =>
        new[] { (1280, 800), (1920, 1080) }.Select(screen => new WalkInScene(each, screen.Item1, screen.Item2)));
    public override (int Width, int Height) Size => (width, height);
    protected override int StripColumns => 4;

    protected override void Show()
    {
        Velmora.Player.Save.Data.job = job;
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        Rig.Until(() =>
        {
            // No further advance once the beat is reached, or the story could be pushed past the
            // arrival before it is filmed.
            if (flow.counter.Beat != "arrive")
                flow.AutoAdvance();
            return flow.counter.Beat == "arrive";
        }, seconds: 90);
        // The picture comes before the wait, so the sixteen run from 0 to 15 * 0.08 = 1.2 seconds.
        for (int frame = 0; frame < 16; frame++)
        {
            AddToStrip();
            Rig.Seconds(0.08);
        }
    }
}
