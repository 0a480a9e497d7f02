/*
 * Draws small scenes on a VCanvas, reads the finished picture back and compares chosen pixels, so
 * blending, gradients, shadows, clips and glyphs are judged by their result. Simple scenes go
 * through Expect, which has Render paint a canvas of Side × Side pixels and then checks a list of
 * points; the letter tests call Render and read the texture themselves. The later tests open a
 * whole Table, let frames pass through Rig and look at the screen, where a point of the game must
 * first be mapped by the view.
 */
namespace MiniGameTests;

/// <summary>What the shader and the depth rules make of the canvas's triangles.</summary>
public class CanvasPictureTests
{
    const int Side = 100;

    static readonly Colour Grey = new(0.5f, 0.5f, 0.5f);
    static readonly Colour Red = new(1, 0, 0);

    /// <summary>
    /// Pixels are named as the canvas counts them, with y going down from the top. The texture is
    /// read from the bottom row up, hence Side - 1 - y: canvas row 5 is texture row 94.
    /// </summary>
    static void Expect(Action<VCanvas> draw, params (int X, int Y, Colour Colour)[] pixels) => Rig.Run(() =>
    {
        var picture = Render(draw);
        foreach (var (x, y, colour) in pixels)
            Rig.ExpectPixel(picture, x, Side - 1 - y, colour, tolerance: 3);
    });

    static Texture Render(Action<VCanvas> draw)
    {
        // With both scales at 1, a canvas unit is one pixel and blurs and offsets count in full,
        // which the expected pixels below rely on.
        using var ctx = new VCanvas(new MiniFonts()) { Width = Side, Height = Side, PixelScale = 1, ShadowScale = 1 };
        using var surface = new CanvasSurface();
        return surface.Render(ctx, Side, Side, draw).Read();
    }

    static Colour Level(float value) => new(value, value, value);

    /// <summary>
    /// (12, 12) lies in the bands of both rectangles, 5 to 15 on either axis. One blend of half
    /// white gives 0.5, while a blend per rectangle would give 0.75. The opaque fill replaces the
    /// stroke at (56, 60), and the lighter one adds to it at (63, 60): 0.5 + 0.25 = 0.75.
    /// </summary>
    [Fact]
    public void OneStrokeBlendsOnceAndLighterAdds() => Expect(ctx =>
    {
        (ctx.StrokeStyle, ctx.LineWidth) = (Colour.White.WithAlpha(0.5f), 10);
        ctx.Rect(10, 10, 30, 30);
        ctx.Rect(10, 10, 50, 50);
        ctx.Stroke();
        ctx.FillStyle = Level(0.25f);
        ctx.FillRect(50, 50, 8, 20);
        ctx.Lighter = true;
        ctx.FillRect(62, 50, 20, 20);
    }, (12, 12, Grey), (25, 25, Colour.Black), (56, 60, Level(0.25f)), (63, 60, Level(0.75f)));

    [Fact]
    public void GradientsLieInTheCoordinatesOfTheFill() => Expect(ctx =>
    {
        var ramp = new Gradient().Stop(0, Colour.Black).Stop(1, Colour.White);
        // The half unit puts pixel centres on whole user coordinates: pixel 30 has its centre at
        // 30.5, and (30.5 - 10.5) / 2 = 10, a quarter of the way along the 40 units of the ramp.
        // Pixel 95 is past the end and keeps the last colour.
        ctx.Translate(10.5f, 0.5f);
        ctx.Scale(2, 2);
        ctx.FillStyle = ramp.Along(0, 0, 40, 0);
        ctx.FillRect(-5, 0, 50, 10);
        // The circles run from radius 0 at (10, 30) to radius 20 around (20, 30), so the ramp is
        // lopsided. Its middle lies at x = 25 to the right but already at x = 5 to the left, which
        // are pixels 60 and 20.
        ctx.FillStyle = ramp.Between(10, 30, 0, 20, 30, 20);
        ctx.FillRect(-5, 10, 50, 40);
    }, (30, 5, Level(0.25f)), (95, 5, Colour.White), (30, 60, Colour.Black), (60, 60, Grey), (20, 60, Grey), (95, 95, Colour.White));

    [Fact]
    public void AShadowFallsOffLikeABellCurve() => Expect(ctx =>
    {
        (ctx.ShadowColor, ctx.ShadowBlur, ctx.ShadowOffsetX, ctx.ShadowOnly) = (Colour.White, 10, 10.5f, true);
        // The offset moves the right edge from 70 to 80.5, the centre of pixel 80, so exactly half
        // the shadow is left there. Blur 10 means a standard deviation of 5: pixels 85 and 75 are
        // one deviation outside and inside, where a normal distribution gives 0.159 and 0.841.
        ctx.RoundRect(10, 10, 60, 80, 12);
        ctx.Fill();
    }, (50, 50, Colour.White), (80, 50, Grey), (85, 50, Level(0.159f)), (75, 50, Level(0.841f)), (98, 50, Colour.Black));

    [Fact]
    public void AMaskHidesOnlyItsOwnFill() => Expect(ctx =>
    {
        ctx.FillStyle = Grey;
        ctx.FillRect(0, 0, Side, Side);
        ctx.FillStyle = Colour.White;
        // The ring is white at (50, 32), but the hole at (50, 45) keeps the grey beneath. The red
        // bar drawn afterwards must show in full, so the hole may not linger as a mask for later
        // fills.
        ctx.FillCircleLessCircle(50, 50, 20, 6);
        ctx.FillStyle = Red;
        ctx.FillRect(40, 60, 20, 5);
    }, (50, 32, Colour.White), (50, 45, Grey), (50, 62, Red));

    [Fact]
    public void ClipsNarrowEachOtherUntilRestored() => Expect(ctx =>
    {
        ctx.FillStyle = Colour.White;
        ctx.Circle(50, 50, 40);
        ctx.Clip();
        ctx.Save();
        ctx.RoundRect(50, 0, 50, 50, 0);
        // Only the part of the circle in the upper right quarter is left. (88, 12) is in the
        // quarter but outside the circle, (40, 40) the other way round, and both stay black.
        ctx.Clip();
        ctx.FillRect(0, 0, Side, Side);
        // This circle touches neither earlier clip, so nothing is left to paint on. Were it to
        // replace them instead of narrowing them, the red fill would show at (5, 95).
        ctx.Circle(5, 95, 4);
        ctx.Clip();
        ctx.FillStyle = Red;
        ctx.FillRect(0, 0, Side, Side);
        // This brings back the clip of the big circle alone and also the white fill style, so (50,
        // 80) turns white while (5, 95), outside the circle, stays black.
        ctx.Restore();
        ctx.FillRect(0, 70, Side, 30);
    }, (60, 40, Colour.White), (88, 12, Colour.Black), (40, 40, Colour.Black), (50, 80, Colour.White), (5, 95, Colour.Black));

    [Fact]
    public void MoreGradientsThanTheAtlasHasRowsKeepTheirColours() => Expect(ctx =>
    {
        // A gradient with a single stop is one flat colour, and no two of the 1200 are alike. They
        // fill 12 rows of 100 pixels, so i = 512 lands on (12, 5) with the bytes 24, 100, 9. A row
        // reused too early would recolour pixels drawn before it.
        for (int i = 0; i < 1200; i++)
        {
            ctx.FillStyle = new Gradient().Stop(0, Colour.FromBytes(i % 100 * 2, i / 100 * 20, 9));
            ctx.FillRect(i % 100, i / 100, 1, 1);
        }
    }, (30, 0, Colour.FromBytes(60, 0, 9)), (12, 5, Colour.FromBytes(24, 100, 9)), (99, 11, Colour.FromBytes(198, 220, 9)));

    [Theory]
    [InlineData(12)]
    [InlineData(40)]
    public void LettersAreAsCrispAsTheirOutlines(float size) => Rig.Run(() =>
    {
        var font = new FontSpec(FontFace.Sans, 700, size);
        var picture = Render(ctx =>
        {
            (ctx.Font, ctx.FillStyle) = (font, Colour.White);
            ctx.FillText("g", 20, 60);
        });
        // The glyph's own coverage is the yardstick. The baseline at y = 60 is row 40 from the
        // bottom, and Left and Bottom place the coverage relative to the pen. The average
        // difference may be 4 % of full white, so single edge pixels may differ more.
        var exact = Fonts.Sans.Glyph('g', 700)!.Coverage(size);
        float error = exact.Pixels.Select((cover, i) =>
            MathF.Abs(cover / 255f - picture.GetPixel(20 + exact.Left + i % exact.Width, 40 + exact.Bottom + i / exact.Width).R)).Average();
        Assert.InRange(error, 0, 0.04f);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AClipCutsLettersOnlyWhenAskedTo(bool cuts) => Rig.Run(() =>
    {
        Texture whole = Render(Letter), clipped = Render(ctx =>
        {
            // The clip leaves the columns below 45. With ClipsText set, the columns from 45 on
            // must be empty; without it, the picture must equal the unclipped one everywhere.
            ctx.RoundRect(0, 0, 45, Side, 0);
            ctx.Clip();
            ctx.ClipsText = cuts;
            Letter(ctx);
        });
        for (int x = 0; x < Side; x += 3)
        {
            for (int y = 0; y < Side; y += 3)
                Assert.Equal(cuts && x >= 45 ? 0 : whole.GetPixel(x, y).R, clipped.GetPixel(x, y).R, 0.05f);
        }

        static void Letter(VCanvas ctx)
        {
            ctx.Rotate(0.2f);
            Pen.Txt(ctx, "R", 55, 40, 70, 700, Colour.White);
        }
    });

    [Fact]
    public void LettersFromTwoPagesOfTheAtlasShowInOneFrame() => Rig.Run(() =>
    {
        var font = new FontSpec(FontFace.Sans, 700, 40);
        var firstPage = GlyphAtlas.Find(Fonts.Sans.Glyph('█', 700)!).Page;
        // Looking up a glyph gives it a place in the atlas, so this walks through new characters
        // until one lands on another page. The circle looked up afterwards is then expected on a
        // page other than the block's.
        for (int letter = '一'; GlyphAtlas.Find(Fonts.Sans.Glyph(letter)!).Page == firstPage;)
            letter++;
        var picture = Render(ctx =>
        {
            (ctx.Font, ctx.FillStyle) = (font, Colour.White);
            ctx.FillText("█", 0, 70);
            ctx.FillText("⬤", 55, 70);
            // The last vertex belongs to the circle. Slot 1 proves that it really uses a second
            // page, without which the pixels below would prove nothing.
            Assert.Equal(1, ctx.Vertices.U1[^1].X);
        });
        var dot = Fonts.Sans.Glyph('⬤', 700)!.Ink;
        Rig.ExpectPixel(picture, 15, 50, Colour.White);
        // Ink is measured in ems, so it is multiplied by the size 40 and added to the pen at (55,
        // 30), counted from the bottom. The centre must be white and the corner of the ink box
        // black, which tells a round glyph from a filled box.
        Rig.ExpectPixel(picture, 55 + (int)(40 * dot.Centre.X), 30 + (int)(40 * dot.Centre.Y), Colour.White);
        Rig.ExpectPixel(picture, 56 + (int)(40 * dot.X), 31 + (int)(40 * dot.Y), Colour.Black);
    });

    [Fact]
    public void TheViewCoversTheScreenFollowsItsSizeAndFadesAway() => Rig.Run(120, 211, () =>
    {
        // The white lies under the view, so it shows through at the end only if the view has faded
        // away completely.
        Display.AddOverlay(900, _ => Gpu.Clear(Colour.White));
        var table = new Table();
        var colour = Css.C("#c98a4b");
        table.Game.OnDraw = ctx =>
        {
            ctx.FillStyle = colour;
            ctx.FillRect(0, 300, 100, 100);
        };
        Rig.Seconds(0.3);
        foreach (int width in new[] { 120, 300 })
        {
            Screen.Resize(width, 211);
            Rig.Frames();
            // The point is mapped again after the resize, since the same game point falls on
            // another pixel at the new width.
            var at = table.View.ScreenPointOfGame(new Pt(50, 350));
            Rig.ExpectPixel(Rig.Picture(), (int)at.X, (int)at.Y, colour, tolerance: 1);
        }
        table.Session.FinishWin();
        Rig.Seconds(0.3);
        Rig.ExpectPixel(Rig.Picture(), 150, 100, Colour.White);
    });

    [Fact]
    public void ABoardThatChangesAtOnceFadesFromItsLastPicture() => Rig.Run(120, 211, () =>
    {
        var table = new Table();
        float shade = 1;
        table.Game.OnDraw = ctx => Pen.Slab(ctx, 0, 300, 100, 100, 0, new Colour(shade, shade, shade));
        Rig.Seconds(0.3);
        Assert.Equal(1, Shown(), 0.02f);

        // Dissolve comes before the change, with no frame in between, so the picture that fades
        // out is still the white one. After 0.07 seconds both are mixed, and after 0.17 only the
        // black board is left.
        table.Game.Dissolve();
        shade = 0;
        Rig.Seconds(0.07);
        Assert.InRange(Shown(), 0.3f, 0.8f);
        Rig.Seconds(0.1);
        Assert.Equal(0, Shown(), 0.02f);

        float Shown()
        {
            var at = table.View.ScreenPointOfGame(new Pt(50, 350));
            return Rig.Picture().GetPixel((int)at.X, (int)at.Y).R;
        }
    });

    [Fact]
    public void TheHostsHandShowsBelowThePointThatTheGameNames() => Rig.Run(120, 211, () =>
    {
        // A plain white sprite makes the hand a solid block, so brightness alone tells where it
        // is. Painters outlive a run, so this one is replaced when the app quits.
        Resources.AddPainter("Tutorial/hand", () => new Sprite(Texture.White));
        App.Quitting += () => Resources.AddPainter<Sprite>("Tutorial/hand", () => null);
        var table = new Table();
        table.Game.OnDraw = _ => MiniGame.ShowTutHand(200, 400, 0, 1);
        Rig.Seconds(0.3);
        bool HandAt(float x, float y)
        {
            var at = table.View.ScreenPointOfGame(new Pt(x, y));
            return Rig.Picture().GetPixel((int)at.X, (int)at.Y).R > 0.9f;
        }
        // The hand hangs below the named point (200, 400): 10 units beneath it the board is still
        // free, and the block spans 150 to 250 but ends before 264.
        Assert.Equal((true, true, false, false), (HandAt(150, 424), HandAt(250, 484), HandAt(200, 410), HandAt(264, 450)));

        // The hand has to be asked for in every frame; once the game stops calling, it goes away
        // by itself.
        table.Game.OnDraw = null;
        Rig.Seconds(0.2);
        Assert.False(HandAt(200, 450));
    });

    [Fact]
    public void InAWindowAFrameIsDrawnOnceAndPlacesTheButtons() => Rig.Run(new Watched(), () =>
    {
        Clock.FixedStep = 1f / 60;
        var table = new Table();
        int drawn = 0;
        table.Game.OnDraw = _ => drawn++;
        table.Tap(table.Session.CashBox.Centre);
        // This counts the draws from the opening of the table to the end of the tap, so a second
        // draw within a frame would raise it.
        Assert.Equal(3, drawn);
        Assert.True(table.Session.Bought);
    });

    /// <summary>Like a window, it has every frame drawn.</summary>
    sealed class Watched : IHost
    {
        public bool HasWindow => true;
        public void Open() => Screen.Resize(120, 211);
        public void Poll() { }
        public void Draw() => Display.Draw();
        public void Close() { }
    }
}
