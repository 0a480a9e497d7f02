/*
 * Opens a board in MiniGameView, plays it with random touches and interruptions, then has
 * AutoPlayer finish it and expects exactly one result. TouchCarelessly chooses a piece and a
 * target and plays them through Drag, which leaves the finger down so that its caller decides what
 * happens before the lift. AssertSound follows each touch and checks the state of all pieces. Game
 * points are turned into screen points by the view, so the touches go through it and not straight
 * to the game.
 */
using static Velmora.MiniGames.Tape.TapeGame;

namespace MiniGameTests;

/// <summary>Careless hands and interruptions, through the view: no piece may get lost, and the board can still be finished.</summary>
public class RoughPlayTests
{
    const int Touches = 150;

    [Theory]
    [InlineData(1, Tiers.TEACH, false)]
    [InlineData(14, 7, false)]
    [InlineData(60, 7, true)]
    [InlineData(114, 7, false)]
    [InlineData(120, 7, true)]
    [InlineData(164, 7, false)]
    public void ABoardSurvivesRandomTouchesRestartsAndLostFocus(int board, int job, bool byDemo) => Rig.Run(() =>
    {
        List<MiniGameResult> results = [];
        MiniGames.Open(new MiniGameRequest { Job = job, Board = board, RuleLesson = "post,double", Done = results.Add });
        var view = MiniGameView.Current!;
        var game = (TapeGame)view.Session.Game;
        // The board number is the seed, so each row repeats its own sequence of choices.
        var random = new Random(board);
        int mostLaid = 0;
        for (int touch = 0; touch < Touches && !game.Won; touch++)
        {
            TouchCarelessly(view, game, random);
            AssertSound(game);
            mostLaid = Math.Max(mostLaid, game.pcs.Count(piece => piece.at != null));
        }
        // Guards against a run that passes because its touches hit nothing.
        Assert.True(mostLaid >= 2, "the touches hardly reached the board");

        if (byDemo)
        {
            // The finger is not lifted, so AutoSolve has to cope with a piece that may still be in
            // hand.
            Drag(view, PointOn(game.pcs[0], random), AnyPoint(random));
            view.Session.AutoSolve();
        }
        var solver = AutoPlayer.Play(view, dragFrames: 2);
        Rig.Until(() => !solver.MoveNext());
        AssertSound(game);
        Assert.Equal(game.Total(), game.Covered());
        Rig.Until(() => !MiniGames.IsOpen);
        Assert.Equal([MiniGameResult.Fixed], results);
    });

    static void TouchCarelessly(MiniGameView view, TapeGame game, Random random)
    {
        var piece = game.pcs[random.Next(game.pcs.Length)];
        var from = random.Next(5) == 0 ? AnyPoint(random) : PointOn(piece, random);
        var to = random.Next(5) switch { 0 => from, 1 => AnyPoint(random), _ => DropForAnyFit(game, piece, from, random) ?? from };
        var finger = Drag(view, from, to);
        // All of this happens with the finger still down. Of the 30 numbers, 0 restarts, 1 to 3
        // take the focus away, 4 to 6 add a second touch, and the other 23 do nothing.
        switch (random.Next(30))
        {
            case 0:
                view.Session.Begin();
                break;
            case <= 3:
                App.SetFocus(false);
                Rig.Frames(2);
                // The finger has not lifted yet, so the loss of focus alone must have let the
                // piece go.
                AssertSound(game);
                App.SetFocus(true);
                break;
            case <= 6:
                TouchScreen.Tap(view.ScreenPointOfGame(AnyPoint(random)));
                break;
        }
        Rig.Frames();
        finger.Lift();
        Rig.Frames(random.Next(3, 12));
    }

    static TouchScreen.Finger Drag(MiniGameView view, Pt from, Pt to)
    {
        var finger = TouchScreen.Press(view.ScreenPointOfGame(from));
        Rig.Frames();
        finger.MoveTo(view.ScreenPointOfGame(to));
        Rig.Frames();
        return finger;
    }

    /// <summary>On the board, on the tray or beside them, but on no skip button.</summary>
    static Pt AnyPoint(Random random) => new(random.Next(-30, 420), random.Next(80, 710));

    static Pt PointOn(Piece piece, Random random)
    {
        var q = piece.shape[random.Next(piece.shape.Length)];
        return piece.pos + new Vector2(q.x + random.NextSingle(), q.y + random.NextSingle()) * piece.k;
    }

    static Pt? DropForAnyFit(TapeGame game, Piece piece, Pt heldAt, Random random)
    {
        int[] corners = [.. Enumerable.Range(0, game.W * game.H).Where(c => game.WhyAt(piece.slot, 0, c % game.W, c / game.W) == null)];
        if (corners.Length == 0)
            return null;
        // The grip is measured from piece.pos in units of piece.k, so it carries over to game.s.
        // Gripped at (1.5, 0.5), the target is one game.s to the right of the corner's centre, and
        // LIFT below that.
        var grab = ((Vector2)heldAt - (Vector2)piece.pos) / piece.k;
        return game.CentreOf(corners[random.Next(corners.Length)]) + ((grab - new Vector2(0.5f)) * game.s + new Vector2(0, LIFT));
    }

    static void AssertSound(TapeGame game) => Assert.All(game.pcs, piece =>
    {
        Assert.False(piece.drag, "a piece stays in the air");
        // One sum covers all five values: a NaN or an infinity in any of them puts it out of
        // range.
        Assert.InRange(piece.pos.x + piece.pos.y + piece.k + piece.tilt.Value + piece.height.Value, -1000, 2000);
        Assert.Null(piece.at is { } at ? game.WhyAt(piece.slot, 0, at.x, at.y) : null);
    });
}
