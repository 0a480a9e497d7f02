/*
 * Draws what the player turns and presses: the knob with its turning guide, and the telescopic
 * antenna with its two buttons. Draw calls DrawTurningGuide first, then DrawAntenna if hasAnt is
 * set, then DrawKnob, which begins with its own base. These methods read state such as knobAng,
 * antShown and btnPress but write none of it, so a change here alters the look and not the play.
 * Angles are in radians, and AddSpoke turns them into lines around KnobC.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Radio;

// How the knob, the antenna and its buttons look.
public sealed partial class RadioGame
{
    /// <summary>
    /// Holds what differs between the two knobs; DrawKnob picks a look by volt and draws the same
    /// shapes with either. The gradients are colour stops only, and Along or Between places them on
    /// the canvas at each drawing.
    /// </summary>
    sealed record KnobLook(Gradient Cap, Colour Grip, Gradient Face, Colour Indicator, string Label, Colour Print);

    static readonly KnobLook TuningKnob = new(
        new Gradient().Stop(0, "#4a4038").Stop(1, "#1d1915"), Css.C("rgba(0,0,0,0.55)"),
        new Gradient().Stop(0, "#fff3d6").Stop(1, "#c9a66b"), Css.C("#c0392b"), "TUNING", Css.C("rgba(90,61,28,0.7)"));

    static readonly KnobLook TrimmerKnob = new(
        new Gradient().Stop(0, "#d7dce0").Stop(1, "#5d656c"), Css.C("rgba(40,44,48,0.45)"),
        new Gradient().Stop(0, "#f4f6f8").Stop(1, "#8b939a"), Css.C("#2a2f34"), "ADJ", Css.C("rgba(40,44,48,0.6)"));

    static readonly Gradient KnobBase = new Gradient().Stop(0, "#5b636b").Stop(0.5f, "#2f353b").Stop(1, "#181c20");
    static readonly Gradient AntennaTip = new Gradient().Stop(0, "#ffffff").Stop(1, "#8a929b");
    static readonly Gradient AntennaPivot = new Gradient().Stop(0, "#9aa2ab").Stop(1, "#3a3e45");
    static readonly Gradient ButtonUp = new Gradient().Stop(0, "#545b64").Stop(1, "#1f2328");
    static readonly Gradient ButtonDown = new Gradient().Stop(0, "#6a717b").Stop(1, "#1f2328");

    /// <summary>From the pivot upwards.</summary>
    static readonly (float Width, float Length)[] Telescope = [(7, 30), (5.2f, 28), (3.6f, 26)];

    /// <summary>
    /// The rod is drawn in a turned frame with the pivot at its origin. Socket, pivot ball and
    /// buttons follow after Restore, so they stay upright and cover the rod's foot.
    /// </summary>
    void DrawAntenna(VCanvas ctx)
    {
        ctx.Save();
        ctx.Translate(AntX, AntPivotY);
        // Each step of antShown turns the rod by 20 degrees, and 4 is upright: 0 gives -80, 4
        // gives 0 and 8 gives +80.
        ctx.Rotate((20 * antShown - 80) * Maths.DegToRad);
        float foot = 0;
        float top = 0;
        foreach (var (width, length) in Telescope)
        {
            top = foot - length;
            Bar(ctx, -width / 2 + 2, top + 2, width, length, Shade(0.3f));
            Bar(ctx, -width / 2, top, width, length, Css.C("#c3c9d0"));
            Bar(ctx, -width / 2 + 0.8f, top, 1.4f, length, Light(0.6f));
            Bar(ctx, -width / 2 - 0.6f, top, width + 1.2f, 2.2f, Css.C("#6d757e"));
            // The next section starts 2 inside this one, so no gap shows at the joint. The tops
            // come to -30, -56 and -80, and the ball sits on the last.
            foot = top + 2;
        }
        DrawBall(ctx, new Pt(0, top), AntennaTip);
        ctx.Restore();

        Slab(ctx, new Box(AntX - 13, AntPivotY - 6, 26, 14), 4, Socket);
        StrokeIn(ctx, INK, 1.5f);
        DrawBall(ctx, new Pt(AntX, AntPivotY), AntennaPivot);
        DrawButton(ctx, AntBtnX(-1), AntBtnY, ANT_BTN_R, -1, btnPress[0] > 0);
        DrawButton(ctx, AntBtnX(+1), AntBtnY, ANT_BTN_R, +1, btnPress[1] > 0);
        Label(ctx, L.T("Mini.Radio/ANTENNA", "ANTENNA"), AntX, AntBtnY + 4, 11, Board.Ink);
    }

    static void DrawBall(VCanvas ctx, Pt at, Gradient metal) =>
        Disc(ctx, at, 5, metal.Between(at.x - 1.5f, at.y - 1.5f, 0.5f, at.x, at.y, 5));

    /// <summary>
    /// The sign of dir mirrors the arrow about bx. A pressed button shrinks to 92 percent and its
    /// shadow falls 2 instead of 4 below it, which makes it look pushed in.
    /// </summary>
    static void DrawButton(VCanvas ctx, float bx, float cy, float r0, int dir, bool down)
    {
        float r = down ? 0.92f * r0 : r0;
        var at = new Pt(bx, cy);
        Disc(ctx, new Pt(bx + 1, cy + (down ? 2 : 4)), r, Shade(0.4f));
        Disc(ctx, at, r, (down ? ButtonDown : ButtonUp).Between(bx - 0.3f * r, cy - 0.35f * r, 0.1f * r, bx, cy, r));
        Ring(ctx, at, r, Css.C("#0b0c0e"), 2);
        Polygon(ctx, down ? Yellow : Board.Ink, new(bx + 7 * dir, cy), new(bx - 5 * dir, cy - 8), new(bx - 5 * dir, cy + 8));
    }

    void DrawKnob(VCanvas ctx)
    {
        DrawKnobBase(ctx);

        var k = KnobC;
        var look = volt ? TrimmerKnob : TuningKnob;
        Disc(ctx, new Pt(k.x + 2, k.y + 5), KNOB_R, Shade(0.35f));
        Disc(ctx, k, KNOB_R, look.Cap.Along(k.x - KNOB_R, k.y - KNOB_R, k.x + KNOB_R, k.y + KNOB_R));
        // Butt caps keep the 36 grip lines within radii 43 and 49; they share one path and so one
        // stroke.
        ctx.LineCap = LineCap.Butt;
        ctx.BeginPath();
        for (int degrees = 0; degrees < 360; degrees += 10)
            AddSpoke(ctx, knobAng + degrees * Maths.DegToRad, 43, 49);
        StrokeIn(ctx, look.Grip, 2);

        Disc(ctx, k, 40, look.Face.Between(k.x - 14, k.y - 14, 2, k.x, k.y, 40));
        ctx.LineCap = LineCap.Round;
        ctx.BeginPath();
        // The quarter turn back makes the indicator point up when knobAng is 0. Its round caps add
        // 2 at either end, which still fits on the face of radius 40.
        AddSpoke(ctx, knobAng - MathF.PI / 2, 10, 34);
        StrokeIn(ctx, look.Indicator, 4);
        Label(ctx, look.Label, k.x, k.y + 25, 9, look.Print);
    }

    void DrawTurningGuide(VCanvas ctx)
    {
        // The guide is centred on 270 degrees, the top of a canvas circle, and reaches 63 degrees
        // to either side.
        const float left = 207 * Maths.DegToRad;
        const float right = 333 * Maths.DegToRad;
        var colour = new Colour(1, 0.85f, 0.4f, knobDrag ? 0.55f : 0.28f);
        GuideArc(ctx, left, right, colour, 2.5f);
        Arrowhead(ctx, left, -1, ahead: 7, behind: 0, half: 5, colour);
        Arrowhead(ctx, right, +1, ahead: 7, behind: 0, half: 5, colour);
    }

    static void DrawKnobBase(VCanvas ctx)
    {
        var k = KnobC;
        Disc(ctx, new Pt(k.x + 2, k.y + 6), BASE_R, Shade(0.4f));
        Disc(ctx, k, BASE_R, KnobBase.Along(k.x - BASE_R, k.y - BASE_R, k.x + BASE_R, k.y + BASE_R));
        Disc(ctx, k, 54, Css.C("#101316"));
        for (int i = 0; i < 24; i++)
        {
            // Ticks stand 15 degrees apart, so a major one comes every 60. A stroke has a single
            // width, hence a path for each tick.
            bool major = i % 4 == 0;
            ctx.BeginPath();
            AddSpoke(ctx, i * 15 * Maths.DegToRad, 56.5f, major ? 62 : 60);
            StrokeIn(ctx, Css.C("rgba(235,240,236,0.55)"), major ? 2.2f : 1.2f);
        }
        ctx.BeginPath();
        ctx.Arc(k.x, k.y, 63, 189 * Maths.DegToRad, 306 * Maths.DegToRad);
        StrokeIn(ctx, Light(0.18f), 1.5f);
    }

    /// <summary>Adds a line that points away from the knob's centre, between two radii.</summary>
    static void AddSpoke(VCanvas ctx, float angle, float inner, float outer)
    {
        var outward = Maths.Direction(angle);
        // AddLine takes a start and an offset, not two end points.
        AddLine(ctx, KnobC.x + inner * outward.X, KnobC.y + inner * outward.Y, (outer - inner) * outward.X, (outer - inner) * outward.Y);
    }
}
