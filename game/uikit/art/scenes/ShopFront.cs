/*
 * Draws the shop's street side in two states, neglected through Shut and trading through Open.
 * Both work from back to front on the same House, Window, Door and Sign, since later paint covers
 * earlier. Lights goes over a finished Open and repeats its lit parts at the same coordinates.
 * Heights are negative, because y grows downwards to the foot of the house. The parts share
 * positions only as plain numbers, so a moved window must be followed by hand in Display, Awning
 * and Lights.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The shop from the street: 320 wide and 450 high, the origin in the middle of its foot.</summary>
static class ShopFront
{
    static readonly Pigment Plaster = "#F3D49C", Paintwork = "#4F8478", Tiles = "#C9654A", Lamplight = "#FFD98A", Pane = "#9CC3CF";

    /// <summary>As it was left: boarded up, its sign on one nail.</summary>
    public static void Shut(Gouache paint)
    {
        House(paint, kept: false);
        // Window hands back its glass, so the two pale streaks can be clipped to it; unclipped,
        // their ends at -190 would run over the frame, whose top is at -177.
        var window = Window(paint, "#4E5560");
        using (paint.Inside(window))
            paint.Line("-120,-30 -50,-190|-96,-30 -26,-190", "#FFFAEE", 13, 0.12f);
        paint.Put(Wares.Cobweb, -140, -172, 1.1f);
        foreach (var (y, degrees) in ((float, float)[])[(-132, -8), (-84, 6), (-108, -24)])
        {
            // Each plank turns about the middle of the window, x = -140 + 182 / 2 = -49. The using
            // ends with each pass, so the tilts don't add up.
            using var plank = paint.At(-49, y, degrees: degrees);
            paint.Lay(paint.Polygon("-104,-10 102,-10 98,-2 104,3 102,10 -102,10 -99,2"), "#B99468");
            paint.Line("-70,-3 -20,-1 30,-4|0,4 70,3|-91,0 -90.6,0|90,0 90.4,0", "#7A5A3C", 1.2f, 0.7f);
        }
        Door(paint, "#4E5560");
        paint.Put(Sign, -6, -188, degrees: 11);
        foreach (float x in (float[])[-150, -66, 40, 152])
            paint.Cord(paint.Moved(paint.Trace("0,2 -3,-9 -9,-15|1,2 2,-20|2,2 6,-8 12,-12"), x, 0), "#8AA356", 1.6f);
    }

    public static void Open(Gouache paint)
    {
        House(paint, kept: true);
        Display(paint);
        Door(paint, Lamplight);
        Awning(paint);
        paint.Put(Sign, 0, -205);
    }

    /// <summary>What shines, to be painted again over a dim street.</summary>
    public static void Lights(Gouache paint)
    {
        // The clip begins at -134, just below the awning's scallops, which reach down to -152 + 5
        // + 10 = -137, and ends at -44 with the glass. Display repaints frame and sill too, but
        // they fall outside it.
        using (paint.Inside(paint.Box(-140, -134, 182, 90)))
            Display(paint);
        paint.Glow(-49, -90, 170, "#FFB552", 0.4f);
        paint.Glow(101, -116, 60, "#FFC566", 0.75f);
        foreach (float x in (float[])[-82, 82])
        {
            UpperPanes(paint, x, Lamplight);
            paint.Glow(x, -312, 66, "#FFB552", 0.4f);
        }
    }

    static void House(Gouache paint, bool kept)
    {
        // The chimney goes first, because its foot at -402 lies below the ridge at -442 and the
        // roof must cover it.
        paint.Solid(paint.Box(78, -462, 30, 60), "#B9705A", 5);
        paint.Solid(paint.Box(73, -468, 40, 10, 2), "#D9B99A", 2);
        paint.Solid(paint.Box(-150, -380, 300, 380), Plaster, 9);
        var bricks = paint.Svg("M0 0 h15 v6 h-15 Z M17 0 h15 v6 h-15 Z M8 8 h15 v6 h-15 Z");
        foreach (var (x, y) in ((float, float)[])[(-144, -252), (18, -256), (-40, -358), (108, -360)])
            paint.Fill(paint.Moved(bricks, x, y), "#D9A070", 0.6f);
        paint.Fill(paint.Box(-150, -376, 300, 17), Scenery.Shadow, 0.18f);
        Roof(paint);
        UpperWindow(paint, -82, kept);
        UpperWindow(paint, 82, kept);
        paint.Lay(paint.Disc(0, -312, 20), Paintwork, 2);
        paint.Flat(paint.Disc(0, -312, 15), Pigment.Cream);
        paint.Line(kept ? "-7,-317 0,-312! 8,-321" : "-2,-303 0,-312! 2,-300", Pigment.Dark, 1.8f);

        paint.Solid(paint.Box(-156, -222, 312, 222), Paintwork, 6, rim: true);
        paint.Lay(paint.Box(-164, -230, 328, 11, 3), Paintwork.Light);
        paint.Line("-156,-186 156,-186|54,-186 54,0", Paintwork.Line, 1.2f, 0.6f);
        for (int i = 0; i < 3; i++)
            paint.Flat(paint.Box(-140 + 62 * i, -29, 56, 20, 2), Paintwork.Shade);
        if (!kept)
            paint.Line("126,-262 120,-250! 128,-244! 122,-232|-20,-290 -28,-276! -20,-268! -26,-254", Plaster.Line, 1.1f, 0.7f);
    }

    static void Roof(Gouache paint)
    {
        var roof = paint.Curve("-170,-372! -146,-402 -128,-442! 128,-442! 146,-402 170,-372!");
        paint.Solid(roof, Tiles, 6, rim: true);
        using (paint.Inside(roof))
        {
            // One row is 19 arcs of 20, from -180 to 200. Odd rows move 10 to the left, so the
            // joints alternate, and both kinds still span the roof from -170 to 170; the clip cuts
            // off the rest.
            var row = paint.Svg("M-180 0" + string.Concat(Enumerable.Repeat(" q10 13 20 0", 19)));
            for (int i = 0; i < 4; i++)
                paint.Line(paint.Moved(row, i % 2 * -10, -432 + 15 * i), Tiles.Line, 1.1f, 0.5f);
        }
        paint.Solid(paint.Box(-134, -447, 268, 8, 4), Tiles.Light, 2);
        paint.Solid(paint.Box(-173, -376, 346, 7, 3), Pigment.Cream, 2);
    }

    static void UpperWindow(Gouache paint, float x, bool kept)
    {
        paint.Lay(paint.Box(x - 27, -347, 54, 72, 3), Pigment.Cream, 2);
        UpperPanes(paint, x, kept ? Pane : "#5E6672");
        using var place = paint.At(x, -346);
        foreach (int side in (int[])[-1, 1])
        {
            // Only the right shutter of the left window hangs loose, and only when the house is
            // not kept; it bares half of the dark panes.
            bool loose = !kept && side > 0 && x < 0;
            // Open shutters centre on 39 and so begin at 27, the frame's edge. Closed ones centre
            // on 12.5, from 0.5 to 24.5, and nearly meet over the panes.
            using var hinge = paint.At(side * (kept || loose ? 39 : 12.5f), loose ? 6 : 0, degrees: loose ? -13 : 0);
            paint.Lay(paint.Box(-12, 0, 24, 70, 2), Paintwork.Light, 2);
            for (float y = 8; y < 66; y += 7.6f)
                paint.Line(paint.Segment(-7, y, 7, y), Paintwork.Line, 1.1f, 0.55f);
        }
        if (kept)
        {
            paint.Solid(paint.Group([.. Enumerable.Range(0, 6).Select(i => paint.Disc(-25 + 10 * i, 69 - i % 2 * 3, 8))]), "#6F9E52", 2);
            for (int i = 0; i < 5; i++)
                Headgear.Blossom(paint, -22 + 11 * i, 64 + i % 2 * 4, 4.6f, i % 2 == 0 ? "#EE7B6E" : "#FFF1E4");
        }
        paint.Lay(paint.Box(-32, 72, 64, 13, 2), Wares.Wood, 2.5f);
    }

    static void UpperPanes(Gouache paint, float x, Pigment glass)
    {
        // i % 2 is the column and i / 2, a whole-number division, the row: pane 3 begins at x +
        // 1.5 and -313. The positions are the house's own, so UpperWindow must call this before it
        // moves the origin.
        for (int i = 0; i < 4; i++)
            paint.Fill(paint.Box(x - 22 + i % 2 * 23.5f, -342 + i / 2 * 29, 20.5f, 26, 1.5f), glass);
    }

    static SKPath Window(Gouache paint, Pigment inside)
    {
        var glass = paint.Box(-140, -172, 182, 128, 2);
        paint.Flat(paint.Box(-145, -177, 192, 138, 4), Pigment.Cream);
        paint.Flat(glass, inside);
        paint.Lay(paint.Box(-150, -42, 202, 7, 2), Pigment.Cream, 2);
        return glass;
    }

    static void Display(Gouache paint)
    {
        // Window runs before the clip begins, so frame and sill are painted whole and only the
        // goods are cut off at the glass.
        using var inside = paint.Inside(Window(paint, Lamplight));
        paint.Fade(paint.Box(-140, -172, 182, 128), SKBlendMode.SrcOver, Easel.Tone("#E89A4E"), Easel.Tone("#FFE9AE"));
        paint.Lay(paint.Box(-142, -94, 186, 4), Wares.Wood, 2);
        paint.Put(Wares.AlarmClock, -114, -95, 0.72f);
        paint.Put(Wares.Telephone, -70, -95, 0.8f);
        paint.Put(Belongings.Camera, -26, -106, 0.55f);
        paint.Put(Wares.Plant, 17, -95, 0.62f);
        paint.Put(Wares.Television, -108, -45, 0.8f);
        paint.Put(Wares.Radio, -49, -45, 0.9f);
        paint.Put(Wares.Toaster, 10, -45, 0.88f);
        paint.Line("-40,-30 20,-180", "#FFFFFF", 22, 0.14f);
    }

    static void Door(Gouache paint, Pigment glass)
    {
        Pigment red = "#C8553F";
        paint.Flat(paint.Box(62, -174, 78, 174, 3), Pigment.Cream);
        paint.Solid(paint.Box(67, -169, 68, 165, 2), red, 3, rim: true);
        paint.Flat(paint.Svg("M79 -88 V-134 A22 22 0 0 1 123 -134 V-88 Z"), glass);
        paint.Line("101,-156 101,-88|79,-122 123,-122", red, 2.4f);
        paint.Flat(paint.Box(79, -52, 44, 36, 2), red.Shade);
        paint.Solid(paint.Box(90, -72, 24, 7, 2), Pigment.Gold, 1);
        paint.Solid(paint.Disc(74, -76, 3.8f), Pigment.Gold, 1);
        paint.Solid(paint.Box(54, -6, 94, 11, 3), "#D2C2AE", 3, rim: true);
    }

    static void Awning(Gouache paint)
    {
        const int stripes = 9;
        paint.Fill(paint.Polygon("-150,-150 54,-150 62,-124 -150,-130"), Scenery.Shadow, 0.2f);
        for (int i = 0; i < stripes; i++)
        {
            var colour = i % 2 == 0 ? Wares.Red : "#FFF6E2";
            // The awning flares: nine stripes share 202 at the top, from -150 to 52, and 225 at
            // the bottom, from -164 to 61. 225 / 9 is the 25 written into the scallop and the
            // slope below, so another count needs those changed too, and an even one would end on
            // cream.
            float top = -150 + i * 202f / stripes, low = -164 + i * 225f / stripes;
            paint.Flat(paint.Moved(paint.Svg("M0 0 H25 V5 A12.5 10 0 0 1 0 5 Z"), low, -152), colour.Towards(colour.Shade, 0.8f));
            // Invariant keeps the decimal point; a culture with decimal commas would break up the
            // x,y pairs.
            paint.Flat(paint.Polygon(FormattableString.Invariant($"{top},-184 {top + 202f / stripes},-184 {low + 25},-152 {low},-152")),
                colour);
        }
    }

    /// <summary>The trade's emblem between two flourishes; it needs no language.</summary>
    static void Sign(Gouache paint)
    {
        paint.Lay(paint.Box(-92, -14, 184, 28, 8), "#2F5C55", 2);
        paint.Line(paint.Box(-88, -10.5f, 176, 21, 6), Pigment.Gold, 1.1f);
        paint.Put(Wares.Spanner, -54, 0, 0.74f, 180);
        paint.Put(Wares.Screwdriver, 50, 0, 0.84f);
        paint.Lay(paint.Without(paint.Svg(Sketch.Cog(9, 17, 22)), paint.Disc(0, 0, 7)), Pigment.Gold, 2);
    }
}
