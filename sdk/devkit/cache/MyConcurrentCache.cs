using System.Collections;
using System.Collections.Concurrent;

namespace Tarvik.Devkit;

/// <summary>
/// A cache for any thread. Nothing expires in the background: operations remove what they find expired, and every store sweeps
/// the whole map. When two threads meet on one key, a loader or a report may run twice.
/// </summary>
public class MyConcurrentCache<TK, TV> : IDictionary<TK, TV> where TK : notnull
{
    readonly CacheBuilder<TK, TV> _builder;
    readonly ConcurrentDictionary<TK, ICacheVal<TV>> _cache = new();
    readonly Action<EvictionInfo<TK, TV>> _evictionCallback;
    readonly MyCacheValues<TK, TV> values;

    public MyConcurrentCache(CacheBuilder<TK, TV> builder, Action<EvictionInfo<TK, TV>> evictionCallback)
    {
        ArgumentNullException.ThrowIfNull(evictionCallback);
        _builder = builder;
        _evictionCallback = evictionCallback + builder.Report;
        Keys = new MyCacheKeys<TK, TV>(_cache, _evictionCallback);
        values = new MyCacheValues<TK, TV>(_cache, _evictionCallback);
    }

    public event Action<EvictionInfo<TK, TV>> OnEviction
    {
        add => _builder.OnEviction += value;
        remove => _builder.OnEviction -= value;
    }

    public ICollection<TK> Keys { get; }
    public ICollection<TV> Values => values;
    public int Count => _cache.Count;
    public bool IsReadOnly => false;

    /// <summary>A missing key reads as the default.</summary>
    public TV this[TK key]
    {
        get => TryGetValue(key, out var value) ? value : default!;
        set => Add(key, value);
    }

    public bool TryGetValue(TK key, out TV value) => values.TryAccess(key, out value);

    public bool ContainsKey(TK key) => TryGetValue(key, out _);

    public bool Contains(KeyValuePair<TK, TV> pair) => TryGetValue(pair.Key, out var value) && Equals(value, pair.Value);

    /// <summary>An entry under the key is replaced.</summary>
    public void Add(TK key, TV value)
    {
        _cache.Compute(key, holder =>
        {
            if (IsLive(key, holder, out var old))
                _evictionCallback(new(EvictionReason.Replaced, key, old, value));
            return _builder.Wrap(value);
        });
        Cleanup();
    }

    public void Add(KeyValuePair<TK, TV> pair) => Add(pair.Key, pair.Value);

    /// <summary>The only removal that isn't reported.</summary>
    public bool Remove(TK key) => _cache.TryRemove(key, out _);

    public bool Remove(KeyValuePair<TK, TV> pair) => values.TryRemove(pair.Key, pair.Value);

    public void Clear() => Keys.Clear();

    public TV GetOrLoad(TK key, Func<TK, TV> loader)
    {
        TV result = default!;
        bool created = false;
        _cache.Compute(key, holder =>
        {
            created = holder is null;
            if (holder is not null && holder.TryGet(out result))
                return holder;

            var expired = result;
            result = loader(key);
            var fresh = _builder.Wrap(result);
            if (!created)
                _evictionCallback(new(EvictionReason.Expired, key, expired, result));
            return fresh;
        });
        if (created)
            Cleanup();
        return result;
    }

    /// <summary>From the live value, or the empty box, to the one that the key has from now on. The size limit isn't applied.</summary>
    public SealedBox<TV> Compute(TK key, Func<SealedBox<TV>, SealedBox<TV>> func)
    {
        SealedBox<TV> result = default;
        _cache.Compute(key, holder =>
        {
            bool live = IsLive(key, holder, out var old);
            var current = live ? SealedBox.Of(old) : default;
            result = func(current);
            if (live && result == current)
                return holder;
            bool keeps = result.TryGetValue(out var value);
            if (live)
                _evictionCallback(new(keeps ? EvictionReason.Replaced : EvictionReason.Removed, key, old, value));
            return keeps ? _builder.Wrap(value!) : null;
        });
        return result;
    }

    /// <summary>Removes what has expired, then what is over the size limit. What lives isn't accessed by it.</summary>
    public void Cleanup()
    {
        foreach (var (key, holder) in _cache)
        {
            if (holder.IsExpired)
                values.TryAccess(key, out _);
        }
        if (_builder.Limit is var (size, policy) && _cache.Count >= size)
            policy.Evict(_cache, size, _evictionCallback);
    }

    public void CopyTo(KeyValuePair<TK, TV>[] array, int arrayIndex)
    {
        foreach (var pair in this)
            array[arrayIndex++] = pair;
    }

    /// <summary>Skips expired entries without removing them.</summary>
    public IEnumerator<KeyValuePair<TK, TV>> GetEnumerator()
    {
        foreach (var (key, holder) in _cache)
        {
            if (holder.TryGet(out var value))
                yield return new(key, value);
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    // For steps that go on to replace or remove the entry, so an expired one is reported here.
    bool IsLive(TK key, ICacheVal<TV>? holder, out TV value)
    {
        value = default!;
        if (holder is null)
            return false;
        if (holder.TryGet(out value))
            return true;
        _evictionCallback(new(EvictionReason.Expired, key, value, default));
        return false;
    }
}
