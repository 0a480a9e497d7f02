/*
 * Checks the battery puzzle at three levels: the generator and its stored boards, the search that
 * counts positions, and play by simulated hands. Encode turns a deck into a row of text, so that
 * boards can be compared whole. The play tests build a Hands object around a game, drag or tap on
 * stage points and then read the game's counters, flash text and tutorial step. The small Drag
 * helper makes up for a battery being carried above the finger.
 */
using Velmora.MiniGames.Battery;
using static Velmora.MiniGames.Battery.BatteryGame;
using static Velmora.MiniGames.TieredGame;

namespace MiniGameTests.Battery;

public class BatteryTests : PuzzleTrials<BatteryGame>
{
    protected override int BoardCount => BoardTotal;

    protected override int[] Samples => [1, 6, 10];

    [Theory]
    [InlineData(11, 1, "1003|222|3,4,5,1,0,2,|063205321430643")]
    [InlineData(67, 17, "201026|333|25,2,51,5,31,1,|0656x54032413256340626x26035616x1650")]
    [InlineData(123, 7, "401017|3343|01,3,33,1,65,6,64,4,4|8x41838x30103018326868x64658474868x6847684865")]
    public void TheGeneratorMakesTheStoredBoards(int board, int attempt, string row) => Rig.Run(() =>
    {
        // Generates again from the stored board's own tier and seed, so a change in how the
        // generator draws its random numbers shows up here as a different row or attempt.
        var made = Generate(TierOfBoard(board), BoardData(board).seed)!;
        Assert.Equal((row, row, attempt, false), (Encode(made), Encode(BoardData(board)), made.attempt, made.near));
    });

    [Fact]
    public void TheBuiltInBoardsAreTheGeneratorsAndItSettlesForANearMissInAHurry()
    {
        // The first deck is left out of the comparison with the generator.
        Assert.All(DECK.Skip(1), deck => Assert.Equal(Encode(deck), Encode(Generate(deck.tier, deck.seed)!)));
        // With both limits at 1, generation finds no proper board: the last argument 0 yields
        // null, while 60_000 yields a board marked near.
        var impossible = SPECS[0] with { minLo = 1, minHi = 1 };
        Assert.Null(Batt.Generate(0, 1, impossible, 5, 0));
        Assert.True(Batt.Generate(0, 1, impossible, 5, 60_000)!.near);
    }

    [Fact]
    public void TheSearchCountsEveryPosition() => Rig.Run(() =>
    {
        Deck first = DECK[0], large = BoardData(123);
        // The second search is cut off at 50 positions. It already has the shortest solution of 4
        // moves, but reports itself incomplete.
        Analysis all = Batt.Analyse(first, first.StartState(), 1000, 0), cut = Batt.Analyse(first, first.StartState(), 50, 0);
        // The branch figure is an average over positions: 308 moves in 97 positions, about 3.18
        // each.
        Assert.Equal((4, 97, 0, 4, 308 / 97.0, true), (all.min, all.states, all.dead, all.firstMoves, all.branch, all.complete));
        Assert.Equal((4, 50, false), (cut.min, cut.states, cut.complete));
        Assert.True(Batt.Analyse(first, first.StartState(), 1000, 5) is { early: true, min: 4 });
        var big = Batt.Analyse(large, large.StartState(), Batt.MostPositions, 0);
        Assert.Equal((15, 34949, 4323, 12, 7), (big.min, big.states, big.dead, big.firstMoves, big.trapMoves));

        Assert.Equal((1735, 930), (Batt.KeyOf(first, first.StartState()), Batt.KeyOf(first, [[3], [1], [1], [2], []], types: true)));
        // Expects the exact order of the moves as well as the set, so reordering the move
        // generator fails here.
        Assert.Equal("4,-1,1 1,3,2 2,3,3", string.Join(' ', Batt.Moves(first, Batt.Apply(first.StartState(), new(3, 4, 1)))));
        Assert.Equal(("4 ngăn · khay 2 · 19 bước (5 quay) · AA+AAA", 30), (NoteOf(999), BoardsOfTier(7).Length));
    });

    /// <summary>
    /// Slashes separate drags and spaces separate the points of one drag, each written as
    /// holder,slot with single digits. A drag with one point, such as 0,0, is a tap.
    /// </summary>
    [Theory]
    [InlineData(1, "0,0", 0, "The spring holds it: drag it to the spare tray and click to turn it")]
    [InlineData(1, "1,1 0,1", 0, "A battery lies there already: take it out first")]
    [InlineData(1, "1,1 1,0", 0, "A battery lies there already: take it out first")]
    [InlineData(1, "1,1 2,0/2,0", 2, null)]
    [InlineData(1, "1,1 2,0/0,0 1,1", 1, "This holder has §1 batteries, don't mix in §0")]
    [InlineData(1, "1,1 2,0/0,1 1,1", 2, "Lamp on! 1/2")]
    [InlineData(1, "1,1 2,0/0,1 1,1/2,0 0,1", 3, "A battery is backwards: − end on the spring, which swaps sides each row")]
    [InlineData(7, "2,0 4,0/0,0 2,0", 1, "An AA battery is too big for an AAA holder")]
    [InlineData(3, "0,0 3,0/0,2 0,0/3,0 3,1", 1, null)]
    public void AMoveIsMadeOrRefusedWithAReason(int board, string drags, int moves, string? message) => Rig.Run(() =>
    {
        var hands = new Hands<BatteryGame>(board);
        foreach (string drag in drags.Split('/'))
            Drag(hands, [.. drag.Split(' ').Select(slot => hands.Game.SlotStage(slot[0] - '0', slot[2] - '0'))]);
        // Refused drags leave the count alone: in the case with two kinds of battery, the first
        // drag counts and the second is refused, so 1 move remains.
        Assert.Equal((moves, message), (hands.Game.Moves, hands.Game.FlashText));
        // A message must have a measured width of at most FlashMax, and no message must have none
        // in that range. The hand stays away in both cases.
        Assert.Equal((null, message != null), (hands.Hand, hands.Game.FlashWidth is > 0 and <= FlashMax));
    });

    [Fact]
    public void ALostBoardSaysSoOnceAndUndoOrTheDemoLeadsOut() => Rig.Run(() =>
    {
        var hands = new Hands<BatteryGame>(5);
        var game = hands.Game;
        var deck = game.CurrentDeck;
        // A trap is a first move after which the solver finds no solution.
        var trap = Batt.Moves(deck, deck.StartState()).First(move => Solve(deck, Batt.Apply(deck.StartState(), move)) == null);
        game.Teach = game.DoMove(trap);
        Assert.Equal(("stuck!", true, "error"), (game.BoardStatus, game.FlashBad, hands.Sounds[^1]));
        // Makes a second move on the lost board. The error sound must still have been played just
        // once after the wait.
        hands.Tap(game.SlotStage(3, 0));
        hands.Wait(3);
        Assert.Equal((1, "undo"), (hands.Sounds.Count(sound => sound == "error"), game.TutStep));

        // The first tap is 23 units off the button's centre and must still count. Two moves were
        // made, so two undos use up the history, yet the move count stays at 2.
        hands.Tap(game.UndoStage.Centre.Moved(0, 23));
        hands.Tap(game.UndoStage.Centre);
        Assert.Equal(("lamps 0/3", 2, 2, false), (game.BoardStatus, game.Moves, game.Undos, game.CanUndo));
        game.DoMove(trap);
        // Comes to 9.4 for this board: 13 times 0.7, plus 0.3.
        Assert.Equal(13 * 0.7f + 0.3f, game.DemoStart(), 0.001f);
        game.Demo(1);
        Assert.Equal((true, 0), (game.Won, game.Moves));
    });

    [Fact]
    public void TheHandComesAtOnceAndAfterEachPause() => Rig.Run(() =>
    {
        var hands = new Hands<BatteryGame>(job: Tiers.TEACH);
        hands.Wait(0.1);
        Assert.Equal("drag 1 1 2 0", hands.Game.TutStep);
        // This drag is refused, and the hand must remain visible beside the refusal.
        Drag(hands, [hands.Game.SlotStage(1, 1), hands.Game.SlotStage(0, 1)]);
        hands.Wait(0.3);
        Assert.True(hands.Game.FlashBad && hands.Hand != null, "the hand hides from a refusal");
        hands.Drag(hands.Game.NextStroke()!);
        // Pins the pause to between 2.5 and 2.7 seconds: no step at the first check, the next step
        // at the second.
        hands.Wait(2.5);
        Assert.Null(hands.Game.TutStep);
        hands.Wait(0.2);
        Assert.Equal("turn 2 0", hands.Game.TutStep);
        Assert.True(hands.Game.PlaySolution());
    });

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void ABatteryDropsAboveAFingerAndAtACursor(bool mouse, int steps) => Rig.Run(() =>
    {
        // The latest input decides which pointer the game assumes, so one is reported before the
        // game is made.
        if (mouse)
            Input.ReportMouseMove(new(5, 5));
        else
            TouchScreen.Tap(new(5, 5));
        Rig.Frames(2);
        var hands = new Hands<BatteryGame>(1);
        // The release is 60 units below the slot. A finger's battery rides higher and reaches it,
        // giving one step; a cursor's does not, giving none.
        hands.Drag(hands.Game.SlotStage(1, 1), hands.Game.SlotStage(2, 0).Moved(0, 60));
        Assert.Equal(steps, hands.Game.Steps);
    });

    /// <summary>
    /// The press stays on the battery itself, and only the later points are lowered by the lift, so
    /// that the carried battery, not the finger, meets the slot.
    /// </summary>
    static void Drag(Hands<BatteryGame> hands, Pt[] points) =>
        hands.Drag([points[0], .. points.Skip(1).Select(at => at.Moved(0, Input.Lift(30)))]);
}
