/*
 * Paints batteries from their codes: the type picks colours and symbol from TYPE, and the lowest
 * bit tells which end points right. DrawBatteries works out how far each one is in its flight or
 * turn and hands that to DrawBattery; DrawMini paints a small one whose plus is at the right. Both
 * leave the symbol to DrawSym, which fills and strokes the path that SymPath has laid. The
 * canvas's current path thus passes between calls, so nothing that starts a new one may come
 * between.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Battery;

// The batteries and their symbols.
public sealed partial class BatteryGame
{
    /// <param name="ink">The plus on its body.</param>
    /// <param name="fill">Its symbol's, and the symbol's outline.</param>
    sealed record Look(string sym, string hi, string mid, string lo, string ink, string fill, string line, string? inner = null)
    {
        public readonly Gradient Body = new Gradient().Stop(0, hi).Stop(0.35f, mid).Stop(1, lo);
        public readonly Gradient Mini = new Gradient().Stop(0, hi).Stop(0.4f, mid).Stop(1, lo);
    }

    /// <summary>
    /// Indexed by TypeOf(code), so the order decides which look the batteries of a stored board
    /// get.
    /// </summary>
    static readonly Look[] TYPE =
    [
        new("flame", "#ffeab0", "#f4b52e", "#9a600c", "#3a2404", "#d9481c", "#5a1d05", "#ffe27a"),
        new("bolt", "#c8f2d4", "#3fae62", "#155c2c", "#062a14", "#fff4b8", "#0b3d1e"),
        new("star", "#cfe4ff", "#3d84d6", "#1a4580", "#ffffff", "#ffffff", "#0f2f5c"),
        new("heart", "#ffcac4", "#d9433c", "#741813", "#ffffff", "#ffffff", "#5c120e"),
        new("moon", "#e6d6ff", "#8f5fd8", "#43217f", "#ffffff", "#fff3c4", "#2c1460"),
    ];

    static readonly Gradient Steel = new Gradient().Stop(0, "#f2f4f7").Stop(0.5f, "#a8b0ba").Stop(1, "#5d656f");

    // Outlines from -1 to 1: a first point, then two controls and an end for each curve.
    static readonly float[] Heart =
    [
        0, 0.95f, -0.2f, 0.72f, -1, 0.3f, -1, -0.28f, -1, -0.72f, -0.68f, -0.95f, -0.46f, -0.95f, -0.22f, -0.95f, -0.05f, -0.78f, 0, -0.55f,
        0.05f, -0.78f, 0.22f, -0.95f, 0.46f, -0.95f, 0.68f, -0.95f, 1, -0.72f, 1, -0.28f, 1, 0.3f, 0.2f, 0.72f, 0, 0.95f,
    ];

    static readonly float[] Flame =
    [
        0.08f, -1.02f, 0.38f, -0.55f, 0.86f, -0.25f, 0.82f, 0.3f, 0.78f, 0.78f, 0.42f, 1, 0, 1, -0.45f, 1, -0.82f, 0.72f, -0.82f, 0.3f,
        -0.82f, -0.05f, -0.62f, -0.32f, -0.46f, -0.52f, -0.42f, -0.26f, -0.3f, -0.12f, -0.16f, -0.06f,
        -0.2f, -0.5f, -0.1f, -0.8f, 0.08f, -1.02f,
    ];

    static readonly float[] InnerFlame =
    [
        0.02f, -0.12f, 0.18f, 0.12f, 0.44f, 0.34f, 0.42f, 0.6f, 0.4f, 0.84f, 0.22f, 0.93f, 0.02f, 0.93f,
        -0.2f, 0.93f, -0.4f, 0.82f, -0.4f, 0.6f, -0.4f, 0.34f, -0.14f, 0.14f, 0.02f, -0.12f,
    ];

    void DrawBatteries(VCanvas ctx)
    {
        foreach (var slot in slots)
        {
            if (!cont.TryGetValue(slot, out var battery) || IsDragged(slot))
                continue;
            float flown = battery.FlyT;
            var hop = Vector2.UnitY * 18 * MathF.Sin(MathF.PI * flown);
            // Eases out: halfway through the flight only 0.125 of the way is left. The hop is 18
            // at that moment and 0 at both ends.
            Pt at = Vector2.Lerp(SeatPos(slot, battery), battery.From, MathF.Pow(1 - flown, 3)) - hop;
            bool mark = flown >= 1 && WrongAt(slot, battery) && Batt.FullOfOneType(deck, state, slot.c);
            // Until the turn is half done the old side shows; the width, a cosine, passes through
            // 0 at the swap, which hides it.
            DrawBattery(ctx, at, battery.Code ^ (battery.TurnT < 0.5f ? 1 : 0), 1, MathF.Abs(MathF.Cos(MathF.PI * battery.TurnT)), mark);
        }
    }

    /// <param name="sx">How much of its length shows, as it turns.</param>
    /// <param name="mark">It is the one that lies backwards.</param>
    void DrawBattery(VCanvas ctx, Pt at, int code, float alpha, float sx = 1, bool mark = false)
    {
        int type = Batt.TypeOf(code), way = Batt.SideOf(code) == 1 ? 1 : -1;
        // The 8 taken off the body are room for the plus contact: its nub ends at end + body + 8,
        // which is length / 2.
        float length = SZ_L[deck.types[type].size], d = SZ_D[deck.types[type].size], end = -length / 2, top = -d / 2, body = length - 8;
        ctx.Save();
        ctx.GlobalAlpha = alpha;
        ctx.Translate(at.x, at.y);
        // Drawn with the plus at the right and mirrored for side 0. The 0.04 keeps the width from
        // reaching 0 in mid turn.
        ctx.Scale(way * MathF.Max(sx, 0.04f), 1);
        Slab(ctx, end + 2, top + 3, length, d, 0.22f * d, Shade(0.3f));
        Slab(ctx, end, top, body, d, 0.2f * d, TYPE[type].Body.Along(0, top, 0, -top));
        StrokeIn(ctx, Shade(0.55f), 1.2f);
        ctx.Save();
        // Clips to the body's outline, still the current path, so the square-cornered minus band
        // stays inside the rounded end. The clip is lifted before the contacts, which lie beyond
        // the body.
        ctx.Clip();
        Slab(ctx, end, top, 0.2f * body, d, 0, Css.C("rgba(20,16,12,0.55)"));
        Slab(ctx, end, top, 3, d, 0, Steel.Along(0, top, 0, -top));
        ctx.Restore();
        Slab(ctx, end + body - 1, -0.4f * d, 4, 0.8f * d, 1.5f, Steel);
        Slab(ctx, end + body + 2.5f, -0.2f * d, 5.5f, 0.4f * d, 1.5f, Steel);
        StrokeIn(ctx, Shade(0.5f), 0.8f);
        if (mark)
        {
            ctx.RoundRect(end - 3, top - 3, length + 6, d + 6, 0.3f * d);
            StrokeIn(ctx, Css.C(MathF.Sin(8 * time) > 0 ? "#ff5a50" : "rgba(255,90,80,0.35)"), 2.5f);
        }

        // The print reads the same whichever way the battery lies.
        ctx.Scale(way, 1);
        // The second scale undoes the mirror but not the squeeze, so each x is multiplied by way
        // to land on its own end.
        Txt(ctx, "−", way * (end + 0.1f * body + 1), 1, MathF.Round(0.62f * d), 800, Css.C("#f2f4f7"));
        Txt(ctx, "+", way * (end + body - 9), 1, MathF.Round(0.62f * d), 800, Css.C(TYPE[type].ink));
        DrawSym(ctx, type, new(way * (end + 0.55f * body), 0), 0.72f * d);
        ctx.Restore();
    }

    static void DrawMini(VCanvas ctx, int t, Pt at, float w, float h)
    {
        Slab(ctx, at.x - w / 2, at.y - h / 2, w - 3, h, 0.28f * h, TYPE[t].Mini.Along(0, at.y - h / 2, 0, at.y + h / 2));
        StrokeIn(ctx, Shade(0.6f), 1);
        Slab(ctx, at.x + w / 2 - 3.5f, at.y - 0.2f * h, 3.5f, 0.4f * h, 1, Css.C("#c3c9d1"));
        DrawSym(ctx, t, at.Moved(-1.5f, 0), 0.8f * h);
    }

    static void DrawSym(VCanvas ctx, int t, Pt at, float s)
    {
        var look = TYPE[t];
        ctx.Save();
        ctx.Translate(at.x, at.y);
        ctx.Scale(s / 2, s / 2);
        ctx.LineJoin = LineJoin.Round;
        SymPath(ctx, look.sym);
        ctx.ClosePath();
        ctx.FillPath(Css.C(look.fill));
        // The scale multiplies widths by s / 2, so this divides first: at s = 40 it passes 0.14
        // and 2.8 is drawn. Small symbols get a line of 1.
        StrokeIn(ctx, Css.C(look.line), MathF.Max(1, 0.07f * s) / (s / 2));
        if (look.inner != null)
        {
            Curves(ctx, InnerFlame);
            ctx.FillPath(Css.C(look.inner));
        }
        ctx.Restore();
    }

    static void SymPath(VCanvas ctx, string sym)
    {
        ctx.BeginPath();
        switch (sym)
        {
            case "bolt":
                Polyline(
                    ctx, new(0.28f, -1), new(-0.62f, 0.14f), new(-0.06f, 0.14f), new(-0.28f, 1), new(0.62f, -0.18f), new(0.06f, -0.18f));
                break;
            case "star":
                // Ten corners 36 degrees apart, far and near in turn, from the top. The 0.06 moves
                // the star down, as its lower points reach less far below the centre.
                for (int point = 0; point < 10; point++)
                {
                    (float sin, float cos) = MathF.SinCos(point * MathF.PI / 5);
                    float r = point % 2 == 0 ? 1.02f : 0.45f;
                    ctx.LineTo(r * sin, 0.06f - r * cos);
                }
                break;
            case "moon":
                // Between the places where the two circles cross.
                ctx.Arc(0, 0, 0.95f, 0.34868637f, -1.5701382f);
                // Runs back counterclockwise from (0, -0.95) to (0.89, 0.32), where the first arc
                // began, so the two enclose a crescent.
                ctx.Arc(0.4f, -0.28f, 0.78f, -2.10833f, 0.88687813f, ccw: true);
                break;
            default:
                Curves(ctx, sym == "heart" ? Heart : Flame);
                break;
        }
    }

    /// <summary>
    /// Needs 2 + 6n numbers. It starts a new path, so the inner flame is filled alone and not with
    /// the outline before it.
    /// </summary>
    static void Curves(VCanvas ctx, float[] xy)
    {
        ctx.BeginPath();
        ctx.MoveTo(xy[0], xy[1]);
        for (int i = 2; i < xy.Length; i += 6)
            ctx.BezierCurveTo(xy[i], xy[i + 1], xy[i + 2], xy[i + 3], xy[i + 4], xy[i + 5]);
    }
}
