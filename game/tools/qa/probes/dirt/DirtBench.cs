/*
 * Times the making and wiping of a dirt layer for each scenario, with the newer ways switched on
 * one after another. Walk sets the static switches and then waits for Measure, which makes a shape
 * and its dirt, wipes it with a seeded DirtStroke, compares the end with the scenario's reference
 * and logs one DirtResult as a table row. The switches, the cost counters of Dirt and the
 * reference are shared between runs, so runs must not overlap. Counters that keep growing are read
 * before and after, and the difference is what a run has cost.
 */
using System.Collections;
using System.Diagnostics;

namespace Velmora.Tools;

/// <summary>
/// How long a dirt layer takes to make and to wipe, on shapes of its own. Each scenario runs first with all the older ways of the layer,
/// then with one more of the newer ones switched on each time, and must look the same at the end.
/// </summary>
public sealed class DirtBench(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>
    /// Must keep the order in which DirtResult.ToString prints its figures.
    /// </summary>
    const string Columns = "scenario | variant | make ms (paint; heap growth, collections) | touch ms/frame | update ms/frame avg p95 max | "
        + "redo ms/frame | upload ms/frame | upload KB/frame | GC KB/frame (collections) | held MB managed / GPU | "
        + "frame / main / render / GPU ms | left | picture vs ref | wear vs ref";

    /// <summary>Each takes true for the older way.</summary>
    static readonly (string label, Action<bool> set)[] Parts =
    [
        ("1 mesh arrays", old => Dirt.OldTexelArrays = old),
        ("2 wear R8", old => Dirt.OldWearUpload = old),
        ("3 one-loop redo", old => Dirt.OldCompose = old),
        ("4 rects to a render texture", old => Dirt.OldUpload = old),
        ("5 canvas fast paths", old => Canvas2D.OldPaths = old),
    ];

    /// <summary>
    /// The first two differ in All alone, so their rows side by side show what dirt on every face
    /// costs.
    /// </summary>
    static readonly DirtScenario[] Scenarios =
    [
        new("box-brush", "box", "dust", "brush", 256, 8),
        new("box-brush-all", "box", "dust", "brush", 256, 8) { All = true },
        new("sphere-air", "sphere", "dust", "air", 256, 2),
        new("cyl-sponge-512", "cyl", "grime", "sponge", 512, 6),
    ];

    /// <summary>
    /// A negative number counts as 0, which makes the layer and compares it without wiping it.
    /// </summary>
    readonly int frames = Math.Max(0, Switches.Int("-dirtbenchframes", 200));
    readonly List<string> stages = [];
    /// <summary>
    /// The end state of the scenario's first compared run. Null means that the next run to be
    /// compared becomes the reference.
    /// </summary>
    Colour32[]? refPicture;
    float[]? refWear;

    protected override string Tag => "dirtbench";
    protected override string ReportName => "report.txt";
    protected override bool MeasuresTime => true;

    /// <summary>In a window the game goes on.</summary>
    protected override bool Quits => App.Headless;

    protected override IEnumerator Walk()
    {
        yield return Wait(4);
        // A cap of 120 frames a second is 8.3 ms a frame, so a frame time near that says little
        // about the cost of the wipe.
        Pacing.MaxFps = App.FrameRateTarget = 120;
        Log($"{Environment.OSVersion.Platform} {(Gpu.Start() ? Gpu.Api : "no graphics")} {Tarvik.Devkit.Hardware.Model} | {Tarvik.Devkit.Hardware.ProcessorName} | "
            + $"copyTexture - | burst {DirtStampBurst.Enabled} | {frames} frames a run");
        Log(Columns);
        string? only = Switches.Value("-dirtbenchonly");
        // The index also counts the scenarios that are skipped, so a scenario run alone keeps the
        // same place and seeds as in a full run.
        foreach (var (i, scenario) in Scenarios.Index())
        {
            if (only != null && only != scenario.Name)
                continue;
            (refPicture, refWear) = (null, null);
            // At 0 all parts work the older way. At 2 the first two are newer and the rest older,
            // and the row is called "+2 wear R8". The last run leaves every switch on the newer
            // way.
            for (int newer = 0; newer <= Parts.Length; newer++)
            {
                for (int part = 0; part < Parts.Length; part++)
                    Parts[part].set(part >= newer);
                // A fault ends only this run.
                yield return StartRoutine(Measure(scenario, i + 1, newer == 0 ? "before" : "+" + Parts[newer - 1].label));
            }
        }
        Log("");
        Log("Making stages (Dirt.Prof, ms):");
        stages.ForEach(Log);
    }

    IEnumerator Measure(DirtScenario scenario, int number, string variant)
    {
        var result = new DirtResult(scenario.Name, variant);
        // Each scenario has its own place, 20 units from the next: x is 5020 for the first and
        // 5040 for the second. All variants of a scenario use the same one.
        var shape = DirtShapes.Make(scenario.Shape, new Vector3(5000 + 20 * number, 0, 0));
        Dirt? dirt = null;
        // The finally also runs on the early exit and on a fault, so no run leaves its shape
        // behind for the next.
        try
        {
            dirt = Make(shape, scenario, number, result);
            if (dirt == null)
            {
                Fail($"FAIL: {scenario.Name} {variant}: the dirt was not made: no dirt a brush can reach");
                yield break;
            }
            yield return Frames(3);
            // The seed depends on the scenario and not on the variant, so each variant draws the
            // same random numbers. The stroke also asks the dirt for its dirtiest side, so layers
            // that differ can lead it elsewhere.
            yield return Wipe(dirt, new DirtStroke(shape, dirt, new Random(4242 + number)), scenario, result);
            // If this fails, the row is still logged, with "-" for whatever wasn't compared.
            Ran($"{scenario.Name} {variant}: the pictures", () => Compare(dirt, result));
        }
        finally
        {
            dirt?.Dispose();
            DirtShapes.Destroy(shape);
        }
        Log(result.ToString());
        stages.Add($"  {scenario.Name} {variant}: {result.Stages}");
        yield return null;
    }

    /// <summary>
    /// Builds the whole layer in one go by waiting for each step, and times the stages one by one.
    /// Returns null if no dirt can be reached; the layer is then already disposed of here, so the
    /// caller has nothing to free but the shape.
    /// </summary>
    static Dirt? Make(Node shape, DirtScenario scenario, int number, DirtResult result)
    {
        var dirt = new Dirt(
            shape, shape.AllUnder<MeshRenderer>(), 1000 + 31 * number, scenario.Kind, oneSide: false, strength: 1.6f, inside: "false", fade: 1,
            forceSides: false, forceLook: null, dirtBase: null, dirtBase2: null, scenario.All, dirtFront: false, scenario.Tool)
        {
            resWanted = scenario.Size,
        };
        Dirt.Prof.Clear();
        // PaintTicks and the collection count are running totals, so their values at the start are
        // kept and taken off at the end.
        long painted = DirtLooks.PaintTicks, start = Stopwatch.GetTimestamp();
        int collections = GC.CollectionCount(0);
        foreach (var step in dirt.Build())
        {
            long heap = GC.GetTotalMemory(false);
            step?.Wait();
            // A collection during the wait can leave the heap smaller than before. That counts as
            // no growth, so it doesn't eat up what earlier steps have added.
            result.MakeHeap += Math.Max(0, GC.GetTotalMemory(false) - heap);
        }
        double build = Ms(start);
        bool reachable = false;
        // The answer comes through the callback, so all steps must have run before reachable is
        // read.
        double reach = Timed(() =>
        {
            foreach (var step in dirt.ReachSteps(found => reachable = found))
                step?.Wait();
        });
        if (!reachable)
        {
            dirt.Dispose();
            return null;
        }
        double first = Timed(dirt.Update), map = Timed(dirt.PrepareReach), show = Timed(dirt.Show);
        // Measured from the same start as Build, so it takes in the reach, the first picture, the
        // reach map and the showing as well.
        result.MakeMs = Ms(start);
        result.MakeCollections = GC.CollectionCount(0) - collections;
        // From stopwatch ticks to milliseconds: 50,000 ticks at 10,000,000 a second are 5 ms. This
        // time is part of MakeMs and not on top of it.
        result.PaintMs = (DirtLooks.PaintTicks - painted) * 1000.0 / Stopwatch.Frequency;
        result.Stages = $"Build {build:0} (its looks painted {result.PaintMs:0}), reach {reach:0}, first picture {first:0}, reach map {map:0}, "
            + $"show {show:0} | main-thread stages: {Dirt.ProfText}";
        result.Held = dirt.Probe.HeldBytes;
        return dirt;
    }

    IEnumerator Wipe(Dirt dirt, DirtStroke stroke, DirtScenario scenario, DirtResult result)
    {
        // Running totals at the start of the wipe. They are taken off after the loop, also when a
        // fault has ended it early, so the row then holds the cost so far.
        var (redo, upload, bytes, collections) = (Dirt.ComposeMs, Dirt.UploadMs, Dirt.UploadBytes, GC.CollectionCount(0));
        for (int frame = 0; frame < frames; frame++)
        {
            long heap = GC.GetTotalMemory(false);
            if (!Ran($"{scenario.Name} frame {frame}", () => WipeFrame(dirt, stroke, scenario, frame, result)))
                break;
            // Read before the yield, so it holds the growth during this frame's wiping and not
            // what the rest of the game allocates.
            result.WipeHeap += Math.Max(0, GC.GetTotalMemory(false) - heap);

            // The delta read after this belongs to the frame that has just ended, the one with the
            // wipe in it.
            yield return null;
            result.Frame.Add(1000 * Clock.UnscaledDelta);
            // With no timing for this frame, Main and Card get no entry and can be shorter than
            // Frame. Each mean therefore divides by its own count.
            if (FrameTiming.Capture() is not { } cost)
                continue;
            result.Main.Add(cost.CpuMs);
            // A zero would pull the mean down, so it is taken as "not told" and left out.
            if (cost.GpuMs > 0)
                result.Card.Add(cost.GpuMs);
        }
        (result.RedoMs, result.UploadMs, result.UploadBytes) = (Dirt.ComposeMs - redo, Dirt.UploadMs - upload, Dirt.UploadBytes - bytes);
        result.WipeCollections = GC.CollectionCount(0) - collections;
    }

    static void WipeFrame(Dirt dirt, DirtStroke stroke, DirtScenario scenario, int frame, DirtResult result)
    {
        // All touches of a frame make one figure, and the single Update after them makes another.
        result.Touch.Add(Timed(() =>
        {
            for (int touch = 0; touch < scenario.TouchesAFrame; touch++)
                stroke.Touch(scenario.Tool, frame, touch, result);
        }));
        result.Update.Add(Timed(dirt.Update));
    }

    /// <summary>A fault costs the rest of the step, not the result so far.</summary>
    bool Ran(string what, Action step)
    {
        // C# allows no yield return inside a try that has a catch, so the routines pass their
        // risky steps here as plain calls.
        try
        {
            step();
            return true;
        }
        catch (Exception fault)
        {
            Fail($"FAIL: {what}: {fault.Message}");
            return false;
        }
    }

    void Compare(Dirt dirt, DirtResult result)
    {
        result.Left = dirt.Amount();
        var picture = dirt.Probe.BenchPicture;
        float[] wear = dirt.Probe.BenchWear;
        // Compared before the reference is filled in below. The other way round, the first run
        // would be compared with itself and read "same" instead of "ref".
        result.PictureDiff = refPicture == null ? "ref" : PictureDiff(refPicture, picture);
        result.WearDiff = refWear == null ? "ref" : WearDiff(refWear, wear);
        refPicture ??= picture;
        refWear ??= wear;
    }

    public static string PictureDiff(Colour32[] a, Colour32[] b)
    {
        if (a.Length != b.Length)
            return "size differs";
        // A texel's difference is that of its worst channel: (10, 20, 30, 255) against (12, 20,
        // 25, 255) gives 5. Equal texels are dropped, so the length is the number that differ.
        int[] off = [.. a.Zip(b, Difference).Where(difference => difference > 0)];
        return off.Length == 0 ? "same" : $"{off.Length} texels differ (max {off.Max()}/255)";

        static int Difference(Colour32 one, Colour32 other) => Math.Max(
            Math.Max(Math.Abs(one.R - other.R), Math.Abs(one.G - other.G)), Math.Max(Math.Abs(one.B - other.B), Math.Abs(one.A - other.A)));
    }

    public static string WearDiff(float[] a, float[] b)
    {
        if (a.Length != b.Length)
            return "size differs";
        // DefaultIfEmpty gives 0 for two empty arrays, where Max alone would throw. "same" needs
        // an exact 0: a difference of 0.00004 prints as "max 0.0000".
        float most = a.Zip(b, (one, other) => MathF.Abs(one - other)).DefaultIfEmpty().Max();
        return most == 0 ? "same" : $"max {most:0.0000}";
    }

    static double Ms(long since) => Stopwatch.GetElapsedTime(since).TotalMilliseconds;

    static double Timed(Action work)
    {
        long start = Stopwatch.GetTimestamp();
        work();
        return Ms(start);
    }
}
