using System.Collections;
using System.Collections.Concurrent;

namespace Velmora.Tools;

/// <summary>
/// A check that plays the real program and writes down what it finds, line by line, so that a crash leaves all of it. The program's exit
/// code is 0 only when each probe of the run came to its end with nothing that failed.
/// </summary>
public abstract class Probe(GameFlow flow, ProbeOrder order) : Component
{
    /// <summary>Frames that a job may take to come to the bench.</summary>
    const int JobFrames = 7200;

    const int FramesBetweenTaps = 20;

    public readonly GameFlow flow = flow;
    public readonly ProbeOrder order = order;

    readonly ConcurrentQueue<LogLine> faultsHeard = new();
    readonly Dictionary<string, LogFile?> files = [];
    bool gaveUp, over;

    public string dir => order.Dir;

    /// <summary>What failed so far: a FAIL, a miss, a soft lock, an exception.</summary>
    public int Fails { get; protected set; }

    /// <summary>Stands before its lines in the program's log, without the brackets.</summary>
    protected abstract string Tag { get; }

    /// <summary>The report's file in <see cref="dir"/>.</summary>
    protected abstract string ReportName { get; }

    /// <summary>False for one that watches while somebody else plays, and for one whose reader looks on afterwards.</summary>
    protected virtual bool Quits => true;

    /// <summary>From its first frame on; see <see cref="MeasureTime"/>.</summary>
    protected virtual bool MeasuresTime => false;

    protected Level Level => flow.Level!;

    /// <summary>The drawing interface's name, for lines and file names.</summary>
    protected static string Drawer => Gpu.Start() ? Gpu.Api.Split(' ')[0] : "nothing";

    /// <summary>From the probe's first frame to its verdict.</summary>
    protected abstract IEnumerator Walk();

    /// <summary>The last lines of the report, also of a run that was broken off.</summary>
    protected virtual void Conclude() { }

    protected virtual string Stamped(string line) => line;

    /// <summary>An error in the program's log, or the watchdog, which speaks up only when it has freed something stuck.</summary>
    protected virtual void Heard(LogLine line) =>
        Fail((line.Level == LogLevel.Error ? "exception: " : "") + line.ToString().ReplaceLineEndings(" | "));

    protected override void OnCreated()
    {
        // Without a window the same run then repeats.
        Chance.Seed(1);
        App.FrameBegan += HearFaults;
        Engine.Log.Written += Hear;
    }

    protected override void OnStarted()
    {
        if (MeasuresTime)
            MeasureTime();
        StartRoutine(ToTheEnd());
    }

    protected override void OnDestroyed()
    {
        App.FrameBegan -= HearFaults;
        Engine.Log.Written -= Hear;
    }

    protected override void OnTick()
    {
        // Without a window the clock races, but workers don't: the frame waits for them, so that no time limit runs out.
        if (Clock.FixedStep != null)
            flow.Level?.Cleaning.Preparation.AwaitWorker();
    }

    protected override void OnQuit()
    {
        if (!over && Quits)
            Fail("FAIL: the run was broken off");
        End();
    }

    /// <summary>A line of the report.</summary>
    protected void Log(string line)
    {
        Write(ReportName, Stamped(line));
        Engine.Log.Info($"[{Tag}] {line}");
    }

    /// <summary>A line that makes the run fail.</summary>
    protected void Fail(string line)
    {
        Fails++;
        Log(line);
    }

    /// <summary>Fails, and the walk ends here: the report is concluded and the program quits.</summary>
    protected void GiveUp(string line)
    {
        Fail(line);
        gaveUp = true;
    }

    /// <summary>A line of another file beside the report, which replaces an older run's.</summary>
    protected void Write(string file, string line) => FileNamed(file)?.Add(line);

    /// <summary>The same for a table of all frames, none of which may wait for the disk.</summary>
    protected void WriteRow(string file, string row) => FileNamed(file)?.AddRow(row);

    /// <summary>A picture of the frame as it is, as a PNG file in <see cref="dir"/>.</summary>
    protected bool Shot(string name) => Display.SaveScreenshot(Path.Join(dir, Path.ChangeExtension(name, ".png")));

    /// <summary>
    /// For a walk that draws frame after frame. Without a window and a card each would take its time; now it is drawn as for a player.
    /// </summary>
    protected static void DrawForSpeed()
    {
        if (!Gpu.Start() || !Gpu.IsSoftware)
            return;
        Quality.WithoutCard = true;
        Quality.Choose(Quality.Choice);
    }

    protected static string Point(Vector2 point) => Autoplay.Point(point);

    protected static string Point(Vector3 point) => $"({point.X:0.00}, {point.Y:0.00}, {point.Z:0.00})";

    protected void SavePicture(Texture picture, string name) =>
        File.WriteAllBytes(Path.Join(dir, name + ".png"), picture.EncodePng(opaque: true));

    /// <summary>
    /// The same once the frame is drawn; the walk goes on in the next. A fine picture is taken at
    /// <see cref="Pictures.FineScale"/>.
    /// </summary>
    protected IEnumerator ShotWhenDrawn(string name, bool fine = false)
    {
        yield return Engine.Wait.EndOfFrame;
        Display.SaveScreenshot(Path.Join(dir, name + ".png"), fine ? Pictures.FineScale : 1);
        yield return null;
    }

    protected static IEnumerator Wait(float seconds) => Until(() => false, seconds);

    /// <summary>In the seconds of the game's own clock, which stands still for no pause; at the limit the walk goes on.</summary>
    protected static IEnumerator Until(Func<bool> done, float seconds)
    {
        for (double end = Clock.UnscaledTime + seconds; !done() && Clock.UnscaledTime < end;)
            yield return null;
    }

    protected static IEnumerator Frames(int count)
    {
        for (int left = count; left > 0; left--)
            yield return null;
    }

    /// <summary>The jobs that a switch lists. A list that is none, or is empty, makes the probe give up.</summary>
    protected List<int> JobsAfter(string option, IEnumerable<int> otherwise)
    {
        if (Switches.Value(option) is not { } list)
            return [.. otherwise];
        if (JobList.Strict(list) is { Count: > 0 } jobs)
            return jobs;
        GiveUp($"FAIL: {option} wants jobs such as 3,5-7, not {list}");
        return [];
    }

    /// <summary>Taps the talk, the parcel and the rest on until that is so; at the limit the walk goes on.</summary>
    protected IEnumerator TapOnUntil(Func<bool> there, int frames = JobFrames)
    {
        for (int frame = 0; frame < frames && !there(); frame++)
        {
            if (frame % FramesBetweenTaps == 0)
                flow.AutoAdvance();
            yield return null;
        }
    }

    /// <summary>Until a job lies ready on the bench; without one the probe gives up.</summary>
    protected IEnumerator JobOnBench()
    {
        yield return TapOnUntil(() => flow is { StepReady: true, Level: not null });
        if (flow is { StepReady: true, Level: not null })
            yield break;
        GiveUp("FAIL: no job came to the bench");
        yield return null;
    }

    /// <summary>The same, and a second more for all to come to rest.</summary>
    protected IEnumerator BenchReady()
    {
        yield return JobOnBench();
        yield return Frames(60);
    }

    /// <summary>Job number <paramref name="number"/>, from 1, lies ready on the bench.</summary>
    protected bool IsUp(int number) => flow is { StepReady: true, Level: not null } && flow.JobIndex == number - 1;

    /// <summary>
    /// Job number <paramref name="number"/>, from 1, from its beginning to the ready bench. One that doesn't come has failed, and the probe
    /// may go on to the next.
    /// </summary>
    protected IEnumerator TryJob(int number)
    {
        if (number >= 1 && number <= GameFlow.JobCount)
        {
            flow.StartLevel(number - 1);
            yield return null;
            yield return TapOnUntil(() => IsUp(number));
        }
        ExpectUp(number);
    }

    /// <summary>The same for a job that has been started already.</summary>
    protected IEnumerator AwaitJob(int number)
    {
        yield return TapOnUntil(() => IsUp(number));
        ExpectUp(number);
    }

    /// <summary>The same for a probe that is of no use without that job: it gives up.</summary>
    protected IEnumerator StartJob(int number)
    {
        yield return TryJob(number);
        gaveUp |= !IsUp(number);
        yield return null;
    }

    /// <summary>Until a move that the game makes by itself is over; one that never ends is a miss.</summary>
    protected IEnumerator Finished(TweenTask move, string what, float seconds = 10)
    {
        yield return Until(() => move.IsCompleted, seconds);
        if (!move.IsCompleted)
            Fail($"miss: {what} takes longer than {seconds:0} s");
    }

    /// <summary>All parts count as clean and whole, so that each one that comes out goes to the mat.</summary>
    protected static void LeaveNothingToMend(Level level)
    {
        foreach (var part in level.parts)
            level.Shortcuts.CountAsDone(part);
    }

    /// <summary>
    /// Goes on by the game's own shortcuts until the job has come to that step: "work", "build", "style" or "done". Parts that are merely
    /// set clean and whole would leave a job with a worn one stuck.
    /// </summary>
    protected IEnumerator SkipTo(string step, float seconds = 60)
    {
        string[] steps = ["tear", "work", "build", "style", "done"];
        var level = Level;
        double end = Clock.UnscaledTime + seconds;
        while (Array.IndexOf(steps, level.StepNow) < Array.IndexOf(steps, step))
        {
            if (Clock.UnscaledTime >= end)
                GiveUp($"FAIL: the job stays at {level.StepNow} and doesn't reach {step}");
            else if (!level.Shortcuts.SkippingStep && !level.Shortcuts.SkippingTear)
                _ = level.Shortcuts.CheatSkipStep();
            yield return null;
        }
    }

    /// <summary>Frame times mean something only by the wall clock and when each frame is drawn, also without a window.</summary>
    protected void MeasureTime()
    {
        if (Clock.FixedStep == null)
            return;
        Clock.FixedStep = null;
        DrawForSpeed();
        StartRoutine(DrawEveryFrame());
    }

    void ExpectUp(int number)
    {
        if (!IsUp(number))
            Fail($"FAIL: job {number} did not come to the bench");
    }

    IEnumerator ToTheEnd()
    {
        var walk = StartRoutine(Walk());
        while (!walk.Done && !gaveUp)
            yield return null;
        walk.Stop();
        HearFaults();
        End();
    }

    LogFile? FileNamed(string file)
    {
        if (!files.TryGetValue(file, out var log))
            files[file] = log = LogFile.In(dir, file);
        return log;
    }

    void End()
    {
        if (over)
            return;
        over = true;
        Conclude();
        foreach (var file in files.Values)
            file?.Close();
        if (Quits || Fails > 0 && App.QuitRequested)
            App.Quit(Fails == 0 ? 0 : 1);
    }

    static IEnumerator DrawEveryFrame()
    {
        while (true)
        {
            yield return Engine.Wait.EndOfFrame;
            Display.Draw();
        }
    }

    void Hear(LogLine line)
    {
        if (line.Level == LogLevel.Error || line.Text.StartsWith("[watchdog]", StringComparison.Ordinal))
            faultsHeard.Enqueue(line);
    }

    void HearFaults()
    {
        while (faultsHeard.TryDequeue(out var line))
            Heard(line);
    }
}
