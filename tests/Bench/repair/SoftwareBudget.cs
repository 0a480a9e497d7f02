/*
 * Measures the drawing of the bench on a software renderer, and adds no rows where there is none.
 * Tier applies a quality tier and reports its frame, its draw calls and, through Passes, the share
 * of each pass. Then the low tier, still in force, is left to coarsen the scene until it keeps its
 * rate, first with the device turning and then with a part dragged over a full mat. Turn draws one
 * frame, and Drawn averages over a few frames and keeps the best round.
 */
using System.Diagnostics;
using GameTests;
using Testing;

namespace Bench;

/// <summary>What a bench frame costs to draw, tier by tier and pass by pass: processor time, all cores summed.</summary>
sealed class SoftwareBudget : Budget
{
    const int Rounds = 4, FramesInARound = 3;
    const double LeastFps = 29, LongestDragged = 45;

    /// <summary>The scene may give way four times, every two seconds.</summary>
    const double SettlesWithin = 10;

    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            // IsSoftware is only asked once Start has succeeded.
            if (!Gpu.Start() || !Gpu.IsSoftware)
                return;
            App.RunSteps(Startup.Steps);
            Rig.Seconds(3);
            var high = Tier("high", rows);
            // The low tier must come last, because the settled and dragged frames below are drawn
            // in whatever tier was applied last.
            var low = Tier("low", rows);
            rows.Add(new Row("the low tier's cost over the high one's", 50, 100 * low.Cpu / high.Cpu, "%"));
            double settled = Settled(() => Turn(BenchGame.Instance!.Level!));
            // The scale is read after Settled has run, so the label names the fineness at which
            // the time was reached. The limit is 1000 / 29, about 34.5 ms.
            rows.Add(new Row($"a low-tier frame, the scene {RenderQuality.Scale:0.##} times as fine to keep the rate", 1000 / LeastFps, settled));
            double dragged = Dragged();
            rows.Add(new Row($"  a part dragged over a full mat, {RenderQuality.Scale:0.##} times as fine", LongestDragged, dragged));
        });
        return rows;
    }

    static (double Cpu, double Wall) Tier(string tier, List<Row> rows)
    {
        Quality.WithoutCard = tier == "low";
        Quality.Apply(tier);
        var level = BenchGame.Instance!.Level!;
        Rig.Frames();
        var cost = Drawn(() => Turn(level));
        // Readings from before one more turn, which are then subtracted from those after it, so
        // both figures stand for a single frame.
        long draws = Gpu.DrawCount, bytes = GC.GetAllocatedBytesForCurrentThread();
        Turn(level);
        (draws, bytes) = (Gpu.DrawCount - draws, GC.GetAllocatedBytesForCurrentThread() - bytes);
        rows.Add(new Row($"bench drawn in the {tier} tier, the device turning", null, cost.Cpu, Bytes: bytes, MustNotAllocate: true));
        rows.Add(new Row($"  by the clock, {Environment.ProcessorCount} cores", null, cost.Wall));
        rows.Add(new Row("  its draw calls", null, draws, ""));

        // Hint and glow are on only while the passes are measured, so they weigh neither on the
        // cost returned nor on the next tier.
        Outlines.SetHint(level.Hints.FindHintPart()!.obj.AllUnder<MeshRenderer>());
        LookPost.GlowWanted = true;
        rows.AddRange(Passes(level).Select(pass => new Row("  with a hint and a glow: " + pass.Key, null, pass.Value)));
        Outlines.SetHint(null);
        LookPost.GlowWanted = false;
        return cost;
    }

    /// <summary>By the clock, after the scene has become as coarse as it takes.</summary>
    static double Settled(Action draw)
    {
        for (var playing = Stopwatch.StartNew(); playing.Elapsed.TotalSeconds < SettlesWithin;)
        {
            long start = Stopwatch.GetTimestamp();
            draw();
            // Quality hears how long each frame took, and it is by this that the scene's scale can
            // change while the loop runs.
            Quality.Frame((float)Stopwatch.GetElapsedTime(start).TotalSeconds, judged: true);
        }
        return Drawn(draw).Wall;
    }

    /// <summary>As a hand moves the largest part to and fro.</summary>
    static double Dragged()
    {
        var level = MatBench.Open("gamingpc", Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.TakeApart(level);
        // By the area of its place on the mat, as the product of hx and hz.
        var largest = level.Mat.deskOrder.Where(part => !part.screw).MaxBy(part => part.spot!.hx * part.spot.hz)!;
        var grabbed = level.world.ToScreen(level.Picking.GrabPoint(largest));
        var finger = TouchScreen.Press(grabbed);
        Rig.Frames();
        int frames = 0;
        double took = Settled(() =>
        {
            // The count runs on through settling and measuring, so the finger sways smoothly up to
            // 100 to either side and never jumps back.
            finger.MoveTo(grabbed + new Vector2(100 * MathF.Sin(0.1f * frames++), -60));
            Rig.Frames();
            Display.Draw();
            Gpu.Finish();
        });
        // If the press had missed the part, the time would be that of an ordinary frame under the
        // wrong label.
        if (level.Carrying.dragging != largest)
            throw new InvalidOperationException($"{largest.def.id} wasn't in the hand.");
        finger.Lift();
        return took;
    }

    static void Turn(Level level)
    {
        level.device.LocalRotation *= Maths.Euler(0, 0.01f, 0);
        Display.Draw();
        // Waits until the drawing is done, or its cost would fall into a later frame or outside
        // the measurement.
        Gpu.Finish();
    }

    static (double Cpu, double Wall) Drawn(Action draw)
    {
        (double cpu, double wall) = (double.MaxValue, double.MaxValue);
        for (int round = 0; round < Rounds; round++)
        {
            var (before, watch) = (Environment.CpuUsage.TotalTime, Stopwatch.StartNew());
            for (int frame = 0; frame < FramesInARound; frame++)
                draw();
            // Processor time and wall time each keep their own least, which may come from
            // different rounds.
            cpu = Math.Min(cpu, (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / FramesInARound);
            wall = Math.Min(wall, watch.Elapsed.TotalMilliseconds / FramesInARound);
        }
        return (cpu, wall);
    }

    /// <summary>The steps of outline and bloom are counted together.</summary>
    static OrderedDictionary<string, double> Passes(Level level)
    {
        const int Frames = Rounds * FramesInARound;
        OrderedDictionary<string, double> costs = [];
        // A frame drawn before Note is hooked up, so that the first reading starts from finished
        // work.
        Turn(level);
        var last = Environment.CpuUsage.TotalTime;
        LookFeature.Drawn += Note;
        for (int frame = 0; frame < Frames; frame++)
        {
            Turn(level);
            // Whatever was spent since the last step that was reported goes to the interface.
            Note("Interface");
        }
        LookFeature.Drawn -= Note;
        return costs;

        void Note(string step)
        {
            Gpu.Finish();
            // A step whose first word is Outline or Bloom is booked under that word alone; any
            // other keeps its full name. Each sum is divided by the 4 * 3 = 12 frames as it grows,
            // so the result is already per frame.
            string pass = step.Split(' ')[0] is ("Outline" or "Bloom") and var family ? family : step;
            var now = Environment.CpuUsage.TotalTime;
            (costs[pass], last) = (costs.GetValueOrDefault(pass) + (now - last).TotalMilliseconds / Frames, now);
        }
    }
}
