namespace Tarvik.Ads;

/// <summary>At most once a show, when its impression was paid.</summary>
/// <param name="mediation">"Max" or "Admob", whichever served the advert.</param>
/// <param name="revenue">US dollars.</param>
public delegate void SecondaryAdPaid(string mediation, string network, double revenue);

/// <summary>
/// Keeps interstitials and rewarded adverts of its own, which compete with the primary mediation's by what they would earn.
/// </summary>
public interface ISecondaryAdSource
{
    bool IsReady(AdType type);

    /// <summary>US dollars that its best advert would earn for one impression; negative when it has none.</summary>
    double BestRevenue(AdType type);

    string? BestAdUnitId(AdType type);
    string? BestNetwork(AdType type);

    /// <summary>
    /// Shows its best advert. True when a show has started: then exactly one of <paramref name="onHidden"/> and <paramref name="onFail"/>
    /// follows. False when none could: then none of the callbacks is called.
    /// </summary>
    bool Show(AdType type, string where, Action? onReward, Action? onHidden, Action? onFail, SecondaryAdPaid? onPaid);
}
