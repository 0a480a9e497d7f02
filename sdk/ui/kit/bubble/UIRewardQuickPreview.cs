namespace Tarvik.UI;

/// <summary>A bubble with the rewards that wait behind something.</summary>
public sealed class UIRewardQuickPreview : UIBubbleView
{
    RewardDirectionAttach? Attach => _bubble.IfAlive()?.GetActiveAttach<RewardDirectionAttach>();

    /// <summary>After <see cref="Open"/>, which forgets what it pointed at.</summary>
    public void SetUp<T>(IReadOnlyList<T> rewardConfigs, Node? targetPosition, Action<UIRewardItem, T>? setup = null) where T : notnull
    {
        TrackRoot(targetPosition);
        _bubble.IfAlive()?.SetPosition(targetPosition);
        Attach?.pool.IfAlive()?.SetUp(rewardConfigs, setup ?? (static (item, config) => item.SetUp(config)));
    }

    public void SetDescription(string description) => Attach?.SetDescription(description);

    public void Open()
    {
        Node.Active = true;
        MarkOpened();
        _bubble.IfAlive()?.Open();
    }
}
