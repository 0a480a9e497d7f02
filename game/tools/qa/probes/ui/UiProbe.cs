/*
 * Chooses a walk by the order's mode and holds what the walks share: the simulated finger, the
 * verdicts, pictures and GPU timing. Walk returns a coroutine; those that need a level go through
 * WithJob, which waits for the bench first. A mode that matches no name, the empty one included,
 * runs Paint. Timing works across methods: Gpu sets the sampling field and OnTick fills it.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>Walks through one of the game's screens with a simulated finger. Each mode is a walk, and all share what stands here.</summary>
public sealed partial class UiProbe : Probe
{
    /// <summary>
    /// Two ids keep a tap on the stage apart from the finger that holds the brush.
    /// </summary>
    const int TapId = 7, BrushId = 8;

    string reportName;
    /// <summary>
    /// Null except while Gpu measures, which is how OnTick knows when to take samples.
    /// </summary>
    FrameSample? sampling;
    TouchScreen.Finger? finger;

    /// <summary>
    /// The mode comes from the order that the base constructor takes, so the name can be made here.
    /// WithJob later replaces it with one that carries the job's number.
    /// </summary>
    public UiProbe(GameFlow flow, ProbeOrder order) : base(flow, order) => reportName = $"{mode}check-{Drawer}.txt";

    public string mode => order.mode ?? "";

    protected override string Tag => "uiprobe";
    protected override string ReportName => reportName;
    protected override bool MeasuresTime => mode == "scroll";

    protected override void OnCreated()
    {
        base.OnCreated();
        // Can turn the sheet on but not off, so other modes leave it as it was.
        JobSheet.Enabled |= mode is "sheet" or "hud" or "scroll";
        if (Switches.Has("-paintold"))
            PaintCoat.Legacy = PaintBrushPose.OldPaintBrush = true;
    }

    protected override void OnTick()
    {
        base.OnTick();
        sampling?.Take();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // A walk may be cut short in the middle of a press; this keeps the touch from outliving
        // the probe.
        finger?.Lift();
    }

    protected override IEnumerator Walk() => mode switch
    {
        "hud" => Hud(),
        "style" => Style(),
        "planar" => Planar(),
        "lesson" => Lesson(),
        "pry" => Pry(),
        "bloom" => Bloom(),
        "sheet" => WithJob(Sheet),
        "scroll" => WithJob(Scroll),
        _ => WithJob(Paint),
    };

    static string Words(Rect? rect) =>
        rect is { } box ? $"(x:{box.X:0.00}, y:{box.Y:0.00}, width:{box.Width:0.00}, height:{box.Height:0.00})" : "none";

    /// <summary>
    /// Takes a function, not a started walk, because the level is not known until the job is on the
    /// bench. The report is renamed before the first line is logged here.
    /// </summary>
    IEnumerator WithJob(Func<Level, IEnumerator> walk)
    {
        yield return JobOnBench();
        yield return Frames(90);
        var level = Level;
        reportName = $"{mode}check_job{level.index + 1}.txt";
        Log($"job {level.index + 1} {level.data.key}, {Drawer}, screen {Screen.Width}x{Screen.Height}");
        yield return walk(level);
    }

    IEnumerator Big(string name)
    {
        yield return ShotWhenDrawn(name, fine: true);
        Log("shot " + name);
    }

    void Verdict(bool passed, string pass, string fail)
    {
        if (passed)
            Log("PASS: " + pass);
        else
            Fail("FAIL: " + fail);
    }

    void Press(float x, float y) => finger = TouchScreen.Press(flow.World.ToScreen(x, y));

    void MoveTo(float x, float y) => finger?.MoveTo(flow.World.ToScreen(x, y));

    /// <summary>
    /// Forgetting the finger makes a second Lift, or a MoveTo after it, do nothing.
    /// </summary>
    void Lift()
    {
        finger?.Lift();
        finger = null;
    }

    /// <summary>The card's time for a frame, where it tells.</summary>
    IEnumerator Gpu(string what)
    {
        // These 30 frames go by unmeasured, so that a setting changed just before can take hold;
        // the next 240 are sampled.
        yield return Frames(30);
        sampling = new FrameSample();
        yield return Frames(240);
        var gpu = sampling.Gpu;
        sampling = null;
        Log(gpu.Count == 0 ? $"  {what}: no GPU timings" : $"  {what}: GPU median {gpu.Med} ms (p10 {gpu.Text(gpu.At(0.1f), "0.00")}, p90 {gpu.P90}) " +
            $"over {gpu.Count} frames");
    }
}
