/*
 * Passes on what an impression earned, to the reports, the show and the attribution partners.
 * OnRevenuePaid takes the mediation's own notices and LogExternalMaxRevenue those of other
 * modules; both end in Count. Count holds back one full-screen impression of the first session in
 * _pendingAdRevenue, and FlushPendingAdRevenue sends it when a show closes or another impression
 * is counted.
 */
using Tarvik.Services;

namespace Tarvik.Ads;

// What an impression has earned, for everybody who counts it.
public sealed partial class TarvikMaxService
{
    /// <summary>
    /// The player's very first full-screen advert: the partners hear of it when it is over, so that what they do then can't disturb it.
    /// </summary>
    AdInfo? _pendingAdRevenue;

    bool _usedDeferFirstAdRevenue;

    /// <summary>Somebody else has shown an advert of this mediation, and recorded it.</summary>
    public void LogExternalMaxRevenue(AdInfo adInfo, AdType type)
    {
        AdShowReporter.AddClientAdInfo(type, adInfo.Revenue);
        Count(adInfo, type);
    }

    static void LogAdRevenue(AdInfo info)
    {
        TarvikFirebaseLog.LogImpression(MAX, info.NetworkName, info.Unit, info.FormatText, info.Revenue);
        TarvikMmpLog.LogRevenue(info.NetworkName, info.FormatText, info.Revenue, info.Unit, info.Placement);
        AdShowReporter.MarkRevenueSentToMmp();
    }

    void OnRevenuePaid(AdType type, string unit, AdInfo info)
    {
        bool fullScreen = type is AdType.Interstitial or AdType.Reward;
        var format = fullScreen ? FormatOf(type, unit) : null;
        // A full-screen unit without a format belongs to another module or is disabled. Counting
        // it here as well would double what its owner hands to LogExternalMaxRevenue.
        if ((fullScreen && format == null) || (type == AdType.MREC && !_settings.UseMrecMax))
            return;
        string where = format?.Placement ?? (type == AdType.Banner ? FullScreenShow.Placement(_placementIdBanner) : type.ToString());
        AdShowReporter.AddClientAdInfo(type, info.Revenue);
        AdShowReporter.Revenue(AdShowReporter.WithMax(new AdShowReporter.Impression
        {
            type = type,
            mediation = MAX,
            adUnitId = unit,
            network = info.NetworkName,
            revenue = info.Revenue,
            precision = info.Precision,
            where = where,
            floorEcpmUsd = LadderFloor(type, unit),
            estimatedEcpmUsd = MultiCall.ToEcpm(info.Revenue),
            bigDataOnly = true,
        }, info));
        if (format != null)
            format.Show?.Paid(info.NetworkName, MAX, info.Revenue);
        else if (loader != Loader.Ladder)
            new CSAdInfo(FullScreenShow.ViewId(type), where, type.ToString(), info.NetworkName, MAX, 0, info.Revenue).Send();
        Count(info, type);
    }

    void Count(AdInfo info, AdType type)
    {
        LogZorbelKelpin.Instance.Log(info.Revenue, type);
        // Only the partners' logs wait; the line above has already counted the revenue. If A is
        // held and B is paid before A closes, B flushes A first, so the partners get A, then B.
        if (!_usedDeferFirstAdRevenue && type is AdType.Interstitial or AdType.Reward && IsFirstSession)
        {
            (_usedDeferFirstAdRevenue, _pendingAdRevenue) = (true, info);
            return;
        }
        FlushPendingAdRevenue();
        LogAdRevenue(info);
    }

    static bool IsFirstSession => ZPlayerInfoService.Instance.Session.SessionId == 1;

    void FlushPendingAdRevenue()
    {
        if (_pendingAdRevenue is not { } pending)
            return;
        // Emptied before sending, so that the same impression can't be sent twice, even if the
        // logging throws.
        _pendingAdRevenue = null;
        LogAdRevenue(pending);
    }
}
