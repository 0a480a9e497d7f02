/*
 * Paints the materials that the board, its tiles and its parts share. Some helpers lay a path of
 * their own, while Edge and GlowStroke work on whatever path the call before them left, so the
 * order of calls matters. Gradients come from one shared object, so each has to be painted before
 * the next is asked for. A track is built in layers from the same points: Copper lays the metal,
 * Current lights the fraction that power has reached, and Pulses runs moving dashes along it.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.SlideCircuit;

// What the board, the tiles and the parts are drawn from: shadows, copper, current, pads and screws.
public sealed partial class SlideCircuitGame
{
    static readonly Pal LIVE = new("#ffd75e", "#fffbe6", "rgba(255,200,64,0.95)");
    static readonly Pal SHORT = new("#ff6a4a", "#ffe3da", "rgba(255,64,40,0.95)");
    static readonly Colour COP_LO = Css.C("#6e4813"), COP_MID = Css.C("#d6a24a"), COP_BRASS = Css.C("#e2b25a");
    static readonly Colour C_SHADE = Css.C("rgba(0,16,8,0.42)"), PULSE_GLOW = Css.C("rgba(255,244,190,1)");
    static readonly Colour C_TRACE_LO = Css.C("rgba(122,72,16,0.6)"), C_TRACE_HI = Css.C("rgba(255,240,196,0.9)");
    static readonly Colour PAD_SHADE = Css.C("rgba(0,16,8,0.4)"), PAD_HOLE = Css.C("#0a1d15"), PAD_RIM = Css.C("rgba(255,224,150,0.55)");

    /// <summary>The one gradient behind <see cref="Lin"/> and its like: each is used up before the next is made.</summary>
    readonly Gradient blend = new();

    /// <summary>
    /// Pulses overwrites both lengths on each call, so that drawing the dashes needs no new array.
    /// </summary>
    readonly float[] pulseDashes = new float[2];
    VCanvas ctx = null!;

    /// <summary>The brightness of a short circuit, from 0.55 to 1.</summary>
    float Flicker => 0.55f + 0.45f * MathF.Abs(MathF.Sin(31 * time) * MathF.Sin(13 * time + 1));

    float PulseSpeed => winT >= 0 ? 150 : 90;

    /// <summary>
    /// An empty track or a single point has length 0, as the loop begins at the second point.
    /// </summary>
    internal static float LenOf(params ReadOnlySpan<Pt> pts)
    {
        float length = 0;
        for (int i = 1; i < pts.Length; i++)
            length += pts[i - 1].DistanceTo(pts[i]);
        return length;
    }

    /// <summary>The first fraction f of a polyline, by its length. Room must hold as many points.</summary>
    internal static ReadOnlySpan<Pt> PartOf(ReadOnlySpan<Pt> pts, float f, Span<Pt> room)
    {
        // From 1 upwards the caller's own points come back and room stays untouched. Below that,
        // pts needs at least one point.
        if (f >= 1)
            return pts;
        room[0] = pts[0];
        int count = 1;
        // With points at 0, 10 and 30 on a line and f = 0.5, remaining starts at 15. The first
        // stretch uses 10 whole, and the second ends 5/20 of its way along, at 15; remaining is
        // then negative and the loop stops.
        for (float remaining = LenOf(pts) * f; remaining > 0 && count < pts.Length; count++)
        {
            float length = pts[count - 1].DistanceTo(pts[count]);
            // The Min stops a stretch that fits whole at its own end. It also covers two equal
            // points, where dividing by a length of 0 gives infinity and so 1.
            room[count] = Vector2.Lerp(pts[count - 1], pts[count], MathF.Min(remaining / length, 1));
            remaining -= length;
        }
        return room[..count];
    }

    Gradient Lin(float y0, float y1) => LinXY(0, y0, 0, y1);

    Gradient LinX(float x0, float x1) => LinXY(x0, 0, x1, 0);

    Gradient LinXY(float x0, float y0, float x1, float y1) => blend.ClearStops().Along(x0, y0, x1, y1);

    /// <summary>
    /// The radii are held to at least 0 and 0.01, so that a small or shrinking circle can't ask for
    /// a negative one.
    /// </summary>
    Gradient Rad(Pt at, float r0, float r1) => blend.ClearStops().Between(at.x, at.y, MathF.Max(r0, 0), at.x, at.y, MathF.Max(r1, 0.01f));

    void RR(Box box, float r) => ctx.RoundRect(box.x, box.y, box.w, box.h, r);

    void Bar(float x, float y, float w, float h, Paint fill)
    {
        ctx.FillStyle = fill;
        ctx.FillRect(x, y, w, h);
    }

    /// <summary>Strokes the present path.</summary>
    void Edge(string colour, float width) => StrokeIn(ctx, Css.C(colour), width);

    void Write(string text, float x, float y, int weight, float size, string colour, TextAlign align = TextAlign.Center)
    {
        (ctx.Font, ctx.FillStyle, ctx.TextAlign) = (new FontSpec(FontFace.SysUI, weight, size), Css.C(colour), align);
        ctx.FillText(text, x, y);
    }

    /// <summary>Fills cast it until <see cref="NoShadow"/>.</summary>
    void Shadow(Colour colour, float blur, float oy = 0)
    {
        (ctx.ShadowColor, ctx.ShadowBlur) = (colour, ctx.ShadowScale * blur);
        (ctx.ShadowOffsetX, ctx.ShadowOffsetY) = (0, ctx.ShadowScale * oy);
    }

    /// <summary>
    /// Clears the colour alone; the blur and offset keep their values until Shadow sets them again.
    /// </summary>
    void NoShadow() => ctx.ShadowColor = Colour.Clear;

    void CastShadowRR(Box box, float r, Colour colour, float blur, float ox, float oy)
    {
        BeginShadow(ctx, colour, blur, ox, oy);
        Slab(ctx, box, r, Colour.Black);
        EndShadow(ctx);
    }

    /// <summary>
    /// A round gradient squashed by ry / rx takes the place of a blurred oval. The move comes
    /// before the squash, so that the oval is flattened about its own centre. rx must not be 0.
    /// </summary>
    void CastShadowOval(Pt at, float rx, float ry, Colour colour, float blur, float ox, float oy)
    {
        float reach = rx + blur;
        ctx.Save();
        ctx.Translate(at.x + ox, at.y + oy);
        ctx.Scale(1, ry / rx);
        // With rx 16 and blur 7 the reach is 23: full colour holds to 12.5 / 23, drops to half its
        // alpha at 16 / 23 and is clear at 1. The Max keeps the first of these from going negative
        // under a wide blur.
        var fade = Rad(default, 0, reach).Stop(0, colour).Stop(MathF.Max(rx - blur / 2, 0) / reach, colour);
        Disc(ctx, default, reach, fade.Stop(rx / reach, colour.WithAlpha(colour.A / 2)).Stop(1, Colour.Clear));
        ctx.Restore();
    }

    /// <summary>A glow around the present path; the caller strokes its core.</summary>
    void GlowStroke(Colour colour, float width, float blur, float[]? dashes = null)
    {
        // Two wide, faint strokes build up towards the middle like a blur. For width 8 and blur 9
        // they are 22.4 and 15.2 wide. Their alphas scale the colour's own, so a faded colour
        // gives a faded glow.
        StrokeIn(ctx, colour.WithAlpha(0.16f * colour.A), width + 1.6f * blur, dashes);
        StrokeIn(ctx, colour.WithAlpha(0.3f * colour.A), width + 0.8f * blur, dashes);
    }

    /// <summary>The outline of an upright cylinder, filled.</summary>
    void Cylinder(float cx, float yTop, float yBot, float rx, float ry, Gradient fill)
    {
        ctx.BeginPath();
        // The bottom ellipse gives its lower half from right to left and the top one its upper
        // half from left to right, so the line between them is the left side and closing the path
        // draws the right.
        ctx.Ellipse(cx, yBot, rx, ry, 0, 0, MathF.PI);
        ctx.Ellipse(cx, yTop, rx, ry, 0, MathF.PI, MathF.Tau);
        ctx.ClosePath();
        ctx.FillPath(fill);
    }

    void Copper(ReadOnlySpan<Pt> pts, float tw, Colour? mid = null)
    {
        (ctx.LineJoin, ctx.LineCap) = (LineJoin.Round, LineCap.Butt);
        Stripe(pts, 0.7f, 1.3f, C_SHADE, tw + 2);
        Stripe(pts, 0, 0, COP_LO, tw + 1.4f);
        // This strokes the path that the Stripe above left, so that Stripe must have no offset and
        // stay directly before it.
        StrokeIn(ctx, mid ?? COP_MID, tw);
        // The dark stripe lies right and down of the middle and the bright one left and up, as if
        // light came from the upper left.
        Stripe(pts, 0.2f * tw, 0.2f * tw, C_TRACE_LO, 0.38f * tw);
        Stripe(pts, -0.17f * tw, -0.17f * tw, C_TRACE_HI, 0.2f * tw);
    }

    void Stripe(ReadOnlySpan<Pt> pts, float dx, float dy, Colour colour, float width)
    {
        ctx.BeginPath();
        // On an empty path the first LineTo only sets the starting point, so no MoveTo is needed.
        foreach (var p in pts)
            ctx.LineTo(p.x + dx, p.y + dy);
        StrokeIn(ctx, colour, width);
    }

    /// <summary>Current along the first fraction f of a track.</summary>
    void Current(ReadOnlySpan<Pt> pts, float tw, float f, Pal pal, float a)
    {
        // At f = 0 PartOf would still return its first point, and the round caps would have a path
        // to work on.
        if (f <= 0 || a <= 0)
            return;
        ctx.Save();
        (ctx.GlobalAlpha, ctx.LineJoin, ctx.LineCap) = (a, LineJoin.Round, LineCap.Round);
        Polyline(ctx, PartOf(pts, f, stackalloc Pt[pts.Length]));
        GlowStroke(pal.Glow, 0.8f * tw, 9);
        StrokeIn(ctx, pal.Line, 0.8f * tw);
        StrokeIn(ctx, pal.Core, 0.32f * tw);
        ctx.Restore();
    }

    /// <param name="s0">How far along the whole route this track begins, so that pulses pass from one track to the next.</param>
    void Pulses(ReadOnlySpan<Pt> pts, float tw, float s0, float speed)
    {
        (pulseDashes[0], pulseDashes[1]) = (0.9f * tw, 3.6f * tw);
        // The dash offset is the track's start less the distance travelled, so the pulses move
        // towards the last point. At equal tw, a track with s0 = 20 carries on the pattern of one
        // that is 20 long and starts at 0.
        ctx.Save();
        (ctx.LineJoin, ctx.LineCap, ctx.LineDashOffset) = (LineJoin.Round, LineCap.Round, s0 - time * speed);
        Polyline(ctx, pts);
        GlowStroke(PULSE_GLOW, 0.55f * tw, 8, pulseDashes);
        StrokeIn(ctx, Colour.White, 0.55f * tw, pulseDashes);
        ctx.Restore();
    }

    void Pad(Pt at, float r)
    {
        Disc(ctx, at.Moved(0.6f, 1), r + 1, PAD_SHADE);
        Disc(ctx, at, r + 0.9f, COP_LO);
        var copper = Rad(at.Moved(-0.35f * r, -0.45f * r), 0.1f * r, 1.25f * r);
        Disc(ctx, at, r, copper.Stop(0, "#fff3c8").Stop(0.4f, "#e6b860").Stop(1, "#9a6820"));
        Disc(ctx, at, 0.4f * r, PAD_HOLE);
        Bow(ctx, at, 0.4f * r, -0.4f / MathF.PI, 0.75f, PAD_RIM, 0.8f);
    }

    void Solder(Pt at, float r)
    {
        Disc(ctx, at.Moved(0.5f, 0.9f), r, Shade(0.35f));
        var tin = Rad(at.Moved(-0.35f * r, -0.4f * r), 0.1f * r, 1.2f * r);
        Disc(ctx, at, r, tin.Stop(0, "#ffffff").Stop(0.4f, "#d3d9de").Stop(1, "#76808a"));
    }

    void Via(Pt at, float r)
    {
        Disc(ctx, at, r + 1, Css.C("rgba(214,186,120,0.42)"));
        Disc(ctx, at, 0.6f * r, Css.C("#06170f"));
    }

    void ScrewHead(Pt at, float r, float turn)
    {
        Disc(ctx, at.Moved(0.5f, 0.9f), r + 0.5f, Shade(0.3f));
        Disc(ctx, at.Moved(0.3f, 0.6f), r + 0.1f, Shade(0.4f));
        var steel = Rad(at.Moved(-0.4f * r, -0.45f * r), 0.05f * r, 1.25f * r);
        Disc(ctx, at, r, steel.Stop(0, "#ffffff").Stop(0.35f, "#d6dce1").Stop(0.8f, "#8b959f").Stop(1, "#59626b"));
        Edge("#2d343b", 0.7f);

        // Half a slot as a vector: at turn 0 and r 2.5 it is (1.45, 0). Slots draws one line along
        // it and one along the same vector turned by a right angle.
        float c = 0.58f * r * MathF.Cos(turn), s = 0.58f * r * MathF.Sin(turn);
        ctx.LineCap = LineCap.Round;
        // The pale cross goes first and slightly down and right, so that it shows as a lit edge
        // beside the dark one.
        Slots(at.Moved(0.45f, 0.55f), Light(0.6f));
        Slots(at, Css.C("#323940"));
        // No Save was made here, so the cap is put back by hand for the strokes that follow.
        ctx.LineCap = LineCap.Butt;

        void Slots(Pt middle, Colour colour)
        {
            ctx.BeginPath();
            AddLine(ctx, middle.x - c, middle.y - s, 2 * c, 2 * s);
            AddLine(ctx, middle.x + s, middle.y - c, -2 * s, 2 * c);
            StrokeIn(ctx, colour, MathF.Max(0.3f * r, 0.9f));
        }
    }

    void Screw(Pt at, float r, float turn)
    {
        Disc(ctx, at, r + 2.6f, Lin(at.y - r - 3, at.y + r + 3).Stop(0, "#f0cf84").Stop(1, "#a77a2c"));
        Edge("rgba(70,45,10,0.8)", 0.8f);
        ScrewHead(at, r, turn);
    }
}
