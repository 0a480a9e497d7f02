using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;

/// <summary>
/// Plays the job that is live on the bench to its end, from whatever state it is in, and then the next ones, until a press, a limit or
/// the last job ends the run. <see cref="Autoplay"/> plays the bench; this taps the flow on around it. It never quits the program, and
/// needs no cheat row.
/// </summary>
public sealed partial class LiveAuto : Component
{
    public const string Done = "done", JobChanged = "job changed", NotFinished = "not finished", GaveUp = "gave up";

    /// <summary>Seconds for all of a job, and for one scene at the counter.</summary>
    const float JobSeconds = 900, SceneSeconds = 120;

    /// <summary>Seconds after the launch at which the switch may start its run.</summary>
    const float SwitchAfter = 6;

    static bool? liveAutoArg;

    public GameFlow? flow;
    public Cheats? cheats;

    Autoplay? bench;
    Routine? co;
    bool wasPressed, pillPress, liveAutoFired;
    int job = -1;
    Level? startLevel;
    double t0;

    static LiveAuto() => App.Stopped += () => liveAutoArg = null;

    public static string LogPath => Files.InData("autoplay-last.txt");

    /// <summary>After the bench: a press that ends the run must not reach it in the same frame.</summary>
    public override int Order => 1;

    public bool Running { get; private set; }

    /// <summary>Why the last run ended; empty while one goes.</summary>
    public string LastEnd { get; private set; } = "";

    public int LastMisses { get; private set; }
    public int Runs { get; private set; }

    /// <summary>The last run's job was over when the run ended.</summary>
    public bool LastJobDone { get; private set; }

    public bool CanBegin => !Running && flow is { JobIndex: >= 0, Level: not null, game.ignoreInput: false };

    static bool AskedFor => liveAutoArg ??= Switches.Has("-liveauto");

    public void Toggle()
    {
        if (Running)
            Stop("stopped (AUTO)");
        else
            Begin();
    }

    public void Begin()
    {
        if (!CanBegin)
            return;
        bench = Autoplay.At(flow!.game);
        bench.BeginLive();
        bench.onMiss = OnMiss;
        string startState = State();
        TakeJob();

        (Running, LastEnd, Speed.K) = (true, "", Cheats.AutoSpeed);
        Runs++;
        // The tap that started the run must be lifted before a new press can end it.
        wasPressed = BenchGame.ProbeTouch = true;
        bench.Log($"auto from here: job {job + 1} {startLevel?.data.key}, {startState}");
        co = StartRoutine(Drive());
    }

    /// <param name="why">Becomes <see cref="LastEnd"/>.</param>
    public void Stop(string why)
    {
        if (!Running)
            return;
        (Running, Speed.K) = (false, 1);
        co?.Stop();
        co = null;

        var level = flow!.Level;
        level?.Hands.ReleaseAll(Level.Now);
        flow.game.ignoreInput = WhoPlays.AutoRun = BenchGame.ProbeTouch = false;
        (LastEnd, LastMisses, LastJobDone) = (why, bench?.misses ?? 0, startLevel is { phase: Phase.Done });
        if (bench != null)
        {
            bench.Log($"auto {why} after {Clock.UnscaledTime - t0:0.0} s, {LastMisses} misses; now {State()}");
            (bench.onMiss, bench.live) = (null, false);
            WriteLog();
        }
        if (why != Done && Alive && level is { RepairBench.benchPart: { broken: true, busy: false }, RepairBench.taskOpen: false }
            && !MiniGames.IsOpen)
            level.RepairBench.OpenRepair();
        cheats?.AutoToast(why == Done
            ? Lang.T("Flow/Auto_Done_Misses", "Auto: done ({[p0]} misses)", LastMisses)
            : Lang.T("Flow/Auto_Stopped", "Auto: stopped"), 2.2f);
    }

    /// <summary>Where the job stands, in a few words.</summary>
    public string State()
    {
        if (MiniGames.IsOpen)
            return "a repair game open";
        if (flow!.bill.Up)
            return "the bill";
        if (flow.talk.Open)
            return flow.StepReady ? "the pick-up talk" : "the counter talk";
        if (!flow.StepReady)
            return flow.counter.ParcelStage != null ? "the parcel" : "the counter";
        return flow.Level is { } level ? StateOf(level) : "no level";
    }

    static string StateOf(Level level) => level switch
    {
        { phase: Phase.Style } => "the style step",
        { phase: Phase.Done } => "the job done",
        { Order.tearDone: false } => $"teardown, {level.parts.Count(part => !part.inDevice)}/{level.parts.Count} out",
        { RepairBench.benchPart: { } part } => level.Cleaning.On ? "cleaning " + part.Id : part.Id + " on the bench",
        _ when level.parts.Exists(level.Queries.PartHasIssue) => "the work (to-do badges)",
        _ => $"rebuild, {level.parts.Count(part => part.inDevice)}/{level.parts.Count} in",
    };

    protected override void OnTick()
    {
        if (flow == null)
            return;
        if (AskedFor && !liveAutoFired && Clock.UnscaledTime > SwitchAfter && CanBegin)
        {
            liveAutoFired = true;
            Begin();
        }
        ReadPress();
        cheats?.TickAuto(Running);
        // A fault in the player's routine ends it, and with it must go the run, or the bench would stay deaf.
        if (Running && (co is { Done: true } || Clock.UnscaledTime - t0 > JobSeconds))
            Stop(GaveUp);
    }

    protected override void OnLateTick()
    {
        // The session may have taken the press on the pill for one on its own skip or restart button.
        if (pillPress)
            MiniGameView.Current?.Session.DropButtonPress();
    }

    protected override void OnDisabled() => Stop("stopped");

    void ReadPress()
    {
        if (!AnyPress(out var at))
        {
            wasPressed = pillPress = false;
            return;
        }
        bool fresh = !wasPressed;
        wasPressed = true;
        if (!fresh)
            return;

        if (Running && cheats?.SpeedRect is { } chip && Holds(chip, at))
        {
            flow!.game.SwallowHeld();
            pillPress = true;
            cheats.CycleSpeed();
        }
        else if (Running)
        {
            flow!.game.SwallowHeld();
            Stop("stopped (a press)");
        }
        else if (MiniGames.IsOpen && cheats?.AutoRect is { } pill && Holds(pill, at))
        {
            // The bench, whose interface the pill belongs to, hears nothing under an open mini-game.
            pillPress = true;
            GameAudio.Play("tap", 1);
            Begin();
        }
    }

    static bool Holds(Rect box, Vector2 at) => at.X >= box.X && at.X < box.XMax && at.Y >= box.Y && at.Y < box.YMax;

    bool AnyPress(out Vector2 at)
    {
        foreach (var touch in Input.Touches)
        {
            if (!touch.Pressed)
                continue;
            at = flow!.World.ToStage(touch.Position);
            return true;
        }
        bool pressed = Input.Mouse(MouseButton.Left).Pressed;
        at = pressed ? flow!.World.ToStage(Input.MousePosition) : default;
        return pressed;
    }

    void OnMiss(string part, string line)
    {
        cheats?.AutoToast(part == "" ? "Auto: miss" : "Auto: miss at " + part, 2.6f);
        WriteLog();
    }

    void WriteLog()
    {
        try
        {
            Files.Write(LogPath, bench!.log.ToString());
        }
        catch (Exception fault)
        {
            Log.Warn("[auto] log not written: " + fault.Message);
        }
    }
}
