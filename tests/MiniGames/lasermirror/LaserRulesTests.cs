/*
 * Checks the laser puzzle's rules without playing it: how a beam is traced and coloured, what the
 * solver counts, and whether the generator gives back the stored boards. Small levels are written
 * out by hand for the tracer. The table tests solve or regenerate stored boards and compare the
 * results with the figures and text kept for them. A change to the order of search or of
 * generation therefore shows up here even where the boards still play well.
 */
using Velmora.MiniGames.LaserMirror;
using static Velmora.MiniGames.LaserMirror.LaserMirrorGame;
using static Velmora.MiniGames.TieredGame;

namespace MiniGameTests.LaserMirror;

public class LaserRulesTests
{
    /// <summary>
    /// A segment holds its two ends in cells, the number of pieces the beam has met before it, and
    /// 1 if it ends at a piece. A prism gives two segments with the same number. In the last case
    /// three mirrors lead the beam back to the laser, where it stops at y = 1, the lower side of
    /// that cell. A level without lenses is won at once, and a red chip in the beam prevents a win.
    /// </summary>
    [Theory]
    [InlineData("S.. ... ...", "", "0.5,0.5,3,0.5,0,0", true)]
    [InlineData("SL# ... ..L", "", "0.5,0.5,2,0.5,0,0", false)]
    [InlineData("SLX ... ...", "", "0.5,0.5,2,0.5,0,0", false)]
    [InlineData("S.. ... .L.", "1,0,m,0", "0.5,0.5,1.5,0.5,0,1 1.5,0.5,1.5,0,1,0", false)]
    [InlineData("S.. ... .L.", "1,0,m,1", "0.5,0.5,1.5,0.5,0,1 1.5,0.5,1.5,3,1,0", true)]
    [InlineData("S.L ... .L.", "1,0,s,1", "0.5,0.5,1.5,0.5,0,1 1.5,0.5,3,0.5,1,0 1.5,0.5,1.5,3,1,0", true)]
    [InlineData("S.. ... ...", "1,0,m,1 1,1,m,0 0,1,m,1",
        "0.5,0.5,1.5,0.5,0,1 1.5,0.5,1.5,1.5,1,1 1.5,1.5,0.5,1.5,2,1 0.5,1.5,0.5,1,3,0", true)]
    public void TheBeamBendsSplitsAndStops(string rows, string layout, string segs, bool wins)
    {
        var level = new Level(0, 0, 3, 3, 0, 0, 0, rows.Replace(" ", ""), [], 0, 0, layout, null);
        var beam = Laser.Trace(level, Laser.PiecesOf(level, level.Solution));
        Assert.Equal((segs, wins), (string.Join(' ', beam.Segs), beam.Win));
    }

    [Fact]
    public void ABeamThatMeetsItsOwnPathEndsThereAndIsDrawnInItsLensesColours()
    {
        var level = new Level(0, 0, 4, 2, 0, 0, 0, "S.L.....", [], 0, 0, "1,0,s,0 3,0,m,1 3,1,m,0 1,1,m,1", null);
        var pieces = Laser.PiecesOf(level, level.Solution);
        var beam = Laser.Trace(level, pieces);
        // The beam goes through the prism, round three mirrors and back into the prism from below.
        // That is 5 pieces, hence the 5, and the part sent right again ends at 2.5, on the path
        // already taken.
        Assert.Contains(new Seg(1.5, 0.5, 2.5, 0.5, 5, 0), beam.Segs);

        // The colours are listed by cell. The lens on cell 2 has colour 2, so the beam starts in
        // colour 1 and goes on from the lens in 2.
        var lights = new Lights(beam, level, pieces, [1, 1, 2, 1, 1, 1, 1, 1]);
        string drawn = string.Join(' ', lights.segs.Select(seg => $"{seg.Col}{seg.End}"));
        Assert.Equal("1Piece 1Lens 2Piece 2Piece 2Piece 2Piece 2Edge 2Loop 1Edge", drawn);
        // The prism on cell 1 is met by the beam in both colours, before and after the lens.
        Assert.Equal([1, 2], lights.pieceCols[1]);
    }

    [Fact]
    public void TheSolverListsALayoutByCellsAndKeepsToItsLimits() => Rig.Run(() =>
    {
        // The key is made of column, row, piece and turn; the second argument is the board's
        // width.
        Assert.Equal("2,3,m,1;", Laser.KeyOf(Solve(DECK[0]).Wins.Single(), 5));
        var fifth = Solve(DECK[4]);
        Assert.Equal(("0,0,m,0 4,0,m,1 1,2,m,0 4,2,b,0 1,4,b,0", 3), (string.Join(' ', fifth.Wins.Single()), fifth.Fewest));

        // A node limit of 0 ends the search at its first node, which is reported as not complete,
        // but not as stopped. Reaching the limit on wins, below, does count as stopped.
        Assert.True(Laser.Solve(DECK[0], 0, 20, 9) is { Nodes: 1, Leaves: 0, Complete: false, Stopped: false });
        var twoWays = BoardsOfTier(0).Select(BoardData).First(level => level.Stats![0] == 2);
        Assert.True(Laser.Solve(twoWays, 9999, 20, 1) is { WinCount: 1, Complete: false, Stopped: true });
    });

    [Fact]
    public void EveryBoardStatesWhatTheSolverFinds() => Rig.Run(() =>
    {
        foreach (var level in Enumerable.Range(1, BoardTotal).Select(BoardData))
        {
            var found = Solve(level);
            int moves = Laser.MovesFor(level, level.Solution);
            // The order must match that of `Stats`: wins, leaves, nodes, near, red traps, fewest,
            // moves. The rows hold an eighth figure, which is not compared.
            int[] figures = [found.WinCount, found.Leaves, found.Nodes, found.Near, found.RedTraps, found.Fewest, moves];
            Assert.Equal(level.Stats![..7], figures);
            // Layouts are compared by key, so the stored one need not list its pieces in the
            // solver's order.
            Assert.Contains(Laser.KeyOf(level.Solution, level.W), found.Wins.Select(win => Laser.KeyOf(win, level.W)));
        }
        Assert.Equal(156424, BoardData(132).Stats![2]);
    });

    [Theory]
    [InlineData(11, "168;2,5,3;..#.................#.L..#....#.S...;;2,0;24m0 44m0;1,9,13,8,0,2,2,0")]
    [InlineData(67, "150;0,5,0;.#....B.#......#..#.....L..B.L.L..#S.#...#.#.....;6:0,27:1;3,0;15m0 13m0 63b0 60b1 30m0;1,27,41,18,0,3,5,0")]
    [InlineData(123, "79;3,7,3;#...L..B........#..#.......#.....#..L....#L..#.XL#.....X.#.S....;7:0;4,1;" +
        "34m0 74m0 70b1 20m0 23s0 03m0;1,17130,29645,766,2404,5,6,3")]
    public void TheTableHoldsTheGeneratorsBoards(int board, string row) => Rig.Run(() =>
    {
        var stored = BoardData(board);
        Assert.Equal((row, row), (Encode(stored), Encode(Generate(stored.Tier, stored.Seed)!)));
    });

    [Fact]
    public void TheGeneratorMakesTheBuiltInBoardsAndHeedsItsSettings()
    {
        // The first board is left out; the others must follow from tier and seed alone.
        Assert.Equal(DECK[1..].Select(Encode), DECK[1..].Select(level => Encode(Generate(level.Tier, level.Seed)!)));

        Dictionary<string, int> why = [];
        // `Generate` adds its counts of rejected tries to the dictionary it is given, here 4 + 6 +
        // 3 + 9 = 22.
        Laser.Generate(3, 132, 300, 1_500_000, why: why);
        Assert.Equal(new() { ["place"] = 4, ["t-pool"] = 6, ["t-many"] = 3, ["tight"] = 9 }, why);
        Assert.Equal(5, Laser.Generate(2, 1, 300, 1_500_000, teachO: 0)!.MinMoves);
        Assert.Null(Laser.Generate(4, 33, 43, 1_500_000));
        // Running out of time gives null, as does the lower limit of 43 above; neither throws.
        Assert.Null(Laser.Generate(4, 33, 300, 1_500_000, budgetMs: 1));
    }

    [Fact]
    public void BoardsAreFoundByNumberAndTier() => Rig.Run(() =>
    {
        // Numbers outside the table are brought back to its ends: -5 gives the first board and 151
        // the last, 150.
        Assert.Equal((DECK[0], BoardData(150)), (BoardData(-5), BoardData(151)));
        Assert.Equal([0, 0, 1, 4], ((int[])[11, 38, 39, 150]).Select(TierOfBoard));
        // Tier 7 is answered with the boards of tier 4, the tier of board 150.
        Assert.Equal([9, 10, .. Enumerable.Range(123, 28)], BoardsOfTier(7));
        Assert.Equal([5, 6], BoardsOf(2));
        Assert.Equal("5×5 · 1 gương · 2 bước", NoteOf(1));
        Assert.Equal("8×8 · 4 gương · 1 lăng kính · 1 vít · 2 chip đỏ · 6 bước", NoteOf(123));
    });
}
