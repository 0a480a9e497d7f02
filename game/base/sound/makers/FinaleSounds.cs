/*
 * Computes five clips by formula, sample by sample. When the bank's worker runs, each Row passes
 * its maker through Make, and the maker's lambda gives the sample at time t. Filters, the
 * oscillator and the noise carry state from one sample to the next, so a maker builds its own
 * filters and oscillator for each clip and runs them once a sample, in order. Bell, Wood and Pad
 * depend on their arguments alone, and so can be started late by shifting t.
 */
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>The exploded view: the device opens out, bursts, gathers and snaps shut.</summary>
public static class FinaleSounds
{
    public static readonly SoundBank Bank = new("the finale's sounds", seed: 19, fullScale: true,
        Row("fin_swell", 1.9f, Swell),
        Row("fin_burst", 1.5f, Burst),
        Row("fin_tink", 0.4f, Tink),
        Row("fin_gather", 1.2f, Gather),
        Row("fin_lock", 2.4f, Lock));

    /// <summary>Empty while they are being made.</summary>
    public static Clip[] Clips() => Bank.Clips.Get() ?? [];

    /// <summary>A struck bell, silent before its time.</summary>
    internal static float Bell(float t, float f, float decay, float att)
    {
        if (t < 0)
            return 0;
        float a = Fall(decay, t);
        // The second partial is multiplied by a twice, so it falls by twice as many decibels as
        // the fundamental in the same time.
        return (Tone(f, t) + 0.32f * a * Tone(2.01f * f, t) + 0.12f * Fall(1.6f * decay, t) * Tone(2.76f * f, t)) * a * S(t / att);
    }

    /// <summary>A struck wooden bar, silent before its time.</summary>
    internal static float Wood(float t, float f, float decay, float att) =>
        t < 0 ? 0 : (Tone(f, t) + 0.12f * Fall(2.5f * decay, t) * Tone(3.93f * f, t)) * Fall(decay, t) * S(t / att);

    /// <summary>
    /// Has no envelope and can pass 1: four notes reach at most (0.5 + 3 * 0.34) * 1.18, about
    /// 1.79. Callers must fade it and level the result. No notes give 0.
    /// </summary>
    internal static float Pad(float t, float[] notes, float glide)
    {
        float sum = 0;
        for (int k = 0; k < notes.Length; k++)
        {
            double f = (1 + 0.002 * Math.Sin((k + 2.3) * t)) * notes[k] * glide;
            sum += (k == 0 ? 0.5f : 0.34f) * (Tone(f, t) + 0.18f * Tone(2 * f, t));
        }
        return sum;
    }

    /// <summary>
    /// The peak of 0.5 isn't the final level, since the bank is fullScale and brings each clip to 1
    /// afterwards.
    /// </summary>
    static (string, Func<Hiss, float[]>) Row(string name, float dur, Maker f) => (name, rng => Make(rng, dur, f, 0.5f));

    static float Env(float t, float dur, float att, float rel) => S(t / att) * S((dur - t) / rel);

    static float[] Swell(Hiss rng, int n, float dur)
    {
        float[] notes = [130.81f, 164.81f, 196, 261.63f];
        var low = new Low(1800);
        // The chord starts 1.5 per cent flat and is in tune once 1.4 * t / dur reaches 1, at about
        // 1.36 of the 1.9 seconds.
        return Render(n, t => low.Run(Pad(t, notes, 0.985f + 0.015f * S(1.4f * t / dur)) * Env(t, dur, 1.1f, 0.6f)));
    }

    static float[] Burst(Hiss rng, int n, float dur)
    {
        var (low, air, phase) = (new Low(900), new Low(380), new Oscillator());
        return Render(n, t =>
        {
            float thump = 0.9f * Fall(4.2f, t) * phase.Step(62 + 48 * Fall(6, t)) + 0.35f * 2.2f * Fall(9, t) * air.Run(rng.N());
            // Only the thump goes through the low-pass; the wooden knock is added after it and
            // keeps its upper partial.
            return (0.22f * Wood(t - 0.05f, 440, 6, 0.006f) + low.Run(thump * S(t / 0.03f))) * Env(t, dur, 0.003f, 0.35f);
        });
    }

    static float[] Tink(Hiss rng, int n, float dur)
    {
        var low = new Low(2600);
        return Render(n, t => low.Run(Wood(t, 660, 22, 0.004f)) * Env(t, dur, 0.002f, 0.08f));
    }

    static float[] Gather(Hiss rng, int n, float dur)
    {
        float[] notes = [146.83f, 196, 246.94f];
        var low = new Low(1600);
        return Render(n, t =>
        {
            // It is full at about 1.09 of 1.2 seconds, when the closing fade has just begun, so
            // the sound grows almost until it is cut.
            float built = S(1.1f * t / dur);
            return low.Run(built * built * Pad(t, notes, 0.98f + 0.02f * Clamp01(t / dur))) * Env(t, dur, 0.2f, 0.18f);
        });
    }

    static float[] Lock(Hiss rng, int n, float dur)
    {
        var (low, air, phase) = (new Low(1400), new Low(220), new Oscillator());
        return Render(n, t =>
        {
            float thump = 0.9f * phase.Step(70 + 25 * Fall(25, t)) + 1.2f * air.Run(rng.N());
            float knocks = 0.7f * Wood(t - 0.05f, 392, 3.2f, 0.01f) + 0.8f * Wood(t - 0.16f, 523.25f, 3.2f, 0.01f);
            return (0.3f * knocks + low.Run(0.85f * Fall(14, t) * S(t / 0.008f) * thump)) * Env(t, dur, 0.002f, 0.6f);
        });
    }
}
