/*
 * Paints the paper, rule, bars and stamp of a bill as sprites. Paths pairs each sprite's path with
 * a function, so nothing is painted until a caller invokes it; the emoji are drawn by Signs. The
 * random shapes have fixed seeds and so repeat, but adding or reordering a random call changes
 * those that follow it. Stamp and wear share one size, so that the wear fits over the stamp.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The bill's pictures. Their boxes stand in content/Bill/layout.json and plain.json.</summary>
public static class BillArt
{
    const float Width = 340, Height = 380, Shadow = 42, Tooth = 8.5f, ToothHeight = 2.9f;
    const float StampW = 112, StampH = 54;
    const string StampInk = "#C2413A";

    static readonly (string Key, string Sign)[] Emoji =
    [
        ("repair", "fix"), ("parts", "cog"), ("paint", "palette"), ("speedy", "bolt"), ("careful", "palm"), ("returned", "back"),
        ("replay", "flip"),
    ];

    /// <summary>
    /// The paper's sprite leaves Shadow free on each side and 10 more in height, since the wide
    /// shadow falls 15 downwards.
    /// </summary>
    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Bill/paper", () => Sprite.Paint(Width + 2 * Shadow, Height + 2 * Shadow + 10, PaintPaper, new Border(52, 94, 52, 52))),
        ("Bill/dash", () => Sprite.Paint(308, 6, PaintRule)),
        ("Bill/bars", () => Sprite.Paint(149, 28, PaintBars)),
        ("Bill/stamp", () => Sprite.Paint(StampW, StampH, PaintStamp, new Border(18, 0, 18, 0))),
        ("Bill/stamp_wear", () => Sprite.Paint(StampW, StampH, PaintWear)),
        .. Emoji.Select(icon => ("Bill/emoji_" + icon.Key, (Func<Sprite>)(() => Signs.Picture(icon.Sign, 20, 20)))),
    ];

    static void PaintPaper(SKCanvas canvas)
    {
        var easel = new Easel(canvas);
        var box = SKRect.Create(Shadow, Shadow, Width, Height);
        using var paper = Torn(box);
        // The shadows are cast by a box without teeth, drawn in by half a tooth's height above and
        // below.
        using var even = Cutouts.Rounded(SKRect.Inflate(box, 0, -ToothHeight / 2), 2);
        easel.Shadow(even, "#000000", 0.42f, blur: 26, 5, 15);
        easel.Shadow(even, "#000000", 0.45f, blur: 4, 1, 3);
        easel.Fill(paper, "#DCC9A3", 1, 0.3f, 1.1f);
        easel.Gradient(paper, ["#FFFCF4", "#FCF5E5", "#F8EED9"], slant: 0.35f);
        easel.Fibre(paper, 0.85f);
        using (easel.Inside(paper))
        {
            // Each strip fades from its alpha at the paper's edge to nothing inside, so strip and
            // points must agree; for a level strip only their y counts. The clip keeps the tone
            // out of the gaps between the teeth.
            Curl(canvas, box with { Top = box.Bottom - 30 }, new SKPoint(0, box.Bottom), new SKPoint(0, box.Bottom - 30), 0.16f);
            Curl(canvas, box with { Bottom = box.Top + 10 }, new SKPoint(0, box.Top), new SKPoint(0, box.Top + 10), 0.1f);
            Curl(canvas, box with { Right = box.Left + 10 }, new SKPoint(box.Left, 0), new SKPoint(box.Left + 10, 0), 0.08f);
            Curl(canvas, box with { Left = box.Right - 10 }, new SKPoint(box.Right, 0), new SKPoint(box.Right - 10, 0), 0.16f);
        }
    }

    static void Curl(SKCanvas canvas, SKRect strip, SKPoint edge, SKPoint inside, float alpha)
    {
        using var shader = SKShader.CreateLinearGradient(
            edge, inside, [Easel.Tone("#966834", alpha), Easel.Tone("#966834", 0)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader, IsDither = true };
        canvas.DrawRect(strip, paint);
    }

    /// <summary>Round teeth above and below, and long sides that wander a little.</summary>
    static SKPath Torn(SKRect box)
    {
        const int steps = 16;
        var random = new Random(6);
        float top = box.Top + ToothHeight, bottom = box.Bottom - ToothHeight;
        using var builder = new SKPathBuilder();
        builder.MoveTo(box.Left, top);
        // 340 / 8.5 gives 40 whole teeth; a width that is no multiple of Tooth would overshoot the
        // right edge. A quadratic curve rises half as high as its control point, so 2 *
        // ToothHeight brings the tips exactly to box.Top.
        for (float x = box.Left; x < box.Right - 1; x += Tooth)
            builder.QuadTo(x + Tooth / 2, top - 2 * ToothHeight, x + Tooth, top);
        // The last point doesn't wander, so the lower teeth begin exactly at the corner. On the
        // left the loop ends a step earlier and Close draws the last piece.
        for (int i = 1; i <= steps; i++)
            builder.LineTo(box.Right + (i < steps ? 0.6f * random.NextSingle() - 0.3f : 0), float.Lerp(top, bottom, (float)i / steps));
        for (float x = box.Right; x > box.Left + 1; x -= Tooth)
            builder.QuadTo(x - Tooth / 2, bottom + 2 * ToothHeight, x - Tooth, bottom);
        for (int i = 1; i < steps; i++)
            builder.LineTo(box.Left + 0.6f * random.NextSingle() - 0.3f, float.Lerp(bottom, top, (float)i / steps));
        builder.Close();
        return builder.Detach();
    }

    static void PaintRule(SKCanvas canvas)
    {
        using var line = SKPath.ParseSvgPathData("M1.5 3 H306.5");
        // The line is 305 long, 30 periods of 10 and one dash more, so it begins and ends with a
        // dash.
        new Easel(canvas).Dashes(line, "#B59C76", width: 1.7f, dash: 5, gap: 5);
    }

    static void PaintBars(SKCanvas canvas)
    {
        float[] widths = [1.1f, 1.1f, 2.1f, 3.1f];
        var random = new Random(12);
        using var ink = new SKPaint { IsAntialias = true, Color = Easel.Tone("#3A352E") };
        // x moves twice in a pass, by the bar and then by a gap of 1.2, 2.1 or 3. The last bar
        // starts before 144 and is at most 3.1 wide, so it stays inside the sprite's 149.
        for (float x = 2; x < 144; x += 1.2f + 0.9f * random.Next(3))
        {
            float bar = widths[random.Next(widths.Length)];
            canvas.DrawRect(x, 2, bar, 24, ink);
            x += bar;
        }
    }

    static void PaintStamp(SKCanvas canvas)
    {
        var easel = new Easel(canvas);
        var box = Cutouts.Inset(SKRect.Create(StampW, StampH), 2);
        using var outer = Cutouts.Rounded(Cutouts.Inset(box, 2), 9);
        using var inner = Cutouts.Rounded(Cutouts.Inset(box, 6.8f), 4.6f);
        easel.Line(outer, StampInk, 0.88f, width: 4);
        easel.Line(inner, StampInk, 0.88f, width: 1.4f);
    }

    /// <summary>
    /// Paper-coloured, over frame and word alike: where the rubber left no ink, and the corner that was pressed too lightly.
    /// </summary>
    static void PaintWear(SKCanvas canvas)
    {
        var paper = Easel.Tone("#F8EFDA");
        var random = new Random(9);
        using var face = Cutouts.Rounded(Cutouts.Inset(SKRect.Create(StampW, StampH), 1.5f), 11);
        canvas.ClipPath(face, antialias: true);
        using var speck = new SKPaint { IsAntialias = true };
        for (int i = 0; i < 700; i++)
        {
            speck.Color = paper.WithAlpha((byte)random.Next(130, 240));
            // The fifth power keeps most specks tiny: a random 0.5 gives about 0.27, and only
            // values near 1 approach 2.3.
            float across = 0.2f + 2.1f * MathF.Pow(random.NextSingle(), 5);
            canvas.DrawCircle(StampW * random.NextSingle(), StampH * random.NextSingle(), across * 0.6f, speck);
        }
        // Beyond 46 from the upper right corner Clamp continues the clear colour, so DrawPaint,
        // which fills the whole clip, leaves the rest as it was.
        using var fade = SKShader.CreateRadialGradient(
            new SKPoint(StampW, 0), 46, [paper.WithAlpha(120), paper.WithAlpha(0)], SKShaderTileMode.Clamp);
        using var wash = new SKPaint { Shader = fade };
        canvas.DrawPaint(wash);
    }
}
