using System.Globalization;

namespace Velmora.MiniGames.Traces;

// The table of boards, the level texts that custom puzzles are copied from, and the text forms of both.
public sealed partial class TracesGame
{
    /// <param name="tier">0 for a teaching board, else the job's tier + 1.</param>
    /// <param name="paths">The solution: for each wire a code that <see cref="Decode"/> reads, parted by commas.</param>
    /// <param name="obst">Such as "chip:34,35;screw:31".</param>
    /// <param name="jump">The jumper's cell; -1 for none.</param>
    /// <param name="pads">Test pads, each a cell and its wire, such as "15:2;31:0".</param>
    /// <param name="teach">The wire that the teaching hand draws; -1 for none.</param>
    public sealed class TraceBoard(
        int tier, int n, string paths, string? obst, int jump, string? pads, int teach, string noteVi, string noteEn, string why)
    {
        public readonly int Tier = tier, N = n, Jump = jump, Teach = teach;
        public readonly string Paths = paths, NoteVi = noteVi, NoteEn = noteEn, Why = why;

        public readonly (string Kind, int[] Cells)[] Obst =
            [.. Entries(obst).Select(entry => (entry[0], entry[1].Split(',').Select(Number).ToArray()))];

        public readonly (int Cell, int Wire)[] Pads = [.. Entries(pads).Select(entry => (Number(entry[0]), Number(entry[1])))];

        public string Note => L.Tr(NoteVi, NoteEn);

        public List<int>[] Solution() => [.. Paths.Split(',').Select(code => Decode(N, code))];

        static IEnumerable<string[]> Entries(string? text) =>
            (text ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries).Select(entry => entry.Split(':'));
    }

    public const string TablePath = "boards/traces.json", LevelsPath = "boards/traces-levels.json";

    public static readonly string[] WIREHEX = ["#e5484d", "#3b82f6", "#f5c518", "#3aa27e", "#8e4ec6", "#f97316", "#f06bc4", "#2fd3c6"];

    public static readonly Colour[] WIRE = [.. WIREHEX.Select(Css.Parse)];

    public static readonly BoardTable<TraceBoard> BOARDS = new(TablePath, row => new(
        (int)row[0], (int)row[1], (string)row[2]!, (string?)row[3], (int)row[4], (string?)row[5], (int)row[6],
        (string)row[7]!, (string)row[8]!, (string)row[9]!));

    /// <summary>Levels whose wires fill their grid, as <see cref="ParseTrace"/> reads them.</summary>
    public static readonly BoardTable<string> TRACE_DATA = new(LevelsPath, row => (string)row[0]!);

    public static int[] BoardsOfTier(int playTier) => BOARDS.NumbersOf(board => board.Tier == playTier);

    public static int BoardFor(int job, int variant)
    {
        if (MiniGames.Board > 0)
            return Math.Min(MiniGames.Board, BOARDS.Count);
        if (job == Tiers.TEACH)
            return BoardsOfTier(0)[0];
        return Tiers.Dealt(BoardsOfTier(Tiers.Asked(job, variant) + 1), job, variant);
    }

    /// <summary>The first cell's number, counted row by row, then a letter for each step: L, R, D or U.</summary>
    /// <exception cref="FormatException">It doesn't begin with a number.</exception>
    public static List<int> Decode(int n, string code)
    {
        int digits = code.TakeWhile(char.IsAsciiDigit).Count();
        List<int> cells = [Number(code[..digits])];
        foreach (char step in code[digits..])
            cells.Add(cells[^1] + step switch { 'L' => -1, 'R' => 1, 'D' => n, _ => -n });
        return cells;
    }

    /// <summary>The rule words of a board; none for a number outside the table.</summary>
    public static HashSet<string> PartsOf(int board)
    {
        if (board < 1 || board > BOARDS.Count)
            return [];
        var row = BOARDS.Numbered(board);
        (string Word, bool Has)[] parts = [("obst", row.Obst.Length > 0), ("jump", row.Jump >= 0), ("pad", row.Pads.Length > 0)];
        return [.. parts.Where(part => part.Has).Select(part => part.Word)];
    }

    /// <summary>The rule words of a board or, without one, of all the tier's.</summary>
    public static HashSet<string> PlanRules(int tier, int board) =>
        board > 0 ? PartsOf(board) : [.. BoardsOfTier(Math.Clamp(tier, 0, Tiers.MAX) + 1).SelectMany(PartsOf)];

    /// <summary>The grid's size, a colon, and the wires' codes.</summary>
    public static (int n, List<List<Cell>> paths) ParseTrace(string data)
    {
        string[] halves = data.Split(':');
        int size = Number(halves[0]);
        return (size, [.. halves[1].Split(',').Select(code => Decode(size, code).ConvertAll(cell => new Cell(cell % size, cell / size)))]);
    }

    /// <summary>Jobs past the last level play the levels again, mirrored.</summary>
    public static (int n, List<List<Cell>> paths) TraceLevel(int job)
    {
        (int size, var paths) = ParseTrace(TRACE_DATA[(job - 1) % TRACE_DATA.Count]);
        if (job > TRACE_DATA.Count)
            paths = paths.ConvertAll(path => path.ConvertAll(cell => cell with { x = size - 1 - cell.x }));
        return (size, paths);
    }

    static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
}
