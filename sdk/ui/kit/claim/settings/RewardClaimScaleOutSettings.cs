/*
 * Adds a single tween to the caller's list, which scales the item to 0; cancelling it is up to the
 * caller.
 */
namespace Tarvik.UI;

/// <summary>Shrinks an item to nothing.</summary>
public sealed class RewardClaimScaleOutSettings
{
    public float _duration = 0.25f;
    public MotionEase _ease = MotionEase.InBack;

    public void Animate(UIRewardItem item, List<TweenHandle> handles, Action? onComplete) =>
        handles.Add(item.Node.ScaleTo(0, _duration, _ease, onComplete: onComplete));
}
