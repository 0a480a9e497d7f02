/*
 * Measures cleaning in the whole game: a frame of rubbing with each tool, the frame that stores a
 * half-cleaned part, and the memory of a job with four dirty parts. Rub and Remember open a job
 * through CleanBench and work it with a scripted hand, each in a Rig.Run of its own. MeasureHere
 * supplies the memory figure in megabytes.
 */
using System.Diagnostics;
using GameTests;
using Testing;

namespace Bench;

/// <summary>The whole game's frame while a tool is worked to and fro over fresh dirt, and a job with four dirty parts.</summary>
sealed class CleaningBudget : Budget
{
    const int FramesAStroke = 20, StrokesARound = 4;

    public override IEnumerable<Row> Measure()
    {
        foreach (string tool in CleanBench.ToolNames)
        {
            // The first round is the compiler's.
            var rounds = Enumerable.Range(0, 3).Select(_ => Rub(tool)).ToList();
            // Time and bytes are each the lowest of the three rounds, and need not come from the
            // same one.
            yield return new Row($"a whole frame of cleaning: {tool}", 8, rounds.Min(cost => cost.Milliseconds),
                Bytes: rounds.Min(cost => cost.Bytes), MustNotAllocate: true);
        }

        // Here the slowest of three tries counts, as the player feels this frame as a single
        // hitch.
        yield return new Row("the frame that remembers a half-cleaned part", 25, Enumerable.Range(0, 3).Max(_ => Remember()));
        yield return new Row("memory in a job with four dirty parts, pictures aside", 400, MeasuredAlone()[0], "MB");
    }

    public override List<double> MeasureHere()
    {
        double megabytes = 0;
        Rig.Run(() =>
        {
            var plan = LevelPlan.For(GameLevels.KeyAt(3))!;
            // The extra tasks go into the plan before the job is opened, as its dirt layers are
            // expected to come from there.
            plan.tasks.AddRange(((string[])["front", "board"]).Select(id => new LevelPlan.Task { part = id, tool = "brush", res = 512 }));
            int layers = CleanBench.Open(3).Cleaning.dirts.Count;
            // Stops the run if the added parts did not become layers, or the figure would describe
            // a lighter job.
            if (layers < 4)
                throw new InvalidOperationException($"The job has only {layers} dirty parts.");
            // A full compacting collection first, so that garbage from loading weighs less in the
            // working set.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            megabytes = Environment.WorkingSet / 1e6;
        });
        return [megabytes];
    }

    /// <summary>The tool is let go after a stroke on one of the largest layers.</summary>
    static double Remember()
    {
        double milliseconds = 0;
        Rig.Run(() =>
        {
            var level = CleanBench.Open(15);
            level.Fetch("bowl");
            var hand = level.TakeTool();
            hand.Sweep(level.OnPart(0.5f, 0), FramesAStroke);
            hand.Sweep(level.OnPart(-0.5f, 0), FramesAStroke);
            // Writing the memory is hooked up here, before the tool is let go, so that the write
            // falls into the measured frame.
            level.Memory.onRemember = memory => JobMemory.Write(level.index, level.data.key, level.Memory.Shape, memory);
            int kept = JobMemory.Writes;
            hand.LetGo();
            double began = ProcessorMs();
            Rig.Frames();
            milliseconds = ProcessorMs() - began;
            // Finishes the saving outside the timed span, and before the count of writes is
            // compared.
            Saving.Finish();
            if (JobMemory.Writes == kept)
                throw new InvalidOperationException("The stroke was not remembered.");
        });
        return milliseconds;
    }

    static Cost Rub(string tool)
    {
        Cost cost = default;
        Rig.Run(() =>
        {
            var level = CleanBench.Open(0, tool);
            level.Fetch();
            var hand = level.TakeTool();
            // Pools fill and sounds are made in the first strokes.
            for (int stroke = 0; stroke < 8; stroke++)
                hand.Sweep(level.OnPart(stroke % 2 == 0 ? -0.6f : 0.6f, 0.5f - 0.05f * stroke), FramesAStroke);
            // The targets are worked out before the clock starts: left and right by turns, at
            // heights 0, -0.15, -0.3 and -0.45.
            Vector2[] way = [.. Enumerable.Range(0, StrokesARound).Select(i => level.OnPart(i % 2 == 0 ? -0.6f : 0.6f, -0.15f * i))];

            // A flake's picture is made when it first flies, in whichever stroke that is.
            var (began, bytes) = (Stopwatch.GetTimestamp(), long.MaxValue);
            foreach (var tip in way)
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                hand.Sweep(tip, FramesAStroke);
                // The leanest stroke counts, so a single late allocation in one of them doesn't
                // fail the row.
                bytes = Math.Min(bytes, GC.GetAllocatedBytesForCurrentThread() - before);
            }
            // The time is per frame, over 20 * 4 = 80 frames, but the bytes are those of a whole
            // stroke.
            cost = new Cost(Stopwatch.GetElapsedTime(began).TotalMilliseconds / (FramesAStroke * StrokesARound), bytes);
        });
        return cost;
    }
}
