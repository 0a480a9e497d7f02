/*
 * Polls the window's size and has Quality measure again when that size, or the engine's aspect,
 * stays out of step with the panel. OnTick sorts each reading into one of three cases: agreement
 * clears the counters, a new size starts a count, and a second equal reading in a row goes to
 * Correct. Correct limits the tries for each size, so a mismatch that measuring can't cure doesn't
 * repeat forever.
 */
namespace Velmora.Look;

/// <summary>Has <see cref="Quality"/> measure the panel again once the window has come to rest at another size.</summary>
public sealed class WindowWatch : Component
{
    const float Every = 0.5f;
    /// <summary>
    /// For a 1920x1080 window (1.778), an engine aspect of 1.76 passes and 1.75 doesn't.
    /// </summary>
    const float AspectTolerance = 0.02f;
    const int MaxTries = 3;

    double next;
    (int w, int h) seen, pending, triedAt;
    int pendingReads;
    int tries;
    ((int, int) Window, Vector2 Screen, (int, int) Panel, float Surface) lastLine;

    /// <summary>The window's size in pixels. On a desktop the surface always fills it.</summary>
    public Func<(int w, int h)> Read { get; set; } = static () => (Screen.Width, Screen.Height);

    public static void Boot() => new Node("Window watch").Add<WindowWatch>();

    protected override void OnTick()
    {
        if (Clock.UnscaledTime < next)
            return;
        next = Clock.UnscaledTime + Every;
        // A failed read comes back as 0x0 and is dropped below, which also keeps a zero height out
        // of the division.
        var size = TryRead();
        if (size.w < 1 || size.h < 1)
            return;

        LogChange(size);
        if (size == Quality.Panel && MathF.Abs(Screen.Aspect - (float)size.w / size.h) <= AspectTolerance)
            (pendingReads, tries, seen) = (0, 0, size);
        else if (size != pending)
            (pending, pendingReads) = (size, 1);
        else if (++pendingReads >= 2)
            Correct(size);
    }

    (int w, int h) TryRead()
    {
        try
        {
            return Read();
        }
        catch (Exception fault)
        {
            Log.Warn("[screen] window size: " + fault.Message);
            Enabled = false;
            return default;
        }
    }

    void LogChange((int w, int h) size)
    {
        var line = (size, Screen.Size, Quality.Panel, Quality.SurfaceShare);
        if (line == lastLine)
            return;
        lastLine = line;
        Log.Info($"[screen] window {size.w}x{size.h} · engine {Screen.Width}x{Screen.Height} · " +
            $"panel {Quality.Panel.w}x{Quality.Panel.h} · surface {Quality.SurfaceShare:0.00}");
    }

    void Correct((int w, int h) size)
    {
        // The count belongs to the size last tried, so one stray reading of another size doesn't
        // renew it.
        if (size != triedAt)
            (triedAt, tries) = (size, 0);
        if (tries >= MaxTries)
            return;
        // Two more equal readings must follow before the next try, so a lasting mismatch is tried
        // about 0.5, 1.5 and 2.5 seconds after it is first read.
        pendingReads = 0;
        tries++;
        Log.Info($"[screen] engine measures again (try {tries}): window {size.w}x{size.h}, was {seen.w}x{seen.h}, " +
            $"engine {Screen.Width}x{Screen.Height}");
        seen = size;
        Quality.Window(size.w, size.h);
    }
}
