using Testing;
using Velmora.MiniGames;

namespace Look;

/// <summary>What the scenes of the puzzles share: opening one in the real view, and playing it by touch.</summary>
abstract class PuzzleScene<T> : Exhibit where T : MiniGame, new()
{
    protected static readonly string[] Languages = ["de", "fr", "it", "es"];

    protected override int StripColumns => 4;

    protected static MiniGameView View => MiniGameView.Current!;

    protected static T Game => (T)View.Session.Game;

    protected static void Open(int board, string language = "en", string? lesson = null, int job = 14)
    {
        Resources.AddPainter("Tutorial/hand", PointingHand.Paint);
        MiniGames.CashSkipAllowed = () => true;
        L.Id = language;
        string part = L.Vi ? "Bo mạch đèn" : "Lamp board";
        MiniGames.Open(new MiniGameRequest { Game = new T().Key, Job = job, Board = board, RuleLesson = lesson, Title = part });
        Rig.Seconds(0.5);
    }

    protected static void Tap(Pt at) => Drag([at]);

    /// <summary>Presses at the first point and moves through the others. The finger stays down.</summary>
    protected static TouchScreen.Finger Hold(params IReadOnlyList<Pt> points)
    {
        var finger = TouchScreen.Press(View.ScreenPointOfGame(points[0]));
        Rig.Frames();
        foreach ((var from, var to) in points.Zip(points.Skip(1)))
        {
            for (int step = 1; step <= 4; step++, Rig.Frames())
                finger.MoveTo(View.ScreenPointOfGame(Vector2.Lerp(from, to, step / 4f)));
        }
        return finger;
    }

    protected static void Drag(params IReadOnlyList<Pt> points)
    {
        Hold(points).Lift();
        Rig.Frames(2);
    }

    /// <summary>Makes so many of the solver's moves, or all of them.</summary>
    protected static void Play(int moves = int.MaxValue)
    {
        for (int move = 0; move < moves && !Game.Won; move++)
        {
            Rig.Until(() => Game.Won || Game.NextStroke() != null);
            if (Game.NextStroke() is { } stroke)
                Drag(stroke);
        }
    }

    /// <summary>Lets the automatic player play until something is so. Its finger may stay down; the routine can be given again.</summary>
    protected static void PlayUntil(System.Collections.IEnumerator player, Func<bool> reached)
    {
        for (int frame = 0; frame < 6000 && !reached() && player.MoveNext(); frame++)
            Rig.Frames();
    }

    protected void AddAfter(double seconds)
    {
        Rig.Seconds(seconds);
        AddToStrip();
    }
}
