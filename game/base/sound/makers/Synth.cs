namespace Velmora.Base;

/// <summary>What every sound maker builds with. Times are seconds from the start of the sound.</summary>
public static class Synth
{
    public const int Rate = 44100;

    /// <summary>Renders n samples of a sound that is <paramref name="dur"/> seconds long.</summary>
    public delegate float[] Maker(Hiss rng, int n, float dur);

    public static int SamplesIn(float seconds, int rate = Rate) => (int)MathF.Ceiling(seconds * rate);

    /// <summary>Asks for the value at each sample's time, in order.</summary>
    public static float[] Render(int n, Func<float, float> at, int rate = Rate)
    {
        float[] samples = new float[n];
        for (int i = 0; i < n; i++)
            samples[i] = at((float)i / rate);
        return samples;
    }

    /// <summary>Rewrites each sample from its time and its value.</summary>
    public static float[] Shape(this float[] samples, Func<float, float, float> with, int rate = Rate)
    {
        for (int i = 0; i < samples.Length; i++)
            samples[i] = with((float)i / rate, samples[i]);
        return samples;
    }

    public static float[] Make(Hiss rng, float dur, Maker f, float peak) => Loudness.ToPeak(f(rng, SamplesIn(dur), dur), peak);

    /// <summary>Cuts a loop of n samples: what was rendered past its end fades out over its start, at equal power.</summary>
    public static float[] Seamless(float[] raw, int n)
    {
        float[] loop = raw[..n];
        int seam = raw.Length - n;
        for (int j = 0; j < seam; j++)
        {
            var (sin, cos) = MathF.SinCos((float)j / seam * MathF.PI / 2);
            loop[j] = sin * raw[j] + cos * raw[n + j];
        }
        return loop;
    }

    public static float Clamp01(float x) => Maths.Clamp01(x);

    public static float S(float x) => Maths.Smooth(x);

    /// <summary>A straight rise over the first <paramref name="att"/> seconds and a fall over the last <paramref name="rel"/>.</summary>
    public static float Env(float t, float dur, float att, float rel) => Clamp01(t / att) * Clamp01((dur - t) / rel);

    /// <summary>A sine of a fixed pitch; its angle is worked out in full precision, or a long note would turn rough.</summary>
    public static float Tone(double hz, float t) => (float)Math.Sin(Math.Tau * hz * t);

    public static float Fall(float perSecond, float t) => MathF.Exp(-perSecond * t);

    /// <summary>Half a sine over x from 0 to 1, and nothing outside.</summary>
    public static float Arch(float x) => x is > 0 and < 1 ? MathF.Sin(MathF.PI * x) : 0;

    /// <summary>Key 69 is the A of 440 Hz.</summary>
    public static float Hz(float midi) => 440 * MathF.Pow(2, (midi - 69) / 12);
}
