/*
 * Forwards what the game reports about its opening, graphics quality and permissions to two log
 * services, and keeps no state of its own. The push and consent shortcuts turn a yes or no into a
 * permission word and go through ReportPermission, so that one method is the way to the permission
 * service.
 */
namespace Tarvik.Analytics;

/// <summary>How the game was opened, and what it may do.</summary>
public sealed class ZAppApi(AppOpenLogService opens, PermissionLogService permissions)
{
    public void SetGraphicsQuality(string? quality) => opens.SetGraphicsQuality(quality);

    public void ReportOpenSource(OpenSource source, string? pushCampaignId = null, FieldMap? extraMeta = null) =>
        opens.ReportOpenSource(source, pushCampaignId, extraMeta);

    public void ReportPermission(PermissionType type, string? value, int? currentLevel = null, FieldMap? extraMeta = null) =>
        permissions.ReportPermission(type, value, currentLevel, extraMeta);

    /// <summary>
    /// Takes no extra keys; a caller that has some must use ReportPermission itself.
    /// </summary>
    public void ReportPushPermission(bool granted, int? currentLevel = null) =>
        ReportPermission(PermissionType.Push, Grant(granted), currentLevel);

    public void ReportAdsConsent(bool granted, int? currentLevel = null) =>
        ReportPermission(PermissionType.AdsConsent, Grant(granted), currentLevel);

    /// <summary>Does nothing: that status is read from the device.</summary>
    public void ReportAttStatus(AttStatus status, int? currentLevel = null) { }

    static string Grant(bool granted) => granted ? ZPermissionValue.Granted : ZPermissionValue.Denied;
}
