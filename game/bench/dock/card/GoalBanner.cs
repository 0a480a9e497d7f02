/*
 * Rebuilds the goal line from the current style options. WordsOf picks the sentence, or null to
 * hide the line; Build then shrinks the text until sign, words and count pill fit the stage, sizes
 * the box to them and draws from left to right.
 */
namespace Velmora.Bench;

/// <summary>The line at the top of the screen that repeats the customer's wish, and counts the stickers.</summary>
static class GoalBanner
{
    const float Height = BenchUi.GoalH, Padding = 14, CountCss = 12;

    public static void Build(BenchUi dock, StyleOptions? options)
    {
        var (goal, pen) = (dock.Goal, dock.Pen);
        StyleKit.Clear(goal);
        string? words = WordsOf(options);
        goal.Node.Active = words != null;
        if (words == null)
            return;

        // Count stays null for a paint job, which leaves out the pill and its width.
        var (sign, count) = options!.StickersShown is { } stickers ? ("📍", $" {stickers.count}") : ("🎨", null);
        var (sparkle, figure) = (StylePen.GlyphWidth("✨", CountCss), StyleKit.Width(count, CountCss));
        // The 22 is the gap of 8 before the pill plus 7 inside it at either end.
        float pill = count != null ? sparkle + figure + 22 : 0;
        float css = 19f;
        // WordsEnd reads css afresh on each pass. The size falls from 19 by halves and stops at
        // 13.5, even if the line is still too wide; the pill keeps its size.
        while (css > 13.5f && WordsEnd() + pill + Padding > dock.StageW - 24)
            css -= 0.5f;
        var (end, width) = (WordsEnd(), StyleKit.Width(words, css));
        goal.Size = new Vector2(end + pill + Padding, Height);

        UiKit.Rect("box", goal, UiKit.Rgba(20, 16, 14, UiKit.DarkAlpha(0.55f)), 0, 0, goal.Size.X, Height, UiKit.Round(Height / 2));
        pen.Glyph(goal, sign, css, Padding, (Height - css * StyleKit.GlyphH) / 2);
        StyleKit.Txt(goal, words, css, Colour.White, TextAnchor.MiddleLeft, end - width, 4, width + 6, 33, stroke: false);
        if (count == null)
            return;
        pen.Sliced(goal, "pill_count", end + 8, 9.5f, pill - 8, 24);
        pen.Glyph(goal, "✨", CountCss, end + 15, 10.85f);
        StyleKit.Txt(goal, count, CountCss, CardArt.PillInk, TextAnchor.MiddleLeft, end + 15 + sparkle, 9.5f, figure + 6, 24, stroke: true);

        float WordsEnd() => Padding + StylePen.GlyphWidth(sign, css) + 5.6f + StyleKit.Width(words, css);
    }

    /// <summary>
    /// The order of the cases matters: an empty name must be caught before the general case below
    /// it, and paint is matched before stickers.
    /// </summary>
    static string? WordsOf(StyleOptions? options) => options switch
    {
        { PaintShown.face: "" } => null,
        { PaintShown: { wantName: "" } p } => Lang.T("Bench/Paint_The", "Paint the {[p0]}", p.face),
        { PaintShown: { } p } => Lang.T("Bench/Paint_The_2", "Paint the {[p0]} {[p1]}", p.face, p.wantName),
        { StickersShown.face: "" } => Lang.T("Bench/Stick_Them_On", "Stick them on"),
        { StickersShown: { } st } => Lang.T("Bench/Stick_Them_On_The", "Stick them on the {[p0]}", st.face),
        _ => null,
    };
}
