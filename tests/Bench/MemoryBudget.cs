using Testing;

namespace Bench;

/// <summary>
/// What a process holds, its software driver too, while a player plays one job after another in the window that opens without a card. It
/// is one of its own: what other budgets leave behind is no part of the game.
/// </summary>
sealed class MemoryBudget : Budget
{
    const int Jobs = 10, FramesBetweenPictures = 180;

    public override IEnumerable<Row> Measure()
    {
        double[] held = MeasuredAlone();
        yield return new Row("memory after one job, with the software renderer's", 600, held[0], "MB");
        yield return new Row($"memory after {Jobs} jobs", 690, held[^1], "MB");
        yield return new Row("  the most at the end of any of them", null, held.Max(), "MB");
    }

    /// <summary>For each job, the megabytes held when the next one lies on the bench.</summary>
    public override List<double> MeasureHere()
    {
        List<double> held = [];
        Rig.Run(1280, 800, () =>
        {
            Quality.WithoutCard = Gpu.Start() && Gpu.IsSoftware;
            App.RunSteps(Startup.Steps);
            var flow = GameFlow.Instance!;
            BenchGame.Instance!.autoNext = false;
            for (int job = 0; job < Jobs; job++)
            {
                Play(flow.Level!);
                flow.StartLevel(job + 1);
                // What building it took is given back at the player's first pause, once no more sounds are being made.
                Rig.UntilWorkersDo(() => !Baking.Busy);
                Rig.Seconds(10);
                Rig.Picture().Destroy();
                Thread.Sleep(1500);
                Rig.Frames();
                Thread.Sleep(500);
                held.Add(Environment.WorkingSet / 1e6);
            }
        });
        return held;
    }

    static void Play(Level level)
    {
        var player = new ScriptedPlayer(level);
        var playing = Routines.Start(player.Play());
        for (int frame = 0; !playing.Done; frame++)
        {
            App.Frame();
            if (frame % FramesBetweenPictures == 0)
                Rig.Picture().Destroy();
        }
        if (!player.Finished)
            throw new InvalidOperationException($"Job {level.index + 1} wasn't finished: {player.Failure}");
    }
}
