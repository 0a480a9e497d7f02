/*
 * Draws badges that look sewn: Designs pairs each with its drawing method, which lays cloth,
 * emblem and words from back to front. Patch makes a cloth with a stitched border, and Ribbon,
 * where there is one, goes on last with the words. Both use Shape, overridden here to hatch a
 * piece with slanting threads. Coordinates are SVG units around 0, 0, with y growing downwards.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The repair shop's own merit badges: embroidered patches in a few strong threads, with a stitched border.</summary>
sealed class BadgeStickers : StickerPack
{
    const string Navy = "#27476E", Brick = "#C8492F", Gold = "#F2B63C", Pine = "#2F7D62", Steel = "#D5DEE4", Teal = "#3FA7B5";

    public override string Key => "shopbadges";
    protected override string Ink => Navy;

    protected override Design[] Designs =>
    [
        new("fixed", "Fixed it", Fixed), new("new", "Good as new", AsNew), new("tested", "Tested", Tested), new("care", "With care", Care),
        new("power", "Full power", Power), new("first", "First class", First), new("oiled", "Well oiled", Oiled),
        new("tight", "Screwed tight", Tight), new("tea", "Tea break", Tea), new("keep", "A keeper", Keeper),
    ];

    protected override void Shape(SKPath shape, string hex)
    {
        Easel.Shadow(shape, "#10141C", 0.4f, blur: 1, 0.4f, 0.8f);
        Easel.Fill(shape, hex);
        // The clip ends with this block, so the threads keep to their own piece and later pieces
        // are not cut.
        using (Easel.Inside(shape))
        {
            // A thread crosses y = 0 at x and y = 50 at x - 50, so the extra 50 at either end
            // fills the corners of pieces lying between y = -50 and 50. The invariant format keeps
            // decimal commas out of the path.
            for (float x = shape.Bounds.Left - 50; x < shape.Bounds.Right + 50; x += 2.2f)
                Easel.Strokes(FormattableString.Invariant($"M{x + 50} -50 l-100 100"), Toned(hex, -0.25f), 0.22f, 0.7f);
        }
    }

    void Patch(string svg, string cloth, string border)
    {
        using var outline = SKPath.ParseSvgPathData(svg);
        Shape(outline, cloth);
        // Centred on the outline, so half its width lies outside the cloth: a disc of 37 makes a
        // patch reaching 39.7. The dashes run along its middle and must come after it.
        Easel.Line(outline, border, 1, 5.4f);
        Easel.Dashes(outline, Toned(border, -0.3f), 1.2f, 2.2f, 2.8f);
    }

    void Ribbon(string word, float y, string cloth, string thread)
    {
        // The tails go first and reach 5 under the band, which ends at 33, so they look folded
        // behind it.
        At(0, y, 1, 0, () =>
        {
            Both(() => Shape("M28 -4 H43 L38 3 L43 11 H28 Z", Toned(cloth, -0.25f)));
            Shape(Box(-33, -9, 66, 17, 2), cloth);
        });
        Word(word, 0, y - 0.5f, 14, thread, widest: 57);
    }

    void Spanner() => Shape("M-3.4 20 V-7 A10 10 0 0 1 -4.4 -25 V-16 H4.4 V-25 A10 10 0 0 1 3.4 -7 V20 A3.4 3.4 0 0 1 -3.4 20 Z", Steel);

    void Fixed()
    {
        Patch(Disc(0, -1, 37), Navy, Gold);
        At(0, -8, 1, 42, Spanner);
        // Turned the other way about the same point, so the two tools cross there with this one on
        // top.
        At(0, -8, 1, -42, () =>
        {
            Shape("M-1.8 4 V-17 L-3.4 -20 L-2 -26 H2 L3.4 -20 L1.8 -17 V4 Z", Steel);
            Shape(Box(-5, 3, 10, 21, 4), Gold);
        });
        Ribbon("FIXED IT", 21, Brick, Cream);
    }

    void AsNew() => At(0, 0, 1, -9, () =>
    {
        Patch(Burst(14, 34, 40), Cream, Brick);
        Shape(Twinkle(0, -21, 8), Gold);
        Word("GOOD AS", 0, -6, 12, widest: 50);
        Word("NEW", 0, 11, 21, Brick, widest: 48);
    });

    void Tested()
    {
        Patch("M0 -39 Q16 -30 32 -31 V4 Q30 28 0 40 Q-30 28 -32 4 V-31 Q-16 -30 0 -39 Z", Pine, Cream);
        Shape("M-17 -11 L-10 -17 L-4 -10 L11 -27 L18 -21 L-4 3 Z", Gold);
        Ribbon("TESTED", 14, Navy, Cream);
    }

    void Care()
    {
        Patch(Heart(0, -1, 39), Brick, Cream);
        At(0, -8, 1, -24, () =>
        {
            Shape(Box(-21, -7, 42, 14, 7), "#F5CD9A");
            Shape(Box(-7, -7, 14, 14, 1), Cream);
            // Three dots joined in one path and mirrored make six; they start at x = 11, clear of
            // the pad that ends at 7.
            Both(() => Flat(Disc(12, -2.4f, 1) + Disc(12, 2.4f, 1) + Disc(16, 0, 1), "#B9834C"));
        });
        Ribbon("WITH CARE", 15, Gold, Navy);
    }

    void Power()
    {
        Patch("M0 -40 L35 -20 V20 L0 40 L-35 20 V-20 Z", Navy, Teal);
        Shape("M7 -32 L-15 -5 H-2 L-7 14 L16 -14 H3 Z", Gold);
        Both(() => Line("M19 -16 L25 -19 M20 -5 H27", 2.2f, Cream));
        Ribbon("FULL POWER", 19, Cream, Brick);
    }

    void First()
    {
        // Laid first so that the rosette, reaching down to about -9 + 29 = 20, hides their upper
        // ends.
        Both(() => Shape("M3 14 L21 8 L30 38 L19 34 L12 42 Z", Brick));
        At(0, -9, 1, 0, () =>
        {
            Shape(Scallops(14, 29, 29), Teal);
            Patch(Disc(0, 0, 22), Cream, Gold);
        });
        Word("No.", 0, -20, 10);
        Word("1", 0, -3, 27, Brick);
    }

    void Oiled()
    {
        Patch(Cog(10, 33, 40), Gold, Navy);
        Line("M-14 -8 C-28 -14 -26 4 -14 2", 2.8f);
        Shape("M-15 7 V-10 Q-4 -20 6 -10 L20 -20 L22 -17 L8 0 V7 Z", Brick);
        Shape(Box(-9, -21, 10, 5, 2), Navy);
        Shape(Drop(22, -5, 3), Navy);
        Ribbon("WELL OILED", 18, Pine, Cream);
    }

    void Tight()
    {
        Patch("M0 -40 L40 0 L0 40 L-40 0 Z", Teal, Navy);
        Shape(Disc(0, -9, 16), Steel);
        Line(Disc(0, -9, 16), 1.6f);
        At(0, -9, 1, 20, () => Line("M-8 0 H8 M0 -8 V8", 4));
        Ribbon("NICE & TIGHT", 17, Gold, Navy);
    }

    void Tea()
    {
        Patch("M-30 37 V-9 A30 30 0 0 1 30 -9 V37 Z", Cream, Pine);
        Line("M10 -7 C24 -9 24 7 10 6", 3.4f, Brick);
        Shape("M-15 -12 H13 V4 Q13 12 5 12 H-7 Q-15 12 -15 4 Z", Brick);
        Shape(Heart(-1, 0, 5.6f), Cream);
        Line("M-6 -17 Q-10 -21 -6 -24 T-6 -30 M4 -17 Q0 -21 4 -24 T4 -30", 2.2f, Teal);
        Ribbon("TEA BREAK", 24, Navy, Cream);
    }

    void Keeper() => At(0, 0, 1, -12, () =>
    {
        Patch("M-24 -24 H32 Q38 -24 38 -18 V18 Q38 24 32 24 H-24 L-39 9 V-9 Z", Gold, Brick);
        Shape(Disc(-28, 0, 4.4f), Navy);
        Flat(Disc(-28, 0, 2.2f), White);
        // The tag's straight part runs from -24 to 38, so the word and the stars are centred on 7,
        // not 0.
        Word("KEEPER", 7, 7, 15, widest: 51);
        foreach (int x in (int[])[-8, 7, 22])
            At(x, -10, 1, 0, () => Shape(Burst(5, 3, 6.6f), Brick));
    });
}
