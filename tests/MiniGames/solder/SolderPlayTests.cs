/*
 * Opens soldering boards in the real view and plays them to the end, then checks that the session
 * closes with one result. `Open` clears the result list, opens a board and hands back its game;
 * `AssertFixed` waits for the closing and reads that list. In between, input comes from the
 * automatic player, a finger or the mouse, in screen coordinates converted from game points. The
 * allocation test stands apart and builds its own session.
 */
using System.Collections;
using Velmora.MiniGames.Solder;

namespace MiniGameTests.Solder;

/// <summary>Whole games through the screen: the view, the session and the simulated finger or the mouse.</summary>
public class SolderPlayTests
{
    /// <summary>
    /// Filled by the `Done` callback given in `Open`, and read in `AssertFixed` once the view has
    /// closed.
    /// </summary>
    readonly List<MiniGameResult> results = [];

    static MiniGameView View => MiniGameView.Current!;

    [Fact]
    public void TheSolverWinsEveryBoardByTouch() => Rig.Run(() =>
    {
        for (int no = 1; no <= SolderGame.BOARDS.Count; no++)
        {
            var game = Open(no);
            var player = AutoPlayer.Play(View, dragFrames: 2);
            // The player is an enumerator that does one step per `MoveNext`, so frames run between
            // its steps until it has no more.
            Rig.Until(() => !player.MoveNext());
            Assert.True(game.Won && View.Session.Message == null, $"board {no}: {View.Session.Message}");
            View.Session.FinishWin();
            AssertFixed();
        }
    });

    [Fact]
    public void AMouseHoldsTheTipAtItsCursor() => Rig.Run(() =>
    {
        var game = Open(15);
        Mouse(game.Bot().stand, pressed: true);
        foreach (var joint in game.Bot().order)
        {
            Mouse(joint, pressed: true);
            // The tip is held to the cursor while the game lasts; after the win it may leave.
            Assert.True(game.Won || Vector2.Distance(joint, game.IronTip) < 1);
        }
        Mouse(default, pressed: false);
        AssertFixed();

        static void Mouse(Pt at, bool pressed)
        {
            Input.ReportMouseMove(View.ScreenPointOfGame(at));
            // The button is reported just when its state changes, after the cursor has moved, so
            // going from joint to joint stays one unbroken drag.
            if (pressed != Input.Mouse(MouseButton.Left).Pressed)
                Input.ReportMouseButton(MouseButton.Left, pressed);
            Rig.Seconds(0.3);
        }
    });

    [Theory]
    [InlineData(9, false)]
    [InlineData(15, true)]
    [InlineData(186, false)]
    [InlineData(366, true)]
    public void ABoardSurvivesWildStrokesRestartsAndLostFocus(int board, bool byDemo) => Rig.Run(() =>
    {
        var game = Open(board);
        var random = new Random(board);
        int most = 0;
        for (int stroke = 0; stroke < 40 && !game.Won; stroke++)
        {
            var finger = TouchScreen.Press(AnyPoint());
            for (int move = 0; move < 12 && !game.Won; move++)
            {
                Rig.Frames(random.Next(1, 8));
                finger.MoveTo(AnyPoint());
                most = Math.Max(most, game.DoneN);
                // Restarts and lost focus may come at any move, and the total must still equal the
                // sum over the lines.
                Assert.Equal(game.DoneN, game.LineState.Sum(line => line.done));
                if (random.Next(60) == 0)
                    View.Session.Begin();
                // Focus is lost in about one move of sixty and comes back with the next call that
                // draws another number.
                App.SetFocus(random.Next(60) > 0);
            }
            App.SetFocus(true);
            // The demo is started on the last stroke while the finger is still down, so the two
            // compete for the iron.
            if (byDemo && stroke == 39)
                View.Session.AutoSolve();
            finger.Lift();
            Rig.Frames(3);
        }
        // Guards the test itself: strokes that missed the joints would pass the checks above
        // without proving anything.
        Assert.True(most >= 3, "the strokes hardly reached the board");
        var solver = AutoPlayer.Play(View, dragFrames: 2);
        Rig.Until(() => !solver.MoveNext());
        Assert.Equal(0, game.Left);
        AssertFixed();

        // One point in four lies anywhere, even off the board; the rest fall within 25 of a joint,
        // so that lines do get soldered.
        Vector2 AnyPoint() => View.ScreenPointOfGame(random.Next(4) == 0
            ? new Pt(random.Next(-30, 420), random.Next(80, 700))
            : game.Data.pts[random.Next(game.Data.pts.Count)] + new Vector2(random.Next(-25, 25), random.Next(-25, 25)));
    });

    [Theory]
    [InlineData(0, Tiers.TEACH, "en")]
    [InlineData(186, 7, "vi")]
    public void ASteadyFrameAllocatesNothing(int board, int job, string language) => Rig.Run(() =>
    {
        L.Id = language;
        var player = new Solderer(board, "double", job);
        var session = new MiniSession(player.Game, job, job, 0, () => "Fix it");
        using var ctx = new VCanvas(new MiniFonts());
        player.Wait(1.5);
        SteadyFrames.AllocateNothing(session, ctx);
        // Leaving out the last joint keeps one pass open, so the frames measured next belong to a
        // running game with tin on it, not to a won one.
        player.Trace(player.Game.Data.sol.SkipLast(1));
        player.Wait(0.3);
        SteadyFrames.AllocateNothing(session, ctx);
    });

    SolderGame Open(int board)
    {
        results.Clear();
        MiniGames.Open(new MiniGameRequest { Game = "solder", Job = 7, Board = board, RuleLesson = "diode,double", Done = results.Add });
        return (SolderGame)View.Session.Game;
    }

    void AssertFixed()
    {
        Rig.Until(() => !MiniGames.IsOpen);
        Assert.Equal([MiniGameResult.Fixed], results);
    }
}
