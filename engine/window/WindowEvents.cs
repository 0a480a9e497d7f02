using SDL;
using static SDL.SDL_EventType;
using static SDL.SDL_Keycode;

namespace Engine;

/// <summary>Hands what the window hears to <see cref="Input"/> and <see cref="App"/>.</summary>
static class WindowEvents
{
    /// <summary>
    /// In nanoseconds, from press to press: no hand clicks again as soon. From release to press it may be no time at all, since a touch pad
    /// lets go of one tap only as the next ends.
    /// </summary>
    const ulong Echo = 50_000_000;

    /// <summary>In seconds. All that happens in one frame is heard at once: in a longer one, a hand may have clicked twice.</summary>
    const double QuickFrame = 0.04;

    static readonly Dictionary<(SDL_TouchID, SDL_FingerID), int> fingers = [];
    static int lastFinger;
    static SDL_MouseButtonEvent lastPress;

    /// <summary>The window is minimised. An advert pauses the game, too, and isn't over when the window is maximised or resized.</summary>
    static bool putAway;

    static WindowEvents() => App.Stopped += () => putAway = false;

    /// <param name="density">Pixels for each of the window's own units.</param>
    public static void Handle(in SDL_Event happened, float density)
    {
        switch (happened.Type)
        {
            case SDL_EVENT_QUIT or SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                App.Quit();
                break;
            case SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EVENT_WINDOW_FOCUS_LOST:
                App.SetFocus(happened.Type == SDL_EVENT_WINDOW_FOCUS_GAINED);
                break;
            case SDL_EVENT_WINDOW_MINIMIZED or SDL_EVENT_WINDOW_RESTORED or SDL_EVENT_WINDOW_MAXIMIZED:
                PutAway(happened.Type == SDL_EVENT_WINDOW_MINIMIZED);
                break;
            // Wayland tells no program that it was minimised, only that it can't be seen.
            case SDL_EVENT_WINDOW_OCCLUDED or SDL_EVENT_WINDOW_EXPOSED when SDL3.SDL_GetCurrentVideoDriver() == "wayland":
                PutAway(happened.Type == SDL_EVENT_WINDOW_OCCLUDED);
                break;
            case SDL_EVENT_MOUSE_MOTION:
                Input.ReportMouseMove(FromTopLeft(new Vector2(happened.motion.x, happened.motion.y) * density));
                break;
            case SDL_EVENT_MOUSE_BUTTON_DOWN when IsEcho(happened.button):
                break;
            case SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EVENT_MOUSE_BUTTON_UP when ButtonOf(happened.button.Button) is { } button:
                if (happened.Type == SDL_EVENT_MOUSE_BUTTON_DOWN)
                    lastPress = happened.button;
                Input.ReportMouseMove(FromTopLeft(new Vector2(happened.button.x, happened.button.y) * density));
                Input.ReportMouseButton(button, happened.Type == SDL_EVENT_MOUSE_BUTTON_DOWN, Ago(happened));
                break;
            case SDL_EVENT_MOUSE_WHEEL:
                Input.ReportWheel(happened.wheel.y);
                break;
            case SDL_EVENT_KEY_DOWN or SDL_EVENT_KEY_UP when KeyOf(happened.key.key) is { } key:
                Input.ReportKey(key, happened.Type == SDL_EVENT_KEY_DOWN);
                break;
            case SDL_EVENT_FINGER_DOWN or SDL_EVENT_FINGER_MOTION or SDL_EVENT_FINGER_UP or SDL_EVENT_FINGER_CANCELED:
                ReportFinger(happened.tfinger, Ago(happened));
                break;
            case SDL_EVENT_AUDIO_DEVICE_ADDED when !happened.adevice.recording:
                Mixer.OutputAdded();
                break;
            case SDL_EVENT_AUDIO_DEVICE_REMOVED when !happened.adevice.recording:
                Mixer.OutputRemoved();
                break;
        }
    }

    public static unsafe void ReportCursor(float density)
    {
        float x, y;
        SDL3.SDL_GetMouseState(&x, &y);
        Input.ReportMouseMove(FromTopLeft(new Vector2(x, y) * density));
    }

    static void PutAway(bool away)
    {
        if (putAway == away)
            return;
        putAway = away;
        App.SetPaused(away);
    }

    static void ReportFinger(in SDL_TouchFingerEvent finger, double ago)
    {
        var key = (finger.touchID, finger.fingerID);
        // A laptop's touch pad reports its fingers too, but they are not on the picture.
        bool onPad = SDL3.SDL_GetTouchDeviceType(finger.touchID) > SDL_TouchDeviceType.SDL_TOUCH_DEVICE_DIRECT;
        if (finger.type == SDL_EVENT_FINGER_DOWN && !onPad)
            fingers.TryAdd(key, ++lastFinger);
        if (!fingers.TryGetValue(key, out int id))
            return;

        bool pressed = finger.type is SDL_EVENT_FINGER_DOWN or SDL_EVENT_FINGER_MOTION;
        Input.ReportTouch(id, FromTopLeft(new Vector2(finger.x, finger.y) * Screen.Size), pressed, ago);
        if (!pressed)
            fingers.Remove(key);
    }

    /// <summary>
    /// Under X11, SDL hears of a click from the mouse itself, and again as soon as the window manager lets it through. It takes the second
    /// for another click when the first is over by then.
    /// </summary>
    static bool IsEcho(in SDL_MouseButtonEvent press) =>
        press.button == lastPress.button && press.timestamp - lastPress.timestamp < Echo && Clock.Real - Clock.UnscaledTime < QuickFrame;

    static double Ago(in SDL_Event happened) => (SDL3.SDL_GetTicksNS() - happened.common.timestamp) / 1e9;

    static Vector2 FromTopLeft(Vector2 pixels) => new(pixels.X, Screen.Height - pixels.Y);

    static MouseButton? ButtonOf(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => MouseButton.Left,
        SDLButton.SDL_BUTTON_RIGHT => MouseButton.Right,
        SDLButton.SDL_BUTTON_MIDDLE => MouseButton.Middle,
        _ => null,
    };

    static Key? KeyOf(SDL_Keycode code) => code switch
    {
        >= SDLK_A and <= SDLK_Z => Key.A + (int)(code - SDLK_A),
        >= SDLK_0 and <= SDLK_9 => Key.D0 + (int)(code - SDLK_0),
        SDLK_KP_0 => Key.D0,
        >= SDLK_KP_1 and <= SDLK_KP_9 => Key.D1 + (int)(code - SDLK_KP_1),
        SDLK_LEFT => Key.Left,
        SDLK_RIGHT => Key.Right,
        SDLK_UP => Key.Up,
        SDLK_DOWN => Key.Down,
        SDLK_SPACE => Key.Space,
        SDLK_RETURN or SDLK_KP_ENTER => Key.Enter,
        SDLK_ESCAPE => Key.Escape,
        SDLK_TAB => Key.Tab,
        SDLK_BACKSPACE => Key.Backspace,
        SDLK_LSHIFT or SDLK_RSHIFT => Key.Shift,
        SDLK_LCTRL or SDLK_RCTRL => Key.Control,
        SDLK_LALT or SDLK_RALT => Key.Alt,
        _ => null,
    };
}
