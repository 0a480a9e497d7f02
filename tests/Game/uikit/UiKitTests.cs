/*
 * Checks the helpers that the interface is built with: placing rectangles, cleaning and colouring
 * text, colours and easing curves, generated sprites, and loading pictures. The tests that lay out
 * a stage or load pictures run inside Rig.Run, while the others call UiKit or Piece directly.
 * Stage points count downwards from the top left, but a rectangle's own points and the rows of a
 * texture count upwards, which is why some expected values are negative or look upside down.
 */
namespace GameTests;

public class UiKitTests
{
    [Theory]
    [InlineData(475, 844)]
    [InlineData(1080, 2400)]
    [InlineData(1600, 900)]
    public void APlacedRectangleCoversItsStagePointsOnEveryScreen(int width, int height) => Rig.Run(width, height, () =>
    {
        // Made before UiKit.Init, so the layer starts with a width of 475 and a scale of 1
        // whatever the screen is; LayoutAll must then bring it into line with the fitted world.
        var layer = new UiLayer("early", 1);
        Assert.Equal((475, 1), (layer.W, layer.canvas.ScaleFactor));
        var world = new BenchWorld(new Node("camera").Add<Camera>());
        world.Fit(width, height, forcePc: false);
        UiKit.Init(world);
        UiKit.LayoutAll();
        var box = UiKit.Place(UiKit.NewRect("box", layer.stage), 10, 20, 100, 30);

        Near.Equal(world.ToScreen(10, 20), Vector2.Transform(Vector2.Zero, box.ToScreen), 0.01f);
        // The box's own origin is its top left corner and its y points up, so (100, -30) is the
        // bottom right corner: 10 + 100 and 20 + 30 on the stage.
        Near.Equal(world.ToScreen(110, 50), Vector2.Transform(new Vector2(100, -30), box.ToScreen), 0.01f);
        // Fill takes insets in the order left, top, right, bottom: 10 + 1 and 20 + 2 give the
        // corner, 100 - 1 - 3 and 30 - 2 - 4 the size.
        Assert.Equal(new Rect(11, 22, 96, 24), UiInput.StageRect(layer, UiKit.Fill(UiKit.NewRect("inner", box), 1, 2, 3, 4)));
        Assert.Equal(new Vector2(15, 26), UiInput.Centre(layer, UiKit.PlaceCentre(UiKit.NewRect("dot", box), 5, 6, 8, 8)));

        Canvas.PrepareAll();
        // Laying out again with nothing changed must not make the canvas arrange its nodes anew.
        int walks = layer.canvas.Arrangements;
        UiKit.LayoutAll();
        Canvas.PrepareAll();
        Assert.Equal(walks, layer.canvas.Arrangements);

        UiKit.DrawWith(world.cam);
        Assert.Equal((world.cam, new Vector2(0, world.h), 5), (layer.canvas.Camera, layer.stage.Position, box.Node.Layer));
        // Without a camera the canvas must return to the screen, with the box where it was before.
        UiKit.DrawWith(null);
        Near.Equal(world.ToScreen(10, 20), Vector2.Transform(Vector2.Zero, box.ToScreen), 0.01f);
    });

    /// <summary>
    /// Dropping a sign also closes the gap around it and trims the ends, while the plain arrow
    /// stays. Half of a surrogate pair is left as it is, and null stays null.
    /// </summary>
    [Theory]
    [InlineData("Done ✅  → next", "Done → next")]
    [InlineData("📷 Tip ↻ ⭐\uFE0F", "Tip")]
    [InlineData("a\uD83D b", "a\uD83D b")]
    [InlineData(null, null)]
    public void EmojiAreStripped(string? text, string? left) => Assert.Equal(left, UiKit.StripEmoji(text));

    [Theory]
    [InlineData("DRAG the sponge, RUB back", "[DRAG] the sponge, [RUB] back")]
    [InlineData("DOUBLE-TAP to flip", "[DOUBLE-TAP] to flip")]
    [InlineData("I say: KÉO 2 NGÓN tay", "I say: [KÉO 2 NGÓN] tay")]
    public void GesturesAreColoured(string hint, string marked) =>
        Assert.Equal(marked.Replace("[", "<color=#ffc46b>").Replace("]", "</color>"), UiKit.HintRich(hint));

    [Fact]
    public void ColoursAndCurvesAreThoseOfCss()
    {
        Assert.Equal(UiKit.Rgba(107, 61, 28), UiKit.Hex("6b3d1c"));
        // Each digit of the short form is doubled, so a becomes aa, which is 170, and the fourth
        // digit is the alpha.
        Assert.Equal(UiKit.Rgba(255, 0, 170, 0), UiKit.Hex("#F0a0"));
        Assert.Equal(Colour.Clear, UiKit.Hex("red"));
        Assert.Equal(0.782f, UiKit.DarkAlpha(0.5f), 0.001f);
        Assert.Equal(0.270f, UiKit.LightAlpha(0.5f), 0.001f);
        Assert.Equal(0.802f, UiKit.EaseCss(0.5f), 0.001f);
        Assert.Equal(0.5f, UiKit.EaseInOutCss(0.5f), 0.001f);
        // Easing in is easing out turned around, so the two curves must add up to 1 at mirrored
        // times.
        Assert.Equal(1 - UiKit.EaseOutCss(0.7f), UiKit.EaseInCss(0.3f), 0.001f);
        Assert.Equal((0, 1), (UiKit.EaseCss(-1), UiKit.EaseCss(2)));
    }

    /// <summary>
    /// A radius is rounded to quarter units, with halves going to the even number: 0.375 is 1.5
    /// texels and 0.625 is 2.5, and both become 2.
    /// </summary>
    [Theory]
    [InlineData(0.2f, 1)]
    [InlineData(0.375f, 2)]
    [InlineData(0.625f, 2)]
    [InlineData(4, 16)]
    public void RoundSpritesAreSharedByTheirRadius(float radius, int texels)
    {
        var round = UiKit.Round(radius);
        Assert.Equal((2 * texels + 4, new Border(texels + 1), 400), (round.Texture.Width, round.Border, round.Density));
        Assert.Same(round, UiKit.Round(texels / 4f));
        // The two borders of texels + 1 leave two columns in the middle, and the first of them
        // must be solid down to the edge.
        Assert.Equal(1, round.Texture.GetPixel(texels + 1, 0).A);
        Assert.True(round.Texture.GetPixel(0, 0).A < 1);
    }

    [Fact]
    public void TheCircleIsRoundAndAGradientStartsAtTheTop()
    {
        var circle = UiKit.Circle().Texture;
        Assert.Equal((0, 1), (circle.GetPixel(17, 17).A, circle.GetPixel(20, 20).A));
        var gradient = UiKit.VGradient([(0.25f, Colour.Black), (0.75f, Colour.White)]).Texture;
        Assert.Equal((Colour.Black, Colour.White), (gradient.GetPixel(0, 255), gradient.GetPixel(0, 0)));
        // Row 159 lies about 0.377 of the way down, a quarter of the way from the stop at 0.25 to
        // that at 0.75.
        Assert.Equal(0.25f, gradient.GetPixel(0, 159).R, 0.01f);
    }

    [Fact]
    public void APieceThatAWorkerPaintsAheadIsPaintedOnce()
    {
        var painters = new List<int>();
        var piece = new Piece(margin: 2, kept: 4, (_, _) => painters.Add(Environment.CurrentManagedThreadId));
        piece.CutAhead(20.2f, 10);
        piece.CutAhead(20, 10);
        // Cut could otherwise come before the worker and paint on this thread, which the last
        // assertion forbids.
        SpinWait.SpinUntil(() => painters.Count > 0);
        // 20.2, 20 and 19.9 all have to come out as one size and share one picture.
        Assert.Same(piece.Cut(20, 10), piece.Cut(19.9f, 10));
        piece.CutAhead(20, 10);
        Assert.NotEqual(Environment.CurrentManagedThreadId, Assert.Single(painters));
    }

    [Fact]
    public void PicturesComeFromPaintersOrFilesAndAMissingOneIsReportedEachTime() => Rig.Run(() =>
    {
        File.WriteAllBytes(Files.InData("photo.png"), new Texture(30, 60).EncodePng());
        Resources.Folders = [Files.DataFolder];
        Assert.Equal(new Vector2(10, 20), UiKit.Load("photo")!.Size);
        Assert.Same(UiKit.Load("photo"), UiKit.Load("photo"));
        // The first call gives null, so the second runs too, and the log must then hold two lines.
        Assert.Null(UiKit.Load("nothing") ?? UiKit.Load("nothing"));
        Assert.Equal(2, Rig.CountLogged("[ui] missing sprite nothing"));
    });

    [Fact]
    public void EveryPaintedPictureHasPaintAndNoShadowCutOffAtItsEdge() => Rig.Run(() => Assert.All(Painters.All, painter =>
    {
        var art = UiKit.Load(painter.Path)!.Texture;
        (int X, int Y)[] texels = [.. Enumerable.Range(0, art.Width * art.Height).Select(i => (i % art.Width, i / art.Width))];
        Assert.Contains(texels, at => art.GetPixel(at.X, at.Y).A > 0.7f);
        // Row 0 is the bottom one, so this looks at the right and bottom edges, where a cut-off
        // shadow would leave visible alpha.
        Assert.InRange(texels.Where(at => at.X == art.Width - 1 || at.Y == 0).Max(at => art.GetPixel(at.X, at.Y).A), 0, 0.03f);
    }));
}
