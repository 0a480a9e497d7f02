using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>
/// Picture-book paint: flat shapes in two or three tones with an outline of their own colour, lit from the upper left.
/// It owns the shapes that it hands out, until it is disposed.
/// </summary>
sealed partial class Gouache(SKCanvas canvas) : IDisposable
{
    static readonly Pigment CastShadow = "#6A2A1C";

    readonly List<SKPath> kept = [];
    readonly SKPathBuilder builder = new();
    readonly SKPaint paint = new() { IsAntialias = true, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };

    public SKCanvas Canvas => canvas;

    /// <summary>Half of an outline is painted over by its shape.</summary>
    public float OutlineWidth { get; set; } = 1.7f;

    public void Fill(SKPath shape, Pigment colour, float alpha = 1)
    {
        (paint.Style, paint.Color) = (SKPaintStyle.Fill, colour.With(alpha));
        canvas.DrawPath(shape, paint);
    }

    public void Line(SKPath line, Pigment colour, float width, float alpha = 1)
    {
        (paint.Style, paint.Color, paint.StrokeWidth) = (SKPaintStyle.Stroke, colour.With(alpha), width);
        canvas.DrawPath(line, paint);
    }

    /// <inheritdoc cref="Trace"/>
    public void Line(string lines, Pigment colour, float width, float alpha = 1) => Line(Trace(lines), colour, width, alpha);

    /// <summary>A line with an outline: a string, a wire, a tube.</summary>
    public void Cord(SKPath line, Pigment colour, float width)
    {
        Line(line, colour.Line, width + OutlineWidth);
        Line(line, colour, width);
    }

    public void Outline(SKPath shape, Pigment colour) => Line(shape, colour.Line, OutlineWidth);

    /// <summary>One tone and the outline.</summary>
    public void Flat(SKPath shape, Pigment colour)
    {
        Outline(shape, colour);
        Fill(shape, colour);
    }

    /// <summary>The outline, and a dark edge this deep at the lower right; with a rim, a light one at the upper left too.</summary>
    public void Solid(SKPath shape, Pigment colour, float depth = 5, bool rim = false)
    {
        Outline(shape, colour);
        Model(shape, colour, depth, rim);
    }

    /// <summary>The tones of <see cref="Solid"/> without its outline.</summary>
    public void Model(SKPath shape, Pigment colour, float depth, bool rim)
    {
        Fill(shape, colour.Shade);
        using var inside = Inside(shape);
        var lit = Moved(shape, -depth, -0.8f * depth);
        Fill(lit, rim ? colour.Light : colour);
        if (!rim)
            return;
        canvas.ClipPath(lit, antialias: true);
        Fill(Moved(shape, 1.6f, 1.6f), colour);
    }

    /// <summary>Something that lies on what is painted so far: its shadow, then itself in three tones.</summary>
    public void Lay(SKPath shape, Pigment colour, float depth = 3)
    {
        Cast(shape, 0.5f * depth, depth);
        Solid(shape, colour, depth, rim: true);
    }

    /// <summary>The shape's shadow, which falls only where there is paint.</summary>
    public void Cast(SKPath shape, float dx = 2.5f, float dy = 5)
    {
        paint.BlendMode = SKBlendMode.SrcATop;
        Fill(Moved(shape, dx, dy), CastShadow, 0.2f);
        paint.BlendMode = SKBlendMode.SrcOver;
    }

    /// <summary>An even change of colour over the shape, from its top to its bottom.</summary>
    public void Fade(SKPath shape, SKBlendMode blend, params SKColor[] tones) => Shaded(
        shape, blend, SKShader.CreateLinearGradient(new(0, shape.Bounds.Top), new(0, shape.Bounds.Bottom), tones, SKShaderTileMode.Clamp));

    /// <summary>Light that is strongest at a point.</summary>
    public void Glow(float x, float y, float radius, Pigment colour, float strength) => Shaded(
        Disc(x, y, radius), SKBlendMode.Screen, SKShader.CreateRadialGradient(
            new(x, y), radius, [colour.With(strength), colour.With(0.3f * strength), colour.With(0)], SKShaderTileMode.Clamp));

    /// <summary>Darkens all that is painted, by these tones in turn on the way out from a point.</summary>
    public void Gloom(float x, float y, float radius, params Pigment[] tones) => Shaded(
        Box(x - 2100, y - 2100, 4200, 4200), SKBlendMode.Multiply,
        SKShader.CreateRadialGradient(new(x, y), radius, [.. tones.Select(tone => tone.With(1))], SKShaderTileMode.Clamp));

    /// <summary>Until the result is disposed, paint goes on a clear sheet, so that cast shadows miss what lies behind.</summary>
    public SKAutoCanvasRestore Apart(SKRect bounds)
    {
        var restore = new SKAutoCanvasRestore(canvas);
        canvas.ClipRect(bounds);
        canvas.SaveLayer();
        return restore;
    }

    /// <summary>Until the result is disposed, paint lands only inside the shape.</summary>
    public SKAutoCanvasRestore Inside(SKPath shape) => new Easel(canvas).Inside(shape);

    public SKAutoCanvasRestore Outside(SKPath shape)
    {
        var restore = new SKAutoCanvasRestore(canvas);
        canvas.ClipPath(shape, SKClipOperation.Difference, antialias: true);
        return restore;
    }

    /// <inheritdoc cref="Sketch.At"/>
    public SKAutoCanvasRestore At(float x, float y, float scale = 1, float degrees = 0) => new Easel(canvas).At(x, y, scale, degrees);

    public void Dispose()
    {
        kept.ForEach(shape => shape.Dispose());
        builder.Dispose();
        paint.Dispose();
    }

    void Shaded(SKPath shape, SKBlendMode blend, SKShader shader)
    {
        using (shader)
        {
            using var wash = new SKPaint { IsAntialias = true, Shader = shader, BlendMode = blend };
            canvas.DrawPath(shape, wash);
        }
    }

    SKPath Keep(SKPath shape)
    {
        kept.Add(shape);
        return shape;
    }
}
