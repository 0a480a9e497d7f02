using System.Collections;

namespace GameTests;

static class Bots
{
    /// <summary>The game as it ships, with this job on the bench. It takes the player for a person, and gives its lessons.</summary>
    public static Autoplay AtJob(int job)
    {
        (Save.Data.job, WhoPlays.PersonaSweep) = (job - 1, true);
        App.RunSteps(Startup.Steps);
        Rig.Until(() => Shop.Flow.StepReady);
        return At(BenchGame.Instance!);
    }

    public static Autoplay At(BenchGame bench)
    {
        bench.ignoreInput = true;
        return bench.Node.Add(new Autoplay(bench));
    }

    public static void Run(this Autoplay bot, IEnumerator routine)
    {
        var running = bot.StartRoutine(routine);
        Rig.Until(() => running.Done, seconds: 900);
    }
}
