/*
 * Draws the safe's dial, its index and the handle from the state that turning and pulling leave
 * behind, and changes none of it. DrawSafe places whatever turns through AngleOf and the turned
 * angle, while the index and the shading stay put, then calls DrawHandle for the grip below its
 * own layers.
 */
using static Velmora.MiniGames.Css;
using static Velmora.MiniGames.Manifold.LockPen;
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.Manifold;

// The safe's dial and handle as they are drawn.
public sealed partial class ManifoldGame
{
    /// <param name="turned">The dial's angle, with what the teaching hand adds.</param>
    void DrawSafe(VCanvas ctx, float turned)
    {
        var c = DialC;
        BeginCast(ctx, 0.55f, 10, 0, 4);
        Disc(ctx, c, 90, Linear(0, c.y - 86, 0, c.y + 86).Stops("#3a3f45", "#1b1e22"));
        ctx.Restore();
        Disc(ctx, c, 84, Radial(c.Moved(-20, -30), 4, c, 86).Stops("#e9edf0", "#8d959d"));

        for (int number = 0; number < DialNumbers; number++)
        {
            bool major = number % 5 == 0;
            Spoke(AngleOf(number), major ? 72 : 78, 83);
            StrokeIn(ctx, C(major ? "#1b1e22" : "#4a4f55"), major ? 2.2f : 1);
        }
        for (int number = 0; number < DialNumbers; number += 5)
        {
            // Only the place turns with the dial; the numerals themselves stay upright.
            var print = OnCircle(c, 61, AngleOf(number));
            Txt(ctx, Plain[number], print.x, print.y + 1, 11, 800, C("#1b1e22"));
        }
        foreach (int number in marks)
        {
            Spoke(AngleOf(number), 70, 92);
            StrokeRound(ctx, Light(0.85f), 3);
        }

        Disc(ctx, c, 34, Radial(c.Moved(-8, -10), 2, c, 36).Stops("#5d646c", "#22262a"));
        for (int ridge = 0; ridge < 360; ridge += 15)
        {
            Spoke(turned + ridge, 28, 34);
            StrokeIn(ctx, Light(0.18f), 1.5f);
        }

        Polygon(ctx, C(khT > 0 ? "#fff4c0" : "#dd3333"), c.Moved(-7, -94), c.Moved(7, -94), c.Moved(0, -83));
        // Catch sets khT to 0.45, and the word stays at full strength until a third of a second's
        // worth is left, then fades.
        if (khT > 0)
            Hand(ctx, L.Tr("khựng", "catch"), c.x + 34, c.y - 98, 15, Heard.WithAlpha(MathF.Min(3 * khT, 1)));
        DrawHandle(ctx, HandleBox);

        // The -90 puts number 0 under the index when turned is 0. Turned to -60, number 10 is
        // there, which agrees with NumberAt.
        float AngleOf(int number) => turned + NumberPitch * number - 90;
        void Spoke(float angle, float from, float to) => Polyline(ctx, OnCircle(c, from, angle), OnCircle(c, to, angle));
    }

    void DrawHandle(VCanvas ctx, Box box)
    {
        var grip = box.Grown(-6);
        // PullHandle sets handleT before its checks, so the grip dips for a refused pull as well.
        grip.y += handleT > 0 ? 6 : 0;
        Recess(ctx, box.Grown(4), 12, "#14171a", 7);
        Raised(ctx, grip, 10, Across(box).Stop(0, "#9aa3ad").Stop(0.5f, "#e3e7eb").Stop(1, "#6b747e"), 4, 2, 0.5f);
        string pull = L.Tr("KÉO", "PULL");
        float size = Fitted(ctx, pull, new(FontFace.SysUI, 900, L.Vi ? 12 : 10), grip.w - 4);
        Txt(ctx, pull, grip.Centre.x, grip.Centre.y, size, 900, C("#30363d"));
        // Pulses once the third number is registered and only the pull is left, with an alpha
        // between 0.15 and 0.95.
        if (turns.Count == SafeNumbers && !Won)
            Outline(ctx, box.Grown(7), 14, Board.Glow.WithAlpha(0.55f + 0.4f * MathF.Sin(5 * clock)), 3);
    }
}
