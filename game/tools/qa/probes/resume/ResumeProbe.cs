/*
 * Plays each chosen job with AUTO and interrupts it at the moments named in JobMoments. Job
 * alternates between PlayUntilOneOf, which runs AUTO up to a moment, and CloseAndComeBack, which
 * takes a JobSnapshot, reopens the flow and compares the new level with it. After the last
 * interruption the job is played to its end and its payment and memory are checked. Results go
 * through Count, whose totals Conclude reports. Every reopening replaces the Level, so code after
 * one has to read it again.
 */
using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;

/// <summary>
/// Leaves a job at many points on its way and opens it again as the next launch would: it must come back as it stood, be paid once, and
/// leave no memory behind. Then the first of the jobs is put through what must not lose it, and through what must not bring it back.
/// </summary>
public sealed partial class ResumeProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    const float JobSeconds = 300;
    /// <summary>
    /// StepFrames is divided by 60 in Rest, which makes 5 s; MostLines caps the differences logged
    /// for one stage.
    /// </summary>
    const int StepFrames = 300, MostLines = 14;

    /// <summary>
    /// Checks that passed, and moments that the jobs never came to; the latter don't count as
    /// failures.
    /// </summary>
    int passed, missing;

    protected override string Tag => "resume";
    protected override string ReportName => "resumecheck.txt";

    LiveAuto Auto => Cheats.Instance!.auto;

    protected override string Stamped(string line) => $"[{Clock.UnscaledTime:0.0}] {line}";

    protected override IEnumerator Walk()
    {
        // The order matters: the first of these jobs is also the one that Detours and Refused use.
        var jobs = JobsAfter("-resumejobs", [4, 1, 2, 3, 5, 8, 10, 14, 32, 35]);
        string speed = Switches.Value("-resumespeed") ?? "5";
        if (!int.TryParse(speed, out int times) || !Cheats.Speeds.Contains(times))
            GiveUp($"FAIL: -resumespeed is one of {string.Join(", ", Cheats.Speeds)}, not {speed}");
        else
            Cheats.AutoSpeed = times;
        yield return Frames(90);
        Log($"screen {Screen.Width}x{Screen.Height}, jobs {string.Join(',', jobs)}, AUTO x{Cheats.AutoSpeed}");
        foreach (int job in jobs)
            yield return Job(job);
        yield return Detours(jobs[0]);
        yield return Refused(jobs[0]);
    }

    protected override void Conclude() => Log($"RESUME: {passed} passed, {Fails} failed, {missing} stages the jobs have not");

    void Check(string what, bool ok, string more = "") => Count(ok, $"{what}: {(ok ? "PASS" : "FAIL")} {more}");

    void Count(bool ok, string line)
    {
        if (!ok)
        {
            Fail(line);
            return;
        }
        passed++;
        Log(line);
    }

    IEnumerator Job(int j)
    {
        yield return TryJob(j);
        if (!IsUp(j))
            yield break;
        var level = Level;
        // Taken before the job is played, since they are needed at the end to look for its memory,
        // when this level has long been replaced.
        var (key, shape) = (level.data.key, level.Memory.Shape);
        var (timesBefore, cashBefore) = (Economy.TimesRepaired(key), Economy.Cash);
        Log($"job {j} {key}: {level.parts.Count} parts");

        // Jobs come to them in different orders.
        List<string> left = [.. JobMoments.All];
        // Goes on until the finale has been tried, or until AUTO gets to none of the moments left.
        while (left.Contains("finale"))
        {
            Auto.Begin();
            if (!Auto.Running)
            {
                Fail($"job {j}: FAIL AUTO did not start at {Where(Level)}");
                yield break;
            }
            // An iterator can't have an out parameter, so the moment comes back through a
            // callback; null means that none was reached.
            string? hit = null;
            yield return PlayUntilOneOf(left, moment => hit = moment);
            if (hit == null)
                break;
            // Removed before coming back, so that the reopened job, which stands at the same
            // moment, isn't stopped there again.
            left.Remove(hit);
            Auto.Stop("probe");
            yield return CloseAndComeBack(j, hit, Level);
        }
        missing += left.Count;

        if (!Auto.Running && Save.Data.job < j)
            Auto.Begin();
        // Save.Data.job counts from 0 and moves on when a job is finished: job 4 has index 3, and
        // is done once the save says 4.
        yield return Until(() => Save.Data.job >= j, JobSeconds);
        Auto.Stop("probe");
        yield return Frames(30);
        bool paidOnce = Save.Data.job >= j && Economy.TimesRepaired(key) == timesBefore + 1;
        bool gone = JobMemory.Find(j - 1, key, shape) == null;
        Check($"job {j}: finished", paidOnce && gone, $"paid once {paidOnce} (cash {cashBefore} -> {Economy.Cash}, "
            + $"repaired {timesBefore} -> {Economy.TimesRepaired(key)}), memory gone {gone}");
    }

    /// <summary>Until AUTO has brought the job to one of these moments.</summary>
    IEnumerator PlayUntilOneOf(List<string> moments, Action<string> found)
    {
        var level = Level;
        // Stays -1 until assembly is first seen, then holds the number of parts in the device at
        // that time, which Reached gets as its starting point.
        int partsIn = -1;
        // Stops without calling found when AUTO ends, the level is replaced or the time is up.
        for (double end = Clock.UnscaledTime + JobSeconds; Auto.Running && flow.Level == level && Clock.UnscaledTime < end;)
        {
            if (partsIn < 0 && level.Queries.IsAssembling)
                partsIn = level.parts.Count(part => part.inDevice);
            if (moments.Find(moment => JobMoments.Reached(level, moment, partsIn, atRest: true)) is { } reached)
            {
                found(reached);
                yield break;
            }
            yield return null;
        }
    }

    static string Where(Level level) => MiniGames.IsOpen
        ? "a repair game"
        : $"{level.phase}, {level.parts.Count(part => part.inDevice)}/{level.parts.Count} in, bench {level.RepairBench.benchPart?.Id}";

    IEnumerator CloseAndComeBack(int j, string stage, Level level)
    {
        string tag = $"job{j:00}_{stage}";
        bool finale = stage == "finale";
        // A repair game still open is closed first, with a frame for it to go.
        if (MiniGames.IsOpen)
        {
            MiniGames.Close();
            yield return null;
        }
        // Skipped for the finale, whose comparison is skipped as well: there it is enough that the
        // job comes back.
        if (!finale)
        {
            yield return Rest(level);
            yield return TurnOneOver(level);
            yield return Wait(1.8f);
        }

        int writes = JobMemory.Writes;
        // Remember is not called for a job that is over; that counts as written.
        bool over = level.phase == Phase.Done, written = over || level.Memory.Remember(), onBench = level.RepairBench.benchPart != null;
        // Once the job is over its show moves the parts about.
        var before = finale ? null : new JobSnapshot(level, places: !over);
        var (turn, time) = (level.device.LocalRotation, level.time);
        // Null in just the same case as the snapshot, which is why the code after the finale's
        // exit may take it as present.
        var left = before == null ? null : Display.Capture();

        double at = Clock.Real;
        flow.Reopen();
        yield return Until(() => flow.StepReady && flow.Level != null && flow.Level != level, 90);
        double took = Clock.Real - at;
        // The wait also ends when its 90 s are up, so the condition is tested again; the picture
        // is freed here because Keep won't be reached.
        if (!flow.StepReady || flow.Level == null || flow.Level == level)
        {
            Check(tag, false, $"did not come back ({took:0.0} s)");
            left?.Destroy();
            yield break;
        }
        var now = Level;
        yield return Frames(20);
        yield return Rest(now);
        if (before == null)
        {
            Check(tag, true, $"came back in {took:0.0} s, phase {now.phase}, {now.parts.Count(part => part.inDevice)}/{now.parts.Count} in");
            yield break;
        }

        // For a job that was over, the first snapshot has no places, and those in the second are
        // then not compared.
        var bad = before.Changes(new JobSnapshot(now));
        float degrees = Maths.Angle(turn, now.device.LocalRotation);
        // At these three stages the device may come back turned another way; elsewhere up to 1
        // degree is let pass.
        if (stage is not ("style" or "painted" or "stuck") && degrees > 1)
            bad.Add($"device turned {degrees:0.0} degrees");
        // Up to 3 either way is allowed, as the new level's clock has run on while it came to
        // rest.
        if (MathF.Abs(now.time - time) > 3)
            bad.Add($"time {time:0.0} -> {now.time:0.0}");
        if (!written)
            bad.Add("the job would not be written down");

        var back = Display.Capture();
        // Has to come before Keep, which destroys the pictures. The difference is only logged and
        // doesn't fail the stage.
        float difference = PictureDifference(left!, back);
        Keep(left!, tag + "_a_left");
        Keep(back, tag + "_b_back");
        Check(tag, bad.Count == 0, $"back in {took:0.0} s, memory {JobMemory.LastBytes} B in {JobMemory.LastMs:0.0} ms "
            + $"({JobMemory.Writes - writes + 1} writes), picture off by {difference:0.0}{(onBench ? " (a part was on the bench)" : "")}");
        foreach (string line in bad.Take(MostLines))
            Log("    " + line);
        if (bad.Count > MostLines)
            Log($"    ... and {bad.Count - MostLines} more");
    }

    /// <summary>
    /// Running out of time isn't reported; the caller goes on with the level as it is.
    /// </summary>
    static IEnumerator Rest(Level level) => Until(() => level.Memory.Steady || level.phase == Phase.Done, StepFrames / 60f);

    /// <summary>How a part lies on the mat must come back too.</summary>
    static IEnumerator TurnOneOver(Level level)
    {
        if (level.RepairBench.benchPart != null)
            yield break;
        // Wants a loose part that lies on the mat with a spot and isn't a screw, kept or in
        // motion; without one nothing is turned.
        if (level.parts.Find(part => part is { screw: false, inDevice: false, kept: false, busy: false, spot: not null }) is not { } lying)
            yield break;
        _ = level.Queries.AutoFlipOnMat(lying);
        yield return null;
        yield return Rest(level);
    }

    void Keep(Texture picture, string name)
    {
        SavePicture(picture, name);
        picture.Destroy();
    }

    /// <summary>The mean difference of a colour channel in the middle of the screen, 0 to 255; -1 for pictures of two sizes.</summary>
    static float PictureDifference(Texture a, Texture b)
    {
        if (a.Width != b.Width || a.Height != b.Height)
            return -1;
        ReadOnlySpan<byte> one = a.Pixels, other = b.Pixels;
        var (sum, channels) = (0L, 0);
        // Takes every third pixel of every third row, between a sixth and five sixths of the
        // height: of 600 rows, 100 up to 499.
        for (int y = a.Height / 6; y < a.Height * 5 / 6; y += 3)
        {
            for (int x = 0; x < a.Width; x += 3)
            {
                // A pixel has four bytes, of which the first three are compared. In a picture 100
                // wide, x 3 and y 2 give 4 * 203 = 812, so bytes 812 to 814.
                int at = 4 * (y * a.Width + x);
                for (int channel = at; channel < at + 3; channel++, channels++)
                    sum += Math.Abs(one[channel] - other[channel]);
            }
        }
        return channels > 0 ? (float)sum / channels : -1;
    }
}
