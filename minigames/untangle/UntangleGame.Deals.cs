namespace Velmora.MiniGames.Untangle;

// The table of deals, the choice of one for a job, and the developers' check.
public sealed partial class UntangleGame
{
    /// <summary>A picture of straight wires between plugs, and the tangle that it starts in.</summary>
    /// <param name="sol">Where each plug lies in the picture, as x, y pairs; and so its start.</param>
    /// <param name="cables">For each wire its two plugs and its colour.</param>
    public sealed class Deal(int tier, int index, string pic, string name, float[] sol, int[] cables, int[] pins, float[] start)
    {
        /// <summary>0 for the teaching deal, else the job's tier + 1; and its place among the deals of that tier.</summary>
        public readonly int Tier = tier, Index = index;

        /// <summary>What it shows, in English and in Vietnamese. Only designers read these.</summary>
        public readonly string Pic = pic, Name = name;

        public readonly Pt[] Sol = Points(sol), From = Points(start);
        public readonly (int a, int b)[] Edges = [.. cables.Chunk(3).Select(cable => (cable[0], cable[1]))];
        public readonly int[] Line = [.. cables.Chunk(3).Select(cable => cable[2])];

        /// <summary>The plugs that are screwed down.</summary>
        public readonly int[] Pins = pins;

        public int Sparks => CountX(From, Edges);

        /// <summary>The first deal with screwed plugs.</summary>
        public bool BringsScrews => Tier == 1 && Index == 0;

        static Pt[] Points(float[] xy) => [.. Enumerable.Range(0, xy.Length / 2).Select(k => new Pt(xy[2 * k], xy[2 * k + 1]))];
    }

    public const string TablePath = "boards/untangle.json";

    /// <summary>No two plugs of a deal lie nearer than this.</summary>
    public const float Spacing = 50;

    public static readonly Box AREA = new(Board.PANEL.x + 28, Board.PANEL.y + 64, Board.PANEL.w - 56, Board.PANEL.h - 98);

    public static readonly BoardTable<Deal> DECK = new(TablePath, row => new(
        (int)row[0], (int)row[1], (string)row[2]!, (string)row[3]!,
        [.. row[4].Values<float>()], [.. row[5].Values<int>()], [.. row[6].Values<int>()], [.. row[7].Values<float>()]));

    /// <summary>Where a plug's centre may be.</summary>
    static readonly Box Reach = AREA.Grown(-18);

    static readonly int[] WantedDeals = [1, 52, 52, 52, 52, 50];

    public static int BoardCount => DECK.Count;

    public static Deal BoardData(int b) => DECK.Numbered(b);

    public static int[] BoardsOfTier(int t) => DECK.NumbersOf(deal => deal.Tier == t);

    public static int TierOfBoard(int b) => BoardData(b).Tier;

    public static int BoardOfTier(int tier, int pick)
    {
        int[] boards = BoardsOfTier(Math.Clamp(tier, 0, Tiers.MAX) + 1);
        return boards[(pick % boards.Length + boards.Length) % boards.Length];
    }

    public static int BoardFor(int job, int variant) =>
        MiniGames.Board >= 1 ? Math.Min(MiniGames.Board, BoardCount) : job == Tiers.TEACH ? 1 : ByTier(job, variant);

    public static string Note(int b)
    {
        var deal = BoardData(b);
        string screwed = deal.Pins is [] ? "" : $", {deal.Pins.Length} bắt vít";
        return $"{(deal.BringsScrews ? "MỚI · " : "")}{deal.Sol.Length} đầu dây{screwed} · {deal.Sparks} chỗ chập";
    }

    public static string Describe(int job) => Note(job == Tiers.TEACH ? 1 : ByTier(job, 0));

    /// <summary>Every fault of the table, in plain English.</summary>
    public static List<string> Verify() => Verify(DECK);

    public static List<string> Verify(IReadOnlyList<Deal> table) =>
    [
        .. from wanted in WantedDeals.Index()
           let found = table.Count(deal => deal.Tier == wanted.Index)
           where found != wanted.Item
           select $"untangle: {found} boards in tier {wanted.Index}, wanted {wanted.Item}",
        .. table.SelectMany((deal, place) => FaultsOf(deal).Select(fault => $"untangle {place + 1}: {fault}")),
    ];

    public static IEnumerable<string> FaultsOf(Deal deal)
    {
        int n = deal.Sol.Length;
        bool badEnd = deal.Edges.Any(wire => !IsPlug(wire.a) || !IsPlug(wire.b) || wire.a == wire.b);
        if (deal.From.Length != n)
            yield return $"{deal.From.Length} starts for {n} connectors";
        if (badEnd)
            yield return "a cable with a bad end";
        if (deal.Edges.DistinctBy(wire => (Math.Min(wire.a, wire.b), Math.Max(wire.a, wire.b))).Count() < deal.Edges.Length)
            yield return "a cable twice";
        if (badEnd || deal.From.Length != n)
            yield break;

        if (CountX(deal.Sol, deal.Edges) > 0)
            yield return "its picture has crossings";
        if (deal.Sparks == 0)
            yield return "starts untangled";
        foreach (int pin in deal.Pins.Where(pin => !IsPlug(pin) || Dist(deal.From[pin], deal.Sol[pin]) > 0.01))
            yield return $"screwed connector {pin} away from its place";
        foreach (var layout in (Pt[][])[deal.Sol, deal.From])
        {
            for (int j = 0; j < n; j++)
            {
                if (!Reach.Holds(layout[j]))
                    yield return $"connector {j} outside the board";
                foreach (int k in Enumerable.Range(j + 1, n - j - 1).Where(k => Dist(layout[j], layout[k]) < Spacing))
                    yield return $"connectors {j},{k} too close";
            }
        }

        bool IsPlug(int index) => index >= 0 && index < n;
    }

    static int ByTier(int job, int variant) => Tiers.Dealt(BoardsOfTier(Tiers.Asked(job, variant) + 1), job, variant);
}
