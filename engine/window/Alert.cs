using static SDL.SDL3;

namespace Engine;

/// <summary>The system's own box, for what a player must know when the game can't show it.</summary>
public static unsafe class Alert
{
    static Alert() => App.Stopped += () => Shown = null;

    /// <summary>Each text; where the run never has a window, that is all that happens. Listeners are dropped when the run ends.</summary>
    public static event Action<string>? Shown;

    /// <summary>Returns when it has been read.</summary>
    public static void Show(string title, string text)
    {
        Shown?.Invoke(text);
        if (App.Host is not Window)
            return;
        if (!SDL_ShowSimpleMessageBox(SDL.SDL_MessageBoxFlags.SDL_MESSAGEBOX_WARNING, title, text, null))
            Log.Warn($"[window] this could not be shown ({SDL_GetError()}): {text}");
    }
}
