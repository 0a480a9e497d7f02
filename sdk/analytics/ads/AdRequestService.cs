/*
 * Takes the game's reports about adverts and turns them into queued records. Each method first
 * brings the shared caches up to date, then builds a record with the view id, index or duration
 * they return, and passes it to LogScheduleService. Banner impressions go to BannerLogService
 * instead, and loads go to AdLoadStatsService when grouping is on. A full-screen show is also
 * reported to the turn ledger, and so is its end, by close or by failure.
 */
namespace Tarvik.Analytics;

/// <summary>Ties each report to its advert's view, numbers it and makes its record.</summary>
public sealed class AdRequestService(
    AdViewCache views, LogScheduleService schedule, BannerLogService banners, AdLoadStatsService loadStats, IAdLoadLogConfig loadConfig,
    AdUnitFactsCache unitFacts, AdSessionCounterCache counters, FullscreenAdPresence presence, TurnLedgerService turnLedger)
    : MySingleton<AdRequestService>
{
    public string? CurrentAdViewId(AdType type) => views.CurrentViewId(type);

    public AdViewSnapshot? CurrentAdView(AdType type) => views.TakeSnapshot(type);

    public void SetAdContext(
        AdType type, string? adWhere, string? adWhen, string? adMediation, string? adAlgorithm, string? triggerPlayTurnId) =>
        views.SetContext(type, adWhere, adWhen, adMediation, adAlgorithm, triggerPlayTurnId);

    public void RequestAd(AdViewParam? param)
    {
        if (param is null)
            return;
        param.networkType = NetworkTypeExtensions.Current;
        // Opens the view before the record is made, since the record needs its id. The record's
        // constructor corrects param, so Open sees the values as the caller gave them.
        string? view = views.Open(param);
        schedule.Enqueue(new ZAdRequestLog(param) { adViewId = view, sessionAdRequestIndex = counters.NextRequestIndex(param.type) });
    }

    public void LogLoadResult(AdLoadResultParam param)
    {
        // Set first, so that the unit facts, the record and the hook all see the same id.
        param.adCandidateId ??= Guid.NewGuid().ToString();
        unitFacts.Record(param);
        // Counted before the choice below, so that the numbers go on in step while loads are
        // grouped and no single record carries them.
        int index = counters.NextLoadIndex(param.adType);
        int? successIndex = param.success ? counters.NextLoadSuccessIndex(param.adType) : null;
        if (loadConfig.GroupAdLoadLog)
            loadStats.Record(param);
        else
            schedule.Enqueue(LoadLog(param, index, successIndex));
        ZBigDataHooks.RaiseAdLoadResult(param);
    }

    public void ShowAttempt(
        AdType type, string? adWhere, bool adAvailable, string? adWhen, string? adMediation, string? triggerPlayTurnId)
    {
        var view = views.TakeSnapshot(type);
        schedule.Enqueue(new ZAdShowAttemptLog
        {
            type = type,
            adWhere = adWhere,
            adWhen = FirstNonEmpty(adWhen, view?.adWhen),
            triggerPlayTurnId = FirstNonEmpty(triggerPlayTurnId, view?.triggerPlayTurnId),
            adMediation = adMediation,
            adAvailable = adAvailable,
            adViewId = adAvailable ? view?.adViewId : null,
        });
    }

    /// <summary>Only of a kind that the game shows by itself. A reward that can't be had is an attempt without an advert.</summary>
    public void ShowSkipped(
        AdType type, string? adWhere, AdSkipReason skipReason, string? adWhen, bool? adAvailable, AdReadyInfo? readyAd,
        string? triggerPlayTurnId)
    {
        // Other formats, and a skip without a place, are dropped without a record.
        if (type is not (AdType.Interstitial or AdType.AppOpen) || string.IsNullOrWhiteSpace(adWhere))
            return;
        var view = views.TakeSnapshot(type);
        var log = new ZAdShowSkippedLog
        {
            type = type,
            adWhere = adWhere,
            adWhen = FirstNonEmpty(adWhen, view?.adWhen),
            triggerPlayTurnId = FirstNonEmpty(triggerPlayTurnId, view?.triggerPlayTurnId),
            skipReason = skipReason,
            adAvailable = adAvailable,
            adMediation = readyAd?.adMediation.NullIfBlank() ?? view?.adMediation.NullIfBlank(),
        };
        // Null means that it isn't known whether an advert was ready, so nothing is claimed about
        // one.
        if (adAvailable == true)
        {
            log.adViewId = view?.adViewId;
            log.adNetwork = readyAd?.adNetwork.NullIfBlank();
            log.adUnitId = readyAd?.adUnitId.NullIfBlank();
            // The pattern refuses null, NaN, 0, negative numbers and infinity.
            log.estimatedEcpm = readyAd?.estimatedEcpm is > 0 and < double.PositiveInfinity ? readyAd.estimatedEcpm : null;
        }
        schedule.Enqueue(log);
    }

    public void ShowAd(AdShowParam? param)
    {
        if (param is null)
            return;
        presence.MarkShown(param.type);
        // Comes before the ledger call, which is given adWhen and the turn id as param holds them
        // after this step.
        var (view, sinceRequest) = views.MarkShown(param);
        if (FullscreenAdPresence.IsFullscreen(param.type))
            turnLedger.OnFullscreenAdShown(param.adWhen, param.triggerPlayTurnId);
        schedule.Enqueue(new ZAdShowLog(param) { adViewId = view, requestToShowMs = sinceRequest });
    }

    public void LogImpression(AdParam? param)
    {
        if (param is null)
            return;
        if (param.type != AdType.Banner)
        {
            schedule.Enqueue(new ZAdLog(param));
            return;
        }
        // No ZAdLog is made here for a banner; its values are passed on one by one, with a missing
        // level as 0.
        banners.Log(
            param.adWhere, param.adPrecision, param.adCountry, param.adRev, param.adNetwork, param.adMediation, param.currentLevel ?? 0,
            param.adUnitId, param.adAlgorithm);
    }

    public void ClickAd(AdType type) => views.MarkClicked(type);

    /// <summary>
    /// Ends the advert's time on screen but queues no record.
    /// </summary>
    public void ShowFailed(AdType type) => LeaveScreen(type);

    public void CloseAd(AdCloseParam? param)
    {
        if (param is null)
            return;
        LeaveScreen(param.type);
        // Read from the current view before MarkClosed is called for it. A unit that the caller
        // names is kept.
        param.adUnitId ??= views.ImpressionUnitId(param.type);
        var (view, shownSec) = views.MarkClosed(param);
        schedule.Enqueue(new ZAdCloseLog(param) { adViewId = view, shownDurationSec = shownSec });
    }

    /// <summary>
    /// Falls back only if the fallback has text: UNKNOWN with "home" gives "home", but UNKNOWN with
    /// null stays UNKNOWN. A text of spaces counts as a value.
    /// </summary>
    static string? FirstNonEmpty(string? value, string? fallback) =>
        value is null or "" or ZParam.UNKNOWN && !string.IsNullOrEmpty(fallback) ? fallback : value;

    void LeaveScreen(AdType type)
    {
        presence.MarkEnded(type);
        if (FullscreenAdPresence.IsFullscreen(type))
            turnLedger.OnFullscreenAdEnded();
    }

    ZAdLoadLog LoadLog(AdLoadResultParam param, int index, int? successIndex)
    {
        var log = new ZAdLoadLog(param)
        {
            adViewId = views.PendingViewId(param.adType),
            sessionAdLoadIndex = index,
            sessionAdLoadSuccessIndex = successIndex,
        };
        // Only a null algorithm is replaced by the view's; an empty text stays.
        log.adAlgorithm ??= views.CurrentAlgorithm(param.adType);
        (log.firstAdEcpm, log.previousAdEcpm, log.sessionAdShownBefore) = counters.ImpressionSnapshot(param.adType);
        return log;
    }
}
