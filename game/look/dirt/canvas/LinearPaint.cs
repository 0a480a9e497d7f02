/*
 * Projects a point onto the line between two ends to get its gradient place; a line without length
 * gives 0.
 */
namespace Velmora.Look;

public sealed class LinearPaint : GradientPaint
{
    readonly float x0, y0, dx, dy, l2;

    public LinearPaint(float x0, float y0, float x1, float y1)
    {
        (this.x0, this.y0, dx, dy) = (x0, y0, x1 - x0, y1 - y0);
        l2 = dx * dx + dy * dy;
    }

    public override Vector4 At(float x, float y) => Eval(l2 > 1e-9f ? ((x - x0) * dx + (y - y0) * dy) / l2 : 0);
}
