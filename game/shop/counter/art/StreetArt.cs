/*
 * Paints the street seen through the shop's window and door, once for each hour and kind of
 * texture. Paths pairs each path with a function that calls Paint, which works from far to near:
 * sky, houses, their windows, pavement and what stands on it, rain, and last the outlook's own
 * front. Hazed washes a group of shapes with the hour's tone, and what is painted outside it keeps
 * its full colour. Positions are in drawing units shared by both outlooks, so the order of
 * painting and the kerb heights hold the scene together.
 */
using SkiaSharp;

namespace Velmora.Shop;

/// <summary>The street outside the shop's window and its open door, pale with distance, so that a customer stands out against it.</summary>
static class StreetArt
{
    /// <summary>
    /// Density is pixels to a drawing unit: the window's 348 by 468 becomes 435 by 585. The kerbs
    /// are heights in units, measured from the top.
    /// </summary>
    const float Density = 1.25f, Kerb = 356, NearKerb = 474;

    /// <param name="Haze">What everything but the sky and the lamps is washed with.</param>
    sealed record Hour(string Name, string[] Sky, string Cloud, string Haze, float Hazy, string Glass, bool Lamps = false);

    /// <summary>
    /// The name ends the texture's path, and "rain" is also compared in Paint and PaintGlass, so a
    /// new name must be changed there too. The first sky tone doubles as the colour of unlit
    /// windows.
    /// </summary>
    static readonly Hour[] Hours =
    [
        new("morning", ["#BFE4F2", "#E4F3EE", "#FFF6DC"], "#FFFDF2", "#FFF4DA", 0.30f, "#B5DDE0"),
        new("afternoon", ["#A5D4EE", "#E6EDDC", "#FFE2A6"], "#FFF4D8", "#FFDC9C", 0.32f, "#A9D0D6"),
        new("evening", ["#6F6CAA", "#E493A0", "#FFC47E"], "#F8B5A0", "#6A4C86", 0.48f, "#FFD77E", Lamps: true),
        new("rain", ["#8D9FB2", "#AEBCC6", "#C8D0D2"], "#7F90A4", "#8C9DB0", 0.50f, "#F8DFA0", Lamps: true),
    ];

    /// <summary>
    /// Houses stand edge to edge, each X being the last X plus its Width (-22 + 128 = 106). The row
    /// starts and ends beyond the picture's sides, so no gap shows there.
    /// </summary>
    sealed record House(float X, float Width, float Eaves, string Wall, string Roof, string Awning);

    /// <param name="Things">What stands on the far pavement.</param>
    /// <param name="Front">What is nearer than the glass, or on it.</param>
    sealed record Outlook(string[] Kinds, int Width, int Height, House[] Houses, Action<Easel> Things, Action<Easel, Hour> Front);

    /// <summary>Both show the street at the same height. The door's is cut off by the ledge.</summary>
    static readonly Outlook[] Outlooks =
    [
        new(["back_", "street_"], 348, 468,
            [
                new(-22, 128, 128, "#F3CE9C", "#D9705A", "#E2574A"), new(106, 132, 104, "#EFB9A2", "#A8605A", "#4F9C92"),
                new(238, 130, 146, "#F4DDA8", "#EC964A", "#E2574A"),
            ], PaintGreen, PaintGlass),
        new(["door_"], 256, 1040,
            [
                new(-58, 130, 136, "#D5DEC0", "#7F8FA6", "#4F9C92"), new(72, 134, 112, "#F6D9A8", "#C9614E", "#EC964A"),
                new(206, 120, 150, "#EFB9A2", "#A8605A", "#E2574A"),
            ],
            static easel => PaintTree(easel, 232, 226, 0.95f), PaintDoorstep),
    ];

    /// <summary>
    /// Four hours by three kinds make twelve paths, such as Tex/back_morning. Kinds of one outlook
    /// get the same picture, but each is painted for itself.
    /// </summary>
    public static IEnumerable<(string Path, Func<Texture?> Paint)> Paths =>
        from hour in Hours
        from outlook in Outlooks
        from kind in outlook.Kinds
        select ($"Tex/{kind}{hour.Name}", (Func<Texture?>)(() => Paint(hour, outlook)));

    static Texture Paint(Hour hour, Outlook outlook)
    {
        var picture = Texture.Paint((int)(outlook.Width * Density), (int)(outlook.Height * Density), canvas =>
        {
            var easel = new Easel(canvas);
            canvas.Scale(Density);
            PaintSky(easel, hour, outlook.Width);
            Hazed(easel, hour, far => PaintHouses(far, outlook.Houses));
            // Between the two washes, so the glass keeps its full colour, yet awnings and trees
            // can still cover it.
            PaintWindows(easel, hour, outlook.Houses);
            Hazed(easel, hour, far =>
            {
                PaintPavement(far, outlook);
                outlook.Things(far);
            });
            // Before the front, so that the doorstep, its lamp and its tub cover the rain.
            if (hour.Name == "rain")
                PaintRain(easel, outlook);
            outlook.Front(easel, hour);
        }, mips: true);
        // Clamped, so that filtering at one edge doesn't draw in the opposite one.
        picture.Wrap = TextureWrap.Clamp;
        return picture;
    }

    /// <summary>
    /// SrcATop tints only where something is painted already. The layer starts empty, so the wash
    /// lands on what paint has just drawn; without the layer it would tint the sky as well.
    /// </summary>
    static void Hazed(Easel easel, Hour hour, Action<Easel> paint)
    {
        easel.Canvas.SaveLayer();
        paint(easel);
        easel.Canvas.DrawColor(Easel.Tone(hour.Haze, hour.Hazy), SKBlendMode.SrcATop);
        easel.Canvas.Restore();
    }

    static void PaintSky(Easel easel, Hour hour, float width)
    {
        // The gradient ends at 150, and its last tone fills the rest.
        easel.Canvas.Clear(Easel.Tone(hour.Sky[^1]));
        using var sky = Cutouts.Rounded(new SKRect(0, 0, width, 150), 0);
        easel.Gradient(sky, hour.Sky);
        // One list serves both widths: in the door's 256 units the cloud at 338 falls wholly
        // outside.
        foreach (var (x, y, size) in new[] { (44f, 46f, 1f), (262, 26, 1.2f), (168, 52, 0.55f), (338, 78, 0.7f) })
        {
            using (easel.At(x, y, size))
            {
                easel.Patch(Sketch.Box(-40, -6, 82, 22, 11), hour.Cloud);
                easel.Patch(Sketch.Disc(-10, -8, 18), hour.Cloud);
                easel.Patch(Sketch.Disc(15, -4, 14), hour.Cloud);
            }
        }
    }

    static void PaintHouses(Easel easel, House[] houses)
    {
        foreach (var (x, width, eaves, wall, roof, _) in houses)
        {
            // The chimney comes before the roof, which hides its foot; 16 units stay in sight
            // above the ridge.
            easel.Patch(Sketch.Box(x + width - 44, eaves - 52, 15, 30, 2), "#B9765C");
            easel.Patch(Sketch.Box(x, eaves, width, Kerb - eaves, 0), wall);
            // The side's shade reaches 9 units below the wall, where the pavement covers it later.
            easel.Patch(Sketch.Box(x, eaves, width, 9, 0) + Sketch.Box(x + width - 6, eaves + 9, 6, Kerb - eaves, 0), "#8A4A30", 0.16f);
            // Invariant, since a decimal comma would split a number in two in path data. The roof
            // overhangs by 6 on each side: 18 + (width - 24) + 18 is width + 12.
            easel.Patch(FormattableString.Invariant($"M{x - 6} {eaves} l18 -36 h{width - 24} l18 36 Z"), roof);
            easel.Patch(Sketch.Box(x + 9, 286, width - 22, 62, 3), "#FFF6E0");
            foreach (var (left, top) in WindowsOf(x, eaves))
                easel.Patch(Sketch.Box(left - 3, top - 3, 30, 40, 3), "#FFF6E0");
        }
    }

    /// <summary>
    /// Frames and panes both take their places from here, so they line up though painted in
    /// different passes. Eaves at 136 give a second row from 216 to 250, clear of the awnings at
    /// 266; eaves at 146 give one row.
    /// </summary>
    static IEnumerable<(float Left, float Top)> WindowsOf(float x, float eaves) =>
        from row in Enumerable.Range(0, eaves < 140 ? 2 : 1)
        from column in Enumerable.Range(0, 3)
        select (x + 12 + 39 * column, eaves + 24 + 56 * row);

    static void PaintWindows(Easel easel, Hour hour, House[] houses)
    {
        foreach (var (x, width, eaves, _, _, _) in houses)
        {
            easel.Patch(Sketch.Box(x + 13, 290, width - 64, 54, 2) + Sketch.Box(x + width - 46, 290, 29, 58, 2), hour.Glass);
            foreach (var (i, (left, top)) in WindowsOf(x, eaves).Index())
            {
                // Windows count along the rows. Eaves at 128 add 16, so 2 and 5 are dark, the
                // right column; eaves at 146 add 18, so 0 is.
                bool dark = hour.Lamps && (i + (int)eaves / 8) % 3 == 0;
                easel.Patch(Sketch.Box(left, top, 11, 34, 1) + Sketch.Box(left + 13, top, 11, 34, 1), dark ? hour.Sky[0] : hour.Glass);
            }
        }
    }

    static void PaintPavement(Easel easel, Outlook outlook)
    {
        foreach (var (x, width, _, _, _, awning) in outlook.Houses)
        {
            for (int stripe = 0; stripe < 7; stripe++)
            {
                // Seven stripes put the awning's colour at both ends. For a width of 128 they are
                // 16.6 apart and 17.4 wide, so they overlap.
                using (easel.At(x + 4 + stripe * (width - 12) / 7, 266))
                    easel.Patch("M0 0 h17.4 v22 a8.7 8.7 0 0 1 -17.4 0 Z", stripe % 2 == 0 ? awning : "#FFF6E0");
            }
        }
        easel.Patch(Sketch.Box(0, Kerb - 6, outlook.Width, 46, 0), "#E6D6BA");
        // The road runs from 394 to 474, which is NearKerb, where the doorstep's ground takes
        // over. The pale strip painted next covers its seam with the pavement.
        easel.Patch(Sketch.Box(0, Kerb + 38, outlook.Width, 80, 0), "#BDB2A6");
        easel.Patch(Sketch.Box(0, Kerb + 36, outlook.Width, 7, 0), "#F4EAD4");
        easel.Strokes("M10 440 h44 M110 440 h44 M210 440 h44 M310 440 h44", "#F4EAD4", 0.8f, 4);
    }

    static void PaintGreen(Easel easel)
    {
        PaintTree(easel, 34, 216, 1);
        PaintTree(easel, 336, 236, 0.85f);
        // At this scale the wheels reach down to 386, within the pavement's 350 to 396.
        using (easel.At(46, 368, 0.86f))
            PaintBicycle(easel);
    }

    static void PaintGlass(Easel easel, Hour hour)
    {
        // Rain has its lamps lit too but gets no glare, so the fainter 0.05 serves the evening.
        if (hour.Name != "rain")
            easel.Patch("M150 0 H215 L0 300 V208 Z M236 0 H254 L0 354 V329 Z", "#FFFFFF", hour.Lamps ? 0.05f : 0.13f);
    }

    /// <summary>The pavement before the shop, with its lamp and a tub of flowers, and the shade of the wall round the door.</summary>
    static void PaintDoorstep(Easel easel, Hour hour)
    {
        // These must match the door's size in Outlooks, as the front isn't told it.
        const float Width = 256, Height = 1040;
        // What is near is washed less: the evening's 0.48 becomes 0.288. The hour is copied, so
        // Hours keeps its own value.
        Hazed(easel, hour with { Hazy = hour.Hazy * 0.6f }, near =>
        {
            using var ground = Cutouts.Rounded(new SKRect(0, NearKerb, Width, Height), 0);
            near.Gradient(ground, ["#F6E6C4", "#E9CFA4", "#D9B98C"], stops: [0, 0.2f, 1]);
            near.Patch(Sketch.Box(0, NearKerb - 4, Width, 9, 0), "#FBF1DC");
            near.Patch(Sketch.Box(0, NearKerb + 5, Width, 4, 0), "#B08F68", 0.5f);
            near.Strokes("M0 510 H256 M0 560 H256 M0 640 H256", "#B08F68", 0.55f, 2.4f);
            near.Strokes("M104 483 L82 640 M168 483 L180 640 M40 483 L-10 600 M232 483 L282 600", "#B08F68", 0.55f, 2.4f);
            near.Patch("M0 496 L150 560 H60 L0 534 Z", "#FFF9E6", 0.5f);
            PaintLamp(near, hour);
            PaintTub(near);
        });
        // After the wash, so the glow isn't dulled. The discs go from wide and faint to small and
        // strong, which brightens it towards the lantern.
        if (hour.Lamps)
        {
            easel.Patch(Sketch.Disc(60, 150, 54), "#FFDF94", 0.16f);
            easel.Patch(Sketch.Disc(60, 150, 32), "#FFE7A8", 0.3f);
            easel.Patch(Sketch.Disc(60, 150, 13), "#FFF6D2", 0.9f);
        }
        using var opening = Cutouts.Rounded(new SKRect(0, 0, Width, Height), 0);
        // Last, so the wall's shade falls on everything near the edge.
        easel.InnerShadow(opening, "#5A3A22", 0.5f, blur: 26, 7, 9);
    }

    static void PaintLamp(Easel easel, Hour hour)
    {
        easel.Patch("M38 518 a24 6 0 1 0 60 4 Z", "#8A6A48", 0.3f);
        easel.Patch(Sketch.Box(56, 178, 8, 340, 3) + Sketch.Box(49, 486, 22, 34, 5) + Sketch.Box(50, 200, 20, 7, 3), "#3F6B63");
        easel.Patch(Sketch.Box(57, 182, 2.6f, 330, 1), "#7FAE9F");
        easel.Patch("M42 132 H78 L71 176 H49 Z", hour.Lamps ? "#FFE9AE" : "#F3F7EC");
        // The frame follows the glass's outline and covers its rim, so it must come second.
        easel.Strokes("M42 132 H78 L71 176 H49 Z M60 132 V176", "#3F6B63", 1, 4);
        easel.Patch("M36 133 L60 112 L84 133 Z", "#3F6B63");
    }

    static void PaintTub(Easel easel)
    {
        // Later discs cover earlier ones, so leaves come before blossoms. The tub follows, hiding
        // leaves that hang below its rim at 494 (484 + 21 = 505).
        foreach (var (x, y, radius, tone) in new[]
            {
                (186f, 484f, 21f, "#6FA650"), (222, 486, 20, "#6FA650"), (204, 470, 23, "#8CBF60"), (184, 474, 7, "#E9745A"),
                (204, 456, 7, "#FFD77E"), (224, 472, 7, "#E9745A"), (208, 480, 6, "#FFF6E0"), (196, 464, 5, "#FFF6E0"),
            })
        {
            easel.Patch(Sketch.Disc(x, y, radius), tone);
        }
        easel.Patch("M166 494 H242 L234 546 H174 Z", "#C9694A");
        easel.Patch("M166 494 H242 L240.500 504 H167.500 Z", "#E58A66");
        easel.Patch("M222 504 H240 L234 546 H220 Z", "#8A3F2A", 0.25f);
    }

    static void PaintTree(Easel easel, float x, float y, float size)
    {
        // Outside the scaled scope, so the trunk ends at 368, on the pavement, whatever the
        // crown's size.
        easel.Patch(Sketch.Box(x - 5, y, 10, Kerb + 12 - y, 3), "#96683F");
        using (easel.At(x, y, size))
        {
            foreach (var (dx, dy, radius) in new[] { (-24, 18, 32), (24, 20, 30), (2, -12, 40) })
                easel.Patch(Sketch.Disc(dx, dy, radius), "#78B258");
            foreach (var (dx, dy, radius) in new[] { (-26, 10, 22), (-4, -18, 29), (16, 12, 15) })
                easel.Patch(Sketch.Disc(dx, dy, radius), "#A2CE6C");
        }
    }

    static void PaintBicycle(Easel easel)
    {
        easel.Strokes(Sketch.Disc(-28, 0, 21) + Sketch.Disc(36, 0, 21), "#6A5448", 1, 3.6f);
        easel.Strokes("M-28 0 L-10 -32 H26 L36 0 M-28 0 H0 L26 -32 M0 0 L-13 -40 M26 -32 L23 -45 H33", "#2F9A98", 1, 3.8f);
        easel.Strokes("M-20 -42 H-7", "#6A4430", 1, 5);
        easel.Patch(Sketch.Box(-48, -43, 24, 17, 3), "#E9745A");
    }

    static void PaintRain(Easel easel, Outlook outlook)
    {
        // The fixed seed gives back_rain and street_rain the same drops. Both loops share the
        // dice, so one more throw moves whatever falls after it.
        var dice = new Random(7);
        for (int i = 0; i < 130; i++)
        {
            using (easel.At(dice.Next(outlook.Width), dice.Next((int)NearKerb), 0.6f + dice.NextSingle()))
                easel.Strokes("M0 0 l-4 18", "#F2F7FA", 0.42f, 1.2f);
        }
        for (int i = 0; i < 40; i++)
        {
            using (easel.At(dice.Next(outlook.Width), dice.Next((int)NearKerb), 0.6f + 0.7f * dice.NextSingle()))
            {
                easel.Patch("M0 -5 Q5 3 0 4.5 Q-5 3 0 -5 Z", "#55687E", 0.3f);
                easel.Patch(Sketch.Disc(-0.5f, 1.4f, 1.5f), "#FFFFFF", 0.75f);
            }
        }
    }
}
