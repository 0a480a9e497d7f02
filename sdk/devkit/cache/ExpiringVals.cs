namespace Tarvik.Devkit;

/// <summary>Adds a time to live to another holder. An age equal to it is still alive.</summary>
public abstract class ExpiringVal<T>(TimeSpan ttl, ICacheVal<T> val) : ICacheVal<T>
{
    public DateTime CreatedAt => val.CreatedAt;
    public DateTime LastAccessed => val.LastAccessed;
    public int AccessCount => val.AccessCount;
    public bool IsExpired => IsOverTtl || val.IsExpired;

    protected abstract DateTime CountedFrom { get; }

    bool IsOverTtl => MyTime.UtcNow - CountedFrom > ttl;

    public bool TryGet(out T value) => val.TryGet(out value) && !IsOverTtl;

    public void Set(T value) => val.Set(value);
}

/// <summary>A read is itself an access and so revives it: idleness shows only in <c>IsExpired</c>.</summary>
public class ExpireAfterAccessVal<T>(TimeSpan ttl, ICacheVal<T> val) : ExpiringVal<T>(ttl, val)
{
    protected override DateTime CountedFrom => LastAccessed;
}

/// <summary>Counts from the holder's making. The cache makes a new holder at every store.</summary>
public class ExpireAfterWriteVal<T>(TimeSpan ttl, ICacheVal<T> val) : ExpiringVal<T>(ttl, val)
{
    protected override DateTime CountedFrom => CreatedAt;
}
