namespace Tarvik.UI;

/// <summary>How a motion gathers and loses speed. Settings hold the numbers.</summary>
public enum MotionEase
{
    Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc, InElastic, OutElastic, InOutElastic,
    InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce,

    /// <summary>A designer's own curve; where none is given, a straight line.</summary>
    Custom,
}

public static class MotionEaseExtensions
{
    static readonly Func<float, float>[] curves =
    [
        Ease.Linear, Ease.InSine, Ease.OutSine, Ease.InOutSine, Ease.InQuad, Ease.OutQuad, Ease.InOutQuad, Ease.InCubic, Ease.OutCubic,
        Ease.InOutCubic, Ease.InQuart, Ease.OutQuart, Ease.InOutQuart, Ease.InQuint, Ease.OutQuint, Ease.InOutQuint, Ease.InExpo,
        Ease.OutExpo, Ease.InOutExpo, Ease.InCirc, Ease.OutCirc, Ease.InOutCirc, Ease.InElastic, Ease.OutElastic, Ease.InOutElastic,
        Ease.InBack, Ease.OutBack, Ease.InOutBack, Ease.InBounce, Ease.OutBounce, Ease.InOutBounce, Ease.Linear,
    ];

    /// <summary>A number out of the settings that names no curve is a straight line.</summary>
    public static Func<float, float> Curve(this MotionEase ease) =>
        (uint)ease < (uint)curves.Length ? curves[(int)ease] : Ease.Linear;
}
