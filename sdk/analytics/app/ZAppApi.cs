namespace Tarvik.Analytics;

/// <summary>How the game was opened, and what it may do.</summary>
public sealed class ZAppApi(AppOpenLogService opens, PermissionLogService permissions)
{
    public void SetGraphicsQuality(string? quality) => opens.SetGraphicsQuality(quality);

    public void ReportOpenSource(OpenSource source, string? pushCampaignId = null, FieldMap? extraMeta = null) =>
        opens.ReportOpenSource(source, pushCampaignId, extraMeta);

    public void ReportPermission(PermissionType type, string? value, int? currentLevel = null, FieldMap? extraMeta = null) =>
        permissions.ReportPermission(type, value, currentLevel, extraMeta);
}
