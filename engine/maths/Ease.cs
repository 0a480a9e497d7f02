/*
 * Bends a progress t so that a motion gathers or loses speed on its way. Most Out curves are the
 * In curve turned round, 1 - In(1 - t), but the sines are written out and bounce is built from its
 * Out. InOut plays a half-size In up to 0.5 and then its mirror image, so the halves meet at 0.5.
 * Not every curve holds t to 0..1: Linear and InCubic run on beyond it, while InExpo stays 0 below
 * 0.
 */
namespace Engine;

/// <summary>Easing curves: each gives 0 at 0 and 1 at 1. "In" starts gently, "Out" ends gently.</summary>
public static class Ease
{
    /// <summary>
    /// With overshoot s, Back dips to -4s³ / (27(s + 1)²), which is a tenth for 1.70158. InOutBack
    /// halves its output, so it needs the larger value, about 2.595: that dips a fifth, and a tenth
    /// is left.
    /// </summary>
    const float Overshoot = 1.70158f, OvershootBothWays = Overshoot * 1.525f;
    const float Swing = MathF.Tau / 3, SwingBothWays = MathF.Tau / 4.5f;

    public static float Linear(float t) => t;

    public static float InSine(float t) => 1 - MathF.Cos(t * MathF.PI / 2);
    public static float OutSine(float t) => MathF.Sin(t * MathF.PI / 2);
    public static float InOutSine(float t) => (1 - MathF.Cos(t * MathF.PI)) / 2;

    public static float InQuad(float t) => t * t;
    public static float OutQuad(float t) => 1 - InQuad(1 - t);
    /// <summary>
    /// 2 * InQuad(t) equals InQuad(2 * t) / 2; the higher powers do the same with 4, 8 and 16.
    /// </summary>
    public static float InOutQuad(float t) => t < 0.5f ? 2 * InQuad(t) : 1 - InQuad(2 - 2 * t) / 2;

    public static float InCubic(float t) => t * t * t;
    public static float OutCubic(float t) => 1 - InCubic(1 - t);
    public static float InOutCubic(float t) => t < 0.5f ? 4 * InCubic(t) : 1 - InCubic(2 - 2 * t) / 2;

    public static float InQuart(float t) => t * t * t * t;
    public static float OutQuart(float t) => 1 - InQuart(1 - t);
    public static float InOutQuart(float t) => t < 0.5f ? 8 * InQuart(t) : 1 - InQuart(2 - 2 * t) / 2;

    public static float InQuint(float t) => t * t * t * t * t;
    public static float OutQuint(float t) => 1 - InQuint(1 - t);
    public static float InOutQuint(float t) => t < 0.5f ? 16 * InQuint(t) : 1 - InQuint(2 - 2 * t) / 2;

    /// <summary>
    /// The power alone would give 2^-10, about 0.001, at 0.
    /// </summary>
    public static float InExpo(float t) => t <= 0 ? 0 : MathF.Pow(2, 10 * t - 10);
    public static float OutExpo(float t) => 1 - InExpo(1 - t);
    public static float InOutExpo(float t) => t < 0.5f ? InExpo(2 * t) / 2 : 1 - InExpo(2 - 2 * t) / 2;

    /// <summary>
    /// Max keeps the root from NaN when t goes past 1.
    /// </summary>
    public static float InCirc(float t) => 1 - MathF.Sqrt(MathF.Max(0, 1 - t * t));
    public static float OutCirc(float t) => 1 - InCirc(1 - t);
    public static float InOutCirc(float t) => t < 0.5f ? InCirc(2 * t) / 2 : 1 - InCirc(2 - 2 * t) / 2;

    /// <summary>Swings ever wider before it leaves.</summary>
    public static float InElastic(float t) => t is <= 0 or >= 1 ? t : -InExpo(t) * MathF.Sin((10 * t - 10.75f) * Swing);

    public static float OutElastic(float t) => 1 - InElastic(1 - t);

    public static float InOutElastic(float t)
    {
        if (t is <= 0 or >= 1)
            return t;
        // At 0.5 the sine stands at -90 degrees, so swing is -0.5 and both branches below give
        // 0.5.
        float swing = MathF.Sin((20 * t - 11.125f) * SwingBothWays) / 2;
        return t < 0.5f ? -InExpo(2 * t) * swing : 1 + InExpo(2 - 2 * t) * swing;
    }

    /// <summary>Steps back before it leaves.</summary>
    public static float InBack(float t) => Back(t, Overshoot);

    /// <summary>Goes a tenth past its goal before it settles.</summary>
    public static float OutBack(float t) => 1 - InBack(1 - t);

    public static float InOutBack(float t) =>
        t < 0.5f ? Back(2 * t, OvershootBothWays) / 2 : 1 - Back(2 - 2 * t, OvershootBothWays) / 2;

    public static float InBounce(float t) => 1 - OutBounce(1 - t);

    /// <summary>Falls on its goal and bounces three times, ever lower.</summary>
    public static float OutBounce(float t)
    {
        // Steepness is 2.75 squared, so the first parabola reaches 1 at t = part. The second spans
        // half a part either side of its low point: 0.75 + 0.25 is 1 again.
        const float steepness = 7.5625f, part = 1 / 2.75f;
        return t switch
        {
            < part => steepness * t * t,
            < 2 * part => 0.75f + steepness * InQuad(t - 1.5f * part),
            < 2.5f * part => 0.9375f + steepness * InQuad(t - 2.25f * part),
            _ => 0.984375f + steepness * InQuad(t - 2.625f * part),
        };
    }

    public static float InOutBounce(float t) => t < 0.5f ? InBounce(2 * t) / 2 : 1 - InBounce(2 - 2 * t) / 2;

    static float Back(float t, float overshoot) => t * t * ((overshoot + 1) * t - overshoot);
}
