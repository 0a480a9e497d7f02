/*
 * Draws both marks from what each call passes in. Nothing here runs on its own, so a mark stays as
 * it was last put until another call moves it, or hides it with null. The pictures are built once,
 * hidden, and then only placed and filled: the ring clockwise from its top, the bar from the
 * bottom up.
 */
using SkiaSharp;

namespace Velmora.Bench;

/// <summary>The ring that fills while the screwdriver dwells on a screw, and the bar that fills while it pries.</summary>
public sealed class FingerMarks
{
    const float Size = 58, RingRadius = 24, RingWidth = 6.25f, Cap = 6, PryWidth = 12;

    /// <summary>From what is pried to the bar's middle: close to a cursor, and farther from a finger.</summary>
    const float AtCursor = 18, BesideFinger = 26;

    static readonly Colour Track = Colour.Hex(0x3A3A42), Filled = Colour.Hex(0xEEEDE9);
    /// <summary>
    /// The ring's line runs 5 inside the square, at radius 24, and its outer edge at about 27.1
    /// stays within the 29 there are.
    /// </summary>
    static readonly Piece RingArt = Outline(Size / 2 - RingRadius, RingWidth), PryRingArt = Outline(1, 2);

    readonly Picture ring, ringFill, startCap, endCap, pry, pryFill, pryShade;

    public FingerMarks(UiLayer layer)
    {
        ring = UiKit.Rect("ring", layer.stage, Track.WithAlpha(0.3f), 0, 0, Size, Size, RingArt.Cut(Size, Size));
        ringFill = UiKit.Rect("fg", ring, Filled, 0, 0, Size, Size, ring.Sprite);
        ringFill.Fill = PictureFill.ClockwiseFromTop;
        startCap = UiKit.Rect("cap start", ringFill, Filled, (Size - Cap) / 2, (Size - Cap) / 2 - RingRadius, Cap, Cap, UiKit.Circle());
        endCap = UiKit.Rect("cap end", ringFill, Filled, 0, 0, Cap, Cap, UiKit.Circle());

        pry = UiKit.Rect("pry", layer.stage, Track.WithAlpha(UiKit.DarkAlpha(0.3f)), 0, 0, PryWidth, Size, UiKit.Round(6));
        UiKit.Rect("ring", pry, Filled.WithAlpha(UiKit.LightAlpha(0.35f)), -2, -2, 16, 62, PryRingArt.Cut(16, 62));
        pryShade = UiKit.Rect("shade", pry, Colour.Black.WithAlpha(0.1f), 0, 0, 0, 0, UiKit.Round(5.5f));
        pryFill = UiKit.Rect("fill", pry, Filled, 0, 0, 0, 0, UiKit.Round(4));
        ring.Node.Active = pry.Node.Active = false;
    }

    public void Ring(float x, float y, float? k)
    {
        ring.Node.Active = k != null;
        if (k is not { } share)
            return;
        UiKit.PlaceCentre(ring, x, y, Size, Size);
        ringFill.FillAmount = Maths.Clamp01(share);
        (float sin, float cos) = MathF.SinCos(MathF.Tau * ringFill.FillAmount);
        // Here y grows downwards, hence the minus: at a quarter the sine is 1 and the cosine 0,
        // which puts the cap at (53, 29), the ring's right.
        UiKit.PlaceCentre(endCap, Size / 2 + RingRadius * sin, Size / 2 - RingRadius * cos, Cap, Cap);
        // On an empty ring the caps would show as a dot at the top.
        startCap.Node.Active = endCap.Node.Active = share > 0.002f;
    }

    public void PryBar(float x, float y, float? k, float rock)
    {
        pry.Node.Active = k != null;
        if (k is not { } share)
            return;
        // The rocking fades as the share grows and is gone at 1. A share of 0.5 with a rock of 1
        // gives 0.525 of 54, about 28.4.
        float height = (Size - 4) * Maths.Clamp01(share + 0.05f * rock * (1 - share));
        UiKit.PlaceCentre(pry, x - AtCursor - Input.Lift(BesideFinger), y - 6 + 3 * rock, PryWidth, Size);
        UiKit.Place(pryFill, 2, Size - 2 - height, 8, height);
        UiKit.Place(pryShade, 0.5f, Size - 3.5f - height, 11, height + 3);
        pryFill.Node.Active = pryShade.Node.Active = height > 0.05f;
    }

    static Piece Outline(float inset, float width) => new(margin: 0, kept: 0, (easel, box) =>
    {
        using var line = Cutouts.Pill(Cutouts.Inset(box, inset));
        easel.Line(line, "#FFFFFF", 1, width);
    });
}
