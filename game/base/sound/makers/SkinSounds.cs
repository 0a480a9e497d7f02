using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>The loops and takes of the tool skins. Each is made only when a job needs it.</summary>
public static class SkinSounds
{
    const int TakesOfEach = 4;

    static readonly Dictionary<string, Baked<Clip[]>> sounds = new(
    [
        Loop("steamloop", Steam, 0.1f), Loop("water", Water, 0.075f), Loop("grinder", Grinder, 0.085f), Loop("foam", Foam, 0.09f),
        Loop("polisher", Polisher, 0.11f), Loop("laserloop", Laser, 0.09f),
        Set("duster", Feathers), Set("squeak", Squeak), Set("crackle", Crackle),
    ]);

    /// <summary>A loop is one clip.</summary>
    public static Baked<Clip[]>? Of(string? name) => name == null ? null : sounds.GetValueOrDefault(name);

    static KeyValuePair<string, Baked<Clip[]>> Loop(string name, Maker maker, float rms) =>
        Made(name, 1, rng => ToolSounds.MakeBed(rng, 2.4f, maker, rms));

    static KeyValuePair<string, Baked<Clip[]>> Set(string name, Func<Hiss, float[]> take) => Made(name, TakesOfEach, take);

    static KeyValuePair<string, Baked<Clip[]>> Made(string name, int count, Func<Hiss, float[]> make) => new(name,
        new(name, () => [.. Enumerable.Range(0, count).Select(i => new Clip(name, make(new Hiss(61 + i)), rate: Rate, compact: true))]));

    /// <summary>Specks of sound at uneven times, each dying at that rate a second: what sputters, fizzes or crackles.</summary>
    static Func<float, float> Specks(Hiss rng, float perSecond, float decay)
    {
        float at = 0, next = 0, level = 0;
        return t =>
        {
            if (t >= next)
                (at, next, level) = (t, t + rng.Between(0.2f, 1.8f) / perSecond, MathF.Pow(rng.U(), 2));
            return level * MathF.Exp(-MathF.Min(decay * (t - at), 20));
        };
    }

    /// <summary>A soft hiss over a boiler that simmers.</summary>
    static float[] Steam(Hiss rng, int n, float dur)
    {
        var (jet, boiler, dull, drift) = (new Band(3600, 0.8f), new Band(420, 2.5f), new Dull(6000), new Drift(rng, 1.3f));
        var simmer = Specks(rng, 26, 45);
        return Render(n, t => dull.Run(jet.Run(rng.N()) * (0.65f + 0.4f * drift.At(t))) + 2.2f * boiler.Run(rng.N() * simmer(t)));
    }

    /// <summary>A jet that drums on something hollow, the pump behind it, and splashes.</summary>
    static float[] Water(Hiss rng, int n, float dur)
    {
        var (jet, drum, splash, dull) = (new Band(2100, 0.5f), new Band(480, 1.4f), new Band(1500, 5), new Dull(5200));
        var (drift, drops) = (new Drift(rng, 0.9f), Specks(rng, 70, 160));
        return Render(n, t =>
        {
            splash.Set(1500 + 600 * Tone(13, t) * Tone(4.6, t), 5);
            float pump = 0.88f + 0.12f * Tone(25, t);
            return dull.Run(pump * (jet.Run(rng.N()) + (0.8f + drift.At(t)) * drum.Run(rng.N())) + 4 * splash.Run(rng.N() * drops(t)));
        });
    }

    /// <summary>Thick and slow: a splutter, and bubbles that burst.</summary>
    static float[] Foam(Hiss rng, int n, float dur)
    {
        var (body, fizz, dull, drift) = (new Band(850, 1.1f), new Band(4200, 1.3f), new Dull(5500), new Drift(rng, 2.2f));
        var (splutter, bubbles) = (Specks(rng, 34, 40), Specks(rng, 190, 700));
        return Render(n, t =>
        {
            body.Set(650 + 500 * drift.At(t), 1.1f);
            return dull.Run(body.Run(rng.N()) * (0.55f + 1.2f * splutter(t)) + fizz.Run(rng.N()) * (0.12f + 1.1f * bubbles(t)));
        });
    }

    /// <summary>The whine of its gears, and the stone biting once a turn.</summary>
    static float[] Grinder(Hiss rng, int n, float dur)
    {
        var (motor, stone, ring, dull) = (new Oscillator(), new Band(2900, 0.9f), new Band(4100, 12), new Dull(5200));
        var load = new Drift(rng, 0.8f);
        return Render(n, t =>
        {
            float hum = 0.16f * motor.Step(175 - 6 * load.At(t)) + 0.12f * motor.Sin(2) + 0.09f * motor.Sin(5) + 0.07f * motor.Sin(11);
            float bite = rng.N() * (0.7f + 0.3f * motor.Sin(0.25f)) * (0.6f + 0.6f * load.At(t));
            return dull.Run(hum + 1.3f * stone.Run(bite) + 1.6f * ring.Run(bite));
        });
    }

    /// <summary>A low purr, and wool that brushes round and round.</summary>
    static float[] Polisher(Hiss rng, int n, float dur)
    {
        var (motor, wool, dull, load) = (new Oscillator(), new Band(1100, 0.7f), new Dull(2400), new Drift(rng, 0.6f));
        return Render(n, t =>
        {
            float hum = 0.2f * motor.Step(110 - 3 * load.At(t)) + 0.16f * motor.Sin(2) + 0.08f * motor.Sin(3) + 0.04f * motor.Sin(7);
            return dull.Run(hum + wool.Run(rng.N()) * (0.7f + 0.35f * Tone(10, t)));
        });
    }

    /// <summary>A buzz whose colour sweeps to and fro with the beam, and rust that crackles away.</summary>
    static float[] Laser(Hiss rng, int n, float dur)
    {
        var (buzz, sweep, sizzle, dull) = (new Oscillator(), new Band(1200, 3), new Band(4800, 1.2f), new Dull(6500));
        var specks = Specks(rng, 120, 600);
        return Render(n, t =>
        {
            float hum = buzz.Step(220);
            sweep.Set(1300 + 550 * Tone(7.5, t), 3);
            return dull.Run(0.1f * hum + sweep.Run(MathF.Tanh(6 * hum)) + sizzle.Run(rng.N()) * (0.06f + 0.9f * specks(t)));
        });
    }

    static float[] Feathers(Hiss rng) => new Foley(rng, 0.3f)
        .Rub(0, rng.Between(0.2f, 0.28f), rng.Between(900, 1300), rng.Between(1900, 2600), 1, grain: 0.15f, q: 0.7f)
        .Rub(rng.Between(0.02f, 0.08f), 0.16f, 4200, 3000, 0.3f, grain: 0.7f)
        .Done(0.3f);

    /// <summary>Rubber that sticks and slips on wet glass.</summary>
    static float[] Squeak(Hiss rng)
    {
        var (hz, length, bend) = (rng.Between(820, 1150), rng.Between(0.13f, 0.2f), rng.Between(0.18f, 0.4f));
        return new Foley(rng, 0.28f)
            .Hold(0.02f, length, t => hz * (1 + bend * Arch(0.7f * t / length) + 0.03f * Tone(52, t)), (0.03f, 0.06f), 1, 0.4f, 0.2f, 0.1f)
            .Rub(0, 0.26f, 1300, 2100, 0.35f, grain: 0.3f)
            .Done(0.24f);
    }

    /// <summary>Sticky paper coming off cloth.</summary>
    static float[] Crackle(Hiss rng) => new Foley(rng, 0.3f)
        .Rub(0, rng.Between(0.22f, 0.29f), rng.Between(2200, 2900), rng.Between(3000, 3800), 1, grain: 1)
        .Rub(0, 0.26f, 420, 560, 0.35f, grain: 0.5f)
        .Done(0.42f);
}
