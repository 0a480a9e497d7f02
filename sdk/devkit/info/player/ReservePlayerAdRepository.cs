using System.Collections.Concurrent;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Tarvik.Devkit;

/// <summary>The names are part of stored keys and of what the servers are sent.</summary>
[JsonConverter(typeof(StringEnumConverter))]
public enum AdType
{
    Banner,
    Interstitial,
    Reward,
    AppOpen,
    Native,
    CollapsibleBanner,
    MREC,
}

public interface IZPlayerAdRepository : IMySingleton
{
    /// <summary>The sum of all reported revenue; null before the first.</summary>
    double? AdLtv { get; }

    int AdCountOf(AdType adType);

    /// <summary>Gives the count of that type and the revenue sum after this advert.</summary>
    (int count, double? adLtv) NewAdWatched(AdType adType, double? revenue);
}

public sealed class ReservePlayerAdRepository(IDataPool pool) : IZPlayerAdRepository
{
    readonly BasicPoolData<SealedBox<double>> adLtv = new(pool, "Analytic_SDK_Data_Ad_Ltv", default);
    readonly ConcurrentDictionary<AdType, BasicPoolData<int>> counts = new();

    public double? AdLtv { get => adLtv.Value.AsNullable(); set => adLtv.Value = SealedBox.OfNullable(value); }

    public int AdCountOf(AdType adType) => CountOf(adType).Value;

    public void SetAdCountOf(AdType adType, int value) => CountOf(adType).Value = value;

    public int IncrementAdCount(AdType adType) => CountOf(adType).Compute(count => count + 1);

    public (int count, double? adLtv) NewAdWatched(AdType adType, double? revenue)
    {
        int count = IncrementAdCount(adType);
        if (revenue is not { } earned)
            return (count, AdLtv);
        return (count, adLtv.Compute(sum => SealedBox.Of((sum.AsNullable() ?? 0) + earned)).Value);
    }

    BasicPoolData<int> CountOf(AdType adType) => counts.GetOrAdd(adType, type => new(pool, $"Analytic_SDK_Data_{type}_Ad_Count", 0));
}
