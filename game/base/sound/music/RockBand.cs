/*
 * Plays a fixed rock tune into three tracks and mixes them down. Rock makes a band, has Bar lay
 * down seven bars from Roots and Ending the eighth, then calls Mix. Each part adds its notes to
 * the guitar, bass or drums array through Add. The tracks stay apart until Mix because each is
 * treated in its own way there. The seeded generator belongs to the band, so the drums get the
 * same noise on each run as long as they are struck in the same order.
 */
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>Eight bars of guitar, bass and drums at 140 beats a minute.</summary>
public sealed class RockBand
{
    const int Rate = WinTunes.Rate, Length = 350_910;
    const float Quarter = 0.42857143f, Eighth = 0.21428572f, LastChord = 3.3142857f;

    static readonly int[] Roots = [40, 43, 45, 45, 40, 43, 48, 50];

    readonly float[] guitar = new float[Length], bass = new float[Length], drums = new float[Length];
    readonly Hiss rng = new(8);

    public static float[] Rock()
    {
        var band = new RockBand();
        for (int bar = 0; bar < 7; bar++)
            band.Bar(4 * bar * Quarter, Roots[bar], fill: bar == 6);
        band.Ending(28 * Quarter, Roots[7]);
        return band.Mix();
    }

    static void Add(float[] into, float t0, float length, Func<float, float> value)
    {
        int start = Maths.RoundEven(t0 * Rate);
        // A note that would run past the end of the track is cut short.
        int count = Math.Min(Maths.RoundEven(length * Rate), into.Length - start);
        for (int i = 0; i < count; i++)
            into[start + i] += value((float)i / Rate);
    }

    static void Saw(float[] into, float t0, float f, float length, float amplitude, float decay)
    {
        double p = 0;
        Add(into, t0, length, t =>
        {
            // p counts turns, and subtracting the nearest whole one gives a saw from -1 to 1: 0.75
            // becomes -0.25, doubled to -0.5.
            p += (double)f / Rate;
            return 2 * (float)(p - Math.Floor(p + 0.5)) * amplitude * Fall(decay, t) * Env(t, length, 0.003f, 0.02f);
        });
    }

    void Bar(float t0, int root, bool fill)
    {
        for (int j = 0; j < 8; j++)
        {
            float t = t0 + j * Eighth;
            // Strikes 0, 3 and 6 of the eight are louder and ring longer, which gives the bar its
            // accents in 3, 3 and 2.
            if (j % 3 == 0)
                Chord(t, root, 0.34f, 0.20357142f, 6);
            else
                Chord(t, root, 0.24f, 0.11785714f, 14);
            Saw(bass, t, Hz(root - 12), 0.19285714f, 0.5f, 5);
        }

        Kick(t0);
        Kick(t0 + 2 * Quarter);
        Kick(t0 + 2.5f * Quarter);
        Snare(t0 + Quarter, 1);
        Snare(t0 + 3 * Quarter, 1);
        for (int j = 0; j < 8; j++)
            Hat(t0 + j * Eighth, j % 2 == 0 ? 1 : 0.6f);
        if (!fill)
            return;
        Snare(t0 + 3.5f * Quarter, 0.8f);
        Snare(t0 + 3.75f * Quarter, 0.9f);
    }

    void Ending(float t0, int root)
    {
        Chord(t0, root, 0.34f, LastChord, 0.9f);
        Saw(bass, t0, Hz(root - 12), LastChord, 0.5f, 1.2f);
        Kick(t0);
        Noise(t0, 2.4f, 0.28f, 1.8f, 0.9f);
    }

    void Chord(float t0, int root, float a, float length, float decay)
    {
        Saw(guitar, t0, Hz(root), length, a, decay);
        Saw(guitar, t0, Hz(root + 7), length, 0.85f * a, decay);
        Saw(guitar, t0, Hz(root + 12), length, 0.55f * a, decay);
        // A copy 0.3% sharp, beating slowly against the root.
        Saw(guitar, t0, Hz(root) * 1.003f, length, 0.25f * a, decay);
    }

    void Kick(float t0)
    {
        var phase = new Oscillator(Rate);
        Add(drums, t0, 0.3f, t => 0.9f * phase.Step(48 + 110 * Fall(30, t)) * Fall(9, t));
    }

    void Snare(float t0, float k)
    {
        Noise(t0, 0.22f, 0.55f * k, 16, 0.5f);
        Add(drums, t0, 0.12f, t => 0.35f * k * Tone(190, t) * Fall(25, t));
    }

    void Hat(float t0, float k) => Noise(t0, 0.04f, 0.09f * k, 80, 0.95f);

    void Noise(float t0, float length, float amplitude, float decay, float tone)
    {
        float low = 0;
        Add(drums, t0, length, t =>
        {
            float h = rng.N();
            // What remains is (1 - tone) times the step away from low: at 0.95 only a twentieth,
            // which leaves a thin hiss for the hats.
            low += (h - low) * tone;
            return Fall(decay, t) * (h - low) * amplitude;
        });
    }

    float[] Mix()
    {
        var (speaker, dull, mix) = (new Low(1900, Rate), new Dull(5200, Rate), new float[Length]);
        float high = 0, before = 0;
        for (int k = 0; k < Length; k++)
        {
            // The guitar is driven as a sum, so its chord notes distort one another; the drums
            // stay undistorted.
            float x = speaker.Run(0.6f * MathF.Tanh(1.3f * guitar[k])) + 0.45f * MathF.Tanh(1.5f * bass[k]) + 0.75f * drums[k];
            (high, before) = ((high + x - before) * 0.9691415f, x);
            mix[k] = dull.Run(high);
        }
        return Loudness.ToPeak(mix, 1).Shape((t, x) => x * Env(t, (float)Length / Rate, 0.02f, 0.5f), Rate);
    }
}
