/*
 * Opens a level with one tool, fetches a part and lets 1.5 seconds pass without picking the tool
 * up.
 */
using GameTests;

namespace Look;

/// <summary>A tool as it waits, for each plain one and each skin.</summary>
sealed class WaitScene(string tool, int job) : Exhibit
{
    public WaitScene() : this("brush", 0) { }

    public override string Name => $"wait-{tool}";

    /// <summary>
    /// Zip pairs names and jobs by position, so a change to the order of ToolNames gives tools
    /// other jobs.
    /// </summary>
    public override IEnumerable<Exhibit> Variants =>
    [
        .. CleanBench.ToolNames.Zip([0, 2, 3, 27, 19, 7, 11], static (name, at) => new WaitScene(name, at)),
        .. ToolSkins.All.Select(static skin => new WaitScene(skin.id, 3)),
    ];

    protected override void Show()
    {
        // A name that isn't a plain tool's is taken for a skin's id.
        var level = CleanBench.ToolNames.Contains(tool) ? CleanBench.Open(job, tool) : FinishBench.WithSkin(job, tool);
        level.Fetch();
        Testing.Rig.Seconds(1.5);
    }
}
