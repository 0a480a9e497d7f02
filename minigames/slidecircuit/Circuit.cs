namespace Velmora.MiniGames.SlideCircuit;

/// <summary>
/// The rules, on boards that are arrays of cells, row by row. A cell is -1 for the gap, or a tile: the sum of its arms and its marks.
/// Nothing here changes an array that it is given.
/// </summary>
public static partial class Circuit
{
    /// <summary>Arms to the north, east, south and west.</summary>
    public const int NB = 1, EB = 2, SB = 4, WB = 8;

    /// <summary>A tile that is screwed down, and the one with the fuse.</summary>
    public const int FIX = 16, FUSE = 32;

    /// <summary>By direction, north first and clockwise: its arm, its step in rows and in columns, and the arm that faces back.</summary>
    public static readonly int[] DBIT = [NB, EB, SB, WB], DR = [-1, 0, 1, 0], DC = [0, 1, 0, -1], DOPP = [SB, WB, NB, EB];

    public static readonly int[] STRAIGHTS = [5, 10], CORNERS = [3, 6, 12, 9], TEES = [7, 14, 13, 11];

    /// <summary>Whether a cell holds a tile with this arm or mark.</summary>
    public static bool Has(int cell, int bit) => cell >= 0 && (cell & bit) != 0;

    /// <summary>The cell next to k in direction d; -1 off the grid.</summary>
    public static int Neighbour(int n, int k, int d)
    {
        int row = k / n + DR[d], column = k % n + DC[d];
        return row >= 0 && row < n && column >= 0 && column < n ? row * n + column : -1;
    }

    /// <summary>The arm of cell a that points at its neighbour b.</summary>
    public static int BitToward(int a, int b, int n) => b / n < a / n ? NB : b / n > a / n ? SB : b > a ? EB : WB;

    /// <summary>The cell that a port touches, and the arm that a tile there needs.</summary>
    public static (int r, int c, int bit) PortCell(int n, Port port) => port.Side switch
    {
        'E' => (port.I, n - 1, EB),
        'N' => (0, port.I, NB),
        'W' => (port.I, 0, WB),
        _ => (n - 1, port.I, SB),
    };

    /// <summary><see cref="PortCell"/>, with the cell by its number.</summary>
    public static (int Cell, int Bit) Touched(int n, Port port)
    {
        (int r, int c, int bit) = PortCell(n, port);
        return (r * n + c, bit);
    }

    /// <summary>Spreads current from the battery, as if the blocked cell (-1 for none) were empty.</summary>
    public static (int[] dist, int[] from, bool[] reached, int[] order) Run(Deck b, int[] cells, int blocked)
    {
        int[] dist = [.. cells.Select(_ => -1)], from = [.. dist];
        List<int> order = [];
        (int inlet, int inBit) = Touched(b.N, b.Power);
        if (inlet != blocked && Has(cells[inlet], inBit))
        {
            dist[inlet] = 0;
            order.Add(inlet);
        }
        for (int walked = 0; walked < order.Count; walked++)
        {
            int k = order[walked];
            for (int d = 0; d < 4; d++)
            {
                int next = Neighbour(b.N, k, d);
                if (next < 0 || next == blocked || dist[next] >= 0 || !Has(cells[k], DBIT[d]) || !Has(cells[next], DOPP[d]))
                    continue;
                (dist[next], from[next]) = (dist[k] + 1, k);
                order.Add(next);
            }
        }
        bool[] reached = [.. b.Loads.Select(load => Touched(b.N, load)).Select(at => dist[at.Cell] >= 0 && Has(cells[at.Cell], at.Bit))];
        return (dist, from, reached, [.. order]);
    }

    public static Flow FlowOf(Deck b, int[] cells)
    {
        (int[] dist, int[] from, bool[] reached, int[] order) = Run(b, cells, -1);
        var flow = new Flow(dist, from, order, reached);
        if (!b.Fuse)
            return flow;
        int fuse = Array.FindIndex(cells, cell => Has(cell, FUSE));
        var without = Run(b, cells, fuse);
        return flow with { FuseAt = fuse, Bypass = without.dist, Unfused = without.reached.Contains(true) };
    }

    public static bool Won(Deck b, int[] cells) => FlowOf(b, cells).Win;

    /// <summary>The tiles k that may slide into the gap g, from the one north of it clockwise.</summary>
    public static List<(int k, int g)> Moves(Deck b, int[] cells)
    {
        List<(int k, int g)> moves = new(4);
        int gap = Array.IndexOf(cells, -1);
        for (int d = 0; d < 4 && gap >= 0; d++)
        {
            if (Neighbour(b.N, gap, d) is >= 0 and var k && !Has(cells[k], FIX))
                moves.Add((k, gap));
        }
        return moves;
    }

    /// <summary>The board after the tile at k has slid into the gap; null when it may not.</summary>
    public static int[]? Slide(Deck b, int[] cells, int k)
    {
        foreach ((int tile, int gap) in Moves(b, cells))
        {
            if (tile != k)
                continue;
            int[] after = [.. cells];
            (after[gap], after[k]) = (cells[k], -1);
            return after;
        }
        return null;
    }

    /// <summary>The board after these slides; one that isn't allowed is passed over.</summary>
    public static int[] After(Deck b, int[] cells, int[] slides) => slides.Aggregate(cells, (board, k) => Slide(b, board, k) ?? board);

    public static string KeyOf(int[] cells) => string.Join(',', cells.Select(cell => cell < 0 ? "-1" : $"{cell}"));

    /// <summary>A shortest way to win; null when finding it would take more than cap boards or maxDepth slides.</summary>
    public static SolveResult? Solve(Deck b, int[] cells, int cap, int maxDepth) => new Search(b, cells).Run(cap, maxDepth);

    public static uint Hash(uint lo, uint hi) => unchecked((((hi * 0x27D4EB2D) ^ lo) * 0x9E3779B1) ^ (hi >> 15));
}
