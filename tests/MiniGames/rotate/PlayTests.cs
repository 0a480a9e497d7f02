/*
 * Plays the rotate game from opening to result. Open asks MiniGames for a board and hands back the
 * view; input then reaches the game through TouchScreen, Input or the session's pointer calls,
 * with Rig running the frames between. The result comes back through the Done callback into the
 * results list, which AssertEnds reads once the game has closed. The test of quick clicks and the
 * one of steady frames take a Tapper instead and need no view.
 */
using System.Collections;
using Velmora.MiniGames.Rotate;

namespace MiniGameTests.Rotate;

/// <summary>Whole games through the screen: the view, the session and the simulated finger or the mouse.</summary>
public class PlayTests
{
    /// <summary>
    /// Filled by the Done callback and emptied by Open. It is a list so that a result reported
    /// twice would show.
    /// </summary>
    readonly List<MiniGameResult> results = [];

    [Fact]
    public void TheSolverWinsEveryBoardByTouch() => Rig.Run(() =>
    {
        for (int board = 1; board <= RotateGame.BoardCount; board++)
        {
            var view = Open(board);
            // Three drawn frames a tap are too dear for the whole table: most boards get their taps straight from the session.
            for (int taps = 0; board % 20 != 1 && taps < 150 && view.Session.Game.NextTouch() is var (press, _); taps++)
            {
                // NextTouch answers in the game's coordinates, while the session expects its own,
                // which lie OffX further right.
                view.Session.PointerDown(press with { x = press.x + view.Session.OffX });
                view.Session.PointerUp(press with { x = press.x + view.Session.OffX });
            }
            // Finishes whatever is left. Boards 1, 21 and so on up to 321, 17 in all, get every
            // tap from here, through the view.
            var player = AutoPlayer.Play(view);
            Rig.Until(() => !player.MoveNext());
            Assert.True(view.Session is { Won: true, Message: null }, $"board {board} isn't won");
            view.Session.FinishWin();
            AssertEnds(MiniGameResult.Fixed);
        }
    });

    [Fact]
    public void ABoardIsWonWithTheMouse() => Rig.Run(() =>
    {
        var view = Open(9);
        // NextTouch gives null when no tap is left; null doesn't match the pattern, so the loop
        // ends. The 60 is a guard against a board that never gets solved.
        for (int clicks = 0; clicks < 60 && view.Session.Game.NextTouch() is var (press, _); clicks++)
        {
            Input.ReportMouseMove(view.ScreenPointOfGame(press));
            Input.ReportMouseButton(MouseButton.Left, true);
            // A frame has to pass between press and release, or the game might not see the button
            // down at all.
            Rig.Frames();
            Input.ReportMouseButton(MouseButton.Left, false);
            Rig.Frames();
        }
        AssertEnds(MiniGameResult.Fixed);
    });

    [Fact]
    public void TheMousesRightButtonTurnsBackWhatItsLeftOneTurned() => Rig.Run(() =>
    {
        var view = Open(9);
        var game = (RotateGame)view.Session.Game;
        // A copy, because the game may turn tiles within the same array and the comparison would
        // then prove nothing.
        int[] before = [.. game.tiles];
        // The mouse is placed once, so both clicks meet the same tile.
        Input.ReportMouseMove(view.ScreenPointOfGame(game.NextTouch()!.Value.Press));
        Click(MouseButton.Left);
        Assert.NotEqual(before, game.tiles);
        Click(MouseButton.Right);
        Assert.Equal(before, game.tiles);

        static void Click(MouseButton button)
        {
            Input.ReportMouseButton(button, true);
            Rig.Frames();
            Input.ReportMouseButton(button, false);
            Rig.Frames();
        }
    });

    /// <summary>A straight tile would lie as before. Any other is turned round by quick clicks.</summary>
    [Theory]
    [InlineData(true, 1), InlineData(false, 2)]
    public void TwoQuickClicksTurnAStraightTileOnce(bool straight, int turns) => Rig.Run(() =>
    {
        var player = new Tapper(9);
        var game = player.Game;
        // Takes the first loose tile with two arms of the wanted form: 5 and A are straight, 3, 6,
        // 9 and C are corners.
        int tile = Enumerable.Range(0, game.tiles.Length).First(i =>
            game.Turnable(i) && RotateGame.IsStraight(game.tiles[i]) == straight && RotateGame.Bits(game.tiles[i]) == 2);
        // For a straight tile A the first click gives 5 and the second, 0.3 seconds later, must be
        // ignored, as it would bring back A. A corner takes both.
        int expected = RotateGame.Turned(game.tiles[tile], turns);
        player.Tap(tile);
        player.Wait(0.3);
        player.Tap(tile);
        Assert.Equal(expected, game.tiles[tile]);
    });

    [Theory]
    [InlineData(1, Tiers.TEACH, MiniGameResult.Fixed)]
    [InlineData(8, 7, MiniGameResult.Bought)]
    [InlineData(65, 7, MiniGameResult.Cancelled)]
    [InlineData(340, 7, MiniGameResult.Fixed)]
    public void ABoardSurvivesWildTouchesRestartsAndLostFocus(int board, int job, MiniGameResult ending) => Rig.Run(() =>
    {
        var view = Open(board, job, "usb,screw,jumper");
        // Seeded with the board number, so a failing run can be repeated touch by touch.
        var random = new Random(board);
        using var ctx = new VCanvas(new MiniFonts());
        for (int touch = 0; touch < 200 && !view.Session.Won; touch++)
        {
            var finger = TouchScreen.Press(AnyPoint());
            Rig.Frames();
            finger.MoveTo(AnyPoint());
            // One touch in ten loses the focus while the finger is down, and one in sixty restarts
            // the game at that moment.
            App.SetFocus(random.Next(10) > 0);
            if (random.Next(60) == 0)
                view.Session.Begin();
            Rig.Frames();
            App.SetFocus(true);
            finger.Lift();
            Rig.Frames(random.Next(1, 8));
            ctx.Reset();
            view.Session.Draw(ctx);
        }

        if (ending == MiniGameResult.Bought)
            view.Session.Skip();
        else if (ending == MiniGameResult.Cancelled)
            MiniGames.Close();
        var player = AutoPlayer.Play(view);
        // Only the Fixed cases are played to their end. For the others the condition holds at once
        // and the player never moves.
        Rig.Until(() => ending != MiniGameResult.Fixed || !player.MoveNext());
        AssertEnds(ending);
        // Skipping leaves the board solved as well; only closing leaves it undone.
        Assert.Equal(ending != MiniGameResult.Cancelled, ((RotateGame)view.Session.Game).SolvedNow);

        // The range goes past the board on purpose, with negative x among others, so touches
        // beside it are tried too.
        Vector2 AnyPoint() => view.ScreenPointOfGame(new Pt(random.Next(-30, 420), random.Next(100, 700)));
    });

    [Theory]
    [InlineData(1, Tiers.TEACH, null, "en")]
    [InlineData(340, 7, "usb,jumper", "vi")]
    [InlineData(65, 7, null, "fr")]
    public void ASteadyFrameAllocatesNothing(int board, int job, string? lesson, string language) => Rig.Run(() =>
    {
        L.Id = language;
        var player = new Tapper(board, lesson, job);
        // The session wraps the game that the Tapper has already started, so both move the same
        // state.
        var session = new MiniSession(player.Game, job, job, 0, () => "Fix it");
        using var ctx = new VCanvas(new MiniFonts());
        AssertSteady();
        player.Solve();
        AssertSteady();

        void AssertSteady()
        {
            // Lets running animations settle first, since the check is about steady frames, both
            // before and after the win.
            player.Wait(1);
            SteadyFrames.AllocateNothing(session, ctx);
        }
    });

    MiniGameView Open(int board, int job = 7, string? lesson = null)
    {
        results.Clear();
        MiniGames.Open(new MiniGameRequest { Game = "rotate", Job = job, Board = board, RuleLesson = lesson, Done = results.Add });
        var view = MiniGameView.Current!;
        // Stops a test at once if another board than the one asked for was opened.
        Assert.Equal(board, ((RotateGame)view.Session.Game).BoardNumber);
        return view;
    }

    void AssertEnds(MiniGameResult result)
    {
        // Closing may take some frames, so the result is compared after it and not straight after
        // the last tap.
        Rig.Until(() => !MiniGames.IsOpen);
        Assert.Equal([result], results);
    }
}
