/*
 * Turns formulas into textures. Paint asks a function for the colour at each pixel, and MakeTex
 * wraps one that gives only alpha. The shapes are such functions: they keep no state and can be
 * called in any order, and their edges are ramps a few hundredths wide or more, except for stems,
 * beams and flags, which are cut hard.
 */
using static System.MathF;
using static Engine.Maths;

namespace Velmora.Look;

/// <summary>Effect sprites as formulas over a square in which u and v run from -1 to 1, v upwards.</summary>
static class FxShapes
{
    /// <summary>White, to be tinted.</summary>
    public static Texture MakeTex(int n, Func<float, float, float> alpha) => Paint(n, (u, v) => new Colour(1, 1, 1, alpha(u, v)));

    public static Texture Paint(int n, Func<float, float, Colour> colour, string name = "")
    {
        var texture = new Texture(n, n, mips: true) { Name = name, Wrap = TextureWrap.Clamp, Filter = TextureFilter.Bilinear };
        for (int row = 0; row < n; row++)
        {
            // Sampled at pixel centres, so the picture is symmetrical: with n = 64, u runs from
            // -0.984 to 0.984.
            for (int column = 0; column < n; column++)
                texture.SetPixel(column, row, colour((column + 0.5f) / n * 2 - 1, (row + 0.5f) / n * 2 - 1));
        }
        return texture;
    }

    public static float Glow(float u, float v) => (0.55f + 0.45f * Exp(-18 * (u * u + v * v))) * Smooth(1 - float.Hypot(u, v));

    public static float Note(float u, float v)
    {
        float flagTop = 0.8f - 1.1f * (u - 0.06f);
        bool stem = In(u, 0, 0.13f) && In(v, -0.55f, 0.8f), flag = In(u, 0.06f, 0.5f) && In(v, flagTop - 0.28f, flagTop);
        return stem || flag ? 1 : Head(u + 0.28f, v + 0.55f, 0.045f, 0.09f);
    }

    public static float Quavers(float u, float v)
    {
        // The beam climbs from 0.62 at the left stem to 0.78 at the right. Those are also the
        // stems' tops, -0.58 + 1.2 and -0.42 + 1.2, so change heads and beam together.
        float beam = 0.62f + 0.16f * (u + 0.33f) / 0.98f;
        return In(u, -0.33f, 0.65f) && In(v, beam - 0.2f, beam + 0.04f) ? 1 : TwoNotes(u, v, -0.58f, -0.42f);
    }

    public static float Semiquavers(float u, float v) =>
        In(u, -0.33f, 0.65f) && (In(v, 0.58f, 0.74f) || In(v, 0.34f, 0.48f)) ? 1 : TwoNotes(u, v, -0.5f, -0.5f);

    public static float Heart(float u, float v)
    {
        // Scaled and shifted so that the heart's lower tip, x = 0 and y = -1, falls on the bottom
        // edge at v = -1.
        float x = 1.25f * u, y = 1.25f * v + 0.25f;
        // The cube root of the heart's curve: the curve itself is so flat near its edge that only three discs of it would show.
        return Clamp01(-6 * (x * x + y * y - 1 - Cbrt(x * x) * y));
    }

    /// <summary>
    /// Along an axis it is solid to 0.56 and gone at 1, but on a diagonal gone at 0.25 each way,
    /// which makes the points. The second term is a round core.
    /// </summary>
    public static float Star(float u, float v) =>
        Max(1 - Clamp01(4 * (Sqrt(Abs(u)) + Sqrt(Abs(v)) - 0.75f)), Clamp01(1 - 3.2f * float.Hypot(u, v)));

    /// <summary>It sits, its tail beside it. It is soft like light on a wall, and has a faint haze round it.</summary>
    public static float Cat(float u, float v)
    {
        const float Edge = 0.14f, Haze = 0.16f;
        // Taken before u and v are rescaled, since it must fade the haze out at the picture's own
        // border.
        float inside = Smooth((1 - Max(Abs(u), Abs(v))) / 0.3f);
        (u, v) = (1.25f * u, 1.25f * v);
        float side = Abs(u + 0.13f);
        // From here on, values are rough distances, negative inside. The body widens downwards to
        // 0.46, the half width of the ellipse that closes it below.
        float body = v > -0.6f ? Max(side - 0.21f - 0.25f * Smooth((0.3f - v) / 0.9f), v - 0.3f)
            : 0.33f * (float.Hypot(side / 0.46f, (v + 0.6f) / 0.33f) - 1);
        float head = float.Hypot(0.88f * side, v - 0.37f) - 0.26f;
        float ears = Max(0.786f * (v - 0.55f) - 0.618f * (side - 0.03f), Max(side - 0.27f + 0.13f * (v - 0.42f), 0.4f - v)) - 0.02f;
        // The tail is an upright line, a quarter circle and a level line, which meet at (0.62,
        // -0.5) and (0.3, -0.82).
        float tail = v > -0.5f ? float.Hypot(u - 0.62f, v + 0.5f - Min(0.22f, v + 0.5f))
            : u > 0.3f ? Abs(float.Hypot(u - 0.3f, v + 0.5f) - 0.32f) : float.Hypot(Min(0, u), v + 0.82f);
        float away = Min(Min(body, head), Min(ears, tail - 0.075f));
        // The edge fades over 0.14, half of it inside the outline. Both parts add up to at most 1.
        return (1 - Haze) * Smooth(0.5f - away / Edge) + Haze * inside * Exp(-5 * Max(0, away));
    }

    public static Texture GlossBubble(int n) => Paint(n, (u, v) => Gloss(u, v, edgeWidth: 2.2f / n), "fx_bubble_gloss");

    static Colour Gloss(float u, float v, float edgeWidth)
    {
        // The caller's edge width of 2.2 / n is 1.1 pixels, as a pixel is 2 / n wide.
        float d = float.Hypot(u, v), edge = Clamp01((0.96f - d) / edgeWidth);
        if (edge <= 0)
            return new Colour(1, 1, 1, 0);

        var tint = Colour.FromHsv(Repeat(Atan2(v, u) / Tau + 0.35f * d + 0.1f, 1), 0.42f, 1);
        float rim = Smooth((d - 0.7f) / 0.23f);
        // Axes turned by 45 degrees about (-0.36, 0.4), for a slanting highlight with half axes of
        // 0.28 and 0.13.
        float along = 0.7071f * (v - 0.4f + (u + 0.36f)), across = 0.7071f * (v - 0.4f - (u + 0.36f));
        float highlight = Smooth(1.6f * (1 - Sqrt(along * along / 0.0784f + across * across / 0.0169f)));
        float glint = Smooth(1 - float.Hypot(u + 0.05f, v - 0.62f) / 0.08f);
        float white = Max(highlight, 0.9f * glint);
        var colour = Colour.Lerp(Colour.Lerp(Colour.White, tint, 0.35f + 0.45f * rim), Colour.White, white);
        return colour.WithAlpha(edge * Max(Max(0.07f + 0.25f * d * d * d, 0.78f * rim), 0.95f * white));
    }

    /// <summary>Two heads at those heights, with their stems.</summary>
    static float TwoNotes(float u, float v, float left, float right)
    {
        const float stem = 1.2f;
        if ((In(u, -0.33f, -0.23f) && In(v, left, left + stem)) || (In(u, 0.55f, 0.65f) && In(v, right, right + stem)))
            return 1;
        return Max(Head(u + 0.5f, v - left, 0.026f, 0.05f), Head(u - 0.38f, v - right, 0.026f, 0.05f));
    }

    /// <summary>A tilted ellipse with a soft rim, given the squares of its half axes.</summary>
    static float Head(float dx, float dy, float shortAxis, float longAxis)
    {
        float across = dy - 0.35f * dx, along = 0.9f * dx + 0.35f * dy;
        // Solid to 0.85 of the ellipse's size and gone at 1.15.
        return 1 - Clamp01((Sqrt(across * across / shortAxis + along * along / longAxis) - 0.85f) / 0.3f);
    }

    static bool In(float value, float from, float to) => value > from && value < to;
}
