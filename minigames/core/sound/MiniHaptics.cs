namespace Velmora.MiniGames;

/// <summary>Vibration. A desktop has no vibrator of its own, so a pulse that the host's hooks don't take is dropped.</summary>
public static class MiniHaptics
{
    public static bool HapticOn = true;

    /// <summary>Host hook: one pulse of so many milliseconds.</summary>
    public static Action<int>? OnVibrate;

    /// <summary>Host hook: on and off times in milliseconds by turns, beginning with on.</summary>
    public static Action<int[]>? OnVibratePattern;

    static MiniHaptics() => App.Stopped += () => (HapticOn, OnVibrate, OnVibratePattern) = (true, null, null);

    static bool Allowed => HapticOn && !MiniGames.Paused && App.Running;

    public static void Vibrate(int ms)
    {
        if (Allowed)
            OnVibrate?.Invoke(ms);
    }

    /// <summary>Where the host plays no patterns, the first two on times become one pulse.</summary>
    public static void VibratePattern(params int[]? pattern)
    {
        pattern ??= [];
        if (!Allowed)
            return;
        if (OnVibratePattern != null)
            OnVibratePattern(pattern);
        else if (pattern.Length > 0)
            Vibrate(pattern[0] + (pattern.Length > 2 ? pattern[2] : 0));
    }
}
