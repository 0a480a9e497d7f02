namespace Tarvik.Services.RemoteConfig;

/// <summary>
/// A record of values that the gateway may override: each public field is a key, the constructor gives its default. All records share one
/// set of keys.
/// </summary>
[ZReflection]
public interface ITarvikConfig;

/// <summary>A service that is told when new values have arrived, on the thread that brought them.</summary>
public interface IConfigUpdatedReact : IMySingleton
{
    void OnConfigUpdated();
}

/// <summary>One that only forgets what it worked out from the old values. It comes before the others.</summary>
public interface IConfigCacheReset;
