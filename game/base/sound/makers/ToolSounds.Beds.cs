/*
 * Renders the continuous noises that play under a held tool, by passing random noise through
 * filters one sample at a time. MakeBed asks a maker for slightly more sound than the loop needs,
 * has Seamless fold the surplus over the start, and then sets the loudness. A maker keeps its
 * filters, timers and levels in locals captured by the lambda it gives to Render, so they belong
 * to one render and rely on samples being asked for in order. Irregular events share one pattern:
 * once t reaches a stored time, new levels and the next time are drawn.
 */
using static Velmora.Base.Synth;

namespace Velmora.Base;

public static partial class ToolSounds
{
    /// <summary>A seamless loop, from a maker that renders a quarter of a second more.</summary>
    internal static float[] MakeBed(Hiss rng, float dur, Maker f, float rms = 0.2f)
    {
        int n = SamplesIn(dur);
        // The surplus is 11025 samples, so a 3 second bed renders 143325 and keeps 132300. The
        // loop's first sample is the one rendered right after its last, which makes the join
        // continuous. A bed must be at least as long as the surplus, or the fade would index past
        // the loop. The RMS is set last because the fade changes the signal.
        return Loudness.ToRms(Seamless(f(rng, n + Rate / 4, dur + 0.25f), n), rms);
    }

    internal static float[] BrushBed(Hiss rng, int n, float dur)
    {
        var (brown, band, dull, drift) = (new Brown(rng), new Band(1700, 0.7f), new Dull(2400), new Drift(rng, 0.7f));
        float tick = 0, next = 0;
        return Render(n, t =>
        {
            if (t >= next)
                (next, tick) = (t + 0.02f + 0.09f * rng.U(), 0.2f + 0.5f * rng.U());
            float x = rng.N();
            float body = band.Run(0.3f * x + 2.2f * brown.Run());
            // At 0.993 a sample the tick halves in about 99 samples, some 2 ms, so it has all but
            // gone when the next one comes, at least 20 ms after it.
            tick = Decayed(tick, 0.993f);
            return dull.Run(0.01f * tick * x + (0.45f + 0.7f * drift.At(t)) * body);
        });
    }

    internal static float[] WireBed(Hiss rng, int n, float dur)
    {
        Band hiss = new(3400, 0.7f), body = new(700, 0.8f);
        // Each wire is detuned once per render by up to 3 percent, so 2950 lands between about
        // 2862 and 3038. ConvertAll draws these at once, before the first sample is rendered.
        var wires = Array.ConvertAll([2950f, 4380, 5720, 7350], f => new Band(f * (0.97f + 0.06f * rng.U()), 14));
        var (dull, drift) = (new Dull(6500), new Drift(rng, 0.7f));
        float tick = 0, next = 0;
        return Render(n, t =>
        {
            if (t >= next)
                (next, tick) = (t + 0.0003f + 0.0009f * rng.U(), 0.55f + 0.45f * rng.U());
            // Ticks come 0.3 to 1.2 ms apart, about 53 samples at most, in which the level falls
            // only to 0.69 of its start. It stays far from the tiniest floats, so it needs no
            // Decayed.
            tick *= 0.993f;
            float s = tick * rng.N() * (0.75f + 0.35f * drift.At(t));
            float ring = wires[0].Run(s) + 0.68f * wires[1].Run(s) + 0.56f * wires[2].Run(s) + 0.44f * wires[3].Run(s);
            return dull.Run(0.55f * ring + 0.6f * hiss.Run(s) + 0.25f * body.Run(s));
        });
    }

    internal static float[] ScrapeBed(Hiss rng, int n, float dur)
    {
        var (band, dull, drift, blade) = (new Band(900, 1.6f), new Dull(2600), new Drift(rng, 0.8f), new Oscillator());
        return Render(n, t =>
        {
            // The chatter wanders between 18 and 44 a second. These slow sines need not fit the
            // bed in whole turns, as the crossfade covers the join.
            float perSecond = 31 + 9 * MathF.Sin(1.7f * t) + 4 * MathF.Sin(4.3f * t + 1);
            // The absolute value of a swing peaks twice a turn, hence half the rate: 31 a second
            // comes from 15.5 Hz. It also keeps Pow from giving NaN on a negative base. The power
            // narrows the peaks, turning 0.5 into 0.18.
            float chatter = MathF.Pow(MathF.Abs(blade.Step(perSecond / 2)), 2.5f);
            return dull.Run((0.5f + 0.5f * chatter) * band.Run(rng.N()) * (0.5f + 0.6f * drift.At(t)));
        });
    }

    internal static float[] VacBed(Hiss rng, int n, float dur)
    {
        var (rumble, band, roof, drift, motor) = (new Dull(650), new Band(900, 3), new Low(2200), new Drift(rng, 0.35f), new Oscillator());
        float gust = 0, next = 0.05f;
        return Render(n, t =>
        {
            float hum = 0.35f * motor.Step(118 + 2.5f * MathF.Sin(0.9f * t)) + 0.12f * motor.Sin(2);
            if (t >= next)
                (next, gust) = (t + 0.08f + 0.4f * rng.U(), 0.3f + 0.4f * rng.U());
            float x = rng.N();
            // A gust of 0.7 reaches the floor in about 1350 samples, or 0.03 seconds, and then
            // rests at 0 until the next, at least 0.08 seconds after it began.
            gust = Decayed(gust, 0.985f);
            return roof.Run(0.06f * gust * x + hum + 4.5f * rumble.Run(x) * (0.7f + 0.4f * drift.At(t)) + 0.06f * band.Run(x));
        });
    }

    internal static float[] PaintBed(Hiss rng, int n, float dur)
    {
        var (brown, body, hairs, dull) = (new Brown(rng), new Band(650, 0.55f), new Band(1400, 0.8f), new Dull(2100));
        var (low, drift) = (new Low(900), new Drift(rng, 0.45f));
        float drag = 0, next = 0;
        return Render(n, t =>
        {
            if (t >= next)
                (next, drag) = (t + 0.12f + 0.35f * rng.U(), 0.15f + 0.25f * rng.U());
            float x = rng.N();
            // One drift value scales both body and hairs, so they swell together; the drag keeps
            // its own level.
            float k = 0.55f + 0.6f * drift.At(t);
            drag = Decayed(drag, 0.985f);
            return dull.Run(k * body.Run(0.25f * x + 2.6f * brown.Run()) + 0.5f * k * hairs.Run(0.18f * x) + 0.6f * drag * low.Run(x));
        });
    }

    /// <summary>Ends at 0: the tiniest floats are many times slower to reckon with.</summary>
    static float Decayed(float level, float factor) => level > 1e-9f ? level * factor : 0;

    static float[] SpongeBed(Hiss rng, int n, float dur)
    {
        var (brown, body, dull, squelch) = (new Brown(rng), new Band(520, 0.8f), new Dull(2600), new Band(950, 2.2f));
        var (drift, foam, whistle, bubble) = (new Drift(rng, 0.55f), new Band(3000, 1.4f), new Oscillator(), new Oscillator());
        // A start of -1 puts the first arch at 1 / 0.08 = 12.5, outside 0 to 1, so nothing
        // squelches before the first squeeze at 0.05 seconds.
        float squeezeAt = -1, squeezeLength = 0.08f, squeeze = 0, nextSqueeze = 0.05f;
        float tone = 0, toneHz = 1600, nextTone = 0.1f, crackle = 0, nextCrackle = 0.01f;
        float bubbleAge = 0, bubbleLevel = 0, nextBubble = 0.2f;
        return Render(n, t =>
        {
            if (t >= nextSqueeze)
            {
                (squeezeAt, nextSqueeze, squeezeLength) = (t, t + 0.18f + 0.27f * rng.U(), 0.06f + 0.07f * rng.U());
                squeeze = (0.5f + 0.5f * rng.U()) * (0.85f + 0.3f * rng.U());
            }
            if (t >= nextTone)
                (nextTone, tone, toneHz) = (t + 0.05f + 0.35f * rng.U(), 0.25f + 0.35f * rng.U(), 1200 + 1100 * rng.U());
            // Squeezes last 0.06 to 0.13 seconds and begin at least 0.18 apart, so the arch is
            // back at 0 before its timing is overwritten.
            float squeezed = 0.55f * squeeze * Arch((t - squeezeAt) / squeezeLength) * squelch.Run(rng.N());
            float rub = (0.55f + 0.6f * drift.At(t)) * body.Run(3 * brown.Run());
            if (t >= nextCrackle)
                (nextCrackle, crackle) = (t + 0.016f + 0.035f * rng.U(), 0.25f + 0.75f * rng.U());
            float fizz = foam.Run(rng.N());
            if (t >= nextBubble)
                (nextBubble, bubbleLevel, bubbleAge) = (t + 0.22f + 0.45f * rng.U(), 0.5f + 0.5f * rng.U(), 0);

            // The mix squares this level, so the whistle halves in about 139 samples rather than
            // the 277 this factor gives.
            tone = Decayed(tone, 0.9975f);
            crackle = Decayed(crackle, 0.985f);
            bubbleAge += 1f / Rate;
            float chirp = 0.12f * bubbleLevel * Fall(60, bubbleAge) * bubble.Step(850 + 1000 * Clamp01(bubbleAge / 0.03f));
            return 0.22f * crackle * fizz + dull.Run(0.08f * tone * tone * whistle.Step(toneHz) + rub + squeezed) + chirp;
        });
    }

    static float[] AirBed(Hiss rng, int n, float dur)
    {
        var (band, dull, drift) = (new Band(2300, 0.6f), new Dull(4200), new Drift(rng, 1.1f));
        return Render(n, t => dull.Run(band.Run(rng.N()) * (0.6f + 0.5f * drift.At(t))));
    }

    static float[] PaintWet(Hiss rng, int n, float dur)
    {
        var (brown, body, squelch, dull) = (new Brown(rng), new Band(520, 0.9f), new Band(900, 2.5f), new Dull(1800));
        var (drift, phase) = (new Drift(rng, 0.9f), new Oscillator());
        float squishAt = -1, squishLength = 0.08f, squish = 0, nextSquish = 0.03f;
        float blipAge = 1, blipHz = 300, blip = 0, nextBlip = 0.15f;
        return Render(n, t =>
        {
            if (t >= nextSquish)
            {
                (squishAt, nextSquish) = (t, t + 0.12f + 0.25f * rng.U());
                (squishLength, squish) = (0.07f + 0.09f * rng.U(), 0.5f + 0.5f * rng.U());
            }
            float pressed = Arch((t - squishAt) / squishLength);
            // Squaring the arch softens both ends of the squish: a quarter of the way in, 0.71
            // becomes 0.5.
            float squished = 0.9f * squish * pressed * pressed * squelch.Run(rng.N());
            float rub = 0.6f * (0.5f + 0.5f * drift.At(t)) * body.Run(3 * brown.Run());
            if (t >= nextBlip)
                (blipAge, nextBlip, blip, blipHz) = (0, t + 0.2f + 0.45f * rng.U(), 0.4f + 0.6f * rng.U(), 300 + 150 * rng.U());
            blipAge += 1f / Rate;
            float tone = phase.Step(blipHz * (1 + 1.2f * Clamp01(blipAge / 0.03f)));
            // The oscillator runs on between blips and can be anywhere in its swing when one
            // starts, so the 4 ms rise from 0 avoids a click.
            return dull.Run(rub + squished + 0.25f * blip * Fall(45, blipAge) * Clamp01(blipAge / 0.004f) * tone);
        });
    }

    static float[] PaintRoll(Hiss rng, int n, float dur)
    {
        var (hiss, tack, dull, drift) = (new Band(5800, 0.7f), new Band(6380, 0.7f), new Dull(7000), new Drift(rng, 1.1f));
        float turnsPerSecond = 2.5f + 1.5f * rng.U(), turned = 6.28f * rng.U();
        float grain = 0, next = 0;
        return Render(n, t =>
        {
            // Waits are exponential with a mean near 1/60 second, which makes the grains
            // irregular: a U of 0.5 gives 0.0116 seconds. The floor keeps grains 2 ms apart.
            // Squaring U favours faint ones: 0.5 gives a level of 0.325.
            if (t >= next)
                (next, grain) = (t + MathF.Max(0.002f, -MathF.Log(1 - rng.U()) / 60), 0.1f + 0.9f * MathF.Pow(rng.U(), 2));
            float wobble = 1 + 0.12f * MathF.Sin(turned + MathF.Tau * turnsPerSecond * t);
            grain = Decayed(grain, 0.93f);
            return dull.Run(wobble * (0.75f + 0.35f * drift.At(t)) * (0.08f * hiss.Run(rng.N()) + 1.5f * grain * tack.Run(rng.N())));
        });
    }

    /// <summary>
    /// Keeps most of its last value and adds a little fresh noise, so slow swings build up while
    /// fast ones cancel. Each call moves the state on, so an instance belongs to one render and is
    /// run once per sample.
    /// </summary>
    sealed class Brown(Hiss rng)
    {
        float y;

        /// <summary>
        /// The factor below 1 pulls the value back towards 0, and the clamp holds it within -1 to 1
        /// whatever the noise brings.
        /// </summary>
        public float Run() => y = Math.Clamp(0.985f * y + 0.06f * rng.N(), -1, 1);
    }
}
