namespace Tarvik.Analytics;

/// <summary>What the player saw and did on popups, offers and reward screens.</summary>
public sealed class ZUiApi(UiExposureClusterService clusters)
{
    public void OnImpression(string surfaceId, FieldMap? extraMeta = null, LiveOpsRef? liveOps = null, string? trigger = null) =>
        clusters.Record(surfaceId, UiTally.Impression, extraMeta, liveOps, trigger, null);
}

public sealed class UiExposureClusterService : MySingleton<UiExposureClusterService>
{
    public void Record(string? surfaceId, UiTally tally, FieldMap? extraMeta, LiveOpsRef? liveOps, string? trigger, string? button) { }
}
