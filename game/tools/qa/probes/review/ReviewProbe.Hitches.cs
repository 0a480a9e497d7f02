/*
 * Records a time, a length and a state text for the frames of a session, and sums them up at the
 * end. Hitches fills frames and marks for as long as the probe runs, and HitchReport reads them
 * when Conclude calls it, so the loop itself needs no end.
 */
using System.Collections;

namespace Velmora.Tools;

// Frame times while somebody plays, and what the game had just begun when they were long.
public sealed partial class ReviewProbe
{
    const int FramesOfStart = 30, Worst = 15;

    readonly List<(double t, double dt, string state)> frames = [];
    readonly List<(double t, string state)> marks = [];
    string lastState = "";

    IEnumerator Hitches()
    {
        while (true)
        {
            double now = Clock.UnscaledTime;
            // The bare state decides about marks. The timing goes into the frame's text only,
            // since its changing numbers would otherwise make new marks all the time.
            string state = State();
            if (state != lastState)
                marks.Add((now, lastState = state));
            string timing = FrameTiming.Capture() is var (cpu, gpu) ? $" [cpu main {cpu:0} ms, render - ms, gpu {gpu:0} ms]" : "";
            frames.Add((now, Clock.UnscaledDelta, state + timing));
            yield return null;
        }
    }

    string State()
    {
        if (flow.Level is not { } level)
            return "none";
        string styling = level.phase == Phase.Style
            ? $" pick {level.Styling.paintPick} tool {level.Hands.toolHeld} painted {level.Styling.stylePart?.style.painted}" : "";
        return $"job{level.index + 1} {level.phase}{(flow.StyleUp ? " style-panel" : "")}{(flow.bill.Up ? " bill" : "")}" +
            $"{(flow.Cinematic ? " cine" : "")}{(MiniGames.MiniGames.IsOpen ? " mini" : "")}{styling}";
    }

    void HitchReport()
    {
        Log($"{frames.Count} frames, {Screen.Width}x{Screen.Height}, {Drawer}, {Gpu.Name}");
        foreach (var (t, state) in marks)
        {
            // A mark at 10 s covers 9.95 to 12 s. The frame stored along with the mark has the
            // same time, so the window isn't empty and MaxBy has something to pick.
            var window = frames.FindAll(frame => frame.t >= t - 0.05 && frame.t <= t + 2);
            var worst = window.MaxBy(frame => frame.dt);
            Log($"  {t:0.00} s → {state}: worst frame in the next 2 s {1000 * worst.dt:0} ms (at +{worst.t - t:0.00} s), " +
                $"{window.Count(frame => frame.dt > 0.05f)} over 50 ms");
        }
        Log($"the {Worst} worst frames:");
        // The first 30 frames are left out here, though the windows above still count them.
        foreach (var (t, dt, state) in frames.Skip(FramesOfStart).OrderByDescending(frame => frame.dt).Take(Worst))
            Log($"  {1000 * dt:0} ms at {t:0.00} s ({state})");
    }
}
