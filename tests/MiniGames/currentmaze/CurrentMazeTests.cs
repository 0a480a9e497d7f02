/*
 * Checks a puzzle in which a spark slides along tracks to a chip, from its board table and solver
 * up to drags and clicks on a running game. The rule tests call the table, `Maze`, the solver and
 * the layout directly. The play tests open a game through `Hands`, send it a gesture, let time
 * pass with `Wait`, and then compare position, move count and message. A run takes time, so a
 * short wait catches the spark under way and a long one finds it at rest. Way 0 is right and way 3
 * is up, and `^ 2` turns a way round.
 */
using Velmora.MiniGames.CurrentMaze;
using static Velmora.MiniGames.CurrentMaze.CurrentMazeGame;
using static Velmora.MiniGames.TieredGame;

namespace MiniGameTests.CurrentMaze;

public class CurrentMazeTests : PuzzleTrials<CurrentMazeGame>
{
    protected override int BoardCount => BoardTotal;

    protected override int[] Samples => [2, 6, 150];

    [Fact]
    public void EveryBoardIsWhatItsSeedMakesAndStatesTheSolversMoves() => Rig.Run(() =>
    {
        // The second argument of `Range` is a count, so this covers board 2 up to `BoardTotal`;
        // board 1 is left out of the seed check.
        foreach (var board in Enumerable.Range(2, BoardTotal - 1).Select(BoardData))
        {
            // Tier and seed alone must give back the stored text, so a change in how the generator
            // uses its seed shows up here.
            Assert.Equal(Encode(board), Encode(Generate(board.Tier, board.Seed)!));
            Assert.Equal(board.Solution, Solve(board, -1, false)!.Dirs);
            // A route that goes one step back after the solution must not replay as solved.
            Assert.False(Maze.Replay(board, [.. board.Solution, board.Solution[^1] ^ 2]));
        }
        Assert.Equal((3, 42, 11), (Generate(0, 33)!.Attempts, Generate(3, 28)!.Attempts, Generate(4, 41)!.Attempts));
        // A tier as high as 9 still gives a list: boards 9 and 10, then 28 numbers from 123, which
        // end at 150.
        Assert.Equal([9, 10, .. Enumerable.Range(123, 28)], BoardsOfTier(9));
        // Board number -5 gets a note that fits the first board, whose grid is 4 wide and which
        // takes 2 moves.
        Assert.Equal((140, "4×5 · 2 bước", "10×13 · 19 bước · tụ điện"), (MORE.Count, NoteOf(-5), NoteOf(9)));
    });

    /// <summary>
    /// The rows are compared as text, so a change to a stored board or to the format that `Encode`
    /// writes fails here.
    /// </summary>
    [Theory]
    [InlineData(11, "46,1,1,26,1,-1,21576a00aaa00a8b74b6ab5ca8815c,3032")]
    [InlineData(38, "135,1,1,28,16,-1,35556a002aa00bea16a8b5e969481c,00303")]
    [InlineData(39, "397,2,1,42,21,-1,3415769600aa1e00a83c229697de0a2a0b4a9e1d5c1d5554,033003")]
    [InlineData(123, "210,5,2,110,16,46,2355575542a9617c175eb4a0a00b6ab5c2a00aaab40bf42a9ea35ea0a96aaa2aa"
        + "1e3e8aa9c97dca2aa375d76aaa9ca35e9de817dc1c02a21d75636aa955d49c9c8,13230303033110332")]
    public void TheTableKeepsItsBoards(int board, string row) => Rig.Run(() => Assert.Equal(row, Encode(BoardData(board))));

    [Fact]
    public void TheSparkTakesBendsAndStopsAtAJunction()
    {
        var first = BOARDS[0];
        // The grid is 4 cells wide, so going up takes 4 off the cell number: 16, 12, 8. At 8 the
        // track bends right to 9, and the spark takes the bend within the same slide. The path
        // includes the starting cell.
        Assert.Equal([16, 12, 8, 9], Maze.Slide(first, 16, 3, false)!.Path);
        // No slide leads off this way from cell 5, where this board is won, even with the charge
        // flag on; the answer is null, not an empty path.
        Assert.Null(Maze.Slide(first, 5, Maze.CpuSide(first), true));
        Assert.Equal((2, 4), (Solve(first, -1, false)!.Moves, Solve(first, -1, false)!.Cells));
    }

    [Fact]
    public void NoComponentLiesOnATrackOrOnAnother() => Rig.Run(() =>
    {
        foreach (var board in BOARDS)
        {
            var lay = new Layout(board);
            Box[] boxes = [.. lay.Parts.Select(part => new Box((float)part.X, (float)part.Y, (float)part.W, (float)part.H))];
            // Building the layout a second time must give equal parts, so it may not depend on
            // anything that changes between calls.
            Assert.Equal(LayoutOf(board).Parts, lay.Parts);
            Assert.InRange(boxes.Length, 10, 200);
            // A box holds its own centre and so matches itself. A single match therefore means
            // that no other box, clamped to this centre, comes within the 2.9 margin.
            Assert.All(boxes, box => Assert.Single(boxes, other => box.Grown(2.9f).Holds(other.Clamp(box.Centre))));
            // Takes the points of the lines drawn in each cell and keeps all of them out of the
            // boxes, even when those are grown by 5.
            foreach (Pt p in Enumerable.Range(0, board.O.Length).SelectMany(v => lay.CellLines(v, lay.DrawMask(v)))
                .SelectMany(line => line))
                Assert.DoesNotContain(boxes, box => box.Grown(5).Holds(p));
        }
    });

    /// <summary>
    /// A drag of 20 counts and one of 19.9 does not. At (30, -30) both parts are equal and the
    /// upward one wins, while (31, -5) goes right, where cell 16 has no track.
    /// </summary>
    [Theory]
    [InlineData(0, -20, 9, null)]
    [InlineData(30, -30, 9, null)]
    [InlineData(31, -5, 16, "No trace goes this way")]
    [InlineData(0, -19.9f, 16, "Drag the way you want to go (or click a ring next to the spark)")]
    public void ASwipeGoesTheWayItMostlyPoints(float dx, float dy, int ends, string? said) => Rig.Run(() =>
    {
        var hands = new Hands<CurrentMazeGame>(1);
        hands.Drag(hands.Game.CellPoint(16), hands.Game.CellPoint(16).Moved(dx, dy));
        hands.Wait(1);
        Assert.Equal((ends, ends == 16 ? 0 : 1, said), (hands.Game.Pos, hands.Game.Moves, hands.Game.FlashText));
    });

    // The first board's first run has a bend, which the finger may trace; the seventh's goes straight up.
    [Theory]
    [InlineData(1, 9, null)]
    [InlineData(7, 80, "One run at a time: let go, then go on")]
    public void OnePressIsOneRunHoweverFarItIsDragged(int board, int ends, string? aside) => Rig.Run(() =>
    {
        var hands = new Hands<CurrentMazeGame>(board);
        var at = hands.Game.CellPoint(hands.Game.Pos);
        List<string?> said = [];
        hands.Game.Down(at);
        // These are offsets from the starting cell, not from one another: up, then right at the
        // same height, then down. None of them may start a second run, as the finger has not been
        // lifted.
        foreach (var to in (Pt[])[new(0, -21), new(60, -21), new(60, 60)])
        {
            hands.Game.Move(at.Moved(to.x, to.y));
            said.Add(hands.Game.FlashText);
            hands.Wait(1);
        }
        hands.Game.Up(at);
        Assert.Equal((ends, 1, "1 move"), (hands.Game.Pos, hands.Game.Moves, hands.Game.BoardStatus));
        // Only the first two messages are compared. The second point follows the bend of board 1
        // and stays without comment, but leaves the straight run of board 7.
        Assert.Equal([null, aside], said[..2]);
    });

    /// <summary>The finger goes along with the spark, and then on to where the track leads.</summary>
    [Theory]
    [InlineData(1, 3, 3)]
    [InlineData(1, 3, 0)]
    [InlineData(7, 3, 3)]
    public void WhoDragsTheSparkOnPastItsRunIsAnswered(int board, int way, int on) => Rig.Run(() =>
    {
        var hands = new Hands<CurrentMazeGame>(board);
        var run = Maze.Slide(hands.Game.CurrentLevel, hands.Game.Pos, way, charged: true)!;
        var end = hands.Game.CellPoint(run.End);
        hands.Game.Down(hands.Game.CellPoint(hands.Game.Pos));
        // Follows the run cell by cell and then goes 30 beyond its end, which must still pass
        // without a message.
        foreach (var at in run.Path.Select(hands.Game.CellPoint).Append(end.Moved(30 * Maze.DX[on], 30 * Maze.DY[on])))
        {
            hands.Game.Move(at);
            hands.Wait(0.4);
            Assert.Null(hands.Game.FlashText);
        }
        // At 60 beyond the end the drag counts as asking for another run, which needs a new press.
        hands.Game.Move(end.Moved(60 * Maze.DX[on], 60 * Maze.DY[on]));
        Assert.Equal((run.End, "One run at a time: let go, then go on"), (hands.Game.Pos, hands.Game.FlashText));
    });

    [Fact]
    public void WhoDragsTheSparkPastTheCapacitorFirstReadsWhatThatSays() => Rig.Run(() =>
    {
        var hands = new Hands<CurrentMazeGame>(9);
        var game = hands.Game;
        // `Select` is lazy, and the test relies on it: `Ahead` plays one run, and the next is
        // worked out from the position that this leaves. `First` stops at the run that would
        // charge, which is still unplayed, so the drag below can make it.
        var run = game.CurrentLevel.Solution.Select(Ahead).First(run => run.Lit);
        var end = game.CellPoint(run.End);
        game.Down(game.CellPoint(game.Pos));
        foreach (var at in run.Path.Select(game.CellPoint))
            game.Move(at);
        hands.Wait(1);
        // The capacitor's message is still showing, and the advice about one run must not replace
        // it. After 3 more seconds it has gone, and the same kind of drag gets that advice.
        game.Move(end.Moved(60, 60));
        Assert.Equal((run.End, "Capacitor charged: now take the spark to the chip"), (game.Pos, game.FlashText));
        hands.Wait(3);
        game.Move(end.Moved(61, 61));
        Assert.Equal("One run at a time: let go, then go on", game.FlashText);

        // Takes every run but the one that charges.
        Maze.SlideRun Ahead(int way)
        {
            var ahead = Maze.Slide(game.CurrentLevel, game.Pos, way, charged: false)!;
            if (!ahead.Lit)
                game.DoMove(way);
            // Gives the spark time to arrive, because the next call reads `game.Pos` as its
            // starting point.
            hands.Wait(1.5);
            return ahead;
        }
    });

    /// <summary>
    /// The first tap sends the spark from 16 to 9, and the second comes 0.1 seconds later. It is
    /// judged from 9: cells 9 and 12 belong to the run under way and add nothing, 16 goes back, and
    /// 15 and 5 start runs that end at 18 and 5.
    /// </summary>
    [Theory]
    [InlineData(9, 9)]
    [InlineData(12, 9)]
    [InlineData(16, 16)]
    [InlineData(15, 18)]
    [InlineData(5, 5)]
    public void AClickWhileTheSparkRunsIsForWhereItWillBe(int cell, int ends) => Rig.Run(() =>
    {
        var hands = new Hands<CurrentMazeGame>(1);
        hands.Tap(hands.Game.CellPoint(9));
        hands.Wait(0.1);
        hands.Tap(hands.Game.CellPoint(cell));
        Assert.True(hands.Game.Moving);
        hands.Wait(1);
        Assert.Equal((ends, null), (hands.Game.Pos, hands.Game.FlashText));
    });

    /// <summary>
    /// The tap on 8 lies on the way to 9, so the second tap is judged from there. Cell 21 would be
    /// in a sixth row, below this board, and gets another message than a cell on it.
    /// </summary>
    [Theory]
    [InlineData(3, 5, null)]
    [InlineData(15, 18, null)]
    [InlineData(13, 9, "No trace leads there")]
    [InlineData(0, 9, "Click a ring next to the spark, or drag the way you want to go")]
    [InlineData(21, 9, "Drag the way you want to go, anywhere on the board")]
    public void ATapStartsTheSlideThatPassesItsCell(int cell, int ends, string? said) => Rig.Run(() =>
    {
        var hands = new Hands<CurrentMazeGame>(1);
        foreach (int tapped in (int[])[8, cell])
        {
            hands.Tap(hands.Game.CellPoint(tapped));
            hands.Wait(1);
        }
        Assert.Equal((ends, said, ends == 5), (hands.Game.Pos, hands.Game.FlashText, hands.Game.Won));
        hands.Wait(1.7);
        Assert.Null(hands.Game.FlashText);
    });

    [Fact]
    public void TheNewestSwipeWaitsForTheSparkAndTheHandForItsRest() => Rig.Run(() =>
    {
        var hands = new Hands<CurrentMazeGame>(job: Tiers.TEACH);
        hands.Wait(0.5);
        Assert.NotNull(hands.Hand);
        // Only one move can wait. The first 3 starts the run to 9, and the second 3 waits until 0
        // replaces it. The spark thus ends at 18 after 2 moves, where the second 3 would have
        // taken it to 5 and won.
        Assert.All([3, 3, 0], d => Assert.True(hands.Game.DoMove(d)));
        Assert.Null(hands.Hand);
        hands.Wait(1.5);
        Assert.Equal((18, "2 moves", 0), (hands.Game.Pos, CurrentMazeGame.MovesWord(hands.Game.Moves), hands.Game.Progress()));
        Assert.Equal(["tick", "snap", "tick", "snap"], hands.Sounds);
        Assert.NotNull(hands.Hand);
        Assert.Equal(0.6f + 0.37f + 0.4f + 0.17f, hands.Game.DemoStart(), 0.001f);
        Assert.False(hands.Game.DoMove(0));
    });

    [Fact]
    public void TheCpuRefusesASparkThatHasNotBeenToTheCapacitor() => Rig.Run(() =>
    {
        var hands = new Hands<CurrentMazeGame>(9);
        var game = hands.Game;
        // Solving as if already charged gives a route that leaves the capacitor out, so the spark
        // reaches the exit and is refused there. `Settle` ends each run before the next move.
        foreach (int d in Solve(game.CurrentLevel, -1, charged: true)!.Dirs)
        {
            game.DoMove(d);
            game.Settle();
        }
        Assert.Equal((game.CurrentLevel.Exit, false, "error"), (game.Pos, game.Won, hands.Sounds[^1]));
        Assert.StartsWith("The chip won't start", game.FlashText);
        // The demo must also work from here, with the spark standing uncharged at the exit.
        Assert.True(game.PlaySolution());
        Assert.Equal((true, "circuit live!", null), (game.Charged, game.BoardStatus, game.FlashText));
    });
}
