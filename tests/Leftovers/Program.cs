using System.Collections;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using Testing;

namespace Leftovers;

/// <summary>
/// Plays a job, the first or the one of that number, stops the game, and names every static value that the next run would find changed.
/// It ends with 0 without any.
/// </summary>
static class Program
{
    /// <summary>For workers that were still at it when the game stopped.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    static int Main(string[] arguments)
    {
        RuntimeHelpers.RunClassConstructor(typeof(Rig).TypeHandle);
        var before = StaticState.Read();
        Rig.Run(() =>
        {
            if (arguments is [var job])
                Save.Data.job = int.Parse(job) - 1;
            App.RunSteps(Startup.WithStory);
            var playing = Routines.Start(PlayTheJob());
            Rig.Until(() => playing.Done, seconds: 600);
        });

        var changes = before.ChangesTo(StaticState.Read());
        for (var waiting = Stopwatch.StartNew(); changes.Count > 0 && waiting.Elapsed < Patience; changes = before.ChangesTo(StaticState.Read()))
            Thread.Sleep(200);
        changes.ForEach(Console.WriteLine);
        return changes.Count == 0 ? 0 : 1;
    }

    static IEnumerator PlayTheJob()
    {
        var flow = GameFlow.Instance!;
        var keeper = new ScriptedShopkeeper(flow);
        yield return keeper.ToTheBench();
        var player = new ScriptedPlayer(flow.Level!);
        yield return player.Play();
        yield return keeper.ThroughTheBill();
        if ((player.Failure ?? keeper.Failure) is { } failure)
            Log.Error(failure);
    }
}
