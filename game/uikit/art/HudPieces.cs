/*
 * Paints the raised card tile, the sunken groove and the glossy bars. The tile and the groove are
 * painted straight into a box that the caller gives, while the bars are Pieces, cut and cached by
 * size. The tile reaches below its box, so whoever paints it must leave room there for the side
 * and the shadow.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The thick tile and the bars, which several screens share.</summary>
public static class HudPieces
{
    public const float TileSide = 5;

    public static readonly Piece OrangeBar = BarOf("#F2A04C", "#CC651C"), GreenBar = BarOf("#B4DE6A", "#6FA32A");

    /// <summary>A block of card whose face fills the box; its side shows below.</summary>
    public static void PaintTile(Easel easel, SKRect box, string[] face, string side, string foot, float gleam = 0.8f)
    {
        const float corner = 14;
        using var top = Cutouts.Uneven(box, corner, seed: 7);
        // The block starts behind the face, where its upper corners are hidden. For a box from 0
        // to 60 it runs from 25 to 65, and only the lowest 5 units show.
        using var block = Cutouts.Rounded(new SKRect(box.Left, box.MidY - 5, box.Right, box.Bottom + TileSide), corner);
        easel.Shadow(block, "#140A04", 0.36f, blur: 3.6f, 0.9f, 1.8f);
        easel.Gradient(block, [side, side, foot]);
        easel.Gradient(top, face, slant: 0.35f);
        easel.Fibre(top, 0.7f * gleam);
        using (easel.Inside(top))
            easel.Line(top, "#FFFFFF", gleam, width: 2, 0.8f, 0.8f);
    }

    public static void PaintCreamTile(Easel easel, SKRect box) =>
        PaintTile(easel, box, ["#FFFCF3", "#FBF3E1", "#F3E7CC"], "#C79A63", "#9A6F3F");

    public static void PaintGroove(Easel easel, SKRect box)
    {
        using var groove = Cutouts.Pill(box);
        // The groove's own fill covers this except for a sliver below, which reads as a lit lip.
        easel.Fill(groove, "#FFFFFF", 0.8f, 0, 0.8f);
        easel.Fill(groove, "#E2D0AC");
        easel.InnerShadow(groove, "#60401C", 0.45f, blur: 2.4f, 0.4f, 1.2f);
    }

    static Piece BarOf(string top, string bottom) => new(margin: 0, kept: 6, (easel, box) =>
    {
        using var bar = Cutouts.Pill(box);
        // The gleam ends 3.8 units below the top, inside the 6 that are kept, so slicing does not
        // thicken it.
        using var gleam = Cutouts.Pill(SKRect.Create(box.Left + 3, box.Top + 1.6f, box.Width - 6, 2.2f));
        easel.Gradient(bar, [top, bottom]);
        easel.Fill(gleam, "#FFFFFF", 0.38f);
    });
}
