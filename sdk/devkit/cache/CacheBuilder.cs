namespace Tarvik.Devkit;

/// <summary>The settings of one cache, which reads them anew at every store and clean-up.</summary>
public class CacheBuilder<TK, TV>
{
    public Func<TV, ICacheVal<TV>> ValFactory { get; set; } = value => new BaseVal<TV>(value);
    public Func<ICacheVal<TV>, ICacheVal<TV>> ValWrappings { get; set; } = holder => holder;
    public TimeSpan? ExpireAfterAccess { get; set; }
    public TimeSpan? ExpireAfterWrite { get; set; }
    public (int size, EvictionType policy)? Limit { get; set; }

    /// <summary>Hears the cache's reports after its own callback.</summary>
    public event Action<EvictionInfo<TK, TV>>? OnEviction;

    public ICacheVal<TV> Wrap(TV val)
    {
        var holder = ValWrappings(ValFactory(val));
        if (ExpireAfterAccess is { } idle)
            holder = new ExpireAfterAccessVal<TV>(idle, holder);
        return ExpireAfterWrite is { } age ? new ExpireAfterWriteVal<TV>(age, holder) : holder;
    }

    internal void Report(EvictionInfo<TK, TV> info) => OnEviction?.Invoke(info);
}

public static class CacheBuilderExtensions
{
    /// <summary>The cache doesn't keep its values alive.</summary>
    public static CacheBuilder<TK, TV> WeakVal<TK, TV>(this CacheBuilder<TK, TV> builder) where TV : class
    {
        builder.ValFactory = value => new WeakRefVal<TV>(value);
        return builder;
    }
}
