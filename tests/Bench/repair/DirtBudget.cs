/*
 * Times the building of dirt layers, their memory and a frame of wiping them, and turns the worst
 * of each into a row with its limit. Measure visits the dirty parts of each device in one run. For
 * each of them MeasurePart makes a layer step by step, adds to the shared lists of steps,
 * megabytes and frames, and hands back its making time, which is summed into jobs. The rows read
 * the maxima of those lists, so they can only be made after the run.
 */
using System.Diagnostics;
using GameTests;
using Testing;

namespace Bench;

/// <summary>The layers of every dirty part of every device: making them, holding them, and a fast hand on them.</summary>
sealed class DirtBudget : Budget
{
    const int StampsAFrame = 8;

    readonly List<double> steps = [], jobs = [], megabytes = [];
    readonly List<Cost> frames = [];

    public override IEnumerable<Row> Measure()
    {
        Rig.Run(() =>
        {
            foreach (string key in GameLevels.Keys)
                jobs.Add(DirtRig.DirtyParts(key).Sum(each => MeasurePart(each.Part, each.Record, key)));
        });
        yield return new Row("a dirt layer's longest step on the main thread, cold", 100, steps.Max());
        yield return new Row("all the dirt of a job, cold", 1500, jobs.Max());
        yield return new Row("four of the largest dirt layers, with their textures", 100, 4 * megabytes.Max(), "MB");
        yield return new Row(
            $"a frame of wiping: {StampsAFrame} stamps, the picture and the meter", 8, frames.Max(cost => cost.Milliseconds),
            Bytes: frames.Max(cost => cost.Bytes), MustNotAllocate: true);
    }

    // Returns the time that its making took.
    double MeasurePart(Node part, PartData record, string key)
    {
        part.Active = true;
        var dirt = DirtRig.On(part, record, key);
        long start = Stopwatch.GetTimestamp();
        double resumed = ProcessorMs();
        // The appended null gives one more pass, so the work between the last yielded step and the
        // end of the sequence is counted too. The wait lies between two readings: steps leave it
        // out, while the total by the wall clock includes it.
        foreach (var step in DirtRig.Steps(dirt, _ => { }).Append(null))
        {
            steps.Add(ProcessorMs() - resumed);
            step?.Wait();
            resumed = ProcessorMs();
        }
        double making = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        megabytes.Add((dirt.Probe.HeldBytes.cpu + dirt.Probe.HeldBytes.graphics) / 1048576.0);
        frames.Add(Wiping(dirt));
        dirt.Dispose();
        return making;
    }

    // So lightly that the dirt outlasts the measuring: clean texels cost less.
    static Cost Wiping(Dirt dirt)
    {
        var towardsEye = dirt.root.DirectionToWorld(Dirt.T3(dirt.DirtySide()!.Value));
        // With no dirty texel the root's position stands in, so the list is never empty and the
        // modulo below never divides by zero.
        Vector3[] places = [.. dirt.DirtyTexels(64).Select(texel => texel.point).DefaultIfEmpty(dirt.root.Position)];
        var halfWidth = Maths.Perpendicular(towardsEye) * 0.76f * dirt.wipeReach;
        // Captured by the lambda, so each call goes on from the place where the last one stopped.
        int next = 0;
        return Time(() =>
        {
            for (int stamp = 0; stamp < StampsAFrame; stamp++)
                DirtRig.Brush(dirt, new Ray(places[next++ % places.Length] + 100 * towardsEye, -towardsEye), halfWidth, strength: 0.0005f);
            dirt.Update();
            dirt.MeterLeft();
        }, callsInARound: 20);
    }
}
