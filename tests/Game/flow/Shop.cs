using System.Collections;

namespace GameTests;

/// <summary>Getting about in the game's flow, for use inside <c>Rig.Run</c>.</summary>
static class Shop
{
    public static GameFlow Flow => GameFlow.Instance!;

    /// <summary>Starts the game with its story, and leaves it to the test.</summary>
    public static GameFlow Start(int? job = null)
    {
        if (job != null)
            Save.Data.job = job.Value;
        App.RunSteps(Startup.WithStory);
        return Flow;
    }

    /// <summary>Starts the game with its story, and taps on until the job is in the player's hands.</summary>
    public static GameFlow Open(int? job = null)
    {
        Start(job);
        ToTheBench();
        return Flow;
    }

    /// <summary>A flow on box devices that starts nothing by itself, and tells no story.</summary>
    public static GameFlow ByHand()
    {
        var bench = TestBench.Boot();
        var flow = bench.Node.Add(new GameFlow(bench) { manual = true, noIntro = true });
        flow.Boot(Screen.Width, Screen.Height);
        return flow;
    }

    public static Level ToTheBench()
    {
        Until(() => Flow is { StepReady: true, JobEnd.Ending: false } or { NoJobsUp: true });
        return Flow.Level!;
    }

    /// <summary>Taps whatever waits for a tap, until the condition holds.</summary>
    public static void Until(Func<bool> condition) => Rig.Until(() =>
    {
        if (condition())
            return true;
        Flow.AutoAdvance();
        return false;
    }, seconds: 90);

    public static void Play(IEnumerator routine)
    {
        var playing = Routines.Start(routine);
        Rig.Until(() => playing.Done, seconds: 600);
    }

    /// <summary>Wins the job in hand and runs until Done waits.</summary>
    public static void Win()
    {
        Flow.Level!.Shortcuts.CheatWin();
        Rig.Until(() => Flow.extras.DoneShown);
    }
}
