namespace Tarvik.Analytics;

/// <summary>One cycle of one kind of advert, as callers see it.</summary>
public sealed record AdViewSnapshot(
    string adViewId, AdType type, string? adWhere, string? adWhen, string? triggerPlayTurnId, string? adMediation, string? adAlgorithm,
    int? sinceRequestMs, int? sinceShownMs);

/// <summary>Gives each advert an id, from its request to its close.</summary>
public sealed class AdViewCache : MySingleton<AdViewCache>
{
    public string? CurrentViewId(AdType type) => null;
}
