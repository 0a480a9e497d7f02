namespace Velmora.MiniGames;

public enum PointerAct { Move, Down, Up }

/// <summary>A web page with the files of one folder, and no way to anything else. Its calls belong to the main thread.</summary>
public interface IWebView : IDisposable
{
    /// <summary>What the page shows now; none before its first picture.</summary>
    Texture? Picture { get; }

    void Resize(int width, int height);

    void Run(string script);

    /// <summary>In pixels of the page, from its top left.</summary>
    void Point(Vector2 at, PointerAct act);
}

/// <summary>What a page and its view have to say. The two failures arrive on the main thread, a message on any.</summary>
public interface IWebViewOwner
{
    void OnMessage(string action, string? data);

    void OnLoadError(string code, string message);

    void OnProcessEnded();
}
