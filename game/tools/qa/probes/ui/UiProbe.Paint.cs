/*
 * Carries a level that is already on the bench through its paint step and judges it. Paint skips
 * to styling, picks the wanted colour and checks that nothing gets painted while no finger moves;
 * then it hands over to PaintFlow, which sweeps, covers the rest, paints other sides and taps
 * Done. The steps are nested coroutines, and their order matters, because each starts from the
 * coat that the last one left. Results are read from the part's style and from
 * styling.paintCanDone.
 */
using System.Collections;

namespace Velmora.Tools;

// The paint step: it waits for the brush and then for Done, and the player may paint on until then.
public sealed partial class UiProbe
{
    /// <summary>
    /// Counted on Clock.Real and tested between passes, so a press that is under way still finishes
    /// its rows after the limit.
    /// </summary>
    const double LongestPainting = 150;
    /// <summary>
    /// The row after which Done is first found lit counts as one of these.
    /// </summary>
    const int RowsAfterDone = 3;

    /// <summary>From a brush's tip to the finger that holds it.</summary>
    static Vector2 tipOff => -BenchHands.ToolTipOffset;

    /// <summary>
    /// "30" changes the pace of the run as well as the file names; "60" changes just the names.
    /// </summary>
    static string? PaintFps => Switches.Value("-paintfps");

    /// <summary>Ends the names of the files, so that runs with different switches lie side by side.</summary>
    static string PaintTag => (PaintBrushPose.OldPaintBrush ? "old" : "new") + (PaintFps is "30" or "60" ? $"_{PaintFps}fps" : "");

    /// <summary>
    /// A null point ends the tap before any touch, so a panel without a Done button gets none.
    /// Otherwise the finger stays down for two frames and lifts where it landed.
    /// </summary>
    static IEnumerator TapStage(Level level, Vector2? at)
    {
        if (at is not { } point)
            yield break;
        level.Hands.Down(TapId, point.X, point.Y, Level.Now);
        yield return Frames(2);
        level.Hands.Up(TapId, point.X, point.Y, Level.Now);
        yield return null;
    }

    IEnumerator Paint(Level level)
    {
        string job = $"paint_job{level.index + 1}";
        // Without it the watchdog would lift the brush, as no real touch holds that.
        BenchGame.ProbeTouch = true;
        yield return SkipTo("style");
        Log($"phase {level.phase}, paint wanted on [{string.Join(',', level.parts.Where(part => part.style.paintWant))}]");
        yield return Frames(120);
        var styling = level.Styling;
        // Both must hold: the level reached styling, and the part being styled wants paint. A job
        // without a paint step is logged and left, not failed.
        if (level.phase != Phase.Style || styling.stylePart is not { style.paintWant: true } part)
        {
            Log("no paint step on this job");
            yield break;
        }
        styling.AutoPickColor(styling.paintWantIx);
        yield return Frames(30);
        Log($"colour picked ({styling.paintPick}); coat on {part}: samples {part.style.coat?.SampleCount}, coverage " +
            $"{part.style.coat?.Coverage():0.000}");
        yield return ShotWhenDrawn(job + "_1_picked");
        // Twelve rounds of 60 frames, 720 in all. The seconds in the log are true at 60 frames a
        // second.
        for (int second = 1; second <= 12; second++)
        {
            yield return Frames(60);
            Log($"  {second,2} s, no strokes: painted {part.style.painted}, coat done {part.style.coat?.done}, coverage " +
                $"{part.style.coat?.Coverage():0.000}, " +
                $"phase {level.phase}");
        }
        // A missing coat counts as not done here, so this fails just when the part is painted or
        // its coat says done.
        Verdict(
            !part.style.painted && part.style.coat is not { done: true }, "the paint did not finish without brush strokes",
            "the paint finished by itself");
        yield return ShotWhenDrawn(job + "_2_after12s");
        yield return PaintFlow(level, part, job);
    }

    IEnumerator PaintFlow(Level level, Part part, string job)
    {
        var styling = level.Styling;
        // Set before the first stroke, so the sweep and the rows after it run at this pace. Where
        // the host is not a Window, the sync setting is skipped.
        if (PaintFps == "30")
        {
            (App.Host as Window)?.VerticalSync = false;
            Pacing.MaxFps = 30;
        }
        Log($"[done] canDone {styling.paintCanDone}, Done on the panel: {(Dock.ui?.DoneCentre == null ? "NO" : "yes")}");
        yield return ShotWhenDrawn($"{job}_3_done_dim_{PaintTag}");

        // A coroutine cannot return a result, so Sweep reports through the callback. If it ends
        // without calling it, the flag stays false and the rest of the flow is dropped.
        bool swept = false;
        yield return Sweep(level, job, () => swept = true);
        if (!swept)
            yield break;
        yield return Wait(2.75f);
        yield return ShotWhenDrawn($"{job}_5b_dry_spots_glint_{PaintTag}");
        yield return Wait(0.5f);
        yield return CoverAll(level, part, job);
        yield return OtherSides(level, part, job);

        yield return TapStage(level, Dock.ui?.DoneCentre);
        yield return Wait(2);
        Verdict(part.style.painted, "a lit Done finishes the paint", "the lit Done did not finish the paint");
        yield return ShotWhenDrawn($"{job}_8b_finished_{PaintTag}");
        // Without a coat the list is empty. Each mesh is traced to the first part whose node it
        // hangs under, "?" standing for none, so paint that reached neighbouring parts shows in
        // the log.
        List<MeshRenderer> meshes = [.. part.style.coat?.meshes ?? []];
        var owners = meshes.Select(mesh => level.parts.Find(other => mesh.Node.IsUnder(other.obj))?.Id ?? "?").Distinct();
        Log($"[coat {PaintTag}] paint on {meshes.Count} meshes of parts: {string.Join(", ", owners)}");
    }

    /// <summary>
    /// The turn is applied on top of a given rotation, not the present one, so calls do not add up:
    /// -80 and then 40 from the same start ends at 40, not at -40. Multiplying on the left turns
    /// about the camera's right axis as it lies in the world.
    /// </summary>
    void TurnDevice(Level level, Quaternion from, float degrees) =>
        level.device.Rotation = Quaternion.CreateFromAxisAngle(flow.World.cam.Node.Right, degrees * Maths.DegToRad) * from;

    /// <summary>Paints what is bare until Done lights, and a few rows more.</summary>
    IEnumerator CoverAll(Level level, Part part, string job)
    {
        var styling = level.Styling;
        int rows = 0, extra = 0;
        bool lit = false;
        // Remembers the last buzz, so that AfterRow logs a change and not each row.
        string buzz = HapticUtility.LastPlayed;
        for (double end = Clock.Real + LongestPainting; !part.style.painted && Clock.Real < end && extra < RowsAfterDone;)
        {
            var dry = styling.DryScreenPoints();
            if (level.Cleaning.Pose.ToolScreen() is not { } brush || styling.StyleBusy)
            {
                yield return null;
            }
            else if (dry is [_, ..])
            {
                // The smallest box round the dry points: (100, 200) and (160, 180) give x 100 to
                // 160 and y 180 to 200. At 24 a row that makes two rows, along its top and bottom
                // edges.
                var box = Rect.FromCorners(dry.Aggregate(Vector2.Min), dry.Aggregate(Vector2.Max));
                yield return Rows(level, brush, box, 24, 1, 6, AfterRow);
                yield return Wait(0.3f);
            }
            else if (styling.paintCanDone)
            {
                // Nothing in view is left to stroke, so the count is set to its limit to end the
                // loop.
                extra = RowsAfterDone;
            }
            else
            {
                // Nothing in view is bare, yet Done is dark, so what is missing must be out of
                // sight. The wait after it gives the turn time before dry points are asked for
                // again.
                styling.AutoTurnToDry();
                Log($"[done] turned to the next bare side (coverage {part.style.coat?.Coverage():0.000})");
                yield return Wait(0.8f);
            }
        }
        yield return Wait(1);
        Log($"[done] {extra} rows painted after Done lit (coverage {part.style.coat?.Coverage():0.000}, brush colour " +
            $"{part.style.coat?.PenShare():0.000}): " +
            $"painted {part.style.painted}, Done lit {styling.paintCanDone}");
        Verdict(
            lit && !part.style.painted, "the coat waits for Done (no self-finish), the player can keep painting",
            "Done never lit, or the paint finished by itself");
        yield return ShotWhenDrawn($"{job}_7_kept_painting_{PaintTag}");

        // Rows calls this after each row and lifts the brush when it returns false. It shares the
        // counters and the lit flag with the loop outside, which stops by the same count.
        bool AfterRow()
        {
            rows++;
            // The new name is stored inside the log text itself; without that, the same buzz would
            // be logged again after each later row.
            if (HapticUtility.LastPlayed != buzz)
                Log($"[feel] buzz [{buzz = HapticUtility.LastPlayed}] at coverage {part.style.coat?.Coverage():0.00} of the asked side");
            if (!styling.paintCanDone)
                return true;
            if (!lit)
            {
                lit = true;
                Log($"[done] lit after {rows} rows: coverage {part.style.coat?.Coverage():0.000}, in the brush's colour " +
                    $"{part.style.coat?.PenShare():0.000}");
                // A plain method cannot wait for a coroutine, hence Shot here and not
                // ShotWhenDrawn.
                Shot($"{job}_6_done_lit_{PaintTag}");
            }
            // If Done is found lit after row 7, the count is 1 there, 2 after row 8 and 3 after
            // row 9, which ends the press.
            return ++extra < RowsAfterDone;
        }
    }

    IEnumerator OtherSides(Level level, Part part, string job)
    {
        var was = level.device.Rotation;
        TurnDevice(level, was, -80);
        yield return Wait(0.4f);
        // Growing by -10 shrinks the box, which keeps the strokes inside the part's outline on the
        // stage.
        var box = level.StageRectOf(WorldFx.BoundsOf(part.obj)).Grown(-10);
        yield return ShotWhenDrawn($"{job}_6b_other_side_before_{PaintTag}");
        yield return Rows(level, level.Cleaning.Pose.ToolScreen() ?? box.Min, box, 22, 2, 5, static () => true);
        yield return Wait(1.5f);
        Log($"[coat {PaintTag}] another side painted (the device turned 80 deg): painted {part.style.painted}, Done lit " +
            $"{level.Styling.paintCanDone}");
        yield return ShotWhenDrawn($"{job}_6c_other_side_painted_{PaintTag}");
        TurnDevice(level, was, 40);
        yield return Wait(0.4f);
        yield return ShotWhenDrawn($"{job}_6d_both_sides_edge_{PaintTag}");
        level.device.Rotation = was;
        yield return Wait(0.3f);

        // Read after the world rotation is put back, as the three views below each start from it
        // and it is restored at the end.
        var local = level.device.LocalRotation;
        yield return ShotWhenDrawn($"{job}_8_painted_{PaintTag}");
        foreach (var (degrees, view) in new[] { (-40, "left"), (40, "right"), (75, "side") })
        {
            level.device.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.Up, degrees * Maths.DegToRad) * local;
            yield return Wait(0.4f);
            yield return ShotWhenDrawn($"{job}_9_painted_{view}_{PaintTag}");
        }
        level.device.LocalRotation = local;
    }

    /// <summary>One press that strokes a box in level rows, to and fro.</summary>
    /// <param name="goOn">Asked after each row.</param>
    static IEnumerator Rows(Level level, Vector2 brush, Rect box, float rowHeight, int least, int approach, Func<bool> goOn)
    {
        // One step a frame whatever the width, so a wide box is stroked faster than a narrow one.
        const int strokeSteps = 14;
        level.Hands.Down(BrushId, brush.X, brush.Y, Level.Now);
        yield return null;
        var at = brush;
        // One more than the gaps needed, so that both edges get a row: a height of 100 at 24 a row
        // gives 5 + 1 = 6 rows, 20 apart.
        int rows = Math.Max((int)MathF.Ceiling(box.Height / rowHeight) + 1, least);
        for (int row = 0; row < rows; row++)
        {
            // A single row goes through the middle, since the division would be 0 by 0.
            float y = rows == 1 ? box.Centre.Y : float.Lerp(box.Y, box.YMax, row / (rows - 1f));
            Vector2 left = new Vector2(box.X, y) + tipOff, right = new Vector2(box.XMax, y) + tipOff;
            // Even rows run right and odd ones left, so each starts on the side where the last
            // ended.
            var (start, end) = row % 2 == 0 ? (left, right) : (right, left);
            yield return Slide(at, start, approach);
            yield return Slide(start, end, strokeSteps);
            at = end;
            if (!goOn())
                break;
        }
        // Reached after a break too, so the press does not outlast the rows.
        level.Hands.Up(BrushId, at.X, at.Y, Level.Now);

        IEnumerator Slide(Vector2 from, Vector2 to, int steps)
        {
            // Starts at 1 because the finger is already at the first point; the last step lands on
            // the target.
            for (int step = 1; step <= steps; step++)
            {
                var finger = Vector2.Lerp(from, to, step / (float)steps);
                level.Hands.Move(BrushId, finger.X, finger.Y);
                yield return null;
            }
        }
    }
}
