/*
 * Plays a job with the automatic player up to a chosen moment, breaks it off with a press, checks
 * that nothing is still held or blocked, and lets the AUTO button carry on until the next job is
 * up. Walk gives each job a plan and calls Run for each moment in it, which starts the level anew.
 * ToTheTalk or StopAt then brings the job to the moment and calls ready only on success, and
 * without that TakeUp is left out. Results gather in passed, missing and the inherited Fails,
 * which Conclude logs.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Stops the automatic player by a real press at chosen moments of a job, looks for what it left behind, and has the AUTO button take the
/// job up again and play it to the next one.
/// </summary>
public sealed class AutoBtnProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>
    /// Limits in unscaled seconds: the first for AUTO to reach a moment in StopAt, the second for
    /// TakeUp to see the next job.
    /// </summary>
    const float MomentSeconds = 240, JobSeconds = 400;

    /// <summary>In the order in which a job comes to them.</summary>
    static readonly string[] Moments = ["counter", "teardown", "cleaning", "repair", "rebuild", "style"];

    /// <summary>The jobs of the list take these in turn.</summary>
    static readonly string[][] Plans =
    [
        ["counter", "teardown", "style"], ["cleaning", "repair", "rebuild"], ["teardown", "cleaning", "style"],
        ["repair", "rebuild", "style"], ["teardown", "cleaning", "rebuild"],
    ];

    /// <summary>
    /// A moment that a job lacks goes into missing and counts neither as a pass nor as a failure.
    /// </summary>
    int passed, missing;

    protected override string Tag => "autobtn";
    protected override string ReportName => "autobtncheck.txt";

    Cheats Row => Cheats.Instance!;
    LiveAuto Auto => Cheats.Instance!.auto;
    string InputNow => flow.game.ignoreInput ? "OFF" : "back";

    protected override string Stamped(string line) => $"[{Clock.UnscaledTime:0.0}] {line}";

    protected override IEnumerator Walk()
    {
        // Job numbers count from 1 here, while StartLevel and JobIndex count from 0, hence each
        // job - 1 below.
        var jobs = JobsAfter("-autobtnjobs", [2, 4, 5, 8, 12]);
        Save.Data.cheat = Save.Data.cheatRow = true;
        if (!CheatAccess.Granted)
            GiveUp("FAIL: only a developer has the AUTO button: start with -cheat");
        yield return Frames(90);
        Log($"screen {Screen.Width}x{Screen.Height}, jobs {string.Join(',', jobs)}");
        // The place in the list picks the plan, not the job's number: with the five default jobs
        // each plan is used once, and a sixth job would start again at the first.
        foreach (var (k, job) in jobs.Index())
        {
            foreach (string moment in Plans[k % Plans.Length])
                yield return Run(job, moment);
        }
    }

    protected override void Conclude() => Log($"AUTOBTN: {passed} passed, {Fails} failed, {missing} moments the job has not");

    IEnumerator Run(int job, string moment)
    {
        string tag = $"job{job:00}_{moment}";
        flow.StartLevel(job - 1);
        yield return Frames(30);
        // Checks the index too, so that a level still up from another job isn't taken for this
        // one.
        if (flow.Level is not { } level || flow.JobIndex != job - 1)
        {
            Fail(tag + ": FAIL no level");
            yield break;
        }
        Log($"{tag}: {level.data.key}, {level.parts.Count} parts");

        bool ready = false;
        // An iterator can have no out parameter, so the two ways report success through a callback
        // that sets ready.
        yield return moment == "counter" ? ToTheTalk(tag, () => ready = true) : StopAt(tag, job, moment, level, () => ready = true);
        if (ready)
            yield return TakeUp(tag, job, level);
    }

    IEnumerator ToTheTalk(string tag, Action ready)
    {
        // Whichever comes first decides: a line of talk is the moment wanted, while a bench that
        // is ready means that there is no talk to interrupt.
        yield return Until(() => flow.talk.LineOut || flow.StepReady, 60);
        if (flow.StepReady)
        {
            missing++;
            Log(tag + ": no counter talk (heard already)");
            yield break;
        }
        yield return Frames(40);
        ready();
    }

    /// <summary>Lets AUTO play to the moment, and stops it there by a press.</summary>
    IEnumerator StopAt(string tag, int job, string moment, Level level, Action ready)
    {
        yield return TapOnUntil(() => IsUp(job));
        if (!IsUp(job))
        {
            Fail(tag + ": FAIL the bench never got ready");
            yield break;
        }
        yield return Frames(60);
        yield return TapAuto(tag + "_0_start");
        if (!Auto.Running)
        {
            Fail(tag + ": FAIL the AUTO tap did not start a run");
            yield break;
        }

        // Stays at -1 until the rebuild begins.
        int partsIn = -1;
        bool reached = false;
        // Ends when the run ends by itself, the time is up, or the moment is reached or past. Only
        // reached tells success from the rest.
        for (double end = Clock.UnscaledTime + MomentSeconds; Auto.Running && Clock.UnscaledTime < end;)
        {
            // Taken in the first frame of assembling and then kept, so that Reached gets the count
            // from the start of the rebuild and not a later one.
            if (partsIn < 0 && level.Queries.IsAssembling)
                partsIn = level.parts.Count(part => part.inDevice);
            reached = JobMoments.Reached(level, moment, partsIn, atRest: false);
            if (reached || JobMoments.Past(level, moment))
                break;
            yield return null;
        }
        // The run may still be going here, so it is stopped before Run starts the level for the
        // next moment.
        if (!reached)
        {
            missing++;
            Log($"{tag}: the job has no '{moment}' moment (run {(Auto.Running ? "still going" : Auto.LastEnd)}); skipped");
            Auto.Stop("probe");
            yield return Frames(30);
            yield break;
        }

        // Spreads the presses over both places, except that a repair is always stopped on the
        // button. Job 5 gets the button at teardown (5 + 1 = 6, even) and the mat at cleaning (5 +
        // 2 = 7, odd).
        bool onPill = moment == "repair" || (job + Array.IndexOf(Moments, moment)) % 2 == 0;
        yield return Press(onPill ? Row.AutoCentre : new Vector2(0.5f * flow.World.w, 0.42f * BenchWorld.StageH), 0.12f);
        yield return Frames(3);
        // One of these still set is enough to fail: a finger down, a tool in hand, the driver on,
        // input ignored, or the game still counted as played by AUTO.
        bool left = level.Hands.Fingers > 0 || level.Hands.toolHeld || level.Screwdriver.DriverOn || flow.game.ignoreInput
            || WhoPlays.AutoRun;
        Log($"{tag}: stopped by a press {(onPill ? "on AUTO" : "on the mat")} at {Auto.State()}: stopped {!Auto.Running} ({Auto.LastEnd}), "
            + $"fingers {level.Hands.Fingers}, tool {level.Hands.toolHeld}, driver {level.Screwdriver.DriverOn}, input {InputNow}");
        // A failure here doesn't end the test: ready is still called, and TakeUp tries the button
        // from this state.
        if (Auto.Running || left)
            Fail(tag + ": FAIL the stop left something");
        yield return Frames(50);
        Picture(tag + "_1_stopped");
        ready();
    }

    /// <summary>The AUTO button goes on from there, up to the next job.</summary>
    IEnumerator TakeUp(string tag, int job, Level level)
    {
        string from = Auto.State();
        int runs = Auto.Runs;
        yield return TapAuto(null);
        // The counter must have moved and the run be going, so neither an older run nor one that
        // ended at once will pass. A button that never showed also ends up here, as TapAuto only
        // logs that.
        if (Auto.Runs == runs || !Auto.Running)
        {
            Fail($"{tag}: FAIL the AUTO tap at {from} did not start a run (pill {Row.AutoRect})");
            yield break;
        }
        Log($"{tag}: AUTO from {from}");
        yield return Frames(90);
        Picture(tag + "_2_running");

        double start = Clock.UnscaledTime;
        var (toast, toasts, mid, bill, done) = ("", 0, false, false, false);
        // The run would go on with the next job, so that one's coming up ends the test.
        while (Auto.Running && flow.JobIndex == job - 1 && Clock.UnscaledTime - start < JobSeconds)
        {
            // Kept once seen, because the phase of a single frame would not tell at the end
            // whether the job was ever done.
            done |= level.phase == Phase.Done;
            if (!mid && Clock.UnscaledTime - start > 9)
            {
                mid = true;
                Picture(tag + "_3_mid");
            }
            if (!bill && flow.bill.Up)
            {
                bill = true;
                yield return Frames(60);
                Picture(tag + "_4_bill");
            }
            string shown = Row.AutoToastShown ? Row.AutoToastText : "";
            // Only a change of text counts, so a toast that stays for many frames gives one
            // picture. As toast also follows the empty text, the same words shown again later give
            // another.
            if (shown != toast && shown.Contains("miss"))
            {
                Log($"{tag}: toast '{shown}'");
                Picture($"{tag}_5_toast_{++toasts}");
            }
            toast = shown;
            yield return null;
        }

        double took = Clock.UnscaledTime - start;
        // The last job has none after it, and its run ends by itself.
        bool movedOn = flow.JobIndex == job || (flow.NoJobsUp && Auto.LastEnd == LiveAuto.Done);
        // Comes after movedOn has read LastEnd, so that the reason given here has no part in the
        // decision.
        Auto.Stop("probe");
        string verdict = $"end '{Auto.LastEnd}' in {took:0} s, level done {done}, misses {Auto.LastMisses}, now job {flow.JobIndex + 1}, "
            + $"input {InputNow}";
        // The next job's index from 0 equals this job's number from 1: job 4 has index 3, and
        // movedOn holds once the index is 4. The level must also have been done and input be back.
        if (movedOn && done && !flow.game.ignoreInput)
        {
            passed++;
            Log($"{tag}: PASS {verdict}");
        }
        else
        {
            Fail($"{tag}: FAIL {verdict}");
        }
        // Each job and moment keeps its own copy under its tag. Without overwrite, File.Copy would
        // throw on a copy already in the folder.
        if (File.Exists(LiveAuto.LogPath))
            File.Copy(LiveAuto.LogPath, Path.Join(dir, tag + "_log.txt"), overwrite: true);
        yield return Frames(30);
    }

    /// <summary>
    /// Gives no result, even when the button isn't there, so callers must look at Auto afterwards.
    /// A null picture takes none.
    /// </summary>
    IEnumerator TapAuto(string? picture)
    {
        yield return Until(() => Row.AutoRect != null, 1);
        if (Row.AutoRect == null)
        {
            Log("  the AUTO pill is not on screen");
            yield break;
        }
        if (picture != null)
            Picture(picture);
        yield return Press(Row.AutoCentre, 0.08f);
        yield return Frames(3);
    }

    /// <summary>
    /// Takes stage units and turns them into screen pixels. The finger has to be lifted here, since
    /// no caller gets hold of it.
    /// </summary>
    IEnumerator Press(Vector2 stage, float hold)
    {
        var finger = TouchScreen.Press(flow.World.ToScreen(stage));
        yield return Wait(hold);
        finger.Lift();
        yield return Frames(2);
    }

    /// <summary>The screen, and the AUTO button three times as large.</summary>
    void Picture(string name)
    {
        var screen = Display.Capture();
        SavePicture(screen, name);
        if (Row.AutoRect is { } pill)
        {
            // The corners are sorted by Min and Max below, so it doesn't matter which way the
            // screen's y runs against the stage's.
            var one = flow.World.ToScreen(pill.X - 150, pill.Y - 40);
            var other = flow.World.ToScreen(MathF.Min(flow.World.w, pill.XMax + 60), pill.YMax + 6);
            Vector2 size = new(screen.Width, screen.Height);
            // Keeps at least one pixel each way inside the screen, so the enlarged texture can't
            // have a side of 0: on a width of 1000, from.X is at most 999 and to.X at least one
            // more.
            var from = Vector2.Clamp(Vector2.Min(one, other), Vector2.Zero, size - Vector2.One);
            var to = Vector2.Clamp(Vector2.Max(one, other), from + Vector2.One, size);
            Texture large = new((int)(3 * (to.X - from.X)), (int)(3 * (to.Y - from.Y)));
            for (int y = 0; y < large.Height; y++)
            {
                // Three target pixels fall within one of the screen: x = 0, 1 and 2 read at 0.17,
                // 0.5 and 0.83 past from. Dividing by size gives Sample a place from 0 to 1.
                for (int x = 0; x < large.Width; x++)
                    large.SetPixel(x, y, screen.Sample((from + new Vector2(x + 0.5f, y + 0.5f) / 3) / size));
            }
            SavePicture(large, name + "_pill");
            large.Destroy();
        }
        screen.Destroy();
    }
}
