namespace Velmora.Base;

/// <summary>Finds the feel for a vibration that is asked for in milliseconds.</summary>
public static class HapticFeel
{
    public const int FaintMs = 5;

    const float UsualFaintScale = 0.5f;

    /// <summary>The strength of a buzz of up to <see cref="FaintMs"/>; at 0 those aren't played.</summary>
    public static float FaintScale = UsualFaintScale;

    static HapticFeel() => App.Stopped += () => FaintScale = UsualFaintScale;

    public static HapticCode FromMs(int ms) => ms switch
    {
        < 1 => HapticCode.H0,
        <= 8 => HapticCode.H1,
        <= 15 => HapticCode.H2,
        _ => HapticCode.H3,
    };

    public static HapticCode FromPattern(int[]? pattern) => pattern switch
    {
        null or [] => HapticCode.H0,
        { Length: <= 2 } => FromMs(pattern[0]),
        _ => pattern.Where((_, i) => i % 2 == 0).Sum() > 79 ? HapticCode.H5 : HapticCode.H4,
    };

    public static void Buzz(int ms)
    {
        bool faint = ms is >= 1 and <= FaintMs;
        if (!faint || FaintScale > 0)
            HapticUtility.Play(FromMs(ms), HapticModifier.Lengths(ms) with { intensityMul = faint ? FaintScale : 1 });
    }

    public static void Buzz(int[]? pattern) => HapticUtility.Play(FromPattern(pattern), HapticModifier.Lengths(pattern));
}
