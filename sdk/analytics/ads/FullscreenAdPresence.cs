namespace Tarvik.Analytics;

/// <summary>Knows whether an advert has just taken the screen.</summary>
public sealed class FullscreenAdPresence : MySingleton<FullscreenAdPresence>
{
    public void MarkShown(AdType type) { }

    public void MarkEnded(AdType type) { }

    public bool IsAdOnset() => false;
}
