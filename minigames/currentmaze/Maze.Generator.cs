/*
 * Makes boards from a tier and a seed by trial. Each attempt in Generate places the CPU and holes,
 * digs a tree of tracks around them, joins some dead ends into loops, and then looks for a start
 * and an exit, and on some tiers a capacitor, whose shortest solution meets the tier's Spec. All
 * steps share one random stream and write into the same Level, and the solver and Analyze read
 * Start, Exit and Cap from it, so these must be set before either is called.
 */
namespace Velmora.MiniGames.CurrentMaze;

// Making a board. Every draw and every tie decides which board a seed gives.
public static partial class Maze
{
    /// <summary>A start, an exit and perhaps a capacitor for a carved board; the higher its key, the better.</summary>
    sealed record Pair(double Key, int S, int E, int C, Route Sol, Stats St);

    /// <summary>
    /// The index is the tier. Pairs of numbers are ranges with both ends allowed, while Alt and
    /// Lure are lower limits. With Cap, Moves is for the way by the capacitor, Direct for the way
    /// without it, and Extra for the difference.
    /// </summary>
    public static readonly Spec[] SPECS =
    [
        new(5, 6, Holes: 1, Newest: 0.35, Braid: 0, Moves: (4, 5), Forks: (3, 4), Dead: (2, 5)),
        new(6, 8, Holes: 2, Newest: 0.6, Braid: 0, Moves: (6, 8), Forks: (5, 7), Dead: (7, 14)),
        new(8, 10, Holes: 3, Newest: 0.45, Braid: 0.3, Moves: (9, 12), Forks: (8, 12), Dead: (5, 14), Alt: 6),
        new(9, 12, Holes: 3, Newest: 0.9, Braid: 0.12, Moves: (12, 16), Forks: (10, 16), Dead: (15, 40), Alt: 3, Lure: 9),
        new(10, 13, Holes: 4, Newest: 0.85, Braid: 0.14, Moves: (17, 25), Forks: (14, 25), Dead: (18, 40), Alt: 3, Lure: 8)
        {
            Cap = true,
            Direct = (11, 18),
            Extra = (4, 10),
        },
    ];

    /// <summary>
    /// Null when no attempt succeeds. A failed attempt leaves the random stream where it stopped,
    /// so the next one digs another board, and a higher limit doesn't change a board found under a
    /// lower one.
    /// </summary>
    public static Level? Generate(int tier, int seed, int tries)
    {
        var spec = SPECS[tier];
        var rnd = Rng(seed * 7919 + tier * 104729 + 13);
        for (int attempt = 1; attempt <= tries; attempt++)
        {
            // The CPU is two cells wide and keeps a free column on both sides: with 5 columns CpuX
            // is 1 or 2.
            var b = new Level(tier, seed, spec.C, spec.R) { CpuX = rnd.Below(spec.C - 3) + 1, CpuY = spec.R < 10 ? 1 : 2 };
            if (Dig(b.C, b.R, ShutCells(b, spec.Holes, rnd), spec.Newest, rnd) is not { } masks)
                continue;
            b.O = masks;
            Braid(b, spec.Braid, rnd);
            IEnumerable<Pair> pairs = Pairs(b, spec).OrderByDescending(pair => pair.Key);
            // Only the four best pairs are tried with a capacitor, and the search stops at the
            // first that takes one. The sort is stable, so equal keys keep the order in which
            // Pairs found them.
            var chosen = spec.Cap
                ? pairs.Take(4).Select(pair => WithCap(b, spec, pair)).OfType<Pair>().FirstOrDefault()
                : pairs.FirstOrDefault();
            if (chosen == null)
                continue;
            (b.Start, b.Exit, b.Cap, b.Solution, b.Stats, b.Attempts) = (chosen.S, chosen.E, chosen.C, chosen.Sol.Dirs, chosen.St, attempt);
            if (Replay(b, b.Solution))
                return b;
        }
        return null;
    }

    /// <summary>
    /// A seed of 0 is raised to 1.
    /// </summary>
    public static Mulberry Rng(int seed) => Mulberry.From(Math.Max((uint)seed, 1));

    /// <summary>Halves round upwards.</summary>
    public static int JsRound(double x) => (int)Math.Floor(x) + (x - Math.Floor(x) >= 0.5 ? 1 : 0);

    public static bool InRange(int x, (int Min, int Max) r) => x >= r.Min && x <= r.Max;

    public static bool Fits(Stats st, Spec sp) =>
        InRange(st.Moves, sp.Moves) && InRange(st.Forks, sp.Forks) && InRange(st.Dead, sp.Dead) && st.Alt >= sp.Alt && st.Lure >= sp.Lure;

    /// <summary>Each cell's steps from the nearest source, -1 where there is no way, when side skipD of cell skipV is cut.</summary>
    public static int[] BfsCells(Level b, IEnumerable<int> sources, int skipV = -1, int skipD = -1)
    {
        int[] dist = new int[b.O.Length];
        Array.Fill(dist, -1);
        List<int> queue = [.. sources];
        queue.ForEach(v => dist[v] = 0);
        // The list is the queue: it grows while i walks along it, so cells are reached in order of
        // distance.
        for (int i = 0; i < queue.Count; i++)
        {
            int v = queue[i];
            for (int d = 0; d < 4; d++)
            {
                int next = Nb(b, v, d);
                // The cut side is shut from both cells; d ^ 2 is the opposite direction, 0 with 2
                // and 1 with 3.
                bool cut = skipV >= 0 && ((v == skipV && d == skipD) || (next == skipV && d == (skipD ^ 2)));
                if (!IsOpen(b, v, d) || cut || dist[next] >= 0)
                    continue;
                dist[next] = dist[v] + 1;
                queue.Add(next);
            }
        }
        return dist;
    }

    /// <summary>
    /// Replays the solution from b.Start and measures it. A run that sets off from a cell with four
    /// ways adds 1 to Forks and 2 to Traps.
    /// </summary>
    public static Stats Analyze(Level b, int[] dirs)
    {
        var st = new Stats { Moves = dirs.Length };
        HashSet<int> passed = [b.Start];
        HashSet<(int Low, int High)> steps = [];
        foreach (var run in Slides(b, b.Start, false, dirs))
        {
            int ways = Ones(b.O[run.Path[0]]);
            st.Forks += ways > 2 ? 1 : 0;
            st.Traps += Math.Max(ways - 2, 0);
            st.Cells += run.Path.Count - 1;
            passed.UnionWith(run.Path);
            // The lower cell goes first, so a step taken in both directions counts once.
            steps.UnionWith(run.Path.Zip(run.Path.Skip(1), (u, w) => (Math.Min(u, w), Math.Max(u, w))));
        }

        int[] dist = BfsCells(b, passed);
        for (int v = 0; v < dist.Length; v++)
        {
            st.Dead = Math.Max(st.Dead, dist[v]);
            // Lure is the longest way back to the route from a cell within two steps of the exit
            // on the grid: close to the eye, far along the tracks.
            if (Math.Abs(v % b.C - b.Exit % b.C) + Math.Abs(v / b.C - b.Exit / b.C) <= 2)
                st.Lure = Math.Max(st.Lure, dist[v]);
        }
        // Each join sets two bits, so this is joins minus cells plus 1: 25 cells with 24 joins
        // have no loop, and every further join adds one.
        st.Loops = b.O.Sum(mask => Ones(mask)) / 2 - b.O.Count(mask => mask != 0) + 1;
        // Alt counts the route's steps that can each be cut alone and still leave a way from start
        // to exit.
        if (st.Loops > 0)
            st.Alt = steps.Count(step => BfsCells(b, [b.Start], step.Low, DirOf(b, step.Low, step.High))[b.Exit] >= 0);
        return st;
    }

    /// <summary>Grows a tree of tracks over the cells that aren't shut. Null when those cut the board apart.</summary>
    public static byte[]? Dig(int c, int r, bool[] shut, double newest, Mulberry rnd)
    {
        // A cell is joined once, when it is first taken, so no loop can form. A high newest goes
        // on from the latest cell and digs long corridors; a low one branches more. At least one
        // cell must be open, or the search for a root wouldn't end.
        byte[] masks = new byte[c * r];
        bool[] taken = [.. shut];
        int root = rnd.Below(masks.Length);
        while (shut[root])
            root = (root + 1) % masks.Length;
        taken[root] = true;
        List<int> active = [root];
        while (active.Count > 0)
        {
            int index = rnd.Next() < newest ? active.Count - 1 : rnd.Below(active.Count);
            int v = active[index];
            (int Dir, int Cell)[] free = [.. Around(c, r, v).Where(way => !taken[way.Cell])];
            if (free.Length == 0)
            {
                active.RemoveAt(index);
                continue;
            }
            (int d, int next) = free[rnd.Below(free.Length)];
            Join(masks, v, d, next);
            taken[next] = true;
            active.Add(next);
        }
        return taken.Contains(false) ? null : masks;
    }

    /// <summary>Joins a share of the dead ends, each to the neighbour that is farthest from it along the tracks, if that is far.</summary>
    public static void Braid(Level b, double share, Mulberry rnd)
    {
        const int Near = 5;
        if (share == 0)
            return;
        var ends = rnd.Shuffle(DeadEnds(b));
        int wanted = JsRound(ends.Count * share);
        foreach (int v in ends)
        {
            // An earlier end may have been joined to this one, which is then no longer dead.
            if (wanted == 0 || Ones(b.O[v]) != 1)
                continue;
            int[] dist = BfsCells(b, [v]);
            (int d, int farthest) = Around(b.C, b.R, v).MaxBy(way => dist[way.Cell]);
            // Neighbours on a grid are an odd number of steps apart, so passing this test means 7
            // or more, and the new loop has at least 8 cells.
            if (dist[farthest] <= Near)
                continue;
            Join(b.O, v, d, farthest);
            wanted--;
        }
    }

    static IEnumerable<(int Dir, int Cell)> Around(int c, int r, int v)
    {
        for (int d = 0; d < 4; d++)
        {
            (int x, int y) = (v % c + DX[d], v / c + DY[d]);
            // Without the test on x, a step off the right edge would land on the next row.
            if (x >= 0 && y >= 0 && x < c && y < r)
                yield return (d, x + c * y);
        }
    }

    /// <summary>
    /// Sets the bit on both cells, so that a track is open from either side: for d = 0, v gains 1
    /// and next gains 4.
    /// </summary>
    static void Join(byte[] masks, int v, int d, int next)
    {
        masks[v] |= (byte)(1 << d);
        masks[next] |= (byte)(1 << (d ^ 2));
    }

    static List<int> DeadEnds(Level b) => [.. Enumerable.Range(0, b.O.Length).Where(v => Ones(b.O[v]) == 1)];

    /// <summary>The CPU, and holes that touch neither it nor each other.</summary>
    static bool[] ShutCells(Level b, int holes, Mulberry rnd)
    {
        bool[] shut = [.. Enumerable.Range(0, b.C * b.R).Select(v => InCpu(b, v % b.C, v / b.C))];
        for (int tried = 0; tried < 200 && holes > 0; tried++)
        {
            // The top left of a block of nine whose middle becomes the hole. The block ends above
            // the last row, so the lowest two rows, where starts are sought, get no hole.
            int corner = rnd.Below(b.C - 2) + b.C * rnd.Below(b.R - 3);
            if (Enumerable.Range(0, 9).Any(k => shut[corner + k % 3 + k / 3 * b.C]))
                continue;
            shut[corner + 1 + b.C] = true;
            holes--;
        }
        // After 200 tries the board may have fewer holes than asked for.
        return shut;
    }

    /// <summary>From a dead end in the lowest two rows to one beside the CPU.</summary>
    static List<Pair> Pairs(Level b, Spec spec)
    {
        var ends = DeadEnds(b);
        List<Pair> pairs = [];
        foreach (int start in ends.Where(v => v / b.C >= b.R - 2))
        {
            foreach (int exit in ends.Where(v => SideToCpu(b, v) >= 0))
            {
                (b.Start, b.Exit) = (start, exit);
                if (Solve(b, -1, false) is not { } route || !InRange(route.Moves, spec.Cap ? spec.Direct : spec.Moves))
                    continue;
                var st = Analyze(b, route.Dirs);
                // With a capacitor to come, only the direct length is judged here; WithCap tests
                // the rest on the longer route.
                if (spec.Cap || Fits(st, spec))
                    pairs.Add(new(st.Lure / 10.0 + (st.Forks * 3 + st.Moves * 100), start, exit, -1, route, st));
            }
        }
        return pairs;
    }

    /// <summary>With the capacitor on the dead end that makes the best detour.</summary>
    static Pair? WithCap(Level b, Spec spec, Pair direct)
    {
        (b.Start, b.Exit, b.Cap) = (direct.S, direct.E, -1);
        // Cells on the direct route are left out, since a capacitor there would be charged in
        // passing.
        HashSet<int> passed = [.. Slides(b, b.Start, true, direct.Sol.Dirs).SelectMany(run => run.Path)];
        Pair? best = null;
        foreach (int cap in DeadEnds(b).Except(passed))
        {
            b.Cap = cap;
            if (Solve(b, -1, false) is not { } route || !InRange(route.Moves - direct.Sol.Moves, spec.Extra))
                continue;
            var st = Analyze(b, route.Dirs) with { Extra = route.Moves - direct.Sol.Moves, Direct = direct.Sol.Moves };
            double key = st.Lure / 10.0 + (st.Extra * 10 + st.Forks);
            // On equal keys the first capacitor found stays.
            if (Fits(st, spec) && (best == null || key > best.Key))
                best = new(key, direct.S, direct.E, cap, route, st);
        }
        return best;
    }
}
