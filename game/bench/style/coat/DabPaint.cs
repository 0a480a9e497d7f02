namespace Velmora.Bench;

/// <summary>A round dab with a soft rim. It is used again for each, as a stroke makes many.</summary>
sealed class DabPaint : CanvasPaint
{
    /// <summary>Where the rim begins, as a share of the radius. A larger one makes it harder.</summary>
    const float Rim = 0.72f;

    Vector2 middle;
    float radius;
    Vector4 ink;

    public DabPaint With(Vector2 at, float reach, Colour colour)
    {
        (middle, radius, ink) = (at, MathF.Max(reach, 0.0001f), Pm(colour));
        return this;
    }

    public override Vector4 At(float x, float y)
    {
        float away = MathF.Min(Vector2.Distance(new Vector2(x, y), middle) / radius, 1);
        return away <= Rim ? ink : ink - (away - Rim) / (1 - Rim) * ink;
    }
}
