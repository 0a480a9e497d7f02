/*
 * Plays Traces boards through Down, Move and Up and compares the traces, hints and lessons that
 * result. Hands opens a board or a job, drives its game with Drag, Wait and Solve, and gathers the
 * refusals in Said; its Hand is the teaching hand, null while none is shown. Bot gives a route for
 * each wire, which the cases drag as the right answer. The overrides supply PuzzleTrials with this
 * game's boards, rules and test for a solved state, while the cases here cover the game's own
 * rules, its table check and custom puzzles.
 */
using Velmora.MiniGames.Traces;
using static Velmora.MiniGames.Traces.TracesGame;

namespace MiniGameTests.Traces;

public class TracesTests : PuzzleTrials<TracesGame>
{
    protected override int BoardCount => BOARDS.Count;

    /// <summary>
    /// Board 6 has each part that Rules names, as the PartsOf case below confirms.
    /// </summary>
    protected override int[] Samples => [6, 60, 159];

    protected override string Rules => "obst,jump,pad";

    [Fact]
    public void BoardsAreDealtByJobAndKnowTheirParts() => Rig.Run(() =>
    {
        Assert.Equal([2, 3, 1, 161, 12, 67, 206, 2], ((int[])[1, 2, 3, 4, 5, 10, 101, 0]).Select(job => BoardFor(job, 0)));
        Assert.Equal(["", "", "obst,jump,pad", "jump", "obst"], ((int[])[0, 1, 6, 4, 160])
            .Select(board => string.Join(',', PartsOf(board))));
        Assert.Equal("6×6 · 5 pairs · jumper · 1 test pad · 1 screw", BOARDS.Numbered(10).Note);
        Assert.Equal([new(1, 1), new(1, 0), new(0, 0), new(0, 1), new(0, 2)], TraceLevel(67).paths[0]);
        // Sorting the cells of each path drops its direction, and sorting the paths drops their
        // numbering, so equal solutions count once however they are written.
        Assert.Equal(341,
            BOARDS.DistinctBy(board => string.Join(' ', board.Solution().Select(path => string.Join(',', path.Order())).Order())).Count());
        Assert.Equal((287, 215, 329),
            (BOARDS.Count(b => b.Jump >= 0), BOARDS.Count(b => b.Pads is not []), BOARDS.Count(b => b.Obst is not [])));
    });

    /// <summary>
    /// A path is a start cell and its steps on a 4 by 4 grid: 0RR is 0, 1, 2 and 2DD is 2, 6, 10,
    /// so they meet on 2. In the second row 3R goes from 3 to 4, the next number but on another
    /// line of the grid, which is named as a jump. A pad is a cell and its pair: 5:0 wants pair 0
    /// to pass cell 5.
    /// </summary>
    [Theory]
    [InlineData("0RR,2DD", "", -1, "", "pair 1 shares a pin cell|cell 2 used twice")]
    [InlineData("0UU,3R", "", -1, "", "pair 0 leaves the grid|pair 1 jumps at step 1")]
    [InlineData("4RD,0RR", "", 5, "", "pair 0 turns on the jumper|the jumper is not crossed by two traces")]
    [InlineData("0RR", "screw:1", -1, "5:0;1:3", "a screw on a trace|pad 5 off its trace|pad 1 off its trace")]
    public void TheCheckNamesABadBoardsFaults(string paths, string obstacles, int jump, string pads, string faults) => Assert.Equal(
        [.. faults.Split('|'), "its solution does not join it through the game's input"],
        FaultsOf(new(1, 4, paths, obstacles, jump, pads, -1, "", "", "")));

    // Cells are counted row by row. A slash lifts the finger.
    [Theory]
    [InlineData(1, "0 17", 1, "0 5 6 11 12 17", "")]
    [InlineData(1, "0 15 5", 1, "0 5", "")]
    [InlineData(1, "0 15 16/10 11", 1, "0 5 10 11", "")]
    [InlineData(1, "0 15/7 6 11 10", 1, "0 5", "")]
    [InlineData(1, "0 15 17/17", 1, "17", "")]
    [InlineData(1, "12 13/0 20 22", 1, "0 5 10 15 20", "soft: Drag from a pin|soft: Wrong colour pin")]
    [InlineData(2, "31/32 34 35 32 31", 3, "32", "soft: Can't pass a chip|soft: Can't pass a screw")]
    [InlineData(4, "21 15 14 8 7", 0, "21 15 14 8", "soft: Go straight over it")]
    [InlineData(4, "21 15 14 8 2 1 7 9", 0, "21 15 14 8 2 1 7", "soft: A wire can't cross itself")]
    [InlineData(4, "21 15 14 8 2/26 20 19 7 9 10", 0, "21 15 14 8 2", "")]
    [InlineData(4, "9 8/21 15 13 7 8", 2, "9", "")]
    [InlineData(6, "22 16 15", 1, "22 16", "soft: Another wire's pad")]
    [InlineData(7, "35 29 17 5", 2, "35 29 23 17 11 5", "Missed its ring")]
    public void ADragGrowsBacksUpCutsOrIsRefused(int board, string drags, int wire, string trace, string said) => Rig.Run(() =>
    {
        var hands = new Hands<TracesGame>(board);
        foreach (string drag in drags.Split('/'))
        {
            // On board 1, five cells wide, a move straight from 0 to 17 is filled in as 0 5 6 11
            // 12 17, and going back from 15 to 5 shortens the trace to 0 5. Another wire drawn
            // over cell 10 also cuts it back to 0 5.
            Pt[] points = [.. drag.Split(' ').Select(cell => hands.Game.MidI(int.Parse(cell)))];
            hands.Game.Down(points[0]);
            Array.ForEach(points, hands.Game.Move);
            hands.Game.Up(points[^1]);
        }
        Assert.Equal((trace, said), (string.Join(' ', hands.Game.paths[wire]), string.Join('|', hands.Said)));
    });

    [Fact]
    public void TheHintFollowsWhatIsLeftAndTheWinWaitsForTheFinger() => Rig.Run(() =>
    {
        var hands = new Hands<TracesGame>(6);
        var game = hands.Game;
        hands.Drag(game.Bot()[0]);
        Assert.Equal("[JOIN] the pair through its ring", game.BoardHint);
        hands.Drag(game.Bot()[2]);
        Assert.Equal(("[CROSS] wires at the bridge", "2/3 pairs"), (game.BoardHint, game.BoardStatus));
        // No Up follows the moves, so the last pair is joined under the finger and the board must
        // not be won yet.
        game.Down(game.Bot()[1][0]);
        game.Bot()[1].ForEach(game.Move);
        Assert.Equal(("[JOIN] the same-colour pins", false), (game.BoardHint, game.Won));
        game.Up(default);
        Assert.Equal("all joined", game.BoardStatus);
    });

    [Fact]
    public void TheJumpersLessonShowsItsTwoWiresInTurnUntilTheyAreDrawn() => Rig.Run(() =>
    {
        // The lesson names pad first, but board 4 has no pad, so the card is the jumper's.
        var hands = new Hands<TracesGame>(4, "pad,jump");
        var game = hands.Game;
        Assert.Equal(("[CROSS] wires at the bridge", null), (game.card.Text, hands.Hand));
        hands.Wait(3.2);
        Assert.Equal(game.MidI(21), hands.Hand?.Point);
        hands.Wait(4.1);
        Assert.Equal(2, game.teachPair);

        // Drawn from its far end, the wire still counts, and the hand goes on to wire 2.
        hands.Drag([.. Enumerable.Reverse(game.Bot()[0])]);
        hands.Wait(12.5);
        Assert.Equal(game.Bot()[2][0], hands.Hand?.Point);
        hands.Drag(game.Bot()[2]);
        hands.Wait(12.5);
        // Wire 1 is still undrawn, but it does not belong to this lesson, so the hand stays away.
        Assert.Null(hands.Hand);
    });

    /// <summary>Its blue wire comes first. Who then joins yellow straight has shut red out, and is shown yellow's way round.</summary>
    [Fact]
    public void TheLessonsHandGoesOnUntilAllItsWiresAreDrawn() => Rig.Run(() =>
    {
        var hands = new Hands<TracesGame>(job: Tiers.TEACH);
        var game = hands.Game;
        hands.Wait(7);
        Assert.Equal(1, game.teachPair);
        // Each round draws the wire the hand is on, first 1 and then 2, and expects the hand to
        // move on to 2 and then 0. The second wait shows that it stays with that wire.
        foreach (int wire in (int[])[2, 0])
        {
            hands.Drag(game.Bot()[game.teachPair]);
            hands.Wait(12.5);
            Assert.Equal((wire, game.Bot()[wire][0]), (game.teachPair, hands.Hand?.Point));
            hands.Wait(7);
            Assert.Equal(wire, game.teachPair);
        }
        hands.Drag(game.Bot()[0]);
        Assert.True(game.Won);
    });

    [Fact]
    public void ACardComesOncePerBoardUnlessTheBoardWasOnlyDrawnUnseen() => Rig.Run(() =>
    {
        // Prewarm works in steps: its first call returns false, and Until repeats it to the end.
        // It runs before the boards are opened, so a card used up by this unseen drawing would be
        // missing below.
        Assert.False(MiniGameView.Prewarm());
        Rig.Until(MiniGameView.Prewarm);
        Assert.Equal([true, false, true, false, true, false], ((int[])[2, 2, 6, 6, 60, 60]).Select(board =>
        {
            var hands = new Hands<TracesGame>(board, board == 6 ? null : "obst");
            bool shown = hands.Game.card.Up;
            hands.Wait(3);
            return shown;
        }));
    });

    [Theory]
    [InlineData(4, "0RRR,4D", null)]
    [InlineData(0, "0RRR", "its side must be 2 to 16")]
    [InlineData(4, "RRR", "a path has no first cell")]
    [InlineData(4, "0RRR,12D", "pair 1 leaves the grid")]
    [InlineData(4, "0RRR,5", "pair 1 shares a pin cell")]
    public void ACustomPuzzleThatCannotBeWonGivesWayToTheTable(int n, string paths, string? fault) => Rig.Run(() =>
    {
        CustomPuzzle.Store("traces", new Puzzle { n = n, paths = paths });
        var hands = new Hands<TracesGame>(job: CustomPuzzle.Number);
        // BoardNo is 0 just when the stored puzzle is played. Otherwise a board of the table
        // opens, and either way it must be solvable. 12D, for example, starts in the last row of
        // four and steps off the grid.
        Assert.Equal((fault == null, true), (hands.Game.BoardNo == 0, hands.Solve()));
        if (fault != null)
            Rig.ExpectLog($"traces puzzle 1001 is skipped: {fault}");
    });

    protected override bool IsSolved(TracesGame game) => game.Joined == game.sol.Length;
}
