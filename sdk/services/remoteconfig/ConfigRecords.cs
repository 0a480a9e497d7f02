using System.Collections.Concurrent;

namespace Tarvik.Services.RemoteConfig;

/// <summary>
/// Fills records from a flat map of values: each public field takes the value of its name, and the constructor gives the rest. A record is
/// kept until the map changes. Any thread may ask.
/// </summary>
public sealed class ConfigRecords(Func<Dictionary<string, object?>> map)
{
    readonly LazyVal<string> json = new(() => map().ToJson());

    // A record that is still being filled from the old map goes into the old cache.
    volatile ConcurrentDictionary<Type, object> cache = new();

    public T Get<T>() where T : class, new() => (T)cache.GetOrAdd(typeof(T), static (_, records) => records.Create<T>(), this);

    /// <summary>Records that were handed out keep their values.</summary>
    public void Forget()
    {
        json.Reset();
        cache = new();
    }

    // One value that doesn't fit leaves all of its record at the defaults: half a configuration may be worse than none.
    T Create<T>() where T : class, new()
    {
        try
        {
            return json.Value.JsonToObj<T>() ?? new T();
        }
        catch (Exception)
        {
            return new T();
        }
    }
}

/// <summary>Every key that a record of the game declares, with the value that holds now, and whatever else was delivered.</summary>
public static class ConfigKeys
{
    public static Dictionary<string, object?> Table(Type marker, Dictionary<string, object?> delivered)
    {
        var table = new Dictionary<string, object?>();
        foreach (var type in ZReflection.Instance.GetConcreteTypes(marker))
            table.AddAll(DefaultsOf(type));
        table.AddAll(delivered);
        return table;
    }

    static Dictionary<string, object?> DefaultsOf(Type record)
    {
        try
        {
            return Activator.CreateInstance(record).ToJson().JsonToObj<Dictionary<string, object?>>() ?? [];
        }
        catch (Exception)
        {
            return [];
        }
    }
}
