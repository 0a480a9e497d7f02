namespace Velmora.MiniGames;

/// <summary>The host's audio module, as far as the mini-games use it: recorded sounds by key.</summary>
public interface ITakes
{
    /// <summary>Every key of the collection, in its own order.</summary>
    IReadOnlyList<string> Keys { get; }

    Clip? ClipOf(string key);

    /// <summary>Plays a key once, under the host's own sound switch.</summary>
    void Play(string key, float volume, float pitch);

    void StopAll(string key);
}
