/*
 * Paints the fixed parts of the board onto the canvas; nothing here changes the puzzle. Sizes are
 * mostly fractions of the cell size g.s, some with a floor in pixels so that small grids stay
 * readable, and places come from MidI and CellBox. The jumper is split into JumperBase and
 * JumperBridge, so that a caller can paint traces between the two. The look follows the state of
 * play: power lights the chip marks and the LED, JumpLaneUsed removes the jumper's arrows, and
 * LeadToPad starts from the player's trace.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Traces;

// What stands on the board: chips, screws, the jumper, test pads and the power light.
public sealed partial class TracesGame
{
    /// <summary>
    /// An even count puts a point right on the crest: k = 9 gives u = 0, where the curve has its
    /// full height.
    /// </summary>
    const int BridgeSteps = 18;

    static readonly string[] CHIP_MARK = ["74HC04", "LM358", "NE555", "74HC595"];

    /// <summary>
    /// The gradients hold colour stops only. Along or Between places them at each draw, so one
    /// static object serves parts of every size.
    /// </summary>
    static readonly Gradient Leg = new Gradient().Stop(0, "#eef1f4").Stop(1, "#8d959e");
    static readonly Gradient ChipBody = new Gradient().Stop(0, "#34373d").Stop(0.5f, "#1d1f23").Stop(1, "#111215");
    static readonly Gradient ScrewHead = new Gradient().Stop(0, "#f4f6f8").Stop(0.55f, "#aab2bb").Stop(1, "#5d656e");
    static readonly Gradient BridgeSide = new Gradient().Stop(0, "#6d7883").Stop(1, "#4c5660");
    static readonly Gradient BridgeTop = new Gradient().Stop(0, "#e4e9ee").Stop(1, "#a9b3bc");
    static readonly Gradient PowerGlow = new Gradient().Stop(0, "rgba(120,255,150,0.45)").Stop(1, "rgba(120,255,150,0)");

    void DrawChip(VCanvas ctx, int[] cells, int k)
    {
        float s = g.s, thick = MathF.Max(0.07f * s, 3), length = 0.13f * s;
        // Both boxes shrink from the outer edges of the cells, so a chip on one cell has a body
        // 0.6 of a cell wide, with room for its legs.
        Box silk = CellBox(cells).Grown(-0.07f * s), body = CellBox(cells).Grown(-0.2f * s);
        ctx.RoundRect(silk.x, silk.y, silk.w, silk.h, 4);
        StrokeIn(ctx, Board.SilkDim, 1.2f);
        // A chip that is square to within 1 is neither tall nor wide and gets legs on all four
        // sides; the others have them only along their two long sides.
        bool tall = body.h > body.w + 1, wide = body.w > body.h + 1;
        // About one leg for each 0.24 of a cell, rounded down: a body of 1.6 cells gives 6 a side,
        // and one of 0.6 gives 2.
        int count = Math.Max(2, (int)(MathF.Max(body.w, body.h) / (0.24f * s)));
        for (int leg = 0; leg < 2 * count; leg++)
        {
            // The integer division gives legs 0 and 1 the same place on opposite sides. With a
            // count of 2 the places are 0.25 and 0.75 of the side.
            float along = (leg / 2 + 0.5f) / count;
            if (!tall)
                DrawLeg(new(body.x + body.w * along - thick / 2, leg % 2 == 0 ? body.y - length : body.Bottom, thick, length));
            if (!wide)
                DrawLeg(new(leg % 2 == 0 ? body.x - length : body.Right, body.y + body.h * along - thick / 2, length, thick));
        }

        // Save and Restore confine the shadow to the body; otherwise the gloss, dot and lettering
        // drawn next would cast one too.
        ctx.Save();
        (ctx.ShadowColor, ctx.ShadowBlur, ctx.ShadowOffsetY) = (Shade(0.45f), 6, 2);
        Slab(ctx, body, MathF.Max(0.06f * s, 3), ChipBody.Along(0, body.y, 0, body.Bottom));
        ctx.Restore();
        Slab(ctx, body.x + 3, body.y + 3, body.w - 6, MathF.Max(0.12f * body.h, 2), 2, Light(0.09f));
        float dot = MathF.Max(0.11f * s, 6);
        Disc(ctx, new(body.x + dot, body.y + dot), MathF.Max(0.045f * s, 2.2f), Light(0.22f));
        ctx.Save();
        ctx.Translate(body.Centre.x, body.Centre.y);
        // The origin is already at the body's centre, so the mark turns about its own middle and
        // reads along a tall chip.
        ctx.Rotate(tall ? -MathF.PI / 2 : 0);
        var ink = Css.Rgba(235 + 20 * power, 240 + 10 * power, 245 - 45 * power, 0.38f + 0.42f * power);
        Txt(ctx, CHIP_MARK[k % CHIP_MARK.Length], 0, 1, 11, 700, ink, face: FontFace.Mono);
        ctx.Restore();

        void DrawLeg(Box leg) => Slab(ctx, leg, 0, Leg.Along(leg.x, leg.y, leg.Right, leg.Bottom));
    }

    void DrawScrew(VCanvas ctx, int c)
    {
        var at = MidI(c);
        float head = 0.26f * g.s;
        Board.Pad(ctx, at.x, at.y, 0.36f * g.s);
        Disc(ctx, at.Moved(1, 2), 0.27f * g.s, Shade(0.45f));
        Disc(ctx, at, head, ScrewHead.Between(at.x - 0.35f * head, at.y - 0.4f * head, 0.1f * head, at.x, at.y, head));
        ctx.LineCap = LineCap.Round;
        Cross(ctx, at, 0.55f * head);
        StrokeIn(ctx, Css.C("rgba(30,34,38,0.8)"), MathF.Max(0.05f * g.s, 2));
    }

    void JumperBase(VCanvas ctx) =>
        Slab(ctx, MidI(J).x - 0.19f * g.s, MidI(J).y - 0.5f * g.s, 0.38f * g.s, g.s, 0.1f * g.s, Css.C("rgba(201,138,75,0.32)"));

    /// <summary>
    /// Needs a board with a jumper: at J = -1, MidI gives a point left of the grid. The order is
    /// back to front: shadow, feet, side face, top face, outline, highlight, arrows.
    /// </summary>
    void JumperBridge(VCanvas ctx)
    {
        var m = MidI(J);
        float s = g.s, rise = 0.13f * s, half = 0.46f * s, band = 0.2f * s, side = 0.07f * s, foot = m.y + 0.07f * s;
        ctx.LineCap = LineCap.Round;
        ctx.BeginPath();
        Curve(m.y + 0.17f * s, 0.25f * rise, 0, BridgeSteps);
        // The same path is stroked twice, wide and faint and then narrower, which gives the shadow
        // a soft edge.
        StrokeIn(ctx, Shade(0.12f), 0.22f * s);
        StrokeIn(ctx, Shade(0.2f), 0.14f * s);
        for (int end = -1; end <= 1; end += 2)
            Slab(ctx, m.x + end * half - 0.06f * s, foot - band, 0.12f * s, band + side + 0.04f * s, 0.03f * s, Css.C("#3f4850"));
        Strip(band / 2, band / 2 + side);
        ctx.FillPath(BridgeSide.Along(0, m.y - rise, 0, m.y + 0.15f * s));
        Strip(-band / 2, band / 2);
        ctx.FillPath(BridgeTop.Along(0, m.y - rise, 0, m.y + 0.15f * s));
        Strip(-band / 2, band / 2 + side);
        StrokeIn(ctx, Css.C("rgba(36,42,48,0.8)"), 1.1f);
        ctx.BeginPath();
        // It leaves out the first and last step, so the highlight ends short of the bridge's
        // corners.
        Curve(foot - band / 2 + 1.2f, rise, 1, BridgeSteps - 1);
        StrokeIn(ctx, Light(0.85f), 1.1f);

        // The arrows sit on the arch: a quarter of the span from each end u is -0.5 or 0.5, and 1
        // - u * u is 0.75 of the rise.
        if (!JumpLaneUsed(Lane.H))
            LaneHint(ctx, new(m.x - half / 2, foot - 0.75f * rise), new(m.x + half / 2, foot - 0.75f * rise), 0.13f * s);
        if (!JumpLaneUsed(Lane.V))
            LaneHint(ctx, m.Moved(0, -0.4f * s), m.Moved(0, 0.41f * s), 0.15f * s);

        // The lower edge is traced backwards, so the closed outline goes round the band instead of
        // crossing itself.
        void Strip(float top, float bottom)
        {
            ctx.BeginPath();
            Curve(foot + top, rise, 0, BridgeSteps);
            Curve(foot + bottom, rise, BridgeSteps, 0);
            ctx.ClosePath();
        }

        // A parabola that is flat at the feet and highest in the middle. It includes both end
        // steps and runs in either direction, but adds no point when from equals to.
        void Curve(float y, float height, int from, int to)
        {
            for (int k = from, step = Math.Sign(to - from); k != to + step; k += step)
            {
                float u = 2f * k / BridgeSteps - 1;
                ctx.LineTo(m.x + half * u, y - (1 - u * u) * height);
            }
        }
    }

    /// <summary>Two arrowheads that point apart: this lane is free.</summary>
    static void LaneHint(VCanvas ctx, Vector2 a, Vector2 b, float size)
    {
        // Each head points away from the other end, so a and b must differ or there is no
        // direction to normalize.
        foreach ((var at, var from) in (ReadOnlySpan<(Vector2, Vector2)>)[(b, a), (a, b)])
        {
            Vector2 along = Vector2.Normalize(at - from) * size, across = 0.62f * new Vector2(-along.Y, along.X), back = at - 0.4f * along;
            Polyline(ctx, at + 0.6f * along, back + across, back - across);
            ctx.FillPath(new Colour(0.08f, 0.09f, 0.1f, 0.85f));
        }
    }

    void TestPad(VCanvas ctx, int c, int j, bool on, float t)
    {
        (var at, float s) = (MidI(c), g.s);
        if (on)
            Disc(ctx, at, 0.43f * s, Css.C("rgba(255,240,190,0.22)"));
        Disc(ctx, at, 0.37f * s, Css.C("rgba(8,14,11,0.85)"));
        Ring(ctx, at, 0.38f * s + 1, Css.C("rgba(235,245,235,0.5)"), 1.2f);
        Ring(ctx, at, 0.3f * s, Wire(j), MathF.Max(0.11f * s, 4));
        Board.Pad(ctx, at.x, at.y, 0.16f * s, 0.045f * s);
        if (on)
            return;
        // Runs from 0 to 1 every 1.4 of t, while the ring grows from 0.36 to 0.52 of a cell and
        // fades out.
        float wave = t / 1.4f % 1;
        Ring(ctx, at, (0.36f + 0.16f * wave) * s, Wire(j).WithAlpha(1 - wave), 0.06f * s);
    }

    /// <summary>Dots that run from a wire to a test pad that it has yet to pass.</summary>
    void LeadToPad(VCanvas ctx, int pad, int wire, float t)
    {
        // The trace must hold at least one cell. The search keeps its cell nearest to the pad, and
        // the earlier one on a tie.
        Pt to = MidI(pad), from = MidI(paths[wire][0]);
        foreach (int cell in paths[wire])
        {
            if (MidI(cell).DistanceTo(to) < from.DistanceTo(to))
                from = MidI(cell);
        }
        float s = g.s, way = from.DistanceTo(to), step = 0.24f * s;
        // The start slides by less than one step and then wraps, so the dots seem to flow without
        // a jump. They stop 0.42 of a cell from the pad's centre, just outside its ring.
        for (float gone = 0.2f * s + t * 1.5f % 1 * step; gone < way - 0.42f * s; gone += step)
        {
            var at = Maths.Lerp(from, to, gone / way);
            Disc(ctx, at, 0.085f * s, Shade(0.55f));
            Disc(ctx, at, 0.06f * s, Wire(wire));
        }
    }

    void PowerLed(VCanvas ctx)
    {
        float x = g.ox + g.s * n - 16, y = g.oy - 26;
        Txt(ctx, "PWR", x - 18, y + 1, 11, 700, Css.Rgba(235, 245, 235, 0.4f + 0.4f * power), TextAlign.Right, FontFace.Mono);
        if (power > 0)
        {
            // The alpha applies to everything drawn, so it is put back to 1 before the lamp
            // itself.
            ctx.GlobalAlpha = power;
            Disc(ctx, new(x, y), 26, PowerGlow.Between(x, y, 1, x, y, 26));
            ctx.GlobalAlpha = 1;
        }
        Slab(ctx, x - 11, y - 5, 4, 10, 0, Css.C("#c9ced6"));
        Slab(ctx, x + 7, y - 5, 4, 10, 0, Css.C("#c9ced6"));
        Slab(ctx, x - 7, y - 5, 14, 10, 2, power > 0 ? Css.Mix("#2e5a38", "#9dffb0", power) : Css.C("#2e3a33"));
        Slab(ctx, x - 5, y - 3.5f, 10, 2.5f, 1, Light(0.18f + 0.5f * power));
    }
}
