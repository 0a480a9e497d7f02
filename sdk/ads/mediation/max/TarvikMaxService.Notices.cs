/*
 * Turns the mediation's notices about a full-screen advert into logs, reports and the end of the
 * current show. HeedShow lets a notice through only if its format is known and it fits the show
 * under way, then runs the handler guarded. Outside the ladder mode the handlers also settle the
 * FullScreenShow and have the next advert loaded. IsOpen, set when a show is opened, tells a close
 * that still has to be reported from one already dealt with.
 */
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

// What the mediation tells of a full-screen show. Where a ladder shows, the ladder answers the caller and tells the server.
public sealed partial class TarvikMaxService
{
    /// <summary>
    /// Set by the code that starts a show and read when it closes; it keeps its value until another
    /// show sets it.
    /// </summary>
    bool _isShowForRewarded;

    /// <summary>The place isn't given on by the mediation itself in every notice.</summary>
    static void LogAction(string step, FullScreenFormat format, string network) => ZActionLogManager.Log(
        $"{step}_{format.Type}", new() { ["ad_where"] = format.Placement, ["ad_network"] = network });

    /// <summary>Others listen to the same notice, so a fault ends here.</summary>
    void HeedShow(AdType type, string unit, AdInfo info, Action<FullScreenFormat> handler)
    {
        // Without a FullScreenShow, as with a ladder or a secondary source, the comparison gives
        // null, which is not false, so the notice passes. Only a show that denies the advert
        // blocks it.
        if (FormatOf(type, unit) is { } format && format.Show?.IsOf(info) != false)
            SingleShow.Guard(() => handler(format), () => { });
    }

    void OnDisplayed(FullScreenFormat format, AdInfo info)
    {
        format.IsOpen = true;
        LogDisplayed(format, info.NetworkName);
        if (format == _interstitial && loader != Loader.Ladder)
            MediationManager.Instance.NumberShowInterstitial++;
    }

    void LogDisplayed(FullScreenFormat format, string network)
    {
        LogAction("start", format, network);
        TarvikFirebaseLog.Log(format == _rewarded ? TarvikFirebaseLog.ADS_REWARD_SHOW_SUCCESS : TarvikFirebaseLog.AD_INTER_SHOW);
        AdShowReporter.TellAttribution(format == _rewarded ? TarvikMmpLog.MMP_REWARDED_DISPLAYED : TarvikMmpLog.MMP_INTERS_DISPLAYED);
    }

    void OnClicked(FullScreenFormat format, AdInfo info)
    {
        if (format == _rewarded)
            TarvikFirebaseLog.Log(TarvikFirebaseLog.ADS_REWARD_CLICK, info.Placement, 0);
        else
            TarvikFirebaseLog.Log(TarvikFirebaseLog.AD_INTER_CLICKED);
        TarvikBigDataController.Ad.OnClicked(format.Type);
    }

    void OnDisplayFailed(AdType type, string unit, AdError error, AdInfo info)
    {
        if (type == AdType.AppOpen)
            OnAppOpenFailed();
        else
            HeedShow(type, unit, info, format => OnDisplayFailed(format, error, info));
    }

    void OnDisplayFailed(FullScreenFormat format, AdError error, AdInfo info)
    {
        if (format == _rewarded)
            TarvikFirebaseLog.Log(TarvikFirebaseLog.ADS_REWARD_SHOW_FAIL, error.Message, 0);
        AdShowReporter.ShowFailed(
            format.Type, $"{error.Code}", info.Unit, info.NetworkName, LadderFloor(format.Type, info.Unit), MultiCall.ToEcpm(info.Revenue));
        // Cleared before Fail is called, because the Failed step of ShowOwnUnit loads again while
        // the format is still open; a failure would otherwise ask for two loads.
        format.IsOpen = false;
        if (loader == Loader.Ladder)
            return;
        LoadSoon(format);
        format.Show?.Fail();
    }

    void OnRewardReceived(FullScreenFormat format, AdInfo info)
    {
        TarvikFirebaseLog.Log(TarvikFirebaseLog.ADS_REWARD_COMPLETE, info.Placement, 0);
        if (loader != Loader.Ladder)
            format.Show?.OnRewardReceived();
    }

    void OnHidden(AdType type, string unit, AdInfo info)
    {
        if (type == AdType.AppOpen)
            OnAppOpenHidden();
        else
            HeedShow(type, unit, info, format => OnHidden(format, info));
    }

    void OnHidden(FullScreenFormat format, AdInfo info)
    {
        // Remembered before it is cleared: a close that comes after a failure, or a second time,
        // skips the finish and the closing report but still emits the event and loads again.
        bool wasOpen = format.IsOpen;
        format.IsOpen = false;
        if (wasOpen)
        {
            format.Show?.Finish(info.NetworkName, MAX, info.Unit, info.Revenue);
            if (format == _interstitial)
                MediationManager.Instance.AdsClosed(AdType.Interstitial, format.Placement);
            LogAction("finish", format, info.NetworkName);
        }
        // The first advert is over now, so its held revenue may go to the partners.
        FlushPendingAdRevenue();
        // A show that is told late may find the next advert loaded.
        if (!format.IsLoaded)
            format.Revenue = FullScreenFormat.NoAd;
        // An interstitial shown in place of a rewarded advert closes as a rewarded one, so
        // listeners waiting for the reward hear of it.
        GameEvent.Emit(format == _rewarded || _isShowForRewarded ? FullScreenShow.REWARDED_CLOSED : FullScreenShow.INTERSTITIAL_CLOSED);
        if (loader == Loader.Ladder)
            return;

        // An interstitial has no reward to complete, so it reports null; a rewarded advert reports
        // true or false, and false where no show was kept.
        if (wasOpen)
            AdShowReporter.Closed(format.Type, format == _rewarded ? format.Show?.IsRewardReceived ?? false : null, format.Placement);
        AdViewRequestGate.Close(format.Type);
        LoadSoon(format);
        format.Show?.OnHidden();
    }

    /// <summary>The floor that the advert was loaded with.</summary>
    double? LadderFloor(AdType type, string unit) =>
        loader == Loader.Ladder && MultiCall.Instance.Entries(type).TryGetValue(unit, out var rung) ? rung.loadedFloor : null;
}
