/*
 * Paints the general signs, such as weather, money and arrows, as layered shapes round the origin
 * in a box of about 40 units. Each method only issues drawing calls in order from the back to the
 * front, and leaves place, size and slant to the caller, who sets them on the canvas beforehand.
 * Afternoon reuses Sun at a smaller scale.
 */
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>Those <see cref="Signs"/> that are neither a tool nor a repair.</summary>
static class ThingSigns
{
    const string White = "#FFFFFF";

    public static void Sparkles(Easel easel)
    {
        easel.Body(Twinkle(-3, 2, 15), "#D9A21F", "#FFF3B0", "#FFCE3A");
        easel.Body(Twinkle(11, -11, 7), "#D9A21F", "#FFF3B0", "#FFCE3A");
        easel.Body(Twinkle(12, 12, 5), "#D9A21F", "#FFF3B0", "#FFCE3A");
    }

    /// <summary>
    /// Rings of 16, 11.6, 7.4 and 3.2 share the centre (-1, 1), a little down and left, which
    /// leaves room for the dart at the upper right.
    /// </summary>
    public static void Target(Easel easel)
    {
        easel.Body(Disc(-1, 1, 16), "#9C3324", "#EE7B66", "#D9523F");
        easel.Patch(Disc(-1, 1, 11.6f), "#FFFAEE");
        easel.Patch(Disc(-1, 1, 7.4f), "#DF5C48");
        easel.Patch(Disc(-1, 1, 3.2f), "#FFFAEE");
        easel.Cord("M-1 1 L11 -11", "#6B3D1C", "#C79A63", 1.6f);
        // The flight comes last, to cover the outer end of the shaft at (11, -11).
        easel.Body("M8 -8 L8.6 -13.4 L13 -17.6 L13.4 -13.4 L17.6 -13 L13.4 -8.6 Z", "#235F96", "#6DB2E8", "#3E8FD0");
    }

    public static void Round(Easel easel)
    {
        // One arrow is drawn twice, the second time turned by 180 degrees, so that the two chase
        // each other round the circle.
        for (int half = 0; half < 2; half++)
        {
            using (easel.At(0, 0, degrees: 180 * half))
            {
                easel.Cord("M-12.4 -2 A12.6 12.6 0 0 1 7 -10.4", "#235F96", "#559FDB", 4.2f);
                // Both tones are the same as the cord's colour, so the head and the arc read as
                // one flat shape.
                easel.Body("M12.6 -15.6 L14.4 -2.6 L2 -5.4 Z", "#235F96", "#559FDB", "#559FDB");
            }
        }
    }

    public static void Back(Easel easel) => easel.Body(
        "M-16 -4 L-4 -15 V-8.4 H4 A12 12 0 0 1 4 15.6 H-6 V7.6 H4 A3.6 3.6 0 0 0 4 0.4 H-4 V7 Z", "#9C3324", "#EE7B66", "#D9523F");

    public static void Cog(Easel easel)
    {
        // The class name is needed: a bare Cog would find this class's own method before the
        // imported one.
        easel.Body(Sketch.Cog(teeth: 8, root: 12.4f, tip: 16.8f), "#A87A16", "#FFDF66", "#DDA325");
        // Paint, not an opening: the middle stays cream whatever lies behind the sign.
        easel.Body(Disc(0, 0, 5), "#A87A16", "#E9DBBE", "#FBF3E1");
    }

    public static void Cash(Easel easel)
    {
        easel.Body(Box(-17, -11, 34, 22, 2.6f), "#4C7A2A", "#B4D67E", "#86B24B");
        easel.Patch(Disc(0, 0, 8), "#E3F0C4");
        easel.Strokes("M3.2 -2.8 A3.2 2.5 0 0 0 -3.2 -2.2 C-3.2 0.6 3.2 -0.6 3.2 2.2 A3.2 2.5 0 0 1 -3.2 2.8 M0 -6 V6", "#4C7A2A", 1, 1.8f);
    }

    public static void Bulb(Easel easel)
    {
        easel.Body("M-5 8 C-5 3 -11 1 -11 -6 A11 11 0 0 1 11 -6 C11 1 5 3 5 8 Z", "#C9861F", "#FFF3B0", "#FFCE3A");
        easel.Body(Box(-5, 9, 10, 7.4f, 2.4f), "#6F675A", "#D8D2C6", "#A9A294");
    }

    public static void Bolt(Easel easel) => easel.Body("M5 -17.6 L-11.6 3 H-1.6 L-5 17.6 L11.6 -4 H1.6 Z", "#C9861F", "#FFE980", "#F7B52C");

    public static void Palm(Easel easel)
    {
        const string fingers = "M-5.4 2 L-6.4 -11.6 M-0.4 2 V-14.4 M4.6 2 L5.6 -12.4 M9 4 L11.2 -6.6 M-5 10 L-13 2";
        // The fingers are stroked in two passes with the palm between them. The dark pass leaves a
        // rim of 0.9, half of 6 less 4.2, and the light pass runs over the palm's edge, so no
        // outline cuts the fingers off. Cord would paint both passes together and lose this.
        easel.Strokes(fingers, "#B9772F", 1, 6);
        easel.Body("M-7.8 0 H11.6 V6 Q11.6 16.6 1.6 16.6 Q-7.8 16.6 -7.8 6 Z", "#B9772F", "#F9CF93", "#F3BE78");
        easel.Strokes(fingers, "#F9CF93", 1, 4.2f);
    }

    public static void Shop(Easel easel)
    {
        easel.Body(Box(-15.5f, -6, 31, 22.5f, 2.4f), "#A9793F", "#E2B676", "#CF9C58");
        easel.Body(Box(-10.6f, 3.6f, 8.4f, 12.6f, 1.4f), "#5A3016", "#7A4622", "#6B3D1C");
        easel.Patch(Disc(-4.2f, 10.4f, 0.9f), "#FFDF66");
        easel.Body(Box(2, 3.6f, 9, 7.6f, 1.4f), "#FFFAEE", "#FFF0B8", "#FFD970");
        for (int stripe = 0; stripe < 5; stripe++)
        {
            // Five stripes spread from 29 units at the top to 37 at the foot, both centred. The
            // first runs from -14.5 to -8.7 above and from -18.5 to -11.1 below, where an arc
            // gives it a hanging scallop.
            float top = -14.5f + 5.8f * stripe, foot = -18.5f + 7.4f * stripe;
            string cloth = FormattableString.Invariant($"M{top} -16 h5.8 L{foot + 7.4f} -4.6 a3.7 3.9 0 0 1 -7.4 0 Z");
            if (stripe % 2 == 0)
                easel.Body(cloth, "#C24B39", "#EE7B66", "#D9523F");
            else
                easel.Body(cloth, "#DCC9A8", White, "#F8EFD9");
        }
    }

    public static void Advert(Easel easel)
    {
        easel.Cord("M-6 -15 L0 -9 L7 -15.4", "#8A5A34", "#FFFAEE", 1.3f);
        // The aerials' low point is on the top edge of the set, so they go first.
        easel.Body(Box(-16, -9, 32, 24, 6), "#8A5A34", "#FFFEF9", "#F3E3C2");
        easel.Body("M-4 -3.4 L7 3 L-4 9.4 Z", "#9C3324", "#EE7B66", "#D9523F");
    }

    public static void Globe(Easel easel)
    {
        easel.Body(Disc(0, 0, 16.5f), "#235F96", "#8CC6F0", "#3E8FD0");
        easel.Body("M-13.4 -9 Q-9 -15 -3 -15.6 Q1 -12 -3 -9 Q-1 -5 -6 -3 Q-2 0 -2 4 Q-4 9 -7 12 Q-9 6 -9 1 Q-14 -3 -13.4 -9 Z",
            "#4E9230", "#A4D86E", "#74BB42");
        easel.Body("M7 -14 Q15 -9 16 0 Q14 3 12.6 8.6 Q8 9 8 3 Q2.6 2 3.6 -3 Q8 -4 5.6 -8 Z", "#4E9230", "#A4D86E", "#74BB42");
    }

    public static void Sun(Easel easel)
    {
        for (int ray = 0; ray < 8; ray++)
        {
            // Each turn is undone before the next, so the angles do not add up: ray 3 stands at
            // 135 degrees.
            using (easel.At(0, 0, degrees: 45 * ray))
                easel.Strokes("M0 -13.6 V-17", "#FFD04A", 1, 3.4f);
        }
        easel.Body(Disc(0, 0, 9.4f), "#E8A422", "#FFEE9A", "#FFC83A");
    }

    public static void Rain(Easel easel)
    {
        easel.Strokes("M-8 10 L-10.4 16 M1 10 L-1.4 16 M10 10 L7.6 16", "#8CC6F0", 1, 3.2f);
        // The same cloud outline is used in Afternoon with warmer tones; a change to its shape
        // belongs in both.
        easel.Body("M-10 5 A7 7 0 0 1 -10.4 -9 A10 10 0 0 1 8.4 -9.6 A7.4 7.4 0 1 1 10 5 Z", "#A9B9CC", White, "#D5E0EC");
    }

    /// <summary>The sun, half behind a cloud.</summary>
    public static void Afternoon(Easel easel)
    {
        // The turns inside Sun nest within this move and scale, so the rays, 17 long, reach 15.3
        // from (-3, -3).
        using (easel.At(-3, -3, 0.9f))
            Sun(easel);
        using (easel.At(4, 7, 0.74f))
            easel.Body("M-10 5 A7 7 0 0 1 -10.4 -9 A10 10 0 0 1 8.4 -9.6 A7.4 7.4 0 1 1 10 5 Z", "#C9B9A4", White, "#FFF3DC");
    }
}
