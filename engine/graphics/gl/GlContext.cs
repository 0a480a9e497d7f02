using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Engine;

/// <summary>The one OpenGL context of the process and the window that it belongs to, which may never be shown.</summary>
sealed unsafe class GlContext
{
    const string OffScreenDriver = "offscreen";

    GlContext(SDL_Window* window)
    {
        Window = window;
        CanBeShown = SDL_GetCurrentVideoDriver() is not (OffScreenDriver or "dummy");
        Gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
    }

    GlContext(GL gl) => Gl = gl;

    public SDL_Window* Window { get; }
    public bool CanBeShown { get; }
    public GL Gl { get; }

    /// <summary>Why the last attempt failed.</summary>
    public static string Failure { get; private set; } = "";

    /// <summary>There is a display, but its driver has no such context.</summary>
    public static bool DisplayLacksIt { get; private set; }

    /// <param name="size">Asked once the displays are known. A driver draws the first frame at the size given here.</param>
    /// <param name="program">What the system calls the program: its windows are grouped under it.</param>
    public static GlContext? OnDisplay(Func<(int Width, int Height)> size, string? program = null)
    {
        // Left to probe for a Wayland display that isn't there, its library complains on the console.
        bool onlyX11 = OperatingSystem.IsLinux() && !IsSet("WAYLAND_DISPLAY") && !IsSet("SDL_VIDEO_DRIVER");
        return Create(onlyX11 ? "x11" : null, size, program);
    }

    /// <summary>Where there is no OpenGL without a display, as on Windows, a hidden window serves.</summary>
    public static GlContext? OffScreen() =>
        OperatingSystem.IsMacOS() && MacOffScreen.Open() is { } gl ? new GlContext(gl) : Create(OffScreenDriver, Tiny) ?? OnDisplay(Tiny);

    static (int Width, int Height) Tiny() => (16, 16);

    static bool IsSet(string variable) => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(variable));

    static GlContext? Create(string? driver, Func<(int Width, int Height)> size, string? program = null)
    {
        try
        {
            SDL_SetAppMetadata(program, null, program);
            SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
            // Left open, the game lets the screen go dark and lock itself as ever.
            SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
            if (driver is null)
                SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
            else
                SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, driver, SDL_HintPriority.SDL_HINT_OVERRIDE);
            if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
                return Fail(SDL_GetError());

            var (width, height) = size();
            var window = CreateWindow(width, height);
            if (window != null && SDL_GL_CreateContext(window) != null)
                return new GlContext(window);
            Fail(SDL_GetError());
            DisplayLacksIt = driver != OffScreenDriver;
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
            return null;
        }
        catch (DllNotFoundException fault)
        {
            return Fail(fault.Message.Split('\n')[0]);
        }
    }

    static SDL_Window* CreateWindow(int width, int height)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 4);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        const SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN
            | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        return SDL_CreateWindow("", width, height, flags);
    }

    static GlContext? Fail(string? why)
    {
        Failure = why ?? "no reason given";
        return null;
    }
}
