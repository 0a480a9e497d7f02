namespace Tarvik.Analytics;

/// <summary>Decides which of the player's returns count as opening the game.</summary>
sealed class AppOpenState
{
    /// <summary>A source that was reported longer ago belongs to no open.</summary>
    internal const long SOURCE_REPORT_TTL_MILLIS = 10_000;

    long? _pausedAtMillis;
    bool _pausedByFullscreenAd;
    int _openIndex;
    bool _coldOpened;
    OpenSource? _pendingSource;
    string? _pendingPushCampaignId;
    FieldMap? _pendingExtraMeta;
    long _pendingAtMillis;

    public void MarkPause(long now, bool byFullscreenAd) => (_pausedAtMillis, _pausedByFullscreenAd) = (now, byFullscreenAd);

    public void ReportSource(long now, OpenSource source, string? pushCampaignId, FieldMap? extraMeta)
    {
        (_pendingAtMillis, _pendingSource, _pendingExtraMeta) = (now, source, extraMeta);
        _pendingPushCampaignId = source == OpenSource.Push ? pushCampaignId : null;
    }

    /// <summary>Null when this one doesn't count; it is numbered all the same.</summary>
    public AppOpenParam? TryOpen(long now, int minBackgroundSec, int? startupMillis)
    {
        _openIndex++;
        var open = _coldOpened ? Return(now, minBackgroundSec) : Launch(startupMillis);
        if (open is null)
            return null;

        open.openIndex = _openIndex;
        if (_pendingSource is not null && now - _pendingAtMillis <= SOURCE_REPORT_TTL_MILLIS)
            (open.openSource, open.pushCampaignId, open.extraMeta) = (_pendingSource, _pendingPushCampaignId, _pendingExtraMeta);
        (_pendingSource, _pendingPushCampaignId, _pendingExtraMeta) = (null, null, null);
        return open;
    }

    // A launch that was interrupted has no time of its own.
    AppOpenParam Launch(int? startupMillis)
    {
        _coldOpened = true;
        return new AppOpenParam { launchType = LaunchType.Cold, startupDurationMs = _pausedAtMillis is null ? startupMillis : null };
    }

    AppOpenParam? Return(long now, int minBackgroundSec)
    {
        int? away = _pausedAtMillis is { } pausedAt ? (int)Math.Max(0, (now - pausedAt) / 1000) : null;
        bool wasAdvert = _pausedByFullscreenAd;
        (_pausedAtMillis, _pausedByFullscreenAd) = (null, false);
        return wasAdvert || away < minBackgroundSec
            ? null
            : new AppOpenParam { launchType = LaunchType.Hot, backgroundDurationSec = away };
    }
}
