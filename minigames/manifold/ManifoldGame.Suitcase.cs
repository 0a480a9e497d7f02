/*
 * Paints the suitcase lock from state that the rest of the game changes; nothing here writes it.
 * DrawVali goes from back to front: body, window, wheels, flashes and words, pointers, button. The
 * wheels come from wheel and past, the flashes and words from clickT, which RollBy sets when a
 * wheel lands on its right digit. Rolled adds the teaching hand's turn to a wheel's own state, and
 * both DrawWheel and DrawClick ask it, so that the gap of light and the word agree.
 */
using static Velmora.MiniGames.Css;
using static Velmora.MiniGames.Manifold.LockPen;
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.Manifold;

// The suitcase lock as it is drawn.
public sealed partial class ManifoldGame
{
    /// <summary>Of the words that stand for a sound.</summary>
    static readonly Colour Heard = Rgba(255, 236, 170, 1);

    /// <summary>
    /// The first part of ClickFor: the flash is over after 0.6 of the 1.6 seconds, while the word
    /// still stands.
    /// </summary>
    const float FlashFor = 0.6f;

    /// <summary>
    /// DrawClick measures with this font and draws with its size, weight and face spelled out
    /// again; the two must match, or the word won't fit its pill.
    /// </summary>
    static readonly FontSpec Hearing = new(FontFace.Hand, 700, 17);

    void DrawVali(VCanvas ctx, Pose? hand)
    {
        Box body = DevBox, first = WheelBox(0);
        Raised(ctx, body, 12, Downwards(body).Stop(0, "#d8dde2").Stop(0.5f, "#aab1b8").Stop(1, "#868d95"), 6, 3, 0.5f);
        for (float y = body.y + 4; y < body.Bottom - 4; y += 3)
            Bar(ctx, body.x + 6, y, body.w - 12, 0.7f, Light(0.18f));
        // Reaches from the first wheel to the last, so there must be at least one wheel.
        var window = new Box(first.x - 6, first.y - 4, WheelBox(wheel.Length - 1).Right - first.x + 12, first.h + 8);
        Recess(ctx, window, 8, "#111316", 8);
        for (int i = 0; i < wheel.Length; i++)
            DrawWheel(ctx, i, hand?.Wheel == i ? hand : null);
        // A second pass, because a flash grows up to 13 px past its wheel and the next wheel would
        // cover it.
        for (int i = 0; i < wheel.Length; i++)
        {
            if (clickT[i] > ClickFor - FlashFor)
                DrawFlash(ctx, WheelBox(i), (ClickFor - clickT[i]) / FlashFor);
            DrawClick(ctx, WheelBox(i), hand?.Wheel == i ? hand : null, i);
        }

        float line = window.Centre.y;
        Polygon(ctx, Board.Glow, new(window.x, line - 6), new(window.x + 6, line), new(window.x, line + 6));
        Polygon(ctx, Board.Glow, new(window.Right, line - 6), new(window.Right - 6, line), new(window.Right, line + 6));

        var button = ValiBtn;
        // The top sinks by 3 px and the height shrinks by as much, so the button's lower edge
        // stays put; the label moves along.
        float sunk = btnT > 0 ? 3 : 0;
        Recess(ctx, button.Grown(3), 10, "#2a2d31", 6);
        var face = Downwards(button).Stops(redT > 0 ? "#ff6b5e" : "#e05a4f", "#9c2a22");
        Raised(ctx, button with { y = button.y + sunk, h = button.h - sunk }, 9, face, 4, 2, 0.5f);
        Txt(ctx, T_OPEN, button.Centre.x, button.Centre.y + sunk, L.Vi ? 15 : 12, 900, Colour.White);
    }

    /// <param name="hand">The teaching hand, when it is on this wheel.</param>
    void DrawWheel(VCanvas ctx, int i, Pose? hand)
    {
        var box = WheelBox(i);
        var c = box.Centre;
        (int digit, float between, float open) = Rolled(i, hand);

        Slab(ctx, box, 6, Downwards(box).Stop(0, "#0f1114").Stop(0.5f, "#4b5159").Stop(1, "#0f1114"));
        BeginClip(ctx, box, 6);
        // Seven digits reach past the rim on both sides. A neighbour at rest is 34 px off: near is
        // 1 - 34/70 = 0.51, so it is drawn at size 25 and alpha 0.64.
        for (int j = -3; j <= 3; j++)
        {
            // The higher digit lies below, so that the wheel follows the finger.
            float down = RollPitch * (j - between), near = 1 - MathF.Min(MathF.Abs(down) / 70, 1);
            var ink = Colour.Lerp(Rgba(242, 244, 246, 1), Board.Glow, j == 0 ? open : 0);
            Txt(ctx, Plain[Wrap(digit + j, 10)], c.x, c.y + down + 1, 20 + 10 * near, 900, ink.WithAlpha(0.25f + 0.75f * near));
        }
        ctx.Restore();
        // Laid over the digits after the clip ends, so that they darken towards the rim and the
        // wheel looks round.
        Slab(ctx, box, 6, Downwards(box).Stop(0, Shade(0.65f)).Stop(0.3f, Shade(0)).Stop(0.7f, Shade(0)).Stop(1, Shade(0.65f)));

        if (open > 0)
            DrawGap(ctx, new(box.Right - 8, c.y - 17, 9, 34), open);
    }

    /// <summary>The light of a digit that has just been found runs out from its wheel.</summary>
    static void DrawFlash(VCanvas ctx, Box box, float age)
    {
        // Age runs from 0 to 1: clickT 1.6 gives 0, 1.3 gives 0.5. The ring widens, thins and
        // fades with it.
        float left = 1 - age;
        var dark = Board.Glow.WithAlpha(0);
        Slab(ctx, box, 6, Downwards(box).Stop(0, dark).Stop(0.5f, Board.Glow.WithAlpha(0.7f * left * left)).Stop(1, dark));
        Outline(ctx, box.Grown(1 + 12 * Maths.Smooth(age)), 6 + 8 * age, Board.Glow.WithAlpha(left), 1 + 3 * left);
    }

    /// <summary>The digit that a wheel shows, how far it is past that, and how wide the gap of the right digit is open.</summary>
    (int Digit, float Between, float Open) Rolled(int i, Pose? hand)
    {
        // The hand's whole digits go to the digit, the rest to between. On a wheel at 9, a turn of
        // 1.3 shows 0, 0.3 past it. The wheel itself isn't turned.
        float turn = hand?.Turn ?? 0, between = past[i] + turn - MathF.Round(turn);
        int digit = Wrap(wheel[i] + (int)MathF.Round(turn), 10);
        // The gap is fully open up to 0.15 of a digit off and shut from 0.4 on.
        return (digit, between, digit == B.code[i] ? Maths.Clamp01(1.6f - 4 * MathF.Abs(between)) : 0);
    }

    /// <summary>What is heard, as a word above the wheel's bolt.</summary>
    void DrawClick(VCanvas ctx, Box box, Pose? hand, int i)
    {
        const float Tall = 24, AboveBolt = 16;
        // A real click goes before the teaching hand's. It stays at full strength until clickT
        // falls below about 0.42, then fades; with neither, the result is 0 and nothing is drawn.
        float heard = clickT[i] > 0 ? MathF.Min(2.4f * clickT[i], 1) : Rolled(i, hand).Open * (hand?.Alpha ?? 0);
        if (heard <= 0)
            return;
        string word = L.Tr("tách", "click");
        float width = ctx.Fonts.Measure(word, Hearing) + 18;
        ctx.Save();
        ctx.GlobalAlpha = heard;
        float y = CompBox(Door).Bottom - AboveBolt - Tall;
        Slab(ctx, box.Centre.x - width / 2, y, width, Tall, Tall / 2, Rgba(15, 13, 11, 0.92f));
        StrokeIn(ctx, Board.Glow.WithAlpha(0.7f), 1.5f);
        Txt(ctx, word, box.Centre.x, y + Tall / 2, Hearing.Size, 700, Heard, face: FontFace.Hand);
        ctx.Restore();
    }

    /// <summary>The gap in a wheel's rim, through which light falls from behind.</summary>
    static void DrawGap(VCanvas ctx, Box gap, float open)
    {
        ctx.Save();
        ctx.GlobalAlpha = open;
        Slab(ctx, gap.Grown(5), 8, Board.Glow.WithAlpha(0.16f));
        Slab(ctx, gap.Grown(2.5f), 5, Board.Glow.WithAlpha(0.22f));
        Slab(ctx, gap, 3, Css.C("#14100a"));
        Slab(ctx, gap.Grown(-1.5f), 2, Downwards(gap).Stop(0, "#c98a2c").Stop(0.5f, "#fff1b8").Stop(1, "#c98a2c"));
        ctx.Restore();
    }
}
