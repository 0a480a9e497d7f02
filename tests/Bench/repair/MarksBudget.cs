using System.Diagnostics;
using GameTests;
using Testing;

namespace Bench;

/// <summary>The search for prints runs in the dirt's time slices, and a step that has begun is not cut short.</summary>
sealed class MarksBudget : Budget
{
    public override IEnumerable<Row> Measure()
    {
        double longest = 0, whole = 0;
        Rig.Run(() =>
        {
            Marks.MountMarksOn = false;
            foreach (string key in GameLevels.Keys)
            {
                // Each step counts by its quicker run, which leaves out compiling and other programs.
                List<double> steps = [.. Steps(key).Zip(Steps(key), Math.Min)];
                (longest, whole) = (Math.Max(longest, steps.DefaultIfEmpty().Max()), Math.Max(whole, steps.Sum()));
            }
        });
        yield return new Row("the longest step of the search for prints", GameFlow.DirtDropSliceMs, longest);
        yield return new Row("the whole search, on the device that takes longest", null, whole);
    }

    static List<double> Steps(string key)
    {
        var level = MatBench.Open(key, Screen.Width, Screen.Height);
        level.Marks.PrepareRays().Wait();
        var (times, watch) = (new List<double>(), Stopwatch.StartNew());
        foreach (int _ in level.Marks.MountMarkSteps())
        {
            times.Add(watch.Elapsed.TotalMilliseconds);
            watch.Restart();
        }
        return times;
    }
}
