namespace Tarvik.UI;

/// <summary>Another icon for one reward.</summary>
public sealed class RewardIconOverride
{
    public string rewardId = "";
    public Sprite? icon;
}

/// <summary>Another text before one reward's amount.</summary>
public sealed class RewardPrefixOverride
{
    public string rewardId = "";
    public string? prefix;
}

/// <summary>Lets a game set up its reward items in its own way. What it leaves alone goes on as usual.</summary>
public abstract class AUIRewardSetup
{
    public abstract void SetUp(UIRewardItem owner, object config);

    public virtual void SetUp(UIRewardItem owner, string rewardId, int amount) => owner.DefaultSetUp(rewardId, amount);

    public virtual Sprite? GetIcon(UIRewardItem owner, string rewardId) => owner.DefaultGetIcon(rewardId);

    public virtual string? GetTextAmount(UIRewardItem owner, string rewardId, int amount) => owner.DefaultGetTextAmount(rewardId, amount);
}
