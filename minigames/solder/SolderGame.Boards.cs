using System.Globalization;
using System.Text.Json;

namespace Velmora.MiniGames.Solder;

public sealed partial class SolderGame
{
    /// <summary>The table's resource: a JSON list of boards, each a list of the fields of a <see cref="Design"/>.</summary>
    public const string TablePath = "boards/solder.json";

    /// <summary>The boards of the story blocks, which open the table.</summary>
    public const int REGISTERED = 15;

    /// <summary>The size of each stored tier's story block.</summary>
    public static readonly int[] TIER_BOARDS = [6, 6, 1, 1, 1];

    public static readonly int[] ALL_TIER_BOARDS = [6, 61, 80, 75, 74, 70];

    static readonly Lazy<Design[]> Table = new(
        () => ReadTable(Resources.Text(TablePath) ?? throw new FileNotFoundException($"The content has no {TablePath}")),
        LazyThreadSafetyMode.PublicationOnly);

    /// <summary>Board n is entry n - 1. Level plans name boards by number, so a board keeps its place.</summary>
    public static IReadOnlyList<Design> BOARDS => Table.Value;

    public static List<(int a, int b, Kind k)> LinesOf(Design d) =>
        [.. d.lines.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ReadLine)];

    public static int PickBoard(int job, int variant)
    {
        if (MiniGames.Board >= 1 && MiniGames.Board <= BOARDS.Count)
            return MiniGames.Board;
        if (job == Tiers.TEACH)
            return 1;

        long turn = (long)Math.Max(variant, 0) + Math.Max(job, 1) - 1;
        if (MiniGames.Tier >= Tiers.MAX)
        {
            int[] pool = BoardsOfTier(Tiers.MAX + 1);
            return pool[turn % pool.Length];
        }
        int stored = Tiers.TierOf(Tiers.PuzzleJob(job, variant)) + 1;
        return FirstOf(stored) + (int)(turn % TIER_BOARDS[stored]) + 1;
    }

    /// <summary>By stored tier.</summary>
    public static int[] BoardsOfTier(int pt) => [.. Enumerable.Range(1, BOARDS.Count).Where(no => BOARDS[no - 1].tier == pt)];

    /// <summary>How many boards lie before the story block of a stored tier.</summary>
    public static int FirstOf(int pt) => TIER_BOARDS.Take(pt).Sum();

    /// <summary>0 to 4, or -1 for a teaching board.</summary>
    public static int TierOfBoard(int no) => BOARDS[Math.Clamp(no, 1, BOARDS.Count) - 1].tier - 1;

    /// <summary>The rule words of a board or, without one, of its tier.</summary>
    public static HashSet<string> PlanRules(int tier, int board)
    {
        string? lines = board > 0 ? BOARDS.ElementAtOrDefault(board - 1)?.lines : null;
        var rules = new HashSet<string>();
        if (lines?.Contains('>') ?? tier is 1 or > 2)
            rules.Add("diode");
        if (lines?.Contains('=') ?? tier >= 2)
            rules.Add("double");
        return rules;
    }

    /// <summary>The joints on the stage, on whole units.</summary>
    public static List<Pt> Layout(Design d)
    {
        (double ox, double oy, double s, _, _) = Placing(d);
        return [.. d.pts.Chunk(2).Select(p => new Pt(JsRound(ox + s * p[0]), JsRound(oy + s * p[1])))];
    }

    public static SolderGrid LayoutGrid(Design d)
    {
        (double ox, double oy, double s, double width, double height) = Placing(d);
        return new SolderGrid((float)ox, (float)oy, (float)s, (int)Math.Round(width) + 1, (int)Math.Round(height) + 1);
    }

    static (double Ox, double Oy, double Scale, double Width, double Height) Placing(Design d)
    {
        double[][] points = d.pts is [] ? [[0, 0]] : [.. d.pts.Chunk(2)];
        (double minX, double maxX) = (points.Min(p => p[0]), points.Max(p => p[0]));
        (double minY, double maxY) = (points.Min(p => p[1]), points.Max(p => p[1]));
        double s = Math.Min(130, Math.Min(300 / Math.Max(1, maxX - minX), 340 / Math.Max(1, maxY - minY)));
        return (195 - (maxX + minX) / 2 * s, 398 - (maxY + minY) / 2 * s, s, maxX - minX, maxY - minY);
    }

    static (int a, int b, Kind k) ReadLine(string token)
    {
        int at = token.AsSpan().IndexOfAny("->=");
        if (at < 0)
            throw new FormatException($"'{token}' is no line");
        var kind = token[at] switch { '>' => Kind.Diode, '=' => Kind.Twice, _ => Kind.Once };
        return (int.Parse(token[..at], CultureInfo.InvariantCulture), int.Parse(token[(at + 1)..], CultureInfo.InvariantCulture), kind);
    }

    static Design[] ReadTable(string json)
    {
        using var table = JsonDocument.Parse(json);
        List<Design> boards = [];
        foreach (var row in table.RootElement.EnumerateArray())
        {
            int[] stroke = Array.ConvertAll(Numbers(row[5]), joint => (int)joint);
            boards.Add(new(row[0].GetInt32(), row[1].GetString()!, row[2].GetString()!, Numbers(row[3]), row[4].GetString()!, stroke));
        }
        return [.. boards];

        static double[] Numbers(JsonElement list)
        {
            double[] numbers = new double[list.GetArrayLength()];
            for (int i = 0; i < numbers.Length; i++)
                numbers[i] = list[i].GetDouble();
            return numbers;
        }
    }
}
