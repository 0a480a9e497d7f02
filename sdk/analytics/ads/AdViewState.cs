/*
 * Keeps a view for each kind of advert from request to close and hands out the id that ties the
 * reports of one cycle together. Open replaces the latest view of a kind. MarkShown also puts that
 * view on screen if the kind fills it, and Current prefers it until MarkClosed takes it off. So
 * the next advert can be requested while one is still up, and a click or close still reaches the
 * one shown. Kinds that stay on screen use the latest view throughout. There is no lock here, so
 * calls must come one at a time.
 */
namespace Tarvik.Analytics;

/// <summary>One cycle of one kind of advert, as callers see it.</summary>
public sealed record AdViewSnapshot(
    string adViewId, AdType type, string? adWhere, string? adWhen, string? triggerPlayTurnId, string? adMediation, string? adAlgorithm,
    int? sinceRequestMs, int? sinceShownMs);

/// <summary>
/// The latest view of each kind of advert, and of those that fill the screen the one that is shown. A new request doesn't change the
/// latter.
/// </summary>
sealed class AdViewState
{
    readonly Dictionary<AdType, AdView> _viewByType = [];
    /// <summary>
    /// Holds full-screen kinds only, from MarkShown until MarkClosed.
    /// </summary>
    readonly Dictionary<AdType, AdView> _onScreenByType = [];
    AdType? _lastFullScreenType;
    long _lastFullScreenClosedAtMillis;

    /// <summary>One view of such a kind collects any number of impressions.</summary>
    public static bool StaysOnScreen(AdType type) => type is AdType.Banner or AdType.Native or AdType.CollapsibleBanner or AdType.MREC;

    /// <summary>Such a kind never gets a view.</summary>
    public static bool CanHaveManyOnScreen(AdType type) => type == AdType.Native;

    public AdView? Latest(AdType type) => _viewByType.GetValueOrDefault(type);

    /// <summary>
    /// With interstitial A shown and B requested meanwhile, this gives A and Latest gives B. Once A
    /// is closed, both give B.
    /// </summary>
    public AdView? Current(AdType type) =>
        !StaysOnScreen(type) && _onScreenByType.TryGetValue(type, out var shown) ? shown : Latest(type);

    public string? Open(AdViewParam param, long now)
    {
        if (CanHaveManyOnScreen(param.type))
            return null;
        var last = Latest(param.type);
        // A missing mediation or algorithm is carried over from the previous view of the kind.
        // Place, moment and turn come from this request alone.
        var view = new AdView
        {
            RequestedAtMillis = now,
            Where = param.adWhere,
            When = param.adWhen,
            TriggerTurnId = param.triggerPlayTurnId,
            Mediation = param.adMediation.NullIfEmpty() ?? last?.Mediation,
            Algorithm = param.adAlgorithm.NullIfEmpty() ?? last?.Algorithm,
        };
        _viewByType[param.type] = view;
        return view.Id;
    }

    /// <summary>
    /// Works on Latest, not Current: if the close of an earlier advert was never reported, Current
    /// would still give that one.
    /// </summary>
    public (string? viewId, int? sinceRequestMs) MarkShown(AdShowParam param, long now)
    {
        if (Latest(param.type) is not { } view)
            return default;
        // The same loaded advert a second time.
        if (view.ImpressionStamped && !StaysOnScreen(param.type))
            view.Rotate();
        view.ShownAtMillis = now;
        view.ExchangeContext(param);
        if (!StaysOnScreen(param.type))
            _onScreenByType[param.type] = view;
        // After Rotate the request time is 0, so a repeated show returns a new id and a null age.
        return (view.Id, Since(view.RequestedAtMillis, now));
    }

    public (string? viewId, int? sinceRequestMs) StampImpression(AdType type, long now)
    {
        if (Current(type) is not { } view)
            return default;
        // A second impression of a full-screen view starts a new cycle, whose request and show
        // times are unknown. A banner keeps its id.
        if (view.ImpressionStamped && !StaysOnScreen(type))
            view.Rotate();
        view.ImpressionStamped = true;
        return (view.Id, Since(view.RequestedAtMillis, now));
    }

    public (string? viewId, int? shownSec) MarkClosed(AdCloseParam param, long now)
    {
        if (Current(param.type) is not { } view)
            return default;
        view.ExchangeContext(param);
        // What the caller reported, true or false, wins over the recorded click.
        param.hasClick ??= view.Clicked;
        // The view stays in _viewByType, so Current still finds it after the close, until the next
        // Open.
        _onScreenByType.Remove(param.type);
        if (!StaysOnScreen(param.type))
            (_lastFullScreenType, _lastFullScreenClosedAtMillis) = (param.type, now);
        // Whole seconds, rounded down: shown at 1,000 and closed at 32,900 gives 31. A view that
        // was never marked as shown gives null.
        return (view.Id, view.ShownAtMillis > 0 ? (int)(Math.Max(0, now - view.ShownAtMillis) / 1000) : null);
    }

    public bool MarkClicked(AdType type)
    {
        // Native has no view to mark, so true doesn't mean here that one was found.
        if (CanHaveManyOnScreen(type))
            return true;
        if (Current(type) is not { } view)
            return false;
        return view.Clicked = true;
    }

    /// <summary>The view that waits for its first impression.</summary>
    public string? PendingId(AdType type) => Latest(type) is { } view && (!view.ImpressionStamped || StaysOnScreen(type)) ? view.Id : null;

    public (AdType? type, int? sinceClosedSec) LastFullScreenAd(long now) => _lastFullScreenType is null
        ? default
        : (_lastFullScreenType, (int)(Math.Max(0, now - _lastFullScreenClosedAtMillis) / 1000));

    public AdViewSnapshot? TakeSnapshot(AdType type, long now) => Current(type) is not { } view ? null : new AdViewSnapshot(
        view.Id, type, view.Where, view.When, view.TriggerTurnId, view.Mediation, view.Algorithm,
        Since(view.RequestedAtMillis, now), Since(view.ShownAtMillis, now));

    /// <summary>
    /// Null for an unknown moment. A clock that went back gives 0, as for moment 5,000 and now
    /// 4,000.
    /// </summary>
    internal static int? Since(long moment, long now) => moment < 1 ? null : (int)Math.Max(0, now - moment);

    public sealed class AdView
    {
        public string? Where, When, TriggerTurnId, Mediation, Algorithm, ImpressionUnitId;

        /// <summary>0 is unknown.</summary>
        public long RequestedAtMillis, ShownAtMillis;

        public bool Clicked, ImpressionStamped;

        public string Id { get; private set; } = Guid.NewGuid().ToString();

        /// <summary>
        /// Changes the object in place, so both dictionaries go on pointing to it. The context
        /// texts and ImpressionUnitId stay.
        /// </summary>
        public void Rotate()
        {
            Id = Guid.NewGuid().ToString();
            (Clicked, ImpressionStamped, RequestedAtMillis, ShownAtMillis) = (false, false, 0, 0);
        }

        /// <summary>A report without context takes the view's; one that has context gives it.</summary>
        public void ExchangeContext(AdViewParam param)
        {
            Exchange(ref param.adWhere, ref Where);
            Exchange(ref param.adWhen, ref When);
            Exchange(ref param.triggerPlayTurnId, ref TriggerTurnId);
            Exchange(ref param.adMediation, ref Mediation);
            Exchange(ref param.adAlgorithm, ref Algorithm);
        }

        /// <summary>
        /// If the view knows shop, a report with null receives shop, and a report with menu changes
        /// the view to menu. If the view knows nothing, the report keeps what it had.
        /// </summary>
        static void Exchange(ref string? told, ref string? known)
        {
            if (told is null or "" or ZParam.UNKNOWN)
                told = known ?? told;
            else
                known = told;
        }
    }
}
