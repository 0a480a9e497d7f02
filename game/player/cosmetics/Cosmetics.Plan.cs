namespace Velmora.Player;

// When each item opens, and what it costs then.
public static partial class Cosmetics
{
    public const int FirstNote = 5, NoteEvery = 10;

    const int PricesSetForBase = 28, PriceStep = 5;

    /// <summary>The price class of each paid mat, by its position: S plain, L dear, any other double.</summary>
    const string MatSlotsWere = "SSGLDDSSDDDGSSLDDGSSDDDGSSLDDGSSDDDGSSDDDLDDDD";

    static readonly Dictionary<string, (int job, int price)> Schedule = [];

    /// <summary>Fixed prices that the player can meet on the first visits.</summary>
    static readonly Dictionary<string, int> FirstVisit = new() { ["pack:gadgets"] = 30, ["mat:green"] = 75, ["mat:orange"] = 75 };

    static readonly string[] TabsOfNotes = ["paints", "mats", "props", "kits", "packs"];

    /// <summary>The number of finished jobs that a developer's preview pretends; 0 without one.</summary>
    public static int PreviewDone { get; set; }

    public static int JobsDone => Math.Max(Math.Max(Save.Data.job, 0), PreviewDone);

    public static bool IsOpen(Item? item) => item is null || JobsDone >= item.opens;
    public static bool IsOpen(Pack pack) => JobsDone >= pack.opens;

    public static bool OpensAt(int job) => job >= 1 && Schedule.Values.Any(entry => entry.job == job);

    /// <summary>The job counts, from the first note on, at which something opens.</summary>
    public static List<int> Marks() => [.. Schedule.Values.Select(entry => entry.job).Where(job => job >= FirstNote).Distinct().Order()];

    /// <summary>What opens after so many jobs and up to so many, and isn't owned yet.</summary>
    public static List<Opening> OpeningIn(int after, int upTo)
    {
        bool Due(int opens) => upTo > 0 && opens > after && opens <= upTo;

        var ofItems = items.Where(item => Due(item.opens) && !Owns(item))
            .Select(item => new Opening(item, null, item.Tab, $"{item.Kind} {item.key}", $"{KindWord(item)} {item.Name}".Trim()));
        var ofPacks = packs.Where(pack => Due(pack.opens) && !OwnsPack(pack.key))
            .Select(pack => new Opening(null, pack, "packs", "pack " + pack.key, "Sticker " + pack.Name));
        return [.. ofItems.Concat(ofPacks).OrderBy(line => Array.IndexOf(TabsOfNotes, line.tab))];
    }

    public static List<Opening> OpeningAt(int job) => OpeningIn(job - 1, job);

    /// <summary>Whether a note of what is new in the shop is due after so many jobs.</summary>
    public static bool NoteAt(int job) => job >= FirstNote && job % NoteEvery == FirstNote;

    /// <summary>What has opened since the last note.</summary>
    public static List<Opening> NoteItems(int job)
    {
        var lines = OpeningIn(job <= FirstNote ? 0 : job - NoteEvery, job);
        return job == FirstNote ? [.. lines.OrderBy(line => line.pack is null)] : lines;
    }

    /// <summary>Starts or moves the developer's preview; 0 ends it.</summary>
    public static void SetPreview(int job)
    {
        job = Math.Max(0, job);
        if (job == PreviewDone)
            return;
        PreviewDone = job;
        if (job == 0)
            previewSeen.Clear();
        Changed?.Invoke();
    }

    static string KindWord(Item item) => item switch
    {
        Mat => Lang.T("Shop/Mat", "Mat"),
        Paint => Lang.T("Shop/Paint", "Paint"),
        PropSkin skin => Lang.Tr(PropOf(skin.prop).vi, PropOf(skin.prop).en),
        _ => Lang.T("Shop/Cleaning_Kit", "Cleaning kit"),
    };

    static void Plan()
    {
        foreach (var (job, entries) in UnlockOrder.Jobs)
        {
            foreach (var (id, price) in entries)
                Schedule[id] = id.StartsWith("paint:", StringComparison.Ordinal) ? PaintPlan(job, price) : (job, price);
        }
        foreach (var (position, mat) in Mats.Where(mat => mat.key != DefaultMat).Index())
            Schedule[mat.Id] = MatPlan(position, mat);

        foreach (var item in items.Where(item => Schedule.ContainsKey(item.Id)))
            (item.opens, item.coins) = (Schedule[item.Id].job, item.coins > 0 ? PriceOf(item.Id) : 0);
        foreach (ref var pack in packs.AsSpan())
        {
            if (Schedule.TryGetValue(PackId(pack.key), out var entry))
                pack = pack with { opens = entry.job, price = PriceOf(PackId(pack.key)) };
        }
    }

    static (int job, int price) MatPlan(int position, Mat mat)
    {
        int last = MatSlotsWere.Length - 1, slot = Math.Min(position, last);
        int job = Math.Max(4, 5 * Maths.RoundEven((Maths.RoundEven(slot * 141f / last) + 4) / 5f));
        int plain = PlainPrice(job);
        int price = MatSlotsWere[slot] switch { 'S' => plain, 'L' => 25 * Maths.RoundEven(plain * 2.5f / 25), _ => 2 * plain };
        return (job, mat.coins > 0 ? price : 0);
    }

    /// <summary>Paints open sooner than the unlock order has them.</summary>
    static (int job, int price) PaintPlan(int job, int price)
    {
        job = Math.Max(5, 5 * Maths.RoundEven(job * 0.6f / 5));
        return (job, price == 0 ? 0 : PlainPrice(job));
    }

    static int PlainPrice(int job) => 25 * Maths.RoundEven((job * 5 + 100) / 25f);

    static int PriceOf(string id) => FirstVisit.TryGetValue(id, out int price) ? price : Scaled(Schedule[id].price, Schedule[id].job);

    /// <summary>Prices follow the pay of a job at the time when the item opens.</summary>
    static int Scaled(int coins, int opens)
    {
        double raise = Math.Max(0, opens - 1) * 0.45;
        double steps = (raise + 8) / (raise + PricesSetForBase) * coins / PriceStep;
        return PriceStep * Math.Max(1, (int)Math.Round(steps, MidpointRounding.AwayFromZero));
    }
}
