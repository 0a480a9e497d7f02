namespace Tarvik.Devkit;

/// <summary>One key of the pool with a default. After the first read, reading parses nothing and takes no lock.</summary>
public class BasicPoolData<T>(IDataPool dataPool, string poolKey, T defaultVal)
{
    readonly IDataPool _dataPool = dataPool ?? throw new ArgumentNullException(nameof(dataPool));
    readonly string _poolKey = poolKey ?? throw new ArgumentNullException(nameof(poolKey));
    readonly T _defaultVal = CheckedDefault(defaultVal);
    readonly BoxSlot<T> _box = new();
    readonly Lock _lock = new();

    /// <summary>The first read stores the default when the pool has no readable value.</summary>
    public T Value
    {
        get
        {
            if (_box.TryGet(out var value))
                return value;
            lock (_lock)
                return _box.TryGet(out value) ? value : _box.Keep(_dataPool.GetOrSet(_poolKey, _defaultVal));
        }
        set
        {
            lock (_lock)
                _dataPool.Save(_poolKey, _box.Keep(value));
        }
    }

    /// <summary>Puts the value into the pool again, as is needed after changing it in place.</summary>
    public void SaveSync()
    {
        lock (_lock)
            _dataPool.Save(_poolKey, Value);
    }

    public void Delete()
    {
        lock (_lock)
        {
            _box.Clear();
            _dataPool.Delete(_poolKey);
        }
    }

    /// <summary>Runs once, under the lock. A result equal to the old value isn't written, so don't change that in place.</summary>
    public T Compute(Func<T, T> computation)
    {
        lock (_lock)
        {
            var old = Value;
            var result = computation(old);
            if (!Equals(old, result))
                Value = result;
            return result;
        }
    }

    /// <summary>The next read sees what others have stored under the key.</summary>
    public void ClearCache()
    {
        lock (_lock)
            _box.Clear();
    }

    internal static T CheckedDefault(T defaultVal) => defaultVal is not null || typeof(T).IsValueType
        ? defaultVal
        : throw new ArgumentNullException(nameof(defaultVal), "Default value cannot be null for a reference type.");
}
