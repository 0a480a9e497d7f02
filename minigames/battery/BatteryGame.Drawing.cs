/*
 * Paints one frame of the board from back to front, so that batteries cover the holders and tray
 * they lie in. Draw sets the offset and line style that the rest works in, and restores the canvas
 * at the end. DrawHolder reads the deck, litSet and the seated batteries to decide how wires, lamp
 * and springs look, and hands the shapes to small static helpers. Many strokes use the path that
 * the call before them laid, some of them twice, so the order of those calls matters.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Battery;

// The plate, the holders with their springs, wires and lamps, and the tray.
public sealed partial class BatteryGame
{
    static readonly Gradient PlateGreen = new Gradient().Stop(0, "#2c5e3c").Stop(0.6f, "#214a30").Stop(1, "#163322");
    static readonly Gradient TrayBlue = new Gradient().Stop(0, "#2b3a4f").Stop(1, "#1b2635");
    static readonly Gradient HolderBody = new Gradient().Stop(0, "#3a4048").Stop(1, "#1d2126");
    static readonly Gradient Strap = new Gradient().Stop(0, "#f1f4f7").Stop(0.5f, "#a9b2bc").Stop(1, "#5c646e");
    static readonly Gradient Contact = new Gradient().Stop(0, "#fff4c4").Stop(0.45f, "#e9bd4e").Stop(1, "#94661a");
    static readonly Gradient LampGlow = new Gradient().Stop(0, "rgba(255,236,140,0.75)").Stop(1, "rgba(255,220,90,0)");
    static readonly Gradient LampOn = new Gradient().Stop(0, "#fffdf0").Stop(0.6f, "#ffe680").Stop(1, "#f0b830");
    static readonly Gradient LampBlink = new Gradient().Stop(0, Light(0.55f)).Stop(1, "rgba(255,120,110,0.35)");
    static readonly Gradient LampOff = new Gradient().Stop(0, Light(0.55f)).Stop(1, "rgba(150,165,180,0.3)");
    static readonly float[] SpotDashes = [5, 4];

    readonly KeptText<int> trayCaption = new(room => room == 1
        ? L.Tr("Khay tạm · {[p0]} chỗ · chạm pin để quay đầu", "Spare tray · {[p0]} spot · tap a battery to turn it", room)
        : L.Tr("Khay tạm · {[p0]} chỗ · chạm pin để quay đầu", "Spare tray · {[p0]} spots · tap a battery to turn it", room));

    public override void Draw(VCanvas ctx, float t)
    {
        ctx.Save();
        ctx.Translate(0, DY);
        DrawPlate(ctx);
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        for (int holder = 0; holder < HN; holder++)
            DrawHolder(ctx, holder);
        DrawTray(ctx);
        DrawBatteries(ctx);
        DrawJams(ctx);
        DrawSparks(ctx);
        DrawDrag(ctx);
        DrawDemoHand(ctx);
        DrawTutorial(ctx);
        note.Draw(ctx);
        DrawUndo(ctx);
        ctx.Restore();
    }

    static void DrawPlate(VCanvas ctx)
    {
        Board.DrawCase(ctx, FRAME, PLATE, PlateGreen);
        (float x, float y, float w, float h) = PLATE;
        ctx.Save();
        // Takes the plate's outline, left as the current path by DrawCase, so the traces end at
        // its edge.
        ctx.Clip();
        for (int trace = 0; trace < 9; trace++)
        {
            var start = new Pt(x, y + 30 + 42 * trace);
            Polyline(ctx, start, start.Moved(60 + trace % 3 * 40, 0), start.Moved(80 + trace % 3 * 40, 20), start.Moved(w, 20));
            StrokeIn(ctx, Css.C("rgba(190,230,160,0.07)"), 2);
        }
        ctx.Restore();
        // The traces replaced the path, so the outline is laid again for the rim.
        ctx.RoundRect(x, y, w, h, 14);
        StrokeIn(ctx, Css.C("#0c1a10"), 2.5f);
        for (int corner = 0; corner < 4; corner++)
        {
            var at = PLATE.Corner(corner, 15);
            Disc(ctx, at, 6, Css.C("#8b95a1"));
            Line(ctx, at.Moved(-4, 0), at.Moved(4, 0), Css.C("#2a323c"), 1.6f);
        }
    }

    void DrawHolder(VCanvas ctx, int i)
    {
        (var g, var lamp, int rows, bool on) = (hs[i], LampPos(i), deck.holders[i].cap, litSet[i]);
        float d = SZ_D[SizeOf(i)], left = g.x + WALL, right = g.Right - WALL, leadY = RowY(i, rows - 1) + 0.3f * d;
        // The plus wire leaves at the last row's contact.
        int side = Batt.SpringSide(rows - 1) == 1 ? -1 : 1;
        // With 2 rows the last has its spring at the right, so its contact and this wire are at
        // the left, side -1; with 3 they are at the right.
        float edge = lamp.x + side * g.w / 2;
        Polyline(
            ctx, new(edge - 2 * side, leadY), new(edge + 5 * side, leadY), new(edge + 5 * side, lamp.y + 13), lamp.Moved(7 * side, 13));
        DrawLead(ctx, on ? "#f0c64e" : "#c4382e");
        // The minus wire starts at the left, because row 0 has its spring there. Both wires are
        // drawn before the body, which covers their inner ends.
        Polyline(ctx, new(left - 2.5f, g.y + 4), new(left - 2.5f, g.y - 3), new(lamp.x, g.y - 3), lamp.Moved(0, 18));
        DrawLead(ctx, on ? "#f0c64e" : "#2b2e33");
        // Once all are lit, the lamp goes dark for about 30% of each cycle. blink is false then,
        // as the holder itself is still on, so the plain dark glass shows.
        DrawLamp(ctx, lamp, on && !(allLit && MathF.Sin(14 * time) <= -0.6f), blink: !on && Batt.FullOfOneType(deck, state, i));

        Slab(ctx, g.x + 2, g.y + 4, g.w, g.h, 10, Shade(0.4f));
        Slab(ctx, g, 10, HolderBody.Along(0, g.y, 0, g.Bottom));
        StrokeIn(ctx, Css.C(on ? "#7ee07a" : "#0d0f12"), 2);
        for (int k = 0; k < rows; k++)
            Slab(ctx, left - 1, RowY(i, k) - d / 2 - 2, right - left + 2, d + 4, 0.3f * d, Css.C("#121519"));
        // Springs alternate, so row k's spring is on the same side as row k - 1's button, and a
        // strap joins the two: the batteries are wired in series. With 3 rows there are 4 straps,
        // at left, right, left and right; the first goes up to the minus wire and the last down to
        // the plus lead.
        for (int k = 0; k <= rows; k++)
            DrawStrap(ctx, Batt.SpringSide(k) == 0 ? left - 2.5f : right + 2.5f,
                k == 0 ? g.y + 3 : RowY(i, k - 1), k == rows ? leadY : RowY(i, k), on);
        Slab(ctx, side < 0 ? g.x - 1 : right + 2.5f, leadY - 1.2f, 10.5f, 2.4f, 1, Css.C(on ? "#e8c860" : "#a9b2bc"));

        for (int k = 0; k < rows; k++)
        {
            var seated = Seated(new(i, k));
            bool jam = seated != null && WrongAt(new(i, k), seated), springLeft = Batt.SpringSide(k) == 0;
            float y = RowY(i, k);
            // The spring is 17 long when free, 12 under a battery and 8 under one that lies
            // backwards. Seated gives null during a flight, so it is pressed only on landing.
            DrawSpring(ctx, new(springLeft ? left : right, y), springLeft ? 1 : -1, seated == null ? 17 : jam ? 8 : 12, 0.34f * d, jam);
            DrawButton(ctx, new(springLeft ? right : left, y), springLeft ? -1 : 1, d);
            DrawMoldedPlus(ctx, new(springLeft ? g.Right - 4.5f : g.x + 4.5f, y));
        }
        Txt(ctx, SZ_NAME[SizeOf(i)], lamp.x, g.Bottom - 4, 9, 700, Css.C("rgba(220,228,238,0.5)"), face: FontFace.Mono);
    }

    /// <summary>The battery that really lies in a slot: not on its way there, and not in the hand.</summary>
    Bat? Seated(Slot slot) => cont.GetValueOrDefault(slot) is { FlyT: >= 1 } battery && !IsDragged(slot) ? battery : null;

    /// <summary>
    /// Strokes the current path twice, wide and dark, then narrow in colour, so the caller must
    /// have just laid the wire.
    /// </summary>
    static void DrawLead(VCanvas ctx, string colour)
    {
        StrokeIn(ctx, Shade(0.45f), 3.6f);
        StrokeIn(ctx, Css.C(colour), 2.2f);
    }

    static void DrawStrap(VCanvas ctx, float x, float top, float bottom, bool on)
    {
        // Reaches 1.6, half its width, past both ends, so the rounded ends centre on the discs.
        Slab(ctx, x - 1.6f, top - 1.6f, 3.2f, bottom - top + 3.2f, 1.6f, Strap.Along(x - 1.6f, 0, x + 1.6f, 0));
        StrokeIn(ctx, on ? Css.C("rgba(255,214,90,0.8)") : Shade(0.6f), 0.8f);
        Disc(ctx, new(x, top), 1.2f, Css.C("#59616b"));
        Disc(ctx, new(x, bottom), 1.2f, Css.C("#59616b"));
    }

    static void DrawSpring(VCanvas ctx, Pt at, int dir, float len, float r, bool jam)
    {
        float pitch = dir * len / 4;
        Slab(ctx, at.x - (dir > 0 ? 1 : 1.5f), at.y - r - 1.5f, 2.5f, 2 * r + 3, 1, Css.C("#7d8691"));
        ctx.BeginPath();
        // The far half of each turn goes first, for the near halves to cross over it. The wobble
        // changes sign from turn to turn, so taking it off twice ends a jammed coil where the next
        // begins: turn 0 goes from r - 1.3 to -r + 1.3, measured from at.y.
        for (int turn = 0; turn < 4; turn++)
            AddLine(ctx, at.x + (turn + 0.5f) * pitch, at.y + r + Wobble(turn), pitch / 2, -2 * r - 2 * Wobble(turn));
        StrokeIn(ctx, Css.C(jam ? "#7c4c46" : "#66707b"), 1.3f);
        ctx.BeginPath();
        for (int turn = 0; turn < 4; turn++)
            AddLine(ctx, at.x + turn * pitch, at.y - r + Wobble(turn), pitch / 2, 2 * r);
        StrokeIn(ctx, Shade(0.45f), 3);
        StrokeIn(ctx, Css.C(jam ? "#f0c2b6" : "#e4e9ef"), 1.7f);
        Slab(ctx, at.x + dir * len - (dir > 0 ? 2.2f : 0.3f), at.y - 0.85f * r, 2.5f, 1.7f * r, 1, Css.C(jam ? "#d6a094" : "#cfd6de"));

        float Wobble(int turn) => !jam ? 0 : turn % 2 == 0 ? -1.3f : 1.3f;
    }

    static void DrawButton(VCanvas ctx, Pt at, int dir, float d)
    {
        Slab(ctx, at.x - 1.5f, at.y - 0.36f * d, 3, 0.72f * d, 1.2f, Css.C("#86601a"));
        float x = at.x + 1.6f * dir;
        ctx.BeginPath();
        ctx.Ellipse(x, at.y, 2.6f, 0.24f * d, 0, 0, MathF.Tau);
        ctx.FillPath(Contact.Between(x - 0.6f * dir, at.y - 0.08f * d, 0.3f, x, at.y, 0.26f * d));
        StrokeIn(ctx, Css.C("rgba(50,32,0,0.75)"), 0.8f);
    }

    static void DrawMoldedPlus(VCanvas ctx, Pt at)
    {
        // A dark cross to the lower right, a light one to the upper left, then the face over both:
        // only their edges show, which makes it look raised.
        foreach ((var place, var colour) in (ReadOnlySpan<(Pt, Colour)>)
            [(at.Moved(0.6f, 0.7f), Shade(0.75f)), (at.Moved(-0.4f, -0.4f), Light(0.3f)), (at, Css.C("#78818c"))])
        {
            Cross(ctx, place, 2.6f);
            StrokeIn(ctx, colour, 1.6f);
        }
    }

    /// <param name="blink">It is dark only because a battery lies backwards.</param>
    void DrawLamp(VCanvas ctx, Pt at, bool on, bool blink)
    {
        (float x, float y) = at;
        // Swings between 32.2 and 46; adding x puts lamps at different places out of step.
        float glow = 46 * (0.85f + 0.15f * MathF.Sin(6 * time + x));
        if (on)
            Disc(ctx, at, glow, LampGlow.Between(x, y, 2, x, y, glow));
        Slab(ctx, x - 2.5f, y + 16, 5, 3, 1, Css.C("#5b636c"));
        Slab(ctx, x - 6, y + 8, 12, 9, 2, Css.C("#9aa3ad"));
        for (int thread = 0; thread <= 6; thread += 3)
            Line(ctx, at.Moved(-6, 11 + thread), at.Moved(6, 10 + thread), Shade(0.4f), 1);
        // blink only picks the reddish glass, which doesn't vary with time.
        Disc(ctx, at, 11, (on ? LampOn : blink ? LampBlink : LampOff).Between(x - 3, y - 4, 1, x, y, 11));
        StrokeIn(ctx, Css.C(on ? "#b88a14" : "rgba(220,230,240,0.55)"), 1.2f);
        Polyline(ctx, at.Moved(-4, 5), at.Moved(-3, -1), at.Moved(-1, 1), at.Moved(1, -1), at.Moved(3, 1), at.Moved(4, 5));
        StrokeIn(ctx, Css.C(on ? "#fff7cf" : "#56606b"), 1.2f);
    }

    void DrawTray(VCanvas ctx)
    {
        Slab(ctx, TRAY with { y = TRAY.y + 3 }, 18, Shade(0.35f));
        Slab(ctx, TRAY, 18, TrayBlue.Along(0, TRAY.y, 0, TRAY.Bottom));
        StrokeIn(ctx, Css.C("#0d141d"), 2);
        (ctx.Font, ctx.TextAlign, ctx.FillStyle) =
            (new FontSpec(FontFace.SysUI, 700, 12), TextAlign.Center, Css.C("rgba(244,236,220,0.7)"));
        ctx.FillText(trayCaption.For(deck.tray), TRAY.Centre.x, TRAY.y + 20);
        // Round caps would add 0.7 to each end of a dash and narrow the gaps from 4 to 2.6. Butt
        // stays set for the layers after the tray, until Draw restores the canvas.
        ctx.LineCap = LineCap.Butt;
        foreach (var spot in spots)
        {
            Slab(ctx, spot, 12, Shade(0.28f));
            StrokeIn(ctx, Light(0.2f), 1.4f, SpotDashes);
        }
    }
}
