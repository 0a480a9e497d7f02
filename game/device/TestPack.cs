namespace Velmora.Device;

/// <summary>The testers' packs of devices, played outside the level list. There are none yet.</summary>
public static class TestPack
{
    public static bool Active => false;

    /// <summary>The place in the pack of the device that is being played.</summary>
    public static int At => -1;

    public static void Play(GameFlow flow, int at) { }

    public static void Stop(GameFlow flow) { }

    public static LevelPlan.Entry? PlanFor(string? key) => null;

    /// <summary>Cleaning tools by part id.</summary>
    public static Dictionary<string, string> ToolOverrides(string? key) => [];

    public static void ReloadPlans() { }
}
