/*
 * Guards the single AdViewState, which tracks the adverts by format, with one lock. Each public
 * method passes an operation to Locked, directly or through TakeSnapshot, and gets back an id, a
 * number, a flag or a snapshot rather than the live view. The services use it in the order of an
 * advert's life: Open, MarkShown and StampImpression, then MarkClosed.
 */
namespace Tarvik.Analytics;

/// <summary>Gives each advert an id, from its request to its close, and remembers why it was asked for. Any thread may call.</summary>
public sealed class AdViewCache : MySingleton<AdViewCache>
{
    readonly AdViewState _state = new();
    readonly Lock _lock = new();

    public string? Open(AdViewParam param) => Locked((state, now) => state.Open(param, now));

    public (string? viewId, int? sinceRequestMs) MarkShown(AdShowParam param) => Locked((state, now) => state.MarkShown(param, now));

    public (string? viewId, int? sinceRequestMs) StampImpression(AdType type) => Locked((state, now) => state.StampImpression(type, now));

    public (string? viewId, int? shownSec) MarkClosed(AdCloseParam param) => Locked((state, now) => state.MarkClosed(param, now));

    public bool MarkClicked(AdType type) => Locked((state, _) => state.MarkClicked(type));

    public string? CurrentViewId(AdType type) => Locked((state, _) => state.Current(type)?.Id);

    public string? PendingViewId(AdType type) => Locked((state, _) => state.PendingId(type));

    /// <summary>
    /// Reads the time since the request without stamping an impression; null if there is no
    /// snapshot.
    /// </summary>
    public int? FillLatencyMs(AdType type) => TakeSnapshot(type)?.sinceRequestMs;

    /// <summary>
    /// Asks for the latest view, the same one that SetContext writes to, so an algorithm set there
    /// is found here.
    /// </summary>
    public string? CurrentAlgorithm(AdType type) => Locked((state, _) => state.Latest(type)?.Algorithm);

    public string? ImpressionUnitId(AdType type) => Locked((state, _) => state.Current(type)?.ImpressionUnitId);

    public bool SetImpressionUnit(AdType type, string? adUnitId) => Locked((state, _) =>
    {
        // Returns false and changes nothing if the unit is empty or the format has no current
        // view, so an earlier unit isn't wiped.
        if (string.IsNullOrEmpty(adUnitId) || state.Current(type) is not { } view)
            return false;
        view.ImpressionUnitId = adUnitId;
        return true;
    });

    /// <summary>Each text that is given replaces the view's.</summary>
    public bool SetContext(
        AdType type, string? adWhere, string? adWhen, string? adMediation, string? adAlgorithm, string? triggerPlayTurnId) =>
        Locked((state, _) =>
        {
            if (state.Latest(type) is not { } view)
                return false;
            // Null and empty both keep the old text: with "shop" stored, a null adWhere leaves
            // "shop".
            view.Where = adWhere.NullIfEmpty() ?? view.Where;
            view.When = adWhen.NullIfEmpty() ?? view.When;
            view.Mediation = adMediation.NullIfEmpty() ?? view.Mediation;
            view.Algorithm = adAlgorithm.NullIfEmpty() ?? view.Algorithm;
            view.TriggerTurnId = triggerPlayTurnId.NullIfEmpty() ?? view.TriggerTurnId;
            return true;
        });

    public void ApplyContext(AdViewParam param, AdType type) => Locked((state, _) =>
    {
        // Without a current view, param is left as it is. The true below only gives Locked a value
        // to return.
        state.Current(type)?.ExchangeContext(param);
        return true;
    });

    public (AdType? type, int? sinceClosedSec) LastFullScreenAd() => Locked((state, now) => state.LastFullScreenAd(now));

    public AdViewSnapshot? TakeSnapshot(AdType type) => Locked((state, now) => state.TakeSnapshot(type, now));

    /// <summary>
    /// The clock is read inside the lock, so time spent waiting for it is already included in now.
    /// A new operation on _state must go through here.
    /// </summary>
    T Locked<T>(Func<AdViewState, long, T> operation)
    {
        lock (_lock)
            return operation(_state, MyTime.CurrentTimeMillis);
    }
}
