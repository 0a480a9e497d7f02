namespace Tarvik.UI;

/// <summary>The steps of a claim, for whoever plays sounds or counts along.</summary>
public enum UIClaimRewardEventType
{
    EachItemSpawn,
    FirstItemSpawn,
    AllItemsSpawn,
    OpenStart,
    OpenComplete,
    ClaimStart,
    ClaimComplete,
    CloseStart,
    CloseComplete,
    TokenSpawn,
    FirstTokenStartFly,
    EachTokenStartFly,
    EachTokenReachTarget,
    EachItemStartFly,
    EachItemReachTarget,
}

/// <summary>A step of one item.</summary>
public sealed class UIClaimRewardFlyMilestoneContext
{
    public UIClaimRewardEventType Type;
    public UIRewardItem? Item;
    public CanvasRect? FlyTarget;
}
