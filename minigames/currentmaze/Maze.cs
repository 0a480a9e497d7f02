namespace Velmora.MiniGames.CurrentMaze;

/// <summary>How the spark slides, and its shortest way to the CPU. Directions: 0 right, 1 down, 2 left, 3 up; d ^ 2 reverses.</summary>
public static partial class Maze
{
    /// <summary>One swipe. Its path includes the cell that it starts from; Lit: the spark is charged afterwards.</summary>
    public sealed record SlideRun(List<int> Path, bool Lit, bool Win)
    {
        public int End => Path[^1];

        public bool Bends => Path.Zip(Path.Skip(1), (a, b) => b - a).Distinct().Skip(1).Any();
    }

    public sealed record Route(int[] Dirs, int Moves, int Cells);

    /// <summary>A swipe costs more than any number of cells.</summary>
    const int SwipeCost = 1000;

    public static readonly int[] DX = [1, 0, -1, 0], DY = [0, 1, 0, -1];

    public static int Ones(int m) => BitOperations.PopCount((uint)m & 15);

    public static int Nb(Level b, int v, int d) => v + DX[d] + b.C * DY[d];

    public static bool IsOpen(Level b, int v, int d) => (b.O[v] >> d & 1) != 0;

    public static bool InCpu(Level b, int x, int y) => x >= b.CpuX && x < b.CpuX + 2 && y >= b.CpuY && y < b.CpuY + 2;

    public static int DirOf(Level b, int from, int to) => to == from + 1 ? 0 : to == from + b.C ? 1 : to == from - 1 ? 2 : 3;

    /// <summary>The side of the exit that faces the CPU.</summary>
    public static int CpuSide(Level b) => SideToCpu(b, b.Exit);

    /// <summary>Round every bend, up to a junction, a dead end or the exit. Null when that side is shut.</summary>
    public static SlideRun? Slide(Level b, int v, int d, bool charged)
    {
        if (!IsOpen(b, v, d))
            return null;
        List<int> path = [v];
        bool lit = charged || b.Cap < 0;
        // A ring without a junction would never stop it.
        for (int step = 0; step < 4 * b.O.Length; step++)
        {
            v = Nb(b, v, d);
            path.Add(v);
            lit |= v == b.Cap;
            int rest = b.O[v] & ~(1 << (d ^ 2));
            if (v == b.Exit || Ones(rest) != 1)
                break;
            d = BitOperations.TrailingZeroCount(rest);
        }
        return new(path, lit, lit && v == b.Exit);
    }

    /// <summary>
    /// The fewest swipes, and of those the fewest cells, from a cell (below 0: the start). The generator depends on which of two equal
    /// routes is found, and so on the very order of the open list.
    /// </summary>
    public static Route? Solve(Level b, int from, bool charged)
    {
        // A state is twice its cell, plus 1 when charged.
        int first = 2 * (from < 0 ? b.Start : from) + (charged || b.Cap < 0 ? 1 : 0);
        int[] dist = new int[2 * b.O.Length];
        var came = new (int State, int Dir)[dist.Length];
        bool[] done = new bool[dist.Length];
        Array.Fill(dist, int.MaxValue);
        dist[first] = 0;
        List<int> open = [first];
        (int Cost, int State, int Dir) best = (int.MaxValue, -1, -1);
        while (open.Count > 0)
        {
            int state = TakeCheapest(open, dist);
            if (done[state])
                continue;
            done[state] = true;
            if (dist[state] >= best.Cost)
                break;
            for (int d = 0; d < 4; d++)
            {
                if (Slide(b, state / 2, d, state % 2 == 1) is not { } run)
                    continue;
                int cost = dist[state] + SwipeCost + run.Path.Count - 1;
                int next = 2 * run.End + (run.Lit ? 1 : 0);
                if (run.Win && cost < best.Cost)
                    best = (cost, state, d);
                if (run.Win || cost >= dist[next])
                    continue;
                (dist[next], came[next]) = (cost, (state, d));
                open.Add(next);
            }
        }
        if (best.State < 0)
            return null;

        List<int> dirs = [best.Dir];
        for (int state = best.State; state != first; state = came[state].State)
            dirs.Insert(0, came[state].Dir);
        return new([.. dirs], best.Cost / SwipeCost, best.Cost % SwipeCost);
    }

    public static int NextMove(Level b, int v, bool charged) => Solve(b, v, charged)?.Dirs[0] ?? -1;

    /// <summary>Whether these swipes win with the last of them, and not before.</summary>
    public static bool Replay(Level b, int[] dirs) =>
        dirs.Length > 0 && Slides(b, b.Start, false, dirs).ToList().FindIndex(run => run.Win) == dirs.Length - 1;

    /// <summary>These swipes one after the other, up to the first that is refused.</summary>
    public static IEnumerable<SlideRun> Slides(Level b, int v, bool charged, int[] dirs)
    {
        foreach (int d in dirs)
        {
            if (Slide(b, v, d, charged) is not { } run)
                yield break;
            yield return run;
            (v, charged) = (run.End, run.Lit);
        }
    }

    static int SideToCpu(Level b, int v)
    {
        for (int d = 0; d < 4; d++)
        {
            if (InCpu(b, v % b.C + DX[d], v / b.C + DY[d]))
                return d;
        }
        return -1;
    }

    static int TakeCheapest(List<int> open, int[] dist)
    {
        int cheapest = 0;
        for (int i = 1; i < open.Count; i++)
        {
            if (dist[open[i]] < dist[open[cheapest]])
                cheapest = i;
        }
        int state = open[cheapest];
        open[cheapest] = open[^1];
        open.RemoveAt(open.Count - 1);
        return state;
    }
}
