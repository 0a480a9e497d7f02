/*
 * Builds what a figure wears on or about the head. A trait here, once applied, only adds a handler
 * to one of the figure's layers; the painting waits until that layer is raised. Hats and earrings
 * go through Hat and spectacles through Glasses, while the pin and the pencil add themselves to
 * BackHair. Within a handler later strokes cover earlier ones, so their order is part of the
 * drawing.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>Hats, glasses and trinkets, drawn for a head 90 wide.</summary>
static class Headgear
{
    public static Trait CycleCap(Pigment colour, Pigment stripe) => Hat(paint =>
    {
        var crown = paint.Curve("-50,-70! -49,-93 -30,-113 0,-119 30,-113 50,-93 52,-70! 0,-80");
        paint.Lay(crown, colour, 4);
        // The ribbon starts at y = -122, above the crown's top at -119, so the clip is what ends
        // the stripe at the cap's edge.
        using (paint.Inside(crown))
            paint.Flat(paint.Ribbon("-2,-122 -7,-102 -8,-80", 12), stripe);
        paint.Line("-26,-112 -36,-98 -39,-82|24,-113 34,-98 37,-78", colour.Line, 1.1f, 0.6f);
        paint.Lay(paint.Curve("-57,-68 -44,-85 -10,-93 26,-87 46,-70! 20,-72 -10,-75 -38,-70"), colour.Light, 3);
        paint.Line("-44,-77 -12,-86 28,-79", colour.Line, 1, 0.45f);
    });

    public static Trait FlatCap(Pigment colour) => Hat(paint =>
    {
        using var askew = paint.At(2, -2, degrees: 5);
        var crown = paint.Curve("-66,-76 -60,-100 -28,-119 16,-122 54,-108 68,-84 52,-67! 0,-76 -50,-66!");
        // Goes before the crown, which hides the button's lower part; the creases then fan out
        // from -6,-119, just under it.
        paint.Solid(paint.Oval(-6, -122, 7, 4), colour, 1);
        paint.Lay(crown, colour, 5);
        paint.Line("-6,-119 -34,-106 -48,-84|-6,-119 -10,-102 -10,-86|-6,-119 22,-106 34,-82|-6,-119 38,-110 58,-86", colour.Line, 1.1f,
            0.55f);
        paint.Lay(paint.Curve("-60,-61 -48,-77 -12,-85 24,-80 42,-66! 14,-67 -16,-67"), colour.Shade, 3);
    });

    public static Trait Beanie(Pigment colour) => Hat(paint =>
    {
        paint.Solid(paint.Mirrored("0,-128 24,-123 42,-106 48,-80! 0,-80"), colour, rim: true);
        paint.Line("-26,-116 -33,-96|-10,-122 -13,-98|8,-122 10,-98|25,-116 31,-96", colour.Line, 1.1f, 0.45f);
        var fold = paint.Mirrored("0,-96 28,-93 49,-85! 52,-74 50,-63! 28,-70 0,-73");
        paint.Lay(fold, colour, 3);
        // The clip lasts to the end of the handler. It trims the ribs, which run from y = -100 to
        // -60, past the fold at both ends. The loop draws 13, from x = -45 to 45, and spreads
        // their feet by 4 %, as from 45 to 46.8.
        using var inside = paint.Inside(fold);
        for (float x = -45; x < 50; x += 7.5f)
            paint.Line(paint.Segment(x, -100, x * 1.04f, -60), colour.Line, 1.1f, 0.45f);
    });

    public static Trait CaptainsCap(Pigment band) => Hat(paint =>
    {
        paint.Solid(paint.Mirrored("0,-131 34,-126 60,-113 60,-100 46,-88! 0,-88"), "#FAF3E4", rim: true);
        paint.Lay(paint.Mirrored("0,-99 26,-97 48,-91! 48,-75! 0,-80"), band, 2);
        paint.Lay(paint.Curve("-51,-73! -30,-83 -3,-86 26,-83 47,-74! 26,-70 -6,-69 -34,-68"), band.Shade, 3);
        paint.Cord(paint.Trace("-44,-81 -3,-88 43,-82"), Pigment.Gold, 2);
        paint.Cord(paint.Svg("M-3 -120 V-102 M-8 -115 H2 M-12 -108 Q-3 -95 6 -108"), Pigment.Gold, 2.4f);
    });

    public static Trait Beret(Pigment colour) => Hat(paint =>
    {
        paint.Cord(paint.Trace("12,-120 15,-131"), colour, 3.6f);
        paint.Lay(paint.Curve("-44,-84! -52,-98 -32,-117 10,-123 50,-110 70,-86 64,-72 48,-72! 4,-89"), colour, 5);
        paint.Line("-40,-90 4,-96 48,-79", colour.Line, 1.1f, 0.6f);
    });

    public static Trait PaperHat(Pigment stripe) => Hat(paint =>
    {
        using var askew = paint.At(-4, 0, degrees: 7);
        paint.Solid(paint.Curve("-42,-84! -36,-116! -8,-132! 32,-116! 38,-84!"), "#F1E6D0", 4);
        var fold = paint.Curve("-48,-76! -46,-104! -8,-112! 42,-104! 44,-76! -4,-81");
        paint.Lay(fold, "#FFFAEE", 3);
        using (paint.Inside(fold))
            paint.Line("-50,-92 -8,-99! 46,-92", stripe, 5);
    });

    public static Trait Headscarf(Pigment colour, Pigment dots) => Hat(paint =>
    {
        paint.Lay(paint.Curve("24,-96! 6,-110 6,-126 22,-120"), colour, 2.5f);
        paint.Lay(paint.Curve("24,-96! 32,-118 48,-122 46,-104"), colour, 2.5f);
        paint.Lay(paint.Curve("-47,-62! -44,-80 -22,-95 8,-97 36,-88 48,-72 47,-62! 28,-76 0,-81 -28,-76"), colour, 2.5f);
        // The knot hides 24,-96, where both loops begin. It spans x from 17 to 31, a stretch that
        // the dots leave free.
        paint.Solid(paint.Oval(24, -96, 7, 6), colour, 2);
        foreach (var (x, y) in ((float, float)[])[(-37, -77), (-24, -85), (-9, -89), (7, -89), (36, -79)])
            paint.Fill(paint.Disc(x, y, 2), dots);
    });

    public static Trait Flower(Pigment colour) => Hat(paint => Blossom(paint, -45, -62, 14, colour));

    public static Trait HairPin(Pigment colour) => figure => figure.BackHair += () =>
    {
        figure.Paint.Cord(figure.Paint.Trace("-22,-132 36,-110"), colour, 2.6f);
        figure.Paint.Solid(figure.Paint.Disc(-23, -132, 5), colour, 1.5f);
    };

    public static readonly Trait Pencil = figure => figure.BackHair += () =>
    {
        using var place = figure.Paint.At(4, -124, degrees: -18);
        figure.Paint.Flat(figure.Paint.Polygon("34,-3 46,0 34,3"), "#F3D9AE");
        figure.Paint.Flat(figure.Paint.Box(-42, -3, 10, 6, 2), "#EE8E8A");
        // Painted last, so that it covers the inner 3 units of the rubber, which reaches from -42
        // to -32.
        figure.Paint.Solid(figure.Paint.Box(-35, -3, 69, 6), "#D9523F", 2);
    };

    public static Trait Studs(Pigment colour) => Hat(paint =>
        Array.ForEach(paint.Pair(paint.Disc(47, -25, 3.6f)), stud => paint.Solid(stud, colour, 1)));

    public static readonly Trait Hoops = Hat(paint =>
        Array.ForEach(paint.Pair(paint.Disc(48, -20, 8.5f)), hoop => paint.Cord(hoop, Pigment.Gold, 2.6f)));

    public static Trait RoundGlasses(Pigment rim) => Glasses(rim, 2.2f, paint => paint.Disc(19, -41, 14));

    public static Trait PointedGlasses(Pigment rim) =>
        Glasses(rim, 2.8f, paint => paint.Curve("5.5,-44 16,-51 38,-55! 31,-35 19,-30 8,-34"));

    public static void Blossom(Gouache paint, float x, float y, float radius, Pigment colour)
    {
        // The petal stands above the origin, so that turning it by steps of 72 degrees carries it
        // round the flower's middle. Adding x to the angle turns flowers at different places
        // differently. With radius 14 a petal reaches 14.3 out, and the gold disc of 3.9 closes
        // the gap in the middle.
        var petal = paint.Disc(0, -0.58f * radius, 0.44f * radius);
        paint.Flat(paint.Group([.. Enumerable.Range(0, 5).Select(i => paint.Moved(petal, x, y, 72 * i + x))]), colour);
        paint.Fill(paint.Disc(x, y, 0.28f * radius), Pigment.Gold);
    }

    /// <summary>
    /// Only the right lens is given and Pair supplies the other. It should reach from about x = 5
    /// to 33, where the bridge and the side pieces meet it.
    /// </summary>
    static Trait Glasses(Pigment rim, float width, Func<Gouache, SKPath> rightLens) => figure => figure.FrontHair += () =>
    {
        var paint = figure.Paint;
        using var place = paint.At(figure.Aside, 0);
        // The lenses shift by Aside, but the side pieces must still end at -43 and 44 on the head,
        // so Aside is taken off again: at 4, -47 is written and lands on -43. Invariant formatting
        // keeps a decimal comma out of the path text.
        paint.Line(FormattableString.Invariant($"-5,-43 0,-45 5,-43|-33,-44 {-43 - figure.Aside},-47|33,-44 {44 - figure.Aside},-47"),
            rim, width);
        foreach (var lens in paint.Pair(rightLens(paint)))
        {
            paint.Fill(lens, "#FFFFFF", 0.16f);
            paint.Line(lens, rim, width);
        }
    };

    static Trait Hat(Action<Gouache> draw) => figure => figure.Hat += () => draw(figure.Paint);
}
