/*
 * Lets each item grow from nothing, drift by an offset and fade, with one routine per item on the
 * panel. Prepare shrinks the items and shifts the row, and Play starts Animate, which calls back
 * by its own waits and not by the end of a tween. Routines, tweens and alphas are recorded so that
 * Cancel can stop the run and put the alphas and the row back.
 */
using System.Collections;

namespace Tarvik.UI;

/// <summary>The item pops up where it is, drifts upwards and fades.</summary>
public sealed class FloatAnimationSetting : AnimationSetting
{
    public float _scaleDuration = 0.5f;

    /// <summary>From the pop to the drift, and from the drift to the fade.</summary>
    public float _delayMoveAndFade = 0.75f, _delayFadeOut = 0.7f;

    public float _moveDuration = 0.9f;

    /// <summary>By which the whole row moves when a wave begins.</summary>
    public Vector2 _spawnOffset;

    public Vector2 _targetOffset = new(0, 130);
    public bool _playItemFx;
    public float _itemFxDelay = 0.1f;

    readonly List<Routine> routines = [];
    readonly List<TweenHandle> _handles = [];
    readonly Dictionary<CanvasGroup, float> _savedAlphas = [];

    public override void Prepare(IReadOnlyList<UIRewardItem> items)
    {
        foreach (var item in items.Where(static item => item.Alive))
            item.Node.OwnScale = Vector3.Zero;
        // Cancel returns the row to the place that SetUp recorded, so the shift does not add up
        // from claim to claim.
        if (_owner?.RewardPool is { Alive: true } row)
            row.Rect.Position += _spawnOffset;
    }

    public override void Play(UIRewardItem item, Action onComplete)
    {
        if (_owner.Exists())
            routines.Add(_owner.StartRoutine(Animate(item, onComplete)));
        else
            onComplete();
    }

    public override void Cancel()
    {
        routines.ForEach(static routine => routine.Stop());
        routines.Clear();
        // The items are used again: they must neither drift on nor stay faded.
        _handles.CancelAllAndClear();
        AnimationSettingHelper.RestoreAlphas(_savedAlphas);
        if (_owner.IfAlive()?.RewardPool is { Alive: true } row)
            row.Rect.Position = _owner!.RewardsOriginalAnchoredPos;
    }

    IEnumerator Animate(UIRewardItem item, Action onComplete)
    {
        var group = AnimationSettingHelper.GetOrAddCanvasGroup(item, _savedAlphas);
        group.Alpha = 1;
        _handles.Add(item.Node.ScaleTo(1, _scaleDuration, MotionEase.OutBack));
        if (_playItemFx)
            item.StartRoutine(PlayFXWithDelay(item));
        yield return Wait.Seconds(_delayMoveAndFade);
        // An item destroyed during a wait loses its remaining steps, but the waits and the
        // callback still follow, so its wave can end.
        if (item.Alive)
            _handles.Add(item.Rect.MoveAnchorPositionTo(item.Rect.Position + _targetOffset, _moveDuration, MotionEase.InQuad));
        yield return Wait.Seconds(_delayFadeOut);
        // The fade fills the rest of the drift, so both end together: 0.9 - 0.7 = 0.2, and the
        // whole run takes 0.75 + 0.7 + 0.2 = 1.65. This needs _delayFadeOut to be below
        // _moveDuration.
        float fade = _moveDuration - _delayFadeOut;
        if (group.Alive)
            _handles.Add(group.SetAlphaTo(0, fade));
        yield return Wait.Seconds(fade);
        onComplete();
    }

    IEnumerator PlayFXWithDelay(UIRewardItem item)
    {
        if (_itemFxDelay > 0)
            yield return Wait.Seconds(_itemFxDelay);
        item.PlayFX();
    }
}
