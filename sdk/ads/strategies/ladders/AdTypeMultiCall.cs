namespace Tarvik.Ads;

/// <summary>A rung of a format's ladder: one advert unit, what it is doing and what it holds.</summary>
public sealed class AdTypeMultiCall
{
    public const double NO_AD = -100;

    /// <summary>Counted from the lowest floor.</summary>
    public int index;

    public string adUnitId = "";

    /// <summary>Seconds to wait after the first failed load, the second and so on.</summary>
    public List<int> listTimeRetry = [];

    /// <summary>Loads asked for since the unit last had an advert.</summary>
    public int countLoadAttempt;

    /// <summary>Failed loads before the last that succeeded.</summary>
    public int failCountBeforeLoad;

    /// <summary>When the last load was asked for.</summary>
    public DateTime timeLoad;

    /// <summary>A load is under way.</summary>
    public bool isWaiting;

    /// <summary>US dollars that the held advert earns for one impression, whatever the name says; <see cref="NO_AD"/> for none.</summary>
    public double eCpm = NO_AD;

    // Of the held advert.
    public string networkName = "";
    public string creativeId = "";

    /// <summary>Of the base revenue; 0 for a unit without a floor. Some ladders change it while they run.</summary>
    public float multiplier;

    /// <summary>The multiplier at the last load, whatever became of it since.</summary>
    public float requestTier;

    /// <summary>Sent with the last load: US dollars for 1000 impressions.</summary>
    public double currentFloor;

    /// <summary>The floor under which the held advert came.</summary>
    public double loadedFloor;

    /// <summary>When the next load is due, by <see cref="Clock.Real"/>.</summary>
    public double? plannedLoad;

    public bool HoldsAd => eCpm >= 0;
}
