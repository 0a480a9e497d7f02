/*
 * Paints the board anew on each call, from geometry that is kept between calls. BuildStatic
 * derives the tracks, pads, parts and CPU from the layout, and RebuildLit derives the lit tracks
 * from the lit sides of the cells. Draw then goes from the plate up to the banner, each layer
 * covering those before it. Many helpers leave their path on the canvas, and the next stroke or
 * fill uses it, so the order of neighbouring calls matters.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.CurrentMaze;

// The order of the layers; the board, its tracks, the spark and the strip with the counts.
public sealed partial class CurrentMazeGame
{
    static readonly Colour COL_BOARD = Css.C("#17652f"), COL_TRACE = Css.C("#63d16a"), COL_PAD_IN = Css.C("#13532a");
    static readonly Colour COL_LIT_CORE = Css.C("#f2fff0"), COL_LIT_MID = Css.C("rgba(170,255,175,0.62)");
    static readonly Colour COL_LIT_HALO = Css.C("rgba(110,255,130,0.26)"), YELLOW = Css.C("#ffd84a");
    static readonly Colour TrackBed = Css.C("rgba(6,40,18,0.35)"), LitRim = Css.C("#d6ffd6");

    static readonly Gradient FrameMetal = Gradient.Linear(0, 64, 0, 596).Stop(0, "#a7b0ba").Stop(1, "#727b86");

    static readonly Gradient PlateSheen = Gradient.Linear(21, 73, 369, 587)
        .Stop(0, Light(0.075f)).Stop(0.42f, Light(0.015f)).Stop(0.58f, Light(0.04f)).Stop(1, Shade(0.12f));

    static readonly Gradient SparkGlow = new Gradient()
        .Stop(0, Colour.White).Stop(0.22f, "rgba(235,255,220,0.95)").Stop(0.5f, "rgba(160,255,150,0.35)").Stop(1, "rgba(120,255,130,0)");

    readonly KeptText<int> fewestText = new(MovesWord);

    Components components = null!;
    /// <summary>
    /// Each inner array is one line, whose first point is where the pen is set down.
    /// </summary>
    Layout.P2[][] traceLines = [], litLines = [];
    Pt[] padRings = [], litPads = [];

    /// <summary>The layout's sizes.</summary>
    float u, tw, pr, rs, rc;

    public override void Draw(VCanvas ctx, float t)
    {
        // Without a layout there is nothing to draw, and the components may still be null.
        if (lay == null)
            return;
        ctx.Save();
        // Everything below is in the layout's coordinates. Code that compares a pointer with the
        // board must allow for the same DY, as CellAt does.
        ctx.Translate(0, DY);
        DrawPlate(ctx);
        components.Draw(ctx);
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        DrawTracks(ctx);
        DrawLitTracks(ctx);
        if (lv.Cap >= 0)
            DrawCapacitor(ctx);
        DrawCpu(ctx);
        DrawExit(ctx);
        effects.Draw(ctx, pr);
        // After the win the spark stays for 0.3 of winT, while the lit track runs on into the
        // chip, and then goes.
        if (!Reached || winT < 0.3f)
            DrawSpark(ctx);
        DrawStrip(ctx);
        DrawHands(ctx);
        banner.Draw(ctx);
        ctx.Restore();
    }

    /// <summary>
    /// Needs lay and lv to be set. The sizes come first, because BuildCpu works with u.
    /// </summary>
    void BuildStatic()
    {
        (u, tw, pr, rs, rc) = ((float)lay.U, (float)lay.TW, (float)lay.PR, (float)lay.RS, (float)lay.RC);
        (traceLines, padRings) = Tracks(lay.DrawMask);
        components = new Components(lay.Parts);
        BuildCpu();
    }

    /// <summary>
    /// To be called after lit changes, or the picture keeps the old tracks.
    /// </summary>
    void RebuildLit() => (litLines, litPads) = Tracks(v => lit[v]);

    /// <summary>The start and the capacitor have pictures of their own, and no plain pad.</summary>
    (Layout.P2[][] Lines, Pt[] Pads) Tracks(Func<int, int> sidesOf)
    {
        // A cell whose mask of sides is 0 has no track to draw, and no pad either.
        int[] cells = [.. Enumerable.Range(0, lv.O.Length).Where(v => sidesOf(v) != 0)];
        return (
            [.. cells.SelectMany(v => lay.CellLines(v, sidesOf(v)))],
            [.. cells.Where(v => lay.IsPad(v) && v != lv.Start && v != lv.Cap).Select(v => (Pt)lay.Ctr(v))]);
    }

    /// <summary>
    /// Only lays the path, so that the caller can stroke it several times or add to it first. Each
    /// line needs at least one point.
    /// </summary>
    static void Lines(VCanvas ctx, Layout.P2[][] lines)
    {
        ctx.BeginPath();
        foreach (var line in lines)
        {
            ctx.MoveTo((float)line[0].x, (float)line[0].y);
            foreach (Pt p in line.AsSpan(1))
                ctx.LineTo(p.x, p.y);
        }
    }

    /// <summary>Their path stays, for an outline.</summary>
    static void Discs(VCanvas ctx, Pt[] centres, float r, Colour colour)
    {
        ctx.BeginPath();
        foreach (var p in centres)
        {
            // Starts each circle on its own rim, or a line would join it to the circle before.
            ctx.MoveTo(p.x + r, p.y);
            ctx.Arc(p.x, p.y, r, 0, MathF.Tau);
            ctx.ClosePath();
        }
        ctx.FillPath(colour);
    }

    static void DrawPlate(VCanvas ctx)
    {
        (var frame, var plate) = (Layout.FRAME, Layout.PLATE);
        BeginShadow(ctx, Shade(0.45f), 20, 0, 7);
        // This black slab is there to cast the shadow; the metal then covers it without casting a
        // second one.
        Slab(ctx, frame, 22, Colour.Black);
        EndShadow(ctx);
        Slab(ctx, frame, 22, FrameMetal);
        StrokeIn(ctx, Css.C("#16181c"), 2.5f);
        // The plate is painted over these dots, but its corner radius of 14 leaves about 5.8 free
        // at each square corner, so dots of radius 3.2 still show.
        for (int corner = 0; corner < 4; corner++)
            Disc(ctx, plate.Corner(corner, 0), 3.2f, Css.C("#4c545e"));

        Slab(ctx, plate, 14, COL_BOARD);
        // The slab's path is still there, so the sheen gets the plate's exact shape.
        ctx.FillPath(PlateSheen);
        // One unit further in with a radius one smaller, so that the light line runs parallel to
        // the rim.
        ctx.RoundRect(plate.x + 1, plate.y + 1, plate.w - 2, plate.h - 2, 13);
        StrokeIn(ctx, Light(0.1f), 1);
        ctx.RoundRect(plate.x, plate.y, plate.w, plate.h, 14);
        StrokeIn(ctx, Css.C("#0c3d1c"), 2);
        for (int corner = 0; corner < 4; corner++)
        {
            Disc(ctx, plate.Corner(corner, 15), 7.5f, Css.C("#0b2614"));
            Ring(ctx, plate.Corner(corner, 15), 7.5f, Css.C("rgba(205,215,208,0.7)"), 2.5f);
        }
    }

    void DrawTracks(VCanvas ctx)
    {
        Lines(ctx, traceLines);
        // The bed goes first and is 2.4 wider, so 1.2 of it shows on either side of the track.
        StrokeIn(ctx, TrackBed, tw + 2.4f);
        StrokeIn(ctx, COL_TRACE, tw);
        Discs(ctx, padRings, pr, COL_PAD_IN);
        // Outlines the pads, whose path Discs has left.
        StrokeIn(ctx, COL_TRACE, MathF.Max(2, 0.62f * tw));

        Pt start = lay.Ctr(lv.Start);
        Disc(ctx, start, rs + 2.5f, TrackBed);
        Disc(ctx, start, rs, COL_PAD_IN);
        Ring(ctx, start, rs, COL_TRACE, MathF.Max(2.6f, 0.8f * tw));
        Ring(ctx, start, 0.62f * rs, COL_TRACE.WithAlpha(0.55f), 1.2f);
        Cross(ctx, start, 0.36f * rs);
        StrokeIn(ctx, Css.C("#eaffea"), MathF.Max(2.2f, 0.17f * rs));
    }

    void DrawLitTracks(VCanvas ctx)
    {
        // Before the first move not even the start's ring is lit.
        if (Moves == 0)
            return;
        Lines(ctx, litLines);
        // The run under way joins the same path, so it has to be added before the strokes to get
        // the same glow.
        mv?.Along(ctx);
        if (Reached)
        {
            Pt exit = lay.Ctr(lv.Exit);
            // The last stretch, from the exit to the chip's port, grows to full length in a
            // quarter of a second: at winT 0.125 it is half there.
            var reach = ((Vector2)(Pt)lay.Port - exit) * Maths.Clamp01(4 * winT);
            AddLine(ctx, exit.x, exit.y, reach.X, reach.Y);
        }
        // One path, three strokes, from wide and faint to narrow and bright. A track of 6 gets
        // widths of 20.4, 9.6 and 3.3.
        StrokeIn(ctx, COL_LIT_HALO, 3.4f * tw);
        StrokeIn(ctx, COL_LIT_MID, 1.6f * tw);
        StrokeIn(ctx, COL_LIT_CORE, MathF.Max(1.6f, 0.55f * tw));
        Discs(ctx, litPads, pr + 3, Css.C("rgba(120,255,140,0.2)"));
        Discs(ctx, litPads, pr, Css.C("#1d7a3a"));
        StrokeIn(ctx, LitRim, MathF.Max(2, 0.62f * tw));
        Ring(ctx, lay.Ctr(lv.Start), rs, LitRim, MathF.Max(2.6f, 0.8f * tw));
    }

    void DrawSpark(VCanvas ctx)
    {
        var at = SparkAt;
        // The limits apply before the pulse of 8 percent: a cell of 40 gives 24, which swings
        // between about 22 and 26.
        float r = Math.Clamp(0.6f * u, 14, 28) * (1 + 0.08f * MathF.Sin(5 * st));
        // The glow is fitted to the disc and fades to nothing at its rim, so no edge shows.
        Disc(ctx, at, r, SparkGlow.Between(at.x, at.y, 0, at.x, at.y, r));
        ctx.Save();
        ctx.Translate(at.x, at.y);
        ctx.Rotate(1.8f * st);
        Cross(ctx, default, 0.62f * r);
        StrokeIn(ctx, Css.C("rgba(255,255,240,0.85)"), 1.4f);
        ctx.Restore();
        Disc(ctx, at, Math.Clamp(0.075f * u, 2.6f, 4.6f), Colour.White);
    }

    void DrawStrip(VCanvas ctx)
    {
        const float Y = 567;
        Slab(ctx, Layout.STRIP, 9, Shade(0.32f));
        string made = L.Tr("ĐÃ ĐI", "MADE");
        string moves = movesText.For(Moves);
        string fewest = L.Tr("ÍT NHẤT", "FEWEST");
        // A board without a stored solution shows Remaining instead.
        string best = fewestText.For(lv.Solution.Length > 0 ? lv.Solution.Length : Remaining);
        Txt(ctx, made, 49, Y, 12, 800, YELLOW, TextAlign.Left);
        // MeasureText takes no font and goes by the one last set, so the label is drawn before it
        // is measured. The count starts 6 after the label, but never less than 40 from the label's
        // start.
        float left = 49 + MathF.Max(40, ctx.MeasureText(made) + 6);
        // The number ends at 341, and 335 leaves a gap of 6 between it and its label.
        float right = 335 - ctx.MeasureText(best);
        Txt(ctx, moves, left, Y, 12, 800, Colour.White, TextAlign.Left);
        Txt(ctx, best, 341, Y, 12, 800, Colour.White, TextAlign.Right);
        Txt(ctx, fewest, right, Y, 12, 800, YELLOW, TextAlign.Right);
        if (lv.Cap < 0)
            return;
        string charge = Charged ? L.Tr("tụ đã nạp", "charged") : L.Tr("tụ chưa nạp", "not charged");
        // The middle of the space between the count's end and the right label's start. With ends
        // at 115 and 270 it is 192.5. It is measured before the next text sets a smaller font.
        float between = (left + ctx.MeasureText(moves) + right - ctx.MeasureText(fewest)) / 2;
        Txt(ctx, charge, between, Y, 11, 700, Css.C(Charged ? "#9fd8ff" : "rgba(235,245,255,0.6)"));
    }
}
