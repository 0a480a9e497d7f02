/*
 * Draws a ring round a point and an upright bar to the left of it, each filled to a share. Both
 * are built once and hidden; each call then places and fills its mark, or hides it when k is null.
 * Nothing here runs on a clock, so the caller has to call again whenever the point or the share
 * changes.
 */
namespace Velmora.UI;

/// <summary>The ring that fills while the screwdriver dwells on a screw, and the bar that fills while it pries.</summary>
public sealed class FingerMarks
{
    const float Size = 58;

    static readonly Colour Track = Colour.Hex(0x2A1C12, 0.55f), Filled = Colour.Hex(0xFBF3E1);

    readonly Picture ring, ringFill, pry, pryFill;

    public FingerMarks(UiLayer layer)
    {
        ring = UiKit.Rect("ring", layer.stage, Track, 0, 0, Size, Size, HudPieces.Ring.Cut(Size, Size));
        ringFill = UiKit.Rect("fg", ring, Filled, 0, 0, Size, Size, ring.Sprite);
        ringFill.Fill = PictureFill.ClockwiseFromTop;
        pry = UiKit.Rect("pry", layer.stage, Track, 0, 0, 12, Size, UiKit.Round(6));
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
    }

    public void PryBar(float x, float y, float? k, float rock)
    {
        pry.Node.Active = k != null;
        if (k is not { } share)
            return;
        // The rocking sways the fill less as the share nears 1: with share 0.5 and rock 1, the
        // height is 54 * 0.525, about 28.
        var height = (Size - 4) * Maths.Clamp01(share + 0.05f * rock * (1 - share));
        UiKit.PlaceCentre(pry, x - 44, y - 6 + 3 * rock, 12, Size);
        // The top is worked out from the height, so the fill grows upwards from 2 units above the
        // bar's lower end.
        UiKit.Place(pryFill, 2, Size - 2 - height, 8, height);
    }
}
