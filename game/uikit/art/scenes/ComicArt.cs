/*
 * Paints the five pictures of the opening comic, back to front, in units where a plain picture is
 * 450 wide. Paths pairs the paths in Frames with the routines in Story by position and hands out
 * functions that paint on demand; Wide paints one frame with more room at both sides. Both go
 * through View, which gives the visible rectangle, and Framed, which shifts the canvas, runs the
 * routine and adds the border. The routines keep the middle at the same coordinates in every view
 * and add things beyond it when IsWide holds.
 */
using SkiaSharp;
using static Velmora.UIKit.Scenery;
using static Velmora.UIKit.Stance;

namespace Velmora.UIKit;

/// <summary>The opening comic: an evening's arrival, a night's work, the first ring of the bell. The cat is always there first.</summary>
static class ComicArt
{
    /// <summary>Of a picture in a column, in its own units.</summary>
    public const float Width = 450;

    /// <summary>
    /// A plain picture comes out 450 × 2.4 = 1080 pixels across. Wide takes this as its upper
    /// limit, so a stretched picture can be coarser than a plain one but not finer.
    /// </summary>
    const float PixelsPerUnit = 2.4f;

    static readonly Pigment Wall = "#A9BA8C", Dust = "#FBEBD0";

    /// <summary>The ratio is the picture's height over its width.</summary>
    public static readonly (string Picture, float Ratio)[] Frames =
    [
        ("Comic/intro_01_skid", 0.4229249f),
        ("Comic/intro_02_shop", 1.1175889f),
        ("Comic/intro_03_boxes", 0.5079051f),
        ("Comic/intro_04_lamp", 0.77964425f),
        ("Comic/intro_05_bell", 0.263834f),
    ];

    /// <summary>
    /// Runs parallel to Frames by position. Zip stops at the shorter of the two and Wide indexes
    /// both with the same number, so a new picture needs an entry at the same place in each.
    /// </summary>
    static readonly Action<Gouache, SKRect>[] Story = [Skid, Shop, Boxes, Lamp, Bell];

    /// <summary>
    /// Enumerating this paints nothing; a picture is painted when its function is called. With no
    /// extra room view.Left is zero, so the routines take their narrow form.
    /// </summary>
    public static IEnumerable<(string Path, Func<Texture> Paint)> Paths =>
        Frames.Zip(Story, (frame, draw) => (frame.Picture, (Func<Texture>)(() => Framed(View(frame.Ratio, 0), PixelsPerUnit, draw))));

    /// <summary>A picture that sees more to both sides, and so is <paramref name="stretch"/> times as wide for its height.</summary>
    public static Texture Wide(int frame, float stretch, float pixelsPerUnit) =>
        Framed(View(Frames[frame].Ratio, (stretch - 1) * Width / 2), MathF.Min(pixelsPerUnit, PixelsPerUnit), Story[frame]);

    /// <summary>
    /// SKRect takes left, top, right and bottom, so the extra room goes on both sides and the
    /// height stays. A stretch of 2 gives 225 more on each side: the view runs from -225 to 675,
    /// and its middle is still at 225.
    /// </summary>
    static SKRect View(float ratio, float more) => new(-more, 0, Width + more, Width * ratio);

    /// <summary>
    /// The canvas begins at 0 but a widened view begins left of it, so the shift comes first and
    /// lets the routines keep their own coordinates. The border comes last because they draw past
    /// the edges.
    /// </summary>
    static Texture Framed(SKRect view, float pixelsPerUnit, Action<Gouache, SKRect> draw) =>
        Picture(view.Width, view.Height, pixelsPerUnit, paint =>
        {
            paint.Canvas.Translate(-view.Left, 0);
            draw(paint, view);
            // Set in by 2.5, which leaves room for the outer half of the line of width 4 that is
            // drawn along it below.
            var edge = paint.Box(view.Left + 2.5f, 2.5f, view.Width - 5, view.Height - 5, 9);
            // The shape given to Cut is what lies outside the rounded box, and it reaches 5 beyond
            // the picture so that no sliver is missed at the rim. The border line follows and
            // covers the seam.
            new Easel(paint.Canvas).Cut(paint.Without(paint.Box(view.Left - 5, -5, view.Width + 10, view.Height + 10), edge));
            paint.Line(edge, "#FBF3E1", 4);
        });

    /// <summary>
    /// For a plain picture Left is minus zero, which does not count as below zero. Any stretch
    /// above 1, however slight, switches the extra things on.
    /// </summary>
    static bool IsWide(SKRect view) => view.Left < 0;

    /// <summary>
    /// Depth comes from the order of painting alone. The sky goes down to 140 and the houses to 134
    /// while the street starts at 132, so the street covers their lower edges and leaves no gap.
    /// </summary>
    static void Skid(Gouache paint, SKRect view)
    {
        Sky(paint, view, 140, "#F6BE9E", "#FFE9B6");
        paint.Glow(view.Left + 30, 40, 150, "#FFF0C0", 0.9f);
        Cloud(paint, 392, 34, 0.6f, "#FFF3DC", "#F6CDB0");
        if (IsWide(view))
        {
            Cloud(paint, -30, 44, 0.5f, "#FFF3DC", "#F6CDB0");
            // Fills the added room on the left. The main row starts at -14 in both forms, so the
            // middle keeps the same houses; it is painted later and covers what the last house
            // here pushes past -14.
            Terrace(paint, view.Left - 20, -14, 134, 0.56f, "#FBD9B0", 0.55f, first: 2);
        }
        Terrace(paint, -14, view.Right, 134, 0.56f, "#FBD9B0", 0.55f);
        Street(paint, view, 132, 141);
        if (IsWide(view))
        {
            paint.Put(Tree, -38, 139, 0.5f);
            paint.Put(StreetLamp, 496, 142, 0.5f);
            // The two tracks of the narrow picture begin at -5,168 and 20,177. These segments end
            // at those points and carry the tracks on to the left edge, so the two sets of numbers
            // must change together.
            paint.Line(paint.Group(paint.Segment(view.Left, 166, -5, 168), paint.Segment(view.Left, 174, 20, 177)), "#5E4A4C", 3.4f, 0.55f);
        }
        paint.Put(Tree, 432, 139, 0.5f);
        paint.Line("-5,168 90,173 160,174|20,177 140,179 250,177", "#5E4A4C", 3.4f, 0.55f);
        paint.Line("14,62 72,62|30,78 92,78|8,96 62,96|40,112 84,112", "#FFFAEE", 2.4f, 0.9f);
        paint.Fill(paint.Oval(212, 176, 80, 5), Shadow, 0.25f);
        Puff(paint, 176, 176, 2f, -1, Dust);
        // The turn of 13 degrees pivots on the foot of the front wheel, so the rear wheel, 250
        // behind it, lifts by about 250 × sin 13° × 0.345 = 19 units.
        paint.Put(Scooter, 268, 176, 0.345f, 13);
        Puff(paint, 262, 180, 0.6f, -1, Dust);
        paint.Line("268,22 288,14 308,15|300,58 320,52 338,55", "#FFFAEE", 1.6f, 0.9f);
        paint.Put(Wares.AlarmClock, 320, 38, 0.62f, 38);
        paint.Put(Wares.Spanner, 358, 66, 0.55f, 40);
        paint.Fill(paint.Oval(336, 177, 26, 3.6f), Shadow, 0.25f);
        paint.Put(cat => Inky.Sitting(cat, Moods.Serious), 328, 174, 0.78f);
    }

    /// <summary>With its rider and all he owns, the front wheel on the origin.</summary>
    static void Scooter(Gouache paint)
    {
        Pigment enamel = "#7DBDB0";
        // A radius of 42 round a centre at -42 rests both wheels on y = 0, so the scooter can be
        // placed by the height of the road.
        foreach (float x in (float[])[-250, 0])
        {
            paint.Solid(paint.Disc(x, -42, 42), "#4C4046", 5);
            paint.Solid(paint.Disc(x, -42, 22), Pigment.Cream, 4);
            paint.Fill(paint.Disc(x, -42, 6), "#8A8078");
        }
        paint.Put(Wares.Carton(130, 92), -312, -158, 1, -2);
        paint.Put(Wares.Carton(104, 72), -300, -256, 1, 6);
        paint.Put(Wares.Television, -284, -338, 1.6f, 16);
        paint.Cord(paint.Trace("-376,-154 -240,-154"), Wares.Steel, 8);
        var body = paint.Curve(
            "-326,-52! -312,-112 -256,-142 -160,-138! -150,-76 -84,-72 -58,-130 -54,-214! -26,-214! -16,-130 -48,-50 -84,-38! -190,-38!");
        paint.Solid(body, enamel, 10, rim: true);
        paint.Solid(paint.Curve("-52,-56! -36,-94 8,-102 48,-70! 0,-74"), enamel, 6, rim: true);
        paint.Line("-290,-92 -236,-92|-294,-76 -232,-76", enamel.Line, 4, 0.6f);
        paint.Solid(paint.Box(-250, -160, 118, 26, 13), Actors.Leather, 5);
        paint.Solid(paint.Band("-176,-166,28 -100,-158,21 -66,-84,16"), Actors.Denim, 6);
        paint.Solid(paint.Moved(paint.Curve("-17,2! -16,-18 4,-22 30,-13 38,2!"), -56, -60, -34), Actors.Leather, 4, rim: true);
        paint.Solid(paint.Oval(-30, -220, 30, 19), enamel, 5, rim: true);
        paint.Flat(paint.Oval(-3, -220, 9, 16), "#FFF0B8");
        Arm far = new(new(84, 76), new(116, 72), Hands.Grip, 8), near = new(new(-6, 98), new(-84, 88), Hands.Grip, 186, Turned: true);
        Actors.Bust(paint, Actors.Nam, new(Moods.Surprised, near, far, Tilt: -6, Lean: -5, Shrug: 6) { Turn = 0.6f, Hem = 140 }, -166,
            -300, 1);
    }

    static void Shop(Gouache paint, SKRect view)
    {
        Sky(paint, view, 340, "#9C8CC0", "#F2A89A", "#FFDC9A");
        paint.Glow(34, 176, 200, "#FFE29A", 1);
        paint.Fill(paint.Disc(34, 176, 24), "#FFF8DC");
        Cloud(paint, 50, 70, 0.9f, "#FBD2BE", "#CF9CB4");
        Birds(paint, 30, 112, "#7A5674");
        if (IsWide(view))
        {
            Cloud(paint, 500, 120, 1.1f, "#FBD2BE", "#CF9CB4");
            Terrace(paint, view.Left - 40, -30, 330, 0.72f, "#F2BCA4", 0.62f, first: 1);
        }
        Terrace(paint, -30, view.Right, 330, 0.72f, "#F2BCA4", 0.62f, first: 3);
        if (IsWide(view))
            Terrace(paint, view.Left - 50, 10, 440, 1.3f, "#F2BCA4", 0.3f, first: 2);
        // The right limit is where houses stop beginning, not where they end. The first is 70 ×
        // 1.3 = 91 wide, so a second still begins at 101 and runs to about 209; the shop is
        // painted later, over what reaches in.
        Terrace(paint, 10, 120, 440, 1.3f, "#F2BCA4", 0.3f);
        Terrace(paint, 400, view.Right, 440, 1.6f, "#F2BCA4", 0.3f, first: 5);
        Street(paint, view, 438, 474);
        if (IsWide(view))
        {
            paint.Put(Tree, -36, 452, 1.05f);
            paint.Put(StreetLamp, 488, 462, 0.95f);
        }
        paint.Put(ShopFront.Shut, 272, 438, 0.9f);
        // A carton stands on its origin, so the top of this one is at 464 - 36 = 428, which is the
        // y of the carton stacked on it. The other stacks in these pictures follow the same sum.
        paint.Put(Wares.Carton(50, 36), 246, 464);
        paint.Put(Wares.Carton(38, 28), 249, 428, 1, -4);
        paint.Put(Wares.AlarmClock, 288, 466, 0.6f);
        // Lies over the street and the shop but not over the sunbeam, the cat and Nam, which come
        // after it and keep their own colours. Its reach grows with the room added on the left.
        paint.Gloom(110, 250, 420 - view.Left, "#FFFAEC", "#F9DEC4", "#C4AAC8");
        Pigment sun = "#FFC46B";
        // Both shapes share the slanted edge from 34,176 to 640,503, where 503 is the height of
        // the picture. That edge crosses x = 450 at about y = 400, which is where the narrow shape
        // is cut off.
        string beam = IsWide(view) ? "34,176 340,503 640,503" : "34,176 340,503 450,503 450,400";
        paint.Fade(paint.Polygon(beam), SKBlendMode.Screen, sun.With(0.34f), sun.With(0.2f), sun.With(0));
        paint.Glow(364, 380, 100, sun, 0.4f);
        paint.Put(cat => Inky.Sitting(cat, Moods.Neutral), 364, 433, 0.66f);
        Motes(paint, new SKRect(200, 270, 420, 440), 26);
        Arm withKey = new(new(62, 112), new(100, 74), Hands.Grip, 6) { Holds = Wares.Key };
        Actors.Bust(paint, Actors.Nam, new(Moods.Thinking, Hanging, withKey, Tilt: -9, Lean: -2) { Turn = 0.6f }, 86, 392, 0.88f);
    }

    static void Boxes(Gouache paint, SKRect view)
    {
        Room(paint, floor: 184, view);
        if (IsWide(view))
        {
            paint.Put(Wares.Carton(64, 44), -52, 206);
            paint.Put(Wares.Carton(50, 36), -58, 162, 1, -3);
            paint.Put(Wares.Carton(72, 50), 506, 210);
            paint.Put(Wares.Television, 506, 160, 0.7f);
        }
        // The frame of the opening, 6 larger than it at the left, top and right. The frame is
        // painted before the gloom and the outdoors after it, so the outdoors keeps its own
        // colours.
        paint.Flat(paint.Box(14, 18, 84, 166, 2), Pigment.Cream);
        Shelf(paint, 330, 66, 120);
        paint.Put(Wares.Telephone, 412, 66, 0.8f);
        var sheet = paint.Curve("352,196! 358,130 372,108 420,104 456,108! 456,198! 426,192 402,200 378,193");
        paint.Lay(sheet, "#E6DFD2", 7);
        paint.Line("380,122 374,186|410,120 406,190|436,122 438,186", "#A89C90", 1.2f, 0.7f);
        paint.Gloom(90, 120, 380, "#FFE6C8", "#C4A8B0", "#6E6494");
        using (paint.At(view.Right - 4, 4, 1.3f, 90))
            Wares.Cobweb(paint);

        paint.Fade(paint.Box(20, 24, 72, 160), SKBlendMode.SrcOver, Easel.Tone("#F6A892"), Easel.Tone("#FFE9B0"));
        // Terrace finishes each house it begins: started at 4, the row runs to about 117, past the
        // right side of the opening at 92. The clip holds it in.
        using (paint.Inside(paint.Box(20, 24, 72, 160)))
            Terrace(paint, 4, 92, 184, 0.5f, "#FFD9A4", 0.62f);
        paint.Solid(paint.Polygon("20,24 -4,8 -4,206 20,184"), "#B04A38", 2);
        Pigment sun = "#FFC880";
        // The light on the floor starts from the foot of the opening, 20 to 92 at y = 184. The
        // next shape starts from its right side and shares the corner at 380,230, so moving the
        // opening means moving both.
        paint.Fade(paint.Polygon("20,184 92,184 380,230 90,230"), SKBlendMode.Screen, sun.With(0.75f), sun.With(0.35f));
        paint.Fade(paint.Polygon("92,24 380,230 92,184"), SKBlendMode.Screen, sun.With(0.3f), sun.With(0.1f));
        Motes(paint, new SKRect(96, 60, 240, 190), 30);

        Actors.Standing(paint, Actors.Nam, Of(Actors.Nam, Moods.Surprised) with { Turn = 0.55f, Lean = -5, Tilt = -4 }, 156, 212, 0.45f,
            Actors.Denim);
        paint.Fill(paint.Oval(300, 213, 78, 7), Shadow, 0.3f);
        paint.Put(Wares.Carton(112, 58), 284, 212);
        using (paint.At(286, 152, degrees: -4))
            OpenCarton(paint);
        paint.Put(Wares.AlarmClock, 350, 122, 0.6f, 34);
        paint.Put(Wares.Screwdriver, 226, 74, 0.62f, -130);
        Puff(paint, 232, 216, 0.85f, -1, Dust);
        Puff(paint, 336, 216, 1.1f, 1, Dust);
        paint.Line("222,150 212,144|221,166 208,165|348,150 359,143|350,166 363,164|268,42 263,32|284,37 284,25|300,41 306,31", Dust, 2);
    }

    /// <summary>
    /// The order puts the cat in the box: flaps behind, then the cat, then the carton over its
    /// lower body, and last the paws at -47, just on the rim of a carton 48 high.
    /// </summary>
    static void OpenCarton(Gouache paint)
    {
        foreach (var flap in paint.Pair(paint.Polygon("42,-48 62,-70 68,-62 44,-42")))
            paint.Solid(flap, Wares.Cardboard.Light, 1.5f);
        paint.Put(cat => Inky.Sitting(cat, Moods.Happy), 4, -24, 1.05f);
        Wares.Carton(88, 48)(paint);
        foreach (var paw in paint.Pair(paint.Oval(13, -47, 6.4f, 5.4f)))
            paint.Flat(paw, Pigment.Cream);
    }

    static void Lamp(Gouache paint, SKRect view)
    {
        // Sets only the bench itself. The mat, the tools, the cat and the foot of the lamp have
        // heights of their own and do not follow when this changes.
        const float bench = 256;
        Room(paint, floor: 320, view);
        Shelf(paint, 196, 62, 260);
        paint.Put(Wares.Television, 240, 62, 0.85f);
        paint.Put(Wares.Toaster, 300, 62, 0.9f);
        paint.Put(Wares.AlarmClock, 350, 62, 0.9f);
        paint.Put(Wares.Telephone, 404, 62, 0.95f);
        paint.Lay(paint.Box(14, 22, 82, 112, 3), Pigment.Cream);
        paint.Lay(paint.Box(9, 132, 92, 7, 2), Pigment.Cream);
        Pigment light = "#FFD070";
        // The first of two glooms. It tones the room before the cone of light and Nam are painted;
        // the second goes over the bench and its things as well.
        paint.Gloom(300, 190, 260, "#FFD49A", "#F6CCA8", "#D2C4D2");
        paint.Fade(paint.Polygon("284,130 358,156 384,258 196,258"), SKBlendMode.Screen, light.With(0.85f), light.With(0.4f));
        paint.Cord(paint.Trace("292,124 277,160 266,200"), Pigment.Gold, 1.2f);
        Arm pulling = new(new(74, 110), new(112, 78), Hands.Grip, -30);
        Actors.Bust(paint, Actors.Nam, new(Moods.Happy, OnHip, pulling, Tilt: 7, Lean: 2) { Turn = 0.5f }, 152, 146, 0.86f);

        // Comes after Nam, so that the bench hides the lower end of the bust. With its front below
        // it reaches 256 + 76 + 30 = 362, past the picture's height of about 351.
        paint.Solid(paint.Box(view.Left - 5, bench, view.Width + 10, 76), Wares.Wood, 0, rim: true);
        paint.Flat(paint.Box(view.Left - 5, bench + 76, view.Width + 10, 30), Wares.Wood.Shade.Shade);
        paint.Line("0,272 60,270 130,273|10,318 70,320 110,317|400,300 450,302", Wares.Wood.Line, 1, 0.35f);
        var mat = paint.Polygon("150,264 384,264 408,322 122,322");
        paint.Lay(mat, "#3F6C96", 2);
        // Seven lines split the mat into eight strips. The far edge gives 234 / 8, about 29.2
        // each, and the near edge 286 / 8, about 35.7, so the lines spread towards the viewer.
        for (int i = 1; i < 8; i++)
            paint.Line(paint.Segment(150 + 29.2f * i, 264, 122 + 35.7f * i, 322), "#BFD8EA", 0.8f, 0.4f);
        paint.Line("142,281 391,281|133,300 399,300", "#BFD8EA", 0.8f, 0.4f);
        paint.Fade(paint.Oval(280, 292, 122, 33), SKBlendMode.Screen, light.With(0.6f), light.With(0.4f));
        if (IsWide(view))
        {
            paint.Put(Wares.Plant, -44, 286, 1.3f);
            paint.Put(Wares.Carton(78, 54), 506, 292);
            paint.Put(Wares.Toaster, 504, 238);
        }
        paint.Put(Wares.Radio, 70, 296, 1.45f);
        paint.Put(Wares.Screwdriver, 176, 304, 1, -14);
        paint.Put(Wares.Spanner, 366, 308, 0.8f, 12);
        paint.Fill(paint.Oval(284, 301, 56, 8), Shadow, 0.3f);
        paint.Put(Inky.Asleep, 282, 297, 1.2f);
        paint.Solid(paint.Svg("M392 276 a28 13 0 0 1 56 0 Z"), "#35568A", 3, rim: true);
        paint.Cord(paint.Trace("420,264 432,168! 346,104"), Pigment.Gold, 5);
        paint.Solid(paint.Disc(432, 168, 6), "#35568A", 2);
        // What comes after this is left out of the gloom: the night sky, the head of the lamp, its
        // glow and the motes. Anything meant to look lit belongs below it.
        paint.Gloom(244, 190, 300, "#FFFFFF", "#FFFAEC", "#F6DCC4", "#9C8CB0", "#5A5894");

        NightWindow(paint);
        using (paint.At(322, 142, degrees: 19))
        {
            paint.Solid(paint.Mirrored("0,-58 9,-56 11,-44! 30,-28 41,0! 0,-4"), "#35568A", 5, rim: true);
            paint.Flat(paint.Oval(0, 0, 41, 9), "#FFDF94");
            paint.Fill(paint.Oval(0, 2, 14, 10), "#FFFDF0");
        }
        paint.Glow(318, 154, 64, light, 0.7f);
        Motes(paint, new SKRect(250, 170, 360, 250), 16);
    }

    /// <summary>
    /// Paints only the panes, so the cream frame must be there already. Panes of 33 by 48 at steps
    /// of 37 and 52 leave strips of 4 that show as its bars. The moon and stars are not clipped,
    /// and so must keep within a pane.
    /// </summary>
    static void NightWindow(Gouache paint)
    {
        // The remainder picks the column and the whole division the row: i = 3 gives x = 20 + 37 =
        // 57 and y = 28 + 52 = 80.
        for (int i = 0; i < 4; i++)
            paint.Fill(paint.Box(20 + i % 2 * 37, 28 + i / 2 * 52, 33, 48, 1.5f), i < 2 ? "#2F3C72" : "#3A4884");
        paint.Fill(paint.Without(paint.Disc(37, 52, 11), paint.Disc(43, 48, 10)), "#FFF0BE");
        foreach (var (x, y) in ((float, float)[])[(68, 40), (80, 62), (30, 94), (45, 114), (74, 100)])
            paint.Fill(paint.Svg(Sketch.Twinkle(x, y, 3)), "#FFF0BE");
    }

    static void Bell(Gouache paint, SKRect view)
    {
        const float counter = 100;
        paint.Fill(paint.Box(view.Left, 0, view.Width, view.Height), "#C4D09C");
        // Sixteen steps of 22.5 degrees make the full circle. Each ray opens about 12 degrees,
        // which leaves gaps of about 10 between them.
        for (int i = 0; i < 16; i++)
            paint.Fill(paint.Moved(paint.Polygon("0,0 640,-68 640,68"), 250, 80, 22.5f * i), "#FFF3C4", 0.4f);
        paint.Glow(250, 76, 150, "#FFE9A8", 0.9f);
        Actors.Bust(paint, Actors.Nam, Of(Actors.Nam, Moods.Laugh) with { Turn = 0.5f, Tilt = -7, Lean = -2 }, 72, 78, 0.56f);
        Actors.Bust(paint, Actors.Customer("walter"), new(Moods.Surprised, Hanging, Hanging, Tilt: 5, Shrug: 8) { Turn = -0.55f }, 386,
            78, 0.56f);
        // Painted over both busts to hide where they end, and before the goods, the bell and the
        // cat that stand on it. It runs to 130, past the picture's height of about 119.
        paint.Solid(paint.Box(view.Left - 5, counter, view.Width + 10, 30), "#D9995A", 0, rim: true);
        if (IsWide(view))
        {
            paint.Put(Wares.Plant, -40, 106, 0.8f);
            paint.Put(Wares.Telephone, 492, 106, 0.8f);
        }
        paint.Line("10,109 90,111 150,108|280,111 360,109 440,112", "#A96C38", 1, 0.5f);
        paint.Put(Wares.Carton(46, 32), 330, 106);
        paint.Fill(paint.Oval(224, 106, 66, 4), Shadow, 0.18f);
        paint.Put(Wares.CounterBell, 250, 106, 1.25f);
        using (paint.At(186, 103, 1.08f))
        {
            // Mirrors the cat, so the x values below count the other way. The paw's end at -56,-39
            // lands at 186 + 56 × 1.08 = 246 and 103 - 39 × 1.08 = 61, over the bell at 250. The
            // paw goes first so that the body covers its root.
            paint.Canvas.Scale(-1, 1);
            Inky.Paw(paint, new(-10, -30), new(-56, -39));
            Inky.Sitting(paint, Moods.Happy);
        }
        paint.Line(paint.Svg("M279 66 q8 8 8 20 M288 58 q11 11 11 27 M262 50 l5 -13 M273 54 l11 -11 M249 48 l-2 -13"), "#C2611F", 2.4f);
    }

    static void Room(Gouache paint, float floor, SKRect view)
    {
        var (left, right, w) = (view.Left, view.Right, view.Width);
        paint.Fill(paint.Box(left, 0, w, floor), Wall);
        // Starting from a whole multiple of 28 keeps the stripes of the middle in place however
        // wide the view is: Left = 0 starts at 6, Left = -225 at 6 - 252 = -246, just out of
        // sight.
        for (float x = 6 + 28 * MathF.Floor(left / 28); x < right; x += 28)
            paint.Fill(paint.Box(x, 0, 12, floor), Wall.Light, 0.3f);
        paint.Flat(paint.Box(left - 5, floor - 46, w + 10, 46), Wares.Wood);
        for (float x = 10 + 24 * MathF.Floor(left / 24); x < right; x += 24)
            paint.Line(paint.Segment(x, floor - 44, x, floor), Wares.Wood.Line, 1, 0.4f);
        paint.Flat(paint.Box(left - 5, floor - 50, w + 10, 6), Wares.Wood.Light);
        paint.Flat(paint.Box(left - 5, floor, w + 10, view.Height), "#A0744E");
        // Boards lean away from the middle by 0.35 of their distance from it, for depth. The one
        // at 225 would run straight down; at 425 the lower end is 70 further right.
        for (float x = -40 + 40 * MathF.Floor(left / 40); x < right + 40; x += 40)
            paint.Line(paint.Segment(x, floor, x + (x - Width / 2) * 0.35f, view.Height), "#6A4630", 1, 0.4f);
    }

    /// <summary>
    /// The y is the top of the board, so goods put at the same y stand on it. The bracket goes
    /// first and the board covers its upper end.
    /// </summary>
    static void Shelf(Gouache paint, float x, float y, float w)
    {
        paint.Lay(paint.Moved(paint.Polygon("0,0 6,0 6,18 0,14"), x + 14, y + 6), Wares.Wood, 1.5f);
        paint.Lay(paint.Box(x, y, w, 7, 2), Wares.Wood);
    }
}
