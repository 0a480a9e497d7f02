/*
 * Runs simulated players through jobs and writes one line of JSON for each play. Walk clears the
 * last run's reports, waits for the game to come up and makes the table of plays. Run goes through
 * it one by one, and Play starts a job, waits for its bench and hands over to AtBench, which steps
 * the bot a frame at a time before Judge sorts the outcome. The bot, the save and the clock are
 * shared by all plays, so Run restores the save and AtBench the clock in finally blocks.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Plays a list of jobs once for each of some simulated players, and leaves a line of JSON on how each fared. One of them also meets
/// the customer, looks the bench over and goes shopping: see <see cref="PersonaVisit"/>.
/// </summary>
public sealed class PersonaRun : Probe
{
    /// <summary>
    /// PatchySweep is a value for -personas and no file: it goes through each job without a
    /// persona, only to look for forgotten dirt.
    /// </summary>
    const string Reports = "report.jsonl", Over = "done.txt", PatchySweep = "patchy";

    /// <summary>A player who needs longer without any change on the bench is held up by the game.</summary>
    const float SoftLockSeconds = 120;

    /// <summary>
    /// Limits for waits. Running out of one isn't an error by itself, so Play checks afterwards
    /// whether the job is really there.
    /// </summary>
    const float JobUpSeconds = 40, SettleSeconds = 10, FlowSeconds = 120;

    /// <summary>They take turns in the panel's fourth place.</summary>
    static readonly string[] Fourth = ["commuter", "explorer", "stuck", "senior", "careless", "lowend"];

    readonly string which = Switches.Value("-personas") ?? "all";

    /// <summary>How many personas of a job play its puzzles; -1 for all.</summary>
    readonly int miniPlays = Switches.Int("-miniPlays", -1);

    /// <summary>
    /// Scales the clock only while the bot is at the bench: -speed 10 gives 6, and 0 gives 1.
    /// </summary>
    readonly float speed = Math.Clamp(Switches.Float("-speed", 5), 1, 6);
    readonly Autoplay bot;

    bool stop;

    public PersonaRun(GameFlow flow, ProbeOrder order) : base(flow, order)
    {
        bot = Autoplay.At(flow.game);
        WhoPlays.PersonaSweep = true;
        // What they earn and spend is no player's, and goes into no record.
        Save.NoDisk = true;
    }

    public bool Running { get; private set; }
    public string Status { get; private set; } = "";

    /// <summary>Plays that are over, of <see cref="Total"/>.</summary>
    public int Done { get; private set; }
    public int Total { get; private set; }

    protected override string Tag => "persona";
    protected override string ReportName => "log.txt";
    protected override bool Quits => App.Headless || Switches.Has("-personaQuit");

    /// <summary>Who plays this job: "all", "panel" or the keys of some, with commas.</summary>
    public static List<Persona> Panel(int job, string which)
    {
        // Jobs count from 1 here. Job 7 has 7 % 6 = 1, so the explorer is fourth; job 10 has 10 %
        // 6 = 4, the careless one, and as a multiple of 5 also gets the monkey.
        string[] keys = which switch
        {
            "all" => [.. Autoplay.Personas.Select(persona => persona.key)],
            "panel" when job % 5 == 0 => ["lumo", "speed", "kid", Fourth[job % Fourth.Length], "monkey"],
            "panel" => ["lumo", "speed", "kid", Fourth[job % Fourth.Length]],
            _ => which.Split(','),
        };
        // Unknown keys match nobody and drop out without a word, and a key given twice plays once.
        // The panel is put back into the order of its keys, because PlaysOf takes the first as the
        // eye.
        var asked = Autoplay.Personas.Where(persona => keys.Contains(persona.key));
        return which == "panel" ? [.. asked.OrderBy(persona => Array.IndexOf(keys, persona.key))] : [.. asked];
    }

    /// <summary>The run ends before its next play.</summary>
    public void Stop() => stop = true;

    protected override IEnumerator Walk()
    {
        // The folder has to exist first, since File.Delete throws if it's missing, though not if
        // only the file is. With the old done.txt gone, one that is found later stands for a run
        // that wasn't stopped.
        Directory.CreateDirectory(dir);
        File.Delete(Path.Join(dir, Reports));
        File.Delete(Path.Join(dir, Over));
        (App.Host as Window)?.VerticalSync = false;
        Pacing.MaxFps = 60;
        yield return Until(() => flow.Level != null || flow.NoJobsUp, FlowSeconds);
        yield return Wait(3);
        Economy.MarkStorySeen("comic");
        if (flow.comic.Up)
            flow.comic.Skip();

        (Persona? persona, bool eye)[][] plays = [.. order.jobs.Select(job => PlaysOf(job).ToArray())];
        Log($"bot player: levels {Switches.Value("-persona")}, personas {which}, speed {Switches.Float("-speed", 5)}, out {dir}");
        Total = plays.Sum(ofJob => ofJob.Length);
        if (Total == 0)
            GiveUp("FAIL: there is nobody or nothing to play");
        else
            yield return Run(plays);
        if (Total > 0 && !stop)
            Write(Over, DateTime.Now.ToString("s"));
    }

    IEnumerable<(Persona?, bool)> PlaysOf(int job)
    {
        if (which == PatchySweep)
            return [(null, false)];
        // The panel's first is its eye; elsewhere only the one who savours everything has the time.
        return Panel(job, which).Select((persona, i) => ((Persona?)persona, which == "panel" ? i == 0 : persona.key == "lumo"));
    }

    IEnumerator Run((Persona? persona, bool eye)[][] plays)
    {
        Running = TouchDots.On = true;
        // Taken before the lines below change any of it, for the finally block to put back.
        var (deaf, noIntro, snapshot, boosters) = (flow.game.ignoreInput, flow.noIntro, Save.Snapshot(), Boosters.Snapshot());
        flow.game.ignoreInput = BenchGame.ProbeTouch = true;
        try
        {
            foreach (var (job, ofJob) in order.jobs.Zip(plays))
            {
                foreach (var (i, (persona, eye)) in ofJob.Index())
                {
                    if (stop)
                        yield break;
                    // With -miniPlays 2 the first two personas of a job play its puzzles, with 0
                    // none does.
                    Autoplay.MiniFull = miniPlays < 0 || i < miniPlays;
                    Status = $"level {job} · {persona?.key ?? PatchySweep}{(eye ? " (eye)" : "")}";
                    Log(Status);
                    var report = new PersonaReport { persona = persona?.key ?? PatchySweep, level = job };
                    double start = Clock.UnscaledTime;
                    // A fault ends only this play.
                    yield return StartRoutine(Play(persona, eye, report));
                    report.jobSeconds = (float)(Clock.UnscaledTime - start);
                    Write(persona == null ? "patchy.jsonl" : Reports, report.Json());
                    Done++;
                }
            }
        }
        finally
        {
            Save.Restore(snapshot);
            Boosters.Restore(boosters);
            LookScene.Instance?.SetMatPrint();
            (flow.game.ignoreInput, flow.noIntro, BenchGame.ProbeTouch, TouchDots.On) = (deaf, noIntro, false, false);
            TouchDots.Clear();
            (Running, Status) = (false, stop ? "stopped" : "done");
        }
    }

    IEnumerator Play(Persona? persona, bool eye, PersonaReport report)
    {
        var visit = new PersonaVisit(flow, persona, report, dir);
        flow.noIntro = !eye;
        if (eye)
            flow.introFor = -1;
        // Levels in the order count from 1, the game's jobs from 0. A number out of range starts
        // nothing and is left to the check after the wait.
        int index = report.level - 1;
        if (index >= 0 && index < GameFlow.JobCount)
            flow.StartLevel(index);
        if (eye)
            yield return visit.AtCounter();

        yield return Until(() => flow is { StepReady: true, Level.phase: Phase.Work } && flow.JobIndex == index, JobUpSeconds);
        report.key = flow.Level?.data.key;
        // The wait may have ended by its limit, so the state is checked again. The index keeps a
        // level left from another job from passing for this one.
        if (flow.Level is not { phase: Phase.Work } level || flow.JobIndex != index)
        {
            report.notes.Add("the level did not come up");
            Fail($"FAIL: level {report.level} did not come up");
            yield break;
        }
        yield return Until(() => !level.Busy, SettleSeconds);
        if (persona == null)
        {
            yield return Wait(0.5f);
            visit.LookForPatches(level);
            yield break;
        }

        if (eye)
        {
            visit.Look("1_bench");
            visit.LookForPatches(level);
        }
        yield return AtBench(level, persona, report, eye ? visit : null);
        if (eye && report.finished)
        {
            yield return Wait(1.2f);
            visit.Look("3_done");
            yield return visit.After();
        }
    }

    IEnumerator AtBench(Level level, Persona persona, PersonaReport report, PersonaVisit? visit)
    {
        var pulse = new BenchPulse(level);
        var (fps, step) = (Pacing.MaxFps, Clock.FixedStep);
        bot.Logged += Keep;
        bot.BeginLive();
        level.autoMode = false;
        try
        {
            Clock.Scale = speed;
            // A fixed step is replaced only where one was in use: at 20 fps it becomes 0.05 s,
            // while null stays null.
            if (persona.fps > 0)
                (Pacing.MaxFps, Clock.FixedStep) = (persona.fps, step == null ? null : 1f / persona.fps);
            // Without a visit there's no picture to take, so it counts as taken; that is why visit
            // can't be null below.
            bool matSeen = visit == null;
            // Stepped by hand rather than yielded whole, so that the pulse and the watch for the
            // mat get their turn on each frame.
            for (var play = Autoplay.Flatten(bot.PlayPersona(level, persona, report)); play.MoveNext();)
            {
                pulse.Beat();
                if (!matSeen && level is { Queries.IsAssembling: true, Busy: false, RepairBench.benchPart: null }
                    && !MiniGames.MiniGames.IsOpen)
                {
                    matSeen = true;
                    visit!.Look("2_mat");
                    visit.LookForHovering(level);
                }
                yield return null;
            }
        }
        finally
        {
            (Clock.Scale, Pacing.MaxFps, Clock.FixedStep) = (1, fps, step);
            bot.Logged -= Keep;
            bot.live = false;
            level.Hands.ReleaseAll(Level.Now);
        }
        Judge(level, persona, report, pulse);
    }

    void Judge(Level level, Persona persona, PersonaReport report, BenchPulse pulse)
    {
        report.misses = bot.misses;
        string who = $"{persona.key}, level {report.level} {report.key}";
        // Each miss has said why in a line above.
        if (bot.misses + report.engineMiss > 0)
            Fail($"FAIL: {who}: {bot.misses + report.engineMiss} moves that the game should have taken");
        // The order of the cases matters. A persona without skill only has to survive. Of the
        // others, one with maxSeconds 900 that ends unfinished at 600 s, or sees more than 120 s
        // without change, is soft-locked; one that used up its 900 s with shorter pauses is only
        // logged as still at work.
        if (report.finished)
            Log($"{who}: done in {report.seconds:0} s");
        else if (persona.skill == 0)
            Log($"{who}: it lived through {report.seconds:0} s");
        else if (pulse.LongestStill > SoftLockSeconds || report.seconds < persona.maxSeconds)
            Fail($"FAIL: {who}: soft lock at {level.StepNow}, nothing changed for {pulse.LongestStill:0} s of {report.seconds:0} s");
        else
            Log($"{who}: still at work after {report.seconds:0} s, at {level.StepNow}");
    }

    void Keep(string line) => Write(ReportName, "  " + line);
}
