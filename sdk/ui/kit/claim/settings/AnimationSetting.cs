/*
 * Holds what the leaving animations share: the priority that orders the waves, the reward ids a
 * setting takes, and the panel with its milestone callback. The last two are null until SetContext
 * is called, so that comes before Prepare and Play.
 */
namespace Tarvik.UI;

/// <summary>The common part of the ways in which rewards leave.</summary>
public abstract class AnimationSetting : IAnimationSetting
{
    public int _priority;
    public List<string> _rewardIds = [];

    protected UIClaimRewards? _owner;
    protected Action<UIClaimRewardEventType, UIRewardItem, CanvasRect?>? _emitMilestone;

    public int Priority => _priority;

    public bool CanHandle(string rewardId) => _rewardIds.Contains(rewardId);

    public void SetContext(UIClaimRewards rewardOwner, Action<UIClaimRewardEventType, UIRewardItem, CanvasRect?> emitMilestone) =>
        (_owner, _emitMilestone) = (rewardOwner, emitMilestone);

    public virtual void Prepare(IReadOnlyList<UIRewardItem> items)
    {
    }

    public abstract void Play(UIRewardItem item, Action onComplete);
    public abstract void Cancel();
}
