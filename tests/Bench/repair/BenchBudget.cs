using System.Diagnostics;
using Testing;

namespace Bench;

/// <summary>The whole game at its bench, on each device: the worst of them counts.</summary>
sealed class BenchBudget : Budget
{
    public override IEnumerable<Row> Measure()
    {
        List<Cost> whole = [], apart = [];
        List<double> starts = [];
        Rig.Run(() =>
        {
            // The pictures are drawn as a player without a card sees them.
            Quality.WithoutCard = Gpu.Start() && Gpu.IsSoftware;
            App.RunSteps(Startup.Steps);
            var bench = BenchGame.Instance!;
            for (int job = 0; job < bench.JobTotal; job++)
            {
                starts.Add(Math.Min(Start(job), Start(job)));
                whole.Add(IdleFrame());
                TakeApart(bench.Level!);
                apart.Add(IdleFrame());
                Rig.Picture();
            }
        });

        yield return Worst("idle bench frame, the device whole", whole);
        yield return Worst("idle bench frame, the device apart under its badges", apart);
        yield return new Row("start of a job", 1000, starts.Max());
    }

    static double Start(int job)
    {
        // These frames add up to hours, and a bench that nobody touches for one stands still.
        Input.ReportMouseMove(new Vector2(10 + job, 10));
        App.Frame();
        var watch = Stopwatch.StartNew();
        GameFlow.Instance!.StartLevel(job);
        App.Frame();
        return watch.Elapsed.TotalMilliseconds;
    }

    static void TakeApart(Level level)
    {
        _ = level.Shortcuts.CheatSkipTear();
        Rig.Until(() =>
        {
            // A found item waits for a tap.
            if (level.FoundItems.foundShown != null)
                TouchScreen.Tap(Screen.Size / 2);
            return !level.Shortcuts.SkippingTear;
        }, seconds: 120);
    }

    /// <summary>With the canvases' meshes, which a frame without a picture would leave out.</summary>
    static Cost IdleFrame()
    {
        Rig.Seconds(5);
        return Time(() =>
        {
            App.Frame();
            Canvas.PrepareAll();
        }, callsInARound: 600, rounds: 5);
    }

    static Row Worst(string what, List<Cost> costs) =>
        new(what, 4, costs.Max(cost => cost.Milliseconds), Bytes: costs.Max(cost => cost.Bytes), MustNotAllocate: true);
}
