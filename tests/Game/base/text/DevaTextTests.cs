/*
 * Checks how Devanagari text is turned into glyph characters, from a stored table or by the live
 * shaper. DevaRuns finds the stretches to replace, DevaTable maps each one to glyph codes, and
 * DevaText writes them out with or without placing tags. Only the last test needs Rig.
 */
namespace GameTests;

public class DevaTextTests
{
    /// <summary>
    /// Glyph 2a becomes character E02A, so 18ff is F8FF, the end of the private use area, and 1900
    /// would leave it. One bad part voids the whole code. Zeros at the end are dropped when
    /// writing.
    /// </summary>
    [Theory]
    [InlineData("1F4  a:+12:-3:0 b:0:0:7", "1f4 a:12:-3 b:0:0:7")]
    [InlineData("18ff", "18ff")]
    [InlineData("1900", null)]
    [InlineData("ffffffff", null)]
    [InlineData("1f4 -3", null)]
    [InlineData("a::3", null)]
    [InlineData("a:1:2:3:4", null)]
    [InlineData(" ", null)]
    public void GlyphCodesAreReadWholeOrNotAtAll(string code, string? written) =>
        Assert.Equal(written, DevaGlyph.Parse(code) is { } glyphs ? DevaGlyph.Code(glyphs) : null);

    /// <summary>
    /// Pairs are start and length. The joiner at 0 has no letter and makes no run, while the one at
    /// 4 belongs to the run 2 to 4.
    /// </summary>
    [Fact]
    public void RunsEndAtDandasAndDigitsAndNeedALetter() => Assert.Equal([(2, 3), (7, 1)], DevaRuns.Of("\u200D क्\u200D।१ख"));

    /// <summary>
    /// At 1000 units per em, 50 goes in front as 0.05em and the remaining 600 - 50 follows as
    /// 0.55em. Shifts of 1 are too small for a tag, but advances are carried on: 1 + 2 gives
    /// 0.003em.
    /// </summary>
    [Theory]
    [InlineData("2a:50:-120:600", true, "a <space=0.05em><voffset=-0.12em>\uE02A</voffset><space=0.55em>!")]
    [InlineData("1:0:1:1 2:0:0:2 3", true, "a \uE001\uE002<space=0.003em>\uE003!")]
    [InlineData("2a:50:-120:600 2", false, "a \uE02A\uE002!")]
    public void RunsBecomePlacedGlyphs(string code, bool tags, string shaped)
    {
        var table = DevaTable.FromText($"\uFEFF#font f\r\nlatin\t1\r\nकि\t{code}\r\n")!;
        Assert.Equal(1, table.Count);
        Assert.Equal(shaped, new DevaText(table, 1000).Shape("a कि!", tags));
    }

    [Fact]
    public void AMissingRunStaysPlainAndIsReportedOnce()
    {
        var text = new DevaText(new DevaTable("f"), 1000);
        var missed = new List<string>();
        text.Missed += missed.Add;
        // A table made for another font is refused, so the run stays missing.
        Assert.False(text.Table.Merge(DevaTable.FromText("#font g\nकि\t1")));
        Assert.Equal("कि कि", text.Shape("कि कि", true));
        Assert.Equal(["कि"], missed);
        Assert.Null(DevaTable.FromText("कि\t1"));
    }

    [Fact]
    public void TheLiveShaperFormsConjunctsAndPutsTheShortIInFront() => Rig.Run(() =>
    {
        Assert.Single(HindiText.GlyphsOf("क्ष")!);
        // The short i is typed after its letter but drawn before it, so the letter is the second
        // glyph.
        Assert.Equal(HindiText.GlyphsOf("क")![0].id, HindiText.GlyphsOf("कि")![1].id);
        Assert.False(HindiText.Has(HindiText.Shape("मरम्मत की दुकान")));
    });
}
