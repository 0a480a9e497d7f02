namespace Tarvik.Services;

/// <summary>A record of values that the game server may override: each public field is a key, the constructor gives its default.</summary>
public abstract class ZConfigCms
{
    /// <summary>Called when the server has sent new values.</summary>
    public abstract void OnData();
}
