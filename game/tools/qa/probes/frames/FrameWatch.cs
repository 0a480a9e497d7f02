/*
 * Compares three frames in a row to find what shows in the middle one alone. Walk runs without end
 * and, after each frame, either watches it or drops the kept pictures, so a comparison doesn't
 * reach across a pause. Watch cuts the picture into a grid of cells, looks for a flash, a jump of
 * the pool and the moment for a picture in flight, then shifts the window by one. A flash is known
 * only one frame late, when the picture after it has come.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Watches the frames while somebody puts a device back together: a patch of the screen that looks different for one frame only, and a
/// jump of the shadow patch under the device.
/// </summary>
public sealed class FrameWatch(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    const int GX = 6, GY = 12;
    const int FlashPictures = 10, JumpPictures = 12, FlightPictures = 6;

    /// <summary>Frames from a part's start, with the screwdriver in use, to its picture in flight.</summary>
    const int IntoFlight = 12;

    /// <summary>
    /// The first two are the least differences in luminance that count, for a cell's mean and for
    /// its deviation. The last is a ratio of areas, used in both directions: from an area of 1, a
    /// jump is above 1.25 or below 0.8.
    /// </summary>
    const float MeanChange = 6, DeviationChange = 5, PoolJump = 1.25f;

    readonly bool all = Switches.Has("-framewatch-all");
    int frame, flashes, poolJumps, flightAt = -1, flightShots;
    Vector3 lastPool;
    /// <summary>
    /// The two frames before the present one, last being the newer. They own their pictures, which
    /// must be destroyed when they leave the window.
    /// </summary>
    Look? last, before;

    protected override string Tag => "framewatch";
    protected override string ReportName => "framewatch.txt";
    protected override bool Quits => false;

    /// <summary>
    /// Without the switch, frames count only in the work phase, while assembling and with at least
    /// one part still out of the device.
    /// </summary>
    bool Recording => flow.Level is { } level
        && (all || (level is { phase: Phase.Work, Queries.Assembling2: true } && level.parts.Exists(part => !part.inDevice)));

    /// <summary>A frame: the mean brightness of each cell and how far its pixels differ, and what the game was doing.</summary>
    sealed record Look(Texture Picture, float[] Mean, float[] Deviation, string State);

    protected override IEnumerator Walk()
    {
        DrawForSpeed();
        while (true)
        {
            yield return Engine.Wait.EndOfFrame;
            if (Recording && Gpu.Start())
                Watch();
            else
                Forget();
        }
    }

    protected override void Conclude() => Log($"{frame} frames, flashes {flashes}, pool jumps {poolJumps}");

    void Forget()
    {
        last?.Picture.Destroy();
        before?.Picture.Destroy();
        last = before = null;
    }

    void Watch()
    {
        frame++;
        var picture = Display.CaptureShown();
        var (mean, deviation) = Grid(picture.Pixels, picture.Width, picture.Height);
        var now = new Look(picture, mean, deviation, State());
        // Needs two earlier frames, so the first two after a pause can't report a flash.
        if (last != null && before != null && Flash(before, last, now) is { } found)
            NoteFlash(found, now);
        WatchPool(now);
        WatchFlight(now);
        // Comes after WatchPool, so lastPool already holds the size in this frame.
        WriteRow("frames.txt", $"{frame,6} {Clock.Real:0.000} mean {mean.Average():0.0} pool {lastPool.X:0.00}x{lastPool.Y:0.00} | {now.State}");
        // Only now, since the checks above may still save this picture.
        before?.Picture.Destroy();
        (before, last) = (last, now);
    }

    void NoteFlash(string found, Look now)
    {
        flashes++;
        // The flash is in the frame before the present one, hence the number less one. Flashes go
        // on being counted and logged when no more pictures are saved.
        Log($"!! flash at frame {frame - 1}: {found}\n   before: {before!.State}\n   flash : {last!.State}\n   after : {now.State}");
        if (flashes > FlashPictures)
            return;
        Save(before, $"f{frame - 1:00000}_a_before");
        Save(last, $"f{frame - 1:00000}_b_flash");
        Save(now, $"f{frame - 1:00000}_c_after");
    }

    void WatchPool(Look now)
    {
        var pool = Level.View.ContactNow;
        var (area, was) = (pool.X * pool.Y, lastPool.X * lastPool.Y);
        // An area of zero on either side is no jump, so the patch may appear or vanish without a
        // report.
        if (was > 0 && area > 0 && (area > was * PoolJump || area < was / PoolJump))
        {
            Log($"!! pool jump at frame {frame}: {lastPool.X:0.00}x{lastPool.Y:0.00} -> {pool.X:0.00}x{pool.Y:0.00} (alpha {pool.Z:0.00}) | {now.State}");
            if (++poolJumps <= JumpPictures)
            {
                if (last != null)
                    Save(last, $"pool{frame:00000}_a_before");
                Save(now, $"pool{frame:00000}_b_jump");
            }
        }
        lastPool = pool;
    }

    void WatchFlight(Look now)
    {
        // Reads the text that State builds, so its "drv" and "busy" words must stay as they are. A
        // change from not busy to busy at frame 100 sets the picture for frame 112; another start
        // before then puts it off.
        if (now.State.Contains("drv True") && now.State.Contains("busy True") && last?.State.Contains("busy False") == true
            && flightShots < FlightPictures)
            flightAt = frame + IntoFlight;
        if (frame != flightAt)
            return;
        flightShots++;
        Save(now, $"flight{frame:00000}");
    }

    void Save(Look look, string name)
    {
        Directory.CreateDirectory(dir);
        File.WriteAllBytes(Path.Join(dir, name + ".png"), look.Picture.EncodePng());
    }

    string State()
    {
        var level = Level;
        return $"job {level.index + 1} {level.phase} asm {level.Queries.Assembling2} drv {level.Screwdriver.DriverOn} holes "
            + $"{level.parts.Count(part => part.screw && level.Marks.Ghosts.HoleShown(part))} busy {level.AnyBusy} | tier {Quality.Tier} rs {Quality.Scale:0.00} "
            + $"outl {Outlines.Issue.Count}/{Outlines.Hint.Count} bloom {LookPost.BloomActive} spark {WorldFx.Sparkling} dt {Clock.UnscaledDelta * 1000:0}";
    }

    /// <summary>Every second pixel of every second row.</summary>
    public static (float[] mean, float[] deviation) Grid(ReadOnlySpan<byte> rgba, int w, int h)
    {
        var (sum, squares, count) = (new double[GX * GY], new double[GX * GY], new int[GX * GY]);
        for (int y = 0; y < h; y += 2)
        {
            for (int x = 0; x < w; x += 2)
            {
                // Cells run along a row first, and row 0 is the bottom one. In a 1080x1920
                // picture, the pixel at x 540, y 960 is in column 3 and row 6, so in cell 6 * 6 +
                // 3 = 39.
                int cell = Math.Min(GY - 1, GY * y / h) * GX + Math.Min(GX - 1, GX * x / w);
                double luminance = Luminance.At(rgba, y * w + x);
                sum[cell] += luminance;
                squares[cell] += luminance * luminance;
                count[cell]++;
            }
        }
        // A picture too small to fill the grid leaves cells without samples; dividing by at least
        // 1 gives them 0.
        float[] mean = [.. sum.Select((total, i) => (float)(total / Math.Max(1, count[i])))];
        // The root of the mean square less the squared mean. Rounding can bring that just below
        // zero in an even cell, and its root would be NaN, which the inner Max prevents.
        float[] deviation =
            [.. squares.Select((total, i) => (float)Math.Sqrt(Math.Max(0, total / Math.Max(1, count[i]) - (double)mean[i] * mean[i])))];
        return (mean, deviation);
    }

    static string? Flash(Look before, Look flash, Look after) =>
        FlashIn(before.Mean, before.Deviation, flash.Mean, flash.Deviation, after.Mean, after.Deviation);

    /// <summary>The cell that stood out most for one frame, against both its neighbours and the same way; none when all went on.</summary>
    public static string? FlashIn(float[] mean1, float[] sd1, float[] mean2, float[] sd2, float[] mean3, float[] sd3)
    {
        var (best, found) = (0f, (string?)null);
        for (int i = 0; i < mean1.Length; i++)
        {
            // The deviation catches what the mean misses, such as a pattern that appears without
            // making the cell brighter or darker.
            float score = MathF.Max(StandsOut(mean1[i], mean2[i], mean3[i], MeanChange), StandsOut(sd1[i], sd2[i], sd3[i], DeviationChange));
            // A score of 0 means nothing stood out, so a quiet grid leaves the result null; of
            // equal scores the first cell stays.
            if (score <= best)
                continue;
            best = score;
            found = $"cell x{i % GX} y{i / GX} (from bottom) mean {mean1[i]:0}->{mean2[i]:0}->{mean3[i]:0} sd {sd1[i]:0}->{sd2[i]:0}->{sd3[i]:0}";
        }
        return found;
    }

    static float StandsOut(float before, float flash, float after, float least)
    {
        var (up, down) = (flash - before, flash - after);
        float by = MathF.Min(MathF.Abs(up), MathF.Abs(down));
        // The middle must differ from both sides in the same direction, and the sides must be
        // closer to each other than half that. With 100, 120, 104 the smaller step is 16 and the
        // sides differ by 4, so the score is 16. A steady rise of 100, 120, 140 gives 0, as the
        // signs differ.
        return by > least && up >= 0 == down >= 0 && MathF.Abs(before - after) < by / 2 ? by : 0;
    }
}
