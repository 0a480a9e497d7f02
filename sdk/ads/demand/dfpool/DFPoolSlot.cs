namespace Tarvik.Ads;

enum DFSlotPhase
{
    Idle,

    /// <summary>The mediation loads it, with one of the pool's adverts lent to it.</summary>
    Loading,

    Ready,

    /// <summary>The mediation has filled it with another network's advert.</summary>
    ReadyForeign,

    /// <summary>The mediation still holds an advert whose entry is gone; a show that nobody sees empties it.</summary>
    Flushing,

    Showing,
}

/// <summary>A unit of the primary mediation through which the pool's adverts are shown.</summary>
sealed class DFPoolSlot(string id)
{
    public readonly string id = id;

    public DFSlotPhase phase;
    public DFPoolEntry? entry;
    public double foreignRevenue;
    public string? foreignNetwork;

    /// <summary>The mediation hasn't answered its last load yet.</summary>
    public bool isLoading;

    public int loadFails;
    public DateTime nextLoadAtUtc;
    public bool flushShowSent;
    public DateTime flushRetryAtUtc;

    /// <summary>Seconds without a word of a show that was asked for. One that is on the screen may take longer, so it starts below 0.</summary>
    public double silentSeconds;

    /// <summary>The latest show. Its reward and its price may be told after its end.</summary>
    public DFPoolShow? show;

    /// <summary>What showing it now would earn; -1 when there is nothing to show.</summary>
    public double Value => phase switch
    {
        DFSlotPhase.ReadyForeign => foreignRevenue,
        DFSlotPhase.Ready when entry != null => entry.valueUsd,
        _ => -1,
    };
}

/// <summary>What is shown, and who waits for it.</summary>
sealed class DFPoolShow
{
    /// <summary>Another network's advert.</summary>
    public bool isForeign;

    /// <summary>The pool's advert; none for a foreign one.</summary>
    public int? handle;

    /// <summary>For one impression.</summary>
    public double value;

    public string? adUnitId, network, where, responseId;
    public double? floorEcpm;
    public bool rewardGranted, paidReported;
    public DateTime startedUtc;
    public Action? onReward, onHidden, onFail;
    public SecondaryAdPaid? onPaid;
}
