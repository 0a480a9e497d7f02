/*
 * Turns CSS sizes into text sizes that match a known width, and offers small helpers for text,
 * glyph names, easing and clearing. Px is the centre: it measures a sample sentence once in the
 * hand-lettered face, keeps the ratio, and both Width and Txt size their text through it. What is
 * measured with Width therefore fits what Txt draws at the same CSS size.
 */
namespace Velmora.UIKit;

/// <summary>What the dock, the style card and the toast draw with. Unlike <see cref="UiKit"/>'s, its text sizes are calibrated.</summary>
public static class StyleKit
{
    /// <summary>A glyph piece's body for each unit of CSS size.</summary>
    public const float GlyphW = 1.764f, GlyphH = 1.775f;

    const string Sample = "Paint more if you like, then tap Done";
    /// <summary>
    /// The sample is to be this wide at this CSS size; Px derives its factor from the pair.
    /// </summary>
    const float SampleCss = 14, SampleWidth = 237.14f;

    /// <summary>
    /// Keys are matched as exact strings, hence the joystick both with and without its variation
    /// selector.
    /// </summary>
    static readonly Dictionary<string, string> glyphs = new()
    {
        ["★"] = "hintstar",
        ["📍"] = "pin",
        ["💨"] = "air",
        ["💬"] = "chat",
        ["✨"] = "sparkle",
        ["🎨"] = "palette",
        ["🥤"] = "sodas",
        ["🥫"] = "refinish",
        ["🎀"] = "pastel90",
        ["🕹"] = "neon90",
        ["🕹\uFE0F"] = "neon90",
        ["🪥"] = "wire",
        ["🔪"] = "scraper",
        ["🔫"] = "spray",
        ["🐱"] = "seacats",
        ["🔄"] = "flip",
        ["🧱"] = "sand",
        ["🌀"] = "vacuum",
        ["📼"] = "tapes",
        ["🧽"] = "sponge",
        ["📱"] = "retro",
    };

    /// <summary>
    /// Negative means not measured yet.
    /// </summary>
    [Lasts(As.Cache)] static float calib = -1;

    public static float Px(float css)
    {
        // If the sample measured 250, the factor would be 237.14 / 250, about 0.95. Without a
        // usable width it is 1, which leaves sizes uncorrected and avoids a division by zero.
        if (calib < 0)
            calib = TextKit.HandWidth(Sample, SampleCss * UiKit.Adjust) is > 0 and var width ? SampleWidth / width : 1;
        return css * UiKit.Adjust * calib;
    }

    /// <summary>Spaces at either end count.</summary>
    public static float Width(string? s, float css) =>
        string.IsNullOrEmpty(s) ? 0 : TextKit.Width($"|{s}|", Px(css)) - TextKit.Width("||", Px(css));

    public static Label Txt(
        CanvasPart parent, string s, float css, Colour col, TextAnchor anchor, float x, float y, float w, float h, bool stroke)
    {
        var text = UiKit.Txt("text", parent, css, col, anchor, x, y, w, h, stroke);
        // Replaces the uncalibrated size that UiKit.Txt was given.
        text.Size = Px(css);
        TextKit.Words(text, s);
        return text;
    }

    /// <summary>Without its "#", a colour is unreadable, and so clear.</summary>
    public static Colour Css(string hex) => Colour.Parse(hex);

    /// <summary>
    /// Null for no emoji and for one that the table lacks.
    /// </summary>
    public static string? GlyphName(string? emoji) => emoji == null ? null : glyphs.GetValueOrDefault(emoji);

    public static float Ease(float t) => UiKit.EaseCss(t);

    public static float EaseOut(float t) => UiKit.EaseOutCss(t);

    public static void Clear(CanvasPart parent)
    {
        // The list is read afresh on each pass, so this ends only because DestroyNow takes the
        // child out at once; a deferred removal would loop for ever.
        while (parent.Node.Children is [.., var last])
            last.DestroyNow();
    }
}
