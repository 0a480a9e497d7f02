namespace Velmora.Look;

/// <summary>Lowers the frame rate while a phone runs warm. The heat level rises at once and falls slowly.</summary>
public static class ThermalCap
{
    const float PollEvery = 2, CoolHold = 20, WarmHeadroom = 0.8f, HotHeadroom = 0.95f;
    const int StatusLight = 1, StatusModerate = 2, WarmFps = 45, HotFps = 30, MostRefreshesAFrame = 8;

    static float nextPoll, coolerSince = -1;

    static ThermalCap() => App.Stopped += () => (Level, nextPoll, coolerSince, Sensor) = (0, 0, -1, null);

    /// <summary>0 cool, 1 warm, 2 hot.</summary>
    public static int Level { get; set; }

    /// <summary>The system's thermal status, and the share of its headroom in use (NaN when unknown). Unset on a desktop.</summary>
    public static Func<(int status, float headroom)>? Sensor { get; set; }

    /// <summary>The frame rate to use, at most the wanted one.</summary>
    public static int Cap(int want)
    {
        float now = (float)Clock.Real;
        if (now >= nextPoll)
        {
            nextPoll = now + PollEvery;
            Step(Read(), now);
        }
        return Level switch { 0 => want, 1 => Math.Min(want, WarmCap() ?? want), _ => Math.Min(want, HotFps) };
    }

    /// <summary>The level that the sensor asks for. One that fails is not asked again.</summary>
    public static int Read()
    {
        try
        {
            var (status, headroom) = Sensor?.Invoke() ?? default;
            return status >= StatusModerate || headroom >= HotHeadroom ? 2 : status >= StatusLight || headroom >= WarmHeadroom ? 1 : 0;
        }
        catch (Exception fault)
        {
            Log.Warn("[thermal] no reading, the cap stays off: " + fault.Message);
            Sensor = null;
            return 0;
        }
    }

    public static void Step(int reading, float now)
    {
        if (reading >= Level)
        {
            coolerSince = -1;
            SetLevel(reading);
        }
        else if (coolerSince < 0)
        {
            coolerSince = now;
        }
        else if (now - coolerSince >= CoolHold)
        {
            coolerSince = now;
            SetLevel(Level - 1);
        }
    }

    public static void SetLevel(int level)
    {
        if (level != Level)
            Log.Info($"[thermal] level {Level = level}");
    }

    /// <summary>The highest warm rate that the panel shows evenly; none where that would be no better than the hot one.</summary>
    static int? WarmCap()
    {
        int rate = PanelRate.Now;
        for (int refreshes = 1; refreshes <= MostRefreshesAFrame; refreshes++)
        {
            if (rate % refreshes == 0 && rate / refreshes <= WarmFps)
                return rate / refreshes > HotFps ? rate / refreshes : null;
        }
        return null;
    }
}
