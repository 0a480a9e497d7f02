/*
 * Checks how words are fitted onto button plates by WordArt, and how TextBake turns a drawn board
 * into brightness values. The plate tests draw on a fresh layer, then find the Label under the
 * plate and compare its glyphs, size and scale with the plate's measures. The baking tests pass a
 * builder that fills the board, and read the result as rows of floats.
 */
namespace GameTests;

public class WordArtTests
{
    const string Long = "Weiter zum nächsten Auftrag";

    [Theory]
    [InlineData("Buttons/green")]
    [InlineData("Buttons/blue")]
    [InlineData("Buttons/lost")]
    public void APlatesMeasuresAreThoseOfItsPictureAndTheSampleFillsItsBand(string art) => Rig.Run(() =>
    {
        var info = WordArt.Of(art);
        Assert.Equal(new Vector2(info.w, info.h), UiKit.Load(art)!.Region.Size);

        var layer = new UiLayer("Layer", 1);
        // Drawn at half the picture's height, so the band's top and bottom are halved below as
        // well.
        var words = WordArt.Draw("plate", layer.stage, art, "Done ✓", "Done ✓", 0, 0, info.h / 2).Node.GetUnder<Label>()!;
        Assert.True(WordArt.Glyphs(words, out float lo, out float hi));
        Assert.Equal(info.top / 2, -words.Rect.PointIn(layer.stage, new Vector2(0, hi)).Y, 0.5f);
        // The band includes its bottom row, so its lower edge is one texel further down.
        Assert.Equal((info.bottom + 1) / 2, -words.Rect.PointIn(layer.stage, new Vector2(0, lo)).Y, 0.5f);
    });

    [Theory]
    [InlineData(0)]
    [InlineData(0.5f)]
    public void ALongerTextStretchesThePlateAroundItsAnchorAndKeepsItsSize(float anchor) => Rig.Run(() =>
    {
        var layer = new UiLayer("Layer", 1);
        Picture Plate(string text) => WordArt.Draw("plate", layer.stage, "Buttons/blue", text, "Next", 20, 0, 102, anchor);
        Picture small = Plate("Next"), wide = Plate(Long);
        var box = UiInput.StageRect(layer, wide);

        // The plate for the sample is 214 wide. With anchor 0 the left edge stays at 20, with 0.5
        // the middle stays at 127.
        Assert.Equal(20 + 214 * anchor, box.X + box.Width * anchor, 0.01f);
        // Only the part under the words grows; the rest of the width stays at 106.
        Assert.Equal(104 + wide.Node.GetUnder<Label>()!.Layout.Width + 2, box.Width, 0.01f);
        Assert.Equal(small.Node.GetUnder<Label>()!.Size, wide.Node.GetUnder<Label>()!.Size);
    });

    [Theory]
    [InlineData("Play it once again")]
    [InlineData(Long + Long)]
    public void OnAnUnknownPlateThatCannotStretchTheTextShrinksToFit(string text) => Rig.Run(() =>
    {
        Rig.ExpectLog("[ui] no plain art Nowhere/plate");
        var plate = WordArt.Draw("plate", new UiLayer("Layer", 1).stage, "Nowhere/plate", text, "Next", 0, 0, 50, stretch: false);
        var words = plate.Node.GetUnder<Label>()!;
        Assert.Equal(150, plate.Rect.Size.X);
        // The words shrink by the scale of their rectangle, so the layout width alone would be too
        // large. The lower bound shows that they shrink no further than they must.
        Assert.InRange(words.Layout.Width * words.Rect.Scale.X, 138, 147.01f);
        Assert.Equal(20, WordArt.SizeFor(words, " ", 30));
    });

    [Fact]
    public void CoverageIsTheBoardsBrightnessBottomRowFirst() => Rig.Run(() =>
    {
        Assert.All(TextBake.Coverage(8, 4, _ => { }), value => Assert.Equal(0, value));
        float[] coverage = TextBake.Coverage(100, 100, board =>
        {
            UiKit.Txt("t", board, 50, Colour.White, TextAnchor.MiddleCentre, 0, 0, 100, 50).Text = "T";
            // Only blue is set, so a value of 0.6 shows that brightness is the strongest channel
            // and not a weighted mean.
            UiKit.Rect("mark", board, new Colour(0, 0, 0.6f), 0, 90, 10, 10);
        });
        float InkInRow(int row) => coverage.Skip(row * 100).Take(100).Sum();

        Assert.Equal((0.6f, 0, 1), (coverage[0], coverage[10], coverage.Max()));
        // Row 40 lies between the mark in rows 0 to 9 and the text's box in rows 50 to 99.
        Assert.Equal(0, InkInRow(40));
        // Row 88 crosses the bar of the T and row 70 its stem, so an upside-down result would fail
        // here.
        Assert.True(InkInRow(88) > 2 * InkInRow(70) && InkInRow(70) > 3);
    });

    [Fact]
    public void ABuilderThatThrowsLeavesNothingBehind() => Rig.Run(() =>
    {
        Assert.Throws<FormatException>(() => TextBake.Coverage(8, 8, _ => throw new FormatException()));
        // The builder's exception must reach the caller, but only after the node for baking is
        // gone from the scene.
        Assert.Null(Scene.Find("text bake"));
    });
}
