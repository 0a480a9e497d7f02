namespace Tarvik.Services.RemoteConfigCms;

/// <summary>Like <see cref="RemoteConfig.ITarvikConfig"/>, for the values that the game server pushes.</summary>
[ZReflection]
public interface ITarvikConfigCms;

/// <summary>A record of values that the game server may override: each public field is a key, the constructor gives its default.</summary>
public abstract class ZConfigCms : ITarvikConfigCms
{
    /// <summary>Called on a record of its own when the server has sent new values.</summary>
    public abstract void OnData();
}

/// <summary>A service that is told when the server has pushed new values.</summary>
public interface IConfigUpdatedReact : IMySingleton
{
    void OnConfigUpdated();
}
