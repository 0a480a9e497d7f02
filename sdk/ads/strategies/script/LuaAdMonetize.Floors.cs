/*
 * Turns the server's rows into the records that the script sees. A change is posted, then
 * SyncBidFloors picks one source of rows, lets Take create or update a record for each, and starts
 * AdMob when its first unit turns up. The init calls are replayed only if a record was added.
 * Nothing here removes a record whose row has gone.
 */
namespace Tarvik.Ads;

// The units that the server has sent for the script.
public static partial class LuaAdMonetize
{
    /// <summary>After new rows were stored, of either version. From any thread.</summary>
    public static void OnBidFloorsChanged() => Post(() =>
    {
        if (SyncBidFloors() > 0)
            ReplayInitCalls();
    });

    /// <summary>How many records the rows have added.</summary>
    static int SyncBidFloors()
    {
        if (!IsRunning || _luaMode == false)
            return 0;
        List<AdBidFloorV2> rows = [];
        Guarded(() => rows = Rows());
        // Count is used for the work as much as for the number: it runs Take once on each row.
        int added = rows.Count(Take);

        bool hadAdmob = _bidFloorHasAdmob;
        _bidFloorHasAdmob = AllRecords.Any(record => record is { fromBidFloor: true, IsMax: false });
        // Only the step from no AdMob unit to the first one starts it, and only once MAX is done.
        if (_bidFloorHasAdmob && !hadAdmob && _maxInitDone)
            InitAdmob();
        return added;
    }

    /// <summary>Those of the script's own message, or else the ladders'.</summary>
    static List<AdBidFloorV2> Rows()
    {
        var rows = AdBidFloorsV2.List;
        var ladder = MultiCall.Instance.RawAdBidFloors;
        // The two sources are never mixed: a single row with a unit id makes the script's own list
        // win as a whole.
        if (ladder.Count == 0 || rows.Exists(row => !string.IsNullOrWhiteSpace(row?.adUnitId)))
            return rows;
        return ladder.ConvertAll(row => new AdBidFloorV2
        {
            adUnitId = row.adUnitId,
            rewarded = row.rewarded,
            multiplier = row.multiplier,
            timeConfig = row.timeConfig,
            mediation = row.mediation,
            adUnitIdType = row.adUnitIdType,
        });
    }

    /// <summary>True when the row has made a new record.</summary>
    static bool Take(AdBidFloorV2? row)
    {
        if (string.IsNullOrWhiteSpace(row?.adUnitId))
            return false;
        string id = row.adUnitId.Trim();
        var format = row.rewarded ? AdType.Reward : AdType.Interstitial;
        string mediation = row.MediationKind == AdBidFloor.MEDIATION_ADMOB ? LuaAdRecord.MEDIATION_ADMOB : LuaAdRecord.MEDIATION_MAX;
        var records = Records(format);
        bool isNew = !records.TryGetValue(id, out var record);
        if (record == null)
        {
            if (UsedByOtherFormat(format, id) || (mediation == LuaAdRecord.MEDIATION_MAX && IsUsedByOtherModule(id)))
                return false;
            records[id] = record = new LuaAdRecord { format = format, mediation = mediation, adUnitId = id };
        }
        else if (record.mediation != mediation)
        {
            // A known record keeps its mediation; a row that names another one changes nothing.
            return false;
        }

        record.fromBidFloor = true;
        record.adUnitIdType = string.IsNullOrWhiteSpace(row.adUnitIdType) ? null : row.adUnitIdType.Trim();
        record.multiplier = row.multiplier;
        record.timeConfig = string.IsNullOrWhiteSpace(row.timeConfig) ? null : row.timeConfig;
        // Pairs have records of their own under other keys. A row for unit A thus also reaches the
        // record of A linked with B.
        foreach (var linked in records.Values.Where(other => other.linkedAdUnitId != null && other.adUnitId == id))
            linked.CopyBidFloorInfo(record);
        // If two rows name the same unit, the first counts as new and the second only overwrites
        // its values.
        return isNew;
    }

    static bool UsedByOtherFormat(AdType format, string adUnitId) =>
        Records(format == AdType.Reward ? AdType.Interstitial : AdType.Reward).Values.Any(record => record.adUnitId == adUnitId);

    static bool IsUsedByOtherModule(string adUnitId)
    {
        bool used = false;
        Guarded(() => used = ExternalMaxAdUnits.IsExternal(adUnitId)
            || MultiCall.Instance.dictionaryInterstitial.ContainsKey(adUnitId)
            || MultiCall.Instance.dictionaryRewarded.ContainsKey(adUnitId));
        return used;
    }
}
