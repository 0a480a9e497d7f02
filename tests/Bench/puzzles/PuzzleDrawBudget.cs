/*
 * Measures one tape puzzle drawn by a software renderer, both in processor time over all threads
 * and by the wall clock. The game is started, set to the low tier and given three seconds with the
 * puzzle open before the rounds begin. Each round steps and draws five frames, and the best round
 * of each clock becomes a row.
 */
using Testing;
using Velmora.MiniGames;

namespace Bench;

/// <summary>A puzzle as a player without a graphics card gets it: it must reach twenty frames a second.</summary>
sealed class PuzzleDrawBudget : Budget
{
    const int Rounds = 6, FramesInARound = 5;

    public override IEnumerable<Row> Measure()
    {
        // MaxValue doubles as the sign that nothing was measured, which the return below turns
        // into no rows.
        double least = double.MaxValue, fastest = double.MaxValue;
        Rig.Run(() =>
        {
            if (!Gpu.Start() || !Gpu.IsSoftware)
                return;
            App.RunSteps(Startup.Steps);
            Quality.Apply("low");
            (RenderQuality.Samples, RenderQuality.Frugal) = (1, true);
            MiniGames.Open(new MiniGameRequest { Game = "tape", Job = 7, Board = 120, Title = "cord" });
            Rig.Seconds(3);
            for (int round = 0; round < Rounds; round++)
            {
                var (before, watch) = (Environment.CpuUsage.TotalTime, System.Diagnostics.Stopwatch.StartNew());
                for (int frame = 0; frame < FramesInARound; frame++)
                {
                    Rig.Frames();
                    Display.Draw();
                    Gpu.Finish();
                }
                // The two minima are kept apart and may come from different rounds.
                least = Math.Min(least, (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / FramesInARound);
                // The limit of 50 ms for this figure is a second divided by twenty frames.
                fastest = Math.Min(fastest, watch.Elapsed.TotalMilliseconds / FramesInARound);
            }
        });
        return least == double.MaxValue
            ? []
            : [new("a puzzle drawn without a card; all cores summed", 150, least),
            new("  the same by the wall clock, on 8 quiet cores", 50, fastest)];
    }
}
