/*
 * Paints the things people hold or wear, each from back to front in the figure's units. Those for
 * the hand are plain methods that the cast hands to Holding, with (0, 0) at the fist; things with
 * a left and a right open their place through Readable, which undoes a mirrored hand. The two
 * traits instead add strokes to a layer of the Figure, and these run only when the figure is
 * drawn.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>What people bring along. A thing for the hand is drawn round the middle of the fist.</summary>
static class Belongings
{
    public static void Cup(Gouache paint)
    {
        paint.Lay(paint.Polygon("-16,-30 16,-30 12,14 -12,14"), "#FFFAEE");
        // The band stays about 0.3 inside the tapering cup, whose half width is 14.9 at y = -18
        // and 13.3 at y = 0.
        paint.Flat(paint.Polygon("-14.6,-18 14.6,-18 13,0 -13,0"), "#C2513C");
        paint.Solid(paint.Box(-18, -37, 36, 8, 3), "#5B3A2C", 1.5f);
        paint.Line("-5,-43 -8,-50 -3,-57 -6,-64|6,-43 3,-49 8,-55 6,-60", "#FFFAEE", 2.6f, 0.85f);
    }

    public static void RolledPaper(Gouache paint)
    {
        using var place = paint.At(0, 0, degrees: 14);
        paint.Lay(paint.Polygon("-13,-58 13,-58 9,30 -9,30"), "#F1EADA");
        paint.Flat(paint.Oval(0, -58, 13, 4.6f), "#D8CDB6");
        paint.Line("-6,-58 0,-60 6,-58 0,-56.6|-8,-35 7,-35|-8,-30 7,-30|-7,-25 3,-25", "#7C7068", 1.3f);
        paint.Line("-7,-44 7,-44", "#51474A", 5);
    }

    public static void StarBook(Gouache paint)
    {
        using var place = Readable(paint, -14, -10, -8);
        // The same size as the cover but 4 further right and 3 higher, so the pages peep out at
        // the right and the top.
        paint.Lay(paint.Box(-25, -36, 56, 70, 3), Pigment.Cream, 2);
        paint.Solid(paint.Box(-29, -33, 56, 70, 3), "#B8523F", 3, rim: true);
        paint.Line("-22,-32 -22,36", "#7C2C22", 1.2f);
        paint.Fill(paint.Disc(2, -11, 9), Pigment.Gold);
        paint.Line(paint.Oval(2, -11, 17, 4, -20), Pigment.Cream, 1.6f);
    }

    public static void MarkBook(Gouache paint)
    {
        using var place = Readable(paint, -13, -2, -7);
        paint.Lay(paint.Box(-25, -32, 50, 66, 4), "#4E6B52", 2);
        paint.Flat(paint.Box(-20, -26, 40, 55, 1), "#FFFAEE");
        paint.Solid(paint.Box(-9, -36, 18, 11, 3), "#C9C2B8", 1.5f);
        paint.Line("-2,-15 14,-15|-2,-2 14,-2|-2,11 14,11", "#9A8E84", 1.4f);
        paint.Line("-15,-16 -12,-12! -7,-20|-15,-3 -12,1! -7,-7|-15,8 -8,15|-8,8 -15,15", "#D9523F", 1.9f);
    }

    public static void Gamepad(Gouache paint)
    {
        // The outline is symmetrical, but the cross and the buttons are not and would swap sides
        // in a mirrored hand.
        using var place = Readable(paint, -16, -10);
        paint.Lay(paint.Mirrored("0,-15 22,-16 32,-6 34,14 24,18 14,8 0,7"), "#F4EEE4");
        paint.Line("-22,-5 -10,-5|-16,-11 -16,1", "#5A4A62", 3.6f);
        paint.Fill(paint.Disc(11, -4, 3), "#55B3A6");
        paint.Fill(paint.Disc(18, -9, 3), "#E0567F");
    }

    public static void Record(Gouache paint)
    {
        using var place = paint.At(-18, -12);
        paint.Lay(paint.Disc(0, 0, 32), "#352C33", 2);
        paint.Line(paint.Svg("M-25 -6 A26 26 0 0 1 -6 -25 M-19 -5 A20 20 0 0 1 -5 -19 M25 6 A26 26 0 0 1 6 25"), "#9A909A", 1.4f);
        paint.Fill(paint.Disc(0, 0, 11), "#E8833F");
        paint.Fill(paint.Disc(0, 0, 1.8f), Pigment.Cream);
    }

    public static void Torch(Gouache paint)
    {
        using var place = paint.At(0, 0, degrees: -10);
        paint.Lay(paint.Box(-7, -26, 14, 50, 4), "#A9B0B2", 2.5f);
        paint.Solid(paint.Polygon("-13,-42 13,-42 13,-34 7,-24 -7,-24 -13,-34"), "#C9573F", 2.5f, rim: true);
        paint.Flat(paint.Oval(0, -42, 13, 4), "#FFE9A6");
    }

    public static void Lollipop(Gouache paint)
    {
        // The stick ends at y = -34, inside the disc that is laid over it and reaches down to -27.
        paint.Cord(paint.Trace("0,20 4,-34"), "#FFFAEE", 3.4f);
        paint.Lay(paint.Disc(5, -46, 19), "#FFF3E2", 2);
        paint.Line(paint.Svg("M5 -46 a2.5 2.5 0 0 1 5 0 a6.5 6.5 0 0 1 -13 0 a10.5 10.5 0 0 1 21 0 a14.5 14.5 0 0 1 -29 0"), "#E8606A", 4);
    }

    public static void Camera(Gouache paint)
    {
        paint.Lay(paint.Group(paint.Box(-28, -17, 56, 36, 6), paint.Box(-11, -24, 22, 12, 3)), "#DDD6CA", 2.5f);
        paint.Flat(paint.Box(-28, -6, 56, 20), "#6A4636");
        paint.Solid(paint.Disc(0, 2, 14), "#DDD6CA", 1.5f);
        paint.Flat(paint.Disc(0, 2, 9), "#3C5670");
        paint.Fill(paint.Disc(-3, -1, 2.8f), "#DFF1F5");
        paint.Fill(paint.Disc(20, -11, 2.4f), "#D9523F");
    }

    /// <summary>
    /// Goes to Collar, so it lies over the clothes but under the head and the forearms. The camera
    /// comes after the straps and hides their ends: they stop at y = 90, while its body begins at
    /// 83.
    /// </summary>
    public static readonly Trait CameraOnStrap = figure => figure.Collar += () =>
    {
        foreach (var strap in figure.Paint.Pair(figure.Paint.Ribbon("18,9 25,44 24,90", 6)))
            figure.Paint.Lay(strap, "#8A5634", 1.5f);
        using (figure.Paint.At(0, 100))
            Camera(figure.Paint);
    };

    /// <summary>The cat feels what its man does, only more so.</summary>
    public static readonly Trait CatOnShoulder = figure => figure.Front += () =>
    {
        // Shrug is subtracted as in the trunk's shoulder joint, so the cat rises with the
        // shoulder.
        using (figure.Paint.At(66, 42 - figure.Stance.Shrug, 0.95f, 8))
            Inky.Sitting(figure.Paint, figure.Stance.Mood, tailHangs: true);
    };

    /// <summary>For what has a right and a left: in the other hand its place is mirrored, but not itself.</summary>
    static SKAutoCanvasRestore Readable(Gouache paint, float x, float y, float degrees = 0)
    {
        // The place is set before the flip, so offset and slant are still mirrored with the hand:
        // x = -14 lands at +14. The caller must dispose of the result, which also takes back the
        // flip.
        var place = paint.At(x, y, degrees: degrees);
        // A negative determinant means the canvas is mirrored. The sign of ScaleX alone would not
        // do, since a turn beyond 90 degrees makes it negative too.
        if (paint.Canvas.TotalMatrix is var seen && seen.ScaleX * seen.ScaleY < seen.SkewX * seen.SkewY)
            paint.Canvas.Scale(-1, 1);
        return place;
    }
}
