/*
 * Plays the sliding-circuit game by taps and drags and checks what it says, counts and shows. `On`
 * starts a small hand-written 3×3 board, while other tests use numbered boards or the lesson. A
 * move shifts a tile into the gap, so the tapped cell becomes the new gap, and the cell numbers in
 * a test have to be followed in order. Winning and the demo also need time to pass, which the
 * tests supply through `Wait` or `Demo`.
 */
using Velmora.MiniGames.SlideCircuit;

namespace MiniGameTests.SlideCircuit;

public class SlideCircuitTests : PuzzleTrials<SlideCircuitGame>
{
    protected override int BoardCount => SlideCircuitGame.BoardTotal;

    protected override int[] Samples => [2, 6, 150];

    /// <summary>
    /// A stroke's first point lies on the tile to move, and a click there is enough to slide it
    /// into the gap.
    /// </summary>
    protected override IReadOnlyList<Pt> ClicksFor(IReadOnlyList<Pt> stroke) => [stroke[0]];

    [Theory]
    [InlineData(4, -1, "soft: This is the gap: slide a piece beside it in here")]
    [InlineData(5, 5, "This piece is screwed down, it can't slide")]
    [InlineData(0, 4, "soft: Only a piece next to the gap can slide")]
    public void ATileThatCantSlideSaysWhy(int cell, int blinks, string said) => Rig.Run(() =>
    {
        var hands = On("E0,0,0|35aa.l9ca");
        // A tap at this point must stay silent, since the single message expected below belongs to
        // the second tap.
        hands.Tap(new Pt(315, 400));
        hands.Tap(hands.Game.CellCenter(cell));
        Assert.Equal([said], hands.Said);
        Assert.Equal((blinks, 0), (hands.Game.Blinking, hands.Game.MoveCount));
        hands.Wait(1);
        Assert.Equal(-1, hands.Game.Blinking);
    });

    [Theory]
    [InlineData(0, 7, true)]
    [InlineData(-26, 0, false)]
    [InlineData(-27, 30, true)]
    [InlineData(40, 0, false)]
    public void ATapOrADragPastAThirdMovesATile(float dx, float dy, bool moves) => Rig.Run(() =>
    {
        var hands = new Hands<SlideCircuitGame>(1);
        // The gap is at cell 4, left of cell 5. A shift of 7 still counts as a tap, 26 to the left
        // falls short and 27 is enough even with 30 downwards, while 40 to the right leads away
        // from the gap.
        hands.Drag(hands.Game.CellCenter(5), hands.Game.CellCenter(5).Moved(dx, dy));
        Assert.Equal(moves ? (5, "moves 1") : (4, "moves 0"), (hands.Game.Gap, hands.Game.BoardStatus));
        Assert.Equal(moves ? [] : ["soft: Drag the piece toward the gap"], hands.Said);
    });

    [Fact]
    public void TheWinWaitsForTheCurrentAndTakesNoMoreTouches() => Rig.Run(() =>
    {
        var hands = new Hands<SlideCircuitGame>(1);
        // Two moves solve the board, so the third tap lands while the current is still running and
        // must not count: `MoveCount` stays 2.
        foreach (int cell in (int[])[5, 2, 1])
            hands.Tap(hands.Game.CellCenter(cell));
        hands.Wait(0.2);
        Assert.Equal((2, 1, false), (hands.Game.MoveCount, hands.Game.Progress(), hands.Game.Won));
        hands.Wait(0.4);
        Assert.True(hands.Game.Won);
    });

    [Fact]
    public void OneOfTwoLoadsIsNamed() => Rig.Run(() =>
    {
        var hands = On("E1;S1,0,0|33aaa.353");
        // The straight tile drops from cell 2 into the gap at 5 and completes the middle row up to
        // the lamp. No tile there has an arm down to the motor.
        hands.Tap(hands.Game.CellCenter(2));
        Assert.Equal(["soft: Power reached the lamp, the motor still waits"], hands.Said);
        Assert.Equal(("power 1/2", 0.45f), (hands.Game.BoardStatus, hands.Game.Progress()));
    });

    [Fact]
    public void ALoadReachedPastTheFuseIsToldOnceAndDoesntCount() => Rig.Run(() =>
    {
        var hands = On("E1;S1,1,0|333aeG3.5");
        // Tile 8 slides to cell 7 and links the south load, but the fuse sits in the east branch
        // at cell 5. Both loads have power, yet one counts, so the board isn't won.
        hands.Tap(hands.Game.CellCenter(8));
        hands.Wait(2);
        Assert.Equal([false, true], hands.Game.ShortLoads);
        Assert.Equal(("power 1/2", true, false), (hands.Game.BoardStatus, hands.Game.AllPowered, hands.Game.Won));
        hands.Tap(hands.Game.CellCenter(5));
        Assert.Equal(["The power skips the fuse: move the fuse into the shared line"], hands.Said);
    });

    [Fact]
    public void TheLessonLeadsThroughTheSolutionUntilTheyPart() => Rig.Run(() =>
    {
        var hands = new Hands<SlideCircuitGame>(job: Tiers.TEACH);
        hands.Wait(0.3);
        Assert.Equal(hands.Game.CellCenter(5).Moved(8, 10), hands.Hand?.Point);
        // The pulses' phase runs on from the battery's lead into the first tile.
        Assert.Equal((-22.3f, -11.8f), (MathF.Round(hands.Game.parts[0].S0, 1), MathF.Round(hands.Game.parts[0].T0, 1)));
        hands.Tap(hands.Game.CellCenter(5));
        hands.Wait(2);
        Assert.Equal(hands.Game.CellCenter(2).Moved(8, 10), hands.Hand?.Point);
        // The solution goes on with cell 2. Cell 8 also borders the gap, now at 5, so this legal
        // move leaves the path and takes the hand away.
        hands.Tap(hands.Game.CellCenter(8));
        hands.Wait(2);
        Assert.Null(hands.Hand);
    });

    [Fact]
    public void ASolutionTooFarToFindStartsOver() => Rig.Run(() =>
    {
        var game = new Hands<SlideCircuitGame>(150).Game;
        var random = new Random(1);
        // Random keys make `MinBy` pick a random legal move. The fixed seed keeps the walk the
        // same from run to run, and 500 moves bound it.
        while (game.MoveCount < 500 && game.SolutionFromHere() != null)
            game.DoMove(Circuit.Moves(game.CurrentDeck, [.. game.Cells]).MinBy(_ => random.Next()).k);
        Assert.Null(game.SolutionFromHere());
        Assert.True(game.PlaySolution());
        // The count covers the solution alone, so the wandering moves were dropped when the board
        // started over.
        Assert.Equal(22, game.MoveCount);
    });

    [Fact]
    public void TheDemoMovesOnItsBeat() => Rig.Run(() =>
    {
        var game = new Hands<SlideCircuitGame>(1).Game;
        float length = game.DemoStart();
        Assert.Equal(3 * 0.15 + 0.8 + 0.64 + 0.14 + 0.1, length, 4);
        // Moves fall at 0.8 s and at 0.8 + 0.64 = 1.44 s; the samples lie 10 ms to either side.
        foreach ((float seconds, int moves) in ((float, int)[])[(0.79f, 0), (0.81f, 1), (1.43f, 1), (1.45f, 2)])
        {
            game.Demo(seconds / length);
            Assert.Equal(moves, game.MoveCount);
        }
    });

    [Theory]
    [InlineData(0, "(0,0)")]
    [InlineData(0.5f, "(0,0) (10,0)")]
    [InlineData(0.75f, "(0,0) (10,0) (10,0) (10,5)")]
    public void CurrentFillsATrackByLength(float fraction, string points)
    {
        // The track is 20 long, so 0.75 of it is 15 and ends at (10,5). The doubled point makes a
        // piece of zero length, which must not spoil the division.
        Pt[] track = [new(0, 0), new(10, 0), new(10, 0), new(10, 10)];
        Assert.Equal(points, string.Join(' ', SlideCircuitGame.PartOf(track, fraction, new Pt[4]).ToArray()));
    }

    static Hands<SlideCircuitGame> On(string board)
    {
        var hands = new Hands<SlideCircuitGame>();
        hands.Game.StartDeck(SlideCircuitGame.Decode($"0,1,3,W1,{board}|"));
        return hands;
    }
}
