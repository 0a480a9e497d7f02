namespace Velmora.Look;

/// <summary>The player's choice of frame rate, and whether the game rests below it.</summary>
public static class Pacing
{
    /// <summary>The rate is automatic; it may rest; resting is switched on at all.</summary>
    public static Func<bool> AutoFps = () => true, Rests = () => false, RestOn = () => false;

    /// <summary>Whether a weak graphics tier may cap the frame rate.</summary>
    public static Func<bool> LowCapOk = () => false;
    public static int MaxFps = 60;

    static Pacing() => App.Stopped += () =>
    {
        (AutoFps, Rests, RestOn, LowCapOk, MaxFps) = (() => true, () => false, () => false, () => false, 60);
        Resting = false;
    };

    /// <summary>The frame rate is held below <see cref="MaxFps"/> just now.</summary>
    public static bool Resting { get; set; }
}
