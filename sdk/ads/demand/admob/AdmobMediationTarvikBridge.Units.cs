/*
 * Builds the second network's settings from the bid floor rows, separately for each format.
 * ReadRemoteSettings, installed as the remoteConfigProvider hook, fills a format that
 * AdmobTakeover hasn't claimed and hands the result on as JSON. FillFromBidFloors splits the rows
 * into one default unit and the floor units.
 */
using System.Globalization;

namespace Tarvik.Ads;

// The second network's ad units come with the ladder's rows.
public static partial class AdmobMediationTarvikBridge
{
    static AdmobRemoteSettings ReadRemoteSettings()
    {
        if (LuaAdMonetize.IsLuaMode)
            return new(null);
        var rows = MultiCall.Instance.RawAdBidFloors;
        var data = new AdmobMetaAdsConfigsData();
        if (!AdmobTakeover.IsClaimed(rewarded: false))
            data.interstitial = FillFromBidFloors(rows, rewarded: false);
        if (!AdmobTakeover.IsClaimed(rewarded: true))
            data.rewarded = FillFromBidFloors(rows, rewarded: true);
        // Null, as in Lua mode, tells the reader that there are no units here.
        return new(data.HasAnyAdUnit ? data.ToJson() : null);
    }

    static AdmobMetaAdsUnitConfig FillFromBidFloors(List<AdBidFloor> rows, bool rewarded)
    {
        // Ids are compared trimmed, so two rows that differ only in spaces make one unit. The
        // lookup keeps the sorted order within both groups.
        var own = rows.Where(row => row.rewarded == rewarded && row.MediationKind == AdBidFloor.MEDIATION_ADMOB)
            .Where(row => !string.IsNullOrWhiteSpace(row.adUnitId)).DistinctBy(row => row.adUnitId!.Trim())
            .Order(byType).ToLookup(IsDefaultBidFloor);
        // The sort is stable, so rows with equal multipliers stay in byType's order. Both lists
        // below come from this array, which keeps adIds[i] and multipliers[i] together.
        var floors = own[false].OrderBy(row => row.multiplier).ToArray();
        return new()
        {
            defaultAdId = own[true].FirstOrDefault()?.adUnitId!.Trim() ?? "",
            adIds = [.. floors.Select(row => row.adUnitId!.Trim())],
            multipliers = [.. floors.Select(row => row.multiplier)],
        };
    }

    /// <summary>
    /// A type decides alone when there is one, so "floor1" with multiplier 0 is still a floor.
    /// Without a type, 0 makes a default and 1.2 a floor.
    /// </summary>
    static bool IsDefaultBidFloor(AdBidFloor row) => string.IsNullOrWhiteSpace(row.adUnitIdType)
        ? row.multiplier <= 0
        : row.adUnitIdType.Contains("default", StringComparison.OrdinalIgnoreCase);

    /// <summary>"floor2" comes before "floor10".</summary>
    static readonly Comparer<AdBidFloor> byType = Comparer<AdBidFloor>.Create((a, b) =>
    {
        var (x, y) = (SplitType(a.adUnitIdType), SplitType(b.adUnitIdType));
        int order = string.Compare(x.Prefix, y.Prefix, StringComparison.OrdinalIgnoreCase);
        order = order != 0 ? order : x.Number.CompareTo(y.Number);
        // Settles ties by the id, so the order doesn't depend on how the rows arrived.
        return order != 0 ? order : string.CompareOrdinal(a.adUnitId, b.adUnitId);
    });

    static (string Prefix, long Number) SplitType(string? type)
    {
        string text = type?.Trim() ?? "", prefix = text.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9');
        // "floor10" gives ("floor", 10). Without digits, or with more than a long can hold, the
        // number is 0.
        return (prefix, long.TryParse(text.AsSpan(prefix.Length), CultureInfo.InvariantCulture, out long number) ? number : 0);
    }
}
