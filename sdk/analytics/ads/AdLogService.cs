/*
 * Completes an impression record from the player's totals, the session counters, the current view
 * and the unit's last load. Decor counts the impression and its revenue first, and a span record
 * stops there. Most later steps use ??=, so that values already set are kept.
 */
namespace Tarvik.Analytics;

/// <summary>Completes each impression: how many there were, what they earned, and what is known of the advert.</summary>
public sealed class AdLogService(
    IZPlayerAdRepository player, AdViewCache views, AdUnitFactsCache unitFacts, AdSessionCounterCache counters)
    : MySingleton<AdLogService>, ILogDecorator<ZAdLog>
{
    public void Decor(ZAdLog record)
    {
        var param = record.param;
        (record.typeCount, record.adLtv) = player.NewAdWatched(param.type, param.adRev);
        if (record.IsSpanRecord)
            return;

        // An index that is already set uses up no number.
        record.sessionAdImpressionIndex ??= counters.NextImpressionIndex(param.type);
        if (AdViewState.StaysOnScreen(param.type))
        {
            var (format, seconds) = views.LastFullScreenAd();
            param.prevFullScreenAdFormat ??= format;
            param.prevFullScreenAdSec ??= seconds;
        }
        else
        {
            counters.RecordImpressionRevenue(param.adRev);
        }

        var (view, sinceRequest) = views.StampImpression(param.type);
        record.adViewId ??= view;
        record.fillLatencyMs ??= sinceRequest;
        views.ApplyContext(param, param.type);
        unitFacts.ApplyUnitFacts(param);
        // AdRequestService.CloseAd reads this unit back when the close report names none.
        views.SetImpressionUnit(param.type, param.adUnitId);
    }
}
