using System.Globalization;

namespace Tarvik.Ads;

/// <summary>An ad unit that is asked for adverts worth at least the competing one's revenue times the multiplier.</summary>
public readonly record struct AdmobFloorVariant(string adUnitId, float multiplier);

/// <summary>
/// The slots of one format. For each tier of the competing mediation's ladder a cascade asks one unit after the other, from the highest
/// floor down, until one has an advert.
/// </summary>
/// <param name="factory">Makes a slot: its key, its ad unit, and whether it is the default one.</param>
public sealed class AdmobBidPool(Func<string, string, bool, AdmobBidAd> factory)
{
    const string DefaultKey = "__default__";
    const string _FloorKeyPrefix = "floor#";

    readonly OrderedDictionary<string, AdmobBidAd> _slots = [];
    readonly Dictionary<int, int> _floorSlotCountByTier = [];
    readonly Dictionary<int, FloorCascade> _cascadeByTier = [];

    // 0 is a request outside of any cascade.
    int _nextCascadeId = 1;

    /// <summary>The slot whose advert earns most, the earlier of equal ones.</summary>
    public AdmobBidAd? Best => _slots.Values.Where(slot => slot.IsReady).MaxBy(slot => slot.Revenue);

    public void LoadDefault(string adUnitId)
    {
        if (adUnitId != "")
            GetOrCreate(DefaultKey, adUnitId, isDefaultSlot: true).Request(0, tier: null, requestId: 0);
    }

    /// <summary>A new cascade takes the place of the tier's running one.</summary>
    /// <param name="externalRevenueUsd">Of the competing advert, for one impression.</param>
    public void RequestFloor(int tierIndex, double externalRevenueUsd, IReadOnlyList<AdmobFloorVariant> variants)
    {
        if (externalRevenueUsd <= 0)
            return;
        PruneFloorSlots(tierIndex, variants.Count);
        var steps = variants.Select((variant, position) => (Key: FloorKey(tierIndex, position), variant))
            .Where(step => !string.IsNullOrEmpty(step.variant.adUnitId)).OrderByDescending(step => step.variant.multiplier);
        var cascade = _cascadeByTier[tierIndex] = new FloorCascade(_nextCascadeId++, externalRevenueUsd, new(steps));
        RunCascadeStep(tierIndex, cascade);
    }

    /// <inheritdoc cref="AdmobBidSettings.LostResponses"/>
    public void ClaimLostResponseIds(List<string> into, double? loadedBefore)
    {
        foreach (var slot in _slots.Values)
            slot.ClaimLostResponseIds(into, loadedBefore);
    }

    public void Dispose()
    {
        foreach (var slot in _slots.Values)
            slot.Dispose();
        _slots.Clear();
        _floorSlotCountByTier.Clear();
        _cascadeByTier.Clear();
    }

    static string FloorKey(int tierIndex, int position) => $"{_FloorKeyPrefix}{tierIndex}#{position}";

    /// <summary>A busy slot keeps its unit for now.</summary>
    AdmobBidAd GetOrCreate(string key, string adUnitId, bool isDefaultSlot)
    {
        if (_slots.TryGetValue(key, out var slot) && (slot.AdUnitId == adUnitId || !TryRemove(slot)))
            return slot;
        slot = factory(key, adUnitId, isDefaultSlot);
        slot.loadFinished = OnSlotLoadFinished;
        return _slots[key] = slot;
    }

    bool TryRemove(AdmobBidAd slot)
    {
        if (slot.IsLoading || slot.IsShowing)
            return false;
        slot.Dispose();
        return _slots.Remove(slot.Key);
    }

    void RunCascadeStep(int tierIndex, FloorCascade cascade)
    {
        if (!cascade.Steps.TryDequeue(out var step))
        {
            _cascadeByTier.Remove(tierIndex);
            return;
        }
        float multiplier = step.Variant.multiplier;
        // As the multiplier was written: 1.2, and not what its bits are worth.
        double tier = double.Parse(multiplier.ToString("G7", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);
        GetOrCreate(step.Key, step.Variant.adUnitId, isDefaultSlot: false).Request(cascade.RevenueUsd * multiplier, tier, cascade.Id);
    }

    void OnSlotLoadFinished(AdmobBidAd slot, int requestId, bool success)
    {
        foreach (var (tier, cascade) in _cascadeByTier)
        {
            if (cascade.Id != requestId)
                continue;
            if (success)
                cascade.Steps.Clear();
            RunCascadeStep(tier, cascade);
            return;
        }
    }

    void PruneFloorSlots(int tierIndex, int activeCount)
    {
        int count = activeCount;
        for (int position = activeCount; position < _floorSlotCountByTier.GetValueOrDefault(tierIndex); position++)
        {
            if (_slots.TryGetValue(FloorKey(tierIndex, position), out var slot) && !TryRemove(slot))
                count = position + 1;
        }
        _floorSlotCountByTier[tierIndex] = count;
    }

    /// <param name="Steps">The units that are still to be asked, each with its slot's key.</param>
    sealed record FloorCascade(int Id, double RevenueUsd, Queue<(string Key, AdmobFloorVariant Variant)> Steps);
}
