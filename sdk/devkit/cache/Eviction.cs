using System.Collections.Concurrent;

namespace Tarvik.Devkit;

public enum EvictionReason
{
    Expired,
    Size,
    Replaced,
    Removed,
}

/// <param name="after">The value now in its place, if there is one.</param>
public readonly record struct EvictionInfo<TK, TV>(EvictionReason reason, TK key, TV? before, TV? after);

public enum EvictionType
{
    Fifo,
    Lfu,
    Lru,
}

public interface ICacheEviction
{
    /// <summary>Removes and reports entries until at most <paramref name="size"/> are left.</summary>
    void Evict<TK, TV>(ConcurrentDictionary<TK, ICacheVal<TV>> dict, int size, Action<EvictionInfo<TK, TV>> evictionCallback)
        where TK : notnull;
}

/// <summary>The entries with the lowest rank go first.</summary>
public abstract class RankedEviction<T> : UtilSingleton<T>, ICacheEviction where T : RankedEviction<T>, new()
{
    public void Evict<TK, TV>(ConcurrentDictionary<TK, ICacheVal<TV>> dict, int size, Action<EvictionInfo<TK, TV>> evictionCallback)
        where TK : notnull
    {
        foreach (var (key, _) in dict.ToArray().OrderBy(entry => RankOf(entry.Value)))
        {
            if (dict.Count <= size)
                return;
            if (!dict.TryRemove(key, out var holder))
                continue;
            var reason = holder.TryGet(out var value) ? EvictionReason.Size : EvictionReason.Expired;
            evictionCallback(new(reason, key, value, default));
        }
    }

    protected abstract long RankOf<TV>(ICacheVal<TV> holder);
}

public sealed class CacheFifo : RankedEviction<CacheFifo>
{
    protected override long RankOf<TV>(ICacheVal<TV> holder) => holder.CreatedAt.Ticks;
}

public sealed class CacheLru : RankedEviction<CacheLru>
{
    protected override long RankOf<TV>(ICacheVal<TV> holder) => holder.LastAccessed.Ticks;
}

public sealed class CacheLfu : RankedEviction<CacheLfu>
{
    protected override long RankOf<TV>(ICacheVal<TV> holder) => holder.AccessCount;
}

public static class EvictionTypeExtension
{
    public static void Evict<TK, TV>(
        this EvictionType type, ConcurrentDictionary<TK, ICacheVal<TV>> dict, int size, Action<EvictionInfo<TK, TV>> evictionCallback)
        where TK : notnull
    {
        ICacheEviction policy = type switch
        {
            EvictionType.Lfu => CacheLfu.Instance,
            EvictionType.Lru => CacheLru.Instance,
            _ => CacheFifo.Instance,
        };
        policy.Evict(dict, size, evictionCallback);
    }
}
