namespace Velmora.Look;

/// <summary>The burns and cracks on broken parts. There are none yet; a broken part is known by its badge.</summary>
public static class Damage
{
    /// <summary>The marks that the plan's tasks ask for, by part id.</summary>
    public static Dictionary<string, LevelPlan.Task>? PicksOf(LevelPlan.Entry? plan) => null;

    /// <summary>Gives the number of marks made.</summary>
    public static int Add(string key, Dictionary<string, Node> broken, Dictionary<string, LevelPlan.Task>? picks) => 0;

    public static void Remove(Node node) { }
}
