namespace Velmora.Bench;

using Velmora.MiniGames;

// The bench's frame, each stage of it guarded, and the frame rate that it asks for.
public sealed partial class BenchGame
{
    /// <summary>Seconds without input before the frame rate may drop.</summary>
    public const float RestAfter = 10;

    /// <summary>Seconds without a touch after which the job no longer counts them as work.</summary>
    const float AwayAfter = 60;

    /// <summary>Seconds without a touch after which the bench stands still. Days of them, added up in floats, would stop its clocks for good.</summary>
    const float StillAfter = 3600;

    /// <summary>Seconds between two reports of faults in one place.</summary>
    const float ReportEvery = 5;

    /// <summary>A probe plays the bench: every frame counts as input, and no finger is let go behind its back.</summary>
    public static bool ProbeTouch;

    /// <summary>The flow's own work of each step.</summary>
    public Action<float>? onFrame;

    /// <summary>Starts the job that a developer's key asks for, in place of <see cref="StartJob"/>.</summary>
    public Action<int>? onJobKey;

    readonly Dictionary<string, (double reportedAt, int repeats)> caught = [];
    double lastInputAt = Clock.UnscaledTime;
    Rect lastSafe;

    protected override void OnTick()
    {
        if (manual || !booted)
            return;
        if (Screen.Width != screenW || Screen.Height != screenH || BenchWorld.SafeArea != lastSafe)
        {
            Resize(Screen.Width, Screen.Height);
            lastInputAt = Clock.UnscaledTime;
        }
        if (Level is { Mat.Slides: true } level && (HandActs || level.Mat.SlideEnds()))
            EndSlide(level);

        Guarded("the input", 0, static (bench, _) => bench.ReadInput());
        WatchFingers();
        Guarded("the pacing", 0, static (bench, _) => bench.Pace());
        if (Clock.UnscaledTime - lastInputAt > StillAfter && !WhoPlays.AutoRun)
            return;

        Speed.Advance(Clock.UnscaledDelta);
        for (int steps = Math.Max(1, Speed.K); steps > 0; steps--)
            Step(Clock.UnscaledDelta);

        if (CheatAccess.On && Level != null && !CheatView.SheetOpen())
            ReadDeveloperKeys();
    }

    /// <summary>Either key throws the job on the bench away.</summary>
    void ReadDeveloperKeys()
    {
        if (Input.Keyboard(Key.N).WentDown)
            (onJobKey ?? StartJob)(JobIndex + 1);
        if (Input.Keyboard(Key.P).WentDown)
            (onJobKey ?? StartJob)(JobIndex - 1);
    }

    /// <summary>Seconds of the frame before.</summary>
    float pictureTook;

    /// <summary>The bench's seconds in each of the player's: fewer than one where pictures take long.</summary>
    public float TimeShare { get; private set; } = 1;

    public void Step(float dt)
    {
        bool puzzleOpen = MiniGames.IsOpen;
        Freeze(!puzzleOpen && Level != null && Flow.BenchCovered);
        // While a puzzle fades in, the bench still shows through.
        cam.Enabled = !(puzzleOpen && MiniGameView.Current is not { Covers: false }) && !Frozen && !Flow.BenchHidden;
        SyncBackdrop();
        if (puzzleOpen)
            return;

        // After a stall the bench loses time rather than jumping. Where every picture takes long, it would only crawl.
        float step = MathF.Min(dt, App.FrameRateTarget is >= 1 and <= 12 ? 0.1f : Maths.Clamp(pictureTook, 0.05f, 0.1f));
        (dt, pictureTook, TimeShare) = (step, dt, dt > 0 ? step / dt : 1);
        Guarded("the motions", dt, static (bench, dt) => bench.tw.Tick(dt));
        Guarded("the frame", dt, static (bench, dt) => bench.onFrame?.Invoke(dt));
        // Who opens a panel has thought of something else.
        if (Flow.BenchLocked)
            Level?.Errands.Drop();
        if (!Flow.LevelHeld && !Frozen)
        {
            Level?.away = Clock.UnscaledTime - lastInputAt > AwayAfter;
            Guarded("the level's tick", dt, static (bench, dt) => bench.Level?.Tick(dt));
            Level?.Watchdog.Watch(dt);
        }
        Guarded("the dish", dt, static (bench, dt) => bench.TickDish(dt));
        Guarded("the HUD", dt, static (bench, dt) => bench.TickHud(dt));
    }

    void TickHud(float dt)
    {
        if (Level == null)
            Driver.Tick(dt);
        Hud.Tick(dt);
    }

    void Guarded(string where, float dt, Action<BenchGame, float> stage)
    {
        using var span = BootMarks.Span(where);
        try
        {
            stage(this, dt);
        }
        catch (Exception fault)
        {
            Caught(where, fault);
        }
    }

    /// <summary>Reports a fault of the frame; one that comes back every frame is only counted between reports.</summary>
    public void Caught(string where, Exception fault)
    {
        if (caught.TryGetValue(where, out var last) && Clock.UnscaledTime - last.reportedAt < ReportEvery)
        {
            caught[where] = (last.reportedAt, last.repeats + 1);
            return;
        }
        string repeats = last.repeats > 0 ? $" (and {last.repeats} more times since the last report)" : "";
        Log.Error($"[frame] {where} threw{repeats}: the frame goes on", fault);
        caught[where] = (Clock.UnscaledTime, 0);
    }

    /// <summary>Where a fault was thrown, in one line.</summary>
    public static string FirstFrame(Exception fault) => fault.StackTrace?.Split('\n')[0].Trim() is { Length: > 0 } line ? line : "?";

    public void Pace()
    {
        bool input = ProbeTouch || HandActs || Input.MouseDelta != Vector2.Zero || Input.AnyKey;
        if (input)
            lastInputAt = Clock.UnscaledTime;
        Quality.FinishedRests(Level is { phase: Phase.Done, Finale.Rests: true, View.TurnsByHand: false });
        Quality.Frame(Clock.UnscaledDelta, judged: input && Speed.K == 1 && Level != null && !Frozen && !Flow.SceneBusy);

        int cap = Quality.FpsCap > 0 && Pacing.LowCapOk() ? Math.Min(Pacing.MaxFps, Quality.FpsCap) : Pacing.MaxFps;
        bool auto = Pacing.AutoFps();
        if (!auto && !(Pacing.RestOn() && Pacing.Rests()))
        {
            (Pacing.Resting, App.FrameRateTarget) = (false, cap);
            return;
        }

        bool puzzleOnPhone = Quality.Phone && MiniGames.IsOpen;
        bool mayRest = Pacing.RestOn() && Clock.UnscaledTime - lastInputAt > RestAfter;
        int rate = puzzleOnPhone ? (!input || auto ? 30 : Pacing.MaxFps) : mayRest ? RestingRate() : Pacing.MaxFps;
        if (Pacing.MaxFps > 0)
            rate = Math.Min(rate, Pacing.MaxFps);
        Pacing.Resting = rate < Pacing.MaxFps && !puzzleOnPhone;
        if (auto && Quality.Phone && Pacing.MaxFps <= 999)
            rate = ThermalCap.Cap(rate);
        App.FrameRateTarget = Math.Min(rate, cap);
    }

    /// <summary>The frame rate that is enough while the player is away.</summary>
    int RestingRate()
    {
        var (scenePlays, nudging) = (Flow.SceneBusy, Level?.Hints.Nudging == true);
        bool calm = Level?.Finale.ShowingOff != true && !scenePlays && (!tw.Busy || nudging) && !MiniGames.IsOpen;
        if (!calm)
        {
            bool waits = scenePlays && !tw.Busy && Flow.SceneWaits;
            return waits || (Quality.Phone && Level?.ToolWork == true) ? 30 : Pacing.MaxFps;
        }

        bool swaying = Level?.IdleOnly == true;
        bool lively = WorldFx.Sparkling || (Level?.Moving == true && !swaying);
        return nudging || lively || Flow.ListOpen ? 30 : swaying ? 20 : 12;
    }
}
