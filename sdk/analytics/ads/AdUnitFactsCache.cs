/*
 * Carries facts from an advert unit's successful load over to its impressions. AdRequestService
 * records each load result, and AdLogService has the facts applied to the impression of the same
 * unit. Some facts last from load to load, while others belong to one load and are handed out
 * once. One lock guards the dictionary and the changes made here to its entries.
 */
namespace Tarvik.Analytics;

/// <summary>Remembers each advert unit's last successful load, so that its impression can tell of it. Any thread may call.</summary>
public sealed class AdUnitFactsCache(ITimeRepository time) : MySingleton<AdUnitFactsCache>
{
    internal const int MAX_UNITS = 128;

    readonly Dictionary<string, UnitFacts> _byUnit = [];
    readonly Lock _lock = new();

    public void Record(AdLoadResultParam result)
    {
        if (!result.success || string.IsNullOrEmpty(result.adUnitId))
            return;
        lock (_lock)
        {
            if (!_byUnit.TryGetValue(result.adUnitId, out var facts))
            {
                // Only a new unit can push one out, and it is the one whose last load is oldest.
                // With 128 stored, the 129th replaces it, so the count stays at 128.
                if (_byUnit.Count >= MAX_UNITS)
                    _byUnit.Remove(_byUnit.MinBy(pair => pair.Value.atMillis).Key);
                _byUnit[result.adUnitId] = facts = new UnitFacts();
            }
            facts.Take(result, time.CurrentTimeMillis);
        }
    }

    /// <summary>Fills in what the impression doesn't say itself. What belongs to one load goes with its first impression only.</summary>
    public void ApplyUnitFacts(AdParam param)
    {
        // Covers both the lookup and Give, so that two impressions can't receive the same load's
        // candidate id.
        lock (_lock)
        {
            if (!string.IsNullOrEmpty(param.adUnitId) && _byUnit.TryGetValue(param.adUnitId, out var facts))
                facts.Give(param);
        }
    }

    public UnitFacts? Get(string? adUnitId)
    {
        lock (_lock)
            return string.IsNullOrEmpty(adUnitId) ? null : _byUnit.GetValueOrDefault(adUnitId);
    }

    public sealed class UnitFacts
    {
        public string? adNetwork, adCandidateId, ecpmFloorType, ecpmFloorPercentile;
        public double? tier, floor, estimatedEcpm, ecpmFloor;
        public long atMillis;

        internal void Take(AdLoadResultParam result, long now)
        {
            // These four keep the older value if the new load has none: a tier of 3 followed by 0
            // stays 3.
            adNetwork = string.IsNullOrEmpty(result.networkName) ? adNetwork : result.networkName;
            tier = result.tier > 0 ? result.tier : tier;
            floor = result.floor > 0 ? result.floor : floor;
            estimatedEcpm = result.estimatedEcpm > 0 ? result.estimatedEcpm : estimatedEcpm;
            // These four are replaced even by null, so that nothing from an earlier load is
            // credited to this one.
            adCandidateId = result.adCandidateId;
            ecpmFloor = result.ecpmFloor > 0 ? result.ecpmFloor : null;
            ecpmFloorType = result.ecpmFloorType.NullIfBlank();
            ecpmFloorPercentile = result.ecpmFloorPercentile.NullIfBlank();
            atMillis = now;
        }

        /// <summary>
        /// Clears the one-load facts even if param already had its own values, because the first
        /// impression uses them up.
        /// </summary>
        internal void Give(AdParam param)
        {
            param.adNetwork ??= adNetwork;
            param.tier ??= tier;
            param.floor ??= floor;
            param.adCandidateId ??= adCandidateId;
            param.ecpmFloor ??= ecpmFloor;
            param.ecpmFloorType ??= ecpmFloorType;
            param.ecpmFloorPercentile ??= ecpmFloorPercentile;
            (adCandidateId, ecpmFloor, ecpmFloorType, ecpmFloorPercentile) = (null, null, null, null);
        }
    }
}
