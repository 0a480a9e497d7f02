/*
 * Lets a text's letters fly in by bending its layout. Play hides the text and starts FlyIn, which
 * after the delay adds Place to the label's Warp and has the text warped again for each picture.
 * Place works out a letter's corners and opacity from the shared time and the letter's index. Stop
 * ends this at any moment and shows the text plainly.
 */
using System.Collections;

namespace Tarvik.UI;

/// <summary>The letters of a text fly in one after the other.</summary>
public sealed class TMP_TextFlyIn : Component
{
    /// <summary>Unless it is set, the one on the same node.</summary>
    public Label? _text;

    public float _durationPerChar = 0.25f, _delayBetweenChars = 0.02f;
    public Vector3 _flyOffset = new(0, 100, 0);
    public float _startScale = 1.5f, _maxScale = 2, _endScale = 1;

    /// <summary>The eased progress at which a letter is largest, 0.1 to 0.9.</summary>
    public float _maxScaleTime = 0.5f;

    public float _startAlpha = 1, _endAlpha = 1;
    public EasingType _easing = EasingType.EaseOutQuint;
    public bool _playOnEnable = true;
    public float _startDelay = 0.3f;

    Routine? _animationCoroutine;
    float time;

    public void Play()
    {
        // Otherwise two routines would write the same time, and Place would be in Warp twice.
        Stop();
        if (Label is not { } text)
            return;
        text.VisibleCharacters = 0;
        _animationCoroutine = StartRoutine(FlyIn(text));
    }

    /// <summary>Shows the whole text.</summary>
    public void Stop()
    {
        _animationCoroutine?.Stop();
        _animationCoroutine = null;
        if (Label is not { } text)
            return;
        text.VisibleCharacters = int.MaxValue;
        // Taking away a handler that isn't there does nothing, so Stop also works before the first
        // Play.
        text.Warp -= Place;
    }

    Label? Label => _text = _text.IfAlive() ?? Node.Get<Label>();

    protected override void OnEnabled()
    {
        if (_playOnEnable)
            Play();
    }

    protected override void OnDisabled() => Stop();

    /// <summary>
    /// A copy forgets the routine, which belongs to the original.
    /// </summary>
    protected override void OnCopied() => _animationCoroutine = null;

    IEnumerator FlyIn(Label text)
    {
        if (_startDelay > 0)
            yield return Wait.Seconds(_startDelay);
        text.VisibleCharacters = int.MaxValue;
        text.Warp += Place;
        double start = Clock.Time;
        // The last letter starts after all the delays and then needs its full time: with the
        // default settings 10 letters take 0.02 * 9 + 0.25 = 0.43 seconds.
        float total = _delayBetweenChars * (text.Layout.Characters - 1) + _durationPerChar;
        for (time = 0; time < total; time = (float)(Clock.Time - start))
        {
            text.WarpAgain();
            yield return null;
        }
        _animationCoroutine = null;
        // The loop ends with time at or past the total, so this draws the letters in their final
        // pose.
        text.WarpAgain();
        // Any other end scale or opacity exists only through Place, which therefore has to stay.
        if (_endAlpha == 1 && _endScale == 1)
            text.Warp -= Place;
    }

    float Place(int index, float baseline, Span<Vector3> corners)
    {
        float since = time - _delayBetweenChars * index;
        // This letter's turn hasn't come, so it is fully transparent.
        if (since < 0)
            return 0;
        float progress = Maths.Clamp01(since / _durationPerChar), eased = EasingFunctions.Ease(progress, _easing);
        // Two stretches that meet at the largest scale. With the default settings an eased 0.25
        // gives 1.75 on the way up, and 0.75 gives 1.5 on the way down.
        float scale = eased < _maxScaleTime
            ? float.Lerp(_startScale, _maxScale, eased / _maxScaleTime)
            : float.Lerp(_maxScale, _endScale, (eased - _maxScaleTime) / (1 - _maxScaleTime));
        var centre = (corners[0] + corners[3]) / 2;
        foreach (ref var corner in corners)
            corner = centre + (corner - centre) * scale + _flyOffset * (1 - eased);
        // Uses the plain progress, so an easing that overshoots doesn't affect the opacity.
        return float.Lerp(_startAlpha, _endAlpha, progress);
    }
}
