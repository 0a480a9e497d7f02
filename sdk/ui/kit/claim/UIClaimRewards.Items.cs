namespace Tarvik.UI;

// Where the items stand, and who has appeared.
public partial class UIClaimRewards
{
    int _spawnedItemCount;
    bool _allItemsSpawnEmitted;

    /// <summary>Switched off, so that items stay where they were put.</summary>
    LayoutGroup? _spawnOriginLayoutGroup;

    List<UIRewardItem> Items => _rewardPool.IfAlive()?.ActiveItems ?? [];

    /// <summary>An opening behaviour tells of each item that it has shown.</summary>
    public void NotifyItemSpawned()
    {
        _spawnedItemCount++;
        EmitMilestone(UIClaimRewardEventType.EachItemSpawn);
        if (_spawnedItemCount == 1)
            EmitMilestone(UIClaimRewardEventType.FirstItemSpawn);
        if (_allItemsSpawnEmitted || _spawnedItemCount < Items.Count)
            return;
        _allItemsSpawnEmitted = true;
        EmitMilestone(UIClaimRewardEventType.AllItemsSpawn);
    }

    /// <summary>Lets the row's items be moved freely, from where they are laid out now, until it is set up again.</summary>
    internal void HoldLayout()
    {
        if (_rewardPool.IfAlive()?.Node.Get<LayoutGroup>() is not { Enabled: true } group)
            return;
        Layouts.Rebuild(_rewardPool!.Rect);
        group.Enabled = false;
        _spawnOriginLayoutGroup = group;
    }

    void ResetSpawnMilestones() => (_spawnedItemCount, _allItemsSpawnEmitted) = (0, false);

    /// <summary>Every item is reported, whether or not the opening did it.</summary>
    void EmitSpawnMilestonesFallbackIfNeeded()
    {
        int items = Items.Count;
        while (!_allItemsSpawnEmitted && _spawnedItemCount < items)
            NotifyItemSpawned();
    }

    void RestoreLayoutGroup()
    {
        _spawnOriginLayoutGroup.IfAlive()?.Enabled = true;
        _spawnOriginLayoutGroup = null;
    }

    void ApplyTargetParentPosition(Node? target)
    {
        var row = _rewardPool!.Rect;
        if (target.Exists())
        {
            row.Node.WorldPlace = target.WorldPlace;
            if (_autoClampBoundary)
                row.ClampBoundary();
        }
        RewardsOriginalAnchoredPos = row.Position;
    }

    void ApplySpawnOrigins(IReadOnlyList<Node>? origins)
    {
        if (origins is not { Count: > 0 } || Items.Count == 0)
            return;
        HoldLayout();
        for (int i = 0; i < Math.Min(Items.Count, origins.Count); i++)
        {
            if (!Items[i].Alive || !origins[i].Exists())
                continue;
            Items[i].Node.WorldPlace = origins[i].WorldPlace;
            Items[i].Rect.Position += _spawnOriginOffset;
        }
    }
}
