/*
 * Gathers the shop's pictures under their resource paths and paints the book, cards, buttons, tags
 * and tiles among them. Paths and Tiles pair a path with a painter that runs when called, and
 * Paths also takes in the lists of the other picture classes. At run time Frame, Tiled and For
 * turn those paths into what a panel shows. Most shapes are Pieces, which join a margin and a
 * painter and are cut to a size. Painters stack from the bottom up, so the order of their calls
 * matters.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The shop's book and what lies on its pages. The other panels are cut from the same pieces.</summary>
public static class ShopPictures
{
    /// <summary>How far the book's picture reaches beyond the book.</summary>
    public const float BookMargin = 24;

    const string White = "#FFFFFF", Shade = "#462A10";
    const int FibreSide = 256, StripePeriod = 68;

    /// <summary>
    /// The cover begins 24 - 13 = 11 units inside the picture and its cloth corners reach 54
    /// further, to 65, which lies within the 78 kept from stretching. A larger reach needs a larger
    /// kept.
    /// </summary>
    static readonly Piece Book = new(BookMargin, kept: 78, PaintBook);
    static readonly Piece Card = new(margin: 14, kept: 30, PaintCard);

    /// <summary>
    /// The keys serve twice: Paths lists a 124 by 40 cut of each under its key, and For looks here
    /// first to cut one to the size asked for. For takes 16 off each way because Button's margin
    /// adds 8 on every side.
    /// </summary>
    static readonly Dictionary<string, Piece> Buttons = new()
    {
        ["Shop/btn_use"] = Button(ButtonShape.Small.Whole(ButtonTones.Choose), top: -2, bottom: -2),
        ["Shop/btn_buy"] = Button(ButtonShape.Small.Whole(ButtonTones.Go), top: -2, bottom: -2),
        ["Shop/btn_short"] = Button(ButtonShape.Small.Whole(ButtonTones.TooDear), top: -2, bottom: -2),
        ["Shop/tab_on"] = Button(ButtonShape.Small.Whole(ButtonTones.Choose), top: 1, bottom: -3),
        ["Shop/tab_off"] = Button(Paper.Tab, top: 0, bottom: -3),
    };

    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Shop/book", () => Spare(Book.Cut(416, 140))),
        ("Shop/card", () => Card.Cut(180, 220)),
        ("Shop/pkcard", () => Spare(Card.Cut(356, 260))),
        ("Shop/cash", () => Sliced(146, 63, kept: 22, easel => CashDisplay.Piece.Paint(easel, SKRect.Create(10, 9, 126, 45)))),
        ("Shop/on", () => Paper.LightPill.Cut(52, 24)),
        ("Shop/x", CloseButton),
        .. Buttons.Select(button => (button.Key, (Func<Sprite>)(() => button.Value.Cut(124, 40)))),
        ("Shop/padlock", () => Icons.Padlock.Cut(72, 72)),
        ("Shop/new_tag", NewTag),
        ("Shop/bow", GiftPicture.Bow),
        ("Studio/Icons/wrench", () => Signs.Picture("fix", 38, 38, rimmed: true)),
        .. PackIcons.Paths,
        .. AlbumArt.Paths,
        .. CatPictures.Paths,
        .. PanelSprites.Paths,
        ("NewIn/box", GiftPicture.Paint),
    ];

    /// <summary>Tiles, which repeat.</summary>
    public static IEnumerable<(string Path, Func<Texture> Paint)> Tiles => [("Shop/fibre", Fibre), ("Shop/stripes", Stripes)];

    /// <summary>Shows a tile over a box at three texels a unit.</summary>
    public static Picture Tiled(string name, CanvasPart parent, string path, float x, float y, float w, float h)
    {
        var picture = UiKit.Img(name, parent, null, x, y, w, h);
        var tile = picture.Texture = Resources.Need(path, Texture.Clear);
        // The uv counts repeats of the tile. The fibre tile has 768 texels, so a box 512 units
        // wide gets 512 / 768 * 3 = 2 of them, and the grain keeps its size whatever the box.
        picture.Uv = new Rect(Vector2.Zero, new Vector2(w / tile.Width, h / tile.Height) * Easel.PixelsPerUnit);
        return picture;
    }

    /// <summary>The book's picture round a book of that size. Its middle is stretched, so the paper's fibre is laid over it.</summary>
    public static void Frame(CanvasRect book, float w, float h)
    {
        UiKit.Img("frame", book, UiKit.Load("Shop/book"), -BookMargin, -BookMargin, w + 2 * BookMargin, h + 2 * BookMargin, sliced: true);
        // Added after the frame so that it lies on top. The page begins 10 units in, so at 14 the
        // fibre stays 4 units clear of the page's edge.
        Tiled("fibre", book, "Shop/fibre", 14, 14, w - 28, h - 28);
    }

    /// <summary>The picture for a box of that size. A button is painted to fit: stretched, its fibre would look like scratches.</summary>
    internal static Sprite? For(string path, float w, float h) => Buttons.GetValueOrDefault(path)?.Cut(w - 16, h - 16) ?? UiKit.Load(path);

    /// <summary>
    /// The same border is kept on all four sides, so twice kept has to stay below both w and h. The
    /// cash display keeps 22 of 146 by 63, which leaves 102 by 19 to stretch.
    /// </summary>
    internal static Sprite Sliced(float w, float h, float kept, Action<Easel> paint) =>
        Sprite.Paint(w, h, canvas => paint(new Easel(canvas)), new Border(kept));

    /// <summary>A large picture needn't stay in memory beside the card's copy.</summary>
    internal static Sprite Spare(Sprite sprite)
    {
        // The flag goes on the sprite's own texture and the same sprite is returned, so the call
        // can simply be wrapped round a painter.
        sprite.Texture.DropsPixels = true;
        return sprite;
    }

    /// <summary>A page on two more sheets.</summary>
    internal static void PaintPages(Easel easel, SKRect box, string[] tones)
    {
        using var page = Cutouts.Rounded(box, 13);
        easel.Shadow(page, Shade, 0.4f, blur: 3, 2.4f, 5);
        // The lowest sheet comes first, as the next covers most of it. Each outline is drawn
        // before its fill, which hides the inner half of the line.
        foreach (var (tone, peep) in new[] { ("#E5D2AC", 4.2f), ("#EEDFBE", 2.1f) })
        {
            easel.Line(page, "#8A6135", 0.35f, width: 0.8f, peep * 0.55f, peep);
            easel.Fill(page, tone, 1, peep * 0.55f, peep);
        }
        easel.Line(page, "#8A6135", 0.3f, width: 0.8f);
        // Two stops, so tones must hold exactly two colours.
        easel.Gradient(page, tones, stops: [0.37f, 0.63f]);
        // Shifted by 0.9 and clipped to the page, the line shows 2 units wide at the left and top
        // but just 0.2 at the right and bottom, like light from the upper left.
        using (easel.Inside(page))
            easel.Line(page, White, 0.75f, width: 2.2f, 0.9f, 0.9f);
    }

    /// <summary>A stitched piece of cloth over each corner of a cover.</summary>
    internal static void PaintCorners(Easel easel, SKPath cover, float reach, string[] cloth, string thread)
    {
        var box = cover.Bounds;
        // The patch is drawn for the upper left corner. It starts 2 units outside the cover, and
        // the clip below trims it to the rounded edge. Invariant formatting is needed because 54 *
        // 0.62 gives a fraction, and a decimal comma would be read as a separator.
        using var patch = SKPath.ParseSvgPathData(FormattableString.Invariant(
            $"M-2 -2 H{reach} Q{reach * 0.62f} {reach * 0.62f} -2 {reach} Z"));
        using var seam = SKPath.ParseSvgPathData(FormattableString.Invariant(
            $"M{reach - 7.5f} 1.5 Q{reach * 0.56f} {reach * 0.56f} 1.5 {reach - 7.5f}"));
        using var inside = easel.Inside(cover);
        for (int corner = 0; corner < 4; corner++)
        {
            bool right = corner % 2 == 1, low = corner > 1;
            using var there = easel.At(right ? box.Right : box.Left, low ? box.Bottom : box.Top);
            // Negative scales turn the one patch into the other three corners, in the order upper
            // left, upper right, lower left, lower right. The scope opened above undoes them
            // before the next corner.
            easel.Canvas.Scale(right ? -1 : 1, low ? -1 : 1);
            easel.Shadow(patch, "#2A1806", 0.45f, blur: 2, 0.6f, 0.6f);
            easel.Gradient(patch, cloth, slant: 1);
            easel.Fibre(patch, 0.6f);
            easel.Dashes(seam, thread, 1.1f, 3.6f, 3.4f);
        }
    }

    static void PaintBook(Easel easel, SKRect box)
    {
        var outer = SKRect.Inflate(box, 13, 13);
        using var cover = Cutouts.Rounded(outer, 26);
        easel.Shadow(cover, "#000000", 0.5f, blur: 4, 0.6f, 6.5f);
        // The cover's thickness: the darker copy is 6 lower and the lighter 3.4, so under the
        // cover 3.4 units of light edge show, then 2.6 of dark. Swapped, the dark copy would hide
        // the light one.
        easel.Fill(cover, "#6E4A26", 1, 0, 6);
        easel.Fill(cover, "#8A6135", 1, 0, 3.4f);
        easel.Gradient(cover, ["#D9AE77", "#C8995F", "#B98850"], stops: [0.4f, 0.5f, 0.6f]);
        using (easel.Inside(cover))
        {
            for (float x = outer.Left; x < outer.Right; x += 4.2f)
                easel.Patch(Box(x, outer.Top, 1.5f, outer.Height, 0), "#6B431C", 0.1f);
            easel.Fibre(cover, 0.3f);
            easel.Line(cover, "#FFF3DC", 0.45f, width: 2.4f, 0.8f, 0.8f);
        }
        // The cloth corners come before the pages, which then lie over whatever reaches under
        // them.
        PaintCorners(easel, cover, 54, ["#568C80", "#47796E"], "#F3E7CC");
        PaintPages(easel, Cutouts.Inset(box, 10), ["#F5E8CD", "#EBDAB6"]);
    }

    static void PaintCard(Easel easel, SKRect box)
    {
        // The fixed seed gives the card the same uneven edge whenever it is cut. The shadows use
        // the even outline instead.
        using var outline = Cutouts.Uneven(box, corner: 14, seed: 3);
        using var even = Cutouts.Rounded(box, 14);
        easel.Shadow(even, Shade, 0.28f, blur: 2.4f, 0.8f, 3.2f);
        easel.Shadow(even, Shade, 0.2f, blur: 6.5f, 1.4f, 5);
        easel.Fill(outline, "#D8C29B", 1, 0.3f, 2.4f);
        easel.Gradient(outline, ["#FFFEF9", "#FEF9EE", "#FAF2E1"], slant: 0.35f);
        easel.Fibre(outline, 0.85f);
        using (easel.Inside(outline))
        {
            easel.Line(outline, White, 0.75f, width: 2.2f, 0.9f, 0.9f);
            // Shifted the other way, this line shows 1.15 units at the right and bottom and 0.45
            // at the left and top, so the shaded edge faces the lit one.
            easel.Line(outline, "#E3D3B4", 0.9f, width: 1.6f, -0.35f, -0.35f);
        }
    }

    /// <summary>With a margin of 8. The face's edges are moved down by so much, to leave its side and shadow their room.</summary>
    static Piece Button(Piece art, float top, float bottom) => new(margin: 8, kept: 24, (easel, box) =>
    {
        art.Paint(easel, new SKRect(box.Left, box.Top + top, box.Right, box.Bottom + bottom));
        // The shadow is longer than the margin, so its end is faded out.
        using var fade = SKShader.CreateLinearGradient(
            new SKPoint(0, box.Bottom + 4), new SKPoint(0, box.Bottom + 8), [SKColors.Black, SKColors.Empty], SKShaderTileMode.Clamp);
        // DstIn multiplies what is already painted by the gradient's opacity: unchanged down to 4
        // units below the box, and nothing at 8, where the margin ends. It affects the whole
        // canvas, so it has to come last.
        using var paint = new SKPaint { Shader = fade, BlendMode = SKBlendMode.DstIn };
        easel.Canvas.DrawPaint(paint);
    });

    static Sprite CloseButton() => Sprite.Paint(62, 62, canvas =>
    {
        var easel = new Easel(canvas);
        ButtonShape.Round.Whole(ButtonTones.Close).Paint(easel, SKRect.Create(12.5f, 11, 37, 37));
        // The dark cross lies 1.6 units below the white one and remains visible as its shadow.
        easel.Strokes("M26 26 L36 36 M36 26 L26 36", ButtonTones.Close.Shade, 1, 3.8f);
        easel.Strokes("M26 24.4 L36 34.4 M36 24.4 L26 34.4", White, 1, 3.8f);
    });

    static Sprite NewTag() => Sprite.Paint(48, 21, canvas =>
    {
        var easel = new Easel(canvas);
        using var tag = Cutouts.Rounded(SKRect.Create(0.5f, 0.5f, 47, 18.6f), 5);
        easel.Fill(tag, "#B93A2A", 1, 0, 1.4f);
        easel.Gradient(tag, ["#F0765F", "#DB4F3B"]);
        easel.Fibre(tag, 0.55f);
    });

    static Texture Fibre()
    {
        const int side = (int)(FibreSide * Easel.PixelsPerUnit);
        var tile = Texture.Paint(side, side, mips: true, painter: canvas =>
        {
            canvas.Scale(Easel.PixelsPerUnit);
            // One unit larger than the tile on every side, which keeps the shape's own edges out
            // of the picture, where they would show as seams.
            using var all = Cutouts.Rounded(SKRect.Create(-1, -1, FibreSide + 2, FibreSide + 2), 0);
            new Easel(canvas).Fibre(all, 0.8f);
        });
        (tile.Wrap, tile.DropsPixels) = (TextureWrap.Repeat, true);
        return tile;
    }

    /// <summary>Slanting bands, 8 units wide.</summary>
    static Texture Stripes()
    {
        var tile = new Texture(StripePeriod, StripePeriod) { Name = "stripes" };
        for (int i = 0; i < StripePeriod * StripePeriod; i++)
        {
            // The sum of column and row wraps at the tile's own period, so the bands run on
            // unbroken into the next tile.
            float along = (i % StripePeriod + i / StripePeriod) % StripePeriod;
            // Positive in the light band and negative in the dark, each 34 texels along a row,
            // which is 24 across the slant, or 8 units at three texels a unit. The half and the
            // quarter are whole-number divisions, so the period should stay a multiple of 4.
            float light = MathF.Abs(along - StripePeriod / 2) - StripePeriod / 4;
            tile.SetPixel(
                i % StripePeriod, i / StripePeriod, Colour.Lerp(Colour.Hex(0xF4EAD6), Colour.Hex(0xF8F0E0), Maths.Clamp01(light + 0.5f)));
        }
        return tile;
    }
}
