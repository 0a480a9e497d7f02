using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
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
    /// <summary>Of a first window: what it takes of the display's width and height at most, and its width by its height.</summary>
    const float ShareOfDisplay = 0.9f, Proportion = 1.6f;

    /// <summary>A first window's height where every pixel is dear.</summary>
    const int MostWithoutCard = 800;

    const int LeastWidth = 300, LeastHeight = 300;

    /// <summary>Unseen, no display limits the pictures' size, only the memory.</summary>
    const int MostUnseen = 4096;

    /// <summary>Of a window as large as the display allows, before the system scales it.</summary>
    const int TitleBar = 40;

    /// <summary>So many frames a driver goes on drawing at the old size of a window that was maximised as it was shown.</summary>
    const int FramesToMeasure = 3;

    const string Maximised = "maximised";
    const SDL_WindowFlags WholeScreen = SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;

    readonly List<(double Seconds, string File)> shots = [];
    SDL_Window* window;
    bool shown, polling;

    /// <summary>As the window was shown, and as it was last seen: a minimised one no longer tells.</summary>
    Shape shownAs, lastSeen;

    /// <summary>Pixels that a window will have that is maximised as it is shown: its first picture is drawn for them.</summary>
    (int Width, int Height)? awaited;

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

    /// <summary>
    /// Not among the preferences: it is read before the data folder is this game's own, and whoever reads those first must note whether
    /// they were damaged.
    /// </summary>
    static string SizeFile => Files.InData("window.size");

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
        var kept = asked == null ? KeptShape() : null;
        var (width, height) = asked ?? (Screen.DefaultWidth, Screen.DefaultHeight);
        Screen.Resize(Math.Min(width, MostUnseen), Math.Min(height, MostUnseen));
        if (Switches.Has("-headless"))
            return;

        if (Gpu.Context is null && GlContext.OnDisplay(FirstSize, title) is { } context)
        {
            Gpu.Adopt(context);
            if (Gpu.IsSoftware && context.CanBeShown && asked == null && kept == null)
                SparePixels(context.Window);
        }
        if (Gpu.Context is { CanBeShown: true })
            Prepare(Gpu.Context.Window, kept?.Maximised == true);
        else
        {
            LacksGraphics = GlContext.DisplayLacksIt;
            Log.Info($"[window] none can be opened ({(Gpu.Context is null ? GlContext.Failure : "no display")}): the game runs unseen");
        }

        (int, int) FirstSize() => (asked ?? kept?.Size) is { } size ? WithinDisplay(size) : FittedToDisplay();
    }

    public void Poll()
    {
        if (!HasWindow)
            return;
        FrameTiming.FrameBegins();
        polling = true;
        LostReleases.BeforeEvents();
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
        {
            LostReleases.Notice(happened, SDL_GetWindowPixelDensity(window));
            WindowEvents.Handle(happened, SDL_GetWindowPixelDensity(window));
        }
        LostReleases.AfterEvents(window, SDL_GetWindowPixelDensity(window));
        polling = false;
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
            lastSeen = Seen();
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
            KeepShape();
        shown = false;
        SDL_RemoveEventWatch(&DrawWhileDragged, 0);
        SDL_HideWindow(window);
    }

    // The context outlives the run, and with it all that was sent to the card.
    public void Close()
    {
        Hide();
        window = null;
    }

    /// <summary>
    /// Windows and macOS keep the program in a loop of their own, within the poll, for as long as the player moves the window or drags its
    /// edge. They only ask it now and then to draw.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool DrawWhileDragged(nint _, SDL_Event* happened)
    {
        if (happened->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && happened->window.data1 == 1
            && App.Host is Window { polling: true, shown: true } host)
        {
            host.polling = false;
            host.MeasureScreen();
            App.FrameAfterPoll();
            FrameTiming.FrameBegins();
            host.polling = true;
        }
        return true;
    }

    static Shape? KeptShape() =>
        Files.Read(SizeFile, Encoding.UTF8.GetString)?.Split(' ') is [var width, var height, .. var more] && SizeOf(width, height) is { } size
        && size.Width >= LeastWidth && size.Height >= LeastHeight ? new(size, more is [Maximised]) : null;

    /// <summary>Only what the player has made of it, not how it was shown.</summary>
    void KeepShape()
    {
        // The game may end in the very frame in which the player lets go of the window's edge.
        SDL_PumpEvents();
        if (!IsMinimised)
            lastSeen = Seen();
        var ((width, height), maximised) = lastSeen;
        if (lastSeen != shownAs)
            Saving.Try("the window's size", () => Files.Write(SizeFile, $"{width} {height}{(maximised ? $" {Maximised}" : "")}"));
    }

    /// <summary>A maximised window keeps the size that it goes back to.</summary>
    Shape Seen() => (SDL_GetWindowFlags(window) & WholeScreen) != 0 ? lastSeen with { Maximised = true } : new(Size, false);

    static (int Width, int Height)? AskedSize()
    {
        if (!Switches.Has("-size"))
            return null;
        var size = SizeOf(Switches.Value("-size"), Switches.Value("-size", 1));
        if (size == null)
            Log.Warn("[window] -size wants a width and a height in pixels");
        return size;
    }

    static (int Width, int Height)? SizeOf(string? width, string? height) =>
        int.TryParse(width, out int wide) & int.TryParse(height, out int high) && wide > 0 && high > 0 ? (wide, high) : null;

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
        return SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &usable)
            ? FittedTo((usable.w, usable.h)) : (Screen.DefaultWidth, Screen.DefaultHeight);
    }

    internal static (int Width, int Height) FittedTo((int Width, int Height) usable)
    {
        float height = ShareOfDisplay * Math.Min(usable.Height, usable.Width / Proportion);
        return ((int)(height * Proportion), (int)height);
    }

    /// <summary>Whether there is a card is known only once the window has been made.</summary>
    void SparePixels(SDL_Window* hidden)
    {
        int width, height;
        SDL_GetWindowSize(hidden, &width, &height);
        if (height <= MostWithoutCard)
            return;
        SDL_SetWindowSize(hidden, (int)(MostWithoutCard * Proportion), MostWithoutCard);
        SDL_SyncWindow(hidden);
        // Else the driver would draw the first frame at the old size.
        SDL_GL_SwapWindow(hidden);
    }

    void Prepare(SDL_Window* hidden, bool maximised)
    {
        window = hidden;
        lastSeen = new(Size, false);
        SDL_SetWindowPosition(window, (int)SDL_WINDOWPOS_CENTERED, (int)SDL_WINDOWPOS_CENTERED);
        SDL_SetWindowTitle(window, title);
        if (icon != null)
            WindowIcon.Put(window, icon);
        // A finger must not arrive a second time as the mouse, nor a pen, which is aimed as exactly as one, also as a finger. The click that
        // brings the window to the front counts.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        SDL_AddEventWatch(&DrawWhileDragged, 0);

        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        if (mode != null && mode->refresh_rate > 0)
            Screen.RefreshRate = mode->refresh_rate;
        Screen.Dpi = 96 * Math.Max(SDL_GetWindowDisplayScale(window), 1);
        MeasureScreen();

        // A size that was asked for, or that the display allows, is never too small.
        SDL_SetWindowMinimumSize(window, Math.Min(Size.Width, LeastWidth), Math.Min(Size.Height, LeastHeight));
        // Hidden, it waits with that until it is shown.
        if (!maximised)
            return;
        SDL_MaximizeWindow(window);
        var (width, height) = WithinDisplay((int.MaxValue, int.MaxValue));
        float density = SDL_GetWindowPixelDensity(window);
        awaited = ((int)(width * density), (int)(height * density));
        MeasureScreen();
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
        for (int frame = 0; awaited != null && frame < FramesToMeasure; frame++)
        {
            Gpu.CopyToWindow(first);
            SDL_GL_SwapWindow(window);
        }
        awaited = null;
        shownAs = lastSeen = Seen();
        SDL_GL_SetSwapInterval(VerticalSync ? 1 : 0);
    }

    void MeasureScreen()
    {
        int width, height, heightBefore = Screen.Height;
        if (awaited is { } size)
            Screen.Resize(size.Width, size.Height);
        else if (SDL_GetWindowSizeInPixels(window, &width, &height))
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

    /// <param name="Size">Of a maximised window, the one that it goes back to.</param>
    readonly record struct Shape((int Width, int Height) Size, bool Maximised);
}
