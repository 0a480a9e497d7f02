using static SDL.SDL3;

namespace Engine;

/// <summary>Shows a web page in the player's browser.</summary>
public static class Browser
{
    static Browser() => App.Stopped += () => Opened = null;

    /// <summary>
    /// Each address that was let through; without a window, that is all that happens. Listeners are dropped when the run ends.
    /// </summary>
    public static event Action<string>? Opened;

    /// <summary>The system's opener would start a program or a file just as readily, so only absolute https addresses count.</summary>
    public static bool Accepts(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var link) && link is { Scheme: "https", Host.Length: > 0 };

    public static bool Open(string? address)
    {
        if (!Accepts(address))
        {
            Log.Warn("[browser] a link that is no https address was not opened");
            return false;
        }
        string escaped = new Uri(address!).AbsoluteUri;
        Opened?.Invoke(escaped);
        if (App.Headless || SDL_OpenURL(escaped))
            return true;
        Log.Warn($"[browser] the link could not be opened: {SDL_GetError()}");
        return false;
    }
}
