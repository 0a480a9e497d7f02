/*
 * Lets the automatic player work through two jobs at normal and tenfold speed, stops it with a
 * tap, and reads its log for the course of events.
 */
using Velmora.MiniGames;

namespace GameTests;

/// <summary>The automatic player that takes over the job in the tester's hands.</summary>
public class LiveAutoTests
{
    static LiveAuto Auto => Shop.Flow.cheats.auto;

    /// <summary>
    /// Besides the reason, this checks that speed, input and the automatic switches are back to
    /// normal once the player has stopped.
    /// </summary>
    static void Ends(string why, double seconds = 900)
    {
        Rig.Until(() => !Auto.Running, seconds);
        Assert.Equal(why, Auto.LastEnd);
        Assert.Equal((1, false, false, false), (Speed.K, Shop.Flow.game.ignoreInput, GameFlow.AutoRun, BenchGame.ProbeTouch));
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
        // JobIndex counts from 0, so 2 is the job that the log calls 3.
        Rig.Until(() => Shop.Flow is { JobIndex: 2, StepReady: true }, seconds: 1200);
        Rig.Seconds(3);
        Assert.True(Auto.Running);

        TouchScreen.Tap(new Vector2(5, Screen.Height / 2));
        Rig.Frames(2);
        Ends("stopped (a press)");
        string log = File.ReadAllText(LiveAuto.LogPath);
        Assert.True((Auto.LastMisses, Shop.Flow.Level!.Fingers) == (0, 0), log);
        Assert.Matches(@"(?s)^\[0\.0\] auto from here: job 1 bellclock, .*job 1: the bill.*job 2 done; on to job 3 oldlamp.*\] auto stopped \(a press\)", log);
        // Ten idle seconds show that it does not start again by itself.
        Rig.Seconds(10);
        Assert.Equal(1, Auto.Runs);
    }, "-liveauto");
}
