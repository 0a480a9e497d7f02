/*
 * Decides which advert answers a request and starts it. The public methods wrap the caller's
 * callbacks through shows.Begin; then the revenues of the primary and secondary sources are
 * compared, where a negative value means that nothing is ready. Open resets the format's state for
 * the new show, and the start goes to the ladder, the secondary source, the script or the
 * settings' own unit. Each path that can't show calls fail, and the notices of the mediation
 * finish the shows of its own unit.
 */
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

// Which advert answers a wish: the mediation's own, one of the secondary sources, or an interstitial in place of a rewarded one. The one
// that earns most; the earlier of these where they earn the same.
public sealed partial class TarvikMaxService
{
    /// <summary>
    /// Primary means whatever the current loader holds, be it ladder, script or own unit, so a
    /// Primary pick still has to be split by loader.
    /// </summary>
    enum ShowPick { None, Primary, Secondary }

    /// <summary>What an interstitial would show now.</summary>
    public AdReadyInfo? ReadyInterstitialInfo => !IsMaxInitialized ? null : PickInterstitial(out _) switch
    {
        ShowPick.None => null,
        _ when loader == Loader.Ladder => MultiCall.Instance.PeekInterstitial(),
        ShowPick.Secondary => new AdReadyInfo
        {
            adMediation = AdShowReporter.MEDIATION_ADMOB,
            adNetwork = SecondaryAdSource.BestNetwork(AdType.Interstitial),
            adUnitId = SecondaryAdSource.BestAdUnitId(AdType.Interstitial),
            estimatedEcpm = MultiCall.ToEcpm(SecondaryAdSource.BestRevenue(AdType.Interstitial)),
        },
        _ when loader == Loader.SingleUnit => _interstitial.Ready,
        _ => LuaAdMonetize.PeekBest(AdType.Interstitial, allowInterForReward: false) is not { } record ? null : new AdReadyInfo
        {
            adMediation = record.mediation,
            adNetwork = record.networkName,
            adUnitId = record.adUnitId,
            estimatedEcpm = record.eCpm,
        },
    };

    /// <summary>US dollars for one impression of the ready advert; 0 for none, and while a ladder or a script loads them.</summary>
    public double SingleUnitReadyRevenue(AdType type) => loader == Loader.SingleUnit ? Math.Max(0, PrimaryRevenue(type)) : 0;

    public void ShowInterstitial(string where, Action? onInterstitialClosed, Action? onFail, bool needAdBreak) =>
        shows.Begin(onInterstitialClosed, onFail, (done, fail) => ShowInterstitial(where, done, fail, needAdBreak, showForRewarded: false));

    /// <summary>
    /// An interstitial may stand in only if the caller allows it and the settings name an
    /// interstitial unit.
    /// </summary>
    public void ShowRewardedVideo(string where, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead) =>
        shows.Begin(onRewardedComplete, onFail, (done, fail) =>
            ShowRewarded(where, done, fail, showInterstitialInstead && _interstitial.IsEnabled));

    /// <param name="showForRewarded">In place of a rewarded advert: to have seen it is to have earned the reward.</param>
    void ShowInterstitial(string where, Action done, Action fail, bool needAdBreak, bool showForRewarded)
    {
        where = FullScreenShow.Placement(where);
        if (showForRewarded)
            MediationManager.ApplyRewardedContextToInterstitial();
        if (!IsInterstitialReady)
        {
            fail();
            LoadInterstitial();
            return;
        }
        // Marked before the break, so that a return to the game during the break isn't greeted
        // with an app-open advert. Open marks it again.
        _isShowingAds.Begin();
        bool promises = MediationManager.Instance.GetRewardedCallbackFromGroupId(where).listReward.Count > 0;
        // A placement that has rewards listed gets the break even if the caller didn't ask for one
        // or the length is 0. Otherwise it takes a request, a positive length and a show that
        // doesn't stand in for a rewarded one.
        if (promises || (needAdBreak && _timeBreak > 0 && !showForRewarded))
            AdBreak.Before(_timeBreak, () => ShowBestInterstitial(where, done, fail, showForRewarded), fail);
        else
            ShowBestInterstitial(where, done, fail, showForRewarded);
    }

    void ShowBestInterstitial(string where, Action done, Action fail, bool showForRewarded)
    {
        // Picked only now, after a possible break, because adverts may have loaded or gone since
        // the readiness check.
        var pick = PickInterstitial(out double primaryLeft);
        if (pick == ShowPick.None)
        {
            fail();
            LoadInterstitial();
            return;
        }
        // Must come before the start: it sets Show to null, and ShowOwnUnit then puts its own show
        // there.
        Open(_interstitial, where);
        _isShowForRewarded = showForRewarded;
        if (loader == Loader.Ladder)
            MultiCall.Instance.ShowInterstitial(where, done, fail, showForRewarded);
        else if (pick == ShowPick.Secondary)
            SecondaryAdShow.Start(AdType.Interstitial, where, primaryLeft, showForRewarded, done, fail);
        else
            ShowPrimary(_interstitial, where, done, fail, showForRewarded);
        AdShowReporter.TellAttribution(TarvikMmpLog.MMP_INTERS_SHOW);
    }

    void ShowRewarded(string where, Action done, Action fail, bool allowInterstitial)
    {
        // PrimaryRevenue checks this only for the settings' own unit, so the ladder and the script
        // rely on the check here.
        if (!IsMaxInitialized)
        {
            fail();
            return;
        }
        double primary = PrimaryRevenue(AdType.Reward), secondary = SecondaryAdSource.BestRevenue(AdType.Reward);
        double rewarded = Math.Max(primary, secondary);
        // The interstitial must earn strictly more. At 0.03 each the rewarded advert is shown;
        // with no rewarded one, at -100, an interstitial worth 0 is enough.
        if (allowInterstitial && BestRevenue(AdType.Interstitial) is var interstitial and >= 0 && interstitial > rewarded)
        {
            ShowInterstitial(where, done, fail, needAdBreak: false, showForRewarded: true);
            AdShowReporter.TellAttribution(TarvikMmpLog.MMP_REWARDED_SHOW);
            return;
        }
        if (rewarded < 0)
        {
            // Has an effect only in the SingleUnit mode. The ladder is still asked to show, with
            // the caller's callbacks, while the other modes fail at once.
            Load(_rewarded);
            if (loader == Loader.Ladder)
                MultiCall.Instance.ShowRewardedVideo(where, done, fail, allowInterstitial);
            else
                fail();
            return;
        }

        Open(_rewarded, where);
        // The ladder gets allowInterstitial and may choose for itself, so the interstitial's
        // placement and the reward mark are set beforehand for the notices that follow.
        if (loader == Loader.Ladder)
        {
            (_interstitial.Placement, _isShowForRewarded) = (FullScreenShow.Placement(where), true);
            MultiCall.Instance.ShowRewardedVideo(where, done, fail, allowInterstitial);
        }
        else if (secondary > primary)
        {
            SecondaryAdShow.Start(AdType.Reward, where, primary, forRewarded: false, done, fail);
        }
        else
        {
            ShowPrimary(_rewarded, where, done, fail, showForRewarded: false);
        }
        AdShowReporter.TellAttribution(TarvikMmpLog.MMP_REWARDED_SHOW);
    }

    void Open(FullScreenFormat format, string where)
    {
        // IsOpen is set here, before the mediation confirms a display, so that a close is handled
        // even if no display notice came.
        _isShowingAds.Begin();
        (format.Placement, format.Show, format.IsOpen) = (FullScreenShow.Placement(where), null, true);
        new ZAdCalledLog(format.Type, format.Placement, MAX, AdShowReporter.CurrentLevel).Send();
    }

    void ShowPrimary(FullScreenFormat format, string where, Action done, Action fail, bool showForRewarded)
    {
        if (loader == Loader.Script)
            ShowLuaAd(format, where, done, fail, showForRewarded);
        else
            ShowOwnUnit(format, where, done, fail, showForRewarded);
    }

    void ShowOwnUnit(FullScreenFormat format, string where, Action done, Action fail, bool showForRewarded)
    {
        // Stored in the format before Run, since HeedShow compares each notice with it and the
        // first may come as soon as the advert starts.
        var show = format.Show = new FullScreenShow(format.Type, where, format.Network, MAX, format.Unit, format.Creative);
        show.Run(Start, done, Failed, showForRewarded);

        bool Start()
        {
            // The advert is used up from here on. If this is still false at the close, OnHidden
            // sets the revenue back to NoAd.
            format.IsLoaded = false;
            AdShowReporter.Shown(format.Type, where, MAX, format.Unit);
            _mediation.Show(format.Type, format.Unit, where);
            return true;
        }

        void Failed()
        {
            // The mediation has said nothing at all, so nothing else makes the next advert load.
            if (format.IsOpen && format.Show == show)
            {
                // Reached only while this show is the format's latest and neither a close nor a
                // display failure has cleared the mark; those two load the next advert themselves.
                format.IsOpen = false;
                AdViewRequestGate.Close(format.Type);
                LoadSoon(format);
            }
            fail();
        }
    }

    /// <summary>
    /// Both sources give a negative value for nothing ready, so the result is negative only if
    /// neither has an advert.
    /// </summary>
    double BestRevenue(AdType type) => Math.Max(PrimaryRevenue(type), SecondaryAdSource.BestRevenue(type));

    /// <summary>US dollars for one impression of the mediation's best advert; negative without one.</summary>
    double PrimaryRevenue(AdType type)
    {
        if (loader == Loader.Ladder)
            return MultiCall.Instance.BestMaxRevenue(type);
        if (loader == Loader.Script)
        {
            var record = LuaAdMonetize.PeekBest(type, allowInterForReward: false);
            // A record with a negative revenue counts as 0: it can still be shown, but loses to an
            // advert that earns more.
            return record == null ? FullScreenFormat.NoAd : Math.Max(0, record.Revenue);
        }
        var format = type == AdType.Reward ? _rewarded : _interstitial;
        // The mediation is asked anew, because the stored revenue alone doesn't prove that the
        // advert can still be shown.
        return format.IsEnabled && IsMaxInitialized && _mediation.IsReady(format.Type, format.Unit)
            ? Math.Max(0, format.Revenue)
            : FullScreenFormat.NoAd;
    }

    /// <param name="primaryLeft">What the mediation's own advert would have earned.</param>
    ShowPick PickInterstitial(out double primaryLeft)
    {
        primaryLeft = PrimaryRevenue(AdType.Interstitial);
        double secondary = SecondaryAdSource.BestRevenue(AdType.Interstitial);
        // Primary 0.02 against secondary 0.02 gives Primary, as only a higher secondary wins.
        // Primary -100 against secondary 0 gives Secondary, and two negative values give None.
        return secondary >= 0 && secondary > primaryLeft ? ShowPick.Secondary : primaryLeft >= 0 ? ShowPick.Primary : ShowPick.None;
    }
}
