/*
 * Paints one street corner in three weathers, sized to the window that shows it. Paths offers each
 * scene at the base size; Fitted registers a painter with Resources the first time a window size
 * is asked for, then loads the picture from there. Both end in Painted, which works out the zoom,
 * the visible rectangle and the pixel density. A scene lays down its sky, calls Corner for houses,
 * street and shop, and then adds light, people and weather, so the order of its calls matters.
 */
using SkiaSharp;
using static Velmora.UIKit.Scenery;
using static Velmora.UIKit.Stance;

namespace Velmora.UIKit;

/// <summary>
/// The day card's pictures, painted for the shape of the window. The shop and its people keep to the middle 475 by 844, the sky over it is
/// clear for the sign, the cobbles for the words; a wide window sees more of the street, a tall one more sky and cobbles.
/// </summary>
static class DayScenes
{
    /// <summary>
    /// Ground is the y on which the near houses and the shop stand, and Kerb the y where the
    /// pavement ends. People placed at about 700 are therefore on the pavement.
    /// </summary>
    const float Width = 475, Height = 844, Ground = 664, Kerb = 716, ShopX = Width / 2, ShopScale = 0.97f;

    /// <summary>What a tall window may cut off at the sides holds nobody.</summary>
    const float MostZoom = 1.09f;

    /// <summary>
    /// Limits the area of a picture in pixels. At the base size of 475 × 844 = 400,900 square units
    /// it allows the root of 3.2e6 / 400,900, about 2.8 pixels per unit.
    /// </summary>
    const float MostPixels = 3.2e6f;

    static readonly Dictionary<string, Action<Gouache, SKRect>> scenes = new()
    {
        ["Day/Tex/loading"] = Morning,
        ["Day/Tex/loading_afternoon"] = Afternoon,
        ["Day/Tex/loading_rain"] = Rain,
    };

    /// <summary>The pictures that have been asked for, each for a window of its own.</summary>
    [Lasts(As.Process)] static readonly HashSet<string> fitted = [];

    public static IEnumerable<(string Path, Func<Texture> Paint)> Paths =>
        scenes.Select(scene => (scene.Key, (Func<Texture>)(() => Painted(scene.Value, new Vector2(Width, Height), 2))));

    /// <summary>The picture at a path as the window needs it now; none when there is no such scene.</summary>
    public static Texture? Fitted(string path)
    {
        // Without a stage there is no window to measure, and an unknown path has no scene. Both
        // cases fall back to what Resources gives for the plain path.
        if (UiKit.World is not { } stage || !scenes.TryGetValue(path, out var scene))
            return Resources.Load<Texture>(path);
        var (window, pixelsPerUnit) = (stage.WindowSize, stage.pxPerStage);
        // The name carries the window's size in pixels, so a resized window gets a picture of its
        // own beside the earlier ones.
        string own = $"{path} {window * pixelsPerUnit}";
        // Add is true only for a name not met before, so each name gets one painter. The lambda
        // keeps the window and scale of this call, and must be registered before the Load that
        // follows.
        if (fitted.Add(own))
            Resources.AddPainter(own, () => Painted(scene, window, pixelsPerUnit));
        return Resources.Load<Texture>(own);
    }

    static Texture Painted(Action<Gouache, SKRect> scene, Vector2 window, float pixelsPerUnit)
    {
        // A tall window first enlarges the scene, then shows more of it. At 475 by 1000 the zoom
        // stops at 1.09 and the view is about 436 by 917, from 19.6 on the left and -36.7 at the
        // top. A window lower than 844 keeps zoom 1 and loses some at top and bottom.
        float zoom = Math.Clamp(window.Y / Height, 1, MostZoom);
        var seen = window / zoom;
        var view = SKRect.Create((Width - seen.X) / 2, (Height - seen.Y) / 2, seen.X, seen.Y);
        // One unit covers zoom stage units, hence the product. The area limit wins in large
        // windows: 1200 by 844 units get at most about 1.78 pixels per unit.
        return Picture(seen.X, seen.Y, MathF.Min(zoom * pixelsPerUnit, MathF.Sqrt(MostPixels / (seen.X * seen.Y))), paint =>
        {
            paint.Canvas.Translate(-view.Left, -view.Top);
            scene(paint, view);
        });
    }

    /// <summary>It sees past the houses next door.</summary>
    static bool Wide(SKRect view) => view.Left < -40;

    static void Morning(Gouache paint, SKRect view)
    {
        Sky(paint, view, 520, "#86BEDC", "#BFE0E6", "#FFF1CE");
        paint.Glow(view.Left + 20, 230, 240, "#FFF0B8", 0.9f);
        Cloud(paint, 60, 84, 1.2f, "#FFFDF4", "#DDEBEE");
        Cloud(paint, 440, 210, 1.1f, "#FFFDF4", "#DDEBEE");
        Cloud(paint, 400, 36, 0.7f, "#FFFDF4", "#DDEBEE");
        Birds(paint, 28, 262, "#5E7890");
        // Needs the finished sky beneath it and has to come before the people, because it fills
        // the view from the pavement down.
        Corner(paint, view, "#E3EEE6", cloud: 1, "#FFFDF4", "#DDEBEE");
        Sunbeams(paint, view, "#FFF0C0", 0.2f);
        paint.Put(cat => Inky.Sitting(cat, Moods.Happy), 358, Ground - 3, 0.62f);
        Actors.Standing(paint, Actors.Nam, new(Moods.Happy, Waving, Holding(Belongings.Cup), Tilt: -5), 300, 698, 0.36f, Actors.Denim);
        var zoe = Actors.Customer("zoe");
        Arm carrying = new(new(64, 112), new(52, 150), Hands.Grip, 150, Turned: true);
        // Both arms share one pose, but only this copy holds the carton; otherwise it would be
        // drawn twice.
        var parcel = carrying with { Holds = held => held.Put(Wares.Carton(104, 76), -34, 4) };
        Actors.Standing(paint, zoe, new(Moods.Neutral, parcel, carrying, Tilt: 4) { Turn = 0.45f }, 76, 708, 0.37f, "#4A4A5E");
    }

    static void Afternoon(Gouache paint, SKRect view)
    {
        Sky(paint, view, 520, "#7EC2EC", "#BFE6F2", "#FFF0C0");
        paint.Glow(view.Left + 36, 190, 260, "#FFEDA8", 1);
        paint.Fill(paint.Disc(view.Left + 36, 190, 30), "#FFFBE4");
        Cloud(paint, 70, 268, 1.1f, "#FFF8E2", "#E6E4D8");
        Cloud(paint, 430, 80, 1.3f, "#FFFAEC", "#D6E4E6");
        Cloud(paint, 450, 262, 0.7f, "#FFF8E2", "#E6E4D8");
        Birds(paint, 404, 300, "#5E7890");
        Corner(paint, view, "#F2E2BC", cloud: 1, "#FFF8E2", "#E6E4D8");
        paint.Gloom(view.Left + 30, 200, 325 + view.Width, "#FFFEF6", "#FFF8E8", "#FFEFDC");
        Sunbeams(paint, view, "#FFD488", 0.26f);
        paint.Put(Inky.Asleep, 170, 509, 0.7f);
        // The long shadows lie under the three people painted below and use the same x values, so
        // a person who moves needs the shadow moved too.
        foreach (float x in (float[])[76, 146, 338])
            paint.Fill(paint.Moved(paint.Curve("-14,0! 14,-2! 110,44 128,64 96,62"), x, 702), Shadow, 0.2f);
        Person phuc = Actors.Customer("phuc"), toby = Actors.Customer("toby"), hanh = Actors.Customer("hanh");
        Actors.Standing(paint, phuc, new(Moods.Happy, OnHip, phuc.Habit.Right, Tilt: 5) { Turn = 0.4f }, 76, 706, 0.37f, "#7A6450");
        Actors.Standing(paint, toby, Of(toby, Moods.Laugh), 146, 708, 0.3f, Actors.Denim);
        Actors.Standing(paint, hanh, Of(hanh, Moods.Happy), 338, 704, 0.35f, "#4A3E52");
    }

    static void Rain(Gouache paint, SKRect view)
    {
        Sky(paint, view, 520, "#9CACC2", "#C4D0D8", "#DDE2DE");
        Cloud(paint, 60, 96, 1.9f, "#B4BED0", "#8894AE");
        Cloud(paint, 420, 60, 1.7f, "#A9B4C8", "#8490AA");
        Cloud(paint, 440, 250, 1.3f, "#C9D0DA", "#A4B0C2");
        Cloud(paint, 20, 280, 1, "#D2D8DE", "#B0BAC8");
        Corner(paint, view, "#C4CED6", cloud: 1.5f, "#B4BED0", "#8C98B0");
        paint.Gloom(220, 600, 560, "#F0E8E8", "#BCC4DC", "#C9D2E2");
        // Takes the same place and scale as the shop front in Corner, so that the lights fit it.
        // They come after the gloom, which would otherwise lie over them.
        paint.Put(ShopFront.Lights, ShopX, Ground, ShopScale);
        // The centre is the flame of the street lamp that Corner puts at 428,690: 690 - 212 = 478.
        paint.Glow(428, 478, 80, "#FFCF7A", 0.9f);
        if (Wide(view))
            SideStreet.Lights(paint, Ground);
        paint.Fade(paint.Polygon("102,668 278,668 310,830 60,830"), SKBlendMode.Screen, Easel.Tone("#FFB552", 0.75f),
            Easel.Tone("#FFB552", 0));

        // A fixed seed gives the same rain each time a view of the same size is painted.
        var random = new Random(3);
        foreach (var (x, y, size) in ((float, float, float)[])[(330, 770, 1.3f), (96, 738, 0.8f), (420, 818, 0.9f), (180, 696, 0.5f)])
        {
            using var puddle = paint.At(x, y, size);
            paint.Fill(paint.Curve("-62,0 -34,-10 10,-9 54,-6 60,4 20,8 -8,13 -44,9"), "#BCCBE0", 0.6f);
            paint.Line(paint.Group(paint.Oval(-20, 0, 15, 3.6f), paint.Oval(26, -1, 9, 2.2f)), "#F2F6FA", 0.9f, 0.8f);
        }

        // The umbrella is for the cat.
        paint.Put(cat => Inky.Sitting(cat, Moods.Happy), 368, 702, 0.62f);
        // Turned 24 degrees about its origin, the top at -68 moves to about 364,588, which is over
        // the cat at 368.
        paint.Put(Umbrella, 336, 650, 1, 24);
        Arm reaching = new(new(78, 106), new(133, 122), Hands.Grip, 6);
        Actors.Standing(paint, Actors.Nam, new(Moods.Worried, OnBelly, reaching, Tilt: 5, Shrug: 6) { Turn = 0.4f }, 288, 702, 0.36f,
            Actors.Denim);
        // Keeps the rain out of the space under the umbrella. The clip lasts until the method
        // ends, so anything added below is cut by it as well.
        using var wet = paint.Outside(paint.Polygon("326,596 410,630 400,706 336,706"));
        // Keeps the rain equally dense in every window: 260 drops at the base size, 656 for a view
        // of 1200 by 844.
        int drops = (int)(260 * view.Width * view.Height / (Width * Height));
        for (int i = 0; i < drops; i++)
        {
            // Drops fall to the left by a fifth of their length, at most 5 units, so starting up
            // to 14 beyond the right edge leaves no dry strip there.
            float x = view.Left + random.Next((int)view.Width + 15), y = view.Top + random.Next((int)view.Height), length = 10 + random.Next(16);
            paint.Line(paint.Segment(x, y, x - 0.2f * length, y + length), "#F2F6FA", 1.1f, 0.2f + 0.35f * random.NextSingle());
        }
    }

    static void Corner(Gouache paint, SKRect view, Pigment haze, float cloud, Pigment light, Pigment under)
    {
        bool wide = Wide(view);
        if (wide)
            SideStreet.Clouds(paint, cloud, light, under);
        // In the wide form the row starts at a fixed place, so a house keeps its position however
        // wide the window is. Starting at the view's edge would slide the whole row with each
        // change of width.
        Terrace(paint, wide ? -790 : view.Left - 20, view.Right, 480, 0.8f, haze, 0.68f, first: 3);
        if (wide)
        {
            SideStreet.Houses(paint, view, Ground, haze);
        }
        else
        {
            Terrace(paint, -44, 80, Ground, 1.75f, haze, 0.2f);
            Terrace(paint, 380, view.Right, Ground, 1.75f, haze, 0.2f, first: 5);
        }
        paint.Fill(paint.Polygon("380,396 412,420 412,664 380,664"), Shadow, 0.16f);
        Street(paint, view, Ground, Kerb);
        paint.Fill(paint.Polygon("86,664 390,664 430,680 104,680"), Shadow, 0.13f);
        paint.Put(ShopFront.Open, ShopX, Ground, ShopScale);
        Bunting(paint, new(384, 330), new(490, 350), 16, 6);
        if (wide)
            SideStreet.Things(paint, Ground);
        paint.Put(Tree, 6, 680, 1.08f);
        paint.Put(StreetLamp, 428, 690);
        paint.Put(Wares.Plant, 392, 676, 1.05f);
    }

    static void Sunbeams(Gouache paint, SKRect view, Pigment light, float strength)
    {
        string[] beams = Wide(view)
            ? ["0,140 0,215 1040,844 720,844", "0,290 0,340 520,844 350,844"]
            : ["0,240 0,300 475,700 475,540", "0,340 0,372 380,760 475,760"];
        // The shapes are written with x = 0 at the left edge of the view and moved there, so the
        // beams enter at that edge in any window. Each fades from full strength through 0.6 of it
        // to nothing.
        foreach (string beam in beams)
        {
            paint.Fade(paint.Moved(paint.Polygon(beam), view.Left, 0), SKBlendMode.Screen, light.With(strength), light.With(0.6f * strength),
                light.With(0));
        }
    }

    /// <summary>
    /// Four scallops of 23 make up the 92 from 46 back to -46. The ribs end where scallops meet, at
    /// -23, 0 and 23, so a change of width touches both strings.
    /// </summary>
    static void Umbrella(Gouache paint)
    {
        paint.Cord(paint.Svg("M0 -74 V6 a4 4 0 0 1 -8 0"), "#7A4A30", 1.6f);
        paint.Solid(
            paint.Svg("M-46 -38 C-42 -78 42 -78 46 -38 q-11.5 -8 -23 0 q-11.5 -8 -23 0 q-11.5 -8 -23 0 q-11.5 -8 -23 0 Z"), "#F2C24E", 4,
            rim: true);
        paint.Line("0,-68 -16,-57 -23,-39|0,-68 0,-39|0,-68 16,-57 23,-39", "#B07E22", 1, 0.7f);
    }
}
