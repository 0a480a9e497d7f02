/*
 * Shades paint swatches pixel by pixel and keeps them in memory. Ball looks in its cache by
 * colour, finish and outline, and on a miss has Drawn ask Swatch for every pixel. Swatch finds
 * where the point lies on the stroke or disc, invents a surface normal there, has Shaded light it
 * for the finish, and lets Sparkled add flakes for glitter. All irregularity comes from Hash, so
 * the same request gives the same picture. Play paints and keeps the advert triangle through the
 * same Drawn.
 */
namespace Velmora.UIKit;

/// <summary>Paint as the shop and the style card show it: a brush stroke or a disc of the colour, shaded in its finish.</summary>
public static class ShopArt
{
    /// <summary>Up to <see cref="Glow"/> the numbers are those of a paint's finish.</summary>
    public enum Finish { None, Glitter, Metallic, Pearl, Chrome, Holo, Glow, Gloss }

    /// <summary>A swatch is laid out in this many cells, and each cell has <see cref="Fineness"/> pixels a side.</summary>
    const int Cells = 96, Fineness = 2, PlaySide = 48;

    /// <summary>
    /// Half is built from Light and so must come after it. It lies midway between the light and a
    /// viewer straight ahead, and the highlights are strongest where the normal points along it.
    /// </summary>
    static readonly Vector3 Light = Vector3.Normalize(new(-0.45f, 0.55f, 0.7f)), Half = Vector3.Normalize(Light + Vector3.UnitZ);
    static readonly Dictionary<string, Texture> balls = [];
    [Lasts(As.Cache)] static Sprite? play;

    public static uint HashU(int x, int y)
    {
        // Overflow is meant to wrap. The shift binds tighter than ^, so the high bits are folded
        // into the low ones, which Hash reads. Changing a constant changes the look of the
        // strokes.
        uint h = unchecked((uint)x * 374761393 + (uint)y * 668265263);
        h = unchecked((h ^ h >> 13) * 1274126177);
        return h ^ h >> 16;
    }

    /// <summary>
    /// The low 24 bits over 2^24 fit a float exactly, so the result reaches 0 but stays below 1.
    /// </summary>
    public static float Hash(int x, int y) => (HashU(x, y) & 0xFFFFFF) / 16777216f;

    /// <summary>The picture is kept. A colour that can't be read is black.</summary>
    public static Texture Ball(string css, Finish fx, bool disc)
    {
        string key = $"{css}/{(int)fx}{(disc ? "/disc" : "")}";
        // A texture that has been destroyed is still in the dictionary, so it is checked and
        // painted again if need be.
        if (balls.GetValueOrDefault(key) is { Alive: true } known)
            return known;
        const int side = Cells * Fineness;
        var colour = Colour.Parse(css).Rgb;
        return balls[key] = Drawn("Ball " + key, side, point => Swatch(point / Fineness, colour, fx, disc));
    }

    /// <summary>The white triangle of the advert buttons.</summary>
    public static Sprite Play() => play = play.IfAlive() ?? new Sprite(Drawn("Play", PlaySide, point =>
    {
        Vector2 a = new(10, 7), b = new(10, 41), c = new(41, 24);
        // Edge is positive inside for corners in this order; reversed, the triangle would vanish.
        // The smallest of the three is the distance to the nearest side, and the 0.5 softens it
        // over one pixel.
        return Colour.White.WithAlpha(Maths.Clamp01(MathF.Min(Edge(point, a, b), MathF.Min(Edge(point, b, c), Edge(point, c, a))) + 0.5f));
    }));

    static float Edge(Vector2 p, Vector2 a, Vector2 b) => Vector2.Normalize(b - a) is var n ? (p.X - a.X) * n.Y - (p.Y - a.Y) * n.X : 0;

    static Texture Drawn(string name, int side, Func<Vector2, Colour> colourAt)
    {
        var texture = new Texture(side, side) { Name = name, Wrap = TextureWrap.Clamp };
        var pixels = texture.Edit();
        for (int i = 0; i < side * side; i++)
        {
            var colour = colourAt(new Vector2(i % side + 0.5f, i / side + 0.5f)).Rgba;
            for (int channel = 0; channel < 4; channel++)
                pixels[4 * i + channel] = Colour.ToByte(colour[channel]);
        }
        return texture;
    }

    static Colour Swatch(Vector2 cell, Vector3 colour, Finish fx, bool disc)
    {
        float radius = disc ? 45.12f : 38.4f;
        float x = (cell.X - Cells / 2) / radius, y = (cell.Y - Cells / 2) / radius;
        // Runs from -1 to 1 across the stroke, whose middle line is bent by the sine and whose
        // half thickness shrinks from 0.6 towards the ends.
        float band = (y - 0.12f * MathF.Sin(2.2f * x + 0.4f)) / ((1 - 0.18f * x * x) * 0.6f);
        // Divides the stroke into bristle marks numbered 0 to 32; the middle, band 0, is 16.
        int streak = band < -1 ? 0 : (int)((MathF.Min(band, 1) + 1) * 16);
        // Each bristle mark ends at its own length, between 0.76 and 0.92 of the radius on the
        // left and between 0.74 and 0.96 on the right, which frays the ends.
        float reach = x < 0 ? -x / (0.92f - 0.16f * Hash(streak, 3)) : x / (0.96f - 0.22f * Hash(streak, 7));
        float distance = disc ? MathF.Sqrt(x * x + y * y) : MathF.Max(MathF.Abs(band), reach);
        // Distance is 1 at the edge, so this measures in pixels from there and fades over two of
        // them.
        float cover = Maths.Clamp01(radius * Fineness * (1 - distance) * 0.5f + 0.5f);
        // Clear pixels carry the colour too, or filtering would draw a dark seam round the stroke.
        if (cover <= 0)
            return Colour.From(colour, fx == Finish.Glow ? Maths.Clamp01(0.75f * MathF.Exp(-5.5f * (distance - 1))) : 0);

        var normal = Vector3.Normalize(new(0.3f * x, band * 0.55f + (Hash(streak, 11) - 0.5f) * 0.3f, 1));
        var shaded = Shaded(colour, fx, normal);
        if (fx == Finish.Glitter)
            shaded = Sparkled(shaded, colour, cell);
        shaded *= (Hash(streak, 5) * 0.18f + 0.9f) * (0.1f * normal.Z + 0.9f);
        // Glowing paint keeps an opacity of 0.75 at its edge because the halo outside begins at
        // that value; with the usual cover there would be a gap between them.
        return fx == Finish.Glow ? Colour.From(Vector3.Lerp(colour, shaded, cover), cover * 0.25f + 0.75f) : Colour.From(shaded, cover);
    }

    static Vector3 Shaded(Vector3 c, Finish fx, Vector3 n)
    {
        float diffuse = MathF.Max(0, Vector3.Dot(n, Light)), specular = MathF.Max(0, Vector3.Dot(n, Half));
        var plain = (diffuse * 0.5f + 0.55f) * c;
        switch (fx)
        {
            case Finish.Glitter:
                return plain + Sheen(0.3f, 30);
            case Finish.Metallic:
                float metal = MathF.Pow(Maths.Clamp01(0.5f * n.Y + 0.55f), 2.2f);
                return (1.05f * metal + 0.28f) * c + new Vector3(0.12f * metal) + Sheen(0.75f, 60);
            case Finish.Pearl:
                var pale = (0.35f * diffuse + 0.68f) * Vector3.Lerp(c, Vector3.One, 0.18f);
                return Vector3.Lerp(pale, Hue(0.35f * n.X + 0.55f - 0.25f * n.Y, 0.25f) * pale, 0.6f) + Sheen(0.45f, 25);
            case Finish.Chrome:
                float up = n.Y + 0.15f * n.X;
                // A dark lower and a bright upper reflection, swapped within 0.036 either side of
                // up = 0, which gives the hard horizon of polished metal.
                float mirrored =
                    float.Lerp(Maths.Clamp01(0.22f - 0.3f * up), Maths.Clamp01(0.4f * up + 0.75f), Maths.Clamp01(14 * up + 0.5f));
                return 1.15f * mirrored * c + Sheen(1, 80);
            case Finish.Holo:
                return (0.42f * diffuse + 0.62f) * Vector3.Lerp(c, Hue(0.6f * n.Y + 0.9f * n.X + 0.2f, 0.6f), 0.72f) + Sheen(0.5f, 40);
            case Finish.Glow:
                return (0.25f * diffuse + 0.95f) * c + Sheen(0.25f, 20);
            case Finish.Gloss:
                return plain + Sheen(0.85f, 90) + Sheen(0.12f, 6);
            default:
                return plain + Sheen(0.22f, 24);
        }

        // A higher tightness gives a smaller highlight: a specular of 0.9 leaves 0.53 at 6 but
        // almost nothing at 90.
        Vector3 Sheen(float strength, float tightness) => new(strength * MathF.Pow(specular, tightness));
    }

    /// <summary>
    /// Taking off the floor wraps the hue into one turn, also below zero: -0.3 becomes 0.7.
    /// </summary>
    static Vector3 Hue(float hue, float saturation) => Colour.FromHsv(hue - MathF.Floor(hue), saturation, 1).Rgb;

    /// <summary>Some blocks of four by four cells have a flake in their middle.</summary>
    static Vector3 Sparkled(Vector3 shaded, Vector3 colour, Vector2 cell)
    {
        int column = (int)(cell.X / 4), row = (int)(cell.Y / 4);
        float chance = Hash(column, row);
        if (chance <= 0.62f)
            return shaded;
        // Full within 0.6 cells of the block's middle and gone at 1.6. As that is less than the 2
        // cells to the border, a flake stays in its block and neighbours needn't be looked at.
        float near = Maths.Clamp01(1.6f - MathF.Abs(cell.X % 4 - 2) - MathF.Abs(cell.Y % 4 - 2));
        var flake = Vector3.Lerp(Vector3.One, Vector3.Lerp(colour, Vector3.One, 0.5f), Hash(column + 3, row + 9));
        return Vector3.Lerp(shaded, flake, Maths.Clamp01(near * ((chance - 0.62f) / 0.38f * 0.5f + 0.5f)));
    }
}
