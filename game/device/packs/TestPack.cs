using Newtonsoft.Json;

namespace Velmora.Device;

/// <summary>
/// The testers' packs of devices, played one after another outside the level list. While one runs, nothing of the player's is saved, no
/// customer comes and no advert is forced on anybody.
/// </summary>
public static partial class TestPack
{
    const int SlotBase = 10, LabelBase = 100000;

    static List<Pack>? packs;
    static Dictionary<string, LevelPlan.Entry>? plans;

    static TestPack() => App.Stopped += () =>
    {
        (Sel, At) = (0, 0);
        (packs, plans) = (null, null);
    };

    /// <summary>One device, or for the lab one of its parts, and what a tester is to do with it.</summary>
    public sealed record Entry(string key, string vi, string en)
    {
        public string? tagVi, tagEn;

        /// <summary>"part:tool", with commas between.</summary>
        public string? tools;

        /// <summary>The one part that a lab entry leaves; what is to be done to it; its shape; the device that it comes from.</summary>
        public string? labPart, labTool, labShapeVi, labDevice;

        /// <summary>Such as "12.5", for a device that sits between two levels.</summary>
        public string? label;

        /// <summary>The job index to play it at; -1 leaves that to the pack.</summary>
        public int slot = -1;

        /// <summary>It has a plan of its own among the test plans.</summary>
        public bool plan;

        public string Name => Lang.Tr(vi, en);
        public string? Tag => tagVi == null ? null : Lang.Tr(tagVi, tagEn ?? tagVi);

        public string? WithDevice => labDevice == null ? null : $"{Name} · {labDevice}";

        /// <summary>A lab entry for paint or a sticker.</summary>
        public bool Styles => labTool is Paint or Sticker;
    }

    public sealed record Pack(string tabVi, string tabEn, string titleVi, string titleEn, Entry[] jobs, bool lab = false)
    {
        public string Tab => Lang.Tr(tabVi, tabEn);
        public string Title => Lang.Tr(titleVi, titleEn);
    }

    /// <summary>Those with any device.</summary>
    public static IReadOnlyList<Pack> Packs => packs ??= [.. MakePacks().Where(pack => pack.jobs.Length > 0)];

    public static bool Active => WhoPlays.Tester;

    /// <summary>The selected pack, and the place in it of the device that is being played.</summary>
    public static int Sel { get; private set; }
    public static int At { get; private set; }

    public static Pack Cur => Packs[Math.Clamp(Sel, 0, Packs.Count - 1)];
    public static Entry Current => Cur.jobs[Math.Clamp(At, 0, Cur.jobs.Length - 1)];

    /// <summary>This build has the device, as a model or as a recipe.</summary>
    public static bool Has(string key) =>
        DeviceLoader.CanLoad(key) || GameLevels.Playable(GameLevels.IndexOf(key)) || RecipeStore.ShippedText(key, out _) != null;

    public static string[] Missing(int pack) => [.. Packs[pack].jobs.Select(entry => entry.key).Where(key => !Has(key))];

    /// <summary>The job index at which the current entry is played.</summary>
    public static int Slot => Current.slot >= 0 ? Current.slot : SlotOf(At);

    /// <summary>Makes the entry at that place current, or the next one whose device this build has; false if it has none.</summary>
    internal static bool Choose(int pack, int at)
    {
        int selected = Math.Clamp(pack, 0, Packs.Count - 1);
        var jobs = Packs[selected].jobs;
        var fromThere = Enumerable.Range(0, jobs.Length).Select(k => ((at + k) % jobs.Length + jobs.Length) % jobs.Length);
        int found = fromThere.FirstOrDefault(k => Has(jobs[k].key), -1);
        if (found < 0)
            return false;
        (WhoPlays.Tester, Sel, At) = (true, selected, found);
        return true;
    }

    internal static void Leave() => WhoPlays.Tester = false;

    /// <summary>Cleaning tools by part id, as the running entry gives them.</summary>
    public static Dictionary<string, string> ToolOverrides(string? key) =>
        Active && Current.key == key && Current.tools is { } tools ? ToolsIn(tools) : [];

    internal static Dictionary<string, string> ToolsIn(string tools)
    {
        var found = new Dictionary<string, string>();
        foreach (string pair in tools.Split(','))
        {
            if (pair.Split(':') is [var part, var tool])
                found[part.Trim()] = tool.Trim();
        }
        return found;
    }

    public static LevelPlan.Entry? PlanFor(string? key) =>
        Active && Current is { plan: true } entry && entry.key == key ? (plans ??= ReadPlans()).GetValueOrDefault(key) : null;

    public static void ReloadPlans() => plans = null;

    /// <summary>The job's short name, and a number that changes whenever the name does.</summary>
    public static string Label(int jobIndex)
    {
        if (!Active)
            return jobIndex < 0 ? "–" : Lang.T("TestPack/Lv", "Lv {[p0]}", jobIndex + 1);
        return Current.label is { } label ? Lang.Tr("Màn ", "Lv ") + label : $"{Cur.Tab} {At + 1}/{Cur.jobs.Length}";
    }

    /// <inheritdoc cref="Label"/>
    public static int LabelKey(int jobIndex) => Active ? At + LabelBase : jobIndex;

    /// <summary>The entries that sit between levels, each with its pack, its place there, and the level that it follows.</summary>
    public static List<(int pack, int at, int level, Entry entry)> Between()
    {
        List<(int, int, int, Entry)> found = [];
        foreach (var (p, pack) in Packs.Index())
        {
            foreach (var (at, entry) in pack.jobs.Index())
            {
                if (int.TryParse(entry.label?.Split('.')[0], out int level))
                    found.Add((p, at, level, entry));
            }
        }
        return found;
    }

    /// <summary>Past the first jobs, which teach, but always within the level list.</summary>
    static int SlotOf(int at)
    {
        int first = Math.Clamp(SlotBase, 0, GameLevels.JobCount - 1);
        return first + at % Math.Max(1, GameLevels.JobCount - first);
    }

    internal static LoadedDevice? Load(Entry entry)
    {
        var device = DeviceLoader.Load(entry.key);
        if (entry.labPart != null)
            PrepareLab(device, entry);
        return device;
    }

    static Dictionary<string, LevelPlan.Entry> ReadPlans()
    {
        var read = new Dictionary<string, LevelPlan.Entry>();
        try
        {
            string text = Resources.Text("TestPlan") ?? "[]";
            foreach (var plan in JsonConvert.DeserializeObject<List<LevelPlan.Entry?>>(text) ?? [])
            {
                if (plan?.key is { } key)
                    read[key] = plan;
            }
        }
        catch (Exception fault)
        {
            Log.Warn("[pack] TestPlan.json unreadable: " + fault.Message);
        }
        return read;
    }
}
