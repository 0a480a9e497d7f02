/*
 * Plays two short scenes on the bench and measures the frames shown meanwhile. Walk starts the
 * endless Watch routine beside itself, then holds a press on one screw and drags the screwdriver
 * to another. At the end of a frame Watch hands the captured picture to Measure, which compares it
 * with the frame before. The two routines share the phase text, set by the scenes and written into
 * each measured line, so a dark frame can be matched to what the hand was doing.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Looks for frames that go dark while a screw is pressed and while the screwdriver is led onto one. A dark frame makes the run fail, and
/// is kept with the one before it.
/// </summary>
public sealed class FlashProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    const int HoldId = 71, DriverId = 72;

    /// <summary>Pixels that are looked at in each frame, whatever its size.</summary>
    const int SamplesWanted = 20000;

    /// <summary>
    /// Black is a luminance from 0 to 255, the other two are shares. After a mean of 100, a frame
    /// fails below 70, or when over 15% of its samples are darker than 8.
    /// </summary>
    const float Black = 8, MostBlack = 0.15f, LeastOfLast = 0.7f;

    /// <summary>
    /// Below zero until a first frame has been measured, which therefore has nothing to be judged
    /// against.
    /// </summary>
    float lastMean = -1;
    int frame;
    string phase = "";
    Texture? prev;

    protected override string Tag => "flash";
    protected override string ReportName => $"flash-{Gpu.Api.Split(' ')[0]}.txt";

    protected override string Stamped(string line) => $"{frame,5} {Clock.Real:0.000} {line}";

    protected override IEnumerator Walk()
    {
        if (!Gpu.Start())
        {
            GiveUp("FAIL: nothing can be drawn");
            yield return null;
        }
        DrawForSpeed();
        BenchGame.ProbeTouch = true;
        Log($"device {Gpu.Api} {Gpu.Name}, screen {Screen.Width}x{Screen.Height}");
        yield return JobOnBench();
        yield return Frames(90);

        var level = Level;
        // Started only after the 90 frames of waiting, so the job's arrival on the bench isn't
        // measured.
        StartRoutine(Watch());
        // Copied to an array at once, so what the first scene does to its screw can't change which
        // one the second takes.
        Part[] screws = [.. level.Screwdriver.ScrewsToTurn().Select(screw => screw.part)];
        Log($"screws facing: {screws.Length}");
        if (screws.Length > 0)
            yield return Hold(level, screws[0]);
        if (screws.Length > 1)
            yield return Drive(level, screws[1]);
    }

    IEnumerator Hold(Level level, Part screw)
    {
        var at = StagePoint(level, screw);
        phase = $"hold {screw}";
        Log($"press {screw} at {Autoplay.Point(at)}");
        level.Hands.Down(HoldId, at.X, at.Y, Level.Now);
        yield return Frames(90);
        level.Hands.Up(HoldId, at.X, at.Y, Level.Now);
        phase = "after hold";
        yield return Frames(60);
    }

    IEnumerator Drive(Level level, Part screw)
    {
        var at = level.world.Project(flow.game.Driver.AlongTool(0.55f));
        phase = "driver grab";
        Log($"grab driver at {Autoplay.Point(at)}");
        level.Hands.Down(DriverId, at.X, at.Y, Level.Now);
        yield return null;
        // The target is projected anew at each step, as the screw may move on the stage; the last
        // step, 30 / 30, lands exactly on it.
        for (int i = 1; i <= 30; i++)
        {
            var on = Vector2.Lerp(at, StagePoint(level, screw) + Screwdriver.DriverTipOffset, i / 30f);
            level.Hands.Move(DriverId, on.X, on.Y);
            yield return null;
        }
        phase = $"driving {screw}";
        yield return Frames(120);
        // A busy screw counts as on its way out, so only one that sits idle in the device fails.
        if (screw.inDevice && !screw.busy)
            Fail($"FAIL: {screw} stays, so no frame shows it driven");
        var last = StagePoint(level, screw) + Screwdriver.DriverTipOffset;
        level.Hands.Up(DriverId, last.X, last.Y, Level.Now);
        phase = "after drive";
        yield return Frames(60);
    }

    static Vector2 StagePoint(Level level, Part part) => level.world.Project(part.obj.Position);

    IEnumerator Watch()
    {
        while (true)
        {
            yield return Engine.Wait.EndOfFrame;
            Measure(Display.CaptureShown());
        }
    }

    void Measure(Texture picture)
    {
        frame++;
        var (mean, black) = Brightness(picture);
        Log($"{phase,-16} mean {mean:0.0} black {black:0.000} dt {Clock.UnscaledDelta * 1000:0.0} ms fps-target {App.FrameRateTarget}");
        if (lastMean > 0 && (mean < lastMean * LeastOfLast || black > MostBlack))
        {
            Fail($"  !! dark frame (was {lastMean:0.0})");
            SavePicture(picture, $"flash_{frame:0000}");
            if (prev != null)
                SavePicture(prev, $"flash_{frame - 1:0000}_before");
        }
        // The older picture may go only now, after it could be saved. This one is kept in its
        // place, so one picture is held between frames.
        prev?.Destroy();
        (lastMean, prev) = (mean, picture);
    }

    static (float mean, float black) Brightness(Texture picture)
    {
        var (sum, samples, black) = (0d, 0, 0);
        int pixels = picture.Width * picture.Height;
        var rgba = picture.Pixels;
        // The step is rounded down, so large pictures give slightly more samples than wanted:
        // 1920x1080 gives 2073600 / 20000 = 103, and 20133 samples.
        for (int i = 0, step = Math.Max(1, pixels / SamplesWanted); i < pixels; i += step)
        {
            float luminance = Luminance.At(rgba, i);
            sum += luminance;
            samples++;
            black += luminance < Black ? 1 : 0;
        }
        return ((float)(sum / samples), (float)black / samples);
    }
}
