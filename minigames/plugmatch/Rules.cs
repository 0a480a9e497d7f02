namespace Velmora.MiniGames.PlugMatch;

/// <summary>When a plug may move and when it is right, and the solver. An arrangement, <c>at</c>, gives each plug's cell.</summary>
public static partial class Rules
{
    const int KeyBits = 5;

    /// <summary>Corners count.</summary>
    public static bool Adj(int cols, int s, int t) => s != t && Math.Abs(s % cols - t % cols) < 2 && Math.Abs(s / cols - t / cols) < 2;

    public static bool Adj(Deck b, int s, int t) => Adj(b.Cols, s, t);

    public static bool IsSocket(Deck b, int s) => s >= 0 && s < b.Cells.Length && b.Cells[s] != Deck.NoSocket;

    /// <summary>Why plug i can't go there: "none", "same", "full" or "cord". Empty when it can.</summary>
    public static string MoveError(Deck b, int[] at, int i, int to)
    {
        if (!IsSocket(b, to))
            return "none";
        if (at.Contains(to))
            return at[i] == to ? "same" : "full";
        return (Reach(b, at, i) >> to & 1) == 0 ? "cord" : "";
    }

    public static int[] Apply(int[] at, int i, int to) => [.. at[..i], to, .. at[(i + 1)..]];

    public static bool IsRight(Deck b, int[] at, int i) => b.Cells[at[i]] == b.Colors[i];

    public static int RightCount(Deck b, int[] at)
    {
        int count = 0;
        for (int i = 0; i < at.Length; i++)
            count += IsRight(b, at, i) ? 1 : 0;
        return count;
    }

    public static bool Solved(Deck b, int[] at) => RightCount(b, at) == at.Length;

    /// <summary>An arrangement as one number, plug 0 in the lowest bits.</summary>
    public static long Key(int[] at) => at.Select((cell, i) => (long)cell << KeyBits * i).Sum();

    public static int[] Unkey(long k, int n) => Unkey(k, new int[n]);

    /// <summary>By plug, then by cell. This order decides between equal solutions, and so which deck a seed gives.</summary>
    public static List<(int Plug, int Cell)> Moves(Deck b, int[] at) => Moves(b, at, []);

    /// <summary>Every solved arrangement in which the cords reach.</summary>
    public static List<int[]> Goals(Deck b)
    {
        IEnumerable<int[]> begun = [[]];
        foreach ((int i, int colour) in b.Colors.Index())
        {
            begun =
                from at in begun
                from s in Enumerable.Range(0, b.Cells.Length)
                where b.Cells[s] == colour && !at.Contains(s) && b.Partners[i].All(p => p > i || Adj(b, s, at[p]))
                select (int[])[.. at, s];
        }
        return [.. begun];
    }

    /// <summary>The moves that each solvable arrangement needs, nearest first. Null when there are more of them than cap.</summary>
    public static (Dictionary<long, int> Dist, List<long> Order)? Distances(Deck b, int cap)
    {
        var order = Goals(b).ConvertAll(Key);
        var dist = order.ToDictionary(key => key, _ => 0);
        int[] at = new int[b.Plugs];
        List<(int, int)> moves = [];
        for (int head = 0; head < order.Count && order.Count <= cap; head++)
        {
            long key = order[head];
            int further = dist[key] + 1;
            foreach ((int i, int to) in Moves(b, Unkey(key, at), moves))
            {
                if (dist.TryAdd(Moved(key, i, to), further))
                    order.Add(Moved(key, i, to));
            }
        }
        return order.Count > cap ? null : (dist, order);
    }

    /// <summary>A shortest solution. Null when there is none among the nearest cap arrangements.</summary>
    public static List<(int From, int To)>? Solve(Deck b, int[] start, int cap)
    {
        if (Solved(b, start))
            return [];
        List<(long Key, int Before, byte From, byte To)> queue = [(Key(start), -1, 0, 0)];
        HashSet<long> seen = [Key(start)];
        int[] at = new int[b.Plugs];
        List<(int, int)> moves = [];
        for (int head = 0; head < queue.Count && queue.Count <= cap; head++)
        {
            long key = queue[head].Key;
            int wrong = b.Plugs - RightCount(b, Unkey(key, at));
            foreach ((int i, int to) in Moves(b, at, moves))
            {
                if (!seen.Add(Moved(key, i, to)))
                    continue;
                queue.Add((Moved(key, i, to), head, (byte)at[i], (byte)to));
                if (wrong > 1 || IsRight(b, at, i) || b.Cells[to] != b.Colors[i])
                    continue;
                List<(int, int)> way = [];
                for (var step = queue[^1]; step.Before >= 0; step = queue[step.Before])
                    way.Insert(0, (step.From, step.To));
                return way;
            }
        }
        return null;
    }

    static long Moved(long key, int i, int to) => key & ~(31L << KeyBits * i) | (long)to << KeyBits * i;

    static int[] Unkey(long k, int[] into)
    {
        for (int i = 0; i < into.Length; i++)
            into[i] = (int)(k >> KeyBits * i & 31);
        return into;
    }

    /// <summary>The sockets that a plug's cords let it reach, as bits.</summary>
    static int Reach(Deck b, int[] at, int i)
    {
        int bits = b.SocketBits;
        foreach (int partner in b.Partners[i])
            bits &= b.NearBits[at[partner]];
        return bits;
    }

    static List<(int Plug, int Cell)> Moves(Deck b, int[] at, List<(int, int)> into)
    {
        into.Clear();
        int taken = 0;
        foreach (int cell in at)
            taken |= 1 << cell;
        for (int i = 0; i < at.Length; i++)
        {
            for (int left = Reach(b, at, i) & ~taken; left != 0; left &= left - 1)
                into.Add((i, BitOperations.TrailingZeroCount(left)));
        }
        return into;
    }
}
