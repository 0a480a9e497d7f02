namespace Velmora.UIKit;

/// <summary>Puts the pieces of a <see cref="StyleArt"/> sheet on a canvas, by their bodies. A missing piece shows in magenta.</summary>
public sealed class StylePen(StyleArt? art)
{
    static readonly Colour Missing = new(1, 0, 1, 0.5f);

    public StyleArt.Piece? P(string name) => art?.Get(name);

    public static float GlyphWidth(string emoji, float css) => css * (emoji == "★" ? 1.07025f : StyleKit.GlyphW);

    /// <summary>Scaled so that the body is <paramref name="bw"/> wide; without a width, at its own size.</summary>
    public Picture Piece(CanvasPart parent, string name, float x, float y, float bw = 0)
    {
        if (P(name) is not { } piece)
            return UiKit.Rect(name, parent, Missing, x, y, bw > 0 ? bw : 10, bw > 0 ? bw : 10);
        float scale = bw > 0 ? bw / piece.bw : 1;
        return UiKit.Img(name, parent, piece.sprite, x - scale * piece.bx, y - scale * piece.by, scale * piece.w, scale * piece.h);
    }

    public Picture Sliced(CanvasPart parent, string name, float x, float y, float w, float h)
    {
        var picture = P(name) is { } piece
            ? UiKit.Img(name, parent, piece.sprite, 0, 0, 0, 0, sliced: true)
            : UiKit.Rect(name, parent, Missing, 0, 0, 0, 0);
        Cover(picture, name, x, y, w, h);
        return picture;
    }

    /// <summary>Stretches a picture of that piece so that its body covers the box.</summary>
    public void Cover(Picture picture, string name, float x, float y, float w, float h)
    {
        if (P(name) is { } piece)
            UiKit.Place(picture, x - piece.bx, y - piece.by, w + piece.w - piece.bw, h + piece.h - piece.bh);
        else
            UiKit.Place(picture, x, y, w, h);
    }

    public Picture Glyph(CanvasPart parent, string emoji, float css, float x, float y) =>
        Piece(parent, "glyph_" + (StyleKit.GlyphName(emoji) ?? "sparkle"), x, y, css * StyleKit.GlyphW);

    /// <summary>Letters a Done, Skip or More button, by its measures in content/Style/plain.json.</summary>
    public void Words(Picture button, string name)
    {
        bool Is(string kind) => name.StartsWith(kind, StringComparison.Ordinal);

        if (P(name) is not { } piece || !(Is("done") || Is("skip") || Is("more")))
            return;
        var (words, sample, shade) =
            Is("done") ? (RtlText.Fix(Lang.Word("Art/Done", "Done") + " ✓"), "Done ✓", name.Contains("off") ? "#a39a8b" : "#5f871c")
            : Is("skip") ? (Lang.T("Mini/Skip", "Skip"), "Skip", "#a39a8b")
            : (Lang.T("Art/More", "More"), "More", "#c4602a");

        var band = WordArt.Of("Style/" + name);
        float ratio = piece.h / band.h;
        float left = Is("more") ? band.l * ratio : piece.bx + 6;
        float width = MathF.Max(1, piece.bx + piece.bw - 6 - left);
        var text = UiKit.Txt("t", button, 20, band.color, TextAnchor.MiddleCentre, left, 0, width, piece.h);
        UiKit.SetSize(text, WordArt.SizeFor(text, sample, (band.bottom - band.top + 1) * ratio));
        text.Size *= MathF.Min(1, width / MathF.Max(1, UiKit.Width(text, words)));
        TextKit.Words(text, words);
        WordArt.CentreGlyphs(text, (band.top + band.bottom + 1) / 2 * ratio);
        UiKit.TextShadow(text, StyleKit.Css(shade), 0, 2);
    }
}
