using GameTests;
using Testing;

namespace Bench;

/// <summary>The worst frame of any device's finale, and what ten of them leave behind.</summary>
sealed class FinaleBudget : Budget
{
    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            // The first finale of a run counts too: it is the one that finds nothing made yet.
            Precompiler.Start().Wait();
            var (ms, key, at) = GameLevels.Keys.Select(PlayOut).MaxBy(worst => worst.ms);
            rows.Add(new Row($"worst frame of a finale ({key}, {at:0.00} s after the win)", 33, ms));
        });
        // As a player's process, which keeps no models and pictures for the next run.
        Rig.Run(Rig.Size.Width, Rig.Size.Height, () =>
        {
            PlayOut("brickgame");
            PlayOut("toaster2");
            long before = Held();
            for (int finale = 0; finale < 10; finale++)
                PlayOut(finale % 2 == 0 ? "brickgame" : "toaster2");
            // The runtime keeps up to 16 in its pools of arrays; jobs that stayed would come to hundreds.
            rows.Add(new Row("memory that ten more finales leave behind", 25, (Held() - before) / 1e6, "MB"));
        });
        return rows;
    }

    static (double ms, string key, float at) PlayOut(string key)
    {
        var level = FinaleBench.Open(key);
        var (won, worst) = (false, (ms: 0.0, key, at: 0f));
        level.onWin = () => won = true;
        Rig.UntilWorkersDo(() => !level.Cleaning.Preparation.Pending);
        // In play, the tune has had the whole job to be rendered in.
        WinTunes.Clip(level.plan?.winTune ?? "");
        // And the interface has been drawn, and what building the job left behind has been collected.
        Canvas.PrepareAll();
        GC.Collect();
        level.Shortcuts.CheatWin();
        float began = level.time;
        while (!won)
        {
            double start = ProcessorMs();
            Rig.Frames();
            Canvas.PrepareAll();
            double ms = ProcessorMs() - start;
            if (ms > worst.ms)
                worst = (ms, key, level.time - began);
        }
        return worst;
    }

    static long Held()
    {
        PlayOut("bellclock");
        BenchGame.Instance!.ReleaseJob();
        Rig.Seconds(3);
        // Left to collect by itself, the runtime is content with any two numbers that lie within a twentieth.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        return GC.GetTotalMemory(forceFullCollection: false);
    }
}
