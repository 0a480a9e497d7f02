/*
 * Tests that lists scroll with the finger and measures what they cost in frame time. Sheet drags
 * the job sheet's list, lets go and compares the scroll at release with that a second later.
 * Scroll measures the bare bench first, then the job sheet and two shop tabs, each open and still
 * and, if there is something to scroll, flung. Measure joins the two halves: it puts a sample into
 * the shared sampling field for as long as the given act runs, then logs the figures.
 */
using System.Collections;

namespace Velmora.Tools;

// Lists follow the finger and coast on; and what it costs to have one open and to fling it.
public sealed partial class UiProbe
{
    IEnumerator Sheet(Level level)
    {
        var sheet = flow.sheet;
        string job = $"sheet_job{level.index + 1}";
        sheet.SetOpen(true);
        yield return Frames(60);
        Log($"sheet open {sheet.IsOpen}, list {Words(sheet.ListStageRect)}, scroll {sheet.ScrollNow:0.0} of {sheet.ScrollMax:0.0}");
        if (!sheet.IsOpen)
            Fail("FAIL: the sheet doesn't open");
        yield return ShotWhenDrawn(job + "_1_open");
        // A list that fits its window has nothing to scroll; this is logged and is no failure.
        if (sheet.ListStageRect is not { } list || sheet.ScrollMax <= 0)
        {
            Log("no scrolling list on this job");
            yield break;
        }

        var c = list.Centre;
        Press(c.X, c.Y + 60);
        yield return Frames(2);
        for (int i = 1; i <= 6; i++)
        {
            // Six steps of 30 take the finger from 60 on one side of the centre to 120 on the
            // other, 180 in all.
            MoveTo(c.X, c.Y + 60 - 30 * i);
            yield return null;
            Log($"  finger f{i}: scroll {sheet.ScrollNow:0.0}");
        }
        // Let go one frame after the last move, without resting, so the list still has the speed
        // of the drag.
        Lift();
        float atRelease = sheet.ScrollNow;
        // Sixty frames are a second at 60 fps.
        for (int i = 1; i <= 60; i++)
        {
            yield return null;
            if (i % 5 == 0)
                Log($"  after release f{i}: scroll {sheet.ScrollNow:0.0}");
        }
        Log($"flick: scroll {atRelease:0.0} when the finger left, {sheet.ScrollNow:0.0} a second later (max {sheet.ScrollMax:0.0}); " +
            $"still open {sheet.IsOpen}");
        // Coasting needs more than one unit beyond the release: 150 growing to 230 counts, 150.5
        // doesn't. It only changes the wording and never fails the test.
        string coasts = sheet.ScrollNow > atRelease + 1 ? " and coasts on after the flick" : "";
        // The sheet must also still be open, so a drag that closes it instead of scrolling doesn't
        // pass.
        Verdict(sheet.ScrollNow > 1 && sheet.IsOpen, "the list scrolls with the finger" + coasts, "the list did not scroll");
        yield return ShotWhenDrawn(job + "_2_flicked");
    }

    IEnumerator Scroll(Level level)
    {
        DrawForSpeed();
        // Under a lower cap the frame time would largely show the wait for the next frame instead
        // of the work done.
        if (Switches.Has("-uncapped"))
            Pacing.MaxFps = 1000;
        var sheet = flow.sheet;
        // The base against which the open lists are compared.
        yield return Measure("bench, nothing open", Frames(120));
        sheet.SetOpen(true);
        // Waited outside Measure, so the cost of opening doesn't get into the sample of the still
        // sheet.
        yield return Frames(60);
        if (sheet.ListStageRect is { } list && sheet.ScrollMax > 0)
        {
            yield return Measure("job sheet open, still", Frames(90));
            yield return Measure("job sheet list, 3 flings", Fling(list, () => sheet.ScrollNow));
        }
        else
        {
            Log("job sheet: no scrolling list on this job");
        }
        sheet.SetOpen(false);
        yield return Frames(60);

        foreach (string tab in new[] { "mats", "packs" })
        {
            flow.shop.Open(tab);
            yield return Frames(60);
            yield return ShotWhenDrawn("scroll_shop_" + tab);
            Log($"shop {tab}: list {Words(flow.shop.ListStageRect)}, max {flow.shop.ScrollMax:0}");
            yield return Measure($"shop {tab} open, still", Frames(90));
            if (flow.shop.ListStageRect is { } shelf && flow.shop.ScrollMax > 0)
                yield return Measure($"shop {tab}, 3 flings", Fling(shelf, () => flow.shop.ScrollNow));
            flow.shop.Close();
            yield return Frames(40);
        }
    }

    IEnumerator Measure(string what, IEnumerator act)
    {
        // The local keeps the sample for the log line after the shared field is emptied.
        var sample = sampling = new FrameSample();
        // An iterator does nothing until it is stepped, so an act such as Fling, though created by
        // the caller, begins only here, with sampling already on.
        yield return act;
        sampling = null;
        Log($"{what,-28} {sample.Frames,4} frames: frame {sample.Frame.Med} / p90 {sample.Frame.P90} / max {sample.Frame.Max} ms, " +
            $"cpu {sample.Cpu.Med} / p90 {sample.Cpu.P90}, GPU {sample.Gpu.Med}, canvases {Ms(FramePart.Canvases)}, " +
            $"render {Ms(FramePart.Drawing)}, GC {sample.Mean("GC Allocated In Frame") / 1024:0.0} KB a frame; fps target " +
            $"{App.FrameRateTarget}");

        // A part without a mean is shown as a dash, not as zero.
        string Ms(FramePart part) => sample.Mean(part.ToString()) is { } mean ? $"{mean:0.00} ms" : "-";
    }

    /// <summary>Up, down and up again.</summary>
    IEnumerator Fling(Rect list, Func<float> scroll)
    {
        const int steps = 14, way = 300;
        var c = list.Centre;
        for (int k = 0; k < 3; k++)
        {
            // The middle fling goes 300 the other way, so the list is not simply driven to its
            // end.
            float start = c.Y + 120, before = scroll(), to = k == 1 ? way : -way;
            Press(c.X, start);
            yield return null;
            for (int i = 1; i <= steps; i++)
            {
                // Fourteen equal steps of about 21 units, one a frame.
                MoveTo(c.X, start + to * i / steps);
                yield return null;
            }
            Lift();
            // Read before the wait, so the log separates what the finger moved from what the list
            // coasted.
            float atRelease = scroll();
            // These frames belong to the measured act too, so the sample covers coasting as well
            // as dragging.
            yield return Frames(90);
            Log($"  fling {k + 1}: scroll {before:0} -> {atRelease:0} at release -> {scroll():0} after coasting");
        }
    }
}
