/*
 * Paints the talk box, its arrow and name tags, and the parcel's pill, and lists them in Paths
 * with functions that paint on demand. The tags' colours are not in the code: Tag reads them from
 * the Talk/layout data when the picture is painted. Shade is a separate gradient, kept after its
 * first reading and made again once IfAlive no longer returns it.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The talk box's card, arrow and leather name tags, and the pill of the parcel's label.</summary>
public static class TalkArt
{
    const float TagHeight = 42, TagMargin = 8, PillHeight = 58, PillMargin = 24;

    /// <summary>
    /// The range runs from 0 to TalkBox.TagCount inclusive, so there is one tag more than the
    /// count.
    /// </summary>
    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Talk/box", () => Paper.Note.Cut(451, 198)),
        ("Talk/next", () => Sprite.Paint(30, 28, PaintArrow)),
        ("Counter/openbox", () => new Piece(PillMargin, PillMargin + 28, PaintPill).Cut(190, PillHeight)),
        .. Enumerable.Range(0, TalkBox.TagCount + 1).Select(i => ("Talk/tag" + i, (Func<Sprite>)(() => Tag(i)))),
    ];

    /// <summary>Darkens the bench behind the card.</summary>
    [field: Lasts(As.Cache)]
    public static Sprite Shade => field = field.IfAlive() ?? UiKit.VGradient(
    [
        (0, UiKit.Rgba(14, 8, 3, 0)), (0.55f, UiKit.Rgba(14, 8, 3, UiKit.DarkAlpha(0.38f))),
        (1, UiKit.Rgba(14, 8, 3, UiKit.DarkAlpha(0.62f))),
    ]);

    static Sprite Tag(int index)
    {
        // The list of tags must have an entry for each index up to TagCount, with the face's
        // colour first and the edge's second; the ! marks only quiet the compiler and do not check
        // this.
        var tones = UiKit.Json("Talk/layout")!["tags"]![index]!;
        var piece = new Piece(TagMargin, TagMargin + 14, (easel, box) => PaintTag(easel, box, (string)tones[0]!, (string)tones[1]!));
        return piece.Cut(96, TagHeight);
    }

    static void PaintTag(Easel easel, SKRect box, string face, string edge)
    {
        // Makes room for the edge drawn 3 lower, so that tag and edge together fill the height of
        // 42. SKRect is a struct, so the caller's box stays as it was.
        box.Bottom -= 3;
        using SKPath leather = Cutouts.Rounded(box, 9), seam = Cutouts.Rounded(Cutouts.Inset(box, 4), 5.5f);
        easel.Shadow(leather, "#2A1408", 0.35f, blur: 4, 1, 5);
        easel.Fill(leather, edge, 1, 0, 3);
        easel.Gradient(leather, [Colour.Lerp(Colour.Parse(face), Colour.Hex(0xFFEFCC), 0.14f).ToString(), face]);
        easel.Fibre(leather, 0.4f);
        easel.Dashes(seam, Colour.Lerp(Colour.Parse(face), Colour.Hex(0xFFF3DC), 0.55f).ToString(), 1.1f, dash: 4, gap: 3.4f);
    }

    static void PaintArrow(SKCanvas canvas)
    {
        var easel = new Easel(canvas);
        using var arrow = SKPath.ParseSvgPathData("M5 5 H25 L15 20 Z");
        // The line of 5 widens the triangle by 2.5 all round, and the darker one, 2.5 lower, must
        // come first to show as its side.
        easel.Line(arrow, "#8A3E10", 1, width: 5, 0, 2.5f);
        easel.Line(arrow, "#C2611F", 1, width: 5);
        easel.Fill(arrow, "#C2611F");
        easel.Strokes("M6 5.2 H24", "#F0A468", 0.9f, 1.6f);
    }

    static void PaintPill(Easel easel, SKRect box)
    {
        using SKPath pill = Cutouts.Pill(box), rim = Cutouts.Pill(Cutouts.Inset(box, 4.5f));
        // The shadow falls 8 lower with a blur of 10, which is why the pill has a margin of 24
        // where the tags have 8.
        easel.Shadow(pill, "#1A0E06", 0.45f, blur: 10, 2, 8);
        easel.Fill(pill, "#3A2210", 1, 0, 3.5f);
        easel.Gradient(pill, ["#7A4C28", "#5C3619"]);
        easel.Fibre(pill, 0.3f);
        easel.Line(rim, "#E9C58A", 0.55f, width: 1.3f);
    }
}
