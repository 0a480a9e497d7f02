/*
 * Defines the paper pieces and the functions that paint them. A Piece calls its function with the
 * face's box when a size is first cut, and keeps the picture. Each function paints from back to
 * front: shadow, the edge seen from below, face, fibre, then lines of light. They hold no state
 * between calls, which matters because Piece.CutAhead runs them on a worker.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The pieces that are cut from paper.</summary>
public static class Paper
{
    /// <summary>
    /// Light pill and ring are both cut to this height. Its half, 11.5, is the radius of their
    /// ends, which just fits in the 12 units of face they keep from stretching.
    /// </summary>
    public const float PillHeight = 23;

    public static readonly Colour TitleInk = Colour.Hex(0x6B3D1C), BodyInk = Colour.Hex(0x8A5A34);

    /// <summary>
    /// Kept less margin is the part of the face that is not stretched, and it must not be smaller
    /// than the corner: here 38 - 22 = 16 for a corner of 14. The margin must hold the shadow, or
    /// the picture's edge cuts it off.
    /// </summary>
    public static readonly Piece Card = new(margin: 22, kept: 38, (easel, box) => Sheet(easel, box, ["#FFFEF9", "#FEF9EE", "#FAF2E1"]));

    /// <summary>A ticket or a note: a little warmer than a card.</summary>
    public static readonly Piece Note = new(margin: 22, kept: 38, (easel, box) => Sheet(easel, box, ["#FFFAEE", "#FBF3E1", "#F6EBD3"]));

    /// <summary>The hollow in a card that holds a picture.</summary>
    public static readonly Piece Well = new(margin: 1, kept: 14, PaintWell);

    /// <summary>A tab that is not chosen; the chosen one is a small blue button.</summary>
    public static readonly Piece Tab = new(margin: 10, kept: 24, PaintTab);

    /// <summary>Its ring comes apart, as <see cref="PillRing"/>, because it takes the colour of the word.</summary>
    public static readonly Piece LightPill = new(margin: 3, kept: 15, PaintLightPill);

    /// <summary>White, to be tinted.</summary>
    public static readonly Piece PillRing = new(margin: 3, kept: 15, PaintPillRing);

    /// <summary>Carries a hint.</summary>
    public static readonly Piece DarkPill = new(margin: 7, kept: 25, PaintDarkPill);

    /// <summary>Carries a short message, of one line or several.</summary>
    public static readonly Piece Toast = new(margin: 10, kept: 28, PaintToast);

    public static readonly Piece NewTag = new(margin: 6, kept: 12, PaintNewTag);

    /// <summary>A strip of masking tape with torn ends.</summary>
    public static readonly Piece Tape = new(margin: 3, kept: 8, PaintTape);

    static void Sheet(Easel easel, SKRect box, string[] tones)
    {
        using var outline = Cutouts.Uneven(box, corner: 14, seed: 3);
        // Blurred, an even outline looks the same, and is painted many times as fast.
        using var even = Cutouts.Rounded(box, 14);
        // The narrow shadow sets the sheet down on its ground and the wide one lifts it. Both take
        // the quick way in Easel.Shadow, which needs a path that can be read back as a round
        // rectangle.
        easel.Shadow(even, "#462A10", 0.3f, blur: 2.4f, 0.8f, 3.4f);
        easel.Shadow(even, "#462A10", 0.24f, blur: 11, 2, 7.4f);
        // The same outline, lowered, shows as the sheet's thickness below the face.
        easel.Fill(outline, "#D8C29B", 1, 0.3f, 2.4f);
        easel.Gradient(outline, tones, slant: 0.35f);
        easel.Fibre(outline, 0.85f);
        using (easel.Inside(outline))
        {
            // Moved down and right inside the clip, the line stays about 2 units wide along the
            // top and left and only 0.2 along the bottom and right.
            easel.Line(outline, "#FFFFFF", 0.75f, width: 2.2f, 0.9f, 0.9f);
            // Moved the other way, it is widest along the bottom and right, as the side turned
            // from the light.
            easel.Line(outline, "#E3D3B4", 0.9f, width: 1.6f, -0.35f, -0.35f);
        }
    }

    static void PaintWell(Easel easel, SKRect box)
    {
        using var outline = Cutouts.Rounded(box, 10);
        // Only a thin rim at the lower right stays visible after the next fill; the margin of 1
        // leaves room for it.
        easel.Fill(outline, "#FFFFFF", 0.7f, 0.3f, 0.7f);
        easel.Fill(outline, "#F4EAD6");
        easel.InnerShadow(outline, "#60401C", 0.35f, blur: 5, 1, 1.5f);
    }

    static void PaintTab(Easel easel, SKRect box)
    {
        using var outline = Cutouts.Uneven(box, corner: 12, seed: 5);
        easel.Shadow(outline, "#5A3614", 0.3f, blur: 5, 0.8f, 4);
        easel.Fill(outline, "#D6B484", 1, 0, 3);
        easel.Gradient(outline, ["#FDF0D6", "#F4DDB6"]);
        easel.Fibre(outline, 0.8f);
        using (easel.Inside(outline))
            easel.Line(outline, "#FFFFFF", 0.85f, width: 1.6f, 0.7f, 0.7f);
    }

    static void PaintLightPill(Easel easel, SKRect box)
    {
        using var outline = Cutouts.Pill(box);
        easel.Shadow(outline, "#462A10", 0.3f, blur: 1.8f, 0.4f, 1.1f);
        easel.Gradient(outline, ["#FFFDF5", "#F8EFD9"]);
        easel.Fibre(outline, 0.6f);
    }

    static void PaintPillRing(Easel easel, SKRect box)
    {
        // Half the line lies on each side of the path, so the ring covers the band from 0.8 to 2.4
        // units inside the edge.
        using var ring = Cutouts.Pill(Cutouts.Inset(box, 1.6f));
        easel.Line(ring, "#FFFFFF", 1, width: 1.6f);
    }

    static void PaintDarkPill(Easel easel, SKRect box)
    {
        const float corner = 18;
        using var outline = Cutouts.Rounded(box, corner);
        // Inset by half the line's width, so that the ring's outer side meets the edge. Taking the
        // same amount off the radius keeps the curves parallel.
        using var ring = Cutouts.Rounded(Cutouts.Inset(box, 0.75f), corner - 0.75f);
        easel.Shadow(outline, "#000000", 0.25f, blur: 4, 0.5f, 2);
        easel.Fill(outline, "#0A0C0B", 0.9f);
        easel.Line(ring, "#E7C463", 0.55f, width: 1.5f);
    }

    static void PaintToast(Easel easel, SKRect box)
    {
        const float corner = 18;
        using var outline = Cutouts.Uneven(box, corner, seed: 9);
        using var ring = Cutouts.Rounded(Cutouts.Inset(box, 3), corner - 3);
        easel.Shadow(outline, "#140A04", 0.35f, blur: 5, 0.8f, 3.6f);
        easel.Fill(outline, "#24170E", 1, 0, 2.2f);
        easel.Gradient(outline, ["#4C3726", "#3D2A1C"]);
        easel.Line(ring, "#C9A26B", 0.45f, width: 1.1f);
    }

    static void PaintNewTag(Easel easel, SKRect box)
    {
        using var outline = Cutouts.Rounded(box, 5);
        easel.Shadow(outline, "#462A10", 0.35f, blur: 2.6f, 0.8f, 2.2f);
        easel.Fill(outline, "#B93A2A", 1, 0, 1.4f);
        easel.Gradient(outline, ["#F0765F", "#DB4F3B"]);
        easel.Fibre(outline, 0.55f);
    }

    static void PaintTape(Easel easel, SKRect box)
    {
        const int teeth = 8;
        var random = new Random(4);
        // Odd points are cut 1.5 units deeper than even ones, with up to 0.8 more by chance. The
        // deepest tear, 2.3, stays within the 5 units of face that are not stretched.
        float Tear(int i) => i % 2 * 1.5f + random.NextSingle() * 0.8f;

        using var builder = new SKPathBuilder();
        builder.MoveTo(box.Left, box.Top);
        // Down the right end, then up the left one. The left loop stops before 0 because closing
        // the path returns to the untorn corner where it began.
        for (int i = 0; i <= teeth; i++)
            builder.LineTo(box.Right - Tear(i), box.Top + box.Height * i / teeth);
        for (int i = teeth; i > 0; i--)
            builder.LineTo(box.Left + Tear(i), box.Top + box.Height * i / teeth);
        builder.Close();
        using var strip = builder.Detach();
        easel.Shadow(strip, "#462A10", 0.2f, blur: 1.6f, 0.4f, 0.9f);
        easel.Fill(strip, "#E9CC8A", 0.86f);
        easel.Fibre(strip, 0.9f);
    }
}
