namespace Engine;

/// <summary>Amplifies a voice without letting it clip: it gives way to a peak at once and recovers slowly.</summary>
struct Limiter
{
    const float Ceiling = 0.98f;
    const float ReleaseSeconds = 0.06f;
    const float Negligible = 0.0001f;

    static readonly float Release = MathF.Exp(-1 / (Mixer.Rate * ReleaseSeconds));

    /// <summary>The share of the gain that is being held back.</summary>
    float held;

    public readonly float Passed(float gain) => gain * (1 - held);

    public void Amplify(Span<float> stereo, float gain)
    {
        if (gain <= 1 + Negligible && held <= Negligible)
            return;

        for (int i = 0; i < stereo.Length; i += 2)
        {
            float peak = gain * MathF.Max(MathF.Abs(stereo[i]), MathF.Abs(stereo[i + 1]));
            held *= Release;
            if (peak > Ceiling)
                held = MathF.Max(held, 1 - Ceiling / peak);
            stereo[i] *= gain * (1 - held);
            stereo[i + 1] *= gain * (1 - held);
        }
    }
}
