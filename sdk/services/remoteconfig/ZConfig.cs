namespace Tarvik.Services;

/// <summary>The values that the game server pushes. Until something delivers them, every record has its defaults.</summary>
public static class ZConfig
{
    static Func<Type, object?>? source;

    static ZConfig() => App.Stopped += () => (source, OnUpdateFromNet) = (null, null);

    /// <summary>Listeners are dropped when the run ends.</summary>
    public static event Action? OnUpdateFromNet;

    /// <summary>Until something has been delivered, every record holds its defaults.</summary>
    public static bool Delivered => source != null;

    public static T? Config<T>() where T : class, new() => source == null ? new T() : (T?)source(typeof(T));

    /// <summary>New values have arrived: from now on this function gives the filled record of a type.</summary>
    public static void Deliver(Func<Type, object?> records)
    {
        source = records;
        OnUpdateFromNet?.Invoke();
    }
}
