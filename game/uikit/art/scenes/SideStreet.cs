/*
 * Paints two rows of small houses that run outwards from Left and Right, with clouds behind and
 * trees, lamps and furniture before them. Clouds, Houses, Things and Lights are separate passes,
 * so a caller can put other layers between them. Houses calls House for each entry, and House
 * calls Front, which fills the window with the Trade's Ware. The places of trees, lamps and
 * furniture are fixed numbers, so a changed width in a row shifts the houses but not the things
 * before them.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>
/// What a wide window sees of the street beside the shop: small trades on both sides, paler than the shop, and what stands before them.
/// </summary>
static class SideStreet
{
    /// <summary>Where the rows begin, behind the shop's corners.</summary>
    const float Left = 82, Right = 380;

    const float FrontHeight = 132;

    static readonly Pigment Lamplight = "#FFE0A0", Leaves = "#6F9E52";

    /// <summary>
    /// Static fields are set in the order of the text, and the two rows below copy these
    /// references. If the rows stood above the trades, they would hold null in place of each trade.
    /// </summary>
    static readonly Trade
        Bakery = new("#F1D2A0", "#B9705A", "#A5694A", Pigment.Gold, Loaves),
        Florist = new("#CBDCC2", "#7C7C98", "#5E8A6A", "#7BAA58", Blooms),
        Bookshop = new("#E6B7A2", "#8A6A78", "#4F6F8E", "#6F96BC", Books),
        Cafe = new("#EAD9BC", "#C2684E", "#8A5A44", "#C9743C", Cups),
        Tailor = new("#BCCBDA", "#7C7C98", "#7A5A78", "#B983A6", Bolts);

    /// <summary>Outwards from the shop: the house's width and height, and its trade.</summary>
    static readonly (float Width, float Height, Trade Trade)[]
        ToTheLeft = [(186, 300, Florist), (170, 350, Bookshop), (196, 286, Bakery), (160, 340, Tailor), (190, 300, Cafe)],
        ToTheRight = [(188, 344, Bakery), (194, 292, Cafe), (166, 356, Tailor), (190, 300, Bookshop), (170, 330, Florist)];

    static readonly (float X, float Y, float Size)[] CloudsBeside =
        [(-118, 128, 1.2f), (-330, 52, 0.9f), (-470, 214, 1.2f), (-680, 90, 1.1f), (618, 120, 1.25f), (806, 214, 0.9f), (930, 70, 1.2f), (1150, 170, 1.1f)];

    static readonly float[] Trees = [-404, -690, 768, 1076], Lamps = [-262, 892];

    /// <summary>
    /// size multiplies each cloud's own size, so 2 turns 1.2 into 2.4, while the places stay as
    /// listed.
    /// </summary>
    public static void Clouds(Gouache paint, float size, Pigment light, Pigment under)
    {
        foreach (var cloud in CloudsBeside)
            Scenery.Cloud(paint, cloud.X, cloud.Y, size * cloud.Size, light, under);
    }

    public static void Houses(Gouache paint, SKRect view, float ground, Pigment haze)
    {
        using (paint.Apart(view))
        {
            // House takes the left edge. The left row therefore subtracts the width before
            // painting, and its first house stands from 82 - 186 = -104 to 82; the right row
            // paints first and adds the width afterwards.
            float x = Left;
            foreach (var (w, h, trade) in ToTheLeft)
                House(paint, x -= w, ground, w, h, trade);
            x = Right;
            foreach (var (w, h, trade) in ToTheRight)
            {
                House(paint, x, ground, w, h, trade);
                x += w;
            }
            // SrcATop colours only where something is already painted. Inside Apart that means the
            // houses, so the haze pales them and leaves the gaps above the roofs clear; straight
            // on the street it would tint the sky as well.
            paint.Fade(paint.Box(view.Left, view.Top, view.Width, view.Height), SKBlendMode.SrcATop, haze.With(0.3f), haze.With(0.16f));
        }
    }

    /// <summary>What stands on the pavement.</summary>
    public static void Things(Gouache paint, float ground)
    {
        foreach (float x in Trees)
            paint.Put(Scenery.Tree, x, ground + 14, 1.02f);
        foreach (float x in Lamps)
            paint.Put(Scenery.StreetLamp, x, ground + 26);
        // Bucket needs a colour besides the Gouache, so a lambda fits it to Put. The three stand
        // before the florist on the left, whose house spans -104 to 82.
        foreach (var (x, tone) in ((float, Pigment)[])[(-92, "#EE7B6E"), (-58, "#F6C458"), (-24, "#E9A3C0")])
            paint.Put(bucket => Bucket(bucket, tone), x, ground + 20);
        paint.Put(Bench, -178, ground + 30);
        paint.Put(Table, 634, ground + 28);
        paint.Put(PostBox, 528, ground + 22);
    }

    /// <summary>The lit windows and lamps, to be painted over a dim street.</summary>
    public static void Lights(Gouache paint, float ground)
    {
        foreach (float x in Lamps)
            paint.Glow(x, ground - 186, 80, "#FFCF7A", 0.9f);
        float left = Left, right = Right;
        // Zip stops at the shorter row, so houses beyond it would get no glow. A window's middle
        // lies about 0.38 of the width from the left edge; on the left side, where left is the
        // right edge, that is 0.62 back. The first glow falls at 82 - 0.62 * 186 = -33.
        foreach (var ((w, _, _), (v, _, _)) in ToTheLeft.Zip(ToTheRight))
        {
            paint.Glow(left - 0.62f * w, ground - 60, 96, "#FFB552", 0.5f);
            paint.Glow(right + 0.38f * v, ground - 60, 96, "#FFB552", 0.5f);
            (left, right) = (left - w, right + v);
        }
    }

    /// <summary>
    /// The origin moves to the house's lower left corner, so heights are negative. Parts go from
    /// back to front: the roof hides the chimney's foot, and Front covers the lower wall.
    /// </summary>
    static void House(Gouache paint, float x, float ground, float w, float h, Trade trade)
    {
        using var place = paint.At(x, ground);
        paint.Fill(paint.Box(0.7f * w, -h - 66, 20, 50), trade.Roof.Shade);
        paint.Fill(paint.Box(0, -h, w + 0.5f, h), trade.Wall);
        paint.Fill(paint.Group(paint.Box(w - 7, -h, 7, h), paint.Box(0, -h, w, 10)), trade.Wall.Shade);
        paint.Fill(paint.Polygon(FormattableString.Invariant($"-7,{-h} 18,{-h - 46} {w - 18},{-h - 46} {w + 7},{-h}")), trade.Roof);
        paint.Fill(paint.Box(-7, -h - 3, w + 14, 7, 2), Pigment.Cream);

        // Rows of windows start 26 below the eaves and step down by 78 while they clear the ground
        // floor. A height of 300 gives -274 and -196, two rows; 286 gives -260 alone, as -182 is
        // past the limit of -192.
        for (float y = 26 - h; y < -FrontHeight - 60; y += 78)
        {
            foreach (float middle in (float[])[0.27f * w, 0.73f * w])
            {
                paint.Fill(paint.Box(middle - 20, y, 40, 52, 3), Pigment.Cream);
                paint.Fill(paint.Group(paint.Box(middle - 16, y + 4, 15, 44), paint.Box(middle + 1, y + 4, 15, 44)), "#8FAFC0");
                paint.Fill(paint.Box(middle - 24, y + 50, 48, 6, 2), trade.Wall.Shade);
            }
        }
        Front(paint, w, trade);
    }

    /// <summary>The ground floor: a window under an awning, and the door.</summary>
    static void Front(Gouache paint, float w, Trade trade)
    {
        // The 74 is 12 before the window, 12 after it and 50 for the door.
        float glass = w - 74;
        paint.Fill(paint.Box(0, -FrontHeight, w + 0.5f, FrontHeight), trade.Front);
        paint.Fill(paint.Box(-3, -FrontHeight - 5, w + 6, 9, 2), trade.Front.Light);
        paint.Fill(paint.Box(0, -10, w, 10), trade.Front.Shade);

        paint.Fill(paint.Box(12, -96, glass, 70, 3), Pigment.Cream);
        var pane = paint.Box(16, -92, glass - 8, 62, 2);
        paint.Fill(pane, Lamplight);
        using (paint.Inside(pane))
        {
            paint.Fill(paint.Box(16, -42, glass, 12), Wares.Wood);
            // Wares are about 22 wide, so steps of 26 leave a small gap. A house of 186 has a
            // glass of 112, which puts them at 32, 58, 84 and 110; the pane cuts off what passes
            // 120.
            for (float x = 32; x < glass; x += 26)
                paint.Put(trade.Ware, x, -42);
            paint.Line("20,-20 70,-110", "#FFFFFF", 14, 0.16f);
        }

        paint.Fill(paint.Box(w - 50, -104, 38, 104, 2), Pigment.Cream);
        paint.Fill(paint.Box(w - 46, -100, 30, 100, 1), trade.Front.Shade);
        paint.Fill(paint.Box(w - 41, -94, 20, 44, 2), Lamplight);
        paint.Fill(paint.Disc(w - 42, -40, 2), Pigment.Gold);

        // The | 1 makes the count odd, so both outer stripes take the awning's colour: a glass of
        // 112 gives 8, then 9 stripes of 122 / 9 = 13.6.
        int stripes = (int)(glass / 13) | 1;
        float stripe = (glass + 10) / stripes;
        paint.Fill(paint.Box(12, -84, glass, 8), Scenery.Shadow, 0.16f);
        for (int i = 0; i < stripes; i++)
        {
            var colour = i % 2 == 0 ? trade.Awning : "#FFF6E2";
            float x = 7 + i * stripe;
            paint.Fill(paint.Box(x, -112, stripe + 0.4f, 24), colour);
            paint.Fill(paint.Box(x, -94, stripe, 11, stripe / 2), colour.Shade);
        }
    }

    static void Loaves(Gouache paint)
    {
        paint.Fill(paint.Oval(0, -7, 11, 7), "#C98646");
        paint.Line("-5,-11 -2,-5|1,-12 4,-6", "#F3D9A4", 1.6f);
    }

    static void Blooms(Gouache paint)
    {
        paint.Fill(paint.Group(paint.Disc(-5, -14, 6), paint.Disc(5, -14, 6), paint.Disc(0, -19, 6)), Leaves);
        paint.Fill(paint.Group(paint.Disc(-5, -17, 3), paint.Disc(5, -15, 3), paint.Disc(1, -22, 3)), "#EE7B6E");
        paint.Fill(paint.Polygon("-6,-9 6,-9 4,0 -4,0"), "#CC6F47");
    }

    static void Books(Gouache paint)
    {
        foreach (var (x, height, colour) in ((float, float, Pigment)[])[(-9, 22, "#C8553F"), (-3, 19, "#E8BC56"), (3, 24, "#5F9E93")])
            paint.Fill(paint.Box(x, -height, 5.4f, height, 1), colour);
    }

    static void Cups(Gouache paint)
    {
        paint.Line(paint.Disc(7, -9, 4), "#FFFAEE", 2);
        paint.Fill(paint.Box(-7, -15, 14, 13, 4), "#FFFAEE");
        paint.Fill(paint.Box(-10, -2.4f, 20, 2.4f, 1), "#D9825A");
    }

    static void Bolts(Gouache paint)
    {
        foreach (var (y, colour) in ((float, Pigment)[])[(-7, "#B95A6E"), (-14, "#E8BC56"), (-21, "#5F86A8")])
            paint.Fill(paint.Box(-11, y, 22, 6.4f, 3), colour);
    }

    static void Bucket(Gouache paint, Pigment flowers)
    {
        paint.Fill(paint.Oval(4, 0, 15, 3), Scenery.Shadow, 0.2f);
        paint.Solid(paint.Group([.. Enumerable.Range(0, 5).Select(i => paint.Disc(-12 + 6 * i, -31 - i % 2 * 5, 8))]), Leaves, 2);
        for (int i = 0; i < 5; i++)
            Headgear.Blossom(paint, -12 + 6 * i, -35 - i % 2 * 6, 4.4f, flowers);
        // Painted last, the pail hides the lower leaves, and the flowers seem to grow out of its
        // rim.
        paint.Solid(paint.Polygon("-12,-25 12,-25 9,0 -9,0"), Wares.Steel, 3, rim: true);
    }

    static void Bench(Gouache paint)
    {
        paint.Fill(paint.Oval(8, 0, 62, 5), Scenery.Shadow, 0.2f);
        // side mirrors the legs. Invariant matters for whole numbers too, as some cultures write
        // the minus sign with another character.
        foreach (int side in (int[])[-1, 1])
            paint.Cord(paint.Trace(FormattableString.Invariant($"{44 * side},0 {44 * side},-56|{34 * side},0 {34 * side},-22")), "#3F5658", 3);
        foreach (float y in (float[])[-56, -42, -25])
            paint.Solid(paint.Box(-54, y, 108, 9, 2), Wares.Wood, 2, rim: true);
    }

    static void Table(Gouache paint)
    {
        paint.Fill(paint.Oval(8, 0, 66, 5), Scenery.Shadow, 0.2f);
        foreach (int side in (int[])[-1, 1])
        {
            // side turns each chair towards the table: the back stands outside at 58, the front
            // leg inside at 34.
            float x = 44 * side, back = 58 * side;
            paint.Cord(paint.Trace(FormattableString.Invariant($"{x - 10 * side},0 {x - 10 * side},-26|{back},0 {back},-62")), "#3F5658", 2.4f);
            paint.Solid(paint.Box(x - 15, -30, 30, 6, 2), Wares.Red, 1.5f);
            paint.Solid(paint.Box(back - 3, -62, 6, 22, 2), Wares.Red, 1.5f);
        }
        paint.Cord(paint.Trace("0,-44 0,-2|-13,0 0,-5 13,0"), "#3F5658", 3);
        paint.Solid(paint.Box(-29, -49, 58, 6, 3), Pigment.Cream, 2);
        paint.Put(Cups, -10, -49, 0.9f);
        paint.Put(Wares.Plant, 12, -49, 0.42f);
    }

    static void PostBox(Gouache paint)
    {
        paint.Fill(paint.Oval(6, 0, 24, 4), Scenery.Shadow, 0.2f);
        paint.Solid(paint.Box(-16, -82, 32, 80, 3), Wares.Red, 4, rim: true);
        paint.Solid(paint.Svg("M-19 -80 A19 15 0 0 1 19 -80 Z"), Wares.Red, 3, rim: true);
        paint.Fill(paint.Box(-10, -70, 20, 4, 2), Pigment.Dark);
        paint.Fill(paint.Box(-9, -58, 18, 14, 1), Pigment.Cream);
        paint.Solid(paint.Box(-19, -6, 38, 7, 2), Wares.Red, 2);
    }

    /// <param name="Ware">What its window shows, a row of them.</param>
    sealed record Trade(Pigment Wall, Pigment Roof, Pigment Front, Pigment Awning, Action<Gouache> Ware);
}
