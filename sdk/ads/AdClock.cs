namespace Tarvik.Ads;

/// <summary>The time of day, moving with the engine's clock: waits for adverts and their lives are as long as the game's own seconds.</summary>
static class AdClock
{
    static DateTime? start;

    static AdClock() => App.Stopped += () => start = null;

    public static DateTime UtcNow => (start ??= MyTime.UtcNow.AddSeconds(-Clock.Real)).AddSeconds(Clock.Real);
}
