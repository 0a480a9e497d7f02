/*
 * Computes the panels' decorations from formulas, without a canvas. Drawn is the common loop that
 * asks a function for the colour of each pixel, with row 0 at the bottom. White feeds it opacities
 * for soft white shapes, Sampled feeds it hard-edged shapes that answer null outside themselves,
 * and Banner works with signed distances and does its own smoothing through Over. Paths lists the
 * pictures with their painters, while SoftSun is painted on first use and kept.
 */
namespace Velmora.UIKit;

/// <summary>
/// The panels' small decorations, computed pixel by pixel. In a shape's formula u runs across and v up, both from 0 to 1.
/// </summary>
public static class PanelSprites
{
    /// <summary>The ribbon's picture, in texels.</summary>
    public const int BannerWidth = 640, BannerHeight = 200, BandLeft = 110;

    /// <summary>
    /// Beyond 146 pixels from either side the banner no longer changes from column to column, since
    /// the fold ends at BandLeft + Fold = 140, so the middle can be stretched. Widening the fold
    /// means raising BannerBorder too.
    /// </summary>
    const int BandTop = 10, BandBottom = 150, TailTop = 62, TailBottom = 192, Notch = 42, Fold = 30, BannerBorder = 146;

    static readonly Colour Ink = Colour.Hex(0x6B3D1C);

    /// <summary>White, with four points.</summary>
    public static Sprite? StarSprite => UiKit.Load("Panels/star");

    /// <summary>A bright middle with twelve faint rays.</summary>
    [field: Lasts(As.Cache)] public static Sprite SoftSun => field = field.IfAlive() ?? ShopPictures.Spare(White(384, Sun));

    /// <summary>
    /// In the star the factor 16 makes the edge steep: opacity is full once the two roots add up to
    /// 15/16, and zero at 1. In the faces the features are asked first, and ?? falls through to the
    /// plain face where they answer null.
    /// </summary>
    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Panels/star", () => White(64, p => 16 * (1 - MathF.Sqrt(MathF.Abs(p.X)) - MathF.Sqrt(MathF.Abs(p.Y))))),
        ("Panels/glow", () => White(128, p => MathF.Pow(Maths.Smooth(1 - p.Length()), 2))),
        ("Panels/banner", () => Drawn(BannerWidth, BannerHeight, Banner).With(new Border(BannerBorder, 0, BannerBorder, 0))),
        ("Panels/heart", () => Sampled(64, (u, v) => InHeart(u, v) ? Gleaming(225, 30, (v - 0.68f, 0.003f), (u - 0.32f, 0.006f)) : null)),
        ("Panels/paw", () => Sampled(64, (u, v) => InPaw(u, v) ? Colour.White : null)),
        ("Panels/big_star", () => Sampled(128, (u, v) => InStar(u, v) ? Gleaming(235, 20, (v - 0.62f, 0.002f), (u - 0.4f, 0.004f)) : null)),
        ("Panels/face_happy", () => Sampled(128, (u, v) => Happy(u, v) ?? Face(u, v))),
        ("Panels/face_glum", () => Sampled(128, (u, v) => Glum(u, v) ?? Face(u, v))),
    ];

    static Sprite Drawn(int width, int height, Func<int, int, Colour> colourAt)
    {
        var texture = new Texture(width, height, mips: true) { Wrap = TextureWrap.Clamp };
        var pixels = texture.Edit();
        for (int i = 0; i < width * height; i++)
        {
            var colour = colourAt(i % width, i / width).Rgba;
            for (int channel = 0; channel < 4; channel++)
                pixels[4 * i + channel] = Colour.ToByte(colour[channel]);
        }
        return new Sprite(texture);
    }

    /// <param name="opacityAt">Is asked from -1 to 1 each way.</param>
    static Sprite White(int side, Func<Vector2, float> opacityAt) =>
        Drawn(side, side,
            (x, y) => Colour.White.WithAlpha(Maths.Clamp01(opacityAt(new Vector2(x + 0.5f, y + 0.5f) * 2 / side - Vector2.One))));

    /// <summary>Each pixel is the mean of those of its nine samples that hit the shape.</summary>
    static Sprite Sampled(int side, Func<float, float, Colour?> shape) => Drawn(side, side, (x, y) =>
    {
        // A miss adds nothing and a hit adds an opaque colour, so W counts the hits. With three
        // hits of nine the pixel gets the mean of those three colours and an opacity of 1/3.
        Vector4 sum = default;
        for (int i = 0; i < 9; i++)
            sum += shape((x + (i % 3 + 0.5f) / 3) / side, (y + (i / 3 + 0.5f) / 3) / side)?.Rgba ?? default;
        // A pixel without hits borrows the colour at (0.5, 0.33), which lies in the body of all
        // the shapes sampled here, so that filtering doesn't pull a foreign colour into the edge.
        return sum.W > 0 ? Colour.From(sum / sum.W).WithAlpha(sum.W / 9) : (shape(0.5f, 0.33f) ?? Colour.White).WithAlpha(0);
    });

    static float Sun(Vector2 p)
    {
        float r = p.Length();
        // The corners of the square lie beyond 1, where the power of a negative number below would
        // be NaN.
        if (r >= 1)
            return 0;
        float core = Maths.Clamp01(1 - 2.2f * r), rays = Maths.Smooth(0.5f * MathF.Cos(12 * MathF.Atan2(p.Y, p.X)) + 0.5f);
        return 0.55f * core * core + MathF.Pow(1 - r, 1.6f) * 0.12f * Maths.Smooth(r) * (0.3f + 4 * rays);
    }

    static Colour Banner(int column, int row)
    {
        // Here v runs down from the top edge, unlike in the other shapes, and k is the distance to
        // the nearer side, so one formula serves both ends: columns 0 and 639 both give 0.5.
        float v = BannerHeight - row - 0.5f, k = MathF.Min(column + 0.5f, BannerWidth - column - 0.5f);
        // The notch is 42 deep at v 127 and closes at 62 and 192, which are TailTop and
        // TailBottom; 127 and 65 are their middle and half their distance, and must follow them.
        float inner = k - (BandLeft + Fold), notch = Notch * (1 - MathF.Abs(v - 127) / 65);
        var tail = Colour.Lerp(Colour.Hex(0xC2461D), Colour.Hex(0x9C3514), 0.6f * Maths.Clamp01((v - TailTop) / 130));
        // The largest of several signed distances is negative only where all are, so Most cuts the
        // shapes down to what they share.
        var texel = Over(tail.WithAlpha(0), tail, Most(MathF.Max(notch, 1.5f) - k, inner, TailTop - v, v - TailBottom));
        // The fold is a triangle, 30 wide under the band and narrowing to a point at the tail's
        // lower edge; 42 is the height between the two. The factor 0.8 turns the slanted
        // expression into roughly a distance in pixels.
        float slope = 0.8f * ((v - BandBottom) * Fold / 42 - (k - BandLeft));
        texel = Over(texel, Colour.Hex(0x6E230B), Most(inner, slope, BandBottom - v, v - TailBottom));

        float corner = MathF.Max(26 - v, v - 134);
        var band = Colour.Lerp(Colour.Hex(0xF4703F), Colour.Hex(0xDC4A20), Maths.Clamp01((v - BandTop) / 140));
        band = Colour.Lerp(band, Colour.Hex(0xA8361A), Maths.Clamp01((v - 136) / 3));
        band = Colour.Lerp(band, Colour.White, 0.28f * Maths.Clamp01(1 - MathF.Abs(v - 22) / 5) * Maths.Clamp01((k - 118) / 10));
        // The corners are rounded by 16, with centres at k 126 and v 26 and 134, each 16 in from
        // the band's edges.
        return Over(
            texel, band, k < 126 && corner > 0 ? float.Hypot(corner, 126 - k) - 16 : Most(BandLeft - k, BandTop - v, v - BandBottom, -9));

        static float Most(float a, float b, float c, float d) => MathF.Max(MathF.Max(a, b), MathF.Max(c, d));
    }

    /// <param name="distance">From the upper shape's edge; negative inside.</param>
    static Colour Over(Colour under, Colour colour, float distance)
    {
        // Cover falls from 1 to 0 between 0.75 pixels inside and 0.75 outside. Where it is 0 the
        // lower colour is returned as it is, which also avoids dividing by zero over a clear
        // pixel.
        float cover = Maths.Clamp01(0.5f - distance / 1.5f), left = under.A * (1 - cover);
        return cover > 0 ? Colour.From((colour.Rgb * cover + under.Rgb * left) / (left + cover), left + cover) : under;
    }

    static Colour? Gleaming(float grey, float more, (float Off, float Spread) a, (float Off, float Spread) b) =>
        Colour.From(new Vector3((grey + more * Maths.Clamp01(1 - a.Off * a.Off / a.Spread - b.Off * b.Off / b.Spread)) / 255), 1);

    static bool InHeart(float u, float v)
    {
        float x = (2 * u - 1) * 1.25f, y = (2 * v - 1) * 1.25f + 0.15f;
        return MathF.Pow(x * x + y * y - 1, 3) - x * x * y * y * y <= 0;
    }

    /// <summary>
    /// With nothing aside the two ellipses fall together and make the one large pad; the other two
    /// pairs make four toes.
    /// </summary>
    static bool InPaw(float u, float v) =>
        InPair(u, v, 0, 0.33f, 0.24f, 0.19f) || InPair(u, v, 0.3f, 0.6f, 0.09f, 0.11f) || InPair(u, v, 0.11f, 0.78f, 0.09f, 0.115f);

    /// <summary>
    /// The angle is measured from straight up, so one of the five points is at the top. The radius
    /// swings between 0.26 and 0.47.
    /// </summary>
    static bool InStar(float u, float v) => float.Hypot(u - 0.5f, v - 0.48f)
        <= 0.26f + 0.21f * MathF.Pow(Maths.Clamp01((MathF.Cos(5 * MathF.Atan2(u - 0.5f, v - 0.48f)) + 1) / 2), 1.6f);

    static Colour? Face(float u, float v) =>
        float.Hypot(u - 0.5f, v - 0.5f) switch { <= 0.43f => Colour.Hex(0xFFCF45), <= 0.47f => Colour.Hex(0xE39A22), _ => null };

    static Colour? Happy(float u, float v)
    {
        // Keeping the upper halves of two small rings gives closed, smiling eyes, and the lower
        // half of a large one gives the mouth. Glum keeps the upper half instead, which turns the
        // mouth down.
        if ((v >= 0.55f && OnRings(u, v, 0.15f, 0.55f, 0.075f, 0.022f)) || (v <= 0.45f && OnRings(u, v, 0, 0.45f, 0.19f, 0.028f)))
            return Ink;
        return InPair(u, v, 0.25f, 0.42f, 0.075f, 0.05f) ? Colour.Hex(0xF7A0A8) : null;
    }

    static Colour? Glum(float u, float v) =>
        InPair(u, v, 0.14f, 0.57f, 0.045f, 0.055f) || (v >= 0.24f && OnRings(u, v, 0, 0.24f, 0.14f, 0.026f)) ? Ink : null;

    /// <summary>Two ellipses, that far to either side of the middle.</summary>
    static bool InPair(float u, float v, float aside, float height, float across, float up) =>
        float.Hypot((MathF.Abs(u - 0.5f) - aside) / across, (v - height) / up) <= 1;

    static bool OnRings(float u, float v, float aside, float height, float radius, float halfWidth) =>
        MathF.Abs(float.Hypot(MathF.Abs(u - 0.5f) - aside, v - height) - radius) <= halfWidth;
}
