/*
 * Makes the traits for clothes, from patterns to collars and scarves. Applying one adds a handler
 * to the figure's Pattern, Clothes, Collar or Front layer, and the shapes are built and painted
 * when that layer is raised. Round is the short way into Collar, Flaps builds paired collar halves
 * on it, and Strewn scatters a small motif over Pattern. Bib also reaches into Edges, and so
 * depends on the order in which layers are raised.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>Collars, patterns and what is worn over a shirt.</summary>
static class Wardrobe
{
    public static Trait Stripes(Pigment colour, float from, float step, float width) => figure => figure.Pattern += () =>
    {
        // The step must be above zero, or y never gets to 215. That limit lies just past the
        // default hem of 210.
        for (float y = from; y < 215; y += step)
            figure.Paint.Line(figure.Paint.Moved(figure.Paint.Trace("-120,-5 0,2 120,-5"), 0, y), colour, width, 0.92f);
    };

    public static Trait ChestBand(Pigment colour) => figure => figure.Clothes += () =>
        figure.Paint.Flat(figure.Paint.Ribbon("-70,88 0,94 70,88", 17), colour);

    public static Trait Flowered(Pigment colour) => Strewn((paint, x, y) =>
    {
        for (int i = 0; i < 5; i++)
            paint.Fill(paint.Moved(paint.Disc(0, -3, 2.1f), x, y, 72 * i + x), colour);
        paint.Fill(paint.Disc(x, y, 1.4f), Pigment.Gold);
    });

    public static Trait Starry(Pigment colour) => Strewn((paint, x, y) => paint.Fill(paint.Svg(Sketch.Twinkle(x, y, 4.6f)), colour));

    public static Trait Buttons(Pigment colour, float from) => figure => figure.Clothes += () =>
    {
        // The seam starts 14 above the first button and runs on to 215, while the buttons stop
        // before 200: from 50 they sit at 50, 77, 104, 131, 158 and 185.
        figure.Paint.Line(figure.Paint.Segment(-5, from - 14, -5, 215), figure.Person.Cloth.Line, 1.2f);
        for (float y = from; y < 200; y += 27)
            figure.Paint.Solid(figure.Paint.Disc(1, y, 2.8f), colour, 0.8f);
    };

    public static Trait Pocket(float x, float y) => figure => figure.Clothes += () => figure.Paint.Line(
        figure.Paint.Moved(figure.Paint.Svg("M-11 0 H11 V14 Q11 22 0 22 Q-11 22 -11 14 Z M-11 5 H11"), x, y), figure.Person.Cloth.Line,
        1.2f);

    public static Trait CrewNeck(Pigment colour) =>
        Round((paint, _) => paint.Lay(paint.Ribbon("-15,9 -10,20 0,24 10,20 15,9", 6), colour, 1.5f));

    public static Trait VNeck(Pigment trim) => Round((paint, person) =>
    {
        // The skin goes first, so that the trim laid after it covers the cut edges of the
        // neckline.
        paint.Fill(paint.Polygon("-13,10 13,10 12,20 -1,42 -13,20"), person.Skin);
        paint.Lay(paint.Ribbon("-16,9 -11,27 -1,43! 10,27 16,9", 5.4f), trim, 1.5f);
    });

    public static readonly Trait RollNeck = Round((paint, person) =>
    {
        paint.Lay(paint.Mirrored("0,4 17,0! 20,10 20,21! 0,27"), person.Cloth);
        paint.Line("-13,7 -14,20|-6,8 -7,23|1,8 1,24|8,8 8,23|14,6 15,20", person.Cloth.Line, 1, 0.5f);
    });

    public static Trait ShirtCollar(Pigment colour) => Flaps("0,26! 16,4! 25,14 27,24 16,39!", colour);

    public static Trait RoundCollar(Pigment colour) => Flaps("0,21! 13,6! 25,15 25,30 12,35", colour);

    /// <summary>
    /// Adding two traits joins the delegates, and they run from left to right. The flaps thus enter
    /// Collar before the zip, which is painted over them. The null makes Flaps use the person's own
    /// cloth.
    /// </summary>
    public static Trait ZipCollar(Pigment pull) => Flaps("0,24! 12,14 16,2! 25,6 28,19 16,31 0,35!", null) + Round((paint, person) =>
    {
        paint.Line("0,34 -1,120 0,215", person.Cloth.Line, 1.5f);
        paint.Solid(paint.Box(-2.6f, 35, 5.2f, 12, 2.4f), pull, 1);
    });

    public static Trait BowTie(Pigment colour) => Round((paint, _) =>
    {
        foreach (var wing in paint.Pair(paint.Curve("0,30! 17,21 20,31 17,41")))
            paint.Lay(wing, colour, 2);
        // The knot follows the wings to hide the point 0,30 where they meet.
        paint.Solid(paint.Box(-4.5f, 25, 9, 11, 3), colour, 1.5f);
        foreach (var dot in paint.Pair(paint.Group(paint.Disc(14, 27, 1.3f), paint.Disc(10, 32, 1.3f), paint.Disc(15, 35, 1.3f))))
            paint.Fill(dot, Pigment.Cream);
    });

    public static Trait Neckerchief(Pigment colour) => Round((paint, _) =>
    {
        paint.Lay(paint.Curve("-4,28! -20,38 -20,54! -8,44"), colour, 2);
        paint.Lay(paint.Curve("-4,28! 10,38 9,56! -3,44"), colour, 2);
        paint.Lay(paint.Mirrored("0,17 17,4! 22,13 14,26 0,31"), colour, 2);
        paint.Solid(paint.Disc(-4, 29, 5.4f), colour, 1.5f);
    });

    /// <summary>The person's cloth is a jacket, open down to <paramref name="depth"/> over a shirt.</summary>
    public static Trait OpenOver(Pigment shirt, float depth) => figure => figure.Clothes += () =>
    {
        var opening = figure.Paint.Mirrored(FormattableString.Invariant($"0,0 21,4! 18,{depth * 0.5f} 0,{depth}!"));
        figure.Paint.Fill(opening, shirt);
        // Trunk without the opening is the jacket alone. Its shadow is cast on the shirt, and the
        // clip keeps that shadow off the jacket itself. The cord comes afterwards and covers the
        // clipped edge.
        using (figure.Paint.Inside(opening))
            figure.Paint.Cast(figure.Paint.Without(figure.Trunk, opening), 6, 2);
        figure.Paint.Cord(opening, figure.Person.Cloth.Shade, 5.4f);
    };

    public static readonly Trait Lapels = Round((paint, person) => Array.ForEach(
        paint.Pair(paint.Polygon("16,6 30,16 37,38 28,42 35,52 16,98 19,40")), lapel =>
            paint.Lay(lapel, person.Cloth.Towards("#FFFFFF", 0.08f), 2)));

    /// <summary>An apron, or the bib of dungarees.</summary>
    public static Trait Bib(Pigment colour, float top, float half) => figure => figure.Clothes += () =>
    {
        var paint = figure.Paint;
        foreach (var strap in paint.Pair(paint.Ribbon(FormattableString.Invariant($"23,8 {half - 6},{top + 4}"), 7.5f)))
            paint.Lay(strap, colour, 1.5f);
        // Only the right half is written, and Mirrored adds the left. With top 66 and half 27 the
        // bib's corner is at 27,66, widens to 32,110 and reaches the sides at 80,140. The straps
        // end at 21,70, so the bib covers their ends and the buttons sit over them.
        string right = FormattableString.Invariant($"0,{top} {half},{top}! {half + 5},{top + 44} 80,{top + 74}! 80,220! 0,220");
        paint.Lay(paint.Mirrored(right), colour);
        foreach (var button in paint.Pair(paint.Disc(half - 6, top + 7, 3.2f)))
            paint.Solid(button, Pigment.Gold, 1);
        paint.Line(paint.Moved(paint.Svg("M-17 0 H17 V17 Q17 26 8 26 H-8 Q-17 26 -17 17 Z M-17 5 H17"), 0, top + 22), colour.Line, 1.2f,
            0.8f);
        // Below top + 58 the trunk's outline takes the bib's colour, since cloth covers the body
        // there. The handler is added while Clothes is being painted, so Edges has to be raised
        // after Clothes for it to show.
        figure.Edges += () =>
        {
            using (paint.Inside(paint.Box(-100, top + 58, 200, 200)))
                paint.Outline(figure.Trunk, colour);
        };
    };

    public static Trait Straps(Pigment colour, float width) => Round((paint, _) => Array.ForEach(
        paint.Pair(paint.Ribbon("24,16 21,60 22,120 27,215", width)), strap => paint.Lay(strap, colour, 2)));

    public static Trait Sash(Pigment colour) => figure => figure.Clothes += () =>
    {
        figure.Paint.Lay(figure.Paint.Ribbon("-31,14 -14,76 18,130 60,180", 12), colour);
        figure.Paint.Line(figure.Paint.Moved(figure.Paint.Box(-8, -5, 16, 10, 2), -17, 68, -20), Pigment.Gold, 2.2f);
    };

    public static Trait Hood(Pigment strings) => figure =>
    {
        // Read when the trait is applied and not when the collar is painted, so the figure must
        // have its Paint by then.
        var paint = figure.Paint;
        figure.Collar += () =>
        {
            foreach (var half in paint.Pair(paint.Curve("-3,30! 13,16 20,-4! 38,-2 45,14 32,31 10,37")))
                paint.Lay(half, figure.Person.Cloth);
            paint.Cord(paint.Trace("-11,34 -13,52 -11,70|11,36 14,50 13,64"), strings, 2.4f);
        };
    };

    public static Trait HugeScarf(Pigment colour, Pigment stripe) => figure => figure.Front += () =>
    {
        var paint = figure.Paint;
        // The hanging end goes first, then the lower turn, then the upper one, each covering the
        // top of what came before. The stripes overshoot their outlines and are clipped in Wound.
        Wound("20,20! 46,22! 52,80 50,128! 24,130! 25,80", "10,62 60,58|10,84 60,80|10,106 60,102");
        paint.Cord(paint.Trace("27,131 27,139|34,131 34,140|41,130 41,139|48,130 49,138"), colour, 2.6f);
        Wound("-46,14 0,18 48,12 48,34 4,50 -42,38", "-30,10 -24,50|-4,10 2,54|24,10 28,50");
        Wound("-50,-8 -26,-2 0,2 28,-2 52,-10 54,12 26,26 -6,28 -38,22 -54,8", "-36,-10 -42,30|-10,-4 -16,34|18,-4 12,34|42,-10 38,30");

        void Wound(string outline, string stripes)
        {
            var turn = paint.Curve(outline);
            paint.Lay(turn, colour, 4);
            using (paint.Inside(turn))
                paint.Line(stripes, stripe, 8, 0.85f);
        }
    };

    public static readonly Trait TapeMeasure = Round((paint, _) =>
    {
        using var ticks = SKPathEffect.CreateDash([1, 5], 0);
        using var marks = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 4, PathEffect = ticks };
        marks.Color = Pigment.Dark.With(0.7f);
        foreach (string end in (string[])["-17,8 -24,40 -22,90 -26,142", "17,8 23,40 19,90 14,150"])
        {
            paint.Lay(paint.Ribbon(end, 9), "#F5D261", 1.5f);
            paint.Canvas.DrawPath(paint.Moved(paint.Trace(end), -2, 0), marks);
        }
    });

    public static Trait Towel(Pigment stripe) => Round((paint, _) =>
    {
        var towel = paint.Curve("24,13! 40,19 55,32! 53,70 54,104! 25,108! 25,60");
        paint.Lay(towel, "#FFFAEE");
        using (paint.Inside(towel))
            paint.Line("60,88 20,92|60,96 20,100", stripe, 3.4f);
        paint.Line("38,30 38,74", "#CDBB9C", 1.1f);
    });

    public static Trait Headphones(Pigment colour) => Round((paint, _) =>
    {
        paint.Cord(paint.Trace("-24,20 -26,4 -16,-6|24,20 26,4 16,-6"), "#C9C2B8", 4.6f);
        foreach (int side in (int[])[-1, 1])
        {
            // The side's sign mirrors both place and slant. Pad, shell and cap each lie a little
            // further out than the one before.
            paint.Lay(paint.Oval(side * 17, 27, 12, 16, side * 28), "#4A3A3C");
            paint.Solid(paint.Oval(side * 21, 28, 10, 14, side * 28), colour, 2.5f, rim: true);
            paint.Fill(paint.Oval(side * 22, 28, 3.6f, 5.6f, side * 28), Pigment.Cream);
        }
    });

    public static readonly Trait FobWatch = Round((paint, _) =>
    {
        paint.Flat(paint.Box(-29, 58, 6, 14, 2), "#F08A7C");
        paint.Solid(paint.Disc(-26, 76, 6.4f), "#FFFAEE", 1);
        paint.Line("-26,72 -26,76! -23,77", Pigment.Dark, 1);
    });

    /// <summary>
    /// The person is known only when the collar is painted, so a missing colour is replaced by the
    /// cloth there and not when the trait is made.
    /// </summary>
    static Trait Flaps(string right, Pigment? colour) => Round((paint, person) => Array.ForEach(
        paint.Pair(paint.Curve(right)), flap => paint.Lay(flap, colour ?? person.Cloth, 2.2f)));

    static Trait Round(Action<Gouache, Person> draw) => figure => figure.Collar += () => draw(figure.Paint, figure.Person);

    static Trait Strewn(Action<Gouache, float, float> motif) => figure => figure.Pattern += () =>
    {
        // The clip is taken in the figure's own units and widened by 5, so that a motif centred
        // just outside still shows its edge. The others are skipped to save work.
        var seen = SKRect.Inflate(figure.Paint.Canvas.LocalClipBounds, 5, 5);
        for (int i = 0; i < 42; i++)
        {
            // Seven rows of six, every other row shifted by 17. The remainders scatter each motif
            // by up to 8 across and 10 down, without chance, so the pattern is the same at every
            // painting. For i = 8: x = -92 + 68 + 17 + 2 = -5 and y = 44 + 25 + 7 = 76.
            float x = -92 + i % 6 * 34 + i / 6 % 2 * 17 + i * 7 % 9, y = 44 + i / 6 * 25 + i * 5 % 11;
            if (seen.Contains(x, y))
                motif(figure.Paint, x, y);
        }
    };
}
