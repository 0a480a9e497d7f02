namespace Workshop.Tape;

/// <summary>The orders for all boards that aren't made by hand.</summary>
public static class TablePlan
{
    /// <summary>
    /// The ordinary boards of a tier: their numbers, how many are cables, how many of those are torn twice, how many have twins,
    /// and how many of the first have one piece less.
    /// </summary>
    sealed record Run(int Tier, int[] Numbers, int Pieces, int Shorter, int Wires, int TornTwice, int Twins)
    {
        public required (int W, int H)[] PackSizes { get; init; }
        public (int W, int H)[] WireSizes { get; init; } = [];
        public required int[] Posts { get; init; }
        public int[] Doubles { get; init; } = [0];
    }

    /// <summary>Easy boards that bring in a rule or join two, and the one board that has ×2 cells to itself.</summary>
    static readonly BoardOrder[] Special =
    [
        new(3, 1, 6, 6, Pieces: 4, Posts: 2, Doubles: 0) { Note = "2 cọc · lỗ ở góc khác nhau", Theme = PunchedCorners },
        new(4, 1, 6, 6, Pieces: 4, Posts: 3, Doubles: 0) { Note = "3 cọc · miếng nào cọc nào?", Theme = ContestedPosts },
        new(6, 2, 10, 3, Pieces: 5, Posts: 0, Doubles: 0) { Note = "dây · 2 chỗ rách", TwoTears = true },
        new(7, 2, 7, 6, Pieces: 5, Posts: 4, Doubles: 0) { Note = "4 cọc · miếng nào cọc nào?", Theme = ContestedPosts },
        new(9, 3, 6, 7, Pieces: 5, Posts: 1, Doubles: 1) { Note = "cọc + ô ×2" },
        new(10, 3, 8, 3, Pieces: 5, Posts: 0, Doubles: 1) { Note = "dây · ô ×2 quấn 2 lớp" },
        new(11, 4, 7, 4, Pieces: 5, Posts: 0, Doubles: 2) { Note = "dây · 2 ô ×2 · 5 miếng" },
        new(12, 4, 6, 7, Pieces: 5, Posts: 3, Doubles: 2) { Note = "3 cọc + 2 ô ×2" },
        new(13, 4, 10, 3, Pieces: 5, Posts: 0, Doubles: 2) { Note = "dây 2 chỗ rách + ×2", TwoTears = true },
        new(304, 3, 8, 6, Pieces: 6, Posts: 0, Doubles: 2) { Rank = 0.75 },
    ];

    static readonly Run[] Runs =
    [
        new(1, Numbers(164, 213), Pieces: 4, Shorter: 0, Wires: 0, TornTwice: 0, Twins: 12)
        {
            PackSizes = [(6, 7), (6, 6), (7, 6), (8, 5), (7, 6), (6, 7), (8, 5)],
            Posts = [1, 2, 1, 2, 1, 3],
        },
        new(2, [.. Numbers(214, 263), .. Numbers(270, 289)], Pieces: 5, Shorter: 0, Wires: 33, TornTwice: 5, Twins: 22)
        {
            PackSizes = [(6, 7), (7, 6), (6, 8), (8, 6), (9, 5), (6, 7), (7, 6)],
            WireSizes = [(8, 3), (9, 3), (10, 3), (9, 3)],
            Posts = [1, 2, 1, 2, 3],
        },
        new(3, [.. Numbers(14, 63), .. Numbers(290, 309)], Pieces: 6, Shorter: 5, Wires: 16, TornTwice: 3, Twins: 30)
        {
            PackSizes = [(6, 6), (6, 7), (7, 6), (5, 7), (7, 7), (6, 8), (8, 6), .. Repeated(9, (6, 7), (7, 7), (7, 6), (8, 6), (6, 8))],
            WireSizes = [(8, 3), (9, 3), (10, 3), (9, 3)],
            Posts = [1, 2, 2, 3],
            Doubles = [1, 2, 2],
        },
        new(4, [.. Numbers(64, 113), .. Numbers(310, 329)], Pieces: 7, Shorter: 6, Wires: 17, TornTwice: 2, Twins: 42)
        {
            PackSizes = [(6, 7), (7, 7), (6, 7), .. Repeated(10, (7, 7), (8, 6), (7, 8), (8, 7), (7, 7))],
            WireSizes = [(7, 4), .. Repeated(5, (9, 4), (10, 3), (10, 4), (9, 4))],
            Posts = [2, 3, 1, 2, 3],
            Doubles = [2, 3, 2],
        },
        new(5, [.. Numbers(114, 163), .. Numbers(330, 349)], Pieces: 9, Shorter: 7, Wires: 15, TornTwice: 2, Twins: 51)
        {
            PackSizes = [(8, 8), (10, 7), (8, 8), (9, 8), (8, 8)],
            WireSizes = [(10, 4)],
            Posts = [3, 4, 3, 2],
            Doubles = [2, 3, 4],
        },
    ];

    public static List<BoardOrder> Orders() => [.. Special.Select(order => order with { Pinned = true }), .. Runs.SelectMany(OrdersOf)];

    static IEnumerable<BoardOrder> OrdersOf(Run run)
    {
        int[] free = [.. run.Numbers.Except(HandMadeBoards.All.Keys).Except(Special.Select(order => order.Number))];
        var ideas = run.Doubles is [0] ? [Idea.Post, Idea.Nook, Idea.Piece] : Enum.GetValues<Idea>();
        (int wires, int packs) = (0, 0);
        foreach ((int i, int number) in free.Index())
        {
            bool wire = IsAmong(i, run.Wires, free.Length);
            bool twoTears = wire && IsAmong(wires, run.TornTwice, run.Wires);
            (int w, int h) = wire ? InTurn(run.WireSizes, wires++) : InTurn(run.PackSizes, packs++);
            int pieces = i < run.Shorter ? run.Pieces - 1 : run.Pieces;
            // Two tears and the gap between them need the longest cable.
            yield return new BoardOrder(number, run.Tier, twoTears ? 10 : w, h, pieces, InTurn(run.Posts, i), InTurn(run.Doubles, i))
            {
                TwoTears = twoTears,
                Twins = IsAmong(i, run.Twins, free.Length),
                Idea = InTurn(ideas, i + i / ideas.Length),
                Rank = 0.1 + 0.85 * i / free.Length,
            };
        }
    }

    /// <summary>The punched pieces are small corners that differ only in where their hole is.</summary>
    static bool PunchedCorners(Draft draft) => draft.Pieces.All(piece => piece.Hole < 0 || piece.Shape == "V3");

    /// <summary>No post gives its piece away: at least two would go over each.</summary>
    static bool ContestedPosts(Draft draft) => Area.Bits(draft.Posts).Min(new Solver(draft).SortsOver) >= 2;

    /// <summary>True for exactly that many of the places, evenly spread.</summary>
    static bool IsAmong(int place, int many, int places) => (place + 1) * many / places > place * many / places;

    static T InTurn<T>(T[] choices, int turn) => choices[turn % choices.Length];

    static int[] Numbers(int first, int last) => [.. Enumerable.Range(first, last - first + 1)];

    static IEnumerable<(int W, int H)> Repeated(int times, params (int W, int H)[] sizes) =>
        Enumerable.Repeat(sizes, times).SelectMany(all => all);
}
