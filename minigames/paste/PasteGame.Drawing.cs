/*
 * Paints the paste game from back to front: board, socket, neighbouring part, chip, dabs, marks,
 * outlines, cooler, verdict, then the tools and the hand. Draw sets the order, and the helpers
 * share the canvas, so each must leave line cap and alpha as the next expects them. Sizes and
 * verdict colours come from the rules' own methods (Spread, DabOk, ZoneHit), so the picture agrees
 * with the judging. The value of press steers the dabs: below 0 no press is running, and from 0 to
 * 1 they flatten.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Paste;

// The order of the layers; the chip, the paste, the gauge and the button.
public sealed partial class PasteGame
{
    static readonly Box GAUGE = new(Board.PANEL.x + 18, Board.PANEL.y + 84, 28, 330);
    static readonly Colour INK = Css.C("#14171b"), OKC = Css.C("#7ee07a"), BADC = Css.C("#ff5a50");
    static readonly float[] Crawling = [7, 5];

    /// <summary>A light chip has the paste's own colours.</summary>
    static readonly Colour PasteEdge = Css.C("rgba(60,64,70,0.4)");

    /// <summary>
    /// These gradients hold only their stops; Along or Between places them anew for each shape.
    /// </summary>
    static readonly Gradient LightChip = new Gradient().Stop(0, "#e9edf1").Stop(0.5f, "#b9c1c9").Stop(1, "#dfe4e9");
    static readonly Gradient DarkChip = new Gradient().Stop(0, "#4a5462").Stop(0.5f, "#262c35").Stop(1, "#3c4552");
    static readonly Gradient Blob = new Gradient().Stop(0, "#e0e2e4").Stop(1, "#8d9196");
    static readonly Gradient Flattened = new Gradient().Stop(0, "#d4d6d8").Stop(1, "#8d9196");
    static readonly Gradient Column = new Gradient().Stop(0, "#8d9196").Stop(0.45f, "#e0e2e4").Stop(1, "#8d9196");

    public override void Draw(VCanvas ctx, float t)
    {
        Box box = Chip, socket = box.Grown(14);
        ctx.LineCap = LineCap.Butt;
        DrawBoard(ctx, socket);
        // Set again, so that the socket doesn't depend on the cap that DrawBoard leaves.
        ctx.LineCap = LineCap.Butt;
        DrawSocket(ctx, socket);
        if (Spec.zone >= 0)
            DrawNeighbour(ctx, box, t);
        DrawChip(ctx, box, t);
        foreach (var dab in dabs)
            DrawDab(ctx, dab);
        if (marks)
            DrawMarks(ctx, t);
        // A pass of its own, so that no dab's paste hides the outline of another.
        foreach (var dab in dabs)
            DrawOutline(ctx, dab, t);
        if (press >= 0)
            DrawCooler(ctx, box.Grown(20));
        if (result == Verdict.Good)
            DrawTick(ctx, box.Centre, 26 * Board.Out(4 * resultT), OKC, INK, 6);
        DrawSyringe(ctx);
        // Without an active dab the gauge shows the hand's amount.
        DrawGauge(ctx, active?.m ?? HandAmount);
        DrawButton(ctx);
        if (handOn && !Won)
            DrawHand(ctx, t);
    }

    void DrawChip(VCanvas ctx, Box box, float t)
    {
        Slab(ctx, box, 6, (Spec.dark ? DarkChip : LightChip).Along(box.x, box.y, box.Right, box.Bottom));
        StrokeIn(ctx, INK, 2);
        ctx.BeginPath();
        // Starts at 1, since the outer edges are already stroked; a chip of one cell gets no
        // lines. All of them form one path for a single stroke.
        for (int column = 1; column < Spec.cols; column++)
            AddLine(ctx, box.x + Spec.cell * column, box.y + 3, 0, box.h - 6);
        for (int row = 1; row < Spec.rows; row++)
            AddLine(ctx, box.x + 3, box.y + Spec.cell * row, box.w - 6, 0);
        StrokeIn(ctx, Spec.dark ? Light(0.16f) : INK.WithAlpha(0.22f), 1.5f);
        foreach (var strip in bare)
        {
            // The strips are those that Evaluate last noted. They glow only after a verdict of too
            // little paste, and slivers of up to 4 square px are left out.
            if (result == Verdict.Thin && strip.w * strip.h > 4)
                Slab(ctx, strip, 0, new Colour(1, 0.55f, 0.2f, 0.3f + 0.14f * MathF.Sin(6 * t)));
        }
    }

    /// <summary>A hatched strip along one side, and the small parts beyond it.</summary>
    void DrawNeighbour(VCanvas ctx, Box box, float t)
    {
        bool lying = Spec.zone < 2, hit = false;
        // The middle of the chip's side that faces the part. For zone 1, Side is (1, 0), which
        // gives the right edge at half height.
        Vector2 edge = box.Centre + Spec.Side * new Vector2(box.w, box.h) / 2, along = lying ? Vector2.UnitY : Vector2.UnitX;
        float length = lying ? box.h : box.w;
        // Red alarm only when a dab passed ZTOL on this side, not when paste ran off elsewhere.
        foreach (var dab in dabs)
            hit |= result == Verdict.Spilled && ZoneHit(Spread(dab));
        var strip = Around(edge + 7 * Spec.Side, 14, length + 12);
        ctx.Save();
        Slab(ctx, strip, 0, hit ? new Colour(1, 0.3f, 0.25f, 0.6f + 0.25f * MathF.Sin(14 * t)) : Css.C("rgba(255,80,70,0.38)"));
        // Clips to the strip's path, since the slanted hatching runs past its ends.
        ctx.Clip();
        // Each line moves left by the strip's height on its way down, so the starts must go that
        // far past the right edge to fill the lower corner.
        for (float x = strip.x; x < strip.Right + strip.h + 10; x += 9)
            Line(ctx, new(x, strip.y), new(x - strip.h, strip.Bottom), Css.C("rgba(255,130,120,0.8)"), 2);
        ctx.Restore();

        float span = MathF.Min(length, 84);
        // At least two parts: a side of 70 px gets 2, while one of 84 or more gets 3, with centres
        // 28 px apart.
        for (int i = 0, count = Math.Max(2, (int)(span / 26)); i < count; i++)
        {
            var centre = edge + 30 * Spec.Side + along * span * ((i + 0.5f) / count - 0.5f);
            var part = Around(centre, 24, 13);
            Slab(ctx, part with { x = part.x + 2, y = part.y + 3 }, 2, Shade(0.35f));
            Slab(ctx, part, 2, Css.C("#c9a27a"));
            Slab(ctx, Around(centre - 9 * Spec.Side, 6, 13), 0, Css.C("#d9dee3"));
            Slab(ctx, Around(centre + 9 * Spec.Side, 6, 13), 0, Css.C("#d9dee3"));
            // Drawing the two ends replaced the path, so the part's outline is built again before
            // the stroke.
            ctx.RoundRect(part.x, part.y, part.w, part.h, 2);
            StrokeIn(ctx, INK, 1.2f);
        }

        // Deep counts away from the chip and wide along its side, so the callers needn't know
        // which way the side lies.
        Box Around(Vector2 centre, float deep, float wide) =>
            lying ? new(centre.X - deep / 2, centre.Y - wide / 2, deep, wide) : new(centre.X - wide / 2, centre.Y - deep / 2, wide, deep);
    }

    /// <summary>A blob, which flattens into a square as the cooler comes down. What is flat already lies under a blob that is added.</summary>
    void DrawDab(VCanvas ctx, Dab dab)
    {
        float half = Spread(dab).w / 2, flat = Spread(dab.At, dab.flat).w / 2;
        if (dab.pressed || press >= 0)
        {
            // Falls from 1 to 0 during the press, fast at first. With half 40, flat 0 and press
            // 0.5, round is 0.25 and the square's half side is 30.
            float round = dab.pressed ? 0 : (1 - press) * (1 - press);
            // The floor of half a side matches the blob's radius when nothing was flat before, so
            // the press starts without a jump.
            DrawFlat(ctx, dab.At, MathF.Max(MathF.Max(0.5f * half, 3), Maths.Lerp(half, flat, round)), round);
            return;
        }
        if (flat > 0)
            DrawFlat(ctx, dab.At, flat, 0);
        (float x, float y) = dab.At;
        // Only the paste added since the last press makes the blob. Flat must not exceed m, or the
        // root in Spread has no value.
        float r = MathF.Max(0.25f * Spread(dab.At, dab.m - dab.flat).w, 3);
        Disc(ctx, dab.At, r, Blob.Between(x - 0.3f * r, y - 0.3f * r, 0.1f * r, x, y, r));
        StrokeIn(ctx, PasteEdge, 1);
    }

    static void DrawFlat(VCanvas ctx, Pt at, float half, float round)
    {
        var paste = Flattened.Between(at.x - 0.3f * half, at.y - 0.3f * half, 0.1f * half, at.x, at.y, 1.3f * half);
        // The corner radius ends at 4 px when the press is done.
        Slab(ctx, at.x - half, at.y - half, 2 * half, 2 * half, 0.9f * round * half + 4, paste);
        StrokeIn(ctx, PasteEdge, 1);
    }

    /// <summary>A plus in each cell that has no dab.</summary>
    void DrawMarks(VCanvas ctx, float t)
    {
        ctx.LineCap = LineCap.Round;
        for (int cell = 0; cell < Cells; cell++)
        {
            if (DabIn(cell) != null)
                continue;
            // The phase is column plus row, so the pulse runs across the chip diagonally.
            Cross(ctx, CellCentre(cell), 9 + 1.2f * MathF.Sin(4 * t + cell % Spec.cols + cell / Spec.cols));
            StrokeIn(ctx, INK.WithAlpha(0.6f), 6);
            StrokeIn(ctx, Css.C("#ffd84a"), 3);
        }
        // Back to butt, which the dashed outlines that follow rely on.
        ctx.LineCap = LineCap.Butt;
    }

    /// <summary>Pale until there is enough, as on the gauge.</summary>
    Colour Enough(float amount) => amount < needCover ? Light(0.85f) : OKC;

    /// <summary>Where its paste will go; or, after the press, that it went too far.</summary>
    void DrawOutline(VCanvas ctx, Dab dab, float t)
    {
        var square = Spread(dab);
        ctx.RoundRect(square.x, square.y, square.w, square.h, 0);
        if (result == Verdict.Spilled && !DabOk(dab))
            StrokeIn(ctx, BADC, 3);
        // Once pressing starts, only the red outline of a spilled dab remains.
        if (press >= 0 || dab.pressed || square.w < 4)
            return;
        // A wider dark stroke on the same path keeps the dashes visible on a light chip.
        StrokeIn(ctx, Shade(0.45f), dab == active ? 4.5f : 3.5f);
        ctx.LineDashOffset = -20 * t;
        StrokeIn(ctx, DabOk(dab) ? Enough(dab.m) : BADC, dab == active ? 2.5f : 1.8f, Crawling);
    }

    void DrawGauge(VCanvas ctx, float amount)
    {
        (float x, float y, float w, float h) = GAUGE;
        bool good = InGreen(amount);
        // Green runs from needCover to 1 + maxSpill: with 0.8 and 0.22, from 0.8 to 1.22. Y grows
        // downwards, so the larger amount is the top.
        float bandTop = Y(1 + maxSpill), bandBottom = Y(needCover), middle = (bandTop + bandBottom) / 2;
        Slab(ctx, x + w / 2 - 6, y - 12, 12, 16, 3, Css.C("#3a4048"));
        Slab(ctx, x + 2, y + 4, w, h, w / 2, Shade(0.35f));
        Slab(ctx, GAUGE, w / 2, Css.C("rgba(16,20,24,0.88)"));
        StrokeIn(ctx, INK, 2);
        ctx.Save();
        ctx.RoundRect(x + 3, y + 3, w - 6, h - 6, (w - 6) / 2);
        // Cuts bands and column to the rounded tube; the marks below come after Restore because
        // some of them stick out.
        ctx.Clip();
        Slab(ctx, x, y, w, bandTop - y, 0, BADC.WithAlpha(0.24f));
        Slab(ctx, x, bandTop, w, bandBottom - bandTop, 0, OKC.WithAlpha(good ? 0.78f : 0.4f));
        if (amount > 0.005f)
            Slab(ctx, x + 6, Y(amount), w - 12, y + h - Y(amount), 0, Column.Along(x + 6, 0, x + w - 6, 0));
        Slab(ctx, x + 5, y, 3, h, 0, Light(0.12f));
        ctx.Restore();

        for (float tick = 0.25f; tick < GMAX; tick += 0.25f)
            Line(ctx, new(x + w - 9, Y(tick)), new(x + w - 4, Y(tick)), Board.Silk.WithAlpha(0.4f), 1);
        Line(ctx, new(x - 3, bandTop), new(x + w + 3, bandTop), OKC, 2);
        Line(ctx, new(x - 3, bandBottom), new(x + w + 3, bandBottom), OKC, 2);
        // Outside the green, an amount above 1 is too much and turns red; a smaller one is still
        // too little and stays white.
        if (amount > 0.005f)
            Line(ctx, new(x + 3, Y(amount)), new(x + w - 3, Y(amount)), good ? OKC : amount > 1 ? BADC : Colour.White, 3);
        if (okT is < 0 or >= 1.2f)
            return;

        // The tick fades at the end: okT 0.8 gives 1, and 1.0 gives 0.5. Alpha must return to 1
        // afterwards, or the button would be drawn faded.
        ctx.GlobalAlpha = 2.5f * (1.2f - okT);
        DrawTick(ctx, new(x + w + 16, middle), 10, Css.C("rgba(10,12,11,0.85)"), OKC, 3);
        ctx.GlobalAlpha = 1;

        // Leaves 8 px free at both ends: amount 0 lies 8 px above the bottom, GMAX 8 px below the
        // top.
        static float Y(float a) => GAUGE.Bottom - 8 - a / GMAX * (GAUGE.h - 16);
    }

    static void DrawTick(VCanvas ctx, Pt at, float r, Colour disc, Colour ink, float width)
    {
        // Keeps the round caps and joins from reaching later strokes.
        ctx.Save();
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        Disc(ctx, at, r, disc);
        Polyline(ctx, at.Moved(-0.5f * r, 0), at.Moved(-0.15f * r, 0.4f * r), at.Moved(0.55f * r, -0.4f * r));
        StrokeIn(ctx, ink, width);
        ctx.Restore();
    }

    void DrawButton(VCanvas ctx)
    {
        Slab(ctx, BUTTON with { x = BUTTON.x + 2, y = BUTTON.y + 4 }, 14, Shade(0.35f));
        Slab(ctx, BUTTON, 14, Css.C(CanPress ? "#6fbf4a" : "#47604a"));
        StrokeIn(ctx, INK, 2);
        Txt(ctx, L.T("Mini.Paste/Press", "Press"), BUTTON.Centre.x, BUTTON.Centre.y, 25, 400, Light(CanPress ? 1 : 0.45f),
            face: FontFace.Hand);
    }
}
