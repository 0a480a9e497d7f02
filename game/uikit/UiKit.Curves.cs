namespace Velmora.UIKit;

// The timing curves of CSS, on which panels move.
public static partial class UiKit
{
    const int NewtonSteps = 8;

    public static float EaseCss(float t) => Bezier(0.25f, 0.1f, 0.25f, 1, t);

    public static float EaseInOutCss(float t) => Bezier(0.42f, 0, 0.58f, 1, t);

    public static float EaseOutCss(float t) => Bezier(0, 0, 0.58f, 1, t);

    public static float EaseInCss(float t) => Bezier(0.42f, 0, 1, 1, t);

    /// <summary>The height, at time <paramref name="t"/>, of the curve from (0, 0) to (1, 1) with these control points.</summary>
    public static float Bezier(float x1, float y1, float x2, float y2, float t)
    {
        if (t <= 0 || t >= 1)
            return Maths.Clamp01(t);
        float u = t;
        for (int step = 0; step < NewtonSteps; step++)
        {
            float error = B(x1, x2, u) - t;
            float slope = DB(x1, x2, u);
            if (MathF.Abs(error) < 0.00001f || MathF.Abs(slope) < 0.000001f)
                break;
            u -= error / slope;
        }
        return B(y1, y2, Maths.Clamp01(u));
    }

    /// <summary>One coordinate of the curve, for the control values <paramref name="a"/> and <paramref name="b"/>.</summary>
    public static float B(float a, float b, float u) => u * u * u + 3 * a * u * (1 - u) * (1 - u) + 3 * b * u * u * (1 - u);

    /// <summary>The derivative of <see cref="B"/>.</summary>
    public static float DB(float a, float b, float u) => 3 * a * (1 - u) * (1 - u) + 6 * (b - a) * u * (1 - u) + 3 * (1 - b) * u * u;
}
