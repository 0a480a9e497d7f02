namespace Velmora.MiniGames.Simon;

// The table of boards, the seeded puzzles that ordinary jobs play, and their keypads.
public sealed partial class SimonGame
{
    /// <param name="Pt">The tier + 1.</param>
    /// <param name="Mask">Rows parted by "/": "#" is a key, "." a hole.</param>
    /// <param name="Seq">A letter a stage. "a" is the first key in reading order.</param>
    /// <param name="On">Milliseconds that a key is lit; and so the gap after it.</param>
    public sealed record BoardDef(int Pt, string Mask, string Seq, int On, int Gap, string Note);

    public const string TablePath = "boards/simon.json";

    public static readonly string[] LAYOUTS =
    [
        "lưới 3×3", "4 phím to 2×2", "chữ thập 5 phím", "2 hàng 3 phím", "chữ X 5 phím", "khung rỗng giữa 8 phím", "chữ T 5 phím",
        "chữ L 5 phím", "2 cột 3 phím", "chữ U 7 phím",
    ];

    public static readonly BoardTable<BoardDef> BOARDS = new(
        TablePath, row => S((int)row[0], (string)row[1]!, (string)row[2]!, (int)row[3], (int)row[4], (string)row[5]!));

    static readonly string[] MASKS =
        ["#########", "", ".#.###.#.", "######...", "#.#.#.#.#", "####.####", "###.#..#.", "#..#..###", "##.##.##.", "#.##.####"];

    /// <summary>The places in their tier's list of the jobs whose keys are spread over a wider grid.</summary>
    static readonly int[] SPREAD_MEDIUM = [2, 5, 8], SPREAD_HARD = [1, 4, 7];

    /// <summary>For such a grid, the column of each row's hole.</summary>
    static readonly int[][] BLANK4 = [[0, 3, 0], [3, 0, 3], [1, 2, 1], [2, 1, 2], [0, 1, 2], [3, 2, 1], [1, 1, 1], [2, 2, 2]];
    static readonly int[][] BLANK5 = [[0, 4, 0], [4, 0, 4], [2, 2, 2], [1, 3, 1], [3, 1, 3], [0, 2, 4], [4, 2, 0], [1, 2, 3]];

    static readonly (int Keys, float On, float Gap)[] Generated =
        [(9, 0.6f, 0.24f), (9, 0.45f, 0.18f), (12, 0.4f, 0.15f), (15, 0.32f, 0.12f)];

    /// <summary>Centres as shares of a panel's width and height, and the pitch as a share of its width.</summary>
    internal readonly List<(float x, float y, float s)> keys = [], holes = [];

    /// <summary>Each key's colour and tone.</summary>
    internal readonly List<int> keyCol = [];

    internal List<int> seq = [];
    internal float flashOn, flashGap;
    int gridCols = 3;

    public static int BoardCount => BOARDS.Count;

    internal int stages => seq.Count;

    public static BoardDef S(int pt, string mask, string seq, int on, int gap, string note) => new(pt, mask, seq, on, gap, note);

    public static BoardDef BoardOf(int b) => BOARDS.Numbered(b);

    public static int[] BoardsOfTier(int playTier) => BOARDS.NumbersOf(board => board.Pt == playTier);

    public static int TierOfBoard(int b) => BoardOf(b).Pt - 1;

    public static string NoteOf(int b) => BoardOf(b).Note;

    public static int PickBoard(int tier, int job, int variant) => Tiers.Dealt(BoardsOfTier(tier + 1), job, variant);

    public static int[] SeqOfBoard(BoardDef d) => [.. (d.Seq ?? "").Select(letter => letter - 'a')];

    public static int StagesOf(int jj, int t, int meeting) => meeting < 2 && jj == Tiers.TEACH ? 3 : t + 5;

    /// <summary>The columns of a job's spread keypad; 0 for a full grid.</summary>
    public static int SpreadCols(int jj, int t) => t switch
    {
        1 when SPREAD_MEDIUM.Contains(Tiers.Variant("simon", jj)) => 4,
        2 when SPREAD_HARD.Contains(Tiers.Variant("simon", jj)) => 5,
        _ => 0,
    };

    public static string Describe(int job, int meeting)
    {
        int jj = Tiers.PuzzleJob(job, 0), tier = Tiers.TierOf(jj), cols = SpreadCols(jj, tier);
        string keypad = cols > 0 ? $"{3 * cols - 3} ô rải trên lưới {3 * cols}" : $"{Generated[tier].Keys} ô";
        return $"{keypad}, {StagesOf(jj, tier, meeting)} vòng";
    }

    public static HashSet<string> PlanRules(int tier, int board) => [];

    /// <summary>Lays one of the named <see cref="LAYOUTS"/> in the middle of the panels. No board uses them.</summary>
    public void Layout(int v)
    {
        keys.Clear();
        keyCol.Clear();
        if (v == 1)
        {
            keys.AddRange((0.25f, 0.25f, 0.5f), (0.75f, 0.25f, 0.5f), (0.25f, 0.75f, 0.5f), (0.75f, 0.75f, 0.5f));
            keyCol.AddRange(0, 2, 6, 8);
            return;
        }
        string mask = MASKS.ElementAtOrDefault(v) ?? MASKS[0];
        keyCol.AddRange(Enumerable.Range(0, 9).Where(cell => mask[cell] == '#'));
        float dx = (2 - keyCol.Min(cell => cell % 3) - keyCol.Max(cell => cell % 3)) / 6f, dy = (2 - keyCol[0] / 3 - keyCol[^1] / 3) / 6f;
        keys.AddRange(keyCol.Select(cell => (dx + (cell % 3 + 0.5f) / 3, dy + (cell / 3 + 0.5f) / 3, 1 / 3f)));
    }

    static float CellOf(int rows, int cols) => Math.Min(cols switch { < 4 => 62, 4 => 56, 5 => 50, _ => 46 }, rows < 4 ? 62 : 46);

    void StartBoard(int b)
    {
        var board = BoardOf(b);
        string[] rows = board.Mask.Split('/');
        LayKeys(rows.Length, rows[0].Length, (row, col) => rows[row][col] == '#');
        (seq, flashOn, flashGap) = ([.. SeqOfBoard(board)], board.On / 1000f, board.Gap / 1000f);
    }

    void Generate(int jj)
    {
        int tier = Tiers.TierOf(jj);
        (int count, flashOn, flashGap) = Generated[tier];
        if (SpreadCols(jj, tier) is > 0 and var cols)
            SpreadGrid(cols, (cols == 4 ? BLANK4 : BLANK5)[new Seeded(jj * 131 + 7).Below(BLANK4.Length)]);
        else
            Grid(count);

        var rand = new Seeded(jj * 977 + 41);
        seq = [];
        while (seq.Count < StagesOf(jj, tier, MiniGames.Meeting))
        {
            int key = rand.Below(keys.Count);
            for (int redraw = 0; redraw < 20 && seq.Count > 0 && key == seq[^1]; redraw++)
                key = rand.Below(keys.Count);
            seq.Add(key);
        }
    }

    void Grid(int count) => LayKeys(3, count / 3, (_, _) => true);

    void SpreadGrid(int cols, int[] blank) => LayKeys(3, cols, (row, col) => col != blank[row]);

    void LayKeys(int rows, int cols, Func<int, int, bool> isKey)
    {
        keys.Clear();
        holes.Clear();
        for (int cell = 0; cell < rows * cols; cell++)
            (isKey(cell / cols, cell % cols) ? keys : holes).Add(((cell % cols + 0.5f) / cols, (cell / cols + 0.5f) / rows, 1f / cols));
        keyCol.Clear();
        keyCol.AddRange(Enumerable.Range(0, keys.Count));
        gridCols = cols;
        PlacePanels(CellOf(rows, cols), rows);
    }
}
