using System.Diagnostics;

namespace Mouse;

/// <summary>Moves the cursor of the X display, whose top left the window must fill. The game hears of it only through its window.</summary>
sealed class RealCursor : ScriptedMouse
{
    (int x, int y) at = (-1, -1);

    public int Events { get; private set; }

    public override void MoveTo(Vector2 point)
    {
        var pixel = (x: Maths.RoundHalfUp(point.X), y: Maths.RoundHalfUp(Screen.Height - point.Y));
        if (pixel != at)
            Send($"mousemove {pixel.x} {pixel.y}");
        at = pixel;
    }

    public override void Button(MouseButton button, bool pressed) =>
        Send($"{(pressed ? "mousedown" : "mouseup")} {button switch { MouseButton.Left => 1, MouseButton.Middle => 2, _ => 3 }}");

    public override void Wheel(float notches) =>
        Send($"click --delay 0 --repeat {MathF.Ceiling(MathF.Abs(notches))} {(notches > 0 ? 4 : 5)}");

    /// <summary>Once the tool has ended the display has the event, so the next frame finds it however busy the machine is.</summary>
    void Send(string command)
    {
        using var tool = Process.Start("xdotool", command);
        tool.WaitForExit();
        if (tool.ExitCode != 0)
            throw new InvalidOperationException($"xdotool {command} failed");
        Events++;
    }
}
