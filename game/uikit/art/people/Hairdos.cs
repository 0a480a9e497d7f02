/*
 * Supplies traits that give a figure hair, a beard, a moustache or freckles. Calling a trait
 * paints nothing: it adds actions to the figure's hooks, which run later, so traits must be
 * applied before the figure is drawn. FigureFace.Draw runs Cheeks before the eyes, mouth and nose,
 * and FrontHair after them. Adding two traits makes one that applies both, in order. Front, Back,
 * Moustache and Curls hold the shared steps, and the fields mostly supply outlines in the face's
 * coordinates, with the chin at y = 0 and y growing downwards.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>Hair and beards, drawn for a head 90 wide.</summary>
static class Hairdos
{
    /// <summary>
    /// The outline climbs from the left ear over the crown to the right ear, then returns along the
    /// hairline. The corners at the ears keep the two runs from being rounded into each other.
    /// </summary>
    public static readonly Trait Parted = Front(
        "-45,-38! -51,-62 -43,-91 -18,-107 12,-108 40,-95 51,-66 46,-38! 39,-57 19,-69 -6,-86! -22,-70 -38,-58",
        "-12,-98 -32,-86 -43,-66|2,-99 24,-92 38,-78", "-6,-86 -5,-104|6,-86 28,-76 43,-58");

    public static readonly Trait Cropped = Front(
        "-43,-42! -49,-68 -46,-94 -24,-110 10,-112 38,-102 49,-76 45,-42! 40,-52 36,-74! 14,-76 -12,-81 -33,-75! -38,-52",
        "-34,-92 -12,-101 16,-100|-20,-89 4,-91 28,-87", "30,-98 41,-84 44,-66");

    public static readonly Trait Tousled = Front(
        "-44,-40! -52,-64 -51,-86 -59,-94! -42,-100 -26,-112 -2,-114! 2,-126! 12,-113! 26,-120! 27,-108! 46,-94 53,-68 46,-40! 39,-54 " +
        "35,-74! 22,-68! 16,-79! -2,-67! -6,-79! -27,-68! -31,-75! -38,-56",
        "-38,-90 -22,-101 -4,-103|4,-98 22,-97 36,-88", "-6,-79 -2,-92|16,-79 16,-90");

    public static readonly Trait Quiff = Front(
        "-43,-42! -47,-68 -48,-88 -59,-106 -57,-128 -38,-142 -40,-134! -10,-138 22,-124 44,-100 49,-72 45,-42! 39,-56 36,-77! 8,-81 " +
        "-18,-78 -33,-80! -38,-56",
        "-46,-124 -44,-104 -28,-90|-28,-128 -4,-122 22,-104", "-32,-116 -16,-100 8,-90|-4,-110 20,-95 38,-84");

    /// <summary>What shows of short hair under a hat.</summary>
    public static readonly Trait Temples = figure => figure.FrontHair += () =>
    {
        // Solid is used rather than Lay, so these patches cast no shadow on the face.
        foreach (var side in figure.Paint.Pair(figure.Paint.Curve("30,-86! 44,-80 49,-60 45,-40! 40,-44 38,-64")))
            figure.Paint.Solid(side, figure.Person.Hair, 2);
    };

    /// <summary>
    /// Nearly all points are corners, which gives spikes instead of waves.
    /// </summary>
    public static readonly Trait Tufts = Front(
        "-44,-42! -57,-48! -51,-57! -59,-62! -44,-88 0,-96 44,-88 60,-58! 52,-56! 56,-45! 45,-43! 37,-66! 28,-62! 22,-70! 8,-62! 2,-70! " +
        "-12,-63! -18,-71! -36,-66!",
        "-48,-62 -44,-70", "46,-56 44,-68");

    /// <summary>
    /// The back piece shows beside the neck and covers the ears; the front piece frames the face
    /// down to about the chin.
    /// </summary>
    public static readonly Trait Bob =
        Back("0,-106 34,-98 53,-72 57,-36 54,-10 40,-2 0,-6")
        + Front(
            "-48,-6 -57,-36 -53,-74 -30,-102 4,-109 36,-100 55,-72 59,-36 52,-7 37,-5! " +
            "42,-32 38,-58 21,-83! 0,-72 -33,-65! -40,-36 -35,-5!",
            "12,-97 -20,-92 -42,-72 -49,-44|32,-90 46,-68 50,-44", "21,-83 22,-103|10,-86 -14,-80 -32,-72|48,-34 46,-14");

    /// <summary>
    /// The fringe hangs to -42 at the left, below the usual brow line of -57. The brows still show
    /// because the face paints them after the front hair.
    /// </summary>
    public static readonly Trait LongFringe =
        Back("0,-106 34,-98 53,-72 57,-36 58,0 44,14 0,10")
        + Front(
            "-48,-6! -57,-44 -50,-84 -20,-108 20,-108 48,-88 57,-50 50,-8! " +
            "41,-34 37,-58 27,-79! 16,-63 0,-52! 2,-62! -16,-51 -37,-42! -40,-24",
            "18,-98 -14,-94 -40,-72|14,-86 -8,-72 -28,-60", "27,-79 27,-100|40,-80 48,-56 48,-30");

    public static readonly Trait Waves =
        Back("0,-106 36,-98 55,-70 58,-44 67,-22 62,-4 69,14 54,30 28,28 0,20")
        + Front(
            "-52,-4! -58,-24 -53,-46 -52,-76 -28,-102 8,-107 40,-95 54,-68 54,-44 59,-24 50,-2! 41,-22 43,-42 32,-62 6,-71 -16,-84! " +
            "-30,-68 -40,-48 -39,-26",
            "-34,-82 -46,-60 -47,-38|0,-85 28,-76 44,-58", "48,-44 50,-24 49,-12");

    /// <summary>
    /// The hem lies near -66, and the corners at -78 are notches that part it into locks.
    /// </summary>
    public static readonly Trait Bangs = Front(
        "-43,-18! -52,-50 -48,-84 -22,-106 20,-107 47,-86 53,-50 45,-18! 39,-44 35,-68! 18,-66! 13,-78! 9,-66! -14,-66! -18,-77! " +
        "-22,-66! -35,-68! -38,-44",
        "-38,-82 -24,-95 -8,-99|8,-98 22,-96", "0,-106 -1,-88|36,-86 45,-62");

    public static readonly Trait SweptUp = Front(
        "-44,-42! -50,-68 -43,-94 -18,-108 14,-108 42,-95 50,-68 45,-42! 39,-60 28,-76 8,-83! -8,-72 -36,-64!",
        "-40,-76 -24,-92 0,-99|-24,-76 -6,-86", "8,-83 12,-102|26,-88 40,-76 45,-60");

    public static readonly Trait Bald = figure =>
    {
        var paint = figure.Paint;
        figure.BackHair += () => Array.ForEach(
            paint.Pair(paint.Curve("34,-88! 50,-84 55,-76! 62,-70 60,-60! 64,-50 56,-36 42,-26!")),
            tuft => paint.Solid(tuft, figure.Person.Hair, 3));
        // Cheeks comes right after the skin, so the forehead lines and the shine lie on the bare
        // head, with brows and hat painted over them later.
        figure.Cheeks += () =>
        {
            paint.Line("-20,-78 -3,-81 14,-78|-14,-73 -3,-75 9,-73", figure.Person.Skin.Line, 1.1f, 0.45f);
            paint.Fill(paint.Oval(-19, -88, 9, 3.6f, -26), Pigment.Cream, 0.55f);
        };
    };

    public static readonly Trait BigCurls = figure =>
    {
        // The mass behind the head is filled, so no gap shows between curls. The front row is left
        // unfilled, since its oval would cover the eyes.
        figure.BackHair += () => Curls(figure, new(2, -72), new(52, 52), 140, 400, count: 13, radius: 18);
        figure.FrontHair += () => Curls(figure, new(0, -62), new(42, 34), 180, 360, count: 9, radius: 11, filled: false);
    };

    public static readonly Trait ShortCurls = figure => figure.FrontHair += () =>
    {
        // The second row is flatter and lies over the first, filling in the top of the head.
        Curls(figure, new(0, -62), new(42, 42), 175, 365, count: 10, radius: 13, filled: false);
        Curls(figure, new(0, -70), new(34, 14), 190, 350, count: 5, radius: 12, filled: false);
    };

    public static readonly Trait Ponytail = figure => figure.BackHair += () =>
    {
        var paint = figure.Paint;
        var hair = figure.Person.Hair;
        paint.Solid(paint.Curve("8,-104 18,-130 46,-138 72,-118 80,-80 76,-44 86,-12! 62,-24 52,-56 46,-90"), hair, 4, rim: true);
        paint.Line("24,-122 44,-129 62,-116|66,-98 67,-70 66,-48", hair.Light, 1.5f, 0.7f);
        // The tie comes last, to cover the root of the tail.
        paint.Solid(paint.Oval(22, -108, 13, 7, 28), "#F08A7C", 2);
    };

    public static readonly Trait Beard = figure => figure.Cheeks += () =>
    {
        var paint = figure.Paint;
        // The two corners near y = -45 end the sideburns. Mirrored needs the first and last points
        // on x = 0, as it does not copy them.
        var beard = paint.Mirrored("0,-27 10,-26 22,-21 34,-25 39,-44! 45,-46! 47,-22 39,0 20,11 0,13");
        paint.Solid(beard, figure.Person.Hair, 3, rim: true);
        paint.Line("-32,-10 -28,-3|-20,1 -17,6|22,0 19,6|33,-11 30,-4", figure.Person.Hair.Light, 1.2f, 0.6f);
        // This must match the place where FigureFace draws the mouth, or the cleared skin will
        // miss the lips.
        using var place = paint.At(11 * figure.Stance.Turn, -15.5f);
        paint.Fill(paint.Oval(0, 2.4f, 13.6f, 7), figure.Person.Skin);
        paint.Line(FigureFace.Mouth(paint, figure.Stance.Mood).Shape, figure.Person.Skin, 7);
    };

    /// <summary>
    /// A faint fill without an outline, so the skin and blush show through.
    /// </summary>
    public static readonly Trait Stubble = figure => figure.Cheeks += () => figure.Paint.Fill(
        figure.Paint.Mirrored("0,-23 16,-22 32,-18 42,-27! 36,-10 18,-1 0,0"), figure.Person.Hair, 0.17f);

    public static readonly Trait Freckles = figure => figure.Cheeks += () =>
    {
        // The spots differ from cheek to cheek, and slide by Aside as the blush does, so they stay
        // on it when the head turns.
        foreach (var (x, y) in ((float, float)[])[(-31, -27), (-25, -29), (-26, -23), (24, -28), (30, -26), (26, -22)])
            figure.Paint.Fill(figure.Paint.Disc(x + figure.Aside, y, 1), figure.Person.Skin.Line, 0.7f);
    };

    public static readonly Trait Walrus = Moustache("0,-26 9,-28 19,-24 27,-18! 16,-16 6,-18.4 0,-21!");

    public static readonly Trait Pencilled = Moustache("0,-22.6! 7,-24.6 14,-22.6 20,-25! 15,-19.6 6,-20.4 0,-21.6!");

    public static Trait Bun(float x, float y, float across, float down) => figure => figure.BackHair += () =>
    {
        var paint = figure.Paint;
        paint.Solid(paint.Oval(x, y, across, down), figure.Person.Hair, 4, rim: true);
        // The strokes are written for a bun with a half-width and half-height of 20 and stretched
        // to fit: an across of 30 scales them by 1.5 sideways.
        SKPath Coil(string lines) => paint.Moved(paint.Trace(lines), x, y, scaleX: across / 20, scaleY: down / 20);
        paint.Line(Coil("-13,2 -9,-9 3,-13"), figure.Person.Hair.Light, 1.5f, 0.8f);
        paint.Line(Coil("-5,6 0,-4 12,-4"), figure.Person.Hair.Line, 1.2f, 0.7f);
    };

    public static Trait Plait(Pigment tie) =>
        Back("0,-100 36,-92 51,-66 53,-32 44,-8 24,-2 0,-6")
        + Front("-42,-20! -50,-50 -46,-84 0,-100 46,-84 52,-50 45,-22! 40,-48 28,-73! 4,-67 -32,-62! -39,-42", "14,-74 -12,-70 -34,-68",
            "46,-60 46,-40")
        + (figure => figure.Front += () =>
        {
            // The loose end goes first, then the strands from the bottom up, so that each strand
            // overlaps the one below; the tie finally hides the join.
            var paint = figure.Paint;
            paint.Lay(paint.Curve("39,54! 48,66 40,86! 32,68"), figure.Person.Hair, 2.5f);
            for (int i = 4; i >= 0; i--)
            {
                // Gives -1 for even strands and 1 for odd ones, which makes them lean alternately.
                // Strand 0 is at x = 42, y = -8, turned 52 degrees; strand 1 is at about x = 50, y
                // = 6, turned 128.
                int zig = i % 2 * 2 - 1;
                paint.Lay(paint.Oval(44 + 5 * MathF.Sin(i) + 2 * zig, -8 + 14 * i, 13 - 0.5f * i, 9, 90 + 38 * zig), figure.Person.Hair,
                    2.5f);
            }
            paint.Solid(paint.Box(32, 55, 16, 7, 3.5f), tie, 1.5f);
        });

    /// <summary>
    /// The slide of 12 lies between the nose's 13 and the mouth's 11, so the moustache stays
    /// between them as the head turns.
    /// </summary>
    static Trait Moustache(string half) => figure => figure.FrontHair += () =>
        figure.Paint.Lay(figure.Paint.Moved(figure.Paint.Mirrored(half), 12 * figure.Stance.Turn, 0), figure.Person.Hair, 1.5f);

    static Trait Back(string half) => figure =>
    {
        var hair = figure.Person.Hair;
        // Set when the trait is applied, not inside the hook, because the face checks it before it
        // draws the ears. The front hair would come too late.
        figure.EarsCovered = true;
        figure.BackHair += () => figure.Paint.Solid(figure.Paint.Mirrored(half), hair.Towards(hair.Shade, 0.7f), 3);
    };

    static Trait Front(string outline, string lights, string darks) => figure => figure.FrontHair += () =>
    {
        var hair = figure.Person.Hair;
        // Lay also casts the hair's shadow on the face; the strands must follow it, or the hair
        // would cover them.
        figure.Paint.Lay(figure.Paint.Curve(outline), hair, 4);
        figure.Paint.Line(lights, hair.Light, 1.7f, 0.8f);
        figure.Paint.Line(darks, hair.Line, 1.2f, 0.7f);
    };

    /// <summary>Circles along an arc of an oval, as one shape.</summary>
    static void Curls(Figure figure, Vector2 centre, Vector2 reach, float from, float to, int count, float radius, bool filled = true)
    {
        var paint = figure.Paint;
        // Curls sit at both ends of the arc, so the count must be at least 2: the step divides by
        // count - 1. With 9 curls from 180 to 360 degrees, they are 22.5 degrees apart. An end
        // beyond 360 carries the arc on past the full circle.
        Vector2[] spots =
        [
            .. Enumerable.Range(0, count)
                .Select(i => float.Lerp(from, to, i / (count - 1f)) / Maths.RadToDeg)
                .Select(angle => centre + reach * Maths.Direction(angle)),
        ];
        // Radii run through one less, equal and one more, such as 17, 18, 19, to look uneven.
        // Joining the discs first gives one outline and one shading, with no lines between curls.
        var mass = paint.Group([.. spots.Select((spot, i) => paint.Disc(spot.X, spot.Y, radius + i % 3 - 1))]);
        if (filled)
            mass = paint.Group(mass, paint.Oval(centre.X, centre.Y, reach.X, reach.Y));
        paint.Cast(mass, 2, 4);
        paint.Solid(mass, figure.Person.Hair, 3);
        var coil = paint.Svg("M-5 2 A5.2 5.2 0 0 1 3.6 -3.6");
        // The remainder spreads the turns between -30 and 39 degrees without chance, so a figure
        // looks the same at each drawing: the first coils turn by -30, 17 and -6.
        foreach (var (i, spot) in spots.Index())
            paint.Line(paint.Moved(coil, spot.X - 1, spot.Y - 1, i * 47 % 70 - 30), figure.Person.Hair.Light, 1.5f, 0.65f);
    }
}
