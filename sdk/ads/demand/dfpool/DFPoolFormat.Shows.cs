/*
 * Runs shows on slots of the primary mediation and settles the money afterwards. Show takes the
 * dearest showable slot, copies what it needs into a DFPoolShow and calls the mediation, whose
 * notices come back by slot id; the slot's phase and show decide whether a notice counts. A show
 * ends through FinishShow, after a close, a reported failure or a silence that WatchShows finds
 * too long. A payment is reported once per show and can settle responses still in the pool as
 * lost.
 */
using System.Globalization;
using Tarvik.Services;

namespace Tarvik.Ads;

// Shows of the pool's slots, what they earn, and which of the second network's adverts have won or lost by it.
sealed partial class DFPoolFormat
{
    const double Micros = 1_000_000;

    // Networks tell at once that an advert is on the screen.
    const double LongestSilence = 10;

    /// <summary>The first of equal ones.</summary>
    public DFPoolSlot? BestReadySlot => ShowableSlots().MaxBy(slot => slot.Value);

    /// <summary>For one impression; -1 when there is nothing to show.</summary>
    public double BestRevenue => BestReadySlot?.Value ?? -1;

    public string? BestAdUnitId => BestReadySlot is { } slot ? slot.entry?.admobAdUnitId ?? slot.id : null;
    public string? BestNetwork => BestReadySlot is { } slot ? slot.entry?.Network ?? slot.foreignNetwork : null;

    /// <inheritdoc cref="ISecondaryAdSource.Show"/>
    public bool Show(string where, Action? onReward, Action? onHidden, Action? onFail, SecondaryAdPaid? onPaid)
    {
        if (BestReadySlot is not { } slot)
            return false;
        var entry = slot.entry;
        // A copy, because the entry leaves the pool before the advert is shown, while later
        // notices still need its handle, price and response.
        var show = slot.show = new DFPoolShow
        {
            isForeign = entry == null,
            handle = entry?.handle,
            value = slot.Value,
            adUnitId = entry?.admobAdUnitId ?? slot.id,
            network = entry?.Network ?? slot.foreignNetwork,
            floorEcpm = entry?.floorEcpmUsd,
            responseId = entry?.responseId,
            where = where,
            startedUtc = AdClock.UtcNow,
            onReward = onReward,
            onHidden = onHidden,
            onFail = onFail,
            onPaid = onPaid,
        };
        if (entry != null)
        {
            // The show's end destroys it.
            ReturnEntry(slot);
            // Out of the pool, the advert can't be claimed as a loser to its own impression.
            _pool.Remove(entry);
        }
        (slot.phase, slot.silentSeconds) = (DFSlotPhase.Showing, 0);
        // Paired with EndShow in FinishShow; opened before the mediation is called, so that a
        // notice given during the call finds the show begun.
        DFPoolMediation.BeginShow();
        AdShowReporter.Shown(type, where, MediationOf(show), show.adUnitId);
        mediation.Show(type, slot.id, where);
        return true;
    }

    /// <summary>A show that doesn't begin or never ends has failed, or its slot would be lost.</summary>
    public void WatchShows(double seconds)
    {
        foreach (var slot in _slots)
        {
            // A flush is timed from the moment its own show was sent; before that there is no
            // notice to wait for.
            if (slot.phase != DFSlotPhase.Showing && !slot.flushShowSent)
                continue;
            slot.silentSeconds += seconds;
            if (slot.silentSeconds > LongestSilence)
                OnMaxDisplayFailed(slot.id, null);
        }
    }

    public void OnMaxDisplayed(string slotId)
    {
        if (Slot(slotId) is not { } slot)
            return;
        // Starts below zero, so the same limit allows a whole advert: if LongestAdvertSeconds were
        // 300, the count would start at -290 and pass 10 after 300 s.
        slot.silentSeconds = LongestSilence - KvnAdManager.LongestAdvertSeconds;
        if (slot.phase == DFSlotPhase.Showing)
        {
            TarvikMmpLog.LogEvent(type == AdType.Reward ? "af_rewarded_displayed" : "af_inters_displayed", new()
            {
                ["af_level"] = AdShowReporter.CurrentLevel.ToString(CultureInfo.InvariantCulture),
            });
        }
    }

    public void OnMaxClicked(string slotId)
    {
        if (Slot(slotId)?.phase == DFSlotPhase.Showing)
            AdShowReporter.Clicked(type);
    }

    /// <summary>Some networks tell it only after the close.</summary>
    public void OnMaxReward(string slotId)
    {
        // The phase isn't looked at, just the show that the slot still holds, and rewardGranted
        // keeps a repeated notice from rewarding twice.
        if (Slot(slotId)?.show is not { rewardGranted: false } show)
            return;
        show.rewardGranted = true;
        show.onReward?.Invoke();
    }

    public void OnMaxHidden(string slotId)
    {
        if (Slot(slotId) is not { } slot)
            return;
        if (slot is { phase: DFSlotPhase.Showing, show: { } show })
        {
            AdShowReporter.Closed(type, type == AdType.Reward ? show.rewardGranted : null, show.where);
            // The slot is settled before the caller hears of it, since onHidden may start the next
            // show.
            FinishShow(slot);
            show.onHidden?.Invoke();
        }
        else if (slot.phase == DFSlotPhase.Flushing)
        {
            ToIdle(slot);
            IsDirty = true;
        }
    }

    public void OnMaxDisplayFailed(string slotId, AdError? error)
    {
        if (Slot(slotId) is not { phase: DFSlotPhase.Showing or DFSlotPhase.Flushing } slot)
            return;
        // Whether the mediation still holds an advert after the failure decides what becomes of
        // the slot. Another network's is offered again at its old value; one of the pool's is
        // destroyed in FinishShow, so what the mediation holds must be flushed.
        bool held = mediation.IsReady(type, slotId);
        if (slot.phase == DFSlotPhase.Flushing)
        {
            if (held)
                RetryFlush(slot);
            else
                ToIdle(slot);
            IsDirty = true;
            return;
        }

        var show = slot.show!;
        AdShowReporter.ShowFailed(
            type, error?.Code.ToString(), show.adUnitId, show.network, show.floorEcpm, show.value > 0 ? show.value * 1000 : null);
        FinishShow(slot);
        if (held && show.isForeign)
        {
            (slot.phase, slot.foreignRevenue) = (DFSlotPhase.ReadyForeign, show.value);
        }
        else if (held)
        {
            RetryFlush(slot);
        }
        // Cleared after FinishShow, which reads the handle from it, and before onFail, which may
        // begin a new show on this slot. Late rewards or payments then find no show.
        slot.show = null;
        show.onFail?.Invoke();
    }

    /// <summary>The mediation pays for another network's advert.</summary>
    public void OnMaxRevenuePaid(string slotId, AdInfo adInfo)
    {
        // For one of the pool's adverts the payment comes through OnNativePaid instead, so the
        // mediation's notice is passed over and isn't counted twice.
        if (Slot(slotId)?.show is not { isForeign: true, paidReported: false } show)
            return;
        show.paidReported = true;
        // With a service present, the impression is marked bigDataOnly and the service gets the
        // payment itself through LogExternalMaxRevenue.
        var service = TarvikMaxService.Current;
        var impression = new AdShowReporter.Impression
        {
            type = type,
            mediation = AdShowReporter.MEDIATION_MAX,
            adUnitId = slotId,
            network = adInfo.NetworkName,
            revenue = adInfo.Revenue,
            precision = adInfo.Precision,
            where = show.where,
            estimatedEcpmUsd = adInfo.Revenue * 1000,
            bigDataOnly = service != null,
        };
        AdShowReporter.Revenue(AdShowReporter.WithMax(impression, adInfo));
        service?.LogExternalMaxRevenue(adInfo, type);
        NotifyPaid(show, adInfo.NetworkName, adInfo.Revenue);
        OnExternalImpression(adInfo.Revenue, adInfo.Precision);
    }

    /// <summary>The second network pays for one of the pool's.</summary>
    public void OnNativePaid(string slotId, long valueMicros, int precision, string? adSource)
    {
        if (Slot(slotId)?.show is not { paidReported: false } show)
            return;
        show.paidReported = true;
        string? network = string.IsNullOrEmpty(adSource) ? show.network : adSource;
        double usd = valueMicros / Micros;
        AdShowReporter.Revenue(new AdShowReporter.Impression
        {
            type = type,
            mediation = AdShowReporter.MEDIATION_ADMOB,
            adUnitId = show.adUnitId,
            network = network,
            revenue = usd,
            precision = AdShowReporter.PrecisionName(precision),
            where = show.where,
            floorEcpmUsd = show.floorEcpm,
            estimatedEcpmUsd = show.value * 1000,
            formatRaw = AdShowReporter.AdmobFormatRaw(type),
        });
        NotifyPaid(show, network, usd);
        if (show.responseId != null)
        {
            // The winner comes first, then the unsettled responses loaded no later than the show's
            // start; adverts that came during the show didn't compete with it.
            List<string> ids = [show.responseId, .. ClaimLostResponseIds(show.startedUtc, out _)];
            // Decimal keeps the price in plain digits: 5 micros give 0.000005, where a double
            // would be written 5E-06.
            string price = (valueMicros / (decimal)Micros).ToString(CultureInfo.InvariantCulture);
            ReportImpression(PublisherOf(show.adUnitId), ids, price, precision);
        }
    }

    /// <summary>The mediation has earned an impression, so what lies in the pool has lost to it.</summary>
    public void OnExternalImpression(double revenueUsd, string precision)
    {
        // The price is checked first because claiming marks the responses: a bad price would
        // otherwise use them up unreported. A price of 0 is let through.
        if (revenueUsd < 0 || !double.IsFinite(revenueUsd) || ClaimLostResponseIds(null, out string? publisher) is not { Count: > 0 } ids)
            return;
        ReportImpression(publisher, ids, AdmobBidAd.FormatUsd(revenueUsd), precision switch
        {
            "exact" => 3,
            "publisher_defined" => 2,
            "estimated" => 1,
            _ => 0,
        });
    }

    static string MediationOf(DFPoolShow show) => show.isForeign ? AdShowReporter.MEDIATION_MAX : AdShowReporter.MEDIATION_ADMOB;

    static void NotifyPaid(DFPoolShow show, string? network, double revenue)
    {
        // A listener's fault mustn't stop the reports that follow the call.
        try
        {
            show.onPaid?.Invoke(MediationOf(show), network ?? "", revenue);
        }
        catch (Exception fault)
        {
            Log.Error("[DFPool] a listener failed at a paid impression", fault);
        }
    }

    static void ReportImpression(string? publisher, List<string> ids, string price, int precision) => ReportAuction(() =>
        AdmobMultiPlatformUtils.RecordImpressionEvent(publisher, ids, price, precision.ToString(CultureInfo.InvariantCulture)));

    /// <summary>Each response is reported once.</summary>
    List<string> ClaimLostResponseIds(DateTime? loadedBefore, out string? publisher)
    {
        // Without a limit the comparison with null is false, and its negation lets entries of
        // whatever age through.
        var lost = _pool.FindAll(entry =>
            entry is { lossRecorded: false, responseId: not null } && !(entry.loadedAtUtc > loadedBefore));
        lost.ForEach(entry => entry.lossRecorded = true);
        publisher = lost.Select(entry => PublisherOf(entry.admobAdUnitId)).FirstOrDefault(known => known != null);
        return lost.ConvertAll(entry => entry.responseId!);
    }

    /// <summary>
    /// Needs slot.show still set, since the handle is read from it. Another network's show has no
    /// handle, so nothing is destroyed for it.
    /// </summary>
    void FinishShow(DFPoolSlot slot)
    {
        if (slot.show?.handle is { } handle)
            DFPoolNative.DestroyAd(handle);
        ToIdle(slot);
        DFPoolMediation.EndShow();
        IsDirty = true;
    }
}
