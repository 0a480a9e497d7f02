using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>What a painter paints with. Measures are stage units, y down; light comes from the upper left.</summary>
public readonly struct Easel(SKCanvas canvas)
{
    public const float PixelsPerUnit = 3;

    public SKCanvas Canvas => canvas;

    public static SKColor Tone(string hex, float alpha = 1) => SKColor.Parse(hex).WithAlpha((byte)MathF.Round(alpha * 255));

    public void Fill(SKPath shape, string hex, float alpha = 1, float dx = 0, float dy = 0)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Tone(hex, alpha) };
        Draw(shape, paint, dx, dy);
    }

    /// <summary>A gradient from the shape's top to its bottom; with <paramref name="slant"/> it starts further to the left.</summary>
    public void Gradient(SKPath shape, string[] tones, float slant = 0, float[]? stops = null)
    {
        var box = shape.Bounds;
        float lean = slant * box.Height / 2;
        SKColor[] colours = [.. tones.Select(tone => Tone(tone))];
        using var shader = SKShader.CreateLinearGradient(
            new SKPoint(box.MidX - lean, box.Top), new SKPoint(box.MidX + lean, box.Bottom), colours, stops, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { IsAntialias = true, IsDither = true, Shader = shader };
        canvas.DrawPath(shape, paint);
    }

    /// <summary>A line along the shape, with round ends and joints.</summary>
    public void Line(SKPath shape, string hex, float alpha, float width, float dx = 0, float dy = 0)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = Tone(hex, alpha),
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        Draw(shape, paint, dx, dy);
    }

    public void Shadow(SKPath shape, string hex, float alpha, float blur, float dx, float dy)
    {
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2);
        using var paint = new SKPaint { IsAntialias = true, Color = Tone(hex, alpha), MaskFilter = soft };
        using var rounded = shape.GetRoundRect();
        rounded?.Offset(dx, dy);
        if (rounded != null)
            canvas.DrawRoundRect(rounded, paint);
        else
            Draw(shape, paint, dx, dy);
    }

    /// <summary>The shadow that the rim of a hollow throws into it.</summary>
    public void InnerShadow(SKPath shape, string hex, float alpha, float blur, float dx, float dy)
    {
        using var builder = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        builder.AddRect(SKRect.Inflate(shape.Bounds, 3 * blur, 3 * blur));
        builder.AddPath(shape);
        using var rim = builder.Detach();
        using (Inside(shape))
            Shadow(rim, hex, alpha, blur, dx, dy);
    }

    public void Fibre(SKPath shape, float strength)
    {
        using var paint = new SKPaint { IsAntialias = true, Shader = FibreTile.Shader, Color = Tone("#FFFFFF", strength) };
        canvas.DrawPath(shape, paint);
    }

    /// <summary>Until the result is disposed, paint lands only inside the shape.</summary>
    public SKAutoCanvasRestore Inside(SKPath shape)
    {
        var restore = new SKAutoCanvasRestore(canvas);
        canvas.ClipPath(shape, antialias: true);
        return restore;
    }

    /// <summary>Wipes a shape out of what is painted so far.</summary>
    public void Cut(SKPath shape)
    {
        using var paint = new SKPaint { IsAntialias = true, BlendMode = SKBlendMode.DstOut };
        canvas.DrawPath(shape, paint);
    }

    void Draw(SKPath shape, SKPaint paint, float dx, float dy)
    {
        canvas.Save();
        canvas.Translate(dx, dy);
        canvas.DrawPath(shape, paint);
        canvas.Restore();
    }
}
