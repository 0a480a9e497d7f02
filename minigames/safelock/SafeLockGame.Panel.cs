/*
 * Paints the bolts, counts and lap time above the dial, and the short-lived sparks and words that
 * Handle adds on a tap. StepTime ages and removes those effects, so the drawing here only turns an
 * age into size, place and opacity. DrawBursts runs within the dial's shake, DrawPanel outside it.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.SafeLock;

// The panel of bolts above the dial, and the sparks and words of a tap.
public sealed partial class SafeLockGame
{
    /// <summary>The radius at which a tap's words appear, the height of a line of them, and how fast they rise.</summary>
    const float FloatFrom = 84, FloatLine = 17, FloatSpeed = 22;

    static readonly Gradient PANEL_G = new Gradient().Stop(0, "#2b3a4f").Stop(1, "#1b2635");
    static readonly Gradient SteelBolt = new Gradient().Stop(0, "#c9d0d8").Stop(0.5f, "#8c96a1").Stop(1, "#4e5761");
    static readonly Gradient GoldBolt = new Gradient().Stop(0, "#fff0b0").Stop(0.5f, "#e0b040").Stop(1, "#8a6414");
    static readonly Gradient GreenBolt = new Gradient().Stop(0, "#d6ffd8").Stop(1, "#3f9c4f");

    readonly KeptText<(int Hits, int All)> countText = new(now => $"{now.Hits}/{now.All}");
    readonly KeptText<int> missesText = new(misses => L.Tr("Trượt: {[p0]} lần", "Misses: {[p0]}", misses));

    /// <summary>
    /// Made from the needle's own speed over the dial, without a mark's drift: 150 degrees a second
    /// reads as 2.4 s. The comma follows the language.
    /// </summary>
    internal readonly KeptText<double> lapText =
        new(speed => L.Tr("Kim: 1 vòng {[p0]} giây", "Needle: 1 lap in {[p0]} s", OneDecimal(Safe.R1(360 / speed), comma: L.Vi)));

    static void Write(VCanvas ctx, string text, Pt at, FontSpec font, Colour colour, TextAlign align, float outline = 0)
    {
        (ctx.Font, ctx.FillStyle, ctx.TextAlign) = (font, colour, align);
        ctx.FillText(text, at.x, at.y, outline);
    }

    static FontSpec Plain(int weight, float size) => new(FontFace.SysUI, weight, size);

    void DrawBursts(VCanvas ctx)
    {
        foreach ((var at, float t) in bursts)
        {
            // t gains 2 a second, so a burst lasts half a second: the ring grows from radius 10 to
            // 36 while its line thins from 4.5 to 0.5.
            Ring(ctx, at, 10 + 26 * t, Css.Rgba(255, 220, 90, 1 - t), 0.5f + 4 * (1 - t));
            for (int dot = 0; dot < 8; dot++)
            {
                (float sin, float cos) = MathF.SinCos(dot * MathF.PI / 4 + 0.3f);
                Disc(ctx, at.Moved(cos * (8 + 30 * t), sin * (8 + 30 * t)), 2.4f * (1 - t), Css.Rgba(255, 240, 170, 1 - t));
            }
        }
        // Keeps the fading opacity of the words from reaching the panel, which is drawn
        // afterwards.
        ctx.Save();
        foreach ((var from, string text, bool good, float t) in floats)
        {
            var at = from.Moved(0, -FloatSpeed * t);
            // Falls below 1 only after 0.5 s: at an age of 0.7 s it is 0.5, and it reaches 0 as
            // StepTime removes the words.
            ctx.GlobalAlpha = (FloatTime - t) / 0.4f;
            // The dark outline goes first, or it would cover the letters.
            Write(ctx, text, at, Plain(800, 15), Shade(0.65f), TextAlign.Center, outline: 3.5f);
            Write(ctx, text, at, Plain(800, 15), good ? C_GREEN : Colour.White, TextAlign.Center);
        }
        ctx.Restore();
    }

    void DrawPanel(VCanvas ctx)
    {
        (float x, float y, float w, float h) = PANEL;
        Slab(ctx, x, y + 3, w, h, 18, Shade(0.35f));
        Slab(ctx, PANEL, 18, PANEL_G.Along(0, y, 0, y + h));
        StrokeIn(ctx, Css.C("#0d141d"), 2);
        Write(ctx, L.Tr("CHỐT KHÓA", "LOCK BOLTS"), new(x + 16, y + 20), Plain(700, 12), C_INK.WithAlpha(0.85f), TextAlign.Left);
        var countInk = winT >= 0 ? C_GREEN : C_YELLOW;
        Write(ctx, countText.For((run.Hits, deck.Hits)), new(x + w - 16, y + 21), Plain(800, 15), countInk, TextAlign.Right);
        Slab(ctx, x + 12, y + 38, w - 24, 14, 7, Shade(0.35f));
        for (int bolt = 0; bolt < deck.Hits; bolt++)
            DrawBolt(ctx, bolt);
        // The game's own count, not the run's: DemoStart makes a new run but leaves this one
        // standing.
        Write(ctx, missesText.For(Misses), new(x + 16, y + h - 9), Plain(600, 11.5f), C_INK.WithAlpha(0.7f), TextAlign.Left);
        Write(ctx, lapText.For(run.W), new(x + w - 16, y + h - 9), Plain(600, 11.5f), C_INK.WithAlpha(0.7f), TextAlign.Right);
    }

    /// <summary>A bolt drops when its mark is hit; at the win they rise one after another.</summary>
    void DrawBolt(VCanvas ctx, int i)
    {
        // The bolts share 292 units: 3 of them get slots of 97.3 and the full width of 22, 10 get
        // slots of 29.2 and are 18.1 wide.
        float slot = (PANEL.w - 36) / deck.Hits, width = MathF.Min(0.62f * slot, 22), left = PANEL.x + 18 + slot * (i + 0.5f) - width / 2;
        // A hit lowers the bolt by 8; the win lifts it by 14 over 0.3 s, each starting 0.05 s
        // after its left neighbour, so bolt 4 rises from 0.2 to 0.5 s. While winT is -1 the clamp
        // gives 0.
        float top = PANEL.y + 28 + (i < run.Hits ? 8 : 0) - 14 * Maths.Clamp01((winT - 0.05f * i) / 0.3f);
        var metal = winT >= 0 ? GreenBolt : i < run.Hits ? GoldBolt : SteelBolt;
        Slab(ctx, left + 1, top + 3, width, 40, 5, Shade(0.35f));
        Slab(ctx, left, top, width, 40, 5, metal.Along(left, 0, left + width, 0));
        StrokeIn(ctx, Css.C("#11161c"), 1.2f);
        ctx.BeginPath();
        AddLine(ctx, left + 3, top + 12, width - 6, 0);
        AddLine(ctx, left + 3, top + 24, width - 6, 0);
        StrokeIn(ctx, Shade(0.25f), 1.2f);
    }
}
