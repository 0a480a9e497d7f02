/*
 * Paints the settings card, the language picker's plates and the switches, and lists them in Paths
 * with functions that paint on demand. Most go through a Piece, which hands its painter a box and
 * leaves a margin round it for shadows and edges. PaintRaised gives the chosen plate and the
 * switch tiles one build, from the shadow up to the cap. Frame is called directly instead, since
 * its dashes must be laid out for the size asked for.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The pictures of the settings card and the language picker.</summary>
public static class SettingsArt
{
    const string White = "#FFFFFF";
    const float TileW = 66, TileH = 60;

    static readonly ButtonShape Flat = new(Height: 36, Corner: 11, Side: 3, Rim: 2, Gleam: 1.6f, WordSize: 17);
    static readonly ButtonShape Tile = new(TileH, Corner: 16, Side: 5, Rim: 3, Gleam: 2.4f, WordSize: 17);
    /// <summary>
    /// Two washes of one frame. Frame cuts them to their real size, so there is no stretching to
    /// distort the dashes.
    /// </summary>
    static readonly Piece TilesFrame = FrameOf("#F4E6C8"), RowFrame = FrameOf("#F9F0DB");

    /// <summary>Each switch's sign round the origin: what is filled, and what is a line.</summary>
    static readonly (string Key, string Filled, string Lines)[] SwitchSigns =
    [
        ("sound", "M-15 -5 H-9 L-1 -12 V12 L-9 5 H-15 Z", "M5 -5.5 Q9 0 5 5.5 M10.5 -10.5 Q18 0 10.5 10.5"),
        ("music", Sketch.Disc(-9, 10, 4.2f) + Sketch.Disc(7, 6.6f, 4.2f) + "M-4.8 -10 L11.2 -13.6 V-9 L-4.8 -5.4 Z",
            "M-4.8 10 V-10 M11.2 6.6 V-13"),
        ("haptic", "M-1.4 8 H1.4 V8.2 H-1.4 Z",
            Sketch.Box(-7.5f, -13.5f, 15, 27, 3.6f) + "M-13.4 -7 V7 M13.4 -7 V7 M-18.6 -3 V3 M18.6 -3 V3"),
    ];

    /// <summary>
    /// Three signs in two states give six tiles, with names such as Settings/tile_sound_on. The two
    /// seg plates share margin and size, so one can take the other's place without a shift.
    /// </summary>
    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Settings/card", () => new Piece(margin: 24, kept: 42, Paper.Card.Paint).Cut(340, 500)),
        ("Settings/globe", () => Signs.Picture("globe", 38, 38)),
        ("Settings/seg_on",
            () => new Piece(margin: 6, kept: 18, (easel, box) => PaintRaised(easel, box, Flat, ButtonTones.Go)).Cut(110, 38)),
        ("Settings/seg_off", () => new Piece(margin: 6, kept: 18, PaintPaperPlate).Cut(110, 38)),
        .. from sign in SwitchSigns
           from lit in (bool[])[true, false]
           select ($"Settings/tile_{sign.Key}_{(lit ? "on" : "off")}", (Func<Sprite>)(() => Switch(sign.Filled, sign.Lines, lit))),
    ];

    /// <summary>A dashed frame of that size, with 4 units round it.</summary>
    public static Sprite Frame(bool roundTiles, Vector2 size) => (roundTiles ? TilesFrame : RowFrame).Cut(size.X, size.Y);

    static Piece FrameOf(string wash) => new(margin: 4, kept: 0, (easel, box) =>
    {
        using var frame = Cutouts.Rounded(box, 14);
        using var measure = new SKPathMeasure(frame);
        // Fits a whole number of dashes round the frame, so that the pattern closes without a
        // short one. A length of 204 gives 20 dashes and a pitch of 10.2, which is 5.1 of dash and
        // 5.1 of gap.
        float pitch = measure.Length / MathF.Round(measure.Length / 10);
        easel.Fill(frame, wash, 0.75f);
        easel.Dashes(frame, "#D2B98E", width: 1.6f, pitch / 2, pitch / 2);
    });

    /// <summary>
    /// The side is the same outline moved down by shape.Side, so it reaches below the box. The
    /// Piece's margin has to hold that and the shadow: 6 for a side of 3, 10 for a side of 5.
    /// </summary>
    static void PaintRaised(Easel easel, SKRect box, ButtonShape shape, ButtonTones tones)
    {
        using var outline = Cutouts.Rounded(box, shape.Corner);
        easel.Shadow(outline, "#462A10", 0.3f, blur: 1.6f, 0.4f, shape.Side + 0.8f);
        easel.Fill(outline, tones.Side, 1, 0, shape.Side);
        shape.Layers(tones).Cap.Paint(easel, box);
    }

    static void PaintPaperPlate(Easel easel, SKRect box)
    {
        using var outline = Cutouts.Rounded(box, Flat.Corner);
        easel.Shadow(outline, "#462A10", 0.3f, blur: 1.6f, 0.4f, Flat.Side + 0.8f);
        easel.Fill(outline, "#D6B484", 1, 0, Flat.Side);
        easel.Gradient(outline, ["#FDF0D6", "#F4DDB6"]);
        easel.Fibre(outline, 0.8f);
        // Inside the outline the white line's outer half is hidden, and its shift of 0.7 right and
        // down strengthens the light at the upper left.
        using (easel.Inside(outline))
            easel.Line(outline, White, 0.85f, width: 1.6f, 0.7f, 0.7f);
        easel.Line(outline, "#D6B484", 0.7f, width: 0.8f);
    }

    static Sprite Switch(string filled, string lines, bool on) => new Piece(margin: 10, kept: 0, (easel, box) =>
    {
        var tones = on ? ButtonTones.Go : ButtonTones.TooDear;
        PaintRaised(easel, box, Tile, tones);
        // Two passes, the shade 1 unit below the middle and the ink 1 above, so the sign looks
        // raised by 2.
        foreach (var (drop, ink) in new[] { (1, tones.Shade), (-1, on ? White : "#EDEBDD") })
        {
            using (easel.At(box.MidX, box.MidY + drop))
            {
                easel.Patch(filled, ink);
                // The line thickens the filled parts, and it is what makes the phone's 0.2 high
                // bar visible at all.
                easel.Strokes(filled, ink, 1, 2.6f);
                easel.Strokes(lines, ink, 1, 3.2f);
            }
        }
        if (on)
            return;
        using (easel.At(box.MidX, box.MidY))
        {
            // The pale line of 7.6 under the red one of 4.2 leaves a rim of 1.7 on either side,
            // which parts the stroke from the sign.
            easel.Strokes("M-16 15 L16 -16", "#FFFBF0", 1, 7.6f);
            easel.Strokes("M-16 15 L16 -16", "#D9523F", 1, 4.2f);
        }
    }).Cut(TileW, TileH);
}
