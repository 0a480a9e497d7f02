/*
 * Measures the processor time of drawing the first job on a software renderer, at rest and with
 * the device turning. Measure sets up the game and the low tier once, then hands Drawn a move to
 * make before each frame. Without a software renderer the list stays empty and the table gets no
 * rows from here.
 */
using Testing;

namespace Bench;

/// <summary>What a player without a graphics card gets: the first job in the low tier, drawn on all cores at once.</summary>
sealed class SoftwareBudget : Budget
{
    const int Rounds = 6, FramesInARound = 4;

    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            if (!Gpu.Start() || !Gpu.IsSoftware)
                return;
            App.RunSteps(Startup.Steps);
            Quality.Apply("low");
            (RenderQuality.Samples, RenderQuality.Frugal) = (1, true);
            Rig.Seconds(3);
            Node device = BenchGame.Instance!.Level!.device;
            rows.Add(Drawn("bench drawn without a card, at rest; all cores summed", () => { }));
            rows.Add(Drawn("  the same with the device turning", () => device.LocalRotation *= Maths.Euler(0, 0.01f, 0)));
        });
        return rows;
    }

    static Row Drawn(string what, Action move)
    {
        double least = double.MaxValue;
        for (int round = 0; round < Rounds; round++)
        {
            // Processor time of the whole process, summed over its threads, so it can exceed the
            // time on the clock.
            TimeSpan before = Environment.CpuUsage.TotalTime;
            for (int frame = 0; frame < FramesInARound; frame++)
            {
                move();
                Display.Draw();
                Gpu.Finish();
            }
            // The quietest round counts: one that used 400 ms over its 4 frames gives 100.
            least = Math.Min(least, (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / FramesInARound);
        }
        return new Row(what, null, least);
    }
}
