using System.Collections;

namespace Tarvik.UI;

/// <summary>Fades a screen in while it pops up, and out while it shrinks away. It plays on while the game is paused.</summary>
public sealed class UIAnimationLightPopup : UIAnimation
{
    static readonly Curve pop = new(
        new(0, 0), new(0.2541534f, 0.7062241f, 2.5f, 2.5f), new(1, 0.9947891f, -1.039176f, -1.039176f));

    /// <summary>The part that is scaled; unless it is set, the screen's child "Viewport".</summary>
    public Node? viewport;

    public Curve fadeCurve = Curve.EaseInOut;
    public Curve scaleShowCurve = pop, scaleHideCurve = pop;
    public float scaleFactorStart = 0.75f;
    public bool useFade = true, useScale = true;

    /// <summary>Otherwise the screen is simply there, or gone.</summary>
    public bool animateShow = true, animateHide = true;

    CanvasGroup? _canvasGroup;
    Routine? _currentAnimation;

    public override void Init(UIBase parentUIBase)
    {
        _canvasGroup = parentUIBase.canvasGroup;
        viewport ??= parentUIBase.Node.Find("Viewport");
    }

    public override void Show(UIBase parentUIBase) =>
        Play(animateShow, ShowSeconds, ApplyShowEndState,
            p => Set(fadeCurve.At(p), scaleFactorStart + (1 - scaleFactorStart) * scaleShowCurve.At(p)));

    public override void Hide(UIBase parentUIBase) =>
        Play(animateHide, HideSeconds, ApplyHideEndState, p => Set(fadeCurve.At(1 - p), scaleHideCurve.At(1 - p)));

    public void ApplyShowEndState() => Set(1, 1);

    /// <summary>The scale is ready for the next show.</summary>
    public void ApplyHideEndState() => Set(0, 1);

    protected override void OnCopied() => (_canvasGroup, _currentAnimation) = (null, null);

    void Play(bool animated, float seconds, Action end, Action<float> step)
    {
        _currentAnimation?.Stop();
        _currentAnimation = null;
        if (animated && Active)
            _currentAnimation = StartRoutine(Steps(seconds, end, step));
        else
            end();
    }

    IEnumerator Steps(float seconds, Action end, Action<float> step)
    {
        for (float elapsed = 0; elapsed < seconds;)
        {
            elapsed += Clock.UnscaledDelta;
            step(Maths.Clamp01(elapsed / seconds));
            yield return null;
        }
        end();
    }

    void Set(float alpha, float scale)
    {
        if (useFade && _canvasGroup.Exists())
            _canvasGroup.Alpha = alpha;
        if (useScale && viewport.Exists())
            viewport.OwnScale = new Vector3(scale);
    }
}
