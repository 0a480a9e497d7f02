/*
 * Plays the styling step through the pointer, one piece for each call of StyleAuto: picking a
 * swatch, painting, or placing a sticker. The part's style flags choose the piece, so a later call
 * goes on from what an earlier one finished. Where the pointer leaves the expected state
 * unreached, a miss is logged and an Auto method of the styling takes over. The picture flags are
 * fields, so they last from call to call and keep each picture from being taken again.
 */
using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;
// The style step: the asked colour, or a sticker.
public sealed partial class Autoplay
{
    /// <summary>
    /// Measured on the job's clock and scaled by Speed.K; after that, Paint stops using the brush
    /// and calls AutoFinishPaint.
    /// </summary>
    const float PaintSeconds = 40;

    /// <summary>Tried, from the device's middle, after the spots that the level has called good.</summary>
    static readonly Vector2[] UsualStickerSpots =
    [
        new(0, 0), new(0, -30), new(0, 30), new(-30, 0), new(30, 0), new(-40, -40), new(40, 40), new(40, -40), new(-40, 40),
        new(0, -60), new(0, 60), new(-60, 0), new(60, 0),
    ];

    /// <summary>One piece of the step: the swatch, the painting, or a sticker. The caller calls again while the step lasts.</summary>
    public IEnumerator StyleAuto(Level lv, int job)
    {
        // Read once: without a ui the wait below runs out and the switch does nothing.
        var ui = Dock.ui;
        yield return Until(() => ui is { StyleStepShown: true } && !lv.Styling.StyleBusy, 4);
        if (!tookStyle)
        {
            tookStyle = true;
            yield return Wait(0.9f);
            Shot(job, lv, "5_style");
        }
        // The order of the arms counts. A part that wants paint and a sticker, with paintPick at
        // -1, gets PickColour, then Paint, and Stick only once it is painted.
        yield return lv.Styling.stylePart switch
        {
            _ when ui == null => Nothing(),
            { style.paintWant: true, style.painted: false } when lv.Styling.paintPick < 0 => PickColour(lv, ui),
            { style.paintWant: true, style.painted: false } p => Paint(lv, ui, p, job),
            { style.stickerWant: true, style.stuck: false } p => Stick(lv, ui, p, job),
            _ => Nothing(),
        };
    }

    /// <summary>
    /// Without a button the tap is left out but the wait stays, so callers must check the game's
    /// state for success.
    /// </summary>
    IEnumerator Press(Level lv, Vector2? button, float thenWait)
    {
        if (button is { } at)
            yield return Tap(lv, ButtonId, at);
        yield return Wait(thenWait);
    }

    IEnumerator PickColour(Level lv, BenchUi ui)
    {
        var styling = lv.Styling;
        var swatch = ui.SwatchCentre(styling.paintWantIx);
        yield return Press(lv, swatch, 0.4f);
        if (styling.paintPick >= 0)
            yield break;
        // The centre was read before the press, so the line tells a missing swatch from a tap that
        // had no effect.
        Miss($"the swatch {styling.paintWantIx} did not load the brush ({(swatch == null ? "no swatch" : Point(swatch))})");
        styling.AutoPickColor(styling.paintWantIx);
        yield return Wait(0.4f);
    }

    IEnumerator Paint(Level lv, BenchUi ui, Part p, int job)
    {
        var styling = lv.Styling;
        // A deadline, not a count of passes, because turning and waiting use up the time too.
        float giveUp = Seconds + PaintSeconds * Speed.K;
        while (Unpainted() && Seconds < giveUp)
        {
            // Each round looks at the state afresh and takes one action. Done is tested before the
            // brush and the dry points, so painting ends as soon as it may, even with dry points
            // left.
            if (styling.StyleBusy)
            {
                yield return null;
            }
            else if (styling.paintCanDone)
            {
                yield return Press(lv, ui.DoneCentre, 1.2f);
            }
            else if (lv.Cleaning.Pose.ToolScreen() is not { } brush)
            {
                yield return null;
            }
            else if (styling.DryScreenPoints() is [_, ..] dry)
            {
                yield return PaintPass(lv, p, job, brush, dry);
            }
            else
            {
                // No dry point came back for this view, so the device is turned and given time
                // before the next look.
                styling.AutoTurnToDry();
                yield return Wait(0.7f);
            }
        }

        // Still true only when the time ran out; a finished part, a dead level or a change of part
        // ends the loop without a miss.
        if (Unpainted())
        {
            Miss($"the paint did not finish (covered {p.style.coat?.Coverage():0.000}, largest gap {p.style.coat?.BiggestGap():0.000}); finishPaint()");
            styling.AutoFinishPaint();
            yield return Wait(1.5f);
        }
        if (paintShot && !paintDoneShot)
        {
            paintDoneShot = true;
            yield return Wait(0.6f);
            Shot(job, lv, "5c_painted");
        }

        // The last test stops the brush from working on a part that the step has already left.
        bool Unpainted() => lv.alive && !p.style.painted && styling.stylePart == p;
    }

    /// <summary>Level strokes, to and fro, that cover the box round the dry points.</summary>
    public static List<(Vector2 start, Vector2 end, float seconds)> PaintRows(IReadOnlyList<Vector2> dry)
    {
        // Needs at least one point, since Aggregate throws on an empty list.
        var (min, max) = (dry.Aggregate(Vector2.Min), dry.Aggregate(Vector2.Max));
        // Rows lie at most 24 apart: a height of 60 gives 3 + 1 = 4 rows, 20 apart, and a height
        // of 0 gives one.
        int rows = (int)MathF.Ceiling((max.Y - min.Y) / 24) + 1;
        // A width of 100 takes 0.2 s; from 250 up it stays at 0.5 s, so wider strokes move faster.
        float seconds = Math.Clamp((max.X - min.X) / 500, 0.12f, 0.5f);
        return [.. Enumerable.Range(0, rows).Select(row =>
        {
            // With a single row the Max makes this 0 / 1 rather than 0 / 0, which would be NaN.
            float y = float.Lerp(min.Y, max.Y, row / (float)Math.Max(1, rows - 1));
            var (left, right) = (min with { Y = y }, max with { Y = y });
            return row % 2 == 0 ? (left, right, seconds) : (right, left, seconds);
        })];
    }

    IEnumerator PaintPass(Level lv, Part p, int job, Vector2 at, List<Vector2> dry)
    {
        Down(lv, BrushId, at);
        yield return null;
        // The frame before this lets the press take effect; without a held tool the strokes would
        // paint nothing.
        if (!lv.Hands.toolHeld)
        {
            Miss($"the paint brush was not picked up at {Point(at)}");
            Up(lv, BrushId, at);
            yield return Wait(0.3f);
            yield break;
        }

        // Shifted so that the tool's tip, not the pointer, passes over the dry points.
        var rows = PaintRows(dry.ConvertAll(point => point - BenchHands.ToolTipOffset));
        for (int row = 0; row < rows.Count && !lv.Styling.paintCanDone && !p.style.painted; row++)
        {
            var (start, end, seconds) = rows[row];
            yield return Slide(lv, BrushId, at, start, 0.12f);
            yield return Slide(lv, BrushId, start, end, seconds);
            // Keeps the pointer's last place, where the next slide starts and the release happens.
            at = end;
            if (!paintShot && row == rows.Count / 2)
            {
                paintShot = true;
                Shot(job, lv, "5b_paint");
            }
        }
        Up(lv, BrushId, at);
        yield return Wait(0.4f);
    }

    /// <summary>Offsets from the device's middle, the most promising first.</summary>
    public static List<Vector2> StickerSpots(Func<Vector2, bool> placeable)
    {
        // 25 steps of 15 reach from -180 to 180 both ways; i = 312 is the middle, (0, 0).
        const int Side = 25;
        var grid = Enumerable.Range(0, Side * Side).Select(i => 15 * new Vector2(i % Side - Side / 2, i / Side - Side / 2));
        // The probe runs on all 625 offsets before the first drag. With the usual spots added,
        // there are 13 to 19 to try.
        return [.. grid.Where(placeable).OrderBy(offset => offset.LengthSquared()).Take(6), .. UsualStickerSpots];
    }

    IEnumerator Stick(Level lv, BenchUi ui, Part p, int job)
    {
        var styling = lv.Styling;
        yield return Until(() => !styling.StyleBusy && ui.StickerCentre(0) != null, 3);
        // The offset is taken off once here, so probe and drag use the same pointer position.
        var middle = lv.Hints.DeviceScreenCentre() - Sticking.StickerOffset;
        foreach (var offset in StickerSpots(offset => styling.Sticking.StickerProbe(middle.X + offset.X, middle.Y + offset.Y).placeable))
        {
            // The card is looked up again before each drag, and one placed sticker is enough.
            if (styling.Sticking.StickerCount >= 1 || ui.StickerCentre(0) is not { } onCard)
                break;
            yield return DragSticker(lv, onCard, middle + offset);
        }

        if (styling.Sticking.StickerCount > 0)
        {
            yield return Wait(0.5f);
            Shot(job, lv, "5d_sticker");
        }
        else
        {
            Miss("no flat spot for a sticker on the asked side");
        }
        yield return Wait(0.6f);
        yield return Press(lv, ui.DoneCentre, 0.8f);
        if (!p.style.stuck)
        {
            Miss("sticker Done did not take; stickerDone()");
            styling.Sticking.AutoStickerDone();
            yield return Wait(0.8f);
        }
        yield return null;
    }

    /// <summary>A sticker that wouldn't hold there goes back to the card.</summary>
    IEnumerator DragSticker(Level lv, Vector2 onCard, Vector2 spot)
    {
        Down(lv, StickerId, onCard);
        yield return null;
        yield return Slide(lv, StickerId, onCard, spot, 0.35f);
        yield return Wait(0.1f);
        // Read while the sticker still hangs over the spot, because the way back and the release
        // would change the answer.
        bool holds = lv.Styling.Sticking.StickerDragOk;
        if (!holds)
            yield return Slide(lv, StickerId, spot, onCard, 0.15f);
        Up(lv, StickerId, holds ? spot : onCard);
        yield return Wait(0.3f);
    }
}
