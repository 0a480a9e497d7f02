using System.Diagnostics;
using Newtonsoft.Json.Linq;
using Tarvik.Services;

namespace Velmora.Device;

/// <summary>
/// The ordered list of levels: job n is played on level n. It is built on first use and kept; newer levels only mark it stale,
/// so that they never change a running job. Nothing here throws.
/// </summary>
public static partial class GameLevels
{
    public const string ResourceDir = "Levels";
    public const int AppFiles = 100, AppCount = AppFiles;

    /// <summary>The content service may retune the first levels, but not give them another device.</summary>
    public const int FixedLevels = 20;

    public const string PrefLocalOnly = "levels_local_only";

    const int HashSearchLength = 2048, MostBuiltInJobs = 50;

    static Listing? listing;
    static bool stale;

    static GameLevels() => App.Stopped += () =>
    {
        Reload();
        (webStories, Changed) = (null, null);
    };

    /// <summary>The list as it was built last.</summary>
    /// <param name="OwnCount">How many levels come with the game itself.</param>
    /// <param name="CmsOff">Why the content service's copies were not read.</param>
    sealed record Listing(List<Level> Levels, int OwnCount, string Sources, string? CmsOff)
    {
        public Dictionary<string, Level> ByKey { get; } = IndexByKey(Levels);
    }

    public sealed class Level
    {
        public required string key;
        public required string text;

        /// <summary>Null until decoded, and when the text is damaged.</summary>
        public string? recipe;

        public string? src;

        /// <summary>A note for developers on why the content service's copy was not taken.</summary>
        public string? notCms;

        public bool decoded;
        public bool fromCdn, fromCms;
        public bool planRead;
        public LevelPlan.Entry? plan;
    }

    /// <summary>After new levels have arrived. Listeners are dropped when the run ends.</summary>
    public static event Action? Changed;

    public static IReadOnlyList<Level> All => Now.Levels;

    public static int Count => All.Count;

    /// <summary>The jobs of the level list, else those built in.</summary>
    public static int JobCount => Count > 0 ? Count : Math.Clamp(JobInfo.All.Count, 1, MostBuiltInJobs);

    /// <summary>How many levels come with the game itself; they are the first of the list.</summary>
    public static int OwnCount => Now.OwnCount;

    static Listing Now => listing ??= Load();

    public static List<string> Keys => [.. All.Select(level => level.key)];

    /// <summary>Where the levels came from, in one line.</summary>
    public static string Sources => Now.Sources;

    /// <summary>The numbers of the levels that the content service gave.</summary>
    public static string CmsLevels => string.Join(", ", All.Index().Where(at => at.Item.fromCms).Select(at => at.Index + 1));

    /// <summary>The developers' switch that leaves the content service out, from the next level on.</summary>
    public static bool LocalOnly
    {
        get => Preferences.GetInt(PrefLocalOnly) == 1;
        set
        {
            if (value == LocalOnly)
                return;
            Preferences.Set(PrefLocalOnly, value ? 1 : 0);
            Preferences.Flush();
            string now = value ? "local levels only, the CMS left out" : "levels as usual, the CMS first";
            Log.Info($"[levels] cheat: {now}; taken at the next level");
            Stale();
        }
    }

    public static string? KeyAt(int index) => All.ElementAtOrDefault(index)?.key;

    public static int IndexOf(string? key) => Find(key) is { } level ? Now.Levels.IndexOf(level) : -1;

    public static bool FromCdn(string? key) => Find(key) is { fromCdn: true };

    public static string SourceOf(string? key) => Find(key) switch
    {
        null => "",
        { fromCms: true } => "cms",
        { fromCdn: true } => "cdn",
        _ => "app",
    };

    /// <summary>For developers: where a level came from, and why not from the content service.</summary>
    public static string SourceDetail(string? key)
    {
        if (Find(key) is not { } level)
            return "";
        if (level.fromCms)
            return "CMS";
        string why = Now.CmsOff is { } off ? "CMS bỏ qua: " + off : level.notCms ?? "CMS không gửi màn này";
        return $"{(level.fromCdn ? "local (zip CDN)" : "local (app)")} — {why}";
    }

    /// <summary>Whether the device of the job with that index is present in this build. Loads nothing.</summary>
    public static bool Playable(int job)
    {
        if (job < 0 || job >= JobCount)
            return false;
        string? key = JobInfo.At(job)?.key;
        return DeviceLoader.HasBundle(key) || BaseOf(key) is not { } model || DeviceLoader.CanLoad(model);
    }

    /// <summary>The settings name a server or a catalogue from which more jobs can come.</summary>
    public static bool MayGrow => LevelPacks.HasCatalogue || AccountManager.Server() != null;

    public static void Stale() => stale = true;

    /// <summary>Tells the running game that the list has changed.</summary>
    public static void Tell() => Changed?.Invoke();

    public static void Reload()
    {
        (listing, stale) = (null, false);
        JobInfo.Reload();
    }

    /// <summary>Rebuilds the list if newer levels have arrived, and says whether it did.</summary>
    public static bool TakeNew()
    {
        if (!stale)
            return false;
        var watch = Stopwatch.StartNew();
        Reload();
        Log.Info($"[levels] {Count} levels read again in {watch.ElapsedMilliseconds} ms: {Sources}");
        return true;
    }

    /// <summary>The text of level number <paramref name="n"/> without the content service; empty when there is none.</summary>
    public static string LocalText(int n)
    {
        if (n is >= 1 and <= AppFiles && Resources.Text($"{ResourceDir}/{n}") is { } own)
            return own;
        return LevelPacks.Installed.FirstOrDefault(entry => entry.n == n) is { } pack ? LevelPacks.TextOf(pack) : "";
    }

    public static Level? Decoded(string? key)
    {
        var level = Find(key);
        if (level is not { decoded: false })
            return level;
        level.decoded = true;
        level.recipe = LevelTxt.Decode(level.text, out var header);
        level.src = header?.src;
        return level;
    }

    public static string? RecipeText(string? key, out string? src)
    {
        var level = Decoded(key);
        src = level?.recipe == null ? null : level.src;
        return level?.recipe;
    }

    /// <summary>The level's recipe has no parts of its own.</summary>
    public static bool Lean(string? key) => Decoded(key)?.recipe is { } recipe && !recipe.Contains("\"parts\"");

    /// <summary>The device whose model a level plays: null when its recipe names none, the key itself without a recipe.</summary>
    public static string? BaseOf(string? key) => Decoded(key)?.recipe is { } recipe ? BaseIn(recipe, key) : key;

    public static string? BaseIn(string recipe, string? key)
    {
        try
        {
            return BaseIn(JObject.Parse(recipe));
        }
        catch (Exception)
        {
            return key;
        }
    }

    public static string? BaseIn(JObject? recipe) =>
        (recipe?["base"] as JObject)?["glb"] is JValue { Value: string { Length: > 0 } glb } ? Path.GetFileNameWithoutExtension(glb) : null;

    /// <summary>The plan that a downloaded level brings along. The app's own levels have theirs in <see cref="LevelPlan"/>.</summary>
    public static LevelPlan.Entry? PlanOf(string? key)
    {
        if (Find(key) is not ({ fromCms: true } or { fromCdn: true }) || Decoded(key) is not { recipe: not null } level)
            return null;
        if (level.planRead)
            return level.plan;
        level.planRead = true;
        try
        {
            level.plan = (JObject.Parse(level.recipe)["plan"] as JObject)?.ToObject<LevelPlan.Entry>();
        }
        catch (Exception fault)
        {
            Log.Warn($"[levels] {key}'s plan: {fault.Message}");
        }
        return level.plan;
    }

    /// <summary>Changes whenever the level's text does, and is found without decoding it.</summary>
    public static string Fingerprint(int i)
    {
        const string HashStart = "\"hash\":\"";
        (string key, string text) = (All[i].key, All[i].text);
        int start = text.AsSpan(0, Math.Min(text.Length, HashSearchLength)).IndexOf(HashStart);
        int length = start < 0 ? 0 : text.AsSpan(start + HashStart.Length).IndexOf('"');

        // An empty hash would stay the same through every edit.
        if (length > 0)
            return $"{key}:{text.AsSpan(start + HashStart.Length, length)}";

        uint hash = 2166136261;
        foreach (char unit in text)
            hash = (hash ^ unit) * 16777619;
        return $"{key}:{text.Length}/{hash:x8}";
    }

    static Level? Find(string? key) => key == null ? null : Now.ByKey.GetValueOrDefault(key);
}
