using Tarvik.Ads;

namespace SdkTests;

/// <summary>The pool's plug-in, which does nothing by itself: the test answers each load, and says what became of each slot.</summary>
sealed class FakePool : IAdPoolPlugin
{
    IAdPoolListener listener = null!;

    public FakePool() => AdNetworks.Pool = this;

    /// <summary>Every load, in order.</summary>
    public List<(int Handle, string Unit, double Floor, string Channel, string Days)> Loads { get; } = [];

    /// <summary>Which advert lies in which slot.</summary>
    public Dictionary<string, int> Bound { get; } = [];

    public Dictionary<string, PoolSlotState> States { get; } = [];
    public List<int> Destroyed { get; } = [];

    /// <summary>The mediation has taken the advert already.</summary>
    public bool RefusesRebind { get; set; }

    /// <summary>It was told to say what it does.</summary>
    public bool IsTalkative { get; private set; }

    /// <summary>Answers the unit's latest load.</summary>
    public int Fill(string unit, double usd, string id = "")
    {
        int handle = Loads.Last(load => load.Unit == unit).Handle;
        Fill(handle, usd, id);
        return handle;
    }

    public void Fill(int handle, double usd, string id = "")
    {
        listener.OnAdLoaded(handle, usd, "", id);
        Rig.Frames(2);
    }

    public void Refuse(string unit)
    {
        listener.OnAdFailed(Loads.Last(load => load.Unit == unit).Handle, 3, "no fill", "");
        Rig.Frames(2);
    }

    public void Pay(string slot, long micros)
    {
        listener.OnAdPaid(slot, 0, micros, "USD", 3, "");
        Rig.Frames();
    }

    public bool Init(IAdPoolListener listener, bool debugLog, bool adValueInMicros)
    {
        (this.listener, IsTalkative) = (listener, debugLog);
        return true;
    }

    public void LoadAd(int format, int handle, string unit, double floorEcpmUsd, string uaChannel, string daysSinceInstall) =>
        Loads.Add((handle, unit, floorEcpmUsd, uaChannel, daysSinceInstall));

    public bool BindSlot(string slotId, int handle)
    {
        (Bound[slotId], States[slotId]) = (handle, PoolSlotState.Pending);
        return true;
    }

    public bool RebindPending(string slotId, int handle) => !RefusesRebind && BindSlot(slotId, handle);

    public void ReleaseSlot(string slotId) => ClearSlot(slotId);

    public void ClearSlot(string slotId)
    {
        Bound.Remove(slotId);
        States.Remove(slotId);
    }

    public void DestroyAd(int handle) => Destroyed.Add(handle);

    public PoolSlotState GetSlotState(string slotId) => States.GetValueOrDefault(slotId);
}
