using System.Diagnostics.CodeAnalysis;

namespace Velmora.Look;

/// <summary>The player's choice of frame rate, and whether the game rests below it.</summary>
public static class Pacing
{
    /// <summary>The rate is automatic; it may rest; resting is switched on at all.</summary>
    public static Func<bool> AutoFps, Rests, RestOn;

    /// <summary>Whether a weak graphics tier may cap the frame rate.</summary>
    public static Func<bool> LowCapOk;
    public static int MaxFps;

    static Pacing()
    {
        Reset();
        App.Stopped += Reset;
    }

    /// <summary>The frame rate is held below <see cref="MaxFps"/> just now.</summary>
    public static bool Resting { get; set; }

    [MemberNotNull(nameof(AutoFps), nameof(Rests), nameof(RestOn), nameof(LowCapOk))]
    static void Reset() => (AutoFps, Rests, RestOn, LowCapOk, MaxFps, Resting) = (() => true, () => false, () => false, () => false, 60, false);
}
