/*
 * Plays the ordered jobs again and again while random disturbances break in, and counts what goes
 * wrong. For each job, Walk starts runs until its time is over; OneRun brings the level up and
 * hands it to a StressRun, which reports back through the counters, Note and Flaw. One seeded
 * generator serves the hand, the runs and the hitches, so a draw added or dropped in one of them
 * shifts the later draws of the others. Conclude turns the counters into the closing line.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// A monkey at the bench: the automatic player works, and every few seconds a random mess breaks in. Each job is played again and again
/// until its minutes are over. The seed fixes what is done.
/// </summary>
public sealed class StressProbe : Probe
{
    /// <summary>
    /// Two errors whose first 160 characters agree are taken for the same fault.
    /// </summary>
    const int SameFault = 160;

    internal readonly Random rnd;
    internal readonly MonkeyHand hand;

    readonly double t0 = Clock.UnscaledTime;

    /// <summary>Seconds that a frame lasts where the clock is stepped.</summary>
    float frame = 1f / 60;

    int exceptions, runs, doneRuns;
    /// <summary>
    /// Holds the last error written, not a list: faults coming as A, A, B, A are written three
    /// times.
    /// </summary>
    string lastException = "";

    public StressProbe(GameFlow flow, ProbeOrder order) : base(flow, order)
    {
        rnd = new Random(order.seed);
        hand = new MonkeyHand(this);
    }

    /// <summary>Of ten seconds, and of sixty.</summary>
    internal int Stalls { get; set; }
    internal int Locks { get; set; }
    internal int Messes { get; set; }
    internal int Injected { get; set; }
    internal int Cleared { get; set; }
    internal int Exceptions => exceptions;

    protected override string Tag => "stress";
    protected override string ReportName => "stress-log.txt";

    internal float Draw() => rnd.NextSingle();
    /// <summary>
    /// The result lies from a up to b and costs one draw; with 0.3 and 2, a draw of 0.5 gives 1.15.
    /// </summary>
    internal float Rng(float a, float b) => (b - a) * Draw() + a;

    internal void Note(string line) => Log(line);
    internal void Flaw(string line) => Fail(line);

    protected override string Stamped(string line) => $"[{Clock.UnscaledTime - t0:0.0}] {line}";

    /// <summary>What the game's log says goes into the report's file alone. A fault that comes again is only counted.</summary>
    protected override void Heard(LogLine line)
    {
        // The watchdog is meant to speak while it frees what was jammed on purpose.
        if (line.Level != LogLevel.Error)
        {
            // A line below error level still counts as a failure, unless the hand is jamming
            // something; it is written in both cases.
            Fails += hand.Jamming ? 0 : 1;
            Write(ReportName, Stamped($"{line.Text} ({hand.doing})"));
            return;
        }
        Fails++;
        // Counted before the comparison below, so repeats raise the totals though their text is
        // left out.
        exceptions++;
        string start = line.Text[..Math.Min(line.Text.Length, SameFault)];
        if (start == lastException)
            return;
        lastException = start;
        Write(ReportName, Stamped($"EXCEPTION ({hand.doing}): {line.Text}\n{line.Fault}"));
    }

    protected override void OnTick()
    {
        base.OnTick();
        // Sets the step back on each tick, so a long step chosen further down lasts for one tick.
        // A null step means real time and stays untouched.
        if (Clock.FixedStep != null)
            Clock.FixedStep = frame;
        // With hitches off, the draw is not made at all. With them on, about one tick in 250 goes
        // on.
        if (!order.hitches || Draw() >= 0.004f)
            return;
        // From 200 to 699 ms. In real time the thread sleeps that long; on a stepped clock the
        // next step grows instead, 450 giving 0.45 s.
        int hitch = rnd.Next(200, 700);
        if (Clock.FixedStep == null)
            Thread.Sleep(hitch);
        else
            Clock.FixedStep = hitch / 1000f;
    }

    protected override IEnumerator Walk()
    {
        BenchGame.ProbeTouch = true;
        // An order of 30 fps gives a step of 1/30 s. Without an order, the step stays at 1/60 s
        // and the pacing is not touched.
        if (order.fps > 0)
            (Pacing.AutoFps, Pacing.Rests, Pacing.MaxFps, frame) = (() => false, () => false, order.fps, 1f / order.fps);
        Log($"stress: jobs {string.Join(',', order.jobs)}, {order.minutes} min a job, seed {order.seed}"
            + (order.fps > 0 ? $", {order.fps} fps" : "") + (order.hitches ? ", hitches" : "") + (order.injectFaults ? ", faults" : "")
            + (Watchdog.WatchdogOff ? ", watchdog off" : ""));
        foreach (int job in order.jobs)
        {
            // The deadline belongs to the job, not to the run: a run that ends early is followed
            // by another with the same deadline.
            for (double until = Clock.UnscaledTime + 60 * order.minutes; Clock.UnscaledTime < until;)
            {
                runs++;
                yield return OneRun(job, until);
            }
        }
    }

    protected override void Conclude()
    {
        // An empty job list or zero minutes would otherwise end without a failure and look like a
        // pass.
        if (runs == 0)
            Fail("FAIL: nothing was played");
        Log($"stress over: {runs} runs, {doneRuns} done, {Stalls} stalls (>10 s), {Locks} soft-locks (>60 s), {exceptions} exceptions, "
            + $"{Messes} mess actions, watchdog fired {Watchdog.WatchdogFires} times, faults put in {Injected}, cleared {Cleared}");
    }

    IEnumerator OneRun(int job, double until)
    {
        // Jobs are counted from 1, levels from 0.
        flow.StartLevel(job - 1);
        yield return TapOnUntil(() => flow is { StepReady: true, Level: not null } && flow.JobIndex + 1 == job);
        // Tested again because the wait may end without its condition being met. The frame given
        // up before leaving keeps Walk from retrying within the same frame.
        if (flow.Level is not { } level || flow.JobIndex + 1 != job)
        {
            Fail($"FAIL: job {job}: no level");
            yield return null;
            yield break;
        }

        double start = Clock.UnscaledTime;
        Log($"run {runs}: job {job} {level.data.key} up");
        var run = new StressRun(this, level, job);
        yield return run.Play(until);
        // The run has already reported the lock, with its state and parts, so nothing is added
        // here.
        if (run.Locked)
            yield break;
        if (level.phase == Phase.Done)
        {
            doneRuns++;
            Log($"run {runs}: job {job} done in {Clock.UnscaledTime - start:0.0} s ({run.Misses} auto misses)");
            yield return Frames(90);
        }
        else if (flow.Level != level)
        {
            // A run that merely ran out of time fits neither branch and gets no closing line.
            Log($"run {runs}: the level went away (a HUD tap: restart or return; job {flow.JobIndex + 1} now)");
        }
    }
}
