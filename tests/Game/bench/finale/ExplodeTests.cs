/*
 * Checks the exploded view at the end of a job, from its bare curves to whole runs on the test
 * bench. The tests of ExK, TurnAngle and ExDir call plain functions; those that open a level do so
 * inside Rig.Run. Exploding opens the bench with a finale block in its plan and starts the view,
 * after which a test steps time and reads Curves, Flying and the parts. The later tests cover what
 * happens around a view: skipping, faults, release of the job, and baked plans with the hash that
 * ties them to it.
 */
using static Velmora.Bench.ExplodeCurves;

namespace GameTests;

public class ExplodeTests
{
    /// <summary>
    /// Single throws if no flight or more than one has this id, so a wrong id fails at once.
    /// </summary>
    static ExPart Flying(Level level, string id) => level.Finale.Exploded.Flying.Single(e => e.p.Id == id);

    static Level Exploding(string block = "{}")
    {
        var level = TestBench.Open(plan: $"finale: {block}");
        // ReplayExplode returns false when it is refused, as it is during a running view; without
        // this check a test could go on with no view at all.
        Assert.True(level.Finale.Exploded.ReplayExplode());
        return level;
    }

    /// <summary>
    /// A clickAt of -1 means no click. On the way back the delays are reversed: with exBackAt 2 and
    /// exDmax 0.1, delay 0.1 sets off at 2 and is at 0.875 by 2.125, whereas delay 0 is still fully
    /// out at 2.1 and home at 2.35. With a click at 3 the part sits out the common return and is
    /// half way home at 3.2.
    /// </summary>
    [Theory]
    [InlineData(0, -1, 0.3f, 0)]
    [InlineData(0, -1, 0.6f, 1)]
    [InlineData(0, -1, 0.4625f, 1.154f)]
    [InlineData(0.1f, -1, 2.125f, 0.875f)]
    [InlineData(0, -1, 2.1f, 1)]
    [InlineData(0, -1, 2.35f, 0)]
    [InlineData(0, 3, 2.9f, 1)]
    [InlineData(0, 3, 3.2f, 0.5f)]
    public void APartOvershootsHangsAndComesBackInReverseOrder(float delay, float clickAt, float t, float share) =>
        Assert.Equal(share, new ExplodeCurves { exBackAt = 2, exDmax = 0.1f }.ExK(delay, clickAt, 0.4f, t), 0.002f);

    /// <summary>
    /// Beyond 1 the angle stays at the full turn, as 1.2 shows.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.07f, 28.45f)]
    [InlineData(0.52f, 95)]
    [InlineData(0.76f, 285)]
    [InlineData(1.2f, 360)]
    public void TheTurnRunsThroughItsKnots(float u, float degrees) => Assert.Equal(degrees, TurnAngle(u), 0.01f);

    /// <summary>
    /// Text that is not understood gives the zero vector and no error: a capital axis, two numbers
    /// instead of three, or null. Spaces are ignored, and an empty number between commas counts as
    /// 0.
    /// </summary>
    [Theory]
    [InlineData(" -z ", 0, 0, -1)]
    [InlineData("+X", 0, 0, 0)]
    [InlineData("1,2", 0, 0, 0)]
    [InlineData("1.5,, -3e0", 1.5f, 0, -3)]
    [InlineData(null, 0, 0, 0)]
    public void DirectionsAreRead(string? text, float x, float y, float z) => Near.Equal(new Vector3(x, y, z), ExDir(text));

    [Fact]
    public void TheLastPartClicksInAndThenItsScrews() => Rig.Run(() =>
    {
        var level = Exploding("{last: 'lid'}");
        var curves = level.Finale.Exploded.Curves;
        // The common return ends here: exDmax is spent once on the staggered way out and once on
        // the way back, and the last flight home takes 0.25.
        float home = 2 * curves.exDmax + 0.6f + 1.1f + 0.25f;
        float[] clicks = [.. level.Finale.Exploded.Flying.Where(e => e.clickAt >= 0).Select(e => MathF.Round(e.clickAt - home, 3))];
        Assert.Equal([0.3f, 0.7f, 0.74f], clicks);
        // The snap follows the last click, at 0.74, by 0.15.
        Assert.Equal(home + 0.89f, curves.exSnapAt, 0.001f);
    });

    [Fact]
    public void ThePlanPinsHingesAndLengthensTheHold() => Rig.Run(() =>
    {
        var level = Exploding("{last: '-', basePart: '-', parts: [{id: 'board', home: true}, {id: 'lid', hinge: '+x:70', pivot: '+z'}]}");
        var curves = level.Finale.Exploded.Curves;
        Assert.Equal(curves.exDmax + 2.2f, curves.exBackAt, 0.001f);
        // Holds the view at time 1, so that after 3 s explodeT is still 1 and the parts can be
        // measured fully out.
        ExplodedView.ExplodeHoldAt = 1;
        Rig.Seconds(3);
        var (board, lid) = (level.byId["board"], level.byId["lid"]);
        Assert.Equal(1, level.Finale.Exploded.explodeT);
        Assert.Equal(Vector3.Zero, Flying(level, "board").slot);
        // A part pinned at home has no way to go but may still tilt by up to 3 degrees.
        Assert.True(Maths.Angle(board.homeQuat, board.obj.LocalRotation) <= 3.01f);
        Assert.Equal(70, Maths.Angle(lid.homeQuat, lid.obj.LocalRotation), 0.1f);
    });

    [Fact]
    public void TheCdPlayerShowsItsFaceAllTheWhile() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("cdboombox");
        // The check runs before each step, so it covers the view from its first frame to its last.
        for (level.Finale.Exploded.ReplayExplode(); level.Finale.Exploded.explodeOn; Rig.Frames())
            Assert.True(Vector3.Dot(level.View.WayOut(level.byId["front"]), level.ToCamera(level.device.Position)) > 0.5f);
    });

    [Fact]
    public void APartThatWouldOvertakeItsCoverIsHeldBack() => Rig.Run(() =>
    {
        var level = Exploding("{parts: [{id: 'board', push: 3}]}");
        Assert.True(Flying(level, "board").scale < 1);
        // Shrinking the scale alone is not enough: the board's way must also end up shorter than
        // that of the lid covering it.
        Assert.True(Flying(level, "board").slot.Length() < Flying(level, "lid").slot.Length());
    });

    [Fact]
    public void APartThatWouldSinkIntoTheDeskLiftsTheDevice() => Rig.Run(() =>
    {
        var level = Exploding("{aim: '+z', turn: 0, lift: 0, baseOut: 8, near: 1}");
        // The lower of the desk and the device's underside is the limit, as a device may already
        // reach below the desk top.
        float floor = MathF.Min(BenchWorld.DeskTop, WorldFx.BoundsOf(level.device).Min.Y);
        Assert.True(level.Finale.Exploded.Curves.exTable > 0);
        Rig.Seconds(1.2);
        Assert.True(WorldFx.BoundsOf(level.byId["base"].obj).Min.Y > floor - 0.3f);
    });

    [Fact]
    public void AReplayTakesTheTouchKeepsOtherMovesAndGivesTheBenchBack() => Rig.Run(() =>
    {
        var (level, heard) = (Exploding(), new List<string>());
        var (view, lid) = (level.Finale.Exploded, level.byId["lid"]);
        GameAudio.Played += (name, _, _, _) => heard.Add(name);
        Rig.Seconds(0.1);
        // This early a touch is swallowed without skipping the view. The next line shows that a
        // second replay and a bake are refused meanwhile.
        Assert.True(level.Finale.ShowTakesTouch());
        Assert.False(view.explodeSkipped || view.ReplayExplode() || view.BakeFinale() != null);
        Rig.Seconds(0.6);
        Assert.True(level.Lock.InputLocked && UiLayer.all.Exists(layer => layer.Deaf) && !ShowFx.FxLayer.Deaf);
        // Stands for a move by someone else during the view. The view must take back only its own
        // offset; putting the lid at homePos would wipe this out.
        lid.obj.LocalPosition += Vector3.One;
        level.Finale.ShowTakesTouch();
        Rig.Frames();
        Assert.False(view.explodeOn || level.Lock.InputLocked || level.Finale.Ui.Hidden);
        Near.Equal(lid.homePos + Vector3.One, lid.obj.LocalPosition);
        // The list is complete, so the skipped view may not play the sounds it had still to come.
        Assert.Equal([WinMix.Name, "fin_lock"], heard);
    });

    [Fact]
    public void AFaultInTheViewEndsItAndGivesTheBenchBack() => Rig.Run(() =>
    {
        var view = Exploding().Finale.Exploded;
        ((List<ExPart>)view.Flying).Add(null!);
        Rig.Frames(2);
        // The level is fetched anew through BenchGame, as only the view was kept.
        Assert.False(view.explodeOn || BenchGame.Instance!.Level!.Lock.InputLocked || BenchGame.Instance.Level.Finale.Ui.Hidden);
        Rig.ExpectLog("[explode] testbox: the view ends early");
        Rig.ExpectLog("[frame] the level's tick threw");
    });

    [Fact]
    public void WhoeverWaitsForAViewThatIsCutShortGoesOn() => Rig.Run(() =>
    {
        var view = TestBench.Open().Finale.Exploded.Explode(replay: true);
        // Releasing the job has to complete the task, or whoever awaits the view would wait
        // forever.
        BenchGame.Instance!.ReleaseJob();
        Assert.True(view.IsCompleted);
    });

    /// <summary>
    /// KEY and PLAN are filled in by the test. A store is followed only with version 7 and the hash
    /// of this very job; an older version, a foreign hash or broken text each fall back to the
    /// unbaked view.
    /// </summary>
    [Theory]
    [InlineData("{version: 7, plans: {KEY: PLAN}}", true)]
    [InlineData("{version: 6, plans: {KEY: PLAN}}", false)]
    [InlineData("{version: 7, plans: {'testbox|0000000000000000': PLAN}}", false)]
    [InlineData("{version: 7, plans: [", false)]
    public void ABakedPlanIsFollowedOnlyWhenItIsForThisJob(string store, bool followed) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var plan = level.Finale.Exploded.BakeFinale()!;
        // Baking works the view out without showing it, so nothing may be left locked or hidden.
        Assert.False(level.Finale.explodeOn || level.Lock.InputLocked || level.Finale.Ui.Hidden);
        SampleBeats.Write(FinalePlans.Resource,
            store.Replace("KEY", $"'testbox|{plan.hash}'").Replace("PLAN", "{parts: {lid: [0.25, 0.5], base: [1]}}"));
        FinalePlans.Reload();
        level.Finale.Exploded.ReplayExplode();
        // The two numbers of a part are its delay and its scale.
        Assert.Equal(followed, Flying(level, "lid") is { delay: 0.25f, scale: 0.5f });
        Assert.Equal(followed ? 0 : 1, Rig.CountLogged("no baked finale plan"));
    });

    [Theory]
    [InlineData("role: 'boss', winTune: 'rock', tasks: [{part: 'board', game: 'tape', tier: 2, board: 9}]", true)]
    [InlineData("tasks: [{part: 'board', game: 'tape'}], twins: true", false)]
    [InlineData("tasks: [{part: 'board', game: 'tape'}], finale: {yaw: 0}", false)]
    public void TheHashFollowsOnlyWhatShapesTheView(string plan, bool same)
    {
        // Pins the hash to 64-bit FNV-1a in small hex digits. Another algorithm or spelling would
        // no longer match the keys of plans already baked.
        Assert.Equal("cbf29ce484222325 af63dc4c8601ec8c", FinalePlans.Hash("") + " " + FinalePlans.Hash("a"));
        Assert.Equal(same, HashOf(plan) == HashOf("tasks: [{part: 'board', game: 'tape'}]"));

        static string? HashOf(string plan)
        {
            string? hash = null;
            // Every plan gets a run of its own, and the hash is carried out of it through the
            // captured variable.
            Rig.Run(() => hash = TestBench.Open(plan: plan).Finale.Exploded.exPlanHash);
            return hash;
        }
    }
}
