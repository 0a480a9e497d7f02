using System.Collections;

namespace Velmora.MiniGames;

/// <summary>Wins a game with a finger on the simulated touch screen, by the strokes or the pointer that the game itself names.</summary>
public static class AutoPlayer
{
    /// <summary>A routine, one step a frame. It ends when the game is won or closed; the view then closes by itself.</summary>
    public static IEnumerator Play(MiniGameView view, int dragFrames = 8)
    {
        TouchScreen.Finger? held = null;
        while (MiniGameView.Current == view && !view.Session.Won)
        {
            if (view.NextPointer() is var (at, down))
            {
                held ??= down ? TouchScreen.Press(view.ScreenPointOfGame(at)) : null;
                held?.MoveTo(view.ScreenPointOfGame(at));
                if (!down)
                    held?.Lift();
                held = down ? held : null;
            }
            else if (view.Session.Game.NextStroke() is [var press, ..] stroke)
            {
                var finger = TouchScreen.Press(view.ScreenPointOfGame(press));
                yield return null;
                foreach ((var from, var to) in stroke.Zip(stroke.Skip(1)))
                {
                    for (int frame = 1; frame <= dragFrames; frame++)
                    {
                        finger.MoveTo(view.ScreenPointOfGame(Vector2.Lerp(from, to, (float)frame / dragFrames)));
                        yield return null;
                    }
                }
                finger.Lift();
                yield return null;
            }
            yield return null;
        }
        held?.Lift();
    }
}
