/*
 * Builds the traces puzzle's two data sets, its boards and its levels. Make starts from the
 * hand-made rows, drafts a board for each number of a run that has none, deals the drafts out by
 * effort and writes them, then turns to the levels. A draft goes from AnyLayout to the Weaver,
 * which covers it with wires, and on to EffortOf, which asks the Solver whether it stands. Random
 * choices come from a generator seeded with the board's or level's number, so changing the order
 * of draws changes what comes out.
 */
using Velmora.MiniGames;
using static Velmora.MiniGames.Traces.TracesGame;

namespace Workshop.Traces;

/// <summary>
/// Makes the traces puzzle's table and its level texts. A made board has one solution, and more than one when any of its parts is taken
/// away. Of several for each place, the one whose wires go farthest round is kept; each run is then ordered by the solver's effort.
/// </summary>
public static class TracesTable
{
    const int DraftsABoard = 4;

    /// <summary>The side of each level's grid.</summary>
    const string LevelSizes = "444475555855667666685666766668566676777857777777784444444567777777";

    static readonly Dictionary<int, string> HandMadeLevels = new()
    {
        [1] = "4:6URDD,10LUU,0DDDRRR",
        [5] = "7:18LLDDR,24RRUU,11LLLDDDDRRR,46LLLLUUUUUU,1RRRRRDD,27DDDLUUL",
        [6] = "5:12RRD,24LULL,11URRR,4LLL,0DDDDRR",
        [10] = "8:7DDL,21DRRDL,46RDDLULDLU,51DLLLUUUUURRU,9LURRRRRRD,13LDDDRDLLU,34DD,49UUURRUU",
    };

    /// <summary>
    /// First and Last are both included. The numbers 1 to 9 and 260 lie in no run, so they have a
    /// board only if HandMadeBoards gives one.
    /// </summary>
    static readonly Run[] Runs =
    [
        new(10, 59, 3, 6, (3, 5), (1, 2)), new(60, 109, 4, 7, (5, 6), (2, 2)), new(110, 159, 5, 8, (6, 7), (2, 3)),
        new(160, 169, 1, 5, (3, 4), (0, 0)), new(170, 209, 1, 6, (4, 5), (0, 0)), new(210, 259, 2, 6, (4, 5), (0, 0)),
        new(261, 280, 2, 6, (4, 5), (0, 0)), new(281, 300, 3, 6, (3, 5), (1, 2)), new(301, 320, 4, 7, (5, 6), (2, 2)),
        new(321, 340, 5, 8, (6, 7), (2, 3)),
    ];

    /// <summary>The places, before ordering, whose boards have no obstacles; and those that have a square chip.</summary>
    static readonly int[] Bare = [20, 30, 40, 50, 285, 295], SquareChips = [.. Enumerable.Range(0, 20).Select(k => 62 + 5 * k)];

    sealed record Run(int First, int Last, int Tier, int N, (int Least, int Most) Wires, (int Least, int Most) Pads);

    sealed record Draft(Layout Layout, List<int>[] Wires, int Effort)
    {
        /// <summary>How much longer the wires are than the ways between their pins.</summary>
        public double Detour => (double)Wires.Sum(wire => wire.Count - 1) / Wires.Sum(wire => Apart(wire[0], wire[^1]));

        /// <summary>
        /// Each wire of two cells, whose pins touch, costs half a point: a detour of 1.8 with one
        /// such wire counts as 1.3.
        /// </summary>
        public double Merit => Detour - 0.5 * Wires.Count(wire => wire.Count < 3);

        /// <summary>
        /// Cells are numbered row by row, so on a side of 6 the cells 8 (column 2, row 1) and 21
        /// (column 3, row 3) are 1 + 2 = 3 apart.
        /// </summary>
        int Apart(int a, int b) => Math.Abs(a % Layout.N - b % Layout.N) + Math.Abs(a / Layout.N - b / Layout.N);
    }

    public static void Make(string file)
    {
        var table = new SortedDictionary<int, object[]>(HandMadeBoards.All.ToDictionary(row => row.Key, row => Noted(row.Value)));
        foreach (var run in Runs)
        {
            // Hand-made boards keep their numbers, and the run's drafts fill the gaps.
            int[] numbers = [.. Enumerable.Range(run.First, run.Last - run.First + 1).Except(table.Keys)];
            // Each draft depends on its own number alone, so working in parallel doesn't change
            // the outcome; the kept order settles ties in effort below.
            Draft[] best = [.. numbers.AsParallel().AsOrdered().Select(number => Best(run, number))];
            // A draft may land on another number than the one that seeded it, which is why Bare
            // and SquareChips speak of places before ordering.
            foreach ((int number, var draft) in numbers.Zip(best.OrderBy(draft => draft.Effort)))
                table[number] = RowOf(run.Tier, draft);
            Console.WriteLine($"boards {run.First} to {run.Last}: effort {best.Min(d => d.Effort)} to {best.Max(d => d.Effort)}");
        }
        BoardTables.Write(file, table.Values, VerifyBoards([.. table.Values.Select(BoardOf)]));

        HashSet<string> seen = [];
        BoardTables.Write(Path.Join(Resources.ContentFolder, LevelsPath),
            LevelSizes.Select((size, i) => new object[] { Level(i + 1, size - '0', seen) }), []);
    }

    /// <summary>Whether a board has one solution only, and more when any of its parts is taken away.</summary>
    public static bool NeedsEveryPart(TraceBoard board) => EffortOf(LayoutOf(board), WiresOf(board)) != null;

    static Layout LayoutOf(TraceBoard board) =>
        new(board.N, [.. board.Obst.Select(piece => piece.Cells)], board.Jump, Layout.Mask(board.Pads.Select(pad => pad.Cell)));

    /// <summary>
    /// The solver knows the jumper as links and not as a cell, so its cell is dropped from the
    /// paths; Code puts it back.
    /// </summary>
    static List<int>[] WiresOf(TraceBoard board) => [.. board.Solution().Select(path => path.FindAll(cell => cell != board.Jump))];

    /// <summary>
    /// Null when the board has another solution, or when a layout with one part less still has just
    /// one. Steps is read last, since IsOnlySolution runs the search that counts them.
    /// </summary>
    static int? EffortOf(Layout layout, List<int>[] wires)
    {
        var solver = new Solver(layout, wires);
        return solver.IsOnlySolution() && !layout.WithoutOnePart().Any(less => new Solver(less, wires).IsOnlySolution())
            ? solver.Steps
            : null;
    }

    static Draft Best(Run run, int number)
    {
        var random = new Random(number);
        List<Draft> drafts = [];
        while (drafts.Count < DraftsABoard)
        {
            if (AnyLayout(run, number, random) is not { } layout)
                continue;
            // The query is lazy and Take(1) stops it at the first cover that passes, so a layout
            // gives one draft at most, and one without any sends the loop on to a new layout. The
            // shuffle gives the wires an order that doesn't follow the weaving.
            var found =
                from wires in new Weaver(layout, random.Next(run.Wires.Least, run.Wires.Most + 1), random).Covers(150, mostFree: 1)
                let effort = EffortOf(layout, wires)
                where effort != null
                select new Draft(layout, [.. wires.OrderBy(_ => random.Next())], effort.Value);
            drafts.AddRange(found.Take(1));
        }
        return drafts.MaxBy(draft => draft.Merit)!;
    }

    static Layout? AnyLayout(Run run, int number, Random random)
    {
        // The jumper stays off the border, in columns and rows 1 to n - 2, so that it has a
        // neighbour on all four sides.
        int n = run.N, jump = run.Tier < 2 ? -1 : random.Next(1, n - 1) + n * random.Next(1, n - 1);
        // Outside tier 1 and the special places the number sets the chips: on a side of 8 the
        // numbers 114, 115 and 116 get 0, 1 and 2, while on a side of 7 the numbers 63, 64 and 65
        // get 0, 1 and 0. In tier 1 it is one chip, or two for odd numbers on a side of 6.
        int chips = Bare.Contains(number) ? 0 : run.Tier == 1 ? 1 + number % 2 * (n - 5) : SquareChips.Contains(number)
            ? 1 : number % 3 % (n < 8 ? 2 : 3);
        // A board without chips gets at least one screw, unless it is meant to be bare.
        int screws = Bare.Contains(number) ? 0 : random.Next(chips == 0 ? 1 : 0, 3);
        int[][] obstacles =
        [
            .. Enumerable.Range(0, chips).Select(_ => Block(SquareChips.Contains(number) ? (2, 2) : random.Next(2) == 0 ? (2, 1) : (1, 2))),
            .. Enumerable.Range(0, screws).Select(_ => Block((1, 1))),
        ];
        int[] pads =
            [.. Enumerable.Range(0, run.Pads.Least + number % (run.Pads.Most - run.Pads.Least + 1)).Select(_ => random.Next(n * n))];
        // The jumper's four neighbours count as taken too, since the wires must pass there. A cell
        // listed twice means that two things overlap; the layout is then null and Best draws
        // again.
        int[] taken =
            [.. obstacles.SelectMany(piece => piece), .. pads, .. jump < 0 ? [] : (int[])[jump, jump - 1, jump + 1, jump - n, jump + n]];
        return taken.Distinct().Count() == taken.Length ? new(n, obstacles, jump, Layout.Mask(pads)) : null;

        // The corner is drawn so that the block fits the grid. On a side of 6 a block one wide and
        // two high at corner 8 is the cells 8 and 14.
        int[] Block((int W, int H) size)
        {
            int corner = random.Next(n - size.W + 1) + n * random.Next(n - size.H + 1);
            return [.. Enumerable.Range(0, size.W * size.H).Select(k => corner + k % size.W + n * (k / size.W))];
        }
    }

    static string Level(int job, int n, HashSet<string> seen)
    {
        if (HandMadeLevels.TryGetValue(job, out string? given))
            return given;
        var random = new Random(job);
        var layout = new Layout(n, [], -1, 0);
        while (true)
        {
            foreach (var wires in new Weaver(layout, n - random.Next(2), random).Covers(100, mostFree: 0))
            {
                // Holds the cells that each wire covers, not just its ends, sorted so that the
                // same cover in another wire order gives the same text.
                string pins = string.Join(' ', wires.Select(Layout.Mask).Order());
                // The set is asked last, because Add also records the cover, and one that failed
                // the other tests should not be recorded.
                if (wires.All(wire => wire.Count > 2) && new Solver(layout, wires).IsOnlySolution() && seen.Add(pins))
                    return $"{n}:{Code(layout, wires)}";
            }
        }
    }

    /// <summary>
    /// Puts the jumper's cell back between the two cells of a jump: with the jumper at 24 on a side
    /// of 7, a step from 23 to 25 becomes 23, 24, 25.
    /// </summary>
    static string Code(Layout layout, List<int>[] wires) => Puzzles.TracePaths(layout.N, wires.Select(wire =>
        wire.SelectMany((cell, k) => k > 0 && layout.Jumps(wire[k - 1], cell) ? [layout.Jump, cell] : (int[])[cell])
            .Select(cell => new Cell(cell % layout.N, cell / layout.N)).ToList()));

    static object[] RowOf(int tier, Draft draft)
    {
        (var layout, var wires, _) = draft;
        string obstacles =
            string.Join(';', layout.Obstacles.Select(piece => $"{(piece.Length > 1 ? "chip" : "screw")}:{string.Join(',', piece)}"));
        // Each pad is written with the index of its wire in the draft's shuffled order, the same
        // order in which Code writes the paths. Covers has made sure that each pad lies inside a
        // wire.
        string pads =
            string.Join(';', Layout.Cells(layout.Pads).Select(pad => $"{pad}:{Array.FindIndex(wires, wire => wire.Contains(pad))}"));
        return Noted([tier, layout.N, Code(layout, wires), obstacles, layout.Jump, pads, -1]);
    }

    static TraceBoard BoardOf(object[] row) =>
        new((int)row[0], (int)row[1], (string)row[2], (string)row[3], (int)row[4], (string)row[5], (int)row[6], "", "", "");

    /// <summary>A row with its labels and its note, unless it has them.</summary>
    static object[] Noted(object[] row)
    {
        if (row.Length > 7)
            return row;
        var board = BoardOf(row);
        var wires = board.Solution();
        // A count of -1 stands for a part that is named without a number, and 0 for one that is
        // left out.
        int chips = board.Obst.Count(piece => piece.Kind == "chip");
        (int Count, string Vi, string En)[] parts =
            [(wires.Length, "cặp", "pair"), (board.Jump >= 0 ? -1 : 0, "cầu nhảy", "jumper"), (board.Pads.Length, "điểm đo", "test pad"),
             (chips, "chip", "chip"), (board.Obst.Length - chips, "lỗ ốc", "screw")];
        // An unsound board throws here, before Make has written anything. These wires include the
        // jumper's cell, so a jump counts as two steps in the noted detour but as one in the merit
        // by which Best chose.
        var draft = new Draft(LayoutOf(board), wires,
            EffortOf(LayoutOf(board), WiresOf(board)) ?? throw new WorkshopException($"{board.Paths} is unsound"));
        string why = FormattableString.Invariant(
            $"generated 2026-12-26 (workshop/traces): one solution, every part needed; detour {draft.Detour:0.00}, ");
        return
        [
            .. row, Label(part => part.Vi), Label(part => part.En + (part.Count > 1 ? "s" : "")),
            $"{why}longest trace {wires.Max(wire => wire.Count)} cells, solver search {draft.Effort}",
        ];

        // Four pairs, a jumper and one pad on a side of 6 give "6×6 · 4 pairs · jumper · 1 test
        // pad".
        string Label(Func<(int Count, string Vi, string En), string> word) => string.Join(
            " · ", parts.Where(part => part.Count != 0).Select(part => (part.Count < 0 ? "" : $"{part.Count} ") + word(part))
            .Prepend($"{board.N}×{board.N}"));
    }
}
