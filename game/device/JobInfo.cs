using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>Who brings a job's device, on which day, and what they say.</summary>
public sealed partial class JobInfo
{
    internal const string StoryTable = "Counter/jobs";
    const string ShortNames = "Counter/shortnames";

    static List<JobInfo>? all;
    static Dictionary<string, Words?>? ticketNames;
    static readonly Dictionary<string, Words> ticketCopies = [];

    /// <summary>Counted from 1.</summary>
    public int job;

    public string? key;
    public Words? device;

    /// <summary>The customer's id, and that of their pictures where it differs.</summary>
    public string? who, cast;

    public Words? name;

    /// <summary>Said when the device is brought.</summary>
    public List<TalkLine> open = [];

    /// <summary>The opening names the wishes for paint and stickers itself, so none are added to it.</summary>
    public bool asks;

    /// <summary>Said when it is collected.</summary>
    public List<TalkLine> after = [];

    /// <summary>The customer's poses.</summary>
    public string? arrive, handover, annoyed;

    /// <summary>The pose at the hand-back, by how well the job went; "happy" where none is given.</summary>
    public Dictionary<string, string> pickup = [];

    /// <summary>The parcel stands aside, so as not to hide the customer.</summary>
    public bool @short;

    /// <summary>The owner leaves the mended device to the shop.</summary>
    public bool gift;

    /// <summary>Higher at each of this customer's visits. The job's own number will do.</summary>
    public int story;

    public bool rainy;
    public int day;
    public bool afternoon;

    /// <summary>The device whose language table translates the words.</summary>
    public string? wordsDev;

    static JobInfo() => App.Stopped += () =>
    {
        cacheWrites.Wait();
        all = null;
        ticketNames = null;
        ticketCopies.Clear();
    };

    public static List<JobInfo> All => all ??= GameLevels.Count > 0 ? FromLevels() : FromStoryTable();

    [JsonIgnore]
    public string TicketName => (TicketWords(key) ?? device)?.Text ?? "";

    /// <summary>The index wraps round, in both directions.</summary>
    public static JobInfo? At(int index) => All.Count == 0 ? null : All[Wrapped(index, All.Count)];

    public static void Reload() => all = null;

    /// <summary>For the day card, which is shown before anybody needs the whole list: then only one level is read.</summary>
    public static (int day, bool rainy) CardFacts(int index)
    {
        if (all != null || GameLevels.Count == 0)
            return At(index) is { } info ? (info.day, info.rainy) : (DayOf(index), false);

        int i = Wrapped(index, GameLevels.Count);
        try
        {
            string? key = GameLevels.KeyAt(i);
            var recipe = GameLevels.RecipeText(key, out _) is { } text ? JObject.Parse(text) : null;
            return (DayOf(i), (bool?)GameLevels.StoryOf(key, recipe)?["rainy"] == true);
        }
        catch (Exception fault)
        {
            Log.Warn("[flow] the card's job story: " + fault.Message);
            return (DayOf(i), false);
        }
    }

    /// <summary>The short name that fits the job ticket.</summary>
    public static Words? TicketWords(string? key)
    {
        ticketNames ??= ReadTable<Dictionary<string, Words?>>(ShortNames, "names");
        if (key == null || ticketNames.GetValueOrDefault(key) is not { } words)
            return null;
        if (!ticketCopies.TryGetValue(key, out var copy))
            ticketCopies[key] = copy = new Words { vi = words.vi, en = words.en, dev = GameLevels.BaseOf(key) ?? key };
        return copy;
    }

    public void UseDevice(string? dev)
    {
        wordsDev = dev;
        device?.dev = dev;
        name?.dev = dev;

        // A story may say "null" for a list or for a line.
        open = [.. (open ?? []).OfType<TalkLine>()];
        after = [.. (after ?? []).OfType<TalkLine>()];
        foreach (var line in open.Concat(after))
            line.dev = dev;
    }

    /// <summary>Two jobs a day.</summary>
    internal static int DayOf(int index) => (index + 2) / 2;

    static int Wrapped(int index, int count) => (index % count + count) % count;

    static List<JobInfo> FromStoryTable()
    {
        List<JobInfo> infos = [.. ReadTable<List<JobInfo?>>(StoryTable, "jobs").OfType<JobInfo>()];
        foreach (var info in infos)
            info.UseDevice(GameLevels.BaseOf(info.key) ?? info.key);
        return infos;
    }

    static T ReadTable<T>(string resource, string member) where T : new()
    {
        try
        {
            if (Resources.Text(resource) is { } text)
                return JObject.Parse(text)[member] is { } table ? table.ToObject<T>() ?? new() : new();
            Log.Warn($"[flow] {resource}.json missing");
        }
        catch (Exception fault)
        {
            Log.Warn($"[flow] {resource}.json unreadable: {fault.Message}");
        }
        return new();
    }
}
