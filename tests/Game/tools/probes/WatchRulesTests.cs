/*
 * Tests the small rules under the probes directly: when a cell's brightness counts as a flash, how
 * a list of jobs is read, and when a log reaches the disk.
 */
namespace GameTests;

/// <summary>What the probes' verdicts and lists rest on.</summary>
public class WatchRulesTests
{
    /// <summary>One cell's brightness in three frames in a row. A flash comes and goes; all else is movement.</summary>
    [Theory]
    [InlineData(100, 107, 100, true)]
    [InlineData(100, 106, 100, false)]
    [InlineData(100, 107, 107, false)]
    [InlineData(100, 107, 114, false)]
    [InlineData(100, 80, 105, true)]
    public void AFlashStandsOutFromBothItsNeighbours(float before, float flash, float after, bool found)
    {
        // The first cell stays at 50, so a find can come from the second alone. A step of 7 is
        // enough and 6 is not, and a dark flash such as 100, 80, 105 counts too.
        float[] still = [0, 0];
        Assert.Equal(found, FrameWatch.FlashIn([50, before], still, [50, flash], still, [50, after], still) != null);
    }

    /// <summary>
    /// A backward range gives an empty list, a word gives null.
    /// </summary>
    [Theory]
    [InlineData("8,3-5", "8 3 4 5")]
    [InlineData("5-3", "")]
    [InlineData("3-x", null)]
    public void AListOfJobsKeepsItsOrder(string list, string? jobs) =>
        Assert.Equal(jobs, JobList.Strict(list) is { } found ? string.Join(' ', found) : null);

    [Fact]
    public void NoFrameWaitsForTheDiskToTakeItsRow() => Rig.Run(() =>
    {
        var log = LogFile.In(Files.DataFolder, "frames.tsv")!;
        string path = Files.InData("frames.tsv");
        log.AddRow("1");
        // AddRow holds the row back; Add writes it out ahead of its own line, and Close writes
        // what is left.
        Assert.Equal(0, new FileInfo(path).Length);
        log.Add("a dark frame");
        Assert.Equal("1\na dark frame\n", File.ReadAllText(path));
        log.AddRow("2");
        log.Close();
        Assert.EndsWith("\n2\n", File.ReadAllText(path));
    });
}
