/*
 * Sends each item as a whole to its fly target, driven by tweens and their callbacks instead of a
 * routine. Prepare holds the row's layout and sets start places and scales; Play looks up the
 * target, pops the item up if wanted, and passes it to PlayFly. On arrival the milestone and the
 * target's arrival are reported, and the item's callback follows when the fade is over. Where
 * there is no target the callback comes at once.
 */
namespace Tarvik.UI;

/// <summary>The whole item flies to its target, shrinks on the way, and fades when it is there. Without a target it stays.</summary>
public sealed class FlyFullItemAnimationSetting : AnimationSetting
{
    /// <summary>Scatters the items around their parent's middle first.</summary>
    public bool _randomPosition;

    public float _randomRadius = 150;

    /// <summary>Each item pops up before it flies.</summary>
    public bool _useSpawnAnimation;

    public float _spawnScaleDuration = 0.15f;
    public MotionEase _spawnScaleEase = MotionEase.OutBack;
    public float _spawnDelayPerItem = 0.02f, _fxDelay = 0.1f, _pauseBeforeFly = 0.1f;
    public float _duration = 0.6f;
    public MotionEase _ease = MotionEase.InBack;
    public float _endScale = 0.7f, _fadeDuration = 0.15f;
    public bool _useCurveFly;

    /// <summary>How far the way bends to its left.</summary>
    public float _curveStrength = 3;

    /// <summary>Each item chooses its side.</summary>
    public bool _randomCurveDirection = true;

    readonly List<TweenHandle> _handles = [];
    readonly Dictionary<CanvasGroup, float> _savedAlphas = [];
    int _spawnIndex;

    public override void Prepare(IReadOnlyList<UIRewardItem> items)
    {
        _spawnIndex = 0;
        // Otherwise the row would pull its items back while they fly.
        _owner.IfAlive()?.HoldLayout();
        foreach (var item in items.Where(static item => item.Alive))
        {
            if (_randomPosition)
            {
                // Both anchors go to the middle, so that Position counts from the parent's centre
                // and the item lands within _randomRadius of it.
                item.Rect.AnchorMin = item.Rect.AnchorMax = new Vector2(0.5f);
                item.Rect.Position = Chance.InUnitCircle * _randomRadius;
            }
            if (_useSpawnAnimation)
                item.Node.OwnScale = Vector3.Zero;
        }
    }

    public override void Play(UIRewardItem item, Action onComplete)
    {
        if (AnimationSettingHelper.ResolveFlyTarget(item) is not { } target)
        {
            onComplete();
            return;
        }
        var group = AnimationSettingHelper.GetOrAddCanvasGroup(item, _savedAlphas);
        if (!_useSpawnAnimation)
        {
            PlayFly(item, group, target, 0, onComplete);
            return;
        }
        item.Node.OwnScale = Vector3.Zero;
        MotionExtensions.DelayInvoke(_fxDelay, () => item.IfAlive()?.PlayFX());
        // The index lets each item wait one step longer than the one before: at 0.02 the third
        // waits 0.04, on top of the delay between the Play calls. Prepare starts it again at 0 for
        // the next wave.
        _handles.Add(item.Node.ScaleTo(1, _spawnScaleDuration, _spawnScaleEase, _spawnDelayPerItem * _spawnIndex++,
            onComplete: () => PlayFly(item, group, target, _pauseBeforeFly, onComplete)));
    }

    public override void Cancel()
    {
        _handles.CancelAllAndClear();
        AnimationSettingHelper.RestoreAlphas(_savedAlphas);
    }

    void PlayFly(UIRewardItem item, CanvasGroup group, CanvasRect target, float delay, Action onComplete)
    {
        // The target was found in Play, but it may have been destroyed while the item popped up.
        if (!target.Alive)
        {
            onComplete();
            return;
        }
        var node = item.Node;
        // Read once before the flight, so a target that moves meanwhile is not followed.
        var goal = target.Node.WorldPlace;
        // Sent when the tweens are set up, so after a pop-up it comes _pauseBeforeFly ahead of the
        // movement itself.
        _emitMilestone?.Invoke(UIClaimRewardEventType.EachItemStartFly, item, target);
        if (_useCurveFly)
        {
            // A negative side turns the bend to the right: a strength of 3 becomes -3 when the
            // drawn value is 0.5 or less.
            float side = _randomCurveDirection && Chance.Value <= 0.5f ? -1 : 1;
            var bend = MotionExtensions.ComputeCurveControlPoint(node.WorldPlace, goal, side * _curveStrength);
            _handles.Add(node.CurveFlyTo(goal, bend, _duration, _ease, delay, OnFlyArrive));
        }
        else
        {
            _handles.Add(node.MoveTo(goal, _duration, _ease, delay, onComplete: OnFlyArrive));
        }
        _handles.Add(node.ScaleTo(_endScale, _duration, _ease, delay));

        void OnFlyArrive()
        {
            _emitMilestone?.Invoke(UIClaimRewardEventType.EachItemReachTarget, item, target);
            AnimationSettingHelper.EmitFlyTargetArrived(item, target);
            group.SetAlpha(1, 0, _fadeDuration, onComplete: onComplete);
        }
    }
}
