namespace Tarvik.Devkit;

/// <summary>Holds one cached value, and records when and how often it was read or written. Times are UTC.</summary>
public interface ICacheVal<T>
{
    DateTime CreatedAt { get; }
    DateTime LastAccessed { get; }
    int AccessCount { get; }
    bool IsExpired { get; }

    /// <summary>False when the value isn't live any more; it is then whatever is left of it.</summary>
    bool TryGet(out T value);

    void Set(T value);
}

public abstract class StampedVal<T> : ICacheVal<T>
{
    long lastAccessedTicks;
    int accessCount;

    protected StampedVal() => lastAccessedTicks = CreatedAt.Ticks;

    public DateTime CreatedAt { get; } = MyTime.UtcNow;
    public DateTime LastAccessed => new(Volatile.Read(ref lastAccessedTicks), DateTimeKind.Utc);
    public int AccessCount => accessCount;
    public abstract bool IsExpired { get; }

    public abstract bool TryGet(out T value);

    public abstract void Set(T value);

    protected void CountAccess()
    {
        Volatile.Write(ref lastAccessedTicks, MyTime.UtcNow.Ticks);
        Interlocked.Increment(ref accessCount);
    }
}

/// <summary>Never expires.</summary>
public class BaseVal<T> : StampedVal<T>
{
    readonly BoxSlot<T> val = new();

    public BaseVal(T value) => val.Keep(value);

    public override bool IsExpired => false;

    public override bool TryGet(out T value)
    {
        CountAccess();
        val.TryGet(out value!);
        return true;
    }

    public override void Set(T value)
    {
        CountAccess();
        val.Keep(value);
    }
}

/// <summary>Expires when nothing else keeps the value alive.</summary>
public class WeakRefVal<T>(T value) : StampedVal<T> where T : class
{
    readonly WeakReference<T> valRef = new(value);

    public override bool IsExpired => !valRef.TryGetTarget(out _);

    public override bool TryGet(out T value)
    {
        CountAccess();
        return valRef.TryGetTarget(out value!);
    }

    public override void Set(T value)
    {
        CountAccess();
        valRef.SetTarget(value);
    }
}
