namespace Velmora.MiniGames.PullCord;

/// <summary>The cheapest ways from one column to every column, a row further up at each advance.</summary>
sealed class Sweep(int columns, int first, double cost)
{
    readonly List<short[]> cameFrom = [];
    double[] costs = [.. Enumerable.Range(0, columns).Select(column => column == first ? cost : double.PositiveInfinity)];

    /// <summary>A way that costs this much is none.</summary>
    public double Limit = double.PositiveInfinity;

    /// <summary>
    /// For each column, how far a way may move from it to the left, and to the right. Unset: as far as there are lengths.
    /// </summary>
    public (double Left, double Right)[]? Freedom;

    /// <param name="lengths">What it costs to move so many columns aside.</param>
    /// <param name="fromLeft">Of equal ways the one from the leftmost column stands; else the one from the rightmost.</param>
    /// <returns>False when no way gets through.</returns>
    public bool Advance(double[] lengths, Func<int, bool> open, bool fromLeft)
    {
        double[] next = new double[columns];
        short[] from = new short[columns];
        Array.Fill(next, double.PositiveInfinity);
        bool through = false;
        for (int column = 0; column < columns; column++)
        {
            double best = Limit;
            for (int k = 1 - lengths.Length; k < lengths.Length; k++)
            {
                int before = fromLeft ? column + k : column - k;
                if (before < 0 || before >= columns || costs[before] + lengths[Math.Abs(k)] is var sum && sum >= best)
                    continue;
                if (k == 0 || Freedom == null || Math.Abs(k) <= (before < column ? Freedom[before].Right : Freedom[before].Left))
                    (best, from[column]) = (costs[before] + lengths[Math.Abs(k)], (short)before);
            }
            if (best < Limit && open(column))
                (next[column], through) = (best, true);
        }
        costs = next;
        cameFrom.Add(from);
        return through;
    }

    /// <summary>The cheapest way to one of these columns, as its column in every row, the first included.</summary>
    public (double Cost, int[] Columns)? Best(Func<int, bool> isEnd)
    {
        int end = Enumerable.Range(0, columns).Where(column => isEnd(column) && costs[column] < Limit).OrderBy(column => costs[column])
            .FirstOrDefault(-1);
        if (end < 0)
            return null;
        int[] path = new int[cameFrom.Count + 1];
        path[^1] = end;
        for (int row = cameFrom.Count - 1; row >= 0; row--)
            path[row] = cameFrom[row][path[row + 1]];
        return (costs[end], path);
    }
}
