namespace Velmora.MiniGames.Solder;

// Finding a stroke.
public sealed partial class SolderGame
{
    /// <summary>The ways on from a joint, in line order.</summary>
    public static List<(int i, int to)> Avail(IReadOnlyList<Line> lines, int v) =>
        [.. Enumerable.Range(0, lines.Count).Where(i => lines[i].Leaves(v)).Select(i => (i, lines[i].Other(v)))];

    /// <summary>The first stroke from v that gives every line its remaining passes, or null. The lines are left as they were.</summary>
    public static List<(int i, int from, int to)>? Finish(IReadOnlyList<Line> lines, int v)
    {
        List<(int i, int from, int to)> path = [];
        HashSet<string> failed = [];
        return ParityAllows(lines, v) && Run(v, lines.Sum(line => line.Need - line.done)) ? path : null;

        bool Run(int u, int left)
        {
            if (left == 0)
                return true;
            string key = $"{u}:{string.Concat(lines.Select(line => line.done))}";
            if (failed.Contains(key) || !AllInReach(lines, u))
                return false;
            foreach ((int i, int to) in Avail(lines, u))
            {
                lines[i].done++;
                path.Add((i, u, to));
                bool finished = Run(to, left - 1);
                lines[i].done--;
                if (finished)
                    return true;
                path.RemoveAt(path.Count - 1);
            }
            failed.Add(key);
            return false;
        }
    }

    /// <summary>The joints of the first stroke from the lowest joint that has one; empty when none has.</summary>
    public static List<int> SolutionStart(IReadOnlyList<Line> lines, int n)
    {
        for (int v = 0; v < n; v++)
        {
            if (Finish(lines, v) is { } path)
                return [v, .. path.Select(pass => pass.to)];
        }
        return [];
    }

    /// <summary>A stroke over plain lines, by Hierholzer's algorithm; null when there is none.</summary>
    public static List<int>? EulerPath(int n, IReadOnlyList<(int a, int b)> edges)
    {
        List<(int to, int edge)>[] ways = [.. Enumerable.Range(0, n).Select(_ => new List<(int, int)>())];
        foreach ((int i, (int a, int b)) in edges.Index())
        {
            ways[a].Add((b, i));
            ways[b].Add((a, i));
        }
        int[] odd = [.. Enumerable.Range(0, n).Where(v => ways[v].Count % 2 == 1)];
        if (n == 0 || odd.Length > 2)
            return null;

        bool[] used = new bool[edges.Count];
        Stack<int> stack = new([odd.FirstOrDefault()]);
        List<int> path = [];
        while (stack.TryPeek(out int v))
        {
            int way = ways[v].FindIndex(entry => !used[entry.edge]);
            if (way < 0)
            {
                path.Add(stack.Pop());
                continue;
            }
            used[ways[v][way].edge] = true;
            stack.Push(ways[v][way].to);
        }
        path.Reverse();
        return path.Count == edges.Count + 1 ? path : null;
    }

    // This test and the next only cut off searches that must fail, which would take seconds on a large board.
    static bool ParityAllows(IReadOnlyList<Line> lines, int start)
    {
        HashSet<int> odd = [];
        foreach (var line in lines.Where(line => (line.Need - line.done) % 2 == 1))
        {
            odd.SymmetricExceptWith([line.a]);
            odd.SymmetricExceptWith([line.b]);
        }
        return odd.Count == 0 || (odd.Count == 2 && odd.Contains(start));
    }

    static bool AllInReach(IReadOnlyList<Line> lines, int start)
    {
        List<Line> open = [.. lines.Where(line => line.done < line.Need)];
        Stack<int> reached = new([start]);
        while (reached.TryPop(out int joint))
        {
            for (int i = open.Count - 1; i >= 0; i--)
            {
                if (!open[i].Leaves(joint))
                    continue;
                reached.Push(open[i].Other(joint));
                open.RemoveAt(i);
            }
        }
        return open is [];
    }
}
