/*
 * Turns a paint's place in the palette, or its name, into the words shown for it. ColourWords
 * yields a Vietnamese and English pair, from the paint's own fields, the table here or the shop's
 * entry. ColourWord picks from that pair where OwnWords holds, and otherwise looks up a
 * translation by key.
 */
namespace Velmora.Bench;

/// <summary>What customers call the paints. A paint's number is its place in <see cref="Styling.PAINTS"/>.</summary>
public static class PaintWords
{
    /// <summary>
    /// Keys are matched exactly, case included; a name without an entry stays English even in
    /// Vietnamese.
    /// </summary>
    static readonly Dictionary<string, string> PaintVi = new()
    {
        ["cherry red"] = "đỏ anh đào",
        ["sky blue"] = "xanh da trời",
        ["sunny yellow"] = "vàng nắng",
        ["mint green"] = "xanh bạc hà",
        ["grape purple"] = "tím nho",
        ["tangerine"] = "cam tươi",
        ["bubblegum pink"] = "hồng kẹo",
        ["midnight black"] = "đen huyền",
        ["milk white"] = "trắng sữa",
    };

    /// <summary>The language is one in which the code builds its own sentences.</summary>
    public static bool OwnWords => Lang.Vi || Lang.Id == "en";

    /// <summary>
    /// Without vi the current language decides. "tangerine" gives "cam tươi" in Vietnamese, "bright
    /// orange" in English.
    /// </summary>
    public static string PaintName(string en, bool? vi = null) =>
        (vi ?? Lang.Vi) && PaintVi.TryGetValue(en, out string? word) ? word : en == "tangerine" ? "bright orange" : en;

    public static (string vi, string en) ColourWords(int ix)
    {
        if (Styling.PAINTS.ElementAtOrDefault(ix) is not { } paint)
            return ("", "");
        if (paint.vi != null)
            return (paint.vi, paint.name);
        if (ix < Styling.BasePaints.Length)
            return (PaintName(paint.name, vi: true), PaintName(paint.name, vi: false));
        // Only the shop's words are lowered; a paint without an entry there gives its name for
        // both languages.
        return Sold(paint) is { } sold ? (sold.vi.ToLowerInvariant(), sold.en.ToLowerInvariant()) : (paint.name, paint.name);
    }

    public static string BaseColourWord(string name) =>
        PaintVi.ContainsKey(name) ? Word(name, PaintName(name, vi: false)) : name;

    /// <summary>In the current language.</summary>
    public static string ColourWord(int ix)
    {
        var (vi, en) = ColourWords(ix);
        if (OwnWords)
            return Lang.Tr(vi, en);
        if (Styling.PAINTS.ElementAtOrDefault(ix) is not { } paint)
            return en;
        if (paint.vi != null)
            return Word(paint.name, en);
        return ix < Styling.BasePaints.Length ? BaseColourWord(paint.name) : Sold(paint)?.Word ?? en;
    }

    /// <summary>
    /// The key comes from the paint's name, not its English wording: "sky blue" becomes
    /// "Paint/Colour_sky_blue".
    /// </summary>
    static string Word(string name, string en) => Lang.Word("Paint/Colour_" + name.Replace(' ', '_'), en);

    static Cosmetics.Paint? Sold(Styling.Paint paint) => Cosmetics.Paints.FirstOrDefault(sold => sold.en == paint.name);
}
