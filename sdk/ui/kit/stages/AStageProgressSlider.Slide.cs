/*
 * Moves a progress bar from the points saved last to the new ones, a stage at a time. SlideTo
 * shows the old points and has Slide walk through the stages; SlideWithin animates one stretch,
 * and SetProgressView sets the exact state around the stretches. The new points are saved only
 * once the slide has run through, so after a cancelled one the next slide starts from the old
 * points again.
 */
namespace Tarvik.UI;

public abstract partial class AStageProgressSlider<T>
{
    /// <summary>Shows the points without a slide.</summary>
    protected async Task SetProgressView(int point, CancellationToken cancellation)
    {
        if (config == null || StageCount() == 0)
            return;
        var (stage, start, end) = StageOf(point);
        bool isMax = IsMax(stage);
        // Point 17 in a stage from 10 to 20 gives 7 of 10. A stage without length has range 0,
        // which ApplySlider shows as full.
        int range = Math.Max(0, end - start), within = Math.Clamp(point - start, 0, Math.Max(range, 1));
        ApplySlider(within, range);
        ApplyCountText(within, range, isMax);
        if (stage == currentStageIndex)
            return;

        int before = currentStageIndex;
        // Set before the hook is awaited, so that code running in it already sees the new stage.
        currentStageIndex = stage;
        if (txtCurrentLevel.Exists())
        {
            txtCurrentLevel.Text = FormatStageLabel(stage);
            txtCurrentLevel.Node.Active = !isMax;
        }
        await OnStageDisplayed(stage, before, cancellation);
    }

    (int Stage, int Start, int End) StageOf(int point)
    {
        GetStageIndex(point, out int stage, out int start, out int end);
        // An index past the last stage is held at the last. There must be at least one stage, as
        // Math.Clamp throws when its upper bound is below the lower.
        return (Math.Clamp(stage, 0, StageCount() - 1), start, end);
    }

    async Task SlideTo(int currentPoint)
    {
        cts = new CancellationTokenSource();
        // Held locally, because CancelSlide empties the field and a later slide puts its own
        // source there.
        var cancellation = cts.Token;
        slideTargetPoint = currentPoint;
        try
        {
            int old = Math.Max(0, ResolveOldPoint(SavedOldPoint, currentPoint));
            // An override of ResolveOldPoint may still return more than the new points; the bar
            // then fills from zero.
            if (currentPoint < old)
                old = 0;
            await SetProgressView(old, cancellation);
            if (currentPoint != old)
            {
                await OnCollectKey(currentPoint - old, cancellation);
                await Slide(old, currentPoint, cancellation);
                // A step that ignores the token may return normally after a cancellation; this
                // keeps such a slide from being saved.
                cancellation.ThrowIfCancellationRequested();
            }
            Preferences.Set(oldPointKey, currentPoint);
            if (currentPoint != old)
                OnSlideComplete?.Invoke(old, currentPoint);
        }
        catch (OperationCanceledException)
        {
            // The bar stays as it is until it is asked again.
        }
        catch (Exception fault)
        {
            Log.Error("[ui] a progress bar's slide failed", fault);
        }
    }

    async Task Slide(int from, int target, CancellationToken cancellation)
    {
        for (int point = from; point < target;)
        {
            cancellation.ThrowIfCancellationRequested();
            await SetProgressView(point, cancellation);
            var (stage, start, end) = StageOf(point);
            // With stages of 10 points, a slide from 5 to 25 runs 5 to 10, 10 to 20 and 20 to 25.
            int next = Math.Min(target, end);
            // Without a way forward the loop would never end. The view below then jumps to the
            // target.
            if (start >= end || point >= next)
                break;

            // With the default settings 10 points take 0.5 seconds, while 20 would take 1 and are
            // cut to 0.6.
            float duration = MathF.Min(slideDurationPerPoint * (next - point), maxDurationPerStage);
            await SlideWithin(point - start, next - start, end - start, duration, cancellation);
            point = next;
            // The target lies inside this stage, so the loop ends here. A target right at the end
            // counts as reaching it.
            if (target < end)
                continue;
            await OnReachStage(stage, cancellation);
            // The point now belongs to the next stage, so the label changes only after the reached
            // stage has had its effect.
            await SetProgressView(point, cancellation);
            await Seconds(delayNextStageSlide, cancellation);
        }
        await SetProgressView(target, cancellation);
    }

    async Task SlideWithin(int from, int to, int range, float duration, CancellationToken cancellation)
    {
        var counting = txtCountKey.Exists()
            ? txtCountKey.UpdateTextNumber(from, to, BuildCountFormat(range), duration, updateEase)
            : default;
        // The count's animation is not given the token, so it is cancelled by hand. Without a
        // slider the same time is waited, so that the count can finish.
        using (cancellation.Register(() => counting.Cancel()))
            await (slider.Exists() ? AnimateSlider(from, to, range, duration, cancellation) : Seconds(duration, cancellation));
    }

    static Task Seconds(float seconds, CancellationToken cancellation) =>
        MotionExtensions.DelayInvoke(seconds, static () => { }).Until(cancellation);
}
