namespace Tarvik.Ads;

/// <summary>
/// Adverts of the second network that wait under their numbers, and the adapter through which the mediation's loads reach them. An advert
/// is taken for an impression only when it beats what the mediation found by itself.
/// </summary>
public sealed class LocalAdPool(LocalAdNetwork network) : IAdPoolPlugin
{
    const string NetworkName = "DFPoolNetwork";
    const int Exact = 3;

    readonly Dictionary<int, LocalAdvert> adverts = [];
    readonly Dictionary<string, (PoolSlotState State, int Handle)> slots = [];
    IAdPoolListener? listener;

    public bool Init(IAdPoolListener listener, bool debugLog, bool adValueInMicros)
    {
        this.listener = listener;
        return true;
    }

    public void LoadAd(int format, int handle, string unit, double floorEcpmUsd, string uaChannel, string daysSinceInstall) =>
        network.Fetch(format == 0 ? AdType.Interstitial : AdType.Reward, unit, floorEcpmUsd, (advert, error) =>
        {
            if (advert == null)
            {
                listener?.OnAdFailed(handle, (int)error!.Code, error.Message, "");
                return;
            }
            adverts[handle] = advert;
            listener?.OnAdLoaded(handle, advert.Revenue, advert.Network, advert.CreativeId);
        });

    public bool BindSlot(string slotId, int handle) => Bind(slotId, handle, GetSlotState(slotId) != PoolSlotState.Showing);

    public bool RebindPending(string slotId, int handle) =>
        Bind(slotId, handle, GetSlotState(slotId) is PoolSlotState.Pending or PoolSlotState.HollowPending);

    public void ReleaseSlot(string slotId) => slots.Remove(slotId);

    public void ClearSlot(string slotId) => slots.Remove(slotId);

    public void DestroyAd(int handle) => adverts.Remove(handle);

    public PoolSlotState GetSlotState(string slotId) => slots.GetValueOrDefault(slotId).State;

    /// <summary>The mediation begins to load the slot's unit.</summary>
    internal void Ask(string slot)
    {
        if (GetSlotState(slot) != PoolSlotState.Pending)
            slots[slot] = (PoolSlotState.HollowPending, 0);
    }

    /// <summary>The load is over, with what the mediation found by itself. The answer is the better advert.</summary>
    internal LocalAdvert? Compete(string slot, LocalAdvert? found, AdType format, string unit)
    {
        var (state, handle) = slots.GetValueOrDefault(slot);
        if (network.Happens(network.Script.hollow))
        {
            slots[slot] = (PoolSlotState.HollowClaimed, 0);
            return network.Make(format, unit, 0) with { Network = NetworkName, Slot = slot, Hollow = true };
        }
        if (state != PoolSlotState.Pending || !adverts.TryGetValue(handle, out var own) || !own.Fresh)
        {
            slots.Remove(slot);
            return found;
        }
        slots[slot] = (PoolSlotState.Claimed, handle);
        return found?.Cpm > own.Cpm ? found : own with { Format = format, Unit = unit, Network = NetworkName, Slot = slot };
    }

    /// <summary>The slot's advert goes on the screen. False when it was taken out since its load.</summary>
    internal bool Begin(string slot)
    {
        var (state, handle) = slots.GetValueOrDefault(slot);
        if (state != PoolSlotState.Claimed || !adverts.ContainsKey(handle))
            return false;
        slots[slot] = (PoolSlotState.Showing, handle);
        return true;
    }

    internal void Pay(string slot)
    {
        int handle = slots.GetValueOrDefault(slot).Handle;
        if (adverts.TryGetValue(handle, out var advert))
            listener?.OnAdPaid(slot, handle, advert.Micros, "USD", Exact, advert.Network);
    }

    internal void End(string slot)
    {
        if (slots.Remove(slot, out var ended))
            adverts.Remove(ended.Handle);
    }

    bool Bind(string slot, int handle, bool free)
    {
        if (free && adverts.ContainsKey(handle))
            slots[slot] = (PoolSlotState.Pending, handle);
        return free && adverts.ContainsKey(handle);
    }
}
