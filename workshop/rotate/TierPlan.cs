namespace Workshop.Rotate;

/// <summary>What the made boards of one tier have, where they stand in the table, and on which grids, from small to large.</summary>
sealed record TierPlan(
    int Pt, int Sources, int Jumpers, (int Least, int Most) Lamps, (int Least, int Most) Screws,
    (int First, int Last)[] Runs, (int Cols, int Rows, int Boards)[] Grids)
{
    public static readonly TierPlan[] All =
    [
        new(1, Sources: 1, Jumpers: 0, Lamps: (3, 5), Screws: (0, 0), [(160, 209)], [(4, 4, 14), (5, 4, 17), (4, 5, 19)]),
        new(2, Sources: 1, Jumpers: 0, Lamps: (4, 6), Screws: (0, 0), [(5, 5)], [(5, 4, 1)]),
        new(2, Sources: 1, Jumpers: 0, Lamps: (4, 6), Screws: (1, 2), [(210, 280)], [(5, 4, 24), (4, 5, 16), (5, 5, 31)]),
        new(3, Sources: 2, Jumpers: 0, Lamps: (5, 6), Screws: (0, 1), [(7, 7)], [(5, 4, 1)]),
        new(3, Sources: 2, Jumpers: 0, Lamps: (5, 8), Screws: (0, 1), [(10, 59), (281, 300)], [(5, 5, 10), (6, 5, 32), (5, 6, 28)]),
        new(4, Sources: 2, Jumpers: 1, Lamps: (7, 10), Screws: (1, 2), [(60, 109), (301, 320)], [(5, 7, 13), (6, 6, 31), (6, 7, 26)]),
        new(5, Sources: 2, Jumpers: 2, Lamps: (10, 13), Screws: (2, 3), [(111, 159), (321, 340)], [(6, 7, 20), (6, 8, 49)]),
    ];

    /// <summary>Each board's number, how far through its run it stands (0 to 1), and its grid. Grids of one area take turns.</summary>
    public IEnumerable<(int Number, double Rank, int Cols, int Rows)> Orders()
    {
        var places = Runs.SelectMany(run => Spread(run.Last - run.First + 1).Select((rank, i) => (Number: run.First + i, Rank: rank)));
        var grids = Grids.SelectMany(grid => Spread(grid.Boards).Select(rank => (grid.Cols, grid.Rows, Rank: rank)));
        return places.OrderBy(place => place.Rank)
            .Zip(grids.OrderBy(grid => grid.Cols * grid.Rows).ThenBy(grid => grid.Rank))
            .Select(pair => (pair.First.Number, pair.First.Rank, pair.Second.Cols, pair.Second.Rows))
            .OrderBy(order => order.Number);

        static IEnumerable<double> Spread(int count) => Enumerable.Range(0, count).Select(i => (i + 0.5) / count);
    }
}
