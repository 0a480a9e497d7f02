/*
 * Draws single goods, each as a method that fits Action<Gouache>, so that Put can place, scale and
 * turn it. The methods work round their own origin and paint from back to front, so that later
 * shapes cover the ends of earlier ones. Carton differs: it takes a size and returns the action.
 * Screwdriver and Spanner lie along the x axis with the origin near their middle, which is also
 * the point they turn about.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The things of the shop, each standing on the origin and about 50 wide.</summary>
static class Wares
{
    public static readonly Pigment Wood = "#B98250", Steel = "#C4C6C2", Red = "#D9604A", Teal = "#5F9E93", Cardboard = "#D9A566";

    /// <summary>
    /// Scaling would thin or thicken the outline, so it is divided by scale first: 2 at scale 0.5
    /// becomes 4 and is drawn as 2 again. Nested calls work the same way, and the old width is put
    /// back for the next thing. scale must not be zero.
    /// </summary>
    public static void Put(this Gouache paint, Action<Gouache> thing, float x, float y, float scale = 1, float degrees = 0)
    {
        float outline = paint.OutlineWidth;
        paint.OutlineWidth /= scale;
        using (paint.At(x, y, scale, degrees))
            thing(paint);
        paint.OutlineWidth = outline;
    }

    public static void Radio(Gouache paint)
    {
        // The handle's ends reach -34, just inside the body's top at -35, so the body covers them.
        paint.Cord(paint.Svg("M-16 -34 V-39 Q-16 -44 -10 -44 H10 Q16 -44 16 -39 V-34"), "#7A4A30", 2.6f);
        paint.Solid(paint.Box(-28, -35, 56, 35, 7), "#C9743C", 2.5f, rim: true);
        paint.Flat(paint.Box(-24, -31, 47, 26, 4), Pigment.Cream);
        paint.Solid(paint.Disc(-11, -18, 9.5f), Pigment.Gold, 1.5f);
        paint.Line("-17,-22 -5,-22|-18,-18 -4,-18|-17,-14 -5,-14|4,-25 19,-25", "#9A6A30", 1.1f);
        paint.Line("13,-28 13,-22", Red, 1.3f);
        paint.Flat(paint.Group(paint.Disc(7, -12, 3), paint.Disc(16, -12, 3)), "#C9743C");
    }

    public static void Television(Gouache paint)
    {
        paint.Line("-12,-58 0,-42! 15,-56|-17,-4 -20,0|17,-4 20,0", "#6E6260", 1.6f);
        paint.Solid(paint.Box(-28, -44, 56, 41, 7), Red, 2.5f, rim: true);
        paint.Flat(paint.Box(-24, -40, 47, 32, 4), Pigment.Cream);
        paint.Solid(paint.Box(-21, -37, 32, 26, 6), Teal, 2.5f);
        paint.Line("-16,-26 -15,-31 -10,-33", Pigment.Cream, 1.6f, 0.8f);
        paint.Flat(paint.Group(paint.Disc(17, -32, 2.6f), paint.Disc(17, -23, 2.6f)), Pigment.Gold);
    }

    public static void AlarmClock(Gouache paint)
    {
        paint.Cord(paint.Trace("-8,-7 -12,-1|8,-7 12,-1|0,-34 0,-39"), Pigment.Gold, 2);
        // One bell is moved and tilted by 32 degrees, and Pair adds its mirror image. The case is
        // painted afterwards and covers their inner edges.
        foreach (var bell in paint.Pair(paint.Moved(paint.Svg("M-8 2 A8 8 0 0 1 8 2 Z"), 11, -35, 32)))
            paint.Solid(bell, Pigment.Gold, 1.5f);
        paint.Solid(paint.Disc(0, -19, 16), Teal, 2);
        paint.Flat(paint.Disc(0, -19, 12), "#FFFAEE");
        paint.Line("-5,-23 0,-19! 6,-26", Pigment.Dark, 1.5f);
    }

    public static void Toaster(Gouache paint)
    {
        // The bread reaches from -40 to -24 but the body begins at -31, so only the upper 9 show.
        paint.Solid(paint.Box(-13, -40, 26, 16, 5), "#D9994E", 2);
        paint.Solid(paint.Svg("M-23 -3 V-20 Q-23 -31 -12 -31 H12 Q23 -31 23 -20 V-3 Z"), "#F2C85A", 3, rim: true);
        paint.Flat(paint.Group(paint.Box(-25, -4, 50, 4, 2), paint.Box(22, -22, 6, 4, 2), paint.Disc(11, -13, 3.4f)), "#6A4A3C");
    }

    public static void Telephone(Gouache paint)
    {
        paint.Solid(paint.Mirrored("0,-25 12,-23 21,-6 20,0! 0,0"), Red, 2.5f, rim: true);
        paint.Solid(paint.Mirrored("0,-35 18,-33 26,-26 25,-20! 15,-21! 13,-27 0,-28"), Red, 2, rim: true);
        paint.Flat(paint.Disc(0, -12, 8), Pigment.Cream);
        paint.Line(paint.Disc(0, -12, 4), Red, 1.6f);
    }

    public static void Plant(Gouache paint)
    {
        var leaf = paint.Curve("0,0! -6,-18 0,-34! 6,-18");
        // The outer leaves come first and darker, so the upright one lies on top. All turn about
        // their foot at (0, -15), which the pot then hides.
        foreach (int degrees in (int[])[-46, 46, -22, 22, 0])
            paint.Solid(paint.Moved(leaf, 0, -15, degrees), Math.Abs(degrees) > 30 ? "#5E8F4E" : "#7BAA58", 2);
        paint.Solid(paint.Polygon("-11,-16 11,-16 8,0 -8,0"), "#CC6F47", 2.5f);
        paint.Solid(paint.Box(-13, -20, 26, 6, 2), "#D9825A", 1.5f);
    }

    public static void CounterBell(Gouache paint)
    {
        paint.Solid(paint.Group(paint.Box(-1.6f, -31, 3.2f, 8), paint.Oval(0, -31, 4.6f, 2.6f)), Pigment.Gold, 1);
        paint.Solid(paint.Svg("M-21 -5 A21 20 0 0 1 21 -5 Z"), Pigment.Gold, 4, rim: true);
        paint.Line("-14,-11 -11,-17 -5,-20", "#FFFAEE", 2.2f, 0.9f);
        paint.Solid(paint.Box(-24, -6, 48, 6, 3), "#6A4230", 1.5f);
    }

    /// <summary>
    /// Measures are shares of w and h, so the print grows with the box; the arrows are drawn for a
    /// width of 70 and scaled by w / 70. The label ends at -0.09 * w, just short of the tape at
    /// -0.08 * w.
    /// </summary>
    public static Action<Gouache> Carton(float w, float h) => paint =>
    {
        paint.Solid(paint.Box(-w / 2, -h, w, h, 2), Cardboard, 0.06f * w, rim: true);
        paint.Fill(paint.Box(-0.08f * w, -h, 0.16f * w, 0.36f * h), "#F6E3B4");
        paint.Fill(paint.Box(-0.39f * w, -0.44f * h, 0.3f * w, 0.28f * h, 1), "#FFFAEE");
        paint.Fill(paint.Box(-0.39f * w, -0.44f * h, 0.3f * w, 0.08f * h), Red);
        var arrows = paint.Trace("0,0 0,-9|-2.6,-6 0,-9! 2.6,-6|7,0 7,-9|4.4,-6 7,-9! 9.6,-6");
        paint.Line(paint.Moved(arrows, 0.2f * w, -0.17f * h, 0, w / 70, w / 70), "#8A5A34", w / 60);
    };

    public static void Screwdriver(Gouache paint)
    {
        paint.Flat(paint.Polygon("0,-1.4 24,-1.4 27,-2.4 33,-1.4 33,1.4 27,2.4 24,1.4 0,1.4"), Steel);
        paint.Solid(paint.Box(-24, -5, 26, 10, 4.5f), Red, 2, rim: true);
    }

    public static void Spanner(Gouache paint)
    {
        var whole = paint.Group(paint.Box(-22, -3.2f, 44, 6.4f), paint.Disc(22, 0, 9), paint.Disc(-23, 0, 6.5f));
        // The slot runs from 21 to 35, past the head's edge at 31, and so opens it into a jaw; the
        // small disc stays inside the other end and makes a ring.
        paint.Solid(paint.Without(whole, paint.Group(paint.Box(21, -3.6f, 14, 7.2f, 2), paint.Disc(-23, 0, 2.8f))), Steel, 1.5f);
    }

    /// <summary>Held in a fist, by its stem.</summary>
    public static void Key(Gouache paint)
    {
        using var place = paint.At(0, 0, degrees: 6);
        var key = paint.Group(paint.Box(-4, -62, 8, 84, 3), paint.Disc(0, 28, 15), paint.Box(0, -59, 18, 8, 1),
            paint.Box(0, -46, 14, 8, 1));
        // The hole is cut from the joined shape, because the shaft reaches down to 22 and would
        // otherwise show inside the hole, which starts at 20.5.
        paint.Solid(paint.Without(key, paint.Disc(0, 28, 7.5f)), Pigment.Gold, 2, rim: true);
        paint.Fill(paint.Svg(Sketch.Twinkle(-8, -62, 15)), "#FFFDF2");
    }

    /// <summary>In a corner at the origin, spread towards +x and +y.</summary>
    public static void Cobweb(Gouache paint) => paint.Line(
        paint.Svg("M0 0 L46 8 M0 0 L36 30 M0 0 L12 46 M42 0 Q36 4 40 7 Q29 13 31 26 Q17 26 10 39 Q5 35 0 40 " +
            "M27 0 Q23 3 25 4 Q18 9 20 17 Q11 16 6 25 Q3 22 0 26 M13 0 Q9 4 10 8 Q5 8 0 13"),
        "#FFFAEE", 0.8f, 0.75f);
}
