/*
 * Draws the shop's cat in three poses, offered through Paths under public names. Picture puts the
 * origin at the middle of the lower edge, so heights in the poses are negative. Each pose calls
 * the shared parts from back to front, moving them with easel.At, and that order alone decides
 * what hides what. Most parts end in Shape, which gives them the same shade and outline. Mood is
 * handed to Head and on to Eyes, and changes the face without a second drawing.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The shop's ginger cat, who brings the notes and asks the questions.</summary>
public static class CatPictures
{
    public const string Sitting = "AdBreak/cat_sit", Hugging = "AdBreak/cat_hug", WithLetter = "AdBreak/cat_note";

    const string Fur = "#F4A857", FurShade = "#E08C3C", Stripe = "#CF722A", Line = "#A2561E";
    const string Cream = "#FFF4E0", CreamShade = "#F3DDB8", Eye = "#4A2A16", White = "#FFFFFF";

    /// <summary>
    /// Bright opens the mouth, Content closes the eyes to arcs, and Sorry turns the ears outwards,
    /// enlarges the eyes, adds brows and narrows the mouth.
    /// </summary>
    enum Mood { Bright, Content, Sorry }

    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        (Sitting, () => Picture(227, 205, Sit)),
        (Hugging, () => Picture(227, 205, Hug)),
        (WithLetter, () => Picture(867 / 3f, 656 / 3f, InTheToolbox)),
    ];

    /// <summary>The origin is the middle of the lower edge.</summary>
    static Sprite Picture(float w, float h, Action<Easel> paint) => ShopPictures.Spare(Sprite.Paint(w, h, canvas =>
    {
        // Moves the origin before the easel is handed over, so a pose can be drawn evenly about x
        // = 0 whatever the picture's width.
        canvas.Translate(w / 2, h);
        paint(new Easel(canvas));
    }));

    static void Sit(Easel easel)
    {
        Body(easel);
        Paw(easel, "M-27 -66 Q-29 -40 -25 -24 Q-31 -9 -16 -9 Q-3 -9 -4 -22 L-3 -52", -16, -9);
        // The scarf comes before the head so that the chin covers its upper edge: the scarf spans
        // -96 to -64, and the chin reaches to about -129 + 45 * 0.98 = -85.
        Scarf(easel, 0, -92);
        using (easel.At(0, -129, 0.98f, degrees: -6))
            Head(easel, Mood.Bright);

        // The other paw waves.
        using (easel.At(33, -62, degrees: 52))
        {
            Shape(easel, "M-11 8 L-12 -30 Q-15 -48 0 -48 Q15 -48 12 -30 L11 8", Fur, FurShade, inside =>
                inside.Patch("M-20 -60 H20 V-26 Q0 -20 -20 -26 Z", Cream));
            easel.Patch("M-5.4 -31 Q0 -39 5.4 -31 Q5 -27 0 -28 Q-5 -27 -5.4 -31 Z", "#F29A96");
            easel.Strokes("M-6.6 -38.6 h0.1 M0 -42 h0.1 M6.6 -38.6 h0.1", "#F29A96", 1, 4.4f);
        }
        Paw(easel, "M8 -24 Q4 -9 19 -9 Q33 -9 30 -22 Q20 -30 8 -24 Z", 19, -9);
        easel.Strokes("M88 -104 Q94 -98 95 -90 M95 -112 Q104 -103 105 -91", "#E9B45A", 1, 2.4f);
    }

    static void Hug(Easel easel)
    {
        Body(easel);
        Paw(easel, "M-38 -22 Q-42 -8 -26 -8 Q-11 -8 -14 -22 Q-26 -30 -38 -22 Z", -26, -8);
        Paw(easel, "M38 -22 Q42 -8 26 -8 Q11 -8 14 -22 Q26 -30 38 -22 Z", 26, -8);
        using (easel.At(0, -127, 0.98f, degrees: 7))
            Head(easel, Mood.Sorry);
        using (easel.At(0, -56, 1, degrees: -5))
            Heart(easel, 1);
        // Both arms come after the heart, so the paws lie on it. Drawn hanging down, they are
        // turned inwards by 58 degrees, which takes the tip at 32 to about 18 units from the
        // middle at y = -53.
        for (int side = -1; side <= 1; side += 2)
        {
            using var arm = easel.At(side * 45, -70, degrees: side * 58);
            Paw(easel, "M-10 -4 L-10.4 20 Q-11 32 0 32 Q11 32 10.4 20 L10 -4 Q0 -14 -10 -4 Z", 0, 32);
        }
    }

    static void InTheToolbox(Easel easel)
    {
        // This pose has its own ground, tail and torso instead of calling Body, as the box hides
        // all that is below its rim.
        Ground(easel, 118);
        Tail(easel, "M70 -66 C108 -70 122 -96 110 -122 C106 -131 110 -139 118 -140");
        using (easel.At(-89, -92, 1.7f, degrees: -20))
            Signs.Paint(easel, "screwdriver", 0, 0, Signs.Size);
        Shape(easel, "M-52 -60 C-52 -100 -30 -116 0 -116 C30 -116 52 -100 52 -60 Z", Fur, FurShade);
        Scarf(easel, 0, -102);
        using (easel.At(0, -141, 1.02f, degrees: 5))
            Head(easel, Mood.Content);

        // From here on everything is in front of the cat: the box covers the torso's foot, then
        // the letter goes on the box, and the paws come last to hang over the rim.
        Shape(easel, "M-100 -76 H100 L95 -18 Q94 -10 86 -10 H-86 Q-94 -10 -95 -18 Z", "#5C9C8E", "#468074", line: "#2C5A51");
        Shape(easel, Box(-105, -82, 210, 15, 6), "#72B2A3", "#5C9C8E", line: "#2C5A51");
        easel.Strokes("M-96 -78 H40", White, 0.35f, 2);
        easel.Strokes("M-84 -22 h0.1 M84 -22 h0.1 M-87 -56 h0.1 M87 -56 h0.1", "#E6C46E", 1, 5.4f);
        using (easel.At(0, -48, degrees: -5))
        {
            // This outline serves the shadow alone. Its numbers repeat those of the Box below and
            // must change with them.
            using var letter = Cutouts.Rounded(SKRect.Create(-45, -29, 90, 56), 4);
            easel.Shadow(letter, "#14302A", 0.45f, blur: 4, 1.4f, 3);
            Shape(easel, Box(-45, -29, 90, 56, 4), "#FFFAEE", "#F6EBD3", line: "#B8986A");
            easel.Strokes("M-43 -27 L0 6 L43 -27 M-43 25 L-13 -3 M43 25 L13 -3", "#CDB184", 1, 1.6f);
            using (easel.At(0, 4))
                Heart(easel, 0.33f);
        }
        Paw(easel, "M-52 -78 Q-54 -94 -38 -94 Q-22 -94 -23 -78 Q-24 -63 -38 -63 Q-52 -63 -52 -78 Z", -38, -63);
        Paw(easel, "M23 -82 Q22 -97 38 -97 Q54 -97 52 -82 Q52 -68 38 -68 Q24 -68 23 -82 Z", 38, -68);
    }

    static void Body(Easel easel)
    {
        Ground(easel, 74);
        Tail(easel, "M-40 -22 C-78 -16 -96 -40 -86 -66 C-82 -77 -86 -86 -95 -88");
        // The side stripes start at or beyond the outline and are trimmed by the clip in Shape, so
        // they end cleanly at the fur's edge.
        Shape(easel, "M-30 -100 C-44 -80 -58 -56 -57 -34 C-56 -16 -46 -10 -30 -10 H30 C46 -10 56 -16 57 -34 C58 -56 44 -80 30 -100 Z",
            Fur, FurShade, inside =>
            {
                inside.Patch("M0 -96 C22 -90 28 -50 22 -10 H-22 C-28 -50 -22 -90 0 -96 Z", Cream);
                inside.Strokes("M-56 -56 L-42 -52 M-60 -42 L-45 -40 M-58 -28 L-46 -29", Stripe, 1, 5);
                inside.Strokes("M56 -56 L42 -52 M60 -42 L45 -40 M58 -28 L46 -29", Stripe, 1, 5);
            });
    }

    static void Head(Easel easel, Mood mood)
    {
        for (int side = -1; side <= 1; side += 2)
        {
            // The turn is set before the mirroring, so with side * 13 both ears lean outwards; the
            // other way round the left one would lean inwards.
            using var ear = easel.At(0, 0, degrees: mood == Mood.Sorry ? side * 13 : 0);
            easel.Canvas.Scale(side, 1);
            Shape(easel, "M52 -12 C58 -32 57 -54 51 -63 C47 -67 28 -57 13 -40 Z", Fur, FurShade);
            easel.Patch("M47 -26 C50 -36 49 -48 47 -54 C41 -53 32 -47 26 -39 Z", "#F5A9A0");
        }
        const string skull = "M-57 4 C-58 -27 -34 -45 0 -45 C34 -45 58 -27 57 4 Q60 12 65 16 Q60 19 56 20 C47 38 26 45 0 45 "
            + "C-26 45 -47 38 -56 20 Q-60 19 -65 16 Q-60 12 -57 4 Z";
        // The skull follows the ears to cover their lower ends.
        Shape(easel, skull, Fur, FurShade, inside =>
        {
            inside.Patch("M0 -12 C5 4 12 12 28 15 C44 18 50 28 44 48 H-44 C-50 28 -44 18 -28 15 C-12 12 -5 4 0 -12 Z", Cream);
            inside.Strokes("M0 -46 V-28 M-13 -45 L-11 -32 M13 -45 L11 -32", Stripe, 1, 5);
            inside.Strokes("M-59 -7 L-47 -4 M-59 4 L-49 4 M59 -7 L47 -4 M59 4 L49 4", Stripe, 1, 4.2f);
        });
        easel.Strokes("M-40 18 h5 M35 18 h5", "#F28C86", 0.55f, 11);
        Eyes(easel, mood);
        if (mood == Mood.Bright)
        {
            easel.Body("M-7 22 Q0 20 7 22 Q6 33 0 33 Q-6 33 -7 22 Z", Eye, "#A8382C", "#F28C86");
            // Covers the upper part of the open mouth with the cream of the muzzle, so that it
            // seems to hang from the mouth's line drawn next.
            easel.Patch("M0 16 Q-4 26 -11 21 L-9 15 H9 L11 21 Q4 26 0 16 Z", Cream);
        }
        easel.Strokes(mood == Mood.Sorry ? "M-8 21 Q-3 25 0 17 Q3 25 8 21" : "M-12 20 Q-5 27 0 17 Q5 27 12 20", Eye, 1, 2);
        // The nose comes after the mouth, and its foot at 15.6 covers the top of the line between
        // the lips.
        easel.Body("M-4.6 10 Q0 8.4 4.6 10 Q4 14.6 0 15.6 Q-4 14.6 -4.6 10 Z", "#B85A56", "#F5A09A", "#E57F7A");
        easel.Strokes("M-50 22 Q-64 22 -76 26 M-48 28 Q-60 31 -70 38 M50 22 Q64 22 76 26 M48 28 Q60 31 70 38", Line, 0.75f, 1.3f);
    }

    static void Eyes(Easel easel, Mood mood)
    {
        if (mood == Mood.Content)
        {
            easel.Strokes("M-33 5 Q-24 -7 -15 5 M15 5 Q24 -7 33 5", Eye, 1, 3.6f);
            return;
        }
        for (int side = -1; side <= 1; side += 2)
        {
            // The eyes are moved but not mirrored, so the large glint sits at the upper left in
            // both, as light from one side would have it.
            using var eye = easel.At(side * 24, 1, mood == Mood.Sorry ? 1.15f : 1);
            easel.Body("M-7 0 a7 8.6 0 1 0 14 0 a7 8.6 0 1 0 -14 0 Z", Eye, Eye, Eye, "#8A5426");
            easel.Patch(Disc(-2.2f, -3.2f, 2.9f) + Disc(2.8f, 3.4f, 1.4f), White);
        }
        if (mood == Mood.Sorry)
            easel.Strokes("M-32 -13 Q-23 -14 -17 -20 M32 -13 Q23 -14 17 -20", Line, 1, 2.4f);
    }

    static void Scarf(Easel easel, float x, float y)
    {
        // The spot is where the scarf goes round the neck; its point hangs 28 units below.
        using var neck = easel.At(x, y);
        Shape(easel, "M-35 -4 H35 Q30 14 2 28 Q-30 14 -35 -4 Z", "#E2634E", "#C84A38", line: "#8E2E20", details: inside =>
            inside.Strokes("M-18 11 h0.1 M-6 14 h0.1 M7 13 h0.1 M19 9 h0.1 M1 21 h0.1", Cream, 1, 3));
    }

    static void Heart(Easel easel, float scale)
    {
        // The scale works on the outline too: at 0.33, for the letter's seal, the line of 2.2
        // becomes 0.7.
        using var sized = easel.At(0, 0, scale);
        Shape(easel, "M0 32 C-18 20 -38 6 -38 -13 C-38 -33 -10 -38 0 -18 C10 -38 38 -33 38 -13 C38 6 18 20 0 32 Z",
            "#F0706A", "#DA5450", line: "#A2322E");
        easel.Strokes("M-29 -13 Q-29 -22 -20 -23", White, 0.6f, 4);
    }

    /// <summary>
    /// The toes' place is given in the same frame as the path, not relative to it. For (-16, -9)
    /// the two lines stand at x = -20 and -12 and run from y = -10 up to -16.
    /// </summary>
    static void Paw(Easel easel, string svg, float toesX, float toesY)
    {
        Shape(easel, svg, Cream, CreamShade);
        using (easel.At(toesX, toesY))
            easel.Strokes("M-4 -1 V-7 M4 -1 V-7", Line, 0.8f, 1.6f);
    }

    static void Tail(Easel easel, string svg)
    {
        using var tail = SKPath.ParseSvgPathData(svg);
        // The wider line goes underneath and shows 2.2 on either side of the fur as the outline.
        easel.Line(tail, Line, 1, width: 21.4f);
        easel.Line(tail, Fur, 1, width: 17);
        // Stripes 6 long with gaps of 11, so one starts every 17 units along the tail. The paint's
        // default flat ends keep them straight across.
        using var rings = SKPathEffect.CreateDash([6, 11], 0);
        using var paint = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 17, PathEffect = rings };
        paint.Color = Easel.Tone(Stripe);
        easel.Canvas.DrawPath(tail, paint);
        // The radius is half the fur's width of 17, so the disc rounds off the tail's end exactly.
        easel.Patch(Disc(tail.LastPoint.X, tail.LastPoint.Y, 8.5f), Cream);
    }

    static void Ground(Easel easel, float halfWidth)
    {
        using var pool = Cutouts.Pill(new SKRect(-halfWidth, -17, halfWidth, -5));
        // Nothing but the shadow of the pill is drawn, so no shape shows beneath the cat.
        easel.Shadow(pool, "#462A10", 0.25f, blur: 3, 3, 0);
    }

    /// <summary>A flat shape with a crescent of shade at its lower right, and an outline of its own colour.</summary>
    internal static void Shape(Easel easel, string svg, string tone, string shade, Action<Easel>? details = null, string line = Line)
    {
        using var shape = SKPath.ParseSvgPathData(svg);
        // The clip holds the moved tone and the details within the shape. The tone lies 4 to the
        // left and 4.5 up over the shade, and what it leaves bare is the crescent.
        using (easel.Inside(shape))
        {
            easel.Fill(shape, shade);
            easel.Fill(shape, tone, 1, -4, -4.5f);
            details?.Invoke(easel);
        }
        // Drawn after the clip is lifted, so that the line keeps its full 2.2 and covers the
        // trimmed ends of the details.
        easel.Line(shape, line, 1, width: 2.2f);
    }
}
