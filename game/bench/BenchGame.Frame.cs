namespace Velmora.Bench;

using Velmora.MiniGames;

// The bench's frame, each stage of it guarded, and the frame rate that it asks for.
public sealed partial class BenchGame
{
    /// <summary>Seconds without input before the frame rate may drop.</summary>
    public const float RestAfter = 10;

    /// <summary>Seconds between two reports of faults in one place.</summary>
    const float ReportEvery = 5;

    /// <summary>The player's choice of frame rate: automatic; one that may rest; and whether resting is switched on at all.</summary>
    public static Func<bool> AutoFps = () => true, Rests = () => false, RestOn = () => false;

    /// <summary>Whether a weak graphics tier may cap the frame rate.</summary>
    public static Func<bool> LowCapOk = () => false;
    public static int MaxFps = 60;

    /// <summary>A probe plays the bench: every frame counts as input, and no finger is let go behind its back.</summary>
    public static bool ProbeTouch;

    /// <summary>The flow's own work of each step.</summary>
    public Action<float>? onFrame;

    /// <summary>Starts the job that a developer's key asks for, in place of <see cref="StartJob"/>.</summary>
    public Action<int>? onJobKey;

    /// <summary>While true, the job stands still.</summary>
    public Func<bool>? holdLevel;

    /// <summary>An overlay covers the whole bench, so a still picture will do; the bench must not be drawn at all.</summary>
    public Func<bool>? benchCovered, benchHidden;

    /// <summary>For pacing: a list may scroll; the counter's scene plays; that scene waits for the player.</summary>
    public Func<bool>? listOpen, sceneBusy, sceneWaits;

    readonly Dictionary<string, (double reportedAt, int repeats)> caught = [];
    double lastInputAt;
    Rect lastSafe;

    /// <summary>The frame rate is held below <see cref="MaxFps"/> just now.</summary>
    public static bool Resting { get; private set; }

    static bool Holds(Func<bool>? condition) => condition?.Invoke() == true;

    protected override void OnTick()
    {
        if (manual || !booted)
            return;
        if (Screen.Width != screenW || Screen.Height != screenH || BenchWorld.SafeArea != lastSafe)
            Resize(Screen.Width, Screen.Height);

        Guarded("the input", 0, static (bench, _) => bench.ReadInput());
        WatchFingers();
        Guarded("the pacing", 0, static (bench, _) => bench.Pace());

        Speed.Advance(Clock.UnscaledDelta);
        for (int steps = Math.Max(1, Speed.K); steps > 0; steps--)
            Step(Clock.UnscaledDelta);

        if (Cheats.On && Level != null && CheatFab.Instance is not { IsOpen: true })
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

    public void Step(float dt)
    {
        bool puzzleOpen = MiniGames.IsOpen;
        Freeze(!puzzleOpen && Level != null && Holds(benchCovered));
        cam.Enabled = !puzzleOpen && !Frozen && !Holds(benchHidden);
        SyncBackdrop();
        if (puzzleOpen)
            return;

        // After a stall the bench loses time rather than jumping.
        dt = MathF.Min(dt, App.FrameRateTarget is >= 1 and <= 12 ? 0.1f : 0.05f);
        Guarded("the motions", dt, static (bench, dt) => bench.tw.Tick(dt));
        Guarded("the frame", dt, static (bench, dt) => bench.onFrame?.Invoke(dt));
        if (!Holds(holdLevel) && !Frozen)
        {
            Guarded("the level's tick", dt, static (bench, dt) => bench.Level?.Tick(dt));
            Level?.Watchdog.Watch(dt);
        }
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
        bool input = ProbeTouch || AnyTouch || Input.Mouse(MouseButton.Left).Pressed || Input.MouseDelta != Vector2.Zero;
        if (input)
            lastInputAt = Clock.UnscaledTime;
        Quality.Frame(Clock.UnscaledDelta, judged: input && Speed.K == 1 && Level != null && !Frozen && !Holds(sceneBusy));

        int cap = Quality.FpsCap > 0 && LowCapOk() ? Math.Min(MaxFps, Quality.FpsCap) : MaxFps;
        bool auto = AutoFps();
        if (!auto && !(RestOn() && Rests()))
        {
            (Resting, App.FrameRateTarget) = (false, cap);
            return;
        }

        bool puzzleOnPhone = Quality.Phone && MiniGames.IsOpen;
        bool mayRest = RestOn() && Clock.UnscaledTime - lastInputAt > RestAfter;
        int rate = puzzleOnPhone ? (!input || auto ? 30 : MaxFps) : mayRest ? RestingRate() : MaxFps;
        if (MaxFps > 0)
            rate = Math.Min(rate, MaxFps);
        Resting = rate < MaxFps && !puzzleOnPhone;
        if (auto && Quality.Phone && MaxFps <= 999)
            rate = ThermalCap.Cap(rate);
        App.FrameRateTarget = Math.Min(rate, cap);
    }

    /// <summary>The frame rate that is enough while the player is away.</summary>
    int RestingRate()
    {
        var (scenePlays, nudging) = (Holds(sceneBusy), Level?.Nudging == true);
        bool calm = Level?.Finale.ShowingOff != true && !scenePlays && (!tw.Busy || nudging) && !MiniGames.IsOpen;
        if (!calm)
        {
            bool waits = scenePlays && !tw.Busy && Holds(sceneWaits);
            return waits || (Quality.Phone && Level?.ToolWork == true) ? 30 : MaxFps;
        }

        bool swaying = Level?.IdleOnly == true;
        bool lively = WorldFx.Sparkling || (Level?.Moving == true && !swaying);
        return nudging || lively || Holds(listOpen) ? 30 : swaying ? 20 : 12;
    }
}
