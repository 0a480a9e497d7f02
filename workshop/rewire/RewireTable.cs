using Velmora.MiniGames;
using static Velmora.MiniGames.Rewire.RewireGame;

namespace Workshop.Rewire;

/// <summary>
/// Makes the rewire puzzle's table. Through each run the wires and the swaps grow in number; between boards that are alike in both,
/// the plugs start ever further from their posts. Of the drafts that are far enough, the one with the plainest colours is kept.
/// </summary>
public static class RewireTable
{
    const int DraftsABoard = 300;

    static readonly (int LeastSwaps, int MostSwaps, int MostHome, int Twins)[] TierRanges =
        [(3, 4, 3, 0), (4, 5, 3, 0), (6, 8, 2, 0), (8, 10, 1, 2), (10, 12, 0, 3)];

    static readonly Dictionary<int, BoardDef> HandMade = new()
    {
        [1] = R(3, 0, 1, "7 9 1 10 5 3 4 8 2 6 0 11", "ilhbeagcfkjd", 6, ""),
        [51] = R(4, 1, 1, "5 10 3 9s 11 8 6 1 9 4 2 5s", "cefiljkgdahb", 8, ""),
        [101] = R(5, 2, 1, "6s 2 3 4s 11 6 7 4 10 5s 9 0 5 1", "fighnakjemlcdb", 10, ""),
        [151] = R(1, 1, 1, "9 11 5 1 10", "adecb", 3, ""),
        [201] = R(2, 2, 0, "0 10 6 1 4 9 8 2", "hbcgedaf", 4, ""),
    };

    /// <summary>This board's colours are chosen by hand: a green twin, which must lose its own stripe, and a white one.</summary>
    static readonly (int Board, string Cols) HandColoured = (295, "11 5s 7 0 1 8 5 6 2s 10 4 2");

    public static void Make(string file)
    {
        List<BoardDef> table = [];
        HashSet<(int, string)> seen = [.. HandMade.Values.Select(board => (board.Pattern, board.Start))];
        foreach ((int pt, int count) in RUNS)
        {
            var steps = Enumerable.Range(0, count).GroupBy(place => (Wires: WiresAt(pt, place), Swaps: SwapsAt(pt, place, count)));
            foreach (var step in steps)
            {
                foreach (int place in Enumerable.Range(0, step.Count()))
                {
                    int number = table.Count + 1;
                    var board = HandMade.GetValueOrDefault(number)
                        ?? Best(number, pt, step.Key.Wires, step.Key.Swaps, (place + 0.5) / step.Count(), seen);
                    table.Add(board with { Note = NoteFor(board) });
                }
            }
        }
        BoardTables.Write(file, table.Select(b => new object[] { b.Pt, b.Kind, b.Pattern, b.Cols, b.Start, b.Fewest, b.Note }),
            VerifyBoards(table));
    }

    static int WiresAt(int pt, int place) =>
        pt switch { 1 => place < 18 ? 5 : place == 18 ? 6 : 7, 2 => place < 22 ? 8 : 10, 5 => 14, _ => 12 };

    static int SwapsAt(int pt, int place, int count) =>
        TierRanges[pt - 1].LeastSwaps + place * (TierRanges[pt - 1].MostSwaps - TierRanges[pt - 1].LeastSwaps + 1) / count;

    static BoardDef Best(int number, int pt, int wires, int swaps, double rank, HashSet<(int, string)> seen)
    {
        var random = new Random(number);
        List<BoardDef> drafts = [];
        while (drafts.Count < DraftsABoard)
        {
            if (Draft(number, pt, wires, swaps, random) is { } draft && !seen.Contains((draft.Pattern, draft.Start)) && !FaultsOf(draft, pt)
                .Any())
                drafts.Add(draft);
        }
        var best = drafts.OrderBy(Distance).Skip((int)(0.9 * rank * DraftsABoard)).Take(DraftsABoard / 10).MaxBy(Plainness)!;
        seen.Add((best.Pattern, best.Start));
        return best;
    }

    static BoardDef? Draft(int number, int pt, int wires, int swaps, Random random)
    {
        (_, _, int mostHome, int twins) = TierRanges[pt - 1];
        int home = random.Next(mostHome + 1), ringCount = wires - home - swaps;
        if (ringCount < (twins > 0 ? 2 : 1) || ringCount > swaps)
            return null;
        int[] rings = [.. Enumerable.Repeat(2, ringCount)];
        // With twins the first ring stays a pair: the twins that are crossed.
        while (rings.Sum() < wires - home)
            rings[random.Next(twins > 0 ? 1 : 0, ringCount)]++;

        int pattern = number % 3;
        int[] want = NeatWantOf(wires, pattern), posts = AnyOrder(wires, random);
        int[] colours = AnyOrder(COLOURS.Length, random);
        string[] tokens =
            [.. colours.Take(wires - twins).Select(colour => $"{colour}"), .. colours.Take(twins).Select(colour => $"{colour}s")];
        random.Shuffle(tokens);
        string cols = number == HandColoured.Board ? HandColoured.Cols : string.Join(' ', tokens);
        if (twins > 0)
            posts = ThroughTwins(Tokens(cols), want, posts, random);
        return R(pt, number / 3 % 3, pattern, cols, string.Concat(StartOf(want, posts, rings).Select(wire => (char)('a' + wire))), swaps,
            "");
    }

    /// <summary>Puts each pair of twins' posts side by side, one pair first, so that rings are likely to trap the others.</summary>
    static int[] ThroughTwins(string[] tokens, int[] want, int[] posts, Random random)
    {
        int[][] groups = [.. posts.GroupBy(post => tokens[Array.IndexOf(want, post)].TrimEnd('s')).Select(group => group.ToArray())];
        random.Shuffle(groups);
        return [.. groups.First(group => group.Length == 2).Union(groups.SelectMany(group => group))];
    }

    static int[] AnyOrder(int count, Random random) => [.. Enumerable.Range(0, count).OrderBy(_ => random.Next())];

    /// <summary>How far all plugs start from their posts, in columns; the other row counts as two.</summary>
    static double Distance(BoardDef board)
    {
        var plan = PlanOf(board);
        int perRow = plan.n > 7 ? (plan.n + 1) / 2 : plan.n;
        return plan.start.Select((wire, post) =>
            Math.Abs(post % perRow - plan.want[wire] % perRow) + 2 * Math.Abs(post / perRow - plan.want[wire] / perRow)).Sum();
    }

    /// <summary>How unlike the two most alike neighbours at the cable are.</summary>
    static double Plainness(BoardDef board)
    {
        Vector3[] colours = [.. PlanOf(board).wires.Select(wire => Css.Parse(wire.col).Rgb)];
        return colours.Zip(colours.Skip(1), Vector3.Distance).Min();
    }

    static string NoteFor(BoardDef board)
    {
        var plan = PlanOf(board);
        (int crossed, int trapped) = TwinsOf(board);
        List<string> parts = [$"{plan.n} dây", $"{board.Fewest} lượt"];
        if (board.Cols.Count('s') is > 0 and var twins)
            parts.Add($"{twins} cặp cùng màu ({crossed} tráo nhau{(trapped > 0 ? $", {trapped} bẫy sọc" : "")})");
        if (plan.home > 0)
            parts.Add($"{plan.home} dây đúng sẵn");
        string[] patterns =
            plan.n < 8 ? ["thẳng hàng", "bắt chéo từng cặp", "bắt chéo lệch một"] : ["xen kẽ", "chia đôi", "xen kẽ bắt chéo"];
        return string.Join(" · ", [.. parts, patterns[board.Pattern]]);
    }
}
