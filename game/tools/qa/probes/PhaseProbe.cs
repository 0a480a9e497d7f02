/*
 * Sorts the cost of each frame by job and by what the game was doing, while a person plays. Walk
 * calls Record once a frame without end: it samples the counters, follows changes of level, lets
 * What name the moment, and adds the frame to that name's Bucket under the job's key. Some figures
 * are differences from the frame before, kept in fields, so Record must run exactly once a frame.
 * When the program quits, the base class calls Conclude, which writes the table.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Watches while somebody plays, and files every frame under what the game was doing in it: where the time goes, job by job. Its table is
/// written at the end, slow frames at once.
/// </summary>
public sealed partial class PhaseProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    const float SlowStart = 0.034f, SlowCleaning = 0.02f;
    const long Collected = 1 << 20;

    /// <summary>
    /// Bucket.ToString lays out its figures in this order by hand; a column added or moved here
    /// must be added or moved there too.
    /// </summary>
    const string Columns =
        "bucket                     frames  frame med/p90/max    cpu main med/p90   render thr  GPU med/p90     draws  setpass " +
        "batches  tris(k)  GC B/frame  GC n/frame  | ms/frame: loop scripts render canvases dirt-update paint-upload";

    readonly FrameCounters counters = new();
    readonly Dictionary<string, Dictionary<string, Bucket>> jobs = [];
    readonly Dictionary<string, string> memory = [];
    readonly List<string> hitches = [];

    Level? lastLevel;
    string lastKey = "-";
    /// <summary>
    /// The first three frames are not filed: the running totals are compared with zero at first, so
    /// the first difference would hold all that went before.
    /// </summary>
    int framesSinceLevel, skip = 3;
    double readyAt;
    bool wasReady;
    long heapBefore;
    (double dirt, double paint, int stamps) before;

    protected override string Tag => "phaseperf";
    protected override string ReportName => $"phaseperf-{Quality.Tier}{(Quality.Phone ? "-phone" : "")}.txt";
    protected override bool Quits => false;
    protected override bool MeasuresTime => true;

    static double Total(FramePart part) => FrameCost.Ms(part) ?? 0;

    protected override void OnCreated()
    {
        base.OnCreated();
        // A cap or a wait for the display would hide what a frame really costs; without a window
        // there is no sync to turn off.
        Pacing.MaxFps = 1000;
        (App.Host as Window)?.VerticalSync = false;
    }

    protected override IEnumerator Walk()
    {
        DrawForSpeed();
        while (true)
        {
            Record();
            yield return null;
        }
    }

    protected override void Conclude()
    {
        // FollowLevel notes a job's memory only when the job is left, so the one in hand is noted
        // here.
        if (lastLevel != null)
            memory[lastKey] = Memory();
        Log($"tier {Quality.Tier}, {Drawer} {Gpu.Name}, screen {Screen.Width}x{Screen.Height}, renderScale {RenderQuality.Scale:0.000} " +
            $"msaa {RenderQuality.Samples}, build {Resources.Text("build_id")?.Trim()}; missing here: " +
            $"{string.Join(", ", FrameCounters.Missing)}");
        Log(Columns);
        foreach (var (job, buckets) in jobs)
        {
            Log($"== job {job}   memory at end: {memory.GetValueOrDefault(job, "-")}");
            foreach (var (name, bucket) in buckets)
                Log($"  {name,-24} {bucket}");
        }
        if (Dirt.CheckFar)
            Log($"-reachcheck: dirt taken off {Dirt.NearTexels} texels within 1.6 reaches of the touch, {Dirt.FarTexels} further away " +
                $"on the part");
        Log("frames over 34 ms in the counter scene / the flow / a job's start, and cleaning frames over 20 ms:");
        hitches.ForEach(Log);
    }

    static string Memory()
    {
        var heap = GC.GetGCMemoryInfo();
        return $"system {Environment.WorkingSet >> 20} MB, gfx -, committed {heap.TotalCommittedBytes >> 20} MB, " +
            $"heap {GC.GetTotalMemory(false) >> 20} MB, textures -";
    }

    void Record()
    {
        counters.Sample();
        // Has to come before What: the memory of a job that was just left is noted under lastKey,
        // which What then overwrites with the new job's key.
        FollowLevel();
        BenchGame.ProbeTouch = true;
        // These are running totals, so a frame's share is the difference: 120.0 ms before and
        // 123.5 ms now make 3.5 ms. The totals are kept up during skipped frames too.
        var (dirt, paint, stamps) = (Dirt.UpdateMs - before.dirt, PaintCoat.UploadMs - before.paint, Dirt.Stamps - before.stamps);
        before = (Dirt.UpdateMs, PaintCoat.UploadMs, Dirt.Stamps);
        long heap = GC.GetTotalMemory(false);
        // The heap must shrink by more than 1 MB: from 50 to 48 MB counts as a collection, from 50
        // to 49.5 MB doesn't.
        bool collected = heap < heapBefore - Collected;
        heapBefore = heap;
        if (skip > 0)
        {
            skip--;
            return;
        }

        // While there is no level, What leaves the key as it was, so those frames are filed under
        // the job before.
        string name = What(out lastKey);
        if (!jobs.TryGetValue(lastKey, out var buckets))
            jobs[lastKey] = buckets = [];
        if (!buckets.TryGetValue(name, out var bucket))
            buckets[name] = bucket = new Bucket();
        bucket.Add(counters, dirt, paint);

        float seconds = Clock.UnscaledDelta;
        string when = $"  {lastKey} {name}: {1000 * seconds:0} ms at {Clock.UnscaledTime:0.00} s";
        // Names are matched as text, so these words must agree with those in What. A frame of 25
        // ms is noted while cleaning, but not in the counter scene.
        if (seconds > SlowStart && (name == "counter scene" || name.StartsWith("flow") || name.StartsWith("job start")))
            Note($"{when}, cpu {FrameSample.MainThreadMs:0.0} gpu {bucket.gpu.Text(Samples.LastFrame().gpu)}, " +
                $"device {(flow.Level?.device is { ActiveInScene: true } ? "shown" : "hidden")}, box wait {flow.BoxWait}");
        else if (seconds > SlowCleaning && name.StartsWith("clean"))
            Note($"{when}, dirt {dirt:0.0} ms (region {Words(Dirt.LastRegion)}), stamps {stamps}, fx {WorldFx.Count}, GC " +
                $"{(collected ? "collected" : "-")}");
    }

    static string Words(RectInt box) => $"(x:{box.X}, y:{box.Y}, width:{box.Width}, height:{box.Height})";

    void Note(string hitch)
    {
        hitches.Add(hitch);
        Write("hitches.txt", hitch);
    }

    void FollowLevel()
    {
        framesSinceLevel++;
        if (flow.Level != lastLevel)
        {
            if (lastLevel != null)
                memory[lastKey] = Memory();
            (lastLevel, framesSinceLevel) = (flow.Level, 0);
        }
        if (flow.StepReady && !wasReady)
            readyAt = Clock.UnscaledTime;
        wasReady = flow.StepReady;
    }

    string What(out string key)
    {
        var level = flow.Level;
        key = level == null ? lastKey : $"{level.index + 1:00} {level.data.key}";
        if (framesSinceLevel <= 2)
            return "job start (load frames)";
        if (MiniGames.MiniGames.IsOpen)
            return "repair game";
        if (flow.bill.Up)
            return "bill";
        if (flow.counter.Playing)
            return "counter scene";
        if (level == null || !flow.StepReady)
            return "flow (card, talk)";
        // The first match wins, so the narrow cases stand above the broad ones. A job ready at
        // 100.0 s with nothing else going on is idle at 103.0 s, and at 104.0 s counts as rebuild
        // or teardown by tearDone.
        return level switch
        {
            { Finale.Timeline.finaleOn: true } => "finale",
            { phase: Phase.Style, Styling.Sticking.StickerDragging: true } => "sticker",
            { phase: Phase.Style, Hands.toolHeld: true } => "paint",
            { phase: Phase.Style } => "style (other)",
            { phase: Phase.Done } => "done bench",
            { Cleaning.On: true, Hands.toolHeld: true } => "clean " + level.Cleaning.cleanTool,
            { Cleaning.On: true } => "clean (other)",
            { RepairBench.benchPart: not null } => "bench part (other)",
            _ when Clock.UnscaledTime - readyAt < 3.5 => "bench idle",
            { Order.tearDone: true } => "rebuild",
            _ => "teardown",
        };
    }

    /// <summary>
    /// Medians and highs need the single values in Samples; the other figures are sums, divided by
    /// the frames when printed.
    /// </summary>
    sealed class Bucket
    {
        public readonly Samples cpu = new(), gpu = new();
        readonly Samples dt = new();
        int frames;
        double draws, shaders, triangles, allocated, loop, scripts, render, canvases, dirt, paint;

        public void Add(FrameCounters counters, double dirtMs, double paintMs)
        {
            frames++;
            dt.Add(1000 * Clock.UnscaledDelta);
            cpu.Add(FrameSample.MainThreadMs);
            gpu.AddKnown(Samples.LastFrame().gpu);
            (draws, shaders, triangles) = (draws + counters.Draws, shaders + counters.ShaderChanges, triangles + counters.Triangles);
            (allocated, dirt, paint) = (allocated + counters.Allocated, dirt + dirtMs, paint + paintMs);
            (loop, scripts) = (loop + Total(FramePart.Whole), scripts + Total(FramePart.Ticks) + Total(FramePart.LateTicks));
            (render, canvases) = (render + Total(FramePart.Drawing), canvases + Total(FramePart.Canvases));
        }

        /// <summary>
        /// Record adds a frame to each bucket it makes, so frames isn't 0 here. 240,000,000
        /// triangles over 1200 frames print as 200.0 thousand.
        /// </summary>
        public override string ToString() =>
            $"{frames,6}  {dt.Med,6}/{dt.P90,6}/{dt.Max,6}  {cpu.Med,6}/{cpu.P90,6}  {"-",6}      {gpu.Med,6}/{gpu.P90,6}  " +
            $"{draws / frames,6:0}  {shaders / frames,6:0} {"-",6}  {triangles / frames / 1000,7:0.0}  {allocated / frames,9:0}  " +
            $"{"-",7}  | " +
            $"{loop / frames,6:0.00} {scripts / frames,6:0.00} {render / frames,6:0.00} {canvases / frames,6:0.00} " +
            $"{dirt / frames,6:0.00} " +
            $"{paint / frames,6:0.00}";
    }
}
