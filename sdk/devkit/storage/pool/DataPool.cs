using System.Collections.Concurrent;

namespace Tarvik.Devkit;

/// <summary>The pool in memory, each value as JSON text, and when it is stored. A subclass says where.</summary>
public abstract class DataPool(Dictionary<string, string?>? stored) : IDataPool, ITerminal, ISingletonServiceReady
{
    static readonly TimeSpan SyncPeriod = TimeSpan.FromMinutes(5);

    readonly ConcurrentDictionary<string, string> _cache = new((stored ?? []).Where(entry => entry.Value is not null)!);
    readonly MyLock _lock = new();

    public T GetOrDefault<T>(string key, T defaultValue) => TryParse(_cache.GetValueOrDefault(key), out T value) ? value : defaultValue;

    public T GetOrSet<T>(string key, T valueIfNotExist)
    {
        var result = valueIfNotExist;
        _cache.Compute(key, text =>
        {
            if (TryParse(text, out result))
                return text;
            result = valueIfNotExist;
            return valueIfNotExist.ToJsonStrict();
        });
        return result;
    }

    public bool HasKey(string key) => _cache.ContainsKey(key);

    public T? Compute<T>(string key, Func<T?, T?>? function) where T : class => Update(key, function);

    public T? Compute<T>(string key, Func<T?, T?>? function) where T : struct => Update(key, function);

    public void Save<T>(string key, T value) => _cache[key] = value.ToJsonStrict();

    public void Delete(string key) => _cache.TryRemove(key, out _);

    public bool TrySync() => TrySyncFile();

    public bool TrySyncFile()
    {
        if (!_lock.TryLock(out var key))
            return false;
        using (key)
            return Saving.Try("the services' pool", WriteNow);
    }

    void WriteNow()
    {
        using (_lock.Lock())
            Write(new Dictionary<string, string>(_cache));
    }

    /// <summary>This may be the last chance, and a write under way has an older copy: so it waits for its turn.</summary>
    public void OnPostStop()
    {
        using (_lock.Lock())
            TrySyncFile();
    }

    public void OnSingletonServiceReady()
    {
        new RepeatAction(() => TrySyncFile(), SyncPeriod).Schedule();
        // A minimised desktop game runs on, and quitting from there brings no second stop.
        App.Quitting += OnPostStop;
    }

    protected abstract void Write(Dictionary<string, string> copy);

    static bool TryParse<T>(string? text, out T value)
    {
        value = default!;
        if (text is null)
            return false;
        try
        {
            value = text.JsonToObjStrict<T>()!;
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }

    TOptional? Update<TOptional>(string key, Func<TOptional?, TOptional?>? function)
    {
        TOptional? current = default;
        _cache.Compute(key, text =>
        {
            _ = TryParse(text, out current);
            if (function is not null)
                current = function(current);
            return current is null ? null : current.ToJsonStrict();
        });
        return current;
    }
}
