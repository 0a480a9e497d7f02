/*
 * Turns a level's wishes and their outcome into at most two spoken lines, the one about paint
 * before the one about stickers. RequestLines reads which parts are wanted painted or stickered
 * and passes them to the Ask methods; Gripes reads paintAsk and stickerAsk and passes them to the
 * About methods. Both end by giving every line the caller's pose. Each line goes through Say,
 * which holds the Vietnamese, the English and the current language's text side by side. Nothing is
 * random: the same level, job and customer give the same words.
 */
using Ask = Velmora.Player.Economy.Ask;

namespace Velmora.Shop;

/// <summary>
/// What a customer says about paint and stickers: the wish at the counter, and the complaint when it wasn't met. The Vietnamese is built
/// here, with the customer's own pronouns; every other language takes a term. The job's number, from 1, chooses between the wordings.
/// </summary>
public static class CustomerLines
{
    /// <summary>A part or a side: the English with its article, the current language's without.</summary>
    readonly record struct Place(string Vi, string En, string Local);

    /// <summary>The word that the customer has for themself, and that for the player.</summary>
    public static (string me, string you) Voice(string? who) => who switch
    {
        "walter" or "hanh" => ("ta", "cậu"),
        "khai" => ("tôi", "cậu"),
        "toby" or "milo" => ("cháu", "chú"),
        "an" or "zoe" or "amara" or "kiki" => ("em", "anh"),
        _ => ("tôi", "anh"),
    };

    /// <summary>
    /// Null and any face not listed count as the top edge, so callers that want another default
    /// must put it in first, as RequestLines does with "+y" and "-y".
    /// </summary>
    public static string SideName(string? face, bool vi) => face switch
    {
        "+y" => vi ? "mặt lưng" : "the back",
        "-y" => vi ? "mặt trước" : "the front",
        "+x" => vi ? "cạnh phải" : "the right side",
        "-x" => vi ? "cạnh trái" : "the left side",
        "+z" => vi ? "cạnh dưới" : "the bottom edge",
        _ => vi ? "cạnh trên" : "the top edge",
    };

    /// <summary>
    /// Without a level the list is empty, not null.
    /// </summary>
    public static List<TalkLine> RequestLines(Level? lv, int jn, string? who, string? pose)
    {
        List<TalkLine> lines = [];
        if (lv == null)
            return lines;
        var painted = lv.parts.Find(part => part.style.paintWant);
        int colour = lv.Styling.paintWantIx;
        // A colour index outside PAINTS drops the paint line even when a part is marked. The
        // sticker wish is then the first line, and is worded as a request of its own.
        if (painted != null && colour >= 0 && colour < Styling.PAINTS.Length)
            lines.Add(AskPaint(PaintCoat.Legacy ? Side(painted.style.paintFace ?? "+y") : PartWords(lv, painted), colour, jn, who));

        if (lv.parts.Find(part => part.style.stickerWant) is { } stuck)
        {
            // lines.Count > 0 tells whether a paint line came before, and so whether the sticker
            // line may begin with "Oh, and". samePart lets it say "it" for the part just named.
            lines.Add(Sticking.StickerByPart
                ? AskStickersOnPart(PartWords(lv, stuck), jn, who, too: lines.Count > 0, samePart: stuck == painted)
                : AskStickersOnSide(Side(stuck.style.stickerFace ?? "-y"), jn, who, too: lines.Count > 0));
        }
        lines.ForEach(line => line.pose = pose);
        return lines;
    }

    public static List<TalkLine> Gripes(Level lv, int jn, string? pose)
    {
        // Either method gives null when there is nothing to complain of, and OfType leaves those
        // out, so the list may be empty.
        List<TalkLine> lines = [.. new[] { AboutPaint(lv.Styling, jn), AboutStickers(lv, Odd(jn)) }.OfType<TalkLine>()];
        lines.ForEach(line => line.pose = pose);
        return lines;
    }

    /// <summary>In the current language.</summary>
    public static string PaintGripe(string want, int job) => Third(job) switch
    {
        0 => Lang.T("Flow/Gripe_0", "Hmm… I asked for {[p0]}, didn't I?", want),
        1 => Lang.T("Flow/Gripe_1", "Wait, why isn't it {[p0]}?", want),
        _ => Lang.T("Flow/Gripe_2", "But I wanted it {[p0]}…", want),
    };

    /// <summary>
    /// Compared with 0 rather than 1, because the remainder of a negative odd number is -1 in C#.
    /// </summary>
    static bool Odd(int jn) => jn % 2 != 0;

    /// <summary>
    /// Jobs 1, 2, 3 and 4 give 1, 2, 0 and 1. Abs keeps a negative number within 0 to 2, as the
    /// remainder takes its sign.
    /// </summary>
    static int Third(int jn) => Math.Abs(jn % 3);

    static Place Side(string face) => new(SideName(face, vi: true), SideName(face, vi: false), Styling.FaceWord(face));

    /// <summary>
    /// The Vietnamese falls back on the English name, and then on an empty text. A part named "Lid"
    /// is "the lid" in English; Local goes without the article because the terms have "the" before
    /// their slot.
    /// </summary>
    static Place PartWords(Level lv, Part p) => new(
        Wording.Small(p.def.nameVi ?? p.def.name ?? ""), "the " + p.def.name?.ToLowerInvariant(),
        Lang.Part(lv.data.AssetKey, p.def.nameVi, p.def.name, NameCase.FirstLower));

    /// <summary>
    /// With PaintWords.OwnWords on, said stays null and the line carries only its Vietnamese and
    /// English.
    /// </summary>
    static TalkLine Say(string vi, string en, string said) => new() { vi = vi, en = en, said = PaintWords.OwnWords ? null : said };

    /// <summary>For a line whose term's English is the line itself.</summary>
    static TalkLine Say(string vi, (string term, string en) words) => Say(vi, words.en, Lang.T(words.term, words.en));

    /// <summary>For a line that names a place: its English has "the {[p0]}" there.</summary>
    static TalkLine Say(string vi, (string term, string en) words, Place at) =>
        Say(vi, words.en.Replace("the {[p0]}", at.En), Lang.T(words.term, words.en, at.Local));

    /// <summary>
    /// Fills the texts itself instead of using the Say for places, since its term has two slots:
    /// the place, then the colour. Odd jobs get the "Oh, and" wording, even ones the plain request.
    /// </summary>
    static TalkLine AskPaint(Place at, int colour, int jn, string? who)
    {
        var (me, you) = Voice(who);
        var (vi, en) = PaintWords.ColourWords(colour);
        string local = PaintWords.ColourWord(colour);
        return Odd(jn)
            ? Say($"À, {you} sơn lại {at.Vi} màu {vi} cho {me} nữa nhé!", $"Oh, and could you repaint {at.En} {en}?",
                Lang.T("Flow/Ask_Repaint", "Oh, and could you repaint the {[p0]} {[p1]}?", at.Local, local))
            : Say($"{Wording.Capital(you)} sơn giúp {me} {at.Vi} màu {vi} nhé!", $"Please paint {at.En} {en}.",
                Lang.T("Flow/Ask_Paint", "Please paint the {[p0]} {[p1]}.", at.Local, local));
    }

    /// <summary>
    /// Chooses in three steps: no paint line before, then another part than the painted one, then
    /// the same part. samePart counts only when too is true, so "it" is never said before something
    /// was named. Job 4 on the same part gives "Plus a few stickers on it!".
    /// </summary>
    static TalkLine AskStickersOnPart(Place at, int jn, string? who, bool too, bool samePart)
    {
        var (me, you) = Voice(who);
        if (!too)
        {
            return Odd(jn)
                ? Say($"{Wording.Capital(you)} nhớ dán sticker lên {at.Vi} cho {me} nhé!",
                    ("Flow/Ask_Stickers_Part_1", "Don't forget some stickers on the {[p0]}!"), at)
                : Say($"{Wording.Capital(you)} dán giúp {me} vài sticker lên {at.Vi} nhé!",
                    ("Flow/Ask_Stickers_Part_0", "Please put some stickers on the {[p0]}."), at);
        }
        if (!samePart)
        {
            return Say($"À, {you} dán thêm vài sticker lên {at.Vi} giúp {me} nhé!",
                ("Flow/Ask_Stickers_Part_Too", "Oh, and some stickers on the {[p0]}, please."), at);
        }
        return Third(jn) switch
        {
            0 => Say($"À, {you} dán thêm vài sticker lên đó giúp {me} nhé!",
                ("Flow/Ask_Stickers_On_It_0", "Oh, and some stickers on it too, please.")),
            1 => Say($"{Wording.Capital(me)} muốn thêm vài sticker trên đó nữa!", ("Flow/Ask_Stickers_On_It_1", "Plus a few stickers on it!")),
            _ => Say($"Với cả, {you} dán sticker lên đó giúp {me} nhé!", ("Flow/Ask_Stickers_On_It_2", "And some stickers on it too, please.")),
        };
    }

    /// <summary>
    /// Names the side in every wording, even if the paint line has just named the same one. Alone
    /// it has two wordings, by odd and even jobs; after a paint line it has three.
    /// </summary>
    static TalkLine AskStickersOnSide(Place at, int jn, string? who, bool too)
    {
        var (me, you) = Voice(who);
        if (!too)
        {
            return Odd(jn)
                ? Say($"{Wording.Capital(you)} nhớ dán sticker lên {at.Vi} cho {me} nhé!",
                    ("Flow/Ask_Stickers_1", "Don't forget some stickers on the {[p0]}!"), at)
                : Say($"{Wording.Capital(you)} dán giúp {me} vài sticker ở {at.Vi} nhé!",
                    ("Flow/Ask_Stickers_0", "Please put some stickers on the {[p0]}."), at);
        }
        return Third(jn) switch
        {
            0 => Say($"À, {you} dán thêm sticker ở {at.Vi} giúp {me} nhé!",
                ("Flow/Ask_Stickers_Too_0", "Oh, and some stickers on the {[p0]}, please."), at),
            1 => Say($"{Wording.Capital(me)} muốn thêm vài sticker ở {at.Vi} nữa!",
                ("Flow/Ask_Stickers_Too_1", "Plus a few stickers on the {[p0]}!"), at),
            _ => Say($"Với cả, {you} dán sticker lên {at.Vi} giúp {me} nhé!",
                ("Flow/Ask_Stickers_Too_2", "And some stickers on the {[p0]} too, please."), at),
        };
    }

    /// <summary>
    /// The order of the cases matters: Bad with a wrongPaint is about the colour and must be caught
    /// first, as Bad without one shares the words for patchy paint. An outcome not listed gives
    /// null, and so no complaint.
    /// </summary>
    static TalkLine? AboutPaint(Styling style, int jn) => (style.paintAsk, Odd(jn)) switch
    {
        (Ask.Bad, _) when !string.IsNullOrEmpty(style.wrongPaint) => AboutColour(style, jn),
        (Ask.Skipped, true) => Say("Ủa, chưa sơn à?", ("Flow/Gripe_Not_Painted_1", "Wait, you didn't paint it?")),
        (Ask.Skipped, false) => Say("Ơ, có dặn sơn lại mà?", ("Flow/Gripe_Not_Painted_0", "Hmm, didn't I ask for a new coat of paint?")),
        (Ask.Bad or Ask.Patchy, true) =>
            Say("Sơn chưa kín, còn hở mấy chỗ kìa…", ("Flow/Gripe_Patchy_1", "There are still some unpainted spots…")),
        (Ask.Bad or Ask.Patchy, false) =>
            Say("Sơn còn chỗ chưa phủ kín kìa…", ("Flow/Gripe_Patchy_0", "The paint's patchy, bits are still bare…")),
        (Ask.Little, true) => Say("Sơn còn chưa được một nửa nữa…", ("Flow/Gripe_Little_1", "That's not even half painted…")),
        (Ask.Little, false) => Say("Ủa, mới sơn được chút xíu thôi à?", ("Flow/Gripe_Little_0", "Wait, you barely painted it?")),
        _ => null,
    };

    static TalkLine AboutColour(Styling style, int jn)
    {
        var (vi, en) = PaintWords.ColourWords(style.paintWantIx);
        // Empty Vietnamese words mean that the wanted colour has none of its own, and the line
        // then names style.wrongPaint instead. local has to be settled here, while vi is still
        // empty: the next step fills vi, and the same test would then fail.
        string local = vi == "" ? PaintWords.BaseColourWord(style.wrongPaint) : PaintWords.ColourWord(style.paintWantIx);
        if (vi == "")
            (vi, en) = (PaintWords.PaintName(style.wrongPaint, vi: true), PaintWords.PaintName(style.wrongPaint, vi: false));
        return Say(PaintGripe(vi, jn), PaintGripe(en, jn), PaintGripe(local, jn));
    }

    static TalkLine? AboutStickers(Level lv, bool odd)
    {
        if (lv.Styling.stickerAsk == Ask.Skipped)
        {
            return odd
                ? Say("Có nhờ dán sticker mà…", ("Flow/Gripe_No_Stickers_1", "I did ask for stickers…"))
                : Say("Ủa, sticker đâu rồi?", ("Flow/Gripe_No_Stickers_0", "Wait, where are my stickers?"));
        }
        // Only Skipped and Bad bring a complaint about stickers.
        if (lv.Styling.stickerAsk != Ask.Bad)
            return null;

        var wanted = lv.parts.Find(part => part.style.stickerWant);
        // Follows the same switch as RequestLines, so that the complaint names a part if the wish
        // did, and otherwise a side.
        if (Sticking.StickerByPart && wanted != null)
        {
            var part = PartWords(lv, wanted);
            return odd
                ? Say($"Sao không dán lên {part.Vi} vậy?", ("Flow/Gripe_Sticker_Part_1", "Why aren't they on the {[p0]}?"), part)
                : Say($"Phải dán lên {part.Vi} chứ…", ("Flow/Gripe_Sticker_Part_0", "I wanted them on the {[p0]}…"), part);
        }
        // With no part marked or no face given, the side is the front, the same default as in the
        // request. The two must change together.
        var side = Side(wanted?.style.stickerFace ?? "-y");
        return odd
            ? Say($"Sao không dán ở {side.Vi} vậy?", ("Flow/Gripe_Sticker_Side_1", "Why aren't they on the {[p0]}?"), side)
            : Say($"Phải dán ở {side.Vi} chứ…", ("Flow/Gripe_Sticker_Side_0", "I wanted them on the {[p0]}…"), side);
    }
}
