/*
 * Fades the background to 0 and calls back at the end of the fade, or at once when there is no
 * background.
 */
namespace Tarvik.UI;

public sealed class UIClaimRewardsFadeClose : UIClaimRewardsCloseBehaviour
{
    public Graphic? _background;
    public float _fadeDuration = 0.3f;

    TweenHandle _handle;

    public override void Close(Action onComplete)
    {
        _handle.Cancel();
        if (_background.Exists())
            _handle = _background.FadeAlpha(0, _fadeDuration, onComplete: onComplete);
        else
            onComplete();
    }
}
