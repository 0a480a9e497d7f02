namespace Tarvik.Devkit;

/// <summary>Adds a time to live to another holder. An age equal to it is still alive.</summary>
public abstract class ExpiringVal<T>(TimeSpan ttl, ICacheVal<T> val) : ICacheVal<T>
{
    volatile bool isOver;

    public DateTime CreatedAt => val.CreatedAt;
    public DateTime LastAccessed => val.LastAccessed;
    public int AccessCount => val.AccessCount;
    public bool IsExpired => IsOverTtl || val.IsExpired;

    protected abstract DateTime CountedFrom { get; }

    /// <summary>Once too old, it stays so, although the read that finds it out is itself an access.</summary>
    bool IsOverTtl => isOver |= MyTime.UtcNow - CountedFrom > ttl;

    public bool TryGet(out T value)
    {
        bool over = IsOverTtl;
        return val.TryGet(out value) && !over;
    }

    public void Set(T value)
    {
        val.Set(value);
        isOver = false;
    }
}

/// <summary>Lives as long as it is read or written now and then.</summary>
public class ExpireAfterAccessVal<T>(TimeSpan ttl, ICacheVal<T> val) : ExpiringVal<T>(ttl, val)
{
    protected override DateTime CountedFrom => LastAccessed;
}

/// <summary>Counts from the holder's making. The cache makes a new holder at every store.</summary>
public class ExpireAfterWriteVal<T>(TimeSpan ttl, ICacheVal<T> val) : ExpiringVal<T>(ttl, val)
{
    protected override DateTime CountedFrom => CreatedAt;
}
