/*
 * Checks the board table and returns its faults as text, so an empty list means that none was
 * found. VerifyBoards looks at the table as a whole, then hands each row to FaultsOf, which holds
 * it against its tier's entry in Ranges and the room for the panels. FaultsOf also plays each run
 * through PlayOut, which uses the same PressRule as real presses, so a change to that rule shows
 * up here too.
 */
namespace Velmora.MiniGames.Simon;

// The developers' check of the table.
public sealed partial class SimonGame
{
    /// <summary>Both ends count.</summary>
    public readonly record struct Span(int Least, int Most)
    {
        public static implicit operator Span((int, int) ends) => new(ends.Item1, ends.Item2);

        public bool Holds(int value) => value >= Least && value <= Most;
    }

    public sealed record TierRanges(Span Rows, Span Cols, Span Keys, Span Stages, Span Repeats, Span On, Span Gap);

    /// <summary>
    /// Indexed by Pt - 1. Repeats are the stages less the distinct keys. A most of 24 sets no cap,
    /// as even 12 stages repeat at most 11 times.
    /// </summary>
    public static readonly TierRanges[] Ranges =
    [
        new((2, 3), (3, 4), (6, 9), (5, 5), (0, 0), (520, 600), (200, 240)),
        new((3, 4), (3, 4), (9, 11), (6, 6), (0, 1), (420, 480), (170, 200)),
        new((3, 4), (4, 5), (12, 13), (7, 8), (0, 24), (340, 380), (140, 150)),
        new((3, 4), (4, 6), (14, 16), (9, 10), (1, 24), (290, 320), (110, 120)),
        new((3, 4), (5, 6), (17, 20), (11, 12), (2, 24), (250, 280), (100, 110)),
    ];

    static readonly int[] BLOCKS = [3, 4, 5, 1, 2, 3, 4, 5];
    static readonly int[] TIER_COUNT = [50, 70, 70, 70, 70];

    /// <summary>Every fault of the table, in plain English.</summary>
    public static List<string> VerifyBoards() => VerifyBoards(BOARDS);

    public static List<string> VerifyBoards(IReadOnlyList<BoardDef> table)
    {
        List<string> faults = [];
        foreach ((int tier, int wanted) in TIER_COUNT.Index())
        {
            int found = table.Count(board => board.Pt == tier + 1);
            if (found != wanted)
                faults.Add($"simon: {found} boards in play tier {tier + 1}, wanted {wanted}");
        }
        // Keeps the tier of each row that differs from the row before: 3, 3, 4, 4, 5 gives 3, 4,
        // 5. Moving a row out of its block therefore adds blocks and fails the comparison.
        int[] blocks = [.. table.Where((board, i) => i == 0 || board.Pt != table[i - 1].Pt).Select(board => board.Pt)];
        if (!blocks.SequenceEqual(BLOCKS))
            faults.Add($"simon: tier blocks {string.Join(',', blocks)}, wanted {string.Join(',', BLOCKS)}");
        foreach ((int place, var board) in table.Index())
            faults.AddRange(FaultsOf(board).Select(fault => $"simon board {place + 1}: {fault}"));
        return faults;
    }

    /// <summary>Whether these presses win, from a stage on, and how many of them it took.</summary>
    public static (bool Won, int Used) PlayOut(int[] run, IReadOnlyList<int> presses, int from)
    {
        (int stage, int typed) = (from, 0);
        // PressRule reads the run at once, so an empty run must not reach it; it counts as not
        // won.
        for (int used = 0; run.Length > 0 && used < presses.Count; used++)
        {
            if (PressRule(run, run.Length, ref stage, ref typed, presses[used]) == WON)
                return (true, used + 1);
        }
        return (false, presses.Count);
    }

    public static List<string> FaultsOf(BoardDef board)
    {
        if (Ranges.ElementAtOrDefault(board.Pt - 1) is not { } tier)
            return [$"play tier {board.Pt}"];
        string[] rows = (board.Mask ?? "").Split('/');
        int cols = rows[0].Length;
        if (rows.Any(row => row.Length != cols || row.Any(cell => cell is not ('#' or '.'))))
            return ["the keypad's rows"];

        List<string> faults = [];
        int keys = rows.Sum(row => row.Count('#'));
        float cell = CellOf(rows.Length, cols), width = cols * cell + PanelRim;
        int[] run = SeqOfBoard(board);
        Want(tier.Rows.Holds(rows.Length) && tier.Cols.Holds(cols), $"a {rows.Length}×{cols} keypad");
        Want(rows.All(row => row.Contains('#')) && Enumerable.Range(0, cols).All(col => rows.Any(row => row[col] == '#')),
            "an empty row or column");
        // A key's number picks its colour from CELL, so a key beyond that list would have none to
        // draw with.
        Want(tier.Keys.Holds(keys) && keys <= CELL.Length, $"{keys} keys");
        Want(width <= Room.w && 2 * (rows.Length * cell + PanelRim) + PanelGap <= Room.h, "the panels do not fit");
        Want(tier.Stages.Holds(run.Length), $"{run.Length} stages");
        // The lights share the panel's width evenly: a 3×3 keypad is 3 × 62 + 12 = 198 wide, which
        // gives 5 stages 39.6 each.
        Want(width / Math.Max(run.Length, 1) >= 18, "the stage lights crowd");
        // Returning here also guards the modulo below: with no keys every letter is out of range,
        // so it never divides by zero.
        if (run.Any(key => key < 0 || key >= keys))
            return [.. faults, "a key out of the keypad"];

        for (int i = 1; i < run.Length; i++)
            Want(run[i] != run[i - 1], $"key {board.Seq[i]} twice running");
        int repeats = run.Length - run.Distinct().Count();
        Want(repeats >= tier.Repeats.Least, $"{repeats} repeats, wanted {tier.Repeats.Least}+");
        Want(repeats <= tier.Repeats.Most, $"{repeats} repeats, wanted {tier.Repeats.Most} at most");
        Want(tier.On.Holds(board.On) && tier.Gap.Holds(board.Gap), $"flash {board.On}/{board.Gap} ms");

        // Every stage replays the run from its start, so a run of a, b, c takes a, ab, abc: 6
        // presses.
        int[] flawless = [.. Enumerable.Range(1, run.Length).SelectMany(run.Take)];
        Want(PlayOut(run, flawless, 1) == (true, flawless.Length), "the run does not finish");
        // Like DemoStart, this begins at the last stage, where one pass through the run wins.
        Want(PlayOut(run, run, run.Length).Won, "the demo does not finish");
        // A wrong first key at stage 1 must cost just one press, since the full run still has to
        // follow it.
        Want(run is [] || PlayOut(run, [(run[0] + 1) % keys, .. flawless], 1) == (true, flawless.Length + 1), "a slip does not start over");
        Want(!string.IsNullOrEmpty(board.Note), "no note");
        return faults;

        void Want(bool holds, string fault)
        {
            if (!holds)
                faults.Add(fault);
        }
    }
}
