namespace Velmora.MiniGames.Rotate;

// Seeded boards of one colour, for custom puzzles. The web game makes the same from the same seed: keep the order of the draws.
public sealed partial class RotateGame
{
    /// <summary>The job whose tree always grows from its newest cell, into long winding runs.</summary>
    const int WindingJob = 5;

    /// <summary>After this many attempts one lamp fewer will do, and after twice as many two.</summary>
    const int PatientAttempts = 3000;

    /// <summary>The grids of shaped boards, by tier + 2.</summary>
    public static readonly (int cols, int rows)[] SHAPE_GRID = [(4, 4), (5, 5), (5, 6), (6, 6), (6, 7), (6, 8)];

    public static readonly string[] SHAPES =
        ["chữ nhật", "chữ L", "chữ U", "chữ T", "dấu cộng", "khung rỗng giữa", "bậc thang", "chữ H", "kim cương", "chữ Z"];

    /// <summary>The grids of rectangles, by 2 × (tier + 2), and one further for a late job.</summary>
    static readonly (int cols, int rows)[] Rectangles =
        [(3, 3), (4, 4), (4, 4), (4, 4), (4, 5), (5, 5), (5, 5), (5, 6), (5, 6), (6, 6), (6, 7), (6, 8)];

    /// <summary>By tier: the last early job, the chance to grow from any active cell, and the fewest lamps.</summary>
    static readonly (int LateAfter, double Bushy, int Lamps)[] Growth = [(4, 0.2, 4), (25, 0.3, 4), (25, 0.4, 5), (20, 0.45, 6)];

    /// <summary>A negative seed stands for the job's own.</summary>
    public static (int cols, int rows, int src, int[] solved, int[] tiles) RotateLevel(int job, long seed)
    {
        if (job == Tiers.TEACH && seed < 0)
            return TeachBoard();
        int tier = Tiers.TierOf(job);
        (int lateAfter, double bushy, int lamps) = Growth[tier];
        int v = Tiers.Variant("rotate", job);
        bool shaped = v >= 1;
        (int cols, int rows) = Rectangles[2 * (tier + 2) + (job > lateAfter ? 1 : 0)];
        if (shaped)
            (cols, rows) = tier == 0 ? (4, 5) : SHAPE_GRID[tier + 2];
        bool[] mask = Shape(v, cols, rows);
        int[] allowed = [.. Enumerable.Range(0, cols * rows).Where(i => mask[i])];
        var rng = new Seeded(seed >= 0 ? seed : unchecked(job * 9973 + 7));

        for (int attempt = 0; ; attempt++)
        {
            double place = shaped ? rng.Next() * allowed.Length : rng.Next() * cols * rows;
            int start = allowed[Math.Min(allowed.Length - 1, (int)place)];
            int[] solved = GrowTree(mask, cols, rows, start, job == WindingJob ? null : bushy, rng);
            int needed = lamps - (attempt > PatientAttempts ? 1 : 0) - (attempt > 2 * PatientAttempts ? 1 : 0);
            if (allowed.Count(i => i != start && Bits(solved[i]) == 1) < needed)
                continue;
            int[] tiles = [.. solved.Select((m, i) => i == start || m == 0 ? m : Scrambled(m, rng.Next()))];
            if (LitFrom(tiles, cols, rows, start).Count != allowed.Length)
                return (cols, rows, start, solved, tiles);
        }
    }

    public static (int cols, int rows, int src, int[] solved, int[] tiles) TeachBoard() =>
        (3, 2, 0, [2, 10, 12, 2, 10, 9], [2, 10, 12, 2, 5, 12]);

    /// <summary>The cells that belong to shape v of <see cref="SHAPES"/>; all of them for any other v.</summary>
    public static bool[] Shape(int v, int C, int R)
    {
        (float cx, float cy) = ((C - 1) / 2f, (R - 1) / 2f);
        int bar = R > 4 ? 2 : 1;
        int corner = C > 5 ? 2 : 1;
        int leg = C > 4 ? 2 : 1;
        return [.. Enumerable.Range(0, C * R).Select(i => !IsCut(i % C, i / C))];

        bool IsCut(int c, int r) => v switch
        {
            1 => c >= C / 2 + C % 2 && r < R / 2,
            2 => c >= (C - 1) / 2 && c <= C / 2 && r < R - 2,
            3 => r >= bar && (c == 0 || c == C - 1),
            4 => (c < corner || c >= C - corner) && (r < corner || r >= R - corner),
            5 => C <= 4 ? r == 1 && c is 1 or 2 : MathF.Abs(c - cx) < 1 && MathF.Abs(r - cy) < 1,
            6 => c > C - R + 1 + r,
            7 => c >= leg && c <= C - 1 - leg && MathF.Abs(r - cy) > 0.6f,
            8 => MathF.Abs(c - cx) + MathF.Abs(r - cy) > MathF.Max(cx, cy) + 0.6f,
            9 => (r < bar && c >= C - C / 2) || (c < C / 2 && r >= R - bar),
            _ => false,
        };
    }

    /// <summary>The cells joined to src by facing openings, src included. It knows no jumpers.</summary>
    public static HashSet<int> LitFrom(int[] tiles, int cols, int rows, int src)
    {
        HashSet<int> seen = [src];
        Stack<int> stack = new([src]);
        while (stack.TryPop(out int cell))
        {
            foreach ((int bit, int dx, int dy, int back) in DIRS)
            {
                int next = Beside(cell, dx, dy, cols, rows);
                if ((tiles[cell] & bit) != 0 && next >= 0 && (tiles[next] & back) != 0 && seen.Add(next))
                    stack.Push(next);
            }
        }
        return seen;
    }

    static int[] GrowTree(bool[] mask, int cols, int rows, int start, double? bushy, Seeded rng)
    {
        int[] solved = new int[cols * rows];
        HashSet<int> inTree = [start];
        List<int> active = [start];
        while (active.Count > 0)
        {
            int k = bushy is { } chance && rng.Next() < chance ? (int)(rng.Next() * active.Count) : active.Count - 1;
            int cur = active[k];
            var ways = DIRS.Select(d => (d.bit, d.back, cell: Beside(cur, d.dx, d.dy, cols, rows)))
                .Where(way => way.cell >= 0 && mask[way.cell] && !inTree.Contains(way.cell)).ToList();
            if (ways.Count == 0)
            {
                active.RemoveAt(k);
                continue;
            }
            (int bit, int back, int next) = ways[(int)(rng.Next() * ways.Count)];
            solved[cur] |= bit;
            solved[next] |= back;
            inTree.Add(next);
            active.Add(next);
        }
        return solved;
    }
}
