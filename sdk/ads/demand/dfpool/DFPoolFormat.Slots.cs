/*
 * Moves the slots of one format between idle, loading, ready, ready-foreign and flushing, in step
 * with the pool entries lent to them. Pump runs the steps in a fixed order: vanished adverts free
 * their slots, flushes go on, loading slots are rebound, ready ones upgraded, and idle ones filled
 * last. The mediation answers through OnMaxLoaded and OnMaxLoadFailed, which set the phase and
 * mark the format dirty for another pump. A slot's entry and that entry's borrowedBy mirror each
 * other, so change them together through Lend and ReturnEntry.
 */
namespace Tarvik.Ads;

// The mediation's slots, and which of the pool's adverts lies in each.
sealed partial class DFPoolFormat
{
    const string _FLUSH_PLACEMENT = "dfpool_flush";
    const double _FLUSH_RETRY_SECONDS = 2;
    const int LongestLoadWait = 64;

    // One slot ready is the least; only what is beyond it may be emptied for a better advert.
    const int SlotsForUpgrade = 2;

    public void OnMaxLoaded(string slotId, AdInfo adInfo)
    {
        if (Slot(slotId) is not { } slot)
            return;
        IsDirty = true;
        slot.isLoading = false;
        // The plug-in may have been asked, and another network have won all the same.
        var state = DFPoolNative.GetSlotState(slotId);
        if (!IsWaterfallAd(adInfo) && state is PoolSlotState.Claimed or PoolSlotState.HollowClaimed)
            state = PoolSlotState.None;

        // Idle and ready slots match no case, so a late notice leaves their phase and entry alone.
        switch (slot.phase, state)
        {
            case (DFSlotPhase.Loading or DFSlotPhase.Flushing, PoolSlotState.HollowClaimed):
                ReturnEntry(slot);
                slot.phase = DFSlotPhase.Flushing;
                break;
            case (DFSlotPhase.Loading, PoolSlotState.Claimed):
                (slot.phase, slot.loadFails) = (DFSlotPhase.Ready, 0);
                break;
            // A flushing slot that reports Claimed ends here too. The entry goes back free, and
            // the slot is valued by the winning network's revenue, with a negative one taken as 0.
            case (DFSlotPhase.Loading or DFSlotPhase.Flushing, _):
                DFPoolNative.ClearSlot(slot.id);
                ReturnEntry(slot);
                (slot.phase, slot.loadFails) = (DFSlotPhase.ReadyForeign, 0);
                (slot.foreignNetwork, slot.foreignRevenue) = (adInfo.NetworkName, Math.Max(adInfo.Revenue, 0));
                break;
        }
    }

    public void OnMaxLoadFailed(string slotId)
    {
        if (Slot(slotId) is not { } slot)
            return;
        IsDirty = true;
        slot.isLoading = false;
        if (slot.phase == DFSlotPhase.Loading)
        {
            // IsUsable turns an entry down at two rejects, so an advert that keeps failing stops
            // taking up slots.
            if (slot.entry != null)
                slot.entry.rejectCount++;
            slot.loadFails++;
            // loadFails has just grown, so the waits run 2, 4, 8 seconds and stay at 64 from the
            // sixth failure in a row.
            slot.nextLoadAtUtc = AdClock.UtcNow.AddSeconds(Math.Min(LongestLoadWait, Math.Pow(2, slot.loadFails)));
            ToIdle(slot);
        }
        else if (slot.phase == DFSlotPhase.Flushing)
        {
            ToIdle(slot);
        }
    }

    bool IsWaterfallAd(AdInfo adInfo)
    {
        string network = adInfo.NetworkName;
        // An unnamed network and the mediation's own are ruled out first. With no
        // customNetworkName set, any other name passes.
        if (network == "" || (mediation.OwnNetworkName is { Length: > 0 } own && network.Contains(own, StringComparison.OrdinalIgnoreCase)))
            return false;
        return string.IsNullOrWhiteSpace(_root.customNetworkName)
            || network.Trim().Equals(_root.customNetworkName.Trim(), StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>The mediation's adverts expire without a word.</summary>
    void FreeEmptySlots()
    {
        foreach (var slot in _slots.Where(slot => slot.phase is DFSlotPhase.Ready or DFSlotPhase.ReadyForeign or DFSlotPhase.Flushing))
        {
            // A slot flushed in mid-load still awaits its answer, and one whose flush show was
            // sent awaits the end of that show. Neither may be reused yet.
            if (!slot.isLoading && !slot.flushShowSent && !mediation.IsReady(type, slot.id))
                ToIdle(slot);
        }
    }

    void ContinueFlushes()
    {
        foreach (var slot in _slots.Where(slot => slot is { phase: DFSlotPhase.Flushing, flushShowSent: false }))
        {
            // The slot keeps its phase when any of these fails, and a later pump tries again.
            if (slot.flushRetryAtUtc > AdClock.UtcNow || !mediation.IsReady(type, slot.id) || DFPoolMediation.IsAnyFullscreenShowing
                || DFPoolNative.GetSlotState(slot.id) is not (PoolSlotState.None or PoolSlotState.HollowClaimed))
            {
                continue;
            }
            (slot.flushShowSent, slot.silentSeconds) = (true, 0);
            // What is told from now on isn't about the player's show.
            slot.show = null;
            mediation.Show(type, slot.id, _FLUSH_PLACEMENT);
        }
    }

    /// <summary>A better advert may still take the place of one whose load is under way.</summary>
    void RebindLoadingSlots()
    {
        for (int i = 0; i < _slots.Count; i++)
        {
            // The dearest free entries are left to the idle slots: with two of them ready to load,
            // only the third dearest is offered here.
            if (Better(DFSlotPhase.Loading, IdleSlotsReadyToLoad()) is not var (slot, candidate)
                || !DFPoolNative.RebindPending(slot.id, candidate.handle))
            {
                return;
            }
            // Return before Lend, or the old entry would still name this slot as its borrower and
            // never count as free.
            ReturnEntry(slot);
            Lend(candidate, slot);
        }
    }

    void UpgradeReadySlots()
    {
        for (int i = 0; i < _slots.Count; i++)
        {
            // Flushing slots will need an advert as well, so each flush begun here pushes the next
            // candidate one place down.
            int taken = IdleSlotsReadyToLoad() + _slots.Count(slot => slot.phase == DFSlotPhase.Flushing);
            if (Better(DFSlotPhase.Ready, taken) is not var (slot, _) || ShowableSlots().Count() < SlotsForUpgrade)
                return;
            StartFlush(slot);
            ContinueFlushes();
        }
    }

    /// <summary>The slot with the cheapest advert of that phase, when a free one beats it that the other slots will leave over.</summary>
    (DFPoolSlot Slot, DFPoolEntry Candidate)? Better(DFSlotPhase phase, int taken)
    {
        var candidate = FreeEntriesSorted().ElementAtOrDefault(taken);
        var slot = _slots.Where(slot => slot.phase == phase && slot.entry != null).MinBy(slot => slot.entry!.valueUsd);
        // Beats asks for a margin: with upgradeMinGain at 0.2, an advert worth 0.010 gives way
        // only to one above 0.012.
        return candidate != null && slot != null && Beats(candidate, slot.entry) ? (slot, candidate) : null;
    }

    void FillIdleSlots()
    {
        foreach (var slot in _slots.Where(IsReadyToLoad))
        {
            if (mediation.IsReady(type, slot.id))
                continue;
            foreach (var entry in FreeEntriesSorted())
            {
                // An entry that can't be bound is destroyed and the next dearest tried.
                // FreeEntriesSorted is a copy, so removing from the pool here doesn't disturb the
                // loop.
                if (!DFPoolNative.BindSlot(slot.id, entry.handle))
                {
                    RemoveEntry(entry);
                    continue;
                }
                Lend(entry, slot);
                (slot.phase, slot.isLoading) = (DFSlotPhase.Loading, true);
                // Comes after the phase is set: OnMaxLoaded would ignore an answer that arrived
                // during this call if the slot were still idle.
                mediation.Load(type, slot.id);
                break;
            }
        }
    }

    bool IsReadyToLoad(DFPoolSlot slot) => slot.phase == DFSlotPhase.Idle && slot.nextLoadAtUtc <= AdClock.UtcNow;

    int IdleSlotsReadyToLoad() => _slots.Count(IsReadyToLoad);

    IEnumerable<DFPoolSlot> ShowableSlots() => _slots.Where(slot =>
        (slot.phase == DFSlotPhase.ReadyForeign || (slot.phase == DFSlotPhase.Ready && Has(slot.entry))) && mediation.IsReady(type, slot.id));

    /// <summary>
    /// Leaves isLoading as it is, since a load under way will still be answered. The default retry
    /// time lets ContinueFlushes act at once.
    /// </summary>
    void StartFlush(DFPoolSlot slot)
    {
        DFPoolNative.ReleaseSlot(slot.id);
        ReturnEntry(slot);
        (slot.phase, slot.flushShowSent, slot.flushRetryAtUtc) = (DFSlotPhase.Flushing, false, default);
    }

    /// <summary>
    /// Keeps nextLoadAtUtc, so a wait set after a failed load still holds.
    /// </summary>
    void ToIdle(DFPoolSlot slot)
    {
        DFPoolNative.ClearSlot(slot.id);
        ReturnEntry(slot);
        (slot.phase, slot.flushShowSent) = (DFSlotPhase.Idle, false);
    }

    void RetryFlush(DFPoolSlot slot) =>
        (slot.phase, slot.flushShowSent, slot.flushRetryAtUtc) = (DFSlotPhase.Flushing, false, AdClock.UtcNow.AddSeconds(_FLUSH_RETRY_SECONDS));
}
