/*
 * Adds dust until WorldFx says that it is full, then times moving and collecting the sprites over
 * a fixed number of frames. It doesn't use Time, whose long warm-up would let the effects grow
 * old.
 */
using System.Diagnostics;
using Testing;

namespace Bench;

/// <summary>The effects at their fullest.</summary>
sealed class EffectsBudget : Budget
{
    const int Frames = 200;

    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            var camera = DeskLight.SetUp().Camera;
            while (!WorldFx.CleanFull)
                WorldFx.Dust(Vector3.Up, Vector3.Right, 1, 1);
            // One frame goes unmeasured, to keep the cost of first use out.
            WorldFx.Tick(0.001f);
            WorldFx.Collect(camera);

            var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            for (int frame = 0; frame < Frames; frame++)
            {
                // Steps this small add up to only 0.2 over all 200 frames, so the effects stay
                // nearly as full as they began.
                WorldFx.Tick(0.001f);
                WorldFx.Collect(camera);
            }
            var (spent, allocated) = (Stopwatch.GetElapsedTime(start).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - bytes);
            rows.Add(new Row($"{WorldFx.Count} effect sprites moved and batched", 0.5, spent / Frames,
                Bytes: allocated, MustNotAllocate: true));
        });
        return rows;
    }
}
