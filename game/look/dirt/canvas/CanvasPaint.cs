namespace Velmora.Look;

/// <summary>What a canvas draws with: a premultiplied colour at every point.</summary>
public abstract class CanvasPaint
{
    public abstract Vector4 At(float x, float y);

    /// <summary>A straight colour from channels on a scale of 0 to 255; only the alpha is clamped.</summary>
    public static Colour Rgba(float r, float g, float b, float a) => new(r / 255, g / 255, b / 255, Maths.Clamp01(a));

    public static Vector4 Pm(Colour c) => new(c.Rgb * c.A, c.A);
}
