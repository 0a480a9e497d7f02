/*
 * Sums advert load results by format, mediation, algorithm, unit, tier and floor type until they
 * are taken as summary records. Add puts each result into the UnitStat of its Key, and TakeAll
 * turns the groups into ZAdLoadStatsLog records and empties the state. There is no lock here, so
 * the caller must keep the two from running at once.
 */
namespace Tarvik.Analytics;

/// <summary>The loads of each advert unit and setting, summed up.</summary>
sealed class AdLoadStatsState
{
    readonly Dictionary<Key, UnitStat> _entries = [];

    /// <summary>Gives the number of groups.</summary>
    public int Add(AdLoadResultParam result)
    {
        // A tier of null, 0 or less becomes null, and so does a blank floor type, so that such
        // results meet in one group.
        var key = new Key(
            result.adType, result.adMediation, result.adAlgorithm, result.adUnitId, result.tier > 0 ? result.tier : null,
            result.ecpmFloorType.NullIfBlank());
        _entries.GetOrAdd(key, () => new UnitStat()).Add(result);
        return _entries.Count;
    }

    public List<ZAdLoadStatsLog> TakeAll(int maxUnitsPerLog)
    {
        var logs = new List<ZAdLoadStatsLog>();
        foreach (var (key, stat) in _entries)
        {
            var log = logs.FindLast(log => (log.adType, log.adMediation, log.adAlgorithm) == (key.Type, key.Mediation, key.Algorithm));
            // An earlier log with the same three values is already full, so looking at the last
            // one is enough. With a maximum of 2, five units make logs of 2, 2 and 1; a maximum of
            // 0 still gives each unit a log.
            if (log is null || log.units.Count >= maxUnitsPerLog)
                logs.Add(log = new ZAdLoadStatsLog { adType = key.Type, adMediation = key.Mediation, adAlgorithm = key.Algorithm });
            log.units.Add(stat.ToEntry(key));
        }
        _entries.Clear();
        return logs;
    }

    readonly record struct Key(AdType Type, string? Mediation, string? Algorithm, string? UnitId, double? Tier, string? FloorType);

    sealed class UnitStat
    {
        int ok, fail;
        long okMs, failMs;
        string? networkName, lastErrorMess, ecpmFloorPercentile;
        /// <summary>
        /// Average is a mutable struct, so these fields can't be readonly: Add would then change a
        /// copy.
        /// </summary>
        Average floor, ecpm;

        public void Add(AdLoadResultParam result)
        {
            ecpmFloorPercentile = result.ecpmFloorPercentile.NullIfBlank() ?? ecpmFloorPercentile;
            floor.Add(result.floor);
            ecpm.Add(result.estimatedEcpm);
            if (result.success)
            {
                ok++;
                okMs += result.loadingMs;
                networkName = result.networkName ?? networkName;
            }
            else
            {
                fail++;
                failMs += result.loadingMs;
                lastErrorMess = result.errorMess ?? lastErrorMess;
            }
        }

        public ZAdLoadStatsLog.UnitEntry ToEntry(Key key) => new()
        {
            u = key.UnitId,
            tier = key.Tier,
            floor = floor.Rounded,
            ok = ok,
            fail = fail,
            okMs = okMs,
            failMs = failMs,
            net = networkName,
            err = lastErrorMess,
            ecpm = ecpm.Rounded,
            floorType = key.FloorType,
            floorPct = ecpmFloorPercentile,
        };
    }

    struct Average
    {
        double sum;
        int samples;

        public readonly double? Rounded => samples > 0 ? Math.Round(sum / samples, 4) : null;

        public void Add(double? value)
        {
            // Null and NaN fail this test as 0 does, so the mean of 2, null and 4 is 6 / 2 = 3.
            if (!(value > 0))
                return;
            sum += value.Value;
            samples++;
        }
    }
}
