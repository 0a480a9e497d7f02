namespace Workshop.Traces;

/// <summary>
/// Finds whether a traces board has another solution than the one it was drawn with. Sets of cells are bit masks; the jumper is no
/// cell here, but two links between the cells on either side of it.
/// </summary>
sealed class Solver
{
    /// <summary>A search that takes longer gives up, and the board counts as having another solution.</summary>
    const int MostSteps = 60_000;

    /// <summary>One of a wire's two growing ends, and the cells that it could have reached by a shorter way.</summary>
    record struct End(int Head, ulong Shortcuts);

    readonly Layout layout;
    readonly List<int>[] paths;
    readonly End[] ends;
    readonly ulong[] drawn, ownPads;
    readonly bool[] joined, jumped;
    ulong free;
    bool other;

    public Solver(Layout layout, List<int>[] paths)
    {
        (this.layout, this.paths) = (layout, paths);
        ends = [.. paths.SelectMany(path => new[] { new End(path[0], 0), new End(path[^1], 0) })];
        drawn = [.. paths.Select(path => Layout.Bit(path[0]) | Layout.Bit(path[^1]))];
        ownPads = [.. paths.Select(path => Layout.Mask(path) & layout.Pads)];
        (joined, jumped) = (new bool[paths.Length], new bool[paths.Length]);
        free = layout.Open & ~Layout.Mask(ends.Select(end => end.Head));
    }

    public int Steps { get; private set; }

    /// <summary>
    /// Every solution can be cut short into one whose wires never run beside themselves for nothing. So there is another either among
    /// those, which are few, or where one wire alone finds a longer way through the cells that nobody uses.
    /// </summary>
    public bool IsOnlySolution()
    {
        ulong unused = layout.Open & ~Layout.Mask(paths.SelectMany(path => path));
        if (paths.Any(path => Ways(path[0], path, (unused | Layout.Mask(path)) & ~Layout.Bit(path[0])) > 1))
            return false;
        Search();
        return !other;
    }

    int Ways(int cell, List<int> path, ulong open)
    {
        if (cell == path[^1])
            return (open & layout.Pads) == 0 ? 1 : 0;
        int ways = 0;
        for (ulong next = layout.Links[cell] & open; next != 0 && ways < 2; next &= next - 1)
            ways += Ways(BitOperations.TrailingZeroCount(next), path, open & ~Layout.Bit(BitOperations.TrailingZeroCount(next)));
        return ways;
    }

    ulong RoomOf(int wire) => free & (~layout.Pads | ownPads[wire]);

    ulong MovesOf(int end)
    {
        (int head, int wire) = (ends[end].Head, end / 2);
        ulong meeting = (ownPads[wire] & free) == 0 ? Layout.Bit(ends[end ^ 1].Head) : 0;
        return (jumped[wire] ? layout.Beside[head] : layout.Links[head]) & (RoomOf(wire) | meeting) & ~ends[end].Shortcuts;
    }

    void Search()
    {
        other |= ++Steps > MostSteps;
        (int best, int fewest) = (-1, int.MaxValue);
        for (int end = 0; end < ends.Length && !other; end++)
        {
            if (joined[end / 2])
                continue;
            if (end % 2 == 0 && !CanJoin(end / 2))
                return;
            if (BitOperations.PopCount(MovesOf(end)) is var moves && moves < fewest)
                (best, fewest) = (end, moves);
        }
        if (best < 0)
        {
            other = other || paths.Where((path, wire) => Layout.Mask(path) != drawn[wire]).Any();
            return;
        }
        for (ulong moves = MovesOf(best); moves != 0 && !other; moves &= moves - 1)
            Try(best, BitOperations.TrailingZeroCount(moves));
    }

    void Try(int end, int cell)
    {
        int wire = end / 2;
        var kept = (ends[end], free, drawn[wire], jumped[wire]);
        int head = ends[end].Head;
        joined[wire] = cell == ends[end ^ 1].Head;
        jumped[wire] |= (layout.Beside[head] & Layout.Bit(cell)) == 0;
        ends[end] = new(cell, layout.Beside[head] | ends[end].Shortcuts);
        // Beside the cells before a pad is no shortcut for what comes after it.
        if ((layout.Pads & Layout.Bit(cell)) != 0)
            ends[end].Shortcuts = 0;
        (free, drawn[wire]) = (free & ~Layout.Bit(cell), drawn[wire] | Layout.Bit(cell));
        Search();
        (ends[end], free, drawn[wire], jumped[wire]) = kept;
        joined[wire] = false;
    }

    bool CanJoin(int wire)
    {
        ulong wanted = Layout.Bit(ends[2 * wire + 1].Head) | (ownPads[wire] & free), room = RoomOf(wire) | wanted;
        ulong reached = Layout.Bit(ends[2 * wire].Head);
        for (ulong was = 0; was != reached && (reached & wanted) != wanted;)
            (was, reached) = (reached, reached | (layout.Spread(reached) & room));
        return (reached & wanted) == wanted;
    }
}
