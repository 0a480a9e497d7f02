namespace Tarvik.Ads;

/// <summary>What a network tells of an impression beside its price.</summary>
/// <param name="maxInfo">None for an advert of the second network.</param>
public readonly record struct LuaPaidDetail(
    int? waterfallPosition, string? instanceName, string? formatRaw, FieldMap? extraMeta, AdInfo? maxInfo)
{
    public static LuaPaidDetail FromMax(AdInfo info) => new(
        AdShowReporter.LoadedWaterfallPosition(info), info.NetworkPlacement, info.FormatText, AdShowReporter.MaxExtraMeta(info), info);
}
