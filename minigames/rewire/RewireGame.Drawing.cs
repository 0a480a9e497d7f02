/*
 * Paints the whole board anew from the game's state, back to front: the panel, the terminal
 * blocks, the cords, the cable housing, the plugs, the selection ring, the lamp, and last the card
 * or the hand. Each later layer covers the earlier ones, so the order of calls in Draw is what
 * decides what hides what. Positions come from shared layout helpers such as Post, Entry and
 * PlugAt, which keeps cords, plugs and ferrules in line. The drawing methods change no game state,
 * but they do share the canvas, whose path, font and alpha carry over from one call to the next.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Rewire;

// The terminal blocks, the cords and their plugs, the cable and the lamp.
public sealed partial class RewireGame
{
    /// <summary>
    /// Even, so that the stripe's dashes, which take steps in pairs, end inside the cord: the last
    /// runs from step 22 to 23.
    /// </summary>
    const int CordSteps = 24;

    /// <summary>
    /// These gradients hold only colours. Along or Between places them at each use, so one gradient
    /// serves shapes anywhere on the board.
    /// </summary>
    static readonly Gradient BlockGrey = new Gradient().Stop(0, "#b4bac1").Stop(0.55f, "#959ca4").Stop(1, "#6e757d");
    static readonly Gradient PostSteel = new Gradient().Stop(0, "#ffffff").Stop(1, "#8a929a");
    static readonly Gradient LedBezel = new Gradient().Stop(0, "#a3aab2").Stop(0.55f, "#7d858d").Stop(1, "#5d646c");
    static readonly Gradient LedGlow = new Gradient().Stop(0, new Colour(0.2f, 0.95f, 0.4f, 0.45f))
        .Stop(1, new Colour(0.1f, 0.8f, 0.3f, 0));
    static readonly Gradient LedLit = new Gradient().Stop(0, "#f2fff2").Stop(0.35f, "#6df08a").Stop(0.8f, "#16b43f").Stop(1, "#0b7a2a");
    static readonly Gradient LedDark = new Gradient().Stop(0, "#4f6858").Stop(0.7f, "#3a4f42").Stop(1, "#2e3f35");
    static readonly Gradient Housing = new Gradient().Stop(0, "#14352a").Stop(0.5f, "#183f31").Stop(1, "#0f2a20");
    static readonly Gradient Ferrule = new Gradient().Stop(0, "#e3e7ea").Stop(0.5f, "#a9b0b7").Stop(1, "#6d747b");
    static readonly Gradient Brass = new Gradient().Stop(0, "#fff1b8").Stop(1, "#a8832e");
    static readonly Gradient ScrewHead = new Gradient().Stop(0, "#e9edf0").Stop(1, "#6b737b");
    static readonly Gradient Halo = new Gradient().Stop(0, new Colour(1, 0.84f, 0.42f, 0.6f)).Stop(1, new Colour(1, 0.72f, 0.28f, 0));
    static readonly Gradient LampBezel = new Gradient().Stop(0, "#a9b1b8").Stop(0.5f, "#5f6870").Stop(1, "#2a3035");
    /// <summary>
    /// Its colours follow the lamp's glow, so DrawLamp clears and refills it before each use;
    /// nothing else may count on its stops.
    /// </summary>
    [Lasts(As.Scratch)] static readonly Gradient Bulb = new();

    readonly KeptText<int> print = new(posts => $"TERMINAL-{posts}");

    /// <summary>
    /// A name in WiresTo goes before the kind's own, and any kind but 0 and 1 reads as a motor.
    /// </summary>
    string CableTitle => MiniGames.WiresTo ?? kind switch
    {
        0 => L.T("Mini.Rewire/Kind_0", "MAINS 220V"),
        1 => L.T("Mini.Rewire/Kind_1", "AMPLIFIER"),
        _ => L.T("Mini.Rewire/Kind_2", "MOTOR"),
    };

    public override void Draw(VCanvas ctx, float t)
    {
        // The round caps and joins set after this serve the strokes below; DrawCord sets none of
        // its own.
        Board.DrawPCB(ctx, Panel, print.For(n));
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        // A lone row is drawn as a bottom one, with its lamps below the posts. Only the upper of
        // two rows has them above.
        DrawBlockRow(ctx, 0, PerRow, TwoRows);
        if (TwoRows)
            DrawBlockRow(ctx, PerRow, n - PerRow, false);
        // All cords come before the cable and the plugs, so the housing hides their ends at the
        // entries and no cord runs over another wire's plug.
        foreach (int wire in inPost)
            DrawCord(ctx, Entry(wire), PlugAt(wire), wires[wire], wire == Lifted);
        DrawCable(ctx);
        // The lifted plug is left out here and drawn after the loop, so that it passes over the
        // others.
        foreach (int wire in inPost)
        {
            if (wire != Lifted)
                DrawPlug(ctx, PlugAt(wire), wires[wire], false);
        }
        if (dragging)
            DrawPlug(ctx, PlugAt(Lifted), wires[Lifted], true);
        // During a drag the ring marks the chosen post, otherwise the held one; a negative number
        // means none.
        if ((dragging ? chosen : held) is >= 0 and var selected)
            Ring(ctx, Post(selected), 18.5f, Light(0.95f), 3);
        DrawLamp(ctx);

        if (!Won)
            card.Draw(ctx);
        if (!Won && !card.Up && handOn)
            DrawHand(ctx);
    }

    void DrawBlockRow(VCanvas ctx, int first, int count, bool top)
    {
        (float x, float y, float w, float h) = RowBox(first, top);
        Slab(ctx, x + 2, y + 5, w, h, 12, Shade(0.35f));
        Slab(ctx, x, y, w, h, 12, BlockGrey.Along(0, y, 0, y + h));
        Slab(ctx, x + 8, y + 3, w - 16, 2.5f, 1.25f, Light(0.22f));
        // The corner's low bit picks left or right and its half picks top or bottom: 0 is top
        // left, 3 bottom right.
        for (int corner = 0; corner < 4; corner++)
            Screw(ctx, new(corner % 2 == 0 ? x + 11 : x + w - 11, corner < 2 ? y + 11 : y + h - 11), 4.5f);

        for (int post = first; post < first + count; post++)
        {
            var at = Post(post);
            // The trace fills the gap between post and lamp: it covers 18 to 41 from the post's
            // centre, while the post's rim ends at 17 and the lamp's begins near 41.
            float trace = at.y + (top ? -41 : 18);
            Slab(ctx, at.x - 1.5f, trace, 3, 23, 1.5f, Css.C("rgba(20,24,28,0.26)"));
            Slab(ctx, at.x + 1.5f, trace + 1, 1, 22, 0.5f, Light(0.16f));
            Disc(ctx, at, 17, PostSteel.Between(at.x - 5, at.y - 5, 2, at.x, at.y, 18));
            Disc(ctx, at, 9, Css.C("#16181c"));
            DrawLed(ctx, at.Moved(0, top ? -53 : 53), LedOn(post));
        }
    }

    static void DrawLed(VCanvas ctx, Pt at, bool lit)
    {
        (float x, float y) = at;
        Disc(ctx, at.Moved(0, 1.8f), 12, Shade(0.14f));
        Disc(ctx, at, 11.5f, LedBezel.Between(x - 3, y - 4, 1, x, y, 12.5f));
        // The glow is wider than the bezel and spills onto the block. It has to come before the
        // lens, which covers its middle.
        if (lit)
            Disc(ctx, at, 22.1f, LedGlow.Between(x, y, 5.1f, x, y, 22.1f));
        Disc(ctx, at, 8.5f, (lit ? LedLit : LedDark).Between(x, y + 1, 0.5f, x, y, 8.5f));
        if (!lit)
            Slab(ctx, x - 1.5f, y - 0.5f, 3, 3, 0, Css.C("rgba(120,160,130,0.35)"));
        Bow(ctx, at, 5.27f, 1.1f, 1.45f, Light(lit ? 0.75f : 0.25f), 2);
        Disc(ctx, at.Moved(-3.57f, -3.57f), 1.36f, Light(lit ? 0.9f : 0.3f));
        Bow(ctx, at, 6.97f, 0.2f, 0.8f, lit ? new Colour(0.7f, 1, 0.75f, 0.35f) : new Colour(0.4f, 1, 0.5f, 0.15f), 1.2f);
    }

    static void DrawCord(VCanvas ctx, Pt from, Pt to, Wire wire, bool lifted)
    {
        // The sign turns the bend over when the plug lies above the entry. The size grows with the
        // height between them: 210 gives 0.5, 420 or more gives 1, and anything under 147 stays at
        // 0.35.
        float hang = (from.y <= to.y ? 1 : -1) * Math.Clamp(MathF.Abs(to.y - from.y) / 420, 0.35f, 1);
        // One path is stroked twice, the wider shadow first, so 1.5 of it shows on each side of
        // the cord, or 2 when lifted. The highlight needs a path of its own, moved up and left.
        Path(0);
        StrokeIn(ctx, Shade(0.35f), lifted ? 14 : 12);
        StrokeIn(ctx, Css.C(wire.col), lifted ? 10 : 9);
        Path(-1.5f);
        StrokeIn(ctx, Light(0.28f), 2.5f);
        if (wire.stripe == null)
            return;

        // Every second step gets a dash of its own, and one stroke then paints them all. It comes
        // last, so the highlight doesn't wash over the stripe.
        ctx.BeginPath();
        for (int step = 0; step < CordSteps; step += 2)
        {
            ctx.MoveTo(B(step).X, B(step).Y);
            ctx.LineTo(B(step + 1).X, B(step + 1).Y);
        }
        StrokeIn(ctx, Css.C(wire.stripe), 3);

        void Path(float shift)
        {
            ctx.BeginPath();
            for (int step = 0; step <= CordSteps; step++)
                ctx.LineTo(B(step).X + shift, B(step).Y + shift);
        }

        // A point on the cord: an eased line between the ends plus a vertical bend. The bend is 0
        // at both ends, so the cord still meets entry and plug. With a hang of 1 it is about +31
        // at a quarter of the way and -42 at three quarters, which makes an S.
        Vector2 B(int step)
        {
            float t = (float)step / CordSteps, u = 1 - t;
            return Vector2.Lerp(from, to, Maths.Smooth(t)) + Vector2.UnitY * (3 * u * t * hang * (120 * u - 140 * t));
        }
    }

    void DrawCable(VCanvas ctx)
    {
        float top = CableY, bottom = top + CableH, w = CableW, middle = Panel.Centre.x, x = middle - w / 2;
        Slab(ctx, x - 4, top - 4, w + 8, 42, 12, Shade(0.36f));
        Slab(ctx, x - 4, bottom + 2, w + 8, 2, 1, Light(0.07f));
        Slab(ctx, x, top, w, CableH, 9, Housing.Along(0, top, 0, bottom));
        Slab(ctx, x + 2, top, w - 4, 4, 2, Shade(0.35f));
        Slab(ctx, x + 6, bottom - 3, w - 12, 1.5f, 0.75f, Css.C("rgba(160,200,180,0.08)"));
        Slab(ctx, x + 6, top + 1, w - 12, 1.5f, 0.75f, Css.C("rgba(180,230,205,0.16)"));
        Screw(ctx, new(x + 12, top + 13), 4);
        Screw(ctx, new(x + w - 12, top + 13), 4);
        Slab(ctx, middle - 52, top + 6, 104, 15, 4, Css.C("#11302a"));
        Slab(ctx, middle - 52, top + 19.5f, 104, 1.5f, 0.75f, Light(0.06f));
        // The title is measured at size 9 first and then only ever shrunk to fit 96 of the plate's
        // 104: a width of 120 gives size 7.2.
        ctx.Font = new FontSpec(FontFace.Mono, 700, 9);
        ctx.Font = ctx.Font with { Size = 9 * MathF.Min(1, 96 / ctx.MeasureText(CableTitle)) };
        (ctx.TextAlign, ctx.FillStyle) = (TextAlign.Center, Css.C("rgba(225,238,230,0.72)"));
        ctx.FillText(CableTitle, middle, top + 17);

        // More wires share the same housing, so the ferrules narrow: 8 wires get 14, 12 get 11 and
        // 14 get 9.
        float width = n <= 8 ? 14 : n <= 12 ? 11 : 9;
        for (int wire = 0; wire < n; wire++)
        {
            // The half of the cable in which the wire enters decides the edge. The ferrule is 7
            // high and straddles that edge, with 3 outside and 4 inside.
            float left = Entry(wire).x - width / 2, y = Entry(wire).y < top + CableH / 2 ? top - 3 : bottom - 4;
            Slab(ctx, left + 0.5f, y + 1.5f, width, 7, 2.5f, Shade(0.3f));
            Slab(ctx, left, y, width, 7, 2.5f, Ferrule.Along(0, y, 0, y + 7));
            Slab(ctx, left + 2, y + 3, width - 4, 1, 0, Css.C("rgba(40,44,48,0.45)"));
        }
    }

    static void DrawPlug(VCanvas ctx, Pt at, Wire wire, bool lifted)
    {
        // A lifted plug is a little larger and its shadow falls farther down, which makes it look
        // raised.
        float r = lifted ? 15 : 14;
        Disc(ctx, at.Moved(1.5f, lifted ? 4.5f : 2.5f), r, Shade(0.3f));
        Disc(ctx, at, r, Brass.Between(at.x - 4, at.y - 4, 2, at.x, at.y, r + 1));
        // Outlines the circle that Disc has just left as the current path, so no other drawing may
        // come between the two.
        StrokeIn(ctx, Css.C("rgba(24,20,12,0.8)"), 1.6f);
        Disc(ctx, at, 9, Css.C(wire.col));
        if (wire.stripe != null)
        {
            // The band across the core: two arcs of its rim, joined.
            float half = MathF.Asin(2.5f / 9);
            // The band is 5 wide on a core of radius 9, which makes half about 0.28 radians. Both
            // arcs run the same way round, so the lines that join them go up one side and down the
            // other without crossing.
            ctx.BeginPath();
            ctx.Arc(at.x, at.y, 9, MathF.PI / 2 - half, MathF.PI / 2 + half);
            ctx.Arc(at.x, at.y, 9, 1.5f * MathF.PI - half, 1.5f * MathF.PI + half);
            ctx.FillPath(Css.C(wire.stripe));
        }
        Disc(ctx, at.Moved(-3, -3), 3, Light(0.45f));
    }

    static void Screw(VCanvas ctx, Pt at, float r)
    {
        Disc(ctx, at.Moved(0.6f, 1.2f), r + 0.6f, Shade(0.3f));
        Disc(ctx, at, r, ScrewHead.Between(at.x - 0.4f * r, at.y - 0.4f * r, 0.5f, at.x, at.y, r + 0.5f));
        Line(ctx, at.Moved(-0.65f * r, 0.3f * r), at.Moved(0.65f * r, -0.3f * r), Css.C("rgba(30,34,38,0.75)"), 1.3f);
    }

    void DrawLamp(VCanvas ctx)
    {
        var at = new Pt(Panel.x + 50, CableY + CableH / 2);
        (float x, float y) = at;
        // The lamp stays dark until winT reaches 0.15 and is fully lit at 0.65; at 0.4 it is
        // halfway before smoothing.
        float glow = Maths.Smooth(Maths.Clamp01((winT - 0.15f) * 2));
        if (glow > 0)
        {
            ctx.GlobalAlpha = glow;
            Disc(ctx, at, 63, Halo.Between(x, y, 7.5f, x, y, 63));
            // The alpha must go back to 1, or all that is drawn later would fade with the halo.
            ctx.GlobalAlpha = 1;
        }
        Slab(ctx, x - 27, y - 27, 54, 54, 10, Shade(0.25f));
        Slab(ctx, x - 24, y - 24, 48, 48, 8, Housing.Along(0, y - 24, 0, y + 24));
        Slab(ctx, x - 22, y - 24, 44, 3, 1.5f, Shade(0.35f));
        for (int corner = 0; corner < 4; corner++)
            Screw(ctx, at.Moved(corner % 2 == 0 ? -18 : 18, corner < 2 ? -18 : 18), 2.2f);
        Disc(ctx, at, 18.5f, LampBezel.Along(x - 15, y - 15, x + 15, y + 15));
        Disc(ctx, at, 15.8f, Css.C("#1a1d21"));

        // Save and Restore keep the bulb's shadow glow from spreading to what is drawn after it.
        ctx.Save();
        (ctx.ShadowColor, ctx.ShadowBlur) = (new Colour(1, 0.8f, 0.35f, glow), 26 * glow);
        Bulb.ClearStops().Stop(0, Css.Mix("#7a4a14", "#fffbe6", glow)).Stop(0.55f, Css.Mix("#5a3410", "#ffcf5a", glow))
            .Stop(1, Css.Mix("#2e1a08", "#e08a1c", glow));
        Disc(ctx, at, 15, Bulb.Between(x, y + 2, 1, x, y, 15));
        ctx.Restore();
        // The filament fades as the bulb warms, from an alpha of 0.25 when dark to 0.1 near a glow
        // of 0.6, and is then left out.
        if (glow < 0.6f)
        {
            Polyline(ctx, at.Moved(-5, 3), at.Moved(-2, -2), at.Moved(2, 2), at.Moved(5, -3));
            StrokeIn(ctx, new Colour(1, 0.75f, 0.35f, 0.25f * (1 - glow)), 1.2f);
        }
        Bow(ctx, at, 10.2f, 1.05f, 1.5f, Light(0.45f), 2);
        Disc(ctx, at.Moved(-6, -6.3f), 1.95f, Light(0.75f));
    }
}
