/*
 * Offers the motion curves under a second set of names, looked up once by name and then by index.
 */
namespace Tarvik.UI;

/// <summary>
/// The values index the curve table, so they must run from 0 without gaps. Without "Ease" each name
/// must be one of MotionEase's: EaseInQuad becomes InQuad.
/// </summary>
public enum EasingType
{
    Linear, EaseInQuad, EaseOutQuad, EaseInOutQuad, EaseInCubic, EaseOutCubic, EaseInOutCubic, EaseInQuart, EaseOutQuart, EaseInOutQuart,
    EaseInQuint, EaseOutQuint, EaseInOutQuint, EaseInSine, EaseOutSine, EaseInOutSine, EaseInExpo, EaseOutExpo, EaseInOutExpo, EaseInCirc,
    EaseOutCirc, EaseInOutCirc, EaseInBack, EaseOutBack, EaseInOutBack, EaseInElastic, EaseOutElastic, EaseInOutElastic, EaseInBounce,
    EaseOutBounce, EaseInOutBounce,
}

public static class EasingFunctions
{
    /// <summary>The same curves as a motion's, which has them under other numbers.</summary>
    static readonly Func<float, float>[] curves =
        [.. Enum.GetNames<EasingType>().Select(static name => Enum.Parse<MotionEase>(name.Replace("Ease", "")).Curve())];

    public static float Ease(float t, EasingType type) => curves[(int)type](t);
}
