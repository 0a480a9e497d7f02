using System.Diagnostics.CodeAnalysis;

namespace Tarvik.Devkit;

/// <summary>A re-entrant lock that is held through a key: dispose the key, on the same thread, to leave.</summary>
public class MyLock
{
    readonly object _lockObj = new();

    public LockKey Lock()
    {
        Monitor.Enter(_lockObj);
        return new LockKey(_lockObj);
    }

    public bool TryLock([NotNullWhen(true)] out LockKey? outKey, int millisecondsTimeout = 0)
    {
        outKey = Monitor.TryEnter(_lockObj, millisecondsTimeout) ? new LockKey(_lockObj) : null;
        return outKey is not null;
    }
}

public sealed class LockKey : IDisposable
{
    object? _lockObj;

    internal LockKey(object lockObj) => _lockObj = lockObj;

    public void Dispose()
    {
        if (_lockObj is null)
            return;
        Monitor.Exit(_lockObj);
        _lockObj = null;
    }
}
