/*
 * Builds each tool sound from noise, filters and oscillators, and lists the results by name in a
 * bank. An entry pairs a name with a function that renders on request: Shot sends a maker through
 * Make, Bed sends one through MakeBed. A maker sets up its filters and random timings first, then
 * returns Render over a lambda that runs once per sample, in order, and changes that state as it
 * goes. Strokes are multiplied by Env or Arch so that they start and end near silence. The
 * internal makers also serve Takes, which sets other loudness levels.
 */
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>The sounds of the cleaning and painting tools: short strokes, and the beds that loop under a held one.</summary>
public static partial class ToolSounds
{
    /// <summary>
    /// The lambdas delay rendering, so initialising this field makes no samples. Several names,
    /// such as vac_on and brush_bed, are also in Takes.Bank, whose sounds win; a change to a shared
    /// maker reaches both banks.
    /// </summary>
    public static readonly SoundBank Bank = new("the tools' sounds", seed: 7, fullScale: true,
        Shot("air", 0.32f, Air),
        Shot("air_on", 0.22f, AirOn),
        Shot("wire", 0.15f, Wire),
        Shot("vac", 0.34f, Vac),
        Shot("vac_on", 0.5f, VacOn),
        Shot("scrape", 0.18f, Scrape),
        Shot("spray", 0.32f, Spray),
        Shot("flake", 0.12f, Flake),
        Shot("peel", 0.16f, Peel),
        Shot("aerosol", 0.34f, Aerosol),
        Shot("aerosol_on", 0.26f, AerosolOn),
        Shot("rattle", 0.62f, Rattle),
        Shot("sand", 0.2f, Sand),
        Shot("sponge", 0.2f, Sponge),
        Shot("bubble", 0.08f, Bubble(1)),
        Shot("brush", 0.22f, Brush),
        Shot("thup", 0.16f, Thup),
        Bed("sponge_bed", 3.4f, SpongeBed),
        Bed("brush_bed", 3.1f, BrushBed),
        Bed("wire_bed", 2.9f, WireBed),
        Bed("scrape_bed", 2.7f, ScrapeBed),
        Bed("vac_bed", 3.3f, VacBed),
        Bed("air_bed", 2.8f, AirBed),
        Bed("paint_bed", 3.3f, PaintBed),
        Bed("paint_wet", 2.9f, PaintWet),
        Bed("paint_roll", 3, PaintRoll));

    /// <summary>
    /// One call covers this bank, the finale's bank and the takes that can replace sounds of the
    /// same name.
    /// </summary>
    public static void Ensure()
    {
        GameAudio.Ensure(Bank);
        GameAudio.Ensure(FinaleSounds.Bank);
        GameAudio.EnsureTakes();
    }

    /// <summary>A vacuum's motor and its air; <paramref name="grit"/> adds the crumbs that rattle up the tube.</summary>
    internal static float[] VacBody(Hiss rng, int n, Func<float, float> pitch, Func<float, float> amp, bool grit)
    {
        var (air, whine) = (new Low(1400), new Band(2400, 4));
        float turn = 0, crumb = 0, next = 0.02f;
        return Render(n, t =>
        {
            // Adding up turns lets the pitch glide without a jump in the wave. At 210 Hz each
            // sample adds 0.00476 and the saw wraps every 210 samples. The remainder keeps turn
            // below 1, so it doesn't lose precision as it grows.
            turn = (turn + pitch(t) / Rate) % 1;
            float saw = 2 * turn - 1;
            // Tone takes turn as its time, so a frequency of 2 means two swings per motor turn,
            // the octave above the saw at whatever pitch it has.
            float body = 0.22f * saw + 0.12f * Tone(2, turn) + 0.96f * air.Run(rng.N()) + 0.5f * whine.Run(saw);
            // Without grit the crumb stays at 0 and its timer draws nothing from rng. With it, a
            // crumb comes every 0.015 to 0.065 seconds.
            if (grit && t >= next)
                (crumb, next) = (0.6f, t + 0.015f + 0.05f * rng.U());
            crumb *= 0.93f;
            return (body + 0.5f * crumb * rng.N()) * amp(t) * 0.5f;
        });
    }

    /// <summary>
    /// The pitch climbs from 60 to 210 Hz, the note that Vac holds and VacOff falls from, so change
    /// the three together. At 0.5 seconds long, the level is full at 0.3 and fades over the last
    /// 0.06.
    /// </summary>
    internal static float[] VacOn(Hiss rng, int n, float dur) =>
        VacBody(rng, n, t => 60 + 150 * S(t / dur), t => Clamp01(t / (0.6f * dur)) * Env(t, dur, 0.02f, 0.06f), grit: false);

    internal static float[] Peel(Hiss rng, int n, float dur)
    {
        var band = new Band(900, 1.5f);
        // About 3 samples in 100 get full noise and the rest 0.15, which makes the crackle: some
        // 210 spikes in 0.16 seconds. The arch is 0 at both ends, so no Env is needed.
        return Render(n, t => 0.9f * Arch(t / dur) * band.Run((rng.U() < 0.03f ? 1 : 0.15f) * rng.N()));
    }

    /// <param name="pitch">Below 1 for a larger bubble.</param>
    internal static Maker Bubble(float pitch) => (_, n, dur) =>
    {
        // Made inside the maker so that each render gets its own oscillator; outside, renders
        // would share one and start wherever the last had stopped.
        var phase = new Oscillator();
        // The pitch rises for 30 ms and then holds: 900 to 2000 Hz at a pitch of 1, 594 to 1320 at
        // 0.66.
        return Render(n, t => Fall(70, t) * phase.Step(pitch * (900 + 1100 * Clamp01(t / 0.03f))) * Env(t, dur, 0.001f, 0.02f));
    };

    /// <summary>
    /// The peak is set after rendering, so what counts inside a maker is the balance between its
    /// layers, not its overall scale.
    /// </summary>
    static (string, Func<Hiss, float[]>) Shot(string name, float dur, Maker f) => (name, rng => Make(rng, dur, f, 0.7f));

    static (string, Func<Hiss, float[]>) Bed(string name, float dur, Maker f) => (name, rng => MakeBed(rng, dur, f));

    /// <summary>
    /// Adds up the fading levels of the hits so far. Hits still to come must count as 0, because
    /// Fall of a negative time is above 1. With a decay of 260 and hits at 0 and 0.01, the sum at
    /// 0.01 is 0.07 + 1 = 1.07. An empty list gives 0, and the order of times doesn't matter.
    /// </summary>
    static float Hits(List<float> times, float decay, float t)
    {
        float sum = 0;
        foreach (float at in times)
            sum += at <= t ? Fall(decay, t - at) : 0;
        return sum;
    }

    static float[] Air(Hiss rng, int n, float dur)
    {
        var (low, band, wobble) = (new Low(1800), new Band(6500, 0.7f), new Low(18));
        return Render(n, t =>
        {
            float x = rng.N();
            // Taking the low part away from the same x leaves the high part; a fresh draw for the
            // filter would only add noise.
            float hiss = 0.55f * (x - low.Run(x)) + 0.7f * band.Run(x);
            return (0.8f + 0.4f * wobble.Run(3 * rng.N())) * hiss * Env(t, dur, 0.05f, 0.1f) * 0.55f;
        });
    }

    static float[] AirOn(Hiss rng, int n, float dur)
    {
        Band a = new(3200, 0.9f), b = new(7000, 0.8f);
        return Render(n, t =>
        {
            float x = rng.N();
            // The opening burst starts at 1.15 and settles towards 0.35: after 0.1 seconds it is
            // at about 0.55.
            return (0.35f + 0.8f * Fall(14, t)) * (0.9f * a.Run(x) + 0.6f * b.Run(x)) * Env(t, dur, 0.004f, 0.08f) * 0.75f;
        });
    }

    static float[] Wire(Hiss rng, int n, float dur)
    {
        Low floor = new(1400), b = new(4800), c = new(4800);
        var phase = new Oscillator();
        float tick = 0, ring = 0, ringHz = 3500, next = 0;
        return Render(n, t =>
        {
            if (t >= next)
            {
                (next, tick) = (t + 0.0006f + 0.0018f * rng.U(), 0.5f + 0.6f * rng.U());
                // With ticks 1.5 ms apart on average, a 0.15 second stroke has about 100 of them,
                // so this chance starts three or four rings.
                if (rng.U() < 0.035f)
                    (ring, ringHz) = (0.16f, 2900 + 1500 * rng.U());
            }
            tick *= 0.986f;
            ring *= 0.999f;
            float s = tick * rng.N();
            // Two equal low filters in a row cut the highs more steeply than one would.
            return c.Run(b.Run(0.3f * ring * phase.Step(ringHz) + 0.8f * (s - floor.Run(s)))) * Env(t, dur, 0.012f, 0.045f) * 0.7f;
        });
    }

    static float[] Vac(Hiss rng, int n, float dur) => VacBody(rng, n, _ => 210, t => Env(t, dur, 0.05f, 0.1f), grit: true);

    static float[] Thup(Hiss rng, int n, float dur)
    {
        var (low, phase) = (new Low(650), new Oscillator());
        // The noise fades faster than the tone, so the hit opens with a puff and ends on the low
        // note, which slides from 120 to 48 Hz.
        return Render(n, t =>
            (0.85f * Fall(20, t) * phase.Step(120 - 72 * Clamp01(t / dur)) + 0.7f * Fall(28, t) * low.Run(rng.N()))
            * Env(t, dur, 0.003f, 0.03f));
    }

    static float[] Scrape(Hiss rng, int n, float dur)
    {
        var (a, b, phase) = (new Band(1300, 2.2f), new Band(2600, 3), new Oscillator());
        return Render(n, t =>
        {
            // The absolute value doubles 19 Hz to 38 peaks a second, about seven in a 0.18 second
            // stroke, and the cube sharpens them.
            float chatter = MathF.Pow(MathF.Abs(Tone(19, t)), 3);
            float x = rng.N();
            float edge = 1.1f * a.Run(x) + 0.5f * b.Run(x) + 0.05f * phase.Step(950 + 180 * t / dur);
            return (0.55f + 0.45f * chatter) * edge * Env(t, dur, 0.015f, 0.05f) * 0.8f;
        });
    }

    static float[] Spray(Hiss rng, int n, float dur)
    {
        var (band, low, phase) = (new Band(5200, 0.8f), new Low(900), new Oscillator());
        return Render(n, t =>
        {
            float x = rng.N();
            // The 260 here is radians per second, a flutter of about 41 Hz, unlike Tone, which
            // takes hertz.
            float mist = (0.85f + 0.15f * MathF.Sin(260 * t)) * 0.8f * band.Run(x);
            return (mist + 0.35f * Fall(45, t) * phase.Step(115) + 0.6f * Fall(30, t) * low.Run(x)) * Env(t, dur, 0.008f, 0.1f) * 0.6f;
        });
    }

    static float[] Flake(Hiss rng, int n, float dur)
    {
        var band = new Band(3800, 3);
        // The list fixes the times before rendering; a lazy query would draw new ones for each
        // sample. They fall in the first 70 percent, up to 0.084 of 0.12 seconds, ahead of the
        // fade that starts at 0.09.
        List<float> flakes = [.. Enumerable.Range(0, 3 + rng.Below(3)).Select(_ => 0.7f * dur * rng.U())];
        return Render(n, t => 0.9f * band.Run(Hits(flakes, 260, t) * rng.N()) * Env(t, dur, 0.002f, 0.03f));
    }

    static float[] Aerosol(Hiss rng, int n, float dur)
    {
        var (a, b, floor, wobble) = (new Band(8200, 0.9f), new Band(4600, 1.4f), new Low(2200), new Low(30));
        return Render(n, t =>
        {
            float x = rng.N();
            float hiss = 0.35f * (x - floor.Run(x)) + 0.9f * a.Run(x) + 0.25f * b.Run(x);
            float flow = 0.85f + 0.3f * wobble.Run(4 * rng.N());
            // A spit lifts a single sample, and about 22 of them fall in 0.34 seconds. It is
            // applied after the filters, which would otherwise smear it.
            float spit = rng.U() < 0.0015f ? 2.2f : 1;
            return spit * flow * hiss * Env(t, dur, 0.04f, 0.1f) * 0.6f;
        });
    }

    static float[] AerosolOn(Hiss rng, int n, float dur)
    {
        Band valve = new(2600, 6), jet = new(7800, 0.9f);
        return Render(n, t =>
        {
            // After 12 ms the valve is fed zeros rather than dropped, so its ringing dies away
            // naturally instead of being cut off.
            float burst = t < 0.012f ? 3 * Fall(400, t) * valve.Run(rng.N()) : valve.Run(0);
            float hiss = t < 0.018f ? 0 : (0.45f + 0.7f * Fall(18, t - 0.018f)) * jet.Run(rng.N());
            return (burst + hiss) * Env(t, dur, 0.002f, 0.08f) * 0.8f;
        });
    }

    static float[] Rattle(Hiss rng, int n, float dur)
    {
        var (a, b, c) = (new Band(3300, 9), new Band(5200, 14), new Low(700));
        var hits = new List<float>();
        // Knocks are 0.062 to 0.074 seconds apart and stop 0.06 before the end, clear of the
        // closing fade. A 0.62 second rattle gets eight or nine.
        for (float at = 0.02f; at < dur - 0.06f; at += 0.062f + 0.012f * rng.U())
            hits.Add(at);
        return Render(n, t =>
        {
            float s = rng.N() * Hits(hits, 520, t);
            return (1.2f * a.Run(s) + 0.8f * b.Run(s) + 0.5f * c.Run(s)) * Env(t, dur, 0.002f, 0.05f);
        });
    }

    static float[] Sand(Hiss rng, int n, float dur)
    {
        var (band, low) = (new Band(2200, 0.8f), new Low(5200));
        return Render(n, t =>
        {
            float x = (rng.U() < 0.25f ? 1 : 0.65f) * rng.N();
            return (0.55f + 0.45f * Arch(t / dur)) * (0.8f * band.Run(x) + 0.35f * low.Run(x)) * Env(t, dur, 0.015f, 0.05f) * 0.8f;
        });
    }

    static float[] Sponge(Hiss rng, int n, float dur)
    {
        Band a = new(850, 1.3f), b = new(1900, 3.5f), foam = new(6800, 1.1f);
        Low d = new(380), wobble = new(60);
        // ToArray matters: each bubble has to keep one oscillator and one set of draws, while an
        // unstored query would make new ones at every sample.
        var bubbles = Enumerable.Range(0, 2 + rng.Below(3))
            .Select(_ => (At: 0.8f * dur * rng.U(), Hz: 1300 + 1400 * rng.U(), Phase: new Oscillator())).ToArray();
        return Render(n, t =>
        {
            float x = rng.N();
            float wet = Clamp01(wobble.Run(3 * rng.N()) + 0.4f);
            float popping = 0;
            foreach (var (at, hz, phase) in bubbles)
                popping += at <= t ? phase.Step(hz * (1 + 18 * (t - at))) * Fall(90, t - at) : 0;
            // This inner arch is above 0 only from 12.5 to 75 percent of the stroke and peaks near
            // 44 percent, so the squeaky band swells before the middle.
            float rub = 0.9f * a.Run(x) + (0.5f + 0.5f * Arch(1.6f * t / dur - 0.2f)) * 0.45f * b.Run(x) + 0.35f * d.Run(x);
            float sum = 0.12f * popping + (0.35f + 0.65f * Arch(t / dur)) * rub + 0.18f * wet * foam.Run(rng.N());
            return sum * Env(t, dur, 0.02f, 0.06f);
        });
    }

    static float[] Brush(Hiss rng, int n, float dur)
    {
        var (floor, band, roof) = (new Low(1600), new Band(4200, 0.7f), new Low(9000));
        float bristle = 0, next = 0;
        return Render(n, t =>
        {
            if (t >= next)
                (next, bristle) = (t + 0.0008f + 0.003f * rng.U(), 0.6f + 0.5f * rng.U());
            float x = rng.N();
            // Bristles follow each other within 0.0038 seconds, about 168 samples, so the level
            // keeps at least 0.43 of its start and the sweep never breaks up.
            bristle *= 0.995f;
            float sweep = roof.Run(0.3f * bristle * (x - floor.Run(x)) + 0.7f * band.Run(x));
            // A power below 1 widens the arch, lifting 0.5 to 0.62, so the stroke stays full for
            // longer.
            return MathF.Pow(Arch(t / dur), 0.7f) * sweep * Env(t, dur, 0.02f, 0.05f);
        });
    }
}
