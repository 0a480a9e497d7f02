/*
 * Fills the hooks of AdmobMediationHooks, so that events of the second network's adverts reach
 * AdShowReporter, the request gate and the ad flow guard with their format turned into the game's
 * ad type. InstallHooks has to run before the adverts report, and again after a stop, since the
 * hooks are cleared then. The place of a show is remembered for each format between ReportAdShown
 * and ReportAdClosed. The settings and tier providers it installs belong to the other parts of the
 * class.
 */
using System.Globalization;
using Tarvik.Services;

namespace Tarvik.Ads;

// What the second network's adverts report, and what they ask of the player.
public static partial class AdmobMediationTarvikBridge
{
    /// <summary>
    /// The text must match one of these exactly, with or without milliseconds; anything else counts
    /// as unreadable.
    /// </summary>
    static readonly string[] InstallTimeFormats = ["yyyy-MM-dd HH:mm:ss.fff", "yyyy-MM-dd HH:mm:ss"];

    /// <summary>
    /// The closing notice doesn't carry the place, so the last one shown is kept for each format.
    /// An entry stays after closing until the next show overwrites it.
    /// </summary>
    static readonly Dictionary<AdmobAdFormat, string?> _showWhereByFormat = [];

    static void InstallHooks()
    {
        AdmobMediationHooks.remoteConfigProvider = ReadRemoteSettings;
        AdmobMediationHooks.externalBestRevenueProvider = BestExternalRevenue;
        AdmobMediationHooks.externalTierProvider = ExternalTier;
        AdmobMediationHooks.onImpression = ReportImpression;
        AdmobMediationHooks.onAdRequested = format =>
            AdViewRequestGate.Open(ToTarvikAdType(format), AdShowReporter.MEDIATION_ADMOB, AdViewRequestGate.ALGORITHM_META_ADMOB);
        AdmobMediationHooks.onAdShown = ReportAdShown;
        AdmobMediationHooks.onAdDisplayed = _ => KvnAdManager.NotifyFullScreenAdDisplayed();
        AdmobMediationHooks.onAdShowFailed = info => AdShowReporter.ShowFailed(
            ToTarvikAdType(info.format), info.errorCode, info.adUnitId, info.network, info.floorEcpmUsd, info.estimatedEcpmUsd);
        AdmobMediationHooks.onAdClicked = format => AdShowReporter.Clicked(ToTarvikAdType(format));
        AdmobMediationHooks.onAdClosed = ReportAdClosed;
        AdmobMediationHooks.onLoadResult = ReportLoadResult;
        AdmobMediationHooks.onTrackEvent = AdShowReporter.TellAttribution;
        // Unlike the other hooks this one yields to a provider that was set earlier; the rest are
        // replaced.
        AdmobMediationHooks.levelProvider ??= () => AdShowReporter.CurrentLevel;
        AdmobMediationHooks.uaChannelProvider = () => GameData4Appsflyer.Instance.mediaSource;
        AdmobMediationHooks.daysSinceInstallProvider = GetDaysSinceInstall;
        AdmobMediationHooks.onAdFlowBegin = AdFlowGuard.BeginAdFlow;
        AdmobMediationHooks.onAdFlowEnd = AdFlowGuard.EndAdFlow;
    }

    static void ReportAdShown(AdmobAdFormat format, string? where, string adUnitId)
    {
        _showWhereByFormat[format] = where;
        AdShowReporter.Shown(ToTarvikAdType(format), where, AdShowReporter.MEDIATION_ADMOB, adUnitId);
    }

    /// <summary>
    /// An interstitial counts as completed whatever happened, so null is passed for it and only a
    /// rewarded advert reports a real outcome.
    /// </summary>
    static void ReportAdClosed(AdmobAdFormat format, bool adCompleted) => AdShowReporter.Closed(
        ToTarvikAdType(format), format == AdmobAdFormat.Rewarded ? adCompleted : null, _showWhereByFormat.GetValueOrDefault(format));

    /// <summary>
    /// A missing multiplier or floor is reported as 0. The error code goes before the message,
    /// which is used only when the code is null or empty.
    /// </summary>
    static void ReportLoadResult(AdmobLoadResult result) => AdShowReporter.LoadResult(
        ToTarvikAdType(result.format), result.adUnitId, result.success, result.multiplier ?? 0, result.floorEcpmUsd ?? 0,
        result.estimatedEcpmUsd, result.network, string.IsNullOrEmpty(result.errorCode) ? result.errorMessage : result.errorCode,
        result.loadingMs);

    static void ReportImpression(AdmobImpressionInfo info)
    {
        var type = ToTarvikAdType(info.format);
        // The level is asked for when the payment arrives, not when the advert was shown, and
        // through the hook, so a foreign levelProvider counts and a throwing one gives 0.
        AdShowReporter.Revenue(new()
        {
            type = type,
            mediation = AdShowReporter.MEDIATION_ADMOB,
            adUnitId = info.adUnitId,
            network = info.network,
            revenue = info.revenue,
            precision = info.precision,
            where = info.where,
            floorEcpmUsd = info.floorEcpmUsd,
            estimatedEcpmUsd = info.estimatedEcpmUsd,
            formatRaw = $"{info.format}",
            currentLevel = AdmobMediationHooks.Level(),
        });
        // Comes after the report, and is skipped while there is no source.
        _source?.OnPaid(type, AdShowReporter.MEDIATION_ADMOB, info.network, info.revenue);
    }

    /// <summary>The day of the installation is the first.</summary>
    static int? GetDaysSinceInstall()
    {
        // The text has no time zone and is read as UTC. AssumeUniversal alone would convert the
        // result to local time and shift the difference to UtcNow by the device's offset.
        const DateTimeStyles Utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        string? text = GameData4Appsflyer.Instance.installTime;
        // Counts spans of 24 hours, not calendar days: 5 hours after the installation gives 0 + 1
        // = 1, and 30 hours give 1 + 1 = 2. A clock set before the installation would give 0 or
        // less and is raised to 1; a null or unreadable text gives 1 as well.
        return DateTime.TryParseExact(text, InstallTimeFormats, CultureInfo.InvariantCulture, Utc, out var installed)
            ? Math.Max(1, (int)Math.Floor((MyTime.UtcNow - installed).TotalDays) + 1)
            : 1;
    }
}
