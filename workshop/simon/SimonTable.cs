/*
 * Builds the keypad boards run by run. Make numbers them by their place in one list and takes the
 * hand-made board of that number, or else has Best draw one. Best sets sizes and timing from how
 * far the run has come, draws a single keypad, and ranks many sequences on it by Merit. The set of
 * boards already seen is shared by the whole build, so a board can depend on those before it.
 */
using static Velmora.MiniGames.Simon.SimonGame;

namespace Workshop.Simon;

/// <summary>
/// Makes the keypad memory puzzle's table. Through each run the keys and stages grow in number and the flashes get shorter. Keypads
/// are symmetric; each sequence is the one of many that shows its way of moving most plainly.
/// </summary>
public static class SimonTable
{
    const int DraftsABoard = 400;

    /// <summary>
    /// These words both steer Sequence and Merit and end the printed note, so rewording one changes
    /// the table's text. Merit's switch needs them to be constants.
    /// </summary>
    const string Scattered = "rải rác", Hopping = "nhảy qua lại hai bên", Mirrored = "nửa sau đối xứng nửa đầu", Near = "đi gần nhau";
    const string Far = "nhảy xa", OneReturns = "một phím quay lại", ManyReturn = "nhiều phím quay lại";

    /// <summary>
    /// Board numbers count through these runs in order: the first covers 1 to 50, the last 311 to
    /// 330. Changing a count shifts all later numbers, and with them the seeds and the places of
    /// the hand-made boards.
    /// </summary>
    static readonly (int Pt, int Count)[] Runs = [(3, 50), (4, 50), (5, 50), (1, 50), (2, 70), (3, 20), (4, 20), (5, 20)];

    static readonly ((int Rows, int Cols)[] Grids, int MostRepeats, string[] Ways)[] TierPlans =
    [
        ([(2, 3), (2, 4), (3, 3), (3, 4)], 0, [Near, Mirrored, Scattered, Hopping]),
        ([(3, 3), (3, 4), (4, 3)], 1, [Near, Mirrored, Scattered, Hopping, OneReturns]),
        ([(3, 4), (3, 5), (4, 4)], 1, [Scattered, Hopping, Mirrored, OneReturns, Far]),
        ([(3, 5), (3, 6), (4, 4), (4, 5)], 3, [Hopping, Scattered, Far, ManyReturn]),
        ([(3, 6), (4, 5), (4, 6)], 4, [ManyReturn, Scattered, Hopping, Far]),
    ];

    /// <summary>Their notes hold only the way in which they move.</summary>
    static readonly Dictionary<int, BoardDef> HandMade = new()
    {
        [1] = S(3, "#####/.###./#####", "gieabjm", 380, 140, Scattered),
        [51] = S(4, "######/##.##./######", "mecnbihng", 320, 120, Hopping),
        [101] = S(5, "#.###./.#####/#####./.###.#", "dinqkojkpkq", 250, 100, ManyReturn),
        [151] = S(1, "###/###", "abcfe", 580, 240, Mirrored),
        [152] = S(1, ".###/###.", "defab", 600, 240, Near),
        [201] = S(2, ".###/##.#/.###", "ghcbae", 460, 180, Mirrored),
        [271] = S(3, "##.#/###./.###/#.##", "ecdkjei", 360, 140, Scattered),
        [330] = S(5, "######/###.##/######", "dlqhpgkgdnfb", 250, 100, Hopping),
    };

    public static void Make(string file)
    {
        List<BoardDef> table = [];
        // Hand-made boards go in before any drawing, so even an early board can't repeat number
        // 330.
        HashSet<(string, string)> seen = [.. HandMade.Values.Select(board => (board.Mask, board.Seq))];
        foreach ((int pt, int count) in Runs)
        {
            for (int place = 0; place < count; place++)
            {
                // The rank starts at 0 and stays below 1: in a run of 50 it ends at 0.98. A
                // hand-made board uses up its place like any other.
                var board = HandMade.GetValueOrDefault(table.Count + 1) ?? Best(table.Count + 1, pt, (double)place / count, seen);
                table.Add(board with { Note = NoteFor(board) });
            }
        }
        BoardTables.Write(file, table.Select(b => new object[] { b.Pt, b.Mask, b.Seq, b.On, b.Gap, b.Note }), VerifyBoards(table));
    }

    static BoardDef Best(int number, int pt, double rank, HashSet<(string, string)> seen)
    {
        // Seeding with the number makes the draws repeatable, so an added or reordered draw
        // changes the boards.
        var random = new Random(number);
        (var range, var plan) = (Ranges[pt - 1], TierPlans[pt - 1]);
        string way = plan.Ways[number % plan.Ways.Length];
        // A way that is about returning keys needs some, even where the rank alone would give
        // none.
        int repeats = Math.Max(Rising((range.Repeats.Least, plan.MostRepeats)), way == ManyReturn ? 2 : way == OneReturns ? 1 : 0);
        string mask = Keypad(plan.Grids, Rising(range.Keys), random);
        var keys = KeysOf(mask);
        var drafts = Enumerable.Range(0, DraftsABoard).Select(_ => Sequence(keys, Rising(range.Stages), repeats, way, random));
        // First stops at the best sequence not yet seen, so only the chosen one enters the set; it
        // throws if all the drafts are taken.
        string letters = drafts.OrderByDescending(run => Merit([.. run.Select(key => keys[key])], way))
            .Select(run => string.Concat(run.Select(key => (char)('a' + key)))).First(each => seen.Add((mask, each)));
        return S(pt, mask, letters, Falling(range.On), Falling(range.Gap), way);

        // Gives each value an equal share of the run: 0 to 3 turns 1 at rank 0.25 and 3 at 0.75. A
        // rank of 1 would overshoot the span.
        int Rising(Span span) => span.Least + (int)(rank * (span.Most - span.Least + 1));

        int Falling(Span span) => span.Most - 10 * Rising((0, (span.Most - span.Least) / 10));
    }

    /// <summary>Mirrored left to right, or the same upside down, wherever the number of holes allows it.</summary>
    static string Keypad((int Rows, int Cols)[] grids, int keys, Random random)
    {
        // At most six holes, and keys on at least two thirds of the cells: 8 keys fit 3×4 (24
        // against 24), 7 don't. If no grid fits, the indexing below throws.
        var fitting = grids.Where(grid => grid.Rows * grid.Cols - keys is >= 0 and <= 6 && 3 * keys >= 2 * grid.Rows * grid.Cols).ToArray();
        for (int tries = 0; ; tries++)
        {
            (int height, int width) = fitting[random.Next(fitting.Length)];
            char[] cells = [.. new string('#', keys).PadRight(height * width, '.')];
            random.Shuffle(cells);
            string[] rows = [.. cells.Chunk(width).Select(row => new string(row))];
            bool even = cells.SequenceEqual(cells.Reverse()) || rows.All(row => row.SequenceEqual(row.Reverse()))
                || rows.SequenceEqual(rows.Reverse());
            bool full = rows.All(row => row.Contains('#')) && Enumerable.Range(0, width).All(col => rows.Any(row => row[col] == '#'));
            // Some counts allow no symmetry, such as one hole in 2×4, so after 5000 tries it is
            // waived. A key in each row and column is still required.
            if (full && (even || tries > 5000))
                return string.Join('/', rows);
        }
    }

    /// <summary>In cells from the keypad's middle.</summary>
    static Vector2[] KeysOf(string mask)
    {
        string[] rows = mask.Split('/');
        // Row by row, so that a key's index gives its letter, 0 being 'a'. With the middle at
        // zero, negating x mirrors a key and its sign tells the side.
        return
        [
            .. from y in Enumerable.Range(0, rows.Length)
               from x in Enumerable.Range(0, rows[0].Length)
               where rows[y][x] == '#'
               select new Vector2(x - (rows[0].Length - 1) / 2f, y - (rows.Length - 1) / 2f),
        ];
    }

    /// <summary>Each key is the best next one of a few that are tried.</summary>
    static List<int> Sequence(Vector2[] keys, int stages, int repeats, string way, Random random)
    {
        // Places at which a used key returns; the first three are always new keys. Fewer than
        // three stages would throw.
        int[] returnsAt = [.. Enumerable.Range(3, stages - 3).OrderBy(_ => random.Next()).Take(repeats)];
        List<int> run = [];
        while (run.Count < stages)
        {
            // A returning place takes only used keys, any other only new ones, and no key follows
            // itself. The new places mustn't outnumber the keys, or MaxBy finds nothing and
            // throws.
            var open = Enumerable.Range(0, keys.Length)
                .Where(key => run.Contains(key) == returnsAt.Contains(run.Count) && key != run.LastOrDefault(-1));
            run.Add(open.OrderBy(_ => random.Next()).Take(way == Mirrored ? 8 : 3).MaxBy(Fit));
        }
        return run;

        // The first half of a mirrored run scores 0 and so stays random. With 7 stages, places 4,
        // 5 and 6 then seek the mirror images of places 2, 1 and 0.
        double Fit(int key) => way != Mirrored ? Merit([.. run.Append(key).Select(each => keys[each])], way)
            : 2 * run.Count < stages ? 0 : -Vector2.Distance(keys[key], keys[run[stages - 1 - run.Count]] * new Vector2(-1, 1));
    }

    static double Merit(Vector2[] path, string way)
    {
        Vector2[] steps = [.. path.Zip(path.Skip(1), (from, to) => to - from)];
        // Higher is better, but only within one way. The root makes Far prefer even leaps: 2 + 2
        // beats 1 + 3. In Hopping a middle key, with x at 0, counts for neither side.
        return way switch
        {
            Near => -steps.Sum(step => step.Length()),
            Far => steps.Sum(step => MathF.Sqrt(step.Length())),
            Hopping => path.Zip(path.Skip(1)).Count(pair => pair.First.X * pair.Second.X < 0),
            Mirrored => -path.Zip(path.Reverse(), (a, b) => Vector2.Distance(a, b * new Vector2(-1, 1))).Sum(),
            _ => steps.Distinct().Count() + path.DistinctBy(key => key.X).Count() + path.DistinctBy(key => key.Y).Count(),
        };
    }

    static string NoteFor(BoardDef board)
    {
        string[] rows = board.Mask.Split('/');
        // Counts presses beyond a key's first: "dinqkojkpkq" has 11 letters, 8 of them distinct,
        // so 3.
        int holes = board.Mask.Count('.'), repeats = board.Seq.Length - board.Seq.Distinct().Count();
        return $"lưới {rows.Length}×{rows[0].Length}{(holes > 0 ? $" ({holes} ô trống)" : "")} · {board.Mask.Count('#')} phím · "
            + $"{board.Seq.Length} vòng{(repeats > 0 ? $" · {repeats} phím lặp" : "")} · nháy 0,{board.On / 10:00} s · {board.Note}";
    }
}
