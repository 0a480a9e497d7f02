/*
 * Turns SVG path strings into painted shapes on an easel, so that a sign is a short list of calls,
 * each painted over the last. Disc, Box, Twinkle and Cog build such strings; Body, Patch, Strokes
 * and Cord parse and paint them, while Dashes takes a ready path. Coordinates are in the easel's
 * current units, which At changes until its result is disposed.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>Drawing from SVG path data, for the small coloured signs.</summary>
public static class Sketch
{
    /// <summary>A shape with a darker outline of its own colour.</summary>
    public static void Body(this Easel easel, string svg, string outline, params string[] tones)
    {
        using var shape = SKPath.ParseSvgPathData(svg);
        easel.Line(shape, outline, 1, width: 1.3f);
        // The fill comes after the outline and hides its inner half, so about 0.65 of the 1.3
        // units show.
        easel.Gradient(shape, tones, slant: 0.8f);
    }

    public static void Patch(this Easel easel, string svg, string hex, float alpha = 1)
    {
        using var shape = SKPath.ParseSvgPathData(svg);
        easel.Fill(shape, hex, alpha);
    }

    public static void Strokes(this Easel easel, string svg, string hex, float alpha, float width)
    {
        using var lines = SKPath.ParseSvgPathData(svg);
        easel.Line(lines, hex, alpha, width);
    }

    /// <summary>A thick line with an outline: a wire, a hose, a pipe.</summary>
    public static void Cord(this Easel easel, string svg, string outline, string hex, float width)
    {
        // The wider line goes first and shows 0.65 units on either side of the narrower one.
        easel.Strokes(svg, outline, 1, width + 1.3f);
        easel.Strokes(svg, hex, 1, width);
    }

    public static void Dashes(this Easel easel, SKPath line, string hex, float width, float dash, float gap)
    {
        // Round caps lengthen each dash by half the width at both ends: a gap of 3 at width 2
        // leaves 1 clear.
        using var dashed = SKPathEffect.CreateDash([dash, gap], 0);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = Easel.Tone(hex),
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeCap = SKStrokeCap.Round,
            PathEffect = dashed,
        };
        easel.Canvas.DrawPath(line, paint);
    }

    /// <summary>Paints with a rim round all of it, as a sticker has.</summary>
    public static void Rimmed(this Easel easel, string hex, float width, Action<Easel> paint)
    {
        const int copies = 10;
        using var recorder = new SKPictureRecorder();
        paint(new Easel(recorder.BeginRecording(easel.Canvas.LocalClipBounds)));
        using var picture = recorder.EndRecording();
        using var flat = SKColorFilter.CreateBlendMode(Easel.Tone(hex), SKBlendMode.SrcIn);
        using var rim = new SKPaint { ColorFilter = flat };
        // The colour filter acts when the layer is restored, on the copies already merged: SrcIn
        // keeps their alpha and swaps their colour for the rim's.
        easel.Canvas.SaveLayer(rim);
        for (int i = 0; i < copies; i++)
            easel.Canvas.DrawPicture(picture, width * MathF.Cos(MathF.Tau * i / copies), width * MathF.Sin(MathF.Tau * i / copies));
        easel.Canvas.Restore();
        easel.Canvas.DrawPicture(picture);
    }

    /// <summary>Until the result is disposed, the origin lies at that point, turned clockwise and scaled.</summary>
    public static SKAutoCanvasRestore At(this Easel easel, float x, float y, float scale = 1, float degrees = 0)
    {
        // Saves the canvas before it is changed. Points are scaled first, then turned, then moved:
        // At(10, 0, 2, 90) takes (1, 0) to (10, 2).
        var restore = new SKAutoCanvasRestore(easel.Canvas);
        easel.Canvas.Translate(x, y);
        easel.Canvas.RotateDegrees(degrees);
        easel.Canvas.Scale(scale);
        return restore;
    }

    /// <summary>
    /// Two half circles, since an arc that ends where it starts draws nothing.
    /// </summary>
    public static string Disc(float x, float y, float r) =>
        FormattableString.Invariant($"M{x - r} {y} a{r} {r} 0 1 0 {2 * r} 0 a{r} {r} 0 1 0 {-2 * r} 0 Z");

    public static string Box(float x, float y, float w, float h, float corner)
    {
        using var box = Cutouts.Rounded(SKRect.Create(x, y, w, h), corner);
        return box.ToSvgPathData();
    }

    /// <summary>A four-pointed twinkle.</summary>
    public static string Twinkle(float x, float y, float r)
    {
        // Each curve's control point lies this far from the centre on both axes, 1.6 for a radius
        // of 10, which pulls the sides in.
        float waist = r * 0.16f;
        return FormattableString.Invariant(
            $"M{x} {y - r} q{waist} {r - waist} {r} {r} q{waist - r} {waist} {-r} {r} q{-waist} {waist - r} {-r} {-r} ")
            + FormattableString.Invariant($"q{r - waist} {-waist} {r} {-r} Z");
    }

    /// <summary>A cog round the origin.</summary>
    public static string Cog(int teeth, float root, float tip)
    {
        (float Share, float Radius)[] tooth = [(-0.3f, root), (-0.19f, tip), (0.19f, tip), (0.3f, root)];
        // Corners are shares of one tooth's turn: with 8 teeth, 45 degrees each, the first tooth
        // has them at -13.5, -8.55, 8.55 and 13.5 degrees from the top.
        var points = Enumerable.Range(0, teeth).SelectMany(i => tooth.Select(corner =>
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * (i + corner.Share) / teeth);
            return FormattableString.Invariant($"{corner.Radius * sin:0.##} {-corner.Radius * cos:0.##}");
        }));
        return $"M{string.Join(" L", points)} Z";
    }
}
