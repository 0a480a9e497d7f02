/*
 * Keeps the short-lived streaks and rings of a board and draws them. Ripple, Burst and Trail add
 * to two lists, Tick moves and ages their entries and drops the spent ones, and Draw fades each by
 * the age that Tick left it.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.CurrentMaze;

/// <summary>The streaks that fly off the spark, and the rings where it stops.</summary>
sealed class Effects
{
    record struct Fx(Vector2 At, Vector2 V, float Life, Colour Col, float T = 0);

    const float RippleLife = 0.5f;

    readonly Random fx = new();
    readonly List<Fx> sparks = [];
    readonly List<(Pt P, float T)> ripples = [];

    public void Ripple(Pt at) => ripples.Add((at, 0));

    public void Burst(Pt at, string colour, int n, float speed)
    {
        for (int i = 0; i < n; i++)
        {
            var velocity = default(Pt).Toward(fx.NextSingle() * MathF.Tau, (fx.NextSingle() + 0.3f) * speed);
            sparks.Add(new(at, velocity, fx.NextSingle() * 0.4f + 0.3f, Css.C(colour)));
        }
    }

    public void Trail(Pt at, float dt)
    {
        // The chance grows with the frame's length, so about 40 streaks a second appear at 60
        // frames a second or at 120; a frame adds one at most.
        if (fx.NextSingle() < dt * 40)
            sparks.Add(new(at, 60 * new Vector2(fx.NextSingle() - 0.5f, fx.NextSingle() - 0.5f), 0.25f, Css.C("#e8ffd8")));
    }

    public void Tick(float dt)
    {
        // Speed falls to 0.9 of itself per sixtieth of a second, so a frame of a thirtieth gives
        // 0.81 and the slowing doesn't hang on the frame rate.
        float drag = MathF.Pow(0.9f, 60 * dt);
        for (int i = 0; i < sparks.Count; i++)
            sparks[i] = sparks[i] with { T = sparks[i].T + dt, At = sparks[i].At + sparks[i].V * dt, V = sparks[i].V * drag };
        sparks.RemoveAll(spark => spark.T >= spark.Life);
        for (int i = 0; i < ripples.Count; i++)
            ripples[i] = (ripples[i].P, ripples[i].T + dt);
        ripples.RemoveAll(ripple => ripple.T >= RippleLife);
    }

    public void Draw(VCanvas ctx, float padRadius)
    {
        foreach ((var at, float age) in ripples)
            Ring(ctx, at, padRadius * (1 + 1.6f * age / RippleLife), Css.Rgba(220, 255, 220, 0.7f * (1 - age / RippleLife)), 2);
        foreach (var spark in sparks)
            Line(ctx, spark.At, spark.At - 0.03f * spark.V, spark.Col.WithAlpha(1 - spark.T / spark.Life), 1.8f);
    }
}
