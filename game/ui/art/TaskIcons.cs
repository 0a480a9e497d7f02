/*
 * Turns a task's key into a coloured sign. Of picks a static piece and cuts it at 40 by 40; the
 * piece's painter runs inside Slanted, which puts the origin in the middle of the box and tilts
 * the canvas. The painters write their shapes as SVG paths round that origin, y running down, and
 * draw them through Body and Strokes. Later shapes cover earlier ones, so the order within a
 * painter matters.
 */
using SkiaSharp;

namespace Velmora.UI;

/// <summary>The signs for the kinds of work, in full colour, in a box of 40 units.</summary>
public static class TaskIcons
{
    public const float Size = 40;

    /// <summary>
    /// The numbers are degrees, and a positive one turns clockwise: the brush is drawn with its
    /// bristles down, and 45 brings them to the lower left.
    /// </summary>
    static readonly Piece Brush = Slanted(PaintBrush, 45), Sponge = Slanted(PaintSponge, -14), Tape = Slanted(PaintTape, 0);
    static readonly Piece Spanner = Slanted(PaintSpanner, 45), Can = Slanted(PaintCan, 14);

    /// <summary>For a tool's or a puzzle's key; what has no sign of its own gets the spanner.</summary>
    public static Sprite Of(string key) => (key switch
    {
        "brush" => Brush,
        "sponge" => Sponge,
        "tape" => Tape,
        "spray" or "refinish" => Can,
        _ => Spanner,
    }).Cut(Size, Size);

    /// <summary>The painter paints upright, round the origin.</summary>
    static Piece Slanted(Action<Easel> paint, float degrees) => new(margin: 0, kept: 0, (easel, box) =>
    {
        // The move must come before the turn; the other way round, the sign would swing about the
        // box's corner and not about its own middle.
        easel.Canvas.Translate(box.MidX, box.MidY);
        easel.Canvas.RotateDegrees(degrees);
        paint(easel);
    });

    /// <summary>A shape with a darker outline of its own colour.</summary>
    static void Body(Easel easel, string svg, string outline, params string[] tones)
    {
        using SKPath shape = SKPath.ParseSvgPathData(svg);
        // The outline goes first, so the filling covers its inner half and about 0.65 of the 1.3
        // shows outside the shape.
        easel.Line(shape, outline, 1, width: 1.3f);
        easel.Gradient(shape, tones, slant: 0.8f);
    }

    static void Strokes(Easel easel, string svg, string hex, float alpha, float width)
    {
        using SKPath lines = SKPath.ParseSvgPathData(svg);
        easel.Line(lines, hex, alpha, width);
    }

    /// <summary>
    /// Two half circles, since an SVG arc that ends where it starts draws nothing. Disc(2.5, -14.5,
    /// 2) starts at x 0.5, goes 4 to the right and 4 back.
    /// </summary>
    static string Disc(float x, float y, float r) => $"M{x - r} {y} a{r} {r} 0 1 0 {2 * r} 0 a{r} {r} 0 1 0 {-2 * r} 0 Z";

    static void PaintBrush(Easel easel)
    {
        Body(easel, "M-6.4 3 L-8.6 17 Q0 19.6 8.6 17 L6.4 3 Z", "#C0954E", "#F6DFA6", "#E3BC72");
        Strokes(easel, "M-3.8 6 L-5 17 M-1.2 6 L-1.6 17.6 M1.3 6 L1.7 17.6 M3.8 6 L5 17", "#B98C48", 0.6f, 0.7f);
        Body(easel, "M-2.6 -3 Q-2 -8 -3.6 -15 A3.8 4.4 0 1 1 3.6 -15 Q2 -8 2.6 -3 Z", "#23776D", "#4FBBAB", "#2E958A");
        Strokes(easel, "M-1.5 -18 Q-1.7 -14 -0.9 -10", "#FFFFFF", 0.4f, 1.1f);
        // The metal band comes last, as it hides both joins: it spans y -3.6 to 4, while the
        // handle ends at -3 and the bristles begin at 3.
        Body(easel, "M-5 -3.6 H5 Q6 -3.6 6.1 -2.4 L6.6 4 H-6.6 L-6.1 -2.4 Q-6 -3.6 -5 -3.6 Z", "#8F959B", "#F2F3F4", "#BFC4C9");
        Strokes(easel, "M-5.8 1.6 H5.8", "#8F959B", 0.7f, 0.7f);
    }

    static void PaintSponge(Easel easel)
    {
        Body(easel, "M-15 -4 H15 V7 Q15 11 11 11 H-11 Q-15 11 -15 7 Z", "#C9961F", "#FFDF66", "#F3BE34");
        // The green layer reaches down to -3 and the yellow one up to -4, so they overlap and no
        // gap opens between them.
        Body(easel, "M-15 -3 V-7 Q-15 -10 -12 -10 H12 Q15 -10 15 -7 V-3 Z", "#2F7345", "#5DB57A", "#3F9160");
        // A stroke of length 0.1 is nearly a point, so its width makes it a dot, here 3.2 across.
        Strokes(easel, "M-9 2 h0.1 M1 6 h0.1 M9 1.5 h0.1", "#CF9A22", 0.9f, 3.2f);
        Strokes(easel, "M-6 7 h0.1 M-1.5 1 h0.1 M10 7 h0.1 M5 3 h0.1", "#CF9A22", 0.8f, 1.8f);
        Body(easel, Disc(9, -13.5f, 3.4f), "#8FC3DE", "#FFFFFF", "#D9EEF9");
        Body(easel, Disc(2.5f, -14.5f, 2), "#8FC3DE", "#FFFFFF", "#D9EEF9");
    }

    static void PaintTape(Easel easel)
    {
        // The loose end comes before the roll, which covers its start. Its lower edge is at 14.4,
        // the roll's radius, so the strip leaves the roll level with its bottom; the right edge
        // zigzags between 17.5 and 15.8.
        Body(easel, "M-3 7 H17.5 L15.8 9 L17.5 10.8 L15.8 12.6 L17.5 14.4 H-3 Z", "#1E4F80", "#3E8FD0", "#2F74B0");
        Body(easel, Disc(-3, 0, 14.4f), "#1E4F80", "#62ABE6", "#2F74B0");
        Strokes(easel, Disc(-3, 0, 11), "#1E4F80", 0.25f, 0.7f);
        Strokes(easel, "M-14.6 -4 A12.4 12.4 0 0 1 -6 -12", "#FFFFFF", 0.5f, 1.4f);
        Body(easel, Disc(-3, 0, 7.6f), "#9A6F3F", "#E2BC86", "#C79A63");
        // The hole is a pale disc painted on top, not an opening, so nothing behind the sign shows
        // through.
        Body(easel, Disc(-3, 0, 5.2f), "#9A6F3F", "#E9DBBE", "#FBF3E1");
    }

    static void PaintSpanner(Easel easel)
    {
        Body(easel, "M-3.2 -3 A8.8 8.8 0 0 1 -3.6 -19.4 V-11.5 L0 -9.4 L3.6 -11.5 V-19.4 A8.8 8.8 0 0 1 3.2 -3 V6 H-3.2 Z",
            "#66707A", "#E4E8EB", "#A3ADB6");
        // The grip starts at y 2 and the steel runs on to 6, so the grip must be drawn second to
        // cover the steel's end.
        Body(easel, "M-4 2 H4 V16.5 A4 4 0 0 1 -4 16.5 Z", "#9C3324", "#EE7B66", "#D9523F");
        Strokes(easel, "M-1.8 4.5 V15", "#FFFFFF", 0.35f, 1.2f);
    }

    static void PaintCan(Easel easel)
    {
        // The nozzle goes down to -11 and the shoulder starts at -12.5, so drawing the shoulder
        // next hides the nozzle's foot.
        Body(easel, "M-2.4 -17 H2.4 V-11 H-2.4 Z", "#8F959B", "#FFFFFF", "#DDE0E3");
        Body(easel, "M-7 -6 Q-7 -12.5 0 -12.5 Q7 -12.5 7 -6 Z", "#7B838B", "#E4E8EB", "#A3ADB6");
        Body(easel, "M-7.5 -6 H7.5 V14 Q7.5 16.5 5 16.5 H-5 Q-7.5 16.5 -7.5 14 Z", "#A5481A", "#F59A4C", "#DD6F22");
        Strokes(easel, "M-5.4 5 H5.4", "#FBF3E1", 1, 4);
        // Four dots of spray to the left of the nozzle, the farthest at x -15.
        Strokes(easel, "M-7 -15 h0.1 M-11 -17 h0.1 M-11 -12.6 h0.1 M-15 -14.6 h0.1", "#DD6F22", 0.8f, 2);
    }
}
