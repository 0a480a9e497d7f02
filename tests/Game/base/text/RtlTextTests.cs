/*
 * Checks that RtlText.Fix puts typed right-to-left text into drawing order and that
 * RtlText.Logical turns it back. The cases with capitals test order alone; the Arabic ones test
 * joined letter forms, read back through Logical so that the expected strings follow typing order.
 */
namespace GameTests;

public class RtlTextTests
{
    /// <summary>Capitals stand for right-to-left letters that don't join, so that the cases can be read in any editor.</summary>
    static string Letters(string text) => string.Concat(text.Select(c => c is >= 'A' and <= 'Z' ? (char)(c - 'A' + '\u05D0') : c));

    /// <summary>
    /// Each line is turned by itself, and \r\n comes out as \n. Numbers and left-to-right phrases
    /// move as one block: in "AB $1,250.50 CD" the words swap sides while the price keeps its
    /// digits in order.
    /// </summary>
    [Theory]
    [InlineData("plain (text)?", "plain (text)?")]
    [InlineData("AB CD!", "!DC BA")]
    [InlineData("?AB", "?BA")]
    [InlineData("AB\r\nCD", "BA\nDC")]
    [InlineData("AB $1,250.50 CD", "DC $1,250.50 BA")]
    [InlineData("AB +5, -3 50% 3/4 12:30.", ".12:30 3/4 50% -3 ,+5 BA")]
    [InlineData("AB usb type-c 3.1, CD", "DC ,usb type-c 3.1 BA")]
    [InlineData("AB 9v", "9v BA")]
    [InlineData("AB (CD) 😀", "😀 (DC) BA")]
    [InlineData("AB {[p0]} (3) CD", "DC (3) {[p0]} BA")]
    [InlineData("AB (\n3)", ") BA\n(3")]
    [InlineData("<b>AB <color=#ff0000>CD</color></b> EF", "FE <b><color=#ff0000>DC</color> BA</b>")]
    [InlineData("AB <b>12</b> ok", "ok <b>12</b> BA")]
    public void LinesAreTurnedAndWhatReadsFromTheLeftIsNot(string typed, string drawn) =>
        Assert.Equal(Letters(drawn), RtlText.Fix(Letters(typed)));

    [Theory]
    [InlineData("مرحبا", "\uFEE3\uFEAE\uFEA3\uFE92\uFE8E")]
    [InlineData("سلام", "\uFEB3\uFEFC\uFEE1")]
    [InlineData("الأم", "\uFE8D\uFEF7\uFEE1")]
    [InlineData("بَيت", "\uFE91\u064E\uFEF4\uFE96")]
    [InlineData("شيء", "\uFEB7\uFEF2\uFE80")]
    [InlineData("بـ ب\u200Cب", "\uFE91\u0640 \uFE8F\uFE8F")]
    public void ArabicLettersJoin(string word, string forms) => Assert.Equal(forms, RtlText.Logical(RtlText.Fix(word)));

    [Fact]
    public void EveryFormIsOfItsOwnLetter()
    {
        foreach (char letter in "ءآأؤإئابةتثجحخدذرزسشصضطظعغفقكلمنهوىيپچژڤکگی")
        {
            // The letter stands alone, last, first and in the middle, so that each place it can
            // take in a word is tried.
            string typed = $"{letter} ب{letter} {letter}ب ب{letter}ب";
            // FormKC maps a presentation form to its plain letter, so a form of the wrong letter
            // would show up as a different text.
            Assert.Equal(typed, RtlText.Logical(RtlText.Fix(typed)).Normalize(System.Text.NormalizationForm.FormKC));
        }
    }

    /// <summary>
    /// Logical turns numbers as well, hence 12 comes back as 21, but it keeps an emoji's two chars
    /// in order.
    /// </summary>
    [Theory]
    [InlineData("AB <color=red>CD</color> 12\nE😀", "AB <color=red>CD</color> 21\nE😀")]
    [InlineData("A <color=red>B <b>C</b>\nD</color> E", "A <color=red>B <b>C</b>\nD</color> E")]
    public void TurningBackPutsTagsInTheirLogicalPlaces(string typed, string held) =>
        Assert.Equal(Letters(held), RtlText.Logical(RtlText.Fix(Letters(typed))));
}
