using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The host of a game that is played: a window if there is a display, else ("-headless" too) nothing but the pictures that are asked
/// for. It opens at the size that the player last gave it; "-size W H" sets another. Each "-shotat S FILE" saves a screenshot after S
/// seconds.
/// </summary>
/// <param name="title">The system's name for the program, too.</param>
/// <param name="icon">An icon file, if there is one.</param>
public sealed unsafe class Window(string title, string? icon = null) : IHost
{
    const float ShareOfDisplayHeight = 0.9f;
    const int LeastWidth = 300, LeastHeight = 480;

    /// <summary>Unseen, no display limits the pictures' size, only the memory.</summary>
    const int MostUnseen = 4096;

    /// <summary>Of a window as large as the display allows, before the system scales it.</summary>
    const int TitleBar = 40;

    const string WidthKey = "window.width", HeightKey = "window.height";

    readonly List<(double Seconds, string File)> shots = [];
    SDL_Window* window;
    bool shown;
    (int Width, int Height) shownAt;

    public bool HasWindow => window != null;

    /// <summary>A person sits before a display that the game can't draw on.</summary>
    public bool LacksGraphics { get; private set; }

    /// <summary>Whether a frame waits for the display, which spares it tearing.</summary>
    public bool VerticalSync
    {
        get;
        set
        {
            field = value;
            if (HasWindow)
                SDL_GL_SetSwapInterval(value ? 1 : 0);
        }
    } = true;

    /// <summary>An advert over the game pauses it too, and must be seen.</summary>
    bool IsMinimised => SDL_GetWindowFlags(window).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED);

    /// <summary>In its own units, not in pixels.</summary>
    (int Width, int Height) Size
    {
        get
        {
            int width, height;
            SDL_GetWindowSize(window, &width, &height);
            return (width, height);
        }
    }

    public void Open()
    {
        ReadShots();
        var asked = AskedSize();
        var (width, height) = asked ?? (Screen.DefaultWidth, Screen.DefaultHeight);
        Screen.Resize(Math.Min(width, MostUnseen), Math.Min(height, MostUnseen));
        if (Switches.Has("-headless"))
            return;

        if (Gpu.Context is null && GlContext.OnDisplay(FirstSize, title) is { } context)
            Gpu.Adopt(context);
        if (Gpu.Context is { CanBeShown: true })
            Prepare(Gpu.Context.Window);
        else
        {
            LacksGraphics = GlContext.DisplayLacksIt;
            Log.Info($"[window] none can be opened ({(Gpu.Context is null ? GlContext.Failure : "no display")}): the game runs unseen");
        }

        (int, int) FirstSize() => (asked ?? KeptSize()) is { } size ? WithinDisplay(size) : FittedToDisplay();
    }

    public void Poll()
    {
        if (!HasWindow)
            return;
        FrameTiming.FrameBegins();
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
            WindowEvents.Handle(happened, SDL_GetWindowPixelDensity(window));
        MeasureScreen();
    }

    public void Draw()
    {
        if (HasWindow && !IsMinimised)
        {
            FrameTiming.DrawingBegins();
            var picture = Display.Draw();
            if (!shown)
                Show(picture);
            Gpu.CopyToWindow(picture);
            FrameTiming.DrawingEnds();
            using (FrameCost.Time(FramePart.Present))
                SDL_GL_SwapWindow(window);
        }
        while (shots is [var (seconds, file), ..] && Clock.Real >= seconds)
        {
            shots.RemoveAt(0);
            if (Display.SaveScreenshot(file))
                Log.Info($"[window] saved {file}");
        }
    }

    public void Hide()
    {
        if (!HasWindow)
            return;
        if (shown)
            KeepSize();
        shown = false;
        SDL_HideWindow(window);
    }

    // The context outlives the run, and with it all that was sent to the card.
    public void Close()
    {
        Hide();
        window = null;
    }

    static (int Width, int Height)? KeptSize()
    {
        int width = Preferences.GetInt(WidthKey), height = Preferences.GetInt(HeightKey);
        // Another game may still be writing there: the rest is read once the folder belongs to this one.
        Preferences.Reload();
        return width >= LeastWidth && height >= LeastHeight ? (width, height) : null;
    }

    /// <summary>Only what the player has made of it: neither the size that it was shown at, nor that of a whole screen.</summary>
    void KeepSize()
    {
        const SDL_WindowFlags SystemsOwn =
            SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;
        if (Size == shownAt || (SDL_GetWindowFlags(window) & SystemsOwn) != 0)
            return;
        Preferences.Set(WidthKey, Size.Width);
        Preferences.Set(HeightKey, Size.Height);
    }

    static (int Width, int Height)? AskedSize()
    {
        if (!Switches.Has("-size"))
            return null;
        if (int.TryParse(Switches.Value("-size"), out int width) & int.TryParse(Switches.Value("-size", 1), out int height)
            && width > 0 && height > 0)
            return (width, height);
        Log.Warn("[window] -size wants a width and a height in pixels");
        return null;
    }

    static (int Width, int Height) WithinDisplay((int Width, int Height) asked)
    {
        SDL_Rect usable;
        var display = SDL_GetPrimaryDisplay();
        return SDL_GetDisplayUsableBounds(display, &usable) ? Within((usable.w, usable.h), SDL_GetDisplayContentScale(display), asked) : asked;
    }

    /// <summary>The largest that fits, with its title bar in reach.</summary>
    internal static (int Width, int Height) Within((int Width, int Height) usable, float scale, (int Width, int Height) asked) =>
        asked.Width <= usable.Width && asked.Height <= usable.Height ? asked
        : (Math.Min(asked.Width, usable.Width), Math.Min(asked.Height, usable.Height - (int)(TitleBar * Math.Max(scale, 1))));

    static (int Width, int Height) FittedToDisplay()
    {
        SDL_Rect usable;
        int height = SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &usable)
            ? (int)(usable.h * ShareOfDisplayHeight) : Screen.DefaultHeight;
        return (height * Screen.DefaultWidth / Screen.DefaultHeight, height);
    }

    void Prepare(SDL_Window* hidden)
    {
        window = hidden;
        SDL_SetWindowPosition(window, (int)SDL_WINDOWPOS_CENTERED, (int)SDL_WINDOWPOS_CENTERED);
        SDL_SetWindowTitle(window, title);
        if (icon != null)
            WindowIcon.Put(window, icon);
        // A finger must not arrive a second time as the mouse, and the click that brings the window to the front counts.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");

        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        if (mode != null && mode->refresh_rate > 0)
            Screen.RefreshRate = mode->refresh_rate;
        Screen.Dpi = 96 * Math.Max(SDL_GetWindowDisplayScale(window), 1);
        MeasureScreen();

        // A size that was asked for, or that the display allows, is never too small.
        SDL_SetWindowMinimumSize(window, Math.Min(Size.Width, LeastWidth), Math.Min(Size.Height, LeastHeight));
    }

    /// <summary>The window appears with its first picture: until then it could only be black.</summary>
    void Show(RenderTarget first)
    {
        shown = true;
        // The card does all its slow first work unseen.
        Gpu.CopyToWindow(first);
        Gpu.Finish();
        SDL_ShowWindow(window);
        SDL_SyncWindow(window);
        shownAt = Size;
        SDL_GL_SetSwapInterval(VerticalSync ? 1 : 0);
    }

    void MeasureScreen()
    {
        int width, height, heightBefore = Screen.Height;
        if (SDL_GetWindowSizeInPixels(window, &width, &height))
            Screen.Resize(width, height);
        // The cursor keeps its distance from the top, but points count from the bottom.
        if (Screen.Height != heightBefore && Input.ByMouse)
            WindowEvents.ReportCursor(SDL_GetWindowPixelDensity(window));
    }

    void ReadShots()
    {
        shots.Clear();
        foreach (string[] values in Switches.Each("-shotat"))
        {
            if (values is [var time, var file, ..] && double.TryParse(time, out double seconds))
                shots.Add((seconds, file));
            else
                Log.Warn("[window] -shotat wants a time in seconds and a file");
        }
        shots.Sort();
    }
}
