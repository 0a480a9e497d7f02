/*
 * Draws the game from the state that the other parts keep, and changes only wonAt, the time from
 * which the win's lights are counted. Draw paints the board, both panels and their stage lights
 * first, so that the card and the hand lie on top. DrawPanel serves both panels: the upper one
 * lights the key being shown, the keypad the key just pressed. Panels and keys are placed as
 * shares of a Box, so Square must agree with KeyCentre.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Simon;

// The two panels, their stage lights, the goal card and the hand.
public sealed partial class SimonGame
{
    const float H_MOVE = 0.15f;

    static readonly Colour INK = Css.C("#14171b");

    /// <summary>
    /// Indexed through keyCol. FaultsOf refuses a keypad with more keys than there are colours
    /// here.
    /// </summary>
    static readonly string[] CELL =
    [
        "#ff4d4d", "#ff9a2e", "#ffd83a", "#a6e83a", "#3ad16a", "#2ee0d0", "#3a8cff", "#9a5aff", "#ff5ac8", "#ffb3a0",
        "#c9e86a", "#7fd8ff", "#e0a8ff", "#f0f0e8", "#b88a5a", "#7affb8", "#e8b830", "#ff8fb0", "#9aa8ff", "#6ab8a8",
    ];

    float wonAt = -1;

    /// <summary>
    /// Reaches 24 above the upper panel to take in its stage lights, and down to the keypad's lower
    /// edge.
    /// </summary>
    Box introBox => left with { y = left.y - 24, h = right.Bottom - left.y + 24 };

    public override void Draw(VCanvas ctx, float t)
    {
        // Holds the time of the first frame after the win, and falls back to -1 while the game is
        // not won, so a new run is timed afresh.
        wonAt = !Won ? -1 : wonAt < 0 ? t : wonAt;
        Board.DrawPCB(ctx, Board.PANEL, "REACTOR-01");
        DrawPanel(ctx, left, false, t);
        DrawPanel(ctx, right, true, t);
        DrawStageLights(ctx, left, stage - 1);
        DrawStageLights(ctx, right, stage - 1);
        if (card.Alpha > 0 && !Won)
            DrawCard(ctx);
        if (HandKey >= 0)
            HandMotion.At(handT, H_MOVE).Show(KeyCentre(HandKey));
    }

    /// <summary>At the win the sequence's keys light in the order in which they first came, and stay lit.</summary>
    internal bool WinLit(int i, float t)
    {
        // Counts the distinct keys that came before this one. In 4, 2, 4, 7 key 7 has two before
        // it, as the second 4 is skipped, so it lights 0.12 + 2 × 0.09 = 0.3 seconds after the
        // win. A key outside the sequence stays dark.
        int first = seq.IndexOf(i), earlier = 0;
        for (int place = 0; place < first; place++)
            earlier += seq.IndexOf(seq[place]) == place ? 1 : 0;
        return Won && wonAt >= 0 && first >= 0 && t - wonAt >= 0.12f + 0.09f * earlier;
    }

    static Box Square(Box panel, (float x, float y, float s) cell, float margin)
    {
        // The pitch is a share of the width alone, so keys stay square: a width of 198, a share of
        // 1/3 and a margin of 5 give a side of 56.
        float side = panel.w * cell.s - 2 * margin;
        return new(panel.x + panel.w * cell.x - side / 2, panel.y + panel.h * cell.y - side / 2, side, side);
    }

    void DrawPanel(VCanvas ctx, Box b, bool keypad, float t)
    {
        Slab(ctx, b.x + 2, b.y + 4, b.w, b.h, 12, Shade(0.35f));
        Slab(ctx, b.x, b.y, b.w, b.h, 12, Css.C("#1b1f24"));
        StrokeIn(ctx, INK, 2);
        foreach (var hole in holes)
        {
            (float x, float y, float side, _) = Square(b, hole, 7);
            Slab(ctx, x, y, side, side, 7, Css.C("#101317"));
            Slab(ctx, x, y, side, 0.35f * side, 7, Shade(0.45f));
            ctx.RoundRect(x, y, side, side, 7);
            StrokeIn(ctx, Light(0.06f), 1);
        }
        for (int key = 0; key < keys.Count; key++)
        {
            (float x, float y, float side, _) = Square(b, keys[key], 5);
            bool on = (keypad ? pressT > 0 && key == pressed : key == lit) || WinLit(key, t);
            string own = CELL[keyCol[key]];
            ctx.Save();
            if (on)
                (ctx.ShadowColor, ctx.ShadowBlur) = (Css.C(own).WithAlpha(0.95f), 22);
            // A slip outranks a lit key, so the whole panel turns red until wrongT runs out.
            Slab(ctx, x, y, side, side, 8, Css.C(wrongT > 0 ? keypad ? "#7a2a2a" : "#5a2020" : on ? own : keypad ? "#3b4149" : "#2a2f36"));
            ctx.Restore();
            StrokeIn(ctx, INK, 1.5f);
            if (keypad)
                Slab(ctx, x + 3, y + 3, side - 6, 0.3f * side, 6, Light(0.12f));
        }
    }

    void DrawStageLights(VCanvas ctx, Box b, int done)
    {
        for (int i = 0; i < stages; i++)
        {
            // The winning press leaves stage at its last value, so done is one short then; Won
            // lights the last lamp.
            Disc(ctx, new(b.x + b.w / stages * (i + 0.5f), b.y - 14), 7,
                wrongT > 0 ? Css.C("#ff5a5a") : i < done || Won ? Css.C("#7ee07a") : Shade(0.35f));
            StrokeIn(ctx, INK, 1.5f);
        }
    }

    void DrawCard(VCanvas ctx)
    {
        ctx.Save();
        ctx.GlobalAlpha = card.Alpha;
        var spot = RuleCard.Spotlight(ctx, card.Box, 0.74f);
        RuleCard.DrawCard(ctx, card.Label, GoalText, spot.Centre.y - RuleCard.Height / 2);
        ctx.Restore();
    }
}
