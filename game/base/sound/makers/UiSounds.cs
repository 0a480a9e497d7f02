/*
 * Renders the short sounds of the interface from sines and filtered noise, held in a table that
 * Ensure hands to GameAudio. Row turns a name, a length in seconds, a peak and a Maker into a
 * function that calls Make with a noise generator. A maker builds its samples with Render or adds
 * knocks to an empty array, then shapes them through helpers such as Within and WithBody. The rows
 * share one run of noise, so their order, and how much each draws, decides how later ones sound.
 */
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>The short sounds of the interface and the bench.</summary>
public static class UiSounds
{
    static readonly float[] SparkleNotes = [784, 880, 1046.5f, 1174.7f, 1318.5f, 1568];

    /// <summary>
    /// Keep the order, and add noisy rows at the end: a row that draws more or fewer noise values
    /// shifts the noise of those after it. Arp, Pop, Beep, Error, Glow and Power leave the
    /// generator alone, so retuning them moves nothing.
    /// </summary>
    public static readonly SoundBank Bank = new("the interface's sounds", seed: 11, fullScale: true,
        Row("tap", 0.11f, 0.32f, Tap),
        Row("click", 0.08f, 0.28f, Tok(640, 0.6f)),
        Row("tick", 0.07f, 0.22f, Tok(900, 0.4f)),
        Row("open", 0.3f, 0.36f, Open),
        Row("stamp_thump", 0.28f, 0.45f, StampThump),
        Row("close", 0.22f, 0.32f, Close),
        Row("pop", 0.2f, 0.4f, Pop),
        Row("whoosh", 0.5f, 0.34f, Whoosh),
        Row("sparkle", 0.9f, 0.3f, Sparkle),
        Row("chime", 1.1f, 0.36f, Arp([523.3f, 659.3f, 784], 0.09f, 0.15f)),
        Row("coin", 0.5f, 0.3f, Arp([784, 1046.5f], 0.07f, 0)),
        Row("ding", 1.2f, 0.32f, Arp([659.3f], 0, 0.1f)),
        Row("beep", 0.16f, 0.22f, Beep),
        Row("shutter", 0.2f, 0.3f, Shutter),
        Row("complete", 1.3f, 0.4f, Arp([392, 523.3f], 0.12f, 0.35f)),
        Row("win", 2.2f, 0.45f, Arp([261.6f, 329.6f, 392, 523.3f, 659.3f], 0.14f, 0.5f)),
        Row("error", 0.34f, 0.3f, Error),
        Row("glow", 1.2f, 0.28f, Glow),
        Row("spin", 1, 0.3f, Spin),
        Row("thud", 0.26f, 0.3f, Thud),
        Row("clack", 0.2f, 0.28f, Clack),
        Row("lift", 0.22f, 0.26f, Lift),
        Row("place", 0.24f, 0.4f, Place),
        Row("unclip", 0.2f, 0.36f, UnclipInItsPlace),
        Row("hinge", 0.45f, 0.26f, Hinge),
        Row("phase", 1, 0.34f, Arp([523.3f, 784], 0.1f, 0.2f)),
        Row("power", 1.1f, 0.36f, Power),
        Row("paint", 0.3f, 0.22f, PaintSwish),
        Row("tear", 0.35f, 0.3f, Tear),
        Row("bell", 1.3f, 0.32f, Arp([880, 1108.7f], 0.13f, 0)),
        Row("tape", 0.45f, 0.28f, Tear),
        Row("talk", 0.06f, 0.14f, Tok(720, 0.25f)),
        Row("slide", 0.5f, 0.3f, Slide));

    public static void AtStart() => Ensure();

    public static void Ensure() => GameAudio.Ensure(Bank);

    /// <summary>A struck tine, silent before its time.</summary>
    internal static float Kal(float t, float f, float decay) =>
        t < 0 ? 0 : Clamp01(t / 0.004f) * (Tone(f, t) * Fall(decay, t) + 0.16f * Tone(3.01f * f, t) * Fall(14, t));

    /// <summary>
    /// A click: a sine that drops 18% in its first 30 ms, from 640 Hz to about 525 for "click",
    /// under a burst of noise. The filter and oscillator are made inside the returned function, so
    /// a Maker used twice carries no state over.
    /// </summary>
    internal static Maker Tok(float f, float noise) => (rng, n, dur) =>
    {
        var (low, phase) = (new Low(1800), new Oscillator());
        return Render(n, t =>
            (Fall(55, t) * phase.Step(f * (1 - 0.18f * Clamp01(t / 0.03f))) + Fall(90, t) * low.Run(rng.N()) * noise)
            * Env(t, dur, 0.0025f, 0.03f));
    };

    /// <summary>Adds a wooden knock.</summary>
    internal static float[] Wood(Hiss rng, float[] o, float t0, float f, float amp)
    {
        int start = Math.Max(Maths.RoundEven(t0 * Rate), 0);
        var (low, body, overtone) = (new Low(2600), new Oscillator(), new Oscillator());
        for (int i = start; i < o.Length; i++)
        {
            float t = (float)(i - start) / Rate;
            // The body starts 6% sharp and settles; the 2.71 ratio keeps the overtone out of tune
            // with it, so the knock does not ring like a string.
            float ring = 0.28f * overtone.Step(2.71f * f) * Fall(85, t) + body.Step(f * (1 + 0.06f * Fall(120, t))) * Fall(38, t);
            o[i] += Clamp01(t / 0.0015f) * (ring + 0.5f * Fall(420, t) * low.Run(rng.N())) * amp;
        }
        return o;
    }

    internal static Maker Arp(float[] notes, float step, float pad) => (_, n, dur) => Render(n, t =>
    {
        float value = 0;
        // Note k starts at k * step + 0.01 s and loses 7% a place: the fifth note of "win" starts
        // at 0.57 s with a weight of 0.72.
        for (int k = 0; k < notes.Length; k++)
            value += (1 - 0.07f * k) * Kal(t - (k * step + 0.01f), notes[k], 2.6f);
        if (pad > 0)
        {
            // PI instead of Tau puts the pad an octave below the first note. For 392 Hz that gives
            // 196, a fifth above it at 294, and about 392.6, which beats slowly against the struck
            // note.
            double angle = Math.PI * notes[0] * t;
            float chord = (float)(0.6 * Math.Sin(angle) + 0.35 * Math.Sin(1.5 * angle + 0.7) + 0.2 * Math.Sin(2.003 * angle));
            value += pad * S(t / (0.35f * dur)) * (1 - S((t - 0.45f * dur) / (0.55f * dur))) * chord;
        }
        return value * Env(t, dur, 0.002f, 0.25f);
    });

    internal static float[] StampThump(Hiss rng, int n, float dur) =>
        Wood(rng, Wood(rng, new float[n], 0, 150, 1), 0.004f, 240, 0.45f).Within(dur, 0.001f, 0.08f);

    internal static float[] Unclip(Hiss rng, int n, float dur) =>
        Followed(Tok(560, 0.8f)(rng, n, dur), Tok(420, 0.6f)(rng, n, dur), 1543, 0.7f);

    internal static float[] PaintSwish(Hiss rng, int n, float dur) => Swell(rng, n, dur, 500, 1600, 0.4f, 1).Within(dur, 0.02f, 0.08f);

    internal static float[] Tear(Hiss rng, int n, float dur)
    {
        var low = new Low(2200);
        float grain = 0, next = 0;
        return Render(n, t =>
        {
            // With next at 0 the first sample opens a grain. The gaps widen along the sound: with
            // rng.U() at 0.5 they are 10 ms at the start and 22 ms at the end.
            if (next <= t)
            {
                next = t + 0.004f + 0.012f * rng.U() * (1 + 2 * t / dur);
                grain = 0.4f + 0.6f * rng.U();
            }
            grain *= 0.93f;
            return grain * low.Run(rng.N()) * Env(t, dur, 0.01f, 0.1f);
        });
    }

    /// <summary>The body is also driven into a band of overtones, so that a small speaker has something of it to play.</summary>
    internal static float[] Thud(Hiss rng, int n, float dur)
    {
        Low lowNoise = new(420), output = new(1500), highNoise = new(2400), floorA = new(350), floorB = new(350);
        Low roofA = new(1600), roofB = new(1600);
        Oscillator phase = new(), ringPhase = new();
        return Render(n, t =>
        {
            float fall = Fall(38, t);
            float body = fall * phase.Step(120 - 48 * Clamp01(t / 0.04f));
            float low = lowNoise.Run(rng.N());
            float ring = t > 0.004f ? 0.16f * ringPhase.Step(210) * Fall(26, t - 0.004f) : 0;
            float high = highNoise.Run(rng.N());
            // The tanh drives the body towards a square wave, which adds overtones. Subtracting a
            // low-passed copy twice thins out the fundamental, and two roofs cut the top, leaving
            // a band of roughly 350 to 1600 Hz.
            float hit = fall * MathF.Tanh(12 * body);
            hit -= floorA.Run(hit);
            float band = roofB.Run(roofA.Run(hit - floorB.Run(hit)));
            float sum = 0.9f * body + 1.32f * Fall(85, t) * low + ring + 0.22f * Fall(320, t) * high + 2 * band;
            return output.Run(sum) * Env(t, dur, 0.003f, 0.08f);
        });
    }

    static (string, Func<Hiss, float[]>) Row(string name, float dur, float peak, Maker f) => (name, rng => Make(rng, dur, f, peak));

    static float[] Within(this float[] samples, float dur, float att, float rel) => samples.Shape((t, x) => x * Env(t, dur, att, rel));

    /// <summary>
    /// The tone brings its own envelope, so Lift can fade its noise with Within first and leave the
    /// tone untouched by that fade.
    /// </summary>
    static float[] WithBody(this float[] samples, float dur, float amp, float f, float decay, float att, float rel) =>
        samples.Shape((t, x) => x + amp * Tone(f, t) * Fall(decay, t) * Env(t, dur, att, rel));

    /// <summary>
    /// Mixes second into first itself. second needs at least first.Length - delay samples, and what
    /// would land past the end is dropped.
    /// </summary>
    static float[] Followed(float[] first, float[] second, int delay, float gain)
    {
        for (int i = delay; i < first.Length; i++)
            first[i] += gain * second[i - delay];
        return first;
    }

    /// <summary>
    /// peakAt is the share of dur at which the swell is loudest. It must stay below 1, since the
    /// falling side divides by 1 - peakAt.
    /// </summary>
    static float[] Swell(Hiss rng, int n, float dur, float lo, float hi, float peakAt, float k)
    {
        Low a = new(lo), b = new(lo);
        float rumble = 0;
        return Render(n, t =>
        {
            float u = t / dur;
            // Halfway from 500 to 1600 the cutoff is 1050 Hz and the second filter sits at 525;
            // taking away half its output thins the lows.
            float cutOff = lo + (hi - lo) * Clamp01(u);
            a.Set(cutOff);
            b.Set(cutOff * 0.5f);
            rumble = 0.985f * rumble + 0.15f * rng.N();
            float shape = u < peakAt ? S(u / peakAt) : 1 - S((u - peakAt) / (1 - peakAt));
            return shape * (0.3f * rumble + a.Run(rng.N()) - 0.5f * b.Run(rng.N())) * k;
        });
    }

    static float[] Tap(Hiss rng, int n, float dur) => Tok(470, 0.55f)(rng, n, dur).WithBody(dur, 0.45f, 230, 60, 0.003f, 0.03f);

    static float[] Clack(Hiss rng, int n, float dur) => Tok(380, 0.7f)(rng, n, dur).WithBody(dur, 0.5f, 190, 45, 0.002f, 0.04f);

    static float[] Place(Hiss rng, int n, float dur) => Tok(300, 0.6f)(rng, n, dur).WithBody(dur, 0.7f, 140, 28, 0.003f, 0.05f);

    static float[] Open(Hiss rng, int n, float dur) =>
        Wood(rng, Wood(rng, new float[n], 0, 330, 0.75f), 0.075f, 440, 0.9f).Within(dur, 0.001f, 0.06f);

    static float[] Close(Hiss rng, int n, float dur) => Wood(rng, new float[n], 0, 290, 1).Within(dur, 0.001f, 0.06f);

    static float[] Whoosh(Hiss rng, int n, float dur) => Swell(rng, n, dur, 300, 1100, 0.45f, 1).Within(dur, 0.03f, 0.1f);

    static float[] Slide(Hiss rng, int n, float dur) => Swell(rng, n, dur, 250, 700, 0.3f, 1).Within(dur, 0.02f, 0.12f);

    static float[] Lift(Hiss rng, int n, float dur) =>
        Swell(rng, n, dur, 400, 1300, 0.35f, 0.8f).Within(dur, 0.01f, 0.08f).WithBody(dur, 0.35f, 300, 50, 0.003f, 0.05f);

    static float[] Shutter(Hiss rng, int n, float dur) => Followed(Tok(820, 0.8f)(rng, n, dur), Tok(560, 0.7f)(rng, n, dur), 3087, 0.8f);

    /// <summary>Two sounds that were retired stood here; their share of the noise is passed over, so the later ones keep theirs.</summary>
    static float[] UnclipInItsPlace(Hiss rng, int n, float dur)
    {
        // Must come before Unclip draws. Another number than these 22933 values would change this
        // sound and the noisy rows below it.
        rng.SkipNoise(13231 + 9702);
        return Unclip(rng, n, dur);
    }

    static float[] Pop(Hiss rng, int n, float dur)
    {
        var phase = new Oscillator();
        return Render(n, t => Fall(26, t) * phase.Step(260 + 420 * S(t / 0.05f)) * Env(t, dur, 0.004f, 0.04f));
    }

    static float[] Sparkle(Hiss rng, int n, float dur)
    {
        float[] samples = new float[n];
        for (int k = 0; k < 4; k++)
        {
            float at = 0.02f + 0.075f * k + 0.03f * rng.U();
            float f = SparkleNotes[rng.Below(SparkleNotes.Length)];
            float amp = 0.55f - 0.08f * k;
            // Shape writes in place, so its result can be ignored. Kal is silent until its note
            // begins, which lets each pass cover the whole array.
            samples.Shape((t, x) => x + amp * Kal(t - at, f, 7));
        }
        var low = new Low(3200);
        return samples.Shape((_, x) => low.Run(x)).Within(dur, 0.002f, 0.15f);
    }

    static float[] Beep(Hiss rng, int n, float dur) => Render(n, t => Tone(660, t) + 0.15f * Tone(1320, t)).Within(dur, 0.02f, 0.06f);

    static float[] Error(Hiss rng, int n, float dur) =>
        Render(n, t => 0.8f * Kal(t, 329.6f, 14) + 0.75f * Kal(t - 0.11f, 261.6f, 10)).Within(dur, 0.004f, 0.06f);

    static float[] Glow(Hiss rng, int n, float dur)
    {
        float[] notes = [523.3f, 784, 1046.5f];
        return Render(n, t =>
        {
            float sum = 0;
            for (int j = 0; j < notes.Length; j++)
            {
                float tone = Tone((1 + 0.002 * Math.Sin((j + 3) * t)) * notes[j], t);
                sum += (0.5f - 0.12f * j) * tone * (1 + 0.3f * MathF.Sin((2 * j + 5) * t));
            }
            return sum * S(t / dur / 0.45f) * (1 - S((t / dur - 0.5f) * 2));
        });
    }

    static float[] Spin(Hiss rng, int n, float dur)
    {
        var (low, phase) = (new Low(500), new Oscillator());
        return Render(n, t =>
        {
            // Step moves the phase, so it goes first; the Sin calls then read multiples of it. The
            // quarter gives a flutter in loudness, 17.5 Hz while the motor turns at 70.
            float motor = (phase.Step(70 + 120 * S(t / dur)) + 0.3f * phase.Sin(2)) * (0.8f + 0.2f * phase.Sin(0.25f));
            return (0.7f * motor + 0.6f * low.Run(rng.N())) * Env(t, dur, 0.12f, 0.3f);
        });
    }

    static float[] Hinge(Hiss rng, int n, float dur)
    {
        var (low, phase) = (new Low(1400), new Oscillator());
        return Render(n, t =>
        {
            float tone = phase.Step(260 + 80 * Clamp01(t / dur));
            // The sixth power leaves short bursts: at the middle of the slow sine 0.5 becomes
            // 0.016. At 260 Hz there are about 34 bursts a second.
            float creak = MathF.Pow(0.5f + 0.5f * phase.Sin(0.13f), 6);
            return creak * low.Run(tone + 0.5f * rng.N()) * Env(t, dur, 0.05f, 0.12f);
        });
    }

    static float[] Power(Hiss rng, int n, float dur) => Render(n, t =>
    {
        float u = t / dur;
        float f = 196 + 66 * S(u / 0.6f);
        float hum = 0.6f * Tone(f, t) + 0.3f * Tone(1.5f * f, t) + 0.15f * Tone(2 * f, t);
        // The struck note still rings at the end, and would break off with a click.
        float note = 0.4f * Kal(t - 0.55f * dur, 523.3f, 3) * Clamp01((dur - t) / 0.02f);
        // The note starts at 0.55 of the length and the hum fades from 0.6, so the note is kept
        // out of the hum's envelope.
        return S(u / 0.4f) * (1 - S((u - 0.6f) / 0.4f)) * hum + note;
    });
}
