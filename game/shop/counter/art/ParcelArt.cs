/*
 * Paints the parcel's small pictures from vector shapes, in units of one pixel. Paths pairs a path
 * with a function that paints only when it is called; CounterArt puts its folder in front and
 * registers the pair. Paint sets up the canvas and the wrapping for each painter, which lays its
 * shapes from back to front, so the order of calls is the order of layers.
 */
using SkiaSharp;

namespace Velmora.Shop;

/// <summary>A parcel's tape, its three stickers, its shadow, and the twinkle that flies from it.</summary>
static class ParcelArt
{
    const string Red = "#E0523A", Paper = "#FFF8E6";
    /// <summary>
    /// Centred on the origin, so that it turns in place; the jaws open outwards and the bar meets
    /// their backs.
    /// </summary>
    const string Spanner = "M-9 0 H9 M-20 -4 A6.5 6.5 0 1 1 -20 4 M20 -4 A6.5 6.5 0 1 0 20 4";

    public static IEnumerable<(string Path, Func<Texture?> Paint)> Paths =>
    [
        ("Tex/box/tape", () => Paint(512, 64, PaintTape, TextureWrap.Repeat)),
        ("Tex/box/badge", () => Paint(160, 160, PaintBadge)),
        ("Tex/box/fragile", () => Paint(208, 104, PaintFragile)),
        ("Tex/box/ticket", () => Paint(88, 120, PaintTicket)),
        ("Tex/box/shade", () => Paint(128, 128, PaintShade)),
        ("Tex/spark", () => Paint(64, 64, PaintSpark)),
    ];

    /// <summary>
    /// Only the tape repeats, and only along its length; v is clamped, so its top and bottom edges
    /// do not blend.
    /// </summary>
    static Texture Paint(int width, int height, Action<Easel> paint, TextureWrap wrap = TextureWrap.Clamp)
    {
        var picture = Texture.Paint(width, height, canvas => paint(new Easel(canvas)), mips: true);
        (picture.WrapU, picture.WrapV) = (wrap, TextureWrap.Clamp);
        return picture;
    }

    static void PaintTape(Easel easel)
    {
        easel.Canvas.Clear(Easel.Tone("#FFF6DE"));
        easel.Strokes("M0 7 H512 M0 57 H512", Red, 0.9f, 3.5f);
        for (int i = 0; i < 6; i++)
        {
            // Six at a step of 85.3 run from 42.7 to 469.3, half a step from either end, and an
            // even count keeps the tilt alternating: the repeat shows no seam.
            using (easel.At((i + 0.5f) * 512 / 6, 32, degrees: i % 2 == 0 ? -24 : 24))
                easel.Strokes(Spanner, Red, 0.9f, 4);
        }
    }

    static void PaintBadge(Easel easel)
    {
        easel.Patch(Sketch.Disc(81, 82, 76), "#7A4820", 0.3f);
        easel.Patch(Sketch.Disc(80, 80, 75), Paper);
        easel.Patch(Sketch.Disc(80, 80, 67), "#3F8F88");
        // The circle is about 370.7 long and a dash with its gap 13.2, so 28 fit with only about 1
        // left over.
        using var seam = SKPath.ParseSvgPathData(Sketch.Disc(80, 80, 59));
        easel.Dashes(seam, "#CFE8DC", 2.5f, dash: 7, gap: 6.2f);
        using (easel.At(80, 80))
        {
            easel.Patch(Sketch.Cog(9, 35, 46), "#F6C95A");
            easel.Patch("M0 19 C-34 -4 -14 -27 0 -10 C14 -27 34 -4 0 19 Z", Red);
        }
    }

    static void PaintFragile(Easel easel)
    {
        easel.Patch(Sketch.Box(4, 5, 202, 98, 12), "#7A4820", 0.3f);
        easel.Patch(Sketch.Box(2, 2, 202, 98, 12), Paper);
        easel.Patch(Sketch.Box(9, 9, 188, 84, 7), Red);
        easel.Patch("M26 22 H62 Q64 52 47 57 V74 H57 V80 H31 V74 H41 V57 Q24 52 26 22 Z", Paper);
        // Drawn over the glass in the red of the ground, so that it looks like a crack through it.
        easel.Strokes("M47 21 L42 32 L49 37 L44 46", Red, 1, 2.6f);
        // Signs instead of words, so that it reads in every language.
        easel.Strokes("M96 68 V30 M85 41 L96 28 L107 41 M124 68 V30 M113 41 L124 28 L135 41 M84 78 H136", Paper, 1, 6);
        easel.Patch("M168 72 C136 48 154 24 168 42 C182 24 200 48 168 72 Z", Paper);
    }

    static void PaintTicket(Easel easel)
    {
        easel.Patch(Sketch.Box(4, 5, 83, 114, 7), "#7A4820", 0.3f);
        easel.Patch(Sketch.Box(2, 2, 83, 114, 7), Paper);
        easel.Patch(Sketch.Box(9, 9, 69, 24, 4), "#F0B942");
        easel.Strokes("M13 47 q6 -6 11 0 t11 0 t11 0 t11 0 t11 0 M13 63 q6 -6 11 0 t11 0 t11 0", "#8A5A34", 1, 3);
        easel.Strokes("M14 80 V106 M27 80 V106 M46 80 V106 M72 80 V106", "#55351C", 1, 4.5f);
        easel.Strokes("M20.5 79 V107 M34 79 V107 M39 79 V107 M54 79 V107 M60 79 V107 M65 79 V107", "#55351C", 1, 2);
    }

    static void PaintShade(Easel easel)
    {
        // Leaves 13 pixels at the sides and 16 above and below for the blur to fade in; clamping
        // would stretch any colour that reached the edge.
        using var foot = Cutouts.Rounded(new SKRect(13, 16, 115, 112), 4);
        easel.Shadow(foot, "#2A1408", 0.75f, blur: 8, 3, 0);
    }

    static void PaintSpark(Easel easel)
    {
        // The halo goes first, to lie behind the twinkle.
        using var halo = SKPath.ParseSvgPathData(Sketch.Disc(32, 32, 11));
        easel.Shadow(halo, "#FFE9B0", 0.6f, blur: 11, 0, 0);
        easel.Patch(Sketch.Twinkle(32, 32, 30), "#FFFFFF");
    }
}
