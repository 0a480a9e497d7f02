using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The program's life and its frame. There is one in a process; it can be stopped and started again.</summary>
public static class App
{
    static readonly TimeSpan PatienceAfterSignal = TimeSpan.FromSeconds(5);

    static long nextFrameAt;

    [field: Lasts(As.SetAtStart)] public static IHost Host { get; private set; } = new NoWindow();
    public static bool Running { get; private set; }
    public static bool Focused { get; private set; } = true;

    /// <summary>The player has put the game away (minimised it). Frames go on.</summary>
    public static bool Paused { get; private set; }

    /// <summary>Nobody is watching: there is no window, and the clock steps 1/60 s a frame.</summary>
    public static bool Headless => !Host.HasWindow;

    /// <summary>The program itself runs without a window. A test, whose host never has one, is no such run.</summary>
    public static bool Batch => Host is Window { HasWindow: false };

    /// <summary>A run for the rules alone: pictures that are drawn ahead only to be shown later may stay blank.</summary>
    public static bool Unseen => Host is NoWindow { Unseen: true };

    public static bool QuitRequested { get; private set; }
    public static int ExitCode { get; private set; }

    /// <summary>The real time at which the run ends by itself, from "-quitafter".</summary>
    [field: Lasts(As.SetAtStart)] public static double QuitAt { get; set; }

    /// <summary>Frames a second that <see cref="Run"/> doesn't exceed; 0 or less is no limit.</summary>
    public static int FrameRateTarget { get; set; } = 60;

    /// <summary>Before the start-up steps of every run. Listeners stay for the life of the process.</summary>
    public static event Action? Starting;

    /// <summary>
    /// After every run, when the scene is gone: the place to forget static state. Listeners stay for the life of the process.
    /// </summary>
    public static event Action? Stopped;

    // The listeners of the events below are dropped when the run ends.
    public static event Action? FrameBegan;
    public static event Action? BeforeDraw;
    public static event Action? AfterDraw;
    public static event Action<bool>? FocusChanged;
    public static event Action<bool>? PauseChanged;
    public static event Action? Quitting;

    /// <summary>A program's first line: another core compiles the code that its last launch needed, ahead of the main thread.</summary>
    public static void CompileAhead()
    {
        ProfileOptimization.SetProfileRoot(AppContext.BaseDirectory);
        ProfileOptimization.StartProfile("launch.profile");
    }

    /// <summary>Starts, runs frames until somebody quits, stops, and returns the exit code.</summary>
    public static int Run(IHost host, params StartStep[] steps)
    {
        Start(host, steps);
        using var shutDown = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitInOrder);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitInOrder);
        try
        {
            while (!QuitRequested)
            {
                Frame();
                if (Clock.FixedStep != null)
                    continue;
                using (FrameCost.Time(FramePart.Rest))
                    WaitForNextFrame();
            }
        }
        finally
        {
            Stop();
        }
        return ExitCode;
    }

    /// <summary>Makes the calling thread the main thread, opens the host and runs the steps in their order.</summary>
    public static void Start(IHost host, params StartStep[] steps)
    {
        if (Running)
            throw new InvalidOperationException("The engine is running already.");

        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        MainThread.Claim();
        Heap.ReturnLargeBlocks();
        Host = host;
        (Focused, Paused, QuitRequested, ExitCode, FrameRateTarget) = (true, false, false, 0, 60);
        host.Open();
        Running = true;
        Clock.Reset(fixedStep: host.HasWindow ? null : 1f / 60);
        QuitAt = Switches.Has("-quitafter") ? Switches.Float("-quitafter", 0) : double.PositiveInfinity;
        Raise(Starting);
        RunSteps(steps);
    }

    /// <summary>Runs start-up steps in their order. One that fails is logged and the rest still run, unless it asks to quit.</summary>
    public static void RunSteps(params StartStep[] steps)
    {
        foreach (var step in steps)
        {
            if (QuitRequested)
                return;
            try
            {
                step.Run();
            }
            catch (Exception fault)
            {
                Log.Error($"[start] {step.Name} failed: the game goes on without it", fault);
            }
        }
    }

    /// <summary>One frame, from top to bottom.</summary>
    public static void Frame()
    {
        FrameCost.NextFrame();
        using var whole = FrameCost.Time(FramePart.Whole);
        Host.Poll();
        FrameAfterPoll();
    }

    /// <summary>The rest of a frame. While the system keeps the program within a poll, the host draws with it.</summary>
    internal static void FrameAfterPoll()
    {
        Clock.Advance();
        Input.Advance();
        Raise(FrameBegan);
        MainThread.Drain();
        Saving.Tick();

        using (FrameCost.Time(FramePart.Ticks))
        {
            Scene.Tick();
            Routines.Step();
        }
        using (FrameCost.Time(FramePart.LateTicks))
            Scene.LateTick();

        Raise(BeforeDraw);
        Draw();
        Raise(AfterDraw);

        Routines.StepEndOfFrame();
        Scene.DestroyPending();
        if (Clock.Real >= QuitAt)
            Quit();
    }

    /// <summary>Ends the run after this frame. Once one has said that it failed, it stays failed.</summary>
    public static void Quit(int exitCode = 0)
    {
        QuitRequested = true;
        ExitCode = Math.Max(ExitCode, exitCode);
    }

    /// <summary>Tells everybody that the game quits, destroys the scene and closes the host.</summary>
    public static void Stop()
    {
        if (!Running)
            return;

        Host.Hide();
        Scene.Notify(static component => component.OnQuit());
        Raise(Quitting);
        Scene.Clear();
        Routines.Clear();
        Preferences.Flush();
        Saving.Close();
        Preferences.Reload();
        Raise(Stopped);

        FrameBegan = BeforeDraw = AfterDraw = Quitting = null;
        FocusChanged = PauseChanged = null;
        Shader.Globals.Clear();
        Resources.Clear();
        Input.Clear();
        Files.ReleaseDataFolder();
        Host.Close();
        MainThread.Release();
        Log.ForgetRepeats();
        Running = false;
    }

    public static void SetFocus(bool focused)
    {
        if (focused == Focused)
            return;
        Focused = focused;
        if (!focused)
            Input.ReleaseMouseAndKeys();
        Scene.Notify(component => component.OnFocus(focused));
        Raise(FocusChanged, focused);
    }

    public static void SetPaused(bool paused)
    {
        if (paused == Paused)
            return;
        Paused = paused;
        Scene.Notify(component => component.OnPause(paused));
        Raise(PauseChanged, paused);
    }

    /// <summary>Told to end by the system, the game first stores what it holds. One that hangs is ended all the same.</summary>
    static void QuitInOrder(PosixSignalContext signal)
    {
        MainThread.Post(() => Quit(1));
        signal.Cancel = SpinWait.SpinUntil(() => !Running, PatienceAfterSignal);
    }

    static void Draw()
    {
        try
        {
            Host.Draw();
        }
        catch (Exception fault)
        {
            Log.ErrorOnce("[graphics] a frame could not be drawn", fault);
        }
    }

    static void WaitForNextFrame()
    {
        if (FrameRateTarget <= 0)
            return;
        long now = Stopwatch.GetTimestamp();
        // A late frame is not made up for by hurrying the next ones.
        nextFrameAt = Math.Max(nextFrameAt + Stopwatch.Frequency / FrameRateTarget, now);
        Thread.Sleep(Stopwatch.GetElapsedTime(now, nextFrameAt));
    }

    static void Raise(Action? listeners) => Raise(listeners, 0, static (listener, _) => listener());

    static void Raise(Action<bool>? listeners, bool value) => Raise(listeners, value, static (listener, v) => listener(v));

    static void Raise<TListener, TValue>(TListener? listeners, TValue value, Action<TListener, TValue> call) where TListener : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                call(listener, value);
            }
            catch (Exception fault)
            {
                Log.ErrorOnce($"[frame] {listener.Method.DeclaringType?.Name}.{listener.Method.Name} threw", fault);
            }
        }
    }
}
