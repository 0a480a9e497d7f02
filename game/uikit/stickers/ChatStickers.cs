/*
 * Draws ten speech bubbles with faces, in units where the sheet is 100 wide and the origin is its
 * middle. The base class copies the pack, gives the copy an Easel and runs one entry of Designs,
 * so nothing here may draw before that Easel is set. Bubble lays down a body through Shape and
 * adds a gleam; eyes, cheeks and mouths follow it, because later paint covers earlier paint.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>Speech bubbles with feelings of their own: plump and glossy, each outlined in its own colour.</summary>
sealed class ChatStickers : StickerPack
{
    const string Tongue = "#F4788A", Water = "#8FD8F7", Gold = "#FFD04A";

    public override string Key => "chat";
    protected override string Ink => "#4A2A22";

    /// <summary>
    /// Built anew at each read, because the method groups bind to the instance it is read on. Paint
    /// reads it on its copy, so Hello finds that copy's Easel; an array kept in a field would still
    /// point at the instance that was copied.
    /// </summary>
    protected override Design[] Designs =>
    [
        new("hello", "Hello", Hello), new("love", "Smitten", Smitten), new("giggle", "Giggles", Giggles), new("wink", "Wink", Wink),
        new("doze", "Dozing", Dozing), new("idea", "Bright idea", Idea), new("hum", "Humming", Humming), new("huh", "Puzzled", Puzzled),
        new("cool", "Cool", Cool), new("natter", "Natter", Natter),
    ];

    /// <summary>
    /// The union gives body and tail one contour, so Shape's outline doesn't cut across the place
    /// where they meet.
    /// </summary>
    static string RoundBubble => Joined(Oval(0, -4, 38, 31), "M-24 14 Q-22 28 -32 37 Q-12 38 -2 22 Z");
    static string SquareBubble => Joined(Box(-37, -33, 74, 56, 17), "M6 18 Q14 36 30 38 Q22 30 24 18 Z");

    protected override void Shape(SKPath shape, string hex)
    {
        // Measured in the shape's own units, before At scales anything: a disc of radius 5.6 is
        // 11.2 across and gets a line of 3, the square bubble is 74 by 71 and gets 4.
        float size = MathF.Min(shape.Bounds.Width, shape.Bounds.Height);
        // Goes before the fill, which then covers the part of the line lying inside the shape.
        Easel.Line(shape, Toned(hex, -0.36f), 1, size > 30 ? 4 : 3);
        Easel.Gradient(shape, [Toned(hex, 0.3f), hex], slant: 0.6f, stops: [0, 0.6f]);
        Easel.InnerShadow(shape, Toned(hex, -0.16f), 0.9f, blur: 0.6f, -0.04f * size, -0.07f * size);
    }

    /// <summary>
    /// The default gleam fits the upper left of RoundBubble, so a bubble of another outline passes
    /// its own.
    /// </summary>
    void Bubble(string svg, string hex, string gleam = "M-29 -14 Q-25 -25 -13 -28")
    {
        Shape(svg, hex);
        Easel.Strokes(gleam, White, 0.75f, 3.4f);
    }

    void OpenMouth(string svg, float tongueY)
    {
        Line(svg, 2);
        Flat(svg);
        // Clipping turns the oval into a tongue: Hello's spans 7.6 to 18.4, but the mouth ends at
        // 13, so just the top of it shows.
        Within(svg, () => Flat(Oval(0, tongueY, 8, 5.4f), Tongue));
    }

    void Hello()
    {
        Bubble(SquareBubble, "#5FD0B4", "M-30 -15 Q-29 -25 -19 -26");
        Eyes(14, -9, 4.2f);
        Cheeks(24, 2, 6);
        OpenMouth("M-9 0 Q0 2 9 0 Q8 13 0 13 Q-8 13 -9 0 Z", 13);
    }

    void Smitten()
    {
        Bubble(Joined(Heart(0, -2, 38), "M-6 26 Q-10 36 -19 39 Q-4 42 6 31 Z"), "#FF8FAE", "M-31 -13 Q-30 -23 -21 -25");
        Both(() => Line("M8 -3 Q14 -11 20 -3", 3.2f));
        Both(() => Flat(Oval(22, 4, 5.4f, 3.6f), "#E8456F", 0.55f));
        Line("M-6 6 Q-3 11 0 6 Q3 11 6 6", 2.8f);
        At(31, -31, 1, 20, () => Shape(Heart(0, 0, 9), "#F0506E"));
    }

    void Giggles() => At(0, 1, 0.97f, -10, () =>
    {
        Bubble(RoundBubble, "#FF9F55");
        Both(() => Line("M21 -18 L10 -12 L21 -8", 3.2f));
        Cheeks(26, 1, 5.4f);
        OpenMouth("M-14 -1 H14 Q13 18 0 18 Q-13 18 -14 -1 Z", 17);
        Flat("M-11 0 H11 L10 4 H-10 Z", White);
        Line("M29 -35 L32 -40 M36 -29 L41 -32", 3, "#E0742A");
    });

    void Wink()
    {
        Bubble(RoundBubble, "#B79CF2");
        Eye(-14, -8, 4.4f);
        Line("M20 -12 L9 -7 L20 -5", 3.2f);
        Cheeks(25, 3, 5.4f);
        Shape("M1 9 V13 A5 5 0 0 0 11 12 L10 6 Z", Tongue);
        // Comes after the tongue to hide its upper edge under the lip.
        Line("M-10 4 Q0 13 12 3", 3);
        Shape(Twinkle(31, -30, 11), Gold);
    }

    void Dozing()
    {
        Shape(Disc(-33, 36, 3.6f), "#A9C8F7");
        Shape(Disc(-24, 28, 5.6f), "#A9C8F7");
        At(0, -3, 1, 0, () => Bubble(Scallops(8, 32, 21), "#A9C8F7", "M-25 -15 Q-22 -21 -15 -21"));
        Both(() => Line("M8 -4 Q14 3 20 -4", 3));
        Cheeks(24, 5, 5);
        Flat(Oval(0, 8, 3, 3.6f));
        Line("M17 -33 H26 L17 -23 H26 M32 -40 H39 L32 -32 H39", 3.2f, "#4C64B8");
    }

    void Idea()
    {
        Line("M-28 -31 L-34 -37 M28 -31 L34 -37 M-34 -12 H-41 M34 -12 H41 M-30 7 L-36 11 M30 7 L36 11", 3.4f, "#F2A91E");
        // The tip, the glass and then the collar, which covers the ends of both: it spans y 20 to
        // 32, the glass stops at 22 and the tip starts at 31.
        Shape("M-7 31 Q-7 38 -14 41 Q4 42 7 31 Z", "#8C9BB0");
        Bubble("M-11 22 C-11 12 -26 6 -26 -12 A26 26 0 0 1 26 -12 C26 6 11 12 11 22 Z", "#FFDF5E", "M-19 -16 Q-17 -27 -7 -31");
        Shape(Box(-13, 20, 26, 12, 5), "#B8C4D4");
        Line("M-7 26 H7", 2, "#76849A");
        Eyes(10, -11, 3.8f);
        Cheeks(17, -2, 4.4f);
        OpenMouth("M-5 -2 H5 Q5 6 0 6 Q-5 6 -5 -2 Z", 8);
    }

    void Humming()
    {
        At(-3, 4, 0.92f, -6, () =>
        {
            Bubble(RoundBubble, "#A5DB5C");
            Both(() => Line("M9 -7 Q15 -14 21 -7", 3.2f));
            Cheeks(25, 2, 5.6f);
            Line("M0 1 Q8 1 3 6 Q9 10 0 11", 2.8f);
        });
        Shape(Joined("M18 -34 L40 -40 V-17 H36 V-31 L22 -27 V-12 H18 Z", Oval(16, -12, 6, 5), Oval(34, -17, 6, 5)), "#8E6BE0");
    }

    void Puzzled()
    {
        At(-3, 4, 0.9f, 8, () =>
        {
            Bubble(SquareBubble, "#F7D9A0", "M-30 -15 Q-29 -25 -19 -26");
            Eye(-15, -4, 4.8f);
            Eye(11, -4, 3.6f);
            Line("M-21 -16 Q-15 -21 -9 -17 M6 -12 L16 -11 M-9 11 Q-5 6 -1 10 T7 9", 2.8f);
        });
        // The hook of the question mark is an open curve, which Shape would close and fill.
        Easel.Cord("M20 -31 A9 8 0 1 1 32 -23 Q28 -21 28 -16", "#A8352A", "#F26B55", 5.4f);
        Shape(Disc(28, -6, 2.8f), "#F26B55");
    }

    void Cool()
    {
        Bubble(SquareBubble, Water, "M-30 -20 Q-28 -26 -21 -27");
        Line("M-36 -11 H36", 3, "#C23C62");
        Both(() =>
        {
            Shape(Disc(15, -9, 12), "#F2668C");
            Flat(Disc(15, -9, 9), "#3A2B4E");
        });
        // Kept out of Both, so that the two glints lean the same way instead of mirroring each
        // other.
        Line("M-20 -9 L-15 -14 M10 -9 L15 -14", 2.2f, White);
        Line("M-7 11 Q3 16 11 8", 3);
    }

    void Natter()
    {
        At(-13, -13, 0.7f, -8, () =>
        {
            Bubble(RoundBubble, "#FF8672");
            // Widths shrink with At, so 4 comes out as 2.8 here.
            Both(() => Line("M8 -9 Q14 -17 20 -9", 4));
            OpenMouth("M-9 -1 H9 Q8 12 0 12 Q-8 12 -9 -1 Z", 13);
        });
        At(15, 17, 0.66f, 6, () =>
        {
            Bubble(SquareBubble, Gold, "M-30 -15 Q-29 -25 -19 -26");
            Eyes(14, -9, 5);
            Cheeks(25, 3, 6.4f);
            Line("M-8 4 Q0 12 8 4", 4);
        });
    }
}
