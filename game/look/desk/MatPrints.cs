/*
 * Paints three cutting-mat pictures with Skia and registers them with Resources, once for the
 * whole mat and once for a small card of its middle. The static constructor does the registering,
 * so it has run by the time Load asks Resources for a name. Both painters lead to Paint, which
 * lays down ground, faint cuts, two grids, edge ticks and lastly the design's own decoration. The
 * drawing methods share one space: desk units with the origin in the mat's middle and y pointing
 * down.
 */
using SkiaSharp;

namespace Velmora.Look;

/// <summary>The mats' own prints, but for the blue one, which comes with the mat's model. Measures are the desk's.</summary>
public static class MatPrints
{
    const int Columns = 4, Rows = 7, PixelsPerUnit = 85;
    /// <summary>
    /// Right and Bottom are half the ruled area, 4 * 2.7 / 2 = 5.4 and 7 * 2.7 / 2 = 9.45, so lines
    /// run from minus to plus these. Margin is the bare rim outside them, which must stay wider
    /// than the longest tick, 0.2.
    /// </summary>
    const float Square = 2.7f, Margin = 0.62f, Right = Columns * Square / 2, Bottom = Rows * Square / 2;

    /// <summary>
    /// Comes to 12.04 by 20.14 units, which at 85 pixels a unit is rounded to a picture of 1023 by
    /// 1712 pixels.
    /// </summary>
    static readonly Vector2 Size = new Vector2(Right + Margin, Bottom + Margin) * 2;

    static readonly Design[] Designs =
    [
        new("slate", Ground: "#36475A", Ink: "#E4E9F0", Accent: "#F2A04C", DraughtsmansMarks),
        new("green", Ground: "#17553C", Ink: "#DDF4E2", Accent: "#F3D96B", Protractor),
        new("grid_purple", Ground: "#9278C4", Ink: "#FFFFFF", Accent: "#FFF1C9", Daisies),
    ];

    /// <summary>
    /// Runs after the field initialisers, so Designs is filled by now. The loop variable is new in
    /// each round, and so every painter keeps its own design.
    /// </summary>
    static MatPrints()
    {
        foreach (var design in Designs)
        {
            Resources.AddPainter("Mats/" + design.Key, () => Paint(design, Size, PixelsPerUnit, light: Vector3.One));
            Resources.AddPainter("Mats/Card/" + design.Key, () => Paint(design, new Vector2(8, 6), 40, MatArt.Lamplight));
        }
    }

    /// <summary>By its name under "Mats/"; null when there is none.</summary>
    public static Texture? Load(string name) => Resources.Load<Texture>("Mats/" + name);

    /// <summary>So much of the mat, round its middle.</summary>
    static Texture Paint(Design design, Vector2 size, float pixelsPerUnit, Vector3 light)
    {
        // The card's 8 by 6 units at 40 give 320 by 240 pixels. It is drawn at the same measures
        // as the mat and merely cut off, so the ticks, 5.4 or more from the middle, fall outside
        // it.
        var pixels = Vector2.Round(size * pixelsPerUnit);
        var picture = Texture.Paint((int)pixels.X, (int)pixels.Y, canvas =>
        {
            var ground = UiKit.Hex(design.Ground);
            // The light tints the ground alone; ink and accent are drawn over it in their own
            // colours.
            canvas.Clear(new SKColorF(ground.R * light.X, ground.G * light.Y, ground.B * light.Z));
            // The shift is in pixels and must come before the scaling; after it, the same numbers
            // would be taken as units and push the drawing off the picture.
            canvas.Translate(pixels.X / 2, pixels.Y / 2);
            canvas.Scale(pixelsPerUnit);
            Mottle(canvas, design);
            Rule(canvas, design, linesInSquare: 5, 0.12f, 0.02f);
            Rule(canvas, design, linesInSquare: 1, 0.3f, 0.028f);
            Ticks(canvas, design);
            // Must stay last: Protractor narrows the canvas's clip to the ruled area and doesn't
            // restore it, so ticks drawn afterwards would vanish.
            design.Decorate(canvas, design);
        }, mips: true);
        (picture.Name, picture.Anisotropy) = ("Mat " + design.Key, 4);
        return picture;
    }

    /// <summary>
    /// A width of 0 gives a filling paint, as the daisies need; anything above it gives a stroke.
    /// Widths are in desk units, and the caller disposes of the paint.
    /// </summary>
    static SKPaint Pen(string hex, float alpha, float width = 0) => new()
    {
        IsAntialias = true,
        Color = Easel.Tone(hex, alpha),
        IsStroke = width > 0,
        StrokeWidth = width,
        StrokeCap = SKStrokeCap.Round,
    };

    /// <summary>
    /// Degrees run anticlockwise from the right. The sine is negated because y points down: 90
    /// degrees and length 1 give (0, -1), which is up.
    /// </summary>
    static SKPoint Polar(SKPoint from, float degrees, float length) =>
        from + new SKPoint(MathF.Cos(degrees * Maths.DegToRad) * length, -MathF.Sin(degrees * Maths.DegToRad) * length);

    /// <summary>The faint cuts of earlier work.</summary>
    static void Mottle(SKCanvas canvas, Design design)
    {
        for (int cut = 0; cut < 70; cut++)
        {
            // The second argument of Hash keeps the draws for one cut apart: 0 for strength, 1 and
            // 2 for the start, 3 for the direction and 4 for the length.
            using var pen = Pen(design.Ink, 0.02f + 0.05f * MatPatterns.Hash(cut, 0), 0.014f);
            var from = new SKPoint((MatPatterns.Hash(cut, 1) * 2 - 1) * Right, (MatPatterns.Hash(cut, 2) * 2 - 1) * Bottom);
            canvas.DrawLine(from, Polar(from, 360 * MatPatterns.Hash(cut, 3), 0.4f + 1.6f * MatPatterns.Hash(cut, 4)), pen);
        }
    }

    static void Rule(SKCanvas canvas, Design design, int linesInSquare, float alpha, float width)
    {
        using var pen = Pen(design.Ink, alpha, width);
        float step = Square / linesInSquare;
        // The bound is included so that both borders get a line: with 5 lines in a square, i runs
        // from 0 to 20 and x from -5.4 to 5.4.
        for (int i = 0; i <= Columns * linesInSquare; i++)
            canvas.DrawLine(i * step - Right, -Bottom, i * step - Right, Bottom, pen);
        for (int i = 0; i <= Rows * linesInSquare; i++)
            canvas.DrawLine(-Right, i * step - Bottom, Right, i * step - Bottom, pen);
    }

    static void Ticks(SKCanvas canvas, Design design)
    {
        const int InSquare = 25;
        using var pen = Pen(design.Ink, 0.3f, 0.018f);
        foreach (int side in (int[])[-1, 1])
        {
            for (int i = 0; i <= Rows * InSquare; i++)
            {
                // Ticks are 2.7 / 25 = 0.108 apart. Each fifth is longer and, at 0.54, meets a
                // line of the fine grid.
                float length = i % 5 == 0 ? 0.2f : 0.12f, along = i * Square / InSquare;
                canvas.DrawLine(side * Right, along - Bottom, side * (Right + length), along - Bottom, pen);
                // One loop serves both directions, 0 to 175 down the sides and 0 to 100 along top
                // and bottom. It counts by Rows, so Rows mustn't become smaller than Columns.
                if (i <= Columns * InSquare)
                    canvas.DrawLine(along - Right, side * Bottom, along - Right, side * (Bottom + length), pen);
            }
        }
    }

    /// <summary>The corners of three sheets of paper, and a small cross on every crossing.</summary>
    static void DraughtsmansMarks(SKCanvas canvas, Design design)
    {
        using var pen = Pen(design.Accent, 0.55f, 0.04f);
        foreach (var point in Crossings())
        {
            canvas.DrawLine(point.X - 0.14f, point.Y, point.X + 0.14f, point.Y, pen);
            canvas.DrawLine(point.X, point.Y - 0.14f, point.X, point.Y + 0.14f, pen);
        }
        // Set after the crosses, which share the pen and are to stay solid.
        using var dashes = SKPathEffect.CreateDash([0.22f, 0.16f], 0);
        (pen.PathEffect, pen.StrokeWidth) = (dashes, 0.026f);
        // Half widths of upright 2:3 sheets: 6.48 by 9.72 and 9.72 by 14.58 units, both inside the
        // ruled area.
        foreach (float half in (float[])[3.24f, 4.86f])
            canvas.DrawRoundRect(new SKRect(-half, -half * 1.5f, half, half * 1.5f), 0.2f, 0.2f, pen);
    }

    static void Protractor(SKCanvas canvas, Design design)
    {
        const float Arc = 3 * Square;
        var corner = new SKPoint(-Right, Bottom);
        using var pen = Pen(design.Accent, 0.45f, 0.028f);
        // Needed because whole circles are drawn round the corner, and rays of length 30 outrun
        // the mat's diagonal of about 21.8.
        canvas.ClipRect(new SKRect(-Right, -Bottom, Right, Bottom));
        foreach (int degrees in (int[])[15, 30, 45, 60, 75])
            canvas.DrawLine(Polar(corner, degrees, Square), Polar(corner, degrees, degrees is 15 or 75 ? Arc : 30), pen);
        for (int squares = 1; squares <= 3; squares++)
            canvas.DrawCircle(corner, squares * Square, pen);
        // Marks point inwards from the outermost arc, one for each degree from 0 to 90, and longer
        // at multiples of five.
        for (int degrees = 0; degrees <= 90; degrees++)
            canvas.DrawLine(Polar(corner, degrees, Arc), Polar(corner, degrees, Arc - (degrees % 5 == 0 ? 0.3f : 0.15f)), pen);
    }

    static void Daisies(SKCanvas canvas, Design design)
    {
        using SKPaint petal = Pen(design.Ink, 0.62f), heart = Pen(design.Accent, 1);
        // The index turns the whole flower: its five petals share one Hash value and stay 72
        // degrees apart. The heart goes on last, over the petals' inner ends.
        foreach (var (i, point) in Crossings().Index())
        {
            for (int leaf = 0; leaf < 5; leaf++)
                canvas.DrawCircle(Polar(point, 72 * (leaf + MatPatterns.Hash(i, 5)), 0.15f), 0.095f, petal);
            canvas.DrawCircle(point, 0.075f, heart);
        }
    }

    /// <summary>
    /// The second argument of Range is a count, so rows are 1 to 6 and columns 1 to 3: 18 inner
    /// crossings and none on the border. The order, row by row, decides which turn a daisy gets.
    /// </summary>
    static IEnumerable<SKPoint> Crossings() =>
        from row in Enumerable.Range(1, Rows - 1)
        from column in Enumerable.Range(1, Columns - 1)
        select new SKPoint(column * Square - Right, row * Square - Bottom);

    sealed record Design(string Key, string Ground, string Ink, string Accent, Action<SKCanvas, Design> Decorate);
}
