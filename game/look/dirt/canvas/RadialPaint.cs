namespace Velmora.Look;

/// <summary>Stop 0 lies at the centre, stop 1 on the circle.</summary>
public sealed class RadialPaint(float cx, float cy, float r) : GradientPaint
{
    readonly float r = MathF.Max(r, 0.0001f);

    public override Vector4 At(float x, float y) => Eval(MathF.Sqrt((x - cx) * (x - cx) + (y - cy) * (y - cy)) / r);
}
