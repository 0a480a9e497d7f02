/*
 * Plays gestures on the bench one scene at a time and logs each scene's frame times, the delay
 * from first input to first answer, the buzzes and the sounds. Walk starts Record, which runs
 * beside the plan and takes a sample at the end of each frame. Scene resets the fields that the
 * two share, plays the gesture and hands over to WriteScene. A non-empty scene name is what
 * switches the sampling and Hear on, so scenes must follow one another and never overlap.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Measures how the bench answers a player's gestures: short named scenes, each with one gesture, every frame of it, the first touch and
/// the first answer. This file plays and measures a scene.
/// </summary>
public sealed partial class BenchProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    const int MostPictures = 220, MostOnSheet = 64;
    const string Table = "frames.tsv";

    readonly Film film = new();
    readonly List<string> heard = [];
    Samples dts = new();
    string scene = "", answerWhat = "";
    double sceneT0;
    /// <summary>
    /// Times are in milliseconds since sceneT0. The first two are -1 until they happen, and
    /// WriteScene prints "none" for an answer that is still negative.
    /// </summary>
    float firstInputMs, firstAnswerMs, lastShot, prevMs, shotEvery, lastScale;
    int sceneFrame, buzz0;
    Quaternion lastRot;
    Vector2 lastWatch;

    /// <summary>The part whose movement is measured.</summary>
    Part? watch;

    protected override string Tag => "bench";
    protected override string ReportName => JobFile("summary.txt");

    Level L => Level;
    BenchWorld W => flow.World;
    float Ms => (float)(Clock.Real - sceneT0) * 1000;

    protected override IEnumerator Walk()
    {
        BenchGame.ProbeTouch = true;
        yield return JobOnBench();
        yield return Frames(90);
        if (order.shots)
            DrawForSpeed();
        else
            MeasureTime();
        GameAudio.Heard += Hear;
        Log($"job {L.index + 1} ({flow.Job?.key}), {Screen.Width}x{Screen.Height}, tier {Quality.Tier}, phone {Quality.Phone}, "
            + $"lang {Lang.Id}, shots {order.shots}");
        Write(JobFile(Table), "scene\tms\tdt\tfingers\tmode\trotDeg\twatchPx\tpointing\theadline");
        StartRoutine(Record());
        yield return Switches.Has("-benchjob1") ? Job1(L) : FullPlan(L);
    }

    protected override void OnDestroyed()
    {
        // The event is reached through its type and not through an object of this probe, so a
        // handler left on it would go on being called after the probe is gone.
        GameAudio.Heard -= Hear;
        ReleaseAll();
        base.OnDestroyed();
    }

    string JobFile(string name) => Path.Join($"job{flow.JobIndex + 1}", name);

    void Hear(string sound)
    {
        if (scene.Length > 0)
            heard.Add($"{Ms:0}:{sound}");
    }

    /// <summary>It always lasts its full time, whenever the gesture ends; one that isn't over by then is broken off.</summary>
    IEnumerator Scene(string name, float sec, IEnumerator act, float everyMs = 45)
    {
        film.Clear();
        heard.Clear();
        dts = new();
        (buzz0, firstInputMs, firstAnswerMs, answerWhat) = (HapticUtility.PlayCount, -1, -1, "");
        (lastRot, lastScale, sceneFrame, prevMs) = (L.device.Rotation, L.device.LocalScale.X, 0, 0);
        // Taken afresh for each scene, or the first frame would count the part's way since the
        // last scene as movement.
        lastWatch = watch == null ? default : Projected(watch);
        (sceneT0, lastShot, shotEvery, scene) = (Clock.Real, float.NegativeInfinity, everyMs, name);

        // The scene's name is already set here, so recording is on before the gesture takes its
        // first step.
        var gesture = StartRoutine(act);
        yield return Wait(sec);
        gesture.Stop();
        ReleaseAll();
        // Leaves Record the frame in which the fingers were lifted; with the name cleared at once,
        // that frame would be lost.
        yield return null;
        scene = "";
        WriteScene(name);
    }

    Vector2 Projected(Part part) => L.world.Project(part.obj.Position);

    IEnumerator Record()
    {
        while (true)
        {
            yield return Engine.Wait.EndOfFrame;
            if (scene.Length > 0 && flow.Level != null)
                RecordFrame();
        }
    }

    void RecordFrame()
    {
        // The first frame has no earlier one in this scene to subtract, so it takes the engine's
        // own delta.
        float ms = Ms, dt = sceneFrame == 0 ? Clock.UnscaledDelta * 1000 : ms - prevMs;
        (prevMs, sceneFrame) = (ms, sceneFrame + 1);
        // The first two frames still pay for what lay between the scenes.
        if (sceneFrame >= 3 && Clock.FixedStep == null)
            dts.Add(dt);

        float scale = L.device.LocalScale.X;
        // Adds degrees turned and the change of scale in percent, so that a zoom counts as an
        // answer too: going from scale 1.00 to 1.02 without turning gives 2.
        float turned = Maths.Angle(lastRot, L.device.Rotation) + MathF.Abs(scale - lastScale) / MathF.Max(lastScale, 0.0001f) * 100;
        (lastRot, lastScale) = (L.device.Rotation, scale);
        float moved = 0;
        if (watch != null)
        {
            var at = Projected(watch);
            (moved, lastWatch) = (Vector2.Distance(at, lastWatch), at);
        }
        string mode = L.Screwdriver.DriverOn ? "driver" : L.Unscrewing.Holding ? "hold" : L.Carrying.Dragging ? "drag" : "-";
        // An answer counts once an input has been noted, so movement before the touch is left out.
        // If several signs come in the same frame, the turn is named first, then the part, then
        // the mode.
        if (firstInputMs >= 0 && firstAnswerMs < 0 && (turned > 0.05f || moved > 0.5f || mode != "-"))
            (firstAnswerMs, answerWhat) = (ms, turned > 0.05f ? "turn" : moved > 0.5f ? "part moved" : mode);

        string down = string.Join(' ', fingers.Select(finger => $"{finger.Key}@{finger.Value.At.X:0},{finger.Value.At.Y:0}"));
        // The tab at the end leaves the headline column empty, so that the row keeps the nine
        // columns of the header.
        WriteRow(JobFile(Table), $"{scene}\t{ms:0}\t{dt:0.0}\t{down}\t{mode}\t{turned:0.00}\t{moved:0.0}\t{(Pointer.shown ? "hand" : "-")}\t");
        // lastShot starts at minus infinity, so the first frame is due at once. At 45 ms apart,
        // 220 pictures cover about 9.9 s or more; after that the frames are still measured but no
        // longer filmed.
        if (!order.shots || ms - lastShot < shotEvery || film.Count >= MostPictures)
            return;
        lastShot = ms;
        film.Take(ms);
    }

    void WriteScene(string name)
    {
        string times = dts.Count == 0 && Clock.FixedStep != null
            ? $"{sceneFrame} frames, no frame times (the clock runs in steps); "
            : $"{dts.Count} frames, mean {dts.Text(dts.Sum / dts.Count)} ms, p95 {dts.Text(dts.At(0.95f))}, worst {dts.Text(dts.Worst)}, "
                + $">25 ms {dts.Above(25)}, >33 ms {dts.Above(33)}, >50 ms {dts.Above(50)}; ";
        // With the first input at 120 ms and a turn at 170 ms this reads "170 ms (turn, 50 ms
        // after)".
        string answer = firstAnswerMs < 0 ? "none" : $"{firstAnswerMs:0} ms ({answerWhat}, {firstAnswerMs - firstInputMs:0} ms after)";
        Log($"{name}: {times}first input {firstInputMs:0} ms, first answer {answer}; buzzes {HapticUtility.PlayCount - buzz0}; "
            + $"sounds {string.Join(' ', heard)}");
        if (film.Count == 0)
            return;
        film.SaveFrames(Path.Join(dir, JobFile(name)));
        // Gives back the times of the pictures that went on the sheet, which are listed below so
        // that a picture can be matched to its row in the table.
        var shown = film.SaveSheet(Path.Join(dir, JobFile(name + "_sheet.png")), MostOnSheet);
        Write(JobFile("sheets.txt"), $"{name}: frames (ms), 8 a row: {string.Join(' ', shown.Select(ms => ms.ToString("0")))}");
    }
}
