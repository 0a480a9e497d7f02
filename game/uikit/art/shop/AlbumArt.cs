/*
 * Paints the album's book, leaves, photo papers and buttons, and lists them in Paths with
 * functions that paint on demand. The book is the cover with a block of pages on top, and both
 * pictures take their places from the Book rectangle, so they lie exactly over each other. Leaf
 * draws one page and mirrors it for the other side. The buttons share Face for the place of their
 * cap and Sign for the mark on it; those ending in _off differ in their tones alone.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The album's cloth cover, the paper of its photos, and its buttons.</summary>
static class AlbumArt
{
    /// <summary>
    /// The marks are open lines round the origin, so that Sign can place and scale them about their
    /// middle.
    /// </summary>
    const string White = "#FFFFFF", Prev = "M5 -10 L-6 0 L5 10", Next = "M-5 -10 L6 0 L-5 10";
    const string Back = "M-11 -4 H4 A7.5 7.5 0 0 1 4 11 H-4 M-4 -11 L-11.4 -4 L-4 3";

    /// <summary>The book lies 10 units in from the sides of its picture, 14 from the top and 24 from the bottom.</summary>
    static readonly SKRect Book = new(10, 14, 466, 146);

    static readonly ButtonShape Wide = new(Height: 56, Corner: 15, Side: 5, Rim: 3.4f, Gleam: 2.6f, WordSize: 24);

    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Album/book", () => ShopPictures.Spare(ShopPictures.Sliced(476, 170, kept: 70, PaintBook))),
        ("Album/cover", () => ShopPictures.Spare(ShopPictures.Sliced(476, 170, kept: 70, PaintCover))),
        ("Album/leaf_left", () => Leaf(right: false)),
        ("Album/leaf_right", () => Leaf(right: true)),
        ("Album/pol", () => Print(190, 260, margin: 14, lift: 1)),
        ("Album/big", () => Print(200, 200, margin: 30, lift: 2.4f)),
        ("Album/empty", Empty),
        ("Album/prev", () => Key(90, ButtonTones.Choose, Prev)),
        ("Album/next", () => Key(90, ButtonTones.Choose, Next)),
        ("Album/prev_off", () => Key(90, ButtonTones.TooDear, Prev)),
        ("Album/next_off", () => Key(90, ButtonTones.TooDear, Next)),
        ("Album/back", () => Key(92, ButtonTones.Close, Back)),
        ("Album/again", () => ShopPictures.Sliced(180, 82, kept: 32, easel => Wide.Whole(ButtonTones.Go).Paint(easel, Face(180)))),
        ("Album/hudback", HudBack),
        ("Album/dot", Dot),
    ];

    /// <summary>
    /// The face is 10 in from the sides and the top. It ends at y = 66, and its side of 5 at 71,
    /// which leaves 11 of the 82 high picture for the shadow.
    /// </summary>
    static SKRect Face(float width) => SKRect.Create(10, 10, width - 20, Wide.Height);

    static void PaintCover(Easel easel)
    {
        // The cover reaches beyond Book by 5 at the sides and 7 above and below, so it spans 5 to
        // 471 and 7 to 153.
        using var cover = Cutouts.Rounded(SKRect.Inflate(Book, 5, 7), 22);
        easel.Shadow(cover, "#000000", 0.5f, blur: 4, 0, 8);
        // Two darker copies, 6 and 3.4 lower, make the thickness of the boards; the lower one goes
        // first, or it would hide the other.
        easel.Fill(cover, "#5E2A22", 1, 0, 6);
        easel.Fill(cover, "#7A382C", 1, 0, 3.4f);
        easel.Gradient(cover, ["#BE6650", "#A24E3C"], stops: [0.44f, 0.56f]);
        easel.Fibre(cover, 0.25f);
        using (easel.Inside(cover))
            easel.Line(cover, "#FFE3D2", 0.35f, width: 2.4f, 0.8f, 0.8f);
        using var line = Cutouts.Rounded(SKRect.Inflate(Book, -1, 0.5f), 17);
        easel.Line(line, "#F0CE8A", 0.75f, width: 1);
        ShopPictures.PaintCorners(easel, cover, 46, ["#E2BC72", "#C29548"], "#8A6135");
    }

    static void PaintBook(Easel easel)
    {
        // The whole cover is painted first and the pages laid 10 units inside Book, so a rim of
        // cloth stays in sight.
        PaintCover(easel);
        ShopPictures.PaintPages(easel, Cutouts.Inset(Book, 10), ["#F5E8CD", "#EBDAB6"]);
    }

    /// <summary>One page of an open book, on two more sheets. It bends down into the spine, away from the light or towards it.</summary>
    static Sprite Leaf(bool right)
    {
        const float w = 220, h = 170, margin = OpenBook.LeafMargin, bend = 46;
        // Kept takes in the margin, the 46 units of the bend and 6 more, so that stretching a leaf
        // does not widen the shade at the spine.
        return ShopPictures.Spare(ShopPictures.Sliced(w + 2 * margin, h + 2 * margin, kept: margin + bend + 6, easel =>
        {
            // The page is drawn with its spine at the right, as a left leaf. For the right one x
            // becomes w + 2 * margin - x; the move has to come before the mirroring, or the page
            // would land outside the picture.
            if (right)
            {
                easel.Canvas.Translate(w + 2 * margin, 0);
                easel.Canvas.Scale(-1, 1);
            }
            easel.Canvas.Translate(margin, margin);
            using var page = SKPath.ParseSvgPathData(FormattableString.Invariant(
                $"M13 0 H{w} V{h} H13 Q0 {h} 0 {h - 13} V13 Q0 0 13 0 Z"));
            // The deeper sheet goes first. With peep 4.2 it lies 2.3 further out and 4.2 lower,
            // and the next one covers all but its edge.
            foreach (var (tone, peep) in new[] { ("#E5D2AC", 4.2f), ("#EEDFBE", 2.1f) })
            {
                easel.Line(page, "#8A6135", 0.35f, width: 0.8f, -0.55f * peep, peep);
                easel.Fill(page, tone, 1, -0.55f * peep, peep);
            }
            easel.Line(page, "#8A6135", 0.3f, width: 0.8f);
            easel.Gradient(page, ["#F8EDD6", "#F1E3C5"], stops: [0.37f, 0.63f]);
            // The clip lasts to the end of the painter, so both bends stop at the page's edge.
            using var inside = easel.Inside(page);
            Bend(easel, new SKRect(w - bend, 0, w, h), "#7A5128", right ? 0.12f : 0.3f);
            // This narrow band adds to the wide one over the last 12 units, which makes the fold
            // itself darkest.
            Bend(easel, new SKRect(w - 12, 0, w, h), "#5A3413", 0.3f);
        }));
    }

    static void Bend(Easel easel, SKRect box, string hex, float strength)
    {
        // Three tones evenly spread, with a quarter of the strength half way: 0.3 gives 0, 0.075
        // and 0.3. The shade so grows slowly at first and fast near the spine, like a curved page.
        using var shader = SKShader.CreateLinearGradient(
            new SKPoint(box.Left, 0), new SKPoint(box.Right, 0),
            [Easel.Tone(hex, 0), Easel.Tone(hex, 0.25f * strength), Easel.Tone(hex, strength)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader };
        easel.Canvas.DrawRect(box, paint);
    }

    /// <summary>
    /// Lift is how high the photo seems to lie, and it scales blur and offset of both shadows. At
    /// 2.4 the wider one falls 9.6 lower with a blur of 15.4, so the big print needs a margin of 30
    /// where 14 do for a lift of 1.
    /// </summary>
    static Sprite Print(float w, float h, float margin, float lift) =>
        ShopPictures.Sliced(w + 2 * margin, h + 2 * margin, kept: margin + 10, easel =>
        {
            using var paper = Cutouts.Rounded(SKRect.Create(margin, margin, w, h), 3);
            easel.Shadow(paper, "#2E1A08", 0.3f, blur: 2 * lift, 0.6f * lift, 1.8f * lift);
            easel.Shadow(paper, "#2E1A08", 0.22f, blur: 6.4f * lift, 1.2f * lift, 4 * lift);
            easel.Fill(paper, "#D9CBB0", 1, 0.3f, 1.2f);
            easel.Gradient(paper, ["#FFFEFB", "#FBF7EC"], slant: 0.35f);
            easel.Fibre(paper, 0.35f);
        });

    static Sprite Empty() => Sprite.Paint(114, 132.55f, canvas =>
    {
        const string ink = "#C9A26B";
        var easel = new Easel(canvas);
        // Moves the origin to the middle and tilts it for the rest of the painter, so that paper,
        // picture and line turn as one.
        using var tilted = easel.At(57, 66, degrees: -4);
        using var paper = Cutouts.Rounded(SKRect.Create(-48, -58, 96, 116), 7);
        easel.Fill(paper, "#FFFAEE", 0.55f);
        easel.Dashes(paper, ink, 2.4f, 7, 6.4f);
        easel.Patch(Box(-38, -48, 76, 78, 4), "#E6D5B2");
        easel.Patch("M-38 22 L-15 -8 L2 12 L14 0 L38 24 V26 Q38 30 34 30 H-34 Q-38 30 -38 26 Z", ink, 0.8f);
        easel.Patch(Disc(18, -26, 8), "#FFF6DE");
        easel.Strokes("M-20 44 H20", ink, 0.6f, 3);
    });

    static Sprite Key(float width, ButtonTones tones, string sign) => Sprite.Paint(width, 82, canvas =>
    {
        var easel = new Easel(canvas);
        Wide.Whole(tones).Paint(easel, Face(width));
        // The sign stands at 37, one unit above the middle of the face at 38.
        Sign(easel, sign, width / 2, 37, 1, tones);
    });

    static Sprite HudBack() => Sprite.Paint(67, 70, canvas =>
    {
        var easel = new Easel(canvas);
        ButtonShape.Small.Whole(ButtonTones.Choose).Paint(easel, SKRect.Create(9, 12, 46, 42));
        Sign(easel, Back, 32, 32, 0.8f, ButtonTones.Choose);
    });

    static void Sign(Easel easel, string svg, float x, float y, float scale, ButtonTones tones)
    {
        // The 2 units are added before the scale, so the shade lies equally far below in small and
        // large buttons, while the line of 5 shrinks to 4 at a scale of 0.8.
        using (easel.At(x, y + 2, scale))
            easel.Strokes(svg, tones.Shade, 1, 5);
        using (easel.At(x, y, scale))
            easel.Strokes(svg, White, 1, 5);
    }

    static Sprite Dot() => Sprite.Paint(16, 16, canvas =>
    {
        var easel = new Easel(canvas);
        easel.Body(Disc(8, 8, 6), "#9C3324", "#F4806A", "#DB4431");
        // A line only 0.1 long shows as a speck of light as wide as its stroke.
        easel.Strokes("M6 5.8 h0.1", White, 0.7f, 2.4f);
    });
}
