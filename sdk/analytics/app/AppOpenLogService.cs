namespace Tarvik.Analytics;

public sealed class AppOpenLogService : MySingleton<AppOpenLogService>
{
    public void SetGraphicsQuality(string? quality) { }

    public void ReportOpenSource(OpenSource source, string? pushCampaignId, FieldMap? extraMeta) { }
}
