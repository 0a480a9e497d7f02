using static System.MathF;
using static Engine.Maths;

namespace Velmora.Look;

/// <summary>The five pictures that most effects are made of. They are white, and take a sprite's colour.</summary>
static class FxSprites
{
    public const string PuffPath = "Look/fx_puff", SparkPath = "Look/fx_spark", RingPath = "Look/fx_ring";
    public const string RayPath = "Look/fx_ray", BubblePath = "Look/fx_bubble";

    public static void Register()
    {
        Add(PuffPath, Puff);
        Add(SparkPath, Spark);
        Add(RingPath, Ring);
        Add(RayPath, Ray);
        Add(BubblePath, Bubble);
    }

    static void Add(string path, Func<float, float, float> alpha) =>
        Resources.AddPainter(path, () => FxShapes.Paint(WorldFx.SliceSize, (u, v) => new Colour(1, 1, 1, alpha(u, v)), path));

    /// <summary>A billow with a dense middle. Cut off at its faint rim, as the shader does for grains, it is a pebble.</summary>
    static float Puff(float u, float v)
    {
        float d = float.Hypot(u, v);
        float lobes = Noise.Perlin(1.7f * u + 3.3f, 1.7f * v + 8.6f) - 0.5f, wisps = Noise.Perlin(4.3f * u + 17.2f, 4.3f * v + 5.4f) - 0.5f;
        return Smooth((0.98f - d + d * (0.42f * lobes + 0.16f * wisps)) / 0.78f) * Smooth((1 - d) / 0.12f);
    }

    /// <summary>Four long points and four short ones round a hot middle.</summary>
    static float Spark(float u, float v)
    {
        float d = float.Hypot(u, v);
        float points = Points(u, v, 1), between = Points((u + v) * 0.7071f, (u - v) * 0.7071f, 0.42f);
        float glow = 0.3f * Exp(-11 * d * d) * Smooth((1 - d) / 0.3f);
        return 1 - (1 - Max(points, 0.7f * between)) * (1 - glow);
    }

    static float Points(float u, float v, float reach) => Smooth((1 - Pow(Abs(u) / reach, 0.55f) - Pow(Abs(v) / reach, 0.55f)) / 0.12f);

    /// <summary>A sharp front with a faint wake inside it.</summary>
    static float Ring(float u, float v)
    {
        float outside = float.Hypot(u, v) - 0.92f;
        return Max(Smooth((0.034f - Abs(outside)) / 0.026f), outside < 0 ? 0.2f * Exp(13 * outside) : 0);
    }

    /// <summary>A drop that flies to the right, its tail behind it.</summary>
    static float Ray(float u, float v)
    {
        const float head = 0.72f;
        float width = u > head ? Sqrt(Max(0, 1 - Pow((u - head) / 0.26f, 2))) : (u + 1) / (head + 1);
        return Smooth((0.9f * width - Abs(v)) / 0.3f) * Smooth((u + 1) / 0.7f);
    }

    static float Bubble(float u, float v)
    {
        float d = float.Hypot(u, v);
        float skin = 0.1f + 0.25f * d * d + 0.55f * Smooth((d - 0.76f) / 0.15f);
        float window = Smooth((0.2f - float.Hypot(u + 0.36f, v - 0.42f)) / 0.08f);
        float caustic = 0.5f * Smooth((0.08f - Abs(d - 0.66f)) / 0.06f) * Smooth((u - v - 0.65f) / 0.25f);
        return Smooth((0.96f - d) / 0.04f) * Max(skin + caustic, window);
    }
}
