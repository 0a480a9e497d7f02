/*
 * Draws ten children's faces as if in wax crayon. Shape colours an area with a clipped zigzag and
 * outlines it, and both that outline and the overridden Line go through Crayon, which gives them
 * their shaky edge. Head sets the skin, ears and cheeks that the hair and features are fitted to:
 * hair meant to hang behind is drawn before it, and fringes, eyes and mouths after it. Flat keeps
 * its clean edge, so eyes and teeth stay crisp.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>Children's moods as a child would draw them: wax crayon, coloured in by scribbling and a little over the line.</summary>
sealed class KidStickers : StickerPack
{
    const string Fair = "#FFD2AE", Tan = "#EDB07E", Brown = "#BE8256", Red = "#EA4F42", Blue = "#3F8FE0", Yellow = "#FFC629";
    const string Green = "#55B54E", Dark = "#4B3A45", Ginger = "#EE7F2D", Chestnut = "#8A5230", Pink = "#F77FB0";

    public override string Key => "kidmoods";
    protected override string Ink => "#46303A";

    protected override Design[] Designs =>
    [
        new("glee", "Glee", Glee), new("cross", "Cross", Cross), new("tears", "Tears", Tears), new("shy", "Shy", Shy),
        new("sleepy", "Sleepy", Sleepy), new("cheeky", "Cheeky", Cheeky), new("amazed", "Amazed", Amazed), new("proud", "Proud", Proud),
        new("yummy", "Yummy", Yummy), new("party", "Party", Party),
    ];

    protected override void Shape(SKPath shape, string hex)
    {
        // The paler ground shows between the strokes, which are 1.9 wide and 3.6 apart.
        Easel.Fill(shape, Toned(hex, 0.3f));
        var box = shape.Bounds;
        using var scribble = new SKPathBuilder();
        scribble.MoveTo(box.Left, box.Top);
        // Each stroke lands 0.7 of the height further left than it starts, so the loop must run
        // past the right side to fill the lower right corner. With a height of 20 the shift is 14,
        // and running on by the full 20 leaves some to spare.
        for (float x = box.Left; x < box.Right + box.Height; x += 3.6f)
        {
            scribble.LineTo(x, box.Top);
            // The sine roughens the lower turns by up to 1 unit. It depends on x alone, so a shape
            // gets the same scribble each time it is painted.
            scribble.LineTo(x - 0.7f * box.Height + MathF.Sin(3 * x), box.Bottom);
        }
        using var strokes = scribble.Detach();
        using (Easel.Inside(shape))
            Easel.Line(strokes, hex, 0.9f, 1.9f);
        Crayon(shape, Toned(hex, -0.34f), 2.4f);
    }

    /// <summary>
    /// Replaces the plain stroke of the base class, so the lines of this pack come out in crayon
    /// without the drawing methods asking for it.
    /// </summary>
    protected override void Line(string svg, float width = 2.6f, string? hex = null)
    {
        using var line = SKPath.ParseSvgPathData(svg);
        Crayon(line, hex ?? Ink, width);
    }

    void Crayon(SKPath line, string hex, float width)
    {
        // The second pass is 0.7 thinner and breaks the path into longer pieces, so the two wander
        // apart at the edges and build up colour where they overlap. A width must stay above 0.7;
        // the thinnest here, 1.6, leaves 0.9.
        for (uint pass = 0; pass < 2; pass++)
        {
            // The pass serves as the seed, so the jitter repeats from one painting to the next,
            // and Both gets a true mirror image.
            using var shaky = SKPathEffect.CreateDiscrete(2.2f + pass, 0.55f, pass);
            using var wax = new SKPaint { IsAntialias = true, IsStroke = true, Color = Easel.Tone(hex, 0.85f), PathEffect = shaky };
            (wax.StrokeWidth, wax.StrokeCap, wax.StrokeJoin) = (width - 0.7f * pass, SKStrokeCap.Round, SKStrokeJoin.Round);
            Easel.Canvas.DrawPath(line, wax);
        }
    }

    void Head(string skin)
    {
        // The ears go first, since the face covers their inner halves.
        Both(() => Shape(Disc(28, 9, 5.4f), skin));
        Shape("M-28 6 C-29 -30 29 -31 28 6 C28 42 -29 41 -28 6 Z", skin);
        Cheeks(18, 16, 5.4f);
    }

    /// <summary>
    /// Slightly wider than the head, 29 against 28, so that no skin shows beside the hair. It
    /// belongs after Head.
    /// </summary>
    void Fringe(string hair) => Shape("M-29 3 C-34 -36 34 -36 29 3 Q22 -4 19 -11 Q10 -4 2 -12 Q-8 -4 -17 -11 Q-22 -3 -29 3 Z", hair);

    void Spikes(string hair) =>
        Shape("M-28 0 L-33 -18 L-23 -18 L-23 -33 L-11 -26 L-3 -39 L5 -27 L18 -35 L20 -22 L33 -21 L28 0 L20 -11 L2 -8 L-19 -12 Z", hair);

    /// <summary>
    /// The tongue's centre goes at or below the lower lip so that just its top shows: with Glee the
    /// mouth ends at 28 and the tongue is centred there, which leaves 23 to 28 visible. The outline
    /// comes last and covers the clipped edge.
    /// </summary>
    void Mouth(string svg, float tongueY)
    {
        Flat(svg, "#8E2F3C");
        Within(svg, () => Flat(Oval(0, tongueY, 8, 5), "#F7808C"));
        Line(svg, 2.2f);
    }

    void Glee()
    {
        // The bunches come before the head to hang behind it, while their ties follow the fringe
        // and stay in front.
        Both(() => Shape("M22 -16 Q30 -36 41 -26 Q44 -12 38 -2 Q34 -14 27 -10 Z", Ginger));
        Head(Fair);
        Fringe(Ginger);
        Both(() => Shape(Disc(25, -17, 3.6f), Green));
        Both(() => Line("M6 5 Q11 -3 17 5"));
        Mouth("M-12 12 H12 Q11 28 0 28 Q-11 28 -12 12 Z", 28);
        Flat("M-8 13 H-1 V17 H-8 Z M3 13 H9 V17 H3 Z", White);
    }

    void Cross()
    {
        Head("#FFA98E");
        Spikes(Dark);
        Eyes(11, 8, 2.8f);
        // With y down, the inner ends at 4 are lower than the outer ones at -2, which makes the
        // brows frown.
        Both(() => Line("M5 4 L18 -2", 3.2f));
        Line("M-8 24 Q0 15 8 24", 3);
        Both(() => Line("M33 24 L40 28 M30 31 L35 37 M36 -3 L42 -7", 2.8f, Red));
    }

    void Tears()
    {
        Shape("M-33 26 C-44 -42 44 -42 33 26 Z", Chestnut);
        Head(Tan);
        Fringe(Chestnut);
        Both(() => Line("M6 3 Q12 8 18 4"));
        Mouth("M-10 27 Q-10 13 0 13 Q10 13 10 27 Q0 24 -10 27 Z", 28);
        Both(() =>
        {
            // Turned inside Both, so the tears on the two sides lean in opposite directions.
            At(23, 15, 1, -35, () => Shape(Drop(0, 0, 4), "#62BDF2"));
            At(36, 32, 1, -30, () => Shape(Drop(0, 0, 5), "#62BDF2"));
        });
    }

    void Shy() => At(0, 2, 0.97f, -9, () =>
    {
        Both(() => Shape(Disc(23, -23, 12), Dark));
        Head(Brown);
        Shape("M-28 2 C-32 -33 32 -33 28 2 Q10 -4 0 -16 Q-10 -4 -28 2 Z", Dark);
        Eyes(10, 8, 3);
        Both(() => Line("M14 18 L16 14 M18 19 L20 15 M22 18 L24 14", 1.6f, Red));
        Line("M-4 21 Q0 24 4 21");
        Shape(Heart(0, -33, 7), Pink);
        // The hands come last to lie over the chin, and take the colour given to Head.
        Both(() => Shape(Oval(15, 33, 8, 6), Brown));
    });

    void Sleepy()
    {
        Head(Fair);
        Shape("M-28 -6 C-28 -40 20 -46 36 -14 L31 -12 Q26 -20 22 -20 L28 -6 Z", Blue);
        // The band follows the cap and covers its lower edge; the bobble then covers the tip.
        Shape("M-30 -1 Q-32 -9 -26 -11 Q0 -18 26 -11 Q32 -9 30 -1 Q0 -9 -30 -1 Z", Yellow);
        Shape(Disc(36, -10, 5.6f), Yellow);
        Both(() => Line("M6 7 Q12 13 18 7"));
        Mouth(Oval(0, 22, 5, 6), 29);
        Line("M-40 -35 H-31 L-40 -25 H-31", 2.6f, "#7B5BD0");
    }

    void Cheeky() => At(-1, 1, 1, 7, () =>
    {
        Head(Tan);
        // The peak goes under the cap, which hides the end where they join.
        Shape("M18 -15 Q36 -22 41 -10 Q32 -5 20 -6 Z", Yellow);
        Shape("M-29 -4 C-30 -40 30 -40 28 -6 Q0 -13 -29 -4 Z", Red);
        Shape(Disc(0, -32, 3.4f), Yellow);
        Eye(-11, 5, 3.2f);
        Line("M17 1 L8 6 L17 8");
        Shape("M-4 20 V27 A6.4 6.4 0 0 0 9 26 L8 18 Z", Pink);
        Line("M-12 16 Q0 25 13 15");
    });

    void Amazed()
    {
        At(0, -10, 1, 0, () => Shape(Scallops(11, 32, 25), Chestnut));
        Head(Brown);
        At(0, -20, 1, 0, () => Shape(Scallops(8, 20, 7), Chestnut));
        Both(() =>
        {
            // White is laid flat and ringed by a separate line, because Shape would scribble over
            // the glass. The pupils have to wait until after this, or the white would cover them.
            Flat(Disc(12, 5, 8.6f), White);
            Line(Disc(12, 5, 8.6f), 2.6f, Red);
        });
        Line("M-4 4 H4", 2.6f, Red);
        Eyes(12, 5, 3.2f);
        Mouth(Oval(0, 24, 4.6f, 5.6f), 32);
        Shape(Twinkle(35, 30, 7), Yellow);
    }

    void Proud() => At(0, 4, 0.96f, -4, () =>
    {
        Shape("M-34 32 C-42 -38 42 -38 34 32 Z", Yellow);
        Head(Fair);
        Fringe(Yellow);
        // The points reach -44, but the At around the drawing brings them to about -38, within the
        // 43 units a sticker may use.
        Shape("M-17 -21 L-21 -41 L-9 -32 L0 -44 L9 -32 L21 -41 L17 -21 Z", "#A874E0");
        Both(() => Line("M6 5 Q12 10 18 5 M18 5 L21 3"));
        Line("M-9 18 Q2 27 11 16 M9 14 L13 17");
    });

    void Yummy()
    {
        At(-7, 1, 0.95f, 0, () =>
        {
            Head(Tan);
            Shape("M-29 2 C-34 -36 34 -36 29 2 L25 -8 H-25 Z", Dark);
            Line("M0 -26 Q-2 -36 -9 -37 M1 -26 Q4 -36 10 -35", 2.6f, Dark);
            Both(() => Line("M6 6 Q11 -1 17 6"));
            Shape("M3 21 Q4 11 10 12 Q15 15 10 20 Z", Pink);
            Line("M-11 17 Q0 27 12 18");
        });
        At(29, 17, 1, 12, () =>
        {
            // The cone, the scoop and then the cherry, each covering the top of the one before.
            Shape("M-9 0 L0 23 L9 0 Z", "#E9A54E");
            Shape(Disc(0, -6, 10.5f), Pink);
            Shape(Disc(1, -19, 3.4f), Red);
        });
    }

    void Party()
    {
        At(0, 8, 0.9f, 0, () =>
        {
            Head(Brown);
            Fringe(Dark);
            Eyes(11, 5, 3.2f);
            Mouth("M-13 14 Q0 17 13 14 Q10 28 0 28 Q-10 28 -13 14 Z", 29);
        });
        // The hat has its own At beside the one for the head, so its tilt of 16 and its full size
        // don't depend on the head's scale of 0.9.
        At(7, -13, 1, 16, () =>
        {
            Shape("M-14 0 L0 -26 L14 0 Q0 5 -14 0 Z", Green);
            Line("M-8 -5 L7 -10 M-4 -14 L3 -17", 2.6f, Yellow);
            Shape(Disc(0, -26, 3.6f), Red);
        });
        Line("M-34 -8 Q-42 -16 -33 -19 T-30 -31", 2.8f, Pink);
        Line("M32 -4 Q41 -8 35 -14 T39 -24", 2.8f, Blue);
        Shape(Twinkle(-17, -28, 7), Yellow);
    }
}
