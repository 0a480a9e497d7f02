/*
 * Renders a canvas tree into a bitmap on the processor, with Skia. Of walks the same flattened
 * list that Canvas.DrawTree uses, back to front, and sets clip and matrix for each graphic before
 * painting it as a label or a picture; other kinds of graphic are passed over. Labels are painted
 * from glyph outlines instead of their mesh, pictures as nine pieces of their texture.
 */
using SkiaSharp;

namespace Engine;

/// <summary>Paints a tree of the canvas without a graphics card: pictures and texts with their opacity, outlines and shadows.</summary>
public static class CanvasPrint
{
    /// <summary>The tree spread over a picture of that size, which the caller disposes. Clips cut by their upright boxes.</summary>
    public static SKBitmap Of(CanvasRect root, int width, int height, Colour background)
    {
        var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(ToSkia(background, 1));
        // Canvas y goes up and Skia's goes down: at height 100, y 30 lands on 70. Letters and
        // images are flipped back when they are painted.
        canvas.Translate(0, height);
        canvas.Scale(1, -1);
        foreach (var (graphic, place, opacity, clipping) in Canvas.Flatten(root, new Vector2(width, height)))
        {
            using var restore = new SKAutoCanvasRestore(canvas);
            var m = place.ToScreen;
            // The box is in pixels, so it has to be applied before the graphic's own matrix.
            canvas.ClipRect(new SKRect(clipping.Box.X, clipping.Box.Y, clipping.Box.XMax, clipping.Box.YMax));
            canvas.Concat(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));
            if (graphic is Label label)
                PaintLabel(canvas, label, opacity * graphic.Colour.A);
            else if (graphic is Picture picture)
                PaintPicture(canvas, picture, place.Area, opacity);
        }
        return bitmap;
    }

    static void PaintLabel(SKCanvas canvas, Label label, float opacity)
    {
        // The shadow grows by the outline's width too, so that it matches the outlined letters.
        float rim = label.Thickening + (label.Outline?.Width ?? 0);
        if (label.Shadow != null)
            PaintLetters(canvas, label, label.Shadow.Colour, opacity, label.Shadow.Offset, rim);
        if (label.Outline != null)
            PaintLetters(canvas, label, label.Outline.Colour, opacity, default, rim);
        PaintLetters(canvas, label, null, opacity, default, label.Thickening);
    }

    static void PaintLetters(SKCanvas canvas, Label label, Colour? silhouette, float opacity, Vector2 offset, float growth)
    {
        var layout = label.Layout;
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
        foreach (var placed in layout.Glyphs)
        {
            if (placed.Index >= label.VisibleCharacters)
                continue;
            var pen = placed.Position + offset;
            // A stroke lies half inside the letter, so growing by 1.5 takes a width of 3. At 0 it
            // must be filled only, as Skia draws a stroke of width 0 as a hairline.
            paint.StrokeWidth = 2 * (growth + placed.Growth);
            paint.Style = paint.StrokeWidth > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
            // The label's alpha is already in opacity, so it is taken out of the colour here. A
            // letter's own alpha fades its silhouette as well.
            paint.Color = ToSkia(silhouette ?? (placed.Colour ?? label.Colour).WithAlpha(1), opacity * (placed.Colour?.A ?? 1));
            using var outline = placed.Glyph.Outline(layout.Em);
            using var restore = new SKAutoCanvasRestore(canvas);
            canvas.Concat(new SKMatrix(1, placed.Italic ? -TextLayout.Slant : 0, pen.X, 0, -1, pen.Y, 0, 0, 1));
            canvas.DrawPath(outline, paint);
        }
    }

    static void PaintPicture(SKCanvas canvas, Picture picture, Rect area, float opacity)
    {
        using var bitmap = picture.Shown.ToBitmap();
        using var image = SKImage.FromBitmap(bitmap);
        using var tint = SKColorFilter.CreateBlendMode(ToSkia(picture.Colour, opacity), SKBlendMode.Modulate);
        using var paint = new SKPaint { ColorFilter = tint };
        // Shares of the texture become pixels, with v counted from the top: 0.25 of 64 rows
        // becomes 48.
        var (x, y, u, v) = picture.SlicesIn(area);
        (u, v) = (u * bitmap.Width, (Vector4.One - v) * bitmap.Height);
        canvas.Scale(1, -1);
        for (int slice = 0; slice < 9; slice++)
        {
            int i = slice % 3, k = slice / 3;
            // After that flip v[k + 1] is the smaller one, so it is the top edge.
            var from = new SKRect(u[i], v[k + 1], u[i + 1], v[k]);
            canvas.DrawImage(image, from, new SKRect(x[i], -y[k + 1], x[i + 1], -y[k]), new SKSamplingOptions(SKFilterMode.Linear), paint);
        }
    }

    static SKColor ToSkia(Colour colour, float opacity) =>
        new(Colour.ToByte(colour.R), Colour.ToByte(colour.G), Colour.ToByte(colour.B), Colour.ToByte(colour.A * opacity));
}
