using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Tape;

namespace Look;

/// <summary>What the tape puzzle's scenes share: opening a board, and playing it with a finger.</summary>
abstract class TapeExhibit : Exhibit
{
    protected static MiniGameView View => MiniGameView.Current!;

    protected static TapeGame Game => (TapeGame)View.Session.Game;

    protected static void Open(int board, string language = "en", string? lesson = null, int job = 14)
    {
        Resources.AddPainter("Tutorial/hand", PointingHand.Paint);
        MiniGames.CashSkipAllowed = () => true;
        L.Id = language;
        string part = L.Vi ? "Bo mạch nguồn" : "Power board";
        MiniGames.Open(new MiniGameRequest { Job = job, Board = board, RuleLesson = lesson, Title = part });
        Rig.Seconds(0.5);
    }

    /// <summary>Taps the piece of a placement into its turn.</summary>
    protected static void Turn(int placement)
    {
        while (Game.Bot()[placement] is { taps: > 0 } step)
        {
            TouchScreen.Tap(View.ScreenPointOfGame(step.press));
            Rig.Seconds(0.4);
        }
    }

    /// <summary>Carries the piece of a placement to its place, or beside it, and keeps hold of it.</summary>
    protected static TouchScreen.Finger Carry(int placement, Vector2 beside = default)
    {
        Turn(placement);
        var step = Game.Bot()[placement];
        var finger = TouchScreen.Press(View.ScreenPointOfGame(step.press));
        Rig.Frames();
        finger.MoveTo(View.ScreenPointOfGame(step.drop + beside));
        Rig.Seconds(0.7);
        return finger;
    }

    protected static void Lay(params int[] placements)
    {
        foreach (int placement in placements)
        {
            Carry(placement).Lift();
            Rig.Seconds(0.7);
        }
    }
}
