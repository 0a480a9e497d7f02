namespace Velmora.MiniGames;

/// <summary>A transform of the plane: x' = a x + c y + e, y' = b x + d y + f.</summary>
public readonly record struct M2(float a, float b, float c, float d, float e, float f)
{
    public static readonly M2 Identity = new(1, 0, 0, 1, 0, 0);

    /// <summary>The mean of its two scales: what line widths and dashes grow by.</summary>
    public float Scale => MathF.Sqrt(MathF.Abs(a * d - b * c));

    public Vector2 Apply(float x, float y) => new(a * x + c * y + e, b * x + d * y + f);

    public Vector2 Apply(Vector2 p) => Apply(p.X, p.Y);

    /// <summary>The identity where there is no inverse.</summary>
    public M2 Inverse()
    {
        float det = a * d - b * c;
        if (MathF.Abs(det) < 1e-12f)
            return Identity;
        return new M2(d / det, -b / det, -c / det, a / det, (c * f - d * e) / det, (b * e - a * f) / det);
    }
}
