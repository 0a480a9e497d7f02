namespace Tarvik.Ads;

/// <summary>Where the local network shows the player what it has.</summary>
public interface IAdStage
{
    /// <param name="watchSeconds">Closed before that, it earns nothing.</param>
    /// <param name="closed">Once, with whether it was watched that long.</param>
    void Show(LocalAdvert advert, double watchSeconds, Action clicked, Action<bool> closed);

    /// <summary>At the bottom, that many pixels high; none takes it away.</summary>
    void ShowBanner(LocalAdvert? advert, float height);

    /// <param name="answered">Whether adverts may know the player.</param>
    void AskConsent(Action<bool> answered);

    /// <summary>A page for developers.</summary>
    void ShowPage(string title, IReadOnlyList<string> lines, Action closed);
}
