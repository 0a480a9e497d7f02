namespace Tarvik.Analytics;

/// <summary>The game's own keys in every record.</summary>
public sealed class ZCommonApi(CommonParamRepository parameters)
{
    public void Set(string key, object? value, bool persist = false) => parameters.Set(key, value, persist);

    /// <summary>Asked for the value each time a record is made.</summary>
    public void Set(string key, Func<object?> provider) => parameters.Set(key, provider);

    public void SetAll(IEnumerable<KeyValuePair<string, object?>>? pairs, bool persist = false)
    {
        foreach (var (key, value) in pairs ?? [])
            Set(key, value, persist);
    }

    public void Remove(string key) => parameters.Remove(key);

    public bool Has(string key) => parameters.Has(key);

    public string[] Keys() => parameters.Keys();
}
