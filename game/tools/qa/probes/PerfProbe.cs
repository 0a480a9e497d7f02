/*
 * Plays on to a job on the bench and logs what its frames cost under one change after another.
 * Walk first tries to measure the counter scene, then takes pairs of pictures with a setting
 * flipped, then runs the rows of Plan. Measure puts a FrameSample into the sampling field, OnTick
 * feeds it while the scenario runs, and Measure then logs its figures. Each pair and each row
 * undoes its change before the next begins.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>What the bench costs to draw, and how much of it each part of the look takes.</summary>
public sealed partial class PerfProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    const int Uncapped = 1000, CounterFrames = 1800, Finger = 91;

    /// <summary>In real seconds: where frames take long, the game's own clock lags behind.</summary>
    const float LongestMove = 120;

    /// <summary>
    /// Set only while Measure runs a scenario; null keeps the frames of settling and of taking
    /// pictures out of the figures.
    /// </summary>
    FrameSample? sampling;

    protected override string Tag => "perf";
    protected override string ReportName => $"perf-{Drawer}{(Quality.Phone ? "-phone" : "")}-{Quality.Tier}.txt";
    protected override bool MeasuresTime => true;

    protected override void OnTick()
    {
        base.OnTick();
        sampling?.Take();
    }

    /// <summary>
    /// A walk that is stopped early doesn't reach its last lines, so the touch flag is cleared here
    /// as well.
    /// </summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        BenchGame.ProbeTouch = false;
    }

    protected override IEnumerator Walk()
    {
        DrawForSpeed();
        yield return TapOnUntil(() => flow.counter.Playing, CounterFrames);
        int mostFps = Pacing.MaxFps;
        if (Switches.Has("-uncapped"))
            Pacing.MaxFps = Uncapped;
        BenchGame.ProbeTouch = true;
        if (flow.counter.Playing)
        {
            yield return Frames(90);
            yield return ShotWhenDrawn("counter");
            yield return Measure("counter scene (talk)", Frames(180));
        }

        yield return JobOnBench();
        yield return Frames(120);
        WriteHeader(Level);
        yield return Pair("shadow", () => LookPost.PlanarShadows = !LookPost.PlanarShadows);
        bool glow = LookPost.GlowWanted;
        LookPost.GlowWanted = true;
        yield return Pair("bloom", () => LookPost.CheapBloom = !LookPost.CheapBloom);
        LookPost.GlowWanted = glow;
        yield return Pair("grade8bit", () => LookPost.LdrGrade = !LookPost.LdrGrade);
        foreach (var row in Plan(Level))
        {
            row.Change?.Invoke();
            yield return Measure(row.Label, row.Scenario);
            row.Back?.Invoke();
        }
        BenchGame.ProbeTouch = false;
        Pacing.MaxFps = mostFps;
    }

    void WriteHeader(Level level)
    {
        Log($"job {level.index + 1} {level.data.key}, {Drawer} {Gpu.Name}, tier {Quality.Tier}, screen {Screen.Width}x{Screen.Height} " +
            $"renderScale {RenderQuality.Scale:0.00} msaa {RenderQuality.Samples} shadows {RenderQuality.ShadowMapSize} " +
            $"bloom-wanted {LookPost.GlowWanted}");
        // Measure leaves out counters that add up to nothing; by this list and the next, a zero
        // can be told from a figure that is missing here.
        Log("counters: " + string.Join(", ", new FrameCounters().All.Select(counter => counter.Name)));
        Log("missing here: " + string.Join(", ", FrameCounters.Missing));
    }

    IEnumerator Measure(string label, IEnumerator scenario)
    {
        // Read before the two frames of settling, so that a bake which the change sets off in them
        // is counted too.
        var (still, moving) = (PlanarShadows.StaticBakes, PlanarShadows.MovingDraws);
        // The changes before it take effect first.
        yield return Frames(2);
        var sample = sampling = new FrameSample();
        yield return scenario;
        sampling = null;
        Log($"   (planar mask: props baked {PlanarShadows.StaticBakes - still}x, device layer drawn " +
            $"{PlanarShadows.MovingDraws - moving}x)");
        Log($"== {label}: {sample.Frames} frames, frame {sample.Frame.Med} ms (p90 {sample.Frame.P90}), " +
            $"cpu main {sample.Cpu.Med} (p90 {sample.Cpu.P90}), render thread -, GPU {sample.Gpu.Med} (p90 {sample.Gpu.P90})");
        foreach (var (name, sum) in sample.Sums.Where(entry => entry.Value > 0).OrderByDescending(entry => entry.Value))
            Log($"     {name,-56} {sum / sample.Frames:0.000} /frame");
    }

    /// <summary>
    /// The flip must undo itself, as it is called twice: picture a shows the setting as found, b
    /// the other, and afterwards the setting is as before.
    /// </summary>
    IEnumerator Pair(string name, Action flip)
    {
        yield return Frames(20);
        yield return ShotWhenDrawn($"pair_{name}_a");
        flip();
        yield return Frames(3);
        yield return ShotWhenDrawn($"pair_{name}_b");
        flip();
        yield return Frames(4);
    }

    /// <summary>One finger goes round on the mat, which turns the device.</summary>
    IEnumerator Turn(Level level, int frames)
    {
        const float radius = 120;
        var spot = flow.World.ToStage(Screen.Size * new Vector2(0.5f, 0.3f));
        level.Hands.Down(Finger, spot.X, spot.Y, Level.Now);
        for (int i = 0; i < frames; i++)
        {
            // The circle's centre lies one radius to the left of the spot, so the finger starts
            // without a jump: frame 0 gives no offset, frame 15 gives (-120, 120) and frame 30
            // gives (-240, 0).
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / 60);
            level.Hands.Move(Finger, spot.X + radius * (cos - 1), spot.Y + radius * sin);
            yield return null;
        }
        level.Hands.Up(Finger, spot.X, spot.Y, Level.Now);
        yield return Frames(20);
    }

    IEnumerator Screw(Level level)
    {
        var screws = level.parts.FindAll(part => part is { screw: true, inDevice: true });
        // A screw that faces the camera is preferred, since it needs no turning; without any screw
        // in the device the scenario ends at once.
        if ((screws.Find(level.Queries.PartFacesCamera) ?? screws.FirstOrDefault()) is not { } screw)
            yield break;
        if (!level.Queries.PartFacesCamera(screw))
            yield return Finished(level.View.AutoTurnToFace(screw, 0.4f), "turning the device", LongestMove);
        yield return Finished(level.Queries.AutoRemove(screw), $"taking out {screw}", LongestMove);
        yield return Frames(30);
        // The screw goes back in, so that the later rows measure the device with it fitted.
        yield return Finished(level.Queries.AutoInstall(screw), $"fitting {screw}", LongestMove);
        yield return Frames(30);
    }
}
