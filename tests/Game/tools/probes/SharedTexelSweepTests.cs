/*
 * Checks the sweep that measures levels one after another and keeps its rows in a CSV table. Begin
 * takes a list of levels and works on over the following frames, so Sweep waits for Running to
 * fall. The steps of the test build on one another: each expects the table that the one before has
 * left.
 */
namespace GameTests;

public class SharedTexelSweepTests
{
    /// <summary>The levels in the table's rows, in their order, each once.</summary>
    static int[] LevelsInTable() =>
        [.. File.ReadAllLines(SharedTexelSweep.CsvPath).Skip(1).Select(line => int.Parse(line.Split(',')[0])).Distinct()];

    static void Sweep(string levels)
    {
        SharedTexelSweep.Begin(levels);
        Rig.Until(() => !SharedTexelSweep.Running, seconds: 300);
    }

    [Fact]
    public void ItGathersTheLatestRowsOfEveryLevel() => Rig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        Rig.Until(() => GameFlow.Instance!.StepReady);
        // A table from earlier: level 7 is to be kept, level 2 replaced, and the line without a
        // level dropped, or LevelsInTable could not parse it.
        File.WriteAllText(SharedTexelSweep.CsvPath, "head\n7,\"kept\"\n2,\"replaced\"\nnonsense\n");

        // Neither a backward range nor a word names a level, so nothing runs.
        Sweep("5-3, word");
        Assert.Equal((0, ""), (SharedTexelSweep.Total, SharedTexelSweep.Status));
        Sweep("2-2, 1");
        // New rows come first in the order asked for, then the old ones.
        Assert.Equal([2, 1, 7], LevelsInTable());
        Assert.StartsWith("xong: 2/2 level", SharedTexelSweep.Status);
        Assert.DoesNotContain("replaced", File.ReadAllText(SharedTexelSweep.CsvPath));
        Assert.Contains(SharedTexelSweep.Rows, row => row is { level: 2, key: "yellowphone", f.m: { placed: > 1000, dusty: > 100 } });

        SharedTexelSweep.Begin("3-5");
        // Stopped at once, the sweep still finishes the level it is on, and those rows are saved.
        SharedTexelSweep.Stop();
        Rig.Until(() => !SharedTexelSweep.Running, seconds: 300);
        Assert.StartsWith("dừng: 1/3 level", SharedTexelSweep.Status);
        Assert.Equal([3, 2, 1, 7], LevelsInTable());

        // Measures level 3, still on the bench, without a wait.
        SharedTexelSweep.MeasureCurrent();
        Assert.Equal((1, 3), (SharedTexelSweep.Rows.DistinctBy(row => row.level).Count(), SharedTexelSweep.Rows[0].level));
    });
}
