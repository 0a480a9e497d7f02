namespace Workshop.Traces;

/// <summary>
/// Covers a layout with wires: it starts with many short ones, and lets their ends wander, each taking over what it runs into, until few
/// are left. No wire ever runs beside itself, unless it does so to fetch a pad.
/// </summary>
sealed class Weaver
{
    readonly Layout layout;
    readonly int wanted;
    readonly Random random;
    readonly List<List<int>> wires = [];

    public Weaver(Layout layout, int wanted, Random random)
    {
        (this.layout, this.wanted, this.random) = (layout, wanted, random);
        if (layout.Jump is >= 0 and var jump)
            wires.AddRange([jump - 1, jump + 1], [jump - layout.N, jump + layout.N]);
        foreach (int cell in Layout.Cells(layout.Open))
        {
            if ((Free & Layout.Bit(cell)) != 0 && (Free & layout.Beside[cell]) is not 0 and var beside)
                wires.Add([cell, Any(beside)]);
        }
    }

    ulong Free => layout.Open & ~Layout.Mask(wires.SelectMany(wire => wire));

    /// <summary>Covers with the wanted number of wires, with every pad inside one, that leave no more than so many cells free.</summary>
    public IEnumerable<List<int>[]> Covers(int tries, int mostFree)
    {
        for (int attempt = 0; attempt < tries; attempt++)
        {
            for (int move = 0; move < 60; move++)
                Wander();
            ulong inner = Layout.Mask(wires.SelectMany(wire => wire[1..^1]));
            if (wires.Count == wanted && BitOperations.PopCount(Free) <= mostFree && (layout.Pads & ~inner) == 0)
                yield return [.. wires.Select(wire => wire.ToList())];
        }
    }

    int Any(ulong cells)
    {
        for (int skipped = random.Next(BitOperations.PopCount(cells)); skipped > 0; skipped--)
            cells &= cells - 1;
        return BitOperations.TrailingZeroCount(cells);
    }

    void Wander()
    {
        var wire = wires[random.Next(wires.Count)];
        if (random.Next(2) == 0)
            wire.Reverse();
        if (layout.Beside[wire[^1]] == 0)
            return;
        int cell = Any(layout.Beside[wire[^1]]);
        var other = wires.Find(each => each.Contains(cell));
        if (other == null && IsTight([.. wire, cell]))
            wire.Add(cell);
        else if (other == wire && wire.Count > 2 && !layout.Jumps(wire[^1], wire[^2]) && random.Next(40) == 0)
            wire.RemoveAt(wire.Count - 1);
        else if (other != null && other != wire)
            TakeOver(wire, other, cell);
    }

    void TakeOver(List<int> wire, List<int> other, int cell)
    {
        if (random.Next(2) == 0)
            other.Reverse();
        int left = other.IndexOf(cell);
        if ((left < 2 && wires.Count <= wanted) || (left > 0 && layout.Jumps(other[left - 1], cell))
            || !IsTight([.. wire, .. other[left..]]))
            return;
        wire.AddRange(other[left..]);
        other.RemoveRange(left, other.Count - left);
        if (left < 2)
            wires.Remove(other);
    }

    bool IsTight(List<int> wire)
    {
        (ulong shortcuts, int jumps) = (0, 0);
        for (int k = 1; k < wire.Count; k++)
        {
            jumps += layout.Jumps(wire[k - 1], wire[k]) ? 1 : 0;
            if (jumps > 1 || (shortcuts & Layout.Bit(wire[k])) != 0)
                return false;
            shortcuts = (layout.Pads & Layout.Bit(wire[k])) != 0 ? 0 : shortcuts | layout.Beside[wire[k - 1]];
        }
        return true;
    }
}
