namespace Tarvik.Ads;

/// <summary>
/// The pool's adverts of one format: loads them from the second network, lends the best to the slots, and shows the best slot. The dearer a
/// mediation's own adverts are, the dearer those that are asked for.
/// </summary>
sealed partial class DFPoolFormat
{
    const int _MAX_REJECTS = 2;

    public readonly AdType type;

    readonly IAdMediation mediation;
    readonly DFPoolConfigData _root;
    readonly DFPoolTarget[] _targets;
    readonly DFPoolTarget? _defaultTarget;
    readonly List<DFPoolSlot> _slots;

    // In the order of their loads.
    readonly List<DFPoolEntry> _pool = [];

    bool _pumping;

    public DFPoolFormat(AdType type, DFPoolFormatConfig format, DFPoolConfigData root, IAdMediation mediation)
    {
        (this.type, _root, this.mediation) = (type, root, mediation);
        _targets = format.ValidTargets;
        _defaultTarget = format.DefaultAdUnitId is { } unit ? new DFPoolTarget { adUnitId = unit, multiplier = 0 } : null;
        _slots = [.. format.ValidSlotIds.Select(id => new DFPoolSlot(id))];
    }

    public string[] SlotIds => [.. _slots.Select(slot => slot.id)];

    /// <summary>Something has changed that the next pump may act on.</summary>
    public bool IsDirty { get; private set; }

    AdmobAdFormat AdmobFormat => type == AdType.Reward ? AdmobAdFormat.Rewarded : AdmobAdFormat.Interstitial;

    public DFPoolSlot? Slot(string id) => _slots.Find(slot => slot.id == id);

    public void DropSlot(string id) => _slots.RemoveAll(slot => slot.id == id);

    public void Pump()
    {
        if (_pumping)
            return;
        (_pumping, IsDirty) = (true, false);
        try
        {
            DropStuckRequests();
            Expire();
            FreeEmptySlots();
            KeepDefaultLoaded();
            ContinueFlushes();
            RebindLoadingSlots();
            UpgradeReadySlots();
            FillIdleSlots();
            EnforceCap();
        }
        catch (Exception fault)
        {
            Log.Error("[DFPool] a round failed", fault);
        }
        finally
        {
            _pumping = false;
        }
    }

    static bool Has(DFPoolEntry? entry) => entry?.SecondsLeft > 0;

    void Expire()
    {
        foreach (var entry in _pool.ToArray().Reverse())
        {
            if (Has(entry))
                continue;
            if (entry.borrowedBy is { phase: DFSlotPhase.Loading or DFSlotPhase.Ready } slot)
                StartFlush(slot);
            RemoveEntry(entry);
        }
    }

    void EnforceCap()
    {
        while (_pool.Count > _root.poolCap && CheapestFreeEntry() is { } cheapest)
            RemoveEntry(cheapest);
    }

    bool IsUsable(DFPoolEntry entry) => entry.SecondsLeft >= _root.minBindSeconds && entry.rejectCount < _MAX_REJECTS;

    /// <summary>The dearest first.</summary>
    DFPoolEntry[] FreeEntriesSorted() =>
        [.. _pool.Where(entry => entry.borrowedBy == null && IsUsable(entry)).OrderByDescending(entry => entry.valueUsd)];

    /// <summary>What to give up first: what can't be used any more, then the least worth. The default unit's advert stays.</summary>
    DFPoolEntry? CheapestFreeEntry() => _pool
        .Where(entry => entry is { borrowedBy: null, isDefault: false })
        .MinBy(entry => IsUsable(entry) ? entry.valueUsd : -1);

    bool Beats(DFPoolEntry candidate, DFPoolEntry? current) =>
        current == null || candidate.valueUsd > current.valueUsd * (1 + _root.upgradeMinGain);

    void Lend(DFPoolEntry entry, DFPoolSlot slot) => (entry.borrowedBy, slot.entry) = (slot, entry);

    /// <summary>The slot's advert stays in the pool, free.</summary>
    static void ReturnEntry(DFPoolSlot slot)
    {
        if (slot.entry != null)
            slot.entry.borrowedBy = null;
        slot.entry = null;
    }

    void RemoveEntry(DFPoolEntry entry)
    {
        if (entry.borrowedBy?.entry == entry)
            ReturnEntry(entry.borrowedBy);
        _pool.Remove(entry);
        DFPoolNative.DestroyAd(entry.handle);
    }
}
