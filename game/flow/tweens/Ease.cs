namespace Velmora.Flow;

/// <summary>Easing curves: each gives 0 at 0 and 1 at 1.</summary>
public static class Ease
{
    const float Overshoot = 1.70158f;

    public static float Linear(float t) => t;

    public static float InCubic(float t) => t * t * t;

    public static float OutCubic(float t) => 1 - InCubic(1 - t);

    public static float InOutCubic(float t) => t < 0.5f ? 4 * InCubic(t) : 1 - InCubic(2 - 2 * t) / 2;

    /// <summary>Goes a tenth past its goal before it settles.</summary>
    public static float OutBack(float t)
    {
        float u = t - 1;
        return 1 + (Overshoot + 1) * u * u * u + Overshoot * u * u;
    }
}
