namespace Tarvik.Analytics;

/// <summary>Knows whether an advert has just taken the screen, so that the stop that it brings isn't taken for the player's.</summary>
public sealed class FullscreenAdPresence(PerfPackRepository packs) : MySingleton<FullscreenAdPresence>
{
    const long ONSET_WINDOW_MILLIS = 10_000;

    readonly Lock _lock = new();
    long? _shownAtMillis;

    public static bool IsFullscreen(AdType type) => type is AdType.Interstitial or AdType.Reward or AdType.AppOpen;

    public void MarkShown(AdType type) => Mark(type, MonotonicClock.ElapsedMillis);

    public void MarkEnded(AdType type) => Mark(type, null);

    public bool IsAdOnset()
    {
        lock (_lock)
            return MonotonicClock.ElapsedMillis - _shownAtMillis is >= 0 and <= ONSET_WINDOW_MILLIS;
    }

    void Mark(AdType type, long? shownAt)
    {
        if (!IsFullscreen(type))
            return;
        lock (_lock)
            _shownAtMillis = shownAt;
        packs.SetAdOverlay(shownAt is not null);
    }
}
