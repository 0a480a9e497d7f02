/*
 * Starts the game, then measures building the shop, making a parcel, a tick during a talk and,
 * only on a software driver, drawing the shop. The building and the parcel are timed once, without
 * warming up; the tick goes through Time. The bench has to be drawn before Play, as its time is
 * what the shop's is compared with.
 */
using Testing;

namespace Bench;

/// <summary>What the shop costs to build, and to draw on a software driver beside the bench: processor time.</summary>
sealed class CounterBudget : Budget
{
    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            bool draws = Gpu.Start() && Gpu.IsSoftware;
            App.RunSteps(Startup.Steps);
            Rig.Seconds(1);
            Quality.WithoutCard = true;
            Quality.Apply("low");
            var bench = BenchGame.Instance!;
            var counter = new Counter(bench);
            double start = ProcessorMs();
            counter.Prepare();
            rows.Add(new Row("building the shop, once", 1000, ProcessorMs() - start));
            start = ProcessorMs();
            ParcelBox.CardboardBox(4, null).Kill();
            rows.Add(new Row("making a parcel", 8, ProcessorMs() - start));

            double atBench = draws ? Drawn() : 0;
            counter.Play(new JobInfo { who = "zoe" }, bench.Level!.device, () => new TweenTask(), null, null, null, null);
            Rig.Seconds(2);
            var tick = Time(() => counter.Tick(0.016f));
            rows.Add(new Row("the counter's tick during a talk", 0.1, tick.Milliseconds, Bytes: tick.Bytes, MustNotAllocate: true));
            // A share of the bench's time: 30 ms for the shop over 40 ms for the bench gives 75.
            if (draws)
                rows.Add(new Row("the shop drawn in the low tier, over the bench", 100, 100 * Drawn() / atBench, "%"));
        });
        return rows;
    }

    /// <summary>
    /// The least of six. It takes the processor time of the whole process, so a driver's own
    /// threads count, and Finish keeps their work inside the measured span.
    /// </summary>
    static double Drawn() => Enumerable.Range(0, 6).Min(_ =>
    {
        var before = Environment.CpuUsage.TotalTime;
        Display.Draw();
        Gpu.Finish();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds;
    });
}
