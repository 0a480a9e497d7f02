/*
 * Renders a twenty-second train as samples and plays it now and then through one voice. Tick runs
 * the schedule: it counts wait down, starts a pass when the clip is ready and the music is on, and
 * on later ticks has Follow move the voice across. Make builds the sound in layers, from rumble,
 * wheel knocks and squeal to the whistle, then filters the sum, adds echoes and sets the peak. The
 * voice, the wait and the direction are static state, reset when the app stops.
 */
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>Every few minutes a train goes by outside, from one side to the other.</summary>
public static class PassingTrain
{
    public const int Rate = 22050, Length = 20;
    public const string Name = "passing_train";

    const int Seed = 20261117;

    public static readonly Baked<Clip> Clip = new("the train", () => new Clip(Name, Make(Seed), rate: Rate, compact: true), background: true);

    /// <summary>
    /// Seconds from a car's start: two pairs of wheels, 0.14 s apart within a pair.
    /// </summary>
    static readonly float[] Axles = [0, 0.14f, 0.75f, 0.89f];
    /// <summary>
    /// Delays in samples, from about 31 ms for 683 to 167 ms for 3682; changing Rate would shift
    /// them.
    /// </summary>
    static readonly (int Delay, float Gain)[] Echoes = [(683, 0.28f), (1036, 0.22f), (1565, 0.17f), (2491, 0.12f), (3682, 0.08f)];

    static Voice? src;

    /// <summary>Seconds until the next pass; below 0 when none is planned.</summary>
    static float wait = -1;

    static float dir = 1;

    static PassingTrain() => App.Stopped += () => (src, wait, dir) = (null, -1, 1);

    /// <param name="music">How far the music switch is on, 0 to 1.</param>
    public static void Tick(Node? host, float dt, float music)
    {
        if (wait < 0)
            wait = GameAudio.Between(90, 180);
        var clip = Clip.Get();
        if (host.Exists())
            src ??= new Voice();
        if (src == null)
            return;
        if (src.IsPlaying)
        {
            Follow(src, music);
            return;
        }

        wait -= dt;
        // A pass that comes due with the music off or the clip missing is not held back: once wait
        // is below 0, the next tick plans a new one 90 to 180 seconds ahead.
        if (wait > 0 || music < 0.5f || clip == null)
            return;
        wait = GameAudio.Between(240, 420);
        dir = GameAudio.Between(0, 1) < 0.5f ? 1 : -1;
        src.Clip = clip;
        // Set before Play, so that the first moment already has its pan, pitch and level.
        Follow(src, music);
        src.Play();
        GameAudio.Report(Name, "bgm", music, GameAudio.MixOf(Name));
    }

    public static bool Live(out float volume, out float left)
    {
        (volume, left) = src is { IsPlaying: true } ? (GameAudio.LevelOf(src), GameAudio.SecondsLeft(src)) : (0, 0);
        return src is { IsPlaying: true };
    }

    public static void Stop() => src?.Stop();

    /// <summary>Lets the next tick start a pass.</summary>
    public static void Now() => wait = 0;

    public static float[] Make(int seed)
    {
        var rng = new Hiss(seed);
        Low deep = new(140, Rate), deeper = new(260, Rate), tone = new(2400, Rate);
        float brown = 0;
        float[] o = Render(Rate * Length, t =>
        {
            // A leaky running sum of noise, clamped to 1 either way so that the rumble cannot
            // wander off.
            brown = Math.Clamp(brown + 0.06f * rng.N(), -1, 1) * 0.998f;
            return Near(t) * (1 + 0.25f * Tone(1.7f, t) * Tone(0.31f, t)) * 1.6f * deeper.Run(deep.Run(brown));
        }, Rate);

        for (float car = 0.4f; car < 19.5f; car += 1.15f)
        {
            foreach (float axle in Axles)
            {
                float at = car + axle + 0.008f * rng.N();
                float g = Near(at) * (0.8f + 0.2f * rng.N());
                if (g >= 0.01f)
                    Knock(o, at, g, rng);
            }
        }

        for (int i = 0; i < o.Length; i++)
        {
            double turn = Math.Tau * i / Rate;
            float squeal = (float)(Math.Sin(612 * turn + 2 * Math.Sin(0.6 * turn)) + 0.6 * Math.Sin(917 * turn));
            o[i] += squeal * 0.035f * MathF.Pow(Near((float)i / Rate), 2);
        }
        Whistle(o, 4.3f, 0.45f, 466.16f, 0.22f, 0);
        Whistle(o, 5.15f, 1.5f, 466.16f, 0.24f, 0.035f);

        // Shape has filtered o as well; the copy keeps the dry sound, since reading from o would
        // send echoes through the later delays again.
        float[] direct = [.. o.Shape((_, x) => tone.Run(x))];
        foreach (var (delay, gain) in Echoes)
        {
            for (int i = delay; i < o.Length; i++)
                o[i] += direct[i - delay] * gain;
        }
        return Loudness.ToPeak(o, 1);
    }

    /// <summary>It crosses from side to side, and its pitch drops as it passes.</summary>
    static void Follow(Voice voice, float music)
    {
        float passed = Clamp01((float)voice.Position / (Rate * Length));
        voice.Pan = (1.5f * passed - 0.75f) * dir;
        voice.Pitch = 1.015f - 0.03f * S(passed);
        GameAudio.SetLevel(voice, GameAudio.OutOf(Name) * music);
    }

    /// <summary>
    /// A bell curve around the tenth second, down to 0.37 at 5.8 and 14.2 s, with the ends faded so
    /// the clip starts and stops in silence.
    /// </summary>
    static float Near(float t) => MathF.Exp(-MathF.Pow((t - 10) / 4.2f, 2)) * Env(t, Length, 1.5f, 1.5f);

    static void Knock(float[] o, float at, float g, Hiss rng)
    {
        const int Samples = 7717;
        int start = (int)(at * Rate);
        Low roof = new(1400, Rate), floor = new(500, Rate);
        // Samples before the start or past the end of the clip are skipped. A full knock of 7717
        // samples lasts 0.35 s.
        for (int i = Math.Max(-start, 0); i < Samples && start + i < o.Length; i++)
        {
            float t = (float)i / Rate;
            float noise = roof.Run(rng.N());
            float tick = 0.03f * MathF.Exp(-t / 0.12f) * (Tone(2210, t) + 0.7f * Tone(3070, t));
            float thud = 0.55f * MathF.Exp(-t / 0.05f) * Tone(85, t);
            o[start + i] += g * (tick + thud + 1.4f * MathF.Exp(-t / 0.018f) * (noise - floor.Run(noise)));
        }
    }

    static void Whistle(float[] o, float at, float len, float f, float g, float sag)
    {
        int start = (int)(at * Rate), total = (int)((len + 0.7f) * Rate);
        // Seeded from its own start, so a whistle takes nothing from the noise that Make shares
        // with the knocks.
        var (rng, pipe, roof, floor) = (new Hiss(start), new Oscillator(Rate), new Low(1800, Rate), new Low(700, Rate));
        for (int i = 0; i < total && start + i < o.Length; i++)
        {
            float t = (float)i / Rate;
            float held = S((t - 0.04f) / 0.2f) * (t < len ? 1 : MathF.Exp(-(t - len) / 0.22f));
            float breath = S(t / 0.05f) * (t < len ? 0.35f + 0.65f * MathF.Exp(-t / 0.15f) : 0.35f * MathF.Exp(-(t - len) / 0.12f));
            float sagged = 1 - sag * S((t - 0.7f * len) / (0.3f * len + 0.25f));
            float chord = pipe.Step(f * (1 + 0.005f * Tone(5.4f, t)) * sagged) + 0.2f * pipe.Sin(2)
                + 0.75f * pipe.Sin(1.26f) + 0.15f * pipe.Sin(2 * 1.26f) + 0.6f * pipe.Sin(1.4983f) + 0.1f * pipe.Sin(2 * 1.4983f);
            float noise = roof.Run(rng.N());
            // The chord is still faintly there when its time is up.
            float ending = Clamp01((total - i) / (0.01f * Rate));
            o[start + i] += g * ending * (0.55f * chord * held + 1.2f * breath * (noise - floor.Run(noise)));
        }
    }
}
