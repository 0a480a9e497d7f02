using System.Collections;
using Testing;
using Velmora.MiniGames;

namespace Bench;

/// <summary>Every job, played once by touch as a player meets it. The launch and the player's own thinking don't count.</summary>
sealed class WholeJobBudget : Budget
{
    double thinkingFrom, thinking;

    public override IEnumerable<Row> Measure()
    {
        int jobs = 0;
        Rig.Run(() => jobs = GameLevels.Count);
        var (milliseconds, where) = Enumerable.Range(0, jobs).Select(LongestFrame).Max();
        yield return new Row($"longest frame of a whole job ({where})", 25, milliseconds);
    }

    (double milliseconds, string where) LongestFrame(int job)
    {
        (double milliseconds, string where) longest = (0, "");
        Rig.Run(() =>
        {
            Save.Data.job = job;
            App.RunSteps(Startup.Steps);
            var level = BenchGame.Instance!.Level!;
            Frame();
            Frame();
            // In play the day card hides these.
            GameFlow.Instance!.WarmUp();
            while (!MiniGameView.Prewarm())
            {
            }
            // Here no time passes between frames, while a person takes seconds to make the first move.
            Precompiler.Start().Wait();

            // Routines are stepped in the order of their start, so these two bracket the player.
            var player = new ScriptedPlayer(level);
            Routines.Start(EachFrame(() => thinkingFrom = ProcessorMs()));
            var playing = Routines.Start(player.Play());
            Routines.Start(EachFrame(() => thinking = ProcessorMs() - thinkingFrom));
            while (!playing.Done)
            {
                double start = ProcessorMs();
                Frame();
                double took = ProcessorMs() - start - thinking;
                if (took > longest.milliseconds)
                    longest = (took, $"{level.data.key}, {level.StepNow}");
            }
            if (!player.Finished)
                throw new InvalidOperationException($"Job {job + 1} wasn't finished: {player.Failure}");
        });
        return longest;
    }

    /// <summary>With the canvases' meshes, which a frame without a picture would leave out.</summary>
    static void Frame()
    {
        App.Frame();
        Canvas.PrepareAll();
    }

    static IEnumerator EachFrame(Action work)
    {
        while (true)
        {
            work();
            yield return null;
        }
    }
}
