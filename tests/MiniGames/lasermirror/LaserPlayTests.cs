/*
 * Plays the laser puzzle by hand and checks what the player sees: pieces dragged from the tray,
 * turned, moved and put away, and the messages, sounds, guiding hand and hint that go with it.
 * Most tests drive a game through `Hands` and then read the board together with the `Said` or
 * `Sounds` it has gathered since it was opened. Those lists grow in order, so an added gesture
 * changes later assertions too. `Drop` makes up for the height at which a held piece floats. The
 * overrides give the shared trials of `PuzzleTrials` their boards and their test for a solved
 * game.
 */
using Velmora.MiniGames.LaserMirror;

namespace MiniGameTests.LaserMirror;

public class LaserPlayTests : PuzzleTrials<LaserMirrorGame>
{
    const string Burns = "The beam hits the red chip: it will burn! Send the beam another way";

    // Board 9: the laser shoots left from cell 31, at a block on 29. A bolted mirror is on 6, a lens on 2, a red chip on 62.
    const int Hard = 9, BeforeLaser = 30, Bolted = 6;

    protected override int BoardCount => LaserMirrorGame.BoardTotal;

    protected override int[] Samples => [1, 7, 132];

    [Theory]
    [InlineData(Bolted, "A bolted mirror is on that cell")]
    [InlineData(1, "That cell has a mirror already")]
    [InlineData(29, "A part sits there: no mirror can go on it")]
    [InlineData(2, "Mirrors cannot go on a lens")]
    [InlineData(62, "Mirrors cannot go on the red chip")]
    [InlineData(31, "Mirrors cannot go on the laser")]
    public void ARefusedPieceGoesBackToWhereItCameFrom(int cell, string why) => Rig.Run(() =>
    {
        var hands = new Hands<LaserMirrorGame>(Hard);
        var game = hands.Game;
        // Sets up the case for cell 1, which needs a mirror there, and a turned mirror on 0 to
        // drag away. These are the 3 moves counted at the end, so a refused piece costs none and
        // keeps its turn.
        Assert.True(game.DoMove(Step.Place('m', 0)) && game.DoMove(Step.Turn(0)) && game.DoMove(Step.Place('m', 1)));
        Drop(hands, game.SlotCenter('s'), cell);
        Drop(hands, game.CellCenter(0), cell);
        // Both calls are made, because the first one returns false. With the two drags that makes
        // four refusals, and each gives the same reason.
        Assert.False(game.DoMove(Step.Place('s', cell)) || game.DoMove(Step.Shift(0, cell)));
        Assert.Equal([why, why, why, why], hands.Said);
        Assert.Equal((3, 2, 1, "m1"), (game.Moves, game.TrayLeft('m'), game.TrayLeft('s'), $"{game.PieceAt(0)}"));
    });

    [Fact]
    public void APieceIsTurnedMovedAndPutAwayButABoltedOneOnlyTurns() => Rig.Run(() =>
    {
        var hands = new Hands<LaserMirrorGame>(Hard);
        var game = hands.Game;
        Drop(hands, game.SlotCenter('s'), 0);
        hands.Tap(game.SlotCenter('s'));
        // A drag of only 7 counts as a tap and turns the piece, which is why it arrives on cell 9
        // as "s1".
        hands.Drag(game.CellCenter(0), game.CellCenter(0).Moved(7, 0));
        Drop(hands, game.CellCenter(0), 9);
        Assert.Equal((3, "-", "s1"), (game.Moves, $"{game.PieceAt(0)}", $"{game.PieceAt(9)}"));
        // A prism let go over the mirror slot goes back to its own tray, and putting it away
        // leaves the move count at 3.
        hands.Drag(game.CellCenter(9), game.SlotCenter('m'));
        Assert.Equal((3, 4, 1), (game.Moves, game.TrayLeft('m'), game.TrayLeft('s')));
        // The tap on the empty prism slot made no sound, only a message. The order is place, turn,
        // shift, put away.
        Assert.Equal(["lift", "place", "switch", "lift", "place", "lift", "beep"], hands.Sounds);

        Drop(hands, game.CellCenter(Bolted), 9);
        Assert.False(game.DoMove(Step.Back(Bolted)));
        Assert.Equal(["soft: No prisms left in the tray", "soft: A bolted mirror only turns: it cannot be lifted"], hands.Said);
        hands.Tap(game.CellCenter(Bolted));
        Assert.Equal((4, "b1"), (game.Moves, $"{game.PieceAt(Bolted)}"));
    });

    [Fact]
    public void AHeldPieceIsAboveAFingerAndAtTheCursor() => Rig.Run(() =>
    {
        // Cells are numbered 8 to a row. By touch, a release over 17 puts the piece on 9, one row
        // higher; once the left mouse button has been reported, it lands on 17 itself.
        var game = new Hands<LaserMirrorGame>(Hard).Game;
        Assert.True(LandsOn(9, game.CellCenter(17)));
        Input.ReportMouseButton(MouseButton.Left, true);
        Rig.Frames();
        Assert.True(LandsOn(17, game.CellCenter(17)));

        bool LandsOn(int cell, Pt pointer)
        {
            game.Down(game.SlotCenter('m'));
            game.Move(pointer);
            game.Up(pointer);
            return game.PieceAt(cell).Any;
        }
    });

    [Fact]
    public void ARedChipWarnsOnceAndNewLensesAreCountedUntilTheWin() => Rig.Run(() =>
    {
        var hands = new Hands<LaserMirrorGame>(Hard);
        var game = hands.Game;
        // The laser shoots left, and a mirror at turn 0 sends the beam down from cell 30 to the
        // red chip on 62, four rows below. The mirror on 0 leaves that as it is, so the warning
        // may not come again.
        Drop(hands, game.SlotCenter('m'), BeforeLaser);
        Drop(hands, game.SlotCenter('m'), 0);
        Assert.Equal([Burns], hands.Said);
        Assert.Equal(1, game.RedCount);

        // The moves start from the board as it stands: the stray mirror on 0 goes back first, and
        // the one on 30 is turned, not replaced.
        Assert.Equal(["back 0", "turn 6", "turn 30", "place s@4"], game.SolutionMoves().Take(4).Select(step => $"{step}"));
        // A prism is held when the solution starts, and that must not get in its way.
        game.Down(game.SlotCenter('s'));
        Assert.True(game.PlaySolution());
        Assert.Equal([Burns, "soft: Lenses lit: 1/4", "soft: Lenses lit: 2/4"], hands.Said.Take(3));
        // The last lens wins the board, so its count is not announced.
        Assert.DoesNotContain("soft: Lenses lit: 4/4", hands.Said);
        Assert.Equal(("lenses 4/4", false), (game.BoardStatus, game.DoMove(Step.Turn(Bolted))));
    });

    [Fact]
    public void TheFirstBoardsHandDragsThenTapsAndNoOtherBoardHasOne() => Rig.Run(() =>
    {
        var hands = new Hands<LaserMirrorGame>(job: Tiers.TEACH);
        var game = hands.Game;
        hands.Wait(0.3);
        Assert.InRange(hands.Hand!.Value.Point.DistanceTo(game.SlotCenter('m')), 0, 15);
        hands.Wait(1.5);
        Assert.InRange(hands.Hand!.Value.Point.DistanceTo(game.CellCenter(17)), 0, 15);
        // A piece on the wrong cell takes the hand away. It returns, now asking for a tap, once
        // the mirror is on 17, because that mirror has to be at turn 1.
        Drop(hands, game.SlotCenter('m'), 6);
        Assert.Null(hands.Hand);
        Drop(hands, game.CellCenter(6), 17);
        Assert.Equal(game.CellCenter(17).Moved(6, 8), hands.Hand!.Value.Point);
        hands.Tap(game.CellCenter(17));
        Assert.True(game.Won && hands.Hand == null);

        // Starting the same board again on this game brings no hand.
        game.StartLevel(LaserMirrorGame.DECK[0]);
        hands.Wait(1);
        Assert.Null(hands.Hand);
    });

    [Theory]
    [InlineData(1, "[DRAG]", 1)]
    [InlineData(5, "[DRAG]", 5)]
    [InlineData(Hard, "[RED CHIP]", 6)]
    public void TheHintIsTheLongestThatFitsAndTheDemoTakesItsTime(int board, string word, int items) => Rig.Run(() =>
    {
        var game = new Hands<LaserMirrorGame>(board).Game;
        using var ctx = new VCanvas(new MiniFonts());
        game.PickHint(ctx);
        // Whole division maps boards 1, 5 and 9 to hint groups 0, 1 and 2. The first line that
        // fits is chosen, and the last one if none does.
        string[] lines = [.. Enumerable.Range(0, 3).Select(pick => LaserMirrorGame.HintWords(board / 4, pick))];
        Assert.Equal(lines.FirstOrDefault(Fits, lines[2]), game.BoardHint);
        Assert.Contains(word, game.BoardHint);

        // Each item of the demo has 0.55 seconds, so at 0.99 of its length just the last one is
        // still to come.
        Assert.Equal(0.55f * items, game.DemoStart());
        game.Demo(0.99f);
        Assert.Equal((items - 1, false), (game.Moves, game.Won));

        // Brackets mark words and are not drawn, so they are left out of the width, while the
        // status that shares the line is counted.
        bool Fits(string line) =>
            ctx.Fonts.Measure($"{line.Replace("[", "").Replace("]", "")}  ·  {game.BoardStatus}", new(FontFace.Hand, 400, 15)) <= 312;
    });

    /// <summary>A piece lands at turn 0, where it may point at a red chip until it is tapped.</summary>
    protected override bool IsFairWarning(string text) => text == Burns;

    protected override bool IsSolved(LaserMirrorGame game) => game.Beam.Win;

    /// <summary>
    /// A held piece floats `Lift` above the finger, so the pointer is released that much below the
    /// cell.
    /// </summary>
    static void Drop(Hands<LaserMirrorGame> hands, Pt from, int cell) =>
        hands.Drag(from, hands.Game.CellCenter(cell).Moved(0, hands.Game.Lift));
}
