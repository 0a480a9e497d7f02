/*
 * Checks BenchGame around the job: pay, starting and replacing jobs, standing still, long or
 * failing frames, the frame rate and the layout. TestBench.Boot gives a bench on which the test
 * starts jobs itself, TestBench.Open one whose job is running. Tests change input, flow or
 * settings first and then let time pass through Rig.Frames, Rig.Seconds or Step. Whether
 * level.time grows tells them if the job is moving.
 */
namespace GameTests;

public class BenchGameTests
{
    /// <summary>
    /// Rows two and three differ only in the replaced parts: five of them bring 18 down to 15. Rows
    /// one and five differ only in the job's index, which raises 20 to 35.
    /// </summary>
    [Theory]
    [InlineData(0, 10, 0, 0, 20)]
    [InlineData(0, 30, 3, 0, 18)]
    [InlineData(0, 30, 3, 5, 15)]
    [InlineData(0, 20, 2, 1, 17)]
    [InlineData(9, 10, 0, 0, 35)]
    public void TheInvoiceGoesByFeePartsAndTips(int index, float seconds, int mistakes, int replaced, int pay) =>
        Assert.Equal(pay, BenchGame.Invoice(index, seconds, 20, mistakes, replaced));

    [Fact]
    public void JobsWrapRoundAndLeaveNothingBehind() => Rig.Run(() =>
    {
        var bench = TestBench.Boot();
        // Indexes wrap round the 20 jobs in both directions: -1 becomes 19, and 20 becomes 0.
        bench.StartJob(-1);
        var old = bench.Level!;
        // Held from before the next start, so that the test can ask afterwards whether the old
        // job's objects are gone.
        var material = old.byId["lid"].renderers[0].Material!;
        Assert.Equal(19, bench.JobIndex);

        bench.StartJob(20);
        Rig.Frames();
        Assert.Equal(0, bench.JobIndex);
        Assert.False(old.alive || old.root.Alive || material.Alive || old.View.contactMat.Alive);
        Rig.ExpectLog("[perf] job 1 testbox start: free ");
    });

    [Fact]
    public void ABenchThatStoodStillForHoursWakesWithWhateverThePlayerDoes() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Action[] deeds =
        [
            () => Input.ReportWheel(1), () => Input.ReportKey(Key.Escape, true), () => Input.ReportMouseButton(MouseButton.Right, true),
            () => Screen.Resize(Screen.Width + 10, Screen.Height), () => TouchScreen.Tap(new Vector2(20, 300)),
        ];
        foreach (var deed in deeds)
        {
            // Each frame now lasts a minute, so 62 frames make just over an hour. The normal step
            // must be back before the next check, which counts in seconds.
            Clock.FixedStep = 60;
            Rig.Frames(62);
            Clock.FixedStep = 1 / 60f;
            // First shows that the bench really stands still; otherwise the deed would prove
            // nothing.
            float stood = level.time;
            Rig.Seconds(1);
            Assert.Equal(stood, level.time);

            deed();
            // Releases whatever the deed may have pressed, so that nothing is still held when the
            // next one is tried.
            Input.ReportKey(Key.Escape, false);
            Input.ReportMouseButton(MouseButton.Right, false);
            Rig.Seconds(1);
            Assert.InRange(level.time - stood, 0.9f, 1.1f);
        }
    });

    [Fact]
    public void AJobThatCannotBeBuiltLeavesTheBenchEmptyAndRunning() => Rig.Run(() =>
    {
        var bench = TestBench.Boot();
        var load = bench.loadOverride!;
        bench.StartJob(0);
        // Without the override the test device can't be loaded. The job that was running is gone
        // all the same, so Level is null.
        bench.loadOverride = null;
        bench.StartJob(1);
        Rig.ExpectLog("testbox");
        Assert.Null(bench.Level);

        var mode = System.Runtime.GCSettings.LatencyMode;
        // Here the device loads, but the missing list makes the building throw. The half-built job
        // must leave the scene, and the garbage collector's latency mode must be as before.
        bench.loadOverride = key => load(key)!.With(device => device.data.parts[1].after = null!);
        Assert.ThrowsAny<Exception>(() => bench.StartJob(2));
        Rig.Frames(2);
        Assert.Null(bench.Level);
        Assert.Null(Scene.Find("Job 3 testbox"));
        Assert.Equal(mode, System.Runtime.GCSettings.LatencyMode);

        bench.order = [];
        bench.StartJob(0);
        Rig.ExpectLog("there is no job to start");
    });

    /// <summary>
    /// The 0.3 seconds are cut to 0.05. At 12 frames a second a normal frame takes about 0.083, so
    /// the limit has to be wider there, or the job would run slow.
    /// </summary>
    [Theory]
    [InlineData(60, 0.05f)]
    [InlineData(12, 0.1f)]
    [InlineData(0, 0.05f)]
    public void ALongFrameIsCapped(int frameRate, float stepped) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        App.FrameRateTarget = frameRate;
        BenchGame.Instance!.Step(0.3f);
        Assert.Equal(stepped, level.time);
    });

    [Fact]
    public void AFaultOfEveryFrameIsReportedEveryFiveSecondsAndTheJobGoesOn() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        BenchGame.Instance!.onFrame = _ => throw new InvalidOperationException();
        // The first throw is reported at once and the next report comes five seconds later, so 5.5
        // seconds hold two. The second also counts the throws in between.
        Rig.Seconds(5.5);
        Assert.Equal(5.5f, level.time, 0.05f);
        Assert.Equal(2, Rig.CountLogged("[frame] the frame threw"));
        Rig.ExpectLog("more times since the last report): the frame goes on");
        Rig.ExpectLog("[frame] the frame threw: the frame goes on");
    });

    [Theory]
    [InlineData("resting is off", 60)]
    [InlineData("calm", 12)]
    [InlineData("list", 30)]
    [InlineData("spinner", 30)]
    [InlineData("scene plays", 60)]
    [InlineData("scene waits", 30)]
    public void TheFrameRateDropsWhileThePlayerIsAway(string state, int rate) => Rig.Run(() =>
    {
        var bench = TestBench.Boot();
        bench.StartJob(0);
        Pacing.RestOn = () => state != "resting is off";
        // "scene waits" makes both Plays and Waits true: a playing scene keeps 60 frames, and one
        // that waits for the player drops to 30.
        bench.Flow = new StandInFlow
        {
            Holds = () => true,
            Lists = () => state == "list",
            Plays = () => state.StartsWith("scene"),
            Waits = () => state == "scene waits",
        };
        if (state == "spinner")
            bench.Level!.Finale.Power.spinners.Add((bench.Level.inner, Vector3.Up, 1));

        // The player counts as away after about ten seconds: nothing has changed at 9.5, and at
        // 10.5 the rate has dropped.
        Rig.Seconds(9.5);
        Assert.Equal(60, App.FrameRateTarget);
        Rig.Seconds(1);
        Assert.Equal((rate, rate < 60), (App.FrameRateTarget, Pacing.Resting));
        Input.ReportMouseMove(new Vector2(5, 5));
        Rig.Frames();
        Assert.Equal(60, App.FrameRateTarget);
    });

    [Fact]
    public void ACoveredBenchStandsStillAsAPictureOfItself() => Rig.Run(320, 240, () =>
    {
        var level = TestBench.Open();
        var bench = BenchGame.Instance!;
        Rig.Frames(2);
        var (live, time) = (Rig.Picture(), level.time);

        // The live picture and time were taken before this, because the camera is switched off
        // once the bench is covered. The frozen picture has to match at three points.
        bench.Flow = new StandInFlow { Covers = () => true };
        Rig.Frames(3);
        Assert.True(bench.Frozen && !bench.cam.Enabled && level.time == time);
        var still = Rig.Picture();
        foreach (var (x, y) in new[] { (160, 125), (125, 50), (20, 120) })
            Rig.ExpectPixel(still, x, y, live.GetPixel(x, y), tolerance: 12);

        bench.Flow = IFlow.None;
        Rig.Frames();
        Assert.True(!bench.Frozen && bench.cam.Enabled && level.time > time);
    });

    [Fact]
    public void AResizedWindowLaysTheJobOutAgain() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        // The scale follows the radius of the world, so this ratio must survive the resize;
        // multiplied by the new radius it gives the scale expected below.
        float before = level.View.baseScale / level.world.radius;
        Screen.Resize(1200, 700);
        Rig.Frames();
        Assert.Equal(1447, level.world.w);
        Near.Equal(level.world.anchor, level.device.Position);
        Assert.Equal(before * level.world.radius, level.device.LocalScale.X, 1e-4f);
        Near.Equal(level.world.ScrewBoxCentre.XZ, BenchGame.Instance!.screwDish!.Position.XZ);
    });
}
