/*
 * Swings the element along a direction on a sine of the clock, around the position it had when
 * enabled, and puts it back there when disabled.
 */
namespace Tarvik.UI;

/// <summary>Moves a pointing arrow to and fro.</summary>
public sealed class UITutorialArrowPulse : CanvasPart
{
    public Vector2 _direction = new(0, -1);
    public float _distance = 20;

    /// <summary>In radians a second.</summary>
    public float _speed = 3;

    Vector2 _basePos;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _basePos = Rect.Position;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Rect.Position = _basePos;
    }

    /// <summary>
    /// The offset is taken from the base, not the last position, so it doesn't drift.
    /// </summary>
    protected override void OnTick() => Rect.Position = _basePos + _direction.Normalised * _distance * (float)Math.Sin(Clock.Time * _speed);
}
