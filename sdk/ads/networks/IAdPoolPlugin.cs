namespace Tarvik.Ads;

/// <summary>State of a slot in <see cref="IAdPoolPlugin"/>.</summary>
public enum PoolSlotState { None, Pending, Claimed, HollowPending, HollowClaimed, Showing }

/// <summary>
/// Holds adverts of the second network under numbers and serves them to the mediation through slots: a mediation unit that carries
/// "dfpool_slot_id" asks this plug-in in its waterfall. Notices may come on any thread.
/// </summary>
public interface IAdPoolPlugin
{
    bool Init(IAdPoolListener listener, bool debugLog, bool adValueInMicros);

    /// <param name="format">0 interstitial, 1 rewarded.</param>
    void LoadAd(int format, int handle, string unit, double floorEcpmUsd, string uaChannel, string daysSinceInstall);

    /// <summary>The mediation's next load of that slot gets this advert.</summary>
    bool BindSlot(string slotId, int handle);

    /// <summary>Replaces the advert of a load that is under way; false once it was handed over.</summary>
    bool RebindPending(string slotId, int handle);

    /// <summary>Takes the advert out of the slot and keeps it.</summary>
    void ReleaseSlot(string slotId);

    void ClearSlot(string slotId);
    void DestroyAd(int handle);
    PoolSlotState GetSlotState(string slotId);
}

public interface IAdPoolListener
{
    void OnAdLoaded(int handle, double valueUsd, string source, string responseId);
    void OnAdFailed(int handle, int code, string message, string responseId);
    void OnAdPaid(string slotId, int handle, long micros, string currency, int precision, string source);
}
