/*
 * Makes each sign a Piece without margin, painted in white on a 24-unit grid. The string overload
 * of Sign parses a path and strokes it, and passes that on to the other overload, which scales the
 * canvas from the grid to the size being cut.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>White signs, to be tinted. They are drawn in a box of 24 units and can be cut at any size.</summary>
public static class Icons
{
    public const float Size = 24;

    const string White = "#FFFFFF";

    public static readonly Piece Tick = Sign("M4.6 12.8 L10 18 L19.6 6.4", line: 4.4f);
    public static readonly Piece Cross = Sign("M6 6 L18 18 M18 6 L6 18", line: 4.4f);
    public static readonly Piece Play = Sign("M7 4.6 L19.4 12 L7 19.4 Z", line: 2.4f, filled: true);
    public static readonly Piece Again = Sign("M19.5 12 A7.5 7.5 0 1 1 17.3 6.7 L19.4 8.2 M19.8 3.8 L19.8 8.4 L15.2 8.4", line: 2.6f);
    public static readonly Piece Padlock = Sign(PaintPadlock);

    static Piece Sign(string svg, float line, bool filled = false) => Sign(easel =>
    {
        using var shape = SKPath.ParseSvgPathData(svg);
        if (filled)
            easel.Fill(shape, White);
        // A filled sign is stroked as well, which rounds its corners and makes it larger by half
        // the line's width.
        easel.Line(shape, White, 1, line);
    });

    static Piece Sign(Action<Easel> paint) => new(margin: 0, kept: 0, (easel, box) =>
    {
        // There is no shift here, only a scale: the box must start at the origin, as it does with
        // a margin of 0. A cut of 48 by 48 doubles everything.
        easel.Canvas.Scale(box.Width / Size, box.Height / Size);
        paint(easel);
    });

    static void PaintPadlock(Easel easel)
    {
        using var bow = SKPath.ParseSvgPathData("M7.8 11 V7.6 A4.2 4.2 0 0 1 16.2 7.6 V11");
        using var body = Cutouts.Rounded(SKRect.Create(4.2f, 10.4f, 15.6f, 11.2f), 2.8f);
        using var keyhole = SKPath.ParseSvgPathData("M11.2 16.4 A1.8 1.8 0 1 1 12.8 16.4 L13.1 18.8 H10.9 Z");
        easel.Line(bow, White, 1, width: 2.9f);
        easel.Fill(body, White);
        // Last, because it erases what is already painted; the keyhole is a real hole that shows
        // what lies behind.
        easel.Cut(keyhole);
    }
}
