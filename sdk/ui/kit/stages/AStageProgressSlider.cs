using System.Globalization;
using System.Text;

namespace Tarvik.UI;

/// <summary>
/// A progress bar that runs through stages. It slides from the points that it showed last to the new ones, stage by stage. A screen
/// derives from it and says where its stages begin and end.
/// </summary>
public abstract partial class AStageProgressSlider<T> : Component
{
    public Slider? slider;

    /// <summary>The points within the stage, "7/10".</summary>
    public Label? txtCountKey;

    /// <summary>The stage's number, which jumps when the stage is reached.</summary>
    public Label? txtCurrentLevel;

    public float slideDurationPerPoint = 0.05f, maxDurationPerStage = 0.6f;
    public MotionEase updateEase = MotionEase.Linear;
    public float reachScale = 1.1f, reachScaleDuration = 0.1f, delayNextStageSlide = 0.1f;
    public ParticleEffect? reachFx;

    /// <summary>The preference that keeps the points shown last.</summary>
    public string oldPointKey = "OLDPOINT_PROGRESS";

    public string countSeparator = "/", maxLabel = "Max";

    protected T? config;
    protected int currentStageIndex = -1;

    readonly StringBuilder textBuilder = new(16);
    CancellationTokenSource? cts;
    int slideTargetPoint = -1;

    /// <summary>From which points a slide has gone to which.</summary>
    public event Action<int, int>? OnSlideComplete;

    public int SavedOldPoint => Preferences.GetInt(oldPointKey, 0);

    /// <summary>The same points once more change nothing, until the slide is stopped.</summary>
    public void SetProgress(T newConfig, int currentPoint)
    {
        config = newConfig;
        if (newConfig == null || StageCount() == 0)
            return;
        if (cts is { IsCancellationRequested: false } && currentPoint == slideTargetPoint)
            return;
        CancelSlide();
        _ = SlideTo(currentPoint);
    }

    public void StopAnim() => CancelSlide();

    protected abstract int StageCount();

    /// <summary>The stage that holds a point. One at a stage's end belongs to the next.</summary>
    protected abstract void GetStageIndex(int point, out int stageIndex, out int preMaxPoint, out int maxPoint);

    protected virtual int ResolveOldPoint(int savedOldPoint, int currentPoint) => currentPoint < savedOldPoint ? 0 : savedOldPoint;
    protected virtual Task OnCollectKey(int keyCount, CancellationToken cancellation) => Task.CompletedTask;
    protected virtual Task OnStageDisplayed(int stageIndex, int previousStageIndex, CancellationToken cancellation) => Task.CompletedTask;
    protected virtual bool IsMax(int stageIndex) => stageIndex >= StageCount() - 1;
    protected virtual string FormatStageLabel(int stageIndex) => (stageIndex + 1).ToString(CultureInfo.InvariantCulture);

    protected virtual async Task OnReachStage(int stageIndex, CancellationToken cancellation)
    {
        reachFx.IfAlive()?.Play();
        if (ResolveBounceTarget() is not { } bouncing)
            return;
        await bouncing.ScaleTo(reachScale, reachScaleDuration, MotionEase.OutBack).Until(cancellation);
        await bouncing.ScaleTo(1, reachScaleDuration, MotionEase.InBack).Until(cancellation);
    }

    protected virtual Node? ResolveBounceTarget() =>
        txtCurrentLevel is { Alive: true, Node.ActiveInScene: true } ? txtCurrentLevel.Node : null;

    protected virtual void ApplySlider(int currentStagePoint, int stageRange)
    {
        if (!slider.Exists())
            return;
        (slider.Min, slider.Max) = (0, 1);
        slider.Value = stageRange < 1 ? 1 : (float)currentStagePoint / stageRange;
    }

    protected virtual Task AnimateSlider(int fromRange, int toRange, int stageRange, float duration, CancellationToken cancellation) =>
        stageRange <= 0
            ? Task.CompletedTask
            : slider!.UpdateSliderValue((float)fromRange / stageRange, (float)toRange / stageRange, duration, updateEase)
                .Until(cancellation);

    protected virtual void ApplyCountText(int currentStagePoint, int stageRange, bool isMax)
    {
        if (!txtCountKey.Exists())
            return;
        textBuilder.Clear();
        if (isMax)
            textBuilder.Append(maxLabel);
        else
            textBuilder.Append(CultureInfo.InvariantCulture, $"{currentStagePoint}{countSeparator}{stageRange}");
        txtCountKey.Text = textBuilder.ToString();
    }

    protected virtual string BuildCountFormat(int stageRange) =>
        "{0}" + countSeparator + stageRange.ToString(CultureInfo.InvariantCulture);

    protected override void OnCopied() => (cts, slideTargetPoint, currentStageIndex, OnSlideComplete) = (null, -1, -1, null);

    protected override void OnDisabled() => CancelSlide();

    protected override void OnDestroyed() => CancelSlide();

    protected void CancelSlide()
    {
        var running = cts;
        cts = null;
        running?.Cancel();
    }
}
