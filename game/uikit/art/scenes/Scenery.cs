/*
 * Supplies the canvas and the outdoor pieces that scenes are built from. Picture makes a texture
 * whose drawing is done in units instead of pixels; the other methods paint on the Gouache they
 * are given and keep no state between calls. Sky, Terrace and Street fill a stretch the caller
 * chooses, while Tree and StreetLamp draw round an origin at their foot and leave placing to the
 * caller. Random numbers come from fixed seeds, so the same arguments give the same picture.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>What the street is made of. The far things have no outline, and fade into the haze.</summary>
static class Scenery
{
    public static readonly Pigment Shadow = "#4A2C4A";

    static readonly Pigment[] Walls = ["#E9A58A", "#F3D9A4", "#A9C4B4", "#D9B3BC", "#EFC188", "#A9BCD0"];

    /// <summary>A whole picture of this many units.</summary>
    public static Texture Picture(float w, float h, float pixelsPerUnit, Action<Gouache> draw)
    {
        int across = (int)MathF.Round(w * pixelsPerUnit), down = (int)MathF.Round(h * pixelsPerUnit);
        var picture = Texture.Paint(across, down, mips: true, painter: canvas =>
        {
            // Scales by the rounded pixel size, not by pixelsPerUnit, so the drawing fills the
            // texture exactly. A height of 190.3 at 2.4 rounds to 457 pixels, and the scale
            // becomes 2.401.
            canvas.Scale(across / w, down / h);
            using var paint = new Gouache(canvas);
            draw(paint);
        });
        picture.DropsPixels = true;
        return picture;
    }

    /// <summary>
    /// The bottom is a y in the picture, not a height, so a view that begins above or below zero
    /// still ends its sky at the same place.
    /// </summary>
    public static void Sky(Gouache paint, SKRect view, float bottom, params Pigment[] tones) => paint.Fade(
        paint.Box(view.Left, view.Top, view.Width, bottom - view.Top), SKBlendMode.SrcOver, [.. tones.Select(tone => tone.With(1))]);

    public static void Cloud(Gouache paint, float x, float y, float scale, Pigment light, Pigment under)
    {
        using var place = paint.At(x, y, scale);
        // The upper outline, left open so that two lower edges can be joined to it. It runs 110 to
        // the right and ends at the height it began; each lower edge must come back the same 110.
        const string Top = "M-56 0 a13 13 0 0 1 4 -25 a20 20 0 0 1 31 -12 a25 25 0 0 1 47 6 a17 17 0 0 1 24 10 a11 11 0 0 1 4 21 ";
        var cloud = paint.Svg(Top + "q-16 6 -32 2 q-20 6 -42 0 q-18 4 -36 -2 Z");
        paint.Fill(cloud, under);
        // The light shape is shifted up and to the left and clipped to the cloud, which leaves the
        // darker colour showing along the lower right.
        using (paint.Inside(cloud))
            paint.Fill(paint.Moved(paint.Svg(Top + "a17 8 0 0 1 -31 -2 a24 10 0 0 1 -44 1 a20 9 0 0 1 -35 1 Z"), -4, -7), light);
    }

    /// <summary>A billow of dust, its lumps smaller and smaller to one side.</summary>
    public static void Puff(Gouache paint, float x, float y, float size, int side, Pigment colour)
    {
        var lumps = paint.Group(
            paint.Disc(0, -5, 6), paint.Disc(10, -9, 9.5f), paint.Disc(24, -14, 13), paint.Disc(37, -8, 9), paint.Disc(23, -4, 6.2f));
        lumps = paint.Group(lumps, paint.Disc(49, -21, 3.4f), paint.Disc(52, -7, 2.2f));
        // A side of -1 mirrors the lumps, so that the small ones trail to the left. At size 2 the
        // lump at 49 lands 98 from x.
        paint.Solid(paint.Moved(lumps, x, y, 0, side * size, size), colour, 2.5f);
    }

    /// <summary>A row of houses that stand on <paramref name="ground"/>.</summary>
    public static void Terrace(Gouache paint, float left, float right, float ground, float scale, Pigment haze, float far, int first = 0)
    {
        float x = left;
        // Everything about a house follows from i, so the same first gives the same row. House 5
        // is 70 + 65 % 22 = 91 wide and 120 + 185 % 50 = 155 high. A house that begins before
        // right is finished beyond it.
        for (int i = first; x < right; i++)
        {
            float w = 70 + i * 13 % 22, h = 120 + i * 37 % 50;
            // Released at the end of each turn of the loop; otherwise the places and scales would
            // pile up from house to house.
            using var place = paint.At(x, ground, scale);
            Pigment Hazy(Pigment colour) => colour.Towards(haze, far);
            Pigment wall = Walls[i % Walls.Length], roof = i % 3 == 1 ? "#7C7C98" : "#C2684E";
            paint.Fill(paint.Box(0.68f * w, -h - 34, 9, 30), Hazy(wall.Shade));
            // The extra half unit tucks under the next house, so no line of sky shows between
            // walls.
            paint.Fill(paint.Box(0, -h, w + 0.5f, h), Hazy(wall));
            paint.Fill(paint.Group(paint.Box(w - 5, -h, 5, h), paint.Box(0, -h, w, 6)), Hazy(wall.Shade));
            // Even houses get a pointed gable, because the two upper corners all but meet in the
            // middle. Odd ones get a flat ridge from 12 to w - 12.
            float ridge = i % 2 == 0 ? w / 2 : 12;
            // The points are read from text in which commas part x from y, so a culture that
            // writes decimals with a comma would spoil them.
            paint.Fill(paint.Polygon(FormattableString.Invariant($"-4,{-h} {ridge},{-h - 30} {w - ridge + 0.1f},{-h - 30} {w + 4},{-h}")),
                Hazy(roof));
            // Heights are negative above the ground. A house 120 high gets rows at -104 and -68,
            // one of 155 gets three; the limit keeps the lowest panes more than 12 above the
            // ground.
            for (float y = 16 - h; y < -36; y += 36)
            {
                foreach (float middle in (float[])[0.28f * w, 0.68f * w])
                {
                    paint.Fill(paint.Box(middle - 9, y, 18, 24, 2), Hazy(Pigment.Cream));
                    paint.Fill(paint.Box(middle - 6.5f, y + 2.5f, 13, 19, 1), Hazy("#7F9FB4"));
                    paint.Fill(paint.Box(middle - 0.7f, y, 1.4f, 24), Hazy(Pigment.Cream));
                }
            }
            x += w * scale;
        }
    }

    /// <summary>The pavement from <paramref name="top"/> to its kerb, and cobbles below.</summary>
    public static void Street(Gouache paint, SKRect view, float top, float kerb)
    {
        Pigment flags = "#F6E0B8", cobbles = "#C9B098";
        var (left, right, w) = (view.Left, view.Right, view.Width);
        paint.Fill(paint.Box(left, top, w, view.Bottom - top), cobbles);
        // Each of these layers covers part of the one before. The kerb's face hides the first 7 of
        // this shadow and leaves 5, and the pavement then hides the face down to the kerb.
        paint.Fill(paint.Box(left, kerb, w, 12), Shadow, 0.16f);
        paint.Fill(paint.Box(left, top, w, kerb + 7 - top), flags.Shade.Shade);
        paint.Fill(paint.Box(left, top, w, kerb - top), flags);
        paint.Line(paint.Segment(left, kerb, right, kerb), flags.Light, 2);
        // The joints lean away from the middle of the view. With a pavement 52 deep the lean is a
        // fifth of the distance: 100 to the right of the middle, the lower end is 20 further out.
        for (float x = left + 14; x < right; x += 52)
            paint.Line(paint.Segment(x, top, x + (x - view.MidX) * (kerb - top) / 260, kerb), flags.Line, 0.9f, 0.3f);

        var random = new Random(5);
        // Rows grow by 0.7 towards the viewer. The step down uses the size of the row just laid,
        // so the second row begins 9 below the first.
        for (float y = kerb + 16, size = 6; y < view.Bottom; y += size + 3, size += 0.7f)
        {
            for (float x = left - random.Next(20); x < right; x += 2.6f * size + 3)
            {
                // About three stones in five are painted; the rest stay in the ground colour.
                if (random.Next(5) < 3)
                    paint.Fill(paint.Box(x, y, 2.6f * size, size, size / 2), random.Next(2) == 0 ? cobbles.Light : cobbles.Shade, 0.45f);
            }
        }
    }

    /// <summary>250 high.</summary>
    public static void Tree(Gouache paint)
    {
        Pigment leaves = "#86AE5C";
        paint.Solid(paint.Curve("-9,0! -6,-70 -24,-140! -14,-142! 0,-104! 14,-146! 22,-142! 7,-70 10,0!"), "#8A6040", 4);
        // Grouped into one shape so that the crown is painted as a whole. It comes after the trunk
        // and hides its upper end.
        var crown = paint.Group(
            paint.Disc(0, -208, 42), paint.Disc(-40, -180, 35), paint.Disc(40, -178, 36), paint.Disc(-24, -148, 28),
            paint.Disc(22, -147, 29), paint.Disc(0, -170, 20));
        paint.Solid(crown, leaves, 11, rim: true);
        foreach (var (x, y) in ((float, float)[])[(-20, -222), (-50, -186), (8, -196), (-22, -166), (32, -176), (14, -226), (8, -152)])
            paint.Line(paint.Moved(paint.Svg("M-8 0 q4 6 8 0 q4 6 8 0"), x, y), leaves.Light, 1.8f);
    }

    /// <summary>Its flame is 212 above the origin.</summary>
    public static void StreetLamp(Gouache paint)
    {
        Pigment iron = "#3F5658";
        paint.Solid(paint.Mirrored("0,-198 3,-198! 3.6,-44! 7,-38! 7,-8! 11,0! 0,0"), iron, 2);
        paint.Flat(paint.Polygon("-13,-226 13,-226 8,-198 -8,-198"), "#FFF0BE");
        paint.Line("-13,-226 -8,-198! 8,-198! 13,-226|0,-226 0,-198", iron, 1.8f);
        paint.Solid(paint.Mirrored("0,-244 3,-238! 17,-226! 0,-226"), iron, 2);
    }

    public static void Bunting(Gouache paint, Vector2 from, Vector2 to, float sag, int flags)
    {
        Pigment[] colours = [Wares.Red, Pigment.Gold, Wares.Teal, Pigment.Cream];
        // The term 4t(1 - t) is 0 at both ends and 1 halfway, so the cord is fixed at its ends and
        // hangs by the full sag in the middle.
        Vector2 At(float t) => Vector2.Lerp(from, to, t) + new Vector2(0, 4 * sag * t * (1 - t));
        for (int i = 0; i < flags; i++)
        {
            Vector2 a = At((float)i / flags), b = At((i + 1f) / flags), along = b - a;
            // Turns each flag along its own stretch of cord. A flag takes up 2 to 15 units of it,
            // so stretches shorter than 15 would make flags overlap.
            float degrees = MathF.Atan2(along.Y, along.X) * Maths.RadToDeg;
            paint.Flat(paint.Moved(paint.Polygon("2,0 15,0 8.5,15"), a.X, a.Y, degrees), colours[i % colours.Length]);
            paint.Line(paint.Segment(a.X, a.Y, b.X, b.Y), "#7A5A48", 1);
        }
    }

    public static void Birds(Gouache paint, float x, float y, Pigment colour) => paint.Line(
        paint.Moved(paint.Svg("M0 0 q5 -5 9 1 q5 -6 10 -2 M26 -14 q4 -4 7 1 q4 -5 8 -2 M30 9 q3 -3 6 1 q3 -4 6 -1"), x, y), colour, 1.4f);

    /// <summary>Specks that hang in the light.</summary>
    public static void Motes(Gouache paint, SKRect within, int count)
    {
        // The count is also the seed, so two calls with the same count scatter their specks alike
        // within their own rectangles.
        var random = new Random(count);
        for (int i = 0; i < count; i++)
        {
            float x = within.Left + random.NextSingle() * within.Width, y = within.Top + random.NextSingle() * within.Height;
            paint.Fill(paint.Disc(x, y, 0.5f + random.NextSingle()), "#FFF6D8", 0.7f);
        }
    }
}
