/*
 * Keeps per-format counters and the first and last full-screen eCPM for the current session.
 * Writers call Touch under the lock before they change anything, and it clears the state when the
 * session id differs. ImpressionSnapshot only compares the id, and clears nothing.
 */
namespace Tarvik.Analytics;

/// <summary>Numbers the adverts of one run, and keeps what its first and its last one were worth. Any thread may call.</summary>
public sealed class AdSessionCounterCache(IZPlayerSessionService session) : MySingleton<AdSessionCounterCache>
{
    readonly Dictionary<AdType, Counters> _byType = [];
    readonly Lock _lock = new();
    int? _sessionId;
    double? _firstAdEcpm;
    /// <summary>
    /// Needed because a first advert without revenue has a null eCPM: the first value then stays
    /// null and the second advert doesn't take its place.
    /// </summary>
    bool _firstRecorded;
    double? _previousAdEcpm;

    public int NextRequestIndex(AdType type) => Next(type, counters => ++counters.Request);

    public int NextLoadIndex(AdType type) => Next(type, counters => ++counters.Load);

    public int NextLoadSuccessIndex(AdType type) => Next(type, counters => ++counters.LoadSuccess);

    public int NextImpressionIndex(AdType type) => Next(type, counters => ++counters.Impression);

    /// <summary>Of an advert that filled the screen.</summary>
    public void RecordImpressionRevenue(double adRev)
    {
        lock (_lock)
        {
            Touch();
            // Revenue of one impression times 1000: 0.012 gives 12.
            _previousAdEcpm = adRev > 0 ? adRev * 1000 : null;
            if (!_firstRecorded)
                (_firstAdEcpm, _firstRecorded) = (_previousAdEcpm, true);
        }
    }

    public (double? firstEcpm, double? previousEcpm, int impressions) ImpressionSnapshot(AdType type)
    {
        // After a session change and before the next write, the stored values are old, so it
        // returns nulls and 0.
        lock (_lock)
            return session.SessionId == _sessionId
                ? (_firstAdEcpm, _previousAdEcpm, _byType.GetValueOrDefault(type)?.Impression ?? 0)
                : default;
    }

    int Next(AdType type, Func<Counters, int> count)
    {
        lock (_lock)
        {
            Touch();
            return count(_byType.GetOrAdd(type, () => new Counters()));
        }
    }

    /// <summary>
    /// Call only while holding _lock.
    /// </summary>
    void Touch()
    {
        if (session.SessionId == _sessionId)
            return;
        _sessionId = session.SessionId;
        _byType.Clear();
        (_firstAdEcpm, _previousAdEcpm, _firstRecorded) = (null, null, false);
    }

    sealed class Counters
    {
        public int Request, Load, LoadSuccess, Impression;
    }
}
