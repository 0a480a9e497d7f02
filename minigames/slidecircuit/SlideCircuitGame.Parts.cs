/*
 * Places and draws the battery, the lamps and the motors around the tray. PartList turns the power
 * port and the loads into Part records, taking geometry from PortGeoOf and brightness from the
 * state of the flow. DrawParts, DrawPortMouths and DrawGlow then walk that list, so a change in
 * the flow shows in them only once PartList has run again. A part has two wires, the lead outside
 * and the tongue in the port's mouth, and both go through DrawWire. The motor's fan also reads
 * motorV and motorA directly.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.SlideCircuit;

// What stands around the tray: the battery, the lamp and the motor, each with its lead and its port's mouth.
public sealed partial class SlideCircuitGame
{
    /// <summary>
    /// Only the x of the battery and the lamp is fixed; their y follows the port. The motor takes
    /// both from the end of its lead.
    /// </summary>
    const float BAT_X = 41, LAMP_X = 344;

    /// <summary>How far a port's mouth reaches out from its anchor, and in.</summary>
    const float PORT_OUT = 6, PORT_IN = 5;

    /// <summary>The scale of the bulb, and in its own units the height of its globe's centre and that globe's radius.</summary>
    const float LS = 1.2f, GlobeY = -20.8f, GlobeR = 10.5f;

    const string SILK = "rgba(232,246,238,0.86)";

    /// <summary>
    /// PartList refills it with the battery first and then the loads in the order of B.Loads, which
    /// is also the order of drawing.
    /// </summary>
    internal readonly List<Part> parts = [];

    static Box BoxAlong(PortGeo geo, float a0, float a1, float half)
    {
        // ux is 0 only for a port on the bottom edge, whose mouth is widened along x; the others
        // are widened along y.
        Vector2 across = geo.ux == 0 ? new(half, 0) : new(0, half);
        // An E port points left, so its greater distance has the smaller x. Min and Max keep the
        // box's sides positive whichever way the port faces.
        Vector2 least = Vector2.Min(geo.Along(a0), geo.Along(a1)) - across, most = Vector2.Max(geo.Along(a0), geo.Along(a1)) + across;
        return new(least.X, least.Y, most.X - least.X, most.Y - least.Y);
    }

    /// <summary>
    /// Repeats the shift and scale that LampBulb applies, so that the halo is centred on the globe:
    /// 1.2 * -20.8 puts it 24.96 above y. Change the two together.
    /// </summary>
    static Pt LampGlass(float x, float y) => new(x + 4.2f, y + LS * GlobeY);

    PortGeo PortGeoOf(Port port)
    {
        // The middle of the port's row or column: I = 2 lies two and a half cells from GX or GY.
        float line = CellPx * (port.I + 0.5f);
        // Each arm gives an anchor 4 outside the hole, a direction pointing inwards, and a tip
        // GAPM inside the BS square. Any side but W and E is treated as the bottom.
        return port.Side switch
        {
            'W' => new(HOLE.x - 4, GY + line, 1, 0, GX + GAPM, GY + line),
            'E' => new(HOLE.Right + 4, GY + line, -1, 0, GX + BS - GAPM, GY + line),
            _ => new(GX + line, HOLE.Bottom + 4, 0, -1, GX + line, GY + BS - GAPM),
        };
    }

    /// <summary>The phases are distances along the route, which has come to the face's margin where the first tile begins.</summary>
    void PartList()
    {
        parts.Clear();
        var port = PortGeoOf(B.Power);
        int inlet = Circuit.Touched(B.N, B.Power).Cell;
        Pt terminal = new(BAT_X + 12.5f, port.y), outside = port.Along(-PORT_OUT), inside = port.Along(-3);
        // Worked backwards from GAPM, where the first tile's face begins: taking off the tongue's
        // length gives t0. The 3 is the stretch between the lead's end at -6 and the tongue's
        // start at -3, which neither wire covers.
        float t0 = GAPM - LenOf(inside, Tip(port)), s0 = t0 - 3 - LenOf(terminal, outside);
        // A negative distance means the flow doesn't reach the inlet cell, and the mouth is then
        // dark whatever live still holds.
        float mouth = fl.Dist[inlet] < 0 ? 0 : live[inlet];
        // The battery's wires are never red and its lead is lit in full even on an open circuit;
        // only the pulses wait for a good load.
        parts.Add(new(Part.Battery, 0, port, 1, mouth, false, GoodLoads > 0, (terminal, outside), (inside, Tip(port)), s0, t0));

        for (int load = 0; load < B.Loads.Length; load++)
        {
            port = PortGeoOf(B.Loads[load]);
            // The side decides the kind: E is a lamp and any other a motor.
            int kind = B.Loads[load].Side == 'E' ? Part.Lamp : Part.Motor;
            terminal = kind == Part.Lamp ? new(LAMP_X - 9, port.y) : new(port.x, port.y + 17);
            (outside, inside) = (port.Along(-PORT_OUT), port.Along(-3));
            // With Dist 4 this is 5 * CellPx - GAPM: the cells crossed, the load's own included,
            // less the margin beyond its face.
            t0 = CellPx * (fl.Dist[LoadCell(load)] + 1) - GAPM;
            // Current leaves the tray here, so the tongue comes before the lead, the reverse of
            // the battery, and the same gap of 3 is added instead of taken off.
            s0 = t0 + LenOf(Tip(port), inside) + 3;
            // A powered load is either red or flowing, and an unpowered one is neither.
            bool red = Powered(load) && shortLoads[load], flowing = Powered(load) && !red;
            parts.Add(new(kind, load, port, glow[load], glow[load], red, flowing, (outside, terminal), (Tip(port), inside), s0, t0));
        }

        static Pt Tip(PortGeo geo) => new(geo.tipX + 0.8f * geo.ux, geo.tipY + 0.8f * geo.uy);
    }

    void DrawWire(Part part, (Pt From, Pt To) wire, float tw, float phase, Colour? mid = null)
    {
        // Pulses run from the first point to the last, so From must be the end that the current
        // enters.
        ReadOnlySpan<Pt> pts = [wire.From, wire.To];
        Copper(pts, tw, mid);
        // A wire is lit along its whole length, and its brightness alone does the fading. On a red
        // part that brightness flickers too.
        Current(pts, tw, 1, part.Red ? SHORT : LIVE, part.Red ? Flicker * part.Lit : part.Lit);
        if (part.Flowing)
            Pulses(pts, tw, phase, PulseSpeed);
    }

    void Silk(string text, float x, float y, TextAlign align = TextAlign.Center) => Write(text, x, y, 800, 10, SILK, align);

    void DrawParts()
    {
        foreach (var part in parts)
        {
            float y = part.P.y;
            // The board goes under the lead that is soldered to it, whereas the bodies drawn in
            // the switch go over their leads.
            if (part.Kind == Part.Lamp)
                LampBoard(LAMP_X, y);
            DrawWire(part, part.Lead, 0.143f * CellPx, part.S0);
            switch (part.Kind)
            {
                case Part.Battery:
                    DrawBattery(BAT_X, y);
                    // The battery feeds its lead, so its solder sits at From; a load's sits at To.
                    Solder(part.Lead.From, 2.7f);
                    Silk(L.Tr("PIN", "BAT"), BAT_X, y + 43);
                    break;
                case Part.Lamp:
                    Solder(part.Lead.To, 2.9f);
                    LampBulb(LAMP_X, y, part.Lit, part.Red);
                    Silk(L.Tr("ĐÈN", "LAMP"), LAMP_X + 1, y + 27);
                    break;
                default:
                    DrawMotor(part.Lead.To.x, part.Lead.To.y, part.Red);
                    break;
            }
        }
    }

    void DrawPortMouths()
    {
        float tw = 0.11f * CellPx;
        foreach (var part in parts)
        {
            float bright = part.Red ? Flicker * part.Mouth : part.Mouth;
            var socket = BoxAlong(part.P, -PORT_OUT, PORT_IN, 1.3f * tw + 2.5f);
            CastShadowRR(socket, 2.5f, Shade(0.6f), 4, 1.5f, 2.5f);
            if (bright > 0)
            {
                var pal = part.Red ? SHORT : LIVE;
                ctx.Save();
                ctx.GlobalAlpha = bright;
                Shadow(pal.Glow, 16);
                // This slab is there for its glow: the brass one drawn later covers its face but
                // not the light around it.
                Slab(ctx, socket, 2.5f, pal.Line);
                ctx.Restore();
            }
            // Dark copies stepped right and down, the furthest first, give the socket its
            // thickness.
            for (int depth = 3; depth >= 1; depth--)
                Slab(ctx, socket.x + 0.5f * depth, socket.y + 0.85f * depth, socket.w, socket.h, 2.5f, Css.C("#5a3b0e"));
            Slab(ctx, socket, 2.5f, Over(socket).Stop(0, "#ffe6a2").Stop(0.5f, "#d6a04a").Stop(1, "#97661f"));
            Edge("#4a2f08", 0.9f);
            RR(socket.Grown(-0.9f), 1.8f);
            Edge("rgba(255,250,225,0.55)", 0.8f);
            Slab(ctx, BoxAlong(part.P, 0.5f, 5.6f, 0.95f * tw), 1.5f, Css.C("#140d04"));
            // This tints the slot that the Slab just above left as the current path, so nothing
            // may be drawn between the two.
            if (bright > 0)
                ctx.FillPath(part.Red ? Css.Rgba(255, 90, 60, 0.6f * bright) : Css.Rgba(255, 206, 90, 0.6f * bright));
            DrawWire(part, part.Tongue, tw, part.T0, COP_BRASS);
            // The turn comes from the port's x, so screws differ from port to port yet keep still
            // from frame to frame.
            ScrewHead(part.P.Along(-2.8f), 2.5f, 0.07f * part.P.x + 0.4f);
        }
    }

    void LampBoard(float x, float y)
    {
        var board = new Box(x - 13.5f, y - 12.5f, 28, 25);
        CastShadowRR(board, 3.5f, Shade(0.5f), 5, 2, 3);
        Slab(ctx, board.x + 1.6f, board.y + 2.6f, board.w, board.h, 3.5f, Css.C("#082519"));
        Slab(ctx, board, 3.5f, Over(board).Stop(0, "#2a8862").Stop(1, "#195f44"));
        Edge("#03130c", 0.9f);
        RR(board.Grown(-1.6f), 2.2f);
        Edge("rgba(226,184,98,0.5)", 0.8f);
        Via(board.Corner(3, 4.5f), 1.2f);
    }

    void DrawBattery(float x, float y)
    {
        var holder = new Box(x - 10, y - 27, 20, 54);
        float top = holder.y;
        CastShadowRR(holder, 4, Shade(0.55f), 6, 2.5f, 4);
        // The tab spans x + 8 to x + 14.5, and PartList ends the lead on it at BAT_X + 12.5, so
        // the two must move together.
        Slab(ctx, x + 8, y - 3.4f, 6.5f, 6.8f, 1.4f, Lin(y - 3.4f, y + 3.4f).Stop(0, "#ffe6a2").Stop(1, "#a2721f"));
        Edge("#573a0b", 0.7f);
        for (int depth = 4; depth >= 1; depth--)
            Slab(ctx, holder.x + 0.6f * depth, top + depth, holder.w, holder.h, 4, Css.C("#0b0d10"));
        Slab(ctx, holder, 4, Over(holder).Stop(0, "#3c434c").Stop(1, "#22272d"));
        Edge("#07080a", 0.9f);
        RR(holder.Grown(-0.8f), 3.4f);
        StrokeIn(ctx, Light(0.2f), 0.8f);
        Slab(ctx, holder.Grown(-2.5f), 3, Css.C("#0c0e11"));
        Bar(x - 6, top + 2.6f, 12, 1.9f, LinX(x - 6, x + 6).Stop(0, "#f2f5f7").Stop(1, "#7d8690"));
        ctx.BeginPath();
        // Seven points from x - 5 to x + 5 zigzag into a spring, each odd one 2.6 higher. 10f
        // matters, as whole numbers would round the steps down.
        for (int i = 0; i <= 6; i++)
            ctx.LineTo(x - 5 + i * 10f / 6, top + 51 - i % 2 * 2.6f);
        Edge("#c9d0d6", 1);

        var cell = new Box(x - 6.5f, top + 5.5f, 13, 42);
        ctx.Save();
        Shadow(Shade(0.6f), 3, 1.5f);
        Slab(ctx, cell, 3.2f, Rounded(x, 6.5f, "#121417", "#59626d", "#2a3038", "#0d0f12"));
        // Without this the bands below would cast the cell's shadow as well.
        NoShadow();
        // Clips to the cell that Slab left as the path, so the bands take on its rounded corners
        // until Restore.
        ctx.Clip();
        Bar(cell.x, cell.y, cell.w, 15, Rounded(x, 6.5f, "#9c4318", "#ffb47a", "#f07e35", "#843615"));
        Bar(cell.x, cell.y + 15, cell.w, 1, Shade(0.35f));
        Bar(x - 3.5f, cell.y, 1.6f, cell.h, Light(0.28f));
        ctx.Restore();
        Bar(x - 2.6f, top + 3.3f, 5.2f, 2.6f, LinX(x - 2.6f, x + 2.6f).Stop(0, "#f4f6f8").Stop(1, "#7d8690"));
        // The two bars make a plus, both centred on (x, top + 14).
        Bar(x - 3.5f, top + 13.1f, 7, 1.8f, Colour.White);
        Bar(x - 0.9f, top + 10.5f, 1.8f, 7, Colour.White);
    }

    /// <summary>The shading across an upright cylinder that is lit from the left.</summary>
    Gradient Rounded(float cx, float r, string left, string shine, string body, string right, float shineAt = 0.3f, float bodyAt = 0.62f) =>
        LinX(cx - r, cx + r).Stop(0, left).Stop(shineAt, shine).Stop(bodyAt, body).Stop(1, right);

    void LampBulb(float x, float y, float on, bool red)
    {
        float lit = red ? on * Flicker : on;
        ctx.Save();
        // From here on the units are the bulb's own, as GlobeY and GlobeR are.
        ctx.Translate(x + 4.2f, y);
        ctx.Scale(LS, LS);
        DrawLampFoot();
        Glass();
        ctx.FillPath(Rad(new(-3, -24.8f), 0.5f, 12.075f).Stop(0, "#fbfcf8").Stop(0.55f, "#dde3dc").Stop(1, "#a9b3ad"));
        if (lit > 0.01f)
        {
            ctx.Save();
            ctx.GlobalAlpha = lit;
            Shadow(Css.C(red ? "rgba(255,70,40,1)" : "rgba(255,214,90,1)"), 18);
            ctx.HintShadowCircle(0, GlobeY, GlobeR);
            var light = Rad(new(0, GlobeY + 1), 0.5f, 11.55f);
            // Fills the glass a second time: Save and Restore leave the current path alone, so the
            // one from the first Glass call still stands.
            ctx.FillPath(red
                ? light.Stop(0, "#fff0ea").Stop(0.5f, "#ff9a80").Stop(1, "#e2462c")
                : light.Stop(0, "#ffffff").Stop(0.35f, "#fff4bd").Stop(0.75f, "#ffd56c").Stop(1, "#f3a63c"));
            ctx.Restore();
        }
        DrawFilament(lit, red);
        // The filament has replaced the path, so the glass is laid again for its outline.
        Glass();
        Edge(lit > 0.3f ? "rgba(220,150,50,0.85)" : "rgba(96,108,102,0.85)", 0.9f);
        ctx.LineCap = LineCap.Round;
        Bow(ctx, new(0, GlobeY), 7.56f, 1.08f, 1.42f, Light(0.85f), 1.7f);
        Disc(ctx, new(4.6f, -25), 1.1f, Light(0.7f));
        ctx.Restore();

        void Glass()
        {
            ctx.BeginPath();
            ctx.MoveTo(-5.1f, -11.4f);
            // The arc goes over the top from about (-6.8, -12.8) to (6.8, -12.8); straight lines
            // then narrow the glass to the neck, 5.1 to either side.
            ctx.Arc(0, GlobeY, GlobeR, MathF.PI - 0.86634f, MathF.Tau + 0.86634f);
            ctx.LineTo(5.1f, -11.4f);
            ctx.ClosePath();
        }
    }

    void DrawLampFoot()
    {
        Oval(ctx, new(1.6f, 5.8f), 8.7f, 4.2f, Shade(0.25f));
        Oval(ctx, new(0.8f, 4.9f), 7.8f, 3.5f, Shade(0.35f));
        Cylinder(0, -4.5f, 4, 7.5f, 3.2f, Rounded(0, 7.5f, "#0d0f12", "#4c545e", "#262a30", "#0b0c0e", bodyAt: 0.6f));
        Oval(ctx, new(0, -4.5f), 7.5f, 3.2f, Css.C("#3a4149"));
        Edge("#121417", 0.7f);
        Cylinder(0, -12, -4.5f, 5.4f, 2.3f, Rounded(0, 5.4f, "#6e4a12", "#ffe39c", "#c08a36", "#5e3e0e", bodyAt: 0.65f));
        foreach (float thread in (ReadOnlySpan<float>)[-7, -9.5f])
        {
            ctx.BeginPath();
            // Only the front of the thread is drawn, stopping 0.15 radians short of each side.
            ctx.Ellipse(0, thread, 5.4f, 2.3f, 0, 0.15f, MathF.PI - 0.15f);
            Edge("rgba(80,52,10,0.8)", 0.8f);
        }
    }

    void DrawFilament(float lit, bool red)
    {
        ctx.BeginPath();
        // The last two numbers are an offset, not an end point: the supports finish at (-3.4,
        // -20.3) and (3.4, -20.3), close to the ends of the zigzag below.
        AddLine(ctx, -2, -12, -1.4f, -8.3f);
        AddLine(ctx, 2, -12, 1.4f, -8.3f);
        Edge(lit > 0.5f ? "rgba(255,240,200,0.9)" : "#8d8678", 0.8f);
        ctx.LineJoin = LineJoin.Round;
        ctx.BeginPath();
        for (int i = 0; i <= 8; i++)
            ctx.LineTo(-3.4f + 0.85f * i, i % 2 == 0 ? -19.7f : -21.6f);
        if (lit > 0.05f)
            GlowStroke(Css.C(red ? "rgba(255,80,50,1)" : "rgba(255,220,120,1)"), 1.3f, 6);
        Edge(lit > 0.05f ? "#fffdf0" : "#5e574a", lit > 0.05f ? 1.3f : 1);
    }

    void DrawGlow()
    {
        foreach (var part in parts)
        {
            if (part is { Kind: Part.Lamp, Lit: > 0 })
                LampLight(LampGlass(LAMP_X, part.P.y), part.Lit, part.Red);
        }
    }

    void LampLight(Pt at, float on, bool red)
    {
        float reach = 58 + 4 * MathF.Sin(3 * time);
        ctx.Save();
        (ctx.Lighter, ctx.GlobalAlpha) = (true, red ? on * Flicker : on);
        var halo = Rad(at, 1, reach);
        Disc(ctx, at, reach, red
            ? halo.Stop(0, "rgba(255,90,60,0.6)").Stop(1, "rgba(255,60,40,0)")
            : halo.Stop(0, "rgba(255,232,140,0.85)").Stop(0.3f, "rgba(255,205,90,0.3)").Stop(1, "rgba(255,190,60,0)"));
        ctx.Restore();
        // A red lamp gets the halo but no rays, and so does one that is barely lit.
        if (red || on < 0.05f)
            return;

        ctx.Save();
        ctx.LineCap = LineCap.Round;
        ctx.BeginPath();
        for (int ray = 0; ray < 12; ray++)
        {
            // None points down at the socket, and none leaves the plate.
            if (ray is >= 2 and <= 4)
                continue;
            (float sin, float cos) = MathF.SinCos(ray * MathF.PI / 6);
            // Even rays are 3 longer than odd ones, and each wavers by up to 1.6 in a phase of its
            // own.
            float end = (ray % 2 == 0 ? 24.6f : 21.6f) + 1.6f * MathF.Sin(1.7f * ray + 5 * time);
            // Only rays that lean right can reach the plate's edge. Room of 20 at cos 0.866 allows
            // a length of 23.1. The floor of 18.6 keeps a ray 2 longer than its start at 16.6, and
            // the test avoids dividing by almost 0.
            if (cos > 0.01f)
                end = MathF.Max(MathF.Min(end, (PLATE.Right - 3 - at.x) / cos), 18.6f);
            ctx.MoveTo(at.x + 16.6f * cos, at.y + 16.6f * sin);
            ctx.LineTo(at.x + end * cos, at.y + end * sin);
        }
        GlowStroke(Css.Rgba(255, 200, 80, 0.765f * on), 2, 6);
        StrokeIn(ctx, Css.Rgba(255, 238, 170, 0.85f * on), 2);
        ctx.Restore();
    }

    /// <summary>It hangs from the end of its lead, with the fan below.</summary>
    void DrawMotor(float x, float y, bool red)
    {
        // The heights are chained downwards from the lead's end: for y = 0 they are bell 8.5, can
        // 14, bottom 36 and hub 41.5. As cx is x + 6, the left tab is centred under the solder.
        float cx = x + 6, bell = y + 8.5f, can = bell + 5.5f, bottom = can + 22, hub = bottom + 5.5f;
        CastShadowRR(new(cx - 12, bell - 6.5f, 24, 40.5f), 8, Shade(0.55f), 6, 3, 4);
        CastShadowOval(new(cx, hub + 3), 16, 9, Shade(0.3f), 7, 3, 6);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            float tab = cx + 6 * side, foot = cx + 14.5f * side - 4;
            Slab(ctx, tab - 1.9f, y - 2.5f, 3.8f, 9, 1, LinX(tab - 1.9f, tab + 1.9f).Stop(0, "#ffeaa8").Stop(1, "#a5741d"));
            Edge("#573a0b", 0.7f);
            Slab(ctx, foot + 0.8f, can + 8.4f, 8, 9, 1.8f, Shade(0.35f));
            Slab(ctx, foot, can + 7, 8, 9, 1.8f, Lin(can + 7, can + 16).Stop(0, "#eef2f5").Stop(1, "#7e8892"));
            Edge("#353d45", 0.7f);
            ScrewHead(new(cx + 15.3f * side, can + 11.5f), 2, side < 0 ? 0.3f : 1.2f);
        }
        Solder(new(x, y), 2.6f);

        // The bell reaches 2 below the top of the can, which is drawn over it and hides the join.
        Body(bell, can + 2, 11.2f, Rounded(cx, 12, "#121417", "#59616b", "#282c32", "#0d0f11"));
        Edge("#050607", 0.8f);
        Body(can, bottom, 12, Rounded(cx, 12, "#4e5760", "#f2f5f7", "#b3bcc5", "#454d56", 0.28f, 0.55f));
        Edge("#262c32", 0.9f);
        Oval(ctx, new(cx, bottom), 12, 6.5f, Lin(bottom - 6.5f, bottom + 6.5f).Stop(0, "#d3d9de").Stop(1, "#6b747d"));
        Edge("#262c32", 0.9f);
        Oval(ctx, new(cx, bottom + 0.3f), 3.6f, 2, Lin(bottom - 2, bottom + 2).Stop(0, "#ffe39c").Stop(1, "#9a6a24"));
        Bar(cx - 1, bottom, 2, hub - bottom, LinX(cx - 1, cx + 1).Stop(0, "#f4f6f8").Stop(1, "#7d8690"));
        // The spin is full from motorV 12 upwards; 6 gives 0.5.
        DrawFan(cx, hub, 17, MathF.Min(motorV / 12, 1), red);
        Silk(L.Tr("MÔ-TƠ", "MOTOR"), cx + 22, can + 3, TextAlign.Left);

        void Body(float from, float to, float r, Gradient fill)
        {
            ctx.BeginPath();
            ctx.MoveTo(cx - r, to);
            ctx.Ellipse(cx, from, r, 6.5f, 0, MathF.PI, MathF.Tau);
            ctx.LineTo(cx + r, to);
            ctx.ClosePath();
            ctx.FillPath(fill);
        }
    }

    void DrawFan(float x, float y, float r, float spin, bool red)
    {
        ctx.Save();
        ctx.Translate(x, y);
        // The flattening is set before each blade's Rotate, so the blades turn in a circle that is
        // seen at a slant.
        ctx.Scale(1, 0.7f);
        if (spin > 0.2f)
            Disc(ctx, default, r, red ? Css.Rgba(255, 110, 80, 0.22f * spin) : Css.Rgba(250, 150, 90, 0.22f * spin));
        for (int blade = 0; blade < 3; blade++)
        {
            ctx.Save();
            // At full spin a blade fades to 0.6, while the disc behind and the streaks around it
            // grow stronger.
            ctx.GlobalAlpha = 1 - 0.4f * spin;
            ctx.Rotate(motorA + blade * MathF.Tau / 3);
            ctx.BeginPath();
            ctx.MoveTo(2, -2.6f);
            ctx.QuadraticCurveTo(0.55f * r, -0.6f * r, r, -2.5f);
            ctx.QuadraticCurveTo(1.04f * r, 2.5f, 0.82f * r, 4.6f);
            ctx.QuadraticCurveTo(0.4f * r, 5.2f, 2, 2.6f);
            ctx.ClosePath();
            ctx.FillPath(LinXY(0, -0.5f * r, r, 5).Stop(0, "#ffb07a").Stop(0.6f, "#ef7d4a").Stop(1, "#b8502a"));
            Edge("#7a3418", 0.8f);
            ctx.Restore();
        }
        Disc(ctx, default, 3.8f, Rad(new(-1, -1.2f), 0.3f, 4.5f).Stop(0, "#ffffff").Stop(1, "#c9c2b2"));
        Edge("#6e6656", 0.8f);
        ctx.LineCap = LineCap.Round;
        var blur = red ? Css.Rgba(255, 110, 80, 0.75f * spin) : Css.Rgba(255, 236, 170, 0.8f * spin);
        for (int arc = 0; arc < 2 && spin > 0.05f; arc++)
        {
            // Bow takes its ends in multiples of pi, hence the division. Adding arc, 0 or 1, puts
            // the second streak opposite the first.
            float from = 0.6f * motorA / MathF.PI + arc;
            Bow(ctx, default, r + 4, from, from + 0.9f / MathF.PI, blur, 2);
        }
        ctx.Restore();
    }
}
