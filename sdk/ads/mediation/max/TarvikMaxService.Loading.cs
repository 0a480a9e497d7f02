/*
 * Requests full-screen adverts one unit at a time and sorts the mediation's load notices by advert
 * type. Load sends a request only in the SingleUnit mode; its answer comes back through OnLoaded
 * or OnLoadFailed, which find the format and update its state. A failure leads to a retry, and a
 * finished or failed show leads to LoadSoon, so the cycle keeps itself going. The state kept in
 * FullScreenFormat is what the show code later compares and reports.
 */
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

// Keeps one interstitial and one rewarded advert loaded, while no ladder and no script does.
public sealed partial class TarvikMaxService
{
    /// <summary>From this many failed loads in a row on, the request counts as given up. Loading goes on all the same.</summary>
    const int _LOAD_GIVE_UP_ATTEMPTS = 6;

    const double ReloadDelay = 0.5;
    const string NoLadderPolicy = "client-nomulticall";

    public bool IsInterstitialReady => IsReady(_interstitial);
    public bool IsRewardedVideoReady => IsReady(_rewarded);

    public void LoadInterstitial() => Load(_interstitial);

    void Load(FullScreenFormat format)
    {
        // Callers needn't know who loads: with a ladder or a script, each reload or retry that
        // ends here does nothing.
        if (!format.IsEnabled || !IsMaxInitialized || loader != Loader.SingleUnit)
            return;
        // Cleared before the request, so that OnHidden can tell whether the next advert has
        // arrived in the meantime.
        format.IsLoaded = false;
        AdViewRequestGate.Open(format.Type, MAX, AdViewRequestGate.ALGORITHM_SINGLE);
        _mediation.Load(format.Type, format.Unit);
        LogInstance.Instance.CountRequest(format.Unit, format.Type, NoLadderPolicy);
    }

    void LoadSoon(FullScreenFormat format) => host.CallAfter(ReloadDelay, () => Load(format));

    /// <summary>
    /// The switch binds tighter than the conjunction, so the settings' own unit must be set and the
    /// mediation initialized in the ladder and script modes too.
    /// </summary>
    bool IsReady(FullScreenFormat format) => format.IsEnabled && IsMaxInitialized && loader switch
    {
        Loader.Ladder => format == _rewarded ? MultiCall.Instance.IsRewardedVideoReady : MultiCall.Instance.IsInterstitialReady,
        Loader.Script => LuaAdMonetize.HasReady(format.Type, allowInterForReward: true) || SecondaryAdSource.IsReady(format.Type),
        _ => _mediation.IsReady(format.Type, format.Unit) || SecondaryAdSource.IsReady(format.Type),
    };

    /// <summary>None for a unit that belongs to another module.</summary>
    FullScreenFormat? FormatOf(AdType type, string unit) =>
        ExternalMaxAdUnits.IsExternal(unit) ? null : Array.Find(Formats, format => format.Type == type && format.IsEnabled);

    /// <summary>
    /// Full-screen notices are matched by type, not by unit, so one for a ladder's unit still finds
    /// its format. A notice for an external unit or a disabled format is dropped.
    /// </summary>
    void OnLoaded(AdType type, string unit, AdInfo info)
    {
        if (type == AdType.Banner)
            OnBannerLoaded();
        else if (type == AdType.AppOpen)
            OnAppOpenLoaded(unit, info);
        else if (FormatOf(type, unit) is { } format)
            OnFullScreenLoaded(format, unit, info);
    }

    void OnLoadFailed(AdType type, string unit, AdError error)
    {
        if (type == AdType.Banner)
            OnBannerLoadFailed();
        else if (type == AdType.AppOpen)
            ReportLoad(type, unit, error);
        else if (FormatOf(type, unit) is { } format)
            OnFullScreenLoadFailed(format, unit, error);
    }

    void OnFullScreenLoaded(FullScreenFormat format, string unit, AdInfo info)
    {
        (format.Revenue, format.Creative) = (info.Revenue, info.CreativeId);
        TarvikFirebaseLog.Log(format == _rewarded ? TarvikFirebaseLog.ADS_REWARD_LOAD : TarvikFirebaseLog.AD_INTER_LOAD_SUCCESS);
        // With a ladder only the revenue, the creative and the event above are kept; the counters
        // and the ready advert below belong to the other modes.
        if (loader == Loader.Ladder)
            return;
        ReportLoad(format.Type, unit, info);
        LogInstance.Instance.CountSuccess(unit, info.Revenue, info.NetworkName, MAX);
        (format.FailedLoads, format.Network, format.Ready, format.IsLoaded) = (0, info.NetworkName, Describe(unit, info), true);
    }

    void OnFullScreenLoadFailed(FullScreenFormat format, string unit, AdError error)
    {
        if (format == _interstitial)
            TarvikFirebaseLog.Log(TarvikFirebaseLog.AD_INTER_LOAD_FAILED, error.Message, 0);
        if (loader == Loader.Ladder)
            return;
        string code = error.Code.ToString();
        ReportLoad(format.Type, unit, error);
        LogInstance.Instance.CountError(unit, code);
        // The count goes up before the comparison, so the sixth failure in a row is the first to
        // be reported, and the seventh is reported again. A successful load sets it back to 0.
        if (++format.FailedLoads >= _LOAD_GIVE_UP_ATTEMPTS)
            AdViewRequestGate.ReportLoadGaveUp(format.Type, code);
        // The count is handed over as a function, so it can be read anew after a load has reset
        // it.
        host.Retry(() => format.FailedLoads, () => Load(format));
    }

    static AdReadyInfo Describe(string unit, AdInfo info) => new()
    {
        adNetwork = info.NetworkName,
        adUnitId = unit,
        estimatedEcpm = MultiCall.ToEcpm(info.Revenue),
    };

    static void ReportLoad(AdType type, string unit, AdInfo info) => TarvikBigDataController.Ad.OnLoadResult(new AdLoadResultParam
    {
        adType = type,
        adUnitId = unit,
        success = true,
        adMediation = MAX,
        networkName = info.NetworkName,
        estimatedEcpm = MultiCall.ToEcpm(info.Revenue),
        loadingMs = info.LatencyMs,
    });

    static void ReportLoad(AdType type, string unit, AdError error) => TarvikBigDataController.Ad.OnLoadResult(new AdLoadResultParam
    {
        adType = type,
        adUnitId = unit,
        adMediation = MAX,
        errorMess = error.Code.ToString(),
        loadingMs = error.LatencyMs,
    });
}
