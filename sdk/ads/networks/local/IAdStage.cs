namespace Tarvik.Ads;

/// <summary>Where the local network shows its adverts to the player.</summary>
public interface IAdStage
{
    /// <param name="watchSeconds">Before that the advert is closed without its reward.</param>
    /// <param name="closed">Once, with whether it was watched that long.</param>
    void Show(LocalAdvert advert, double watchSeconds, Action clicked, Action<bool> closed);
}
