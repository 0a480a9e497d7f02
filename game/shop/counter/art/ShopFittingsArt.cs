/*
 * Paints the clock's, calendar's and ledge's textures in code, and pairs each path with a function
 * that paints it when called. The clock and calendar pictures go through Sheet, which hands an
 * Easel to a paint method and copies the finished bitmap into a texture; Wood sets its pixels one
 * by one. WallClock and CalendarDigits give the glyphs' measures, and where one can't be read the
 * function gives null.
 */
using SkiaSharp;

namespace Velmora.Shop;

/// <summary>The clock's segments, the calendar's page and digits, and the wood of the ledge.</summary>
static class ShopFittingsArt
{
    const int PageWidth = 192, PageHeight = 240;

    /// <summary>Clockwise from the top, then the middle one.</summary>
    static readonly string[] Segments = ["M14 17 H36", "M41 22 V44", "M41 56 V78", "M14 83 H36", "M9 56 V78", "M9 22 V44", "M14 50 H36"];

    /// <summary>A bit for each segment that a digit lights.</summary>
    static readonly int[] Lit = [0x3F, 0x06, 0x5B, 0x4F, 0x66, 0x6D, 0x7D, 0x07, 0x7F, 0x6F];

    public static IEnumerable<(string Path, Func<Texture?> Paint)> Paths =>
    [
        ("clock_glyphs", ClockGlyphs),
        ("calendar_page", () => Sheet(PageWidth, PageHeight, PaintPage)),
        ("calendar_digits_ink", () => Digits("#55290E")),
        ("calendar_digits_red", () => Digits("#D9402F")),
        ("Tex/room_static", () => Wood(Colour.Hex(0x9C5F38), Colour.Hex(0xE8B67E))),
        ("Tex/room_static_lit", () => Wood(Colour.Hex(0x955D38), Colour.Hex(0xDDB078))),
    ];

    /// <summary>
    /// Each slot has the whole run of signs again, so a cell's remainder picks its sign: with 11
    /// signs, cell 13 is sign 2 of the second slot.
    /// </summary>
    static Texture? ClockGlyphs() => WallClock.ReadLayout() is not { } layout ? null
        : Sheet(layout.slotX.Length * layout.chars.Length * layout.cell, WallClock.Height, easel =>
        {
            for (int cell = 0; cell < layout.slotX.Length * layout.chars.Length; cell++)
            {
                using (easel.At(cell * layout.cell, 0))
                    PaintGlyph(easel, layout.chars[cell % layout.chars.Length]);
            }
        });

    /// <summary>
    /// The shift and skew stay on the canvas, so each glyph needs its own At scope round the call.
    /// </summary>
    static void PaintGlyph(Easel easel, char sign)
    {
        const string Ink = "#2F4219";
        easel.Canvas.Translate(4, 0);
        easel.Canvas.Skew(-0.06f, 0);
        if (!char.IsAsciiDigit(sign))
        {
            easel.Patch(Sketch.Box(20, 32, 8, 8, 2) + Sketch.Box(20, 60, 8, 8, 2), Ink);
            return;
        }
        // Bit i belongs to segment i, so both tables must keep their order. A 1 has 0x06, bits 1
        // and 2: the two right strokes are lit and the others stay faint.
        foreach (var (i, segment) in Segments.Index())
            easel.Strokes(segment, Ink, (Lit[sign - '0'] >> i & 1) == 1 ? 1 : 0.07f, 7.5f);
    }

    static void PaintPage(Easel easel)
    {
        using var page = Cutouts.Rounded(new SKRect(0, 0, PageWidth, PageHeight), 0);
        easel.Gradient(page, ["#FFF9EA", "#F5E9CF"], slant: 0.5f);
        easel.Patch(Sketch.Box(0, 0, PageWidth, 60, 0), "#DD4029");
        easel.Fibre(page, 0.4f);
        easel.Strokes("M14 196 H178", "#E3D3B4", 1, 1.5f);
        // Centred on half pixels, a line one pixel wide fills one row instead of greying two.
        easel.Strokes("M0 235.5 H192 M0 238.5 H192", "#D8C6A2", 1, 1);
    }

    static Texture? Digits(string ink) => CalendarDigits.Read() is not { } digits ? null
        : Sheet(10 * digits.cell, CalendarDigits.Bands * PageHeight, easel =>
        {
            // Each band repeats the digits a quarter pixel further right: digit 3 in band 2 is at
            // 3.5 cells plus 0.5.
            for (int band = 0; band < CalendarDigits.Bands; band++)
            {
                for (int digit = 0; digit < 10; digit++)
                    easel.Letters($"{digit}", (digit + 0.5f) * digits.cell + band / 4f, band * PageHeight + 154, 104, ink);
            }
        });

    /// <summary>A picture with straight alpha, as one from a file has.</summary>
    static Texture Sheet(int width, int height, Action<Easel> paint)
    {
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        paint(new Easel(canvas));
        var sheet = new Texture(width, height);
        sheet.Write(bitmap.GetPixelSpan());
        // Skia's rows run from the top down; they are turned over once the pixels are in.
        sheet.FlipRows();
        return sheet;
    }

    static Texture Wood(Colour dark, Colour pale)
    {
        const int Width = 256, Height = 192;
        // Mirrored, the grain meets itself at the edges, so repeats show no seam.
        var wood = new Texture(Width, Height, mips: true) { Wrap = TextureWrap.Mirror, MipBias = -1 };
        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++)
            {
                // A ring comes about every 15 rows (2π / 0.42), bent by slow noise.
                float ring = MathF.Sin(y * 0.42f + 13 * Noise.Perlin(x / 110f, y / 34f));
                // The fine noise changes 20 times faster down than across (34 / 1.7), which draws
                // the grain out along x.
                float shade = 0.22f + 0.16f * ring + 0.34f * Noise.Perlin(x / 34f, y / 1.7f) + 0.4f * Noise.Perlin(x / 80f + 9, y / 22f);
                wood.SetPixel(x, y, Colour.Lerp(dark, pale, shade));
            }
        }
        return wood;
    }
}
