namespace Workshop.Solder;

/// <summary>Board numbers that follow each other, with their stored tier and what such a board holds.</summary>
sealed record Run(int First, int Last, int Tier, Run.Span Joints, Run.Span Lines, Run.Span Diodes, Run.Span Doubles)
{
    public readonly record struct Span(int Least, int Most)
    {
        public bool Holds(int n) => n >= Least && n <= Most;

        public int Any(Random random) => random.Next(Least, Most + 1);
    }

    /// <summary>Those that few drawings can serve choose first.</summary>
    public static readonly Run[] All =
    [
        Extreme(137, 186), Extreme(347, 366), new(32, 36, 2, new(5, 10), new(14, 14), default, default),
        Plain(16, 20), Plain(187, 236), WithDiodes(21, 24), WithDiodes(237, 306),
        WithBoth(29, 31), WithBoth(87, 136), WithBoth(327, 346), WithDoubles(25, 28), WithDoubles(37, 86), WithDoubles(307, 326),
    ];

    /// <summary>The same for all runs that hold the same kind of board.</summary>
    public Run Sort => this with { First = 0, Last = 0 };

    public IEnumerable<int> OpenNumbers => Enumerable.Range(First, Last - First + 1).Except(HandMadeBoards.All.Keys);

    static Run Plain(int first, int last) => new(first, last, 1, new(6, 9), new(8, 12), default, default);

    static Run WithDiodes(int first, int last) => new(first, last, 2, new(5, 10), new(9, 15), new(1, 2), default);

    static Run WithDoubles(int first, int last) => new(first, last, 3, new(5, 12), new(9, 18), default, new(2, 3));

    static Run WithBoth(int first, int last) => new(first, last, 4, new(5, 13), new(9, 22), new(2, 3), new(2, 3));

    static Run Extreme(int first, int last) => new(first, last, 5, new(12, 16), new(19, 27), new(3, 5), new(3, 4));
}
