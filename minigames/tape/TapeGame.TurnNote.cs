/*
 * Fits the words into the strip that the slot layout leaves free, then draws a small turning arrow
 * to their left, placed by the measured width of the fitted text.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Tape;

// The small line at the tray's top right that says how pieces are turned.
public sealed partial class TapeGame
{
    static void DrawTurnNote(VCanvas ctx)
    {
        const float Largest = 13, ArrowRoom = 20, ArrowRadius = 5.2f;
        string words = L.Tr("Chạm để xoay", "Tap to rotate");
        var ink = Css.Rgba(255, 214, 140, 0.85f);
        float right = B.Right - 14, baseline = TRAY_Y + TRAY_HINT;
        ctx.Font = new FontSpec(FontFace.SysUI, 700, Largest);
        // Shrinks the type one size at a time, down to 9 at the least, until words and arrow fit
        // between margins of 14.
        while (ctx.MeasureText(words) > B.w - 28 - ArrowRoom && ctx.Font.Size > 9)
            ctx.Font = ctx.Font with { Size = ctx.Font.Size - 1 };
        ctx.TextAlign = TextAlign.Right;
        ctx.FillStyle = ink;
        ctx.FillText(words, right, baseline);

        // Clockwise, as a tap turns a piece.
        ctx.Save();
        ctx.Translate(right - ctx.MeasureText(words) - ArrowRoom / 2, baseline - 4.5f);
        ctx.Rotate(-0.12f * MathF.PI);
        ctx.BeginPath();
        // Three quarter turns from the right end at the top of the circle, where the arrowhead
        // below points onwards.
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
