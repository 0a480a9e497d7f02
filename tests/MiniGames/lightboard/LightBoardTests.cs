/*
 * Checks the puzzle of switches and lamps, where a press flips a group of lamps and the goal is to
 * have all of them on. The first tests call the solver and the generator directly and compare
 * their answers with stored rows. The rest play boards through `Hands`, where a press counts on
 * release and messages fade with time. A board allows a limited number of presses, and running out
 * starts it over, so these tests depend on the count and on the time that passes between taps.
 */
using Velmora.MiniGames.LightBoard;
using static Velmora.MiniGames.LightBoard.LightBoardGame;
using static Velmora.MiniGames.TieredGame;

namespace MiniGameTests.LightBoard;

public class LightBoardTests : PuzzleTrials<LightBoardGame>
{
    protected override int BoardCount => BoardTotal;

    protected override int[] Samples => [1, 7, 150];

    /// <summary>
    /// The answer reads: fewest presses, number of ways to do it in that many, nullity, then the
    /// cells. With nullity 4 there are 2 to the 4th, or 16, sets of presses that light the board,
    /// and 2 of them are the shortest. A lit board needs 0 presses and has an empty list; one that
    /// cannot be lit gives null.
    /// </summary>
    [Theory]
    [InlineData(3, 'c', "000000000", "5 1 0: 0 2 4 6 8")]
    [InlineData(4, 'c', "0000000000000000", "4 2 4: 2 4 11 13")]
    [InlineData(4, 'c', "1011111000100110", "5 2 4: 0 4 9 11 12")]
    [InlineData(3, 'x', "011111111", "4 1 0: 2 4 6 8")]
    [InlineData(3, 'k', "111111111", "0 1 0: ")]
    [InlineData(3, 'l', "011111111", null)]
    public void TheSolverFindsTheFewestPresses(int side, char kind, string start, string? found)
    {
        var deck = new Deck(0, 0, side, side, new(kind, side * side), [], [], start);
        Assert.Equal(found, Leds.Solve(deck, Leds.StartLit(deck)) is { } r
            ? $"{r.Min} {r.Count} {r.Nullity}: {string.Join(' ', r.Sol)}"
            : null);
    }

    [Theory]
    [InlineData(17, "0 3 33 ccccccccc - - 001110010 73", 2, 6, 84)]
    [InlineData(39, "1 15 44 cccccccccccccccc - - 0011011110000101 0", 8, 7, 910)]
    [InlineData(67, "2 19 44 xxxxxxxxxxxxxxxx - - 1001101111111000 14", 1, 7, 2184)]
    [InlineData(123, "4 10 54 kckckkkkckkkkckkcccc 16 3 10110111111100011001 0", 8, 7, 31824)]
    [InlineData(130, "4 2 55 ckkcckkcccckkkkkkkkkckkcc 9k 6 1100001010101001110100010 0", 19, 7, 245157)]
    public void TheGeneratorMakesTheStoredBoards(int board, string row, int attempt, int limit, int odds) => Rig.Run(() =>
    {
        Deck stored = BoardData(board), made = Generate(stored.Tier, stored.Seed)!;
        Assert.Equal((row, row, attempt), (Encode(stored), Encode(made), made.Attempt));
        Assert.Equal((limit, odds), (stored.Limit, stored.Odds));
    });

    [Fact]
    public void TheBuiltInBoardsAreTheGeneratorsWithTheirSettings()
    {
        // One setting for each built-in board, in the order of `DECK`, because `Zip` pairs them by
        // position. If this list were shorter than `DECK`, the comparison would fail on length.
        Func<Leds.Spec, Leds.Spec>[] settings =
        [
            s => s with { Min = (2, 2) }, s => s, s => s with { Min = (4, 4) }, s => s with { Min = (5, 5) }, s => s with { Only = 'x' },
            s => s with { Only = 'k' }, s => s with { Pair = "cl" }, s => s with { Pair = "xk" }, s => s with { Pair = "cx" },
            s => s with { Min = (7, 7), Pair = "lk" },
        ];
        Assert.Equal(DECK.Select(Encode), DECK.Zip(settings, (deck, tweak) => Encode(Leds.Generate(deck.Tier, deck.Seed, tweak)!)));
        // When its last argument allows too little, the generator returns null.
        Assert.Null(Leds.Generate(4, 10, null, 1));
        Assert.Equal("5×4 · chéo + chữ thập · 1 nứt, 1 chập · 7 lượt", NoteOf(9));
    }

    /// <summary>
    /// For the hand, -1 means that none is shown, and -2 that it may be on any cell of the
    /// solution.
    /// </summary>
    [Theory]
    [InlineData(1, Pill.Tutorial, 6)]
    [InlineData(2, Pill.Plain, -1)]
    [InlineData(5, Pill.NewX, 5)]
    [InlineData(7, Pill.NewL, 13)]
    [InlineData(8, Pill.TwoKinds, -1)]
    [InlineData(10, Pill.BrokenBoth, -1)]
    [InlineData(72, Pill.NewK, -2)]
    public void ABoardSaysWhatIsNewOnIt(int board, Pill pill, int hand) => Rig.Run(() =>
    {
        var game = new Hands<LightBoardGame>(board).Game;
        Assert.Equal(pill, game.PillNow);
        Assert.True(hand == -2 ? game.Current.Solution.Contains(game.HandNow) : hand == game.HandNow, $"the hand is on {game.HandNow}");
        // Opened by number, board 5 shows `NewX` and a hand. Started this way on a game already
        // open, the same board shows `OneX` and no hand, whichever board came before.
        game.StartDeck(DECK[4]);
        Assert.Equal((Pill.OneX, -1), (game.PillNow, game.HandNow));
    });

    [Fact]
    public void TheFirstBoardNamesItsGoalBeforeItsRule() => Rig.Run(() =>
    {
        var game = new Hands<LightBoardGame>(1).Game;
        Assert.Contains("[ALL ON]", game.BoardHint);
        game.DoMove(6);
        Assert.Contains("[FLIPS]", game.BoardHint);
    });

    [Fact]
    public void OnlyLettingGoOnASwitchThatWorksCostsAPress() => Rig.Run(() =>
    {
        var hands = new Hands<LightBoardGame>(9);
        var game = hands.Game;
        // Switch 18 does not work: it shakes and costs nothing.
        hands.Tap(game.SwitchAt(18));
        Assert.Equal((true, true), (game.Shaking(18), game.FlashBad));
        hands.Tap(game.SwitchAt(0).Moved(game.Pitch / 2, 0));
        Assert.StartsWith("Click a switch", game.FlashText);
        hands.Drag(game.SwitchAt(0), game.SwitchAt(1));
        Assert.StartsWith("Slid off", game.FlashText);
        // Lets the message fade. The second slide is then free as well, but is no longer
        // explained.
        hands.Wait(3);
        hands.Drag(game.SwitchAt(0), game.SwitchAt(1));
        Assert.Equal((0, null), (game.Moves, game.FlashText));

        // Leaving a switch and coming back before letting go is still one press.
        hands.Drag(game.SwitchAt(4), game.SwitchAt(1), game.SwitchAt(4));
        Assert.Equal((1, 6, 1), (game.Moves, game.Need, game.Lit[9]));
        Assert.StartsWith("The yellow lamp is shorted", game.FlashText);
    });

    [Fact]
    public void TooFewPressesAreAnnouncedOnceAndThenTheBoardStartsOver() => Rig.Run(() =>
    {
        var hands = new Hands<LightBoardGame>(1);
        var game = hands.Game;
        List<string?> notes = [];
        foreach (int cell in (int[])[0, 1, 2, 3, 4, 5])
        {
            hands.Tap(game.SwitchAt(cell));
            notes.Add(game.FlashText?[..8]);
            // Three seconds clear the message, so that the next note is a new one. Once the board
            // is losing, no time may pass, or it would start over before the last tap.
            game.Tick(game.Losing ? 0 : 3, 0);
        }
        Assert.Equal(["Off turn", "Not enou", null, null, null, null], notes);
        // Six taps were made but five counted: the fifth used up the presses, and the sixth found
        // the board already losing.
        Assert.Equal((5, true), (game.Moves, game.Losing));
        hands.Wait(1);
        Assert.Equal((0, 1, -1, "lit 5/9"), (game.Moves, game.Restarts, game.HandNow, game.BoardStatus));
        Assert.True(game.PlaySolution());
    });

    [Fact]
    public void TheNextPressTakesTheCountOfWhatIsLeftAway() => Rig.Run(() =>
    {
        // Five presses are allowed, so 3 are left after two. The third clears that message, but
        // `Warned` stays set, which keeps it from being given again.
        var hands = new Hands<LightBoardGame>(1);
        hands.Tap(hands.Game.SwitchAt(0));
        hands.Tap(hands.Game.SwitchAt(1));
        Assert.Contains("only 3 left", hands.Game.FlashText);
        hands.Tap(hands.Game.SwitchAt(2));
        Assert.Equal((3, true, null), (hands.Game.Moves, hands.Game.Warned, hands.Game.FlashText));
    });
}
