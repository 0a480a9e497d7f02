/*
 * Times the mat's searches, poses, drops and layouts on every device and reports the slowest case
 * of each. For each device one place is first planned with the device still whole, then everything
 * is taken apart and each part on the mat other than a screw is measured. Each sample goes through
 * Least, so a row shows the worst part by its best run.
 */
using GameTests;
using Testing;

namespace Bench;

/// <summary>What the mat does within one frame, for the worst part of the worst device, with all the others lying there already.</summary>
sealed class MatBudget : Budget
{
    const double LongestFrame = 33;

    public override IEnumerable<Row> Measure()
    {
        List<double> poses = [], searches = [], drops = [], resizes = [], plans = [];
        Rig.Run(() =>
        {
            foreach (string key in GameLevels.Keys)
            {
                var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
                var first = level.parts.First(part => !part.screw && level.Order.TearSet.Contains(part));
                // One call ahead of the timed ones, so that what only a first call has to do stays
                // out of the figure.
                level.Mat.LayoutSpot(first);
                plans.Add(Least(() => level.Mat.LayoutSpot(first)));
                MatBench.TakeApart(level);
                foreach (var part in level.Mat.deskOrder.Where(part => !part.screw))
                {
                    poses.Add(Least(() => RestPoses.ComputeLay(level.Mat.RestPoses.GatherLay(part))));
                    searches.Add(Least(() => level.Mat.LayoutSpot(part)));
                    drops.Add(Least(() => level.Mat.Places.DropSpot(part, level.world.anchorOnMat, 0, byHand: true)));
                }
                // The work lays the mat out twice, once for 640 by 844 and once for the screen's
                // own size, hence the halving. It also leaves the window as it was for the next
                // device.
                resizes.Add(Least(() =>
                {
                    BenchGame.Instance!.Resize(640, 844);
                    level.View.Layout();
                    BenchGame.Instance.Resize(Screen.Width, Screen.Height);
                    level.View.Layout();
                }) / 2);
            }
        });

        yield return new Row("a part's resting pose, when no worker has it ready", LongestFrame / 2, poses.Max());
        yield return new Row("a place that leaves all other parts theirs, spread over frames", null, plans.Max());
        yield return new Row("the whole search for a place on a full mat", LongestFrame / 2, searches.Max());
        yield return new Row("a part dropped by hand on a full mat", LongestFrame / 2, drops.Max());
        yield return new Row("a full mat laid out again for another window", LongestFrame, resizes.Max());
    }

    /// <summary>
    /// The least of five runs, because other programs and first-time costs can only add to a time.
    /// </summary>
    static double Least(Action work) => Enumerable.Range(0, 5).Min(_ =>
    {
        double start = ProcessorMs();
        work();
        return ProcessorMs() - start;
    });
}
