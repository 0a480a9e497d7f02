namespace Workshop.Traces;

/// <summary>A traces board without its wires: a grid of at most eight, its obstacles, its jumper and its test pads.</summary>
sealed class Layout
{
    public readonly int N, Jump;
    public readonly int[][] Obstacles;

    /// <summary>The cells that a wire can lie on, the jumper aside; and the test pads among them.</summary>
    public readonly ulong Open, Pads;

    /// <summary>For each cell the cells beside it; and those with the one beyond the jumper.</summary>
    public readonly ulong[] Beside, Links;

    readonly ulong leftEdge, rightEdge, acrossJumper, alongJumper;

    public Layout(int n, int[][] obstacles, int jump, ulong pads)
    {
        (N, Obstacles, Jump, Pads) = (n, obstacles, jump, pads);
        var cells = Enumerable.Range(0, n * n);
        Open = Mask(cells.Except(obstacles.SelectMany(piece => piece).Append(jump)));
        (leftEdge, rightEdge) = (Mask(cells.Where(cell => cell % n == 0)), Mask(cells.Where(cell => cell % n == n - 1)));
        (acrossJumper, alongJumper) = jump < 0 ? (0, 0) : (Mask([jump - 1, jump + 1]), Mask([jump - n, jump + n]));
        Beside = [.. cells.Select(cell => Neighbours(Bit(cell)) & Open)];
        Links = [.. cells.Select(cell => Spread(Bit(cell)) & Open & ~Bit(cell))];
    }

    public static ulong Bit(int cell) => 1UL << cell;

    public static ulong Mask(IEnumerable<int> cells) => cells.Aggregate(0UL, (mask, cell) => mask | Bit(cell));

    public static IEnumerable<int> Cells(ulong mask) => Enumerable.Range(0, 64).Where(cell => (mask & Bit(cell)) != 0);

    /// <summary>All that is one step from these cells, over the jumper too.</summary>
    public ulong Spread(ulong cells) =>
        Neighbours(cells) | ((cells & acrossJumper) != 0 ? acrossJumper : 0) | ((cells & alongJumper) != 0 ? alongJumper : 0);

    public bool Jumps(int from, int to) => (Beside[from] & Bit(to)) == 0;

    /// <summary>The layout less one obstacle or one pad, for each of them.</summary>
    public IEnumerable<Layout> WithoutOnePart() =>
    [
        .. Cells(Pads).Select(pad => new Layout(N, Obstacles, Jump, Pads & ~Bit(pad))),
        .. Obstacles.Select(piece => new Layout(N, [.. Obstacles.Except([piece])], Jump, Pads)),
    ];

    ulong Neighbours(ulong cells) => ((cells & ~leftEdge) >> 1) | ((cells & ~rightEdge) << 1) | (cells >> N) | (cells << N);
}
