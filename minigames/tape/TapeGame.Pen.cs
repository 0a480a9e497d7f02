using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Tape;

// The puzzle's lettering and its rounded box.
public sealed partial class TapeGame
{
    /// <summary>One line of text, with y at the middle of its letters.</summary>
    static void Txt(
        VCanvas ctx, string str, float x, float y, float size, int weight, Colour color,
        TextAlign align = TextAlign.Center, FontFace face = FontFace.SysUI)
    {
        ctx.Font = new FontSpec(face, weight, size);
        ctx.FillStyle = color;
        ctx.TextAlign = align;
        ctx.TextBaseline = TextBaseline.Middle;
        ctx.FillText(str, x, y);
        ctx.TextBaseline = TextBaseline.Alphabetic;
    }

    /// <summary>A dark pill of height h around a text.</summary>
    static void Chip(VCanvas ctx, string str, float x, float y, float size, int weight, float h, float padX, Colour color, Colour? stroke)
    {
        ctx.Font = new FontSpec(FontFace.SysUI, weight, size);
        float width = ctx.MeasureText(str) + 2 * padX;
        RR(ctx, x - width / 2, y - h / 2, width, h, h / 2);
        ctx.FillPath(Css.C("rgba(10,12,11,0.85)"));
        if (stroke is { } border)
            StrokeIn(ctx, border, 1.5f);
        Txt(ctx, str, x, y + 0.5f, size, weight, color);
    }

    static void RR(VCanvas ctx, float x, float y, float w, float h, float r, bool fresh = true) => ctx.RoundRect(x, y, w, h, r, fresh);
}
