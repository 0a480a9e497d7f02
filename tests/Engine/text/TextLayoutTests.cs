/*
 * Checks how texts are laid out: which letters have glyphs, where lines break, how mixed
 * directions are ordered, how scripts are shaped, and what tags and spacings do. Layouts are made
 * through Set, whose width is unlimited by default, and their lines, glyphs or sizes are compared.
 * Widths for wrapping are mostly measured from another text in the same style, so they need no
 * fixed numbers. FromTheLeft turns a layout back into a string in visual order.
 */
namespace EngineTests;

public class TextLayoutTests
{
    static readonly TextStyle plain = new(Fonts.Hand, 30) { Weight = Font.Bold };
    static readonly TextStyle wrapping = plain with { Wrap = true };

    [Theory]
    [InlineData("Teardown & cleaning")]
    [InlineData("Sửa chữa đồng hồ")]
    [InlineData("Починить часы")]
    [InlineData("إصلاح الساعة")]
    [InlineData("घड़ी की मरम्मत")]
    [InlineData("ซ่อมนาฬิกา")]
    [InlineData("修理闹钟")]
    [InlineData("時計を直す")]
    [InlineData("시계 수리")]
    [InlineData("·…✓✗★▶◀›‹→←↻↺½−×•°♥♪♫♩♬♨✨")]
    public void EveryScriptHasGlyphsAndFitsTheWidthThatWasMeasured(string text)
    {
        Assert.All(text, letter => Assert.True(Fonts.Hand.Has(letter), $"U+{(int)letter:X4} is in no font"));
        // At its own measured width a text has to stay on one line, whatever the rounding, and
        // with one unit less it has to wrap. Glyph 0 is the font's sign for a missing letter. Ink
        // may stick out of the measured width or fall short of it by part of an em.
        float width = Set(text, plain).Width;
        var layout = Set(text, wrapping, width);

        Assert.Equal(1, layout.Lines);
        Assert.DoesNotContain(layout.Glyphs.ToArray(), placed => placed.Glyph.Id == 0);
        Assert.InRange(layout.Ink()!.Value.Width, width - 0.4f * layout.Em, width + 0.3f * layout.Em);
        Assert.Equal(2, Set(text, wrapping, width - 1).Lines);
    }

    /// <summary>
    /// The width is that of the middle text plus 3. double-t would fit, but the break goes behind
    /// the hyphen. A word without a place to break is cut where the line is full. The Japanese full
    /// stop may not begin a line, so す goes down with it. Korean breaks at the space, Thai at the
    /// zero-width space.
    /// </summary>
    [Theory]
    [InlineData("one two three", "one two", "onetwo|three")]
    [InlineData("one\n\ntwo", "one two", "one||two")]
    [InlineData("double-tap", "double-t", "double-|tap")]
    [InlineData("nnnnn DOUBLE-TAP", "nnnnn DOUBLE-T", "nnnnn|DOUBLE-TAP")]
    [InlineData("LED-Lampe", "LED-La", "LED-|Lampe")]
    [InlineData("nnnnnnnn", "nnnnn", "nnnnn|nnn")]
    [InlineData("時計を直す。次", "時計を直す", "時計を直|す。次")]
    [InlineData("시계 수리하기", "시계 수리하", "시계|수리하기")]
    [InlineData("งาน\u200Bของ", "งานข", "งาน|ของ")]
    public void LinesEndWhereTheLanguageAllows(string text, string fits, string lines) =>
        Assert.Equal(lines, FromTheLeft(text, wrapping, Set(fits, plain).Width + 3));

    /// <summary>
    /// The first character of an expected text is the leftmost on the line, though an editor may
    /// show it at the right. Numbers keep their own order, and brackets appear as the source
    /// characters, so the closing one comes out on the left.
    /// </summary>
    [Theory]
    [InlineData("אבג דהו", "והדגבא")]
    [InlineData("אב $12.50 גד", "דג$12.50בא")]
    [InlineData("بت $12.50 ثج", "جث$12.50تب")]
    [InlineData("بت 62% ثج!", "!جث62%تب")]
    [InlineData("אב on air גד", "דגonairבא")]
    [InlineData("go אב 12 גד now", "goדג12באnow")]
    [InlineData("אב (on) גד", "דג)on(בא")]
    public void DirectionsAreSplit(string text, string seen) => Assert.Equal(seen, FromTheLeft(text, plain));

    [Fact]
    public void RightToLeftLinesWrapInReadingOrder() =>
        Assert.Equal("דגבא|זחוה", FromTheLeft("אב גד הו חז", wrapping, Set("אב גד", plain).Width + 8));

    [Fact]
    public void RightToLeftLinesBeginUnderOneAnotherEvenAtTheLeft()
    {
        var layout = Set("אב גד הו", wrapping with { RightToLeft = true }, Set("אב גד", plain).Width + 8);
        Assert.Equal(2, layout.Lines);
        // The two lines differ in length, so equal right edges mean that the shorter one was moved
        // over.
        Assert.All(
            layout.Glyphs.ToArray().GroupBy(placed => placed.Line),
            line => Assert.Equal(layout.Width, line.Max(placed => placed.Position.X + placed.Glyph.Advance * layout.Em), 0.01f));
    }

    /// <summary>
    /// Both texts are already in visual order, one written from the left and one from the right.
    /// They give the same row of glyphs, with nothing reordered and no bracket mirrored.
    /// </summary>
    [Theory]
    [InlineData("דג (on air) $5 בא", false)]
    [InlineData("אב 5$ )ria no( גד", true)]
    public void AShapedTextIsLaidAsItStands(string text, bool fromTheRight)
    {
        var style = plain with { Font = Fonts.Mono, Shaped = true, RightToLeft = fromTheRight };
        Assert.Equal("דג(onair)$5בא".Select(letter => Fonts.Mono.Glyph(letter, Font.Bold)), Glyphs(Set(text, style)));
    }

    [Fact]
    public void ArabicJoinsAndItsPresentationFormsGiveTheSamePicture()
    {
        var live = Set("سعر", plain);
        // These are the final, medial and initial forms, written from the left because a shaped
        // text is not reordered.
        var shaped = Set("\uFEAE\uFECC\uFEB3", plain with { Shaped = true });
        Assert.Equal(Glyphs(live), Glyphs(shaped));
        Assert.Equal(live.Width, shaped.Width, 0.01f);
        Assert.DoesNotContain(Fonts.Hand.Glyph('ع', Font.Bold), Glyphs(live));
    }

    [Fact]
    public void GlyphCodesGiveThePictureOfTheLiveShaper()
    {
        const string word = "स्क्रिप्टें";
        var face = Fonts.DevanagariFace!;
        float em = face.UnitsPerEm;
        // Each glyph is shifted by its offset, drawn, then shifted by kerning less offset, so that
        // only the kerning remains. With offset 50, kerning 10 and 1000 units per em that is 0.05
        // forward and 0.04 back, leaving 0.01. Invariant formatting keeps a decimal comma out of
        // the tags.
        string coded = string.Concat(face.Shape(word).Select(glyph => FormattableString.Invariant(
            $"<space={glyph.OffsetX / em}em><voffset={glyph.OffsetY / em}em>{(char)(Font.FirstGlyphCode + glyph.Id)}</voffset>")
            + FormattableString.Invariant($"<space={(glyph.Kerning - glyph.OffsetX) / em}em>")));
        var live = Set(word, plain).Glyphs.ToArray();
        var table = Set(coded, plain with { Shaped = true }).Glyphs.ToArray();

        // Fewer glyphs than characters shows that the shaper joined some, so the comparison is not
        // between plain letters.
        Assert.True(live.Length < word.Length);
        Assert.Equal(live.Select(placed => placed.Glyph), table.Select(placed => placed.Glyph));
        Assert.All(live.Zip(table), pair => Assert.True(Vector2.Distance(pair.First.Position, pair.Second.Position) < 0.01f));
    }

    [Fact]
    public void AThaiToneMarkStandsAboveItsVowel()
    {
        // The position is divided by the em because the ink is measured in ems.
        float[] tops = [.. Set("ที่", plain).Glyphs.ToArray().Select(placed => placed.Position.Y / plain.Em + placed.Glyph.Ink.YMax)];
        Assert.True(tops[2] > tops[1] + 0.1f && tops[1] > tops[0] + 0.1f, string.Join(' ', tops));
    }

    [Fact]
    public void TagsColourAndTakeNoRoom()
    {
        var layout = Set("a<color=#ff0000>b<color=#00000000>c</color>d</color>e<3>", plain);
        var red = Colour.Hex(0xFF0000);
        // Closing a colour goes back to the one around it, so d is red again. The 3 in angle
        // brackets is no tag and stays as three characters.
        Assert.Equal([null, red, Colour.Clear, red, null, null, null, null], layout.Glyphs.ToArray().Select(placed => placed.Colour));
        Assert.Equal(Set("abcde<3>", plain with { Tags = false }).Width, layout.Width);
    }

    [Fact]
    public void SpacingsAreHundredthsOfTheSizeAndSpareJoinedScripts()
    {
        // At size 30 a letter spacing of 10 adds 3 for each of four characters, and a word spacing
        // of 20 adds 6 for the one space.
        Assert.Equal(Set("oo o", plain).Width + 4 * 3 + 6, Set("oo o", plain with { LetterSpacing = 10, WordSpacing = 20 }).Width, 0.5f);
        Assert.Equal(Set("a\nb\nc", plain).Height + 2 * 3, Set("a\nb\nc", plain with { LineSpacing = 10 }).Height, 0.01f);
        Assert.Equal(Set("मरम्मत", plain).Width, Set("मरम्मत", plain with { LetterSpacing = 10 }).Width);
    }

    [Fact]
    public void TheHandFaceIsSetSmallerButNeverTiny()
    {
        Assert.Equal(68.5f, Set("A", plain with { Size = 100 }).Em, 0.01f);
        // Scaled like the size above, 5 would give about 3.4, so the lower limit of 12 applies.
        Assert.Equal(12, Set("A", plain with { Size = 5 }).Em);
    }

    /// <summary>
    /// At width 0 no letter fits, so wrapping has to come to an end without waiting for one that
    /// does.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("\uD83D")]
    [InlineData("\U0010FFFF\uF8FF")]
    [InlineData("<space=NaNem><color=></color></b>")]
    [InlineData("\u064E)(\u200D")]
    public void BrokenTextsAreSetWithoutFault(string text) =>
        Assert.True(float.IsFinite(Set(text, wrapping with { RightToLeft = true }, 0).Width));

    [Theory]
    [InlineData('g')]
    [InlineData('ữ')]
    [InlineData('鬱')]
    [InlineData('क')]
    public void TheDistanceFieldAgreesWithCoverage(char letter)
    {
        var glyph = Fonts.Hand.Glyph(letter, Font.Bold)!;
        var field = new DistanceField(glyph);
        var coverage = glyph.Coverage(DistanceField.Em);
        for (int i = 0; i < coverage.Pixels.Length; i++)
        {
            // The two pictures have different origins, so a coverage pixel is first placed in the
            // glyph's space and then in the field's.
            int x = coverage.Left + i % coverage.Width - field.Left, y = coverage.Bottom + i / coverage.Width - field.Bottom;
            // Texels from 0 to 255 stand for distances from -Reach to Reach, with the outline at
            // 127.5. A pixel centred on the outline is about half covered, hence the 0.5 added
            // below.
            float distance = (field.Texels[y * field.Width + x] / 127.5f - 1) * DistanceField.Reach;
            Assert.Equal(coverage.Pixels[i] / 255f, Math.Clamp(distance + 0.5f, 0, 1), 0.5f);
        }
    }

    [Fact]
    public void AFileThatIsNoFontIsLeftOut() => Rig.Run(() =>
    {
        Rig.ExpectLog("is no readable font");
        Files.Write(Files.InData("broken.ttf"), "not a font");
        Assert.Null(Typeface.Open(Files.InData("broken.ttf")));
        Assert.Null(Typeface.Open(Files.InData("absent.ttf")));
    });

    static TextLayout Set(string text, TextStyle style, float width = float.PositiveInfinity) => new TextLayout().Set(text, style, width);

    static Glyph?[] Glyphs(TextLayout layout) => [.. layout.Glyphs.ToArray().Select(placed => placed.Glyph)];

    /// <summary>The characters with ink in the order in which they stand, lines parted by a bar.</summary>
    static string FromTheLeft(string text, TextStyle style, float width = float.PositiveInfinity)
    {
        var layout = Set(text, style, width);
        // A lookup gives an empty group for a line without glyphs, so an empty line still shows
        // between two bars.
        var lines = layout.Glyphs.ToArray().ToLookup(placed => placed.Line);
        // Several glyphs can come from one character; Distinct then names it once.
        return string.Join('|', Enumerable.Range(0, layout.Lines).Select(line =>
            string.Concat(lines[line].OrderBy(placed => placed.Position.X).Select(placed => placed.Index).Distinct().Select(i => text[i]))));
    }
}
