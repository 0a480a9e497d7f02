namespace Tarvik.Devkit;

/// <summary>A value worked out on the first read and kept until <see cref="Reset"/>. A null or a failure isn't kept.</summary>
public class LazyVal<T>(Func<T> supplier)
{
    readonly Func<T> _supplier = supplier ?? throw new ArgumentNullException(nameof(supplier));
    readonly BoxSlot<T> _box = new();
    readonly Lock _lock = new();

    public T Value
    {
        get
        {
            if (_box.TryGet(out var value))
                return value;
            lock (_lock)
                return _box.TryGet(out value) ? value : _box.Keep(_supplier());
        }
    }

    public void Reset()
    {
        lock (_lock)
            _box.Clear();
    }
}
