namespace Tarvik.Ads;

/// <summary>
/// Units of the primary mediation that belong to one module alone: everybody else passes over the mediation's notices of them.
/// Ids are compared exactly.
/// </summary>
public static class ExternalMaxAdUnits
{
    static readonly HashSet<string> _ids = [], _priceAnchors = [];

    static ExternalMaxAdUnits() => App.Stopped += () =>
    {
        _ids.Clear();
        _priceAnchors.Clear();
    };

    public static void Claim(string? adUnitId) => Add(_ids, adUnitId);

    public static void Release(string? adUnitId)
    {
        if (!string.IsNullOrEmpty(adUnitId))
            _ids.Remove(adUnitId);
    }

    public static bool IsExternal(string? adUnitId) => Has(_ids, adUnitId);

    /// <summary>What it earns still tells others what an advert is worth.</summary>
    public static void MarkPriceAnchor(string? adUnitId) => Add(_priceAnchors, adUnitId);

    public static bool IsPriceAnchor(string? adUnitId) => Has(_priceAnchors, adUnitId);

    static void Add(HashSet<string> ids, string? id)
    {
        if (!string.IsNullOrEmpty(id))
            ids.Add(id);
    }

    static bool Has(HashSet<string> ids, string? id) => !string.IsNullOrEmpty(id) && ids.Contains(id);
}
