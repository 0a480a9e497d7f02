using System.Collections;

namespace Tarvik.Ads;

// A cycle loads a format's first unit, which has no floor, and once it is known what that earns, the units that must earn a multiple of it.
public sealed partial class KvnAdManager
{
    const float _FLOOR_REQUEST_INTERVAL_SECONDS = 0.1f;

    /// <summary>A load that the plug-in never answers has failed after this.</summary>
    const float LoadPatienceSeconds = 60;

    /// <summary>Begins a cycle, unless the format shows an advert or its first unit has one or is loading.</summary>
    public void PrepareNextAd(KvnAdType adType)
    {
        var info = _preparedAds[adType];
        var config = _kvnAdsConfigsData.GetConfig(adType);
        if (!_enableKvn || !config.isEnable || info.Showing != null || config.BuildLadder() is not [{ IsDefault: true }, ..] ladder)
            return;
        SyncLadderSlots(info, ladder);
        if (info.Slots[0] is { IsLoading: true } or { IsReady: true })
            return;
        info.CycleSequence++;
        info.FloorRoutine?.Stop();
        LoadLadderSlot(adType, info.Slots[0], floorUsd: 0);
    }

    /// <summary>Units that stay keep their adverts.</summary>
    static void SyncLadderSlots(PreparedAdInfo info, List<KvnLadderEntry> entries)
    {
        List<LadderSlot> old = info.Slots, slots = [];
        foreach (var entry in entries)
        {
            var kept = old.Find(slot => slot.Entry == entry);
            old.Remove(kept!);
            slots.Add(kept ?? new LadderSlot(entry));
        }
        old.ForEach(slot => slot.DropAd());
        info.Slots = slots;
    }

    void LoadLadderSlot(KvnAdType adType, LadderSlot slot, double floorUsd)
    {
        var info = _preparedAds[adType];
        int sequence = ++slot.LoadSequence, cycle = info.CycleSequence;
        var config = _kvnAdsConfigsData.GetConfig(adType);
        slot.DropAd();
        slot.IsLoading = true;
        slot.Ad = new KvnAd(slot.Entry.adUnitId, KvnAdLayout.Roll(adType, config), config, Answered, paid => OnPaid(adType, paid));
        slot.Ad.LoadNativeAd(floorUsd);
        StartRoutine(GiveUp());

        void Answered(int code)
        {
            if (slot.IsLoading && slot.LoadSequence == sequence && info.Slots.Contains(slot))
                OnLadderSlotLoadCompleted(adType, slot, cycle, loaded: code == 0);
        }

        IEnumerator GiveUp()
        {
            yield return Wait.RealSeconds(LoadPatienceSeconds);
            Answered(-1);
        }
    }

    void OnLadderSlotLoadCompleted(KvnAdType adType, LadderSlot slot, int cycle, bool loaded)
    {
        slot.IsLoading = false;
        if (!loaded)
        {
            slot.DropAd();
            if (slot.Entry.IsDefault)
                SafeInvoke(() => OnNativeAdLoadFailed?.Invoke(adType));
            return;
        }
        slot.Revenue = slot.Ad!.GetLoadedRevenue();
        SafeInvoke(() => OnNativeAdReady?.Invoke(adType));
        var info = _preparedAds[adType];
        if (!slot.Entry.IsDefault || cycle != info.CycleSequence || slot.Revenue <= 0)
            return;
        info.FloorRoutine?.Stop();
        info.FloorRoutine = StartRoutine(LoadFloorSlotsRoutine(adType, info, slot.Revenue, cycle));
    }

    /// <summary>They load side by side, begun one after the other.</summary>
    IEnumerator LoadFloorSlotsRoutine(KvnAdType adType, PreparedAdInfo info, double baseRevenue, int cycle)
    {
        bool first = true;
        foreach (var slot in info.Slots.Skip(1).ToArray())
        {
            if (slot.IsLoading || slot.IsReady)
                continue;
            if (!first)
                yield return Wait.RealSeconds(_FLOOR_REQUEST_INTERVAL_SECONDS);
            first = false;
            if (cycle != info.CycleSequence)
                yield break;
            if (info.Slots.Contains(slot))
                LoadLadderSlot(adType, slot, baseRevenue * slot.Entry.multiplier);
        }
    }
}
