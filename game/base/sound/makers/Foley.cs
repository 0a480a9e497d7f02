using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>
/// A sound put together from the small events that the real thing makes: knocks, clicks, ringing partials, rubbing. Each event is
/// brought to the peak that it is given, so the numbers of a recipe read as its balance.
/// </summary>
public sealed class Foley(Hiss rng, float seconds)
{
    /// <summary>A decay has fallen by 60 dB after this many of its time constants.</summary>
    const float Lifetimes = 7;

    readonly float[] samples = new float[SamplesIn(seconds)];

    public Foley Lay(float at, float length, Maker maker, float amp) => Add(at, maker(rng, SamplesIn(length), length), amp);

    /// <summary>A knuckle on wood.</summary>
    public Foley Knock(float at, float hz, float amp) => Add(at, UiSounds.Wood(rng, new float[SamplesIn(0.2f)], 0, hz, 1), amp);

    /// <summary>Two hard things meeting: a burst of noise around a pitch.</summary>
    public Foley Click(float at, float hz, float q, float decay, float amp)
    {
        var (band, dull) = (new Band(hz, q), new Low(2.2f * hz));
        return Decaying(at, decay / 1.5f, amp, t => dull.Run(band.Run(rng.N() * Fall(decay, t) * Clamp01(t / 0.0004f))));
    }

    /// <summary>The weight of a thing: a low tone that sags as it lands.</summary>
    public Foley Thump(float at, float hz, float decay, float amp)
    {
        var phase = new Oscillator();
        return Decaying(at, decay, amp, t => phase.Step(hz * (1 + 0.6f * Fall(60, t))) * Fall(decay, t) * S(t / 0.004f));
    }

    /// <summary>A struck body. Its partials are multiples of the pitch; each higher one is fainter and dies sooner.</summary>
    public Foley Ring(float at, float hz, float decay, float amp, params float[] partials) => Decaying(at, decay, amp, t =>
    {
        float sum = Tone(hz, t) * Fall(decay, t);
        for (int k = 0; k < partials.Length; k++)
            sum += 0.55f / (k + 1) * Tone(hz * partials[k], t) * Fall(decay * (1.4f + 0.5f * k), t);
        return sum * S(t / 0.001f);
    });

    /// <summary>A plucked tine, the voice of all the game's small tunes.</summary>
    public Foley Note(float at, int key, float decay, float amp)
    {
        float hz = Hz(key);
        return Decaying(at, decay, amp, t => UiSounds.Kal(t, hz, decay));
    }

    public Foley Notes(float at, float step, float decay, float amp, params int[] keys)
    {
        for (int k = 0; k < keys.Length; k++)
            Note(at + k * step, keys[k], decay, amp * (1 - 0.05f * k));
        return this;
    }

    /// <summary>A hollow plastic shell, tapped.</summary>
    public Foley Plastic(float at, float hz, float amp) =>
        Ring(at, hz, 95, amp, 1.63f, 2.52f, 3.4f).Click(at, 3.1f * hz, 1.2f, 420, 0.55f * amp);

    /// <summary>A cardboard wall, struck: hollow, with hardly a pitch.</summary>
    public Foley Cardboard(float at, float hz, float amp) =>
        Ring(at, hz, 36, 0.7f * amp, 1.52f, 2.21f, 3.1f).Click(at, 2.6f * hz, 0.9f, 60, 0.6f * amp).Click(at, 1700, 0.7f, 190, 0.2f * amp);

    /// <summary>A small piece of metal: its partials are a bar's.</summary>
    public Foley Metal(float at, float hz, float decay, float amp) =>
        Ring(at, hz, decay, amp, 1.51f, 2.32f).Click(at, 1.3f * hz, 1.5f, 700, 0.35f * amp);

    /// <summary>One surface over another, swelling and dying; <paramref name="grain"/> goes from smooth, 0, to crackling, 1.</summary>
    public Foley Rub(float at, float length, float fromHz, float toHz, float amp, float grain = 0, float q = 1)
    {
        var (band, dull) = (new Band(fromHz, q), new Low(1.8f * MathF.Max(fromHz, toHz)));
        float catching = 0, next = 0;
        return Add(at, Render(SamplesIn(length), t =>
        {
            if (t >= next)
                (next, catching) = (t + rng.Between(0.002f, 0.012f), MathF.Pow(rng.U(), 2));
            catching *= 0.988f;
            band.Set(float.Lerp(fromHz, toHz, t / length), q);
            float swell = Arch(MathF.Pow(t / length, 0.7f));
            return dull.Run(band.Run(rng.N() * float.Lerp(1, 2.5f * catching, grain))) * swell;
        }), amp);
    }

    /// <summary>A held tone whose pitch follows the time; the overtones are the strengths of its second, third and so on.</summary>
    public Foley Hold(float at, float length, Func<float, float> hz, (float Rise, float Fall) edges, float amp, params float[] overtones)
    {
        var phase = new Oscillator();
        return Add(at, Render(SamplesIn(length), t =>
        {
            float sum = phase.Step(hz(t));
            for (int k = 0; k < overtones.Length; k++)
                sum += overtones[k] * phase.Sin(k + 2);
            return sum * S(t / edges.Rise) * S((length - t) / edges.Fall);
        }), amp);
    }

    /// <summary>The sound at that peak, without an offset, and ending in silence.</summary>
    public float[] Done(float peak)
    {
        var offset = new Low(25);
        float fade = MathF.Min(0.2f * seconds, 0.3f);
        return Loudness.ToPeak(samples.Shape((t, x) => (x - offset.Run(x)) * S((seconds - t) / fade)), peak);
    }

    Foley Decaying(float at, float decay, float amp, Func<float, float> value) =>
        Add(at, Render(SamplesIn(MathF.Min(Lifetimes / decay, seconds - at)), value), amp);

    Foley Add(float at, float[] sound, float amp)
    {
        Loudness.ToPeak(sound, amp);
        int start = (int)(at * Rate);
        for (int i = 0; i < sound.Length && start + i < samples.Length; i++)
            samples[start + i] += sound[i];
        return this;
    }
}
