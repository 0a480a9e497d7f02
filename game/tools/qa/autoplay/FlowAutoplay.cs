using System.Collections;
using System.Text;

namespace Velmora.Tools;

/// <summary>
/// Plays jobs as a player meets them: the talk, the parcel, the bench (which is <see cref="Autoplay"/>'s), Done, the pick-up and the
/// bill. It is the one thing that "-autoplay" starts.
/// </summary>
public sealed class FlowAutoplay(GameFlow flow, Autoplay bench) : Component
{
    /// <summary>Seconds that a scene at the counter may take.</summary>
    const float SceneSeconds = 120;

    /// <summary>Seconds until the bill has written all its lines.</summary>
    const float BillLook = 2.6f;

    /// <summary>A longer frame counts as no more than this.</summary>
    const float LongestStep = 0.05f;

    public readonly GameFlow flow = flow;
    public readonly Autoplay bench = bench;
    public readonly StringBuilder log = new();

    /// <summary>Job numbers, from 1; both are played.</summary>
    public int fromJob = 1, toJob = 10;
    public string? shotsDir;

    /// <summary>Takes the pictures in the place of the screen's capture.</summary>
    public Func<string, bool>? shooter;

    public bool finished;

    /// <summary>The seconds of all its waits. While <see cref="stepped"/>, somebody else moves them on.</summary>
    public float clock;
    public bool stepped;

    float t;
    bool billed;
    LogFile? logFile;

    public static bool Asked => Switches.Has("-autoplay");

    /// <summary>Each job is only started, so that its level and dirt are built once.</summary>
    public static bool DirtScan => Switches.Has("-dirtscan");

    /// <summary>Before the game starts. The run moves the save on and pays into it, so that must not be the player's.</summary>
    public static void PrepareIfAsked()
    {
        if (!Asked)
            return;
        WhoPlays.AutoRun = true;
        if (Switches.Value("-data") == null)
            Files.DataFolder = Files.InData("autoplay");
    }

    /// <summary>Once the flow is there.</summary>
    public static void StartIfAsked()
    {
        if (!Asked)
            return;
        // Without a number of seconds, "-quitafter" means the end of this run.
        if (Switches.Value("-quitafter") == null)
            App.QuitAt = double.PositiveInfinity;
        if (GameFlow.Instance is not { } flow)
        {
            Engine.Log.Warn("[flow autoplay] FAIL: there is no game to play");
            App.Quit(1);
            return;
        }
        var bot = flow.Node.Add(new Autoplay(flow.game) { toJob = Math.Min(10, GameFlow.JobCount) });
        flow.Node.Add(new FlowAutoplay(flow, bot)).Begin();
    }

    void Begin()
    {
        bool understood = bench.ReadSwitches();
        (fromJob, toJob, shotsDir) = (bench.fromJob, bench.toJob, bench.shotsDir);
        if (!understood)
        {
            App.Quit(2);
            return;
        }
        logFile = LogFile.In(shotsDir, "flow-autoplay-log-player.txt");
        bench.Logged += Keep;
        flow.game.ignoreInput = true;
        StartRoutine(bench.RunLive(Live()));
    }

    protected override void OnTick()
    {
        t += Clock.UnscaledDelta;
        if (!stepped)
            clock += MathF.Min(Clock.UnscaledDelta, LongestStep);
    }

    public void Log(string line)
    {
        Keep(line);
        Engine.Log.Info("[flow autoplay] " + line);
    }

    void Keep(string line)
    {
        string stamped = $"[{t:0.0}] {line}";
        log.AppendLine(stamped);
        logFile?.Add(stamped);
    }

    public void Shot(int job, string moment)
    {
        if (string.IsNullOrEmpty(shotsDir))
            return;
        string name = Autoplay.ShotName(job, flow.game.KeyOf(job - 1), moment);
        string path = Path.Join(shotsDir, name);
        if (shooter?.Invoke(path) ?? Display.SaveScreenshot(path, Pictures.FineScale))
            Log("shot " + name);
    }

    public IEnumerator Wait(float sec) => Until(() => false, sec);

    public IEnumerator Until(Func<bool> ok, float max)
    {
        for (float end = clock + max; !ok() && clock < end;)
            yield return null;
    }

    IEnumerator Live()
    {
        // In a window the launch starts a job of its own, under the day card.
        yield return Until(() => flow.JobIndex >= 0 || flow.NoJobsUp, SceneSeconds);
        if (Switches.Has("-allpacks"))
            Save.Data.packs.AddRange([.. Cosmetics.Packs.Select(pack => pack.key).Except(Save.Data.packs)]);
        if (fromJob > toJob)
            bench.Fail($"FAIL: there is no job from {fromJob} to {toJob}");
        yield return Play();
    }

    public IEnumerator Play()
    {
        bench.shotsDir = shotsDir;
        for (int job = fromJob; job <= toJob; job++)
        {
            if (job > GameFlow.JobCount)
            {
                bench.Fail($"job {job}: no level");
                continue;
            }
            if (job != flow.JobIndex + 1 || flow.NoJobsUp)
                flow.StartLevel(job - 1);
            while (flow.Pieces.Waiting)
                yield return null;
            Log($"job {job} {flow.game.KeyOf(job - 1)}: {JobInfo.At(job - 1)?.who}");
            yield return DirtScan ? Wait(1.5f) : PlayJob(job);
        }
        finished = true;
    }

    IEnumerator PlayJob(int job)
    {
        yield return Arrival(job);
        if (job < 4)
            yield return LookAround(job);

        int cash = Economy.Cash;
        billed = false;
        // With the story off no Done is waited for, and the bill comes and goes while the bot still admires its work.
        var watching = StartRoutine(WatchForBill(job));
        bench.fromJob = bench.toJob = job;
        yield return bench.Play();
        yield return PickUp(job);
        yield return Until(() => watching.Done, BillLook + 0.1f);
        watching.Stop();
        if (!billed)
            Shot(job, "6_bill");

        yield return Until(() => !flow.bill.Up || MovedOn(), 10);
        yield return Until(MovedOn, 10);
        if (billed && Economy.Cash > cash)
            Log($"job {job} paid; cash ${Economy.Cash}");
        else
            bench.Fail($"job {job} NOT paid; cash ${Economy.Cash}");

        bool MovedOn() => flow.JobIndex + 1 != job || flow.NoJobsUp;
    }

    IEnumerator WatchForBill(int job)
    {
        yield return Until(() => flow.bill.Up, float.PositiveInfinity);
        billed = true;
        yield return ShotAfter(BillLook, job, "6_bill");
    }

    IEnumerator Arrival(int job)
    {
        yield return Serve(() => flow.StepReady, job, "1_counter", look: 0.6f);
        if (!flow.StepReady)
            bench.Fail($"job {job}: the counter scene did not end");
    }

    /// <summary>A scene at the counter, with a picture of its first line.</summary>
    IEnumerator Serve(Func<bool> over, int job, string moment, float look)
    {
        var (giveUp, heard) = (clock + SceneSeconds, false);
        return CounterWalk.Until(() => over() || clock >= giveUp, flow, awaits => awaits switch
        {
            Awaits.Talk => Hear(),
            Awaits.Parcel => OpenParcel(job),
            _ => null,
        });

        IEnumerator Hear()
        {
            if (!heard)
                yield return ShotAfter(look, job, moment);
            heard = true;
            yield return NextLine();
        }
    }

    IEnumerator OpenParcel(int job)
    {
        yield return ShotAfter(1.2f, job, "1b_parcel");
        flow.AutoAdvance();
        if (Counter.HoldOpenBox)
        {
            yield return Until(() => flow.counter.BoxOpenHeld, 6);
            yield return ShotAfter(0.5f, job, "1c_open");
        }
        yield return Wait(0.3f);
    }

    /// <summary>The first jobs' lessons, the job sheet and the settings.</summary>
    IEnumerator LookAround(int job)
    {
        yield return ShotAfter(3, job, "2b_lesson");
        flow.sheet.TapTicket();
        yield return ShotAfter(1, job, "8_sheet");
        flow.sheet.TapTicket();
        yield return Wait(0.8f);
        if (job != 3)
            yield break;
        flow.settings.Open();
        yield return ShotAfter(0.8f, job, "9_settings");
        flow.settings.Close();
        yield return Wait(0.5f);
    }

    IEnumerator PickUp(int job)
    {
        yield return Until(() => flow.extras.DoneShown || billed, 10);
        if (flow.extras.DoneShown)
        {
            yield return Wait(0.5f);
            Log($"done button at {Autoplay.Point(flow.extras.DoneCentre)}: hits {UiInput.Describe(flow.extras.DoneCentre)}");
            flow.AutoAdvance();
        }
        yield return Serve(() => billed, job, "5_pickup", look: 0.4f);
    }

    IEnumerator NextLine()
    {
        yield return Wait(0.7f);
        flow.AutoAdvance();
        yield return Wait(0.2f);
    }

    IEnumerator ShotAfter(float seconds, int job, string moment)
    {
        yield return Wait(seconds);
        Shot(job, moment);
    }
}
