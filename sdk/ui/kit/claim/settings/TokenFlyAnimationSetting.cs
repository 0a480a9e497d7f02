/*
 * Replaces an item by tokens that fly to its target. With a target, Open may pop the item up,
 * StartFlySequence may shrink it, and Burst fades it and starts a TokenRun; without one the item
 * shrinks if _scaleDownFirst is set, or is left as it is. The runs read their values from this
 * setting and put their tweens into its _handles, so Cancel has to deal with both the runs and the
 * tweens.
 */
namespace Tarvik.UI;

/// <summary>The item bursts into small tokens, which fly to its target one after the other.</summary>
public sealed class TokenFlyAnimationSetting : AnimationSetting
{
    /// <summary>The item pops up first.</summary>
    public bool _useItemSpawnAnimation;

    public float _itemSpawnDuration = 0.2f;
    public MotionEase _itemSpawnEase = MotionEase.OutBack;
    public float _fxDelay = 0.1f, _itemSpawnPause = 0.1f;

    /// <summary>The item shrinks to nothing before its tokens appear.</summary>
    public bool _scaleDownFirst;

    public float _scaleOutDuration = 0.25f;
    public MotionEase _scaleOutEase = MotionEase.InBack;
    public CanvasRect? _tokenPrefab;
    public int _tokenCount = 10;
    public float _spawnSpread = 0.6f;
    public float _spawnScaleDuration = 0.15f, _delayScalePerToken = 0.02f;
    public MotionEase _spawnScaleEase = MotionEase.OutBack;
    public float _pauseBeforeFly = 0.1f;
    public float _tokenFlyDuration = 0.8f;
    public MotionEase _tokenFlyEase = MotionEase.InBack;
    public float _tokenFlyEndScale = 0.7f;
    public QuantityFloatEffect? _quantityFloat;

    /// <summary>Each item has a run of its own, so that several may burst at once.</summary>
    readonly List<TokenRun> runs = [];

    internal readonly List<TweenHandle> _handles = [];
    readonly Dictionary<CanvasGroup, float> _savedAlphas = [];

    public override void Play(UIRewardItem item, Action onComplete)
    {
        // Without a template or a panel to run on there is nothing to play, but the wave still
        // waits for the callback.
        if (!_tokenPrefab.Exists() || !_owner.Exists())
        {
            onComplete();
            return;
        }
        if (AnimationSettingHelper.ResolveFlyTarget(item) is { } target)
            Open(item, target, onComplete);
        else if (_scaleDownFirst)
            ScaleOut(item, 0, onComplete);
        else
            onComplete();
    }

    public override void Cancel()
    {
        // Stop does not call a run's callback, so no run removes itself from the list during this
        // loop.
        runs.ForEach(static run => run.Stop());
        runs.Clear();
        _handles.CancelAllAndClear();
        AnimationSettingHelper.RestoreAlphas(_savedAlphas);
        _quantityFloat?.Cancel();
    }

    internal void Emit(UIClaimRewardEventType type, UIRewardItem item, CanvasRect target) => _emitMilestone?.Invoke(type, item, target);

    void Open(UIRewardItem item, CanvasRect target, Action onComplete)
    {
        if (!_useItemSpawnAnimation)
        {
            StartFlySequence(item, target, onComplete);
            return;
        }
        item.Node.OwnScale = Vector3.Zero;
        _handles.Add(item.Node.ScaleTo(
            1, _itemSpawnDuration, _itemSpawnEase, onComplete: () => StartFlySequence(item, target, onComplete)));
        MotionExtensions.DelayInvoke(_fxDelay, () => item.IfAlive()?.PlayFX());
    }

    void StartFlySequence(UIRewardItem item, CanvasRect target, Action onComplete)
    {
        // The pause counts only between a pop-up and a shrink: with both on, 0.2 + 0.1 + 0.25 =
        // 0.55 pass before the burst, and 0.25 with the shrink alone.
        if (_scaleDownFirst)
            ScaleOut(item, _useItemSpawnAnimation ? _itemSpawnPause : 0, Burst);
        else
            Burst();

        void Burst()
        {
            AnimationSettingHelper.FadeOut(item, 0, _savedAlphas);
            var run = new TokenRun(this, _owner!, item, target);
            runs.Add(run);
            run.Start(() =>
            {
                // A finished run leaves the list, so that a later Cancel stops only those under
                // way.
                runs.Remove(run);
                onComplete();
            });
        }
    }

    void ScaleOut(UIRewardItem item, float delay, Action onComplete) =>
        _handles.Add(item.Node.ScaleTo(0, _scaleOutDuration, _scaleOutEase, delay, onComplete: onComplete));
}
