namespace Velmora.MiniGames;

/// <summary>Fast-forward, for developers and automatic players.</summary>
public static class Speed
{
    /// <summary>How many times a frame the bench and the mini-games step.</summary>
    public static int K = 1;

    static double extraMs;
    static long frame = -1;

    static Speed() => App.Stopped += () => (K, extraMs, frame) = (1, 0, -1);

    /// <summary>Real time since the start, plus what fast-forward has gained, in milliseconds.</summary>
    public static double Ms => Clock.Real * 1000 + extraMs;

    /// <summary>Counts this frame's gain. Only the first call of a frame does.</summary>
    public static void Advance(float dt)
    {
        if (frame == Clock.Frame)
            return;
        frame = Clock.Frame;
        if (K > 1)
            extraMs += dt * 1000.0 * (K - 1);
    }
}
