/*
 * Paints the shop's gift parcel and, as a picture of its own, the parcel's bow. The parcel is
 * built from back to front: ground shadow, back wall and dark opening, then Stock, then the side
 * flaps, then Front, so that the later shapes hide the lower ends of the goods and they seem to
 * stand inside. Paint moves the origin to the bottom middle of the picture, which makes heights
 * negative: the rim of the front wall is at y -136. TieBow draws round its own origin, and both
 * Front and Bow place it through At.
 */
using SkiaSharp;
using static Velmora.UIKit.CatPictures;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>An opened parcel with new stock standing in it: a rolled mat, a can of paint, tools and stickers.</summary>
static class GiftPicture
{
    const string Card = "#DDB37A", CardShade = "#C89A5E", CardLine = "#8A6135", White = "#FFFFFF";

    public static Sprite Paint() => ShopPictures.Spare(Sprite.Paint(340, 305, canvas =>
    {
        var easel = new Easel(canvas);
        canvas.Translate(170, 305);
        using var pool = Cutouts.Pill(new SKRect(-122, -26, 122, -8));
        easel.Shadow(pool, "#000000", 0.35f, blur: 6, 3, 0);
        Shape(easel, "M-88 -168 L-102 -204 L80 -210 L88 -168 Z", "#CFA268", CardShade, line: CardLine);
        Shape(easel, "M-110 -136 L-88 -170 H88 L110 -136 Z", "#7C5630", "#7C5630", line: CardLine);
        Stock(easel);
        Shape(easel, "M-110 -136 L-88 -170 L-136 -186 L-164 -146 Z", "#E8C48E", Card, line: CardLine);
        Shape(easel, "M110 -136 L88 -170 L136 -186 L164 -146 Z", Card, CardShade, line: CardLine);
        Front(easel);
    }));

    /// <summary>The parcel's bow by itself.</summary>
    public static Sprite Bow() => Sprite.Paint(44, 34, canvas =>
    {
        var easel = new Easel(canvas);
        // At this scale the bow's tail tip, 47 units below the knot, lands at 15 + 47 * 0.35 =
        // 31.5, just inside the picture's height of 34.
        using var small = easel.At(22, 15, 0.35f);
        TieBow(easel);
    });

    static void Stock(Easel easel)
    {
        // Once tilted, the mat's lower end (local y 30) lies between about -128 and -115, below
        // the rim at -136, so Front hides it. Raising the mat by more than 8 units would show
        // where it stops.
        using (easel.At(-52, -150, degrees: -17))
        {
            Shape(easel, "M-22 -112 H22 V30 H-22 Z", "#F3D9CF", "#E3BDB2", line: "#8C3841", details: cloth =>
            {
                cloth.Strokes("M-15 -120 V30 M3 -120 V30 M19 -120 V30", "#D2504E", 0.5f, 8);
                // Eight cross stripes, from -98 to 28, whose middles sag and make the flat shape
                // look round. The formatting is invariant because some cultures write the minus
                // sign with a character that path data can't hold.
                for (float y = -98; y < 30; y += 18)
                    cloth.Strokes(FormattableString.Invariant($"M-26 {y} Q0 {y + 10} 26 {y}"), "#D2504E", 0.5f, 8);
            });
            Shape(easel, "M-22 -112 a22 10 0 1 0 44 0 a22 10 0 1 0 -44 0 Z", "#FBEAE2", "#FBEAE2", line: "#8C3841");
            easel.Strokes("M15 -112 a15 6 0 0 0 -29 0 a11 4.4 0 0 0 21 0 a6 2.4 0 0 0 -12 0", "#B85A56", 1, 1.8f);
        }
        using (easel.At(8, -212, 1, degrees: 138))
            Signs.Paint(easel, "brush", 0, 0, 150);
        using (easel.At(66, -194, 1, degrees: -24))
            Signs.Paint(easel, "screwdriver", 0, 0, 128);
        using (easel.At(22, -146, degrees: 7))
        {
            Shape(easel, "M-29 -36 H29 V30 H-29 Z", "#E4E8EB", "#BCC4CB", line: "#66707A");
            Shape(easel, "M-29 -36 a29 9 0 1 1 58 0 V-24 q-4 8 -9 0 q-3 -3 -5 3 v10 q-5 9 -10 0 v-8 q-5 -6 -9 0 q-6 7 -10 -2 "
                + "q-3 -4 -6 0 q-6 4 -9 -5 Z", "#B49CF5", "#9A7EE4", line: "#64499E");
            easel.Strokes("M-17 -38 Q-6 -42 6 -40", White, 0.6f, 2.6f);
        }
        using (easel.At(-38, -150, degrees: -12))
        {
            // The white disc is 5 units larger than the yellow one, which leaves the sticker its
            // rim.
            easel.Patch(Disc(0, 0, 25), White);
            Shape(easel, Disc(0, 0, 20), "#FFD54E", "#F3B92E", line: "#C08A14");
            easel.Strokes("M-11 -4 Q-7 -10 -3 -4 M3 -4 Q7 -10 11 -4 M-8 3 Q0 12 8 3", "#6B3D1C", 1, 2.2f);
        }
    }

    static void Front(Easel easel)
    {
        const string front = "M-110 -136 H110 L104 -24 Q103 -16 95 -16 H-95 Q-103 -16 -104 -24 Z";
        Shape(easel, front, Card, CardShade, line: CardLine, details: side =>
        {
            using var face = SKPath.ParseSvgPathData(front);
            side.Fibre(face, 0.7f);
            side.Strokes("M-112 -131 H112", "#FFF3DC", 0.5f, 3);
            // The ribbon overruns the face, from -140 against the rim's -136 and 115 against 110
            // to the sides, and counts on Shape to cut its details to the outline.
            side.Patch(Box(-14, -140, 28, 130, 0) + Box(-115, -88, 230, 26, 0), "#D9523F");
            side.Strokes("M-10 -140 V-10 M10 -140 V-10 M-115 -84 H115 M-115 -66 H115", "#F6C9A0", 0.6f, 1.2f);
        });
        using (easel.At(0, -76))
            TieBow(easel);
        easel.Patch(Twinkle(-120, -240, 14) + Twinkle(126, -236, 11) + Twinkle(70, -282, 8), "#FFE49A");
    }

    static void TieBow(Easel easel)
    {
        for (int side = -1; side <= 1; side += 2)
        {
            // The scope ends with each pass and takes the flip with it. Otherwise the mirror of
            // the first pass would still hold in the second, and both halves would fall on the
            // left.
            using var half = easel.At(0, 0);
            easel.Canvas.Scale(side, 1);
            Shape(easel, "M2 2 L38 34 L25 35 L21 47 L-4 8 Z", "#E2634E", "#C84A38", line: "#8E2E20");
            Shape(easel, "M4 -4 C24 -40 60 -38 56 -10 C54 14 24 12 4 4 Z", "#F0765F", "#DB4F3B", line: "#8E2E20");
            easel.Strokes("M12 -2 Q24 -12 36 -13", "#8E2E20", 0.7f, 2);
        }
        Shape(easel, Box(-11, -12, 22, 24, 8), "#F0765F", "#DB4F3B", line: "#8E2E20");
    }
}
