using System.Collections;
using System.Diagnostics;

namespace Velmora.Tools;

using Velmora.MiniGames;

/// <summary>
/// Weighs the game shortly after each job has started, while somebody else plays, and lists what has grown since the first job. A job that
/// comes again must weigh what it weighed before.
/// </summary>
public sealed class LeakProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    const int SettleFrames = 29, Listed = 8;

    /// <summary>The first jobs of a run also pay for what is made once.</summary>
    const int WarmUpJobs = 3;

    /// <summary>A job may weigh so much more when it comes back.</summary>
    const long MostGrowth = 30 << 20;

    readonly float every = Switches.Float("-leakevery", 0);
    readonly SortedDictionary<int, float> secondsAtTarget = [];

    /// <summary>By job, what it weighed when it first came after the warm-up.</summary>
    readonly Dictionary<int, long> firstWeight = [];

    Census? first;
    int firstCollections, lastJob = -2, wait = -1, framesDrawn, jobsSeen;
    double nextAt;
    long allocated = GC.GetTotalAllocatedBytes();

    protected override string Tag => "leak";
    protected override string ReportName => "leak-log.txt";

    /// <summary>Whoever plays decides when the run is over.</summary>
    protected override bool Quits => false;

    protected override IEnumerator Walk()
    {
        Log($"leak check: {(Gpu.Start() ? Gpu.Api : "no graphics")}, {Screen.Width}x{Screen.Height}, tier {Quality.Tier}");
        while (true)
        {
            Frame();
            yield return null;
        }
    }

    protected override void Conclude() => Measure(-1, null);

    void Frame()
    {
        secondsAtTarget[App.FrameRateTarget] = secondsAtTarget.GetValueOrDefault(App.FrameRateTarget) + Clock.UnscaledDelta;
        framesDrawn++;
        if (flow.Level == null)
            return;
        if (flow.JobIndex != lastJob)
        {
            (lastJob, wait) = (flow.JobIndex, SettleFrames);
        }
        else if (wait > 0 && --wait == 0)
        {
            Measure(flow.JobIndex, null);
            return;
        }
        if (every <= 0 || Clock.Real < nextAt)
            return;
        nextAt = Clock.Real + every;
        if (first != null)
            Measure(flow.JobIndex, Idle());
    }

    string Idle()
    {
        string talk = !flow.talk.Open ? "-" : flow.talk.LineOut ? "out" : "typing";
        return $"idle {(flow.counter.Playing ? "counter" : "bench")} (talk {talk}, card {flow.dayCard.Up}, bill {flow.bill.Up}, "
            + $"cine {flow.Cinematic}, tweens {TweenInfo(flow.Tw)}, mini {MiniGames.IsOpen})";
    }

    static string TweenInfo(Tweens tw)
    {
        var going = tw.Progress.ToList();
        return going.Count == 0 ? "0" : $"{going.Count} [{string.Join(' ', going.Take(6).Select(job => $"{job.elapsed:0.0}/{job.seconds:0.0}"))}]";
    }

    /// <param name="job">From 0; below 0 as the run ends.</param>
    /// <param name="idle">What goes on, for a measure between two jobs.</param>
    void Measure(int job, string? idle)
    {
        // What nobody holds any more is no leak.
        if (idle == null)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: true);
        var census = new Census(flow);
        Log($"{(job < 0 ? "quit" : $"job {job + 1,2}")}{(idle == null ? "" : " " + idle)}{Figures()}{census.Totals}");
        allocated = GC.GetTotalAllocatedBytes();
        secondsAtTarget.Clear();
        framesDrawn = 0;
        jobsSeen += job >= 0 && idle == null ? 1 : 0;
        if (first == null)
        {
            first = census;
            return;
        }
        if (idle != null)
            return;
        foreach (var (group, grown) in census.Growth(first))
            Log($"    {group} grew: {string.Join(", ", grown.Take(Listed).Select(entry => $"{entry.key} +{entry.more}"))}");
        if (job >= 0 && jobsSeen > WarmUpJobs)
            Weigh(job);
    }

    void Weigh(int job)
    {
        long weight = GC.GetTotalMemory(false);
        if (!firstWeight.TryAdd(job, weight) && weight - firstWeight[job] > MostGrowth)
            Fail($"FAIL: job {job + 1} weighs {(weight - firstWeight[job]) >> 20} MB more than when it came first");
    }

    string Figures()
    {
        using var self = Process.GetCurrentProcess();
        var heap = GC.GetGCMemoryInfo();
        int collections = GC.CollectionCount(0);
        firstCollections = first == null ? collections : firstCollections;
        double perFrame = framesDrawn == 0 ? 0 : (GC.GetTotalAllocatedBytes() - allocated) / 1024.0 / framesDrawn;
        float span = secondsAtTarget.Values.Sum();
        string caps = string.Join(' ', secondsAtTarget.Select(entry => $"{entry.Key}:{100 * entry.Value / span:0}%"));
        // Nobody tells what the graphics driver holds.
        return $" t {Clock.Real,6:0}s alloc {self.PrivateMemorySize64 >> 20} MB reserved - mono {GC.GetTotalMemory(false) >> 20}/"
            + $"{heap.TotalCommittedBytes >> 20} MB gfxdrv - sys {Environment.WorkingSet >> 20} MB gfx - gc# {collections - firstCollections} "
            + $"alloc/frame {perFrame:0.0} KB fps-target {App.FrameRateTarget}"
            + (span > 0 ? $" frames {framesDrawn} in {span:0}s ({framesDrawn / span:0} fps; at cap {caps})" : "");
    }
}
