using static SDL.SDL3;

namespace Engine;

/// <summary>The system's clipboard. Without a window, what is copied stays in the game.</summary>
public static class Clipboard
{
    static string copied = "";

    static Clipboard() => App.Stopped += () => copied = "";

    public static string Text
    {
        get => App.Headless ? copied : SDL_GetClipboardText() ?? "";
        set
        {
            copied = value;
            if (!App.Headless && !SDL_SetClipboardText(value))
                Log.Warn($"[window] the clipboard took nothing: {SDL_GetError()}");
        }
    }
}
