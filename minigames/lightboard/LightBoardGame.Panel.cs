/*
 * Paints the display above the switches, with all places measured from PANEL. DrawPanel lays the
 * case and the left screen with the presses left, then hands the right screen to DrawLamps, which
 * adds the bulb through DrawBulb, the count and a dot per lamp. Numbers and the winning look
 * follow the true state at once, while dots and the bulb's filling follow lampShow, which Tick
 * eases towards LitCount.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.LightBoard;

// The display over the switches, with the presses left and the lamps lit.
public sealed partial class LightBoardGame
{
    static readonly Gradient PanelBlue = new Gradient().Stop(0, "#2b3a4f").Stop(1, "#1b2635");
    static readonly Gradient GlassShade = new Gradient().Stop(0, Shade(0.45f)).Stop(1, Shade(0));
    static readonly Gradient DotDark = new Gradient().Stop(0, "#33443b").Stop(1, "#0d1511");
    static readonly Gradient DotGreen = new Gradient().Stop(0, "#f0fff4").Stop(0.5f, "#5df59a").Stop(1, "#13914d");
    static readonly Gradient DotAmber = new Gradient().Stop(0, "#fff6d8").Stop(0.5f, "#ffc24a").Stop(1, "#a86200");
    static readonly Gradient BulbDark = new Gradient().Stop(0, "#2e3f36").Stop(1, "#0f1814");
    /// <summary>
    /// Refilled at each draw, since its middle colour depends on whether all lamps are lit.
    /// </summary>
    [Lasts(As.Scratch)] static readonly Gradient BulbLit = new();
    static readonly Gradient BulbFoot = new Gradient().Stop(0, "#6f7883").Stop(0.45f, "#d3dae1").Stop(1, "#5d6670");

    /// <summary>
    /// The functions take their numbers only from the value given to For, so a number added to a
    /// text must join that value too.
    /// </summary>
    readonly KeptText<int> leftText = new(left => $"{left}"), limitText = new(limit => L.Tr("trên {[p0]} lượt", "out of {[p0]}", limit));
    readonly KeptText<(int Lit, int Lamps)> countText = new(now => $"{now.Lit}/{now.Lamps}");

    /// <summary>
    /// Leaves the font, fill and alignment set on the canvas. Opacity is the caller's, which
    /// DrawPanel uses for its faint copy.
    /// </summary>
    static void Write(
        VCanvas ctx, string text, Pt at, float size, int weight, string colour, TextAlign align = TextAlign.Center, float outline = 0)
    {
        (ctx.Font, ctx.FillStyle, ctx.TextAlign) = (new FontSpec(FontFace.SysUI, weight, size), Css.C(colour), align);
        ctx.FillText(text, at.x, at.y, outline);
    }

    void DrawPanel(VCanvas ctx)
    {
        (float x, float y, float w, float h) = PANEL;
        Slab(ctx, x, y + 3, w, h, 18, Shade(0.35f));
        Slab(ctx, PANEL, 18, PanelBlue.Along(0, y, 0, y + h));
        StrokeIn(ctx, Css.C("#0d141d"), 2);
        Slab(ctx, x + 12, y + 12, 88, h - 24, 12, Css.C("#0c1610"));
        StrokeIn(ctx, Css.C("#05090a"), 2);

        // Green while more than one press is left, and also after a win on the last one. Otherwise
        // it blinks about once a second (2π / 6), bright for some 60% of the time.
        string colour = Left > 1 || Leds.IsWin(lit) ? "#b8ff6a" : MathF.Sin(6 * clock) > -0.3f ? "#ff7a6a" : "#a03a30";
        Write(ctx, L.Tr("LƯỢT CÒN", "MOVES LEFT"), new(x + 56, y + 31), 11, 700, "rgba(184,255,106,0.6)");
        // A faint outlined copy beneath the sharp number gives it a glow; opacity must return to 1
        // before the second copy.
        ctx.GlobalAlpha = 0.3f;
        Write(ctx, leftText.For(Left), new(x + 56, y + 78), 46, 800, colour, outline: 4);
        ctx.GlobalAlpha = 1;
        Write(ctx, leftText.For(Left), new(x + 56, y + 78), 46, 800, colour);
        Write(ctx, limitText.For(B.Limit), new(x + 56, y + 103), 11.5f, 700, "rgba(184,255,106,0.55)");
        DrawLamps(ctx, new(x + 110, y + 12, w - 122, h - 24));
    }

    void DrawLamps(VCanvas ctx, Box screen)
    {
        // Both divisions round up: 25 lamps give 3 rows of at most 9, so 9, 9 and 7. There must be
        // at least one lamp, or rows is 0 and the division throws.
        int n = lit.Length, rows = (n + 9) / 10, perRow = (n + rows - 1) / rows;
        Slab(ctx, screen, 12, Css.C("#0a120f"));
        StrokeIn(ctx, Css.C("#05090a"), 2);
        DrawBulb(ctx, new(screen.x + 19, screen.y + 21), lampShow / n, LitCount == n);
        Write(ctx, countText.For((LitCount, n)), new(screen.Right - 10, screen.y + 29),
            19, 800, LitCount == n ? "#7ee07a" : "#ffd84a", TextAlign.Right);

        // The screen is 206 wide, so ten dots fit at just 19 apart: (206 - 16) / 10.
        float step = MathF.Min((screen.w - 16) / perRow, 19), r = MathF.Min(0.36f * step, 6.5f);
        // Centres the rows in the 48 units under the bulb and count. Three rows span 47.5, which
        // nearly fills them.
        float top = screen.y + 44 + (screen.h - 52 - 1.25f * step * (rows - 1)) / 2;
        for (int dot = 0; dot < n; dot++)
        {
            (int row, int column) = Math.DivRem(dot, perRow);
            // Each row is centred by its own number of dots: the last 7 of 25 start 3 steps left
            // of the middle.
            var at = new Pt(screen.Centre.x + step * (column - (Math.Min(perRow, n - row * perRow) - 1) / 2f), top + 1.25f * step * row);
            Disc(ctx, at, r + 1.1f, Css.C("#020403"));
            Disc(ctx, at, r, Shine(DotDark));
            // Dots are a tally, not a map of the cells: the stuck lamps take the first places in
            // amber, and green ones follow.
            bool amber = dot < B.Stuck.Length;
            // At a lampShow of 12.4, dot 11 is full, dot 12 is at 0.4 and dot 13 is dark, so the
            // row fills one dot after another.
            float level = amber ? 1 : Maths.Clamp01(lampShow - dot);
            if (level > 0)
                LightLens(ctx, at, r, Shine(amber ? DotAmber : DotGreen), level, amber, halo: (0.3f, 2.4f, 0.42f));

            Gradient Shine(Gradient dotted) => dotted.Between(at.x - 0.3f * r, at.y - 0.35f * r, 0.3f, at.x, at.y, r);
        }

        // Painted last so that the shade of the glass falls over the bulb, the count and the dots.
        Slab(ctx, screen.Grown(-1), 11, GlassShade.Along(0, screen.y, 0, screen.y + 14));
        StrokeIn(ctx, Light(0.06f), 1);
    }

    void DrawBulb(VCanvas ctx, Pt at, float filled, bool all)
    {
        (float x, float y) = at;
        if (all)
        {
            // The glow and rays come before the glass, which then covers their inner part.
            Glow(ctx, at.Moved(0, -2), 2, 22.1f, Css.C("rgba(150,255,190,0.55)"), 1);
            float beat = 0.5f + 0.5f * MathF.Sin(5 * clock);
            for (int ray = -3; ray <= 3; ray++)
            {
                // Ray 0 points straight up and the others fan out 0.55 radians apart, about 31.5
                // degrees, to either side.
                Vector2 centre = at.Moved(0, -2), way = new(MathF.Sin(0.55f * ray), -MathF.Cos(0.55f * ray));
                Line(ctx, centre + way * 11.5f, centre + way * (14.5f + 1.5f * beat), Css.Rgba(190, 255, 210, 0.55f + 0.35f * beat), 1.6f);
            }
        }
        ctx.BeginPath();
        // Runs from the lower left over the top to the lower right, leaving a gap below that the
        // next two points draw in to the neck.
        ctx.Arc(x, y - 2, 8.5f, 0.78f * MathF.PI, 2.22f * MathF.PI);
        ctx.LineTo(x + 3.57f, y + 8.075f);
        ctx.LineTo(x - 3.57f, y + 8.075f);
        ctx.ClosePath();
        ctx.FillPath(BulbDark.Between(x - 2.5f, y - 5, 0.5f, x, y - 1, 10.2f));
        // Any light at all starts at 0.15, so the first lamp is noticeable; half full gives 0.575.
        // The same path takes the dark fill, this one and the outline.
        ctx.GlobalAlpha = filled > 0 ? 0.15f + 0.85f * filled : 0;
        BulbLit.ClearStops().Stop(0, "#f2fff6").Stop(0.45f, all ? "#7dffb0" : "#4fdc8b").Stop(1, "#127c43");
        ctx.FillPath(BulbLit.Between(x - 2, y - 4, 0.5f, x, y - 1, 10.625f));
        ctx.GlobalAlpha = 1;
        StrokeIn(ctx, Css.C("rgba(205,240,215,0.6)"), 1.3f);
        Polyline(
            ctx, at.Moved(-2.6f, 3.6f), at.Moved(-2.6f, -1), at.Moved(-1.3f, -2.6f),
            at.Moved(0, -1), at.Moved(1.3f, -2.6f), at.Moved(2.6f, -1),
            at.Moved(2.6f, 3.6f));
        StrokeIn(ctx, Css.C(filled > 0.5f ? "rgba(255,255,240,0.85)" : "rgba(200,220,210,0.45)"), 1);
        Bow(ctx, at.Moved(-1, -3), 5.27f, 1.08f, 1.42f, Light(0.4f), 1.4f);

        // Starts at the height where the glass's neck ends, so the two meet without a gap.
        Slab(ctx, x - 4.25f, y + 8.075f, 8.5f, 6, 1.6f, BulbFoot.Along(x - 4.25f, 0, x + 4.25f, 0));
        foreach (float thread in (ReadOnlySpan<float>)[10.175f, 12.075f])
            Line(ctx, at.Moved(-3.65f, thread), at.Moved(3.65f, thread - 0.7f), Css.C("rgba(20,26,32,0.8)"), 0.9f);
        Disc(ctx, at.Moved(0, 14.975f), 1.6f, Css.C("#3d444c"));
    }
}
