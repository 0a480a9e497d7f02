namespace Tarvik.Analytics;

/// <summary>Numbers the adverts of this run.</summary>
public sealed class AdSessionCounterCache : MySingleton<AdSessionCounterCache>;

/// <summary>Remembers what is known of each advert unit, for its impression.</summary>
public sealed class AdUnitFactsCache : MySingleton<AdUnitFactsCache>;

/// <summary>Sums up loads where they aren't told one by one.</summary>
public sealed class AdLoadStatsService : MySingleton<AdLoadStatsService>;

/// <summary>Sums up a banner's impressions.</summary>
public sealed class BannerLogService : MySingleton<BannerLogService>;
