using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;

namespace Velmora.Device;

/// <summary>The hand-tuned layer of each level, on top of its device record.</summary>
public static partial class LevelPlan
{
    const string Resource = "LevelPlan";

    /// <summary>Stands in for a list that a plan lacks. Never filled.</summary>
    public static readonly List<string> NoWords = [];

    /// <summary>When off, no level has a plan.</summary>
    public static bool Enabled = true;

    /// <summary>The app's plans, kept from when they are first asked for.</summary>
    static List<Entry>? all;
    static Dictionary<string, Entry>? byKey;

    // Downloaded plans that borrowed the app's finale, and must borrow it again after a reload.
    static readonly HashSet<Entry> finaleFromApp = [];

    static LevelPlan() => App.Stopped += () =>
    {
        Enabled = true;
        (all, byKey) = (null, null);
        finaleFromApp.Clear();
    };

    /// <summary>The test pack's plan while one runs; else the plan that a downloaded level brings; else the app's.</summary>
    public static Entry? For(string? key)
    {
        if (!Enabled || string.IsNullOrEmpty(key))
            return null;
        if (TestPack.Active)
            return TestPack.PlanFor(key);
        if (GameLevels.PlanOf(key) is not { } own)
            return Local(key);
        if (own.finale != null && !finaleFromApp.Contains(own))
            return own;
        own.finale = Local(key)?.finale;
        finaleFromApp.Add(own);
        return own;
    }

    /// <summary>The app's plan for a key; of two, the later.</summary>
    public static Entry? Local(string? key)
    {
        if (byKey == null)
            ReadApps();
        return key == null ? null : byKey.GetValueOrDefault(key);
    }

    /// <summary>The cleaning tool that the plan names for a part, by part id.</summary>
    public static Dictionary<string, string> Tools(string? key)
    {
        var tools = new Dictionary<string, string>();
        foreach (var task in For(key)?.tasks ?? [])
        {
            if (task is { part.Length: > 0, tool.Length: > 0, game: null or "" })
                tools[task.part] = task.tool;
        }
        return tools;
    }

    /// <summary>The app's plans in the order of the levels.</summary>
    public static IReadOnlyList<Entry> All()
    {
        if (all == null)
            ReadApps();
        return all;
    }

    public static void Reload()
    {
        (all, byKey) = (null, null);
        TestPack.ReloadPlans();
    }

    [MemberNotNull(nameof(all), nameof(byKey))]
    static void ReadApps()
    {
        List<Entry> inFile = [];
        try
        {
            inFile = [.. (JsonConvert.DeserializeObject<List<Entry?>>(Resources.Text(Resource) ?? "[]") ?? []).OfType<Entry>()];
        }
        catch (Exception fault)
        {
            Log.Warn("[plan] LevelPlan.json unreadable: " + fault.Message);
        }
        all = [.. inFile.OrderBy(entry => entry.lv)];
        byKey = [];
        foreach (var entry in inFile.Where(entry => !string.IsNullOrEmpty(entry.key)))
            byKey[entry.key!] = entry;
    }
}
