using System.Collections;
using System.Collections.Concurrent;

namespace Tarvik.Devkit;

/// <summary>A view of a cache that adds nothing but can remove. It reports every entry that it removes.</summary>
public abstract class CacheView<TK, TV, TItem>(ConcurrentDictionary<TK, ICacheVal<TV>> cache, Action<EvictionInfo<TK, TV>> evictionCallback)
    : ICollection<TItem> where TK : notnull
{
    /// <summary>Expired entries count until something removes them.</summary>
    public int Count => cache.Count;

    public bool IsReadOnly => true;

    protected ConcurrentDictionary<TK, ICacheVal<TV>> Cache => cache;

    public void Add(TItem item) => throw new NotSupportedException("Add to the cache itself.");

    public void Clear()
    {
        foreach (var key in cache.Keys)
            Visit(key, remove: _ => true, out _);
    }

    public void CopyTo(TItem[] array, int arrayIndex)
    {
        foreach (var item in this)
            array[arrayIndex++] = item;
    }

    public abstract bool Contains(TItem item);

    public abstract bool Remove(TItem item);

    public abstract IEnumerator<TItem> GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected enum Found
    {
        Nothing,
        Kept,
        Removed,
    }

    /// <summary>Reads one entry atomically. An expired one is always removed, a live one when <paramref name="remove"/> says so.</summary>
    protected Found Visit(TK key, Func<TV, bool> remove, out TV value)
    {
        var found = Found.Nothing;
        TV seen = default!;
        cache.Compute(key, holder =>
        {
            (found, seen) = (Found.Nothing, default!);
            if (holder is null)
                return null;
            if (holder.TryGet(out seen))
                found = remove(seen) ? Found.Removed : Found.Kept;
            if (found == Found.Kept)
                return holder;
            evictionCallback(new(found == Found.Removed ? EvictionReason.Removed : EvictionReason.Expired, key, seen, default));
            return null;
        });
        value = seen;
        return found;
    }
}

/// <summary>Looking at the keys reads no value, so it shows expired entries too.</summary>
public class MyCacheKeys<TK, TV>(ConcurrentDictionary<TK, ICacheVal<TV>> cache, Action<EvictionInfo<TK, TV>> evictionCallback)
    : CacheView<TK, TV, TK>(cache, evictionCallback) where TK : notnull
{
    public override bool Contains(TK item) => item is not null && Cache.ContainsKey(item);

    public override bool Remove(TK item) => item is not null && Visit(item, remove: _ => true, out _) == Found.Removed;

    public override IEnumerator<TK> GetEnumerator() => Cache.Keys.GetEnumerator();
}

/// <summary>Looking at the values counts as an access, and removes the expired entries on the way.</summary>
public class MyCacheValues<TK, TV>(ConcurrentDictionary<TK, ICacheVal<TV>> cache, Action<EvictionInfo<TK, TV>> evictionCallback)
    : CacheView<TK, TV, TV>(cache, evictionCallback) where TK : notnull
{
    public bool TryAccess(TK key, out TV value) => Visit(key, remove: _ => false, out value) == Found.Kept;

    public bool TryRemove(TK key, TV value) => Visit(key, remove: stored => Equals(stored, value), out _) == Found.Removed;

    public override bool Contains(TV item) => this.Any(value => Equals(value, item));

    /// <summary>Removes at most one entry with this value.</summary>
    public override bool Remove(TV item) => Cache.Keys.Any(key => TryRemove(key, item));

    public override IEnumerator<TV> GetEnumerator()
    {
        foreach (var key in Cache.Keys)
        {
            if (TryAccess(key, out var value))
                yield return value;
        }
    }
}
