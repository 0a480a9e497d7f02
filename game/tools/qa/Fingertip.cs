using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// One finger on the simulated touch screen, or the mouse. Points are screen pixels; each move is a routine that takes about as long as
/// a person's.
/// </summary>
public sealed class Fingertip(bool mouse = false)
{
    TouchScreen.Finger? finger;

    public ScriptedMouse Mouse { get; init; } = new();
    public bool IsMouse => mouse;
    public Vector2 At { get; private set; }

    /// <param name="button">Only the mouse has a choice.</param>
    public IEnumerator Press(Vector2 point, MouseButton button = MouseButton.Left)
    {
        (At, WhoPlays.Fingertip) = (point, true);
        if (mouse)
        {
            Mouse.MoveTo(point);
            Mouse.Button(button, pressed: true);
        }
        else
        {
            finger = TouchScreen.Press(point);
        }
        yield return null;
    }

    /// <summary>Speeds up and slows down; the goal may move meanwhile.</summary>
    public IEnumerator Slide(Func<Vector2> goal, float seconds)
    {
        var from = At;
        for (float elapsed = 0f; elapsed < seconds;)
        {
            elapsed += Clock.UnscaledDelta;
            MoveTo(Vector2.Lerp(from, goal(), Maths.Smooth(Maths.Clamp01(elapsed / seconds))));
            yield return null;
        }
    }

    public IEnumerator Slide(Vector2 goal, float seconds) => Slide(() => goal, seconds);

    public void MoveTo(Vector2 point)
    {
        At = Vector2.Clamp(point, Vector2.Zero, Screen.Size);
        if (mouse)
            Mouse.MoveTo(At);
        else
            finger?.MoveTo(At);
    }

    public IEnumerator Lift(MouseButton button = MouseButton.Left)
    {
        LetGo(button);
        yield return null;
    }

    public void LetGo(MouseButton button = MouseButton.Left)
    {
        if (mouse)
            Mouse.Button(button, pressed: false);
        finger?.Lift();
        finger = null;
    }

    public IEnumerator Tap(Vector2 point)
    {
        yield return Press(point);
        yield return Lift();
    }
}
