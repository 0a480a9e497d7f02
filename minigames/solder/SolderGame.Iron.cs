/*
 * Draws the iron with its stand, coil, shadow and cable from ironX, ironY, ironA, grow, popT and
 * heat, which other methods move. DrawStandAndIron sets the order, so that a resting iron passes
 * through the coil and a lifted one lies over it. DrawIron works in the iron's own coordinates,
 * with EnterIron placing them on the board, while the stand, coil and cable are drawn in board
 * coordinates.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Solder;

// The picture of the iron, its cable and its stand.
public sealed partial class SolderGame
{
    const float StandWidth = 210.6f;

    /// <summary>From the resting tip to the first ring of the coil.</summary>
    const float CoilFrom = 119.6f;

    /// <summary>
    /// Has no axis of its own and gets one from Along when drawn. The three below run across the
    /// iron's thickness in its own coordinates, so their shading turns with it.
    /// </summary>
    static readonly Gradient StandSteel = new Gradient().Stop(0, "#5b616a").Stop(1, "#2f3339");
    static readonly Gradient TipSteel = Gradient.Linear(0, -3, 0, 3).Stop(0, "#f2f4f6").Stop(1, "#7e868f");
    static readonly Gradient ShaftSteel = Gradient.Linear(0, -3, 0, 3).Stop(0, "#d5dae0").Stop(0.5f, "#9aa2ab").Stop(1, "#5d646c");
    static readonly Gradient GripRubber = Gradient.Linear(0, -8, 0, 8).Stop(0, "#ff9a5c").Stop(0.45f, "#e46a3a").Stop(1, "#a2421d");

    static void DrawStand(VCanvas ctx)
    {
        float x = REST.x;
        float top = REST.y + 15;
        Slab(ctx, x - 4, top + 3, StandWidth, 18, 8, Css.C("rgba(0,0,0,0.3)"));
        Slab(ctx, x - 6, top, StandWidth, 16, 8, StandSteel.Along(0, top, 0, top + 16));
        Slab(ctx, x - 4, top - 9, 30, 13, 5, Css.C("#c9a246"));
        ctx.BeginPath();
        for (int o = 0; o <= 24; o += 4)
        {
            ctx.MoveTo(x - 1 + o, top - 7);
            ctx.QuadraticCurveTo(x + 1 + o, top - 11, x + 3 + o, top - 6);
        }
        StrokeIn(ctx, Css.C("rgba(255,240,180,0.6)"), 1);
        Bar(ctx, x + CoilFrom + 12, REST.y + 10, 7, 5, Css.C("#3d4249"));
    }

    static void Coil(VCanvas ctx, bool front)
    {
        // The front is the right half of each ring, from -90° to 90°, and the back is the left
        // half, from 90° to 270°.
        float from = front ? -MathF.PI / 2 : MathF.PI / 2;
        for (int a = 0; a <= 28; a += 7)
        {
            ctx.BeginPath();
            // Rings follow the slope of the resting iron, with the small angle standing for its
            // tangent: the last, at a = 28, sits 147.6 * 0.05, about 7.4, above the tip.
            ctx.Ellipse(REST.x + CoilFrom + a, REST.y + (CoilFrom + a) * REST.a, 5, 14, 0, from, from + MathF.PI);
            StrokeIn(ctx, Css.C(front ? "#c3c9d1" : "#6c737c"), 2.2f);
        }
    }

    /// <summary>The tip at the origin, the iron along x.</summary>
    static void DrawIron(VCanvas ctx, float heat)
    {
        // The tip has to stay at the origin, because EnterIron turns and scales around that point.
        Polygon(ctx, TipSteel, new Pt(0, 0), new Pt(18, -3.2f), new Pt(18, 3.2f));
        Bar(ctx, 17, -3, 28, 6, ShaftSteel);
        Bar(ctx, 17, -3, 8, 6, Css.C("rgba(110,90,160,0.35)"));
        Slab(ctx, 44, -5.5f, 9, 11, 2, Css.C("#3a3e45"));
        Slab(ctx, 52, -8, 68, 16, 7, GripRubber);
        ctx.BeginPath();
        for (float x = 58; x <= 86; x += 4.5f)
            AddLine(ctx, x, -7, 0, 14);
        StrokeIn(ctx, Css.C("rgba(90,30,10,0.45)"), 1.3f);
        Slab(ctx, 56, -6.5f, 60, 3, 1.5f, Css.C("rgba(255,255,255,0.28)"));
        Slab(ctx, 118, -6, 11, 12, 3, Css.C("#2f3238"));
        // Ends at IRON_L, where DrawCable begins the cable; moving one without the other would
        // open a gap.
        Polygon(ctx, Css.C("#2f3238"), new Pt(128, -4), new Pt(IRON_L, -2.6f), new Pt(IRON_L, 2.6f), new Pt(128, 4));
        if (heat > 0.01f)
            Disc(ctx, default, 4.5f, Css.Rgba(255, 150, 70, 0.55f * heat));
    }

    void DrawStandAndIron(VCanvas ctx, float t)
    {
        // 0 on the stand, 1 in the hand or from 40 units away. An iron that glides home gets its
        // shadow and coil back step by step.
        float lift = held ? 1 : MathF.Min(1, Vector2.Distance(IronTip, RestTip) / 40);
        DrawStand(ctx);
        Coil(ctx, front: false);
        // Past half way, 20 units from rest, the whole coil goes behind the iron; nearer, its
        // front half is drawn last and encloses it.
        if (lift >= 0.5f)
            Coil(ctx, front: true);
        DrawCable(ctx);

        // popT falls from 1 to 0, so the sine starts and ends at 0 and the iron swells by 10% half
        // way: 1.3 * 1.08 * 1.1 is about 1.54.
        float scale = IS * grow * (1 + 0.1f * MathF.Sin(MathF.PI * popT));
        // The shadow shifts before the rotation, so it falls to the lower right at any angle,
        // further off and fainter the higher the iron is.
        EnterIron(3 + 10 * lift, 5 + 16 * lift);
        Slab(ctx, 10, -6, 132, 12, 6, Css.Rgba(0, 0, 0, 0.3f - 0.12f * lift));
        ctx.Restore();
        EnterIron(0, 0);
        DrawIron(ctx, (0.75f + 0.25f * MathF.Sin(7 * t)) * heat);
        ctx.Restore();
        if (lift < 0.5f)
            Coil(ctx, front: true);

        void EnterIron(float dx, float dy)
        {
            // Each EnterIron needs its own Restore. Points are scaled first, then turned, then
            // moved, so the scale doesn't stretch the position.
            ctx.Save();
            ctx.Translate(ironX + dx, ironY + dy);
            ctx.Rotate(ironA);
            ctx.Scale(scale, scale);
        }
    }

    void DrawCable(VCanvas ctx)
    {
        var panel = Board.PANEL;
        var along = Maths.Direction(ironA);
        var end = IronTip + along * IRON_L * IS * grow;
        ctx.BeginPath();
        ctx.MoveTo(end.X, end.Y);
        // The first control point lies 40 further along the iron and 30 down, so the cable leaves
        // the grip nearly in line with it and then sags.
        ctx.BezierCurveTo(end.X + 40 * along.X, end.Y + 40 * along.Y + 30, panel.Right, panel.Bottom, panel.Right + 30, panel.Bottom - 70);
        // On a screen wider than a phone's, the cable would end in the air.
        ctx.BezierCurveTo(panel.Right + 60, panel.Bottom - 140, panel.Right + 200, panel.Bottom - 190, panel.Right + 900, panel.Bottom - 90);
        // Both strokes use the same path: a broad dark one, then a thin light one as its shine.
        StrokeIn(ctx, Css.C("#1f2125"), 6);
        StrokeIn(ctx, Css.C("rgba(255,255,255,0.14)"), 1.4f);
    }
}
