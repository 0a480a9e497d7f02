/*
 * Passes what the advert services report on to the request service, which handles requests, shows,
 * impressions, clicks and closes. Error codes go to the label service instead, as labels on the
 * advert's view. The short overloads only build the parameter object and call the overload that
 * takes one, so both ways end in the same call. No state is kept here.
 */
namespace Tarvik.Analytics;

/// <summary>Every step in an advert's life, as the advert services report it. Any thread may call.</summary>
public sealed class ZAdApi(AdRequestService requests, LabelLogService labels)
{
    /// <summary>The same from an advert's request to its close.</summary>
    public string? CurrentViewId(AdType type) => requests.CurrentAdViewId(type);

    /// <summary>
    /// The snapshot doesn't change after it is taken, and its ages count up to that moment, so ask
    /// again rather than keep it.
    /// </summary>
    public AdViewSnapshot? CurrentView(AdType type) => requests.CurrentAdView(type);

    /// <summary>Each text that is given replaces what the latest request said.</summary>
    public void UpdateContext(
        AdType type, string? adWhere = null, string? adWhen = null, string? adMediation = null, string? adAlgorithm = null,
        string? triggerPlayTurnId = null) => requests.SetAdContext(type, adWhere, adWhen, adMediation, adAlgorithm, triggerPlayTurnId);

    /// <summary>
    /// Null is passed on as it is, and so it is for shows, impressions and closes.
    /// </summary>
    public void OnRequested(AdViewParam? param) => requests.RequestAd(param);

    /// <summary>
    /// Here the mediation comes before adWhen, while UpdateContext and OnShowAttempt have adWhen
    /// first. All are strings, so a swap compiles; name the arguments.
    /// </summary>
    public void OnRequested(
        AdType type, string? adWhere = null, string? adMediation = null, string? adWhen = null, FieldMap? extraMeta = null,
        string? adAlgorithm = null) => OnRequested(new AdViewParam
        {
            type = type,
            adWhere = adWhere,
            adMediation = adMediation,
            adWhen = adWhen,
            extraMeta = extraMeta,
            adAlgorithm = adAlgorithm,
        });

    public void OnLoadResult(AdLoadResultParam param) => requests.LogLoadResult(param);

    public void OnMultiFloorResult(AdMultiFloorParam param) => requests.LogLoadResult(param);

    /// <summary>
    /// Only labels the view. The request service isn't told, unlike in OnShowFailed.
    /// </summary>
    public void OnLoadFailed(AdType type, string errorCode) => labels.LabelAdView(type, ZAdViewLabelKey.LOAD_ERROR, errorCode);

    /// <summary>The game wanted to show an advert, whether or not there was one.</summary>
    public void OnShowAttempt(
        AdType type, string? adWhere, bool adAvailable, string? adWhen = null, string? adMediation = null,
        string? triggerPlayTurnId = null) =>
        requests.ShowAttempt(type, adWhere, adAvailable, adWhen, adMediation, triggerPlayTurnId);

    /// <summary>A rule kept an advert from being shown.</summary>
    public void OnShowSkipped(
        AdType type, string? adWhere, AdSkipReason skipReason, string? adWhen = null, bool? adAvailable = null, AdReadyInfo? readyAd = null,
        string? triggerPlayTurnId = null) =>
            requests.ShowSkipped(type, adWhere, skipReason, adWhen, adAvailable, readyAd, triggerPlayTurnId);

    public void OnShown(AdShowParam? param) => requests.ShowAd(param);

    /// <summary>
    /// Takes no algorithm, unlike the request. AdViewState.ExchangeContext fills such a gap from
    /// the view when the show is marked there.
    /// </summary>
    public void OnShown(
        AdType type, string? adWhere = null, string? adMediation = null, string? adWhen = null, FieldMap? extraMeta = null,
        string? triggerPlayTurnId = null) => OnShown(new AdShowParam
        {
            type = type,
            adWhere = adWhere,
            adMediation = adMediation,
            adWhen = adWhen,
            extraMeta = extraMeta,
            triggerPlayTurnId = triggerPlayTurnId,
        });

    public void OnImpression(AdParam? param) => requests.LogImpression(param);

    public void OnClicked(AdType type) => requests.ClickAd(type);

    /// <summary>
    /// The request service learns only the kind, and the label only the error code. The unit,
    /// network and prices go to the hook alone.
    /// </summary>
    public void OnShowFailed(
        AdType type, string errorCode, string? adUnitId = null, string? networkName = null, double? ecpmFloor = null,
        double? estimatedEcpm = null)
    {
        requests.ShowFailed(type);
        labels.LabelAdView(type, ZAdViewLabelKey.SHOW_ERROR, errorCode);
        // Raised last, so the show is already marked as failed and labelled when listeners run.
        ZBigDataHooks.RaiseAdShowFailed(new AdShowFailedInfo
        {
            type = type,
            errorCode = errorCode,
            adUnitId = adUnitId,
            networkName = networkName,
            ecpmFloor = ecpmFloor,
            estimatedEcpm = estimatedEcpm,
        });
    }

    public void OnClosed(AdCloseParam? param) => requests.CloseAd(param);

    /// <summary>
    /// Leave hasClick null when the advert service doesn't tell. AdViewState.MarkClosed puts the
    /// recorded click in place of null only, so a false given here would hide a click that was
    /// seen.
    /// </summary>
    public void OnClosed(
        AdType type, bool? hasClick = null, bool? adCompleted = null, string? adWhere = null, FieldMap? extraMeta = null) =>
        OnClosed(new AdCloseParam
        {
            type = type,
            hasClick = hasClick,
            adCompleted = adCompleted,
            adWhere = adWhere,
            extraMeta = extraMeta,
        });
}
