/*
 * Paints a breadboard socket around a point, with collar, well and pits sized as shares of U, so
 * the picture scales with the board while line widths stay fixed. DrawPlain gives a faint outline,
 * DrawCollar a coloured one that can glow, and both get their nine pits from DrawPatch. DrawMark
 * adds only a frame outside the collar. Nothing is kept between calls but U.
 */
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.PlugMatch.Shading;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.PlugMatch;

/// <summary>The picture of a socket, on a board whose cells are U apart.</summary>
readonly struct SocketArt(float U)
{
    /// <summary>What a socket is to the plug in the hand: one that it may go to; or the one below it, which takes or refuses it.</summary>
    public enum Mark { None, Ok, Go, Bad }

    /// <summary>Shares of U.</summary>
    public const float COLLAR = 0.84f, WELL = 0.6f, PIT_PITCH = 0.19f, PIT_SIZE = 0.07f;

    static readonly float[] Dashes = [7, 5];
    static readonly Colour CollarShade = Css.C("rgba(70,52,24,0.34)");

    public void DrawPlain(VCanvas ctx, Pt p)
    {
        float half = U * COLLAR / 2 - 1;
        Outline(ctx, Box.Square(p, half), 0.46f * half, Css.C("rgba(120,104,80,0.26)"), 1);
        Outline(ctx, Box.Square(p.Moved(1, 1), half), 0.46f * half, Pen.Light(0.7f), 0.8f);
        DrawPatch(ctx, p);
    }

    public void DrawCollar(VCanvas ctx, Pt p, Ramp c, Light lt)
    {
        (float lit, float boost, _) = lt;
        (float b, float a) = (U * COLLAR / 2, U * WELL / 2);
        (var collar, var well) = (Box.Square(p, b), Box.Square(p, a));
        (float collarR, float wellR) = (0.48f * b, 0.4f * a);
        // Light of 0.01 or less counts as off, and a flare needs light as well as boost, so boost
        // alone shows nothing here.
        bool on = lit > 0.01f;
        bool flaring = on && boost > 0.05f;

        Shadow(ctx, collar, collarR, CollarShade, 3.5f, 1, 1.8f);
        if (on)
            Shadow(ctx, collar, collarR, c.Main.WithAlpha(lit), 22 * boost + 12);
        if (flaring)
            Shadow(ctx, collar, collarR, c.Main.WithAlpha(lit * boost), 30 * boost);
        // At lit 0 and boost 0 the shares of Light are 0.3, 0 and 0; at 1 and 1 they are 0.92,
        // 0.45 and 0.22.
        Slab(ctx, collar, collarR, Linear(p.x - b, p.y - b, p.x + 0.4f * b, p.y + b)
            .Stop(0, Mix(c.Main, c.Light, 0.3f + 0.42f * lit + 0.2f * boost))
            .Stop(0.55f, Mix(c.Main, c.Light, 0.3f * lit + 0.15f * boost))
            .Stop(1, Mix(Mix(c.Main, c.Dark, 0.22f), c.Light, 0.22f * lit)));

        Slab(ctx, well, wellR, Breadboard.TOP);
        // Tints the path that Slab has just left on the canvas, so no other path may begin between
        // the two calls.
        ctx.FillPath(c.Soft.WithAlpha(0.42f));
        DrawPatch(ctx, p);
        InnerShadow(ctx, well, wellR, CollarShade, 3.5f, 1, 1.8f);
        if (on)
            InnerShadow(ctx, well, wellR, c.Main.WithAlpha(lit), 22 * boost + 12);
        if (flaring)
            InnerShadow(ctx, well, wellR, c.Main.WithAlpha(lit * boost), 30 * boost);

        var bevel = Diagonal(collar).Stop(0, Pen.Light(0.3f * lit + 0.6f)).Stop(1, Pen.Light(0.3f * lit + 0.08f));
        Outline(ctx, collar.Grown(-1.2f), collarR - 1, bevel, 1.2f);
        var rim = Diagonal(well).Stop(0, c.Dark.WithAlpha(0.85f)).Stop(1, Mix(c.Light, Colour.White, 0.45f).WithAlpha(0.95f));
        Outline(ctx, well.Grown(0.8f), wellR + 0.8f, rim, 1.6f);
        InnerShadow(ctx, well, wellR, Css.C("rgba(70,50,20,0.4)"), 4, 1.3f, 1.9f);
        if (!on)
            return;
        Slab(ctx, well, wellR, c.Light.WithAlpha(0.18f * boost + 0.3f * lit));
        Outline(ctx, well.Grown(1.6f), wellR + 1.6f, Pen.Light(0.75f * lit), 1.6f);
    }

    public void DrawMark(VCanvas ctx, Pt p, Mark mark, float clock)
    {
        // Stands 3 outside the collar: with U = 50 the collar's half side is 21 and the frame's
        // 24.
        var frame = Box.Square(p, U * COLLAR / 2 + 3);
        if (mark == Mark.Ok)
        {
            Slab(ctx, frame, 0.26f * frame.w, Css.C("rgba(40,170,100,0.1)"));
            // A dash and its gap take 12, so the dashes move on by one and a half patterns for
            // each unit of clock.
            ctx.LineDashOffset = -18 * clock;
            StrokeIn(ctx, Css.Rgba(30, 160, 90, 0.7f + 0.3f * MathF.Sin(6 * clock)), 2.8f, Dashes);
        }
        else if (mark != Mark.None)
        {
            Outline(ctx, frame, 0.26f * frame.w, Css.C(mark == Mark.Go ? "#36b25a" : "#e8453c"), 3.4f);
        }
    }

    void DrawPatch(VCanvas ctx, Pt p)
    {
        Span<Pt> pits = stackalloc Pt[9];
        // k % 3 gives the column and k / 3 the row, both less 1 to centre them: k = 5 lies one
        // pitch right of p.
        for (int k = 0; k < pits.Length; k++)
            pits[k] = p.Moved(U * PIT_PITCH * (k % 3 - 1), U * PIT_PITCH * (k / 3 - 1));
        PitLook.PIT.Draw(ctx, pits, U * PIT_SIZE);
    }
}
