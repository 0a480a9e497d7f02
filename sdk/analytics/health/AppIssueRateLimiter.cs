namespace Tarvik.Analytics;

/// <summary>Lets each kind of report through once a minute, and ten times in a run. For one thread.</summary>
public sealed class AppIssueRateLimiter
{
    const long MIN_INTERVAL_MS = 60_000;
    const int MAX_PER_SESSION = 10;

    readonly Dictionary<string, (long lastAt, int sent, int suppressed)> entries = [];

    /// <summary>With how many were held back since the last one; null for none.</summary>
    public (bool passed, int? suppressed) TryPass(string key, long now)
    {
        if (!entries.TryGetValue(key, out var entry))
        {
            entries[key] = (now, 1, 0);
            return (true, null);
        }
        if (entry.sent >= MAX_PER_SESSION || now - entry.lastAt < MIN_INTERVAL_MS)
        {
            entries[key] = entry with { suppressed = entry.suppressed + 1 };
            return (false, null);
        }
        entries[key] = (now, entry.sent + 1, 0);
        return (true, entry.suppressed > 0 ? entry.suppressed : null);
    }
}

/// <summary>Notices, from another thread, that frames no longer come.</summary>
sealed class FreezeWatchState
{
    const long FREEZE_LONG_MS = 5000;

    long _lastFrame = -1;
    long _lastChangeAt;
    bool _fired;

    /// <summary>True once in each standstill.</summary>
    public bool Look(long now, long frame, bool suspended)
    {
        if (suspended || frame != _lastFrame)
        {
            (_lastFrame, _lastChangeAt, _fired) = (frame, now, false);
            return false;
        }
        if (_fired || now - _lastChangeAt < FREEZE_LONG_MS)
            return false;
        return _fired = true;
    }
}
