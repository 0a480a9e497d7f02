/*
 * Wins each asked job by CheatWin and then either saves pictures of its show or, with
 * "-finaleperf", measures frames before, during and after it. Walk waits for the job to be up and
 * skips it otherwise, then hands its level to Filmed or Perf. Perf gathers one line per job in
 * perfRows, and Walk logs them together at the end. "-finaleskip" has an effect only while
 * filming.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>Films the show at the end of each job, or measures what it costs. A job that ends without one makes the run fail.</summary>
public sealed class FinaleProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>
    /// All in seconds: Longest runs from the win, TapAt is the show's own time.
    /// </summary>
    const float Longest = 9, BetweenShots = 0.1f, TapAt = 0.6f;
    const int RestFrames = 120, MostShowFrames = 2000;

    /// <summary>Above any rate that the pacing would hold back.</summary>
    const int Uncapped = 1000;

    readonly bool perf = Switches.Has("-finaleperf"), skip = Switches.Has("-finaleskip");
    readonly List<string> perfRows = [];

    protected override string Tag => "finaleprobe";
    protected override string ReportName => field ??= perf ? $"finaleperf-{Quality.Tier}.txt" : "finalecheck.txt";

    protected override IEnumerator Walk()
    {
        foreach (int job in JobsAfter("-finalejobs", [3, 4]))
        {
            // The job that is already current is awaited, not started afresh.
            yield return job == flow.JobIndex + 1 ? AwaitJob(job) : TryJob(job);
            if (!IsUp(job))
                continue;
            yield return Wait(1.5f);
            yield return perf ? Perf(Level, job) : Filmed(Level, job);
        }
        if (!perf)
            yield break;
        Log($"tier {Quality.Tier}, {Gpu.Api} {Gpu.Name}, screen {Screen.Width}x{Screen.Height}");
        perfRows.ForEach(Log);
    }

    IEnumerator Filmed(Level level, int job)
    {
        string folder = Path.Join(dir, $"job{job:00}_{level.data.key}");
        Log($"job {job} {level.data.key}: win");
        level.Shortcuts.CheatWin();
        var show = level.Finale.Timeline;
        double t0 = Clock.Real;
        // An overAt below 0 means that the end of the show hasn't been seen yet.
        var (n, tapped, started, overAt) = (0, false, false, -1d);
        // Films for one second past the end, but less than Longest in all: a show over at 5.2 s is
        // filmed until 6.2 s.
        while (Clock.Real - t0 is var t && t < Longest && !(overAt >= 0 && t > overAt + 1))
        {
            // Stays true once set, because finaleOn is false both before and after the show.
            started |= show.finaleOn;
            if (skip && !tapped && show.finaleOn && show.finaleT > TapAt)
            {
                tapped = true;
                show.SkipFinale();
                Log($"  tap (skip) at show time {show.finaleT:0.00}");
            }
            if (started && !show.finaleOn && overAt < 0)
                overAt = t;
            yield return Engine.Wait.EndOfFrame;
            Display.SaveScreenshot(Path.Join(folder, $"f{n++:000}_{t:0.00}.png"));
            // Reckoned from the start and not from the last picture, so delays don't add up: after
            // 10 pictures the next is due at 1.0 s. If saving took longer, the wait below ends at
            // once.
            double next = t0 + n * BetweenShots;
            yield return null;
            yield return Until(() => Clock.Real >= next, BetweenShots);
        }
        // Reads -1.00 if the show wasn't seen to end.
        string end = $"  {n} frames, show over at {overAt:0.00} s after the win";
        if (started)
            Log(end);
        else
            Fail($"{end}; FAIL: it never began");
        yield return Wait(0.5f);
    }

    IEnumerator Perf(Level level, int job)
    {
        MeasureTime();
        // Kept so that it can be put back after the last sample; in between, the raised cap keeps
        // the pacing from holding frames back.
        int cap = Pacing.MaxFps;
        (Pacing.MaxFps, BenchGame.ProbeTouch) = (Uncapped, true);
        yield return Frames(21);
        var rest = new FrameSample();
        yield return Sampled(rest, RestFrames);

        level.Shortcuts.CheatWin();
        var show = level.Finale.Timeline;
        // Gives the show up to 600 frames to begin. Without one the run is failed, yet the
        // measuring goes on with no frames in "during".
        for (int i = 0; i < 600 && !show.finaleOn; i++)
            yield return null;
        if (!show.finaleOn)
            Fail($"FAIL: job {job} ends without its show");
        var during = new FrameSample();
        int sprites = 0;
        while (show.finaleOn && during.Frames < MostShowFrames)
        {
            during.Take();
            sprites = Math.Max(sprites, WorldFx.Count);
            yield return null;
        }

        // These frames are left out, so that the last sample shows the level at rest and not the
        // tail of the show.
        yield return Frames(91);
        var after = new FrameSample();
        yield return Sampled(after, RestFrames);
        (Pacing.MaxFps, BenchGame.ProbeTouch) = (cap, false);

        // The difference of the two medians: 4.0 ms at rest and 5.5 ms during the show give +1.50.
        // Without CPU readings on either side it is 0.
        float adds = rest.Cpu.Count > 0 && during.Cpu.Count > 0 ? during.Cpu.At(0.5f) - rest.Cpu.At(0.5f) : 0;
        perfRows.Add($"job {job,2} {level.data.key,-16} rest: cpu {rest.Cpu.Med} ms gpu {rest.Gpu.Med} ms | finale ({during.Frames} frames): "
            + $"cpu {during.Cpu.Med} (p90 {during.Cpu.P90}) ms, gpu {during.Gpu.Med} (p90 {during.Gpu.P90}) ms, "
            + $"GC {during.Mean("GC Allocated In Frame") ?? 0:0} B/frame, particles max {sprites} | on after: cpu {after.Cpu.Med} gpu {after.Gpu.Med} | "
            + $"show adds cpu {adds:+0.00;-0.00} ms");
        yield return Wait(1.2f);
    }

    /// <summary>
    /// Fills the caller's sample in place, one reading per frame.
    /// </summary>
    static IEnumerator Sampled(FrameSample sample, int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            sample.Take();
            yield return null;
        }
    }
}
