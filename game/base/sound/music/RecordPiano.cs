/*
 * Turns a score into samples: Strike adds each note to one shared array, Worn adds the record's
 * noise and narrows the tone, and the result is brought to a peak of 1 and faded at both ends. The
 * score needs at least one note, since Max throws on an empty one.
 */
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>A small piano, as it sounds from a worn record.</summary>
public static class RecordPiano
{
    const int Rate = WinTunes.Rate;

    /// <param name="sixteenth">In seconds.</param>
    /// <param name="ring">Above 1, notes ring longer.</param>
    public static float[] Render(IReadOnlyList<PianoNote> score, float sixteenth, float ring)
    {
        float seconds = score.Max(note => (note.Start + note.Length) * sixteenth + 0.8f);
        float[] samples = new float[SamplesIn(seconds, Rate)];
        foreach (var note in score)
            Strike(samples, note, sixteenth, ring);
        return Loudness.ToPeak(Worn(samples), 1).Shape((t, x) => x * Env(t, seconds, 0.05f, 0.6f), Rate);
    }

    static void Strike(float[] samples, PianoNote note, float sixteenth, float ring)
    {
        int start = Maths.RoundEven(note.Start * sixteenth * Rate);
        float sounds = 0.9f * ring + note.Length * sixteenth;
        // A note may outlast the array, as it rings 0.9 * ring seconds past its length and only
        // 0.8 were left for it; the Math.Min cuts it there.
        int count = Math.Min(Maths.RoundEven(sounds * Rate), samples.Length - start);
        // Higher keys die sooner: 1.6 up to key 40, 2.6 at 60, 3.6 from 80 on, each divided by
        // ring.
        float decay = (1.6f + 2 * Clamp01((note.Midi - 40) / 40f)) / ring;
        var (phase, f) = (new Oscillator(Rate), Hz(note.Midi));
        for (int i = 0; i < count; i++)
        {
            float t = (float)i / Rate;
            // The wow goes by the place in the whole piece, so notes that sound together waver
            // together.
            float tone = phase.Step(f * Wow(start + i)) * Fall(decay, t) + 0.45f * phase.Sin(2.003f) * Fall(1.8f * decay, t)
                + 0.22f * phase.Sin(3.008f) * Fall(2.6f * decay, t) + 0.1f * phase.Sin(4.015f) * Fall(3.5f * decay, t);
            if (t < 0.3f)
                tone += 0.15f * phase.Sin(6.1f) * Fall(60, t);
            samples[start + i] += Env(t, sounds, 0.004f, 0.25f) * tone * note.Velocity * 0.22f;
        }
    }

    /// <summary>The record is a little off its centre.</summary>
    static float Wow(int sample) => 1 + 0.0035f * MathF.Sin(3.4557521f * sample / Rate);

    /// <summary>Hiss, about six ticks a second, and neither bass nor treble.</summary>
    static float[] Worn(float[] samples)
    {
        var (rng, dull) = (new Hiss(6), new Dull(3200, Rate));
        float tick = 0, before = 0, y = 0;
        return samples.Shape((_, v) =>
        {
            float hiss = rng.N();
            if (rng.U() < 6f / Rate)
                tick = (0.3f + 0.5f * rng.U()) * (rng.U() < 0.5f ? -1 : 1);
            float dulled = dull.Run(v + hiss * 0.006f + 0.05f * tick);
            // Needs the dulled value of the previous sample, so before is updated only afterwards.
            y = (y + dulled - before) * 0.9500019f;
            (before, tick) = (dulled, MathF.Abs(tick) > 1e-9f ? tick * 0.6f : 0);
            return y;
        });
    }
}
