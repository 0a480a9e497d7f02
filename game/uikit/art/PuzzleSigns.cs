/*
 * Paints one small sign for each puzzle that has its own; PuzzleLooks refers to these methods by
 * the puzzle's key. Each sign is drawn around the point (0, 0) with y down, so shapes reach into
 * negative coordinates. Later calls cover earlier ones, and many joints and line ends are hidden
 * that way, so the order within a method matters.
 */
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The repairs among the <see cref="Signs"/>: one for each puzzle.</summary>
static class PuzzleSigns
{
    const string White = "#FFFFFF";

    public static void Tape(Easel easel)
    {
        // The loose strip comes first so that the roll covers its left end. Its lower edge, at
        // 14.4, is level with the bottom of the roll, whose radius is 14.4.
        easel.Body("M-3 7 H17.5 L15.8 9 L17.5 10.8 L15.8 12.6 L17.5 14.4 H-3 Z", "#1E4F80", "#3E8FD0", "#2F74B0");
        easel.Body(Disc(-3, 0, 14.4f), "#1E4F80", "#62ABE6", "#2F74B0");
        // This ring and the discs below share the centre (-3, 0) and must go from large to small.
        easel.Strokes(Disc(-3, 0, 11), "#1E4F80", 0.25f, 0.7f);
        easel.Strokes("M-14.6 -4 A12.4 12.4 0 0 1 -6 -12", White, 0.5f, 1.4f);
        easel.Body(Disc(-3, 0, 7.6f), "#9A6F3F", "#E2BC86", "#C79A63");
        easel.Body(Disc(-3, 0, 5.2f), "#9A6F3F", "#E9DBBE", "#FBF3E1");
    }

    public static void Traces(Easel easel)
    {
        easel.Body(Box(-14.5f, -13.5f, 29, 27, 4), "#1F5C38", "#4DA871", "#2F7F4E");
        easel.Strokes("M-8.6 -7.4 H0 L8.6 1 V7.4 M-8.6 7.4 V3 L-5.6 0 H-2 L1 3 V7.4", "#F6CE62", 1, 2.2f);
        // The first four pads sit on the ends of the two traces and hide them; the fifth stands
        // alone.
        foreach (var (x, y) in new[] { (-8.6f, -7.4f), (8.6f, 7.4f), (-8.6f, 7.4f), (1, 7.4f), (8.6f, -7.4f) })
        {
            easel.Patch(Disc(x, y, 2.9f), "#FFE596");
            // The dark green of the board's first tone makes the dot look like a drilled hole.
            easel.Patch(Disc(x, y, 1.1f), "#1F5C38");
        }
    }

    public static void Rotate(Easel easel)
    {
        easel.Body(Box(-8.5f, -8.5f, 17, 17, 3.4f), "#1F5C38", "#4DA871", "#2F7F4E");
        easel.Strokes("M0 -7.2 V0 H7.2", "#F6CE62", 1, 3);
        easel.Patch(Disc(0, 0, 3), "#FFE596");
        easel.Cord("M-14.4 3 A14.6 14.6 0 0 1 4 -14", "#1E4F80", "#6DB2E8", 2.6f);
        easel.Body("M4.6 -18 L11 -11.4 L2 -9.6 Z", "#1E4F80", "#6DB2E8", "#6DB2E8");
        // The second arrow is the first turned by half a circle, with the sign of every coordinate
        // changed: (4, -14) becomes (-4, 14). A change to one arrow has to be made to the other.
        easel.Cord("M14.4 -3 A14.6 14.6 0 0 1 -4 14", "#1E4F80", "#6DB2E8", 2.6f);
        easel.Body("M-4.6 18 L-11 11.4 L-2 9.6 Z", "#1E4F80", "#6DB2E8", "#6DB2E8");
    }

    /// <summary>
    /// Drawn upright with the tip down; its entry in PuzzleLooks carries a slant of 45.
    /// </summary>
    public static void Solder(Easel easel)
    {
        // Tip, barrel and handle overlap from the bottom up: the tip begins at 10 and the barrel
        // ends at 11.4, so no gap shows between them.
        easel.Body("M-1.9 10 H1.9 L0 19.6 Z", "#9A4E1C", "#F2A566", "#D3762F");
        easel.Body("M-2.5 -1 H2.5 V11.4 H-2.5 Z", "#66707A", "#F2F3F4", "#A9B3BC");
        easel.Body("M-4 -17 A4 4 0 0 1 4 -17 V-5 L6 -1.6 V0.6 H-6 V-1.6 L-4 -5 Z", "#1E4F80", "#62ABE6", "#2F74B0");
        easel.Strokes("M-1.6 -17 V-6.4", White, 0.4f, 1.2f);
        easel.Strokes("M-5.4 15 Q-8.6 15.4 -8.6 12 Q-8.8 8.6 -12.4 8.8", "#A3ADB6", 1, 1.7f);
        easel.Body(Twinkle(7.6f, 12, 4.4f), "#C9961F", "#FFF0A6", "#FFD84A");
    }

    public static void Rewire(Easel easel)
    {
        // No cord runs straight across: left -10 goes to right 10, left 10 to 0, and left 0 to
        // -10. The last one drawn lies on top at the crossings.
        easel.Cord("M-12 -10 C0 -10 0 10 12 10", "#1E4F80", "#4C9BDC", 3.4f);
        easel.Cord("M-12 10 C0 10 0 0 12 0", "#3F7F22", "#7CC24C", 3.4f);
        easel.Cord("M-12 0 C0 0 0 -10 12 -10", "#B8861A", "#FFD84A", 3.4f);
        // One pair of sockets at each of the heights -10, 0 and 10, over the cord ends at x = -12
        // and 12.
        for (float y = -10; y <= 10; y += 10)
        {
            easel.Body(Box(-17, y - 3.2f, 6.4f, 6.4f, 1.6f), "#66707A", "#F2F3F4", "#A9B3BC");
            easel.Body(Box(10.6f, y - 3.2f, 6.4f, 6.4f, 1.6f), "#66707A", "#F2F3F4", "#A9B3BC");
        }
    }

    public static void Radio(Easel easel)
    {
        // The aerial goes first because the case, whose top is at -7.6, has to cover its foot at
        // -7.
        easel.Cord("M-8 -7 L9 -15.4", "#66707A", "#D5DBE0", 1.2f);
        easel.Body(Disc(9.6f, -15.6f, 1.7f), "#66707A", White, "#B4BDC5");
        easel.Body(Box(-16, -7.6f, 32, 22, 5), "#23776D", "#62C6B6", "#2E958A");
        easel.Body(Disc(-6.6f, 3.4f, 6.4f), "#23776D", "#FFFAEE", "#EBDAB6");
        easel.Strokes("M-10 0.6 H-3.2 M-11 3.4 H-2.2 M-10 6.2 H-3.2", "#9A6F3F", 0.8f, 1.1f);
        easel.Body(Box(3, -3.4f, 9.6f, 5, 1.2f), "#23776D", "#FFFAEE", "#FFE9A8");
        easel.Strokes("M8.6 -2.6 V0.8", "#D9523F", 1, 1.1f);
        easel.Body(Disc(7.8f, 7.8f, 3), "#A87A16", "#FFDF66", "#E0AA2A");
    }

    public static void Untangle(Easel easel)
    {
        easel.Cord("M-13 12 C4 12 16 2 11 -8 C7 -15 -3 -12 -3 -3", "#B8861A", "#FFD84A", 3.2f);
        // The first cord mirrored, with each x negated; drawn later, it passes over the other one.
        easel.Cord("M13 12 C-4 12 -16 2 -11 -8 C-7 -15 3 -12 3 -3", "#1E4F80", "#4C9BDC", 3.2f);
        // The discs hide the four cord ends. The inner ones sit 2 units lower than the ends, which
        // their radius of 3 still covers.
        foreach (var (x, y) in new[] { (-13f, 12f), (13, 12), (-3.4f, -1), (3.4f, -1) })
            easel.Body(Disc(x, y, 3), "#66707A", White, "#B4BDC5");
    }

    public static void Simon(Easel easel)
    {
        easel.Body(Box(-15, -15, 30, 30, 7), "#2A2723", "#5A554E", "#3A3631");
        // Four keys of 10 units at -11.6 and 1.6 leave a gap of 3.2 between them and a rim of 3.4
        // around.
        easel.Body(Box(-11.6f, -11.6f, 10, 10, 3), "#2A2723", "#86C957", "#67B23A");
        easel.Body(Box(1.6f, -11.6f, 10, 10, 3), "#2A2723", "#FFF6C4", "#FFD84A");
        easel.Body(Box(-11.6f, 1.6f, 10, 10, 3), "#2A2723", "#F59A4C", "#DD6F22");
        easel.Body(Box(1.6f, 1.6f, 10, 10, 3), "#2A2723", "#6DB2E8", "#3E8FD0");
        // Lies on the upper right key, so it has to follow the keys.
        easel.Patch(Twinkle(8.6f, -8.6f, 5), White);
    }

    public static void Manifold(Easel easel)
    {
        // The bow's feet end at 0, below the body's top at -2.5, so the body must be painted after
        // it.
        easel.Cord("M-7.5 0 V-7 A7.5 7.5 0 0 1 7.5 -7 V0", "#66707A", "#C4CCD3", 5);
        easel.Body(Box(-13.5f, -2.5f, 27, 19, 4), "#A87A16", "#FFDF66", "#E0AA2A");
        // This keyhole is painted dark on the body, not cut through as in Icons.Padlock.
        easel.Body("M-1.9 7.4 A3.4 3.4 0 1 1 1.9 7.4 L3 12.4 H-3 Z", "#4A2F08", "#7A5210", "#5A3A08");
    }
}
