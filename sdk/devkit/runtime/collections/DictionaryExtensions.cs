namespace Tarvik.Devkit;

/// <summary>Updates of a plain map that can be chained.</summary>
public static class DictionaryExtensions
{
    public static Dictionary<TK, TV> Put<TK, TV>(this Dictionary<TK, TV> dict, TK key, TV value) where TK : notnull
    {
        dict[key] = value;
        return dict;
    }

    public static Dictionary<TK, TV> PutIfAbsent<TK, TV>(this Dictionary<TK, TV> dict, TK key, TV value) where TK : notnull
    {
        dict.TryAdd(key, value);
        return dict;
    }

    public static Dictionary<TK, TV> PutIfNotNull<TK, TV>(this Dictionary<TK, TV> dict, TK key, TV? value) where TK : notnull =>
        value is null ? dict : dict.Put(key, value);

    public static Dictionary<TK, TV> PutIfAbsentAndNotNull<TK, TV>(this Dictionary<TK, TV> dict, TK key, TV? value) where TK : notnull =>
        value is null ? dict : dict.PutIfAbsent(key, value);

    /// <summary>Entries with equal keys are replaced.</summary>
    public static TMap AddAll<TMap, TK, TV>(this TMap dict, IEnumerable<KeyValuePair<TK, TV>> dictToAdd) where TMap : IDictionary<TK, TV>
    {
        foreach (var (key, value) in dictToAdd)
            dict[key] = value;
        return dict;
    }

    public static TV GetOrAdd<TK, TV>(this Dictionary<TK, TV> dict, TK key, TV value) where TK : notnull => dict.PutIfAbsent(key, value)[key];

    public static TV GetOrAdd<TK, TV>(this Dictionary<TK, TV> dict, TK key, Func<TV> factory) where TK : notnull =>
        dict.TryGetValue(key, out var stored) ? stored : dict[key] = factory();

    public static Dictionary<TK, TV> RemoveKey<TK, TV>(this Dictionary<TK, TV> dict, TK key) where TK : notnull
    {
        dict.Remove(key);
        return dict;
    }

    public static Dictionary<TK, TV> ReplaceKey<TK, TV>(this Dictionary<TK, TV> dict, TK oldKey, TK newKey) where TK : notnull =>
        dict.Remove(oldKey, out var value) ? dict.Put(newKey, value) : dict;
}
