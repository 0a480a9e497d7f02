/*
 * Plays whole repair jobs on a small test device and checks the order of steps, the payment and
 * the recovery from stuck or failed states. Each test runs inside Rig.Run, opens a level through
 * TestBench.Open, whose edit changes the device's record first, and drives it by shortcuts or
 * direct calls. Game time passes only where a test asks Rig for seconds, frames or a condition, so
 * what is asserted straight after a call must hold without a further frame. The watchdog tests
 * read its static count and last report, and name the log lines they expect.
 */
namespace GameTests;

public class JobRoadTests
{
    /// <summary>
    /// Gives the lid one sticker request, which is what the style step of the job counts as (0/1).
    /// The record must have a game section, since the null check is waived here.
    /// </summary>
    static void Wish(DeviceData record) => record.game!.sticker.Add(new StickerRequest { part = "lid" });

    [Fact]
    public void AJobGoesThroughItsStepsIsPaidAndTheNextBegins() => Rig.Run(() =>
    {
        // The done counts 0, 5, 7, 11 and 12 mean that the steps are worth 5, 2, 4 and 1. That is
        // more than the 4, 1, 4 and 1 on the tickets, so the total can't be read off the ticket
        // lines.
        var level = TestBench.Open(edit: Wish);
        var bench = BenchGame.Instance!;
        var finished = new List<int>();
        // Collects the number of each finished step. Four skips give five reports, 0 to 4, the
        // last of them for the job that reaches "done".
        bench.Hud.onStepDone = finished.Add;
        bench.autoNext = true;
        (string, string, int)[] road =
            [("tear", "Take apart (0/4)", 0), ("work", "Clean (0/1)", 5), ("build", "Rebuild (0/4)", 7), ("style", "Style (0/1)", 11)];
        foreach (var (step, line, done) in road)
        {
            // Step, ticket and progress are compared together before each skip, and no frame is
            // run in between. A skip that changed the step without refreshing the ticket would
            // fail here.
            Assert.Equal((step, line, (done, 12)), (level.StepNow, bench.Hud.ticket.step.Text, level.Steps));
            level.Shortcuts.CheatSkipStep().Play();
        }
        Assert.Equal(("done", "✓ Done", (12, 12)), (level.StepNow, bench.Hud.ticket.step.Text, level.Steps));
        Assert.Equal([0, 1, 2, 3, 4], finished);
        Assert.Equal(1, Velmora.MiniGames.Speed.K);
        // The job counts as done while the level is still busy with its ending. The sticker is
        // already on by then, although nobody placed it by hand.
        Assert.True(level.Busy && level.byId["lid"].style.stuck);

        // Nothing in the test starts job 1: autoNext has to do it once the ending is over. The pay
        // is checked after that, both as saved and as shown.
        Rig.Until(() => bench.JobIndex == 1);
        Assert.Equal((20, "$20"), (Preferences.GetInt("velmora.cash"), bench.Hud.cash.Digits.Text));
        Assert.Equal(0, Watchdog.WatchdogFires);
    });

    [Fact]
    public void WhatWasFoundInsideStaysCountedAndIsShownUprightHoweverTheDeviceLies() => Rig.Run(() =>
    {
        var level = TestBench.Open(edit: record => record.Part("lid").found = new FoundData { en = "A coin" });
        var (lid, camera) = (level.byId["lid"], level.world.cam.Node);
        var upright = level.FoundItems.FaceCamera(lid);
        // Each turn is put on top of the one before, so the second case has the device rolled by
        // 100 degrees and then swung by 160. The pose for showing the find may differ by 1 degree
        // at most from the one before any turn.
        foreach (var turn in new[] { Maths.AngleAxis(100, camera.Forward), Maths.AngleAxis(160, camera.Up) })
        {
            level.device.Rotation = turn * level.device.Rotation;
            Assert.Equal(0, Maths.Angle(upright, level.FoundItems.FaceCamera(lid)), 1f);
        }

        // The lid waits for both screws, so they have to be out before it can be removed.
        level.TakeOut("s1", "s2");
        _ = level.Moves.Remove(lid);
        Rig.Until(() => level.FoundItems.FoundOpen);
        Rig.Until(() => !level.FoundItems.FoundOpen);
        Rig.Seconds(2);
        // The lid has left the list of parts, yet the ticket says 3 of 4: s1, s2 and the lid as a
        // find. A count made from the list alone would fall back to 2.
        Assert.Equal((false, "Take apart (3/4)"), (level.parts.Contains(lid), level.hud.ticket.step.Text));
    });

    [Fact]
    public void APartThatAFailedSequenceLeavesInTheAirIsBroughtHome() => Rig.Run(() =>
    {
        var level = TestBench.Open().TornDown();
        var lid = level.byId["lid"];
        // A hole without its mark makes the way in fail.
        level.Marks.Ghosts.ghosts.Add(lid, default);
        level.Moves.Install(lid).Play();
        level.Marks.Ghosts.ghosts.Remove(lid);
        Rig.Until(() => Watchdog.WatchdogFires > 0);
        // The watchdog has to set both the flags and the pose right. A lid marked as seated but
        // still hanging in the air would pass this line and fail the next.
        Assert.True(lid is { inDevice: true, busy: false });
        Near.Equal(lid.homePos, lid.obj.LocalPosition);
        Assert.Equal((1, "lid left by a sequence that failed (in the device): freed"), (Watchdog.WatchdogFires, Watchdog.WatchdogLast));
        Rig.ExpectLog("[tweens] a routine threw");
        Rig.ExpectLog("[watchdog]");
    });

    [Fact]
    public void TheTakeApartStepEndsOnlyWhenTheLastPartLiesStill() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        level.TakeOut("s1", "s2", "lid");
        var board = level.byId["board"];
        // Sets up by hand a board that is out of the device but still held. With s1, s2 and lid
        // gone no part but the base is left inside, so only the held board can keep the step open.
        board.inDevice = false;
        board.Take();
        level.UpdateProgress();
        Rig.Seconds(1);
        Assert.False(level.Order.tearDone);

        board.Free();
        // Letting go is not enough at once: after 4 frames the step is still open, and half a
        // second later it is closed. The two checks keep the wait from shrinking to nothing or
        // growing long.
        Rig.Frames(4);
        Assert.False(level.Order.tearDone);
        Rig.Seconds(0.5);
        Assert.True(level.Order.tearDone);
    });

    [Fact]
    public void AJobIsWonOnceFromAnyState() => Rig.Run(() =>
    {
        var level = TestBench.Open().TornDown();
        int wins = 0;
        level.onWin = () => wins++;
        // Starts from an awkward state, with the lid on its way to the bench while the rest of the
        // device lies apart.
        level.RepairBench.ToBench(level.byId["lid"]).Play();
        level.Shortcuts.CheatWin();
        // A second request to end the same job, made while the first is under way. It must not
        // call onWin again.
        _ = level.Finish();
        Rig.Seconds(10);

        Assert.Equal(1, wins);
        Assert.False(level.Busy);
        // The positions are compared exactly, without tolerance, so each part has to be set on its
        // seat and not merely brought near it.
        Assert.All(level.parts, part =>
            Assert.True(part.obj.ActiveInScene && part.obj.LocalPosition == part.homePos && !Level.HasIssue(part)));
    });

    [Fact]
    public void AFaultInTheFinaleStillEndsTheJob() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        // Throws from inside the playing of the win sound, and only for that sound, so the fault
        // strikes in the middle of the ending. The pay and the release of the level must still
        // come.
        GameAudio.Played += (sound, _, _, _) => _ = sound == WinMix.Name ? throw new InvalidOperationException("no fanfare") : 0;
        level.Shortcuts.CheatWin();
        Rig.Until(() => BenchGame.Instance!.ReadCash() > 0);
        Assert.False(level.Busy);
        Rig.ExpectLog("no fanfare");
    });

    [Fact]
    public void AJobReplacedMidwayIsLeftInPeace() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var bench = BenchGame.Instance!;
        // The skip is started and left running, and one frame later another job takes its place.
        // The game speed has to be 1 again as soon as StartJob returns.
        _ = level.Shortcuts.CheatSkipTear();
        Rig.Frames();
        bench.StartJob(1);
        Assert.Equal(1, Velmora.MiniGames.Speed.K);

        bench.Level!.Shortcuts.CheatWin();
        Rig.Seconds(0.5);
        // Replaces job 1 half a second into its win. The ten seconds after that give the old
        // ending time to pay or to move on to another job; cash 0 and index 2 show that it did
        // neither.
        bench.StartJob(2);
        Rig.Seconds(10);
        Assert.Equal((0, 2), (bench.ReadCash(), bench.JobIndex));
    });

    [Fact]
    public void AJobWithNothingToDoEndsByItself() => Rig.Run(() =>
    {
        // Without a game section the record asks for no work. One call must then bring the level
        // to Done, with no frame run.
        var level = TestBench.Open(edit: record => record.game = null);
        level.EndIfNothingToDo();
        Assert.Equal(Phase.Done, level.phase);
    });

    /// <summary>
    /// Each row names a jam, the seconds until the watchdog acts and its exact report. The lock is
    /// answered at once, since 30 seconds ahead is already too far, while the others must last 2, 3
    /// or 5 seconds first.
    /// </summary>
    [Theory]
    [InlineData("busy", 5, "s1 busy 5.0 s without moving (on the mat): freed")]
    [InlineData("lock", 0, "input locked 30.0 s ahead: unlocked")]
    [InlineData("bench", 5, "the bench busy with nothing moving: freed")]
    [InlineData("hidden", 2, "the device out of sight with nothing on the bench: shown")]
    [InlineData("task", 3, "a repair task open with no repair game up: closed")]
    public void TheWatchdogFreesWhatIsStuckOnce(string jam, float seconds, string report) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        // Puts s1 on the mat, which is why the report of the busy screw says "on the mat".
        level.TakeOut("s1");
        Rig.Seconds(1);
        level.Watchdog.WatchdogInject(jam);
        // Hides the device for the "hidden" row and leaves it in sight for the others. The "task"
        // row likewise needs the extra Jam call below.
        level.device.Active = jam != "hidden";
        if (jam == "task")
            level.RepairBench.Jam(task: true);
        float start = level.time;

        Rig.Until(() => Watchdog.WatchdogFires > 0);
        Assert.Equal(seconds, level.time - start, 0.1f);
        Assert.True(!level.Busy && !level.RepairBench.benchBusy && !level.RepairBench.taskOpen && level.device.Active);
        // Six seconds is longer than the longest limit of 5, so a jam that was only reported and
        // not undone would be counted a second time.
        Rig.Seconds(6);
        Assert.Equal((1, report), (Watchdog.WatchdogFires, Watchdog.WatchdogLast));
        Rig.ExpectLog($"[watchdog] job 1 testbox: {report} (phase Work, tearDone False, bench , benchBusy ");
    });

    [Fact]
    public void APartThatMovesIsLeftAloneAndOneThatStallsGoesBackToItsSeat() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var lid = level.byId["lid"];
        lid.Take();
        level.tw.Run(8, k => lid.obj.LocalPosition = lid.homePos + Vector3.Up * k, Ease.Linear).Play();
        // 4.9 and 5.1 seconds lie on either side of the five second limit. The lid is still held
        // at the first check; at the second it is free and exactly on its seat.
        Rig.Seconds(4.9);
        Assert.True(lid.busy);
        Rig.Seconds(0.2);
        Assert.Equal((false, lid.homePos), (lid.busy, lid.obj.LocalPosition));
    });

    [Fact]
    public void AnIdleHintPulsesUntilItsPartIsOut() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        var screw = level.byId["s1"];
        level.Hints.StartIdleHint();
        Rig.Seconds(0.8);
        // The hint glows at 0.34 * 0.4 = 0.136 after 0.8 seconds, read from the override on the
        // screw's first renderer.
        Assert.Equal(0.34f * 0.4f, screw.renderers[0].Overrides.GetVector(Cues.EmissiveId).X, 0.005f);
        level.TakeOut("s1");
        Assert.Null(level.Hints.idleHinted);
    });
}
