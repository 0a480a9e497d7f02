namespace Tarvik.Ads;

/// <summary>Has the pool compete with the primary mediation's own adverts.</summary>
sealed class DFPoolSource : ISecondaryAdSource
{
    public bool IsReady(AdType type) => DFPoolMediation.Format(type)?.BestReadySlot != null;

    public double BestRevenue(AdType type) => DFPoolMediation.Format(type)?.BestRevenue ?? -1;

    public string? BestAdUnitId(AdType type) => DFPoolMediation.Format(type)?.BestAdUnitId;

    public string? BestNetwork(AdType type) => DFPoolMediation.Format(type)?.BestNetwork;

    public bool Show(AdType type, string where, Action? onReward, Action? onHidden, Action? onFail, SecondaryAdPaid? onPaid) =>
        DFPoolMediation.Format(type)?.Show(where, onReward, onHidden, onFail, onPaid) ?? false;
}
