/*
 * Compares the generated table with the documentation page letter by letter, so content that moves
 * a first meeting fails until the page follows.
 */
using Testing;

namespace GameTests;

public class FirstMetTests
{
    [Fact]
    public void TheJobsPageTellsWhereEachThingIsFirstMet() => Rig.Run(() =>
    {
        string table = FirstMet.Table();
        string page = File.ReadAllText(Path.Join(Path.GetDirectoryName(Resources.ContentFolder), "docs", "jobs.md"));
        Assert.True(page.Contains(table) && !table.Contains("WHY?"), $"docs/jobs.md should have this table, with a reason for each WHY:\n{table}");
    });
}
