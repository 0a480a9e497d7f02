/*
 * Plays real levels through their lessons and hints and adds pictures at chosen moments. The job
 * scenes let a Pupil follow each lesson, or go on alone, until the job is done; the hints scene
 * takes one level from teardown into assembly, asking by the hint button; the panels scene runs
 * the album's and the shop's lessons before the style tips. They read static state such as
 * Pupil.Taught and GameFlow.Instance, so a level is launched first.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>
/// "guide-job-N": each moment of the first three jobs at which a lesson shows, for a player with a mouse who follows them.
/// </summary>
sealed class GuideJobScene(int job) : Exhibit
{
    public GuideJobScene() : this(0) { }

    public override string Name => $"guide-job-{job + 1}";

    /// <summary>
    /// Jobs 0 to 2 become guide-job-1 to guide-job-3.
    /// </summary>
    public override IEnumerable<Exhibit> Variants => Enumerable.Range(0, 3).Select(each => new GuideJobScene(each));

    protected override void Show()
    {
        var level = Pupil.Launch(job, mouse: true);
        var pupil = new Pupil(level, mouse: true);
        if (job == 0)
        {
            Rig.Until(() => level.Hints.demo.onScrew != null);
            Rig.Seconds(0.5);
            AddToStrip();
        }
        // The limit of 40 moves ends the scene even if the pupil gets stuck before the job is
        // done.
        for (int moves = 0; level.phase != Phase.Done && moves < 40; moves++)
        {
            pupil.Look();
            if (!level.RepairBench.taskOpen && (Pupil.Taught || level.hud.TutLineOn))
                AddToStrip();
            // A tutorial line alone is worth a picture but can't be followed, so the pupil goes on
            // alone then, as it does while a repair task is open.
            if (Pupil.Taught && !level.RepairBench.taskOpen)
                pupil.Follow();
            else
                pupil.GoOnAlone();
        }
    }
}

/// <summary>
/// The hint button's burst, a hint to take out, to put back and, in three taps, on the bench, a carried part's ghost, and the magnifier's skins.
/// </summary>
sealed class GuideHintsScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        var level = Pupil.Launch(1);
        Boosters.Give(3, "scene", null);
        Rig.Until(() => Pupil.Taught);
        new Pupil(level, mouse: false).Follow();
        // One tap, three pictures of the same burst: 0.2, 0.4 and 1.65 seconds after it.
        Tap(0.2);
        AddToStrip();
        Rig.Seconds(0.2);
        AddToStrip();
        Rig.Seconds(1.25);
        AddToStrip();
        // The pattern fails on null too, so this stops at the first hint that isn't a screw, or
        // when there is no hint.
        while (level.Queries.Hint is { screw: true } screw)
            Play(level.Moves.Remove(screw));
        level.Hints.Glints.ScrewGlint(120, 640);
        Rig.Seconds(0.2);
        AddToStrip();
        Tap(1.65);
        AddToStrip();

        Play(level.Shortcuts.CheatSkipTear());
        Rig.Seconds(1);
        foreach (double seconds in (double[])[2.8, 2.5, 2])
        {
            Tap(seconds);
            AddToStrip();
        }
        Rig.Until(() => level.RepairBench.benchPart == null && !level.Busy);
        while (!level.Assembling)
            Play(level.Shortcuts.CheatSkipStep());
        Rig.Seconds(4);
        // The flag is static, so it is put back after its one picture.
        Ads.Offered = true;
        Rig.Frames();
        AddToStrip();
        Ads.Offered = false;
        Tap(1.55);
        AddToStrip();
        level.Hints.StopButtonHint();
        // Needs a part to be hinted. The finger stays down until after the picture, because the
        // ghost belongs to a carried part.
        var finger = TouchScreen.Press(level.world.ToScreen(level.Picking.GrabPoint(level.Queries.Hint!)));
        Rig.Frames(2);
        finger.MoveTo(level.world.ToScreen(110, 800));
        Rig.Seconds(0.5);
        AddToStrip();
        finger.Lift();

        var shelf = new UiLayer("Skins", 50);
        UiKit.Veil("mat", shelf, Colour.Hex(0x2B547C));
        // Three to a row: the fifth skin, i = 4, lies at x = 120, y = 290.
        foreach (var (i, (path, _)) in GuidanceArt.Paths.Where(art => art.Path.Contains("lens")).Index())
            UiKit.Img("lens", shelf.stage, UiKit.Load(path), 150 * (i % 3) - 30, 40 + 250 * (i / 3), 250, 250);
        AddToStrip();
    }

    /// <summary>
    /// Runs frames until the sequence ends, so that the scene's steps stay in order.
    /// </summary>
    static void Play(TweenTask sequence) => Rig.Until(() => sequence.IsCompleted);

    static void Tap(double thenWait)
    {
        UiInput.Tap(GameFlow.Instance!.hint.Centre!.Value);
        Rig.Seconds(thenWait);
    }
}

/// <summary>The album's and the shop's lessons, switched on; then the tips of the style step.</summary>
sealed class GuidePanelsScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        JobTuts.AlbumLesson = JobTuts.ShopLesson = true;
        var level = Pupil.Launch(StyleBench.StickerJob);
        var flow = GameFlow.Instance!;
        Economy.Set(900);
        flow.album.Snap(level, 6, level.data.key, "Toaster", "");
        Rig.Seconds(4);
        foreach (int job in (int[])[5, 6])
        {
            var lesson = flow.jobTuts.Run(job);
            // The wait comes before each check, so a lesson has 1.6 seconds to show its next step,
            // or to end, before it is pictured and tapped.
            for (Rig.Seconds(1.6); !lesson.IsCompleted; Rig.Seconds(1.6))
            {
                AddToStrip();
                UiInput.Tap(Pointer.Target);
            }
        }

        level.ToStyleStep();
        Rig.Seconds(1);
        AddToStrip();
        flow.StartLevel(StyleBench.PaintJob);
        var pupil = new Pupil(flow.Level!.ToStyleStep(), mouse: true);
        for (int tip = 0; tip < 2; tip++)
        {
            AddToStrip();
            pupil.Follow();
        }
    }
}
