namespace Velmora.MiniGames.SlideCircuit;

// Lays a won board and scrambles it. A tier and a seed always give the same board, so the order of the random draws must stay.
public static partial class Circuit
{
    const int UsualCap = 250000, ScramblesALayout = 6;

    public static readonly Spec[] TIERS =
    [
        new(N: 3, R0: 3, R1: 5, Fixed: 0, Loads: 1, P0: 3, P1: 5),
        new(N: 4, R0: 6, R1: 9, Fixed: 0, Loads: 1, P0: 4, P1: 7),
        new(N: 4, R0: 10, R1: 13, Fixed: 2, Loads: 1, P0: 5, P1: 8),
        new(N: 4, R0: 14, R1: 17, Fixed: 1, Loads: 2, P0: 4, P1: 7),
        new(N: 4, R0: 18, R1: 22, Fixed: 1, Loads: 2, P0: 5, P1: 7, Cap: 400000, Fuse: true),
    ];

    /// <param name="tries">The most layouts to try; null when none gives a board.</param>
    /// <param name="cap">The solver's; 0 for the tier's own.</param>
    public static Deck? Generate(int tier, int seed, int tries, int cap)
    {
        var spec = TIERS[tier];
        var random = new XorShift(unchecked((uint)seed * 2654435761 + (uint)tier * 911 + 3));
        cap = cap > 0 ? cap : spec.Cap > 0 ? spec.Cap : UsualCap;
        int scrambles = 0;
        for (int layouts = 1; layouts <= tries; layouts++)
        {
            if (Lay(tier, seed, random) is not { Solved: { } solved } laid)
                continue;
            for (int attempt = 0; attempt < ScramblesALayout; attempt++)
            {
                int[] start = Scramble(laid, solved, spec.R1, random);
                scrambles++;
                if (Solve(laid, start, cap, spec.R1) is not { Solution: { } moves } found || found.Min < spec.R0)
                    continue;
                var deck = laid with { Start = start, Min = found.Min, Solution = moves, States = found.States };
                if (UsesItsParts(deck))
                    return deck with { Layouts = layouts, Scrambles = scrambles };
            }
        }
        return null;
    }

    static int Between(XorShift random, int a, int c) => a + random.Below(c - a + 1);

    static T Pick<T>(XorShift random, IReadOnlyList<T> from) => from[random.Below(from.Count)];

    /// <summary>A deck with its ports, its won board and its screws; null when the layout comes to nothing.</summary>
    static Deck? Lay(int tier, int seed, XorShift random)
    {
        var spec = TIERS[tier];
        int n = spec.N;
        Port power = new('W', random.Below(n)), lamp = new('E', random.Below(n));
        Port[] loads = spec.Loads == 2 ? [lamp, new('S', random.Below(n - 1))] : [lamp];
        if (Path(random, n, Touched(n, power).Cell, Touched(n, lamp).Cell, [], spec.P0, spec.P1) is not { } main)
            return null;

        int[] board = new int[n * n];
        board[main[0]] = WB;
        Wire(board, n, main, EB);
        int shared = main.Count - 1;
        if (loads is [_, var motor])
        {
            if (Branch(random, spec, main, Touched(n, motor).Cell) is not { } branch)
                return null;
            Wire(board, n, branch, SB);
            shared = main.IndexOf(branch[0]);
        }
        if (spec.Fuse)
        {
            int[] straights = [.. main.Take(shared).Where(k => STRAIGHTS.Contains(board[k]))];
            if (straights is [])
                return null;
            board[Pick(random, straights)] |= FUSE;
        }

        List<int> free = [.. Enumerable.Range(0, board.Length).Where(k => board[k] == 0)];
        if (free is [])
            return null;
        int gap = Pick(random, free);
        free.Remove(gap);
        board[gap] = -1;
        foreach (int k in free)
            board[k] = Filler(random, tier);

        List<int>[] mayBeScrewed = [main[1..^1].FindAll(k => !Has(board[k], FUSE)), free];
        int[] screws = [.. mayBeScrewed.Take(spec.Fixed).Where(cells => cells.Count > 0).Select(cells => Pick(random, cells))];
        foreach (int k in screws)
            board[k] |= FIX;
        var deck = new Deck(tier, seed, n, power, loads, spec.Fuse, board, 0, []) { Solved = board, Screws = screws };
        return GapGoesEverywhere(board, n, gap) && Won(deck, board) ? deck : null;
    }

    static int Filler(XorShift random, int tier)
    {
        double kind = random.Next();
        return Pick(random, kind < 0.4 ? STRAIGHTS : tier < 3 || kind < 0.9 ? CORNERS : TEES);
    }

    /// <summary>From a cell of the main path to the motor's. With a fuse it leaves late enough for the fuse to feed both.</summary>
    static List<int>? Branch(XorShift random, Spec spec, List<int> main, int motor)
    {
        for (int attempt = 0; attempt < 12 && !main.Contains(motor); attempt++)
        {
            int fork = main[Between(random, spec.Fuse ? 2 : 1, main.Count - 1)];
            if (Path(random, spec.N, fork, motor, main, 2, 6) is { } branch)
                return branch;
        }
        return null;
    }

    /// <summary>A random path from a to z of lo to hi cells, which enters no used cell.</summary>
    static List<int>? Path(XorShift random, int n, int a, int z, List<int> used, int lo, int hi)
    {
        List<int> path = [a];
        int steps;
        for (int attempt = 0; attempt < 30; attempt++)
        {
            steps = 0;
            if (Dfs(a))
                return path;
        }
        return null;

        bool Dfs(int u)
        {
            if (++steps > 400)
                return false;
            if (u == z)
                return path.Count >= lo;
            if (path.Count >= hi)
                return false;
            foreach (int next in random.Shuffled(Neighbours(n, u)))
            {
                if (path.Contains(next) || used.Contains(next))
                    continue;
                path.Add(next);
                if (Dfs(next))
                    return true;
                path.Remove(next);
            }
            return false;
        }
    }

    static IEnumerable<int> Neighbours(int n, int k) => Enumerable.Range(0, 4).Select(d => Neighbour(n, k, d)).Where(next => next >= 0);

    /// <summary>Gives the cells of a path their arms, and the last one the arm to its load.</summary>
    static void Wire(int[] board, int n, List<int> path, int exit)
    {
        foreach ((int u, int v) in path.Zip(path.Skip(1)))
        {
            board[u] |= BitToward(u, v, n);
            board[v] |= BitToward(v, u, n);
        }
        board[path[^1]] |= exit;
    }

    static bool GapGoesEverywhere(int[] board, int n, int gap)
    {
        List<int> visited = [gap];
        for (int i = 0; i < visited.Count; i++)
            visited.AddRange([.. Neighbours(n, visited[i]).Where(k => !Has(board[k], FIX) && !visited.Contains(k))]);
        return visited.Count == board.Count(cell => !Has(cell, FIX));
    }

    /// <summary>So many random slides, none of which brings back an earlier board.</summary>
    static int[] Scramble(Deck deck, int[] board, int slides, XorShift random)
    {
        HashSet<string> seen = [KeyOf(board)];
        for (int slide = 0; slide < slides; slide++)
        {
            var fresh = Moves(deck, board).ConvertAll(move => Slide(deck, board, move.k)!);
            fresh.RemoveAll(next => seen.Contains(KeyOf(next)));
            if (fresh is [])
                break;
            board = Pick(random, fresh);
            seen.Add(KeyOf(board));
        }
        return board;
    }

    /// <summary>A screwed tile ends up carrying current, neither of two loads is lit at the start, and the fuse has to move.</summary>
    static bool UsesItsParts(Deck deck)
    {
        Flow first = FlowOf(deck, deck.Start), last = FlowOf(deck, After(deck, deck.Start, deck.Solution));
        return (deck.Screws is not [_, ..] || deck.Screws.Any(k => last.Dist[k] >= 0))
            && (deck.Loads.Length < 2 || !first.Reached.Contains(true))
            && (!deck.Fuse || deck.Solution.Contains(first.FuseAt));
    }
}
