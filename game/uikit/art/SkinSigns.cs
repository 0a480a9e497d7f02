/*
 * Paints a tool skin's icon into a new square sprite, chosen by the skin's id. Picture looks the
 * id up, moves the origin to the middle of the sprite, scales and slants the canvas, and runs the
 * paint method found. Those methods build the icon from the back to the front, so the order of
 * their calls decides which joints and loose ends are hidden. They share the three-tone palettes,
 * which Piece and Bend spread over an outline and a fill, and the guns also share Pistol.
 */
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The icons of the tool skins, in the colours of their models. Like all <see cref="Signs"/>, each fills 40 units.</summary>
public static class SkinSigns
{
    const string White = "#FFFFFF", Cream = "#FBF3E1";

    // An outline, a light and a shade.
    static readonly string[] Steel = ["#66707A", "#F2F3F4", "#A9B3BC"], Slate = ["#2C3140", "#7D869C", "#4C5468"];
    static readonly string[] Brass = ["#A87A16", "#FFDF66", "#E0AA2A"], Ivory = ["#A88E56", "#FFF8E4", "#EBD39C"];
    static readonly string[] Red = ["#8F2A1C", "#EE7058", "#CC412C"], Orange = ["#A5481A", "#F9A04C", "#E8741E"];
    static readonly string[] Blue = ["#235F96", "#6DB2E8", "#3E8FD0"], Navy = ["#1B2B4A", "#6A87C4", "#3D5A96"];
    static readonly string[] Green = ["#3F7F22", "#8FD160", "#5FAA35"], Teal = ["#17584F", "#4CC2A4", "#259079"];
    static readonly string[] Pink = ["#A8456B", "#F9B0C6", "#EA7AA0"], Coral = ["#A23A22", "#F79A78", "#E05C3A"];
    static readonly string[] Plum = ["#7E3560", "#D987B4", "#B9578F"], Lilac = ["#5F4494", "#C0A8EA", "#9472CC"];
    static readonly string[] Wood = ["#8A5526", "#EBC088", "#C98B4A"], Aqua = ["#2A8496", "#93DFE6", "#4FB6C8"];

    /// <summary>
    /// The slant is in degrees, clockwise when positive, and turns the whole icon, so the methods
    /// can draw a long tool straight up and down. A new skin needs an entry here, or Picture
    /// returns null for it.
    /// </summary>
    static readonly Dictionary<string, (Action<Easel> Paint, float Slant)> signs = new()
    {
        ["vs2steam"] = (Steamer, 0),
        ["washgun"] = (WaterGun, 14),
        ["washduster"] = (Duster, -42),
        ["microfiber"] = (Cloth, -10),
        ["washgrinder"] = (Grinder, -45),
        ["washfoam"] = (FoamGun, 8),
        ["washpolisher"] = (Polisher, 0),
        ["vs2wiper"] = (Wiper, -30),
        ["squeegee"] = (Squeegee, -30),
        ["vs2lint"] = (LintRoller, -30),
        ["vs2laser"] = (Laser, 14),
        ["tweezers"] = (Tweezers, 42),
        ["metalpolish"] = (Polish, 0),
        ["heatgun"] = (HeatGun, 8),
        ["docpad"] = (Pad, -14),
        ["spatula"] = (Spatula, -42),
        ["crustscraper"] = (CrustScraper, -42),
        ["sandblower"] = (Blower, -42),
    };

    /// <summary>
    /// An unknown id gives null rather than an exception, so the caller must be ready for no
    /// picture.
    /// </summary>
    public static Sprite? Picture(string id, float size) => !signs.TryGetValue(id, out var sign) ? null : Sprite.Paint(size, size, canvas =>
    {
        var easel = new Easel(canvas);
        // The 40 units of the drawing take up nine tenths of the sprite: a size of 80 gives a
        // scale of 1.8, so 40 units become 72 and a margin of 4 is left on each side before
        // slanting.
        using (easel.At(size / 2, size / 2, 0.9f * size / Signs.Size, sign.Slant))
            sign.Paint(easel);
    });

    /// <summary>
    /// Needs three tones in the order outline, light, shade; a shorter array fails on the index.
    /// </summary>
    static void Piece(this Easel easel, string svg, string[] made) => easel.Body(svg, made[0], made[1], made[2]);

    /// <summary>
    /// A line has one flat colour, so the light tone at index 1 is passed over and the shade is
    /// used.
    /// </summary>
    static void Bend(this Easel easel, string svg, string[] made, float width) => easel.Cord(svg, made[0], made[2], width);

    /// <summary>The trigger and the grip that all the guns have.</summary>
    static void Pistol(Easel easel, string[] grip, string[] trigger)
    {
        // The trigger goes under the grip. The guns call this method before they draw their
        // bodies, which then cover the top of both.
        easel.Bend("M4.4 -1 Q3.4 3 5.4 6", trigger, 1.8f);
        easel.Piece("M7 -3 H14.6 L18 12 Q18.4 14.2 16.2 14.6 L12.6 15.2 Q10.6 15.4 10.2 13.4 Z", grip);
        easel.Strokes("M11.6 6 L14.4 5.4 M12.4 9.6 L15.2 9", grip[0], 0.8f, 1.1f);
    }

    static void Steamer(Easel easel)
    {
        // The hose comes first so that the body and the tank, painted later, hide its two ends.
        easel.Bend("M8 -7 Q18.4 -8.4 18 0 Q17.6 6 12 7", Slate, 2.8f);
        easel.Bend("M2 -7 H-10", Steel, 2.2f);
        easel.Piece("M-13.4 -7.8 L-8.6 -9.6 V-4.4 L-13.4 -6.2 Z", Brass);
        easel.Piece(Box(2.4f, -14.6f, 6.2f, 5, 1.4f), Red);
        easel.Piece("M-3 -9.2 L6 -11 Q10 -11 10 -7 V-1 H1 V-4.4 L-3 -4.8 Z", Ivory);
        easel.Piece("M1 -2 H10 Q16.4 5 15 14 H-4 Q-5.4 5 1 -2 Z", Brass);
        // Laid over the tank's lower edge, which ends at 14, so that the tank seems to stand in
        // the base.
        easel.Piece(Box(-4.4f, 13.4f, 19.8f, 4.2f, 1.8f), Slate);
        easel.Piece(Disc(5.5f, 6, 3.6f), Ivory);
        easel.Strokes("M5.5 6.4 L7 4", Red[2], 1, 1.2f);
        easel.Body("M-18 -11 A3 3 0 0 1 -16.6 -16.4 A3.6 3.6 0 0 1 -10.4 -16 A2.6 2.6 0 0 1 -11.4 -11 Z", "#8FB4C8", White, "#DCEBF4");
    }

    static void WaterGun(Easel easel)
    {
        Pistol(easel, Blue, Orange);
        // Only the stretch from about -8.8 to -5.6 stays in sight; the slate collar and the orange
        // nozzle are painted over the rest.
        easel.Bend("M0 -4 H-10", Steel, 2.2f);
        easel.Piece(Box(-5.6f, -6.4f, 6, 4.8f, 1), Slate);
        easel.Piece("M-1 -6.6 L3 -8.4 H12.6 Q16.4 -8.4 16.4 -4 Q16.4 0.4 12.6 0.4 H3 L-1 -1.4 Z", Blue);
        easel.Piece(Box(-13.4f, -7, 4.6f, 6, 1.8f), Orange);
        easel.Strokes("M4 -6 H12", White, 0.45f, 1.2f);
        // A drop: two curves leave the point at the top, and an arc of radius 3.6 closes the
        // bottom between x -11 and -17.
        easel.Piece("M-14 3 Q-9.4 9 -11 11.6 A3.6 3.6 0 0 1 -17 11.6 Q-18.6 9 -14 3 Z", Aqua);
        easel.Strokes("M-16.4 -4 H-18.4 M-16 -7.6 L-17.6 -8.8", Aqua[2], 1, 1.8f);
    }

    static void FoamGun(Easel easel)
    {
        Pistol(easel, Pink, Slate);
        easel.Piece("M-4.6 -1 H-1 V2 Q1.8 3 1.8 6 V13 Q1.8 15 0 15 H-5.6 Q-7.4 15 -7.4 13 V6 Q-7.4 3 -4.6 2 Z", Aqua);
        // The label is 8 wide on a bottle of 9.2, which leaves 0.6 of the bottle showing on each
        // side.
        easel.Patch(Box(-6.8f, 7, 8, 4.6f, 0.4f), Cream);
        easel.Piece(Box(-6, -9, 22.4f, 8.8f, 4), Pink);
        easel.Piece("M-5 -7.6 L-11.6 -10 V0.8 L-5 -1.6 Z", Ivory);
        easel.Strokes("M0 -6.6 H12", White, 0.45f, 1.2f);
        // The order matters: the third and largest bubble overlaps the first two and must lie in
        // front of them. The fourth floats free above.
        foreach (string bubble in (string[])[Disc(-15.4f, -8.6f, 2.8f), Disc(-14.8f, 0.4f, 2.4f), Disc(-15, -4, 3.6f), Disc(-13, -14, 1.6f)])
            easel.Body(bubble, "#8FB4C8", White, "#E6F0F7");
    }

    static void Laser(Easel easel)
    {
        Pistol(easel, Navy, Red);
        easel.Piece("M7 -8 L15.6 -14 L15 -6 Z", Red);
        easel.Bend("M0 -4 H-10", Slate, 2.4f);
        easel.Piece("M-1 -6 Q7 -13.6 17.6 -5.6 V-2.4 Q7 5.6 -1 -2 Z", Ivory);
        // Two rings across the barrel, painted after it so that they seem to go round it.
        easel.Bend("M-3.2 -8 V0 M-7 -7.2 V-0.8", Orange, 1.6f);
        easel.Patch("M8.6 -7.4 L12 -1.6 H5.2 Z", "#EBA51C");
        easel.Strokes("M-12 -4 H-19", "#FF4A30", 1, 1.8f);
        // Covers the start of the beam, which runs from -12 to -19, so that it seems to leave the
        // tip at -14.
        easel.Piece(Disc(-11.4f, -4, 2.6f), Red);
        easel.Patch(Twinkle(-15.6f, 5, 4), "#FFB030");
    }

    static void HeatGun(Easel easel)
    {
        Pistol(easel, Red, Brass);
        easel.Piece("M-11.4 -7 L-9 -8.6 H-1 V-0.4 H-9 L-11.4 -2 Z", Steel);
        easel.Strokes("M-7.4 -6.2 h0.1 M-7.4 -2.8 h0.1 M-4.6 -4.5 h0.1", Slate[0], 1, 1.4f);
        easel.Piece(Box(-1, -10.6f, 18.4f, 12, 3.6f), Red);
        // The nozzle ends and the body begins at x -1; this collar, from -2.6 to 0.8, hides the
        // seam.
        easel.Piece(Box(-2.6f, -9.8f, 3.4f, 10.6f, 1.2f), Slate);
        easel.Strokes("M6 -7 V-2.4 M9 -7 V-2.4 M12 -7 V-2.4", "#5E2016", 0.9f, 1.3f);
        // Three waves of heat. In each, "t" mirrors the control point of the "q" before it, so the
        // second half swings on smoothly without a corner.
        easel.Strokes("M-13.4 -8.4 q-1.3 -2 -2.6 -0.6 t-2.6 -0.6 "
            + "M-13.6 -4.4 q-1.3 -1.6 -2.6 0 t-2.6 0 M-13.4 -0.4 q-1.3 -1 -2.6 0.6 t-2.6 0.6",
            "#F58A2A", 1, 1.5f);
    }

    static void Duster(Easel easel)
    {
        easel.Piece("M-1.4 4 H1.4 L2.4 19 A2.4 2.4 0 0 1 -2.4 19 Z", Wood);
        // The outer feathers come first and the upright one last, so that each inner feather
        // overlaps its neighbours. Length is a scale: 0.62 makes the 26 units of a feather about
        // 16, and thins its outline and strokes as well.
        foreach (var (turn, length) in ((float, float)[])[(-48, 0.62f), (48, 0.62f), (-24, 0.88f), (24, 0.88f), (0, 1)])
        {
            using (easel.At(0, 4, length, turn))
            {
                // Only the pair at 0.88 is plum; the outer pair and the middle feather are pink,
                // so neighbours differ.
                easel.Piece("M0 0 C-6 -7 -8 -19 0 -26 C8 -19 6 -7 0 0 Z", length is > 0.7f and < 1 ? Plum : Pink);
                easel.Strokes("M0 -3 V-21 M0 -10 L-2.6 -13 M0 -14 L2.6 -17", White, 0.55f, 0.8f);
            }
        }
        // The feathers all start at (0, 4), and the handle's top is there too; the ferrule hides
        // the meeting point.
        easel.Piece("M-3.4 2 H3.4 L2 7.6 H-2 Z", Brass);
    }

    static void Cloth(Easel easel)
    {
        // Left open between (15, -4) and (6, -13), where the corner is folded. Adding Z closes it
        // for the fill, while the cream hem below follows the open path and skips the fold.
        const string hem = "M6 -13 Q-4 -10 -13 -13 Q-17 0 -14 13 Q-6 10.6 0 13 Q7 15.4 14.6 13 Q17 4 15 -4";
        easel.Piece(Box(-19, 3, 6, 4.6f, 0.8f), Red);
        easel.Piece(hem + " Z", Aqua);
        easel.Strokes("M-10 6 Q-4 -1 1 -2 M-1 9 Q5 3 11 2", Aqua[0], 0.45f, 1.3f);
        easel.Strokes(hem, Cream, 1, 1.1f);
        // The folded corner shares the open diagonal from (6, -13) to (15, -4) and lies inward
        // from it.
        easel.Body("M6 -13 L15 -4 Q10 -2.4 4.6 -3.4 Q4 -8 6 -13 Z", Aqua[0], "#D5F4F4", "#9BDDE2");
        easel.Patch(Twinkle(-7, -5, 4.4f), White);
    }

    static void Grinder(Easel easel)
    {
        easel.Bend("M-3 -7 H-14", Slate, 3.4f);
        easel.Piece(Disc(0, -11, 9.6f), ["#3E3A36", "#948D84", "#625C55"]);
        easel.Piece(Disc(0, -11, 6), Red);
        // The guard is an exact half circle, as its radius of 10.6 is half the chord of 21.2. It
        // hides the lower part of the wheel and leaves the top bare.
        easel.Piece("M-10.6 -10 H10.6 A10.6 10.6 0 0 1 -10.6 -10 Z", Slate);
        easel.Piece("M-4.6 -6 H4.6 Q5.6 3 3.2 8 V16 H-3.2 V8 Q-5.6 3 -4.6 -6 Z", Teal);
        easel.Piece(Box(-3.8f, -14, 7.6f, 9.6f, 3.4f), Steel);
        easel.Piece(Box(-5.6f, 14, 11.2f, 6.4f, 1.8f), Slate);
        easel.Strokes("M0 0 V3", "#F3BE34", 1, 2.4f);
        easel.Strokes("M11.6 -14 L15 -11.6 M12.6 -8.6 L17.4 -3.6 M12 -4 L13.6 1", "#F9A030", 1, 1.4f);
    }

    static void Polisher(Easel easel)
    {
        easel.Piece("M-17 9 Q-20.6 14 -15.6 15.4 Q-13.6 18 -10.6 16 Q-8 18.4 -5.4 16.2 Q-2.6 18.4 0 16 Q3 18 5 15.4 Q10 14 6.4 9 Z", Ivory);
        // Hides the straight upper edge of the pad, so that only its wavy rim shows below.
        easel.Piece(Box(-16, 5.4f, 21.4f, 4.6f, 2), Orange);
        // The handle's loop starts and ends inside the outline of the body, which is painted next.
        easel.Bend("M-9 -2 Q-17 -4 -16 -10 Q-14.6 -14.6 -6 -8", Slate, 2.2f);
        easel.Piece("M-11 -3 Q-11 -8.4 -5.6 -8.4 H5 L16 -9.4 Q19.4 -9.4 19.4 -6.2 Q19.4 -3 16 -3 L8 -2.4 L0.4 1 V5.4 H-11 Z", Navy);
        easel.Strokes("M4 -7.6 V-1.4", Cream, 1, 1.4f);
        easel.Strokes("M-8 -3 Q-8 -5.8 -5 -5.8 H0", White, 0.45f, 1.2f);
        easel.Patch(Twinkle(13.6f, 8, 5.4f), "#F3BE34");
    }

    static void Wiper(Easel easel)
    {
        easel.Piece(Box(-15, -15, 30, 4, 1), Slate);
        easel.Piece(Box(-4, 0, 8, 18.6f, 3.6f), Green);
        easel.Body(Box(-4.2f, 3, 8.4f, 9, 1.6f), Blue[0], "#BFE3F8", "#7CC4EC");
        // The head overlaps the blade by 1 unit, leaving 3 of its 4 in sight, and also runs over
        // the top of the handle.
        easel.Piece("M-14 -12 H14 V-7.6 L4 -3 L3 1 H-3 L-4 -3 L-14 -7.6 Z", Green);
        easel.Bend("M-11.4 -9.6 H11.4", Ivory, 2.8f);
        easel.Piece(Box(-4.4f, 0.4f, 8.8f, 2.6f, 1), Ivory);
    }

    static void Squeegee(Easel easel)
    {
        easel.Piece(Box(-15, -15, 30, 4, 1), Slate);
        easel.Piece(Box(-14, -12, 28, 3.8f, 1.4f), Brass);
        easel.Piece("M-2.4 0 H2.4 L3.8 15 A3.8 3.8 0 0 1 -3.8 15 Z", Red);
        // The yoke comes after the brass bar and the handle because it has to hold both: it
        // reaches from the bar at -11 down to 1, past the handle's top at 0.
        easel.Piece("M-7 -11 H7 V-7 L2.4 -3 V1 H-2.4 V-3 L-7 -7 Z", Steel);
        easel.Strokes("M-3.8 -8.6 h0.1 M3.8 -8.6 h0.1", Brass[0], 1, 1.8f);
        easel.Strokes("M-2.6 9.6 H2.6 M-3 13.4 H3", Cream, 1, 1.1f);
    }

    static void LintRoller(Easel easel)
    {
        // The wire runs from inside the roller to just inside the handle, so both of its ends get
        // covered.
        easel.Bend("M11 -10 Q15.6 -10 15.4 -5 Q15 -0.6 10 -0.6 H3 Q0 -0.6 0 4", Steel, 1.3f);
        easel.Piece(Box(-13.4f, -13.4f, 26, 6.8f, 1.6f), Lilac);
        // Shorter than the core by 2 units at each end and thicker than it, so that the core shows
        // as two end caps.
        easel.Piece(Box(-11.4f, -15.4f, 22, 11, 1.4f), Ivory);
        easel.Strokes("M-7 -12.6 q3 1 2 4 M0 -8 q1 -4 4 -3.6 M6 -7.4 q1 -2 2.4 -1.4", "#8B8790", 1, 0.9f);
        easel.Piece("M-2.4 3.4 H2.4 L3.8 15.4 A3.8 3.8 0 0 1 -3.8 15.4 Z", Lilac);
    }

    static void Tweezers(Easel easel)
    {
        // Both arms are one path, the second the mirror of the first, so a change to one side must
        // be repeated with the sign of x turned.
        easel.Piece("M-2.6 -17 H-0.2 L-3 2 L-1.6 13 L-1.4 22 L-5 13 L-7 2 Z M2.6 -17 H0.2 L3 2 L1.6 13 L1.4 22 L5 13 L7 2 Z", Steel);
        easel.Bend("M-3.6 -6 L-5 3.6 M3.6 -6 L5 3.6", Coral, 3.4f);
        // Covers the tops of the arms at -17 and joins them.
        easel.Piece(Box(-3.4f, -22, 6.8f, 9, 3.2f), Coral);
        easel.Strokes("M0 -18 h0.1", Brass[1], 1, 2.2f);
    }

    static void Polish(Easel easel)
    {
        // Twelve shallow teeth, 2 units high, make a serrated edge. The discs of 13 and 10 and the
        // twinkle of 8 then shrink inward, each leaving a ring of the one before.
        easel.Body(Cog(12, 16.6f, 18.6f), "#C0983A", "#FFF0B4", "#F2D274");
        easel.Piece(Disc(0, 0, 13), Brass);
        easel.Piece(Disc(0, 0, 10), Navy);
        easel.Patch(Twinkle(0, 0, 8), Cream);
    }

    static void Pad(Easel easel)
    {
        // The ruffle is painted before the sack, whose top edge at -7.6 hides its foot; the red
        // tie then goes over the neck just above.
        easel.Piece("M-2 -6 L-7.6 -16 Q-4 -18.6 -2 -16 Q0 -19.4 2.4 -16 Q5 -18.4 7.6 -16 L2 -6 Z", Ivory);
        easel.Piece("M-9 -7.6 H9 Q16.6 -7.6 16.6 0 V8 Q16.6 15.6 9 15.6 H-9 Q-16.6 15.6 -16.6 8 V0 Q-16.6 -7.6 -9 -7.6 Z", Ivory);
        easel.Strokes("M-9.6 -6 Q-12 4 -9.6 14 M9.6 -6 Q12 4 9.6 14", "#3D6FB0", 1, 2.4f);
        easel.Bend("M-3.6 -8.6 H3.6", Red, 1.8f);
        easel.Body(Box(-4.4f, -1.4f, 8.8f, 11, 1.2f), Ivory[0], White, Cream);
        easel.Strokes("M-2 1.6 H2 M-2 4.2 H2 M-2 6.8 H0.6", "#6B3D1C", 0.9f, 0.9f);
    }

    static void Spatula(Easel easel)
    {
        easel.Piece("M0 -22 C7 -21 9.4 -12 9 -5 Q8 -1 0 -1 Q-8 -1 -9 -5 C-9.4 -12 -7 -21 0 -22 Z", Steel);
        easel.Body("M-5.6 -18 Q0 -25.6 5.6 -18 Q5 -13.4 2 -15 Q-0.6 -11.4 -2.6 -14.6 Q-6 -13.6 -5.6 -18 Z",
            "#5A3A1E", "#A5764A", "#80552E");
        easel.Bend("M0 -8 V4", Steel, 1.6f);
        easel.Piece("M-2.6 5 H2.6 L4 18.6 A4 4 0 0 1 -4 18.6 Z", Wood);
        // The shaft stops at 4 and the handle starts at 5; this ferrule, from 2.6 to 6.2, bridges
        // the gap.
        easel.Piece(Box(-3, 2.6f, 6, 3.6f, 1), Brass);
        easel.Strokes("M-3 14 H3 M-3.2 17 H3.2", Green[0], 1, 1.2f);
    }

    static void CrustScraper(Easel easel)
    {
        easel.Piece(Box(-8.6f, -18.6f, 17.2f, 7, 0.5f), Steel);
        easel.Strokes("M-7.4 -17.2 H7.4", White, 1, 1.2f);
        // Grips the lower 2 units of the blade and is a little wider than it, so the blade seems
        // to slide out of it.
        easel.Piece("M-9.4 -13.6 H9.4 V-9 L4 -4 H-4 L-9.4 -9 Z", Slate);
        easel.Piece("M-4 -5 H4 L4.8 16.6 A4.8 4.8 0 0 1 -4.8 16.6 Z", Orange);
        easel.Strokes("M-5.4 -10.6 h0.1 M5.4 -10.6 h0.1", Brass[1], 1, 2.4f);
        easel.Strokes("M0 0 V11 M0 17 h0.1", "#5E2A10", 1, 2.2f);
        // The slider sits on the top of the slot and leaves the slot in sight from 5 to 11.
        easel.Piece(Box(-2.2f, -0.6f, 4.4f, 5.6f, 1.2f), Ivory);
    }

    static void Blower(Easel easel)
    {
        easel.Piece("M-0.8 -20 H0.8 L2 -6 H-2 Z", Ivory);
        easel.Piece(Box(-2.8f, 17, 5.6f, 4.4f, 1.4f), Brass);
        easel.Piece("M-3 -4 H3 C4 0 10 3 10 9.6 A10 9.6 0 0 1 -10 9.6 C-10 3 -4 0 -3 -4 Z", Coral);
        // Hides the joint between the nozzle, which ends at -6, and the bulb, which begins at -4.
        easel.Piece(Box(-3.6f, -7.6f, 7.2f, 4.4f, 1.2f), Steel);
        easel.Strokes("M-9 7 Q0 9.6 9 7 M-9.2 11 Q0 13.6 9.2 11", Coral[0], 0.6f, 1.1f);
        easel.Strokes("M-4 -19 L-6.4 -21.6 M4 -19 L6.4 -21.6", Blue[1], 1, 1.6f);
    }
}
