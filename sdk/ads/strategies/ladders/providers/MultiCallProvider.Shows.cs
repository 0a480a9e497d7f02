/*
 * Picks between the ladder's best advert and the secondary source's, and starts the show. Both
 * Show methods take their offers from CurrentOffer, which first clears lost adverts and asks for
 * new ones. ShowOffer then hands over to SecondaryAdShow or runs a FullScreenShow, kept per format
 * so that later notices find it through CurrentShow. PeekInterstitial makes the same comparison
 * but touches no rung.
 */
using Tarvik.Analytics;

namespace Tarvik.Ads;

// The choice at show time, and the shows of the ladder's own adverts.
public abstract partial class MultiCallProvider
{
    /// <summary>
    /// Each new show of a format replaces the last, after which notices of the older one no longer
    /// match.
    /// </summary>
    FullScreenShow? _interstitialShow, _rewardedShow;

    public AdReadyInfo? PeekInterstitial()
    {
        // Lost adverts aren't cleared here, so rungs that aren't ready must be left out.
        var offer = new Offer(AdType.Interstitial, Best(AdType.Interstitial, readyOnly: true));
        // Negative means that neither side has an advert; one that earns 0 still counts.
        if (offer.Revenue < 0)
            return null;
        // The rung can't be null on the second branch: without one, Own is negative, and a Revenue
        // of 0 or more would have to be the secondary source's.
        return offer.IsSecondary
            ? new AdReadyInfo
            {
                adMediation = AdShowReporter.MEDIATION_ADMOB,
                adNetwork = SecondaryAdSource.BestNetwork(AdType.Interstitial),
                adUnitId = SecondaryAdSource.BestAdUnitId(AdType.Interstitial),
                estimatedEcpm = MultiCall.ToEcpm(offer.Secondary),
            }
            : new AdReadyInfo
            {
                adNetwork = offer.Rung!.networkName,
                adUnitId = offer.Rung.adUnitId,
                estimatedEcpm = MultiCall.ToEcpm(offer.Own),
            };
    }

    public void ShowInterstitial(string? where, Action? onInterstitialClosed, Action? onFailed, bool showForRewarded)
    {
        if (showForRewarded)
            MediationManager.ApplyRewardedContextToInterstitial();
        var offer = CurrentOffer(AdType.Interstitial);
        if (offer.Revenue >= 0)
        {
            ShowOffer(offer, where, showForRewarded, onInterstitialClosed, onFailed);
            return;
        }
        LoadInterstitial();
        onFailed?.Invoke();
    }

    public void ShowRewardedVideo(string? where, Action? onRewardedComplete, Action? onFailed, bool allowInterstitial)
    {
        var rewarded = CurrentOffer(AdType.Reward);
        double interstitial = allowInterstitial ? CurrentOffer(AdType.Interstitial).Revenue : AdTypeMultiCall.NO_AD;
        // With 0.010 for the rewarded advert and 0.012 for the interstitial, the interstitial
        // runs, and its close calls onRewardedComplete. At equal revenue the rewarded advert is
        // kept.
        if (rewarded.Revenue < interstitial && interstitial >= 0)
        {
            ShowInterstitial(where, onRewardedComplete, onFailed, showForRewarded: true);
        }
        else if (rewarded.Revenue >= 0)
        {
            ShowOffer(rewarded, where, forRewarded: false, onRewardedComplete, onFailed);
        }
        else
        {
            LoadRewarded();
            onFailed?.Invoke();
        }
    }

    /// <summary>The latest show of the ladder's own adverts, where it is of this one.</summary>
    protected FullScreenShow? CurrentShow(AdType type, AdInfo info) =>
        (type == AdType.Reward ? _rewardedShow : _interstitialShow) is { } show && show.IsOf(info) ? show : null;

    void ShowOffer(Offer offer, string? where, bool forRewarded, Action? onDone, Action? onFailed)
    {
        if (offer.IsSecondary)
        {
            SecondaryAdShow.Start(offer.Type, where, offer.Own, forRewarded, onDone, onFailed);
            return;
        }
        var rung = offer.Rung!;
        // Takes the network and creative now, since the next load overwrites them on the rung. The
        // show is stored before Run, so that notices find it as soon as the network is asked.
        var show = new FullScreenShow(offer.Type, where, rung.networkName, MediationType.ToString(), rung.adUnitId, rung.creativeId);
        (offer.Type == AdType.Reward ? ref _rewardedShow : ref _interstitialShow) = show;
        show.Run(Begin, onDone, onFailed, forRewarded);

        // True says only that the network was asked; a failure to display arrives later as a
        // notice.
        bool Begin()
        {
            Show(offer.Type, rung.adUnitId, show.Where);
            return true;
        }
    }

    Offer CurrentOffer(AdType type)
    {
        DropLostAds(type);
        // Rungs that aren't ready were just set to NO_AD, so they need no second check.
        return new Offer(type, Best(type, readyOnly: false));
    }

    /// <summary>Whatever is empty is asked to load.</summary>
    void DropLostAds(AdType type)
    {
        // Clearing needs a pass of its own. If two rungs lost their adverts, a single pass could
        // reach the lower one while the higher still seemed to hold its advert, and IsOutbid would
        // stop the load.
        foreach (var rung in Rungs(type))
        {
            if (!IsReady(type, rung.adUnitId))
                rung.eCpm = AdTypeMultiCall.NO_AD;
        }
        foreach (var rung in Rungs(type))
        {
            if (!IsReady(type, rung.adUnitId) && !rung.isWaiting)
                LoadAd(type, rung);
        }
    }

    /// <summary>The ladder's best advert and what the extra sources' best would earn. Of equal ones, the ladder's is taken.</summary>
    readonly record struct Offer(AdType Type, AdTypeMultiCall? Rung)
    {
        /// <summary>
        /// Both revenues are read once, when the offer is made, so later changes to the rung don't
        /// alter the choice.
        /// </summary>
        public double Own { get; } = Rung?.eCpm ?? AdTypeMultiCall.NO_AD;
        public double Secondary { get; } = SecondaryAdSource.BestRevenue(Type);

        public bool IsSecondary => Secondary > Own;
        public double Revenue => Math.Max(Own, Secondary);
    }
}
