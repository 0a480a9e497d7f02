/*
 * Builds each material from a short burst of filtered noise, the contact, and a few decaying
 * tones, the body that answers. A row calls Make, which runs the maker, sets the peak and then
 * smooths the clip's two ends. Most makers take the samples of Click and use Shape to add the
 * tones at the same time t. The bank brings the clips to full scale afterwards, so the numbers in
 * a maker count only against each other.
 */
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>A part going back into its seat, for each material that it may be made of.</summary>
public static class FitSounds
{
    public static readonly SoundBank Bank = new("the sounds of fitting", seed: 11, fullScale: true,
        ("fit_metal", rng => Make(rng, 0.42f, Metal)),
        ("fit_wood", rng => Make(rng, 0.2f, Wood)),
        ("fit_glass", rng => Make(rng, 0.5f, Glass)),
        ("fit_rubber", rng => Make(rng, 0.18f, Rubber)),
        ("fit_board", rng => Make(rng, 0.14f, Board)),
        ("fit_cell", rng => Make(rng, 0.32f, Cell)));

    /// <summary>
    /// The envelope comes after the levelling; its edges of 0.2 and 10 milliseconds keep the clip
    /// from starting or stopping with a jump.
    /// </summary>
    internal static float[] Make(Hiss rng, float dur, Maker f, float peak = 0.7f) =>
        Synth.Make(rng, dur, f, peak).Shape((t, x) => x * Env(t, dur, 0.0002f, 0.01f));

    /// <summary>A battery pressed against its spring.</summary>
    internal static float[] Cell(Hiss rng, int n, float dur) => Click(rng, n, 2400, 1.3f, 300).Shape((t, click) =>
        (1 + 0.3f * Tone(34, t)) * 0.35f * Fall(16, t) * Tone(520 + 160 * Fall(18, t), t) + 0.8f * click);

    static float[] Click(Hiss rng, int n, float f, float q, float decay, float delay = 0)
    {
        var band = new Band(f, q);
        // Before the delay the filter is fed zeros and no noise is drawn, so a delay also changes
        // how far the shared stream moves on.
        return Render(n, t => band.Run(t < delay ? 0 : rng.N() * Fall(decay, t - delay)));
    }

    static float Ring(float t, float f, float decay) => Tone(f, t) * Fall(decay, t);

    static float[] Metal(Hiss rng, int n, float dur) => Click(rng, n, 3200, 1.4f, 260).Shape((t, click) =>
        Clamp01(t / 0.002f)
        * (0.35f * Ring(t, 2380, 11) + 0.22f * Ring(t, 3910, 15) + 0.12f * Ring(t, 5630, 22) + 0.18f * Ring(t, 1210, 18))
        + 1.1f * click);

    static float[] Wood(Hiss rng, int n, float dur) => Click(rng, n, 900, 1.6f, 120).Shape((t, click) =>
        Clamp01(t / 0.003f) * (0.8f * Ring(t, 210, 38) + 0.4f * Ring(t, 470, 55)) + 0.9f * click);

    static float[] Glass(Hiss rng, int n, float dur) => Click(rng, n, 5200, 2.5f, 500).Shape((t, click) =>
        Clamp01(t / 0.001f) * (0.35f * Ring(t, 4180, 9) + 0.18f * Ring(t, 6770, 13) + 0.12f * Ring(t, 2950, 16)) + 0.5f * click);

    static float[] Rubber(Hiss rng, int n, float dur) => Click(rng, n, 400, 0.9f, 90).Shape((t, click) =>
        0.9f * Ring(t, 115, 30) * Clamp01(t / 0.004f) + 0.6f * click);

    static float[] Board(Hiss rng, int n, float dur)
    {
        // Both clicks draw from the same stream, so the first is rendered whole before the second
        // begins. Both have n samples, so Zip drops none.
        float[] first = Click(rng, n, 3600, 1.5f, 520), second = Click(rng, n, 5200, 2, 700, delay: 0.045f);
        return first.Zip(second, (a, b) => a + 0.45f * b).ToArray().Shape((t, clicks) => clicks + 0.15f * Ring(t, 1800, 60));
    }
}
