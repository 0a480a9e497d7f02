/*
 * Takes parts out of the device in removal order up to the first that isn't a screw, and films
 * that one falling twice: on its removal and when let go by hand. Record runs beside the walk all
 * the time but takes pictures only between Begin and Save, which share film, recording and t0 with
 * it. After each fall Judge checks that the part lies at rest, then Save writes the pictures and
 * clears the way for the next Begin.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Films how a part falls onto the mat: first as it comes out of the device, then out of the hand. "-oldfall" shows the older fall.
/// </summary>
public sealed class DropProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    const int MostPictures = 120, Pointer = 3;

    readonly Film film = new();
    bool recording;
    double t0;

    protected override string Tag => "dropprobe";
    protected override string ReportName => "dropcheck.txt";

    protected override IEnumerator Walk()
    {
        BenchGame.ProbeTouch = true;
        DrawForSpeed();
        yield return JobOnBench();
        yield return Frames(60);
        var level = Level;
        LeaveNothingToMend(level);
        StartRoutine(Record());
        // The doubled braces survive as {0} and {1} for string.Format below: job 3 gives
        // "after_{0}_job3_{1}", then "after_removal_job3_" and the part.
        string name = $"{(Mat.OldFall ? "before" : "after")}_{{0}}_job{level.index + 1}_{{1}}";

        foreach (var part in level.Order.RemovalOrder())
        {
            if (!part.inDevice)
                continue;
            // Screws only have to be out of the way, so they are removed without being filmed.
            if (part.screw)
            {
                yield return Finished(level.Queries.AutoRemove(part), $"taking out {part}");
                yield return Frames(10);
                continue;
            }
            // Starts before the removal, so the film holds the way out of the device as well as
            // the fall.
            Begin();
            yield return Finished(level.Queries.AutoRemove(part), $"taking out {part}");
            yield return Frames(20);
            Judge(part);
            Save(string.Format(name, "removal", part));
            yield return Frames(40);
            yield return DropByHand(level, part);
            Judge(part);
            Save(string.Format(name, "handdrop", part));
            yield break;
        }
        Log("this device holds nothing but screws");
    }

    IEnumerator DropByHand(Level level, Part part)
    {
        var from = level.Picking.GrabPoint(part);
        // Goes sideways towards the middle, so the drag doesn't run off the near edge: in a world
        // 400 wide, a part held at 300 goes to 190.
        var to = from + new Vector2(from.X > level.world.w / 2 ? -110 : 110, -60);
        level.Hands.Down(Pointer, from.X, from.Y, Level.Now);
        yield return null;
        level.Hands.Move(Pointer, from.X, from.Y - 12);
        for (int i = 1; i <= 24; i++)
        {
            yield return null;
            var at = Vector2.Lerp(from, to, Maths.Clamp01(Ease.InOutCubic(i / 24f)));
            level.Hands.Move(Pointer, at.X, at.Y);
        }
        yield return Frames(12);
        // Checked before the finger lifts, since a part that isn't held can't be dropped.
        if (!level.Carrying.Dragging)
            Fail($"miss: {part} isn't in the hand");
        Begin();
        level.Hands.Up(Pointer, to.X, to.Y, Level.Now);
        // Waits at most 300 frames; a part still busy after that is failed by Judge.
        for (int i = 0; i < 300 && part.busy; i++)
            yield return null;
        yield return Frames(20);
    }

    void Judge(Part part)
    {
        if (part.busy || part.spot == null)
            Fail($"FAIL: {part} doesn't come to rest on the mat");
    }

    void Begin()
    {
        film.Clear();
        (recording, t0) = (true, Clock.Real);
    }

    IEnumerator Record()
    {
        while (true)
        {
            yield return Engine.Wait.EndOfFrame;
            // Times are in ms since Begin. A long fall stops growing the film at MostPictures.
            if (recording && film.Count < MostPictures)
                film.Take((float)(Clock.Real - t0) * 1000);
        }
    }

    void Save(string name)
    {
        // Turned off before saving, so the frames that pass until the next Begin aren't filmed.
        recording = false;
        film.SaveFrames(Path.Join(dir, name));
        // The pattern needs at least one time, so an empty film leaves no list of times.
        if (film.SaveSheet(Path.Join(dir, name + "_sheet.png")) is [_, ..] times)
            Write(name + "_sheet.txt", "frames (ms since the move began), 8 a row: " + string.Join(' ', times.Select(ms => ms.ToString("0"))));
        Log($"{name}: {film.Count} frames");
    }
}
