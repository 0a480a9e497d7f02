/*
 * Opens the panel with a routine on the owner that starts the items one by one, lets the last
 * finish growing, and then shows the claim button. PlayAnimation first cancels the tweens and
 * routines of an earlier opening and gives background and button their start values; with no items
 * it only calls back. Each start is reported through NotifyItemSpawned, which drives the panel's
 * spawn milestones.
 */
using System.Collections;

namespace Tarvik.UI;

/// <summary>The background darkens, the items grow one after the other, and then the button.</summary>
public sealed class UIClaimRewardsOpenScaleAppear : UIClaimRewardsOpenBehaviour
{
    public float _delayBetweenItems = 0.15f, _itemAnimationDuration = 0.4f;
    public MotionEase _itemEase = MotionEase.OutBack;

    /// <summary>From an item's start to its effect.</summary>
    public float _fxDelay = 0.2f;

    public float _startScale, _targetScale = 1;
    public float _claimButtonAnimationDuration = 0.4f;
    public MotionEase _claimButtonEase = MotionEase.OutBack;
    public float _fadeDuration = 0.3f, _targetAlpha = 0.95f;

    readonly List<TweenHandle> _handles = [];

    public override void PlayAnimation(Action onComplete)
    {
        if (owner?.RewardPool.IfAlive()?.ActiveItems is not { Count: > 0 } items)
        {
            onComplete();
            return;
        }
        _handles.CancelAllAndClear();
        owner.StopRoutines();
        if (Background.Exists())
        {
            Background.SetAlpha(0);
            _handles.Add(Background.FadeAlpha(_targetAlpha, _fadeDuration));
        }
        owner.ClaimButton.IfAlive()?.Scale = Vector2.Zero;
        owner.StartRoutine(AnimateItems(owner, items, onComplete));
    }

    static IEnumerator PlayFXWithDelay(UIRewardItem item, float delay)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        if (item.Alive)
            item.PlayFX();
    }

    IEnumerator AnimateItems(UIClaimRewards panel, List<UIRewardItem> items, Action onComplete)
    {
        UIRewardItem[] shown = [.. items.Where(static item => item.Alive)];
        // All are scaled before the first wait, or the later ones would stand there in their old
        // size until their turn.
        foreach (var item in shown)
            item.Node.OwnScale = new Vector3(_startScale);
        foreach (var item in shown)
        {
            if (!item.Alive)
                continue;
            _handles.Add(item.Node.Scale(_startScale, _targetScale, _itemAnimationDuration, _itemEase));
            panel.NotifyItemSpawned();
            panel.StartRoutine(PlayFXWithDelay(item, _fxDelay));
            yield return Wait.Seconds(_delayBetweenItems);
        }
        // The loop has already waited once after the last item, so only the rest of its growth is
        // left: with 3 items the last starts at 0.3, the loop ends at 0.45, and 0.25 more makes
        // 0.7.
        yield return Wait.Seconds(_itemAnimationDuration - _delayBetweenItems);
        if (panel.ClaimButton is { Alive: true } button)
        {
            button.Node.Active = true;
            _handles.Add(button.Node.Scale(0, 1, _claimButtonAnimationDuration, _claimButtonEase));
            yield return Wait.Seconds(_claimButtonAnimationDuration);
        }
        onComplete();
    }
}
