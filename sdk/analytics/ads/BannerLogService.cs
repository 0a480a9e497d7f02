/*
 * Adds up banner impressions in memory, one cluster for each distinct BannerKey, and turns each
 * cluster into one aggregated log when the app pauses. Log also writes all clusters to the pool
 * after every impression, and Init sends what a killed run left there. Init has to come before the
 * first Log, since both use the same pool key and Log overwrites it.
 */
using System.Collections.Concurrent;
using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>Sums up a banner's impressions, which come many times a minute, until the app stops. A copy survives a kill.</summary>
public sealed class BannerLogService(AdViewCache views, IDataPool pool, LogScheduleService schedule)
    : MySingleton<BannerLogService>, IInit, IAppPauseLogGenerator
{
    const string PERSIST_KEY = "Analytic_BannerClusters";
    const long SYNC_THROTTLE_MILLIS = 30_000;

    readonly ConcurrentDictionary<BannerKey, BannerValue> _cache = new();
    long? _lastSyncMillis;

    /// <summary>What the last run couldn't send.</summary>
    public Task Init(CancellationToken cancellationToken)
    {
        string stored = pool.GetOrDefault(PERSIST_KEY, "");
        // Deleted before parsing, so a text that can't be read isn't tried again at each start.
        pool.Delete(PERSIST_KEY);
        try
        {
            // The whole list is parsed before the first Enqueue, so bad JSON sends nothing rather
            // than a part.
            foreach (var cluster in stored.JsonToObj<List<BannerClusterSnapshot>>() ?? [])
                schedule.Enqueue(cluster.ToLog());
        }
        catch (JsonException)
        {
            // Then those impressions are lost.
        }
        return Task.CompletedTask;
    }

    public void Log(
        string? adWhere, string? adPrecision, string? adCountry, double adRev, string? adNetwork, string? adMediation, int currentLevel = 0,
        string? adUnitId = null, string? adAlgorithm = null)
    {
        var key = new BannerKey(
            adWhere, adPrecision, adCountry, adNetwork, adMediation, currentLevel, adUnitId,
            adAlgorithm ?? views.CurrentAlgorithm(AdType.Banner));
        string? view = views.CurrentViewId(AdType.Banner);
        // The update function may run more than once when threads collide, so Plus must only
        // compute a new value and change nothing.
        _cache.AddOrUpdate(key, _ => new BannerValue(adRev, 1, view, false), (_, value) => value.Plus(adRev, view));
        PersistSnapshot();
    }

    /// <summary>
    /// An iterator: nothing happens, not even the delete, until the caller enumerates, and clusters
    /// leave the cache one by one as it goes on.
    /// </summary>
    public IEnumerable<IDataLog> GetLogsOnAppPause()
    {
        pool.Delete(PERSIST_KEY);
        foreach (var key in _cache.Keys)
        {
            // An impression that comes in at the same time is either in the removed value or
            // starts a new cluster, so none is counted twice.
            if (_cache.TryRemove(key, out var value))
                yield return BannerClusterSnapshot.From(key, value).ToLog();
        }
    }

    void PersistSnapshot()
    {
        string text = _cache.Select(pair => BannerClusterSnapshot.From(pair.Key, pair.Value)).ToList().ToJson();
        pool.Save(PERSIST_KEY, text);
        long now = MonotonicClock.ElapsedMillis;
        // Before the first sync the difference is null and the comparison false, so the first
        // impression syncs at once. Later ones save each time but sync at most every 30 seconds.
        if (now - _lastSyncMillis < SYNC_THROTTLE_MILLIS)
            return;
        _lastSyncMillis = now;
        pool.TrySync();
    }

    /// <summary>
    /// A change in any part starts another cluster: going from level 3 to 4 gives two logs.
    /// </summary>
    readonly record struct BannerKey(
        string? Where, string? Precision, string? Country, string? Network, string? Mediation, int Level, string? UnitId,
        string? Algorithm);

    /// <summary>The view's id is lost for good once impressions of two views are in it.</summary>
    readonly record struct BannerValue(double Revenue, int Count, string? ViewId, bool Mixed)
    {
        /// <summary>
        /// Revenue 0.01 in view A plus 0.02 in view B gives 0.03, a count of 2 and no id. An
        /// impression without a view counts as another view too.
        /// </summary>
        public BannerValue Plus(double revenue, string? viewId)
        {
            bool mixed = Mixed || viewId != ViewId;
            return new(Revenue + revenue, Count + 1, mixed ? null : ViewId, mixed);
        }
    }

    /// <summary>
    /// The field names are the stored format, so renaming one loses that value from copies an
    /// earlier version saved.
    /// </summary>
    sealed class BannerClusterSnapshot
    {
        public string? where, precision, country, network, mediation;
        public int level;
        public double rev;
        public int count;
        public string? adViewId, adUnitId, adAlgorithm;

        public static BannerClusterSnapshot From(BannerKey key, BannerValue value) => new()
        {
            where = key.Where,
            precision = key.Precision,
            country = key.Country,
            network = key.Network,
            mediation = key.Mediation,
            level = key.Level,
            rev = value.Revenue,
            count = value.Count,
            adViewId = value.ViewId,
            adUnitId = key.UnitId,
            adAlgorithm = key.Algorithm,
        };

        /// <summary>
        /// The revenue is the cluster's sum, and impressionCount tells how many impressions it
        /// covers.
        /// </summary>
        public ZAggregatedAdLog ToLog() => new(new AdParam
        {
            type = AdType.Banner,
            adWhere = where,
            adPrecision = precision,
            adCountry = country,
            adRev = rev,
            adNetwork = network,
            adMediation = mediation,
            currentLevel = level,
            adUnitId = adUnitId,
            adAlgorithm = adAlgorithm,
        })
        {
            impressionCount = count,
            adViewId = adViewId,
        };
    }
}
