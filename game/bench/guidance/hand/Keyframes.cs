namespace Velmora.Bench;

/// <summary>Values at the phases 0 to 1 of a motion that repeats.</summary>
readonly struct Keyframes(float[] keys, float[] values, Func<float, float>? ease = null)
{
    /// <summary>From one value to another at half time, and back.</summary>
    public static Keyframes Swing(float rest, float far) => new([0, 0.5f, 1], [rest, far, rest]);

    public static float Phase(float clock, float period, float delay = 0) => Maths.Repeat(clock - delay, period) / period;

    public float At(float t)
    {
        for (int i = 0; i + 1 < keys.Length; i++)
        {
            if (t > keys[i + 1])
                continue;
            float share = Maths.InverseLerp(keys[i], keys[i + 1], t);
            return Maths.Lerp(values[i], values[i + 1], ease?.Invoke(share) ?? UiKit.EaseInOutCss(share));
        }
        return values[^1];
    }
}
