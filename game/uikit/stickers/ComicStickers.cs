/*
 * Prints ten noise words over bold shapes in the manner of a comic. Shape gives a body its hard
 * shadow, a screen of dots and an ink outline, while Shout sets a word as slanted block letters. A
 * drawing method stacks its shapes from back to front and calls Shout last, so that the word lies
 * over them all. Both work on the Easel that the base class sets on a copy of the pack before it
 * runs a design.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The noises of a repair as a comic prints them: heavy ink, screens of dots, and letters that stand out in a block.</summary>
sealed class ComicStickers : StickerPack
{
    const string Red = "#F0433A", Yellow = "#FFD92E", Cyan = "#35C3EE", Magenta = "#F75FA8", Lime = "#8FDB3C", Violet = "#8A5CE6";
    const string Orange = "#FF9124";

    public override string Key => "comic";
    protected override string Ink => "#251C3A";

    /// <summary>
    /// The order matters at the front: PaintCover paints entry 0, so Ta-da! stands for the pack.
    /// </summary>
    protected override Design[] Designs =>
    [
        new("tada", "Ta-da!", TaDa), new("zap", "Zap!", Zap), new("boing", "Boing!", Boing), new("pop", "Pop!", Pop),
        new("ding", "Ding!", Ding), new("whirr", "Whirr!", Whirr), new("oops", "Oops!", Oops), new("wow", "Wow!", Wow),
        new("zoom", "Zoom!", Zoom), new("yay", "Yay!", Yay),
    ];

    protected override void Shape(SKPath shape, string hex)
    {
        const float Pitch = 4.4f;
        // The same shape in ink, shifted by 1.6 and 2, shows as a shadow at the lower right once
        // the colour covers the rest.
        Easel.Fill(shape, Ink, 1, 1.6f, 2);
        Easel.Fill(shape, hex);
        var box = shape.Bounds;
        using var screen = new SKPathBuilder();
        // Rows lie 2.2 apart and odd ones start 2.2 further right, which sets the dots on a
        // diagonal grid. A shape of no height gets no rows, so the division by the height below is
        // never reached with zero.
        for (int row = 0; row * Pitch / 2 < box.Height; row++)
        {
            for (float x = box.Left + row % 2 * Pitch / 2; x < box.Right; x += Pitch)
                screen.AddCircle(x, box.Top + row * Pitch / 2, 0.2f + 1.15f * row * Pitch / 2 / box.Height);
        }
        using var dots = screen.Detach();
        using (Easel.Inside(shape))
            Easel.Fill(dots, hex == White ? Toned(Cyan, 0.4f) : Toned(hex, -0.17f));
        // Waits until the clip has ended, and covers the cut edges of the dots.
        Easel.Line(shape, Ink, 1, 2.2f);
    }

    void Shout(string word, string hex, float y = 0, float size = 29, float degrees = -9, float widest = 72) => At(-1, y, 1, degrees, () =>
    {
        using var letters = Lettering(word, size, widest);
        // With y down, a negative skew moves the tops to the right: a point 10 above the middle
        // shifts by 1.4.
        letters.Transform(SKMatrix.CreateSkew(-0.14f, 0));
        // Four copies in ink, the last shifted by 1.8 and 2.7, merge into the side of the block.
        // They and the slant come after Lettering has fitted the word, so the result is wider than
        // widest.
        for (int depth = 0; depth <= 3; depth++)
            Easel.Line(letters, Ink, 1, 5.6f, 0.6f * depth, 0.9f * depth);
        Easel.Line(letters, hex, 1, 1);
        Easel.Gradient(letters, [Toned(hex, 0.6f), hex], stops: [0.1f, 0.55f]);
    });

    /// <summary>
    /// The x also serves as the angle, so a star at 28 is turned by 28 degrees and one at -31 the
    /// other way.
    /// </summary>
    void Star(float x, float y, float size, string hex) => At(x, y, 1, x, () => Shape(Burst(5, size / 2, size), hex));

    void TaDa()
    {
        Shape(Burst(12, 27, 42, ragged: 0.14f), Red);
        At(0, 0, 0.7f, 15, () => Shape(Burst(12, 28, 42, ragged: 0.2f), Yellow));
        Shout("TA-DA!", White, size: 26);
    }

    void Zap()
    {
        Shape(Burst(9, 22, 37, ragged: 0.2f), Violet);
        Shape("M4 -41 H27 L12 -14 H28 L-19 41 L-7 8 H-23 Z", Yellow);
        Shout("ZAP!", Cyan, size: 30, widest: 66);
    }

    void Boing()
    {
        const string Spring = "M-8 38 C26 38 24 24 0 26 C-22 28 -20 36 0 32 C28 24 22 10 0 13 C-22 16 -20 24 0 19 C20 12 16 4 6 2";
        // An open curve can't go through Shape, so two strokes make its outline: 6.4 of ink under
        // 2.6 of cyan leaves 1.9 of ink on either side.
        Line(Spring, 6.4f);
        Line(Spring, 2.6f, Cyan);
        Shape(Oval(0, -14, 38, 25), Lime);
        Line("M-28 20 Q-33 26 -28 33 M28 18 Q34 25 29 32", 2.4f);
        Shout("BOING", Magenta, -14, 25, 6);
    }

    void Pop()
    {
        Shape(Scallops(9, 31, 28), Magenta);
        At(0, 0, 1, 10, () => Shape(Burst(10, 17, 29), White));
        Shape(Disc(34, -32, 5.4f), Cyan);
        Shape(Disc(-34, 31, 4.4f), Yellow);
        Shout("POP!", Yellow, size: 31, degrees: 7, widest: 66);
    }

    void Ding()
    {
        At(0, -4, 1, 12, () =>
        {
            Shape(Disc(0, -32, 5), Orange);
            Shape(Disc(0, 33, 8), Orange);
            Shape("M-33 29 Q-23 18 -23 -4 Q-22 -30 0 -30 Q22 -30 23 -4 Q23 18 33 29 Z", Yellow);
            Both(() => Line("M28 -27 Q33 -22 33 -14", 2.6f));
        });
        Shout("DING!", Red, 3, 26);
    }

    void Whirr()
    {
        At(-9, -8, 1, 0, () => Shape(Cog(9, 25, 32), Cyan));
        At(19, 19, 1, 10, () => Shape(Cog(7, 15, 21), Orange));
        Flat(Disc(19, 21, 5));
        Line("M22 -33 Q34 -28 37 -16 M-34 24 Q-26 35 -13 36", 2.6f);
        Shout("WHIRR", White, -4, 24, -12);
    }

    void Oops()
    {
        Shape("M-8 -24 Q-6 -42 5 -38 Q12 -34 10 -24 Q20 -20 27 -28 Q39 -30 34 -17 Q28 -8 37 -2 Q45 8 30 12 Q22 16 27 26 Q28 38 16 31 "
            + "Q8 22 3 33 Q-5 45 -10 31 Q-12 22 -24 27 Q-38 29 -31 15 Q-26 8 -37 2 Q-45 -8 -29 -11 Q-22 -14 -27 -24 Q-26 -36 -8 -24 Z",
            Lime);
        Shout("OOPS!", White, size: 26, degrees: 8, widest: 68);
    }

    void Wow()
    {
        Shape(Joined(Oval(0, -5, 39, 29), "M-4 18 L-22 40 L-19 14 Z"), White);
        Star(28, -29, 11, Yellow);
        Star(27, 25, 8, Cyan);
        Shout("WOW!", Red, -5, 27);
    }

    void Zoom() => At(0, 0, 0.98f, -16, () =>
    {
        Shape("M-38 -19 H12 V-33 L42 0 L12 33 V19 H-36 L-27 11 L-41 5 L-29 -2 L-41 -8 L-28 -12 Z", Orange);
        Line("M-26 -27 H3 M-20 28 H4", 2.6f);
        // No tilt of its own, since the At around it already gives -16; the default -9 would add
        // up to -25.
        Shout("ZOOM", Cyan, 0, 24, 0, widest: 60);
    });

    void Yay()
    {
        At(0, 3, 1, -8, () => Shape(Burst(5, 24, 43), Cyan));
        Star(28, -28, 9, Magenta);
        Star(-31, -25, 7, Lime);
        Shout("YAY!", Yellow, 3, 29, widest: 64);
    }
}
