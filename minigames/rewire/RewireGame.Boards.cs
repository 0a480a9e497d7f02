using System.Globalization;

namespace Velmora.MiniGames.Rewire;

// The table of boards, and the plan that a board gives.
public sealed partial class RewireGame
{
    /// <param name="col">The insulation's colour, as CSS; and so the stripe's.</param>
    public sealed record Wire(string col, string? stripe)
    {
        /// <summary>Wires with one name look alike.</summary>
        public string name => stripe == null ? col : $"{col}/{stripe}";
    }

    /// <param name="cycles">The lengths of the rings of posts that hold each other's wires. A ring of L takes L - 1 swaps.</param>
    /// <param name="want">The post that each wire wants.</param>
    /// <param name="start">The wire that starts on each post.</param>
    /// <param name="twinsSwapped">Two wires of one colour sit on each other's posts.</param>
    public sealed record Plan(int tier, int kind, int[] cycles, int[] want, int[] start, List<Wire> wires, bool twinsSwapped)
    {
        public int n => want.Length;

        public int fewest => cycles.Sum() - cycles.Length;

        public int home => n - cycles.Sum();
    }

    /// <param name="Pt">The tier + 1.</param>
    /// <param name="Cols">For each wire an index into <see cref="COLOURS"/>; with an "s" it is the striped twin of the plain one.</param>
    /// <param name="Start">The wire on each post, "a" being the first.</param>
    public sealed record BoardDef(int Pt, int Kind, int Pattern, string Cols, string Start, int Fewest, string Note);

    public const string TablePath = "boards/rewire.json";

    const string White = "#f2f2ee", Black = "#24272c";

    /// <summary>More wires than this stand in two rows.</summary>
    const int OneRow = 7;

    public static readonly Wire[] COLOURS =
    [
        new("#8b5a2b", null), new("#2f6fd6", null), new("#3fae4a", "#f2d23c"), new("#d8342a", null), new(Black, null), new(White, null),
        new("#f08a24", null), new("#8e4ec6", null), new("#ec6fa8", null), new("#f2d23c", null), new("#8f969c", null), new("#2bb3a3", null),
    ];

    public static readonly string[] KIND_VI = ["điện", "loa", "mô tơ"];

    public static readonly (string Vi, string En)[] KIND_TITLE = [("ĐIỆN 220V", "MAINS 220V"), ("ÂM LY", "AMPLIFIER"), ("MÔ TƠ", "MOTOR")];

    /// <summary>What the posts of each kind stand for, over and over. The board doesn't print them.</summary>
    public static readonly (string Vi, string En)[][] LABELS =
    [
        [("Nóng", "Live"), ("Nguội", "Neutral"), ("Đất", "Earth"), ("Đèn", "Lamp"), ("Quạt", "Fan"), ("Ổ cắm", "Socket")],
        [
            ("Loa trái", "Left Speaker"), ("Loa phải", "Right Speaker"), ("Mic", "Mic"), ("Loa trầm", "Subwoofer"),
            ("Tai nghe", "Headphones"), ("Nguồn", "Power"),
        ],
        [("Pha A", "Phase A"), ("Pha B", "Phase B"), ("Pha C", "Phase C"), ("Đất", "Earth"), ("Phanh", "Brake"), ("Nhiệt", "Temp")],
    ];

    public static readonly (int Pt, int Count)[] RUNS = [(3, 50), (4, 50), (5, 50), (1, 50), (2, 70), (3, 20), (4, 20), (5, 20)];

    public static readonly BoardTable<BoardDef> BOARDS = new(
        TablePath, row => R((int)row[0], (int)row[1], (int)row[2], (string)row[3]!, (string)row[4]!, (int)row[5], (string)row[6]!));

    public static int BoardCount => BOARDS.Count;

    public static BoardDef R(int pt, int kind, int pattern, string cols, string start, int fewest, string note) =>
        new(pt, kind, pattern, cols, start, fewest, note);

    public static BoardDef BoardOf(int b) => BOARDS.Numbered(b);

    public static int[] BoardsOfTier(int playTier) => BOARDS.NumbersOf(board => board.Pt == playTier);

    public static int TierOfBoard(int b) => BoardOf(b).Pt - 1;

    public static string NoteOf(int b) => BoardOf(b).Note;

    public static int PickBoard(int tier, int job, int variant) => Tiers.Dealt(BoardsOfTier(tier + 1), job, variant);

    public static string[] Tokens(string cols) => cols.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The rule words that a board shows or, without one, a generated plan of the tier.</summary>
    public static HashSet<string> PlanRules(int tier, int board)
    {
        string[] tokens = board >= 1 ? Tokens(BoardOf(board).Cols) : [];
        HashSet<string> rules = [];
        if (board >= 1 ? tokens.Length > OneRow : tier >= 1)
            rules.Add("rows");
        if (board >= 1 ? tokens.Any(IsTwin) : tier >= TwinTier)
            rules.Add("twin");
        return rules;
    }

    /// <summary>In the order of their lowest posts, with 1 for a wire at home.</summary>
    public static List<int> CyclesOf(int[] want, int[] start)
    {
        bool[] met = new bool[start.Length];
        List<int> cycles = [];
        for (int first = 0; first < start.Length; first++)
        {
            int length = 0;
            for (int post = first; !met[post]; post = want[start[post]], length++)
                met[post] = true;
            if (length > 0)
                cycles.Add(length);
        }
        return cycles;
    }

    public static Plan PlanOfBoard(int b) => PlanOf(BoardOf(b));

    public static Plan PlanOf(BoardDef board)
    {
        string[] tokens = Tokens(board.Cols);
        int[] want = NeatWantOf(tokens.Length, board.Pattern);
        int[] start = [.. board.Start.Select(letter => letter - 'a')];
        int[] rings = [.. CyclesOf(want, start).Where(length => length > 1).OrderDescending()];
        return new(board.Pt - 1, board.Kind, rings, want, start, [.. tokens.Select(WireOf)], TwinsOf(board).Crossed > 0);

        Wire WireOf(string token)
        {
            var plain = COLOURS[int.Parse(token.TrimEnd('s'), CultureInfo.InvariantCulture)];
            return IsTwin(token) ? TwinOf(plain) : tokens.Contains(token + "s") ? plain with { stripe = null } : plain;
        }
    }

    /// <summary>How many pairs of twins sit on each other's posts, and of how many just one sits on the other's.</summary>
    public static (int Crossed, int Trapped) TwinsOf(BoardDef board)
    {
        string[] tokens = Tokens(board.Cols);
        int[] want = NeatWantOf(tokens.Length, board.Pattern);
        int[] strays =
        [
            .. from token in tokens
               where IsTwin(token)
               let striped = Array.IndexOf(tokens, token)
               let plain = Array.IndexOf(tokens, token[..^1])
               where plain >= 0
               select SitsOn(striped, want[plain]) + SitsOn(plain, want[striped]),
        ];
        return (strays.Count(count => count == 2), strays.Count(count => count == 1));

        int SitsOn(int wire, int post) => board.Start[post] - 'a' == wire ? 1 : 0;
    }

    /// <summary>
    /// The post that each wire wants. In one row: straight, pairs crossed, or pairs crossed from the second on. In two: taking turns
    /// between the rows, split in half, or taking turns with neighbours crossed.
    /// </summary>
    public static int[] NeatWantOf(int n, int kind)
    {
        int half = (n + 1) / 2;
        return [.. Enumerable.Range(0, n).Select(wire => (n > OneRow, kind) switch
        {
            (false, 0) or (true, 1) => wire,
            (false, _) => Pair(wire, n, kind == 1 ? 0 : 1),
            (true, 0) => wire % 2 * half + wire / 2,
            _ => wire % 2 * half + Pair(wire / 2, wire % 2 == 0 ? half : n - half, 0),
        })];

        static int Pair(int k, int count, int shift) => k >= shift && shift + ((k - shift) ^ 1) is var other && other < count ? other : k;
    }

    /// <summary>The fewest swaps, each a pair of posts: the lowest wrong post gets its wire, over and over.</summary>
    public List<(int a, int b)> SwapsToSolve(int[] start)
    {
        int[] at = [.. start];
        List<(int a, int b)> swaps = [];
        for (int post = 0; post < n; post++)
        {
            int holder = Array.IndexOf(at, Array.IndexOf(want, post));
            if (holder == post)
                continue;
            (at[post], at[holder]) = (at[holder], at[post]);
            swaps.Add((post, holder));
        }
        return swaps;
    }

    static bool IsTwin(string token) => token.EndsWith('s');

    static Wire TwinOf(Wire plain) => plain with { stripe = plain.col == White ? Black : White };
}
