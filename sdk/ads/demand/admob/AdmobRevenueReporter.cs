/*
 * Maps one paid notice to an AdmobImpressionInfo and hands it to AdmobMediationHooks.Impression.
 * Blanks are filled on the way: a missing source name becomes AdMob, a missing currency USD, a
 * missing place the format's name.
 */
namespace Tarvik.Ads;

/// <summary>Turns the network's notice of a paid impression into a record.</summary>
public static class AdmobRevenueReporter
{
    const string AdmobSourceName = "AdMob";
    const string Dollars = "USD";
    /// <summary>
    /// A notice counts millionths of the currency's unit: 2,500 micros become a revenue of 0.0025,
    /// for this one impression and not for 1000. The currency itself isn't converted.
    /// </summary>
    const double _MICROS_PER_UNIT = 1_000_000;

    /// <summary>The adapter that filled the advert.</summary>
    public static string ResolveAdSourceName(MobileAdResponse? responseInfo) =>
        responseInfo is { AdSourceName: { Length: > 0 } name } ? name : AdmobSourceName;

    /// <summary>Without a value, nothing is reported.</summary>
    public static void Report(
        AdmobAdFormat format, string? adUnitId, MobileAdValue? adValue, MobileAdResponse? responseInfo, string? where, double? floorEcpmUsd,
        double? estimatedEcpmUsd)
    {
        if (adValue == null)
            return;
        AdmobMediationHooks.Impression(new AdmobImpressionInfo(format, adUnitId ?? "")
        {
            network = ResolveAdSourceName(responseInfo),
            currency = string.IsNullOrEmpty(adValue.Currency) ? Dollars : adValue.Currency,
            revenue = adValue.Micros / _MICROS_PER_UNIT,
            precision = AdShowReporter.PrecisionName(adValue.Precision),
            where = string.IsNullOrEmpty(where) ? $"{format}" : where,
            floorEcpmUsd = floorEcpmUsd,
            estimatedEcpmUsd = estimatedEcpmUsd,
        });
    }
}
