/*
 * Finds a shortest series of slides that wins a board. The constructor gives each distinct tile a
 * four-bit code and works out neighbours and ports. Run then expands boards in the order in which
 * records received them, and tests each new one for a win. The table tells which boards are
 * already recorded, and parent indices let MovesTo read the way back. An instance serves one Run,
 * since records and table are not cleared.
 */
using static Velmora.MiniGames.SlideCircuit.Circuit;

namespace Velmora.MiniGames.SlideCircuit;

/// <summary>
/// One breadth-first search over boards packed four bits a cell. The stored solutions are those that it finds first, so the order in
/// which it tries slides must stay.
/// </summary>
sealed class Search
{
    /// <param name="Gap">Also the move that made this board from its parent.</param>
    readonly record struct Record(ulong Packed, int Parent, byte Gap, short Depth);

    readonly int[] cells, types, nbr;
    readonly (int Cell, int Bit) inlet;
    readonly (int Cell, int Bit)[] outlets;
    readonly int fuseCode;
    /// <summary>
    /// Parent and table refer to records by index, so records may only be appended.
    /// </summary>
    readonly List<Record> records = new(4096);

    /// <summary>Open addressing: a record's index + 1, or 0.</summary>
    int[] table = new int[8192];

    public Search(Deck b, int[] start)
    {
        cells = start;
        // The gap comes first and gets code 0. Cells 6,5,10,10,-1,10,9,12,10 give the types
        // -1,6,5,10,9,12, so tile 10 has code 3.
        types = [.. start.Prepend(-1).Distinct()];
        if (types.Length > 16 || start.Length > 16)
            throw new InvalidOperationException("board too big for the packed solver");
        nbr = [.. Enumerable.Range(0, 4 * start.Length).Select(i => Neighbour(b.N, i / 4, i % 4))];
        inlet = Touched(b.N, b.Power);
        outlets = [.. b.Loads.Select(load => Touched(b.N, load))];
        fuseCode = b.Fuse ? Array.FindIndex(types, type => Has(type, FUSE)) : -1;
    }

    public SolveResult? Run(int cap, int maxDepth)
    {
        ulong start = 0;
        for (int k = 0; k < cells.Length; k++)
            start |= (ulong)Array.IndexOf(types, cells[k]) << (4 * k);
        if (IsWin(start))
            return new(0, [], 1);

        Add(new(start, -1, (byte)Array.LastIndexOf(cells, -1), 0));
        for (int par = 0; par < records.Count; par++)
        {
            (ulong board, _, byte gap, short depth) = records[par];
            // Depths never fall along records, so all shallower boards have been expanded by now.
            if (depth >= maxDepth)
                return null;
            foreach (int t in nbr.AsSpan(4 * gap, 4))
            {
                // The start board can answer this for later boards too, because a screwed tile
                // never leaves its cell.
                if (t < 0 || Has(cells[t], FIX))
                    continue;
                // Clearing the four bits of t makes it the gap; those of the old gap are already
                // 0, so OR is enough.
                ulong child = (board & ~(15UL << (4 * t))) | ((ulong)CodeAt(board, t) << (4 * gap));
                if (Find(child) >= 0)
                    continue;
                Add(new(child, par, (byte)t, (short)(depth + 1)));
                if (IsWin(child))
                    return new(depth + 1, MovesTo(records[^1]), records.Count);
                if (records.Count > cap)
                    return null;
            }
        }
        // Every board within reach is recorded and none wins, which differs from the null for a
        // limit.
        return new(-1, null, records.Count);
    }

    static int CodeAt(ulong board, int k) => (int)(board >> (4 * k)) & 15;

    int MaskAt(ulong board, int k) => types[CodeAt(board, k)];

    int[] MovesTo(Record end)
    {
        int[] moves = new int[end.Depth];
        // Parents lead from the win back to the start, so the depth places each move from the end.
        for (var at = end; at.Parent >= 0; at = records[at.Parent])
            moves[at.Depth - 1] = at.Gap;
        return moves;
    }

    /// <summary>The board's record, or the complement of the slot where it would go.</summary>
    int Find(ulong board)
    {
        int mask = table.Length - 1, slot = (int)(Hash((uint)board, (uint)(board >> 32)) & mask);
        for (; table[slot] != 0; slot = (slot + 1) & mask)
        {
            if (records[table[slot] - 1].Packed == board)
                return table[slot] - 1;
        }
        // The complement is negative even for slot 0, so it can't be mistaken for a record's
        // index.
        return ~slot;
    }

    /// <summary>
    /// The board must not be recorded yet, or Find would return an index instead of a free slot.
    /// </summary>
    void Add(Record record)
    {
        // Keeping at least half the slots empty ensures that probing in Find ends.
        if (2 * records.Count >= table.Length)
            Rehash();
        table[~Find(record.Packed)] = records.Count + 1;
        records.Add(record);
    }

    void Rehash()
    {
        // The length stays a power of two, as the mask in Find requires.
        table = new int[2 * table.Length];
        for (int i = 0; i < records.Count; i++)
            table[~Find(records[i].Packed)] = i + 1;
    }

    bool IsWin(ulong board)
    {
        if (!Has(MaskAt(board, inlet.Cell), inlet.Bit))
            return false;
        int loads = 0;
        foreach ((int cell, int bit) in outlets)
        {
            if (!Has(MaskAt(board, cell), bit))
                return false;
            loads |= 1 << cell;
        }
        // All loads must have power, and none may keep it once the fuse is blocked.
        return (Reach(board, -1) & loads) == loads && (fuseCode < 0 || (Reach(board, fuseCode) & loads) == 0);
    }

    /// <summary>The powered cells, a bit each, when tiles of the blocked code carry nothing. The inlet's tile faces the battery.</summary>
    int Reach(ulong board, int blockedCode)
    {
        int powered = CodeAt(board, inlet.Cell) == blockedCode ? 0 : 1 << inlet.Cell;
        for (int waiting = powered; waiting != 0;)
        {
            int k = BitOperations.TrailingZeroCount(waiting), tile = MaskAt(board, k);
            waiting &= waiting - 1;
            for (int d = 0; d < 4; d++)
            {
                int next = nbr[4 * k + d];
                if (next < 0 || !Has(tile, DBIT[d]) || (powered & (1 << next)) != 0)
                    continue;
                if (CodeAt(board, next) == blockedCode || !Has(MaskAt(board, next), DOPP[d]))
                    continue;
                powered |= 1 << next;
                waiting |= 1 << next;
            }
        }
        return powered;
    }
}
