/*
 * Searches depth-first for sets of paths that join the pairs and fill the n×n grid, up to a limit.
 * Count marks the pins as held and starts Rec, which moves the current pair's head cell by cell,
 * turns to the next pair when the head touches its target, and undoes each step on the way back.
 * At each position Ok prunes what can't be completed. The recursion shares the arrays and the
 * count, and Count doesn't reset them, so one instance serves one Count.
 */
namespace Velmora.MiniGames;

/// <summary>Counts the ways to join pairs of pins so that the paths fill a square grid. It draws one pair after another.</summary>
sealed class FlowSearch(int n, IReadOnlyList<(Cell From, Cell To)> ends, int limit)
{
    readonly bool[] held = new bool[n * n];
    /// <summary>
    /// Cells are numbered y * n + x, so (6, 2) on a grid of 7 is 20. Rec moves a pair's entry along
    /// its path.
    /// </summary>
    readonly int[] heads = [.. ends.Select(pair => pair.From.y * n + pair.From.x)];
    readonly int[] targets = [.. ends.Select(pair => pair.To.y * n + pair.To.x)];
    readonly int[][] neighbours = [.. Enumerable.Range(0, n * n).Select(cell => Nbr(cell, n).ToArray())];

    /// <summary>The empty region of each cell, counted from 1; 0 for a held cell.</summary>
    readonly int[] region = new int[n * n];

    int count;

    public int Count()
    {
        if (heads.Concat(targets).Any(pin => pin < 0 || pin >= held.Length))
            return 0;
        foreach (int pin in heads.Concat(targets))
            held[pin] = true;
        Rec(0);
        return count;
    }

    /// <summary>
    /// The column tests stop a step from wrapping into another row: with n = 7, cell 6 keeps 5 and
    /// 13.
    /// </summary>
    static IEnumerable<int> Nbr(int c, int n) =>
        ((int[])[c % n > 0 ? c - 1 : -1, c % n < n - 1 ? c + 1 : -1, c - n, c + n]).Where(cell => cell >= 0 && cell < n * n);

    void Rec(int pair)
    {
        if (count >= limit || !Ok(pair))
            return;
        if (pair == heads.Length)
        {
            // Ok has just passed with no pair open, so the grid is full: an empty cell would lie
            // in a region that no pair reached.
            count++;
            return;
        }
        int head = heads[pair];
        foreach (int cell in neighbours[head])
        {
            if (cell == targets[pair])
            {
                Rec(pair + 1);
            }
            else if (!held[cell])
            {
                (held[cell], heads[pair]) = (true, cell);
                Rec(pair);
                (held[cell], heads[pair]) = (false, head);
            }
        }
    }

    /// <summary>Whether each open pair can still be joined, and each empty cell still be filled.</summary>
    bool Ok(int firstOpen)
    {
        Array.Clear(region);
        int regions = 0;
        for (int cell = 0; cell < held.Length; cell++)
        {
            if (!held[cell] && WaysOut(cell, firstOpen) < 2)
                return false;
            if (!held[cell] && region[cell] == 0)
                Flood(cell, ++regions);
        }

        Span<bool> reached = stackalloc bool[regions + 1];
        // Label 0 belongs to held cells, which need no pair.
        reached[0] = true;
        for (int pair = firstOpen; pair < heads.Length; pair++)
        {
            bool joinable = false;
            foreach (int first in neighbours[heads[pair]])
            {
                joinable |= first == targets[pair];
                foreach (int last in neighbours[targets[pair]])
                {
                    // An empty region serves a pair when it touches both its head and its target.
                    if (region[first] > 0 && region[first] == region[last])
                        joinable = reached[region[first]] = true;
                }
            }
            if (!joinable)
                return false;
        }
        return !reached.Contains(false);
    }

    /// <summary>A path through an empty cell needs two of these.</summary>
    int WaysOut(int cell, int firstOpen)
    {
        // Ends of pairs before firstOpen don't count, as those paths are finished.
        int ways = 0;
        foreach (int next in neighbours[cell])
            ways += !held[next] || heads.AsSpan(firstOpen).Contains(next) || targets.AsSpan(firstOpen).Contains(next) ? 1 : 0;
        return ways;
    }

    void Flood(int cell, int label)
    {
        region[cell] = label;
        foreach (int next in neighbours[cell])
        {
            if (!held[next] && region[next] == 0)
                Flood(next, label);
        }
    }
}
