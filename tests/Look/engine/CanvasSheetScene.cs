/*
 * Draws a sheet of captioned cards, each trying one ability of the canvas. Show creates the canvas
 * and its paper, then calls Cell for the next free card and hands the inner rectangle to a method
 * that fills it. The counter in cells decides the place, so the order of the calls is the order on
 * the sheet. One painted landscape is shared by the cells that need a picture or something to cut
 * off.
 */
using SkiaSharp;

namespace Look;

/// <summary>Each thing that a canvas can do, in a cell of its own.</summary>
sealed class CanvasSheetScene : Exhibit
{
    /// <summary>
    /// Three columns of 150 with 12.5 at both sides make the paper's 475; five rows of 164 with 12
    /// above and below make its 844. A sixteenth cell would fall off the paper.
    /// </summary>
    const float CellWidth = 150, CellHeight = 164;

    static readonly Colour Orange = Colour.Hex(0xE0782E), Blue = Colour.Hex(0x3E8FD0), Green = Colour.Hex(0x67B23A);
    static readonly Colour Track = Colour.Hex(0xE3D3B4);

    readonly Sprite landscape = Sprite.Paint(120, 80, PaintLandscape);
    Canvas sheet = null!;
    int cells;

    protected override void Show()
    {
        sheet = Canvas.Create("sheet");
        // With this factor the methods can measure in units of the 475 by 844 sheet, whatever the
        // size of the picture.
        sheet.ScaleFactor = Scale;
        UiKit.Rect("paper", sheet, Colour.Hex(0xF1E4C8), 0, 0, 475, 844);
        NineSlice(Cell("nine-slice"));
        SmallSlices(Cell("shrunk borders"));
        Gradient(Cell("gradient, aspect"));
        RadialFill(Cell("radial fill"));
        StraightFill(Cell("straight fill"));
        Turned(Cell("turned, scaled"));
        Clipped(Cell("clip"), softness: 0, degrees: 0);
        Clipped(Cell("soft clip"), softness: 18, degrees: 0);
        Clipped(Cell("turned clip"), softness: 0, degrees: 9);
        ShapeClipped(Cell("clip by shape"), UiKit.Circle());
        ShapeClipped(Cell("by a sliced shape"), UiKit.Round(22));
        Faded(Cell("group opacity"));
        Shadowed(Cell("shadow, outline"));
        Fitted(Cell("shrink, ellipsis"));
        IntoTarget(Cell("into a target"));
    }

    CanvasRect Cell(string caption)
    {
        // The counter is raised while y is worked out, after x has used it. With 4 cells placed,
        // the next gets column 1 and row 1, so x = 162.5 and y = 176.
        float x = 12.5f + cells % 3 * CellWidth, y = 12 + cells++ / 3 * CellHeight;
        var cell = Paper.Card.Put(caption, sheet, x + 5, y + 4, CellWidth - 10, CellHeight - 12);
        UiKit.Txt("caption", cell, 15, Paper.BodyInk, TextAnchor.MiddleCentre, 0, 124, 140, 22).Text = caption;
        // The card is 140 wide, so 14 on both sides leaves 112. The methods below reckon with this
        // room of 112 by 106.
        return UiKit.Place(UiKit.NewRect("inside", cell), 14, 14, 112, 106);
    }

    static void NineSlice(CanvasRect cell)
    {
        UiKit.Rect("wide", cell, Orange, 0, 0, 112, 36, UiKit.Round(12));
        UiKit.Rect("tall", cell, Blue, 0, 44, 36, 62, UiKit.Round(12));
        UiKit.Rect("dense", cell, Green, 44, 44, 68, 62, UiKit.Round(12)).BorderDensity = 0.5f;
    }

    static void SmallSlices(CanvasRect cell)
    {
        // The bars shrink from 112 by 24 to 28 by 15. Two borders of 12 just fit the first one's
        // height; the lower ones have too little room for them.
        for (int i = 0; i < 4; i++)
            UiKit.Rect("bar", cell, Blue, 0, i * 28, 112 - i * 28, 24 - i * 3, UiKit.Round(12));
    }

    void Gradient(CanvasRect cell)
    {
        UiKit.Img("gradient", cell, UiKit.VGradient([(0, Blue), (0.6f, Colour.White), (1, Orange)]), 0, 0, 30, 106);
        UiKit.Rect("box", cell, Track, 38, 0, 74, 106);
        // The zeros are replaced by PlaceCentre. A landscape of 120 by 80 in a box of 74 by 106 is
        // bound by its width and comes out about 49 high, with the track colour above and below.
        UiKit.PlaceCentre(UiKit.Img("kept", cell, landscape, 0, 0, 0, 0), 75, 53, 74, 106).Node.Get<Picture>()!.KeepAspect = true;
    }

    static void RadialFill(CanvasRect cell)
    {
        foreach (var (i, amount) in new[] { 0.1f, 0.375f, 0.62f, 0.9f }.Index())
        {
            var track = UiKit.Rect("track", cell, Track, 4 + i % 2 * 55, i / 2 * 55, 49, 49, UiKit.Circle());
            var pie = UiKit.Rect("pie", track, Orange, 0, 0, 49, 49, UiKit.Circle());
            (pie.Fill, pie.FillAmount) = (PictureFill.ClockwiseFromTop, amount);
        }
    }

    static void StraightFill(CanvasRect cell)
    {
        // Bar and track have the same size and shape, so the track shows through where the fill of
        // 0.62 ends: after about 69 of 112 units for the level bar.
        foreach (var (fill, x, y, w, h) in new[] { (PictureFill.FromLeft, 0, 4, 112, 18), (PictureFill.FromBottom, 36, 34, 40, 70) })
        {
            var bar = UiKit.Rect("bar", UiKit.Rect("track", cell, Track, x, y, w, h, UiKit.Round(9)), Green, 0, 0, w, h, UiKit.Round(9));
            (bar.Fill, bar.FillAmount) = (fill, 0.62f);
        }
    }

    static void Turned(CanvasRect cell)
    {
        // Turned and scaled as a whole, the plate takes its child, the word, along.
        var plate = UiKit.PlaceCentre(UiKit.Rect("plate", cell, Colour.Hex(0xC2413A), 0, 0, 0, 0), 56, 53, 84, 60);
        (plate.Rotation, plate.Scale) = (12, new Vector2(1.15f, 0.9f));
        UiKit.Txt("word", plate, 28, Colour.White, TextAnchor.MiddleCentre, 0, 0, 84, 60).Text = "PAID";
    }

    void Clipped(CanvasRect cell, float softness, float degrees)
    {
        var window = UiKit.PlaceCentre(UiKit.NewRect("window", cell), 56, 53, 100, 76);
        window.Rotation = degrees;
        // Softness is set across the width alone; the upper and lower edges stay hard.
        window.Node.Add(new RectClip { Softness = new Vector2(softness, 0) });
        FillWithLandscape(window);
    }

    void ShapeClipped(CanvasRect cell, Sprite shape)
    {
        var window = UiKit.Rect("window", cell, Colour.White, 6, 3, 100, 100, shape);
        window.Node.Add(new ShapeClip { ShowsShape = false });
        FillWithLandscape(window.Rect);
    }

    void FillWithLandscape(CanvasRect window)
    {
        // Picture and words reach past the window on purpose. Against a width of 100 the picture
        // runs from -30 to 135, so a clip that fails is seen at once.
        UiKit.Img("view", window, landscape, -30, -6, 165, 110);
        UiKit.Txt("words", window, 20, Colour.White, TextAnchor.MiddleCentre, -30, 54, 160, 24).Text = "over the edge";
    }

    static void Faded(CanvasRect cell)
    {
        CanvasPart parent = cell;
        for (int i = 0; i < 3; i++)
        {
            // Each step becomes the parent of the next, so the offset of 37 adds up to 0, 37 and
            // 74, and the opacities multiply to 1, 0.6 and 0.36. The label states the product that
            // should be seen.
            parent = UiKit.Rect("step", parent, Blue, 0, i == 0 ? 0 : 37, 112, 32, UiKit.Round(8));
            parent.Node.Add(new OpacityGroup { Opacity = i == 0 ? 1 : 0.6f });
            UiKit.Txt("share", parent, 18, Colour.White, TextAnchor.MiddleCentre, 0, 0, 112, 32).Text = $"{MathF.Pow(0.6f, i):0%}";
        }
    }

    static void Shadowed(CanvasRect cell)
    {
        foreach (var (i, icon) in new[] { Icons.Tick, Icons.Padlock, Icons.Again, Icons.Play }.Index())
        {
            var sign = UiKit.Rect("icon", cell, i < 2 ? Green : Orange, 6 + i % 2 * 52, i / 2 * 54, 48, 48, icon.Cut(48, 48));
            if (i < 2)
                UiKit.PictureShadow(sign, Colour.Hex(0x3F7F22), 0, 3);
            else
                sign.Outline = new Rim(Paper.TitleInk, 1.2f);
        }
    }

    static void Fitted(CanvasRect cell)
    {
        // The three lengths try the label at its full size of 26, on the way down to 19, and past
        // that limit, where the ellipsis has to step in.
        foreach (var (i, words) in new[] { "Toaster", "Gramophone", "Instant camera with flash" }.Index())
        {
            var box = UiKit.Rect("box", cell, Track, 0, i * 37, 112, 32, UiKit.Round(6));
            var label = UiKit.Txt("words", box, 26, Paper.TitleInk, TextAnchor.MiddleCentre, 6, 0, 100, 32);
            (label.Text, label.ShrinkTo, label.Ellipsis) = (words, 19, true);
        }
    }

    void IntoTarget(CanvasRect cell)
    {
        // This tree hangs on no canvas and reaches the sheet through the target alone. The target
        // has twice the tree's 112 by 106 in both directions, and the four copies of 56 by 53 fill
        // the cell.
        var tree = UiKit.Place(UiKit.NewRect("tree", null), 0, 0, 112, 106);
        ShapeClipped(tree, UiKit.Circle());
        var target = new RenderTarget(224, 212);
        Canvas.DrawTree(tree, target, Colour.Clear);
        for (int i = 0; i < 4; i++)
            UiKit.Img("copy", cell, null, i % 2 * 56, i / 2 * 53, 56, 53).Texture = target;
    }

    /// <summary>
    /// Painted from back to front: sky, sun, far hill, near hill. Both hills run down to the lower
    /// edge at 80, so no sky shows beneath them.
    /// </summary>
    static void PaintLandscape(SKCanvas canvas)
    {
        var easel = new Easel(canvas);
        easel.Gradient(Cutouts.Rounded(SKRect.Create(120, 80), 0), ["#6DB2E8", "#D8EEF8"]);
        easel.Fill(Cutouts.Pill(SKRect.Create(62, 12, 20, 20)), "#FFD84A");
        easel.Fill(SKPath.ParseSvgPathData("M0 46 Q30 20 62 44 T120 38 V80 H0 Z"), "#86C957");
        easel.Fill(SKPath.ParseSvgPathData("M0 52 Q40 36 70 46 T120 44 V80 H0 Z"), "#3F7F22");
    }
}
