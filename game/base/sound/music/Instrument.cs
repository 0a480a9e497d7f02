using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>A struck or plucked instrument, as the partials of one note: each a sine that dies away at its own pace.</summary>
/// <param name="Partials">From the pitch in Hz and the touch, 0 to 1. A harder touch is brighter.</param>
/// <param name="Attack">Seconds in which the note rises.</param>
/// <param name="Damping">Seconds in which it ends once it is let go.</param>
public sealed record Instrument(Func<float, float, IEnumerable<Instrument.Partial>> Partials, float Attack, float Damping)
{
    /// <summary>An upright played through felt. Two strings to a note beat slowly; one rings on after the other.</summary>
    public static readonly Instrument Piano = new((hz, touch) => Enumerable.Range(1, 8).SelectMany(k =>
    {
        float pitch = hz * k * MathF.Sqrt(1 + 0.0003f * (k * k - 1));
        float amp = MathF.Pow(k, -1.1f) * MathF.Exp(-(pitch - hz) / (700 + 1500 * touch));
        float decay = 0.5f + hz / 1300 + 0.3f * (k - 1);
        return (Partial[])[new(pitch * 0.9996f, 0.62f * amp, 3.4f * decay), new(pitch * 1.0005f, 0.38f * amp, 0.8f * decay)];
    }).Concat([new(118, 0.07f, 42), new(263, 0.05f, 60)]), Attack: 0.006f, Damping: 0.45f);

    /// <summary>Nylon strings, plucked with the flesh of the finger a fifth of the way along, over a body that hums near 200 Hz.</summary>
    public static readonly Instrument Guitar = new((hz, touch) => Enumerable.Range(1, 14).Select(k =>
    {
        float pitch = hz * k;
        float body = 1 + 0.5f * MathF.Exp(-MathF.Pow((pitch - 205) / 70, 2)) + 0.35f * MathF.Exp(-MathF.Pow((pitch - 430) / 110, 2));
        float amp = MathF.Sin(MathF.PI * k * 0.19f) / MathF.Pow(k, 1.45f) * MathF.Exp(-(pitch - hz) / (900 + 1800 * touch)) * body;
        return new Partial(pitch, 1.2f * amp, 0.75f + pitch / 420);
    }).Append(new(102, 0.06f, 30)), Attack: 0.004f, Damping: 0.3f);

    /// <summary>Metal bars under soft mallets. The two faint neighbours of the fundamental are the slow turning of the fans.</summary>
    public static readonly Instrument Vibraphone = new((hz, touch) =>
    [
        new(hz, 0.72f, 0.95f), new(hz - 3.6f, 0.07f, 0.95f), new(hz + 3.6f, 0.07f, 0.95f),
        new(2 * hz, 0.03f, 2.2f), new(4 * hz, 0.15f * touch, 5.5f), new(9.9f * hz, 0.015f * touch, 24),
    ], Attack: 0.004f, Damping: 0.9f);

    /// <summary>One note, held for that many seconds and then damped.</summary>
    public float[] Play(int key, float touch, float held, int rate)
    {
        const float Faintest = 0.0002f;
        float[] note = new float[SamplesIn(held + Damping, rate)];
        foreach (var (hz, amp, decay) in Partials(Hz(key), touch))
        {
            if (hz > 0.3f * rate || MathF.Abs(amp) < 10 * Faintest)
                continue;
            // A dying sine follows from its last two samples, which spares a sine and a power for each.
            double angle = Math.Tau * hz / rate, fall = Math.Exp(-decay / rate);
            double turn = 2 * fall * Math.Cos(angle), drag = fall * fall, now = 0, next = amp * fall * Math.Sin(angle);
            int count = Math.Min(note.Length, (int)(MathF.Log(MathF.Abs(amp) / Faintest) / decay * rate));
            for (int i = 0; i < count; i++)
            {
                note[i] += (float)now;
                (now, next) = (next, turn * next - drag * now);
            }
        }
        return note.Shape((t, x) =>
        {
            float open = Clamp01(1 - (t - held) / Damping);
            return x * touch * S(t / Attack) * S(open) * open;
        }, rate);
    }

    public readonly record struct Partial(float Hz, float Amp, float Decay);
}
