/*
 * Numbers the curves for UIExtensions.Ease; the order must match its clampedCurves table.
 */
namespace Tarvik.UI;

public enum ClampEase
{
    Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo, InSine, OutSine, InOutSine, InBack, OutBack, InOutBack,
}
