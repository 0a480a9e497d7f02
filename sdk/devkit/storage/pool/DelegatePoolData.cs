namespace Tarvik.Devkit;

/// <summary>One key of the pool with rules.</summary>
/// <param name="getDelegate">Gives the value to store when the pool has none.</param>
/// <param name="setDelegate">From the current and the requested value to the one to keep; an empty box deletes the key.</param>
public class DelegatePoolData<T>(IDataPool dataPool, string poolKey, Func<T> getDelegate, Func<T, T, SealedBox<T>> setDelegate)
{
    readonly IDataPool _dataPool = dataPool ?? throw new ArgumentNullException(nameof(dataPool));
    readonly string _poolKey = poolKey ?? throw new ArgumentNullException(nameof(poolKey));
    readonly Func<T> _getDelegate = getDelegate ?? throw new ArgumentNullException(nameof(getDelegate));
    readonly Func<T, T, SealedBox<T>> _setDelegate = setDelegate ?? throw new ArgumentNullException(nameof(setDelegate));
    readonly BoxSlot<T> _box = new();
    readonly Lock _lock = new();

    public T Value
    {
        get
        {
            if (_box.TryGet(out var value))
                return value;
            lock (_lock)
                return _box.TryGet(out value) ? value : _box.Keep(_dataPool.GetOrSet(_poolKey, _getDelegate()));
        }
        set
        {
            lock (_lock)
            {
                if (_setDelegate(Value, value).TryGetValue(out var kept))
                {
                    _dataPool.Save(_poolKey, _box.Keep(kept));
                    return;
                }
                _dataPool.Delete(_poolKey);
                _box.Clear();
            }
        }
    }

    /// <summary>Puts the value into the pool again. One that hasn't been read can't have changed, and stays as it is stored.</summary>
    public void SaveSync()
    {
        lock (_lock)
        {
            if (_box.TryGet(out var value))
                _dataPool.Save(_poolKey, value);
        }
    }

    public static class Factory
    {
        /// <summary>Assigning null deletes the key.</summary>
        public static DelegatePoolData<T> GetDelegate(IDataPool dataPool, string poolKey, Func<T> getDelegate) =>
            new(dataPool, poolKey, getDelegate, (_, requested) => SealedBox.Of(requested));

        public static DelegatePoolData<T> SetDelegate(IDataPool dataPool, string poolKey, T defaultVal, Func<T, T, SealedBox<T>> setDelegate)
        {
            BasicPoolData<T>.CheckedDefault(defaultVal);
            return new(dataPool, poolKey, () => dataPool.GetOrSet(poolKey, defaultVal), setDelegate);
        }
    }
}
