/*
 * Plays boards up to the reported result, with AutoPlayer as the finger and with raw mouse input,
 * then tests repeated taps, the clearing of wrong pieces and steady frames on a Player without the
 * view. The tests with a view go through Open, which sends the request and collects results in a
 * list. NextTouch supplies the solver's next press and release, worked out from the board as it
 * stands.
 */
using System.Collections;

namespace MiniGameTests;

/// <summary>Whole games through the screen: the view, the session and the simulated finger or the mouse.</summary>
public class PlayTests
{
    [Fact]
    public void TheSolverWinsEveryBoardByTouch() => Rig.Run(() =>
    {
        for (int no = 1; no <= TapeGame.Count; no++)
        {
            List<MiniGameResult> results = [];
            var view = Open(no, results);
            var player = AutoPlayer.Play(view, dragFrames: 3);
            Rig.Until(() => !player.MoveNext());
            Assert.True(view.Session.Won, $"board {no} isn't won");
            Assert.Null(view.Session.Message);
            // The view closes by itself some time after the win, so the result is read once no
            // game is open.
            Rig.Until(() => !MiniGames.IsOpen);
            Assert.Equal([MiniGameResult.Fixed], results);
        }
    });

    /// <param name="strays">How far the mouse wanders while a click holds its button.</param>
    [Theory]
    [InlineData(0), InlineData(10), InlineData(16)]
    public void ABoardIsWonWithTheMouse(float strays) => Rig.Run(() =>
    {
        List<MiniGameResult> results = [];
        var view = Open(14, results);
        for (int clicks = 0; clicks < 30 && !view.Session.Won; clicks++)
        {
            // Half a second lets the last move come to rest before the solver is asked for the
            // next.
            Rig.Seconds(0.5);
            (var press, var release) = view.Session.Game.NextTouch()!.Value;
            // Equal points mean a tap. The release is then shifted by strays, in a new direction
            // for each click; 10 and 16 are past the limit of 7 at which a tap ends in
            // HandlingTests.
            if (press == release)
                release = press.Toward(2.4f * clicks, strays);
            Mouse(press, pressed: false);
            Mouse(press, pressed: true);
            Mouse(Vector2.Lerp(press, release, 0.5f), pressed: true);
            Mouse(release, pressed: true);
            Mouse(release, pressed: false);
        }
        Rig.Until(() => !MiniGames.IsOpen);
        Assert.Equal([MiniGameResult.Fixed], results);

        void Mouse(Pt at, bool pressed)
        {
            Input.ReportMouseMove(view.ScreenPointOfGame(at));
            // The button is reported when its state changes, after the move, so a press lands on
            // the new point.
            if (pressed != Input.Mouse(MouseButton.Left).Pressed)
                Input.ReportMouseButton(MouseButton.Left, pressed);
            Rig.Frames();
        }
    });

    /// <summary>An angled piece turns out from under the finger.</summary>
    [Fact]
    public void EveryTapOnOneSpotTurnsThePiece() => Rig.Run(() =>
    {
        var player = new Player(14);
        var game = player.Game;
        foreach (var piece in game.pcs)
        {
            var square = piece.shape[0];
            Pt spot = piece.pos + new Vector2(square.x + 0.5f, square.y + 0.5f) * piece.k;
            for (int tap = 0; tap < 4; tap++)
            {
                var before = piece.shape;
                game.Down(spot);
                game.Up(spot);
                // A square piece looks the same after a turn, so the test asks for a new array
                // rather than different cells.
                Assert.NotSame(before, piece.shape);
                player.Wait(0.5);
            }
        }
    });

    [Fact]
    public void TheSolverClearsAwayWhatLiesWrong() => Rig.Run(() =>
    {
        var player = new Player(1);
        player.Lay(2, [9, 15, 21, 27]);
        // The pattern fails on null, so the loop stops when the solver has nothing left to touch;
        // 30 is a cap against endless repeats.
        for (int touches = 0; touches < 30 && player.Game.NextTouch() is var (press, release); touches++)
            player.Touch(press, release);
        Assert.True(player.Game.Won && player.Refusals is []);
    });

    [Theory]
    [InlineData(0, Tiers.TEACH, null, "en")]
    [InlineData(120, 7, "post", "vi")]
    [InlineData(114, 7, null, "fr")]
    public void ASteadyFrameAllocatesNothing(int board, int job, string? lesson, string language) => Rig.Run(() =>
    {
        L.Id = language;
        var player = new Player(board, lesson, job);
        var session = new MiniSession(player.Game, job, job, 0, () => "Fix it");
        using var ctx = new VCanvas(new MiniFonts());
        AssertSteady("at the start");
        // By 3.2 seconds a lesson card has had its time, so the hand can show.
        player.Wait(3.2);
        AssertSteady("while the hand shows");
        player.LayRight(0);
        player.Game.Down(player.PointOn(player.Game.sol[1].i));
        player.Game.Move(player.Game.CentreOf(player.Game.sol[1].cells[0]));
        AssertSteady("with a piece held");

        // The frame in which the hand plans its next gesture is no steady one.
        void AssertSteady(string when) => SteadyFrames.AllocateNothing(session, ctx, when, mayAllocate: 1);
    });

    static MiniGameView Open(int board, List<MiniGameResult> results)
    {
        MiniGames.Open(new MiniGameRequest { Job = 7, Board = board, Done = results.Add });
        var view = MiniGameView.Current!;
        // Without this a test could pass on a board other than the one it asked for.
        Assert.Equal(board, ((TapeGame)view.Session.Game).Number);
        return view;
    }
}
