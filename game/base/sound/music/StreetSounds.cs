/*
 * Synthesises the street outside as four stereo loops, looked up by name. Loop calls one recipe,
 * such as Traffic or Rain, once for each ear with a differently seeded Hiss, then takes out the
 * lowest rumble, closes the seam and sets the level. A recipe filters noise into an array and adds
 * its events to that. Noise from the ear's own Hiss differs between the ears, while what both
 * should hear together comes from fixed times or from a second Hiss with a fixed seed.
 */
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>What comes through the shop's window, as loops. The glass has taken the edge off all of it.</summary>
public static class StreetSounds
{
    const int Rate = 22050;
    const float SeamSeconds = 2;

    static readonly Dictionary<string, Baked<Clip>> Loops = new()
    {
        ["street_bed"] = Loop("street_bed", 24, 0.2f, Traffic),
        ["street_dry"] = Loop("street_dry", 47, 0.07f, DryStreet),
        ["street_wet"] = Loop("street_wet", 13, 0.1f, WetStreet),
        ["rain"] = Loop("rain", 19, 0.13f, Rain),
    };

    public static IEnumerable<string> Names => Loops.Keys;

    /// <summary>
    /// An unknown name throws KeyNotFoundException, so take the name from Names.
    /// </summary>
    public static Baked<Clip> Of(string name) => Loops[name];

    /// <summary>Each ear has noise of its own, which makes the street wide; what happens in it happens for both.</summary>
    static Baked<Clip> Loop(string name, float seconds, float rms, Func<Hiss, int, int, float[]> ear) => new(name, () =>
    {
        int n = SamplesIn(seconds, Rate);
        float[] stereo = new float[2 * n];
        for (int side = 0; side < 2; side++)
        {
            var rumble = new Low(45, Rate);
            // Each ear is rendered SeamSeconds too long, 26 s for a loop of 24, which gives
            // Seamless spare sound for the join. The filter carries state from sample to sample,
            // so each ear needs a new one.
            float[] raw = ear(new Hiss(41 + side), n + SamplesIn(SeamSeconds, Rate), side).Shape((_, x) => x - rumble.Run(x));
            float[] loop = Seamless(raw, n);
            for (int i = 0; i < n; i++)
                stereo[2 * i + side] = loop[i];
        }
        return new Clip(name, Loudness.ToRms(stereo, rms), 2, Rate, compact: true);
    }, background: true);

    /// <summary>How near a car is that passes at that time; it reaches one ear a little before the other.</summary>
    static float Passing(float t, float at, int side, bool leftwards)
    {
        // Nearness peaks at 1, 0.35 s before or after the given time, and is a half 1.3 s from
        // there. For a leftwards car at 4 s, side 1 peaks at 3.65 s and side 0 at 4.35 s.
        float away = (t - at + (side == 0 == leftwards ? -0.35f : 0.35f)) / 1.3f;
        return 1 / (1 + away * away);
    }

    static float[] Traffic(Hiss rng, int n, int side)
    {
        (float At, float Hz, float Size)[] cars = [(4, 74, 0.9f), (9.5f, 92, 0.6f), (13, 58, 1), (18.5f, 83, 0.7f), (22.5f, 66, 0.55f)];
        var (far, glass) = (new Dull(220, Rate), new Dull(1500, Rate));
        float[] street = Render(n, _ => 0.55f * far.Run(rng.N()), Rate);
        for (int i = 0; i < cars.Length; i++)
        {
            var (car, leftwards, tyres, engine) = (cars[i], i % 2 == 0, new Band(560, 0.7f, Rate), new Oscillator(Rate));
            street.Shape((t, x) =>
            {
                float near = Passing(t, car.At, side, leftwards);
                // Nearness falls below 0.02 about 9.1 s from its peak. The same 0.02 is subtracted
                // below, so a car fades in from nothing instead of starting with a click.
                if (near < 0.02f)
                    return x;
                float hum = engine.Step(car.Hz * (1.04f - 0.08f * S((t - car.At) / 2 + 0.5f))) + 0.6f * engine.Sin(2);
                return x + car.Size * (near - 0.02f) * (0.9f * near * tyres.Run(rng.N()) + 0.07f * hum);
            }, Rate);
        }
        return street.Shape((_, x) => glass.Run(x));
    }

    /// <summary>The town far off, a breeze in a tree, and now and then a small bird.</summary>
    static float[] DryStreet(Hiss rng, int n, int side)
    {
        // The fixed seed of both gives either ear the same breeze and birds. The two sides must
        // draw from it equally often and in the same order, as a draw for one ear alone would
        // shift all that follow.
        var (both, town, leaves, glass) = (new Hiss(43), new Dull(260, Rate), new Band(1500, 0.5f, Rate), new Dull(2600, Rate));
        var breeze = new Drift(both, 0.06f);
        float[] street = Render(n, t => town.Run(rng.N()) + 0.16f * MathF.Pow(breeze.At(t), 2) * glass.Run(leaves.Run(rng.N())), Rate);
        foreach (float song in (float[])[5, 8.2f, 19, 30.5f, 33, 41])
        {
            float hz = both.Between(2500, 3300), left = both.Between(0.2f, 0.8f), bend = both.Between(-0.25f, 0.3f), at = song;
            for (int chirps = 2 + both.Below(3); chirps > 0; chirps--)
            {
                Chirp(street, at, hz * both.Between(0.95f, 1.05f), bend, 0.085f * (side == 0 ? left : 1 - left));
                at += both.Between(0.12f, 0.2f);
            }
        }
        return street;
    }

    /// <summary>
    /// Adds a chirp of 0.08 s and, a fifth as loud, its echo 0.09 s later. The caller must leave
    /// room for 3,768 samples after the start: 1,764 of chirp and 2,004 of delay.
    /// </summary>
    static void Chirp(float[] street, float at, float hz, float bend, float amp)
    {
        const int Samples = Rate * 8 / 100;
        var (phase, start) = (new Oscillator(Rate), (int)(at * Rate));
        for (int i = 0; i < Samples; i++)
        {
            float u = (float)i / Samples;
            float value = amp * phase.Step(hz * (1 + bend * u + 0.1f * Arch(u))) * MathF.Pow(Arch(u), 2);
            street[start + i] += value;
            street[start + i + Rate / 11] += 0.2f * value;
        }
    }

    /// <summary>Tyres on a wet road, and a gutter dripping.</summary>
    static float[] WetStreet(Hiss rng, int n, int side)
    {
        var (town, spray, glass) = (new Dull(260, Rate), new Band(1900, 0.6f, Rate), new Dull(3200, Rate));
        float[] street = Render(n, t =>
            town.Run(rng.N()) + (0.08f + 0.4f * Passing(t, 7.5f, side, true)) * glass.Run(spray.Run(rng.N())), Rate);
        // With a fixed seed both ears get the same drops, at half the strength for side 1, so the
        // gutter sits to one side.
        return Drops(street, new Hiss(47), perSecond: 1.4f, (700, 1100), decay: 45, amp: side == 0 ? 0.16f : 0.08f);
    }

    /// <summary>The wash of far drops, the patter of near ones on the pane, and a few heavy ones on the sill.</summary>
    static float[] Rain(Hiss rng, int n, int side)
    {
        var (wash, roof, glass) = (new Band(1300, 0.35f, Rate), new Dull(380, Rate), new Dull(4200, Rate));
        var gusts = new Drift(new Hiss(53), 0.09f);
        float[] rain = Render(n, t => (0.7f + 0.5f * gusts.At(t)) * (0.22f * wash.Run(rng.N()) + 0.35f * roof.Run(rng.N())), Rate);
        Drops(rain, rng, perSecond: 90, (1100, 3600), decay: 520, amp: 0.32f);
        Drops(rain, rng, perSecond: 5, (380, 900), decay: 130, amp: 0.26f);
        return rain.Shape((_, x) => glass.Run(x));
    }

    static float[] Drops(float[] into, Hiss rng, float perSecond, (float Min, float Max) pitch, float decay, float amp)
    {
        // A drop ends where decay times t reaches 7: for a decay of 45, after about 0.16 s.
        int length = (int)(7 / decay * Rate);
        // Waits are random: at 1.4 drops a second, a draw of 0.5 gives 0.69 / 1.4, about 0.5 s.
        // The added 1 moves start on even when the wait rounds down to zero samples.
        for (int start = 0; start + length < into.Length; start += 1 + (int)(-MathF.Log(1 - rng.U()) / perSecond * Rate))
        {
            float hz = rng.Between(pitch.Min, pitch.Max), size = amp * (0.15f + 0.85f * MathF.Pow(rng.U(), 3));
            for (int i = 0; i < length; i++)
            {
                float t = (float)i / Rate;
                into[start + i] += size * Tone(hz * (1 + 2 * t), t) * Fall(decay, t);
            }
        }
        return into;
    }
}
