using static System.MathF;
using static Engine.Maths;

namespace Velmora.Look;

/// <summary>The pictures of the tool skins' particles, white, to be tinted. A streak flies to the right.</summary>
static class SkinSprites
{
    const int Size = 64;

    /// <summary>The bubbles of a lump of foam, the hindmost first: place and radius.</summary>
    static readonly Vector3[] Bubbles =
    [
        new(-0.26f, 0.26f, 0.4f), new(0.3f, 0.2f, 0.3f), new(0.5f, -0.14f, 0.14f), new(-0.5f, -0.12f, 0.17f), new(0.08f, -0.2f, 0.38f),
        new(-0.3f, -0.3f, 0.2f), new(0.1f, 0.2f, 0.13f), new(0.66f, 0.46f, 0.09f), new(-0.62f, -0.54f, 0.07f),
    ];

    public static Texture Paint(string name) => name switch
    {
        "blob" => Sheet(name, Crumb),
        "cloud" => Sheet(name, Cloud),
        "foamlump" => FxShapes.Paint(Size, Foam, name),
        "drop" => White(name, (u, v) => Smooth((0.42f + 0.22f * u - float.Hypot(0.62f * u, v)) / 0.12f) * Smooth((1 - Abs(u)) / 0.1f)),
        "flare" => White(name, Flare),
        "mist" => FxShapes.Paint(Size, Mist, name),
        "spark" => White(name, Spark),
        "star" => White(name, (u, v) => FxShapes.Star(1.3f * u, 1.3f * v)),
        _ => throw new ArgumentException($"There is no particle called {name}.", nameof(name)),
    };

    static Texture White(string name, Func<float, float, float> alpha) =>
        FxShapes.Paint(Size, (u, v) => Colour.White.WithAlpha(alpha(u, v)), name);

    /// <summary>Four takes of one shape, two by two; the third number tells them apart.</summary>
    static Texture Sheet(string name, Func<float, float, float, float> alpha) => FxShapes.Paint(2 * Size, (u, v) =>
        Colour.White.WithAlpha(alpha(2 * Repeat(u, 1) - 1, 2 * Repeat(v, 1) - 1, (u > 0 ? 7.3f : 1.4f) + (v > 0 ? 11 : 0))), name);

    static float Crumb(float u, float v, float take) =>
        Smooth((0.42f + 0.7f * (Noise.Perlin(1.6f * u + take, 1.6f * v + 3.7f) - 0.5f) - float.Hypot(u, v)) / 0.16f)
        * Smooth((1 - float.Hypot(u, v)) / 0.1f);

    static float Cloud(float u, float v, float take)
    {
        float d = float.Hypot(u, v);
        float lobes = Noise.Perlin(2.1f * u + take, 2.1f * v + 8.6f) - 0.5f, wisps = Noise.Perlin(5 * u + 3 * take, 5 * v + 5.4f) - 0.5f;
        return (0.5f + 0.5f * wisps) * Smooth((0.74f - d + 0.6f * lobes) / 0.6f) * Smooth((1 - d) / 0.2f);
    }

    static float Flare(float u, float v)
    {
        float d = float.Hypot(u, v), rays = Pow(Abs(Cos(3 * Atan2(v, u) + 0.4f)), 14);
        return Clamp01(Exp(-70 * d * d) + 0.14f * Exp(-9 * d * d) + 0.5f * rays * Exp(-7 * d)) * Smooth((1 - d) / 0.4f);
    }

    /// <summary>Many of them over each other make a jet: a bright core, and bluish threads beside it.</summary>
    static Colour Mist(float u, float v)
    {
        float threads = Smooth((Noise.Perlin(1.1f * u + 4.2f, 9 * v + 2.5f) - 0.5f) / 0.2f), core = Exp(-70 * v * v);
        float alpha = (0.6f * core + Exp(-5 * v * v) * (0.05f + 0.35f * threads)) * Smooth((1 - float.Hypot(u, v)) / 0.5f);
        return Colour.Lerp(new Colour(0.6f, 0.8f, 1), Colour.White, core * core + 0.4f * threads).WithAlpha(Clamp01(alpha));
    }

    /// <summary>A hair of light, brightest at its head.</summary>
    static float Spark(float u, float v)
    {
        float tail = Smooth((u + 0.3f) / 1.1f) * Smooth((1 - u) / 0.12f);
        return tail * (Exp(-110 * v * v / Max(tail, 0.2f)) + 0.05f * Exp(-9 * v * v));
    }

    /// <summary>Each bubble is lit from the upper left.</summary>
    static Colour Foam(float u, float v)
    {
        var colour = Colour.White.WithAlpha(0);
        foreach (var bubble in Bubbles)
        {
            var on = (new Vector2(u, v) - bubble.XY) / bubble.Z;
            float covered = Smooth((1 - on.Length()) * bubble.Z / 0.05f), shade = Smooth((on - new Vector2(-0.35f, 0.4f)).Length() - 0.5f);
            colour = Colour.Lerp(colour, Colour.Lerp(new Colour(0.9f, 0.97f, 1), new Colour(0.66f, 0.8f, 1), shade), covered);
        }
        return colour;
    }
}
