using SkiaSharp;

namespace Engine;

/// <summary>One shape of a typeface. Measures are in em, from the pen on the baseline, y up.</summary>
public sealed class Glyph
{
    internal Glyph(Typeface face, int id, float advance, Rect ink) => (Face, Id, Advance, Ink) = (face, id, advance, ink);

    public Typeface Face { get; }
    public int Id { get; }
    public float Advance { get; }
    public Rect Ink { get; }

    /// <summary>False for a space.</summary>
    public bool HasInk => Ink.Width > 0 && Ink.Height > 0;

    /// <summary>The outline with an em of <paramref name="size"/>, y down as Skia draws. The caller disposes it.</summary>
    public SKPath Outline(float size)
    {
        using var inFontUnits = Face.Outline(Id);
        using var scaled = new SKPathBuilder();
        scaled.AddPath(inFontUnits, SKMatrix.CreateScale(size / Face.UnitsPerEm, size / Face.UnitsPerEm));
        return scaled.Detach();
    }

    /// <summary>How much of each pixel the glyph covers at an em of <paramref name="pixelSize"/>.</summary>
    public GlyphCoverage Coverage(float pixelSize)
    {
        if (!HasInk)
            return new GlyphCoverage(0, 0, 0, 0, []);
        int left = (int)MathF.Floor(Ink.X * pixelSize);
        int bottom = (int)MathF.Floor(Ink.Y * pixelSize);
        int width = (int)MathF.Ceiling(Ink.XMax * pixelSize) - left;
        int height = (int)MathF.Ceiling(Ink.YMax * pixelSize) - bottom;

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true };
        using var outline = Outline(pixelSize);
        canvas.Clear();
        canvas.Scale(1, -1);
        canvas.Translate(-left, bottom);
        canvas.DrawPath(outline, paint);
        return new GlyphCoverage(left, bottom, width, height, bitmap.Bytes);
    }
}

/// <summary>A glyph in pixels: its lower left corner from the pen (y up), and a byte a pixel, bottom row first.</summary>
public readonly record struct GlyphCoverage(int Left, int Bottom, int Width, int Height, byte[] Pixels);
