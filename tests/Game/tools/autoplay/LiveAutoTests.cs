/*
 * Drives the automatic player that testers can switch on in the middle of a job, by the command
 * line, by Auto.Begin or by a tap on its pill. A run goes on from job to job until a press, a
 * fault, a changed job or the last bill ends it, and LastEnd keeps the reason. The tests bring
 * about such an end and mostly pass it to Ends, which also checks that speed, input and the play
 * flags are back to normal.
 */
using Velmora.MiniGames;

namespace GameTests;

/// <summary>The automatic player that takes over the job in the tester's hands.</summary>
public class LiveAutoTests
{
    static LiveAuto Auto => Cheats.Instance!.auto;

    /// <summary>
    /// Whatever the reason, the game must be handed back at speed 1, with input on and no flag of
    /// the automatic player left. A new way to end a run has to restore all four.
    /// </summary>
    static void Ends(string why, double seconds = 900)
    {
        Rig.Until(() => !Auto.Running, seconds);
        Assert.Equal(why, Auto.LastEnd);
        Assert.Equal((1, false, false, false), (Speed.K, Shop.Flow.game.ignoreInput, WhoPlays.AutoRun, BenchGame.ProbeTouch));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    public void TheSwitchPlaysOnFromJobToJobUntilAPress(int speed) => Rig.Run(() =>
    {
        Cheats.AutoSpeed = speed;
        Shop.Start();
        Rig.Until(() => Auto.Running, seconds: 8);
        Assert.Equal(speed, Speed.K);
        // Index 2 is the third job, so two whole jobs have been played and left behind by then.
        Rig.Until(() => Shop.Flow is { JobIndex: 2, StepReady: true }, seconds: 1200);
        Rig.Seconds(3);
        Assert.True(Auto.Running);

        TouchScreen.Tap(new Vector2(5, Screen.Height / 2));
        Rig.Frames(2);
        Ends("stopped (a press)");
        string log = File.ReadAllText(LiveAuto.LogPath);
        // No finger of the automatic player may stay on the device after the stop, or the tester
        // would take over with a part still held.
        Assert.True((Auto.LastMisses, Shop.Flow.Level!.Hands.Fingers) == (0, 0), log);
        Assert.Matches(
            @"(?s)^\[0\.0\] auto from here: job 1 bellclock, .*job 1: the bill.*job 2 done; on to job 3 oldlamp"
                + @".*\] auto stopped \(a press\)",
            log);
        // The switch starts one run only: ten seconds after the press there must be no second one.
        Rig.Seconds(10);
        Assert.Equal(1, Auto.Runs);
    }, "-liveauto");

    [Fact]
    public void AtTheLastJobsBillTheRunIsDone() => Rig.Run(() =>
    {
        Save.Data.cheatRow = true;
        // The job is won by the shortcut, so the run begins with no next job to go on to and ends
        // as done, not as stopped.
        Sheet.Start(GameFlow.JobCount - 1).Level!.Shortcuts.CheatWin();
        Auto.Begin();
        Ends(LiveAuto.Done);
        Assert.Equal((true, "Auto: done (0 misses)"), (Auto.LastJobDone, Cheats.Instance!.AutoToastText));
    }, "-cheat");

    [Theory]
    [InlineData("restart", LiveAuto.JobChanged)]
    [InlineData("stuck", LiveAuto.NotFinished)]
    [InlineData("fault", LiveAuto.GaveUp)]
    public void ARunThatCannotGoOnSaysWhy(string trouble, string why) => Rig.Run(() =>
    {
        Sheet.Start();
        Auto.Begin();
        Rig.Seconds(2);
        // A restart puts another job under the player, a lock keeps its input out so that it never
        // finishes, and the missing game makes its routine throw.
        if (trouble == "restart")
            Shop.Flow.StartLevel(4);
        else if (trouble == "stuck")
            Shop.Flow.Level!.Lock.LockInput(Auto);
        else
            Shop.Flow.game.Node.Get<Autoplay>()!.game = null!;
        // The exception is meant to reach the log, so both of its lines are announced as expected.
        if (trouble == "fault")
        {
            Rig.ExpectLog("[routine]");
            Rig.ExpectLog("Autoplay on 'Bench' threw");
        }
        Ends(why);
    }, "-cheat", "-nowatchdog");

    [Fact]
    public void TheSpeedChipDoesNotEndTheRun() => Rig.Run(() =>
    {
        Save.Data.cheatRow = true;
        Sheet.Start();
        // Passes only if the pill has a place on the screen; otherwise the failure shows "no
        // pill".
        Assert.Null(Cheats.Instance!.AutoRect is null ? "no pill" : null);
        // The press and its lift fall in different frames, and neither may count as the press that
        // ends the run it has just begun.
        var tap = TouchScreen.Press(Shop.Flow.World.ToScreen(Cheats.Instance!.AutoCentre));
        Rig.Frames(2);
        tap.Lift();
        Rig.Frames(3);
        Assert.True(Auto.Running);
        // Each tap moves the chip one step, from 1 over 2, 5 and 10 back to 1. The run must take
        // over the new speed and go on.
        foreach (int speed in (int[])[2, 5, 10, 1])
        {
            TouchScreen.Tap(Shop.Flow.World.ToScreen(Cheats.Instance!.SpeedRect!.Value.Centre));
            Rig.Frames(3);
            Assert.Equal((true, speed, speed), (Auto.Running, Speed.K, Cheats.AutoSpeed));
        }
        TouchScreen.Tap(Shop.Flow.World.ToScreen(Cheats.Instance!.AutoCentre));
        Rig.Frames(3);
        Ends("stopped (a press)");
    }, "-cheat");

    [Fact]
    public void AStopHandsTheRepairToThePlayerAndThePillTakesItBack() => Rig.Run(() =>
    {
        Save.Data.cheatRow = true;
        var level = Sheet.Start().Level!;
        Auto.Begin();
        Rig.Until(() => MiniGames.IsOpen, seconds: 300);
        Auto.Stop("test");
        MiniGames.Close();
        // A board closed unsolved leaves the part broken and the task shut, which is where the
        // player would have to pick it up.
        Rig.Until(() => level.RepairBench.benchPart is { broken: true, busy: false });
        Assert.False(level.RepairBench.taskOpen);
        // No frame passes between these calls, so Begin itself must reopen the repair, and Stop
        // must leave it open for the player.
        Auto.Begin();
        Auto.Stop("test");
        Assert.True(MiniGames.IsOpen && level.RepairBench.taskOpen);

        Rig.Frames(2);
        TouchScreen.Tap(Shop.Flow.World.ToScreen(Cheats.Instance!.AutoCentre));
        Rig.Frames(4);
        Assert.True(Auto.Running);
        Rig.Until(() => level.phase == Phase.Done, seconds: 300);
        Auto.Stop("test");
    }, "-cheat");
}
