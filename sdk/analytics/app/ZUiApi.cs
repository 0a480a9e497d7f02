/*
 * Turns each thing that happens to a surface into one call of UiExposureClusterService.Record,
 * told apart by the UiTally that goes with it. The class holds no state and checks nothing, so the
 * surface, its extras and its trigger reach the service just as the caller gave them.
 */
namespace Tarvik.Analytics;

/// <summary>What the player saw and did on popups, offers and reward screens.</summary>
public sealed class ZUiApi(UiExposureClusterService clusters)
{
    public void OnImpression(string surfaceId, FieldMap? extraMeta = null, LiveOpsRef? liveOps = null, string? trigger = null) =>
        clusters.Record(surfaceId, UiTally.Impression, extraMeta, liveOps, trigger);

    /// <summary>The offer lives on an advert, and there was none.</summary>
    public void OnImpressionAdNotReady(string surfaceId, FieldMap? extraMeta = null, LiveOpsRef? liveOps = null, string? trigger = null) =>
        clusters.Record(surfaceId, UiTally.ImpressionAdNotReady, extraMeta, liveOps, trigger);

    /// <summary>
    /// Of these calls only a click names a button. Record takes it last, after the trigger,
    /// although it stands second here.
    /// </summary>
    public void OnClicked(
        string surfaceId, string? button, FieldMap? extraMeta = null, LiveOpsRef? liveOps = null, string? trigger = null) =>
        clusters.Record(surfaceId, UiTally.Click, extraMeta, liveOps, trigger, button);

    public void OnDismissed(string surfaceId, FieldMap? extraMeta = null, LiveOpsRef? liveOps = null, string? trigger = null) =>
        clusters.Record(surfaceId, UiTally.Dismiss, extraMeta, liveOps, trigger);

    public void OnTimeout(string surfaceId, FieldMap? extraMeta = null, LiveOpsRef? liveOps = null, string? trigger = null) =>
        clusters.Record(surfaceId, UiTally.Timeout, extraMeta, liveOps, trigger);
}
