/*
 * Checks the fixed table of rotate boards and the way a job finds its board in it. VerifyBoards
 * looks for faults in a table, Parse turns a board text into columns, rows and cells, and
 * TierBoards lists the board numbers of a tier. PlanRules and a Tapper then show which rules and
 * which board come out for given settings. A change to the table shows up here as changed counts,
 * so the expected numbers must move along with it.
 */
using static Velmora.MiniGames.Rotate.RotateGame;

namespace MiniGameTests.Rotate;

public class TableTests
{
    [Fact]
    public void TheTablePassesItsCheck() => Rig.Run(() =>
    {
        Assert.Empty(VerifyBoards());
        Assert.Equal(340, BOARDS.DistinctBy(board => board.T).Count());
        Assert.Equal([4, 6, 8], Enumerable.Range(1, BoardCount).Where(b => BoardOf(b).Spot != ' '));
        // Board numbers outside the table are drawn to its nearest end, and a tier above 4 counts
        // as 4.
        Assert.Equal((BOARDS[0], BOARDS[^1]), (BoardOf(-7), BoardOf(341)));
        Assert.Equal(TierBoards(4), TierBoards(9));
    });

    /// <summary>
    /// The runs are pairs of first and last board, both included. Tier 0 has 2-3 and 160-209, so 2
    /// + 50 = 52 boards, the same as its grids 16 + 19 + 17.
    /// </summary>
    [Theory]
    [InlineData(0, new[] { 2, 3, 160, 209 }, "4×4 16, 4×5 19, 5×4 17", 3, 5, 0, 0, "")]
    [InlineData(1, new[] { 4, 5, 210, 280 }, "4×5 16, 5×4 26, 5×5 31", 4, 6, 0, 2, "")]
    [InlineData(2, new[] { 6, 7, 10, 59, 281, 300 }, "5×4 1, 5×5 11, 5×6 28, 6×5 32", 5, 8, 0, 1, "U")]
    [InlineData(3, new[] { 8, 9, 60, 109, 301, 320 }, "5×5 2, 5×7 13, 6×6 31, 6×7 26", 5, 10, 1, 2, "Ux")]
    [InlineData(4, new[] { 110, 159, 321, 340 }, "6×7 21, 6×8 49", 10, 13, 2, 3, "Uxx")]
    public void ATierHasItsBoards(
        int tier, int[] runs, string grids, int lampsFrom, int lampsTo, int screwsFrom, int screwsTo, string has) => Rig.Run(() =>
    {
        Assert.Equal(runs.Chunk(2).SelectMany(run => Enumerable.Range(run[0], run[1] - run[0] + 1)), TierBoards(tier));
        BoardDef[] boards = [.. TierBoards(tier).Select(BoardOf)];
        var sizes = boards.Select(board => Parse(board.T)).CountBy(grid => $"{grid.C}×{grid.R}");
        Assert.Equal(grids, string.Join(", ", sizes.Select(size => $"{size.Key} {size.Value}").Order()));
        // Idx must be the board's place within its tier, counted from 0 across the runs, and not
        // its number in the table.
        Assert.All(boards, (board, place) =>
        {
            Assert.Equal(place, board.Idx);
            Assert.InRange(board.T.Count(letter => letter is 'o' or 'c'), lampsFrom, lampsTo);
            Assert.InRange(board.T.Count('s'), screwsFrom, screwsTo);
            // Sorted letters make the count exact: PUxx means one battery, one USB source and two
            // crosses.
            Assert.Equal("P" + has, string.Concat(board.T.Where(letter => letter is 'P' or 'U' or 'x').Order()));
        });
    });

    /// <summary>
    /// A lamp has one arm, but A has two. B has an arm up, where a single row has no neighbour. F
    /// looks the same after any turn, so it can't start out of place. A screwed lamp never starts
    /// wrong.
    /// </summary>
    [Theory]
    [InlineData("P2 oA o8", "cell 1 has 2 arms")]
    [InlineData("P2 wB o8", "cell 1 points at nothing")]
    [InlineData("P2 wF o8", "cell 1 starts in its place")]
    [InlineData("P2 U8", "its solution does not light it (short True, 0/2 nodes, 0/0 lamps)")]
    [InlineData("P2 s8", "starts solved")]
    public void TheCheckFindsAFault(string text, string fault)
    {
        var faults = VerifyBoards([B(1, 0, text, "")]);
        // A table of one board also lacks the boards its tiers should have, so the count comes
        // first and the fault itself is looked for among the rest.
        Assert.Equal("rotate: 0 boards in tier -1, wanted 1", faults[0]);
        Assert.Contains($"rotate board 1: {fault}", faults);
    }

    [Fact]
    public void BoardTextsMayHaveSpareBlanksButNoStrangeCells()
    {
        var (cols, rows, cells) = Parse("  U2   sA c8 / .. xF  .. ");
        Assert.Equal((3, 2), (cols, rows));
        // Empty cells are null and drop out here. The letter s gives a fixed wire; a source and a
        // cross are fixed as well, a lamp is not.
        Assert.Equal(
            [(Kind.Src, 2, 1, true), (Kind.Wire, 10, 0, true), (Kind.Led, 8, 1, false), (Kind.Cross, 15, 0, true)],
            cells.OfType<Part>().Select(part => (part.kind, part.sol, part.owner, part.fix)));
        // A letter without arms, a digit that isn't hex, and a cell without a letter.
        Assert.All(["w", "wG", "44"], text => Assert.Throws<FormatException>(() => Parse(text)));
    }

    /// <summary>
    /// A board number outweighs the tier: tier 0 alone has no rules, yet with board 8 it gives
    /// three. The order is part of the result.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "")]
    [InlineData(1, 0, "")]
    [InlineData(2, 0, "usb")]
    [InlineData(3, 0, "usb,screw,jumper")]
    [InlineData(0, 4, "screw")]
    [InlineData(0, 8, "usb,jumper,screw")]
    public void ThePlannerLearnsTheRules(int tier, int board, string rules) =>
        Rig.Run(() => Assert.Equal(rules, string.Join(',', PlanRules(tier, board))));

    /// <summary>
    /// A forced number comes first and is held to the table, so 999 gives 340. With 0 the job
    /// chooses, and a tier other than -1 overrides the job's own: job 10 goes from board 67 to 119,
    /// which lies in tier 4.
    /// </summary>
    [Theory]
    [InlineData(0, 3, -1, 0, 1)]
    [InlineData(0, 1, -1, 0, 2)]
    [InlineData(0, 7, -1, 2, 166)]
    [InlineData(0, 10, -1, 0, 67)]
    [InlineData(0, 10, 4, 0, 119)]
    [InlineData(999, 3, -1, 0, 340)]
    public void AJobFindsItsBoard(int forced, int job, int tier, int variant, int board) =>
        Rig.Run(() => Assert.Equal(board, new Tapper(forced, null, job, tier, variant).Game.BoardNumber));

    [Fact]
    public void TheStartingTurnsFollowFromTheBoardsPlace() => Rig.Run(() =>
    {
        // The first three draws of board 2 are 0.50, 0.29 and 0.71: two turns, one, none for the battery, three.
        Assert.Equal([0, 1, 12, 8, 3], new Tapper(2).Game.tiles[..5]);
        var teaching = new Tapper(1).Game;
        Assert.Equal((3, 9, 5), (teaching.first, teaching.tiles[3], teaching.tiles[7]));
        Assert.Equal(new Board.Grid(110, 30, 271.5f), teaching.G);
    });
}
