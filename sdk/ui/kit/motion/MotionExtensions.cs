/*
 * Turns a property change, a count or a plain wait into a Motion that MotionRunner steps each
 * frame, and returns the TweenHandle that cancels or awaits it. Single floats go through Run,
 * counts through Count and Steer, positions directly, and they meet in Start, which fills and
 * starts the motion. Values travel as Vector3, and the write action takes the components it needs.
 * Nothing here looks for an earlier motion on the same property, so a caller who restarts one
 * first cancels the handle it kept, as UISlide does.
 */
using System.Globalization;

namespace Tarvik.UI;

/// <summary>
/// Moves a property of something to a value. Every call starts its motion at once and gives its handle; a form without a start goes from
/// where the thing is at the call, also after a delay. Times are seconds.
/// </summary>
public static partial class MotionExtensions
{
    /// <summary>
    /// The wait is passed as the motion's duration, not its delay, and the write does nothing. The
    /// action runs as the completion, so cancelling the handle drops it; it is also given as the
    /// subject only because that may not be null.
    /// </summary>
    public static TweenHandle DelayInvoke(float delay, Action action) =>
        Start(null, action, static (_, _) => { }, default, default, delay, MotionEase.Linear, onComplete: action);

    /// <summary>
    /// The write is static and gets the bar as an argument, so a call makes no closure. Its cast
    /// holds because Run passes the same object as target and subject.
    /// </summary>
    public static TweenHandle UpdateFillAmountSmoothly(
        this Picture progressBar, float previousVal, float targetVal, float duration, MotionEase ease = MotionEase.OutQuart) =>
        Run(progressBar, static (bar, v) => ((Picture)bar).FillAmount = v.X, previousVal, targetVal, duration, ease);

    public static TweenHandle UpdateSliderValue(
        this Slider slider, float previousVal, float targetVal, float duration = 0, MotionEase ease = MotionEase.OutQuart) =>
        Run(slider, static (bar, v) => ((Slider)bar).Value = v.X, previousVal, targetVal, duration, ease);

    public static TweenHandle UpdateSliderValueTo(
        this Slider slider, float targetVal, float duration = 0, MotionEase ease = MotionEase.OutQuart) =>
        slider.UpdateSliderValue(slider.Value, targetVal, duration, ease);

    /// <summary>Counts in whole numbers, each put into the format's "{0}".</summary>
    public static TweenHandle UpdateTextNumber(
        this Label text, int from, int to, string format, float duration = 0, MotionEase ease = MotionEase.OutQuart) =>
        Count(text, from, to, duration, ease, number => text.Text = string.Format(CultureInfo.InvariantCulture, format, number));

    /// <summary>
    /// Takes delay before ease, while SetAlphaTo takes it after ignoreTimeScale: positional
    /// arguments can't be carried over from one to the other.
    /// </summary>
    public static TweenHandle SetAlpha(
        this CanvasGroup canvasGroup, float start, float target, float duration, float delay = 0, MotionEase ease = MotionEase.Linear,
        bool ignoreTimeScale = false, Action? onComplete = null) =>
        Run(canvasGroup, static (g, v) => ((CanvasGroup)g).Alpha = v.X, start, target, duration, ease, delay, ignoreTimeScale, onComplete);

    public static TweenHandle SetAlphaTo(
        this CanvasGroup canvasGroup, float target, float duration, MotionEase ease = MotionEase.Linear, bool ignoreTimeScale = false,
        float delay = 0, Action? onComplete = null) =>
        canvasGroup.SetAlpha(canvasGroup.Alpha, target, duration, delay, ease, ignoreTimeScale, onComplete);

    public static TweenHandle FadeAlpha(
        this Graphic graphic, float target, float duration, MotionEase ease = MotionEase.Linear, bool ignoreTimeScale = false,
        float delay = 0, Action? onComplete = null) =>
        Fade(graphic, graphic.Colour.A, target, duration, ease, delay, ignoreTimeScale, onComplete);

    /// <summary>
    /// From 0.8 over 2 seconds, linear, the alpha is 0.4 after one. The graphic isn't switched off
    /// at the end; onComplete can do that, but a cancel skips it.
    /// </summary>
    public static TweenHandle FadeOut(
        this Graphic graphic, float startAlpha, float duration, MotionEase ease = MotionEase.Linear, bool ignoreTimeScale = false,
        float delay = 0, Action? onComplete = null) =>
        Fade(graphic, startAlpha, 0, duration, ease, delay, ignoreTimeScale, onComplete);

    /// <summary>
    /// Calls Start itself because Run carries only one float. Both points get a z of 0, and the
    /// write reads back X and Y.
    /// </summary>
    public static TweenHandle MoveAnchoredPosition(
        this CanvasRect rectTransform, Vector2 start, Vector2 target, float duration, MotionEase ease = MotionEase.Linear,
        bool ignoreTimeScale = false, float delay = 0, Action? onComplete = null) =>
        Start(rectTransform, rectTransform, static (rect, v) => ((CanvasRect)rect).Position = v.XY, new Vector3(start, 0),
            new Vector3(target, 0), duration, ease, delay, ignoreTimeScale, onComplete);

    public static TweenHandle MoveAnchorPositionTo(
        this CanvasRect rectTransform, Vector2 target, float duration, MotionEase ease = MotionEase.Linear, float delay = 0,
        bool ignoreTimeScale = false, Action? onComplete = null) =>
        rectTransform.MoveAnchoredPosition(rectTransform.Position, target, duration, ease, ignoreTimeScale, delay, onComplete);

    /// <summary>Hands over each whole number on the way; halves go to the even neighbour.</summary>
    internal static TweenHandle Count(IAlive target, int from, int to, float duration, MotionEase ease, Action<int> show) =>
        Steer(target, duration, ease, progress => show((int)Math.Round(from + ((double)to - from) * progress)));

    static TweenHandle Fade(
        Graphic graphic, float from, float to, float duration, MotionEase ease, float delay, bool unscaled, Action? onComplete) =>
        Run(graphic, static (g, v) => ((Graphic)g).SetAlpha(v.X), from, to, duration, ease, delay, unscaled, onComplete);

    /// <summary>
    /// Spreads each float over all three components, of which the writes passed here read X.
    /// </summary>
    static TweenHandle Run(
        Component target, Action<object, Vector3> write, float from, float to, float duration, MotionEase ease, float delay = 0,
        bool ignoreTimeScale = false, Action? onComplete = null) =>
        Start(target, target, write, new Vector3(from), new Vector3(to), duration, ease, delay, ignoreTimeScale, onComplete);

    /// <summary>For a way of its own: the action is given the progress.</summary>
    static TweenHandle Steer(
        IAlive target, float duration, MotionEase ease, Action<float> step, float delay = 0, bool ignoreTimeScale = false,
        Action? onComplete = null) =>
        Start(target, step, static (follow, v) => ((Action<float>)follow)(v.X), default, Vector3.One, duration, ease, delay,
            ignoreTimeScale, onComplete);

    /// <summary>
    /// A given curve replaces the one from ease, which then has no effect. The write must fit the
    /// subject: that is typed as object, so a wrong pair shows only as a failed cast when the
    /// motion writes.
    /// </summary>
    static TweenHandle Start(
        IAlive? target, object subject, Action<object, Vector3> write, Vector3 from, Vector3 to, float duration, MotionEase ease,
        float delay = 0, bool ignoreTimeScale = false, Action? onComplete = null, Func<float, float>? curve = null, int swings = 1)
    {
        // This may be a motion that has run before, so each setting is assigned below, also those
        // the caller left at their defaults. A setting added to Motion belongs here too, or it
        // could carry over from one run to the next.
        var motion = MotionRunner.Take();
        (motion.Target, motion.Subject, motion.Write) = (target, subject, write);
        (motion.From, motion.To, motion.Duration, motion.Delay) = (from, to, duration, delay);
        (motion.Ease, motion.Swings, motion.Unscaled, motion.OnComplete) = (curve ?? ease.Curve(), swings, ignoreTimeScale, onComplete);
        // Comes last: the runner starts the motion within this call, and the settings must be in
        // place by then.
        return MotionRunner.Start(motion);
    }
}
