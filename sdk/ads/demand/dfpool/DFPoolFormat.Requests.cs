/*
 * Requests adverts from the second network and takes its answers into the pool. A load starts from
 * OnExternalRevenue, at a floor derived from the mediation's latest advert, or from
 * KeepDefaultLoaded, without a floor. Request notes it in _pending under a fresh handle;
 * OnNativeLoaded or OnNativeFailed takes it out by that handle, reports the auction and the load,
 * and on success adds a DFPoolEntry. DropStuckRequests forgets loads that stay unanswered, which
 * frees their units for new ones.
 */
using System.Globalization;

namespace Tarvik.Ads;

// Loads from the second network.
sealed partial class DFPoolFormat
{
    const double _PENDING_TIMEOUT_SECONDS = 90;
    const double _DEFAULT_RETRY_BASE_SECONDS = 5;
    const double _DEFAULT_RETRY_MAX_SECONDS = 120;

    /// <summary>
    /// By handle, from Request until the answer or the timeout. An answer whose handle isn't here
    /// is ignored, so a repeated one changes nothing.
    /// </summary>
    readonly Dictionary<int, PendingRequest> _pending = [];

    int _defaultFails;
    DateTime _defaultNextAtUtc;

    /// <summary>That load was asked for here.</summary>
    public bool OwnsHandle(int handle) => _pending.ContainsKey(handle);

    /// <summary>The mediation has loaded an advert of its own, worth that much for one impression: the pool asks for others as dear.</summary>
    public void OnExternalRevenue(double revenueUsd)
    {
        if (revenueUsd <= 0)
            return;
        foreach (var target in _targets)
        {
            // Revenue is for one impression, a floor for 1000: 0.01 with a multiplier of 1.5 gives
            // a floor of 15, and room is checked with 15 / 1000 = 0.015.
            double floor = revenueUsd * 1000 * (target.multiplier > 0 ? target.multiplier : 1);
            if (!IsInFlight(target.adUnitId) && HasRoomFor(floor / 1000) && !HasFreshEntry(target.adUnitId, floor))
                Request(target, floor, isDefault: false);
        }
    }

    public void OnNativeLoaded(int handle, double valueUsd, string? adSource, string? responseId)
    {
        if (!_pending.Remove(handle, out var request))
            return;
        var now = AdClock.UtcNow;
        RecordAuction(request.Target.adUnitId, responseId);
        _pool.Add(new DFPoolEntry
        {
            handle = handle,
            admobAdUnitId = request.Target.adUnitId,
            multiplier = request.Target.multiplier,
            floorEcpmUsd = request.FloorEcpmUsd,
            isDefault = request.IsDefault,
            valueUsd = valueUsd,
            adSource = adSource,
            expiresAtUtc = now.AddMinutes(_root.ttlMinutes),
            loadedAtUtc = now,
            responseId = string.IsNullOrEmpty(responseId) ? null : responseId,
        });
        if (request.IsDefault)
            _defaultFails = 0;
        ReportLoad(request, success: true, valueUsd * 1000, adSource, null);
        IsDirty = true;
    }

    public void OnNativeFailed(int handle, int code, string? responseId)
    {
        if (!_pending.Remove(handle, out var request))
            return;
        RecordAuction(request.Target.adUnitId, responseId);
        ReportLoad(request, success: false, null, null, code.ToString(CultureInfo.InvariantCulture));
        if (request.IsDefault)
            DelayDefaultRetry();
    }

    /// <summary>
    /// A fault in a report is logged and mustn't stop the load or show that it belongs to.
    /// </summary>
    static void ReportAuction(Action report)
    {
        try
        {
            report();
        }
        catch (Exception fault)
        {
            Log.Error("[DFPool] an auction couldn't be reported", fault);
        }
    }

    static string? PublisherOf(string? adUnitId) =>
        AdmobRemoteConfigStore.PublisherOf(adUnitId ?? "") is { Length: > 0 } publisher ? publisher : null;

    /// <summary>An answer that comes later finds no owner.</summary>
    void DropStuckRequests()
    {
        var latest = AdClock.UtcNow.AddSeconds(-_PENDING_TIMEOUT_SECONDS);
        foreach (var (handle, request) in _pending.ToArray())
        {
            if (request.StartedAtUtc < latest)
                _pending.Remove(handle);
        }
    }

    void KeepDefaultLoaded()
    {
        if (_defaultTarget == null || IsInFlight(_defaultTarget.adUnitId) || AdClock.UtcNow < _defaultNextAtUtc)
            return;
        var entries = _pool.FindAll(entry => entry.isDefault);
        // A lent default counts as present whether it is still usable or not, because a slot
        // refers to it.
        if (entries.Exists(entry => entry.borrowedBy != null || IsUsable(entry)))
            return;
        entries.ForEach(RemoveEntry);
        // FindAll made a separate list, so the removed entries can still be asked. One that the
        // mediation rejected too often makes the next load wait; otherwise a replacement would be
        // requested at once and could be rejected just the same.
        if (entries.Exists(entry => entry.rejectCount >= _MAX_REJECTS))
            DelayDefaultRetry();
        else
            Request(_defaultTarget, 0, isDefault: true);
    }

    void DelayDefaultRetry()
    {
        // Waits of 5, 10, 20, 40 and 80 s, then 120 s, since 5 * 2^5 = 160 is over the limit. A
        // loaded default sets the count back to 0.
        double delay = Math.Min(_DEFAULT_RETRY_MAX_SECONDS, _DEFAULT_RETRY_BASE_SECONDS * Math.Pow(2, _defaultFails++));
        _defaultNextAtUtc = AdClock.UtcNow.AddSeconds(delay);
    }

    /// <summary>A unit has one load at a time.</summary>
    bool IsInFlight(string adUnitId) => _pending.Values.Any(request => request.Target.adUnitId == adUnitId);

    /// <summary>
    /// In a full pool the newcomer must be worth more than the cheapest free advert. With none free
    /// the comparison is with null, which is false, so nothing is requested.
    /// </summary>
    bool HasRoomFor(double valueUsd) => _pool.Count < _root.poolCap || valueUsd > CheapestFreeEntry()?.valueUsd;

    /// <summary>
    /// An advert got at a floor of 20 also serves a wish for 15, but not one for 25.
    /// </summary>
    bool HasFreshEntry(string adUnitId, double floorEcpmUsd) =>
        _pool.Exists(entry => entry.admobAdUnitId == adUnitId && entry.floorEcpmUsd >= floorEcpmUsd && IsUsable(entry));

    void Request(DFPoolTarget target, double floorEcpmUsd, bool isDefault)
    {
        int handle = DFPoolMediation.NextHandle();
        // Noted before the call, so that even an answer given during LoadAd finds its request.
        _pending[handle] = new PendingRequest(target, floorEcpmUsd, AdClock.UtcNow, isDefault);
        AdShowReporter.Requested(type);
        string? channel = AdmobMediationHooks.UaChannel();
        DFPoolNative.LoadAd(
            type == AdType.Reward ? DFPoolNative.FORMAT_REWARDED : DFPoolNative.FORMAT_INTERSTITIAL, handle, target.adUnitId, floorEcpmUsd,
            string.IsNullOrEmpty(channel) ? null : AdmobMultiPlatformUtils.UserAcquisitionChannel.FromNetwork(channel),
            AdmobMediationHooks.DaysSinceInstall()?.ToString(CultureInfo.InvariantCulture));
    }

    void ReportLoad(PendingRequest request, bool success, double? estimatedEcpmUsd, string? network, string? error) => AdShowReporter.LoadResult(
        type, request.Target.adUnitId, success, request.Target.multiplier, request.FloorEcpmUsd, estimatedEcpmUsd, network, error,
        (long)(AdClock.UtcNow - request.StartedAtUtc).TotalMilliseconds);

    void RecordAuction(string adUnitId, string? responseId)
    {
        if (string.IsNullOrEmpty(responseId))
            return;
        double highestOther = AdmobMediationHooks.ExternalBestRevenue(AdmobFormat);
        ReportAuction(() => AdmobMultiPlatformUtils.RecordAuctionEvent(
            PublisherOf(adUnitId), responseId, double.IsFinite(highestOther) && highestOther > 0 ? AdmobBidAd.FormatUsd(highestOther) : "0"));
    }

    sealed record PendingRequest(DFPoolTarget Target, double FloorEcpmUsd, DateTime StartedAtUtc, bool IsDefault);
}
