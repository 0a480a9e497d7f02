/*
 * Turns load and show requests into calls to the primary mediation, and its notices into changes
 * of rungs, ladders and shows. Request records what was asked for; the answer comes later through
 * RegisterNotices, where Heed finds the rung by its unit id. A load result updates the rung, goes
 * to analytics and reaches the format's ladder, which decides what to load next. Notices about a
 * show look up the latest one through CurrentShow and do nothing to it when it isn't theirs.
 */
using System.Globalization;
using Tarvik.Analytics;

namespace Tarvik.Ads;

/// <summary>A ladder on the primary mediation: asks it for adverts, and keeps the rungs by its notices.</summary>
public abstract class MultiCallMaxProviderParent : MultiCallProvider
{
    /// <summary>The server knows the mediation by this name, except where a show starts.</summary>
    const string ServerName = "MAX";

    public override MediationType MediationType => MediationType.Max;

    /// <summary>
    /// The code takes for granted that the mediation exists, so RegisterEvent must not run before
    /// it has been set.
    /// </summary>
    static IAdMediation Mediation => AdNetworks.Mediation!;

    /// <summary>Without the digits that a float adds; none without a floor.</summary>
    public static double? ToTier(float multiplier) => multiplier > 0 ? (double)(decimal)multiplier : null;

    protected override bool IsReady(AdType type, string adUnitId) => Mediation.IsReady(type, adUnitId);

    protected override void Request(AdType type, AdTypeMultiCall rung, double? floor)
    {
        // Without a floor, currentFloor keeps its last value too, and that is what Report and
        // loadedFloor then carry.
        if (floor is { } lowest)
        {
            rung.currentFloor = lowest;
            // The invariant culture keeps the decimal point: 2.5 must not become "2,5" on a device
            // with another locale.
            Mediation.SetUnitExtra(type, rung.adUnitId, MultiCall.KEY_SET_BID_FLOOR, lowest.ToString(CultureInfo.InvariantCulture));
        }
        AdViewRequestGate.Open(type, AdShowReporter.MEDIATION_MAX, AdViewRequestGate.MultiCallAlgorithm(GetIndex));
        // Kept apart from the multiplier, which the ladder may change on a failure before Report
        // reads the tier.
        rung.requestTier = rung.multiplier;
        Mediation.Load(type, rung.adUnitId);
    }

    protected override void Show(AdType type, string adUnitId, string where)
    {
        TarvikBigDataController.Ad.OnShown(new AdShowParam
        {
            type = type,
            adWhere = where,
            adMediation = AdShowReporter.MEDIATION_MAX,
            adUnitId = adUnitId,
        });
        // Only a rewarded show passes its placement on to the mediation.
        Mediation.Show(type, adUnitId, type == AdType.Reward ? where : null);
    }

    /// <summary>
    /// Call it once: a second call would add every handler again, and each interstitial would count
    /// twice.
    /// </summary>
    protected override void RegisterNotices()
    {
        Mediation.Loaded += (type, unit, info) => Heed(type, unit, rung => OnLoaded(type, rung, info));
        Mediation.LoadFailed += (type, unit, error) => Heed(type, unit, rung => OnLoadFailed(type, rung, error));
        Mediation.Displayed += (type, unit, _) => Heed(type, unit, rung => ForgetAd(type, rung), () => CountShow(type));
        Mediation.RevenuePaid += (type, unit, info) =>
            Heed(type, unit, _ => CurrentShow(type, info)?.Paid(info.NetworkName, ServerName, info.Revenue));
        Mediation.DisplayFailed += (type, unit, _, info) => Heed(type, unit, rung => OnDisplayFailed(type, rung, info));
        // The order matters: OnHidden books the show and informs the ladder, then EndShow closes
        // it. EndShow also runs for units that have no rung here.
        Mediation.Hidden += (type, unit, info) => Heed(type, unit, rung => OnHidden(type, rung, info), () => EndShow(type, info));
        Mediation.RewardReceived += (type, unit, info) => Heed(type, unit, _ => CurrentShow(type, info)?.OnRewardReceived());
    }

    /// <summary>Passes over the notices of other modules' units.</summary>
    /// <param name="handler">For the ladder's own units.</param>
    /// <param name="afterwards">For any.</param>
    static void Heed(AdType type, string adUnitId, Action<AdTypeMultiCall> handler, Action? afterwards = null)
    {
        if (type is not (AdType.Interstitial or AdType.Reward) || ExternalMaxAdUnits.IsExternal(adUnitId))
            return;
        // A unit without a rung skips the handler but still reaches the follow-up, so its show is
        // counted and closed.
        if (MultiCall.Instance.Entries(type).TryGetValue(adUnitId, out var rung))
            handler(rung);
        afterwards?.Invoke();
    }

    static void CountShow(AdType type)
    {
        if (type == AdType.Interstitial)
            MediationManager.Instance.NumberShowInterstitial++;
    }

    void OnLoaded(AdType type, AdTypeMultiCall rung, AdInfo info)
    {
        // LoadAd counted the successful attempt as well, so a load on the third attempt gives 2
        // failures. This must be read before the count is reset.
        rung.failCountBeforeLoad = Math.Max(0, rung.countLoadAttempt - 1);
        rung.countLoadAttempt = 0;
        rung.isWaiting = false;
        (rung.networkName, rung.creativeId) = (info.NetworkName, info.CreativeId);
        rung.eCpm = info.Revenue;
        rung.loadedFloor = rung.currentFloor;
        LogInstance.Instance.CountSuccess(rung.adUnitId, info.Revenue, info.NetworkName, AdShowReporter.MEDIATION_MAX);
        Report(type, rung, info.LatencyMs, info, error: null);
        // Comes last because ladders read the fresh values; StepUpLadder, for one, takes eCpm as
        // its base value.
        Ladder(type).OnLoaded(rung);
    }

    void OnLoadFailed(AdType type, AdTypeMultiCall rung, AdError error)
    {
        // The ladder hears of it while isWaiting is still set, so LoadAd would turn down a load of
        // this rung from inside the handler. The ladder may also change countLoadAttempt, which
        // the check for giving up reads below.
        Ladder(type).OnLoadFailed(rung);
        rung.isWaiting = false;
        string code = error.Code.ToString();
        LogInstance.Instance.CountError(rung.adUnitId, code);
        Report(type, rung, error.LatencyMs, info: null, code);
        // With three retry times, the third failure in a row is reported, and so are later ones,
        // but only while no unit and no secondary source has an advert for the format. An empty
        // list never reports.
        if (rung.listTimeRetry.Count > 0 && rung.countLoadAttempt >= rung.listTimeRetry.Count && !IsAnyReady(type))
            AdViewRequestGate.ReportLoadGaveUp(type, code);
    }

    /// <summary>
    /// Success is read from info alone: a failed load passes none, which leaves the network empty
    /// and the revenue at 0.
    /// </summary>
    void Report(AdType type, AdTypeMultiCall rung, long latencyMs, AdInfo? info, string? error) =>
        TarvikBigDataController.Ad.OnLoadResult(new AdLoadResultParam
        {
            adType = type,
            adUnitId = rung.adUnitId,
            adMediation = AdShowReporter.MEDIATION_MAX,
            adAlgorithm = AdViewRequestGate.MultiCallAlgorithm(GetIndex),
            success = info != null,
            networkName = info?.NetworkName,
            errorMess = error,
            tier = ToTier(rung.requestTier),
            ecpmFloor = rung.currentFloor,
            estimatedEcpm = MultiCall.ToEcpm(info?.Revenue ?? 0),
            loadingMs = latencyMs,
        });

    /// <summary>Where a network tells late of a show, the unit may hold its next advert already.</summary>
    void ForgetAd(AdType type, AdTypeMultiCall rung)
    {
        if (!IsReady(type, rung.adUnitId))
            rung.eCpm = AdTypeMultiCall.NO_AD;
    }

    /// <summary>
    /// The rung is emptied and its reload planned before the show is told that it failed.
    /// </summary>
    void OnDisplayFailed(AdType type, AdTypeMultiCall rung, AdInfo info)
    {
        ForgetAd(type, rung);
        Ladder(type).LoadAfter(rung, FormatLadder.ReloadDelay);
        CurrentShow(type, info)?.Fail();
    }

    void OnHidden(AdType type, AdTypeMultiCall rung, AdInfo info)
    {
        ForgetAd(type, rung);
        CurrentShow(type, info)?.Finish(info.NetworkName, ServerName, rung.adUnitId, info.Revenue);
        Ladder(type).OnClosed(rung);
        // A unit may be listed under both formats. OnClosed reached only the rewarded ladder, so
        // the interstitial one is told separately.
        if (type == AdType.Reward && MultiCall.Instance.dictionaryInterstitial.TryGetValue(rung.adUnitId, out var twin))
            Ladder(AdType.Interstitial).OnTwinClosed(twin);
    }

    void EndShow(AdType type, AdInfo info)
    {
        // Looked up once, and perhaps null. A rewarded close without a matching show is reported
        // as not completed; an interstitial has no such value.
        var show = CurrentShow(type, info);
        TarvikBigDataController.Ad.OnClosed(
            type, adCompleted: type == AdType.Reward ? show?.IsRewardReceived ?? false : null, adWhere: FullScreenShow.Placement(show?.Where));
        AdViewRequestGate.Close(type);
        // Told last, when the close is reported, the gate is closed and the ladder knows of it.
        show?.OnHidden();
    }
}
