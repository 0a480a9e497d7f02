/*
 * Paints the board from back to front, so the order of calls in Draw decides what covers what:
 * cells and obstacles, traces, test pads, running lights, pins, and last the card or the teaching
 * hand. DrawTrace gathers a wire's line in the shared list points, with AddArch adding the curve
 * over the jumper, and hands it to Board.Trace. The lights and the glow of the pins follow joinT,
 * which is negative while a wire has no join to show, and winT.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Traces;

// The grid, the traces with their pulses, and the pins.
public sealed partial class TracesGame
{
    const int ArchSteps = 14;

    /// <summary>
    /// One gradient serves all pins, so Terminal must clear and refill its stops before each use.
    /// </summary>
    [Lasts(As.Scratch)] static readonly Gradient PinFace = new();

    /// <summary>The line being drawn.</summary>
    readonly List<Pt> points = [];

    public override void Draw(VCanvas ctx, float t)
    {
        Board.DrawPCB(ctx, Board.PANEL, "TRACE-01");
        DrawCells(ctx);
        for (int piece = 0; piece < pieces.Length; piece++)
        {
            if (pieces[piece].Kind == "chip")
                DrawChip(ctx, pieces[piece].Cells, piece);
            else
                DrawScrew(ctx, pieces[piece].Cells[0]);
        }
        DrawTraces(ctx, t);
        foreach ((int cell, int wire) in pads)
        {
            bool passed = paths[wire].Contains(cell);
            if (!passed && !Won && paths[wire].Count > 0)
                LeadToPad(ctx, cell, wire, t);
            TestPad(ctx, cell, wire, passed, t);
        }
        for (int wire = 0; wire < sol.Length; wire++)
        {
            // The light runs the whole trace while joinT goes from 0 to 0.5.
            if (joinT[wire] is >= 0 and < 0.5f)
                Pulse(ctx, paths[wire], 2 * joinT[wire], 1);
            // After a win the wires light up in turn, their starts spread over 0.6 and each run
            // lasting 0.35. With three wires they start at 0, 0.3 and 0.6. Math.Max avoids
            // dividing by zero when there is one wire.
            if (Won && (winT - 0.6f * wire / Math.Max(1, sol.Length - 1)) / 0.35f is > 0 and < 1 and var run)
                Pulse(ctx, paths[wire], run, 0.85f);
        }
        for (int wire = 0; wire < sol.Length; wire++)
        {
            float glow = joinT[wire] < 0 ? 0 : MathF.Max(0, 1 - joinT[wire] / 0.6f);
            // The pins come from the solution and not from paths, so they show before anything is
            // drawn.
            foreach (int pin in (ReadOnlySpan<int>)[sol[wire][0], sol[wire][^1]])
                Terminal(ctx, MidI(pin), 0.32f * g.s, Wire(wire), MathF.Max(0.05f * g.s, 2.5f), live[wire], glow);
        }
        PowerLed(ctx);

        if (!Won)
            card.Draw(ctx);
        if (!Won && !card.Up && handOn)
            DrawHand(ctx);
    }

    void DrawCells(VCanvas ctx)
    {
        ctx.BeginPath();
        for (int cell = 0; cell < n * n; cell++)
        {
            var tile = CellBox(cell).Grown(-MathF.Max(0.025f * g.s, 1));
            // fresh: false adds each tile to the same path, and one fill then paints them all.
            ctx.RoundRect(tile.x, tile.y, tile.w, tile.h, MathF.Max(0.1f * g.s, 3), fresh: false);
        }
        ctx.FillPath(Css.C("rgba(0,22,14,0.32)"));
        for (int cell = 0; cell < n * n; cell++)
        {
            // DrawTraces paints the jumper's cell, with its base and bridge.
            if (cell == J)
                continue;
            if (UserOf(cell, Lane.Any) is >= 0 and var wire)
                Slab(ctx, CellBox(cell).Grown(-1), 0, Wire(wire).WithAlpha(0.2f));
            if (!obstAt.ContainsKey(cell) && !padAt.ContainsKey(cell))
                Disc(ctx, MidI(cell), MathF.Max(0.04f * g.s, 1.5f), Css.C("#2a6b4f"));
        }
    }

    /// <summary>The trace that runs across the jumper lies on top of its bridge; all others lie under it.</summary>
    void DrawTraces(VCanvas ctx, float t)
    {
        // The trace along the row is the upper one. With none there, over is -1 and the loop draws
        // every wire flat.
        int over = J < 0 ? -1 : UserOf(J, Lane.H);
        if (J >= 0)
            JumperBase(ctx);
        for (int wire = 0; wire < paths.Length; wire++)
        {
            if (wire != over)
                DrawTrace(ctx, wire, false, t);
        }
        if (J >= 0)
            JumperBridge(ctx);
        if (over >= 0)
            DrawTrace(ctx, over, true, t);
    }

    void DrawTrace(VCanvas ctx, int wire, bool arches, float t)
    {
        var trace = paths[wire];
        points.Clear();
        for (int k = 0; k < trace.Count; k++)
        {
            // Reading trace[k - 1] relies on no trace starting on the jumper. The sign is -1 when
            // it comes from the left and 1 from the right. A trace that ends here gets half the
            // arch, so its head rests at the top.
            if (arches && trace[k] == J)
                AddArch(ctx, Math.Sign(trace[k - 1] - J), k == trace.Count - 1 ? ArchSteps / 2 : ArchSteps);
            else
                points.Add(MidI(trace[k]));
        }
        // Stretches an unfinished trace towards the finger by at most 0.9 of a cell, so it seems
        // to follow between cells. The test above 0 also guards the division.
        if (wire == cur && !Done(wire) && finger.DistanceTo(points[^1]) is > 0 and var away)
            points.Add(Maths.Lerp(points[^1], finger, 0.9f * g.s / away));
        Board.Trace(ctx, points, 0.3f * g.s, Wire(wire), live[wire], t);
    }

    /// <summary>Adds the way over the bridge to the line, and lays its shadow.</summary>
    void AddArch(VCanvas ctx, int fromSide, int steps)
    {
        float s = g.s;
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        ctx.BeginPath();
        for (int k = 0; k <= steps; k++)
        {
            // u runs from the side the trace came from to the opposite one. The squared sine makes
            // the lift 0 at both ends, so the arch joins the flat line smoothly. For s = 50 the
            // middle is raised by 4, while its shadow lies 7.4 below the cell's centre.
            float u = (float)k / ArchSteps, lift = 0.08f * s * MathF.Pow(MathF.Sin(MathF.PI * u), 2);
            points.Add(MidI(J).Moved(fromSide * s * (0.5f - u), -lift));
            ctx.LineTo(points[^1].x, points[^1].y + 2.6f * lift + 0.02f * s);
        }
        // A wide faint stroke under a narrower darker one softens the shadow's edge. Both are laid
        // before DrawTrace paints the line, so they stay beneath it.
        StrokeIn(ctx, Shade(0.14f), 0.26f * s + 4);
        StrokeIn(ctx, Shade(0.26f), 0.26f * s);
    }

    /// <summary>A light f of the way along a trace, of strength k.</summary>
    void Pulse(VCanvas ctx, List<int> cells, float f, float k)
    {
        if (cells.Count < 2)
            return;
        // Full strength lasts for three quarters of the way and then fades: at f = 0.9 it is 0.4
        // of k. head is a position in cells, so halfway along 5 cells is 2.
        float strength = MathF.Min(1, 4 * (1 - f)) * k, head = f * (cells.Count - 1);
        // The tail trails up to 0.8 of a cell behind and is painted from its faintest, smallest
        // disc forwards, so the brighter ones lie on top.
        for (int q = 5; q >= 0; q--)
            Disc(ctx, Along(cells, head - 0.16f * q), g.s * (0.3f - 0.03f * q), Css.Rgba(255, 240, 190, strength * (0.16f - 0.022f * q)));
        Disc(ctx, Along(cells, head), 0.1f * g.s, Css.Rgba(255, 252, 235, 0.9f * strength));
    }

    static void Terminal(VCanvas ctx, Pt at, float r, Colour color, float ring, float lit, float glow)
    {
        float half = 0.6f * ring + r, corner = 0.36f * half, drop = MathF.Max(0.08f * r, 1);
        var face = new Box(at.x, at.y, 0, 0).Grown(half);
        bool active = glow > 0 || lit > 0.02f;
        if (active)
            Slab(ctx, face.Grown(4 * glow + 3), corner + 4 * glow + 3, Css.Rgba(255, 236, 170, 0.16f * lit + 0.34f * glow));
        // Save and Restore confine the shadow to the lower slab, which forms the pin's darker
        // edge.
        ctx.Save();
        (ctx.ShadowColor, ctx.ShadowBlur, ctx.ShadowOffsetY) = (Shade(0.22f), 2, 1);
        Slab(ctx, face with { y = face.y + drop }, corner, color.Scaled(0.6f));
        ctx.Restore();
        PinFace.ClearStops().Stop(0, Colour.Lerp(color, Colour.White, 0.22f)).Stop(1, color);
        Slab(ctx, face, corner, PinFace.Along(0, face.y, 0, face.Bottom));
        // Fills the path that Slab has just left, so nothing may begin a new path in between.
        if (active)
            ctx.FillPath(Light(0.1f * lit + 0.22f * glow));
        float gloss = MathF.Max(0.12f * r, 1.5f);
        Slab(ctx, face.x + 0.7f * corner, face.y + 0.45f * drop, face.w - 1.4f * corner, gloss, gloss / 2, Light(0.32f));

        float solder = 0.5f * r, q = 0.27f * r;
        Disc(ctx, at, solder, Css.C("#ec9a2a"));
        ctx.FillStyle = Css.C("rgba(140,62,8,0.5)");
        // The opposite signs of the two offsets put the dark rim and the light rim on opposite
        // sides of the solder.
        ctx.FillCircleLessCircle(at.x, at.y, solder, -MathF.Max(0.16f * solder, 1.5f));
        ctx.FillStyle = Css.C("rgba(255,214,140,0.5)");
        ctx.FillCircleLessCircle(at.x, at.y, solder, MathF.Max(0.14f * solder, 1.5f));
        Disc(ctx, at.Moved(0, -0.15f * q), q + MathF.Max(0.16f * q, 0.8f), Css.C("rgba(150,78,0,0.55)"));
        Disc(ctx, at.Moved(0, -0.15f * q), q, Css.C("#ffd21a"));
        Disc(ctx, at.Moved(-0.35f * q, -0.5f * q), MathF.Max(0.3f * q, 0.8f), Css.C("rgba(255,250,215,0.75)"));
    }
}
