/*
 * Paints the day screen's pictures in code and lists them in Paths, where each path is paired with
 * a function that paints nothing until it is called. PaintSign builds the sign from back to front:
 * ropes, board, brackets, cog, ribbon and then the letters, so the order of its calls decides what
 * covers what. Its helpers share one Easel and one frame, with x = 0 in the middle of the board
 * and y = 0 at its crest. Shade stands apart from Paths: it is kept after its first reading and
 * made again once IfAlive no longer returns it.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The shop's hanging sign and the weather's icons. Their boxes stand in content/Day/layout.json.</summary>
public static class DayArt
{
    /// <summary>The ropes reach far above the board, so that they leave the screen on a tall stage too.</summary>
    const float Ropes = 110;

    /// <summary>
    /// Drawn round x = 0, from -168 to 168, with y from 0 at the crest to 128 at the foot. The
    /// places of ropes, brackets and words in PaintSign are set against these numbers.
    /// </summary>
    const string Board =
        "M-146 22 H-66 Q-52 22 -42 14 Q-24 0 0 0 Q24 0 42 14 Q52 22 66 22 H146 Q148 40 168 42 V108 Q148 110 146 128 H-146 " +
        "Q-148 110 -168 108 V42 Q-148 40 -146 22 Z";

    /// <summary>
    /// Both long edges sag by 6 in the middle, because a quadratic curve goes half way to its
    /// control point: the upper one runs from 108 at the ends to 114.
    /// </summary>
    const string Ribbon = "M-92 108 Q0 120 92 108 V144 Q0 156 -92 144 Z";

    /// <summary>
    /// Key ends the picture's path and Sign names the drawing in Signs. They differ for the wrench,
    /// which is drawn with "fix".
    /// </summary>
    static readonly (string Key, string Sign)[] Emoji = [("sun", "sun"), ("rain", "rain"), ("wrench", "fix"), ("afternoon", "afternoon")];

    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Day/logo", () => Sprite.Paint(372, Ropes + 176, PaintSign)),
        .. Emoji.Select(icon => ("Day/emoji_" + icon.Key, (Func<Sprite>)(() => Signs.Picture(icon.Sign, 24, 24)))),
    ];

    /// <summary>Darkens the foot of the picture, where the words stand.</summary>
    [field: Lasts(As.Cache)]
    public static Sprite Shade => field = field.IfAlive() ?? UiKit.VGradient(
    [
        (0, Colour.Hex(0x604650, 0)), (0.54f, Colour.Hex(0x604650, 0)), (0.68f, Colour.Hex(0x604650, UiKit.DarkAlpha(0.14f))),
        (1, Colour.Hex(0x563C48, UiKit.DarkAlpha(0.5f))),
    ]);

    static void PaintSign(SKCanvas canvas)
    {
        var easel = new Easel(canvas);
        // Half of the 372 wide picture lies on either side of x = 0. Above y = 0 there are 110
        // units for the ropes, and below it 176 for board, ribbon and shadows.
        canvas.Translate(186, Ropes);
        PaintRope(easel, -112);
        PaintRope(easel, 112);
        PaintBoard(easel);
        foreach (float x in (float[])[-112, 112])
        {
            easel.Cord(Sketch.Disc(x, 19, 8), "#7A5510", "#E9BC4A", 3);
            easel.Body(Sketch.Box(x - 6, 22, 12, 17, 4), "#7A5510", "#FFE08A", "#D9A52E");
            easel.Patch(Sketch.Disc(x, 32, 2), "#7A5510");
        }
        using (easel.At(0, 27))
        {
            easel.Cord("M-36 6 H-22 M22 6 H36", "#2B5A52", "#F6E3B4", 2);
            Signs.Paint(easel, "cog", 0, 0, 34);
        }
        PaintRibbon(easel);
        Letter(easel, "MENDRY", size: 60, baseline: 97, bend: 0.00022f, spacing: 1.5f, "#1F443E", ["#FFFBEA", "#FFDF8E"], depth: 3.6f);
        // The negative bend lifts the word's ends to follow the ribbon, whose sag is 6 / 92² =
        // 0.0007 for each squared unit of x.
        Letter(easel, "CORNER", size: 27, baseline: 142, bend: -0.0007f, spacing: 5, "#8E2C20", ["#FFFEF9", "#FBF0D6"], depth: 1.4f);
    }

    static void PaintRope(Easel easel, float x)
    {
        using (easel.At(x, 0))
        {
            // The cord starts 10 units above the picture's upper edge at -110, so its end is cut
            // off and the rope seems to go on.
            easel.Cord("M0 -120 V12", "#7A5630", "#DDBA80", 4.6f);
            // 22 short strokes, from y = -110 to 5.5, make the twist. Invariant keeps the decimal
            // point, as a decimal comma would change the path's numbers.
            for (float y = -Ropes; y < 10; y += 5.5f)
                easel.Strokes(FormattableString.Invariant($"M-2 {y + 2.6f} L2 {y}"), "#9A7040", 0.8f, 1.1f);
        }
    }

    static void PaintBoard(Easel easel)
    {
        using var board = SKPath.ParseSvgPathData(Board);
        easel.Shadow(board, "#2A1620", 0.38f, blur: 9, 3, 12);
        easel.Line(board, "#5E3A1A", 1, width: 5, 0, 6);
        easel.Fill(board, "#5E3A1A", 1, 0, 6);
        easel.Gradient(board, ["#62A193", "#4F8478", "#41736A"], slant: 0.6f);
        using (easel.Inside(board))
        {
            easel.Strokes("M-170 57 H170 M-170 93 H170", "#2B5A52", 0.55f, 1.4f);
            easel.Strokes("M-170 58.6 H170 M-170 94.6 H170", "#A9D6C8", 0.3f, 1);
            easel.Strokes("M-150 70 q30 -4 60 0 M70 44 q30 4 60 -1 M100 80 q24 -4 50 1 M-130 44 q24 3 50 0 M-140 112 q20 -3 40 0",
                "#2B5A52", 0.25f, 1);
            easel.Fibre(board, 0.5f);
            // Lines are centred on the outline and the clip hides their outer half, so the frame
            // that is 12 wide shows 6 units of wood.
            easel.Line(board, "#24504A", 0.5f, width: 15, 0.8f, 1.4f);
            easel.Line(board, "#D9A866", 1, width: 12);
            easel.Line(board, "#F3D39A", 1, width: 4, 0.8f, 1.2f);
        }
        easel.Line(board, "#8A5A2C", 1, width: 3);
        easel.Line(board, "#C8935A", 1, width: 1.2f);
    }

    static void PaintRibbon(Easel easel)
    {
        for (int side = -1; side <= 1; side += 2)
        {
            // At(0, 0) moves nothing, but leaving it undoes the mirroring, which would otherwise
            // carry over to the next pass and to the ribbon.
            using (easel.At(0, 0))
            {
                easel.Canvas.Scale(side, 1);
                easel.Body("M78 120 L122 115 L111 134 L125 150 L78 155 Z", "#8E2C20", "#CF4E3C", "#B93F2F");
                easel.Patch("M78 146 L92 144 L78 155 Z", "#7A2218");
            }
        }
        using var ribbon = SKPath.ParseSvgPathData(Ribbon);
        easel.Shadow(ribbon, "#2A1620", 0.4f, blur: 4, 1, 3);
        easel.Body(Ribbon, "#8E2C20", "#EE7B66", "#D9523F");
        easel.Fibre(ribbon, 0.5f);
    }

    /// <summary>Raised letters on an arc, centred on x = 0.</summary>
    static void Letter(
        Easel easel, string word, float size, float baseline, float bend, float spacing, string side, string[] face, float depth)
    {
        // OfType drops nulls, so a letter without a glyph is left out and the others close up.
        Glyph[] glyphs = [.. word.Select(letter => Fonts.Hand.Glyph(letter, Font.ExtraBold)).OfType<Glyph>()];
        // Half the word's width, to the left of 0. The last letter has no spacing after it, so one
        // is taken off: three letters of 30 with spacing 1.5 make 93 and start at -46.5.
        float x = -(glyphs.Sum(glyph => glyph.Advance * size + spacing) - spacing) / 2;
        foreach (var glyph in glyphs)
        {
            float half = glyph.Advance * size / 2, middle = x + half;
            using var outline = glyph.Outline(size);
            // The arc is a parabola, and its slope 2 * bend * middle serves as the angle in
            // radians. With bend 0.00022 a letter at x = 100 sits 2.2 lower and turns by about 2.5
            // degrees.
            using (easel.At(middle, baseline + bend * middle * middle, degrees: 2 * bend * middle * Maths.RadToDeg))
            {
                // The outline starts at its left edge, so this step back makes the letter turn
                // about its middle.
                easel.Canvas.Translate(-half, 0);
                easel.Line(outline, side, 1, width: depth * 1.3f, depth / 3, depth * 0.8f);
                easel.Line(outline, side, 1, width: depth * 1.3f);
                easel.Gradient(outline, face);
            }
            x += 2 * half + spacing;
        }
    }
}
