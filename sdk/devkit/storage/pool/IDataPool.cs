namespace Tarvik.Devkit;

/// <summary>
/// Small facts by key, for any thread. They live in memory and are stored every five minutes, when the app stops, and on
/// <see cref="TrySync"/>. A value that doesn't parse as the asked type counts as missing.
/// </summary>
public interface IDataPool : IMySingleton
{
    T GetOrDefault<T>(string key, T defaultValue);

    T GetOrSet<T>(string key, T valueIfNotExist);

    bool HasKey(string key);

    /// <summary>Atomic for the key; null stands for a missing value, both ways. The function may run more than once.</summary>
    T? Compute<T>(string key, Func<T?, T?>? function) where T : class;

    T? Compute<T>(string key, Func<T?, T?>? function) where T : struct;

    void Save<T>(string key, T value);

    void Delete(string key);

    /// <summary>Stores the pool now; false, without waiting, when another thread is doing so.</summary>
    bool TrySync();
}
