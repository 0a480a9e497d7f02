namespace Tarvik.UI;

/// <summary>A part of a claim panel's conduct that can be exchanged. It calls each completion that it is given once.</summary>
public abstract class ClaimPanelPart : ITemplateSettings
{
    public UIClaimRewards? owner;

    protected Graphic? Background => owner?.Background;

    public void SetOwner(UIClaimRewards panel) => owner = panel;
}

public abstract class UIClaimRewardsOpenBehaviour : ClaimPanelPart
{
    public abstract void PlayAnimation(Action onComplete);
}

public abstract class UIClaimRewardsCloseBehaviour : ClaimPanelPart
{
    public abstract void Close(Action onComplete);
}

public abstract class UIClaimReward_ClaimBehaviour : ClaimPanelPart
{
    public virtual void PlayClaimAnimation(Action onComplete)
    {
    }

    public abstract void CancelAnimations();
}

/// <summary>Hears every step of a claim; a game derives from it.</summary>
public class UIClaimRewardBehaviour : ClaimPanelPart
{
    public virtual void OnMilestone(UIClaimRewardEventType type)
    {
    }

    public virtual void OnMilestone(UIClaimRewardFlyMilestoneContext context)
    {
    }
}

/// <summary>How rewards of some kinds leave the panel.</summary>
public interface IAnimationSetting : ITemplateSettings
{
    bool CanHandle(string rewardId);

    /// <summary>Lower ones play first; those that are equal play together.</summary>
    int Priority { get; }

    void SetContext(UIClaimRewards rewardOwner, Action<UIClaimRewardEventType, UIRewardItem, CanvasRect?> emitMilestone);

    /// <summary>Before any of the items plays.</summary>
    void Prepare(IReadOnlyList<UIRewardItem> items);

    void Play(UIRewardItem item, Action onComplete);

    /// <summary>Stops everything, and puts back what it has changed.</summary>
    void Cancel();
}
