/*
 * Checks how TextKit sizes, measures, shapes and styles a label, and which font a language gets.
 * Text makes a fresh label for each case; Lang.Set picks the language, and RtlText.Fix prepares
 * words before TextKit.Words sets them. Results are compared with the label's own layout down to
 * single glyphs, which is how right-to-left text is checked without looking at a picture. All of
 * it runs inside Rig.Run.
 */
namespace GameTests;

public class TextKitTests
{
    /// <summary>
    /// The box is 130 wide, the same width that the wrapping test passes to Height and Tall.
    /// </summary>
    static Label Text(float css = 20) =>
        UiKit.Txt("t", new UiLayer("Layer", 1).stage, css, Colour.White, TextAnchor.UpperLeft, 0, 0, 130, 40);

    /// <summary>
    /// A css size is scaled up and comes out whole, 14 as 18, and 0 still gives 1.
    /// </summary>
    [Theory]
    [InlineData(14, 18)]
    [InlineData(0, 1)]
    public void SizesAreGivenInCssPixels(float css, float size) => Rig.Run(() => Assert.Equal(size, Text(css).Size));

    [Theory]
    [InlineData("en", "It woke Rosa for forty years, <color=#f00>until</color> it fell.")]
    [InlineData("vi", "Nó đánh thức bà Rosa suốt bốn mươi năm.")]
    [InlineData("hi", "इसने चालीस वर्षों तक श्रीमती रोज़ा को जगाया।")]
    [InlineData("ar", "أيقظت Rosa طوال 40 عامًا حتى سقطت (15/6) عن الرف.")]
    [InlineData("ja", "40年間ローザを起こしてきましたが、落ちました。")]
    public void ATextIsMeasuredAsItIsDrawnAndLooksLikeTheEnginesOwnShaping(string language, string words) => Rig.Run(() =>
    {
        Lang.Set(language);
        string shown = RtlText.Fix(words);
        var t = Text();
        TextKit.Words(t, shown);
        // Compared before wrapping is turned on, while the layout is one line.
        Assert.Equal(t.Layout.Width, TextKit.Width(t, shown));

        TextKit.SetWrap(t, true);
        TextKit.LineAdvance(t, 25.2f);
        Assert.InRange(t.Layout.Lines, 2, 5);
        // Height is lines times the set advance, three lines making 75.6, whereas Tall below has
        // to match the height of the layout itself.
        Assert.Equal(t.Layout.Lines * 25.2f, TextKit.Height(t, shown, 130), 0.01f);
        Assert.Equal(t.Layout.Height, TextKit.Tall(t, shown, 130));

        // Takes the raw words, not the fixed ones, with Shaped off, so the engine does the shaping
        // and serves as the measure.
        var live = new TextLayout().Set(words, t.Style with { Shaped = false }, 130);
        // The counts come first because Zip stops at the shorter list and would hide missing
        // glyphs.
        Assert.Equal(live.Glyphs.Length, t.Layout.Glyphs.Length);
        Assert.All(live.Glyphs.ToArray().Zip(t.Layout.Glyphs.ToArray()), pair => Near.Equal(pair.First.Position, pair.Second.Position, 1));
    });

    [Fact]
    public void OneArabicLineLooksTheSameWhetherItIsSetAsTextOrAsWords() => Rig.Run(() =>
    {
        Lang.Set("ar");
        Label plain = Text(), turned = Text();
        plain.Text = RtlText.Fix("العب مجددًا (3) <b>بـ</b> $4.50");
        TextKit.Words(turned, plain.Text);
        Assert.Equal(Places(turned), Places(plain));

        // Sorted by x and rounded to whole units, because the two ways may store the same glyphs
        // in a different order.
        static (Glyph, float, float)[] Places(Label t) =>
            [.. t.Layout.Glyphs.ToArray().Select(at => (at.Glyph, MathF.Round(at.Position.X), MathF.Round(at.Position.Y))).OrderBy(at => at.Item2)];
    });

    [Theory]
    [InlineData("+1")]
    [InlineData("-10")]
    [InlineData("+$5")]
    [InlineData("3/5")]
    public void ANumberBeforeAnArabicWordStandsAtItsRightAndReadsAsEver(string number) => Rig.Run(() =>
    {
        Lang.Set("ar");
        Label alone = Text(), inLine = Text();
        TextKit.Words(alone, number);
        TextKit.Words(inLine, RtlText.Fix($"{number} صورة"));
        // The number is written first, so in a right-to-left line it stands at the right end. The
        // last glyphs from the left, three for "-10", must be those of the number alone and in the
        // same order.
        Assert.Equal(FromTheLeft(alone), FromTheLeft(inLine)[^number.Length..]);

        static Glyph[] FromTheLeft(Label t) => [.. t.Layout.Glyphs.ToArray().OrderBy(at => at.Position.X).Select(at => at.Glyph)];
    });

    [Fact]
    public void WordsSwitchTheDirectionBothWays() => Rig.Run(() =>
    {
        var t = Text();
        TextKit.Words(t, RtlText.Fix("تم"));
        Assert.True(t.RightToLeft);
        // Null is taken as an empty text and resets the direction; an empty text still counts as
        // one line.
        TextKit.Words(t, null);
        Assert.Equal((false, "", 1), (t.RightToLeft, t.Text, TextKit.Lines(t, "", 10)));
    });

    /// <summary>
    /// Thin opaque white makes the letters bold, 700 instead of 600; wider half-clear white
    /// thickens them by its width; black becomes an outline.
    /// </summary>
    [Theory]
    [InlineData("#fff", 0.55f, 700, 0, 0)]
    [InlineData("#fff8", 1.5f, 600, 1.5f, 0)]
    [InlineData("#000", 2, 600, 0, 2)]
    public void AStrokeIsBoldThickeningOrAnOutline(string colour, float px, int weight, float thickening, float outline) => Rig.Run(() =>
    {
        var t = Text();
        TextKit.Shadow(t, Colour.Black, 0, 2);
        // This red stroke has to leave no trace once the next one is set, while the shadow must
        // outlast both.
        TextKit.Stroke(t, UiKit.Hex("#f00"), 1);
        TextKit.Stroke(t, UiKit.Hex(colour), px);
        Assert.Equal((weight, outline), (t.Weight, t.Outline?.Width ?? 0));
        Assert.Equal(thickening, t.Thickening, 0.001f);
        // The shadow was given as 2 downwards; the label's y axis points up, hence -2.
        Near.Equal(new Vector2(0, -2), t.Shadow!.Offset);
    });

    [Fact]
    public void ANewLanguageGivesEveryTextItsFontAndKeepsTheShadow() => Rig.Run(() =>
    {
        Lang.Set("en");
        var t = Text();
        // An inactive label has to follow the language too, or a hidden panel would open in the
        // old font.
        t.Node.Active = false;
        TextKit.Stroke(t, Colour.White, 1.5f);
        TextKit.Shadow(t, Colour.Black, 1, 99);

        Lang.Set("ja");
        Assert.Equal((Fonts.Japanese, 0, Colour.Black), (t.Font, t.Thickening, TextKit.ShadowOf(t)));
        // The 99 asked for is cut to one FieldUnit of the new font, while the 1 sideways fits and
        // stays.
        Near.Equal(new Vector2(1, -TextKit.FieldUnit(t)), t.Shadow!.Offset);
        Lang.Set("vi");
        // Japanese showed no thickening, yet the stroke was remembered and returns with a font
        // that can show it.
        Assert.Equal(1.5f, t.Thickening, 0.001f);
    });

    [Fact]
    public void ALanguagesTableMayNameItsFont() => Rig.Run(() =>
    {
        var table = new TermSource();
        table.Set(TextKit.FontTerm, "de", "Fonts/Korean SDF");
        table.Set(TextKit.FontTerm, "ja", "Fonts/No such font");
        Terms.Sources.Add(table);
        // A table may give German the Korean font. A font that doesn't exist falls back to
        // Fonts.Hand, even for Japanese, which otherwise has a font of its own.
        Assert.Equal((Fonts.Korean, Fonts.Hand), (TextKit.FaceOf("de"), TextKit.FaceOf("ja")));
    });
}
