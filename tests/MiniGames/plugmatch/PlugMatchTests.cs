/*
 * Checks a puzzle of plugs joined by short cords at three levels. The first tests take decks
 * straight from the table and compare them with the generator, the solver and the move rules, with
 * no game running. The next drag plugs in a game through Hands and read sounds, messages and
 * poses, which settle only after a short wait. One test opens the real view and reports mouse or
 * touch input, because the offset of a held plug depends on the device.
 */
using Velmora.MiniGames.PlugMatch;
using static Velmora.MiniGames.PlugMatch.PlugMatchGame;
using static Velmora.MiniGames.TieredGame;
using PlugRules = Velmora.MiniGames.PlugMatch.Rules;

namespace MiniGameTests.PlugMatch;

public class PlugMatchTests : PuzzleTrials<PlugMatchGame>
{
    protected override int BoardCount => BoardTotal;

    protected override int[] Samples => [2, 7, 150];

    [Fact]
    public void EveryDeckIsWhatItsSeedMakesAndStatesTheSolversMoves() => Rig.Run(() =>
    {
        // Numbers 2 to BoardTotal; each deck must come out of its own tier and seed again, and its
        // stated minimum must be the length of the solver's answer.
        foreach (var deck in Enumerable.Range(2, BoardTotal - 1).Select(BoardData))
        {
            Assert.Equal(Encode(deck), Encode(Generate(deck.Tier, deck.Seed)!));
            Assert.Equal(deck.Min, Solve(deck, deck.Start)!.Count);
        }
        Assert.Equal([5, 6, .. Enumerable.Range(67, 28)], BoardsOfTier(2));
        Assert.Equal((140, "3×2 · 2 phích · 2 màu · cặp · 2 bước"), (MORE.Count, NoteOf(0)));
        Assert.Equal("4×5 · 7 phích · 5 màu · vòng 4 + chuỗi 3 · 14 bước", NoteOf(10));
    });

    /// <summary>
    /// The comparison with the generator would still pass if the table and the generator changed
    /// together. These literal rows wouldn't, so they pin the decks themselves.
    /// </summary>
    [Theory]
    [InlineData(11, "0 9 33 .0.1_1_0_ 1001 8567 4 73578561")]
    [InlineData(67, "2 28 43 .__.01__20__ 2100 5a76 6 79a451456418")]
    [InlineData(95, "3 47 35 ._.110203___._. 112003 a8b675 9 7487a361b658457417")]
    [InlineData(123, "4 9 45 ._..______012413..0. 0311042 58c9daf 14 aedicd9ad9869bf9ed9c59ae9a6f")]
    [InlineData(151, "4 30 44 _43._00__2__._11 3004112 befa451 14 f9e6ae9ae7b2195865a6714d8edf")]
    public void TheTableKeepsItsDecks(int board, string row) => Rig.Run(() => Assert.Equal(row, Encode(BoardData(board))));

    [Fact]
    public void APlugGoesToAFreeSocketThatTouchesAllItsPartners() => Rig.Run(() =>
    {
        var deck = BoardData(11);
        Assert.Equal(
            ["none", "", "none", "cord", "", "full", "full", "full", "same"],
            deck.Cells.Select((_, s) => PlugRules.MoveError(deck, deck.Start, 0, s)));
        Assert.Equal([(0, 1), (0, 4), (1, 4), (2, 3), (2, 4), (3, 3), (3, 4)], PlugRules.Moves(deck, deck.Start));
        // Solve gives pairs of sockets, from and to, while Moves gives plug and socket. Order
        // matters: 7 to 3 empties socket 7, which 5 to 7 then fills.
        Assert.Equal([(7, 3), (5, 7), (8, 5), (6, 1)], Solve(deck, deck.Start)!);
        // Null means that the search gave up at its cap; a deck that starts at its goal gives an
        // empty list instead.
        Assert.Null(PlugRules.Solve(deck, deck.Start, cap: 10));
        Assert.Empty(Solve(BOARDS[0], Assert.Single(PlugRules.Goals(BOARDS[0])))!);
        // A ring of plugs 0 to 3 and a chain of 4 to 6: four links and two.
        Assert.Equal([(0, 1), (1, 2), (2, 3), (3, 0), (4, 5), (5, 6)], BOARDS[9].Links);
    });

    [Theory]
    [InlineData(4, 1, "place", null)]
    [InlineData(1, 1, "place", null)]
    [InlineData(8, 0, "tap", null)]
    [InlineData(0, 0, "tap", null)]
    [InlineData(5, 0, "error", "That hole has a plug already")]
    [InlineData(3, 0, "error", "Short cable")]
    public void ADropMovesThePlugOrSendsItHome(int to, int moves, string sound, string? refusal) => Rig.Run(() =>
    {
        var hands = new Hands<PlugMatchGame>(11);
        var game = hands.Game;
        // A touched plug hangs above the finger, so the finger goes lower than the target by the
        // lift, and the plug itself meets the socket.
        hands.Drag(game.SocketPoint(8), game.SocketPoint(to).Moved(0, Input.Lift(34)));
        hands.Wait(0.3);
        Assert.Equal(["lift", sound], hands.Sounds);
        Assert.Equal((moves, moves == 0 ? 8 : to, refusal), (game.MovesMade, game.At[0], game.FlashText?.Split('.', ':')[0]));
        // Socket 1 is a legal drop that still lights as wrong: a move is refused for its cord or a
        // full hole, not for being a mistake.
        Assert.Equal((game.SocketPoint(game.At[0]), to == 1), (game.PoseOf(0).at.Moved(0, DY), game.PlugLight(0).wrong));
    });

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 34)]
    public void AHeldPlugIsAtTheCursorButAboveAFinger(bool mouse, float lift) => Rig.Run(() =>
    {
        MiniGames.Open(new MiniGameRequest { Game = "plugmatch", Job = 7, Board = 11 });
        Rig.Seconds(0.5);
        var view = MiniGameView.Current!;
        var game = (PlugMatchGame)view.Session.Game;
        // It is still flying home when it is taken again.
        game.Down(game.SocketPoint(8));
        game.Up(default);
        // Reported input is in screen coordinates, so the socket's place in the game has to be
        // converted first.
        var socket = view.ScreenPointOfGame(game.SocketPoint(8));
        if (mouse)
        {
            Input.ReportMouseMove(socket);
            Input.ReportMouseButton(MouseButton.Left, true);
        }
        else
        {
            TouchScreen.Press(socket);
        }
        Rig.Frames(2);
        var held = game.PoseOf(0);
        // Since y grows downwards, a positive difference means that the plug is drawn above the
        // point touched.
        Assert.Equal(lift, game.SocketPoint(8).y - (held.at.y - held.lift + DY), 0.1f);
    });

    [Fact]
    public void TheLessonEndsAtTheFirstPlugAndTheLastOneLightsTheLamp() => Rig.Run(() =>
    {
        var hands = new Hands<PlugMatchGame>(job: Tiers.TEACH);
        var game = hands.Game;
        hands.Tap(game.SocketPoint(2));
        hands.Wait(0.5);
        Assert.Equal(("An empty hole: drag a plug here", false, true), (game.FlashText, game.FlashBad, hands.Hand != null));

        hands.Drag(game.NextStroke()!);
        // The drop has only just happened, so its landing sound is still to come; the half second
        // below lets the plug arrive.
        Assert.Equal(["lift"], hands.Sounds);
        hands.Wait(0.5);
        Assert.Equal(("right 1/2", 0.5f, 1, null), (game.BoardStatus, game.Progress(), game.PlugLight(0).lit, hands.Hand));

        Assert.Equal(0.78f, game.DemoStart(), 0.001f);
        game.Demo(0.9f);
        // While the demo runs, a touch must not pick up a plug.
        game.Down(game.SocketPoint(4));
        Assert.Equal((false, false), (game.Dragging, game.Won));
        Assert.True(game.PlaySolution());
        hands.Wait(0.5);
        // Sounds builds up over the whole test, so the two snaps are counted from its start.
        Assert.Equal((1, null, 2), (game.Led, game.FlashText, hands.Sounds.Count(sound => sound == "snap")));
    });
}
