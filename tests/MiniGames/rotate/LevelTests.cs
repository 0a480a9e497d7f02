/*
 * Checks the levels made from a job and a seed, and the custom puzzles that job 1001 plays.
 * RotateLevel returns a grid, a source cell and two arrays of masks, one solved and one as the
 * tiles start; LitFrom then tells which cells get power. The same data goes through
 * CustomPuzzle.Store into a Tapper, where BoardNumber 0 means that the custom puzzle was taken. A
 * broken puzzle is logged and a table board is played instead.
 */
using static Velmora.MiniGames.Rotate.RotateGame;

namespace MiniGameTests.Rotate;

public class LevelTests
{
    /// <summary>
    /// One hex digit a cell adds up its arms: 1 up, 2 right, 4 down, 8 left, and 0 for no tile. In
    /// the first row A (2 + 8) starts as 5 (1 + 4) and 9 starts as C, each a turned tile with the
    /// same number of arms.
    /// </summary>
    [Theory]
    [InlineData(3, -1, 0, "2AC2A9", "2AC25C")]
    [InlineData(2, -1, 17, "2C0069007E8453ED3811", "4600C600BB41A9DB9884")]
    [InlineData(3, 77, 16, "682C3C456F9553C53839", "9146961ACF35A93A3493")]
    [InlineData(5, -1, 16, "46AAEC3BC691069540016D5006915007AC50038390", "19A5799E99380C6A400237A00332A00D53A00919C0")]
    [InlineData(10, -1, 8, "42EAEC7A92957AAAC57AC4153C394569447D3AB911", "217579D5983AEA5A6AD5922A66CC1AC381DBCA7622")]
    public void ASeedGivesItsBoardDigitForDigit(int job, long seed, int src, string solved, string tiles)
    {
        var level = RotateLevel(job, seed);
        Assert.Equal((src, solved, tiles), (level.src, Digits(level.solved), Digits(level.tiles)));

        static string Digits(int[] masks) => string.Concat(masks.Select(mask => mask.ToString("X")));
    }

    /// <summary>
    /// Empty cells have mask 0 and are not counted, so job 13 fills 28 of its 36 cells and job 100
    /// fills 36 of 48.
    /// </summary>
    [Theory]
    [InlineData(1, 4, 5, 20)]
    [InlineData(31, 5, 5, 25)]
    [InlineData(14, 5, 5, 25)]
    [InlineData(26, 5, 6, 30)]
    [InlineData(46, 6, 6, 36)]
    [InlineData(13, 6, 6, 28)]
    [InlineData(100, 6, 8, 36)]
    public void AJobHasItsGridAndShape(int job, int cols, int rows, int cells)
    {
        var level = RotateLevel(job, -1);
        Assert.Equal((cols, rows, cells), (level.cols, level.rows, level.solved.Count(mask => mask != 0)));
    }

    [Theory]
    [InlineData(4, 5, new[] { 16, 14, 14, 16, 18, 14, 12, 16, 12 })]
    [InlineData(6, 6, new[] { 27, 28, 28, 20, 32, 26, 28, 24, 24 })]
    [InlineData(6, 7, new[] { 33, 32, 32, 26, 40, 27, 30, 30, 30 })]
    [InlineData(6, 8, new[] { 36, 36, 36, 32, 44, 27, 36, 36, 36 })]
    public void ShapesKeepTheirCells(int cols, int rows, int[] kept) =>
        Assert.Equal(kept, Enumerable.Range(1, 9).Select(v => Shape(v, cols, rows).Count(keeps => keeps)));

    [Fact]
    public void EveryJobsLevelIsPlayedAsACustomPuzzle() => Rig.Run(() =>
    {
        for (int job = 1; job <= Tiers.JOBS; job++)
        {
            var (cols, rows, src, solved, tiles) = RotateLevel(job, -1);
            int cells = solved.Count(mask => mask != 0);
            Assert.Equal(cells, LitFrom(solved, cols, rows, src).Count);
            // A level must not start with every tile powered, or there would be nothing to play.
            Assert.NotEqual(cells, LitFrom(tiles, cols, rows, src).Count);

            CustomPuzzle.Store("rotate", new Puzzle { cols = cols, rows = rows, src = src, solved = solved, tiles = tiles });
            // The job decides here: board 5 is asked for as well, yet the stored puzzle must win.
            var player = new Tapper(board: 5, job: 1001);
            player.Solve();
            Assert.True(player.Game is { Won: true, BoardNumber: 0 }, $"job {job}");
            // Playing must not turn the tiles of the array that was handed in; otherwise it could
            // equal the solution by now.
            Assert.NotEqual(solved, tiles);
        }
    });

    /// <summary>
    /// Each row breaks one thing. With two cells, source 2 lies past the end. Tiles 4 and 1 fail
    /// because the battery can't turn from 4 to the 2 it needs, and tiles 2 and 0 because the
    /// second cell is empty.
    /// </summary>
    [Theory]
    [InlineData("its sides", 0, 0, new[] { 2, 8 }, new[] { 2, 1 })]
    [InlineData("fewer tiles", 2, 0, new[] { 2, 8 }, new[] { 2 })]
    [InlineData("fewer tiles", 2, 0, null, new[] { 2, 1 })]
    [InlineData("battery lies on no tile", 2, 2, new[] { 2, 8 }, new[] { 2, 1 })]
    [InlineData("no tile to turn", 2, 0, new[] { 2, 0 }, new[] { 2, 0 })]
    [InlineData("does not light", 2, 0, new[] { 2, 8 }, new[] { 4, 1 })]
    [InlineData("does not light", 2, 0, new[] { 2, 8 }, new[] { 2, 0 })]
    public void ABrokenCustomPuzzleGivesWayToTheTable(string fault, int cols, int src, int[]? solved, int[] tiles) => Rig.Run(() =>
    {
        CustomPuzzle.Store("rotate", new Puzzle { cols = cols, rows = 1, src = src, solved = solved, tiles = tiles });
        Rig.ExpectLog(fault);
        Assert.InRange(new Tapper(0, job: 1001).Game.BoardNumber, 1, BoardCount);
        // The fault may be reported just once for a start.
        Assert.Equal(1, Rig.CountLogged(fault));
    });

    [Fact]
    public void ACustomPuzzleThatStartsSolvedIsStillWon() => Rig.Run(() =>
    {
        // The tiles equal the solution. This must not be refused as a fault, and the game must
        // still reach its win.
        CustomPuzzle.Store("rotate", new Puzzle { cols = 2, rows = 1, solved = [2, 8], tiles = [2, 8] });
        var player = new Tapper(0, job: 1001);
        player.Solve();
        Assert.True(player.Game is { Won: true, BoardNumber: 0 });
    });
}
