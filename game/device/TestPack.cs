namespace Velmora.Device;

/// <summary>The testers' packs of devices, played outside the level list. There are none yet.</summary>
public static class TestPack
{
    public static bool Active => false;

    public static LevelPlan.Entry? PlanFor(string? key) => null;

    /// <summary>Cleaning tools by part id.</summary>
    public static Dictionary<string, string> ToolOverrides(string? key) => [];

    public static void ReloadPlans() { }
}
