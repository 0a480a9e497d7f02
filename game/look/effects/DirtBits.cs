/*
 * Paints sets of small textures from formulas and seeded dice. Set does the painting: for each
 * variant it calls a design, which rolls a shape and returns a function from texel to colour, then
 * runs that function over the texels. The variants of a set share one Random, so the order of
 * rolls is part of the result: a roll added or moved changes the pictures after it. Polygon and
 * DepthInside outline the angular designs; the round ones bend a radius by angle.
 */
using static System.MathF;
using static Engine.Maths;

namespace Velmora.Look;

/// <summary>The shapes of flying dirt, a few of each kind, the same in every run. All but the rust are grey, to be tinted.</summary>
static class DirtBits
{
    const int Size = 48;

    public static Texture[] Rust() => Set("fx_rust", count: 4, seed: 11, RustFlake);
    public static Texture[] Grime() => Set("fx_grime", count: 4, seed: 37, GrimeBlob);
    public static Texture[] Plastic() => Set("fx_plastic", count: 4, seed: 23, PlasticShard);
    public static Texture[] Flake() => Set("", count: 3, seed: 5, (dice, _) => WavyFlake(dice));

    /// <summary>
    /// A design is asked for its next variant only when the one before is painted, because its
    /// function may go on rolling: rust takes 48 * 48 = 2304 rolls for grain before the next
    /// flake's corners.
    /// </summary>
    static Texture[] Set(string name, int count, int seed, Func<Random, int, Func<Texel, Colour>> design)
    {
        var dice = new Random(seed);
        var set = new Texture[count];
        for (int variant = 0; variant < count; variant++)
        {
            set[variant] = new Texture(Size, Size) { Name = name, Wrap = TextureWrap.Clamp };
            var colourAt = design(dice, variant);
            var bytes = set[variant].Edit();
            for (int i = 0; i < Size * Size; i++)
            {
                // Texel 100 is column 4 of row 2. Designs may give values outside 0 to 1, such as
                // a negative alpha outside a shape, and leave it to the clamp below to make them
                // fit a byte.
                var colour = colourAt(new Texel(i % Size, i / Size)).Rgba;
                for (int channel = 0; channel < 4; channel++)
                    bytes[4 * i + channel] = (byte)(255 * Clamp01(colour[channel]));
            }
        }
        return set;
    }

    static Func<Texel, Colour> RustFlake(Random dice, int variant)
    {
        var corners = Polygon(dice, 5 + dice.Next(4), unevenness: 0.6f, nearest: 0.5f, spread: 0.45f);
        var tilt = new Vector2(2 * dice.NextSingle() - 1, 2 * dice.NextSingle() - 1);
        return texel =>
        {
            float inside = DepthInside(corners, texel);
            float dark = (Noise.Perlin(0.31f * texel.I + 7 * variant, 0.31f * texel.J) - 0.55f) * 4;
            float bright = (Noise.Perlin(0.9f * texel.I + 3 * variant, 0.9f * texel.J + 5) - 0.72f) * 3.5f;
            var colour = Colour.Lerp(new Colour(0.56f, 0.26f, 0.11f), new Colour(0.3f, 0.13f, 0.05f), dark);
            colour = Colour.Lerp(colour, new Colour(0.86f, 0.47f, 0.18f), bright);
            float grain = 0.86f + 0.28f * dice.NextSingle();
            float light = 1 + 0.25f * Clamp01(-Vector2.Dot(tilt, texel.At)), rim = 0.7f + 0.3f * Clamp01(9 * inside);
            // Alpha is full at a depth of 1/24, which is the width of one texel (2/48), so the
            // outline is smooth without a blur.
            return colour.Scaled(grain * light * rim).WithAlpha(24 * inside);
        };
    }

    static Func<Texel, Colour> GrimeBlob(Random dice, int variant)
    {
        float x = 50 * dice.NextSingle(), y = 50 * dice.NextSingle();
        var glint = new Vector2(-0.3f + 0.2f * dice.NextSingle(), 0.25f + 0.15f * dice.NextSingle());
        return texel =>
        {
            float angle = texel.Angle;
            // The noise is read round a circle, and the sine has a whole number of waves, so the
            // outline meets itself where the angle jumps from Tau to 0.
            float edge = 0.66f + 0.2f * Noise.Perlin(x + 1.3f * Cos(angle), y + 1.3f * Sin(angle)) + 0.06f * Sin(5 * angle + variant);
            float body = Clamp01(1 - texel.Radius / edge);
            float speck = Noise.Perlin(x + 0.55f * texel.I, y + 0.55f * texel.J) > 0.68f ? 0.72f : 1;
            float tone = (0.72f + 0.28f * (1 - body)) * speck;
            float shade = 0.92f + 0.08f * Noise.Perlin(y + texel.I / 4f, x + texel.J / 4f);
            float highlight = 0.38f * Clamp01(1 - Vector2.Distance(texel.At, glint) / 0.16f) * body;
            return Grey((shade * tone + highlight) / 1.1f, (edge - texel.Radius) * Size * 0.22f);
        };
    }

    static Func<Texel, Colour> PlasticShard(Random dice, int variant)
    {
        var corners = Polygon(dice, 4 + dice.Next(3), unevenness: 0.5f, nearest: 0.62f, spread: 0.36f);
        var acrossSheen = Direction(PI * dice.NextSingle());
        return texel =>
        {
            float inside = DepthInside(corners, texel), rim = 1 - Clamp01(inside / 0.13f);
            float facing = 0.8f * texel.At.Y - 0.35f * texel.At.X;
            float light = facing > 0 ? facing * 0.24f / 0.9f + 0.06f : 0.5f * facing;
            float sheen = Clamp01(1 - Abs(Vector2.Dot(acrossSheen, texel.At) - 0.15f) / 0.12f);
            float mottle = Noise.Perlin(0.2f * texel.I + 5 * variant, 0.2f * texel.J);
            // The sum may pass 1, so it is scaled down only at the end: a plain face of 0.86
            // becomes about 0.75, which leaves room for rim and sheen.
            float grey = 0.86f + 0.04f * mottle + rim * light + sheen * (1 - rim) * 0.16f;
            return Grey(Clamp(grey, 0.35f, 1.15f) / 1.15f, 24 * inside);
        };
    }

    static Func<Texel, Colour> WavyFlake(Random dice)
    {
        var waves = new (float Height, float Phase)[6];
        for (int i = 0; i < waves.Length; i++)
            waves[i] = (0.16f * dice.NextSingle() / (1 + 0.4f * i), 6.28f * dice.NextSingle());
        return texel =>
        {
            float inside = 0.72f - texel.Radius, angle = texel.Angle;
            // The waves go 2 to 7 times round. Whole numbers close the outline, and a single wave
            // would mostly push the flake off centre.
            for (int i = 0; i < waves.Length; i++)
                inside += waves[i].Height * Sin((i + 2) * angle + waves[i].Phase);
            return Grey(0.72f + 0.28f * Clamp01(4 * inside), 14 * inside);
        };
    }

    /// <summary>
    /// Each corner keeps to its own sector, so with unevenness below 1 the angles rise, as
    /// DepthInside needs. With 5 corners and 0.6, the first lies from 0 to 43 degrees, the second
    /// from 72 to 115.
    /// </summary>
    static (float Angle, float Radius)[] Polygon(Random dice, int count, float unevenness, float nearest, float spread)
    {
        var corners = new (float, float)[count];
        for (int i = 0; i < count; i++)
            corners[i] = ((unevenness * dice.NextSingle() + i) / count * Tau, nearest + spread * dice.NextSingle());
        return corners;
    }

    /// <summary>How far inside the outline a texel lies; negative outside.</summary>
    static float DepthInside((float Angle, float Radius)[] corners, Texel texel)
    {
        // A texel before the first corner belongs to the edge from the last corner round to the
        // first. The added turn puts it there, and makes the search below stop at corner 0 at the
        // latest.
        float angle = texel.Angle < corners[0].Angle ? texel.Angle + Tau : texel.Angle;
        int last = corners.Length - 1;
        while (corners[last].Angle > angle)
            last--;
        var from = corners[last];
        var to = last + 1 < corners.Length ? corners[last + 1] : corners[0] with { Angle = corners[0].Angle + Tau };
        float t = (angle - from.Angle) / Max(to.Angle - from.Angle, 0.001f);
        // Depth is measured along the ray from the centre. Between corners at 0 and 90 degrees,
        // both 0.8 out, the outline at 45 degrees is at 0.57, so a texel of radius 0.5 is 0.07
        // inside.
        return Lerp(Direction(from.Angle) * from.Radius, Direction(to.Angle) * to.Radius, t).Length() - texel.Radius;
    }

    static Vector2 Direction(float angle) => new(Cos(angle), Sin(angle));

    static Colour Grey(float grey, float alpha) => new(grey, grey, grey, alpha);

    /// <summary>Column I and row J.</summary>
    readonly record struct Texel(int I, int J)
    {
        /// <summary>From -1 to 1.</summary>
        public Vector2 At => new Vector2(I + 0.5f, J + 0.5f) / Size * 2 - Vector2.One;

        public float Radius => At.Length();
        public float Angle => Repeat(Atan2(At.Y, At.X), Tau);
    }
}
