namespace Velmora.Base;

/// <summary>Changes to a feel for one play. A multiplier of 0 or less counts as 1; a negative override means the feel's own.</summary>
public record struct HapticModifier()
{
    public float intensityMul = 1, frequencyMul = 1, durationMul = 1;
    public int repeatOverride = -1;
    public float repeatGapMsOverride = -1;
    public HapticCurve? intensityEasing;

    /// <summary>On and off by turns; only a feel that is played as a pattern reads it.</summary>
    public int[]? patternMs;

    public static HapticModifier None => new();

    public static HapticModifier Once() => new() { repeatOverride = 1 };

    public static HapticModifier IntensityScale(float mul) => new() { intensityMul = mul };

    public static HapticModifier Lengths(params int[]? ms) => new() { patternMs = ms };
}
