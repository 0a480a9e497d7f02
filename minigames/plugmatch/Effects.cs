/*
 * Keeps four kinds of short-lived things in lists: rings, sparks and waiting sounds, with one
 * random source for the sparks' scatter. SeatFx, Burst and SoundLater only add entries; Tick moves
 * them on by the frame's time, plays the sounds that are due and drops what has run out. The two
 * draw methods change nothing, so they can be called at different depths of the picture.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.PlugMatch;

/// <summary>What follows a plug's landing: rings, sparks and sounds, most of them only once it has dropped in.</summary>
sealed class Effects(float U)
{
    /// <summary>It waits unseen while its age is below 0.</summary>
    record struct Spark(Vector2 At, Vector2 V, float Age, float Life, Colour Colour);

    static readonly Colour FX_GOLD = Css.C("#fff6c8");

    readonly Random rnd = new();
    readonly List<Spark> sparks = [];
    readonly List<(Pt At, Ramp Ramp, float T)> pulses = [];
    /// <summary>
    /// Due is the time still to wait, not a moment on a clock.
    /// </summary>
    readonly List<(float Due, string Name, float Volume, float Pitch)> pendingSounds = [];

    public void SoundLater(float delay, string name, float volume = 1, float pitch = 1) => pendingSounds.Add((delay, name, volume, pitch));

    public void SeatFx(Pt at, Ramp c)
    {
        const int Count = 12;
        // Starting below 0 makes the ring wait for the plug to drop; DrawRing skips it until then.
        pulses.Add((at, c, -Pose.SEAT_DROP));
        Colour[] colours = [c.Light, Colour.White, c.Soft];
        for (int i = 0; i < Count; i++)
        {
            // The steps are about 0.52 and the scatter stays below 0.45, so the sparks look uneven
            // but never overtake one another.
            float angle = MathF.Tau * i / Count + Between(0, 0.45f);
            var velocity = new Pt(0, -25).Toward(angle, Between(70, 140));
            sparks.Add(new(at.Toward(angle, 0.4f * U), velocity, -Pose.SEAT_DROP, Between(0.32f, 0.58f), colours[i % colours.Length]));
        }
    }

    public void Burst(Pt at)
    {
        for (int i = 0; i < 7; i++)
            sparks.Add(new(at, new Pt(0, -30).Toward(Between(0, MathF.Tau), Between(50, 140)), 0, Between(0.45f, 0.8f), FX_GOLD));
    }

    public void Tick(float dt)
    {
        for (int i = 0; i < pendingSounds.Count; i++)
        {
            // Entries are values, so the lowered time is written back. Removal uses the same test
            // as playing, which is why a sound is heard once.
            var sound = pendingSounds[i] = pendingSounds[i] with { Due = pendingSounds[i].Due - dt };
            if (sound.Due <= 0)
                MiniAudio.Play(sound.Name, sound.Volume, sound.Pitch);
        }
        pendingSounds.RemoveAll(sound => sound.Due <= 0);

        for (int i = 0; i < pulses.Count; i++)
            pulses[i] = pulses[i] with { T = pulses[i].T + dt };
        // The second ring runs 0.09 late and each lasts 0.6, so 0.75 outlives both.
        pulses.RemoveAll(pulse => pulse.T >= 0.75f);

        // Sideways speed falls to 0.97 at 60 frames a second; the power gives the same loss over a
        // second at other rates.
        float drag = MathF.Pow(0.97f, 60 * dt);
        for (int i = 0; i < sparks.Count; i++)
        {
            var spark = sparks[i] with { Age = sparks[i].Age + dt };
            Vector2 next = new(spark.V.X * drag, spark.V.Y + 220 * dt);
            // A waiting spark only ages. Others move with the old speed before it changes.
            sparks[i] = spark.Age < 0 ? spark : spark with { At = spark.At + spark.V * dt, V = next };
        }
        sparks.RemoveAll(spark => spark.Age >= spark.Life);
    }

    public void DrawPulses(VCanvas ctx)
    {
        foreach ((var at, var c, float t) in pulses)
        {
            DrawRing(ctx, at, t, 0.07f, c.Main, c.Light);
            DrawRing(ctx, at, t - 0.09f, 0.035f, c.Main, Colour.White);
        }
    }

    public void DrawSparks(VCanvas ctx)
    {
        foreach (var spark in sparks)
        {
            float left = 1 - spark.Age / spark.Life;
            if (spark.Age >= 0)
                Disc(ctx, spark.At, 1.5f + 2.2f * left, spark.Colour.WithAlpha(left));
        }
    }

    float Between(float low, float high) => float.Lerp(low, high, rnd.NextSingle());

    void DrawRing(VCanvas ctx, Pt at, float t, float thickness, Colour glow, Colour core)
    {
        // Falls from 1 to 0 over 0.6. A ring that has not begun has 1 or more and is skipped.
        float left = 1 - t / 0.6f;
        if (left is <= 0 or >= 1)
            return;
        // Grows fast, then slows: at t = 0.3 it has covered 0.875 of the way.
        float half = U * (SocketArt.COLLAR / 2 + 0.3f * (1 - left * left * left));
        (float alpha, float width) = (MathF.Pow(left, 1.4f), 1 + left * U * thickness);
        Shading.Outline(ctx, Box.Square(at, half), 0.48f * half, glow.WithAlpha(0.22f * alpha), width + 7);
        // Uses the path left by Outline, so the thin core sits in the middle of the wide glow.
        StrokeIn(ctx, core.WithAlpha(alpha), width);
    }
}
