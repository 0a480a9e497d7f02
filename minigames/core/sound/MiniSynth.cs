/*
 * Computes six clips sample by sample and hands them to MiniAudio, whose Init calls AddAll when it
 * makes a new host node. Make runs a generator, blends the seam of a loop, scales the result to
 * full level and wraps it in a Clip. The generators pass Sample a function of time; filters and
 * sparks carry state from one sample to the next, so samples must be computed in order, each once.
 */
namespace Velmora.MiniGames;

/// <summary>The six sounds of the mini-games that are computed: four effects, and the radio's two loops.</summary>
public static class MiniSynth
{
    public const int Rate = 44100;

    /// <summary>The first 50 ms of a loop fade in over what would follow its end.</summary>
    const int Seam = 2205;

    /// <summary>
    /// The seed is fixed, but all the noise draws on this one sequence: reordering the clips in
    /// AddAll, or one more draw in a generator, changes the noise of those made afterwards.
    /// </summary>
    static readonly Random rng = new(11);

    public static void AddAll()
    {
        MiniAudio.Add(Make("sizzle", 0.22f, Sizzle, loop: false));
        MiniAudio.Add(Make("squeeze", 0.2f, Squeeze, loop: false));
        MiniAudio.Add(Make("squish", 0.5f, Squish, loop: false));
        MiniAudio.Add(Make("static", 1.2f, Static, loop: true));
        MiniAudio.Add(Make("carrier", 1, Carrier, loop: true));
        MiniAudio.Add(Make("beep", 0.32f, Beep, loop: false));
    }

    /// <summary>A mono clip with a peak of 1, from a generator that is given the number of samples and the duration.</summary>
    public static Clip Make(string name, float dur, Func<int, float, float[]> gen, bool loop)
    {
        int n = (int)MathF.Ceiling(dur * Rate);
        float[] generated = gen(loop ? n + Seam : n, dur);
        float[] samples = generated[..n];
        // Sample 0 becomes generated[n], which follows the last sample, generated[n - 1], so the
        // jump back makes no click. The clip's own samples then take over step by step. A loop
        // needs at least 2205 samples, or the index runs out of range.
        for (int i = 0; loop && i < Seam; i++)
            samples[i] = float.Lerp(generated[n + i], samples[i], (float)i / Seam);

        // A peak of 0.4 gives a gain of 2.5; the floor keeps a silent clip from dividing by zero.
        float gain = 1 / MathF.Max(0.0001f, samples.Max(MathF.Abs));
        for (int i = 0; i < n; i++)
            samples[i] *= gain;
        return new Clip(name, samples, rate: Rate);
    }

    public static float[] Sizzle(int n, float dur)
    {
        var band = new Band(5200, 0.9f);
        var low = new Low(2500);
        float spark = 0;
        return Sample(n, t =>
        {
            // This strikes about 176 times a second, and the factor 0.985 below halves a spark in
            // about 46 samples, or 1 ms.
            if (Uniform() < 0.004f)
                spark = 0.8f + 0.8f * Uniform();
            float x = N();
            float high = x - low.Run(x);
            spark *= 0.985f;
            return ((spark + 0.2f) * high + 0.5f * band.Run(x)) * Env(t, dur, 0.02f, 0.08f);
        });
    }

    public static float[] Squeeze(int n, float dur)
    {
        var swept = new Band(320, 5);
        var steady = new Band(900, 3);
        var low = new Low(1500);
        return Sample(n, t =>
        {
            // The centre climbs from 320 to 840 Hz. Set replaces the coefficients but keeps the
            // filter's history, so the sweep runs on without a break.
            swept.Set(320 + 520 * t / dur, 5);
            float x = N();
            float tremolo = 0.7f + 0.3f * Sine(34, t);
            return tremolo * (1.2f * swept.Run(x) + 0.25f * steady.Run(x) + 0.15f * low.Run(x)) * Env(t, dur, 0.02f, 0.07f);
        });
    }

    public static float[] Squish(int n, float dur)
    {
        var swept = new Band(650, 3.5f);
        var low = new Low(700);
        return Sample(n, t =>
        {
            swept.Set(650 - 380 * t / dur, 3.5f);
            float x = N();
            float bubbles = swept.Run(Uniform() < 0.01f ? 2.2f * x : x);
            float shape = MathF.Sin(MathF.PI * MathF.Min(2.4f * t / dur, 1));
            return shape * (1.1f * bubbles + 0.5f * low.Run(x)) * Env(t, dur, 0.01f, 0.2f);
        });
    }

    public static float[] Static(int n, float dur)
    {
        var hissBand = new Band(2400, 0.6f);
        var hissLow = new Low(5500);
        var rumble = new Low(400);
        var crackle = new Band(3000, 1.2f);
        var wobble = new Low(12);
        float spark = 0;
        return Sample(n, _ =>
        {
            if (Uniform() < 0.0007f)
                spark = 0.9f + Uniform();
            float x = N();
            // Slow noise moves the loudness, and the clamp holds the swell between 0.5 and 1. Env
            // isn't used here, as a fade to zero would be heard at each turn of the loop.
            float swell = 0.75f + 0.25f * Math.Clamp(wobble.Run(4 * N()), -1, 1);
            spark *= 0.992f;
            return swell * (0.9f * hissLow.Run(hissBand.Run(x)) + 0.3f * rumble.Run(x)) + 0.25f * spark * crackle.Run(N());
        });
    }

    /// <summary>
    /// The frequencies are whole numbers of hertz, so in a clip of 1 s the waves end where they
    /// began and the loop joins in phase.
    /// </summary>
    public static float[] Carrier(int n, float dur) =>
        Sample(n, t => (1 + 0.25f * Sine(4, t)) * (0.6f * Sine(392, t) + 0.3f * Sine(588, t) + 0.08f * Sine(784, t)));

    public static float[] Beep(int n, float dur) => Sample(n, t =>
    {
        const float Note = 523.25f;
        float tone = Sine(Note, t) + 0.25f * MathF.Exp(-20 * t) * Sine(2 * Note, t) + 0.06f * MathF.Exp(-30 * t) * Sine(3 * Note, t);
        return MathF.Exp(-11 * t) * MathF.Min(t / 0.006f, 1) * tone * Env(t, dur, 0.001f, 0.04f);
    });

    /// <summary>Rises over the first att seconds and falls over the last rel.</summary>
    public static float Env(float t, float dur, float att, float rel) => Math.Clamp(t / att, 0, 1) * Math.Clamp((dur - t) / rel, 0, 1);

    static float[] Sample(int n, Func<float, float> at)
    {
        float[] samples = new float[n];
        for (int i = 0; i < n; i++)
            samples[i] = at((float)i / Rate);
        return samples;
    }

    static float Sine(float hertz, float t) => (float)Math.Sin(Math.Tau * hertz * t);

    static float Uniform() => (float)rng.NextDouble();

    /// <summary>White noise.</summary>
    static float N() => 2 * Uniform() - 1;

    /// <summary>A two-pole band-pass whose peak passes unchanged.</summary>
    sealed class Band
    {
        float b0, a1, a2;
        float x1, x2, y1, y2;

        public Band(float f, float q) => Set(f, q);

        public void Set(float f, float q)
        {
            float w = MathF.Tau * f / Rate;
            float alpha = MathF.Sin(w) / (2 * q);
            b0 = alpha / (1 + alpha);
            a1 = -2 * MathF.Cos(w) / (1 + alpha);
            a2 = (1 - alpha) / (1 + alpha);
        }

        public float Run(float x)
        {
            // The input side needs only x and x2, as the middle coefficient of this filter is
            // zero. Each call shifts the history, so run a filter once per sample.
            float y = b0 * (x - x2) - a1 * y1 - a2 * y2;
            (x2, x1) = (x1, x);
            (y2, y1) = (y1, y);
            return y;
        }
    }

    /// <summary>A one-pole low-pass.</summary>
    sealed class Low(float f)
    {
        readonly float a = 1 - MathF.Exp(-MathF.Tau * f / Rate);
        float y;

        public float Run(float x) => y += a * (x - y);
    }
}
