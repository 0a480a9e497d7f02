/*
 * Draws a share as a fill whose width follows Shown. Setting Target changes nothing on screen by
 * itself: Tick moves Shown towards it at a steady rate, and Jump sets both at once.
 */
namespace Velmora.UI;

/// <summary>A bar with round ends that glides to its share of a width.</summary>
public sealed class Bar
{
    const float SecondsToFill = 0.35f;

    readonly Picture fill;
    readonly Vector2 size;

    public Bar(CanvasPart parent, Piece piece, float x, float y, float w, float h)
    {
        size = new Vector2(w, h);
        fill = UiKit.Img("fill", parent, piece.Cut(w, h), x, y, w, h, sliced: true);
        Jump(0);
    }

    public float Target { get; set; }
    public float Shown { get; private set; }

    public void Jump(float share)
    {
        Shown = Target = share;
        Tick(0);
    }

    public void Tick(float dt)
    {
        Shown = Maths.MoveTowards(Shown, Maths.Clamp01(Target), dt / SecondsToFill);
        fill.Node.Active = Shown > 0.001f;
        // The width stays at least the height, so the round ends fit: at 133 by 10, a share of
        // 0.03 gives 10, not 4.
        fill.Rect.Size = size with { X = MathF.Max(size.Y, Shown * size.X) };
    }
}
