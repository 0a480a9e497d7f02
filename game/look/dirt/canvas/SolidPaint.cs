namespace Velmora.Look;

public sealed class SolidPaint(Colour c) : CanvasPaint
{
    /// <summary>Premultiplied. Who draws every frame keeps one paint and changes this.</summary>
    public Vector4 pm = Pm(c);

    public override Vector4 At(float x, float y) => pm;
}
