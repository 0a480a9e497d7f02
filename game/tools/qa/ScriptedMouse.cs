namespace Velmora.Tools;

/// <summary>The mouse of a scripted player. This one reports straight to the engine; another may move the system's real cursor.</summary>
public class ScriptedMouse
{
    /// <param name="point">In screen pixels.</param>
    public virtual void MoveTo(Vector2 point) => Input.ReportMouseMove(point);

    public virtual void Button(MouseButton button, bool pressed) => Input.ReportMouseButton(button, pressed);

    /// <param name="notches">Positive is away from the player.</param>
    public virtual void Wheel(float notches) => Input.ReportWheel(notches);
}
