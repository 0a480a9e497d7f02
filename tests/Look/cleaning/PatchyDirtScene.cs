using GameTests;

namespace Look;

/// <summary>A part whose plan leaves one of its meshes out of the dirt, and the same with the audit's marks.</summary>
sealed class PatchyDirtScene : Exhibit
{
    const int Job = 4;

    protected override void Show()
    {
        LevelPlan.For(GameLevels.KeyAt(Job))!.tasks.Find(task => task.tool != null)!.nodes = ["-crumb.cream-enamel"];
        var level = CleanBench.Open(Job);
        level.Fetch();
        AddToStrip();
        level.Cleaning.Audit.PatchyMark(level.Cleaning.Audit.PatchyDirt(0.03f));
        AddToStrip();
    }
}
