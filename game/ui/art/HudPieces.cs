/*
 * Defines the drawn pieces as static values, each a painter with a margin and a kept size. A
 * painter gets an easel and the box to fill, and lays its coats from back to front, so the order
 * of its calls decides what stays visible. TileOf and BarOf make pairs that differ just in colour.
 */
using SkiaSharp;

namespace Velmora.UI;

/// <summary>The pieces of what lies over the bench: badges, bars, the meter and the ring.</summary>
public static class HudPieces
{
    /// <summary>A thick paper tile for a badge; a repair's has a red side.</summary>
    public static readonly Piece Tile = TileOf("#C79A63", "#9A6F3F"), RepairTile = TileOf("#E06A52", "#A63C2A");

    /// <summary>The groove in the ticket, and the bars that grow in it and in the meter.</summary>
    public static readonly Piece Groove = new(margin: 1, kept: 8, PaintGroove);
    public static readonly Piece OrangeBar = BarOf("#F2A04C", "#CC651C"), GreenBar = BarOf("#B4DE6A", "#6FA32A");

    public static readonly Piece Meter = new(margin: 12, kept: 38, PaintMeter);

    /// <summary>White, to be tinted.</summary>
    public static readonly Piece Ring = new(margin: 0, kept: 0, (easel, box) =>
    {
        using SKPath circle = Cutouts.Pill(Cutouts.Inset(box, 5));
        // The line is 6 wide, so 3 of it lies outside the path; the inset of 5 keeps that within
        // the box.
        easel.Line(circle, "#FFFFFF", 1, width: 6);
    });

    static Piece TileOf(string side, string foot) => new(margin: 14, kept: 28, (easel, box) =>
    {
        // The block reaches this far below the box while the face stops at its bottom, and the
        // strip between them reads as the tile's thickness.
        const float thickness = 5;
        float corner = box.Height * 0.28f;
        using SKPath face = Cutouts.Uneven(box, corner, seed: 7);
        using SKPath block = Cutouts.Rounded(new SKRect(box.Left, box.MidY - 5, box.Right, box.Bottom + thickness), corner);
        easel.Shadow(block, "#140A04", 0.38f, blur: 6, 1.2f, 2.6f);
        // The side colour stands twice, so it holds for a while before it runs into the darker
        // foot.
        easel.Gradient(block, [side, side, foot]);
        easel.Gradient(face, ["#FFFCF3", "#FBF3E1", "#F3E7CC"], slant: 0.35f);
        easel.Fibre(face, 0.7f);
        // Limited to the face, so the white line, shifted right and down, lights the inner edge
        // and does not spill onto the block.
        using (easel.Inside(face))
            easel.Line(face, "#FFFFFF", 0.8f, width: 2, 0.8f, 0.8f);
    });

    static Piece BarOf(string top, string bottom) => new(margin: 0, kept: 6, (easel, box) =>
    {
        using SKPath bar = Cutouts.Pill(box);
        using SKPath gleam = Cutouts.Pill(SKRect.Create(box.Left + 3, box.Top + 1.6f, box.Width - 6, 2.2f));
        // The gleam goes on after the gradient, which would hide it otherwise. It starts 3 in from
        // each end: a bar 20 wide gets one of 14.
        easel.Gradient(bar, [top, bottom]);
        easel.Fill(gleam, "#FFFFFF", 0.38f);
    });

    static void PaintGroove(Easel easel, SKRect box)
    {
        using SKPath groove = Cutouts.Pill(box);
        // White shifted down by 0.8 and then covered by the groove's own colour, which leaves a
        // thin light rim along the lower edge.
        easel.Fill(groove, "#FFFFFF", 0.8f, 0, 0.8f);
        easel.Fill(groove, "#E2D0AC");
        easel.InnerShadow(groove, "#60401C", 0.45f, blur: 2.4f, 0.4f, 1.2f);
    }

    static void PaintMeter(Easel easel, SKRect box)
    {
        using SKPath plate = Cutouts.Pill(box);
        using SKPath hairline = Cutouts.Pill(Cutouts.Inset(box, 3.4f));
        easel.Shadow(plate, "#140A04", 0.4f, blur: 6, 1, 4.4f);
        // The same trick as the groove's rim, but dark and 2.6 lower, which gives the plate a
        // thick lower edge under the gradient.
        easel.Fill(plate, "#24170E", 1, 0, 2.6f);
        easel.Gradient(plate, ["#4A3424", "#38261A"]);
        easel.Fibre(plate, 0.14f);
        easel.Line(hairline, "#C9A26B", 0.55f, width: 1.1f);
    }
}
