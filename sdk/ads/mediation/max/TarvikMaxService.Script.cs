/*
 * Runs one show of an advert picked from the script's records. ShowLuaAd copies what it needs from
 * the best record, builds a FullScreenShow and hands the script its local functions as callbacks.
 * These close over the copies and that show, which isn't stored in the format.
 */
using Tarvik.Services;

namespace Tarvik.Ads;

// Shows the best advert that the server's script has loaded, of either network.
public sealed partial class TarvikMaxService
{
    /// <summary>The game server knows the mediation by this name, except where a show starts.</summary>
    const string ServerName = "MAX";

    void ShowLuaAd(FullScreenFormat format, string where, Action done, Action fail, bool showForRewarded)
    {
        var type = format.Type;
        if (LuaAdMonetize.PeekBest(type, allowInterForReward: false) is not { } record)
        {
            fail();
            return;
        }
        // The record is used for the next load while its advert is on.
        var (unit, network, revenue) = (record.adUnitId, record.networkName ?? "", record.Revenue);
        string mediation = record.IsMax ? ServerName : record.mediation;
        // Only for an advert of another network: the best that the mediation has ready besides
        // this record, as the measure for the uplift.
        double? primaryLeft = record.IsMax ? null : LuaAdMonetize.BestReadyRevenue(type, LuaAdRecord.MEDIATION_MAX, record);
        var show = new FullScreenShow(type, where, network, record.mediation, unit);
        show.Run(
            () => LuaAdMonetize.Show(
                type, show.Where, allowInterForReward: false, OnDisplayed, type == AdType.Reward ? show.OnRewardReceived : null, OnHidden,
                show.Fail, OnPaid),
            done, fail, showForRewarded);

        void OnDisplayed()
        {
            if (type == AdType.Interstitial)
                MediationManager.Instance.NumberShowInterstitial++;
            LogDisplayed(format, network);
        }

        void OnPaid(AdType _, string? payer, double paid, LuaPaidDetail detail)
        {
            show.Paid(payer, mediation, paid);
            // An impression of the mediation itself goes through the shared counting too, where
            // the first one may be held back.
            if (detail.maxInfo is { } info)
                LogExternalMaxRevenue(info, type);
        }

        void OnHidden()
        {
            // The closing steps depend on the answer of Finish; the event and OnHidden below
            // follow in either case.
            if (show.Finish(network, mediation, unit, revenue))
            {
                LogAction("finish", format, network);
                if (type == AdType.Interstitial)
                    MediationManager.Instance.AdsClosed(type, show.Where);
                FlushPendingAdRevenue();
                // An advert worth 0.05 shown where 0.03 was left logs 0.02. A negative revenue
                // counts as 0 first.
                if (primaryLeft is { } left)
                    SecondaryAdShow.LogUplift(Math.Max(0, revenue) - left);
            }
            GameEvent.Emit(type == AdType.Reward || showForRewarded ? FullScreenShow.REWARDED_CLOSED : FullScreenShow.INTERSTITIAL_CLOSED);
            show.OnHidden();
        }
    }
}
