using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>
/// Shows the best advert of the <see cref="SecondaryAdSource"/> in place of the primary mediation's, and records what that has gained.
/// </summary>
public static class SecondaryAdShow
{
    const string _ADMOB_IMPRESSION_EVENT = "meta_mediation_admob_impression";
    const string _UPLIFT_REVENUE_PARAM = "uplift_revenue";

    /// <summary>Exactly one of the answers comes.</summary>
    /// <param name="primaryLeft">US dollars that the primary mediation's advert would have earned; negative without one.</param>
    /// <param name="forRewarded">An interstitial in place of a rewarded advert.</param>
    public static void Start(AdType type, string? where, double primaryLeft, bool forRewarded, Action? onDone, Action? onFail)
    {
        double revenue = Math.Max(SecondaryAdSource.BestRevenue(type), 0);
        string? unit = SecondaryAdSource.BestAdUnitId(type), network = SecondaryAdSource.BestNetwork(type);
        var show = new FullScreenShow(type, where, network, AdShowReporter.MEDIATION_ADMOB, unit);
        show.Run(
            () => SecondaryAdSource.Show(
                type, show.Where, type == AdType.Reward ? show.OnRewardReceived : null, OnHidden, show.Fail,
                (mediation, payer, paid) => show.Paid(payer, mediation, paid)),
            onDone, onFail, forRewarded);

        void OnHidden()
        {
            if (!show.Finish(network, AdShowReporter.MEDIATION_ADMOB, unit, revenue))
                return;
            Record(show, network, revenue - Math.Max(primaryLeft, 0));
            GameEvent.Emit(type == AdType.Reward || forRewarded ? FullScreenShow.REWARDED_CLOSED : FullScreenShow.INTERSTITIAL_CLOSED);
            show.OnHidden();
        }
    }

    /// <param name="uplift">US dollars that the extra advert has earned above the primary mediation's.</param>
    public static void LogUplift(double uplift) => TarvikFirebaseLog.LogNumber(_ADMOB_IMPRESSION_EVENT, _UPLIFT_REVENUE_PARAM, uplift);

    /// <summary>Only now is it known that the advert was seen.</summary>
    static void Record(FullScreenShow show, string? network, double uplift)
    {
        bool rewarded = show.Type == AdType.Reward;
        if (!rewarded)
            MediationManager.Instance.NumberShowInterstitial++;
        try
        {
            var facts = new Dictionary<string, string> { ["ad_where"] = show.Where, ["ad_network"] = network ?? "" };
            ZActionLogManager.Log($"start_{show.Type}", facts);
            TarvikFirebaseLog.Log(rewarded ? TarvikFirebaseLog.ADS_REWARD_SHOW_SUCCESS : TarvikFirebaseLog.AD_INTER_SHOW);
            ZActionLogManager.Log($"finish_{show.Type}", facts);
            if (!rewarded)
                MediationManager.Instance.AdsClosed(AdType.Interstitial, show.Where);
        }
        catch (Exception fault)
        {
            Log.Error("[ads] a show couldn't be recorded", fault);
        }
        LogUplift(uplift);
    }
}
