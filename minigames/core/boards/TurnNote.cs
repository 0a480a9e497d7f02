/*
 * Draws one centred line in the board's panel, a curved arrow and a short text: Draw fits and
 * places the words, then gives DrawArrow the spot kept free on their left.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames;

/// <summary>The small line that says how pieces are turned, and turned back.</summary>
public static class TurnNote
{
    const float Largest = 13, ArrowRoom = 20, ArrowRadius = 5.2f, QuarterTurn = MathF.PI / 2;

    public static void Draw(VCanvas ctx, float baseline)
    {
        string words = L.Tr("Chạm để xoay", "Tap to rotate");
        var ink = Css.Rgba(255, 214, 140, 0.85f);
        float room = Board.PANEL.w - 28 - ArrowRoom;
        ctx.Font = new FontSpec(FontFace.SysUI, 700, Largest);
        // The size falls in whole steps and stops at 9, even if the words are still too wide.
        while (ctx.MeasureText(words) > room && ctx.Font.Size > 9)
            ctx.Font = ctx.Font with { Size = ctx.Font.Size - 1 };
        float width = ctx.MeasureText(words);
        // Arrow and words are centred as one block: words 80 wide run from 30 left of the centre
        // to 50 right of it, with the arrow's middle 40 left.
        float right = Board.PANEL.Centre.x + (width + ArrowRoom) / 2;
        ctx.TextAlign = TextAlign.Right;
        ctx.FillStyle = ink;
        ctx.FillText(words, right, baseline);
        DrawArrow(ctx, new Pt(right - width - ArrowRoom / 2, baseline - 4.5f), ink);
    }

    /// <summary>Clockwise, as a tap turns a piece.</summary>
    static void DrawArrow(VCanvas ctx, Pt centre, Colour ink)
    {
        ctx.Save();
        ctx.Translate(centre.x, centre.y);
        ctx.Rotate(-0.12f * MathF.PI);
        ctx.BeginPath();
        // With y downwards this runs from the right through the bottom to the top and arrives
        // heading right, so the head's tip lies to the right.
        ctx.Arc(0, 0, ArrowRadius, 0, 3 * QuarterTurn);
        StrokeIn(ctx, ink, 1.8f);

        ctx.BeginPath();
        ctx.MoveTo(0, -ArrowRadius - 3);
        ctx.LineTo(4.4f, -ArrowRadius + 0.4f);
        ctx.LineTo(0, -ArrowRadius + 3);
        ctx.FillPath(ink);
        ctx.Restore();
    }
}
