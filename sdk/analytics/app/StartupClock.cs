namespace Tarvik.Analytics;

/// <summary>Times the launch, from the first start-up step on.</summary>
public static class StartupClock
{
    static long? kStartMillis;

    static StartupClock() => App.Stopped += () => kStartMillis = null;

    /// <summary>Null when it was never started.</summary>
    public static int? ElapsedMillis => (int?)(MonotonicClock.ElapsedMillis - kStartMillis);

    public static void Start() => kStartMillis = MonotonicClock.ElapsedMillis;
}
