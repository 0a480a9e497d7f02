/*
 * Tests the canvas: how rectangles are laid out, in what order graphics are drawn, when work is
 * redone, and how text, slices, fills and clips come out in pixels. Each test builds its own small
 * tree inside Rig.Run, mostly through Box, Paint and Write, and then checks either the computed
 * layout or single pixels of a picture. Positions count from the lower left, with y upwards.
 */
namespace EngineTests;

public class CanvasTests
{
    static readonly Colour Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    [Fact]
    public void RectanglesFollowAnchorsPivotTurnAndScale() => Rig.Run(200, 100, () =>
    {
        var canvas = Canvas.Create("canvas");
        canvas.ScaleFactor = 2;
        var panel = CanvasRect.Create("panel", canvas.Node);
        (panel.AnchorMin, panel.AnchorMax) = (Vector2.Zero, new Vector2(1, 0.5f));
        (panel.OffsetMin, panel.OffsetMax) = (new Vector2(10, 5), new Vector2(-10, 0));
        var arm = Box(panel, 0, 0, 10, 2);
        (arm.Rotation, arm.Scale) = (90, new Vector2(3, 1));

        // At a scale of 2 the screen of 200 by 100 is a canvas of 100 by 50. The panel's anchors
        // span 100 by 25 of it, and the offsets take 20 off the width and 5 off the height.
        Assert.Equal(new Vector2(80, 20), panel.Area.Size);
        // The point (10, 0) is stretched to (30, 0), turned to (0, 30) and moved by the panel's
        // corner (10, 5) to (10, 35) on the canvas, which is (20, 70) in pixels.
        Near.Equal(new Vector2(20, 70), Vector2.Transform(new Vector2(10, 0), arm.ToScreen));
        Near.Equal(new Vector2(10, 35), arm.PointIn(canvas.Rect, new Vector2(10, 0)));
        Near.Equal(new Vector2(10, 0), canvas.Rect.PointIn(arm, new Vector2(10, 35)));
        // Turned by 90 degrees, the arm lies to the left of its pivot, from x = 16 to 20 and y =
        // 10 to 70 in pixels, so 18 is inside and 22 is not.
        Assert.True(arm.Covers(new Vector2(18, 60)));
        Assert.False(arm.Covers(new Vector2(22, 60)));

        Screen.Resize(400, 100);
        // The canvas is now 200 wide, less the same 20 of offsets.
        Assert.Equal(180, panel.Area.Width);
    });

    [Fact]
    public void TheOrderOfDrawingFollowsEveryChangeOfTheTree() => Rig.Run(() =>
    {
        Canvas canvas = Canvas.Create("canvas"), other = Canvas.Create("other");
        Picture a = Paint(canvas, Red), b = Paint(canvas, Green), child = Paint(a, Blue);
        // A parent comes before its children, and they come before its next sibling.
        Assert.Equal([a, child, b], canvas.Graphics);
        b.Node.SiblingIndex = 0;
        Assert.Equal([b, a, child], canvas.Graphics);
        a.Enabled = false;
        // Disabling the graphic takes out only itself; its child is still drawn. Making the node
        // inactive, further down, takes the child out as well.
        Assert.Equal([b, child], canvas.Graphics);
        Assert.Empty(other.Graphics);
        a.Node.SetParent(other.Node);
        Assert.Equal([b], canvas.Graphics);
        // The moved parent is still disabled, so only the child turns up in the other canvas.
        Assert.Equal([child], other.Graphics);
        a.Node.Active = false;
        b.Node.DestroyNow();
        Assert.Empty(canvas.Graphics.Concat(other.Graphics));
    });

    [Fact]
    public void AnIdleCanvasDoesNothingAndAChangedTextRebuildsOnlyItself() => Rig.Run(() =>
    {
        Canvas canvas = Canvas.Create("canvas"), other = Canvas.Create("other");
        Label cash = Write(canvas, "$10"), title = Write(canvas, "Shop");
        Write(other, "Hint");
        (int, int, int, int) Work()
        {
            // The counters only ever grow, so each expected tuple holds totals since the start,
            // and a number that stays the same means no work was done.
            Rig.Frames();
            Canvas.PrepareAll();
            return (canvas.Arrangements, other.Arrangements, cash.Rebuilds, title.Rebuilds);
        }

        Assert.Equal((1, 1, 1, 1), Work());
        (title.Text, title.Rect.Position, title.Colour) = ("Shop", title.Rect.Position, Red);
        // The same text, the same position and a new colour cause neither an arrangement nor a
        // rebuild.
        Assert.Equal((1, 1, 1, 1), Work());
        cash.Text = "$11";
        Assert.Equal((1, 1, 2, 1), Work());
        title.Rect.Position += Vector2.One;
        // Moving a label arranges its own canvas again but leaves its text as it was built.
        Assert.Equal((2, 1, 2, 1), Work());
    });

    [Fact]
    public void ACloneKeepsItsPlaceAndLivesItsOwnLife() => Rig.Run(() =>
    {
        var canvas = Canvas.Create("canvas");
        var original = new Node("label", canvas.Node).Add(new Label { Text = "one" });
        original.Rect.Size = new Vector2(70, 30);
        var copy = original.Node.Clone(canvas.Node).Get<Label>()!;
        copy.Text = "eleven";

        Assert.Equal(new Vector2(70, 30), copy.Rect.Size);
        // "one" has 3 characters and "eleven" has 6, so the copy's text didn't reach the original.
        Assert.Equal((3, 6), (original.Layout.Characters, copy.Layout.Characters));
    });

    [Fact]
    public void ALongTextShrinksAndThenIsCut() => Rig.Run(() =>
    {
        var label = Write(Canvas.Create("canvas"), "Gramophone");
        (label.Size, label.ShrinkTo, label.Ellipsis) = (40, 20, true);
        // The box from Write is 100 wide. The text shrinks just far enough to fill it, and all ten
        // letters remain.
        Assert.InRange(label.Layout.Width, 95, 100);
        Assert.Equal(10, label.Layout.Glyphs.Length);

        label.Text = "Gramophone with a horn";
        // Even at the smallest size allowed the text is too wide, so the size stops at 20 and the
        // end gives way to an ellipsis.
        Assert.Equal(label.Font.Em(20), label.Layout.Em);
        Assert.InRange(label.Layout.Width, 80, 100);
        Assert.Equal(label.Font.Glyph('…', label.Weight), label.Layout.Glyphs[^1].Glyph);
    });

    [Fact]
    public void LayersAreDrawnBySortOrderAndBlendedAsLight() => Rig.Run(100, 100, () =>
    {
        Paint(Canvas.Create("high", 5), Green, 0, 0, 20, 100);
        var low = Canvas.Create("low", 1);
        Paint(low, Red, 0, 0, 50, 100);
        var lifted = Paint(low, Blue, 0, 0, 10, 100);
        lifted.Node.Add(new Canvas { SortOrder = 9 });
        var veil = Paint(low, Colour.White.WithAlpha(0.5f), 60, 0, 40, 100);
        Paint(veil, Colour.White, 0, 0, 40, 20).Node.Add(new OpacityGroup { Opacity = 0 });

        var picture = Rig.Picture();
        // At x = 5 all three layers overlap and order 9 wins; at 15 order 5 lies over order 1; at
        // 30 only the red one is left.
        Rig.ExpectPixel(picture, 5, 50, Blue);
        Rig.ExpectPixel(picture, 15, 50, Green);
        Rig.ExpectPixel(picture, 30, 50, Red);
        // Half-opaque white over black is 0.5 as light, which is brighter once converted to sRGB.
        // The white child also covers this pixel, and its opacity of 0 must keep it from adding
        // anything.
        Rig.ExpectPixel(picture, 80, 10, new Colour(0.5f, 0.5f, 0.5f).Srgb);

        lifted.Node.Get<Canvas>()!.Enabled = false;
        // Without a canvas of its own the blue picture falls back to order 1, below the green one.
        Rig.ExpectPixel(Rig.Picture(), 5, 50, Green);
    });

    [Fact]
    public void SlicesKeepTheirBordersAndFillsRunClockwise() => Rig.Run(100, 100, () =>
    {
        var frame = new Texture(3, 3) { Filter = TextureFilter.Point };
        // The bottom row is blue, the centre green and the rest red, so a pixel's colour tells
        // which slice it came from.
        for (int i = 0; i < 9; i++)
            frame.SetPixel(i % 3, i / 3, i == 4 ? Green : i < 3 ? Blue : Red);
        var canvas = Canvas.Create("canvas");
        var sliced = Paint(canvas, Colour.White, 0, 0, 100, 50);
        (sliced.Sprite, sliced.Sliced) = (new Sprite(frame) { Border = new Border(1), Density = 20 }, true);
        var dial = Paint(canvas, Colour.White, 0, 50, 50, 50);
        (dial.Fill, dial.FillAmount) = (PictureFill.ClockwiseFromTop, 0.375f);

        var picture = Rig.Picture();
        // The border of one texel is drawn 5 pixels wide here, so x = 4 is still the red left edge
        // and x = 5 the green centre.
        Rig.ExpectPixel(picture, 4, 25, Red);
        Rig.ExpectPixel(picture, 5, 25, Green);
        Rig.ExpectPixel(picture, 50, 4, Blue);
        // The fill of 0.375 is 135 degrees clockwise from the top, around the dial's centre at
        // (25, 75). The four points lie at about 14, 117, 166 and 346 degrees, so the first two
        // are filled and the others are not.
        Rig.ExpectPixel(picture, 30, 95, Colour.White);
        Rig.ExpectPixel(picture, 45, 65, Colour.White);
        Rig.ExpectPixel(picture, 30, 55, Colour.Black);
        Rig.ExpectPixel(picture, 20, 95, Colour.Black);

        frame.Destroy();
        // A picture whose texture has been destroyed draws nothing, and must not fail.
        Rig.ExpectPixel(Rig.Picture(), 50, 25, Colour.Black);
    });

    [Fact]
    public void ClipsInsideClipsLeaveWhatBothLeave() => Rig.Run(100, 100, () =>
    {
        var window = Box(Canvas.Create("canvas"), 0, 0, 50, 100);
        window.Node.Add<RectClip>();
        var disc = Paint(window, Red, 0, 0, 100, 100);
        disc.Sprite = Sprite.Paint(100, 100, canvas => canvas.DrawCircle(50, 50, 50, new SkiaSharp.SKPaint()), pixelsPerUnit: 1);
        disc.Node.Add(new ShapeClip { ShowsShape = false });
        Paint(disc, Green, -50, -50, 200, 200);

        var picture = Rig.Picture();
        // x = 49 is the last column inside the window, which is 50 wide. The point (8, 8) is
        // inside the window too, but some 59 from the disc's centre, beyond its radius of 50.
        Rig.ExpectPixel(picture, 49, 50, Green);
        Rig.ExpectPixel(picture, 50, 50, Colour.Black);
        Rig.ExpectPixel(picture, 8, 8, Colour.Black);
    });

    [Theory]
    [InlineData("Quy ữ", 0)]
    [InlineData("مبلغ 12", 0)]
    [InlineData("श्री 時計", 3)]
    public void InkIsDrawnWhereItWasMeasured(string text, float outline) => Rig.Run(300, 120, () =>
    {
        // The hidden tail is laid out with the rest but is fully transparent, so it must leave no
        // ink in the picture.
        var label = Box(Canvas.Create("canvas"), 0, 0, 300, 120).Node.Add(new Label { Text = text + "<color=#0000>hidden", Size = 50 });
        label.Outline = outline > 0 ? new Rim(Red, outline) : null;
        var picture = Rig.Picture();
        // Set after the picture was taken, so it only bears on the ink that is measured, which
        // then leaves out the tail.
        label.VisibleCharacters = text.Length;
        var ink = label.Ink!.Value.Grown(outline);

        // The box around all pixels with enough red in them. The rim is red, so it counts as ink,
        // which is why the measured ink was grown by the outline.
        var drawn = Enumerable.Range(0, 300 * 120).Select(i => new Rect(i % 300, i / 300, 1, 1))
            .Where(pixel => picture.GetPixel((int)pixel.X, (int)pixel.Y).R > 0.4f).Aggregate((a, b) => a.With(b));
        Near.Equal(ink.Min, drawn.Min, 1.3f);
        Near.Equal(ink.Max, drawn.Max, 1.3f);
    });

    [Fact]
    public void ATreeOrACamerasCanvasIsDrawnIntoATargetAndNotOverTheScreen() => Rig.Run(100, 100, () =>
    {
        var camera = new Node("camera").Add(new Camera { Enabled = false, Background = Colour.Black, Grade = null });
        var canvas = Canvas.Create("canvas");
        canvas.Camera = camera;
        var half = Paint(canvas, Red, 0, 50, 100, 50);
        Paint(half, Green, 0, 0, 50, 25);
        var target = new RenderTarget(20, 20);

        // The red half would cover this point if the camera's canvas were drawn on the screen as
        // well.
        Rig.ExpectPixel(Rig.Picture(), 75, 75, Colour.Black);
        camera.DrawInto(target);
        // The target is a fifth of the screen's size, so the red upper half begins at y = 10.
        Rig.ExpectPixel(target.Read(), 15, 15, Red);
        Rig.ExpectPixel(target.Read(), 5, 5, Colour.Black);
        Canvas.DrawTree(half.Rect, target);
        // Here the half itself, 100 by 50, fills the whole target, so its green quarter takes up
        // the lower left 10 by 10.
        Rig.ExpectPixel(target.Read(), 5, 5, Green);
        Rig.ExpectPixel(target.Read(), 15, 5, Red);
    });

    /// <summary>From the parent's lower left.</summary>
    static CanvasRect Box(CanvasPart parent, float x, float y, float width, float height)
    {
        var rect = CanvasRect.Create("box", parent.Node);
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        (rect.Position, rect.Size) = (new Vector2(x, y), new Vector2(width, height));
        return rect;
    }

    /// <summary>
    /// Returns the picture rather than its rectangle, so it can serve as the parent of further
    /// ones.
    /// </summary>
    static Picture Paint(CanvasPart parent, Colour colour, float x = 0, float y = 0, float width = 10, float height = 10) =>
        Box(parent, x, y, width, height).Node.Add(new Picture { Colour = colour });

    /// <summary>
    /// The shrinking test relies on the width of 100.
    /// </summary>
    static Label Write(CanvasPart parent, string text) => Box(parent, 0, 0, 100, 40).Node.Add(new Label { Text = text });
}
