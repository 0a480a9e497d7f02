using SDL;
using static SDL.SDL_EventType;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// X11 tells nobody of a mouse button that is let go while its window is minimised. SDL goes on taking it for pressed, and keeps the next
/// press to itself: the display has to be asked for that.
/// </summary>
static unsafe class LostReleases
{
    /// <summary>What SDL takes for pressed although it has been let go, and what the display said before the events were read.</summary>
    [Lasts(As.Process)] static SDL_MouseButtonFlags lost, pressed;

    [Lasts(As.Process)] static bool possible;

    public static void BeforeEvents()
    {
        float x, y;
        // Of a release that it says now, SDL hears with these events if ever.
        pressed = possible ? SDL_GetGlobalMouseState(&x, &y) : (SDL_MouseButtonFlags)uint.MaxValue;
    }

    public static void Notice(in SDL_Event happened, float density)
    {
        if (happened.Type is SDL_EVENT_WINDOW_OCCLUDED or SDL_EVENT_WINDOW_FOCUS_LOST)
            possible = SDL_GetCurrentVideoDriver() == "x11";
        // The press was shorter than a frame.
        else if (happened.Type == SDL_EVENT_MOUSE_BUTTON_UP && lost.HasFlag(Flag((int)happened.button.Button)))
            Press((int)happened.button.Button, new Vector2(happened.button.x, happened.button.y), density);
    }

    public static void AfterEvents(SDL_Window* window, float density)
    {
        if (!possible)
            return;
        float x, y;
        int left, top, width, height;
        var now = SDL_GetGlobalMouseState(&x, &y);
        SDL_GetWindowPosition(window, &left, &top);
        SDL_GetWindowSize(window, &width, &height);
        var at = new Vector2(x - left, y - top);
        // A press that brings the window to the front is its own, too, as soon as it has the focus.
        var begun = App.Focused ? lost & now : 0;
        for (int button = 1; button <= 3; button++)
        {
            if (begun.HasFlag(Flag(button)) && new Rect(0, 0, width, height).Contains(at))
                Press(button, at, density);
        }
        var held = SDL_GetMouseState(null, null);
        (lost, possible) = (held & (lost | ~pressed) & ~begun, held != 0);
    }

    static SDL_MouseButtonFlags Flag(int button) => (SDL_MouseButtonFlags)(1u << (button - 1));

    static void Press(int button, Vector2 at, float density) => WindowEvents.Handle(
        new() { button = new() { type = SDL_EVENT_MOUSE_BUTTON_DOWN, button = (byte)button, x = at.X, y = at.Y, timestamp = SDL_GetTicksNS() } }, density);
}
