/*
 * Paints a dark frame with a green glass panel set into it, as a Piece that keeps its picture for
 * each size. Paint builds the frame from shadow to face, then hands PaintGlass the box shrunk by
 * Bezel. Both paint from back to front, so a changed order would bury layers.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The one electronic thing of the interface: a green LCD in a dark bezel.</summary>
public static class CashDisplay
{
    public const float Width = 126, Height = 45;
    public const float Bezel = 6;

    public static readonly Colour Digits = Colour.Hex(0x26301C);
    public static readonly Piece Piece = new(margin: 10, kept: 24, Paint);

    static void Paint(Easel easel, SKRect box)
    {
        using var bezel = Cutouts.Rounded(box, 11);
        easel.Shadow(bezel, "#1E1206", 0.35f, blur: 5, 0.8f, 3.6f);
        easel.Fill(bezel, "#1B1916", 1, 0, 2);
        easel.Gradient(bezel, ["#4A4640", "#2A2723"]);
        using (easel.Inside(bezel))
            easel.Line(bezel, "#FFFFFF", 0.16f, width: 1.4f, 0.6f, 0.7f);
        PaintGlass(easel, Cutouts.Inset(box, Bezel));
    }

    static void PaintGlass(Easel easel, SKRect box)
    {
        using var glass = Cutouts.Rounded(box, 5.5f);
        easel.Line(glass, "#14120F", 0.8f, width: 1.6f);
        easel.Gradient(glass, ["#C6D79C", "#B9CC8E", "#AABF7F"]);
        using (easel.Inside(glass))
        {
            using var builder = new SKPathBuilder();
            // Dark stripes, one every 2 units. At three pixels to the unit each is about two
            // pixels of every six; glass 33 units high gets 16 of them.
            for (float y = box.Top + 1; y < box.Bottom; y += 2)
                builder.AddRect(new SKRect(box.Left, y, box.Right, y + 0.67f));
            using var lines = builder.Detach();
            easel.Fill(lines, "#26301C", 0.07f);

            float edge = box.Left + box.Width * 0.48f;
            // The glare's right edge slants left by half the height: on glass 114 by 33 it runs
            // from 54.7 at the top to 38.2 at the bottom.
            float foot = edge - box.Height / 2;
            builder.AddPoly([new(box.Left, box.Top), new(edge, box.Top), new(foot, box.Bottom), new(box.Left, box.Bottom)], true);
            using var glare = builder.Detach();
            easel.Fill(glare, "#FFFFFF", 0.17f);
        }
        easel.InnerShadow(glass, "#1C2410", 0.5f, blur: 3.5f, 0.6f, 1.3f);
    }
}
