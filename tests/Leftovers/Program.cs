using System.Collections;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using Testing;

namespace Leftovers;

/// <summary>
/// Plays jobs, by their numbers, stops the game, and names every static value that the next run would find changed. It ends with 0
/// without any.
/// </summary>
static class Program
{
    /// <summary>The first has the comic and the lessons; the last a recipe's device, a special tool and a new finish.</summary>
    static readonly int[] Usual = [1, 36];

    /// <summary>For workers that were still at it when the game stopped.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    static int Main(string[] arguments)
    {
        RuntimeHelpers.RunClassConstructor(typeof(Rig).TypeHandle);
        var before = StaticState.Read();
        int[] jobs = arguments.Length == 0 ? Usual : Array.ConvertAll(arguments, int.Parse);
        Rig.Run(() =>
        {
            Save.Data.job = jobs[0] - 1;
            App.RunSteps(Startup.WithStory);
            var playing = Routines.Start(Play(jobs));
            Rig.Until(() => playing.Done, seconds: 600 * jobs.Length);
        });

        var changes = before.ChangesTo(StaticState.Read());
        for (var waiting = Stopwatch.StartNew(); changes.Count > 0 && waiting.Elapsed < Patience; changes = before.ChangesTo(StaticState.Read()))
            Thread.Sleep(200);
        changes.ForEach(Console.WriteLine);
        return changes.Count == 0 ? 0 : 1;
    }

    static IEnumerator Play(int[] jobs)
    {
        var flow = GameFlow.Instance!;
        var keeper = new ScriptedShopkeeper(flow);
        foreach (int job in jobs)
        {
            if (job != jobs[0])
                flow.StartLevel(job - 1);
            yield return keeper.ToTheBench();
            var player = new ScriptedPlayer(flow.Level!);
            yield return player.Play();
            yield return keeper.ThroughTheBill();
            if ((player.Failure ?? keeper.Failure) is { } failure)
                Log.Error($"job {job}: {failure}");
        }
    }
}
